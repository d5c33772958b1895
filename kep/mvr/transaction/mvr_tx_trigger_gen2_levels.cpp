// Levels, and the basic conditions that nodes keep for them.

#include "mvr_tx_change_status.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_tree_object.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_undo_actions.h"
#include "mvr_xml.h"

#include <algorithm>
#include <zyl_msg.h>

namespace {

// Fixed, unlike the number of trigger levels. It is also the offset by which undo steps tell the
// two kinds of level apart.
constexpr int STORAGE_QUALIFIER_LEVELS = 3;

// What a step keeps of a level.
void copy_properties(const MVR_TX_TRIGGER_LEVEL_CONFIGURATION& source,
                     MVR_TX_TRIGGER_LEVEL_CONFIGURATION& target) {
    // m_advanced_condition is left out on purpose of ownership: the object stays with the live
    // level, and a saved copy never refers to it. m_is_enabled holds one value for each view, and
    // both are copied.
    target.m_name = source.m_name;
    target.m_level_type = source.m_level_type;
    std::ranges::copy(source.m_is_enabled, target.m_is_enabled);
}

} // namespace

// ---- Level records

const MVR_TX_TRIGGER_GEN2::LEVEL* MVR_TX_TRIGGER_GEN2::find_level(LEVEL_KIND kind, int level_index) const {
    MSG_CHECK(level_index >= 0, "MVR");
    // get_levels has no const form, so the cast is needed to call it. The result is bound to a
    // const reference and only read.
    const LEVELS& levels = const_cast<MVR_TX_TRIGGER_GEN2*>(this)->get_levels(kind);
    return level_index < static_cast<int>(levels.size()) ? &levels[level_index] : nullptr;
}

MVR_TX_TRIGGER_GEN2::LEVEL* MVR_TX_TRIGGER_GEN2::find_level(LEVEL_KIND kind, int level_index) {
    // Reuses the const lookup. Removing const is allowed because this object is not const here.
    return const_cast<LEVEL*>(std::as_const(*this).find_level(kind, level_index));
}

int MVR_TX_TRIGGER_GEN2::get_level_count(LEVEL_KIND kind) const {
    return kind == TRIGGER_LEVEL ? m_settings.m_trigger_level : STORAGE_QUALIFIER_LEVELS;
}

bool MVR_TX_TRIGGER_GEN2::is_level_name_used(const LEVELS& levels, const std::string& name) const {
    // Flow programs name them all.
    const auto has_name = [&](const FLOW_CONTROL_RESOURCE& resource) { return resource.name == name; };
    return std::ranges::any_of(levels, [&](const LEVEL& level) { return level.m_name == name; }) ||
           std::ranges::any_of(m_flow_control_counter_vec, has_name) ||
           std::ranges::any_of(m_flow_control_flag_vec, has_name);
}

// Only ever adds, so a count at or below the present size does nothing. With two levels and a
// count of 4 it adds condition3 and condition4; if condition3 is already taken, that level becomes
// condition3_1.
void MVR_TX_TRIGGER_GEN2::add_levels(LEVEL_KIND kind, int count) {
    LEVELS& levels = get_levels(kind);
    int suffix = 0;
    for (int i = static_cast<int>(levels.size()); i < count; ++i) {
        const std::string base = "condition" + std::to_string(i + 1);
        std::string name = base;
        while (is_level_name_used(levels, name))
            name = base + "_" + std::to_string(++suffix);
        // Added only once the name is settled, so the search never meets the new record. The
        // reference is used within this round only, as the next emplace_back may move the vector's
        // contents.
        LEVEL& level = levels.emplace_back();
        level.m_name = name;
        if (m_tree_object_prototype)
            level.m_advanced_condition = m_tree_object_prototype->create_child_object(0);
    }
}

void MVR_TX_TRIGGER_GEN2::remove_levels(LEVEL_KIND kind) {
    // The child objects go back to the prototype before clear() discards the records that hold
    // their pointers.
    for (const LEVEL& level : get_levels(kind))
        if (level.m_advanced_condition)
            MSG_CHECK(m_tree_object_prototype->delete_child_object(level.m_advanced_condition), "MVR");
    get_levels(kind).clear();
}

