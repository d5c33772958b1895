/*
 * Converts a signal vector of the old layout into views, wire objects and the three input vectors.
 * The first expansion fills the views that were newly made, lifts grouped wires out of their buses
 * and deletes the buses. The second turns each wire directly in the vector into a wire object and
 * deletes the old element. When both run, they must run in this order: the first reads elements
 * that the second deletes, and the second sees only direct children.
 */
#include "mvr_data_signal_set.h"
#include "mvr_enum_text.h"
#include "mvr_msg.h"
#include "mvr_xml.h"
#include "mvr_xml_descendants.h"

#include <zyl_msg.h>

// Files of earlier versions: `wire` elements directly in `signal_vec`, in the oldest ones also inside `bus`
// groups, which were the only views there were.

namespace {

// Adds nodes at the end of a view that the file lacks.
class VIEW_BUILDER {
public:
    // The view is null when the file has it: nothing is added then.
    explicit VIEW_BUILDER(MVR_DATA_SIGNAL_VIEW* view)
        : m_view(view) {}

    void add_net(const char* name) {
        if (!m_view) return;
        MVR_DATA_SIGNAL_VIEW_NODE node = m_view->create_net_node(name);
        m_view->append_node(node);
    }

    void open_group(const char* name, const xercesc::DOMElement* bus) {
        if (!m_view) return;
        // The node is kept in m_group after it is appended to the view, because later add_member
        // calls put their nodes under it.
        m_group = m_view->create_bus_node(name);
        if (const auto alias = mvr_xml_get_attribute(bus, u"alias")) m_group.set_alias(alias->c_str());
        if (const auto type = mvr_xml_get_attribute(bus, u"type"))
            m_group.set_signal_type(mvr_text_to_enum<MVR_DATA_SIGNAL_TYPE>(type));
        m_view->append_node(m_group);
    }

    // Needs an earlier open_group; the expansion below sees to that before it adds a member.
    void add_member(const char* name) {
        if (!m_view) return;
        MVR_DATA_SIGNAL_VIEW_NODE node = m_view->create_net_node(name);
        m_group.append_child(node);
    }

private:
    MVR_DATA_SIGNAL_VIEW* m_view;
    MVR_DATA_SIGNAL_VIEW_NODE m_group;
};

bool is_bus(const xercesc::DOMNode* node) {
    return xercesc::XMLString::equals(node->getNodeName(), u"bus");
}

// The group's element directly in the signal vector: groups may have been nested.
xercesc::DOMNode* get_outermost_bus(xercesc::DOMNode* bus, const xercesc::DOMNode* signal_vec) {
    // Ends only if the bus lies somewhere inside the signal vector. For a bus B inside a bus A the
    // result is A.
    while (bus->getParentNode() != signal_vec)
        bus = bus->getParentNode();
    return bus;
}

} // namespace

void MVR_DATA_SIGNAL_SET::expand_old_style_dom_signals_without_presentation(
    xercesc::DOMElement* signal_vec, MVR_DATA_SIGNAL_VIEW* data_view, MVR_DATA_SIGNAL_VIEW* setup_view) {
    VIEW_BUILDER data(data_view);
    VIEW_BUILDER setup(setup_view);
    // Name of the group that currently takes members, without a value while none is open.
    std::optional<std::string> open_group;
    for (xercesc::DOMElement* wire : mvr_xml_get_descendants(signal_vec, u"wire")) {
        const auto name = mvr_xml_get_attribute(wire, u"name");
        if (!name) {
            mvr_msg_wmvr_missing_name("wire")->post();
            continue;
        }
        xercesc::DOMNode* parent = wire->getParentNode();
        if (parent != signal_vec && !is_bus(parent)) continue;

        const auto group = mvr_xml_get_attribute(static_cast<xercesc::DOMElement*>(parent), u"name");
        // A bus without a name continues the group that is open. If "a" holds w1 and then an
        // unnamed bus with w2, both become members of "a". With no group open, such a wire is
        // added as a single net.
        if (parent == signal_vec || (!group && !open_group)) {
            // Closes the group, so a bus "a" that follows a single wire starts a new group instead
            // of adding to the "a" above that wire.
            open_group.reset();
            const auto type =
                mvr_text_to_enum(mvr_xml_get_attribute(wire, u"connection_mode"), MVR_WTYPE_BOTH);
            // A wire used for triggering alone has no place in the data view. Members of groups go
            // to both views whatever their mode.
            if (type != MVR_WTYPE_TRIGGER) data.add_net(name->c_str());
            setup.add_net(name->c_str());
        } else {
            if (group && group != open_group) {
                open_group = group;
                data.open_group(group->c_str(), static_cast<xercesc::DOMElement*>(parent));
                setup.open_group(group->c_str(), static_cast<xercesc::DOMElement*>(parent));
            }
            data.add_member(name->c_str());
            setup.add_member(name->c_str());
        }
        // Moves the wire just in front of its top bus. With w1 and w2 in one bus the result is w1,
        // w2, bus, so the order stays. Without the move, releasing the buses below would take the
        // wires with them.
        if (parent != signal_vec) signal_vec->insertBefore(wire, get_outermost_bus(parent, signal_vec));
    }
    for (xercesc::DOMElement* bus = mvr_xml_find_child_element_w(signal_vec, u"bus"); bus;) {
        // The sibling has to be fetched first, since the bus is gone after the release.
        xercesc::DOMElement* next = mvr_xml_find_next_sibling_element_w(bus, u"bus");
        mvr_xml_release(bus);
        bus = next;
    }
}

void MVR_DATA_SIGNAL_SET::expand_old_style_dom_signals_without_separate_input_vec(
    xercesc::DOMElement* signal_vec) {
    // The new vectors must exist before the loop, because append puts the elements of the
    // converted wires into them.
    create_input_vectors(signal_vec);
    for (auto* element = mvr_xml_find_child_element_w(signal_vec, u"wire"); element;) {
        if (const auto name = mvr_xml_get_attribute(element, u"name"))
            convert_old_style_wire(element, name->c_str());
        else
            mvr_msg_wmvr_missing_name("wire")->post();
        xercesc::DOMElement* next = mvr_xml_find_next_sibling_element_w(element, u"wire");
        // Wires without a name are removed too, after the message about them.
        mvr_xml_release(element);
        element = next;
    }
}

void MVR_DATA_SIGNAL_SET::convert_old_style_wire(const xercesc::DOMElement* element, const char* name) {
    const auto read = [&](const XMLCh* attribute) { return mvr_xml_get_attribute(element, attribute); };
    const auto alias = read(u"alias");
    const auto connection_status = read(u"connection_status");
    // If the name occurred before, this returns the existing wire with its capture type merged,
    // and the type and debug port below are then set on that wire again.
    MVR_DATA_SIGNAL_WIRE* wire =
        create_wire(name, mvr_text_to_enum(read(u"connection_mode"), MVR_WTYPE_BOTH),
                    mvr_text_to_enum<MVR_DATA_WIRE_TAP_MODE>(read(u"tap_mode")),
                    !connection_status || connection_status->front() != 'f', mvr_c_str(alias), false);
    wire->set_signal_type(mvr_text_to_enum<MVR_DATA_SIGNAL_TYPE>(read(u"type")));
    // Passing true puts the new wire's elements into the input vectors; the old element is
    // released by the caller.
    append(wire, true);
    wire->set_debug_port(read(u"debug_port") == "yes", read(u"debug_port_name").value_or("").c_str());
}
