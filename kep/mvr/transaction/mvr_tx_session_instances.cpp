/*
 * Adds and removes instances of the open session, lets an instance open another signal set,
 * trigger and log, and removes such objects from the model. Rows from callers are translated to an
 * index in m_data_group first, and that index is also stored in the editors of the group. A switch
 * commits pending edits, looks the wanted objects up, keeps captures that would otherwise be
 * replaced, and then loads the signal set, the trigger and the log in that order. A removal takes
 * the editors off an object before the object goes.
 */
#include "mvr_data_instance.h"
#include "mvr_data_session.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_session.h"
#include "mvr_tx_session_data_group.h"

#include <algorithm>
#include <string_view>
#include <zyl_msg.h>

// Returns the index of the new group, or -1 without an open session or when the model creates no
// instance. The group starts without a signal set and a trigger.
int MVR_TX_SESSION::create_wendrak_instance(const char* name) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "create_wendrak_instance");
    scope.write_arg(name);
    MVR_DATA_INSTANCE* instance = m_data_session ? m_data_session->create_wendrak_instance(name) : nullptr;
    if (!instance) return -1;
    // Taken before the group is appended, so it is the position the group will get: with two
    // groups it is 2.
    const int instance_index = static_cast<int>(m_data_group.size());
    m_data_group.emplace_back();
    update_data_group(instance_index, instance, nullptr, nullptr);
    set_undoable_modified_flag();
    return instance_index;
}

bool MVR_TX_SESSION::remove_wendrak_instance(int row) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "remove_wendrak_instance");
    scope.write_arg(row);
    const int instance_index = translate_instance_index(row);
    if (instance_index < 0) return false;
    MVR_DATA_INSTANCE* instance = m_data_group[instance_index]->m_tx_instance->get_data_instance();
    MSG_CHECK(instance != NULL, "MVR");
    // A copy, because the name is still needed after the instance has been removed.
    const std::string name = instance->get_name();
    instance->remove();
    m_data_group.erase(m_data_group.begin() + instance_index);
    instance_renamed(name.c_str(), nullptr);
    // The groups behind the gap have moved down by one. When index 1 of four goes, the former 2
    // and 3 become 1 and 2, and each of the three editors holds its own copy of the index.
    for (std::size_t i = instance_index; i < m_data_group.size(); ++i) {
        const int new_index = static_cast<int>(i);
        m_data_group[i]->m_tx_instance->m_instance_index = new_index;
        m_data_group[i]->m_tx_signal_set->set_instance_index(new_index);
        m_data_group[i]->m_tx_trigger->set_instance_index(new_index);
    }
    set_undoable_modified_flag();
    return true;
}

// Each step needs the one before it: a null or unknown name leaves its own result and all below it
// null. A log is therefore never found without its trigger and signal set.
MVR_TX_SESSION::NAMED_OBJECTS MVR_TX_SESSION::find_objects(const DATA_GROUP& group, const char* signal_set,
                                                           const char* trigger, const char* log) const {
    NAMED_OBJECTS found;
    MVR_DATA_INSTANCE* instance = group.m_tx_instance->get_data_instance();
    if (instance && signal_set) found.signal_set = instance->find_signal_set(signal_set);
    if (found.signal_set && trigger) found.trigger = found.signal_set->find_trigger(trigger);
    if (found.trigger && log) found.log = found.trigger->find_log(log);
    return found;
}

void MVR_TX_SESSION::load_trigger(DATA_GROUP& group, MVR_DATA_SIGNAL_SET* signal_set,
                                  MVR_DATA_TRIGGER* trigger) {
    // Without a trigger the editor is emptied first and then takes the setup view of the signal
    // set, if there is one. The links are reported as loaded in either case, after the editor has
    // its content.
    if (trigger) {
        group.m_tx_trigger->init(trigger);
    } else {
        group.m_tx_trigger->init();
        if (signal_set) group.m_tx_trigger->init(signal_set->get_setup_view());
    }
    group.m_tx_trigger->links_loaded();
}

