#include "ztcl_notifier.h"
#include "ztcl_private.h"
#include <algorithm>
#include <QAbstractEventDispatcher>
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QEventLoop>
#include <zyl_ztcl.h>

namespace {

struct FILE_EVENT {
    Tcl_Event header; // first, as Tcl knows only this part
    int fd;
};

int to_milliseconds(const Tcl_Time& time) {
    const long long milliseconds = time.sec * 1000LL + (time.usec + 999) / 1000;
    return static_cast<int>(std::clamp(milliseconds, 0LL, 0x7FFFFFFFLL));
}

} // namespace

void ZTCL_NOTIFIER::DISCARD::operator()(QSocketNotifier* notifier) const {
    notifier->setEnabled(false);
    notifier->disconnect();
    get().m_discarded.emplace_back(notifier);
}

void ZTCL_NOTIFIER::delete_discarded() {
    if (m_signals == 0) m_discarded.clear();
}

void ZTCL_NOTIFIER::install() {
    static const bool installed = [] {
        get();
        Tcl_NotifierProcs procs = {};
        procs.setTimerProc = [](CONST86 Tcl_Time* time) { get().set_timer(time); };
        procs.waitForEventProc = [](CONST86 Tcl_Time* time) { return get().wait(time); };
        procs.createFileHandlerProc = [](int fd, int mask, Tcl_FileProc* proc, ClientData data) {
            get().create_file_handler(fd, mask, proc, data);
        };
        procs.deleteFileHandlerProc = [](int fd) { get().delete_file_handler(fd); };
        procs.initNotifierProc = []() -> ClientData { return &get(); };
        procs.finalizeNotifierProc = [](ClientData) {};
        procs.alertNotifierProc = [](ClientData) {
            QMetaObject::invokeMethod(
                &get(), [] { get().service(); }, Qt::QueuedConnection);
        };
        procs.serviceModeHookProc = [](int) {};
        Tcl_SetNotifier(&procs);
        return true;
    }();
    static_cast<void>(installed);
}

ZTCL_NOTIFIER& ZTCL_NOTIFIER::get() {
    static ZTCL_NOTIFIER& notifier = *new ZTCL_NOTIFIER;
    return notifier;
}

ZTCL_NOTIFIER::ZTCL_NOTIFIER() {
    m_timer.setSingleShot(true);
    m_timer.setTimerType(Qt::PreciseTimer);
    connect(&m_timer, &QTimer::timeout, this, [this] { service(); });
}

void ZTCL_NOTIFIER::start() {
    m_running = true;
    for (auto& [fd, handler] : m_files)
        watch(fd, handler);
}

void ZTCL_NOTIFIER::stop() {
    m_running = false;
    m_timer.stop();
    for (auto& [fd, handler] : m_files)
        for (SOCKET* socket : {&handler.readable, &handler.writable, &handler.exception})
            socket->reset();
    delete_discarded();
}

void ZTCL_NOTIFIER::set_timer(const Tcl_Time* time) {
    if (time && m_running)
        m_timer.start(to_milliseconds(*time));
    else
        m_timer.stop();
}

// Waits for Qt's next events and handles them. False when the application was told to end, which a loop of
// its own notices.
static bool wait_for_qt_event() {
    QEventLoop loop;
    int rounds = 0;
    const auto on_round = [&] {
        if (++rounds == 2) loop.exit();
    };
    QObject::connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, &loop,
                     on_round);
    loop.exec();
    return rounds >= 2;
}

// Called while Tcl waits, in "vwait" and "update".
int ZTCL_NOTIFIER::wait(const Tcl_Time* time) {
    if (!m_running) return -1;
    const int interruptions = m_interruptions;
    int result = 0;
    if (time && time->sec == 0 && time->usec == 0) {
        // One round only: a window that always has something to do would hold up "update" for ever.
        QCoreApplication::processEvents();
    } else {
        set_timer(time);
        // After a script may have run, the waiting command looks at its condition again; it gives up when the
        // program ends.
        result = wait_for_qt_event() ? 1 : -1;
    }
    if (m_interruptions != interruptions) ztcl_cancel_script();
    return result;
}

// Runs all Tcl events that are due. Tcl switches this off while it handles an event, but that event may have
// opened a dialog whose loop is the one that got here.
void ZTCL_NOTIFIER::service() {
    if (!m_running) return;
    delete_discarded();
    QElapsedTimer elapsed;
    elapsed.start();
    // Tcl sets no timer before its handlers have ended. Should one of them wait in a loop of Qt's, this one
    // gets there first and starts the others.
    m_timer.start(0);
    const int mode = Tcl_SetServiceMode(TCL_SERVICE_ALL);
    {
        const ZTCL_KEPT_RESULT kept;
        Tcl_ServiceAll();
    }
    Tcl_SetServiceMode(mode);
    // Tcl took the time to its next event before it ran the ones that were due.
    if (m_timer.isActive() && elapsed.elapsed() > 0)
        m_timer.start(std::max(0, m_timer.remainingTime() - static_cast<int>(elapsed.elapsed())));
}

void ZTCL_NOTIFIER::create_file_handler(int fd, int mask, Tcl_FileProc* proc, ClientData data) {
    FILE_HANDLER& handler = m_files[fd];
    handler.mask = mask;
    handler.proc = proc;
    handler.data = data;
    if (m_running) watch(fd, handler);
}

void ZTCL_NOTIFIER::delete_file_handler(int fd) {
    m_files.erase(fd);
}

void ZTCL_NOTIFIER::watch(int fd, FILE_HANDLER& handler) {
    const auto set = [&](SOCKET& socket, int mask, QSocketNotifier::Type type) {
        if ((handler.mask & mask) == 0) {
            socket = nullptr;
        } else if (!socket) {
            socket.reset(new QSocketNotifier(fd, type));
            connect(socket.get(), &QSocketNotifier::activated, this,
                    [this, fd, mask] { on_file_event(fd, mask); });
        }
    };
    set(handler.readable, TCL_READABLE, QSocketNotifier::Read);
    set(handler.writable, TCL_WRITABLE, QSocketNotifier::Write);
    set(handler.exception, TCL_EXCEPTION, QSocketNotifier::Exception);
}

void ZTCL_NOTIFIER::on_file_event(int fd, int mask) {
    delete_discarded();
    const auto file = m_files.find(fd);
    if (file == m_files.end()) return;
    const bool queued = file->second.ready != 0;
    file->second.ready |= mask;
    if (!queued) {
        const auto event = reinterpret_cast<FILE_EVENT*>(ckalloc(sizeof(FILE_EVENT))); // Tcl frees it
        event->header.proc = run_file_event;
        event->fd = fd;
        Tcl_QueueEvent(&event->header, TCL_QUEUE_TAIL);
    }
    ++m_signals;
    service();
    --m_signals;
}

int ZTCL_NOTIFIER::run_file_event(Tcl_Event* event, int flags) {
    if ((flags & TCL_FILE_EVENTS) == 0) return 0;
    auto& files = get().m_files;
    const auto file = files.find(reinterpret_cast<FILE_EVENT*>(event)->fd);
    if (file == files.end()) return 1;
    const FILE_HANDLER& handler = file->second;
    const int mask = handler.ready & handler.mask;
    file->second.ready = 0;
    if (mask != 0) handler.proc(handler.data, mask); // may delete the handler
    return 1;
}
