#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "mvr_data_global_enum.h"
#include "mvr_data_held.h"
#include "mvr_data_name_alias_map.h"
#include "mvr_data_name_map.h"
#include "mvr_data_signal_view.h"
#include "mvr_data_signal_wire.h"
#include "mvr_xml_fwd.h"

class MVR_DATA_INSTANCE;
class MVR_DATA_TRIGGER;

// The signal configuration of one analyzer instance: probed wires, sampling clock, acquisition settings, the
// two signal views, and the triggers made for it. Setters write into the session's document at once. Texts
// that getters return stay valid until the value is set again.
class MVR_DATA_SIGNAL_SET : public MVR_DATA_HELD {
public:
    enum POLARITY { POSEDGE = 0, NEGEDGE = 1 };

    // A new set, named automatically or as given. The caller attaches its element.
    explicit MVR_DATA_SIGNAL_SET(xercesc::DOMDocument* document);
    MVR_DATA_SIGNAL_SET(xercesc::DOMDocument* document, const char* name);
    // Reads a set, converting older layouts of its wires in place.
    MVR_DATA_SIGNAL_SET(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                        MVR_DATA_INSTANCE* instance);
    ~MVR_DATA_SIGNAL_SET() override;

    // Takes the set out of its instance and the document; it is destroyed when nobody holds it any more.
    void remove();

    MVR_DATA_INSTANCE* get_instance() const { return m_instance; }
    void set_instance(MVR_DATA_INSTANCE* instance);
    xercesc::DOMElement* get_dom_node() const { return m_dom_signal_set; }
    xercesc::DOMElement* get_presentation_dom_node() const { return m_dom_presentation; }
    xercesc::DOMDocument* get_dom_doc() const { return m_dom_document; }

    const char* get_name() const { return m_name.c_str(); }
    // False for an empty name and one that a sibling has.
    bool set_name(const char* name);
    bool is_expanded() const { return m_is_expanded; }
    bool set_expanded_status(bool expanded);
    bool is_global_temp() const;
    void set_global_temp();
    // A short description for the user, without line end.
    const char* to_string();

    // Wires.

    // The wire of that name with the given use added, or a new one (alias may be null). The set owns it; it
    // is listed only after `append`.
    MVR_DATA_SIGNAL_WIRE* create_wire(const char* name, MVR_DATA_WIRE_CAPTURE_TYPE capture_type,
                                      MVR_DATA_WIRE_TAP_MODE tap_mode, bool connected, const char* alias,
                                      bool is_storage_qualifier);
    // Lists the wire in the vectors that it belongs to and is not in yet, with its elements when asked for.
    bool append(MVR_DATA_SIGNAL_WIRE* wire, bool add_element);
    // By name or alias; null when there is none.
    MVR_DATA_SIGNAL_WIRE* get_wire(const char* key) const;
    // By name; by alias only when no wire has that name.
    MVR_DATA_SIGNAL_WIRE* get_named_wire(const char* name) const;
    // Gives the wire found under key another alias (null or empty: none). False when there is no such wire or
    // the alias is taken.
    bool rename_signal_alias(const char* key, const char* alias);
    bool rename_signal_alias(MVR_DATA_SIGNAL_WIRE* wire, const char* alias);
    // Gives many wires other aliases (empty: none), also such as one of them has had until now.
    void rename_signal_aliases(const std::vector<std::pair<MVR_DATA_SIGNAL_WIRE*, std::string>>& aliases);

