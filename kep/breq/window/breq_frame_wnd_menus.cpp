/*
 * Fills the suite's menus and toolbars with the analyzer's actions and keeps their states up to
 * date. The actions belong to ids in the controller, so a state set there by id shows in the menu
 * entry, and the standard Edit entries are registered under such ids too. fill_menus runs once
 * from the constructor, before the layout widget exists; as a main window, the analyzer then
 * removes what it does not serve. Later the states are worked out anew whenever a menu is about to
 * show, and for the File menu also when the controller reports a change.
 */
#include "advanced/breq_object_widget.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_export_dlg.h"
#include "value/breq_radix.h"
#include "view/breq_view.h"
#include "window/breq_frame_wnd.h"
#include "window/breq_layout_widget.h"

#include <hob_assignment_menu.h>
#include <hob_edit_menu.h>
#include <hob_file_menu.h>
#include <hob_help_menu.h>
#include <hob_menu.h>
#include <hob_processing_menu.h>
#include <hob_project_menu.h>
#include <hob_tools_menu.h>
#include <hob_view_menu.h>
#include <hob_window_menu.h>
#include <mivq_action_enum.h>
#include <mivq_locate_menu.h>
#include <mvr_data_held_log.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <QActionGroup>
#include <QMenuBar>
#include <QScreen>

// What the analyzer has in the menus, toolbars and preferences of the suite.

void BREQ_FRAME_WND::fill_menus() {
    fill_file_menu();
    fill_edit_menu();

    HOB_VIEW_MENU* view = get_menu()->get_view_menu();
    view->menuAction()->setVisible(true);
    // The same list of ids is used in on_update_view_menu to disable these entries outside data
    // mode, so both follow a change to it.
    for (const MIVQ_ACTION_ENUM id : BREQ_VIEW::get_window_actions(BREQ_VIEW::VIEW_MENU))
        view->addAction(m_tx_manager->get_action(id));
    view->addSeparator();

    HOB_PROJECT_MENU* project = get_menu()->get_project_menu();
    project->menuAction()->setVisible(true);
    project->get_add_cur_file_action()->setVisible(true);

    HOB_PROCESSING_MENU* processing = get_menu()->get_processing_menu();
    processing->menuAction()->setVisible(true);
    // The separator and the run action after it mark where the analyzer's own entries begin;
    // trim_for_own_program drops what stands before the run action.
    processing->addSeparator();
    for (const MIVQ_ACTION_ENUM id :
         {MIVQ_WDK_RUN_ACTION, MIVQ_WDK_REPEAT_ACTION, MIVQ_WDK_STOP_ACTION, MIVQ_WDK_READ_DATA_ACTION})
        processing->addAction(m_tx_manager->get_action(id));

    connect(get_menu()->get_file_menu(), &QMenu::aboutToShow, this, &BREQ_FRAME_WND::on_update_file_menu);
    // Keys and toolbars work without the menu.
    connect(
        m_tx_manager.get(), &BREQ_TX_MANAGER::updated, this,
        [this](QObject*, int hint) {
            // Export and the two print actions depend on the data and on a running acquisition, so
            // their states must change even if nobody opens the File menu. The queued connection
            // lets the controller finish its own update first.
            if (breq_has_hint(hint, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER)) on_update_file_menu();
        },
        Qt::QueuedConnection);
    connect(get_menu()->get_edit_menu(), &QMenu::aboutToShow, this, &BREQ_FRAME_WND::on_update_edit_menu);
    connect(view, &QMenu::aboutToShow, this, &BREQ_FRAME_WND::on_update_view_menu);
}

