#include "mvr_data_session.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_session.h"
#include "mvr_tx_session_data_group.h"

bool MVR_TX_SESSION::set_active_log(int row, MVR_DATA_LOG* log) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "set_active_log");
    scope.write_arg(row);
    scope.write_arg(log->get_signal_set()->get_name());
    scope.write_arg(log->get_trigger()->get_name());
    scope.write_arg(log->get_name());
    DATA_GROUP* group = find_group(row, false);
    // Edits that were committed during the acquisition may have taken its wires away.
    if (!group || log->is_gone() || !log->has_wires_of(group->m_tx_signal_set->get_data_signal_set()))
        return false;
    group->m_active_log.set(log);
    set_undoable_modified_flag();
    return true;
}

void MVR_TX_SESSION::remove_current_log(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "remove_current_log");
    scope.write_arg(row);
    DATA_GROUP* group = find_group(row, false);
    if (!group || !group->m_active_log.get()) return;
    const MVR_DATA_HELD_LOG log(group->m_active_log.get());
    group->show_setup();
    if (!log->is_global_temp()) log->remove();
    set_undoable_modified_flag();
}

MVR_DATA_LOG* MVR_TX_SESSION::create_new_log(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "create_new_log");
    scope.write_arg(row);
    const int instance_index = translate_instance_index(row);
    if (instance_index < 0) return nullptr;
    commit_instance_at(instance_index, true);

    DATA_GROUP& group = *m_data_group[instance_index];
    const bool is_temporary = !is_gui_logging_enabled();
    MVR_DATA_TRIGGER* trigger = group.m_tx_trigger->get_data_trigger();
    const bool has_inputs = trigger && trigger->get_signal_set()->has_inputs();
    MVR_DATA_LOG* log = has_inputs ? trigger->create_log(nullptr, is_temporary) : nullptr;
    if (log) set_undoable_modified_flag();
    if (is_temporary) group.m_active_log.set(log);
    return log;
}

bool MVR_TX_SESSION::save_to_log(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "save_to_log");
    scope.write_arg(row);
    const int instance_index = translate_instance_index(row);
    if (instance_index < 0) return false;

    DATA_GROUP& group = *m_data_group[instance_index];
    const MVR_DATA_HELD_LOG shown_log(group.get_active_log()); // the commit may replace a temporary log
    const bool was_logging = is_gui_logging_enabled();
    if (!was_logging) set_gui_logging(true);
    const bool is_committed = commit_instance_at(instance_index, false);
    if (!was_logging) {
        // An acquisition that was kept already is not shown any more when edits have changed the trigger.
        if (shown_log.get() && !group.get_active_log() && group.m_tx_trigger->get_data_trigger())
            keep_log(group, shown_log);
        if (group.get_active_log()) group.m_tx_instance->set_setup_tab_selected(false);
        set_gui_logging(false);
    }
    set_undoable_modified_flag();
    return is_committed;
}
