#pragma once

#include <memory>
#include <string>
#include <vector>

class LOX_ACTION_PT_INSTANCE;
class LOX_DESIGN_READER;
class LOX_INSTANCE_NAME;
class LOX_SOURCE_COMPONENT;
class MSG_LOCATION_SCHEMA;

inline constexpr unsigned LOX_NAME_FROM_SETTINGS = 0x1;
inline constexpr unsigned LOX_NAME_INPUT = 0x4;
inline constexpr unsigned LOX_NAME_OUTPUT = 0x8;
inline constexpr unsigned LOX_NAME_BIDIR = 0x10;
inline constexpr unsigned LOX_NAME_MEMORY = 0x20;
inline constexpr unsigned LOX_NAME_REGISTER = 0x40;
inline constexpr unsigned LOX_NAME_COMBINATORIAL = 0x80;
inline constexpr unsigned LOX_NAME_USER_ENTERED = 0x100;
inline constexpr unsigned LOX_NAME_BUS = 0x200;
inline constexpr unsigned LOX_NAME_STATE_MACHINE = 0x400;
inline constexpr unsigned LOX_NAME_POST_FITTING = 0x2000;
inline constexpr unsigned LOX_NAME_COMPILER_GENERATED = 0x4000;
inline constexpr unsigned LOX_NAME_CAN_BE_TAPPED = 0x80000000;

class LOX_INSTANCE_NAME_FLAG {
public:
    explicit LOX_INSTANCE_NAME_FLAG(unsigned value = 0)
        : m_value(value) {}

    bool test_flag(unsigned flag) const { return (m_value & flag) != 0; }
    unsigned value() const { return m_value; }

private:
    unsigned m_value;
};

enum LOX_HPATH_FORMAT_TYPE : int {
    LOX_HPATH_WITH_ENTITIES = 0, // "cpu:u1|r"
    LOX_HPATH_INSTANCES = 1,     // "u1|r"
};

using LOX_NAME_ITERATOR = std::vector<LOX_INSTANCE_NAME*>::const_iterator;

// A setting that the design itself gives to an instance.
class LOX_ASSIGNMENT {
public:
    LOX_ASSIGNMENT(const std::string& name, const std::string& value, int type)
        : m_name(name)
        , m_value(value)
        , m_type(type) {}

    bool is_parameter(void* /*reserved*/) const { return true; }
    bool get_parameter_str(std::string* text, void* reserved) const;
    bool get_value_str(std::string* text, void* reserved) const;
    // A variable type of the settings database.
    int get_type(void* /*reserved*/) const { return m_type; }

private:
    std::string m_name, m_value;
    int m_type;
};

class LOX_OPTION_TARGET {
public:
    using ITERATOR = std::vector<LOX_ASSIGNMENT>::const_iterator;
    ITERATOR begin_option() const { return m_options.begin(); }
    ITERATOR end_option() const { return m_options.end(); }

private:
    friend class LOX_DESIGN_READER;
    std::vector<LOX_ASSIGNMENT> m_options;
};

// An instance, register, pin, bus or state machine of the design. Owned by the design.
class LOX_INSTANCE_NAME {
public:
    LOX_INSTANCE_NAME();
    ~LOX_INSTANCE_NAME();
    LOX_INSTANCE_NAME(const LOX_INSTANCE_NAME&) = delete;
    LOX_INSTANCE_NAME& operator=(const LOX_INSTANCE_NAME&) = delete;

    const LOX_INSTANCE_NAME_FLAG& get_flags() const { return m_flags; }
    bool check_flag(unsigned flag) const { return m_flags.test_flag(flag); }
    // 5 would be a parameter; this design has names only.
    int get_kind() const { return 0; }

    // The path below the root, levels joined by "|"; the first form with entity names.
    const std::string& get_short_hpath(bool flag = false) const;
    void get_short_hpath(std::string* text, LOX_HPATH_FORMAT_TYPE format) const;
    // The path with the root and a leading "|".
    const std::string& get_hierarchy_path() const { return m_hierarchy_path; }
    // The last level, without entity name.
    const std::string& get_unit_name() const { return m_unit_name; }
    const std::string& get_unit_name_str() const { return m_unit_name; }
    const std::string& get_base_name() const { return m_unit_name; }

    LOX_ACTION_PT_INSTANCE* get_design() const { return m_design; }
    LOX_INSTANCE_NAME* get_parent() const { return m_parent; }
    LOX_NAME_ITERATOR begin_child() const { return m_children.begin(); }
    LOX_NAME_ITERATOR end_child() const { return m_children.end(); }
    // Everything below this name, in the order of the design.
    LOX_NAME_ITERATOR begin_descendant() const;
    LOX_NAME_ITERATOR end_descendant() const;
    // By the path below this name or below the root. Null when there is none.
    LOX_INSTANCE_NAME* find_in_descendants(const char* path, bool flag) const;
    // Pattern with "*" and "?" for the path below this name or below the root.
    std::vector<LOX_INSTANCE_NAME*> find_descendants_matching_wildcard(const char* pattern) const;

    // Whether it is an instance of a design entity.
    bool is_macrofunction() const { return m_component != nullptr; }
    // Null for registers, pins and the like.
    LOX_SOURCE_COMPONENT* get_source_component() const { return m_component.get(); }
    // The component that this name stands in: its own, else its parent's. Never null.
    LOX_SOURCE_COMPONENT* get_schema() const;
    const LOX_OPTION_TARGET& get_option_target() const { return m_options; }

    // The bits of a bus, in the order of its bounds.
    const std::vector<LOX_INSTANCE_NAME*>& get_members() const { return m_members; }
    bool has_dimension() const { return !m_members.empty(); }
    int get_left_bound() const { return m_left; }
    int get_right_bound() const { return m_right; }
    // One signal that the analyzer can capture, and no bus.
    bool is_signal() const {
        return check_flag(LOX_NAME_CAN_BE_TAPPED) && !check_flag(LOX_NAME_BUS) && !has_dimension();
    }

    // Where it stands in its source file; null when unknown.
    MSG_LOCATION_SCHEMA* get_location() const { return m_location.get(); }
    bool has_synonyms() const { return !m_synonyms.empty(); }
    void get_synonyms(std::vector<LOX_INSTANCE_NAME*>* names) const;

private:
    friend class LOX_ACTION_PT_INSTANCE;
    friend class LOX_DESIGN_READER;
    friend class LOX_NAME_MGR;
    friend class LOX_SEARCH_ENGINE;

    // The path below a name above this one.
    std::string get_path_below(const LOX_INSTANCE_NAME& ancestor, LOX_HPATH_FORMAT_TYPE format) const;

    LOX_ACTION_PT_INSTANCE* m_design = nullptr;
    unsigned m_id = 0;
    std::size_t m_position = 0;    // among the design's names
    std::size_t m_descendants = 0; // how many follow
    int m_left = 0, m_right = 0;
    LOX_INSTANCE_NAME_FLAG m_flags;
    std::string m_unit_name, m_hierarchy_path, m_short_path, m_plain_path;
    LOX_INSTANCE_NAME* m_parent = nullptr;
    std::vector<LOX_INSTANCE_NAME*> m_children, m_members, m_synonyms;
    std::unique_ptr<LOX_SOURCE_COMPONENT> m_component;
    std::unique_ptr<MSG_LOCATION_SCHEMA> m_location;
    LOX_OPTION_TARGET m_options;
};
