// What an instance shows, and which captures may go. With log keeping off each trigger has one temporary log,
// which its next capture replaces. Everything else is removed by the user alone.

#include "mvr_data_instance.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_session.h"
#include "mvr_tx_session_data_group.h"
#include "mvr_tx_wire_lookup.h"

namespace {

// The pointers are gathered before the caller does anything with them, in the order of the signal
// sets and of the triggers in each.
std::vector<MVR_DATA_TRIGGER*> get_triggers(const MVR_DATA_INSTANCE& instance) {
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (int i = 0; i < instance.get_num_signal_sets(); ++i)
        for (int j = 0; j < instance.get_signal_set_at(i)->get_num_triggers(); ++j)
            triggers.push_back(instance.get_signal_set_at(i)->get_trigger_at(j));
    return triggers;
}

// Of logs with the same signals.
bool is_same_capture(const MVR_DATA_LOG& a, const MVR_DATA_LOG& b) {
    return a.has_samples_of(b) && a.get_data_trigger_position() == b.get_data_trigger_position();
}

// One that was stopped while it waited is no replacement for another.
bool is_complete(const MVR_DATA_LOG& log) {
    // A negative position means that the trigger was not met. A continuous capture counts as
    // complete even then.
    return log.get_data_trigger_position() >= 0 ||
           log.get_trigger()->get_trigger_position(false) == MVR_PTYPE_CONTINUOUS;
}

} // namespace

// A list of its own, at most one log for each trigger, because callers remove or hand over logs
// while they walk through it.
std::vector<MVR_DATA_LOG*> MVR_TX_SESSION::get_temporary_logs(const DATA_GROUP& group) {
    std::vector<MVR_DATA_LOG*> logs;
    if (const MVR_DATA_INSTANCE* instance = group.m_tx_instance->get_data_instance())
        for (const MVR_DATA_TRIGGER* trigger : get_triggers(*instance))
            if (MVR_DATA_LOG* log = trigger->get_global_log()) logs.push_back(log);
    return logs;
}

// The log of an acquisition whose setup was changed meanwhile may lack some of the signals.
bool MVR_TX_SESSION::can_show(const DATA_GROUP& group, const MVR_DATA_LOG& log) {
    // Otherwise one common signal with data is enough: if the editor has a and b and the log has b
    // and c, b lets it be shown. Nodes without a name, and wires with a negative data index, do
    // not count.
    if (log.get_trigger() == group.m_tx_trigger->get_data_trigger()) return true;
    for (int row = 0; row < group.m_tx_signal_set->get_node_count(); ++row) {
        const char* name = group.m_tx_signal_set->get_node_name(row);
        const MVR_DATA_SIGNAL_WIRE* wire = name ? mvr_tx_find_wire(*log.get_signal_set(), name) : nullptr;
        if (wire && wire->get_data_wire_index() >= 0) return true;
    }
    return false;
}

// Takes a log that an acquisition reports and returns whether it is now on display. A false result
// can also mean that the user is looking at something else, while the log itself remains in the
// model.
bool MVR_TX_SESSION::set_active_log(int row, MVR_DATA_LOG* log) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "set_active_log");
    scope.write_arg(row);
    scope.write_arg(log->get_signal_set()->get_name());
    scope.write_arg(log->get_trigger()->get_name());
    scope.write_arg(log->get_name());
    DATA_GROUP* group = find_group(row, false);
    if (!group || log->is_gone()) return false;
    if (!log->is_post_acq_data_processed()) set_undoable_modified_flag(); // samples have arrived
    // A repeated run that is stopped while it waits leaves the capture before on the screen.
    const bool is_later_pass = group->m_run_log.get() && log != group->m_run_log.get();
    // When keep_log has moved the samples of the run into a log of their own, that one stands in
    // for the empty one. Whether this is a later pass was decided on the reported log, before this
    // exchange.
    if (!log->has_samples() && group->m_kept_log.get() && !group->m_kept_log.is_gone())
        log = group->m_kept_log.get();
    // Somebody who looks at another acquisition meanwhile goes on looking at it.
    const bool is_own = log == group->m_active_log.get() ||
                        log->get_trigger() == group->m_tx_trigger->get_data_trigger() ||
                        (group->m_is_run_shown && group->is_run_of(log->get_trigger()));
    // A first pass that was stopped at position -1 is shown, as its log is the run log. A later
    // pass in another log with position -1 is not, unless it is continuous.
    const bool is_shown = is_own && can_show(*group, *log) && (is_complete(*log) || !is_later_pass);
    if (is_shown) group->show(log);
    // Comes after show, so the log that was on display until now is no longer spared. If the new
    // one is not shown, the old one is still active and stays.
    if (log->is_global_temp() && log->has_samples() && is_complete(*log)) remove_replaced_logs(*group, log);
    return is_shown;
}

