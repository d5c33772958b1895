#pragma once

// Switches read by name from an ini file, and numbered user options kept in a second one. Any thread.

#include <string>

// --- ini switches ---
//
// The file is the one that the environment variable KETTRIC_INI names, else "kettric.ini" in the current
// directory, else the same in the user's configuration directory. Names ignore case.

// On for "on", "yes", "true" or a number other than 0; the default when unset or empty.
bool cfg_is_on(const char* name, bool default_value = false);

enum CFG_INI_VAR_ENUM {
    CFG_INI_VAR_SHOW_COMPILATION_REPORT = 7, // default on
    CFG_INI_VAR_SHOW_CLASSIC_VIEWERS = 9,
};
bool cfg_is_on(CFG_INI_VAR_ENUM variable);

// Empty when unset.
std::string cfg_get_value(const char* name);
// The default when unset or not a number.
int cfg_get_int_value(const char* name, int default_value = 0);

// In memory only.
void cfg_set_value(const char* name, const char* value);
// Takes "name = value" as if read from the file; false for another form.
bool cfg_process_ini_string(const char* line);

// Reads the file again. Values that were set in memory and are not in the file stay.
void cfg_read_ini_file();
// The file in use; empty when there is none.
std::string cfg_get_ini_file_path_name();

// --- user options ---
//
// Kept in "kettric_user.ini" in the user's configuration directory.

inline constexpr int CFG_USER_INI_COUNT = 96;

enum CFG_USER_INI_ENUMS {
    CFG_USER_INI_BEEP_WHEN_FLOW_ENDS = 17,
    CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS = 18,
    CFG_USER_INI_COMPILATION_NOTIFICATIONS = 26,
    CFG_USER_INI_SIMULATION_LANGUAGE = 69,
    CFG_USER_INI_TOOLVANE_PATH = 70, // the simulator's executables
    CFG_USER_INI_USE_EXTERNAL_EDITOR = 88,
    CFG_USER_INI_EXTERNAL_EDITOR_PATH = 89,
    CFG_USER_INI_EXTERNAL_EDITOR_OPTIONS = 90,
    CFG_USER_INI_EXTERNAL_EDITOR_COMMAND = 92,
};

// Name of option n, 0 to 95, in upper case; empty for another number.
const char* cfg_get_user_ini_ini_string(int n);
// Empty when unset.
std::string cfg_get_user_ini_value(int n);
bool cfg_user_ini_is_on(int n, bool default_value);
// Whether it is set and not empty.
bool cfg_does_ini_variable_have_value(int n, bool = true);

// False for a value that the option does not take. The empty text clears it.
bool cfg_set_user_ini_value(int n, const char* value);
// Writes the options that were set here; others take what another program has written meanwhile. False when
// the file cannot be written; the old one then stays whole.
bool cfg_write_user_ini_file();
std::string cfg_get_user_ini_file_path_name();
