/*
 * Binds the manager's actions to the view through one table, ACTIONS, whose rows say where a
 * command stands, who runs it and how its state is found. make_actions() builds the context menus
 * from it, and get_window_actions() gives the window its parts in the same order. When a context
 * menu is about to open, the rows of its column are asked anew whether they are possible. Rows of
 * the owner FOCUS are connected in focusInEvent() and cut off in focusOutEvent();
 * m_action_connections, empty or not, tells the other methods which of the two came last.
 */
#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <mivq_action_enum.h>
#include <mivq_icons.h>
#include <mivq_locate_menu.h>
#include <QActionGroup>
#include <QApplication>
#include <QFocusEvent>
#include <QMenu>
#include <utility>
#include <zeb_manager.h>

// The commands of the view: where they stand, when they are possible and what they do.

struct BREQ_VIEW::ACTION {
    // Decides who connects the slot and when: VIEW and DATA_TAB rows are connected for good in
    // make_actions(), FOCUS rows only while the view is served, and FRAME_WND rows not at all
    // here.
    enum OWNER {
        VIEW,      // nobody else uses it
        DATA_TAB,  // the same, while that tab is shown: after a run the focus may be anywhere
        FOCUS,     // serves whatever has the keyboard focus
        FRAME_WND, // the same, but the window itself runs it
    };
    // Each value but IN_MENU also asks for a separator in front, which is left out where the entry
    // would be the first of its menu. The last two put a submenu before the entry as well, but
    // only in the context menu.
    enum PLACE { IN_MENU, BEHIND_SEPARATOR, BEHIND_PLUGIN_MENU, BEHIND_LOCATE_MENU };

    MIVQ_ACTION_ENUM id;
    int column; // whose context menu has it
    PLACE place;
    // Null in the rows that have a refresh, so it may be called only where that is missing;
    // update_action() keeps to this.
    bool (BREQ_VIEW::*is_enabled)();
    // Null in the rows of FRAME_WND, which must therefore never be connected here.
    void (BREQ_VIEW::*slot)();
    WINDOW_MENU window_menu = NO_WINDOW_MENU;
    // Rows that end before this field belong to FOCUS.
    OWNER owner = FOCUS;
    void (BREQ_VIEW::*refresh)() = nullptr; // sets the check mark, too, in place of is_enabled
};

namespace {

// The conditions that a signal can wait for, in the order of the menu.
struct CONDITION_ACTION {
    MIVQ_ACTION_ENUM id;
    // Goes to the manager together with the id when the action is fetched.
    MVR_DATA_TRIGGER_CONDITION condition;
    MIVQ_ICON_ENUM icon;
};
constexpr CONDITION_ACTION CONDITION_ACTIONS[] = {
    {MIVQ_CONDITION_DONT_CARE_ACTION, MVR_CTYPE_DONT_CARE, MIVQ_ICON_DONT_CARE},
    {MIVQ_CONDITION_LOW_ACTION, MVR_CTYPE_LOW, MIVQ_ICON_LOW},
    {MIVQ_CONDITION_FALLING_ACTION, MVR_CTYPE_FALLING_EDGE, MIVQ_ICON_FALLING_EDGE},
    {MIVQ_CONDITION_RISING_ACTION, MVR_CTYPE_RISING_EDGE, MIVQ_ICON_RISING_EDGE},
    {MIVQ_CONDITION_HIGH_ACTION, MVR_CTYPE_HIGH, MIVQ_ICON_HIGH},
    {MIVQ_CONDITION_EITHER_ACTION, MVR_CTYPE_EITHER_EDGE, MIVQ_ICON_EITHER_EDGE},
};

// Groups of actions that serve the focused view, named by one of them.
struct GROUP_SLOT {
    // Any member would do, since the group is found through the action's actionGroup(). It has to
    // be in its group before the view gets the focus, or the group stays unserved.
    MIVQ_ACTION_ENUM id;
    void (BREQ_VIEW::*slot)(QAction*);
};
// These actions have no row in ACTIONS, so whatever connects, updates or disables by that table
// has to treat them separately.
constexpr GROUP_SLOT GROUP_SLOTS[] = {
    {MIVQ_MSB_FIRST_ACTION, &BREQ_VIEW::on_bus_order},
    {MIVQ_FORMAT_HEX_ACTION, &BREQ_VIEW::on_bus_display_format},
    {MIVQ_CONDITION_DONT_CARE_ACTION, &BREQ_VIEW::on_trigger_condition},
};

} // namespace

