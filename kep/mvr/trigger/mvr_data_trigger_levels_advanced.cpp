/*
 * Keeps the advanced conditions of a trigger's levels: the expression text in the DOM and, beside
 * it, a factory with the compiled tree. Both are fetched on demand and cached per level, once for
 * the regular copy and once for the power-up copy, so get_root leads through get_factory and
 * get_expression down to the element. Compilation needs the name map, which turns wire names into
 * port indexes and records which ports are used. finalize belongs after the edits: it asks for the
 * roots in play, which compiles them if need be, evens out their latencies and reports unused
 * inputs.
 */
#include "mvr_data_trigger_levels.h"

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <kep_plv.h>

#include <utility>

using xercesc::DOMElement;

namespace {

const XMLCh* get_expression_tag(bool power_up) {
    return power_up ? u"power_up_expression" : u"expression";
}

} // namespace

const char* MVR_DATA_TRIGGER_LEVELS::get_expression(int level, bool power_up) {
    if (!contains(level)) return "";
    MVR_XML_DOM_GUARD guard;
    COPY& copy = get_copy(level, power_up);
    // The cache is an optional, so an empty text counts as known and a level without an expression
    // element is looked up just once.
    if (!copy.expression) {
        const DOMElement* element = mvr_xml_find_child_element_w(copy.element, get_expression_tag(power_up));
        copy.expression = element ? mvr_xml_get_section_text(element).value_or("") : "";
    }
    // Points into the cached string, so it is good only until set_expression replaces that string.
    return copy.expression->c_str();
}

// Returns whether the text compiles. A text that does not is stored all the same, but leaves the
// level without a factory.
bool MVR_DATA_TRIGGER_LEVELS::set_expression(int level, const char* text, bool power_up) {
    if (!contains(level)) return false;
    COPY& copy = get_copy(level, power_up);
    if (!copy.element) return false; // an older storage-qualifier level without power-up conditions

    std::string expression = text; // perhaps the very text that is replaced now
    MVR_XML_DOM_GUARD guard;
    const XMLCh* tag = get_expression_tag(power_up);
    // The old element goes first; otherwise two with the same tag would stand in the level and a
    // later lookup could find the stale one.
    if (DOMElement* old = mvr_xml_find_child_element_w(copy.element, tag)) mvr_xml_release(old);
    mvr_xml_set_section_text(mvr_xml_append_element(copy.element, tag), expression.c_str());

    copy.is_compiled = true;
    copy.factory = create_factory();
    if (!PLV_ADVANCED_TRIGGER_UTILITY::create_expression_tree(expression.c_str(), copy.factory.get(), true))
        copy.factory.reset();
    copy.expression = std::move(expression);
    // The new tree has not been through coordinate_latency, so the next finalize must do that step
    // again.
    m_is_aligned = false;
    return copy.factory != nullptr;
}

PLV_ADVANCED_TRIGGER_FACTORY* MVR_DATA_TRIGGER_LEVELS::get_factory(int level, bool power_up) {
    MVR_XML_DOM_GUARD guard;
    if (!m_names) create_name_index_map(nullptr);
    if (!contains(level)) return nullptr;
    COPY& copy = get_copy(level, power_up);
    if (!copy.is_compiled) {
        copy.factory = create_factory();
        copy.factory->set_trigger_level_index(level);
        if (!PLV_ADVANCED_TRIGGER_UTILITY::create_expression_tree(get_expression(level, power_up),
                                                                  copy.factory.get(), true))
            copy.factory.reset();
        // Set after a failure too: a bad expression is tried once, and later calls return null
        // without compiling it again.
        copy.is_compiled = true;
    }
    return copy.factory.get();
}

// Null covers two cases: a basic level, and an expression that could not be compiled.
PLV_ADVANCED_TRIGGER_BASE* MVR_DATA_TRIGGER_LEVELS::get_root(int level, bool power_up) {
    if (is_basic(level)) return nullptr;
    const PLV_ADVANCED_TRIGGER_FACTORY* factory = get_factory(level, power_up);
    return factory ? factory->get_root() : nullptr;
}

std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> MVR_DATA_TRIGGER_LEVELS::create_factory() {
    if (!m_names) create_name_index_map(nullptr);
    auto factory = std::make_unique<PLV_ADVANCED_TRIGGER_FACTORY>();
    factory->set_trigger_name(m_trigger.get_name());
    factory->set_instance_name(get_signals()->get_instance()->get_name());
    factory->set_name_map(m_names.get());
    return factory;
}

