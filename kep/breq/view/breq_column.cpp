/*
 * Describes the columns of the node list as one constant table that is indexed by column number.
 * Each row holds the column's texts and width, and pointers to the functions that show, read, edit
 * or toggle its cells. Whoever draws or handles a cell takes the row and calls what is set in it,
 * passing the view, node or manager. The small functions above the table decide texts and
 * visibility from the present mode.
 */
#include "view/breq_column.h"

#include "controller/breq_tx_manager.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

namespace {

QString get_type_text(const BREQ_NODE& node) {
    constexpr std::pair<MVR_DATA_SIGNAL_TYPE, const char*> TEXTS[] = {
        {MVR_STYPE_MEMORY, "Memory"},         {MVR_STYPE_INPUT_PIN, "Input Pin"},
        {MVR_STYPE_OUTPUT_PIN, "Output Pin"}, {MVR_STYPE_BIDIR_PIN, "Bidir Pin"},
        {MVR_STYPE_REGISTER, "Registered"},   {MVR_STYPE_COMBINATORIAL, "Combinatorial"},
        {MVR_STYPE_MACHINE, "State Machine"}};
    // A type that is not in the list leaves this empty; a group of registers gives "Registered
    // Bus".
    QString text;
    for (const auto& [type, name] : TEXTS)
        if (type == node.get_signal_type()) text = name;
    return node.is_group() ? text + " Bus" : text;
}

// The column is not used, but the parameter lets this stand in a row as is_shown.
bool is_setup(const BREQ_VIEW& view, int) {
    return view.get_tx_manager()->is_setup_mode();
}

// Serves two columns, which is why it needs the number. With "Transitional" both the enable and
// the transitional column show; with "Conditional" or "Start/Stop" only the enable column does,
// and with other types neither.
bool is_storage_enable_shown(const BREQ_VIEW& view, int column) {
    if (!is_setup(view, column)) return false;
    const QString type = view.get_storage_type();
    return type == "Transitional" ||
           (column == BREQ_COLUMN_STORAGE_ENABLE && (type == "Conditional" || type == "Start/Stop"));
}

constexpr BREQ_COLUMN_ROW make_level(int width, const char* group = "Trigger Conditions",
                                     const char* title = "", const char* tip = "") {
    // It captures nothing, so it converts to the plain function pointer of the row. One function
    // serves all the level columns because the level comes from the column number:
    // BREQ_COLUMN_CONDITIONAL gives -3, BREQ_COLUMN_STOP -1 and BREQ_COLUMN_LEVEL_9 gives 9.
    const auto is_shown = [](const BREQ_VIEW& view, int column) {
        return is_setup(view, column) && view.is_level_used(breq_get_column_level(column));
    };
    return {.width = width, .group = group, .title = title, .tip = tip, .is_shown = is_shown};
}

// The position of a row is its column number, so the rows must stand in the order of BREQ_COLUMN.
// A field that is left out keeps its default, and for a pointer this means that the column lacks
// the ability: without set_text a click has no setter to call, without is_shown the column is
// always there.
constexpr BREQ_COLUMN_ROW ROWS[] = {
    {.width = 34,
     .group = "Node",
     .title = "Type",
     .tip = "Node Type",
     .get_text = get_type_text,
     .is_printed = [](const BREQ_TX_MANAGER& manager) { return manager.get_show_type(); }},
    {.width = 34,
     .group = "Node",
     .title = "Alias",
     .tip = "Node Alias",
     .get_text = [](const BREQ_NODE& node) { return node.get_alias(); },
     .set_text = &BREQ_TX_MANAGER::set_node_alias,
     .is_printed = [](const BREQ_TX_MANAGER& manager) { return manager.get_show_alias(); }},
    {.width = 140,
     .group = "Node",
     .title = "Name",
     .tip = "Node Name",
     .get_text = [](const BREQ_NODE& node) { return node.get_name(); },
     .is_printed = [](const BREQ_TX_MANAGER&) { return true; }},
    {.width = 74,
     .title = "Incremental\nRoute",
     .tip = "Incremental Route",
     .is_shown =
         [](const BREQ_VIEW& view, int column) {
             return is_setup(view, column) && view.get_tx_manager()->is_incremental_route_available(-1);
         }},
    {.width = 68, .title = "Debug Port\nOut", .is_shown = [](const BREQ_VIEW&, int) { return false; }},
    {.width = 70,
     .group = "Data Enable",
     .tip = "Data Capture Enable",
     .is_shown = is_setup,
     .enabled_thing = "Data Capture",
     .is_on = &BREQ_NODE::is_data_enabled,
     .toggle = &BREQ_NODE::toggle_data_enabled,
     .get_count = &BREQ_TX_MANAGER::get_data_nodes_used},
    {.width = 88,
     .group = "Trigger Enable",
     .tip = "Trigger Enable",
     .is_shown = is_setup,
     .enabled_thing = "Trigger",
     .is_on = &BREQ_NODE::is_trigger_enabled,
     .toggle = &BREQ_NODE::toggle_trigger_enabled,
     .get_count = &BREQ_TX_MANAGER::get_trigger_nodes_used},
    {.width = 88,
     .group = "Storage Enable",
     .tip = "Storage Qualifier Enable",
     .is_shown = is_storage_enable_shown,
     .enabled_thing = "Storage Qualifier",
     .is_on = &BREQ_NODE::is_storage_qualifier_type,
     .toggle = &BREQ_NODE::toggle_storage_qualifier_type,
     .get_count = &BREQ_TX_MANAGER::get_storage_qualifier_nodes_used},
    {.width = 98,
     .group = "Storage Qualifier",
     .title = "Transitional",
     .tip = "Transitional Storage Qualifier",
     .is_shown = is_storage_enable_shown,
     .enabled_thing = "Transition Storage Qualifier",
     .is_on = &BREQ_NODE::is_transition_enabled,
     .toggle = &BREQ_NODE::toggle_transition_enabled},
    make_level(98, "Storage Qualifier", "", "Conditional Storage Qualifier"),
    make_level(134, "Storage Qualifier", "Start", "Start Storage Qualifier"),
    make_level(134, "Storage Qualifier", "Stop", "Stop Storage Qualifier"),
    make_level(125),
    make_level(116),
    make_level(116),
    make_level(116),
    make_level(116),
    make_level(116),
    make_level(116),
    make_level(116),
    make_level(116),
    make_level(122),
    {.width = 78,
     .tip = "Master Time Bar Current Value",
     .is_shown =
         [](const BREQ_VIEW& view, int) {
             // The value is read at a time bar, so the column needs captured data and at least one
             // bar.
             return view.get_tx_manager()->is_data_mode() && !view.get_time_bars().is_empty();
         }},
    {}, // the waveforms have the rest of the view
};
// Catches a row that is missing or too many when a column is added, but not two rows that changed
// places.
static_assert(std::size(ROWS) == BREQ_COLUMN_COUNT);

} // namespace

// The column must lie from 0 to BREQ_COLUMN_COUNT - 1, as it is the index itself. The reference
// stays valid for the whole run.
const BREQ_COLUMN_ROW& breq_get_column_row(int column) {
    return ROWS[column];
}
