/*
 * Keeps the latest status of a flow and passes it on to receivers through a signal. Messages reach
 * it through the handler and are filtered before they are stored. In between, a timer sends the
 * stored status again while a flow is active. The singleton has to be created before receivers
 * connect or messages arrive.
 */
#include "hob_status_monitor.h"

#include "hob_status_ntfq.h"

#include <kyo_flow.h>
#include <QTimer>
#include <zyl_msg.h>

HOB_STATUS_MONITOR* HOB_STATUS_MONITOR::m_singleton = nullptr;

HOB_STATUS_MONITOR::HOB_STATUS_MONITOR()
    : m_ntfq_handler(std::make_unique<HOB_STATUS_MONITOR_NTFQ_HANDLER>()) {
    constexpr int INTERVAL = 1000; // milliseconds: the elapsed time shows seconds
    auto* timer = new QTimer(this);
    QObject::connect(timer, &QTimer::timeout, this, &HOB_STATUS_MONITOR::emit_status_updated);
    timer->start(INTERVAL);
}

HOB_STATUS_MONITOR::~HOB_STATUS_MONITOR() = default;

void HOB_STATUS_MONITOR::create_singleton() {
    MSG_CHECK(HOB_STATUS_MONITOR::m_singleton == NULL, "HOB");
    m_singleton = new HOB_STATUS_MONITOR;
}

// Does nothing without a singleton. Receivers are cut off before the deletion, and the null lets
// create_singleton pass its check again.
void HOB_STATUS_MONITOR::delete_singleton() {
    if (!m_singleton) return;
    m_singleton->disconnect();
    delete m_singleton;
    m_singleton = nullptr;
}

bool HOB_STATUS_MONITOR::connect(const QObject* receiver, const char* slot) {
    return QObject::connect(m_singleton, SIGNAL(status_updated(BAT_STATUS_OBJECT)), receiver, slot);
}

void HOB_STATUS_MONITOR::emit_status_updated_signal(bool emit_signal) {
    if (emit_signal) emit status_updated(m_status);
}

void HOB_STATUS_MONITOR::emit_status_updated() {
    emit_status_updated_signal(flow_is_active());
}

// Drops reports that don't move forward: after 40, a 35 or another 40 is ignored and 41 passes. 0
// and 100 pass at any time, and a 0 lets the next flow count up again. A dropped report isn't
// stored either, so the timer repeats the last accepted one.
bool HOB_STATUS_MONITOR::ntfq_msg_flow_status_updated(std::uint64_t param, bool) {
    static int last_percentage = 0; // of the whole process: a new flow starts with a 0
    MSG_CHECK(param != 0, "HOB");
    const BAT_STATUS_OBJECT status =
        *reinterpret_cast<const BAT_STATUS_OBJECT*>(static_cast<std::uintptr_t>(param));
    const int percentage = status.get_status_box() ? status.get_status_box()->get_percentage() : 0;
    if (percentage != 0 && percentage != 100 && percentage <= last_percentage) return true;
    m_status = status;
    last_percentage = percentage;
    emit_status_updated_signal(true);
    return true;
}

const NTFQ_MESSAGE_MAP* HOB_STATUS_MONITOR_NTFQ_HANDLER::get_message_map() const {
    static const NTFQ_MESSAGE_ENTRY entries[] = {
        {ntfq_get_message(NTFQ_MSG_FLOW_STATUS_UPDATED),
         [](NTFQ_NOTIFY_TARGET*, std::uint64_t data, bool ok) {
             MSG_CHECK(HOB_STATUS_MONITOR::m_singleton != NULL, "HOB");
             return HOB_STATUS_MONITOR::m_singleton->ntfq_msg_flow_status_updated(data, ok);
         }},
        {},
    };
    static const NTFQ_MESSAGE_MAP map{nullptr, entries};
    return &map;
}
