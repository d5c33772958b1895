#pragma once

#include "mvr_data_global_enum.h"
#include "mvr_data_string_pair_vec.h"

#include <kep_plv.h>

#include <memory>
#include <string>
#include <vector>

class MVR_TX_TREE_OBJECT;

// Snapshots that the editors take before and after a change of settings. Undo steps hand them back to the
// editor. Pairs hold the normal and the power-up value.

struct MVR_TX_SIGNAL_SET_PROPERTIES {
    std::string m_clock_source;
    bool m_is_clock_post_fitting = false;
    std::string m_top_entity_name;
    int m_sample_depth = 0;
    int m_reserved_data_node_size = 0;
    int m_reserved_trigger_node_size = 0;
    int m_reserved_storage_qualifier_node_size = 0;
    MVR_ORBESK_RAM_TYPE m_ram_type{};

    bool operator==(const MVR_TX_SIGNAL_SET_PROPERTIES&) const = default;
};

struct MVR_TX_TRIGGER_PROPERTIES {
    MVR_DATA_TRIGGER_POSITION m_trigger_position[2]{};
    int m_segment_size[2]{};
    int m_trigger_level = 0;
    MVR_DATA_TRIGGER_TYPE m_trigger_type[2]{};
    bool m_is_power_up_trigger_mode = false;
    bool m_is_state_machine_flow_control_mode = false;
    bool m_is_attribute_mem_mode = false;
    bool m_is_storage_qualifier_gap_record = false;
    MVR_DATA_STORAGE_QUALIFIER_TYPE m_storage_qualifier_mode{};
    std::string m_storage_qualifier_port;
    bool m_is_storage_qualifier_port_post_fitting = false;
    bool m_is_storage_qualifier_port_invalid = false;
    bool m_is_storage_qualifier_disabled[2]{};

    bool operator==(const MVR_TX_TRIGGER_PROPERTIES&) const = default;
};

// What the file holds of an object of an advanced condition, for a session without such objects.
struct MVR_TX_SAVED_OBJECT {
    MVR_DATA_STRING_PAIR_VEC m_attributes;
    std::vector<MVR_TX_SAVED_OBJECT> m_children;
};

// One trigger or storage-qualifier level. A snapshot fills the name, the type and the two enable flags only.
struct MVR_TX_TRIGGER_LEVEL_CONFIGURATION {
    std::string m_name;
    MVR_TX_TREE_OBJECT* m_advanced_condition = nullptr; // belongs to the prototype that created it
    MVR_TX_SAVED_OBJECT m_saved_condition;              // in place of the former
    std::string m_expression[2];
    std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> m_expression_factory[2]; // null when there is no valid text
    std::string m_crc_string;
    std::string m_basic_or_expression[2];
    std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> m_basic_or_factory[2];
    bool m_is_modified = false; // these three tell of the advanced condition
    bool m_is_compilation_changed = false;
    bool m_is_outdated = false; // what it names has changed
    bool m_is_basic_or_changed = false;
    MVR_DATA_TRIGGER_LEVEL_TYPE m_level_type{};
    bool m_is_enabled[2] = {true, true};
};

// Editors whose settings undo steps put back. Levels from 0 on are trigger levels, -3 to -1 storage-qualifier
// levels.
class MVR_TX_SIGNAL_SET_PROPERTIES_OWNER {
public:
    virtual bool restore_properties(const MVR_TX_SIGNAL_SET_PROPERTIES* properties) = 0;

protected:
    ~MVR_TX_SIGNAL_SET_PROPERTIES_OWNER() = default;
};

class MVR_TX_TRIGGER_PROPERTIES_OWNER {
public:
    virtual bool restore_properties(const MVR_TX_TRIGGER_PROPERTIES* properties) = 0;
    virtual bool restore_properties(int level, const MVR_TX_TRIGGER_LEVEL_CONFIGURATION* properties) = 0;

protected:
    ~MVR_TX_TRIGGER_PROPERTIES_OWNER() = default;
};
