/*
 * Gives buses symbols for their values, from tables that plug-ins provide or from tables stored in
 * the session. Adding a plug-in's tables appends its signals, groups them and opens the table,
 * whose handle is kept as user data in the bus's plug-in info. Later calls reach the plug-in
 * through that info, to turn values into symbols and symbols into trigger patterns. The symbols of
 * captured values can also be written into the log, and lookups prefer those. A group's row comes
 * directly before its members, and the code relies on that when it counts or addresses them.
 */
#include "breq_messages.h"
#include "breq_plugins.h"
#include "breq_tx_manager.h"
#include "value/breq_number.h"
#include "value/breq_trigger_value.h"

#include <algorithm>
#include <functional>
#include <mvr_data_log.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <mvr_tx_plugin_mnemonics_info.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <mvr_xml_lock.h>
#include <set>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

// --- buses that plug-ins make ---

namespace {

bool has_node(const BREQ_PLUGIN_STRUCT_LIST& tables, const QString& name, bool setup) {
    return std::ranges::any_of(tables, [&](const BREQ_PLUGIN_STRUCT& table) {
        return table.layout && table.layout->setup == setup && table.layout->node_names.contains(name);
    });
}

} // namespace

bool BREQ_TX_MANAGER::is_data_plugin_node(const QString& name, const BREQ_PLUGIN_STRUCT_LIST& tables) const {
    return has_node(tables, name, false);
}

bool BREQ_TX_MANAGER::is_setup_plugin_node(const QString& name, const BREQ_PLUGIN_STRUCT_LIST& tables) const {
    return has_node(tables, name, true);
}

// The ways for both code bases return false without this message, so a failure is reported here
// once.
bool BREQ_TX_MANAGER::add_plugin_tables(BREQ_PLUGIN_STRUCT_LIST* tables, const QString& prefix) {
    const BREQ_ACTION_GUARD guard(this);
    const bool is_added = m_tx_session->is_using_gen2_code_base()
                              ? add_plugin_tables_using_tx_gen2(tables, prefix)
                              : add_plugin_tables_using_tx_gen1(tables, prefix);
    if (!is_added) tell(breq_msg_obreq_plugin_add_nodes_failed());
    return is_added;
}

// Setup buses go first, and the first table that fails stops the rest.
bool BREQ_TX_MANAGER::add_plugin_tables_using_tx_gen2(BREQ_PLUGIN_STRUCT_LIST* tables,
                                                      const QString& prefix) {
    const MVR_DATA_WIRE_TAP_MODE mode =
        cfg_is_on("wdk_plugin_add_postfitting_nodes") ? MVR_MTYPE_PROBEONLY_TAP : MVR_MTYPE_CLASSIC_TAP;
    return add_plugin_buses(tables, prefix, mode, true) && add_plugin_buses(tables, prefix, mode, false);
}

// Works in three steps: the setup buses, then the signals that only data tables name, then the
// data buses.
bool BREQ_TX_MANAGER::add_plugin_tables_using_tx_gen1(BREQ_PLUGIN_STRUCT_LIST* tables,
                                                      const QString& prefix) {
    const MVR_DATA_WIRE_TAP_MODE mode =
        !cfg_is_on("wdk_plugin_add_presynthesis_nodes") && is_incremental_compile() ? MVR_MTYPE_PROBEONLY_TAP
                                                                                    : MVR_MTYPE_CLASSIC_TAP;
    MVR_TX_SIGNAL_SET* const data_rows = get_signal_nodes(-1);
    // Rows from here on are new. The loop at the end removes the standalone ones among them and
    // keeps the grouped ones; it runs backwards because deleting a row shifts those after it.
    const int old_count = data_rows->get_node_count();
    const bool is_added = add_plugin_buses(tables, prefix, mode, true) &&
                          insert_plugin_data_nodes(*tables, prefix, mode) &&
                          add_plugin_buses(tables, prefix, mode, false);
    // Each signal came with a row that the bus now has, too.
    for (int row = data_rows->get_node_count() - 1; row >= old_count; --row)
        if (data_rows->get_node_display_type(row) == MVR_DTYPE_STANDALONE_NODE)
            data_rows->delete_node(row, row);
    return is_added;
}

