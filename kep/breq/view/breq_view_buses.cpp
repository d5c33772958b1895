/*
 * Shows and changes how the selected buses are read: bit order, display format, trigger values and
 * inverted display. The on_update methods look at the selection and set or report the state of the
 * menu entries; the handlers work the selection out again and write through the manager. Edits run
 * under a BREQ_ACTION_GUARD. A display format entry carries its type in the action's data and a
 * table's name in a property, which is how the choice gets from the menu to the handler.
 */
#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_trigger_value_dlg.h"
#include "value/breq_radix.h"
#include "value/breq_trigger_value.h"
#include "view/breq_node.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <mivq_action_enum.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_mnemonics_table.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_nodes.h>
#include <QActionGroup>
#include <QMenu>

namespace {

// The name of a mnemonic table: what an entry shows may have marks for the keyboard.
constexpr char TABLE[] = "table";

} // namespace

std::vector<int> BREQ_VIEW::get_selected_groups() const {
    std::vector<int> nodes = get_selected_nodes();
    std::erase_if(nodes, [this](int node) { return !m_manager->is_group_node(node); });
    return nodes;
}

// Runs an edit on each selected group, as one step.
template <class EDIT> void BREQ_VIEW::edit_selected_groups(const EDIT& edit) {
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        // The list is made once, before the first edit, so an edit must not add, remove or move
        // nodes.
        for (const int group : get_selected_groups())
            edit(group);
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}

// --- bit order ---

// The tables of state machines are for the least significant bit first.
bool BREQ_VIEW::can_have_order(int group, bool lsb_to_msb) const {
    return lsb_to_msb || m_manager->get_nodes(-1)->get_signal_type(group) != MVR_STYPE_MACHINE;
}

void BREQ_VIEW::on_update_bus_order(MIVQ_ACTION_ENUM id) {
    // In advanced mode the list stays empty, which disables and unchecks the entry below without a
    // case of its own.
    std::vector<int> groups = m_manager->is_advanced_mode() ? std::vector<int>() : get_selected_groups();
    const bool is_lsb_first = id == MIVQ_LSB_FIRST_ACTION;
    // Machines drop out when the entry is for the most significant bit first. With a machine and a
    // plain bus selected it stays enabled for the bus, and on_bus_order skips the machine by the
    // same test.
    std::erase_if(groups, [&](int group) { return !can_have_order(group, is_lsb_first); });
    QAction* action = m_manager->get_action(id);
    action->setEnabled(!groups.empty());
    // all_of is true for an empty list, so without the first test an entry with no bus would be
    // checked.
    action->setChecked(!groups.empty() && std::ranges::all_of(groups, [&](int group) {
        bool lsb_to_msb = false;
        return m_manager->get_node_lsb_to_msb(group, &lsb_to_msb) && lsb_to_msb == is_lsb_first;
    }));
}

void BREQ_VIEW::on_bus_order(QAction* action) {
    const bool is_lsb_first = action == m_manager->get_action(MIVQ_LSB_FIRST_ACTION);
    edit_selected_groups([&](int group) {
        if (can_have_order(group, is_lsb_first)) m_manager->set_node_lsb_to_msb(group, is_lsb_first);
    });
}

// --- display format ---

void BREQ_VIEW::on_update_bus_display_format_menu() {
    if (!m_host) return;
    QMenu* menu = m_host->get_bus_display_format_menu();
    QActionGroup* group = m_manager->get_action(MIVQ_FORMAT_HEX_ACTION)->actionGroup();
    // The tables of the last update go.
    for (QAction* action : menu->actions())
        if (action->property(TABLE).isValid()) delete action;

    const std::vector<int> nodes = get_selected_groups();
    const bool is_enabled = !nodes.empty() && !m_manager->is_advanced_mode();
    // What all selected groups have in common, if anything.
    MVR_DATA_GROUP_DISPLAY_TYPE common = MVR_GTYPE_INVALID;
    QString common_table;
    // The first bus sets the common format and the others are compared with it. Hex, hex, binary
    // ends at the third with the invalid type, and so do two buses with different mnemonic tables.
    for (const int node : nodes) {
        MVR_DATA_GROUP_DISPLAY_TYPE type = MVR_GTYPE_INVALID;
        QString table;
        m_manager->get_node_group_display_type(node, &type);
        if (breq_get_radix(type).is_mnemonic) m_manager->get_node_mnemonics_table_name(node, &table);
        if (node != nodes.front() && (type != common || table != common_table)) {
            common = MVR_GTYPE_INVALID;
            common_table.clear();
            break;
        }
        common = type;
        common_table = table;
    }

    const bool is_exclusive = group->isExclusive();
    group->setExclusive(false); // or the checked entry can't be unchecked
    for (QAction* action : group->actions()) {
        const int type = action->data().toInt();
        action->setEnabled(is_enabled && (!breq_get_radix(type).chart || m_manager->is_data_mode()));
        action->setChecked(type == common);
    }
    bool has_separator = false;
    const auto add_table = [&](const QString& name, MVR_DATA_GROUP_DISPLAY_TYPE type) {
        // The separator gets the property too: it is valid even with a null string, so the next
        // update finds the separator and deletes it with the tables.
        if (!has_separator) menu->addSeparator()->setProperty(TABLE, QString());
        has_separator = true;
        // A menu takes a single & as a keyboard mark, so A&B is passed as A&&B; the property keeps
        // A&B for the manager.
        QAction* action = menu->addAction(QString(name).replace('&', "&&"));
        action->setProperty(TABLE, name);
        action->setData(static_cast<int>(type));
        action->setCheckable(true);
        action->setChecked(type == common && name == common_table);
        // A plug-in's table is shown, and checked if in use, but can't be chosen here.
        action->setEnabled(is_enabled && type == MVR_GTYPE_MNEMONICS);
        group->addAction(action);
    };
    const MVR_TX_SESSION* session = m_manager->get_tx_session();
    const bool has_tables = session && session->get_data_session()->has_mnemonics();
    const MVR_DATA_MNEMONICS* tables = has_tables ? session->get_data_session()->get_mnemonics() : nullptr;
    for (int i = 0; tables && i < tables->get_num_tables(); ++i)
        add_table(QString::fromUtf8(tables->get_table(i)->get_name()), MVR_GTYPE_MNEMONICS);
    for (const int node : nodes)
        if (QString name; m_manager->get_plugin_mnemonic_table_name_menu_string(&name, node))
            add_table(name, MVR_GTYPE_MNEMONICS_PLUG_IN);
    // The former setting returns only after the check marks are set.
    group->setExclusive(is_exclusive);
}