// A lower count changes only the setting. The surplus records stay, so raising the count again
// brings back their names, types and conditions.
bool MVR_TX_TRIGGER_GEN2::set_trigger_level(int count) {
    if (count < 1) return false;
    // The records must exist before the setting changes, since code that reads the new count may
    // look up every level below it.
    add_levels(TRIGGER_LEVEL, count);
    set_setting(&SETTINGS::m_trigger_level, count,
                {MVR_TX_CHANGE_TRIGGER_FULL, MVR_TX_CHANGE_TRIGGER_CONDITIONS});
    m_tree->set_changed_mark();
    return true;
}

// Storage-qualifier levels count from -3 in a step.
template <class CHANGE>
void MVR_TX_TRIGGER_GEN2::change_level(LEVEL_KIND kind, int level_index, int flag, CHANGE change) {
    // Dereferenced unchecked, so callers must have found the level first. The change may alter the
    // record but must not add or remove levels, which could leave this reference dangling.
    LEVEL& level = *find_level(kind, level_index);
    const auto save = [&] {
        auto saved = std::make_unique<LEVEL>();
        copy_properties(level, *saved);
        return saved;
    };
    // Taken before the change; the second save() below runs after it, which gives the step its two
    // states.
    auto before = save();
    change(level);
    // The sign carries the kind of level. Storage-qualifier index 1 becomes -2, and
    // restore_properties adds 3 to get 1 again, while trigger levels keep their index from 0 up.
    const int address = kind == TRIGGER_LEVEL ? level_index : level_index - STORAGE_QUALIFIER_LEVELS;
    m_tree->get_undo_manager()->add_atomic_action(
        std::make_unique<MVR_TX_UNDO_ACTION_SET_TRIGGER_LEVEL>(this, address, std::move(before), save()));
    get_change_status()->raise(flag);
}

bool MVR_TX_TRIGGER_GEN2::restore_properties(int level,
                                             const MVR_TX_TRIGGER_LEVEL_CONFIGURATION* properties) {
    MSG_CHECK(properties != NULL, "MVR");
    LEVEL* target = level >= 0 ? find_level(TRIGGER_LEVEL, level)
                               : find_level(STORAGE_QUALIFIER_LEVEL, level + STORAGE_QUALIFIER_LEVELS);
    MSG_CHECK(target != NULL, "MVR");
    // The names are compared before copy_properties overwrites the old one. The |= keeps a mark
    // that was already set when this step leaves the name alone.
    m_is_flow_control_modified |= properties->m_name != target->m_name; // the program names its levels
    copy_properties(*properties, *target);
    return true;
}

const char* MVR_TX_TRIGGER_GEN2::get_trigger_level_name(int level_index) const {
    const LEVEL* level = find_level(TRIGGER_LEVEL, level_index);
    // The text belongs to the level's record and lasts only until it is renamed or the vector
    // changes.
    return level ? level->m_name.c_str() : nullptr;
}

bool MVR_TX_TRIGGER_GEN2::set_trigger_level_name(int level_index, const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    // The level's own present name counts as used too, so setting it again returns false and adds
    // no undo step.
    if (!find_level(TRIGGER_LEVEL, level_index) || !*name ||
        is_level_name_used(m_trigger_level_config_vec, name))
        return false;
    change_level(TRIGGER_LEVEL, level_index, MVR_TX_CHANGE_TRIGGER_FULL,
                 [&](LEVEL& level) { level.m_name = name; });
    m_is_flow_control_modified = true; // the program may name the level
    return true;
}

MVR_DATA_TRIGGER_LEVEL_TYPE MVR_TX_TRIGGER_GEN2::get_trigger_level_type(int level_index) {
    const LEVEL* level = find_level(TRIGGER_LEVEL, level_index);
    return level ? level->m_level_type : MVR_LTYPE_BASIC_OR;
}

