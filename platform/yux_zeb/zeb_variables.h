#pragma once

#include <string>
#include <vector>

// What the settings database knows of every variable (assignment type) and of the arguments of assignments.
// Wherever a family is asked for, it is a number of the device table.

using ZEB_VARIABLE_TYPE_ENUM = int; // 0 is none
using ZEB_ARGUMENT_TYPE_ENUM = int;

inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_ANALYZER_USE_FILE = 56;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_SOURCE_FILE = 88;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_DATABASE_EXPORT_DIRECTORY = 105;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_COMPANION_REVISION = 112;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_LOCATION = 156;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_LIBRARY_PATHS = 281;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_LIBRARY_PATH = 282;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_FAMILY = 305;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_PROJECT_DESCRIPTION = 310;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_TOP_ENTITY = 311;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_DEVICE = 553;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_REVISION_DESCRIPTION = 664;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_SIMULATION_TOOL = 955;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_SIMULATION_AS_FLOW = 969;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_SIMULATION_LANGUAGE = 981;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_ANALYZER_FILE = 1247;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_TRIGGER_CONTROLLER_FILE = 1248;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_ENABLE_ANALYZER = 1249;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_ENABLE_TRIGGER_CONTROLLER = 1250;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_NETLIST_FILE = 1279;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_GROUP_MEMBER = 1316;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_GROUP_EXCEPTION = 1317;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_POWER_USE_INPUT_FILES = 1325;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_POWER_INPUT_FILE_TYPE = 1326;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_POWER_INPUT_FILE_NAME = 1327;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_POWER_INPUT_START_TIME = 1328;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_POWER_INPUT_END_TIME = 1329;
inline constexpr ZEB_VARIABLE_TYPE_ENUM ZEB_VARIABLE_POWER_INPUT_SECTION = 1330;

inline constexpr int ZEB_VALUE_BOOL = 1;
inline constexpr int ZEB_VALUE_STRING = 2;
inline constexpr int ZEB_VALUE_FILE = 3;
inline constexpr int ZEB_VALUE_INTEGER = 4;
inline constexpr int ZEB_VALUE_DOUBLE = 5;
inline constexpr int ZEB_VALUE_ENUM = 6;
inline constexpr int ZEB_VALUE_TIME = 7;
inline constexpr int ZEB_VALUE_FREQUENCY = 8;
inline constexpr int ZEB_VALUE_LOCATION = 9;
inline constexpr int ZEB_VALUE_NODE = 10;

inline constexpr int ZEB_TRAIT_CASE_SENSITIVE = 1;
inline constexpr int ZEB_TRAIT_NOT_LISTED = 2;
inline constexpr int ZEB_TRAIT_FILE = 3;
inline constexpr int ZEB_TRAIT_PATH = 4;

inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_TYPE_NONE = 0;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_HDL_VERSION = 1;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_KIP = 2;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_SIP = 3;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_RISE = 4;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_FALL = 5;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_HEIGHT = 6;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_WIDTH = 7;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_TAG = 8;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_LIBRARY = 9;
inline constexpr ZEB_ARGUMENT_TYPE_ENUM ZEB_ARGUMENT_FAMILY = 10;

// Kinds of sections that assignments stand in.
inline constexpr int ZEB_SECTION_NONE = 0;
inline constexpr int ZEB_SECTION_EDA_TOOL = 1;
inline constexpr int ZEB_SECTION_CHIP = 2;
inline constexpr int ZEB_SECTION_ASSIGNMENT_GROUP = 11;
inline constexpr int ZEB_SECTION_POWER_INPUT = 14;

// What an assignment may be attached to.
inline constexpr int ZEB_TARGET_GLOBAL = 7;
inline constexpr int ZEB_TARGET_INSTANCE = 8;

// Names of variables as settings files and scripts write them; upper and lower case are the same. 0 for an
// unknown name, "" for an unknown type.
ZEB_VARIABLE_TYPE_ENUM zeb_user_name_to_variable_type_enum(const char* name);
const char* zeb_get_variable_user_name(ZEB_VARIABLE_TYPE_ENUM type);
const char* zeb_variable_type_to_string(ZEB_VARIABLE_TYPE_ENUM type);
const char* zeb_get_variable_ui_name_string(ZEB_VARIABLE_TYPE_ENUM type);
const char* zeb_get_variable_desc(ZEB_VARIABLE_TYPE_ENUM type);
// Whether an earlier version had an assignment of this name.
bool zeb_is_obsolete_assignment_name(const char* name);

// 0 for an unknown type.
int zeb_get_value_type(ZEB_VARIABLE_TYPE_ENUM type);
// Never null; for the device the family's first one.
const char* zeb_get_variable_default_value(ZEB_VARIABLE_TYPE_ENUM type, const char* reserved, bool flag,
                                           int family);
std::vector<int> zeb_get_variable_enum_value_types(ZEB_VARIABLE_TYPE_ENUM type, bool flag, int family);
const char* zeb_enum_type_to_user_string(int value);
// 1 for "off", 2 for "on", the number of an enumeration value, else 0.
int zeb_string_to_enum_type(const char* text);
// Brings a time or frequency into the form "10 ns".
void zeb_string_to_user_friendly(std::string* text, ZEB_VARIABLE_TYPE_ENUM type, bool flag);

bool zeb_test_variable_trait_of(ZEB_VARIABLE_TYPE_ENUM type, int trait);
// 0 for an unknown name.
int zeb_string_to_variable_trait(const char* name);
int zeb_get_file_category(ZEB_VARIABLE_TYPE_ENUM type);
int zeb_get_gui_location_for_variable(ZEB_VARIABLE_TYPE_ENUM type);
bool zeb_variable_includes_ase_category(ZEB_VARIABLE_TYPE_ENUM type, int category);
// The compilation step that reads the assignment.
const char* zeb_get_variable_cmp_smart_action_string(ZEB_VARIABLE_TYPE_ENUM type);

std::vector<int> zeb_get_variable_section_types(ZEB_VARIABLE_TYPE_ENUM type);
bool zeb_variable_takes_target(int section, ZEB_VARIABLE_TYPE_ENUM type);
bool zeb_variable_takes_src_dest(int section, ZEB_VARIABLE_TYPE_ENUM type);
// Whether the type is a global (category 7) or an instance assignment (8) that needs an entity, or none.
bool zeb_test_file_category_target_type(ZEB_VARIABLE_TYPE_ENUM type, int category, bool entity_needed,
                                        bool flag);
void zeb_get_list_of_variables_for_family(std::vector<int>* types, int family, bool global, bool instance);

const char* zeb_get_argument_ksf_name(ZEB_ARGUMENT_TYPE_ENUM argument);
bool zeb_does_argument_require_value(ZEB_ARGUMENT_TYPE_ENUM argument);
bool zeb_is_argument_valid_for_variable(ZEB_VARIABLE_TYPE_ENUM type, ZEB_ARGUMENT_TYPE_ENUM argument);
bool zeb_is_argument_legal(ZEB_ARGUMENT_TYPE_ENUM argument, const char* value);
bool zeb_is_argument_legal(ZEB_ARGUMENT_TYPE_ENUM argument, const char* value, ZEB_VARIABLE_TYPE_ENUM type,
                           bool section, bool entity);

// The variable that adds a file of this type to a project; 0 when there is none.
ZEB_VARIABLE_TYPE_ENUM zeb_fio_file_type_to_var_type(int file_type, bool flag);
