#pragma once

#include <cstdint>
#include <memory>
#include <QObject>
#include <zyl_bat.h>

class HOB_STATUS_MONITOR_NTFQ_HANDLER;

// Receives the progress of flows for the whole process and passes it on to the status displays.
class HOB_STATUS_MONITOR : public QObject {
    Q_OBJECT

public:
    ~HOB_STATUS_MONITOR() override;

    // Connects a slot for a const BAT_STATUS_OBJECT&.
    static bool connect(const QObject* receiver, const char* slot);
    void emit_status_updated_signal(bool emit_signal);
    HOB_STATUS_MONITOR_NTFQ_HANDLER* get_ntfq_handler() const { return m_ntfq_handler.get(); }

signals:
    void status_updated(const BAT_STATUS_OBJECT& status);

protected:
    friend class HOB_APP;
    friend class HOB_STATUS_MONITOR_NTFQ_HANDLER;

    HOB_STATUS_MONITOR();
    static void create_singleton();
    static void delete_singleton();
    // `data` is the address of the new status. Progress that runs backwards is dropped.
    bool ntfq_msg_flow_status_updated(std::uint64_t data, bool ok);

    static HOB_STATUS_MONITOR* m_singleton;

protected slots:
    void emit_status_updated();

private:
    BAT_STATUS_OBJECT m_status;
    std::unique_ptr<HOB_STATUS_MONITOR_NTFQ_HANDLER> m_ntfq_handler;
};
