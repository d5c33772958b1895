#pragma once

#include "mvr_data_held_log.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_instance.h"
#include "mvr_tx_internal_interfaces.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_session.h"

#include <memory>
#include <string>

// What the session keeps for one analyzer instance.
struct MVR_TX_SESSION::DATA_GROUP {
    DATA_GROUP() = default;
    DATA_GROUP(const DATA_GROUP&) = delete;
    DATA_GROUP& operator=(const DATA_GROUP&) = delete;
    ~DATA_GROUP() {
        // The undo history first: it points into all that follows.
        m_tx_instance.reset();
        m_tx_signal_set.reset();
        m_tx_trigger.reset();
    }

    bool is_power_up_trigger_mode() const { return m_tx_trigger && m_tx_trigger->is_power_up_trigger_mode(); }
    int get_row_count() const { return is_power_up_trigger_mode() ? 2 : 1; }

    // What the instance shows in data mode; null in setup mode, and when a failed acquisition took the log
    // away.
    MVR_DATA_LOG* get_active_log() const { return m_active_log.is_gone() ? nullptr : m_active_log.get(); }

    // The log may be one of another trigger than the editors'.
    void show(MVR_DATA_LOG* log) {
        m_active_log.set(log);
        m_hidden_log.set(nullptr);
        m_tx_signal_set->set_sampled_signal_set(log ? log->get_signal_set() : nullptr);
    }
    void show_setup() {
        show(nullptr);
        m_tx_instance->set_setup_tab_selected(true);
    }

    bool is_run_of(const MVR_DATA_TRIGGER* trigger) const {
        return m_run_log.get() && m_run_log->get_trigger() == trigger;
    }

    MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB m_node_factory;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT m_vectorization_front;
    MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB m_data_node_factory; // for the first generation
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT m_data_vectorization_front;
    std::unique_ptr<MVR_TX_INSTANCE> m_tx_instance;
    std::unique_ptr<MVR_TX_SIGNAL_SET_INTERNAL_INTERFACE> m_tx_signal_set;
    std::unique_ptr<MVR_TX_TRIGGER_INTERNAL_INTERFACE> m_tx_trigger;
    MVR_DATA_HELD_LOG m_active_log;
    MVR_DATA_HELD_LOG m_hidden_log;  // was shown until a commit without any of its signals
    MVR_DATA_HELD_LOG m_run_log;     // where the acquisition that was started last began, until it has ended
    MVR_DATA_HELD_LOG m_kept_log;    // has samples of it that were kept before their report came
    bool m_is_run_shown = false;     // nothing else was opened since then
    std::string m_trigger_in_target; // handed out as a trigger-out target of other instances
};
