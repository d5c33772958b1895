/*
 * Keeps the signal nodes of both tabs in one tree, in which marks tell the nodes that belong to a
 * single tab. load() takes the saved tree, or else merges the setup and data views into one.
 * complete_tree() then makes the names in the setup tab unique, adds a node for each wire that
 * lacks one there and brings the wire attributes up to date; the steps share a record of claimed
 * names and must run in that order. commit() writes the tree and, filtered by tab, both views.
 */
#include "mvr_tx_editor_signal_nodes_gen2_presentation.h"

#include "mvr_data_signal_set.h"
#include "mvr_tx_attrib_value_type_adapter.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_node_name_claims.h"
#include "mvr_tx_node_reader.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_node_writer.h"
#include "mvr_tx_trigger_gen2_node_name_set.h"
#include "mvr_tx_wire_lookup.h"
#include "mvr_xml.h"

#include <algorithm>
#include <cstring>
#include <set>
#include <string>
#include <zyl_msg.h>

namespace {

// commit() spells this name again as a wide literal, so the two must change together.
constexpr const char* TREE_ELEMENT = "unified_setup_data_view";
constexpr const char* NODE_ELEMENT = "node";

// Names that a load fills are no undo steps.
class UNRECORDED_NAMES {
public:
    // Takes the undo manager away from the names for the lifetime of the object.
    explicit UNRECORDED_NAMES(MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names)
        : m_names(names)
        , m_undo_manager(names->get_undo_manager()) {
        names->set_undo_manager(nullptr);
    }
    // Gives the undo manager back however the scope is left.
    ~UNRECORDED_NAMES() { m_names->set_undo_manager(m_undo_manager); }
    // A copy would give the undo manager back as soon as the first of the two objects dies.
    UNRECORDED_NAMES(const UNRECORDED_NAMES&) = delete;
    UNRECORDED_NAMES& operator=(const UNRECORDED_NAMES&) = delete;

private:
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* m_names;
    MVR_TX_UNDO_MANAGER* m_undo_manager;
};

void set_input(MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER& node, const char* flag, const char* index_name, int index) {
    // A negative index means that the wire is no input of this kind. The flag is then cleared and
    // an index from before is left alone, so an index counts only together with its flag.
    node.set_bool_value(flag, index >= 0);
    if (index >= 0) node.set_int_value(index_name, index);
}

// Without a wire all three indexes pass as -1, which clears every flag.
void set_wire_flags(MVR_TX_GENERIC_NODE_INTERFACE* node, const MVR_DATA_SIGNAL_WIRE* wire) {
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(node->get_attributes());
    set_input(values, "is_data_input", "data_index", wire ? wire->get_data_wire_index() : -1);
    set_input(values, "is_trigger_input", "trigger_index", wire ? wire->get_trigger_wire_index() : -1);
    set_input(values, "is_storage_input", "storage_index",
              wire ? wire->get_storage_qualifier_wire_index() : -1);
}

// Debug ports and wires without a connection are rare: other nodes say nothing of them.
void set_wire_settings(MVR_TX_GENERIC_NODE_INTERFACE* node, const MVR_DATA_SIGNAL_WIRE& wire) {
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(node->get_attributes());
    values.set_tap_mode_value("tap_mode", wire.get_tap_mode());
    values.set_signal_type_value("type", wire.get_signal_type());
    // Written only when the mark and the wire disagree, so an ordinary node does not get an
    // attribute just to say false.
    if (mvr_tx_has_mark(node, "debug_port") != wire.is_debug_port())
        values.set_bool_value("debug_port", wire.is_debug_port());
    if (wire.is_debug_port()) values.set_string_value("debug_port_name", wire.get_debug_port_name());
    // The mark is the opposite of the connection status, so equal values mean that it is out of
    // date. A connected wire on a marked node gives true and true, and the mark is set to false.
    if (mvr_tx_has_mark(node, "is_unconnected") == wire.get_connection_status())
        values.set_bool_value("is_unconnected", !wire.get_connection_status());
}

// A group has the mark of its signals: it tells who holds a name.
void mark_group(MVR_TX_GENERIC_NODE_INTERFACE* group) {
    const bool is_data_tab_only = !MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node(group);
    if (mvr_tx_has_mark(group, "is_data_view_only") != is_data_tab_only)
        group->get_attributes()->set_value("is_data_view_only", is_data_tab_only ? "true" : "false");
}

// Whether both show the same in the data tab. Whether a group is expanded does not count: it is one choice
// for both tabs here.
bool is_same_row(MVR_TX_GENERIC_NODE_INTERFACE* a, MVR_TX_GENERIC_NODE_INTERFACE* b) {
    constexpr const char* SHOWN[] = {
        "name", "alias", "is_signal_inverted", "radix", "mnemonics", "mnemonics_plugin_id", "order"};
    // Only whether each node stands in a group is compared, not in which one.
    return a->has_child() == b->has_child() && !a->get_parent() == !b->get_parent() &&
           std::ranges::all_of(SHOWN, [&](const char* name) {
               return std::strcmp(mvr_tx_get_text(a, name), mvr_tx_get_text(b, name)) == 0;
           });
}

} // namespace

MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION(
    MVR_DATA_SIGNAL_SET* signal_set, MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names,
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory,
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* m_node_vec_front,
    MVR_TX_PLUGIN_MNEMONICS_INFO_SET* plugins)
    : m_signal_set(signal_set)
    , m_xml_presentation(xml_presentation)
    , m_node_factory(m_node_factory)
    , m_node_vec_front(m_node_vec_front)
    , m_plugins(plugins)
    , m_names(names) {
    MSG_CHECK(xml_presentation != NULL, "MVR");
    MSG_CHECK(m_node_factory != NULL, "MVR");
    MSG_CHECK(m_node_vec_front != NULL, "MVR");
}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::load() {
    MVR_TX_NODE_READER reader(m_signal_set, m_node_factory, m_plugins);
    // A saved tree wins over the two views, which are read only when there is none.
    if (auto* tree = m_xml_presentation->find_element(TREE_ELEMENT, 0)) {
        m_node_vec_front->set_front(reader.read_tree(tree));
    } else {
        m_node_vec_front->set_front(reader.read_setup_view());
        add_data_view(reader.read_data_view());
    }
    complete_tree();
}

// The first generation has a node list for each tab. Only where they differ do both go into the tree.
void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::add_data_view(NODE* first) {
    if (!first) return;
    NODE* const front = m_node_vec_front->get_front();
    refresh_wire_attributes(front);
    // The signals that the data view lists. Only their nodes in the setup tree have the mark
    // changed below.
    std::set<std::string> shown;
    for (MVR_TX_GENERIC_NODE_ITERATOR i(first); !i.is_end(); i.next())
        if (i.is_leaf_node()) shown.insert(mvr_tx_get_text(i.get(), "name"));
    // Sets or clears the mark on leaves of the setup tree that the data view has as well. A leaf
    // whose mark is already right is not written.
    const auto hide_in_data_tab = [&](bool on) {
        for (MVR_TX_GENERIC_NODE_ITERATOR i(front); !i.is_end(); i.next())
            if (i.is_leaf_node() && mvr_tx_has_mark(i.get(), "is_setup_view_only") != on &&
                shown.contains(mvr_tx_get_text(i.get(), "name")))
                i.get()->get_attributes()->set_value("is_setup_view_only", on ? "true" : "false");
    };
    // The marks are cleared first so that these nodes take part in the comparison of data tab
    // rows.
    hide_in_data_tab(false);
    MVR_TX_GENERIC_NODE_ITERATOR row(front);
    MVR_TX_GENERIC_NODE_ITERATOR other(first);
    // Walks both lists in step and stops at the first difference or at the end of the shorter one.
    for (row.first_data_tab_node(); !row.is_end() && !other.is_end() && is_same_row(row.get(), other.get());
         row.next_data_tab_node())
        other.next();
    // Both lists ended together, so the setup nodes serve both tabs and the data nodes are not put
    // into the tree.
    if (row.is_end() && other.is_end()) return;

    // From here each tab gets nodes of its own. If the setup view has a, b and the data view b, a,
    // the first two are marked for the setup tab and the data nodes follow, which makes a, b, b,
    // a.
    hide_in_data_tab(true);
    NODE* last = front;
    while (last && last->get_next_sibling())
        last = last->get_next_sibling();
    // An empty setup tree has nothing to insert after, so the data nodes become the tree and the
    // loop below does not run.
    if (!last) m_node_vec_front->set_front(first);
    for (NODE* node = last ? first : nullptr; node;) {
        // Read before insert_after(), which gives the node new neighbours.
        NODE* next = node->get_next_sibling();
        last->insert_after(node);
        last = node;
        node = next;
    }
}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::complete_tree() {
    for (NODE* node = m_node_vec_front->get_front(); node; node = node->get_next_sibling())
        if (node->has_child()) mark_group(node);

    // Declared before the names are cleared and claimed, so neither is recorded, and destroyed
    // after the claims.
    const UNRECORDED_NAMES unrecorded(m_names);
    m_names->clear();
    MVR_TX_NODE_NAME_CLAIMS claims(m_names);
    // Duplicates go first, since the next step asks the claims which signals are there. The
    // attributes come last so that added nodes get theirs too.
    make_names_unique(claims);
    add_missing_nodes(claims);
    refresh_wire_attributes(m_node_vec_front->get_front());
}

