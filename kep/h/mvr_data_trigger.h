#pragma once

#include "mvr_data_global_enum.h"
#include "mvr_data_held.h"
#include "mvr_data_name_map.h"
#include "mvr_data_trigger_adv_tree_obj.h"
#include "mvr_xml_fwd.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class MVR_DATA_LOG;
class MVR_DATA_SIGNAL_SET;
class MVR_DATA_SIGNAL_WIRE;
class PLV_ADVANCED_TRIGGER_FACTORY;
class PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP;
class PLV_FLOW_CONTROL_FACTORY;
class PLV_FLOW_CONTROL_RESOURCE_NAME_MAP;
class MVR_DATA_TRIGGER_LEVELS;

// One trigger of a signal set: its settings, its levels with their conditions, the storage qualifier, the
// state machine that may replace the walk through the levels, and the logs captured with it. Settings and
// conditions exist twice, for the normal and for the power-up trigger; `power_up` chooses the copy. Setters
// write into the session document at once; while an acquisition may be reading the trigger, the caller holds
// the document lock over them. Returned C strings are valid until the same thing is asked for or set again.
class MVR_DATA_TRIGGER : public MVR_DATA_HELD {
public:
    // A new trigger without levels. Its element belongs to the document but is not in the tree yet: the
    // signal set puts it there and calls set_signal_set().
    explicit MVR_DATA_TRIGGER(xercesc::DOMDocument* document); // names itself "trigger..."
    MVR_DATA_TRIGGER(xercesc::DOMDocument* document, const char* name);

    // Reads an existing `trigger` element and brings it up to the current layout.
    MVR_DATA_TRIGGER(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                     MVR_DATA_SIGNAL_SET* signal_set);

    // Leaves the element alone. Only for the signal set; everybody else calls remove().
    ~MVR_DATA_TRIGGER() override;

    // Takes the trigger out of its signal set and the document. It is gone for the caller; an acquisition
    // that still holds it keeps it alive.
    void remove();

    const char* get_name() const;
    bool set_name(const char* name); // false when the name is empty or taken by a sibling
    MVR_DATA_SIGNAL_SET* get_signal_set() const { return m_signals; }
    void set_signal_set(MVR_DATA_SIGNAL_SET* signal_set);
    xercesc::DOMElement* get_dom_node(bool power_up) const; // `trigger` or `power_up_trigger`

    // The temporary trigger of a set: in neither its list nor its name map.
    bool is_global_temp() const;
    void set_global_temp();

    // ---- Levels. New ones match everything; the result is the level's index. With write_dom false the level
    // has no element.
    int get_event_levels() const;
    int append_new_level(bool write_dom);
    int append_storage_qualifier_level(bool write_dom);
    int create_storage_qualifier_levels(bool write_dom); // the three that every trigger has

    // Free text by which the transaction layer remembers how a level was edited.
    std::string get_trigger_level_editor(int level) const;
    void set_trigger_level_editor(int level, const char* editor);
    std::string get_storage_qualifier_level_editor(int level) const;
    void set_storage_qualifier_level_editor(int level, const char* editor);

    // ---- Logs
    // A new log, named automatically when name is null; the temporary log replaces the one before. Null when
    // the name is taken. Any thread.
    MVR_DATA_LOG* create_log(const char* name, bool global);
    bool append(MVR_DATA_LOG* log, bool write_dom); // takes it over; false when its name is empty or taken
    MVR_DATA_LOG* find_log(const char* name) const;
    MVR_DATA_LOG* get_log_at(int index) const; // null when out of range
    int get_num_logs() const;                  // without the temporary log
    MVR_DATA_LOG* get_last_log() const;        // the log to show
    MVR_DATA_LOG* get_global_log() const;
    bool has_logs() const;                  // with the temporary one
    void set_global_log(MVR_DATA_LOG* log); // stores the pointer only
    void delete_from_vector(MVR_DATA_LOG* log);
    bool insert_into_name_map(MVR_DATA_LOG* log);
    void delete_from_name_map(MVR_DATA_LOG* log);

    // ---- Settings
    MVR_DATA_TRIGGER_POSITION get_trigger_position(bool power_up) const;
    void set_trigger_position(MVR_DATA_TRIGGER_POSITION position, bool power_up); // continuous becomes pre
    MVR_DATA_TRIGGER_CONDITION get_trigger_in(bool power_up) const;
    void set_trigger_in(MVR_DATA_TRIGGER_CONDITION condition, bool power_up);
    MVR_DATA_TRIGGER_CONDITION get_trigger_out(bool power_up) const;
    void set_trigger_out(MVR_DATA_TRIGGER_CONDITION condition, bool power_up);