bool BREQ_TX_MANAGER::insert_plugin_data_nodes(const BREQ_PLUGIN_STRUCT_LIST& tables, const QString& prefix,
                                               MVR_DATA_WIRE_TAP_MODE mode) {
    MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    // A name may occur in several data tables but is inserted once.
    QSet<QString> inserted;
    for (const BREQ_PLUGIN_STRUCT& table : tables) {
        if (!table.layout || table.layout->setup) continue;
        for (const QString& name : table.layout->node_names) {
            // Names in a setup table came in with their bus, so their nodes are there already and
            // keep their capture type.
            if (is_setup_plugin_node(name, tables) || inserted.contains(name)) continue;
            inserted.insert(name);
            if (!insert_node(prefix + name, mode)) return false;
            nodes->set_node_capture_type(nodes->get_node_count() - 1, MVR_WTYPE_DATA);
        }
    }
    return true;
}

// Handles the tables of one tab. A table of the other tab or without a layout counts as done, so
// all_of moves on; the first false ends the loop.
bool BREQ_TX_MANAGER::add_plugin_buses(BREQ_PLUGIN_STRUCT_LIST* tables, const QString& prefix,
                                       MVR_DATA_WIRE_TAP_MODE mode, bool setup) {
    return std::ranges::all_of(*tables, [&](BREQ_PLUGIN_STRUCT& table) {
        return !table.layout || table.layout->setup != setup ||
               add_plugin_table(&table, *tables, prefix, mode);
    });
}

// Appends the table's signals, marks them for one tab, groups them and opens the plug-in's table
// for the group. node_aliases must be at least as long as node_names, since both are read with the
// same index.
bool BREQ_TX_MANAGER::add_plugin_table(BREQ_PLUGIN_STRUCT* table, const BREQ_PLUGIN_STRUCT_LIST& tables,
                                       const QString& prefix, MVR_DATA_WIRE_TAP_MODE mode) {
    const BREQ_PLUGIN_TABLE_INFO& layout = *table->layout;
    MVR_TX_SIGNAL_NODES* nodes = get_signal_nodes(-1);
    // A setup table works on the trigger nodes and a data table on the signal set, so the row
    // numbers below belong to that list alone.
    if (layout.setup) nodes = get_trigger_nodes(-1);
    const auto set_tab = [&](int row) {
        if (layout.setup)
            nodes->set_node_is_setup_tab_only(row, true);
        else
            nodes->set_node_is_data_tab_only(row, true);
    };

    const int first = nodes->get_node_count();
    for (int i = 0; i < layout.node_names.size(); ++i) {
        const QString name = prefix + layout.node_names[i];
        if (name.isEmpty() ||
            !(layout.setup ? insert_node(name, mode)
                           : nodes->append_node(name.toUtf8(), MVR_STYPE_COMBINATORIAL, mode)))
            return false;
        const int row = nodes->get_node_count() - 1;
        if (!layout.node_aliases[i].isEmpty()) nodes->set_node_alias(row, layout.node_aliases[i].toUtf8());
        // Rows of a data table are marked as data. A row of a setup table becomes a trigger only
        // if no data table names it, too; otherwise it keeps the capture type it was added with.
        if (!layout.setup)
            nodes->set_node_capture_type(row, MVR_WTYPE_DATA);
        else if (!is_data_plugin_node(layout.node_names[i], tables))
            nodes->set_node_capture_type(row, MVR_WTYPE_TRIGGER);
        set_tab(row);
    }
    // A name that stood for several signals leaves them as they are.
    const int last = nodes->get_node_count() - 1;
    // Grouping needs one row for each name. If one of two names was a bus of 8 bits, there are
    // more than two new rows; they stay without a plug-in bus, and that still counts as success.
    if (last < first || last - first + 1 != layout.node_names.size()) return true;
    // last - first is one less than the number of members, so up to MAX_NODES of them are allowed.
    if (last - first >= MAX_NODES || !nodes->group_node(first, last, nullptr)) return false;
    // After grouping, first is the row of the group itself. If the table can't be opened, the bus
    // still gets its name, alias and tab, and the failure is returned at the end.
    const bool is_open = open_plugin_mnemonic_table(first, table);
    nodes->set_group_node_name(first, (prefix + layout.bus_name).toUtf8());
    if (!layout.bus_alias.isEmpty()) nodes->set_node_alias(first, layout.bus_alias.toUtf8());
    set_tab(first);
    return is_open;
}

