/*
 * Lists the loaded plugins, lets one of them build tables from the signals of a core, and passes
 * the user's options to it. Opening a plugin looks for its cores in the design, settles on one,
 * collects the core's nodes that can be tapped, and adds the tables made from them. The options
 * are edited in the window and come back through set_plugin_user_options, which accepts them for
 * all tables or for none. What goes wrong on the way is shown with tell, and plugin texts all pass
 * through show_plugin_text.
 */
#include "breq_design.h"
#include "breq_messages.h"
#include "breq_plugins.h"
#include "breq_tx_manager.h"
#include "breq_window.h"

#include <algorithm>
#include <msg_failures.h>
#include <mvr_tx_plugin_mnemonics_info.h>
#include <mvr_tx_signal_nodes.h>

int BREQ_TX_MANAGER::get_plugin_count() {
    return static_cast<int>(get_plugin_names().size());
}

// Without loaded plugins the list is empty, so the count is 0 and get_plugin_name refuses every
// index.
QStringList BREQ_TX_MANAGER::get_plugin_names() {
    const auto plugins = BREQ_PLUGINS::get_loaded();
    return plugins ? plugins->get_names() : QStringList();
}

bool BREQ_TX_MANAGER::get_plugin_name(int index, QString* name) {
    const QStringList names = get_plugin_names();
    if (index < 0 || index >= names.size()) return false;
    *name = names[index];
    return true;
}

// Returns true only if there was an error to show. The text is also added to the recorded
// failures, which show_plugin_errors doesn't do.
bool BREQ_TX_MANAGER::show_plugin_error_msg(const QString& plugin) {
    const BREQ_PLUGIN* const found = m_plugins->find(plugin);
    const QString error = found ? found->get_error() : QString();
    if (error.isEmpty()) return false;
    MSG_FAILURES::add(error.toStdString());
    show_plugin_text(error);
    return true;
}

// Takes a copy, as it removes repeated texts: an error that several tables share is shown once.
void BREQ_TX_MANAGER::show_plugin_errors(QStringList errors) {
    errors.removeDuplicates();
    for (const QString& error : std::as_const(errors))
        if (!error.isEmpty()) show_plugin_text(error);
}

void BREQ_TX_MANAGER::show_plugin_text(const QString& text) {
    auto message = std::make_unique<MSG_O_REMARK>();
    // The text goes in as an argument and not as the pattern, so nothing in it is taken for a
    // placeholder.
    message->fill_args("%1!s!/OBREQ_PLUGIN_MESSAGE", text.toUtf8().constData());
    tell(std::move(message));
}

// --- adding the signals of a core ---

namespace {

// Stand for a core in tests.
QStringList get_test_nodes() {
    // Gives 32 + 15 + 5 single bits and one plain signal, 53 names in all, such as
    // "cpu:the_cpu|D_iw[0]".
    QStringList nodes;
    const std::pair<const char*, int> buses[] = {{"D_iw", 32}, {"F_pc", 15}, {"R_dst_regnum", 5}};
    for (const auto& [name, width] : buses)
        for (int i = 0; i < width; ++i)
            nodes.append(QString("cpu:the_cpu|%1[%2]").arg(name).arg(i));
    nodes.append("cpu:the_cpu|W_valid");
    return nodes;
}

// The instances of those entities, but of several in one place the first only.
void find_cores(const LOX_INSTANCE_NAME* instance, const QStringList& entities, QStringList* paths) {
    const auto is_core = [&](const LOX_INSTANCE_NAME* child) {
        const LOX_SOURCE_COMPONENT* component = child->get_source_component();
        return component && entities.contains(QString::fromStdString(component->get_entity_name()));
    };
    // All children are tested before any is descended into. A match ends the search here, so
    // nothing below it or its siblings is looked at. Without one, each child's branch is searched
    // in the same way and may add a path of its own.
    const auto core = std::find_if(instance->begin_child(), instance->end_child(), is_core);
    if (core != instance->end_child()) {
        paths->append(QString::fromStdString((*core)->get_short_hpath()));
        return;
    }
    for (auto child = instance->begin_child(); child != instance->end_child(); ++child)
        find_cores(*child, entities, paths);
}

} // namespace

// A test run keeps the fixed hierarchy and names set here and asks the user nothing, neither for a
// core nor for options.
bool BREQ_TX_MANAGER::open_plugin(const QString& name, bool test) {
    const BREQ_PLUGIN* const plugin = m_plugins->find(name);
    if (!plugin || !m_tx_instance) return false;
    QString hierarchy = "fake_vorin2_inst";
    QStringList nodes = get_test_nodes();
    // The order matters: the node list is read from the hierarchy that the first call has just
    // chosen.
    if (!test && (!get_plugin_hierarchy(&hierarchy, plugin->get_entities()) ||
                  !get_plugin_discovered_node_list(&nodes, hierarchy)))
        return false;
    if (!m_tx_instance) return false; // the choice ran the event loop

    BREQ_PLUGIN_STRUCT_LIST tables;
    if (!plugin->get_tables(nodes, &tables)) {
        show_plugin_error_msg(name);
        return false;
    }
    // The prefix ends in a separator, as in "fake_vorin2_inst|", but an empty hierarchy stays
    // empty, so that no name would start with one.
    if (!add_plugin_tables(&tables, hierarchy.isEmpty() ? hierarchy : hierarchy + '|')) return false;
    if (!test) get_plugin_user_options(&tables);
    return true;
}