// Spares the new log, the one on display and the one the current run began in.
void MVR_TX_SESSION::remove_replaced_logs(const DATA_GROUP& group, const MVR_DATA_LOG* new_log) {
    for (MVR_DATA_LOG* log : get_temporary_logs(group)) {
        if (log == new_log || log == group.m_active_log.get() || log == group.m_run_log.get()) continue;
        // Both are fetched before the log goes, as they are needed to clean up after it.
        MVR_DATA_TRIGGER* trigger = log->get_trigger();
        MVR_DATA_SIGNAL_SET* signal_set = log->get_signal_set();
        log->remove();
        // An edit leaves them behind for their log alone.
        const auto is_left = [](const auto* object, const auto* edited) {
            return object != edited && MVR_DATA_MANAGER::is_automatic_name(object->get_name());
        };
        // The trigger goes first, since only then can the signal set be found empty. If the log
        // was the only one of an automatically named trigger, and that the only trigger of an
        // automatically named signal set, all three go. Objects with other names and those in the
        // editors stay.
        if (!trigger->has_logs() && is_left(trigger, group.m_tx_trigger->get_data_trigger()))
            trigger->remove();
        if (signal_set->get_num_triggers() == 0 &&
            is_left(signal_set, group.m_tx_signal_set->get_data_signal_set()))
            signal_set->remove();
    }
}

void MVR_TX_SESSION::restore_log(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "restore_log");
    scope.write_arg(row);
    DATA_GROUP* group = find_group(row, false);
    // Held here as well, because show clears m_hidden_log. An unknown row gives a null log, so the
    // group is not used below.
    const MVR_DATA_HELD_LOG log(group ? group->m_hidden_log.get() : nullptr);
    if (log.get() && !log.is_gone() && can_show(*group, *log.get())) group->show(log.get());
}

void MVR_TX_SESSION::remove_current_log(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "remove_current_log");
    scope.write_arg(row);
    DATA_GROUP* group = find_group(row, false);
    if (!group || !group->m_active_log.get()) return;
    // Held before show_setup clears m_active_log. A temporary log only leaves the display and
    // stays with its trigger.
    const MVR_DATA_HELD_LOG log(group->m_active_log.get());
    group->show_setup();
    if (!log->is_global_temp()) log->remove();
    set_undoable_modified_flag();
}

// Chooses the log that the next acquisition writes to and makes it the run log. The result is null
// for an unknown row, without a trigger, or when the signal set has no inputs.
MVR_DATA_LOG* MVR_TX_SESSION::create_new_log(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "create_new_log");
    scope.write_arg(row);
    const int instance_index = translate_instance_index(row);
    if (instance_index < 0) return nullptr;
    // The commit can put another trigger into the editor, so the trigger is read only afterwards.
    commit_instance_at(instance_index, true);

    DATA_GROUP& group = *m_data_group[instance_index];
    const bool is_temporary = !is_gui_logging_enabled();
    MVR_DATA_TRIGGER* trigger = group.m_tx_trigger->get_data_trigger();
    const bool has_inputs = trigger && trigger->get_signal_set()->has_inputs();
    // The samples of the temporary log stay until others arrive.
    MVR_DATA_LOG* log = has_inputs && is_temporary ? trigger->get_global_log() : nullptr;
    if (has_inputs && !log) log = trigger->create_log(nullptr, is_temporary);
    const MVR_DATA_LOG* shown = group.get_active_log();
    // A capture on display stays there until set_active_log reports the new one. Only a view
    // without samples changes to the new log at once.
    if (is_temporary && !(shown && shown->has_samples())) group.show(log);
    group.m_run_log.set(log);
    group.m_kept_log.set(nullptr);
    group.m_is_run_shown = true;
    return log;
}

// Reads a capture into the log of a new run. Since a temporary log is used again, its old samples
// are first copied to former, which is either put back, kept as a log of its own or dropped. The
// result is the log that holds the capture, perhaps an older one, or null when nothing was read.
MVR_DATA_LOG* MVR_TX_SESSION::read_log(int row, const std::function<bool(MVR_DATA_LOG*)>& read) {
    MVR_DATA_LOG* log = create_new_log(row);
    if (!log) return nullptr;
    const std::string former_name = log->get_name();
    MVR_DATA_LOG* former = nullptr;
    if (log->has_samples()) {
        former = log->get_trigger()->create_log(nullptr, false);
        former->copy_data(log);
    }
    // If the log had 1024 samples and the device delivers none, the result counts as not read: the
    // samples and the name come back from former, former is removed, and the caller gets null.
    bool is_read = read(log);
    // A device that was just switched on holds nothing.
    if (is_read && log->get_data_sample_depth() == 0) {
        is_read = false;
        if (former) {
            log->copy_data(former);
            log->set_name(former_name.c_str());
        } else if (log->is_global_temp()) {
            log->remove();
        }
    }
    // Reading the same capture twice changes nothing: former goes, and the log gets its old name
    // back. If a complete capture is followed by an incomplete one, former stays under the old
    // name; otherwise the new samples replace it.
    const bool is_same = is_read && former && is_same_capture(*former, *log);
    // What is read may be from a run that was stopped since.
    if (is_read && !is_same && former && is_complete(*former) && !is_complete(*log))
        former->set_name(former_name.c_str());
    else if (former)
        former->remove();
    if (is_same) {
        log->set_name(former_name.c_str());
        log->end_post_acq_processing();
    }
    if (is_read) return is_same ? log : show_same_capture(*find_group(row, false), log);
    if (!log->is_global_temp()) log->remove();
    return nullptr;
}

