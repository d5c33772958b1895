// The operations of a trigger on its levels and on those of its storage qualifier.

#include "mvr_data_trigger.h"

#include "mvr_data_trigger_levels.h"

#include <zyl_msg.h>

// The normal and the power-up copy are enabled separately, and `power_up` picks one. A level that
// does not exist is reported as enabled.
bool MVR_DATA_TRIGGER::is_trigger_level_enabled(int level, bool power_up) const {
    return m_levels->is_enabled(level, power_up);
}

// Changes only the chosen copy and its element. An unknown level is ignored.
bool MVR_DATA_TRIGGER::set_trigger_level_enabled(int level, bool on, bool power_up) {
    m_levels->set_enabled(level, on, power_up);
    return false;
}

// Takes no `power_up`, since the kind of condition belongs to the level as a whole. An unknown
// level is reported as basic.
bool MVR_DATA_TRIGGER::is_trigger_level_basic_condition(int level) const {
    return m_levels->is_basic(level);
}

// Switches the kind in memory and in the level's type attribute. Conditions and expressions are
// left as they are, so switching back finds them again.
bool MVR_DATA_TRIGGER::set_trigger_level_cond_expr_type(int level, bool basic) {
    m_levels->set_basic(level, basic);
    return false;
}

// Storage qualifier levels are a list of their own: level 0 here has nothing to do with trigger
// level 0.
bool MVR_DATA_TRIGGER::is_storage_qualifier_level_basic_condition(int level) const {
    return m_storage_qualifier_levels->is_basic(level);
}

bool MVR_DATA_TRIGGER::set_storage_qualifier_level_cond_expr_type(int level, bool basic) {
    m_storage_qualifier_levels->set_basic(level, basic);
    return false;
}

bool MVR_DATA_TRIGGER::get_trigger_level_name(int level, std::string* name) const {
    MSG_CHECK(name != NULL, "MVR");
    // `get_attribute` answers an unknown level with an empty string, which would look like a level
    // without a name; hence the check here.
    MSG_CHECK(m_levels->contains(level), "MVR");
    *name = m_levels->get_attribute(level, u"name");
    return true;
}

// The name is also what flow control expressions call this level's condition; it is read from the
// attribute when such a program is compiled.
bool MVR_DATA_TRIGGER::set_trigger_level_name(int level, const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(m_levels->contains(level), "MVR");
    m_levels->set_attribute(level, u"name", name);
    return true;
}

// The level comes before the node here, but the setters take the node first. Both are plain
// integers, so the compiler does not notice a swap.
MVR_DATA_TRIGGER_CONDITION MVR_DATA_TRIGGER::get_condition(int level, int node, bool power_up) const {
    return m_levels->get_condition(level, node, power_up);
}

MVR_DATA_TRIGGER_CONDITION MVR_DATA_TRIGGER::get_storage_qualifier_condition(int level, int node,
                                                                             bool power_up) const {
    return m_storage_qualifier_levels->get_condition(level, node, power_up);
}

// The node comes first, unlike in `get_condition`. The overloads below take a bus name in its
// place.
bool MVR_DATA_TRIGGER::set_trigger_condition(int node, int level, MVR_DATA_TRIGGER_CONDITION condition,
                                             bool power_up, bool write_dom) {
    return m_levels->set_condition(node, level, condition, power_up, write_dom);
}

// Does for the storage qualifier what the trigger's setter does, with the node first as well.
bool MVR_DATA_TRIGGER::set_storage_qualifier_condition(int node, int level,
                                                       MVR_DATA_TRIGGER_CONDITION condition, bool power_up,
                                                       bool write_dom) {
    return m_storage_qualifier_levels->set_condition(node, level, condition, power_up, write_dom);
}