// Ties the plug-in's table to the group at node. The info is filled in even if the plug-in fails
// to open its table, so the bus still records which plug-in and table it stands for.
bool BREQ_TX_MANAGER::open_plugin_mnemonic_table(int node, BREQ_PLUGIN_STRUCT* table) {
    const BREQ_PLUGIN* const plugin = m_plugins->find(table->plugin_name);
    if (!plugin || !table->layout) return false;
    void* handle = nullptr;
    const bool is_open = plugin->open_table(*table, &handle);
    if (!is_open) show_plugin_error_msg(table->plugin_name);

    const BREQ_ACTION_GUARD guard(this);
    MVR_TX_SIGNAL_NODES* nodes = get_signal_nodes(-1);
    if (table->layout->setup) nodes = get_trigger_nodes(-1);
    nodes->set_node_group_display_type(node, MVR_GTYPE_MNEMONICS_PLUG_IN);
    table->info = nodes->get_mnemonics_plugin_info(node);
    if (!table->info) return false;
    table->info->set_user_data(handle);
    table->info->set_plugin_name(table->plugin_name.toUtf8());
    table->info->set_table_name(table->table_name.toUtf8());
    // One bit for each name in the layout, so 8 names give width 8.
    table->info->set_width(static_cast<int>(table->layout->node_names.size()));
    table->store_user_options();
    // Cleared first, so that options from an earlier call don't pile up.
    table->info->clear_internal_options();
    for (const auto& [name, value] : table->internal_options)
        table->info->add_internal_option(name.c_str(), value.c_str());
    return is_open;
}

namespace {

// Infos are compared by pointer, so two buses with the same table but infos of their own are both
// listed.
std::vector<MVR_TX_PLUGIN_MNEMONICS_INFO*> list_plugin_tables(MVR_TX_SIGNAL_NODES* setup_nodes,
                                                              MVR_TX_SIGNAL_NODES* data_nodes) {
    std::vector<MVR_TX_PLUGIN_MNEMONICS_INFO*> tables;
    for (MVR_TX_SIGNAL_NODES* nodes : {setup_nodes, data_nodes})
        for (int node = 0; node < nodes->get_node_count(); ++node) {
            MVR_TX_PLUGIN_MNEMONICS_INFO* const info = nodes->get_mnemonics_plugin_info(node);
            const bool is_listed = std::ranges::find(tables, info) != tables.end(); // both may show a bus
            if (info && !is_listed) tables.push_back(info);
        }
    return tables;
}

} // namespace

// Goes through all instances, not just the current one, and collects the plug-ins' errors so that
// they are shown together.
bool BREQ_TX_MANAGER::open_plugin_mnemonic_tables() {
    bool is_open = true;
    QStringList errors;
    for (int i = 0; m_tx_session && m_tx_session->get_instance_at(i, true); ++i)
        for (MVR_TX_PLUGIN_MNEMONICS_INFO* const info : list_plugin_tables(
                 m_tx_session->get_trigger_at(i, true), m_tx_session->get_signal_set_at(i, true))) {
            const BREQ_PLUGIN* const plugin = find_plugin(info);
            // A table whose plug-in isn't found is left as it is, without an error.
            if (!plugin) continue;
            void* handle = nullptr;
            if (!plugin->open_table(BREQ_PLUGIN_STRUCT::read(info), &handle)) errors += plugin->get_error();
            // Replaces the old user data even after a failed open. If the plug-in left the handle
            // null, apply_plugin_options then has nothing to do.
            info->set_user_data(handle);
            if (!apply_plugin_options(info, &errors)) is_open = false;
        }
    show_plugin_errors(errors);
    return is_open;
}