// In the order of all menus.
const BREQ_VIEW::ACTION BREQ_VIEW::ACTIONS[] = {
    {MIVQ_DELETE_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::on_update_edit_delete, nullptr,
     EDIT_MENU, ACTION::FRAME_WND},
    {MIVQ_SELECT_ALL_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::on_update_edit_select_all,
     nullptr, EDIT_MENU, ACTION::FRAME_WND},
    {MIVQ_FIND_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_SEPARATOR, &BREQ_VIEW::can_find_node, nullptr,
     EDIT_MENU, ACTION::FRAME_WND},
    {MIVQ_FIND_NEXT_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::can_find_node, nullptr, EDIT_MENU,
     ACTION::FRAME_WND},
    {MIVQ_FIND_BUS_VALUE_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_SEPARATOR, &BREQ_VIEW::can_find_bus_value,
     &BREQ_VIEW::on_find_bus_value, EDIT_MENU_SEARCH},
    {MIVQ_FIND_NEXT_BUS_VALUE_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::can_find_next_bus_value,
     &BREQ_VIEW::on_find_next_bus_value, EDIT_MENU_SEARCH},
    {MIVQ_FIND_PREVIOUS_BUS_VALUE_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU,
     &BREQ_VIEW::can_find_next_bus_value, &BREQ_VIEW::on_find_previous_bus_value, EDIT_MENU_SEARCH},
    {MIVQ_NODE_INSERT_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_PLUGIN_MENU, &BREQ_VIEW::can_insert_nodes,
     &BREQ_VIEW::on_node_insert, EDIT_MENU_INSERT},
    {MIVQ_PLUGIN_OPTIONS_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::on_update_plugin_options,
     &BREQ_VIEW::on_plugin_options, EDIT_MENU_INSERT},
    {MIVQ_NODE_ADD_STATE_MACHINE_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::can_insert_nodes, &BREQ_VIEW::on_node_add_state_machine, EDIT_MENU_INSERT},
    {MIVQ_RECREATE_MNEMONICS_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::can_make_mnemonics,
     &BREQ_VIEW::on_node_recreate_state_machine_mnemonics, EDIT_MENU_INSERT},
    {MIVQ_ALIAS_SET_ACTION, BREQ_COLUMN_ALIAS, ACTION::IN_MENU, &BREQ_VIEW::on_update_node_set_alias,
     &BREQ_VIEW::on_node_set_alias, EDIT_MENU_NODES},
    {MIVQ_ALIAS_REMOVE_ACTION, BREQ_COLUMN_ALIAS, ACTION::IN_MENU, &BREQ_VIEW::on_update_node_remove_alias,
     &BREQ_VIEW::on_node_remove_alias, EDIT_MENU_NODES},
    {MIVQ_NODE_GROUP_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_LOCATE_MENU, &BREQ_VIEW::on_update_node_group,
     &BREQ_VIEW::on_node_group, EDIT_MENU_NODES},
    {MIVQ_NODE_UNGROUP_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::on_update_node_ungroup,
     &BREQ_VIEW::on_node_ungroup, EDIT_MENU_NODES},
    {MIVQ_NODE_RENAME_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, &BREQ_VIEW::on_update_node_rename,
     &BREQ_VIEW::on_node_rename, EDIT_MENU_NODES},
    {MIVQ_DATA_ENABLE_ACTION, BREQ_COLUMN_DATA_ENABLE, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::on_update_data_enable, &BREQ_VIEW::on_data_enable, EDIT_MENU_NODES},
    {MIVQ_DATA_DISABLE_ACTION, BREQ_COLUMN_DATA_ENABLE, ACTION::IN_MENU, &BREQ_VIEW::on_update_data_disable,
     &BREQ_VIEW::on_data_disable, EDIT_MENU_NODES},
    {MIVQ_TRIGGER_ENABLE_ACTION, BREQ_COLUMN_TRIGGER_ENABLE, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::on_update_trigger_enable, &BREQ_VIEW::on_trigger_enable, EDIT_MENU_NODES},
    {MIVQ_TRIGGER_DISABLE_ACTION, BREQ_COLUMN_TRIGGER_ENABLE, ACTION::IN_MENU,
     &BREQ_VIEW::on_update_trigger_disable, &BREQ_VIEW::on_trigger_disable, EDIT_MENU_NODES},
    {MIVQ_STORAGE_ENABLE_ACTION, BREQ_COLUMN_STORAGE_ENABLE, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::on_update_storage_enable, &BREQ_VIEW::on_storage_enable, EDIT_MENU_NODES},
    {MIVQ_STORAGE_DISABLE_ACTION, BREQ_COLUMN_STORAGE_ENABLE, ACTION::IN_MENU,
     &BREQ_VIEW::on_update_storage_disable, &BREQ_VIEW::on_storage_disable, EDIT_MENU_NODES},
    {MIVQ_TRANSITION_ENABLE_ACTION, BREQ_COLUMN_TRANSITIONAL, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::on_update_transition_enable, &BREQ_VIEW::on_transition_enable, EDIT_MENU_NODES},
    {MIVQ_TRANSITION_DISABLE_ACTION, BREQ_COLUMN_TRANSITIONAL, ACTION::IN_MENU,
     &BREQ_VIEW::on_update_transition_disable, &BREQ_VIEW::on_transition_disable, EDIT_MENU_NODES},
    {MIVQ_MNEMONIC_SETUP_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_SEPARATOR, &BREQ_VIEW::can_set_up_mnemonics,
     &BREQ_VIEW::on_mnemonic_table_setup, EDIT_MENU_SETUP, ACTION::VIEW},
    {MIVQ_LIST_VIEW_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_SEPARATOR, &BREQ_VIEW::can_list_samples,
     &BREQ_VIEW::show_list_view},
    {MIVQ_INVERT_SIGNAL_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_SEPARATOR, nullptr,
     &BREQ_VIEW::on_invert_signal, NO_WINDOW_MENU, ACTION::FOCUS, &BREQ_VIEW::update_invert_action},
    {MIVQ_ALIGN_LEFT_ACTION, BREQ_COLUMN_NAME, ACTION::BEHIND_SEPARATOR, nullptr,
     &BREQ_VIEW::on_view_align_left, NO_WINDOW_MENU, ACTION::FOCUS, &BREQ_VIEW::on_update_alignment},
    {MIVQ_ALIGN_RIGHT_ACTION, BREQ_COLUMN_NAME, ACTION::IN_MENU, nullptr, &BREQ_VIEW::on_view_align_right,
     NO_WINDOW_MENU, ACTION::FOCUS, &BREQ_VIEW::on_update_alignment},

    {MIVQ_INSERT_TRIGGER_VALUE_ACTION, BREQ_COLUMN_CONDITIONAL, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::on_update_insert_trigger_value, &BREQ_VIEW::on_insert_trigger_value},

    {MIVQ_TIME_BAR_INSERT_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU, &BREQ_VIEW::on_update_insert_time_bar,
     &BREQ_VIEW::on_insert_time_bar},
    {MIVQ_TIME_BAR_DELETE_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU, &BREQ_VIEW::on_update_delete_time_bar,
     &BREQ_VIEW::on_delete_time_bar},
    {MIVQ_TIME_BAR_DELETE_ALL_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU,
     &BREQ_VIEW::on_update_delete_all_time_bars, &BREQ_VIEW::on_delete_all_time_bars},
    {MIVQ_MASTER_TIME_BAR_INSERT_ACTION, BREQ_COLUMN_WAVE, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::on_update_insert_master_time_bar, &BREQ_VIEW::on_insert_master_time_bar},
    {MIVQ_MASTER_TIME_BAR_MAKE_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU,
     &BREQ_VIEW::on_update_set_as_master_time_bar, &BREQ_VIEW::on_insert_master_time_bar},
    {MIVQ_MASTER_TIME_BAR_MOVE_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU,
     &BREQ_VIEW::on_update_move_master_time_bar, &BREQ_VIEW::on_move_master_time_bar},
    {MIVQ_SAMPLE_NUMBERS_ACTION, BREQ_COLUMN_WAVE, ACTION::BEHIND_SEPARATOR, nullptr,
     &BREQ_VIEW::on_sample_numbers, NO_WINDOW_MENU, ACTION::FOCUS, &BREQ_VIEW::on_update_sample_numbers},
    {MIVQ_TIME_UNITS_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU, nullptr, &BREQ_VIEW::on_time_units,
     NO_WINDOW_MENU, ACTION::FOCUS, &BREQ_VIEW::on_update_time_units},
    {MIVQ_FIT_IN_WINDOW_ACTION, BREQ_COLUMN_WAVE, ACTION::BEHIND_SEPARATOR,
     &BREQ_VIEW::on_update_fit_in_window, &BREQ_VIEW::on_fit_in_window, VIEW_MENU, ACTION::DATA_TAB},
    {MIVQ_ZOOM_IN_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU, &BREQ_VIEW::on_update_zoom_in,
     &BREQ_VIEW::on_zoom_in, VIEW_MENU, ACTION::DATA_TAB},
    {MIVQ_ZOOM_OUT_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU, &BREQ_VIEW::on_update_zoom_out,
     &BREQ_VIEW::on_zoom_out, VIEW_MENU, ACTION::DATA_TAB},
    {MIVQ_CENTER_ON_TRIGGER_ACTION, BREQ_COLUMN_WAVE, ACTION::IN_MENU,
     &BREQ_VIEW::on_update_center_on_trigger, &BREQ_VIEW::on_center_on_trigger, VIEW_MENU, ACTION::DATA_TAB},
};