// The type of the third argument picks the overload: one condition for the bus, a number, or a
// symbolic name.
bool MVR_DATA_TRIGGER::set_trigger_condition(const char* bus, int level, MVR_DATA_TRIGGER_CONDITION condition,
                                             bool power_up, bool write_dom) {
    return m_levels->set_bus_condition(bus, level, condition, power_up, write_dom);
}

// The value is signed, so a bus pattern with the top bit set is passed as a negative number:
// 0xFFFFFFFF is -1.
bool MVR_DATA_TRIGGER::set_trigger_condition(const char* bus, int level, std::int32_t value, bool power_up,
                                             bool write_dom) {
    return m_levels->set_bus_value(bus, level, value, power_up, write_dom);
}

bool MVR_DATA_TRIGGER::set_trigger_condition(const char* bus, int level, const char* symbolic_name,
                                             bool power_up, bool write_dom) {
    MSG_CHECK(symbolic_name != NULL, "MVR");
    // The null table stands for the table that belongs to the bus.
    return m_levels->set_bus_symbol(bus, level, nullptr, symbolic_name, power_up, write_dom);
}

bool MVR_DATA_TRIGGER::set_trigger_condition(const char* bus, int level, const char* mnemonics_table,
                                             const char* symbolic_name, bool power_up, bool write_dom) {
    // Null has a meaning one layer down, where it selects the bus's own table. It is checked here
    // so that a caller who names a table does not get another one unnoticed.
    MSG_CHECK(mnemonics_table != NULL, "MVR");
    MSG_CHECK(symbolic_name != NULL, "MVR");
    return m_levels->set_bus_symbol(bus, level, mnemonics_table, symbolic_name, power_up, write_dom);
}

// Bus names are looked up among the same signals as for the trigger, but the condition goes to the
// storage qualifier's levels and wires.
bool MVR_DATA_TRIGGER::set_storage_qualifier_condition(const char* bus, int level,
                                                       MVR_DATA_TRIGGER_CONDITION condition, bool power_up,
                                                       bool write_dom) {
    return m_storage_qualifier_levels->set_bus_condition(bus, level, condition, power_up, write_dom);
}

bool MVR_DATA_TRIGGER::set_storage_qualifier_condition(const char* bus, int level, std::int32_t value,
                                                       bool power_up, bool write_dom) {
    return m_storage_qualifier_levels->set_bus_value(bus, level, value, power_up, write_dom);
}

bool MVR_DATA_TRIGGER::set_storage_qualifier_condition(const char* bus, int level, const char* symbolic_name,
                                                       bool power_up, bool write_dom) {
    MSG_CHECK(symbolic_name != NULL, "MVR");
    // Null again means the bus's own table; the overload with a table name checks against it.
    return m_storage_qualifier_levels->set_bus_symbol(bus, level, nullptr, symbolic_name, power_up,
                                                      write_dom);
}

bool MVR_DATA_TRIGGER::set_storage_qualifier_condition(const char* bus, int level,
                                                       const char* mnemonics_table, const char* symbolic_name,
                                                       bool power_up, bool write_dom) {
    MSG_CHECK(mnemonics_table != NULL, "MVR");
    MSG_CHECK(symbolic_name != NULL, "MVR");
    return m_storage_qualifier_levels->set_bus_symbol(bus, level, mnemonics_table, symbolic_name, power_up,
                                                      write_dom);
}

// A wire has separate positions among the trigger wires and the storage qualifier wires, so both
// lists have to be told about a new alias.
void MVR_DATA_TRIGGER::update_aliases(const std::vector<const MVR_DATA_SIGNAL_WIRE*>& wires) {
    m_levels->update_aliases(wires);
    m_storage_qualifier_levels->update_aliases(wires);
}

// Not const, because the text is read on first request and then kept in the level. The levels sit
// in a deque, so appending another one does not move a text that was handed out.
const char* MVR_DATA_TRIGGER::get_advanced_trigger_expression(int level, bool power_up) {
    return m_levels->get_expression(level, power_up);
}

