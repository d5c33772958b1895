/*
 * Plays the receiving end of an acquisition: a request points back at this object, reports arrive
 * as Qt events, and event() records them, hands state and log to the manager and counts the ends.
 * The waits run the event loop between looks at their condition, so a caller makes a request, has
 * it started, and then waits.
 */
#pragma once

#include <controller/breq_acq_status.h>
#include <controller/breq_control_cmd_ela_int.h>
#include <controller/breq_tx_manager.h>
#include <mvr_tx_instance.h>
#include <QCoreApplication>
#include <zyl_thr.h>

// Does with reports what the instance panel does.
class STAND_IN_PANEL : public QObject {
public:
    explicit STAND_IN_PANEL(BREQ_TX_MANAGER* manager)
        : m_manager(manager) {}

    // The ela_int made here must live until the last report, on which event() deletes it.
    TAD_CONTROL::ACQ_PARAMETER make_request(int row) {
        TAD_CONTROL::ACQ_PARAMETER request;
        request.ela_int =
            new BREQ_CONTROL_CMD_ELA_INT(this, m_manager->get_instance_at(row)->get_data_instance());
        return request;
    }
    // Lets reports arrive until the condition holds.
    template <class CONDITION> bool wait_for(CONDITION&& condition) {
        // At most 2000 rounds of 5 ms, so about ten seconds before it gives up.
        for (int i = 0; i < 2000 && !condition(); ++i) {
            QCoreApplication::processEvents();
            thr_msleep(5);
        }
        return condition();
    }
    bool wait_for_end() {
        // Only an end that arrives after this call counts.
        const int ends = m_ends;
        return wait_for([&] { return m_ends > ends; });
    }

    std::vector<unsigned> reports;
    unsigned parameter = 0;

private:
    bool event(QEvent* event) override {
        if (event->type() != BREQ_UPDATE_STATE_EVENT::TYPE) return QObject::event(event);
        const auto* report = static_cast<BREQ_UPDATE_STATE_EVENT*>(event);
        const MVR_DATA_INSTANCE* instance = report->get_ela_int()->get_instance();
        reports.push_back(report->get_status());
        parameter = report->get_parameter();
        m_manager->set_instance_acq_state(instance, report->get_status());
        const int row = m_manager->find_row(instance);
        if (report->get_log() && row >= 0) m_manager->set_view_log(row, report->get_log());
        if (!report->is_last()) return true;
        ++m_ends;
        delete report->get_ela_int();
        return true;
    }

    BREQ_TX_MANAGER* m_manager;
    int m_ends = 0;
};
