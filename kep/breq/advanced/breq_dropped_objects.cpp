/*
 * Fills the clipboard with new boxes for library entries or for the signals selected in a node
 * source. Both functions empty the clipboard, create the boxes from the top down and then give the
 * top-level ones a common drag anchor, so that they can be placed around the mouse as one block.
 * For signals, NODE_READER answers what the node list says about an index, and the loop over the
 * selection decides between a single box and a bus with members.
 */
#include "advanced/breq_dropped_objects.h"

#include "condition/breq_object.h"
#include "condition/breq_object_array.h"
#include "controller/breq_node_source.h"
#include "controller/breq_tx_manager.h"

#include <algorithm>

// The middle of the first one goes where the mouse is.
static void set_drag_anchors(const BREQ_OBJECT_ARRAY& clipboard) {
    const std::vector<BREQ_OBJECT*> objects = clipboard.get_top_level();
    // One anchor for all boxes keeps their distances. With an empty list the loop does not run, so
    // front() is not reached.
    for (BREQ_OBJECT* object : objects)
        object->set_drag_anchor(objects.front()->get_rect().center());
}

void breq_make_library_objects(BREQ_OBJECT_ARRAY* clipboard, const QStringList& entries) {
    constexpr int GAP = 10;
    clipboard->clear();
    int top = 0;
    for (const QString& entry : entries) {
        BREQ_OBJECT* object = clipboard->create({0, top});
        object->set_symbol(entry);
        object->set_selected(true);
        object->set_expanded(true);
        // The height is read after the symbol is set. Boxes of height 33 and 20 start at 0 and 43,
        // and a third one would start at 73.
        top += object->get_box_height() + GAP;
    }
    set_drag_anchors(*clipboard);
}

namespace {

// Reads the selection and the node count once, when it is made, and asks the manager for the rest.
// The node list must not change while it is in use.
class NODE_READER {
public:
    explicit NODE_READER(const BREQ_NODE_SOURCE& source)
        : m_manager(source.get_tx_manager())
        , m_selected(source.get_selected_nodes())
        , m_count(m_manager->get_node_count()) {}

    int get_count() const { return m_count; }
    // The binary search needs the selected nodes in ascending order.
    bool is_selected(int node) const { return std::ranges::binary_search(m_selected, node); }
    bool is_group(int node) const { return m_manager->is_group_node(node); }
    bool is_open_group(int node) const {
        // The starting value makes the answer false if the call leaves the type as it is.
        MVR_DATA_NODE_DISPLAY_TYPE type = MVR_DTYPE_STANDALONE_NODE;
        m_manager->get_node(node, &type, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, 0, nullptr);
        return type == MVR_DTYPE_EXPAND_GROUP_NODE;
    }
    bool is_lsb_first(int node) const {
        bool is_lsb_first = false;
        return m_manager->get_node_lsb_to_msb(node, &is_lsb_first) && is_lsb_first;
    }
    bool is_of_use(int node, bool for_storage_qualifier) const {
        return !(for_storage_qualifier ? m_manager->is_node_hidden_in_storage_qualifier_mode(node)
                                       : m_manager->is_node_hidden_in_advanced_mode(node));
    }
    QString get_name(int node) const {
        QString name;
        m_manager->get_node(node, nullptr, &name, nullptr, nullptr, nullptr, nullptr, nullptr, 0, nullptr);
        return name;
    }
    // Members directly follow their group, so the first node that is not a member ends the list.
    std::vector<int> get_members(int group) const {
        std::vector<int> members;
        for (int node = group + 1; node < m_count && m_manager->is_group_member(node); ++node)
            members.push_back(node);
        return members;
    }

private:
    BREQ_TX_MANAGER* m_manager;
    const std::vector<int> m_selected;
    const int m_count;
};

} // namespace

void breq_make_node_objects(BREQ_OBJECT_ARRAY* clipboard, const BREQ_NODE_SOURCE& source,
                            bool for_storage_qualifier) {
    constexpr int DISTANCE = 30;
    clipboard->clear();
    const NODE_READER nodes(source);
    int top = 0;
    // Uses the current height, so the members of a bus are created at the same place as the bus.
    const auto add_node = [&](int node, bool is_selected) {
        BREQ_OBJECT* object = clipboard->create({0, top});
        object->set_type(BREQ_OTYPE_NODE);
        object->set_name(nodes.get_name(node));
        object->set_selected(is_selected);
        return object;
    };
    const auto add_bus = [&](int group, const std::vector<int>& members) {
        // In an open group 5 with members 6 to 8, of which 6 and 8 are selected, the bus opens
        // with just these two, both selected. If the group is closed or no member is selected, the
        // bus stays closed and takes the unselected members that the mode does not hide.
        const bool is_partial = nodes.is_open_group(group) && std::ranges::any_of(members, [&](int member) {
                                    return nodes.is_selected(member);
                                });
        BREQ_OBJECT* bus = clipboard->create({0, top});
        bus->set_type(BREQ_OTYPE_BUS);
        bus->set_selected(true);
        bus->set_expanded(is_partial);
        bus->get_properties().set_string_property(BREQ_SPROP_BUS_NAME, nodes.get_name(group));
        bus->get_properties().set_int_property(BREQ_IPROP_BIT_ORDER, nodes.is_lsb_first(group));
        for (const int member : members)
            if (is_partial ? nodes.is_selected(member) : nodes.is_of_use(member, for_storage_qualifier))
                bus->attach_child(add_node(member, is_partial), false);
    };
    for (int node = 0; node < nodes.get_count(); ++node) {
        if (!nodes.is_selected(node)) continue;
        if (nodes.is_group(node)) {
            const std::vector<int> members = nodes.get_members(node);
            add_bus(node, members);
            // Skips the members, which the bus has dealt with: from group 5 with three members the
            // index goes to 8, and the loop's own step leads to 9. A selected member whose group
            // is not selected gets a box of its own.
            node += static_cast<int>(members.size());
        } else {
            add_node(node, true);
        }
        top += DISTANCE;
    }
    set_drag_anchors(*clipboard);
}
