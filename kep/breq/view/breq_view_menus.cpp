/*
 * Opens the view's context menus and brings menus and actions up to date with the selection, the
 * mode and the samples. contextMenuEvent first records what was clicked, in m_context_sample,
 * m_menu_level and the selection, and only then runs a menu, because the update methods and the
 * menu's actions work from these members. The on_update methods set what is enabled and checked;
 * the others carry out a command.
 */
#include "controller/breq_tx_manager.h"
#include "dialog/breq_time_units_dlg.h"
#include "view/breq_node.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <mivq_action_enum.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_mnemonics_table.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <QActionGroup>
#include <QContextMenuEvent>
#include <QMenu>
#include <utility>
#include <zeb_manager.h>

void BREQ_VIEW::contextMenuEvent(QContextMenuEvent* event) {
    if (!m_host) return;
    event->accept(); // also where there is no menu: the window has one of its own
    const BREQ_GRID grid = make_grid();
    if (event->reason() == QContextMenuEvent::Keyboard) {
        // The menu key means what is selected, though its event tells the middle of the view.
        QPoint place(0, grid.get_header_height());
        // The menu opens under the first selected node that has a cell in the grid, or just below
        // the header if none has.
        for (const int node : get_selected_nodes())
            if (const BREQ_CELL cell = grid.get_cell(breq_get_node_row(node), BREQ_COLUMN_NAME)) {
                place = cell.frame.bottomLeft();
                break;
            }
        m_context_menus[BREQ_COLUMN_NAME]->exec(mapToGlobal(place));
        return;
    }
    const BREQ_CELL cell = grid.hit_test(event->pos());
    const bool is_node = cell.row >= BREQ_HEADER_ROWS;
    if (cell.column == BREQ_COLUMN_WAVE) {
        if (is_node) return;
        const BREQ_TIME_AXIS axis = make_axis(grid);
        // A click on a time bar means exactly the bar's sample; elsewhere the nearest sample is
        // taken.
        const int bar = find_time_bar(axis, event->pos());
        m_context_sample =
            bar < 0 ? axis.get_nearest_sample_at(event->pos().x()) : m_time_bars.get_samples()[bar];
    }
    // on_update_trigger_condition_menu asks for this level, so it must be set before the menu
    // opens.
    if (is_node && breq_is_level_column(cell.column)) m_menu_level = breq_get_column_level(cell.column);
    const int node = breq_get_row_node(cell.row);
    if (is_node) {
        // A click inside the selection keeps it, so that the menu applies to all selected nodes; a
        // click outside starts a new one.
        if (!m_selection.is_selected(node)) m_selection.clear();
        m_selection.click(node, grid.get_node_count(), {});
        m_host->update_menus();
        update();
    }
    // Header cells other than that of the waves, places outside the cells and columns without a
    // menu get the menu of the names.
    const bool has_own_menu =
        cell && (is_node || cell.column == BREQ_COLUMN_WAVE) && m_context_menus.contains(cell.column);
    m_context_menus[has_own_menu ? cell.column : BREQ_COLUMN_NAME]->exec(event->globalPos());
}

void BREQ_VIEW::on_update_plugin_menu() {
    QMenu* menu = m_host->get_plugin_menu();
    auto* group = menu->property("action group").value<QActionGroup*>();
    menu->clear();
    for (const QString& name : BREQ_TX_MANAGER::get_plugin_names()) {
        // Qt takes a single ampersand for a shortcut mark, so "A&B" must be passed as "A&&B". The
        // data keeps the plain name.
        QAction* action = menu->addAction(QString(name).replace('&', "&&"));
        action->setData(name);
        action->setEnabled(ZEB_MANAGER::get_zeb_manager()->is_project_open());
        if (group) group->addAction(action);
    }
}

void BREQ_VIEW::on_update_trigger_condition_menu() {
    // The group owns its actions, so deleting it also takes them out of the menu. The pointer is
    // cleared because add_symbols may not make a new group.
    delete m_symbol_group; // with the symbols of the last opening
    m_symbol_group = nullptr;
    const std::vector<int> nodes = get_selected_nodes();
    MVR_TX_SIGNAL_NODES* list = m_manager->is_empty() ? nullptr : m_manager->get_nodes(-1);
    // The order matters: the list is null when the manager is empty, and the lambda uses it. One
    // selected node with a trigger at this level is enough, and an empty selection allows nothing.
    const bool is_allowed = is_edit_allowed() && list && m_manager->is_pattern_enabled(m_menu_level) &&
                            !m_manager->is_advanced_trigger(m_menu_level, -1) &&
                            std::ranges::any_of(nodes, [&](int node) {
                                return BREQ_NODE(m_manager, list, node).is_trigger_enabled_at(m_menu_level);
                            });
    // One action leads to its whole group, so all conditions are switched together.
    for (QAction* action : m_manager->get_action(MIVQ_CONDITION_DONT_CARE_ACTION)->actionGroup()->actions())
        action->setEnabled(is_allowed);
    update_context_menu(BREQ_COLUMN_CONDITIONAL, is_allowed);
    if (is_allowed) add_symbols(nodes);
}

