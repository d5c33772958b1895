/*
 * Handles the trigger levels and storage qualifier levels of an instance, and the conditions drawn
 * for them. One level number covers both: 0 and up are trigger levels, while -3 to -1 are storage
 * qualifier levels 0 to 2, hence the recurring level + 3. get_trigger_level_type() says which kind
 * of condition applies, get_condition_root() fetches the drawn one, and the completeness check
 * that runs depend on is built on the two.
 */
#include "breq_setting_texts.h"
#include "breq_tx_manager.h"

#include "condition/breq_incremental_condition.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"

#include <algorithm>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <zyl_msg.h>

int BREQ_TX_MANAGER::get_trigger_level_type(int level, int row) const {
    if (is_empty() || level < -3) return MVR_LTYPE_BASIC_AND;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
    if (level >= 0) return trigger->get_trigger_level_type(level);
    // The storage qualifier uses its first level, or the other two.
    QString type;
    // Level -3 counts only in conditional mode, -2 and -1 only in start/stop mode. A level the
    // current mode does not use is reported as BASIC_AND, whatever type is stored for it.
    const MVR_DATA_STORAGE_QUALIFIER_TYPE needed =
        level == -3 ? MVR_SQTYPE_CONDITIONAL : MVR_SQTYPE_START_STOP;
    const bool is_used =
        get_storage_qualifier_type(&type, row) && trigger->get_storage_qualifier_mode() == needed;
    return is_used ? trigger->get_storage_qualifier_level_type(level + 3) : MVR_LTYPE_BASIC_AND;
}

bool BREQ_TX_MANAGER::is_advanced_trigger(int level, int row) const {
    return get_trigger_level_type(level, row) == MVR_LTYPE_ADVANCED;
}

void BREQ_TX_MANAGER::set_advanced_trigger(int level, MVR_DATA_TRIGGER_LEVEL_TYPE type) {
    // Levels below -3 would give a negative storage qualifier index.
    MSG_CHECK(level >= -3, "BREQ");
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    const BREQ_ACTION_GUARD guard(this);
    if (level < 0)
        trigger->set_storage_qualifier_level_type(level + 3, type);
    else
        trigger->set_trigger_level_type(level, type);
}

// A level that is not advanced counts as complete. An advanced one must yield an equation, and a
// second one for power-up when that trigger is enabled; a missing root makes it incomplete.
bool BREQ_TX_MANAGER::is_condition_complete(int level, int row) const {
    if (!is_advanced_trigger(level, row)) return true;
    BREQ_TRIGGER_OBJECT* const root = get_condition_root(level, row);
    const auto has_equation = [&](bool power_up) {
        std::string equation;
        // Numbers start at 1 in both groups: -3 to -1 become 1 to 3, and trigger level 0 becomes
        // 1.
        const int number = level < 0 ? level + 4 : level + 1;
        return root->get_equation(equation, m_tx_session->get_data_session()->get_mnemonics(),
                                  get_trigger_nodes(row), number, power_up);
    };
    return root && has_equation(false) && (!is_powerup_trigger_enabled(row) || has_equation(true));
}

// Gives the title of the first incomplete condition, storage qualifier levels first and flow
// control last. Empty text means that all are complete, which find_obstacle() relies on.
QString BREQ_TX_MANAGER::find_incomplete_condition(int row) const {
    for (int level = -3; level < get_condition_count(row); ++level)
        if (!is_condition_complete(level, row)) return breq_get_condition_title(level);
    return get_trigger_nodes(row)->is_flow_control_valid() ? "" : BREQ_FLOW_TITLE;
}

bool BREQ_TX_MANAGER::is_pattern_enabled(int level) const {
    if (!m_tx_trigger) return false;
    // The three storage qualifier levels share one switch.
    if (level < 0) return !m_tx_trigger->is_storage_qualifier_disabled();
    return !is_sequential_mode(-1) || is_segmented_acquisition_trigger(level) ||
           m_tx_trigger->is_trigger_level_enabled(level);
}

void BREQ_TX_MANAGER::toggle_pattern(int level) {
    if (!m_tx_trigger) return;
    const BREQ_ACTION_GUARD guard(this);
    m_tx_trigger->set_trigger_level_enabled(level, !is_pattern_enabled(level));
}

BREQ_TRIGGER_OBJECT* BREQ_TX_MANAGER::get_condition_root(int level, int row) const {
    if (is_empty() || level < -3) return nullptr;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
    // Reads the stored type directly, so unlike get_trigger_level_type() it also finds a storage
    // qualifier condition that the current mode does not use.
    const bool is_drawn = (level < 0 ? trigger->get_storage_qualifier_level_type(level + 3)
                                     : trigger->get_trigger_level_type(level)) == MVR_LTYPE_ADVANCED;
    MVR_TX_TREE_OBJECT* const root = level < 0 ? trigger->get_storage_qualifier_adv_condition_root(level + 3)
                                               : trigger->get_trigger_adv_condition_root(level);
    // Null also results when the root is not a BREQ_TRIGGER_OBJECT, so callers must test for it.
    return is_drawn ? dynamic_cast<BREQ_TRIGGER_OBJECT*>(root) : nullptr;
}