void BREQ_FRAME_WND::fill_file_menu() {
    HOB_FILE_MENU* menu = get_menu()->get_file_menu();
    for (QAction* action :
         {menu->get_new_action(), menu->get_save_action(), menu->get_save_as_action(),
          menu->get_page_setup_action(), menu->get_print_preview_action(), menu->get_print_action()}) {
        // Enabled for a start; on_update_file_menu later sets the print and preview actions by the
        // data there is.
        action->setVisible(true);
        action->setEnabled(true);
    }
    if (!is_main_window()) {
        menu->insertSeparator(menu->get_save_action());
        menu->insertSeparator(menu->get_page_setup_action());
    }
    QAction* const export_action = m_tx_manager->get_action(MIVQ_EXPORT_ACTION);
    // The export action is placed after Save As, and the separator is then inserted in front of
    // it, which gives Save As, separator, Export.
    menu->insert_action_after(menu->get_save_as_action(), export_action);
    menu->insertSeparator(export_action);
    connect(export_action, &QAction::triggered, this, &BREQ_FRAME_WND::export_action);
}

void BREQ_FRAME_WND::fill_edit_menu() {
    HOB_EDIT_MENU* menu = get_menu()->get_edit_menu();
    // Pairs the controller's ids with the QAction objects that the suite's menu already has.
    // Sharing the objects keeps one state per command, whether it is set through the controller or
    // through the menu.
    const struct {
        MIVQ_ACTION_ENUM id;
        QAction* action;
    } shared[] = {
        {MIVQ_UNDO_ACTION, menu->get_undo_action()},
        {MIVQ_REDO_ACTION, menu->get_redo_action()},
        {MIVQ_CUT_ACTION, menu->get_cut_action()},
        {MIVQ_COPY_ACTION, menu->get_copy_action()},
        {MIVQ_PASTE_ACTION, menu->get_paste_action()},
        {MIVQ_DELETE_ACTION, menu->get_delete_action()},
        {MIVQ_SELECT_ALL_ACTION, menu->get_select_all_action()},
        {MIVQ_FIND_ACTION, menu->get_find_action()},
        {MIVQ_FIND_NEXT_ACTION, menu->get_find_next_action()},
        {MIVQ_REPLACE_ACTION, menu->get_replace_action()},
        {MIVQ_GOTO_ACTION, menu->get_goto_action()},
    };
    for (const auto& [id, action] : shared)
        m_tx_manager->insert_action(id, action);
    menu->menuAction()->setVisible(true);
    // Order matters: this shows the whole menu in a window that is not the main one, and the next
    // line hides Replace and Go To again, for which this window overrides no slot.
    if (!is_main_window()) menu->show_all_actions(menu->actions(), true);
    menu->show_all_actions({menu->get_replace_action(), menu->get_goto_action()}, false);

    // MIVQ_SEPARATOR_ACTION has no action of its own in the lists; it stands for a separator at
    // that place.
    const auto add = [&](QMenu* target, const std::vector<MIVQ_ACTION_ENUM>& ids) {
        for (const MIVQ_ACTION_ENUM id : ids) {
            if (id == MIVQ_SEPARATOR_ACTION)
                target->addSeparator();
            else
                target->addAction(m_tx_manager->get_action(id));
        }
    };
    const auto add_menu = [&](const QString& title, std::initializer_list<MIVQ_ACTION_ENUM> ids) {
        add(menu->addMenu(title), ids);
    };
    const auto add_part = [&](BREQ_VIEW::WINDOW_MENU part) {
        add(menu, BREQ_VIEW::get_window_actions(part));
    };
    add_part(BREQ_VIEW::EDIT_MENU_SEARCH);
    menu->addSeparator();
    // The plug-in menu and the display format menu are made by their getters on first use, so the
    // view gets the same objects that stand here.
    menu->addMenu(get_plugin_menu());
    add_part(BREQ_VIEW::EDIT_MENU_INSERT);
    add(menu, {MIVQ_SEPARATOR_ACTION, MIVQ_INSTANCE_ADD_ACTION, MIVQ_INSTANCE_DELETE_ACTION,
               MIVQ_INSTANCE_RENAME_ACTION, MIVQ_SEPARATOR_ACTION, MIVQ_POWER_UP_ENABLE_ACTION,
               MIVQ_POWER_UP_DISABLE_ACTION, MIVQ_TRIGGER_DUPLICATE_ACTION, MIVQ_SEPARATOR_ACTION});
    add_part(BREQ_VIEW::EDIT_MENU_NODES);
    menu->addSeparator();
    add_menu(tr("Bus &Bit Order"), {MIVQ_MSB_FIRST_ACTION, MIVQ_LSB_FIRST_ACTION});
    menu->addMenu(get_bus_display_format_menu());
    menu->addSeparator();
    add_part(BREQ_VIEW::EDIT_MENU_SETUP);
    add(menu, {MIVQ_LOG_SAVE_ACTION, MIVQ_LOG_ENABLE_ACTION, MIVQ_SEPARATOR_ACTION});
    add_menu(tr("Loc&k Mode"), {MIVQ_LOCK_MODE_A_ACTION, MIVQ_LOCK_MODE_B_ACTION});
}

