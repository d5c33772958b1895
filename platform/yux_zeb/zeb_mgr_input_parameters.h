/*
 * Carries the type, texts, arguments and ignored mark of an assignment from a caller to the
 * manager's find, set and remove operations. Setters copy into plain fields and check nothing;
 * whether the parts fit together is decided when the manager stores the request.
 */
#pragma once

#include <map>
#include <string>
#include <zeb_variables.h>

// One request to the settings database: which assignment, and its new value. Copies its texts; a null text
// counts as empty.
class ZEB_MGR_INPUT_PARAMETERS {
public:
    // Lets one object serve several requests: type 0, empty texts, no arguments and not ignored,
    // so nothing of the previous request narrows the next.
    void reset() { *this = {}; }

    void set_variable_type(ZEB_VARIABLE_TYPE_ENUM type) { m_type = type; }
    ZEB_VARIABLE_TYPE_ENUM get_variable_type() const { return m_type; }
    void set_variable_string(const char* text) { assign(m_variable_string, text); }
    const char* get_variable_string() const { return m_variable_string.c_str(); }
    void set_entity_name(const char* text) { assign(m_entity, text); }
    const char* get_entity_name() const { return m_entity.c_str(); }
    void set_section_identifier(const char* text) { assign(m_section, text); }
    const char* get_section_identifier() const { return m_section.c_str(); }
    void set_to(const char* text) { assign(m_to, text); }
    const char* get_to() const { return m_to.c_str(); }
    void set_from(const char* text) { assign(m_from, text); }
    const char* get_from() const { return m_from.c_str(); }
    void set_value_string(const char* text) { assign(m_value, text); }
    const char* get_value_string() const { return m_value.c_str(); }
    // String, bool and enum setters share m_value, so the last call wins. A bool is kept as the
    // text On or Off.
    void set_value_bool(bool value) { m_value = value ? "On" : "Off"; }
    void set_value_enum(int value) { m_value = zeb_enum_type_to_user_string(value); }
    void set_comments(const char* text) { assign(m_comments, text); }
    const char* get_comments() const { return m_comments.c_str(); }
    void set_is_ignored(bool ignored) { m_ignored = ignored; }
    bool get_is_ignored() const { return m_ignored; }
    // A later value replaces an earlier one. False for an unknown argument.
    bool add_argument(ZEB_ARGUMENT_TYPE_ENUM argument, const char* value);
    const std::map<ZEB_ARGUMENT_TYPE_ENUM, std::string>& get_arguments() const { return m_arguments; }

private:
    // The test is needed because a std::string must not be assigned from a null pointer.
    static void assign(std::string& field, const char* text) { field = text ? text : ""; }

    // 0 stands for no particular type; in a collection request it lets every type through.
    ZEB_VARIABLE_TYPE_ENUM m_type = 0;
    std::string m_variable_string, m_entity, m_section, m_to, m_from, m_value, m_comments;
    std::map<ZEB_ARGUMENT_TYPE_ENUM, std::string> m_arguments;
    bool m_ignored = false;
};