    // Power-up values exist for node versions below 6 only; later ones share the normal value.
    int get_segment_size(bool power_up) const;        // as stored: a file may hold any number
    int get_usable_segment_size(bool power_up) const; // brought into what set_segment_size() allows
    int get_valid_segment_size(int size) const;       // what set_segment_size() makes of it
    bool is_segment_enabled(bool power_up) const;
    MVR_DATA_TRIGGER_TYPE get_trigger_type(bool power_up) const;

    // Brings the size into 1 to the sample depth and down to a power of two; true when it was so already.
    bool set_segment_size(int size, bool power_up);
    bool set_trigger_type(MVR_DATA_TRIGGER_TYPE type, bool power_up);

    bool is_attribute_mem_mode() const { return m_attribute_mem_mode; }
    bool set_attribute_mem_mode(bool on);
    bool is_power_up_mode() const { return m_power_up_mode; }
    void set_power_up_mode(bool on);
    bool is_expanded() const { return m_expanded; }
    bool set_expanded_status(bool on);

    // ---- Storage qualifier
    // The stored mode, or with `stored` false the mode in effect: a segmented trigger stores everything.
    MVR_DATA_STORAGE_QUALIFIER_TYPE get_storage_qualifier_type(bool stored) const;
    bool set_storage_qualifier_type(MVR_DATA_STORAGE_QUALIFIER_TYPE mode);
    bool get_storage_qualifier_gap_record() const { return m_gap_record; }
    void set_storage_qualifier_gap_record(bool on);
    bool is_storage_qualifier_disabled(bool power_up) const;
    bool set_storage_qualifier_disabled(bool on, bool power_up);

    // One '0' or '1' for each storage-qualifier input; an input without a character is transitional.
    bool get_storage_qualifier_transitional(int input, bool power_up) const;
    bool commit_storage_qualifier_transitional(const XMLCh* mask, bool power_up);

    const char* get_port_name() const { return m_port_name.c_str(); }
    void set_port_name(const char* name, MVR_DATA_WIRE_TAP_MODE tap_mode); // empty: the default pin
    MVR_DATA_WIRE_TAP_MODE get_port_tap_mode() const { return m_port_tap_mode; }
    void set_port_tap_mode(MVR_DATA_WIRE_TAP_MODE mode);
    bool is_port_pin() const { return m_port_is_pin; }
    void set_port_is_pin(bool on);

    // ---- Switches of a level. Out of range the getters answer true. The setters always answer false.
    bool is_trigger_level_enabled(int level, bool power_up) const;
    bool set_trigger_level_enabled(int level, bool on, bool power_up);
    bool is_trigger_level_basic_condition(int level) const;
    bool set_trigger_level_cond_expr_type(int level, bool basic);
    bool is_storage_qualifier_level_basic_condition(int level) const;
    bool set_storage_qualifier_level_cond_expr_type(int level, bool basic);
    bool get_trigger_level_name(int level, std::string* name) const;
    bool set_trigger_level_name(int level, const char* name);

    // ---- Basic conditions: one for each trigger or storage-qualifier wire in each level. The getters take
    // the level first and answer dont_care where nothing is stored; the setters take the node first.
    MVR_DATA_TRIGGER_CONDITION get_condition(int level, int node, bool power_up) const;
    MVR_DATA_TRIGGER_CONDITION get_storage_qualifier_condition(int level, int node, bool power_up) const;

    // write_dom: also rewrite the level's condition text. It is enough to ask for that with the last of
    // several.
    bool set_trigger_condition(int node, int level, MVR_DATA_TRIGGER_CONDITION condition, bool power_up,
                               bool write_dom);
    bool set_storage_qualifier_condition(int node, int level, MVR_DATA_TRIGGER_CONDITION condition,
                                         bool power_up, bool write_dom);

    // For every wire of a bus: one condition, the bits of a number, or a symbol of the bus's own or a named
    // mnemonic table. False when nothing was set; what is unknown is reported.
    bool set_trigger_condition(const char* bus, int level, MVR_DATA_TRIGGER_CONDITION condition,
                               bool power_up, bool write_dom);
    bool set_trigger_condition(const char* bus, int level, std::int32_t value, bool power_up, bool write_dom);
    bool set_trigger_condition(const char* bus, int level, const char* symbol, bool power_up, bool write_dom);
    bool set_trigger_condition(const char* bus, int level, const char* table, const char* symbol,
                               bool power_up, bool write_dom);
    bool set_storage_qualifier_condition(const char* bus, int level, MVR_DATA_TRIGGER_CONDITION condition,
                                         bool power_up, bool write_dom);
    bool set_storage_qualifier_condition(const char* bus, int level, std::int32_t value, bool power_up,
                                         bool write_dom);
    bool set_storage_qualifier_condition(const char* bus, int level, const char* symbol, bool power_up,
                                         bool write_dom);
    bool set_storage_qualifier_condition(const char* bus, int level, const char* table, const char* symbol,
                                         bool power_up, bool write_dom);

