/*
 * Turns a saved element tree, or the setup or data view of a signal set, into nodes that are
 * chained as siblings. Each level is read recursively into a SIBLINGS object, which knows whether
 * it fills a group or the top level. A group met inside a group hands that same object down, so
 * its members join the outer group. For the views, names and aliases are then corrected from the
 * wires, and plug-in settings that stand in a bus are loaded into the set.
 */
#include "mvr_tx_node_reader.h"

#include "mvr_data_signal_set.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_plugin_mnemonics_info_set.h"
#include "mvr_xml.h"

#include <algorithm>
#include <cstdlib>
#include <string>

namespace {

using NODE = MVR_TX_NODE_READER::NODE;

constexpr const char* NODE_ELEMENT = "node";
constexpr const char* PLUGIN_ID = "mnemonics_plugin_id";
constexpr const char* INPUTS[] = {"is_data_input", "is_trigger_input", "is_storage_input"};

bool has_text(NODE* node, const char* name) {
    return *mvr_tx_get_text(node, name);
}

// They have no more than the names of signals in their views.
bool is_from_older_file(NODE* signal) {
    return !has_text(signal, INPUTS[0]);
}

// A signal that is used for nothing is saved in the view alone.
bool is_switched_off(NODE* node) {
    // All three marks must be there and be off. A signal that lacks one of them, as in older
    // files, does not count as switched off.
    return std::ranges::all_of(
        INPUTS, [&](const char* input) { return has_text(node, input) && !mvr_tx_has_mark(node, input); });
}

} // namespace

// Appends in reading order. In a group the first node becomes a child and the later ones follow
// the last; at the top level the first node is linked to nothing and only remembered, so that the
// caller can get the chain by it.
class MVR_TX_NODE_READER::SIBLINGS {
public:
    explicit SIBLINGS(NODE* group = nullptr)
        : m_group(group) {}

    NODE* get_first() const { return m_first; }
    bool is_in_group() const { return m_group; }
    void add(NODE* node) {
        if (m_last)
            m_last->insert_after(node);
        else if (m_group)
            m_group->append_child(node);
        if (!m_first) m_first = node;
        m_last = node;
    }

private:
    NODE* m_group;
    NODE* m_first = nullptr;
    NODE* m_last = nullptr;
};

NODE* MVR_TX_NODE_READER::read_tree(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* tree) {
    SIBLINGS top_level;
    read_elements(tree, top_level);
    return top_level.get_first();
}

void MVR_TX_NODE_READER::read_elements(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* parent, SIBLINGS& siblings) {
    for (auto* element = parent->find_element(NODE_ELEMENT, 0); element;
         element = element->get_next_sibling()) {
        // An element is a group when it holds a further node element, whatever its attributes say.
        const bool is_group = element->find_element(NODE_ELEMENT, 0);
        // No node is made for an inner group, so its own name and settings are dropped.
        if (is_group && siblings.is_in_group()) {
            read_elements(element, siblings);
            continue;
        }
        NODE* node = m_node_factory->create_node();
        mvr_tx_read_attributes_from_element(node->get_attributes(), element);
        if (is_group) {
            SIBLINGS members(node);
            read_elements(element, members);
        }
        // Leaves without a name are left out. A group that got members stays even when it has
        // none.
        if (node->has_child() || has_text(node, "name")) siblings.add(node);
    }
}

NODE* MVR_TX_NODE_READER::read_setup_view() {
    SIBLINGS top_level;
    read_view(m_signal_set->get_setup_view()->get_first_node(), top_level, false);
    return top_level.get_first();
}

NODE* MVR_TX_NODE_READER::read_data_view() {
    SIBLINGS top_level;
    read_view(m_signal_set->get_data_view()->get_first_node(), top_level, true);
    return top_level.get_first();
}

void MVR_TX_NODE_READER::read_view(MVR_DATA_SIGNAL_VIEW_NODE view_node, SIBLINGS& siblings,
                                   bool is_data_view) {
    for (; !view_node.is_null(); view_node = view_node.get_next_sibling()) {
        if (view_node.is_bus() && siblings.is_in_group()) {
            read_view(view_node.get_first_child(), siblings, is_data_view);
            continue;
        }
        NODE* node = m_node_factory->create_node();
        MVR_TX_EDITOR_XML_DOM_ADAPTER element(m_signal_set->get_dom_doc(), view_node.get_dom_node());
        mvr_tx_read_attributes_from_element(node->get_attributes(), &element);
        if (is_data_view) node->get_attributes()->set_value("is_data_view_only", "true");
        if (view_node.is_bus()) {
            SIBLINGS members(node);
            read_view(view_node.get_first_child(), members, is_data_view);
            // In the data view a bus can lose all its nets in read_net(). It must be gone before
            // read_bus(), which looks at the first child.
            if (!node->has_child()) continue;
            read_bus(node, view_node);
            siblings.add(node);
        } else if (has_text(node, "name") && read_net(node, view_node, is_data_view)) {
            siblings.add(node);
        }
    }
}

bool MVR_TX_NODE_READER::read_net(NODE* node, MVR_DATA_SIGNAL_VIEW_NODE& net, bool is_data_view) {
    const bool is_reported = !is_data_view && !is_switched_off(node); // when it is missing
    const MVR_DATA_SIGNAL_WIRE* wire = net.get_data_wire(is_reported);
    // The data view takes only wires with an index of 0 or more.
    if (is_data_view && (!wire || wire->get_data_wire_index() < 0)) return false;
    // Without a named wire a signal of the setup view keeps the name that its view gives; in the
    // data view it is left out.
    if (!wire || !wire->get_name()) return !is_data_view;
    // Older files name a signal by its alias, which the wire alone holds.
    node->get_attributes()->set_value("name", wire->get_name());
    // In newer files the alias that was read from the view stands.
    if (wire->get_alias() && is_from_older_file(node))
        node->get_attributes()->set_value("alias", wire->get_alias());
    return true;
}

void MVR_TX_NODE_READER::read_bus(NODE* node, MVR_DATA_SIGNAL_VIEW_NODE& bus) {
    // A table came without radix then.
    if (has_text(node, "mnemonics") && !bus.get_dom_node()->hasAttribute(u"radix") &&
        is_from_older_file(node->get_first_child()))
        node->get_attributes()->set_value("radix", mvr_tx_to_text(MVR_GTYPE_MNEMONICS));

    xercesc::DOMElement* own = mvr_xml_find_child_element_w(bus.get_dom_node(), u"mnemonics_plugin");
    // With an id that the set knows nothing is to be done. With no id, or one that is not found,
    // the bus's own settings are loaded and the group gets the id they receive.
    const char* id = mvr_tx_get_text(node, PLUGIN_ID);
    // What was saved with an id stands among the settings of all groups too.
    if (!own || !m_plugins || (*id && m_plugins->find_item(std::atoi(id)))) return;
    MVR_TX_EDITOR_XML_DOM_ADAPTER element(m_signal_set->get_dom_doc(), own);
    node->get_attributes()->set_value(
        PLUGIN_ID, std::to_string(m_plugins->load_item(&element)->get_plugin_id()).c_str());
}
