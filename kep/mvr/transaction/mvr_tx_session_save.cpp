/*
 * Opens, creates, commits, saves and closes the session, and knows whether it has unsaved changes.
 * Opening binds the model to one group of editors for each instance. Changes then go two steps: a
 * commit takes them from the editors into the model, and a save writes the model to the file. The
 * undo state of an instance covers the first step and m_modified the second, so both are asked
 * whether anything is unsaved. Every commit also settles which log may still be shown and rebuilds
 * the active tree from that.
 */
#include "mvr_data_instance.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_session.h"
#include "mvr_tx_session_data_group.h"
#include "mvr_tx_undo_manager.h"
#include "mvr_xml_lock.h"

#include <algorithm>
#include <utility>
#include <zyl_fio.h>
#include <zyl_msg.h>

bool MVR_TX_SESSION::open_session(const char* path) {
    MVR_DATA_SESSION* session = m_data_manager->open_session(path);
    // Only a path without a file stands for a new session: saving one over a damaged file would lose it.
    if (!session) return !FIO_FILE_SYSTEM::exists(path) && create_session(path);
    // The former session is closed only after the new one could be opened, so a failure leaves it
    // in use.
    if (m_data_session) close_session();
    bind(session, path);
    return true;
}

// A null session closes the current one and returns false. The session that is already open is
// bound again without being closed.
bool MVR_TX_SESSION::open_session(MVR_DATA_SESSION* session) {
    if (m_data_session && m_data_session != session) close_session();
    if (!session) return false;
    const int num_instance = session->get_num_instances();
    MSG_CHECK(num_instance >= 1, "MVR");
    bind(session, nullptr);
    return true;
}

void MVR_TX_SESSION::bind(MVR_DATA_SESSION* session, const char* path) {
    m_data_session = session;
    m_script_recorder->set_data_session(session);
    const MVR_TX_SCRIPT_RECORDER_COMMENT comment(m_script_recorder.get(), "open_session", path);
    m_script_recorder->check_point();

    m_data_group.clear();
    for (int i = 0; i < session->get_num_instances(); ++i) {
        // The group has to exist first, since the update finds it by its index.
        m_data_group.emplace_back();
        update_data_group_from_model(i);
    }
    // Cleared last, so that nothing done while loading counts as a change.
    m_modified = false;
}

void MVR_TX_SESSION::update_data_group_from_model(int instance_index) {
    MVR_DATA_INSTANCE* instance = m_data_session->get_instance_at(instance_index);
    MSG_CHECK(instance != NULL, "MVR");
    // An instance without a signal set gets editors without one, and without a trigger.
    MVR_DATA_SIGNAL_SET* signal_set = instance->get_last_signal_set();
    update_data_group(instance_index, instance, signal_set,
                      signal_set ? signal_set->get_last_trigger() : nullptr);
}

bool MVR_TX_SESSION::create_session(const char* path) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "create_session");
    scope.write_arg(path);
    MVR_DATA_SESSION* session = m_data_manager->create_session(path);
    if (!session) return false;
    if (m_data_session) close_session();
    m_data_session = session;
    m_data_group.clear();
    // The list was just emptied, so the first instance has to get index 0; anything else is a
    // failure. The session counts as modified from the start.
    const bool is_created = create_wendrak_instance(nullptr) == 0;
    m_modified = true;
    m_script_recorder->set_data_session(session);
    m_script_recorder->skip_check_point();
    return is_created;
}

bool MVR_TX_SESSION::close_session() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "close_session");
    if (!m_data_session) return false;
    // The editors stay until the session object goes, but nothing may lead from them to the logs.
    for (const auto& group : m_data_group) {
        group->show(nullptr);
        group->m_run_log.set(nullptr);
        group->m_kept_log.set(nullptr);
    }
    m_script_recorder->set_data_session(nullptr);
    // m_data_session is already null while the manager closes the session, so nothing reached from
    // there finds it through this object.
    return m_data_manager->close_session(std::exchange(m_data_session, nullptr));
}

// Stops at the first failure. Instances before it stay committed, those after it are not tried.
bool MVR_TX_SESSION::commit_session() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "commit_session");
    for (std::size_t i = 0; i < m_data_group.size(); ++i)
        if (!commit_instance_at(static_cast<int>(i), true)) return false;
    return true;
}

bool MVR_TX_SESSION::commit_instance(int row) {
    const int instance_index = translate_instance_index(row);
    return instance_index >= 0 && commit_instance_at(instance_index, true);
}

// Brings the edits of one instance into the model and then checks whether its log can still be
// shown. That check and the new active tree follow even when the commit fails.
bool MVR_TX_SESSION::commit_instance_at(int instance_index, bool flag) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "commit_instance_at");
    scope.write_arg(instance_index);
    scope.write_arg(flag);
    const MVR_XML_DOM_GUARD guard; // an acquisition may be reading the trigger
    DATA_GROUP& group = *m_data_group[instance_index];
    // Read before mark_committed, after which the undo manager no longer tells that there were
    // changes.
    const bool was_modified = group.m_tx_instance->is_modified();
    adopt_temporary_signal_set(group);
    const bool is_committed = commit_editors(group, flag);
    if (is_committed) {
        group.m_tx_instance->get_undo_manager()->mark_committed();
        if (was_modified) m_modified = true; // in the model now, but not in the file
        if (is_gui_logging_enabled())
            for (MVR_DATA_LOG* log : get_temporary_logs(group))
                if (log->has_samples()) keep_log(group, log);
    }
    // show_setup clears both the active and the hidden log. The log is therefore held here and
    // becomes the hidden one only afterwards, where restore_log finds it if a signal of it comes
    // back.
    const MVR_DATA_HELD_LOG shown(group.m_active_log.get());
    if (shown.get() && (shown.is_gone() || !can_show(group, *shown.get()))) {
        group.show_setup();
        group.m_hidden_log.set(shown.get());
    }
    rebuild_active_tree();
    return is_committed;
}

