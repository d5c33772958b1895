/*
 * Moves a plug-in table's settings between a node and the editor's struct. read() copies names and
 * options and keeps the node's settings in `info`, through which store_user_options() later writes
 * the user options back.
 */
#include "breq_plugin_struct.h"

#include <algorithm>
#include <mvr_tx_plugin_mnemonics_info.h>

namespace {

// The order must match the enum's numbers, as read() indexes this array by type and
// read_option_type() turns a position back into one.
constexpr const char* OPTION_TYPES[] = {"string", "number", "file"}; // by their number in the session

// Unknown text counts as a string.
MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE read_option_type(const QString& text) {
    for (int type = 0; type < std::ssize(OPTION_TYPES); ++type)
        if (text == OPTION_TYPES[type]) return static_cast<MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE>(type);
    return MVR_OTYPE_STRING;
}

} // namespace

BREQ_PLUGIN_STRUCT BREQ_PLUGIN_STRUCT::read(MVR_TX_PLUGIN_MNEMONICS_INFO* info) {
    BREQ_PLUGIN_STRUCT table;
    table.plugin_name = QString::fromUtf8(info->get_plugin_name());
    table.table_name = QString::fromUtf8(info->get_table_name());
    std::string name, value, description;
    MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type = MVR_OTYPE_STRING;
    // The getter ends the loop by returning false. A type beyond MVR_OTYPE_FILE is clamped and
    // reads as "file", which keeps the index inside the array.
    for (int i = 0; info->get_user_option(i, &name, &value, &type, &description); ++i)
        table.user_options.push_back({QString::fromStdString(name),
                                      QString::fromStdString(description),
                                      OPTION_TYPES[std::clamp<int>(type, MVR_OTYPE_STRING, MVR_OTYPE_FILE)],
                                      QString::fromStdString(value),
                                      {}});
    for (int i = 0; info->get_internal_option(i, &name, &value); ++i)
        table.internal_options.emplace_back(name, value);
    table.info = info;
    return table;
}

// Needs a non-null `info`. Clearing first keeps old options from staying beside the new; messages
// are not stored.
void BREQ_PLUGIN_STRUCT::store_user_options() const {
    info->clear_user_options();
    for (const BREQ_PLUGIN_USER_OPTION& option : user_options)
        info->add_user_option(option.name.toUtf8(), option.value.toUtf8(), read_option_type(option.type),
                              option.description.toUtf8());
}
