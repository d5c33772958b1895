#pragma once

#include <mutex>
#include <mvr_data_held_log.h>
#include <QEvent>
#include <tad_control_ela_int.h>

class MVR_DATA_INSTANCE;
class QObject;

// Receives what one acquisition reports, on the acquisition's thread, and posts it to the instance panel as
// BREQ_UPDATE_STATE_EVENTs. It holds its instance, so rows may move and instances go meanwhile.
//
// Whoever makes one for a request gives it to BREQ_TX_MANAGER::run(), which deletes it when the request is
// dropped. Otherwise the panel deletes it at the event of the last report, or, when it goes earlier, calls
// forget_receiver().
class BREQ_CONTROL_CMD_ELA_INT : public TAD_CONTROL_ELA_INT {
public:
    BREQ_CONTROL_CMD_ELA_INT(QObject* receiver, MVR_DATA_INSTANCE* instance);
    ~BREQ_CONTROL_CMD_ELA_INT() override;

    MVR_DATA_INSTANCE* get_instance() const { return m_instance; }

    void report_status(unsigned code, unsigned parameter, void* data) override;

    // No event is posted after this, and the object deletes itself with the last report. An object whose last
    // report has come already is deleted at once.
    void forget_receiver();

private:
    std::mutex m_mutex;
    QObject* m_receiver;
    bool m_is_over = false; // the last report has come
    MVR_DATA_INSTANCE* m_instance;
};

// One report of an acquisition, delivered to the instance panel.
class BREQ_UPDATE_STATE_EVENT : public QEvent {
public:
    static constexpr Type TYPE = static_cast<Type>(1000);

    BREQ_UPDATE_STATE_EVENT(unsigned status, unsigned parameter, BREQ_CONTROL_CMD_ELA_INT* ela_int,
                            MVR_DATA_LOG* log, bool is_last)
        : QEvent(TYPE)
        , m_status(status)
        , m_parameter(parameter)
        , m_ela_int(ela_int)
        , m_log(log)
        , m_is_last(is_last) {}

    unsigned get_status() const { return m_status; } // a BREQ_ACQ_STATUS, perhaps with BREQ_ACQ_POWER_UP
    unsigned get_parameter() const { return m_parameter; }
    BREQ_CONTROL_CMD_ELA_INT* get_ela_int() const { return m_ela_int; }
    MVR_DATA_LOG* get_log() const { return m_log.get(); } // null unless samples arrived; held by the event
    bool is_last() const { return m_is_last; }

private:
    unsigned m_status;
    unsigned m_parameter;
    BREQ_CONTROL_CMD_ELA_INT* m_ela_int;
    MVR_DATA_HELD_LOG m_log;
    bool m_is_last;
};