// Gives the ids in table order. For EDIT_MENU that is delete, select all, separator, find, find
// next. EDIT_MENU_INSERT starts with a row that is BEHIND_PLUGIN_MENU, but as nothing precedes it
// there, no separator comes first; the caller has to set the parts apart itself.
std::vector<MIVQ_ACTION_ENUM> BREQ_VIEW::get_window_actions(WINDOW_MENU menu) {
    std::vector<MIVQ_ACTION_ENUM> ids;
    for (const ACTION& row : ACTIONS) {
        if (row.window_menu != menu) continue;
        if (row.place != ACTION::IN_MENU && !ids.empty()) ids.push_back(MIVQ_SEPARATOR_ACTION);
        ids.push_back(row.id);
    }
    return ids;
}

// Needs a host, whose menus become submenus here. The menus of all columns named in ACTIONS have
// to be made before the loop over the table, and what is not in the table is added before or after
// it, depending on where it shall stand.
void BREQ_VIEW::make_actions() {
    const auto make_menu = [this](int column, void (BREQ_VIEW::*refresh)()) {
        auto* menu = m_context_menus[column] = new QMenu(this);
        connect(menu, &QMenu::aboutToShow, this, refresh);
        return menu;
    };
    // A QActionGroup is exclusive unless told otherwise, so checking one of these actions unchecks
    // the other. The returned list serves callers that add the actions to a menu themselves.
    const auto make_group = [this](std::initializer_list<MIVQ_ACTION_ENUM> ids) {
        auto* group = new QActionGroup(this);
        for (const MIVQ_ACTION_ENUM id : ids)
            group->addAction(m_manager->get_action(id))->setCheckable(true);
        return group->actions();
    };
    make_menu(BREQ_COLUMN_ALIAS, &BREQ_VIEW::on_update_alias_menu);
    make_menu(BREQ_COLUMN_DATA_ENABLE, &BREQ_VIEW::on_update_data_menu);
    make_menu(BREQ_COLUMN_TRIGGER_ENABLE, &BREQ_VIEW::on_update_trigger_menu);
    make_menu(BREQ_COLUMN_STORAGE_ENABLE, &BREQ_VIEW::on_update_storage_menu);
    make_menu(BREQ_COLUMN_TRANSITIONAL, &BREQ_VIEW::on_update_transition_menu);
    make_menu(BREQ_COLUMN_WAVE, &BREQ_VIEW::on_update_waveform_menu);
    QMenu* names = make_menu(BREQ_COLUMN_NAME, &BREQ_VIEW::on_update_name_menu);
    QMenu* levels = make_menu(BREQ_COLUMN_CONDITIONAL, &BREQ_VIEW::on_update_trigger_condition_menu);
    levels->setStyleSheet("QMenu { menu-scrollable: 1; }"); // columns of symbols would cover the screen
    // All these columns point to the same menu, so a change to it shows in each of them, and one
    // handler brings it up to date whichever column it is opened for.
    for (int column = BREQ_COLUMN_START; column <= BREQ_COLUMN_LEVEL_9; ++column)
        m_context_menus[column] = levels;

    // Added before the table's rows, so the conditions head the menu and the entry for a trigger
    // value gets its separator. They are not connected here: focusInEvent() finds this group
    // through one of its actions.
    auto* conditions = new QActionGroup(this);
    for (const CONDITION_ACTION& row : CONDITION_ACTIONS)
        conditions->addAction(m_manager->get_action(row.id, static_cast<int>(row.condition)))
            ->setIcon(mivq_get_icon(row.icon));
    levels->addActions(conditions->actions());

    // Only the grouping matters here, and the list is dropped: both actions have rows in ACTIONS,
    // which put them into the menu.
    make_group({MIVQ_ALIGN_LEFT_ACTION, MIVQ_ALIGN_RIGHT_ACTION});
    for (const ACTION& row : ACTIONS) {
        QAction* action = m_manager->get_action(row.id);
        if (row.owner == ACTION::VIEW) connect(action, &QAction::triggered, this, row.slot);
        // The mode is asked at the moment of the click, since the connection stays while the user
        // changes tabs; on the Setup tab the command does nothing.
        if (row.owner == ACTION::DATA_TAB)
            connect(action, &QAction::triggered, this, [this, slot = row.slot] {
                if (m_manager->is_data_mode()) (this->*slot)();
            });
        // The index operator of the map would add a null pointer for a column without a menu, so a
        // row with a new column needs a make_menu() above.
        QMenu* menu = m_context_menus[row.column];
        // Data enable, for example, is BEHIND_SEPARATOR but the first of its column, so its
        // context menu starts without a separator; in EDIT_MENU_NODES the same row follows the
        // rename and does get one.
        if (row.place != ACTION::IN_MENU && !menu->isEmpty()) menu->addSeparator();
        if (row.place == ACTION::BEHIND_PLUGIN_MENU) menu->addMenu(m_host->get_plugin_menu());
        // The submenu stands between two separators: the group entry comes after separator, locate
        // menu, separator, while the insert entry follows the plugin menu directly.
        if (row.place == ACTION::BEHIND_LOCATE_MENU) {
            menu->addMenu(m_host->get_locate_menu());
            menu->addSeparator();
        }
        menu->addAction(action);
    }
    names->addSeparator();
    // The bus orders have no rows in ACTIONS, so they are added by hand, and their clicks arrive
    // through GROUP_SLOTS.
    names->addActions(make_group({MIVQ_MSB_FIRST_ACTION, MIVQ_LSB_FIRST_ACTION}));
    names->addSeparator();
    names->addMenu(m_host->get_bus_display_format_menu());
    serve_shared_menus();
}

