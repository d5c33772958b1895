#pragma once

#include <memory>
#include <optional>
#include <string>

#include "mvr_data_bus_mnemonics_plugin.h"
#include "mvr_data_global_enum.h"
#include "mvr_xml_fwd.h"

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_SIGNAL_WIRE;

// One signal (net) or group (bus) of a signal view. A small value that stands for the element and never owns
// it; a null node stands for none. Texts that getters return stay valid until they are set again through this
// object or the object ends; a change made through another object of the same element may not be seen.
class MVR_DATA_SIGNAL_VIEW_NODE {
public:
    enum NODE_TYPE { NET = 0, BUS = 1 };

    // A null node.
    MVR_DATA_SIGNAL_VIEW_NODE() = default;
    // The element may be null.
    MVR_DATA_SIGNAL_VIEW_NODE(xercesc::DOMElement* element, MVR_DATA_SIGNAL_SET* signal_set);
    // A new element, not attached yet.
    MVR_DATA_SIGNAL_VIEW_NODE(NODE_TYPE type, MVR_DATA_SIGNAL_SET* signal_set);

    bool is_null() const { return !m_element; }
    bool is_bus() const;
    xercesc::DOMElement* get_dom_node() const { return m_element; }

    // Null nodes at the ends, and for the children of a net.
    MVR_DATA_SIGNAL_VIEW_NODE get_first_child() const;
    MVR_DATA_SIGNAL_VIEW_NODE get_last_child() const;
    MVR_DATA_SIGNAL_VIEW_NODE get_next_sibling() const;
    MVR_DATA_SIGNAL_VIEW_NODE get_prev_sibling() const;
    // A copy of the element, not attached; with all below it when deep.
    MVR_DATA_SIGNAL_VIEW_NODE clone(bool deep) const;

    // Puts another node right before or after this one, or at the end of this bus, moving it when it is
    // attached elsewhere. False when that is not possible.
    bool insert_before(MVR_DATA_SIGNAL_VIEW_NODE& other);
    bool append_after(MVR_DATA_SIGNAL_VIEW_NODE& other);
    bool append_child(MVR_DATA_SIGNAL_VIEW_NODE& other);
    // Detaches the element and makes this a null node.
    bool remove();

    // Null when there is none. A net's name is that of its wire.
    const char* get_name();
    bool set_name(const char* name);
    // A net's alias and signal type are those of its wire; the setters change the wire and are false without
    // one.
    const char* get_alias();
    bool set_alias(const char* alias);
    MVR_DATA_SIGNAL_TYPE get_signal_type();
    bool set_signal_type(MVR_DATA_SIGNAL_TYPE type);

    // Group settings: defaults when read from a net, false and nothing written when set on one.

    // "mnemonics" whenever the group names a table.
    MVR_DATA_GROUP_DISPLAY_TYPE get_bus_display_type();
    bool set_bus_display_type(MVR_DATA_GROUP_DISPLAY_TYPE radix);
    MVR_DATA_GROUP_LINKING_TYPE get_bus_linking_type() const;
    bool set_bus_linking_type(MVR_DATA_GROUP_LINKING_TYPE flags);
    // Null when there is none.
    const char* get_mnemonics_table();
    bool set_mnemonics_table(const char* table);
    bool is_lsb_to_msb() const;
    bool set_lsb_to_msb(bool lsb_to_msb);
    bool is_bus_expanded() const;
    bool set_bus_display_state(bool expanded);

    bool is_signal_inverted() const;
    bool set_signal_inverted(bool inverted);

    // The wire that a net stands for, or null; a missing one is reported when asked for.
    MVR_DATA_SIGNAL_WIRE* get_data_wire(bool warn);
    // The plug-in settings of a bus shown through a mnemonic plug-in, made when missing; null for any other
    // node.
    std::unique_ptr<MVR_DATA_BUS_MNEMONICS_PLUGIN> get_mnemonics_plugin();

private:
    friend class MVR_DATA_SIGNAL_VIEW;
    using STEP = xercesc::DOMNode* (xercesc::DOMNode::*)() const;

    // The first net or bus from `start` on, going on with `step`.
    static MVR_DATA_SIGNAL_VIEW_NODE find(xercesc::DOMNode* start, STEP step,
                                          MVR_DATA_SIGNAL_SET* signal_set);
    const char* read(std::optional<std::string>& cache, const XMLCh* attribute) const;
    bool set_bus_attribute(const XMLCh* attribute, const char* value);

    xercesc::DOMElement* m_element = nullptr;
    MVR_DATA_SIGNAL_SET* m_signal_set = nullptr;
    std::optional<std::string> m_name;
    std::optional<std::string> m_alias;
    std::optional<std::string> m_mnemonics_table;
};