    int get_data_wire_width() const { return static_cast<int>(m_data_wires.size()); }
    int get_trigger_wire_width() const { return static_cast<int>(m_trigger_wires.size()); }
    int get_storage_qualifier_wire_width() const {
        return static_cast<int>(m_storage_qualifier_wires.size());
    }
    // Widths built into the hardware: at least the reserved nodes with incremental routing.
    int get_ela_data_wire_width() const;
    int get_ela_trigger_wire_width() const;
    int get_ela_storage_qualifier_wire_width() const;
    bool has_inputs() const; // without any there is nothing to build
    // Number of distinct wires.
    int get_wire_size() const;
    // Whether the instance's node can be routed incrementally: wires may then be unconnected.
    bool is_incremental_route_available() const;
    // Null for an index out of range.
    MVR_DATA_SIGNAL_WIRE* get_data_wire_at(int i) const;
    MVR_DATA_SIGNAL_WIRE* get_trigger_wire_at(int i) const;
    MVR_DATA_SIGNAL_WIRE* get_storage_qualifier_wire_at(int i) const;
    // The wire's alias, or its name when it has none.
    const char* get_trigger_wire_alias_at(int i) const;
    const char* get_storage_qualifier_wire_alias_at(int i) const;

    // One character per data wire: '1' connected, '0' not, as of the last `append` or rebuilding.
    const char* get_signal_connections() const { return m_connections.c_str(); }
    bool create_signal_connections();
    // Whether all data wires are connected.
    bool get_connection_status() const;

    // Views. Each call makes a new view object and destroys the one returned by the call before.

    MVR_DATA_SIGNAL_VIEW* get_data_view();
    MVR_DATA_SIGNAL_VIEW* get_setup_view();

    // Triggers.

    // Null name: named automatically. A global temporary trigger replaces the one before; any other gives
    // null, after a message, when the name is taken.
    MVR_DATA_TRIGGER* create_trigger(const char* name, bool global_temp);
    // Takes over an existing trigger; false (and nothing taken) when its name is empty or taken.
    bool append(MVR_DATA_TRIGGER* trigger, bool add_element);
    int get_num_triggers() const { return static_cast<int>(m_triggers.size()); }
    MVR_DATA_TRIGGER* get_trigger_at(int i) const;
    // Finds the global temporary trigger too, after the named ones.
    MVR_DATA_TRIGGER* find_trigger(const char* name) const;
    MVR_DATA_TRIGGER* get_global_trigger() const { return m_global_trigger; }
    void set_global_trigger(MVR_DATA_TRIGGER* trigger) { m_global_trigger = trigger; }
    void forget_crc_values(); // of all its triggers, when the design needs something else now
    // The trigger that the editor shows first; null when there is none at all.
    MVR_DATA_TRIGGER* get_last_trigger() const;
    // For a trigger that is removed, and then belongs to nobody, or renamed.
    void delete_from_vector(MVR_DATA_TRIGGER* trigger);
    bool insert_into_name_map(MVR_DATA_TRIGGER* trigger);
    void delete_from_name_map(MVR_DATA_TRIGGER* trigger);

    // Clock and acquisition settings. Texts are null when unset.

    const char* get_clock_name() const { return text(m_clock_name); }
    POLARITY get_clock_polarity() const { return m_clock_polarity; }
    MVR_DATA_WIRE_TAP_MODE get_clock_tap_mode() const { return m_clock_tap_mode; }
    void set_clock(POLARITY polarity);
    void set_clock(MVR_DATA_WIRE_TAP_MODE tap_mode);
    // An empty name restores the default clock.
    void set_clock(const char* name, POLARITY polarity, MVR_DATA_WIRE_TAP_MODE tap_mode);

    int get_sample_depth() const { return m_sample_depth; }
    // Stores 0 or a power of two from 64 to 2^30, the next one below the value given.
    void set_sample_depth(int depth);
    static int get_valid_sample_depth(int depth); // what it stores
    MVR_ORBESK_RAM_TYPE get_orbesk_ram_type() const { return m_ram_type; }
    void set_orbesk_ram_type(MVR_ORBESK_RAM_TYPE type);

    // 0 without incremental routing; a negative count is stored as 0.
    int get_reserved_data_node_size() const;
    int get_reserved_trigger_node_size() const;
    int get_reserved_storage_qualifier_node_size() const;
    void set_reserved_data_node_size(int count);
    void set_reserved_trigger_node_size(int count);
    void set_reserved_storage_qualifier_node_size(int count);

