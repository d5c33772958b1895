#pragma once

#include <string>
#include <zyl_cfg_ini.h>

// External simulation and timing tools that the suite can work with.

enum UVA_EDA_CATEGORY_TYPE : int { UVA_EDA_SIMULATION = 2, UVA_EDA_TIMING_ANALYSIS = 3 };
enum UVA_EDA_TOOL_ENUM : int { UVA_EDA_TOOL_NONE = 0, UVA_EDA_TOOL_DEFAULT_SIMULATOR = 5 };
enum UVA_EDA_NETLIST_TYPE : int {
    UVA_EDA_NETLIST_VHDL = 2,
    UVA_EDA_NETLIST_VERILOG = 3,
    UVA_EDA_NETLIST_SYSTEMVERILOG = 4,
};

// Stands for no tool.
inline constexpr char UVA_NO_TOOL[] = "<None>";

class UVA_UTIL {
public:
    // The tool's short name, or the full name that settings hold ("Toolvane-Vandrel (VHDL)"); "<None>" for a
    // tool that the category does not have.
    static std::string tool_enum_to_string(UVA_EDA_TOOL_ENUM tool, UVA_EDA_CATEGORY_TYPE category,
                                           bool short_name);
    // Installation path of the default simulator; empty when it is not installed.
    static std::string get_default_tool_path();
};

struct UVA_TOOLVANE_RECORD {
    const char* name;
    CFG_USER_INI_ENUMS path_variable; // user option that holds the path of the tool's executables
};

// One record per known tool.
const UVA_TOOLVANE_RECORD* get_eda_tool_toolvane_info_records();
int get_number_of_eda_tool_toolvane_info_records();

// What a project's settings say about one tool.
struct UVA_UI_TOOL_INFO_SETTINGS {
    std::string netlist_name;
    std::string path_name;
    std::string output_directory;
    bool run = false;
    bool no_corner_list = false;
};