// Older files have a signal set for acquisitions that are not kept. What no longer leads to it would lose its
// samples.
void MVR_TX_SESSION::adopt_temporary_signal_set(const DATA_GROUP& group) {
    MVR_DATA_INSTANCE* instance = group.m_tx_instance->get_data_instance();
    MVR_DATA_SIGNAL_SET* set = instance ? instance->get_global_signal_set() : nullptr;
    if (!set) return;
    const MVR_DATA_TRIGGER* trigger = set->get_global_trigger();
    const MVR_DATA_LOG* log = trigger ? trigger->get_global_log() : nullptr;
    // The set is kept if the editor is on it, or if its log has samples that no other log holds.
    // An empty one, or one whose samples were kept elsewhere, is removed.
    if (set == group.m_tx_signal_set->get_data_signal_set() || (log && log->has_samples() && !is_kept(*log)))
        instance->keep_global_signal_set();
    else
        set->remove();
}

// Commits the instance, the signal set and the trigger in this order and stops at the first
// failure. Without a due change it succeeds at once.
bool MVR_TX_SESSION::commit_editors(DATA_GROUP& group, bool flag) {
    group.m_tx_trigger->refresh_conditions();
    MVR_TX_CHANGE_STATUS* status = group.m_tx_instance->get_change_status();
    if (!status->is_commit_due()) return true;
    MVR_DATA_INSTANCE* instance = group.m_tx_instance->get_data_instance();
    if (instance && instance->is_wendrak_hdl_node()) {
        bool is_full = false;
        bool is_trevalin = false;
        check_compilation_type(group, &is_full, &is_trevalin);
        // Has to be set before the trigger is committed below. Only a compilation that is not full
        // lets the trigger inherit the value.
        group.m_tx_trigger->set_crc_value_inheritable(!is_full);
    }
    // The commits may clear flags one by one. If a later one fails, the whole status comes back,
    // so the next attempt finds everything due again. The trigger asks for the signal set only
    // after that was committed, and so gets the current one.
    const MVR_TX_CHANGE_STATUS status_before = *status;
    const bool is_committed = group.m_tx_instance->commit() &&
                              group.m_tx_signal_set->commit(instance, flag) &&
                              group.m_tx_trigger->commit(group.m_tx_signal_set->get_data_signal_set(), flag);
    if (!is_committed) *status = status_before;
    return is_committed;
}

// Built from nothing each time. An instance without a trigger adds no branch; one in setup mode
// adds its trigger with a null log.
void MVR_TX_SESSION::rebuild_active_tree() {
    m_data_session->reset_active_tree();
    for (const auto& group : m_data_group) {
        if (MVR_DATA_TRIGGER* trigger = group->m_tx_trigger->get_data_trigger())
            m_data_session->add_active_branch(trigger, group->get_active_log());
    }
}

// A null path saves to the session's own file. Nothing is written if a commit fails, and the
// session stays modified unless the write succeeds.
bool MVR_TX_SESSION::save_session(const char* path) {
    if (!m_data_session) return false;
    const MVR_TX_SCRIPT_RECORDER_COMMENT comment(m_script_recorder.get(), "save_session", path);
    bool is_saved = commit_session();
    if (is_saved) {
        rebuild_active_tree();
        is_saved = path ? m_data_session->save_as(path, true, false) : m_data_session->save(true);
        if (is_saved) m_modified = false;
    }
    m_script_recorder->check_point();
    return is_saved;
}

// The groups stay and are filled from the model again, as when a session is opened. The result is
// false in every case.
bool MVR_TX_SESSION::refresh_after_version_upgrade() {
    for (std::size_t i = 0; i < m_data_group.size(); ++i)
        update_data_group_from_model(static_cast<int>(i));
    return false;
}

bool MVR_TX_SESSION::is_modified() const {
    // m_modified stands for what the model has and the file lacks, the instances for edits that
    // have not reached the model.
    return m_modified || std::ranges::any_of(m_data_group, [](const auto& group) {
               return group->m_tx_instance->is_modified();
           });
}

void MVR_TX_SESSION::set_undoable_modified_flag() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "set_undoable_modified_flag");
    m_modified = true;
}

void MVR_TX_SESSION::set_log_change_flag() {
    set_undoable_modified_flag();
}

bool MVR_TX_SESSION::is_stripped_version() const {
    return m_data_session && m_data_session->is_stripped_version();
}

bool MVR_TX_SESSION::rename_a_stripped_version() {
    return m_data_session && m_data_session->rename_a_stripped_version();
}