    // Node counts that the parameterisation wizard fixed; never in the file.
    int get_gallowin_data_node_size() const { return m_gallowin_data_nodes; }
    int get_gallowin_trigger_node_size() const { return m_gallowin_trigger_nodes; }
    int get_gallowin_storage_qualifier_node_size() const { return m_gallowin_storage_qualifier_nodes; }
    void set_gallowin_data_node_size(int count) { m_gallowin_data_nodes = count < 0 ? 0 : count; }
    void set_gallowin_trigger_node_size(int count) { m_gallowin_trigger_nodes = count < 0 ? 0 : count; }
    void set_gallowin_storage_qualifier_node_size(int count) {
        m_gallowin_storage_qualifier_nodes = count < 0 ? 0 : count;
    }

    const char* get_top_entity_name() const { return text(m_top_entity_name); }
    void set_top_entity_name(const char* name);

    bool is_trigger_in_enabled() const { return m_is_trigger_in_enabled; }
    void enable_trigger_in(bool enable);
    // A pin and a node exclude each other: setting one clears the other.
    const char* get_trigger_in_pin() const { return text(m_trigger_in_pin); }
    void set_trigger_in_pin(const char* name);
    const char* get_trigger_in_node() const { return text(m_trigger_in_node); }
    void set_trigger_in_node(const char* name, MVR_DATA_WIRE_TAP_MODE tap_mode);
    MVR_DATA_WIRE_TAP_MODE get_trigger_in_tap_mode() const { return m_trigger_in_tap_mode; }
    void set_trigger_in_node(MVR_DATA_WIRE_TAP_MODE tap_mode);

    bool is_trigger_out_enabled() const { return m_is_trigger_out_enabled; }
    void enable_trigger_out(bool enable);
    const char* get_trigger_out_pin() const { return text(m_trigger_out_pin); }
    void set_trigger_out_pin(const char* name);
    const char* get_trigger_out_node() const { return text(m_trigger_out_node); }
    void set_trigger_out_node(const char* name);

    // The embedded processor: its trigger output as trigger-in source, its trigger input or one of its events
    // as trigger-out target.
    bool is_ruv_trigger_out_enabled() const { return m_is_ruv_trigger_out; }
    void set_ruv_trigger_out_enabled(bool enable);
    bool is_ruv_trigger_in_enabled() const { return m_is_ruv_trigger_in; }
    void set_ruv_trigger_in_enabled(bool enable);
    bool is_ruv_event_enabled() const { return m_is_ruv_event; }
    void set_ruv_event_enabled(bool enable);
    int get_ruv_event_index() const { return m_ruv_event_index; }
    void set_ruv_event_index(int index);

private:
    friend class MVR_DATA_SIGNAL_WIRE;
    using WIRES = std::vector<MVR_DATA_SIGNAL_WIRE*>;

    static const char* text(const std::string& value) { return value.empty() ? nullptr : value.c_str(); }

    void create_elements();
    void read_clock();
    void read_config();
    void read_trigger_in_out();
    void read_top_entity();
    MVR_DATA_SIGNAL_VIEW* read_view(std::unique_ptr<MVR_DATA_SIGNAL_VIEW>& view,
                                    MVR_DATA_SIGNAL_VIEW::VIEW_TYPE type);
    void read_signals(xercesc::DOMElement* signal_vec, MVR_DATA_SIGNAL_VIEW* new_data_view,
                      MVR_DATA_SIGNAL_VIEW* new_setup_view);
    bool find_input_vectors(xercesc::DOMElement* signal_vec);
    void read_current_signals();
    void read_further_wires(const xercesc::DOMElement* vector, bool storage_qualifier);
    void read_triggers();
    // Older layouts: both convert the document. The views given are those to be rebuilt.
    void expand_old_style_dom_signals_without_presentation(xercesc::DOMElement* signal_vec,
                                                           MVR_DATA_SIGNAL_VIEW* data_view,
                                                           MVR_DATA_SIGNAL_VIEW* setup_view);
    void expand_old_style_dom_signals_without_separate_input_vec(xercesc::DOMElement* signal_vec);
    void convert_old_style_wire(const xercesc::DOMElement* element, const char* name);
    void create_input_vectors(xercesc::DOMElement* signal_vec);