    // Condition texts name a wire by its alias: writes those anew that name one of these. For the signal set.
    void update_aliases(const std::vector<const MVR_DATA_SIGNAL_WIRE*>& wires);

    // ---- Derived from the settings
    int get_post_fill_count_width() const;
    int get_last_trigger_level_latency_delay(); // in sample clock cycles; -1 when there is no level
    int get_trigger_out_latency_delay();        // -1 when unknown
    bool is_using_incremental_route() const;
    bool is_incremental_node_used_correctly();
    const char* to_string(bool power_up) const;

    // ---- Advanced conditions: an expression text for each level, its compiled form, and the editor's tree.
    const char* get_advanced_trigger_expression(int level, bool power_up);
    bool set_advanced_trigger_expression(int level, const char* text, bool power_up); // true when it compiles
    const char* get_storage_qualifier_advanced_condition_expression(int level, bool power_up);
    bool set_storage_qualifier_advanced_condition_expression(int level, const char* text, bool power_up);

    // Compiled on first use and kept until the text changes; null when it does not compile.
    PLV_ADVANCED_TRIGGER_FACTORY* get_advanced_trigger_factory(int level, bool power_up);
    PLV_ADVANCED_TRIGGER_FACTORY* get_storage_qualifier_advanced_condition_factory(int level, bool power_up);

    // Fills the map with the input names that expressions may use; null: the trigger's own map.
    bool create_name_index_map(PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* map);
    bool create_storage_qualifier_name_index_map(PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* map);

    // The saved tree of a level, null when there is none. `recreate` gives an empty one in its place.
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* get_advanced_trigger_tree_root(int level) const;
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* recreate_advanced_trigger_tree_root(int level);
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* get_storage_qualifier_advanced_condition_tree_root(int level) const;
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* recreate_storage_qualifier_advanced_condition_tree_root(int level);

    // Once, after the levels are written: aligns the latencies of the levels and warns of inputs that no
    // advanced condition uses. False on every later call.
    bool finalize_triggers();
    bool finalize_storage_qualifier_conditions();

    // ---- State-machine flow control: a program that takes the place of the walk through the levels.
    bool is_in_state_machine_flow_control_mode() const { return m_flow_control_mode; }
    bool set_state_machine_flow_control_mode(bool on);
    int get_state_machine_flow_control_configurable_setting() const; // what may change at run time, as a mask
    bool set_state_machine_flow_control_configurable_setting(int mask);
    bool get_state_machine_flow_control_expr(std::string* text) const; // false and empty when there is none
    bool set_state_machine_flow_control_expr(const std::string* text);
    bool get_pwr_up_state_machine_flow_control_expr(std::string* text) const;
    bool set_pwr_up_state_machine_flow_control_expr(const std::string* text);

    // Counters and flags of the program, in the order of their declaration. Write the program first:
    // appending answers false without one.
    int get_flow_control_resource_counter_count() const;
    int get_flow_control_resource_flag_count() const;
    bool append_flow_control_resource_counter(const char* name, int width, int initial_value);
    bool append_flow_control_resource_flag(const char* name, int initial_value);
    bool get_flow_control_resource_counter(int index, std::string* name, int* width,
                                           unsigned int* initial_value) const;
    bool get_flow_control_resource_flag(int index, std::string* name, int* initial_value) const;

    // Compiled on first use and kept for the trigger's life, whatever is written afterwards; null when it
    // does not compile.
    PLV_FLOW_CONTROL_FACTORY* get_flow_control_factory(bool power_up);

    // ---- Checksum of what the design must have compiled in to run this trigger
    // The stored value when there is one, else the computed one, which is stored; 0 when there is none. With
    // recompute always computed and never stored.
    std::uint32_t get_crc_value(bool recompute);
    std::optional<std::uint32_t> get_stored_crc_value() const;
    void set_crc_value(std::uint32_t value);
    // What a run on a node of that version will compare with: the same value, unless the session neither has
    // one nor knows the node's version yet.
    std::uint32_t get_expected_crc_value(int node_version);

    // The compiler's summary texts that go into it. The last one is null without flow control.
    const char* get_advanced_trigger_crc_string(int level);
    const char* get_storage_qualifier_advanced_condition_crc_string(int level);
    const char* get_state_machine_flow_control_crc_string();