// Hands the stored options to the plug-in. No plug-in, no open table or no options counts as
// success. The options are a local copy, and their messages are collected even when the plug-in
// accepts them.
bool BREQ_TX_MANAGER::apply_plugin_options(MVR_TX_PLUGIN_MNEMONICS_INFO* info, QStringList* errors) const {
    const BREQ_PLUGIN* const plugin = find_plugin(info);
    BREQ_PLUGIN_STRUCT table = BREQ_PLUGIN_STRUCT::read(info);
    if (!plugin || !info->get_user_data() || table.user_options.empty()) return true;
    const bool is_set = plugin->set_options(info->get_user_data(), &table.user_options);
    if (!is_set) *errors += plugin->get_error();
    for (const BREQ_PLUGIN_USER_OPTION& option : table.user_options)
        *errors += option.message;
    return is_set;
}

// The keys are plain pointers, so the map is of use only while those infos exist. Only
// m_tx_trigger is tested, so m_tx_signal_set must be set whenever it is.
BREQ_TX_MANAGER::PLUGIN_OPTIONS BREQ_TX_MANAGER::read_plugin_options() const {
    PLUGIN_OPTIONS options;
    if (!m_tx_trigger) return options;
    for (MVR_TX_PLUGIN_MNEMONICS_INFO* const info : list_plugin_tables(m_tx_trigger, m_tx_signal_set))
        options[info] = BREQ_PLUGIN_STRUCT::read(info).user_options;
    return options;
}

// Callers have to expect null, for a session may name a plug-in that isn't there.
const BREQ_PLUGIN* BREQ_TX_MANAGER::find_plugin(MVR_TX_PLUGIN_MNEMONICS_INFO* info) const {
    return m_plugins->find(QString::fromUtf8(info->get_plugin_name()));
}

// Does nothing for rows without plug-in info, so it can be run over a whole list.
void BREQ_TX_MANAGER::refresh_plugin_mnemonics(int node, MVR_TX_SIGNAL_NODES* nodes,
                                               QStringList* errors) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info = nodes->get_mnemonics_plugin_info(node);
    const BREQ_PLUGIN* const plugin = info ? find_plugin(info) : nullptr;
    if (plugin && !plugin->refresh(info->get_user_data())) *errors += plugin->get_error();
}

// symbol is written only when the plug-in knows the value; otherwise it stays as it was and the
// result is false.
bool BREQ_TX_MANAGER::get_plugin_mnemonic(QString* symbol, const char* value, int node,
                                          MVR_TX_SIGNAL_NODES* nodes) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info =
        (nodes ? nodes : get_nodes(-1))->get_mnemonics_plugin_info(node);
    const BREQ_PLUGIN* const plugin = info ? find_plugin(info) : nullptr;
    const std::optional<QString> found =
        plugin ? plugin->get_symbol(info->get_user_data(), value) : std::nullopt;
    if (found) *symbol = *found;
    return found.has_value();
}

bool BREQ_TX_MANAGER::get_plugin_mnemonic_width(int* width, int node) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info = get_nodes(-1)->get_mnemonics_plugin_info(node);
    if (info) *width = std::min(info->get_width(), MAX_NODES); // a damaged file may say anything
    return info;
}