BREQ_TRIGGER_OBJECT* BREQ_TX_MANAGER::get_shown_condition() const {
    int level = 0;
    return is_advanced_mode(&level) ? get_condition_root(level, -1) : nullptr;
}

bool BREQ_TX_MANAGER::is_advanced_trigger_pattern_enabled(int level, int row) const {
    // Here -1 asks whether any trigger level has the pattern; it does not mean the last storage
    // qualifier level as elsewhere.
    if (level == -1) {
        for (int i = 0; i < get_condition_count(row); ++i)
            if (is_advanced_trigger_pattern_enabled(i, row)) return true;
        return false;
    }
    const BREQ_TRIGGER_OBJECT* const root = get_condition_root(level, row);
    const BREQ_OBJECT* const box =
        root ? root->get_objects()->find_object_of_type(BREQ_OTYPE_INCREMENTAL_CONDITION) : nullptr;
    // A box without a parent is not attached to anything and does not count.
    return box && box->get_parent();
}

bool BREQ_TX_MANAGER::update_advanced_trigger_pattern() {
    for (int level = 0; level < get_condition_count(-1); ++level) {
        if (!is_advanced_trigger_pattern_enabled(level, -1)) continue;
        // The test above has shown that the root and the box exist, so the chain needs no null
        // checks.
        BREQ_PROPERTY& box = get_condition_root(level, -1)
                                 ->get_objects()
                                 ->find_object_of_type(BREQ_OTYPE_INCREMENTAL_CONDITION)
                                 ->get_properties();
        // Both copies are rewritten, each from its own pattern, so the power-up condition keeps up
        // with the normal one.
        for (const BREQ_PROPERTY_COPY copy : {BREQ_POWER_UP_COPY, BREQ_NORMAL_COPY})
            box.set_string_property(
                BREQ_SPROP_PATTERN,
                breq_get_incremental_condition(m_tx_trigger, level, copy == BREQ_POWER_UP_COPY).pattern,
                copy);
    }
    return true;
}

bool BREQ_TX_MANAGER::is_counter_operator_used() const {
    const BREQ_TRIGGER_OBJECT* const root = get_condition_root(0, -1);
    const BREQ_OBJECT* const result =
        root ? root->get_objects()->find_object_of_type(BREQ_OTYPE_RESULT) : nullptr;
    // Looks only at level 0 and at inputs joined directly to the result; a counter further down is
    // not found.
    return result && std::ranges::any_of(result->get_children(), [](const BREQ_OBJECT* input) {
               return input->get_type() == BREQ_OTYPE_COUNTER;
           });
}

bool BREQ_TX_MANAGER::is_advanced_nodes_used(int row) const {
    if (is_empty() || is_incremental_compile()) return false;
    const int allocated = get_trigger_nodes_allocated(row);
    const int used = get_trigger_nodes_used(row);
    // With 8 allocated and 5 used the answer is true, with 4 and 6 it is false. Equal counts, or
    // none allocated, leave the decision to the tap modes below.
    if (allocated != 0 && allocated != used) return allocated > used;
    for (int node = 0; node < get_trigger_node_count(row); ++node)
        if (!is_parent_item(node, row) && get_node_tap_mode(node, row) != MVR_MTYPE_CLASSIC_TAP) return true;
    return false;
}

// Without a trigger only the general flag is set. Otherwise the condition's owner is searched for,
// starting from the shown condition if none is given, and nothing happens if there is none.
void BREQ_TX_MANAGER::update_advanced_modified_flag(bool level_modified, bool modified,
                                                    const BREQ_TRIGGER_OBJECT* condition) {
    if (!m_tx_trigger) {
        set_modified_flag(modified);
        return;
    }
    if (!condition) condition = get_shown_condition();
    if (!condition) return;
    for (int row = 0; row < m_tx_session->get_num_instances(); ++row)
        for (int level = -3; level < get_condition_count(row); ++level) {
            // Compared by address, as the condition may belong to an instance other than the
            // current one.
            if (get_condition_root(level, row) != condition) continue;
            MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
            if (level < 0)
                trigger->set_storage_qualifier_level_adv_condition_modified(level + 3, level_modified,
                                                                            modified);
            else
                trigger->set_trigger_level_adv_condition_modified(level, level_modified, modified);
        }
    update_modified_flag();
    emit updated(nullptr, BREQ_HINT_ACTION_ENDED | BREQ_HINT_VALIDITY);
}