// Those that the view has in common with the window.
void BREQ_VIEW::serve_shared_menus() {
    // These connections last as long as the view and don't depend on the focus, unlike those of
    // the table's FOCUS rows.
    QMenu* plugins = m_host->get_plugin_menu();
    connect(plugins, &QMenu::aboutToShow, this, &BREQ_VIEW::on_update_plugin_menu);
    // The host's menu carries its group as a dynamic property. Without one the value is null, and
    // then choosing a plugin does not reach the view.
    if (auto* group = plugins->property("action group").value<QActionGroup*>())
        connect(group, &QActionGroup::triggered, this, &BREQ_VIEW::on_plugin);
    MIVQ_LOCATE_MENU* locate = m_host->get_locate_menu();
    connect(locate, &QMenu::aboutToShow, this, &BREQ_VIEW::on_update_locate);
    connect(locate, &MIVQ_LOCATE_MENU::locate_triggered, this, &BREQ_VIEW::on_locate);
    connect(locate->get_locate_in_design_file_action(), &QAction::triggered, this,
            &BREQ_VIEW::on_locate_design_file);
    connect(m_host->get_bus_display_format_menu(), &QMenu::aboutToShow, this,
            &BREQ_VIEW::on_update_bus_display_format_menu);
}

// --- states ---