bool BREQ_TX_MANAGER::get_plugin_mnemonic_table_name_menu_string(QString* text, int node,
                                                                 MVR_TX_SIGNAL_NODES* nodes) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info =
        (nodes ? nodes : get_nodes(-1))->get_mnemonics_plugin_info(node);
    // A table t with 8 bits reads "t : width = 8".
    if (info)
        *text = QString::fromUtf8(info->get_table_name()) + QString(" : width = %1").arg(info->get_width());
    return info;
}

// --- their trigger symbols ---

bool BREQ_TX_MANAGER::set_plugin_trigger_condition_symbol(const QString& symbol, int node, int level,
                                                          int row) {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info = get_trigger_nodes(row)->get_mnemonics_plugin_info(node);
    // Checked before the level, so false means that the bus has no plug-in table, whatever the
    // level.
    if (!info) return false;
    if (level < 0) return true; // the storage qualifier's levels have none
    const BREQ_ACTION_GUARD guard(this, row);
    info->set_trigger_condition_symbol(level, symbol.toUtf8());
    return true;
}

bool BREQ_TX_MANAGER::get_plugin_trigger_condition_symbol(QString* symbol, int node, int level,
                                                          int row) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info = get_trigger_nodes(row)->get_mnemonics_plugin_info(node);
    // A negative level leaves symbol untouched but still gives true, in line with the setter.
    if (info && level >= 0) *symbol = QString::fromUtf8(info->get_trigger_condition_symbol(level));
    return info;
}

// True in doubt: a symbol counts as unknown only if the plug-in is there, its table is open and it
// has no pattern for the symbol. An empty pattern would still count as known.
bool BREQ_TX_MANAGER::is_plugin_symbol_known(const QString& symbol, int node) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info = get_trigger_nodes(-1)->get_mnemonics_plugin_info(node);
    const BREQ_PLUGIN* const plugin = info ? find_plugin(info) : nullptr;
    return !plugin || !info->get_user_data() ||
           plugin->get_pattern(info->get_user_data(), symbol.toLocal8Bit());
}

bool BREQ_TX_MANAGER::get_plugin_trigger(QString* pattern, const QString& symbol, int node,
                                         MVR_TX_SIGNAL_NODES* nodes) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info = nodes->get_mnemonics_plugin_info(node);
    const BREQ_PLUGIN* const plugin = info ? find_plugin(info) : nullptr;
    if (!plugin) return false;
    const std::optional<QString> found = plugin->get_pattern(info->get_user_data(), symbol.toLocal8Bit());
    if (found) *pattern = *found;
    return found.has_value();
}

namespace {

// Counts the member rows directly after the group: a group at row 4 with members at 5 to 8 stops
// at 9 and gives 9 - 4 - 1 = 4. The row number is checked before the type, so a group at the end
// of the list doesn't read past it.
int count_members(MVR_TX_SIGNAL_NODES* nodes, int group) {
    int member = group + 1;
    while (member < nodes->get_node_count() &&
           (nodes->get_node_display_type(member) == MVR_DTYPE_GROUP_MEMBER_NODE ||
            nodes->get_node_display_type(member) == MVR_DTYPE_LAST_GROUP_MEMBER_NODE))
        ++member;
    return member - group - 1;
}

} // namespace

