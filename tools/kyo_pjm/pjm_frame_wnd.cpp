#include "pjm_frame_wnd.h"

#include "pjm_tool_entries.h"

#include <hob_edit_menu.h>
#include <hob_file_menu.h>
#include <hob_frame_info.h>
#include <hob_help_menu.h>
#include <hob_menu.h>
#include <hob_processing_menu.h>
#include <hob_project_menu.h>
#include <hob_tool.h>
#include <hob_tools_menu.h>
#include <hob_view_menu.h>
#include <hob_window_menu.h>
#include <QMdiArea>
#include <QMdiSubWindow>

namespace {

// The actions that work on a document, in the same order for every window.
QList<QAction*> get_document_actions(const HOB_MENU& menu) {
    const HOB_FILE_MENU& file = *menu.get_file_menu();
    const HOB_EDIT_MENU& edit = *menu.get_edit_menu();
    return {file.get_save_action(),          file.get_save_as_action(),   file.get_page_setup_action(),
            file.get_print_preview_action(), file.get_print_action(),     edit.get_undo_action(),
            edit.get_redo_action(),          edit.get_cut_action(),       edit.get_copy_action(),
            edit.get_paste_action(),         edit.get_delete_action(),    edit.get_select_all_action(),
            edit.get_find_action(),          edit.get_find_next_action(), edit.get_replace_action(),
            edit.get_goto_action(),          edit.get_properties_action()};
}

// The menus that stand for those of the active tool window.
QList<HOB_QMENU*> get_shared_menus(const HOB_MENU& menu) {
    return {menu.get_file_menu(), menu.get_edit_menu(), menu.get_view_menu(), menu.get_processing_menu()};
}

} // namespace

PJM_FRAME_WND::PJM_FRAME_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state)
    : HOB_FRAME_WND(info, state) {
    create_mdi_area();
    connect(get_mdi_area(), &QMdiArea::subWindowActivated, this, &PJM_FRAME_WND::follow_active_window);
    const QList<HOB_QMENU*> menus = get_shared_menus(*get_menu());
    for (qsizetype i = 0; i < menus.size(); ++i)
        connect(menus[i], &QMenu::aboutToShow, this, [this, i] {
            // Tool windows bring their entries up to date when their own menu opens.
            if (const HOB_FRAME_WND* tool = get_active_window())
                emit get_shared_menus(*tool->get_menu())[i]->aboutToShow();
            show_tool_entries();
        });
    connect(get_menu()->get_project_menu(), &QMenu::aboutToShow, this, &PJM_FRAME_WND::show_add_file_entry);
    // No tool of the suite takes this entry.
    const QAction* floorplan = get_menu()->get_tools_menu()->get_lfp_action();
    connect(floorplan, &QAction::triggered, this,
            [floorplan] { hob_tell_missing_tool(qUtf8Printable(floorplan->statusTip())); });
    follow_active_window();
}

PJM_FRAME_WND::~PJM_FRAME_WND() {
    // The area tells of its windows while it goes.
    get_mdi_area()->disconnect(this);
}

void PJM_FRAME_WND::set_window_title(const FIO_PATH& path) {
    HOB_FRAME_WND::set_window_title(path);
    setWindowTitle(windowTitle().remove("[*]"));
}

void PJM_FRAME_WND::show_tool_entries() {
    const HOB_FRAME_WND* tool = get_active_window();
    const QList<HOB_QMENU*> menus = get_shared_menus(*get_menu());
    const QList<HOB_QMENU*> tool_menus = tool ? get_shared_menus(*tool->get_menu()) : QList<HOB_QMENU*>();
    for (qsizetype i = 0; i < menus.size(); ++i)
        pjm_show_tool_entries(menus[i], tool_menus.value(i));
}

// Only some tools have files that belong in a project.
void PJM_FRAME_WND::show_add_file_entry() {
    const HOB_FRAME_WND* tool = get_active_window();
    HOB_PROJECT_MENU* menu = get_menu()->get_project_menu();
    menu->get_add_cur_file_action()->setVisible(
        tool && tool->get_menu()->get_project_menu()->get_add_cur_file_action()->isVisible());
    menu->enable_project_actions(true, false, false, tool ? tool->get_qstring_filepath() : QString());
}