QMenu* BREQ_FRAME_WND::get_plugin_menu() {
    if (!m_plugin_menu) {
        m_plugin_menu = new QMenu(tr("Add Nodes with Plug-In"), this);
        m_plugin_menu->setEnabled(false); // like the editor's actions, until the view serves it
        // The group travels as a property of the menu, so whoever has the menu can reach it
        // without another getter. It is still empty here.
        m_plugin_menu->setProperty("action group", QVariant::fromValue(new QActionGroup(this)));
    }
    return m_plugin_menu;
}

QMenu* BREQ_FRAME_WND::get_bus_display_format_menu() {
    if (m_bus_display_format_menu) return m_bus_display_format_menu;
    m_bus_display_format_menu = new QMenu(tr("Bus Displa&y Format"), this);
    // A QActionGroup is exclusive by default, so checking one display format unchecks the one
    // before.
    auto* group = new QActionGroup(this);
    m_bus_display_format_menu->setProperty("action group", QVariant::fromValue(group));
    for (const BREQ_RADIX& radix : breq_get_radixes()) {
        // A radix without an action cannot be chosen from the menu and is left out.
        if (!radix.action) continue;
        if (radix.chart == BREQ_BAR_CHART) m_bus_display_format_menu->addSeparator();
        // The radix type goes along with the id as a number when the controller is asked for the
        // action.
        QAction* action = m_tx_manager->get_action(radix.action, static_cast<int>(radix.type));
        action->setCheckable(true);
        m_bus_display_format_menu->addAction(group->addAction(action));
    }
    return m_bus_display_format_menu;
}

// Appends at the end of the menu. The trimming runs once, in the constructor, so entries added
// after it stay whatever they are.
void BREQ_FRAME_WND::add_to_view_menu(QAction* action) {
    get_menu()->get_view_menu()->addAction(action);
}