void BREQ_VIEW::update_action(const ACTION& row) {
    // A refresh comes first because its rows have no is_enabled; it has to set the enabled state
    // by itself, along with any check mark.
    if (row.refresh)
        (this->*row.refresh)();
    else
        m_manager->enable_action(row.id, (this->*row.is_enabled)());
}

// When not allowed, the rows of the column are disabled without being asked, and check marks stay
// as they are. A column without rows is no error.
void BREQ_VIEW::update_context_menu(int column, bool is_allowed) {
    if (!m_host) return;
    for (const ACTION& row : ACTIONS) {
        if (row.column != column) continue;
        if (is_allowed)
            update_action(row);
        else
            m_manager->enable_action(row.id, false);
    }
}

// Without the focus only VIEW rows are touched, which here means the mnemonic setup; the state of
// the others is left to whoever has the focus. Rows of VIEW_MENU are skipped, as they belong to
// the waveform column and are updated with it.
void BREQ_VIEW::on_update_edit_menu() {
    if (!m_host) return;
    for (const ACTION& row : ACTIONS)
        if (row.window_menu != NO_WINDOW_MENU && row.window_menu != VIEW_MENU &&
            (row.owner == ACTION::VIEW || has_actions()))
            update_action(row);
    // Also done without the focus when the manager is empty: can_insert_nodes() is false then, so
    // the menu gets disabled even if nobody clicks into the view.
    if (has_actions() || m_manager->is_empty())
        m_host->get_plugin_menu()->setEnabled(can_insert_nodes() && BREQ_TX_MANAGER::get_plugin_count() > 0);
    if (!has_actions()) return;
    on_update_bus_order(MIVQ_MSB_FIRST_ACTION);
    on_update_bus_order(MIVQ_LSB_FIRST_ACTION);
    // An open menu is left alone; its aboutToShow has already brought it up to date.
    if (!m_host->get_bus_display_format_menu()->isVisible()) on_update_bus_display_format_menu();
}

