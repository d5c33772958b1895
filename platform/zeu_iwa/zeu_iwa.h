#pragma once

#include <jas_uva.h>
#include <string>
#include <vector>

class MSG_REPORT;

// Which external tools the open project uses.
class IWA_TOOL_SETTINGS {
public:
    // Both may be empty: the settings are those of the open project.
    IWA_TOOL_SETTINGS(const std::string& project_directory, const std::string& project_name);

    // Full name of the project's tool, "<None>" when it has none.
    std::string get_eda_tool_name(UVA_EDA_CATEGORY_TYPE category, std::string reserved, bool* flag,
                                  MSG_REPORT* report);
    // Fills the record of a tool given by its full name; path_name is "<None>" and the result false without
    // one.
    bool read_eda_tool_settings(std::string tool, UVA_UI_TOOL_INFO_SETTINGS* out, std::string reserved,
                                UVA_EDA_CATEGORY_TYPE category);
    // The netlist formats that a tool, given by its short name, reads; false when there are none.
    bool get_output_formats(const std::string& tool, std::vector<std::string>* formats,
                            UVA_EDA_CATEGORY_TYPE category, int family);
    // "tool (format)".
    std::string get_full_eda_tool_name(const std::string& tool, const std::string& format);
    static std::string get_eda_netlist_type_string(UVA_EDA_NETLIST_TYPE type);
};