    void create_default_external_clock();
    void write_config(const XMLCh* attribute, const char* value);
    void set_config_text(std::string& value, const XMLCh* attribute, const char* text);
    void set_node_count(int& value, const XMLCh* attribute, int count);
    void add_signal_connection(const MVR_DATA_SIGNAL_WIRE& wire);
    bool change_alias(MVR_DATA_SIGNAL_WIRE* wire, const std::string& alias);
    void update_condition_texts(const std::vector<const MVR_DATA_SIGNAL_WIRE*>& wires);

    std::string m_name;
    std::string m_clock_name;
    POLARITY m_clock_polarity = POSEDGE;
    MVR_DATA_WIRE_TAP_MODE m_clock_tap_mode{};
    bool m_is_trigger_in_enabled = false;
    std::string m_trigger_in_pin;
    std::string m_trigger_in_node;
    MVR_DATA_WIRE_TAP_MODE m_trigger_in_tap_mode{};
    bool m_is_ruv_trigger_in = false;
    bool m_is_trigger_out_enabled = false;
    std::string m_trigger_out_pin;
    std::string m_trigger_out_node;
    bool m_is_ruv_trigger_out = false;
    bool m_is_ruv_event = false;
    int m_ruv_event_index = 0;
    std::string m_top_entity_name;
    int m_sample_depth = 128;
    int m_reserved_data_nodes = 0;
    int m_reserved_trigger_nodes = 0;
    int m_reserved_storage_qualifier_nodes = 0;
    int m_gallowin_data_nodes = 0;
    int m_gallowin_trigger_nodes = 0;
    int m_gallowin_storage_qualifier_nodes = 0;
    bool m_is_expanded = true;
    std::string m_connections;
    bool m_is_all_connected = true;
    bool m_is_connections_stale = true; // a wire in it has changed

    std::vector<std::unique_ptr<MVR_DATA_SIGNAL_WIRE>> m_wires;
    MVR_DATA_NAME_ALIAS_MAP m_wire_map;
    WIRES m_data_wires;
    WIRES m_trigger_wires;
    WIRES m_storage_qualifier_wires;

    std::vector<std::unique_ptr<MVR_DATA_TRIGGER>> m_triggers;
    MVR_DATA_NAME_MAP<MVR_DATA_TRIGGER> m_trigger_map;
    MVR_DATA_TRIGGER* m_global_trigger = nullptr; // owned; in neither of the two

    MVR_DATA_INSTANCE* m_instance = nullptr;
    std::string m_summary;
    std::unique_ptr<MVR_DATA_SIGNAL_VIEW> m_data_view;
    std::unique_ptr<MVR_DATA_SIGNAL_VIEW> m_setup_view;
    MVR_ORBESK_RAM_TYPE m_ram_type{};

    xercesc::DOMDocument* m_dom_document;
    xercesc::DOMElement* m_dom_signal_set = nullptr;
    xercesc::DOMElement* m_dom_clock = nullptr;
    xercesc::DOMElement* m_dom_config = nullptr;
    xercesc::DOMElement* m_dom_top_entity = nullptr;
    xercesc::DOMElement* m_dom_trigger_input_vec = nullptr;
    xercesc::DOMElement* m_dom_data_input_vec = nullptr;
    xercesc::DOMElement* m_dom_storage_qualifier_input_vec = nullptr;
    xercesc::DOMElement* m_dom_presentation = nullptr;
};
