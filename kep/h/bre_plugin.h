#pragma once

// A plug-in of the analyzer's editor knows an IP core: it offers groups of the core's signals as buses and
// names their values. It is a library "libkep_bre_*" beside the programs of the suite that exports all
// functions below.
//
// Texts end with a zero and have the system's local encoding. What the plug-in hands out stays its own, what
// it is given is valid during the call. A result of 0 is success. A buffer holds 1024 bytes with the final
// zero.

struct PLUGIN_NODE {
    const char *name, *alias;
};

struct PLUGIN_USER_OPTION {
    const char *name, *description;
    const char* type; // "string", "number" or "file"
};

struct PLUGIN_INTERNAL_OPTION {
    const char *name, *value;
};

// A bus and how its values are shown. The names of the bus and its nodes begin below the core's instance.
struct PLUGIN_MNEMONIC_TABLE {
    const char *table_name, *bus_name, *bus_alias;
    const PLUGIN_NODE* nodes; // in the order of the bus
    int node_count;
    const PLUGIN_USER_OPTION* options;
    int option_count;
    const PLUGIN_INTERNAL_OPTION* internal_options; // stored with the bus for the plug-in's own use
    int internal_option_count;
};

static_assert(sizeof(void*) != 8 ||
              (sizeof(PLUGIN_NODE) == 16 && sizeof(PLUGIN_USER_OPTION) == 24 &&
               sizeof(PLUGIN_INTERNAL_OPTION) == 16 && sizeof(PLUGIN_MNEMONIC_TABLE) == 72));

inline constexpr int PLUGIN_VERSION = 3;
inline constexpr int PLUGIN_BUFFER_SIZE = 1024;

extern "C" {

// The version of this interface that the plug-in was made for.
int plugin_get_version(int* version);
// Writes the plug-in's name, as menus show it, and gives the design entities that it knows. After a failure
// the buffer says why.
int plugin_open(char* name, int size, const char* const** entities, int* count);
// For later use; not called.
int plugin_close();

// The tables for a core with these signals: buses of the trigger, and buses of the captured data.
int plugin_get_mnemonic_tables(const PLUGIN_MNEMONIC_TABLE** setup, int* setup_count,
                               const PLUGIN_MNEMONIC_TABLE** data, int* data_count, const char* const* nodes,
                               int node_count);

// Opens the table of one bus. The other functions get its handle, or null for a bus whose table did not open.
int plugin_open_mnemonic_table(void** handle, const char* table, const PLUGIN_INTERNAL_OPTION* options,
                               int count);
// For later use; not called.
int plugin_close_mnemonic_table(void* handle);
// Values in the order of the table's options. What is written to an option's message is shown to the user.
int plugin_set_user_options(void* handle, const char* const* values, int count, char* const* messages,
                            int size);
// Comes before each acquisition.
int plugin_refresh_display_mnemonics(void* handle);
// The symbol of a value, which is given as binary digits. A failure is not reported.
int plugin_get_display_mnemonic(void* handle, char* symbol, int size, const char* value);
// The binary digits that a trigger compares with for a symbol.
int plugin_get_trigger_data(void* handle, char* pattern, int size, const char* symbol);

// Why the last call failed, for the user; null when there is nothing to say.
const char* plugin_get_error_msg();
}