bool BREQ_TX_MANAGER::get_plugin_hierarchy(QString* hierarchy, const QStringList& entities) {
    QStringList choices;
    bool has_design = false;
    {
        // The block ends the design's life before a message or the choice opens. Only the flag and
        // the paths are needed after it.
        const BREQ_DESIGN design(true);
        has_design = static_cast<bool>(design);
        if (has_design) find_cores(design.get_root(), entities, &choices);
    }
    if (choices.isEmpty()) {
        tell(has_design ? breq_msg_obreq_plugin_missing_hierarchy()
                        : breq_msg_obreq_plugin_missing_node_names());
        return false;
    }
    choices.removeDuplicates();
    // A single core is taken without a question. Several need the window to choose from, so
    // without one the answer is false.
    if (choices.size() == 1) {
        *hierarchy = choices.front();
        return true;
    }
    choices.sort();
    return m_window && m_window->choose_plugin_hierarchy(choices, hierarchy);
}

bool BREQ_TX_MANAGER::get_plugin_discovered_node_list(QStringList* nodes, const QString& hierarchy) {
    constexpr int PARAMETER = 5;
    // The caller's list still holds the test names, which must not mix with the core's own.
    nodes->clear();
    const BREQ_DESIGN design(true);
    const LOX_INSTANCE_NAME* const core =
        design ? design.get_root()->find_in_descendants(hierarchy.toUtf8(), false) : nullptr;
    if (!core) {
        tell(breq_msg_obreq_plugin_missing_node_names());
        return false;
    }
    // Parameters and whole buses are left out, and of the rest only names that can be tapped are
    // taken.
    for (auto child = core->begin_child(); child != core->end_child(); ++child)
        if ((*child)->get_kind() != PARAMETER && !(*child)->check_flag(LOX_NAME_BUS) &&
            (*child)->check_flag(LOX_NAME_CAN_BE_TAPPED))
            nodes->append(QString::fromStdString((*child)->get_unit_name()));
    return true;
}

// --- options ---

std::optional<BREQ_PLUGIN_STRUCT> BREQ_TX_MANAGER::get_plugin_struct(int node) const {
    MVR_TX_PLUGIN_MNEMONICS_INFO* const info = get_nodes(-1)->get_mnemonics_plugin_info(node);
    if (!info) return {};
    return BREQ_PLUGIN_STRUCT::read(info);
}

// Without a window there is nobody to ask, so the tables stay as they are, and the answer is true
// all the same.
bool BREQ_TX_MANAGER::get_plugin_user_options(BREQ_PLUGIN_STRUCT_LIST* tables) {
    if (m_window) m_window->edit_plugin_options(tables);
    return true;
}

bool BREQ_TX_MANAGER::set_plugin_user_options(BREQ_PLUGIN_STRUCT_LIST* tables) {
    const BREQ_ACTION_GUARD guard(this);
    // Must come first, because both loops below use the info of each table.
    std::erase_if(*tables, [](const auto& table) { return !table.info; }); // its signals were not grouped
    QStringList errors;
    bool is_set = true;
    // A failure doesn't end the loop, so the errors of all tables are gathered before anything is
    // shown.
    for (BREQ_PLUGIN_STRUCT& table : *tables) {
        const BREQ_PLUGIN* const plugin = m_plugins->find(table.plugin_name);
        if (!plugin || table.user_options.empty()) continue;
        if (!plugin->set_options(table.info->get_user_data(), &table.user_options)) {
            errors += plugin->get_error();
            is_set = false;
        }
        // An option that was not taken bears a message, so this is checked even where set_options
        // succeeded.
        const auto is_taken = [](const auto& option) { return option.message.isEmpty(); };
        if (!std::ranges::all_of(table.user_options, is_taken)) is_set = false;
    }
    // Needs the result of the whole first loop: if one option of one table was refused, no table
    // stores its options, and each goes through apply_plugin_options instead. The errors from that
    // call are not shown, only those gathered above.
    for (const BREQ_PLUGIN_STRUCT& table : *tables) {
        QStringList known_errors;
        if (is_set)
            table.store_user_options();
        else
            apply_plugin_options(table.info, &known_errors);
    }
    show_plugin_errors(errors);
    return is_set;
}