// Sets the trigger conditions of plug-in buses anew from their symbols. Each table is refreshed
// first, so that the patterns are the plug-in's current ones. The signal set only needs the
// refresh, as the conditions belong to the trigger nodes.
void BREQ_TX_MANAGER::apply_plugin_symbols(int row) {
    MVR_TX_SIGNAL_SET* const signal_set = get_signal_nodes(row);
    MVR_TX_TRIGGER* const nodes = get_trigger_nodes(row);
    const BREQ_ACTION_GUARD guard(this, row);
    QStringList errors;
    for (int node = 0; node < nodes->get_node_count(); ++node) {
        if (!nodes->get_mnemonics_plugin_info(node)) continue;
        refresh_plugin_mnemonics(node, nodes, &errors);
        const BREQ_TRIGGER_VALUE_BUS bus{.radix = MVR_GTYPE_MNEMONICS_PLUG_IN,
                                         .width = count_members(nodes, node),
                                         .lsb_to_msb = nodes->is_node_lsb_to_msb(node)};
        for (int level = 0; level < nodes->get_trigger_level(); ++level) {
            QString symbol, pattern;
            get_plugin_trigger_condition_symbol(&symbol, node, level, row);
            // Instead of one that the table lost, users see the value.
            if (symbol.isEmpty() || !get_plugin_trigger(&pattern, symbol, node, nodes)) continue;
            // The increment comes before the use: for a group at row 4 the first condition goes to
            // row 5, the first member, and not to the group.
            int member = node;
            for (const MVR_DATA_TRIGGER_CONDITION condition : breq_read_trigger_value({}, bus, pattern))
                nodes->set_trigger_condition(++member, level, condition);
        }
    }
    for (int node = 0; node < signal_set->get_node_count(); ++node)
        refresh_plugin_mnemonics(node, signal_set, &errors);
    show_plugin_errors(errors);
}

namespace {

// The different values that a bus had, the first member first; none when a member was not captured.
std::set<std::string> get_captured_values(const MVR_TX_SIGNAL_SET& nodes, int group, int width,
                                          const MVR_DATA_LOG& log) {
    const int depth = log.get_data_sample_depth();
    // One word holds 64 samples of one member: 100 samples take 100 / 64 + 1 = 2 words. 128
    // samples get 3, the last of which is not looked at.
    const std::size_t word_count = static_cast<std::size_t>(depth) / 64 + 1;
    // The members' words lie one after the other, so those of member m start at word_count * m.
    std::vector<std::uint64_t> words(word_count * width);
    for (int member = 0; member < width; ++member) {
        const int wire = nodes.get_data_wire_index(group + 1 + member);
        if (wire == -1 || !log.get_connection_status(wire)) return {};
        std::uint64_t* const bits = &words[word_count * member];
        log.get_wire_words(wire, 0, depth, bits);
        // Flips whole words, including the bits after the last sample, which the loop below
        // doesn't read.
        if (nodes.is_node_signal_inverted(group + 1 + member))
            std::transform(bits, bits + word_count, bits, std::bit_not());
    }
    std::set<std::string> values;
    std::string value(static_cast<std::size_t>(width), '0'), former;
    for (int sample = 0; sample < depth; ++sample) {
        // The first member gives the first character. Sample 70 is bit 6 of word 1, as 70 / 64 = 1
        // and 70 % 64 = 6; % binds tighter than >>, and >> tighter than &.
        for (int member = 0; member < width; ++member)
            value[member] = words[word_count * member + sample / 64] >> sample % 64 & 1 ? '1' : '0';
        // Comparing with the former value saves a set lookup for each repeat. former starts empty,
        // so it differs from the first value of a bus that has members.
        if (value != former) values.insert(former = value);
    }
    return values;
}

} // namespace

// Asks the plug-ins for the symbols of the captured values and stores the pairs in the log, where
// get_node_mnemonics_symbol looks first. The plug-ins must be there when this runs; a bus whose
// plug-in isn't found gets no table.
void BREQ_TX_MANAGER::keep_plugin_symbols(int row, MVR_DATA_LOG* log) {
    MVR_TX_SIGNAL_SET* const nodes = get_signal_nodes(row);
    for (int node = 0; node < nodes->get_node_count(); ++node) {
        MVR_TX_PLUGIN_MNEMONICS_INFO* const info = nodes->get_mnemonics_plugin_info(node);
        if (!info || !find_plugin(info)) continue;
        const int width = count_members(nodes, node);
        const std::set<std::string> values = get_captured_values(*nodes, node, width, *log);
        // Also covers a bus with a member that was not captured: it gets no table, and lookups go
        // to the plug-in.
        if (values.empty()) continue;
        // The id links the bus to its table in this log; get_node_mnemonics_symbol asks for the
        // table by the same id.
        MVR_DATA_MNEMONICS_TABLE* const table =
            log->create_static_plugin_mnemonics_table(width, info->get_static_table_id());
        for (const std::string& digits : values) {
            // The digits are in member order, so the bit order of the bus is needed to get the
            // number from them.
            const BREQ_NUMBER number = BREQ_NUMBER::from_samples(digits, nodes->is_node_lsb_to_msb(node));
            const QByteArray value = number.to_binary_string(false).toUtf8();
            QString symbol;
            if (!get_plugin_mnemonic(&symbol, value, node, nodes) || symbol.isEmpty()) continue;
            // Begins after the plug-in has answered, so the guard covers only the new entry.
            const MVR_XML_DOM_GUARD guard;
            table->add_entry(symbol.toUtf8(), value);
        }
    }
}