// The symbols of a mnemonic table that all selected buses have in common.
void BREQ_VIEW::add_symbols(const std::vector<int>& nodes) {
    QString table_name;
    // The first node that is no bus, has no table or has another table than those before ends this
    // without symbols. The caller has made sure that at least one node is selected.
    for (const int node : nodes) {
        QString name;
        if (!m_manager->is_group_node(node) || !m_manager->get_node_mnemonics_table_name(node, &name) ||
            name.isEmpty() || (!table_name.isEmpty() && name != table_name))
            return;
        table_name = name;
    }
    const MVR_DATA_MNEMONICS* tables = m_manager->get_tx_session()->get_data_session()->get_mnemonics();
    const MVR_DATA_MNEMONICS_TABLE* table =
        tables ? tables->find_table(table_name.toUtf8().constData()) : nullptr;
    if (!table || table->get_num_entries() == 0) return;
    m_symbol_group = new QActionGroup(this);
    connect(m_symbol_group, &QActionGroup::triggered, this, &BREQ_VIEW::on_mnemonic);
    // The separator belongs to the group too, so it goes away with the symbols.
    m_symbol_group->addAction(new QAction(m_symbol_group))->setSeparator(true);
    for (int i = 0; i < table->get_num_entries(); ++i) {
        const QString value = QString::fromUtf8(table->get_value(i));
        const QString text = value + " : " + QString::fromUtf8(table->get_first_symbol(i));
        // The action's data is the bare value: one shown as "01 : RUN" carries "01".
        m_symbol_group->addAction(QString(text).replace('&', "&&"))->setData(value);
    }
    m_context_menus[BREQ_COLUMN_CONDITIONAL]->addActions(m_symbol_group->actions());
}

// --- how names and positions are shown ---

void BREQ_VIEW::on_update_alignment() {
    const bool is_left = m_manager->cfg_align_left();
    for (const MIVQ_ACTION_ENUM id : {MIVQ_ALIGN_LEFT_ACTION, MIVQ_ALIGN_RIGHT_ACTION}) {
        QAction* action = m_manager->get_action(id);
        action->setEnabled(!m_manager->is_empty());
        // Comparing the two truths checks exactly one of the pair, and neither while there is
        // nothing to align.
        action->setChecked(!m_manager->is_empty() && is_left == (id == MIVQ_ALIGN_LEFT_ACTION));
    }
}

void BREQ_VIEW::on_view_align_left() {
    m_manager->set_cfg_align_left(true);
    update();
}

void BREQ_VIEW::on_view_align_right() {
    m_manager->set_cfg_align_left(false);
    update();
}

void BREQ_VIEW::on_update_sample_numbers() {
    QAction* action = m_manager->get_action(MIVQ_SAMPLE_NUMBERS_ACTION);
    action->setCheckable(true);
    action->setEnabled(get_sample_depth() > 0);
    // The opposite of the check in on_update_time_units: while there are samples, numbers count as
    // shown whenever times are not.
    action->setChecked(action->isEnabled() && !get_time_units().are_shown);
}

void BREQ_VIEW::on_sample_numbers() {
    BREQ_TIME_UNITS units = get_time_units();
    // Only the display is switched off; the period and unit are stored again for later. If times
    // were not shown, nothing is written.
    if (std::exchange(units.are_shown, false)) set_time_units(get_clock(), units);
}

void BREQ_VIEW::on_time_units() {
    const std::string clock = get_clock(); // a run may bring another one meanwhile
    const BREQ_TIME_UNITS units = get_time_units();
    // The dialog starts from the known period, which may be one that another instance has for this
    // clock. Confirming it also switches the times on.
    const auto dialog = breq_run_dialog(new BREQ_TIME_UNITS_DLG(this, units.sample_period, units.unit));
    if (dialog && dialog->result()) set_time_units(clock, {true, dialog->get_period(), dialog->get_unit()});
}

void BREQ_VIEW::on_update_time_units() {
    QAction* action = m_manager->get_action(MIVQ_TIME_UNITS_ACTION);
    action->setCheckable(true);
    // Samples without times can't have them shown, even if a period is known for the clock.
    action->setEnabled(get_sample_depth() > 0 && get_samples().has_times());
    action->setChecked(action->isEnabled() && get_time_units().are_shown);
}