// The one that the file would show. What it showed when it was saved last no longer counts.
MVR_DATA_LOG* MVR_TX_SESSION::find_last_log(const DATA_GROUP& group, const MVR_DATA_TRIGGER& trigger) {
    m_data_session->clear_active(group.m_tx_instance->get_data_instance());
    return trigger.get_last_log();
}

// Relies on the trigger editor being loaded already, since it takes the trigger from there.
// Without a trigger or a log the setup tab is selected.
void MVR_TX_SESSION::show_last_log(DATA_GROUP& group) {
    const MVR_DATA_TRIGGER* trigger = group.m_tx_trigger->get_data_trigger();
    group.show(trigger ? find_last_log(group, *trigger) : nullptr);
    group.m_tx_instance->set_setup_tab_selected(!group.get_active_log());
}

// Compilations take the file: what they are to find there has to be saved, while everything else about a look
// at another capture is only remembered.
static bool is_compilation_changed(MVR_DATA_TRIGGER* former, MVR_DATA_TRIGGER* trigger) {
    constexpr int VERSION = MVR_DATA_INSTANCE_INFO::CURRENT_VERSION; // where the instance tells none
    // A missing trigger on either side counts as a change, so going to or from a bare setup does
    // too. The port names are compared by their text, not by their address.
    return !former || !trigger || former->get_signal_set() != trigger->get_signal_set() ||
           former->get_expected_crc_value(VERSION) != trigger->get_expected_crc_value(VERSION) ||
           std::string_view(former->get_port_name()) != trigger->get_port_name();
}

// Names that are not found are no failure: the editors are then emptied from that level down.
// False means an unknown row or a failed commit; if one of the commits at the end fails, the
// instance has already been switched.
bool MVR_TX_SESSION::set_active(int row, const char* signal_set, const char* trigger, const char* log) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "set_active");
    scope.write_arg(row);
    scope.write_arg(signal_set);
    scope.write_arg(trigger);
    scope.write_arg(log);
    const int instance_index = translate_instance_index(row);
    if (instance_index < 0) return false;
    DATA_GROUP* group = m_data_group[instance_index].get();
    // What was changed stays as a trigger of its own, and what somebody looks at or comes back to as a log.
    const MVR_DATA_TRIGGER* wanted = find_objects(*group, signal_set, trigger, log).trigger;
    // This first lookup only decides how to commit. Its result is not used further, since the
    // commit may change the model.
    const bool is_other = wanted && wanted != group->m_tx_trigger->get_data_trigger();
    const MVR_DATA_HELD_LOG shown(group->get_active_log());
    if (group->m_tx_instance->get_change_status()->is_edited() &&
        !commit_instance_at(instance_index, is_other))
        return false;
    // Notes who has nothing pending before the switch. Instances with edits of their own are left
    // out, so the commits at the end do not touch those edits.
    std::vector<int> committed = {instance_index};
    for (int i = 0; i < static_cast<int>(m_data_group.size()); ++i)
        if (!m_data_group[i]->m_tx_instance->is_modified()) committed.push_back(i);
    // Without any of its signals the commit hides it.
    if (shown.get() && !shown.is_gone()) group->show(shown.get());
    // Looked up again, as the commit may have added or removed objects.
    NAMED_OBJECTS found = find_objects(*group, signal_set, trigger, log);
    const auto keep = [&](MVR_DATA_LOG* kept) {
        return kept && kept->has_samples() ? keep_log(row, kept) : kept;
    };
    if (found.trigger && !found.log) found.log = find_last_log(*group, *found.trigger);
    // The wanted log comes before the shown one. If both are the same temporary log, this call
    // makes the group show the kept log, and the next call gets that one instead of a log that was
    // already handed over.
    found.log = keep(found.log);
    keep(group->get_active_log());
    group->m_is_run_shown = false;
    // Has to be asked before load_trigger puts the new trigger into the editor.
    if (is_compilation_changed(group->m_tx_trigger->get_data_trigger(), found.trigger))
        set_undoable_modified_flag();
    if (found.signal_set)
        group->m_tx_signal_set->init(found.signal_set);
    else
        group->m_tx_signal_set->init();
    load_trigger(*group, found.signal_set, found.trigger);
    group->m_tx_trigger->refresh_conditions();
    group->show(found.log);
    group->m_tx_instance->set_setup_tab_selected(!found.log);
    // What others listen to now would ask for a compilation that changes nothing.
    return std::ranges::all_of(committed, [&](int i) {
        return !m_data_group[i]->m_tx_instance->get_change_status()->is_only(MVR_TX_CHANGE_LISTENERS) ||
               commit_instance_at(i, true);
    });
}