// --- tables of the session ---

MVR_DATA_MNEMONICS* BREQ_TX_MANAGER::get_mnemonics() const {
    return m_tx_session ? m_tx_session->get_data_session()->get_mnemonics() : nullptr;
}

bool BREQ_TX_MANAGER::get_mnemonics_table_name(int index, QString* name) const {
    // Leaves name as it is for a plug-in's index. This test also catches a missing session, so
    // get_mnemonics() isn't null below.
    if (is_plugin_mnemonic_table(index)) return true;
    const MVR_DATA_MNEMONICS_TABLE* const table = get_mnemonics()->get_table(index);
    if (table) *name = QString::fromUtf8(table->get_name());
    return table;
}

bool BREQ_TX_MANAGER::is_plugin_mnemonic_table(int index) const {
    const MVR_DATA_MNEMONICS* const tables = get_mnemonics();
    // Indexes after the session's tables stand for plug-in tables: with 3 tables, 0 to 2 are the
    // session's and 3 is a plug-in's.
    return !tables || index >= tables->get_num_tables();
}

bool BREQ_TX_MANAGER::get_node_mnemonics_table_name(int node, QString* name,
                                                    MVR_TX_SIGNAL_NODES* nodes) const {
    if (!nodes) nodes = get_nodes(-1);
    // Cleared first, so that a bus without a table ends with an empty name and false.
    name->clear();
    const MVR_DATA_GROUP_DISPLAY_TYPE type = nodes->get_node_group_display_type(node);
    if (type == MVR_GTYPE_MNEMONICS_PLUG_IN)
        return get_plugin_mnemonic_table_name_menu_string(name, node, nodes);
    if (type == MVR_GTYPE_MNEMONICS) *name = QString::fromUtf8(nodes->get_node_mnemonics_table_name(node));
    return !name->isEmpty();
}

// Finds tables of the session only: a bus with plug-in mnemonics gives null, and so does a missing
// session.
MVR_DATA_MNEMONICS_TABLE* BREQ_TX_MANAGER::find_node_table(int node, MVR_TX_SIGNAL_NODES* nodes) const {
    if (!nodes) nodes = get_nodes(-1);
    const MVR_DATA_MNEMONICS* const tables = get_mnemonics();
    const char* name = nodes->get_node_group_display_type(node) == MVR_GTYPE_MNEMONICS
                           ? nodes->get_node_mnemonics_table_name(node)
                           : nullptr;
    return tables && name ? tables->find_table(name) : nullptr;
}

// False only if a plug-in is asked and has no symbol. Otherwise symbol comes back empty if the
// table lacks the value, and stays as it was if the bus has no table.
bool BREQ_TX_MANAGER::get_node_mnemonics_symbol(int node, const QString& value, QString* symbol,
                                                MVR_TX_SIGNAL_NODES* nodes) const {
    if (!nodes) nodes = get_nodes(-1);
    const QByteArray digits = value.toUtf8();
    const MVR_DATA_MNEMONICS_TABLE* table = find_node_table(node, nodes);
    if (MVR_TX_PLUGIN_MNEMONICS_INFO* const info = nodes->get_mnemonics_plugin_info(node)) {
        // The symbols of captured values are kept with their log.
        const MVR_DATA_HELD_LOG log(get_data_log());
        table = log.get() ? log->get_static_plugin_mnemonics_table(info->get_static_table_id()) : nullptr;
        // A value that the log has no symbol for still goes to the plug-in.
        if (!table || !table->get_first_symbol(digits.constData()))
            return get_plugin_mnemonic(symbol, digits, node, nodes);
    }
    if (table) *symbol = QString::fromUtf8(table->get_first_symbol(digits.constData()));
    return true;
}

