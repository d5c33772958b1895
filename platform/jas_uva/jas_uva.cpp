/*
 * Answers questions about simulation tools from a fixed table with a single entry. Only the
 * default simulator in the simulation category has a name; other pairs give UVA_NO_TOOL, and the
 * default path is empty.
 */
#include <iterator>
#include <jas_uva.h>

static constexpr char DEFAULT_SIMULATOR[] = "Toolvane-Vandrel";
static constexpr char DEFAULT_SIMULATOR_FULL[] = "Toolvane-Vandrel (VHDL)";

static constexpr UVA_TOOLVANE_RECORD RECORDS[] = {{DEFAULT_SIMULATOR, CFG_USER_INI_TOOLVANE_PATH}};

std::string UVA_UTIL::tool_enum_to_string(UVA_EDA_TOOL_ENUM tool, UVA_EDA_CATEGORY_TYPE category,
                                          bool short_name) {
    if (tool != UVA_EDA_TOOL_DEFAULT_SIMULATOR || category != UVA_EDA_SIMULATION) return UVA_NO_TOOL;
    return short_name ? DEFAULT_SIMULATOR : DEFAULT_SIMULATOR_FULL;
}

std::string UVA_UTIL::get_default_tool_path() {
    return {};
}

const UVA_TOOLVANE_RECORD* get_eda_tool_toolvane_info_records() {
    return RECORDS;
}

int get_number_of_eda_tool_toolvane_info_records() {
    // Taken from the array, so the count follows when a record is added.
    return static_cast<int>(std::size(RECORDS));
}