// The last name given tells what goes: a null signal_set removes the whole instance, a null
// trigger the signal set, a null log the trigger.
bool MVR_TX_SESSION::remove(int row, const char* signal_set, const char* trigger, const char* log) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "remove");
    scope.write_arg(row);
    scope.write_arg(signal_set);
    scope.write_arg(trigger);
    scope.write_arg(log);
    DATA_GROUP* group = find_group(row, false);
    if (!group) return false;
    if (!signal_set) return remove_wendrak_instance(row);

    const NAMED_OBJECTS found = find_objects(*group, signal_set, trigger, log);
    if (!found.signal_set || (trigger && !found.trigger)) return false;
    if (log) {
        if (found.log) found.log->remove();
    } else if (trigger) {
        remove_trigger(*group, found.signal_set, found.trigger);
    } else {
        remove_signal_set(*group, found.signal_set);
    }
    // The shown log can belong to a trigger other than the edited one, so it may have gone with
    // the removed object although the editors were not touched.
    if (group->m_active_log.is_gone()) show_last_log(*group);
    set_undoable_modified_flag();
    return true;
}

void MVR_TX_SESSION::remove_trigger(DATA_GROUP& group, MVR_DATA_SIGNAL_SET* signal_set,
                                    MVR_DATA_TRIGGER* trigger) {
    // The editor lets go of the trigger before it is removed, and stays with the signal set.
    if (group.m_tx_trigger->get_data_trigger() == trigger) {
        load_trigger(group, signal_set, nullptr);
        group.show_setup();
    }
    trigger->remove();
}

void MVR_TX_SESSION::remove_signal_set(DATA_GROUP& group, MVR_DATA_SIGNAL_SET* signal_set) {
    // Remembered now, because the editor is emptied before the removal and could not tell
    // afterwards.
    const bool is_edited = group.m_tx_signal_set->get_data_signal_set() == signal_set;
    if (is_edited) {
        group.m_tx_signal_set->init();
        load_trigger(group, nullptr, nullptr);
        group.show_setup();
    }
    signal_set->remove();
    // The file would show the last one that is left, too.
    MVR_DATA_SIGNAL_SET* last = group.m_tx_instance->get_data_instance()->get_last_signal_set();
    // Editors that were on another signal set stay as they are. If none is left, they stay empty
    // in setup mode.
    if (!is_edited || !last) return;
    MVR_DATA_TRIGGER* trigger = last->get_last_trigger();
    group.m_tx_signal_set->init(last);
    load_trigger(group, last, trigger);
    show_last_log(group);
}

// The pointers lead into strings of the groups, so they last until the next call builds these anew
// or a group goes. For instances a and b, the row of a gets "b|trigger_in". An unknown row gives
// an empty list.
void MVR_TX_SESSION::get_all_available_trigger_out_target_at(int row,
                                                             std::vector<const char*>* trig_out_vec) const {
    MSG_CHECK(trig_out_vec != NULL, "MVR");
    trig_out_vec->clear();
    const DATA_GROUP* own_group = find_group(row, false);
    if (!own_group) return;
    for (const auto& group : m_data_group) {
        if (group.get() == own_group) continue;
        group->m_trigger_in_target = std::string(group->m_tx_instance->get_name(false)) + "|trigger_in";
        trig_out_vec->push_back(group->m_trigger_in_target.c_str());
    }
}