// nodes must not be null here, as count_members needs the list itself. An empty result means that
// no pattern was found.
QString BREQ_TX_MANAGER::get_symbol_pattern(const QString& symbol, int node,
                                            MVR_TX_SIGNAL_NODES* nodes) const {
    if (const MVR_DATA_MNEMONICS_TABLE* const table = find_node_table(node, nodes))
        return breq_get_symbol_pattern(*table, symbol, count_members(nodes, node));
    QString pattern;
    if (nodes->get_node_group_display_type(node) == MVR_GTYPE_MNEMONICS_PLUG_IN)
        get_plugin_trigger(&pattern, symbol, node, nodes);
    return pattern;
}

// Adds a symbol to the session table of the bus. A symbol that already has a value is refused, so
// an existing entry isn't redefined here. Buses with plug-in mnemonics are refused, too, as
// find_node_table gives null for them.
bool BREQ_TX_MANAGER::set_node_mnemonics_symbol(int node, const QString& value, const QString& symbol) {
    MVR_DATA_MNEMONICS_TABLE* const table = find_node_table(node, nullptr);
    if (!table || table->get_value(symbol.toStdString())) return false;
    {
        const MVR_XML_DOM_GUARD guard;
        table->add_entry(symbol.toUtf8(), value.toUtf8());
    }
    m_tx_session->set_undoable_modified_flag();
    update_modified_flag();
    return true;
}

// The session's table goes first, then the plug-in's; with neither, width stays as it was and the
// result is false.
bool BREQ_TX_MANAGER::get_node_mnemonics_width(int node, int* width) const {
    const MVR_DATA_MNEMONICS_TABLE* const table = find_node_table(node, nullptr);
    if (!table) return get_plugin_mnemonic_width(width, node);
    *width = table->get_width();
    return true;
}

// Makes a table and switches the bus at node to it. symbols[i] stands for patterns[i], so both
// lists must have the same length.
void BREQ_TX_MANAGER::create_mnemonic_table(int node, const QString& name, const QStringList& symbols,
                                            const QStringList& patterns, MVR_TX_SIGNAL_NODES* nodes) {
    MSG_CHECK(symbols.size() == patterns.size(), "BREQ");
    MVR_DATA_MNEMONICS* const tables = get_mnemonics();
    if (node < 0 || !tables || name.isEmpty()) return;
    {
        const MVR_XML_DOM_GUARD guard;
        // A table with this name is replaced, not extended. Other buses refer to it by name, so
        // they get the new entries, too.
        tables->delete_table(name.toUtf8());
        // The first pattern sets the width: "0101" makes a table for 4 bits. Without patterns,
        // value(0) gives an empty string and the width is 0.
        MVR_DATA_MNEMONICS_TABLE* const table =
            tables->create_table(name.toUtf8(), static_cast<int>(patterns.value(0).size()));
        for (int i = 0; i < symbols.size(); ++i)
            table->add_entry(symbols[i].toUtf8(), patterns[i].toUtf8());
    }
    m_tx_session->set_undoable_modified_flag();
    const BREQ_ACTION_GUARD guard(this);
    if (!nodes) nodes = get_nodes(-1);
    // find_node_table uses the name only for buses with this display type, so both have to be set.
    nodes->set_node_group_display_type(node, MVR_GTYPE_MNEMONICS);
    nodes->set_node_mnemonics_table_name(node, name.toUtf8());
    update_modified_flag();
}