void BREQ_VIEW::on_bus_display_format(QAction* action) {
    const auto type = static_cast<MVR_DATA_GROUP_DISPLAY_TYPE>(action->data().toInt());
    edit_selected_groups([&](int group) {
        m_manager->set_node_group_display_type(group, type);
        if (type == MVR_GTYPE_MNEMONICS)
            m_manager->set_node_mnemonics_table_name(group, action->property(TABLE).toString());
    });
}

// --- conditions as values ---

// Of a letter for each bit, the most significant first; in the open action.
void BREQ_VIEW::set_trigger_pattern(int group, const QString& pattern) {
    // The type is mnemonics whatever format the bus shows, since the pattern has letters for bits,
    // not digits of a radix.
    const BREQ_TRIGGER_VALUE_BUS bus{MVR_GTYPE_MNEMONICS, get_group_width(group),
                                     m_manager->get_nodes(-1)->is_node_lsb_to_msb(group)};
    const std::vector<MVR_DATA_TRIGGER_CONDITION> conditions =
        breq_read_trigger_value(QString(), bus, pattern);
    // Nothing could be read: the bus keeps its conditions, and a caller's loop goes on with the
    // next one.
    if (conditions.empty())
        m_manager->tell(breq_msg_obreq_conversion_over_bounds(bus.width)); // its table is for wider buses
    else
        m_manager->set_trigger_conditions(conditions, group, m_menu_level, -1);
}

void BREQ_VIEW::on_mnemonic(QAction* action) {
    for (const int group : get_selected_groups()) {
        const BREQ_ACTION_GUARD guard(m_manager); // each bus is a step of its own
        // Zeros fill up on the left: 101 on a bus of 8 bits becomes 00000101. A longer text isn't
        // cut, but goes on to set_trigger_pattern as it is.
        set_trigger_pattern(group, action->data().toString().rightJustified(get_group_width(group), '0'));
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}

// One pattern goes to all groups, so they must agree in width: 8 and 8 will do, 8 and 4 won't.
bool BREQ_VIEW::on_update_insert_trigger_value() {
    const std::vector<int> groups = get_selected_groups();
    const int width = groups.empty() ? 0 : get_group_width(groups.front());
    return width > 0 &&
           std::ranges::all_of(groups, [&](int group) { return get_group_width(group) == width; });
}

void BREQ_VIEW::on_insert_trigger_value() {
    if (!on_update_insert_trigger_value()) return;
    const int group = get_selected_groups().back();
    const BREQ_NODE bus(m_manager, m_manager->get_nodes(-1), group);
    QString pattern = bus.get_trigger_pattern(m_menu_level).letters;
    // set_trigger_pattern takes the most significant bit first, so 001X of a bus with the least
    // significant first becomes X100.
    if (bus.is_lsb_to_msb()) std::ranges::reverse(pattern);
    auto* question = new BREQ_TRIGGER_VALUE_DLG(this, BREQ_TRIGGER_VALUE_DLG::INSERT_VALUE, pattern,
                                                get_group_width(group),
                                                m_manager->get_nodes(-1)->get_node_group_display_type(group));
    question->set_symbols([this](const QString& text) {
        const std::vector<int> groups = get_selected_groups(); // rows move
        return groups.empty() ? QString()
                              : m_manager->get_symbol_pattern(text, groups.back(), m_manager->get_nodes(-1));
    });
    const auto dialog = breq_run_dialog(question);
    if (!dialog || !dialog->result()) return;
    // The groups are looked up anew, as their numbers may have changed while the dialog was open.
    edit_selected_groups([&](int node) { set_trigger_pattern(node, dialog->get_pattern()); });
}

// --- inverted display ---

void BREQ_VIEW::on_update_invert_signal(QAction* action) {
    const std::vector<BREQ_NODE> nodes =
        m_manager->is_data_mode() ? get_selected_handles() : std::vector<BREQ_NODE>();
    action->setCheckable(true);
    action->setEnabled(!nodes.empty());
    action->setChecked(
        std::ranges::any_of(nodes, [](const BREQ_NODE& node) { return node.is_signal_inverted(); }));
}

void BREQ_VIEW::on_invert_signal() {
    if (!m_manager->is_data_mode()) return;
    std::vector<BREQ_NODE> nodes = get_selected_handles();
    // With A inverted and B not, the first call inverts both and the next one takes both back. A
    // mixed group counts as not inverted.
    const bool are_all_inverted = std::ranges::all_of(nodes, [](const BREQ_NODE& node) {
        bool is_mixed = false;
        return node.is_signal_inverted(&is_mixed) && !is_mixed;
    });
    const BREQ_ACTION_GUARD guard(m_manager);
    for (BREQ_NODE& node : nodes)
        node.set_signal_inverted(!are_all_inverted);
    update();
}