// The first node in setup tab order that claims a signal name keeps it; later ones are removed.
// Nodes that only the data tab shows are not visited, so a signal may have a second node there.
void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::make_names_unique(MVR_TX_NODE_NAME_CLAIMS& claims) {
    MVR_TX_GENERIC_NODE_ITERATOR i(m_node_vec_front->get_front());
    i.first_setup_tab_node();
    while (NODE* node = i.get()) {
        if (node->has_child()) {
            claims.claim_group(node);
            i.next_setup_tab_node();
        } else {
            const bool is_unique = claims.claim_signal(node);
            // The iterator moves on before the node can be removed, as it could not go on from a
            // node that has left the tree.
            i.next_setup_tab_node();
            if (!is_unique) {
                remove_duplicate(node, claims);
                // A removed node must not claim its alias.
                continue;
            }
        }
        claims.claim_alias(node);
    }
}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::remove_duplicate(NODE* node,
                                                                    MVR_TX_NODE_NAME_CLAIMS& claims) {
    // Read first, because the node has no parent to ask once it is removed.
    NODE* group = node->get_parent();
    remove(node);
    // A group without members would pass for a signal.
    if (group && !group->has_child()) {
        // Frees the group's name, which would otherwise stay taken by a node that is gone.
        claims.release(group);
        remove(group);
    }
}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::remove(NODE* node) {
    // The front must not stay on a node that leaves the tree, and its next sibling has to be read
    // while it is still linked.
    if (m_node_vec_front->get_front() == node) m_node_vec_front->set_front(node->get_next_sibling());
    node->remove();
}

// Gives the setup tab a node for each named wire that it lacks, apart from members of plug-in
// groups. With a in both tabs, b in the data tab alone and wires a, b and c, the first pass adds c
// and the second adds another b, marked for the setup tab.
void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::add_missing_nodes(MVR_TX_NODE_NAME_CLAIMS& claims) {
    NODE* last = nullptr;
    // Signals with a node anywhere in the tree. One that is known but not claimed therefore stands
    // only in the data tab.
    std::set<std::string> known;
    std::set<std::string> plugin_members;
    for (MVR_TX_GENERIC_NODE_ITERATOR i(m_node_vec_front->get_front()); !i.is_end(); i.next()) {
        last = i.get();
        if (i.is_leaf_node()) known.insert(mvr_tx_get_text(last, "name"));
        if (last->get_parent() && *mvr_tx_get_text(last->get_parent(), "mnemonics_plugin_id"))
            plugin_members.insert(mvr_tx_get_text(last, "name"));
    }
    const auto add = [&](bool is_known) {
        mvr_tx_for_each_wire(*m_signal_set, [&](MVR_DATA_SIGNAL_WIRE* wire) {
            const char* name = wire->get_name();
            if (!name || claims.has_signal(name) || known.contains(name) != is_known) return;
            if (plugin_members.contains(name)) return; // its plug-in wants it in the data tab alone
            NODE* node = m_node_factory->create_node();
            node->get_attributes()->set_value("name", name);
            if (wire->get_alias()) node->get_attributes()->set_value("alias", wire->get_alias());
            if (is_known) node->get_attributes()->set_value("is_setup_view_only", "true");
            // Claimed at once, so a second wire of the same name finds it taken and adds no node.
            claims.claim_signal(node);
            claims.claim_alias(node);
            if (last)
                last->insert_after(node);
            else
                m_node_vec_front->set_front(node);
            // Each new node goes behind the one before, which keeps the order of the wires.
            last = node;
        });
    };
    // A node inserted after a member joins its group; inserted after the group itself, it stands
    // at the top level.
    const auto leave_group = [&] {
        if (last && last->get_parent()) last = last->get_parent();
    };
    // A tree that ends with a group takes the new nodes as members of it, but for a group of the data tab.
    if (last && last->get_parent() && mvr_tx_has_mark(last->get_parent(), "is_data_view_only")) leave_group();
    add(false);
    // Signals that only the data tab shows stand there already, and no group of the setup tab asked for them.
    leave_group();
    add(true);
}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::refresh_wire_attributes(NODE* front) const {
    for (MVR_TX_GENERIC_NODE_ITERATOR i(front); !i.is_end(); i.next()) {
        if (!i.is_leaf_node()) continue;
        // A node without a wire loses its input flags but keeps its other settings.
        const MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(*m_signal_set, i.get());
        set_wire_flags(i.get(), wire);
        if (wire) set_wire_settings(i.get(), *wire);
    }
}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION::commit() {
    const MVR_XML_DOM_GUARD guard;
    NODE* front = m_node_vec_front->get_front();
    // The wires may have changed since the load, and what is written below is taken from the
    // nodes.
    refresh_wire_attributes(front);
    mvr_tx_write_nodes(
        mvr_tx_get_single_child(m_xml_presentation->get_dom_element(), u"unified_setup_data_view"), front,
        [](NODE*) { return mvr_xml_to_wide(NODE_ELEMENT); });
    // Each view gets just the rows of its own tab, from the same tree.
    mvr_tx_write_signal_view(m_signal_set->get_data_view(), front,
                             MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node);
    mvr_tx_write_signal_view(m_signal_set->get_setup_view(), front,
                             MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node);
}
