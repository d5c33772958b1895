#pragma once

#include <optional>
#include <string>

#include "mvr_data_global_enum.h"
#include "mvr_xml_fwd.h"

class MVR_DATA_SIGNAL_SET;

// One probed signal of a signal set. It has one `wire` element in each input vector that it belongs to; every
// change is written into all of them.
class MVR_DATA_SIGNAL_WIRE {
public:
    // A new wire: makes the elements that the capture type and the storage qualifier ask for, not attached
    // yet. The alias may be null.
    MVR_DATA_SIGNAL_WIRE(xercesc::DOMDocument* document, const char* name, const char* alias,
                         MVR_DATA_WIRE_CAPTURE_TYPE capture_type, MVR_DATA_SIGNAL_SET* signal_set,
                         bool is_storage_qualifier);
    MVR_DATA_SIGNAL_WIRE(xercesc::DOMDocument* document, const char* name,
                         MVR_DATA_WIRE_CAPTURE_TYPE capture_type, MVR_DATA_SIGNAL_SET* signal_set,
                         bool is_storage_qualifier);
    // Reads a wire from its elements in the input vectors, of which at least one is given. An element without
    // name is reported and gives a wire without name.
    MVR_DATA_SIGNAL_WIRE(xercesc::DOMDocument* document, xercesc::DOMElement* trigger_element,
                         xercesc::DOMElement* data_element, xercesc::DOMElement* storage_qualifier_element,
                         MVR_DATA_SIGNAL_SET* signal_set);
    virtual ~MVR_DATA_SIGNAL_WIRE();
    MVR_DATA_SIGNAL_WIRE(const MVR_DATA_SIGNAL_WIRE&) = delete;
    MVR_DATA_SIGNAL_WIRE& operator=(const MVR_DATA_SIGNAL_WIRE&) = delete;

    // Null only for a wire whose element had no name.
    const char* get_name() const { return m_name.empty() ? nullptr : m_name.c_str(); }
    // Null when there is none.
    const char* get_alias() const { return m_alias ? m_alias->c_str() : nullptr; }

    MVR_DATA_WIRE_CAPTURE_TYPE get_capture_type() const { return m_capture_type; }
    bool is_storage_qualifier_type() const { return m_is_storage_qualifier; }

    MVR_DATA_WIRE_TAP_MODE get_tap_mode() const { return m_tap_mode; }
    void set_tap_mode(MVR_DATA_WIRE_TAP_MODE mode);

    MVR_DATA_SIGNAL_TYPE get_signal_type() const { return m_signal_type; }
    void set_signal_type(MVR_DATA_SIGNAL_TYPE type);

    // Always true without incremental routing.
    bool get_connection_status() const;
    // False when the change does not apply: no incremental routing, or a classically tapped wire to
    // disconnect.
    bool set_connection_status(bool connected);

    bool is_debug_port() const { return m_is_debug_port; }
    // Null until a name was set; kept when the debug port is switched off.
    const char* get_debug_port_name() const {
        return m_debug_port_name ? m_debug_port_name->c_str() : nullptr;
    }
    // The name must be given to switch the port on and is not looked at otherwise.
    void set_debug_port(bool on, const char* name);

    // Positions in the signal set's three input vectors; -1 while the wire is not in that vector.
    int get_trigger_wire_index() const { return m_trigger_index; }
    int get_data_wire_index() const { return m_data_index; }
    int get_storage_qualifier_wire_index() const { return m_storage_qualifier_index; }
    void set_trigger_wire_index(int index) { m_trigger_index = index; }
    void set_data_wire_index(int index) { m_data_index = index; }
    void set_storage_qualifier_wire_index(int index) { m_storage_qualifier_index = index; }

    // Null when the wire has no element in that vector.
    xercesc::DOMElement* get_trigger_dom_node() const { return m_dom_trigger; }
    xercesc::DOMElement* get_data_dom_node() const { return m_dom_data; }
    xercesc::DOMElement* get_storage_qualifier_dom_node() const { return m_dom_storage_qualifier; }

    static const char* convert_to_signal_type_str(MVR_DATA_SIGNAL_TYPE type);
    static MVR_DATA_SIGNAL_TYPE convert_to_signal_type(const char* text);

private:
    friend class MVR_DATA_SIGNAL_SET;

    void read(xercesc::DOMElement* element);
    xercesc::DOMElement* create_element();
    bool create_missing_elements();
    // Writes or removes (null) an attribute in every element of the wire.
    void write(const XMLCh* attribute, const char* value);

    void set_alias(const char* alias);
    void del_alias();
    // Adds a further use of the signal. The storage-qualifier flag is taken over, not combined.
    void consolidate(MVR_DATA_WIRE_CAPTURE_TYPE capture_type, bool is_storage_qualifier,
                     bool create_elements);
    // Merges a wire of the same name, taking over its elements when none are to be made.
    void consolidate(const MVR_DATA_SIGNAL_WIRE& other, bool create_elements);

    std::string m_name;
    std::optional<std::string> m_alias;
    bool m_is_debug_port = false;
    std::optional<std::string> m_debug_port_name;
    MVR_DATA_WIRE_CAPTURE_TYPE m_capture_type{};
    MVR_DATA_WIRE_TAP_MODE m_tap_mode{};
    MVR_DATA_SIGNAL_TYPE m_signal_type{};
    int m_trigger_index = -1;
    int m_data_index = -1;
    int m_storage_qualifier_index = -1;
    bool m_is_connected = true;
    MVR_DATA_SIGNAL_SET* m_signal_set;
    bool m_is_storage_qualifier = false;
    xercesc::DOMDocument* m_dom_document;
    xercesc::DOMElement* m_dom_data = nullptr;
    xercesc::DOMElement* m_dom_trigger = nullptr;
    xercesc::DOMElement* m_dom_storage_qualifier = nullptr;
};
