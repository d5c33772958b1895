#pragma once

#include "plv_flow_control_nodes.h"

#include <memory>
#include <string>

class PLV_FLOW_CONTROL_RESOURCE_NAME_MAP;

// Holds one compiled flow-control program. The tree keeps copies of all it needs from the maps, which belong
// to the caller and may be deleted after the compilation.
class PLV_FLOW_CONTROL_FACTORY {
public:
    void set_condition_name_map(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map) { m_condition_name_map = map; }
    void set_counter_name_map(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map) { m_counter_name_map = map; }
    void set_flag_name_map(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map) { m_flag_name_map = map; }
    // Filled by the compilation.
    void set_state_name_map(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map) { m_state_name_map = map; }
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* get_condition_name_map() const { return m_condition_name_map; }
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* get_counter_name_map() const { return m_counter_name_map; }
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* get_flag_name_map() const { return m_flag_name_map; }
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* get_state_name_map() const { return m_state_name_map; }

    // Where the program belongs, for messages only. A null name counts as empty.
    void set_instance_name(const char* name);
    void set_trigger_name(const char* name);

    void set_post_fill_count_width(int width) { m_post_fill_count_width = width; }
    int get_post_fill_count_width() const { return m_post_fill_count_width; }
    // Mask of PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION.
    void set_runtime_configurable_option(int mask) { m_runtime_configurable_option = mask; }
    int get_runtime_configurable_option() const { return m_runtime_configurable_option; }
    // Whether the program decides which samples are stored.
    void set_storage_qualifier_mode(bool on) { m_storage_qualifier_mode = on; }
    bool get_storage_qualifier_mode() const { return m_storage_qualifier_mode; }

    // "instance, trigger" as far as known.
    std::string get_location() const;

    // The compiled program, null before a successful compilation; the factory keeps it.
    PLV_FLOW_CONTROL_STATE_MACHINE* get_root() const { return m_root.get(); }
    void set_root(std::unique_ptr<PLV_FLOW_CONTROL_STATE_MACHINE> root) { m_root = std::move(root); }

    // Text and line (from 1) of the first error; null, and the line untouched, when there was none. `line`
    // may be null.
    const char* get_first_error_msg(int* line) const;
    void set_first_error(const std::string& text, int line);
    void clear_error();

private:
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* m_condition_name_map = nullptr;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* m_counter_name_map = nullptr;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* m_flag_name_map = nullptr;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* m_state_name_map = nullptr;
    std::string m_instance_name;
    std::string m_trigger_name;
    int m_post_fill_count_width = 0;
    int m_runtime_configurable_option = 0;
    bool m_storage_qualifier_mode = false;
    std::unique_ptr<PLV_FLOW_CONTROL_STATE_MACHINE> m_root;
    std::string m_error;
    int m_error_line = 0;
};

class PLV_FLOW_CONTROL_UTILITY {
public:
    // Compiles a program into the factory and fills its state map. False, with a null root and a message,
    // when the program has an error. `segmented` allows `segment_trigger`; `final` and `latency` change
    // nothing, so that editors and triggers get the same tree.
    static bool create_expression_tree(const char* text, PLV_FLOW_CONTROL_FACTORY* factory, bool segmented,
                                       bool final, int latency);
};
