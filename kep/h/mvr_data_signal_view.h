#pragma once

#include "mvr_data_signal_view_node.h"
#include "mvr_xml_fwd.h"

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

class MVR_DATA_SIGNAL_SET;

// One of a signal set's two ordered trees of signals and groups: the setup view or the data view. A thin
// wrapper over its element; take a fresh one from the signal set for each use.
class MVR_DATA_SIGNAL_VIEW {
public:
    enum VIEW_TYPE { DATA_VIEW = 0, SETUP_VIEW = 1 };

    MVR_DATA_SIGNAL_VIEW(xercesc::DOMDocument* document, xercesc::DOMElement* view,
                         MVR_DATA_SIGNAL_SET* signal_set);
    // Makes a new element, which the caller attaches.
    MVR_DATA_SIGNAL_VIEW(xercesc::DOMDocument* document, VIEW_TYPE type, MVR_DATA_SIGNAL_SET* signal_set);

    ~MVR_DATA_SIGNAL_VIEW();
    MVR_DATA_SIGNAL_VIEW(const MVR_DATA_SIGNAL_VIEW&) = delete;
    MVR_DATA_SIGNAL_VIEW& operator=(const MVR_DATA_SIGNAL_VIEW&) = delete;

    MVR_DATA_SIGNAL_SET* get_signal_set() const { return m_signal_set; }
    xercesc::DOMDocument* get_dom_document() const { return m_dom_document; }
    xercesc::DOMElement* get_dom_node() const { return m_dom_view; }

    // A mark for users that check the view's references once.
    void set_ref_error_checked(bool checked) { m_is_ref_error_checked = checked; }
    bool is_ref_error_checked() const { return m_is_ref_error_checked; }

    // A null node when the view is empty.
    MVR_DATA_SIGNAL_VIEW_NODE get_first_node();
    void insert_first_node(MVR_DATA_SIGNAL_VIEW_NODE& node);
    // Nothing for a null node.
    void append_node(MVR_DATA_SIGNAL_VIEW_NODE& node);
    // The first bus at any depth with that name or alias; a null node when there is none.
    MVR_DATA_SIGNAL_VIEW_NODE find_bus_node(const char* text);
    // Many buses are found faster while nobody changes the view.
    void set_constant(bool is_constant);
    bool is_constant() const { return m_buses.has_value(); }
    // Puts a new empty element in place of the view's, at the end of its parent. Node objects made earlier
    // are no longer part of the view, and are not to be used once this object has ended.
    void remove_all_view_nodes();

    // New nodes, not attached yet.
    MVR_DATA_SIGNAL_VIEW_NODE create_net_node(const char* name);
    MVR_DATA_SIGNAL_VIEW_NODE create_bus_node(const char* name);

private:
    MVR_DATA_SIGNAL_SET* m_signal_set;
    bool m_is_ref_error_checked = false;
    xercesc::DOMDocument* m_dom_document;
    xercesc::DOMElement* m_dom_view;
    std::optional<std::unordered_map<std::u16string, xercesc::DOMElement*>> m_buses; // by name and alias
    std::vector<xercesc::DOMElement*> m_dom_replaced; // released with this object
};
