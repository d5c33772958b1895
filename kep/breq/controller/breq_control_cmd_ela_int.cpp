/*
 * Translates the codes that an acquisition reports into BREQ_ACQ_STATUS values and posts them as
 * events to the receiver. A mutex guards the receiver and the mark of the last report, which two
 * threads use. Once the receiver is forgotten, the object deletes itself, at whichever comes
 * later: the last report or forget_receiver().
 */
#include "breq_control_cmd_ela_int.h"

#include "breq_acq_status.h"

#include <mvr_data_instance.h>
#include <QCoreApplication>

namespace {

unsigned get_status(unsigned code) {
    switch (code) {
    case TAD_STATUS_STARTED:
        return BREQ_ACQ_STARTED;
    case TAD_STATUS_ARMED:
        return BREQ_ACQ_ARMED;
    case TAD_STATUS_TRIGGER_LEVEL:
        return BREQ_ACQ_TRIGGER_LEVEL;
    case TAD_STATUS_PRE_TRIGGER:
        return BREQ_ACQ_PRE_TRIGGER;
    case TAD_STATUS_POST_TRIGGER:
        return BREQ_ACQ_POST_TRIGGER;
    // At this code the samples are still to come, so it counts as offloading; BREQ_ACQ_CAPTURED is
    // kept for the report that brings them.
    case TAD_STATUS_CAPTURED:
        return BREQ_ACQ_OFFLOADING;
    case TAD_STATUS_OFFLOADED:
        return BREQ_ACQ_CAPTURED;
    case TAD_STATUS_SUCCEEDED:
        return BREQ_ACQ_NOT_RUNNING;
    case TAD_STATUS_NO_CLOCK:
        return BREQ_ACQ_NO_CLOCK;
    case TAD_STATUS_BUSY:
        return BREQ_ACQ_BUSY;
    case TAD_STATUS_FAILED:
        return BREQ_ACQ_FAILED;
    default:
        // A report of the power-up trigger follows the normal one's code.
        return code % 2 == 1 && code < TAD_STATUS_NO_CLOCK
                   ? get_status(code - TAD_STATUS_POWER_UP) | BREQ_ACQ_POWER_UP
                   : BREQ_ACQ_NONE;
    }
}

} // namespace

BREQ_CONTROL_CMD_ELA_INT::BREQ_CONTROL_CMD_ELA_INT(QObject* receiver, MVR_DATA_INSTANCE* instance)
    : m_receiver(receiver)
    , m_instance(instance) {
    instance->hold();
}

BREQ_CONTROL_CMD_ELA_INT::~BREQ_CONTROL_CMD_ELA_INT() {
    // The last report may have been delivered before the acquisition's thread is done with it here.
    { const std::lock_guard guard(m_mutex); }
    m_instance->release();
}

void BREQ_CONTROL_CMD_ELA_INT::report_status(unsigned code, unsigned parameter, void* data) {
    std::unique_lock lock(m_mutex);
    const unsigned status = get_status(code);
    // The mask lets a success of the power-up trigger end the run, too.
    m_is_over = (status & ~BREQ_ACQ_POWER_UP) == BREQ_ACQ_NOT_RUNNING || status == BREQ_ACQ_FAILED;
    if (m_receiver) {
        // Posted under the lock, so that forget_receiver() cannot return between the test of the
        // receiver and the post. Qt owns the event from here on.
        QCoreApplication::postEvent(m_receiver,
                                    new BREQ_UPDATE_STATE_EVENT(status, parameter, this,
                                                                static_cast<MVR_DATA_LOG*>(data), m_is_over));
    } else if (m_is_over) {
        // The destructor locks the same mutex, so it must be free before the object is deleted.
        lock.unlock();
        delete this;
    }
}

// The object may be gone when this returns, so the caller must not use it afterwards.
void BREQ_CONTROL_CMD_ELA_INT::forget_receiver() {
    std::unique_lock lock(m_mutex);
    m_receiver = nullptr;
    if (!m_is_over) return;
    lock.unlock();
    delete this;
}
