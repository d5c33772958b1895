/*
 * Keeps the basic conditions of a trigger's levels, one per wire, as a map in memory and as a text
 * in the level's element. The bus setters find the bus in the setup view and hand set_members a
 * function that supplies one condition per member; set_members stores them through set_condition.
 * The map is what get_condition reads, and the text is built anew from it by write_condition_text.
 * A caller that passes false for write_dom changes the map alone and has to see to the text
 * itself.
 */
#include "mvr_condition_letter.h"
#include "mvr_data_trigger_levels.h"

#include "mvr_data_instance.h"
#include "mvr_data_mnemonics.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger.h"
#include "mvr_msg.h"
#include "mvr_xml.h"
#include "session/mvr_enum_text.h"

#include <algorithm>

using xercesc::DOMElement;

namespace {

// The text puts names in single quotes, so quotes and backslashes inside a name get a backslash:
// it's becomes it\'s.
std::string escape_signal_name(const char* name) {
    std::string escaped;
    for (; *name; ++name) {
        if (*name == '\'' || *name == '\\') escaped += '\\';
        escaped += *name;
    }
    return escaped;
}

// Whether the condition language has a text for it.
bool is_level_condition(MVR_DATA_TRIGGER_CONDITION condition) {
    // Relies on the order of the enumeration: the conditions with a text run from MVR_CTYPE_HIGH
    // up to, but not including, MVR_CTYPE_DONT_CARE.
    return condition >= MVR_CTYPE_HIGH && condition < MVR_CTYPE_DONT_CARE;
}

} // namespace

// A wire without an entry is "don't care", and so is a level or node out of range; the caller
// cannot tell these apart.
MVR_DATA_TRIGGER_CONDITION MVR_DATA_TRIGGER_LEVELS::get_condition(int level, int node, bool power_up) const {
    if (!contains(level) || node < 0 || node >= get_wire_width()) return MVR_CTYPE_DONT_CARE;
    const auto& conditions = m_levels[level].copies[power_up].conditions;
    const auto found = conditions.find(node);
    return found == conditions.end() ? MVR_CTYPE_DONT_CARE : found->second;
}

// Takes the node before the level, the reverse of get_condition. Both are int, so the compiler
// does not notice a swap.
bool MVR_DATA_TRIGGER_LEVELS::set_condition(int node, int level, MVR_DATA_TRIGGER_CONDITION condition,
                                            bool power_up, bool write_dom) {
    if (!contains(level) || node < 0 || node >= get_wire_width()) return false;
    auto& conditions = get_copy(level, power_up).conditions;
    // "Don't care" is stored as absence, which keeps such wires out of the map and the text.
    if (condition == MVR_CTYPE_DONT_CARE)
        conditions.erase(node);
    else
        conditions[node] = condition;
    if (write_dom) write_condition_text(level, power_up);
    return true;
}

// The alias, unless another wire has it too.
const char* MVR_DATA_TRIGGER_LEVELS::get_condition_name_at(int i) const {
    const MVR_DATA_SIGNAL_WIRE* wire = get_wire_at(i);
    if (!wire) return nullptr;
    const char* alias = get_wire_alias_at(i);
    return get_signals()->get_named_wire(alias) == wire ? alias : wire->get_name();
}

// Joins the parts with &&, as in 'a' == x && 'b' == y, where x and y are the texts of the
// conditions. Conditions outside the level range stay in the map but are left out here, as are
// nodes without a wire.
std::string MVR_DATA_TRIGGER_LEVELS::create_condition_text(const COPY& copy) const {
    std::string text;
    for (const auto& [node, condition] : copy.conditions) {
        const char* name = is_level_condition(condition) ? get_condition_name_at(node) : nullptr;
        if (!name) continue;
        if (!text.empty()) text += " && ";
        text += "'" + escape_signal_name(name) + "' == " + mvr_enum_to_text(condition);
    }
    return text;
}

// Replaces the whole text, so it also serves when the last condition is gone: the node then stays
// with an empty value.
void MVR_DATA_TRIGGER_LEVELS::write_condition_text(int level, bool power_up) {
    COPY& copy = get_copy(level, power_up);
    std::u16string text = mvr_xml_to_wide(create_condition_text(copy));

    MVR_XML_DOM_GUARD guard;
    if (!copy.condition_text) {
        DOMElement* element = get_or_create_copy_element(level, power_up);
        copy.condition_text = element->getOwnerDocument()->createTextNode(u"");
        // Goes in front of the child elements, and the pointer is kept so that later calls change
        // this node instead of adding another.
        element->insertBefore(copy.condition_text, element->getFirstChild());
    }
    copy.condition_text->setNodeValue(text.c_str());
}

// The text holds names, so it goes stale when an alias changes, while the map is keyed by index
// and needs no change.
void MVR_DATA_TRIGGER_LEVELS::update_aliases(const std::vector<const MVR_DATA_SIGNAL_WIRE*>& wires) {
    for (int level = 0; level < get_count(); ++level)
        for (bool power_up : {false, true}) {
            auto has_condition = [&](const MVR_DATA_SIGNAL_WIRE* wire) {
                return is_level_condition(get_condition(level, get_wire_index(*wire), power_up));
            };
            // Copies without a text node are skipped, so an alias change does not create power-up
            // elements.
            if (get_copy(level, power_up).condition_text && std::ranges::any_of(wires, has_condition))
                write_condition_text(level, power_up);
        }
}