MVR_DATA_TRIGGER_LEVEL_TYPE MVR_TX_TRIGGER_GEN2::get_storage_qualifier_level_type(int level_index) {
    const LEVEL* level = find_level(STORAGE_QUALIFIER_LEVEL, level_index);
    return level ? level->m_level_type : MVR_LTYPE_BASIC_AND;
}

bool MVR_TX_TRIGGER_GEN2::set_level_type(LEVEL_KIND kind, int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type) {
    const LEVEL* level = find_level(kind, level_index);
    // An unchanged type is refused here, which keeps empty steps out of the undo history.
    if (!level || level->m_level_type == type) return false;
    change_level(kind, level_index, MVR_TX_CHANGE_TRIGGER_FULL,
                 [&](LEVEL& level) { level.m_level_type = type; });
    m_tree->set_changed_mark(); // a basic-OR level has no expression yet
    return true;
}

bool MVR_TX_TRIGGER_GEN2::set_trigger_level_type(int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type) {
    return set_level_type(TRIGGER_LEVEL, level_index, type);
}

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_level_type(int level_index,
                                                           MVR_DATA_TRIGGER_LEVEL_TYPE type) {
    return set_level_type(STORAGE_QUALIFIER_LEVEL, level_index, type);
}

bool MVR_TX_TRIGGER_GEN2::is_trigger_level_enabled(int level_index) const {
    const LEVEL* level = find_level(TRIGGER_LEVEL, level_index);
    // Each view has its own flag. A level that does not exist reads as enabled, which is why
    // set_trigger_level_enabled has to check for the level separately.
    return !level || level->m_is_enabled[m_is_power_up_trigger_view];
}

bool MVR_TX_TRIGGER_GEN2::set_trigger_level_enabled(int level_index, bool enabled) {
    if (!find_level(TRIGGER_LEVEL, level_index) || is_trigger_level_enabled(level_index) == enabled)
        return false;
    change_level(TRIGGER_LEVEL, level_index,
                 m_is_power_up_trigger_view ? MVR_TX_CHANGE_TRIGGER_FULL : MVR_TX_CHANGE_TRIGGER_CONDITIONS,
                 [&](LEVEL& level) { level.m_is_enabled[m_is_power_up_trigger_view] = enabled; });
    return true;
}

// The first level keeps a shared name and later ones get a number. Three levels called "a" become
// "a", "a1" and "a2", since "a1" is taken by the time the third is reached. The names are written
// directly, without an undo step.
void MVR_TX_TRIGGER_GEN2::resolve_duplicate_level_condition_name() {
    LEVELS& levels = m_trigger_level_config_vec;
    for (std::size_t i = 0; i < levels.size(); ++i)
        for (std::size_t j = i + 1; j < levels.size(); ++j) {
            if (levels[i].m_name != levels[j].m_name) continue;
            std::string name;
            // The empty name forces a first round; after that the loop runs until the name is free
            // among levels, counters and flags.
            for (int number = 1; name.empty() || is_level_name_used(levels, name); ++number)
                name = levels[i].m_name + std::to_string(number);
            // Printed before the assignment, while the record still holds the old name.
            mvr_debug_printf(
                "Change trigger condition name at %d from %s to %s because of a conflict with the one at %d",
                static_cast<int>(j), levels[j].m_name.c_str(), name.c_str(), static_cast<int>(i));
            levels[j].m_name = name;
        }
}

// ---- Basic conditions

std::string MVR_TX_TRIGGER_GEN2::get_condition_key(LEVEL_KIND kind, int level, bool power_up) {
    // Builds the name under which a node stores its condition. Trigger level 2 gives "level-2", or
    // "pwr_level-2" for power-up, and storage level 0 gives "storage-0". The two views therefore
    // keep separate values on the same node.
    return std::string(power_up ? "pwr_" : "") + (kind == TRIGGER_LEVEL ? "level-" : "storage-") +
           std::to_string(level);
}

