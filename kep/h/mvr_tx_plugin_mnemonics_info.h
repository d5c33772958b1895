#pragma once

#include "mvr_data_global_enum.h"

#include <string>

// Settings of the analyzer plug-in that shows a group's values as text; the node list owns them. The order of
// the operations is fixed.
class MVR_TX_PLUGIN_MNEMONICS_INFO {
public:
    virtual ~MVR_TX_PLUGIN_MNEMONICS_INFO() = default;

    virtual void set_plugin_name(const char* name) = 0;
    virtual void set_table_name(const char* name) = 0;
    virtual void set_width(int width) = 0;
    virtual void clear_user_options() = 0;
    virtual void add_user_option(const char* name, const char* value,
                                 MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type, const char* description) = 0;
    virtual void clear_internal_options() = 0;
    virtual void add_internal_option(const char* name, const char* value) = 0;
    virtual void set_user_data(void* data) = 0; // the caller's own; neither saved nor undoable
    virtual void set_static_table_id(int id) = 0;
    // The symbol that the group is compared with in a trigger level; null or empty clears it.
    virtual void set_trigger_condition_symbol(int level, const char* symbol) = 0;

    virtual const char* get_plugin_name() = 0;
    virtual const char* get_table_name() = 0;
    virtual int get_width() = 0;
    virtual int get_user_option_count() = 0;
    // Empties the texts and returns false for an index past the end.
    virtual bool get_user_option(int index, std::string* name, std::string* value,
                                 MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type, std::string* description) = 0;
    virtual int get_internal_option_count() = 0;
    virtual bool get_internal_option(int index, std::string* name, std::string* value) = 0;
    virtual void* get_user_data() = 0;
    virtual int get_static_table_id() = 0;                           // -1: none
    virtual const char* get_trigger_condition_symbol(int level) = 0; // null when the level has none
};
