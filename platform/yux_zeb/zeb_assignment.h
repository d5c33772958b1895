#pragma once

#include <map>
#include <string>
#include <zeb_variables.h>

class ZEB_REVISION_SETTINGS;

// One stored setting. It stays in memory until the process ends, as scripts may still look at it after it was
// removed or the project was closed. Texts are never null unless said so.
class ZEB_ASSIGNMENT {
public:
    // What an assignment is attached to.
    enum KIND { GLOBAL, INSTANCE, PARAMETER };

    KIND get_kind() const { return m_kind; }
    ZEB_VARIABLE_TYPE_ENUM get_type() const { return m_type; }
    // The name of a parameter; empty for other assignments.
    const char* get_variable_string() const { return m_variable_string.c_str(); }
    const char* get_source() const { return m_source.c_str(); }
    const char* get_target() const { return m_target.c_str(); }
    const char* get_entity_name() const { return m_entity.c_str(); }
    const char* get_section_identifier() const { return m_section.c_str(); }
    const char* get_comments() const { return m_comments.c_str(); }
    // A file name as full path; other values as written.
    const char* get_value(bool flag) const;
    const char* get_unmodified_value(bool /*flag*/) const { return m_value.c_str(); }
    // By ascending argument type; null when there are none.
    const std::map<ZEB_ARGUMENT_TYPE_ENUM, std::string>* get_arguments() const;
    // Null when absent.
    const char* get_argument_value(ZEB_ARGUMENT_TYPE_ENUM argument) const;
    bool is_default_value() const { return m_is_default; }
    bool has_changed() const { return m_changed; }
    bool is_removed() const { return m_removed; }
    bool is_ignored() const { return m_ignored; }
    void set_ignore_status(bool ignored);

    // The Tcl command that sets this assignment.
    void get_variable_tcl_set_command(std::string* text, void* reserved) const;
    // False when it was removed already.
    bool remove_assignment();
    bool remove() { return remove_assignment(); }

private:
    friend class ZEB_REVISION_SETTINGS;

    KIND m_kind = GLOBAL;
    ZEB_VARIABLE_TYPE_ENUM m_type = 0;
    std::string m_variable_string, m_source, m_target, m_entity, m_section, m_comments, m_value;
    mutable std::string m_full_value;
    std::map<ZEB_ARGUMENT_TYPE_ENUM, std::string> m_arguments;
    bool m_is_default = false;
    bool m_changed = false;
    bool m_removed = false;
    bool m_ignored = false;
    std::string m_text; // its line as the file has it, which holds until the assignment changes
    ZEB_REVISION_SETTINGS* m_settings = nullptr; // null for a default value
};