// Both calls are needed: the first covers the plugin menu, bus orders and display formats, which
// have no rows, and the second the rows that are in no window menu, such as the list view and the
// alignment. Rows that belong to both are merely updated twice.
void BREQ_VIEW::on_update_name_menu() {
    if (!has_actions()) return;
    on_update_edit_menu();
    update_context_menu(BREQ_COLUMN_NAME);
}

// One shown node settles the answer, so a local grid is filled only up to the first instead of
// laying out the whole list.
bool BREQ_VIEW::can_find_node() {
    BREQ_GRID grid;
    add_nodes(&grid, true); // each update of the menus asks
    return grid.get_shown_nodes_before(grid.get_row_count()) > 0;
}

// The order matters: the current instance (-1) is asked about only after the manager is known not
// to be empty.
bool BREQ_VIEW::can_make_mnemonics() {
    return !m_manager->is_empty() && !m_manager->is_instance_acquiring(-1) &&
           ZEB_MANAGER::get_zeb_manager()->is_project_open();
}

// Stricter than can_make_mnemonics(): mnemonics can be recreated while the structure is locked,
// but nodes can't be inserted.
bool BREQ_VIEW::can_insert_nodes() {
    return can_make_mnemonics() && is_structure_edit_allowed();
}

// The mode is tested first, so that on the Setup tab a menu update doesn't have the samples
// brought up to date.
bool BREQ_VIEW::can_list_samples() {
    return m_manager->is_data_mode() && get_samples().get_depth() > 0;
}