// Null means the levels' own map; a caller's map is filled by the same rules.
bool MVR_DATA_TRIGGER_LEVELS::create_name_index_map(PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* map) {
    if (!map) {
        // The same object is refilled on later calls, because factories made earlier hold its
        // address.
        if (!m_names) m_names = std::make_unique<PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP>();
        map = m_names.get();
    }
    map->clear_table();

    int classic_count = 0;
    if (get_signals()->get_instance()->get_node_info().node_id ==
        MVR_DATA_INSTANCE_INFO::WENDRAK_HDL_NODE_ID) {
        // A node in the design's own HDL has the trigger ports for both kinds of levels.
        for (int i = 0; i < get_signals()->get_trigger_wire_width(); ++i)
            map->insert_table_entry(("acq_trigger_in[" + std::to_string(i) + "]").c_str(), i);
        // The wires all count as classic here, whatever their tap mode.
        classic_count = get_wire_width();
    } else {
        for (int i = 0; i < get_wire_width(); ++i) {
            const MVR_DATA_SIGNAL_WIRE* wire = get_wire_at(i);
            map->insert_table_entry(wire->get_name(), i);
            classic_count += wire->get_tap_mode() == MVR_MTYPE_CLASSIC_TAP;
        }
        // After all names: an alias must not hide another wire.
        for (int i = 0; i < get_wire_width(); ++i)
            if (const char* alias = get_wire_at(i)->get_alias()) map->insert_table_entry(alias, i);
    }
    // For example, 8 ELA wires with 3 classic taps among the wires give 8 trigger nodes, 5 of them
    // incremental.
    map->set_num_trigger_nodes(get_ela_wire_width());
    map->set_num_incremental_trigger_nodes(get_ela_wire_width() - classic_count);
    // finalize takes a flag that is still unset for an input without use, so compilation has to
    // start from cleared flags.
    map->clear_used_flags();
    return true;
}

const char* MVR_DATA_TRIGGER_LEVELS::get_crc_string(int level) {
    if (!contains(level)) return "";
    MVR_XML_DOM_GUARD guard;
    std::string& text = m_levels[level].crc_string;
    if (text.empty()) {
        bool power_up = m_trigger.is_power_up_mode();
        const PLV_ADVANCED_TRIGGER_FACTORY* factory = get_factory(level, power_up);
        PLV_ADVANCED_TRIGGER_CRC_GENERATOR().create_advanced_trigger_crc(
            factory ? factory->get_root() : nullptr, &text, power_up);
    }
    return text.c_str();
}

MVR_DATA_TRIGGER_ADV_TREE_OBJ* MVR_DATA_TRIGGER_LEVELS::get_tree_root(int level) const {
    return contains(level) ? m_levels[level].tree.get() : nullptr;
}

// A valid tree is rebuilt in place, so the object stays the same; otherwise a new op_node is
// appended to the regular copy and a new object replaces the old one.
MVR_DATA_TRIGGER_ADV_TREE_OBJ* MVR_DATA_TRIGGER_LEVELS::recreate_tree_root(int level) {
    if (!contains(level) || !get_copy(level, false).element) return nullptr;
    auto& tree = m_levels[level].tree;
    if (tree && tree->is_valid()) {
        tree->recreate();
    } else {
        DOMElement* element = mvr_xml_append_element(get_copy(level, false).element, u"op_node");
        tree = std::make_unique<MVR_DATA_TRIGGER_ADV_TREE_OBJ>(element);
    }
    return tree.get();
}

// Makes all levels in play as slow as the slowest one. False when the storage qualifier has none in play.
bool MVR_DATA_TRIGGER_LEVELS::coordinate_latency(bool power_up) {
    // Entries can be null, since get_root has nothing for basic levels or failed expressions.
    std::vector<PLV_ADVANCED_TRIGGER_BASE*> roots;
    if (!m_is_storage_qualifier) {
        for (int level = 0; level < get_count(); ++level)
            roots.push_back(get_root(level, power_up));
    } else {
        // Conditional storage uses level 0, start-stop uses levels 1 and 2; with other types no
        // level is in play.
        switch (m_trigger.get_storage_qualifier_type(false)) {
        case MVR_SQTYPE_CONDITIONAL:
            roots = {get_root(0, power_up)};
            break;
        case MVR_SQTYPE_START_STOP:
            roots = {get_root(1, power_up), get_root(2, power_up), nullptr};
            break;
        default:
            return false;
        }
    }
    PLV_ADVANCED_TRIGGER_UTILITY::set_coordinated_latency_delay(roots.data(), static_cast<int>(roots.size()));
    return true;
}

// Can return true only on its first run. A repeat without a change ends at the first exchange. One
// after set_expression aligns the latencies again but ends at the second, so the warnings are not
// posted twice.
bool MVR_DATA_TRIGGER_LEVELS::finalize() {
    // Lives outside the block so that this function's lock is released before warnings are posted.
    bool is_coordinated;
    {
        MVR_XML_DOM_GUARD guard;
        if (std::exchange(m_is_aligned, true)) return false;
        is_coordinated = coordinate_latency(false);
        if (is_coordinated && m_trigger.is_power_up_mode()) is_coordinated = coordinate_latency(true);
        if (std::exchange(m_is_finalized, true)) return false;
    }
    // Without the map nothing was compiled.
    if (are_all_advanced() && m_names && !m_names->all_signals_used()) warn_of_unused_inputs();
    return is_coordinated;
}

// Ports without a name are passed over, as the message would have nothing to call them.
void MVR_DATA_TRIGGER_LEVELS::warn_of_unused_inputs() const {
    for (int port = 0; port < m_names->get_trigger_port_width(); ++port) {
        const char* name = get_wire_alias_at(port);
        if (name && !m_names->is_port_used(port))
            mvr_msg_wmvr_trigger_not_used(name, m_trigger.get_name())->post();
    }
}
