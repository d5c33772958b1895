#pragma once

#include <map>
#include <memory>
#include <QObject>
#include <QSocketNotifier>
#include <QTimer>
#include <tcl.h>
#include <vector>

// Tcl's event loop on top of Qt's: whichever of the two waits, the events of both run. It outlives every
// interpreter, as other threads may wake it at any time.
class ZTCL_NOTIFIER : public QObject {
public:
    // Must run before Tcl is initialised.
    static void install();
    static ZTCL_NOTIFIER& get();

    // Between the creation of an interpreter and its deletion; an application object exists that long.
    void start();
    void stop();

    // Ends the scripts that wait for events.
    void interrupt() { ++m_interruptions; }
    int get_interruptions() const { return m_interruptions; }

private:
    struct DISCARD {
        void operator()(QSocketNotifier* notifier) const;
    };
    using SOCKET = std::unique_ptr<QSocketNotifier, DISCARD>;

    struct FILE_HANDLER {
        int mask = 0;
        int ready = 0; // what happened since the last call of `proc`
        Tcl_FileProc* proc = nullptr;
        ClientData data = nullptr;
        SOCKET readable, writable, exception;
    };

    ZTCL_NOTIFIER();
    void set_timer(const Tcl_Time* time);
    int wait(const Tcl_Time* time);
    void service();
    void delete_discarded();
    void create_file_handler(int fd, int mask, Tcl_FileProc* proc, ClientData data);
    void delete_file_handler(int fd);
    void watch(int fd, FILE_HANDLER& handler);
    void on_file_event(int fd, int mask);
    static int run_file_event(Tcl_Event* event, int flags);

    bool m_running = false;
    int m_interruptions = 0;
    QTimer m_timer;
    std::map<int, FILE_HANDLER> m_files;
    // A handler may delete itself while its notifier is still signalling, so notifiers wait here for their
    // end.
    std::vector<std::unique_ptr<QSocketNotifier>> m_discarded;
    int m_signals = 0; // being handled, one within the other
};