// Gives the node only if the row has one, the level is within get_level_count and the node is
// marked as an input of that kind. Trigger levels kept beyond the current count are therefore out
// of reach.
MVR_TX_TRIGGER_GEN2::NODE* MVR_TX_TRIGGER_GEN2::find_input(LEVEL_KIND kind, int row, int level) const {
    NODE* node = get_node(row);
    const bool is_input =
        node && level >= 0 && level < get_level_count(kind) &&
        mvr_tx_has_mark(node, kind == TRIGGER_LEVEL ? "is_trigger_input" : "is_storage_input");
    return is_input ? node : nullptr;
}

bool MVR_TX_TRIGGER_GEN2::set_input_value(NODE* node, const char* name, const char* value, int normal_flag) {
    if (!m_tree->set_signal_value(node, name, value)) return false;
    // Reached only when the value was accepted. In the power-up view the caller's flag gives way
    // to the full trigger change.
    get_change_status()->raise(m_is_power_up_trigger_view ? MVR_TX_CHANGE_TRIGGER_FULL : normal_flag);
    return true;
}

bool MVR_TX_TRIGGER_GEN2::set_condition(LEVEL_KIND kind, int row, int level,
                                        MVR_DATA_TRIGGER_CONDITION condition) {
    NODE* node = find_input(kind, row, level);
    const std::string key = get_condition_key(kind, level, m_is_power_up_trigger_view);
    // The order matters: the node is tested before it is used, and the value is written only if
    // the node has no children.
    if (!node || node->has_child() ||
        !set_input_value(node, key.c_str(), mvr_tx_to_text(condition), MVR_TX_CHANGE_TRIGGER_CONDITIONS))
        return false;
    if (find_level(kind, level)->m_level_type == MVR_LTYPE_BASIC_OR) m_tree->set_changed_mark();
    return true;
}

MVR_DATA_TRIGGER_CONDITION MVR_TX_TRIGGER_GEN2::get_trigger_condition(int row, int level) {
    NODE* node = find_input(TRIGGER_LEVEL, row, level);
    // A node with children has no single basic condition, so it reads as invalid, just like a row
    // that is not an input.
    if (!node || node->has_child()) return MVR_CTYPE_INVALID_COND;
    return mvr_tx_get_condition(node, get_condition_key(TRIGGER_LEVEL, level, m_is_power_up_trigger_view));
}

bool MVR_TX_TRIGGER_GEN2::set_trigger_condition(int row, int level, MVR_DATA_TRIGGER_CONDITION condition) {
    return set_condition(TRIGGER_LEVEL, row, level, condition);
}

MVR_DATA_TRIGGER_CONDITION MVR_TX_TRIGGER_GEN2::get_storage_qualifier_condition(int row, int level) {
    NODE* node = find_input(STORAGE_QUALIFIER_LEVEL, row, level);
    if (!node) return MVR_CTYPE_INVALID_COND;
    return mvr_tx_get_condition(
        node, get_condition_key(STORAGE_QUALIFIER_LEVEL, level, m_is_power_up_trigger_view));
}

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_condition(int row, int level,
                                                          MVR_DATA_TRIGGER_CONDITION condition) {
    return set_condition(STORAGE_QUALIFIER_LEVEL, row, level, condition);
}

bool MVR_TX_TRIGGER_GEN2::is_storage_qualifier_transitional_enable(int row) {
    // The setting belongs to the node, not to a level. Level 0 is passed only because find_input
    // needs one in range.
    NODE* node = find_input(STORAGE_QUALIFIER_LEVEL, row, 0);
    return node && !node->has_child() &&
           mvr_tx_has_mark(node, m_is_power_up_trigger_view ? "pwr_is_transition_enabled"
                                                            : "is_transition_enabled");
}

// Writes the same key that the getter reads for the current view, so the normal and power-up
// settings stay independent. A row that is no storage input, or a node with children, gives false
// and nothing is written.
bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_transitional_enable(int row, bool enabled) {
    NODE* node = find_input(STORAGE_QUALIFIER_LEVEL, row, 0);
    return node && !node->has_child() &&
           set_input_value(node,
                           m_is_power_up_trigger_view ? "pwr_is_transition_enabled" : "is_transition_enabled",
                           enabled ? "true" : "false", MVR_TX_CHANGE_TRIGGER_SETTINGS);
}
