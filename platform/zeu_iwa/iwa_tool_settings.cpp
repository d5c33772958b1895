/*
 * Tells which external simulation tool the open project uses and which formats it reads. Tool and
 * language are read from the settings database at each call, so the object keeps nothing and its
 * constructor arguments have no effect. The two make up a full name, which the other methods cut
 * back to the short one to find the tool's record. Categories other than simulation count as
 * having no tool.
 */
#include <yux_zeb.h>
#include <zeu_iwa.h>
#include <zyl_gen.h>

static constexpr char SIMULATION_SECTION[] = "eda_simulation";
static constexpr char OUTPUT_DIRECTORY[] = "simulation";
static constexpr UVA_EDA_NETLIST_TYPE FORMATS[] = {UVA_EDA_NETLIST_VHDL, UVA_EDA_NETLIST_VERILOG,
                                                   UVA_EDA_NETLIST_SYSTEMVERILOG};

// The open project's value, empty when absent.
static std::string read_setting(ZEB_VARIABLE_TYPE_ENUM type, const char* section) {
    ZEB_MANAGER& zeb = *ZEB_MANAGER::get_zeb_manager();
    // Stays held until the function returns, by which time the value has been copied into the
    // string.
    const ZEB_READ_LOCK lock(&zeb);
    if (!lock) return {};
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(type);
    request.set_section_identifier(section);
    const char* value = zeb.get_global_assignment(&request);
    return value ? value : "";
}

// The record of the tool that a full name begins with; null when there is none.
static const UVA_TOOLVANE_RECORD* find_tool(const std::string& full_name) {
    const UVA_TOOLVANE_RECORD* records = get_eda_tool_toolvane_info_records();
    // "X (VHDL)" is looked up as "X". Without " (" the search gives npos and substr keeps the
    // whole name, so short names work too.
    const std::string name = full_name.substr(0, full_name.rfind(" ("));
    for (int i = 0; i < get_number_of_eda_tool_toolvane_info_records(); ++i)
        if (gen_stricmp(records[i].name, name.c_str()) == 0) return &records[i];
    return nullptr;
}

IWA_TOOL_SETTINGS::IWA_TOOL_SETTINGS(const std::string&, const std::string&) {}

std::string IWA_TOOL_SETTINGS::get_eda_tool_name(UVA_EDA_CATEGORY_TYPE category, std::string, bool*,
                                                 MSG_REPORT*) {
    if (category != UVA_EDA_SIMULATION) return UVA_NO_TOOL;
    const std::string tool = read_setting(ZEB_VARIABLE_SIMULATION_TOOL, "");
    if (tool.empty() || tool == UVA_NO_TOOL) return UVA_NO_TOOL;
    const std::string language = read_setting(ZEB_VARIABLE_SIMULATION_LANGUAGE, SIMULATION_SECTION);
    // A name ending with a parenthesis already has its format. Without a language the short name
    // has to do.
    return tool.ends_with(')') || language.empty() ? tool : get_full_eda_tool_name(tool, language);
}

bool IWA_TOOL_SETTINGS::read_eda_tool_settings(std::string tool, UVA_UI_TOOL_INFO_SETTINGS* out, std::string,
                                               UVA_EDA_CATEGORY_TYPE category) {
    *out = {};
    const UVA_TOOLVANE_RECORD* record = category == UVA_EDA_SIMULATION ? find_tool(tool) : nullptr;
    // path_name gets the spelling of the record, while netlist_name keeps the full name as it was
    // given. Without a record the other fields stay as the reset left them.
    out->path_name = record ? record->name : UVA_NO_TOOL;
    if (!record) return false;
    out->netlist_name = tool;
    out->output_directory = OUTPUT_DIRECTORY;
    out->run = out->no_corner_list = true;
    return true;
}

bool IWA_TOOL_SETTINGS::get_output_formats(const std::string& tool, std::vector<std::string>* formats,
                                           UVA_EDA_CATEGORY_TYPE category, int) {
    // Clearing comes first because the result is judged by whether the list has entries.
    formats->clear();
    if (category == UVA_EDA_SIMULATION && find_tool(tool))
        for (const UVA_EDA_NETLIST_TYPE type : FORMATS)
            formats->push_back(get_eda_netlist_type_string(type));
    return !formats->empty();
}

std::string IWA_TOOL_SETTINGS::get_full_eda_tool_name(const std::string& tool, const std::string& format) {
    return tool + " (" + format + ")";
}

std::string IWA_TOOL_SETTINGS::get_eda_netlist_type_string(UVA_EDA_NETLIST_TYPE type) {
    switch (type) {
    case UVA_EDA_NETLIST_VERILOG:
        return "Verilog HDL";
    case UVA_EDA_NETLIST_SYSTEMVERILOG:
        return "SystemVerilog HDL";
    // UVA_EDA_NETLIST_VHDL comes here, together with any type not named above.
    default:
        return "VHDL";
    }
}