// Asks neither for a running acquisition nor for an open project, so the setup stays possible in
// cases where can_make_mnemonics() says no.
bool BREQ_VIEW::can_set_up_mnemonics() {
    return !m_manager->is_empty() && !m_manager->is_advanced_mode();
}

// The table holds pointers to methods without parameters, so this one supplies the action.
void BREQ_VIEW::update_invert_action() {
    on_update_invert_signal(m_manager->get_action(MIVQ_INVERT_SIGNAL_ACTION));
}

// Lets the manager's command stand in the table, whose slots have to be methods of the view.
void BREQ_VIEW::on_node_insert() {
    m_manager->on_node_insert();
}

// --- keyboard focus ---

void BREQ_VIEW::focusInEvent(QFocusEvent*) {
    // The focus may come back from a menu without focusOutEvent() having cut the connections.
    // Connecting again would then run each slot twice per click.
    if (!m_host || has_actions()) return;
    for (const ACTION& row : ACTIONS)
        if (row.owner == ACTION::FOCUS)
            m_action_connections.append(
                connect(m_manager->get_action(row.id), &QAction::triggered, this, row.slot));
    // All connections have to be made before the states are updated below, because
    // on_update_edit_menu() passes over the FOCUS rows as long as has_actions() is false.
    for (const GROUP_SLOT& row : GROUP_SLOTS)
        if (QActionGroup* group = m_manager->get_action(row.id)->actionGroup())
            m_action_connections.append(connect(group, &QActionGroup::triggered, this, row.slot));
    // Their shortcuts work before a menu was opened.
    on_update_edit_menu();
    // Covers the time bars and the zoom, which the update of the edit menu leaves out.
    on_update_waveform_menu();
    update();
}

void BREQ_VIEW::focusOutEvent(QFocusEvent* event) {
    // A menu takes the focus for a moment, and its entries are meant for the view.
    if (QApplication::focusWidget() == this || event->reason() == Qt::MenuBarFocusReason ||
        event->reason() == Qt::PopupFocusReason)
        return;
    // The list is emptied before the loop starts, so has_actions() is false from here on and a
    // later focusInEvent() connects afresh.
    for (const QMetaObject::Connection& connection : std::exchange(m_action_connections, {}))
        disconnect(connection);
    // Nobody in the view would answer these actions now, so they must not look possible. VIEW and
    // DATA_TAB rows keep their state because they work without the focus, and FRAME_WND rows are
    // the window's to run.
    for (const ACTION& row : ACTIONS)
        if (row.owner == ACTION::FOCUS) m_manager->enable_action(row.id, false);
    for (const GROUP_SLOT& row : GROUP_SLOTS)
        if (QActionGroup* group = m_manager->get_action(row.id)->actionGroup())
            for (QAction* action : group->actions())
                action->setEnabled(false);
    update();
}