// As the main window of a program of its own, the analyzer keeps of the suite's menus and toolbars what it
// serves.
void BREQ_FRAME_WND::trim_for_own_program() {
    // actions() returns a list of its own, so removing entries during the loop does not disturb
    // it. An entry that is removed is not deleted, and its action can still be used elsewhere.
    const auto keep = [](QMenu* menu, auto&& is_kept) {
        for (QAction* action : menu->actions())
            if (!is_kept(action)) menu->removeAction(action);
    };
    constexpr int HEIGHT_WITH_MESSAGES = 800;
    // The message window takes height from the waveforms, so it opens at the start only on a
    // screen with enough room: 800 is enough, 799 is not.
    if (screen()->availableGeometry().height() >= HEIGHT_WITH_MESSAGES)
        on_message_window_action(); // opens it

    HOB_FILE_MENU* file = get_menu()->get_file_menu();
    // Submenus stand in the list by their menuAction(), since that is the object the File menu
    // holds for them.
    const QList<QAction*> project_entries =
        file->get_project_actions() + QList<QAction*>{file->get_new_action(),
                                                      file->get_save_all_action(),
                                                      file->get_file_properties_action(),
                                                      file->get_new_prj_wiz_action(),
                                                      file->get_open_project_action(),
                                                      file->get_save_project_action(),
                                                      file->get_close_project_action(),
                                                      file->get_cpfq_action(),
                                                      file->get_create_update_menu()->menuAction(),
                                                      file->get_project_menu()->menuAction()};
    keep(file, [&](QAction* action) { return !project_entries.contains(action); });

    HOB_VIEW_MENU* view = get_menu()->get_view_menu();
    QAction* const messages = view->get_message_window_action();
    QAction* const fit = m_tx_manager->get_action(MIVQ_FIT_IN_WINDOW_ACTION);
    view->insert_action_after(fit, messages);
    // The separator goes in front of the entry after the message action. If that action is the
    // last one, value() gives null for the index past the end, and insertSeparator then appends.
    view->insertSeparator(view->actions().value(view->actions().indexOf(messages) + 1));
    // Drops the submenus and keeps plain entries and separators.
    keep(view, [](const QAction* action) { return !action->menu(); });

    menuBar()->removeAction(get_menu()->get_project_menu()->menuAction());
    menuBar()->removeAction(get_menu()->get_assignment_menu()->menuAction());
    menuBar()->removeAction(get_menu()->get_window_menu()->menuAction());

    // The flag turns true at the run action and stays so. With the entries A, separator, Run,
    // Repeat, the first two go and the last two stay. This relies on the entries being visited in
    // menu order, and without the run action in the menu it would remove everything.
    bool is_reached = false;
    keep(get_menu()->get_processing_menu(), [&](const QAction* action) {
        is_reached = is_reached || action == m_tx_manager->get_action(MIVQ_WDK_RUN_ACTION);
        return is_reached;
    });
    HOB_TOOLS_MENU* tools = get_menu()->get_tools_menu();
    keep(tools, [&](const QAction* action) {
        return action == tools->get_options_action() || action == tools->get_customize_action();
    });
    get_menu()->get_help_menu()->removeAction(get_menu()->get_help_menu()->get_tips_tricks_action());

    for (const char* title : {"Standard", "Applications", "Processing"})
        delete_toolbar(title);
    // These two toolbars stay but get the button lists that get_predefined_toolbar_buttons gives
    // for their titles.
    for (const char* title : {"File", "Utility Windows"})
        update_toolbar(title, get_predefined_toolbar_buttons(title));
}

// --- states of the menus ---

void BREQ_FRAME_WND::update_menus() {
    // The pointer is set only once the layout widget's constructor has returned, and it is null
    // again while the window closes. The Edit and View updates below use it without a test.
    if (!m_layout_widget) return;
    on_update_file_menu();
    on_update_edit_menu();
    on_update_view_menu();
}

bool BREQ_FRAME_WND::enable_export_action() {
    return !m_tx_manager->is_setup_mode() && m_tx_manager->get_data_log();
}

void BREQ_FRAME_WND::export_action() {
    // Lives until the method returns, so the log that the dialog works on stays held while the
    // dialog is open.
    const MVR_DATA_HELD_LOG log(m_tx_manager->get_data_log());
    if (!log.get()) return;
    // The dialog runs the event loop, so the layout may be gone when the picture is wanted; the
    // QPointer is null then. An empty result means given up, true written and false failed.
    const auto write_picture = [layout = QPointer(m_layout_widget)](const QString& file) {
        bool is_given_up = !layout;
        const bool is_written =
            layout && layout->get_view()->export_image(file, layout->get_data_size(), &is_given_up);
        return is_given_up ? std::nullopt : std::optional(is_written);
    };
    const char* const session_name = m_tx_manager->get_session()->get_data_session()->get_name();
    BREQ_VIEW* const view = m_layout_widget->get_view();
    auto* const question =
        new BREQ_EXPORT_DLG(this, log.get(), QString::fromUtf8(session_name), write_picture);
    question->set_signals(view->get_exported_signals());
    const std::string clock = view->get_clock(); // a run may bring another one meanwhile
    const BREQ_TIME_UNITS units = view->get_time_units();
    question->set_sample_period(units.sample_period, units.unit);
    const auto dialog = breq_run_dialog(question);
    // The period goes back to the view only if the dialog was accepted and has one. It is stored
    // for the clock read before the dialog opened, and are_shown keeps its earlier value.
    if (dialog && dialog->result() && dialog->has_period())
        view->set_time_units(clock,
                             {units.are_shown, dialog->get_sample_period(), dialog->get_period_unit()});
}