void PJM_FRAME_WND::follow_active_window() {
    show_tool_entries();
    get_menu()->get_window_menu()->enable_detach_action();
    m_follower = std::make_unique<QObject>();
    if (const HOB_FRAME_WND* tool = get_active_window())
        for (QAction* action : get_document_actions(*tool->get_menu()))
            connect(action, &QAction::changed, m_follower.get(),
                    [this] { enable_kettric_edit_menu_actions(); });
    enable_kettric_edit_menu_actions();
}

void PJM_FRAME_WND::enable_kettric_edit_menu_actions() {
    const HOB_FRAME_WND* tool = get_active_window();
    const QList<QAction*> actions = get_document_actions(*get_menu());
    const QList<QAction*> served = tool ? get_document_actions(*tool->get_menu()) : QList<QAction*>();
    for (qsizetype i = 0; i < actions.size(); ++i)
        actions[i]->setEnabled(tool && served[i]->isEnabled());
}

void PJM_FRAME_WND::on_modified_frame_wnd() {
    enable_save_all_action(false);
}

void PJM_FRAME_WND::serve(void (HOB_FRAME_WND::*operation)()) {
    if (HOB_FRAME_WND* tool = get_active_window()) (tool->*operation)();
}

bool PJM_FRAME_WND::on_save_action() {
    HOB_FRAME_WND* tool = get_active_window();
    return tool && tool->on_save_action();
}

void PJM_FRAME_WND::on_save_as_action() {
    serve(&HOB_FRAME_WND::on_save_as_action);
}

void PJM_FRAME_WND::on_page_setup_action() {
    serve(&HOB_FRAME_WND::on_page_setup_action);
}

void PJM_FRAME_WND::on_print_preview_action() {
    serve(&HOB_FRAME_WND::on_print_preview_action);
}

void PJM_FRAME_WND::on_print_action() {
    serve(&HOB_FRAME_WND::on_print_action);
}

void PJM_FRAME_WND::on_undo_action() {
    serve(&HOB_FRAME_WND::on_undo_action);
}

void PJM_FRAME_WND::on_redo_action() {
    serve(&HOB_FRAME_WND::on_redo_action);
}

void PJM_FRAME_WND::on_cut_action() {
    serve(&HOB_FRAME_WND::on_cut_action);
}

void PJM_FRAME_WND::on_copy_action() {
    serve(&HOB_FRAME_WND::on_copy_action);
}

void PJM_FRAME_WND::on_paste_action() {
    serve(&HOB_FRAME_WND::on_paste_action);
}

void PJM_FRAME_WND::on_delete_action() {
    serve(&HOB_FRAME_WND::on_delete_action);
}

void PJM_FRAME_WND::on_select_all_action() {
    serve(&HOB_FRAME_WND::on_select_all_action);
}

void PJM_FRAME_WND::on_find_action() {
    serve(&HOB_FRAME_WND::on_find_action);
}

void PJM_FRAME_WND::on_find_next_action() {
    serve(&HOB_FRAME_WND::on_find_next_action);
}

void PJM_FRAME_WND::on_replace_action() {
    serve(&HOB_FRAME_WND::on_replace_action);
}

void PJM_FRAME_WND::on_goto_action() {
    serve(&HOB_FRAME_WND::on_goto_action);
}

void PJM_FRAME_WND::on_properties_action() {
    serve(&HOB_FRAME_WND::on_properties_action);
}

// Return in the toolbar's help box.
void PJM_FRAME_WND::on_help_pressed_action() {
    get_menu()->get_help_menu()->self_help_action();
}

extern "C" HOB_FRAME_WND* kyo_pjm_create_frame_wnd(HOB_FW_STATE_ENUM state, HOB_FRAME_INFO* info) {
    return new PJM_FRAME_WND(info, state);
}