    // Bits are taken from the lowest bit of each byte on.
    static std::uint16_t calculate_16_bit_crc(const unsigned char* data, std::size_t first_bit,
                                              std::size_t bit_count);
    static std::uint8_t calculate_8_bit_crc(const unsigned char* data, std::size_t first_bit,
                                            std::size_t bit_count);

private:
    struct FLOW_CONTROL;

    // What the normal and the power-up trigger each have.
    struct SETTINGS {
        xercesc::DOMElement* element = nullptr; // `trigger` or `power_up_trigger`
        MVR_DATA_TRIGGER_POSITION position = MVR_PTYPE_PRE;
        MVR_DATA_TRIGGER_TYPE type = MVR_TTYPE_CIRCULAR;
        MVR_DATA_TRIGGER_CONDITION trigger_in = MVR_CTYPE_DONT_CARE;
        MVR_DATA_TRIGGER_CONDITION trigger_out = MVR_CTYPE_ACTIVE_HIGH;
        int segment_size = 0;
        bool is_storage_qualifier_disabled = false;
        xercesc::DOMElement* transitional = nullptr; // `transitional` or `pwr_up_transitional`
        std::u16string transitional_mask;
        std::unique_ptr<FLOW_CONTROL> flow_control;
    };

    void create_elements();
    xercesc::DOMElement* find_or_create_child(const XMLCh* name);
    void read_mode_attributes();
    void read_storage_qualifier_attributes();
    void read_settings(bool power_up);
    void read_levels();
    void read_transitional_masks();
    void read_logs();
    void read_log(xercesc::DOMElement* element);

    // Writes an attribute of `trigger` or `power_up_trigger`.
    void write(bool power_up, const XMLCh* name, const char* value);
    void write(bool power_up, const XMLCh* name, bool value);

    static MVR_DATA_STORAGE_QUALIFIER_TYPE
    convert_to_storage_qualifier_type(const char* text); // unknown: off
    const SETTINGS& get_versioned_settings(bool power_up) const;
    int get_node_version() const;

    xercesc::DOMElement* get_flow_control_element(bool create) const;
    bool get_flow_control_expr(const XMLCh* tag, std::string* text) const;
    void set_flow_control_expr(const XMLCh* tag, const std::string* text);
    xercesc::DOMElement* append_flow_control_resource(const XMLCh* tag, const char* name);
    xercesc::DOMElement* find_flow_control_resource(const XMLCh* tag, int index) const;
    int count_flow_control_resources(const XMLCh* tag) const;
    void populate_flow_contrl_resource_maps(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* conditions,
                                            PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* counters,
                                            PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* flags) const;
    std::unique_ptr<FLOW_CONTROL> compile_flow_control(bool power_up);

    // The texts that the checksum is made of; the number is the version of the node.
    std::uint32_t calculate_crc_value(int version);
    void compose_critical_crc_string(int version, std::string* text);
    void compose_power_up_crc_string(std::string* text) const;
    void compose_storage_qualifier_crc_string(std::string* text);
    void compose_non_critical_crc_string(std::string* text) const;
    void compose_non_critical_incremental_crc_string(std::string* text) const;
    void compose_non_critical_non_incremental_crc_string(std::string* text) const;

    xercesc::DOMDocument* m_document;
    MVR_DATA_SIGNAL_SET* m_signals = nullptr;
    std::string m_name;
    SETTINGS m_settings[2]; // normal, power-up
    bool m_attribute_mem_mode = false;
    bool m_power_up_mode = false;
    bool m_expanded = true;

    MVR_DATA_STORAGE_QUALIFIER_TYPE m_storage_qualifier_type = MVR_SQTYPE_OFF;
    bool m_gap_record = true;
    std::string m_port_name;
    MVR_DATA_WIRE_TAP_MODE m_port_tap_mode = MVR_MTYPE_CLASSIC_TAP;
    bool m_port_is_pin = false;

    std::unique_ptr<MVR_DATA_TRIGGER_LEVELS> m_levels;
    std::unique_ptr<MVR_DATA_TRIGGER_LEVELS> m_storage_qualifier_levels;

    bool m_flow_control_mode = false;
    std::string m_flow_control_crc_string;

    std::vector<MVR_DATA_LOG*> m_logs; // owned
    MVR_DATA_NAME_MAP<MVR_DATA_LOG> m_log_name_map;
    MVR_DATA_LOG* m_global_log = nullptr; // owned; in neither of the two
    mutable std::string m_text_buffer;    // result of to_string()
};
