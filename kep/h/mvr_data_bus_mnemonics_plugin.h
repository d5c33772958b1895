#pragma once

#include <string>

#include "mvr_data_global_enum.h"
#include "mvr_xml_fwd.h"

// The mnemonic plug-in settings of one group in a signal view, over its `mnemonics_plugin` element. Clear
// each option list before appending to it.
class MVR_DATA_BUS_MNEMONICS_PLUGIN {
public:
    explicit MVR_DATA_BUS_MNEMONICS_PLUGIN(xercesc::DOMElement* element);

    // Null when unset; valid until the next call of the same getter.
    const char* get_plugin_name();
    void set_plugin_name(const char* name);
    const char* get_table_name();
    void set_table_name(const char* name);

    int get_width() const;
    void set_width(int width);
    // The static table that a log holds for the group; -1 for none.
    int get_static_plugin_mnemonics_table_id() const;
    void set_static_plugin_mnemonics_table_id(int id);
    std::string get_trigger_condition_symbol() const;
    void set_trigger_condition_symbol(const char* symbol);

    void clear_user_options();
    void append_user_option(const char* name, const char* value, MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type,
                            const char* description);
    void clear_internal_options();
    void append_internal_option(const char* name, const char* value);

    // Walk the options of a list; false, with the outputs untouched, at its end.
    bool get_first_user_option(std::string* name, std::string* value,
                               MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type, std::string* description);
    bool get_next_user_option(std::string* name, std::string* value,
                              MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type, std::string* description);
    bool get_first_internal_option(std::string* name, std::string* value);
    bool get_next_internal_option(std::string* name, std::string* value);

private:
    // Make the option the one read last, and read it unless it is null.
    bool read_option(xercesc::DOMElement* option, std::string* name, std::string* value);
    bool read_user_option(xercesc::DOMElement* option, std::string* name, std::string* value,
                          MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type, std::string* description);

    std::string m_plugin_name;
    std::string m_table_name;
    xercesc::DOMElement* m_dom_node;
    xercesc::DOMElement* m_dom_user_option;
    xercesc::DOMElement* m_dom_internal_option;
    xercesc::DOMElement* m_dom_option = nullptr; // the option read last
};
