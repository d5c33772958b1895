/*
 * Holds the fixed table of the variables that assignments can set, and looks records up by their
 * type number. A record joins what the other code needs to know of a variable: its texts, the kind
 * and default of its value, its place in a sorted settings file, the kind of section and the
 * flags. The table is a constant array in ascending order of type, which the compiler checks and
 * the binary search depends on. Callers get a view of the array or a pointer into it; both stay
 * valid for the whole run and nobody has to free them.
 */
#include "zeb_table.h"
#include <algorithm>

namespace {

using R = ZEB_VARIABLE_RECORD;

// File categories.
constexpr int PROJECT = 0;
// Categories are compared as numbers when a settings file is sorted, the smaller first: pins (1)
// come before simulation (7). Gaps do no harm, but -1 and INT_MAX are used by the sorting itself
// for the top and the end of the file.
constexpr int LOCATION_PIN = 1;
constexpr int SIMULATION = 7;
constexpr int ANALYZER = 11;
constexpr int ASSIGNMENT_GROUP = 13;
constexpr int POWER_ESTIMATION = 15;

// SEVERAL makes the value part of an assignment's key, so a revision can list many files under one
// type, and storing the same name twice still gives one entry.
constexpr unsigned SOURCE_FILE = R::GLOBAL | R::SEVERAL | R::IS_SOURCE_FILE | R::IS_PATH;
// Without SEVERAL a new name replaces the old one, so there is one such file at a time.
constexpr unsigned FILE_NAME = R::GLOBAL | R::IS_PATH;
// A section stands for one group and may hold many nodes, hence both SEVERAL and the section.
constexpr unsigned GROUP_ENTRY = R::GLOBAL | R::SEVERAL | R::NEEDS_SECTION;
// One value for each type and section: storing a second start time in a section replaces the
// first, while other sections keep theirs.
constexpr unsigned POWER_ENTRY = R::GLOBAL | R::NEEDS_SECTION | R::CASE_SENSITIVE;

// The fields are type number, name, title, description, value kind, default, file category,
// section kind and flags. An empty default means that get_defaults() makes no assignment for the
// variable. A new record goes where its number belongs, not at the end: one numbered 300 would
// stand between LIBRARY_PATH (282) and FAMILY (305).
constexpr R RECORDS[] = {
    {56, "ANALYZER_SOURCE_FILE", "Analyzer file", "Names an analyzer session file among the project's files.",
     ZEB_VALUE_FILE, "", ANALYZER, ZEB_SECTION_NONE, SOURCE_FILE},
    {88, "SOURCE_FILE", "Source file", "Names a source file of the design.", ZEB_VALUE_FILE, "", PROJECT,
     ZEB_SECTION_NONE, SOURCE_FILE},
    {105, "DATABASE_EXPORT_DIRECTORY", "Database export directory",
     "Directory that the compiled database is exported to.", ZEB_VALUE_STRING, "export_db", PROJECT,
     ZEB_SECTION_NONE, R::GLOBAL | R::CASE_SENSITIVE},
    {112, "COMPANION_REVISION", "Companion revision", "Revision that is compiled for a second device.",
     ZEB_VALUE_STRING, "", PROJECT, ZEB_SECTION_NONE, R::GLOBAL | R::CASE_SENSITIVE},
    {156, "LOCATION", "Location", "Places a node of the design.", ZEB_VALUE_LOCATION, "", LOCATION_PIN,
     ZEB_SECTION_CHIP, R::INSTANCE},
    {281, "LIBRARY_PATHS", "Library directories", "List of library directories, separated by semicolons.",
     ZEB_VALUE_STRING, "", PROJECT, ZEB_SECTION_NONE, R::GLOBAL | R::CASE_SENSITIVE},
    {282, "LIBRARY_PATH", "Library directory", "One library directory.", ZEB_VALUE_STRING, "", PROJECT,
     ZEB_SECTION_NONE, R::GLOBAL | R::SEVERAL | R::CASE_SENSITIVE | R::IS_PATH},
    {305, "FAMILY", "Device family", "Device family that the design is compiled for.", ZEB_VALUE_STRING,
     "ZK40", PROJECT, ZEB_SECTION_NONE, R::GLOBAL},
    {310, "PROJECT_DESCRIPTION", "Project description", "Free text about the project.", ZEB_VALUE_STRING, "",
     PROJECT, ZEB_SECTION_NONE, R::GLOBAL | R::CASE_SENSITIVE},
    {311, "TOP_ENTITY", "Top-level entity", "Entity at the top of the design.", ZEB_VALUE_STRING, "", PROJECT,
     ZEB_SECTION_NONE, R::GLOBAL | R::CASE_SENSITIVE},
    {553, "DEVICE", "Device", "Part that the design is compiled for.", ZEB_VALUE_STRING, "AUTO", PROJECT,
     ZEB_SECTION_NONE, R::GLOBAL},
    {664, "REVISION_DESCRIPTION", "Revision description", "Free text about the revision.", ZEB_VALUE_STRING,
     "", PROJECT, ZEB_SECTION_NONE, R::GLOBAL | R::CASE_SENSITIVE},
    {955, "SIMULATION_TOOL", "Simulation tool", "External simulator of the project.", ZEB_VALUE_STRING,
     "<None>", SIMULATION, ZEB_SECTION_NONE, R::GLOBAL},
    {969, "SIMULATION_AS_FLOW", "Wait for the simulation tool", "Runs the simulator as a flow of the suite.",
     ZEB_VALUE_BOOL, "Off", SIMULATION, ZEB_SECTION_EDA_TOOL, R::GLOBAL},
    {981, "SIMULATION_LANGUAGE", "Simulation language", "Language of the netlist for the simulator.",
     ZEB_VALUE_STRING, "VHDL", SIMULATION, ZEB_SECTION_EDA_TOOL, R::GLOBAL},
    {1247, "ANALYZER_FILE", "Enabled analyzer file", "Analyzer session that is compiled into the design.",
     ZEB_VALUE_FILE, "", ANALYZER, ZEB_SECTION_NONE, FILE_NAME},
    {1248, "TRIGGER_CONTROLLER_FILE", "Enabled trigger-controller file",
     "Trigger-controller description that is compiled into the design.", ZEB_VALUE_FILE, "", ANALYZER,
     ZEB_SECTION_NONE, FILE_NAME},
    {1249, "ENABLE_ANALYZER", "Enable the analyzer", "Compiles the analyzer into the design.", ZEB_VALUE_BOOL,
     "Off", ANALYZER, ZEB_SECTION_NONE, R::GLOBAL},
    {1250, "ENABLE_TRIGGER_CONTROLLER", "Enable the trigger controller",
     "Compiles the trigger controller into the design.", ZEB_VALUE_BOOL, "Off", ANALYZER, ZEB_SECTION_NONE,
     R::GLOBAL},
    {1279, "NETLIST_FILE", "Netlist file", "Netlist that the design is read from.", ZEB_VALUE_FILE, "",
     PROJECT, ZEB_SECTION_NONE, FILE_NAME},
    {1316, "GROUP_MEMBER", "Member of an assignment group", "Node that belongs to the group of its section.",
     ZEB_VALUE_STRING, "", ASSIGNMENT_GROUP, ZEB_SECTION_ASSIGNMENT_GROUP, GROUP_ENTRY},
    {1317, "GROUP_EXCEPTION", "Exception of an assignment group",
     "Node that is left out of the group of its section.", ZEB_VALUE_STRING, "", ASSIGNMENT_GROUP,
     ZEB_SECTION_ASSIGNMENT_GROUP, GROUP_ENTRY},
    {1325, "POWER_USE_INPUT_FILES", "Use signal-activity files",
     "Estimates power from signal-activity files.", ZEB_VALUE_BOOL, "Off", POWER_ESTIMATION, ZEB_SECTION_NONE,
     R::GLOBAL},
    {1326, "POWER_INPUT_FILE_TYPE", "Kind of the signal-activity file",
     "Kind of the section's signal-activity file.", ZEB_VALUE_ENUM, "", POWER_ESTIMATION,
     ZEB_SECTION_POWER_INPUT, POWER_ENTRY},
    // A text, as it is looked up by exactly what was written.
    {1327, "POWER_INPUT_FILE_NAME", "Signal-activity file", "Name of the section's signal-activity file.",
     ZEB_VALUE_STRING, "", POWER_ESTIMATION, ZEB_SECTION_POWER_INPUT, POWER_ENTRY},
    {1328, "POWER_INPUT_START_TIME", "Start time", "Where reading the signal-activity file begins.",
     ZEB_VALUE_TIME, "", POWER_ESTIMATION, ZEB_SECTION_POWER_INPUT, POWER_ENTRY},
    {1329, "POWER_INPUT_END_TIME", "End time", "Where reading the signal-activity file ends.", ZEB_VALUE_TIME,
     "", POWER_ESTIMATION, ZEB_SECTION_POWER_INPUT, POWER_ENTRY},
    {1330, "POWER_INPUT_SECTION", "Signal-activity section",
     "Applies the section's signal-activity file to a node.", ZEB_VALUE_STRING, "", POWER_ESTIMATION,
     ZEB_SECTION_NONE, R::INSTANCE | R::SEVERAL | R::CASE_SENSITIVE},
};

// A record in the wrong place stops the build here instead of making lookups miss it. The numbers
// must differ as well, since a lookup answers only the first of two equal ones.
static_assert(std::ranges::is_sorted(RECORDS, {}, &R::type), "records are found by their place");

} // namespace

// Records come in ascending order of type, which is also the order of the default assignments made
// from them.
std::span<const ZEB_VARIABLE_RECORD> zeb_get_variable_records() {
    return RECORDS;
}

const ZEB_VARIABLE_RECORD* zeb_find_variable_record(ZEB_VARIABLE_TYPE_ENUM type) {
    // Finds the first record whose type is not below the one asked for, which need not be the
    // same: 300 leads to FAMILY (305), and 0, the type of parameters, to the first record (56).
    const auto record = std::ranges::lower_bound(RECORDS, type, {}, &R::type);
    // The end is tested first because a type above the last one, 1330, leads behind the array,
    // where nothing may be read. Unknown types give null, so callers have to test for it.
    return record != std::end(RECORDS) && record->type == type ? record : nullptr;
}