// Older files have storage-qualifier levels without a place for power-up conditions.
DOMElement* MVR_DATA_TRIGGER_LEVELS::get_or_create_copy_element(int level, bool power_up) {
    DOMElement* element = get_copy(level, false).element;
    if (!element)
        msg_internal_error(m_is_storage_qualifier ? "m_storage_qualifier_vec_dom_level[level_index] != NULL"
                                                  : "m_vec_dom_level[level_index] != NULL",
                           "MVR", __FILE__, __LINE__);
    COPY& copy = get_copy(level, power_up);
    // The power-up copy lives inside the regular level's element, which is why that one must exist
    // first.
    if (!copy.element) copy.element = mvr_xml_append_element(element, u"power_up");
    return copy.element;
}

// Walks the members of the bus in the order in which next supplies its conditions. Returns false
// if no member has a wire.
bool MVR_DATA_TRIGGER_LEVELS::set_members(MVR_DATA_SIGNAL_VIEW_NODE& bus, int level, bool from_lsb,
                                          bool power_up, bool write_dom,
                                          const std::function<MVR_DATA_TRIGGER_CONDITION(bool)>& next) {
    // With from_lsb the walk starts at the least significant member, which is the last child
    // unless the bus runs from LSB to MSB.
    bool forward = !from_lsb || bus.is_lsb_to_msb();
    bool is_any_set = false;
    for (MVR_DATA_SIGNAL_VIEW_NODE node = forward ? bus.get_first_child() : bus.get_last_child();
         !node.is_null(); node = forward ? node.get_next_sibling() : node.get_prev_sibling()) {
        const MVR_DATA_SIGNAL_WIRE* wire = node.get_data_wire(true);
        // Called before the test for a wire, so that a member without one still uses up its bit of
        // a value.
        MVR_DATA_TRIGGER_CONDITION condition = next(wire);
        if (!wire) continue;
        // The text is not written per member but once after the loop, for the whole bus.
        set_condition(get_wire_index(*wire), level, condition, power_up, false);
        is_any_set = true;
    }
    if (is_any_set && write_dom) write_condition_text(level, power_up);
    return is_any_set;
}

bool MVR_DATA_TRIGGER_LEVELS::set_bus_condition(const char* bus, int level,
                                                MVR_DATA_TRIGGER_CONDITION condition, bool power_up,
                                                bool write_dom) {
    if (!contains(level)) return false;
    MVR_DATA_SIGNAL_VIEW_NODE node = get_signals()->get_setup_view()->find_bus_node(bus);
    if (node.is_null()) {
        mvr_msg_wmvr_invalid_signal_ref(bus)->post();
        return false;
    }
    // Members get the same condition, so the direction of the walk does not matter.
    return set_members(node, level, false, power_up, write_dom, [condition](bool) { return condition; });
}

bool MVR_DATA_TRIGGER_LEVELS::set_bus_value(const char* bus, int level, std::int32_t value, bool power_up,
                                            bool write_dom) {
    if (!contains(level)) return false;
    MVR_DATA_SIGNAL_VIEW_NODE node = get_signals()->get_setup_view()->find_bus_node(bus);
    if (node.is_null()) {
        mvr_msg_wmvr_invalid_bus_ref(bus, std::to_string(value).c_str(), m_trigger.get_name())->post();
        return false;
    }
    // Takes one bit per member from the least significant end: 5 on three members gives high, low,
    // high. As the sign repeats, -2 gives low and then high for the rest, even on a bus wider than
    // 32.
    return set_members(node, level, true, power_up, write_dom, [value](bool) mutable {
        bool bit = value & 1;
        value >>= 1; // repeats the sign bit
        return bit ? MVR_CTYPE_HIGH : MVR_CTYPE_LOW;
    });
}

bool MVR_DATA_TRIGGER_LEVELS::set_bus_symbol(const char* bus, int level, const char* table_name,
                                             const char* symbol, bool power_up, bool write_dom) {
    if (!contains(level)) return false;
    MVR_DATA_SIGNAL_VIEW_NODE node = get_signals()->get_setup_view()->find_bus_node(bus);
    if (node.is_null()) {
        mvr_msg_wmvr_invalid_bus_ref(bus, symbol, m_trigger.get_name())->post();
        return false;
    }

    const MVR_DATA_MNEMONICS* mnemonics = get_signals()->get_instance()->get_session()->get_mnemonics();
    // Without a table from the caller, the one assigned to the bus is used; if there is none
    // either, the call fails without a message.
    if (!table_name) table_name = node.get_mnemonics_table();
    if (!mnemonics || !table_name) return false;
    const MVR_DATA_MNEMONICS_TABLE* table = mnemonics->find_table(table_name);
    if (!table) {
        mvr_msg_wmvr_invalid_sym_table(table_name)->post();
        return false;
    }
    const char* value = table->get_value(std::string_view(symbol));
    if (!value) {
        mvr_msg_wmvr_invalid_symbol(symbol, table_name)->post();
        return false;
    }
    return set_members(node, level, true, power_up, write_dom, [value](bool has_wire) mutable {
        // Unlike a bit of a value, a letter is used up only by a member that has a wire. Wires
        // beyond the end of the pattern become "don't care": a two-letter pattern on four wires
        // leaves the last two so.
        if (!has_wire || !*value) return MVR_CTYPE_DONT_CARE;
        return mvr_read_pattern_letter(*value++);
    });
}