void BREQ_FRAME_WND::on_update_file_menu() {
    m_tx_manager->enable_action(MIVQ_EXPORT_ACTION, enable_export_action());
    const MVR_DATA_HELD_LOG log(m_tx_manager->get_data_log());
    // Printing asks for more than export: the log must have data available and no acquisition may
    // be running.
    const bool can_print =
        log.get() && log->is_data_available(false) && !m_tx_manager->is_instance_acquiring(-1);
    get_menu()->get_file_menu()->get_print_preview_action()->setEnabled(can_print);
    get_menu()->get_file_menu()->get_print_action()->setEnabled(can_print);
}

void BREQ_FRAME_WND::on_update_edit_menu() {
    HOB_EDIT_MENU* menu = get_menu()->get_edit_menu();
    // Hidden before the view and the canvas update their actions, so that what those calls set has
    // the last word.
    menu->show_all_actions({menu->get_copy_action(), menu->get_cut_action(), menu->get_paste_action()},
                           false);
    for (const MIVQ_ACTION_ENUM id : {MIVQ_LOG_SAVE_ACTION, MIVQ_LOG_ENABLE_ACTION})
        m_tx_manager->enable_action(id, !m_tx_manager->is_empty());
    m_layout_widget->get_view()->on_update_edit_menu();
    if (m_tx_manager->is_advanced_mode()) m_layout_widget->get_canvas()->update_actions();
    // Has no effect while the canvas has the focus.
    update_undo_actions();
}

void BREQ_FRAME_WND::on_update_view_menu() {
    if (m_tx_manager->is_data_mode()) {
        m_layout_widget->get_view()->on_update_waveform_menu();
        return;
    }
    // Outside data mode the waveform has no use for these entries. They are disabled before the
    // canvas is asked, so that in advanced mode it can still set the ones it shares.
    for (const MIVQ_ACTION_ENUM id : BREQ_VIEW::get_window_actions(BREQ_VIEW::VIEW_MENU))
        m_tx_manager->enable_action(id, false);
    if (m_tx_manager->is_advanced_mode()) m_layout_widget->get_canvas()->update_actions();
}

// --- toolbars ---

QStringList BREQ_FRAME_WND::get_predefined_toolbar_buttons(const QString& title) {
    // Titles are compared untranslated. Those not handled here get the base class's buttons.
    if (title == "File")
        return {"MIVQ_OPEN_ACTION",      "MIVQ_SAVE_ACTION", "MIVQ_SEPARATOR_ACTION", "MIVQ_PRINT_ACTION",
                "MIVQ_SEPARATOR_ACTION", "MIVQ_UNDO_ACTION", "MIVQ_REDO_ACTION"};
    if (title == "Applications") return {"MIVQ_KETTRIC_HELP_ACTION"};
    if (title == "Utility Windows") return {"MIVQ_MSWQ_ACTION"};
    return HOB_FRAME_WND::get_predefined_toolbar_buttons(title);
}

QMap<QString, QStringList> BREQ_FRAME_WND::get_toolbar_categories() {
    // Starts empty, not from the base class's map, so the user is offered just the categories
    // named below. Without an MDI area, a window that is not the main one gets no
    // Attached/Detached category.
    QMap<QString, QStringList> categories;
    categories["File"] = QStringList(is_main_window() ? "MIVQ_OPEN_ACTION" : "MIVQ_NEW_ACTION") +
                         get_toolbar_category("File_short");
    if (is_main_window())
        categories["Utility Windows"] = QStringList("MIVQ_MSWQ_ACTION");
    else if (main_wnd_has_mdi_area())
        categories["Attached/Detached"] = get_toolbar_category("Attached/Detached");
    categories["Edit"] = {"MIVQ_UNDO_ACTION", "MIVQ_REDO_ACTION", "MIVQ_DELETE_ACTION", "MIVQ_FIND_ACTION",
                          "MIVQ_FIND_NEXT_ACTION"};
    return categories;
}