// The conditions may have changed since the device took the samples.
MVR_DATA_LOG* MVR_TX_SESSION::show_same_capture(DATA_GROUP& group, MVR_DATA_LOG* log) {
    const MVR_DATA_SIGNAL_SET& signal_set = *log->get_signal_set();
    // Only triggers of the same signal set are searched, because is_same_capture needs logs with
    // the same signals.
    for (int i = 0; log->get_data_sample_depth() > 0 && i < signal_set.get_num_triggers(); ++i) {
        const MVR_DATA_TRIGGER& trigger = *signal_set.get_trigger_at(i);
        // Goes one step past the count to include the temporary log: with two logs, 0 and 1 are
        // those and 2 is the temporary one.
        for (int j = 0; j <= trigger.get_num_logs(); ++j) {
            MVR_DATA_LOG* other =
                j < trigger.get_num_logs() ? trigger.get_log_at(j) : trigger.get_global_log();
            if (!other || other == log || !is_same_capture(*other, *log)) continue;
            group.show(other);
            // The run log follows, so that nothing refers to the log removed next.
            group.m_run_log.set(other);
            log->remove();
            return other;
        }
    }
    return log;
}

void MVR_TX_SESSION::end_run(int row) {
    DATA_GROUP* group = find_group(row, false);
    if (!group) return;
    const MVR_DATA_HELD_LOG log(group->m_run_log.get());
    group->m_run_log.set(nullptr);
    group->m_kept_log.set(nullptr);
    // A run that brought nothing leaves no empty temporary log behind. If that log was on display,
    // the setup takes its place.
    if (log.get() && !log.is_gone() && log->is_global_temp() && !log->has_samples()) log->remove();
    if (group->m_active_log.is_gone()) group->show_setup();
}

const MVR_DATA_TRIGGER* MVR_TX_SESSION::get_running_trigger(int row) const {
    const DATA_GROUP* group = find_group(row, false);
    return group && group->m_run_log.get() ? group->m_run_log->get_trigger() : nullptr;
}

const MVR_DATA_LOG* MVR_TX_SESSION::get_running_log(int row) const {
    const DATA_GROUP* group = find_group(row, false);
    const MVR_DATA_LOG* first = group ? group->m_run_log.get() : nullptr;
    if (!first || first->is_global_temp()) return first;
    // Each pass that is kept has a log of its own.
    const MVR_DATA_TRIGGER* trigger = first->get_trigger();
    // Searched from the end: with two filled logs and an empty third, the third is returned. If
    // all have samples, there is none.
    for (int i = trigger->get_num_logs() - 1; i >= 0; --i)
        if (const MVR_DATA_LOG* log = trigger->get_log_at(i); !log->has_samples()) return log;
    return nullptr;
}

// Also true for a log that is kept already; keep_log then returns it unchanged.
bool MVR_TX_SESSION::save_to_log(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "save_to_log");
    scope.write_arg(row);
    DATA_GROUP* group = find_group(row, false);
    MVR_DATA_LOG* log = group ? group->get_active_log() : nullptr;
    if (!log || !log->has_samples()) return false;
    keep_log(row, log);
    return true;
}

MVR_DATA_LOG* MVR_TX_SESSION::keep_log(int row, MVR_DATA_LOG* log) {
    DATA_GROUP* group = find_group(row, false);
    if (!group || !log->is_global_temp()) return log;
    set_undoable_modified_flag();
    return keep_log(*group, log);
}

// Callers have to go on with the returned log, since the old one may be removed here. During a run
// the old one stays as the place where the acquisition writes, and m_kept_log remembers where its
// samples went.
MVR_DATA_LOG* MVR_TX_SESSION::keep_log(DATA_GROUP& group, MVR_DATA_LOG* log) {
    MVR_DATA_LOG* kept = log->hand_over();
    if (group.m_active_log.get() == log) group.show(kept);
    if (group.m_run_log.get() == log)
        group.m_kept_log.set(kept);
    else
        log->remove();
    return kept;
}

// Whether its samples stand in some other log, as older programs left them.
bool MVR_TX_SESSION::is_kept(const MVR_DATA_LOG& log) {
    // Looks at all triggers of the instance, but not at their temporary logs, so a temporary log
    // does not find itself.
    for (const MVR_DATA_TRIGGER* trigger : get_triggers(*log.get_signal_set()->get_instance()))
        for (int i = 0; i < trigger->get_num_logs(); ++i)
            if (trigger->get_log_at(i)->has_samples_of(log)) return true;
    return false;
}