// Only null is checked here; an empty text is passed on like any other.
bool MVR_DATA_TRIGGER::set_advanced_trigger_expression(int level, const char* adv_expr, bool power_up) {
    MSG_CHECK(adv_expr != NULL, "MVR");
    return m_levels->set_expression(level, adv_expr, power_up);
}

// Normal and power-up expressions are held apart, as for the trigger levels.
const char* MVR_DATA_TRIGGER::get_storage_qualifier_advanced_condition_expression(int level, bool power_up) {
    return m_storage_qualifier_levels->get_expression(level, power_up);
}

bool MVR_DATA_TRIGGER::set_storage_qualifier_advanced_condition_expression(int level, const char* adv_expr,
                                                                           bool power_up) {
    MSG_CHECK(adv_expr != NULL, "MVR");
    return m_storage_qualifier_levels->set_expression(level, adv_expr, power_up);
}

// The level keeps the factory and owns it. The check for incremental nodes goes through this
// method, with the normal copy.
PLV_ADVANCED_TRIGGER_FACTORY* MVR_DATA_TRIGGER::get_advanced_trigger_factory(int level, bool power_up) {
    return m_levels->get_factory(level, power_up);
}

PLV_ADVANCED_TRIGGER_FACTORY*
MVR_DATA_TRIGGER::get_storage_qualifier_advanced_condition_factory(int level, bool power_up) {
    return m_storage_qualifier_levels->get_factory(level, power_up);
}

// The index map covers the trigger's wires; the storage qualifier needs the map from the next
// method, as its wires are numbered separately.
bool MVR_DATA_TRIGGER::create_name_index_map(PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* map) {
    return m_levels->create_name_index_map(map);
}

bool MVR_DATA_TRIGGER::create_storage_qualifier_name_index_map(PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* map) {
    return m_storage_qualifier_levels->create_name_index_map(map);
}

// The level owns the tree, so callers must not delete it. There is one tree per level, not one per
// copy.
MVR_DATA_TRIGGER_ADV_TREE_OBJ* MVR_DATA_TRIGGER::get_advanced_trigger_tree_root(int level) const {
    return m_levels->get_tree_root(level);
}

// Not const, unlike the getter, because it changes the tree held by the level. Fetch the root
// again afterwards instead of using an older pointer.
MVR_DATA_TRIGGER_ADV_TREE_OBJ* MVR_DATA_TRIGGER::recreate_advanced_trigger_tree_root(int level) {
    return m_levels->recreate_tree_root(level);
}

MVR_DATA_TRIGGER_ADV_TREE_OBJ*
MVR_DATA_TRIGGER::get_storage_qualifier_advanced_condition_tree_root(int level) const {
    return m_storage_qualifier_levels->get_tree_root(level);
}

MVR_DATA_TRIGGER_ADV_TREE_OBJ*
MVR_DATA_TRIGGER::recreate_storage_qualifier_advanced_condition_tree_root(int level) {
    return m_storage_qualifier_levels->recreate_tree_root(level);
}

// Covers the trigger levels only. `get_last_trigger_level_latency_delay` calls it before it reads
// any latency.
bool MVR_DATA_TRIGGER::finalize_triggers() {
    return m_levels->finalize();
}

// Has to be called separately, since finalizing the trigger does not reach the storage qualifier's
// levels.
bool MVR_DATA_TRIGGER::finalize_storage_qualifier_conditions() {
    return m_storage_qualifier_levels->finalize();
}

// Each level holds one checksum string for both copies, hence no `power_up`. The string stays in
// the level and must not be freed.
const char* MVR_DATA_TRIGGER::get_advanced_trigger_crc_string(int level) {
    return m_levels->get_crc_string(level);
}

// Belongs to the storage qualifier's own level list, with the same ownership as above.
const char* MVR_DATA_TRIGGER::get_storage_qualifier_advanced_condition_crc_string(int level) {
    return m_storage_qualifier_levels->get_crc_string(level);
}
