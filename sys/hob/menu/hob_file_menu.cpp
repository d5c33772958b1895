#include "hob_file_menu.h"

#include "hob_frame_info.h"
#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"
#include "hob_project.h"
#include "tool_functions.h"

#include <kyo_flow.h>

HOB_FILE_MENU::HOB_FILE_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO*)
    : HOB_QMENU(tr("&File"), frame)
    , m_frame(frame) {
    using MENU = HOB_FILE_MENU;
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    static const HOB_MENU_ENTRY<MENU> documents[] = {
        {&MENU::m_new_action, MIVQ_NEW_ACTION, SLOT(on_new_action())},
        {&MENU::m_open_action, MIVQ_OPEN_ACTION, SLOT(on_open_action())},
        {&MENU::m_close_action, MIVQ_CLOSE_ACTION, SLOT(on_close_action())},
        {},
        {&MENU::m_new_prj_wiz_action, MIVQ_NEW_PRJ_WZD_ACTION, SLOT(on_new_prj_wiz_action())},
        {&MENU::m_open_project_action, MIVQ_OPEN_PROJECT_ACTION, SLOT(on_open_project_action())},
        {&MENU::m_save_project_action, MIVQ_SAVE_PROJECT_ACTION, SLOT(on_save_project_action())},
        {&MENU::m_close_project_action, MIVQ_CLOSE_PROJECT_ACTION, SLOT(on_close_project_action())},
        {},
        {&MENU::m_save_action, MIVQ_SAVE_ACTION, SLOT(on_save_action())},
        {&MENU::m_save_as_action, MIVQ_SAVE_AS_ACTION, SLOT(on_save_as_action())},
        {&MENU::m_save_all_action, MIVQ_SAVE_ALL_ACTION, SLOT(save_all_action())},
        {},
        {&MENU::m_file_properties_action, MIVQ_FILE_PROPERTIES_ACTION, SLOT(file_properties_action())},
        {},
    };
    static const HOB_MENU_ENTRY<MENU> create_update[] = {
        {&MENU::m_mibq_action, MIVQ_CREATE_CLAMP_FILE_ACTION, SLOT(mibq_action())},
        {&MENU::m_bsdl_action, MIVQ_CREATE_BSDL_FILE_ACTION, SLOT(bsdl_action())},
    };
    static const HOB_MENU_ENTRY<MENU> printing[] = {
        {&MENU::m_cpfq_action, MIVQ_CONVERT_PROGRAMMING_FILES_ACTION, SLOT(cpfq_action())},
        {},
        {&MENU::m_page_setup_action, MIVQ_PAGE_SETUP_ACTION, SLOT(on_page_setup_action())},
        {&MENU::m_print_preview_action, MIVQ_PRINT_PREVIEW_ACTION, SLOT(on_print_preview_action())},
        {&MENU::m_print_action, MIVQ_PRINT_ACTION, SLOT(on_print_action())},
        {},
    };
    static const HOB_MENU_ENTRY<MENU> last[] = {
        {&MENU::m_exit_action, MIVQ_EXIT_ACTION, SLOT(exit_action())},
    };
    hob_add_menu_entries(this, this, documents);
    m_create_update_menu = new HOB_QMENU(tr("Create &/ Update"), this);
    addMenu(m_create_update_menu);
    hob_add_menu_entries(this, m_create_update_menu, create_update);
    hob_add_menu_entries(this, this, printing);
    m_file_menu = new HOB_QMENU(tr("Recent F&iles"), this);
    addMenu(m_file_menu);
    create_mru(true);
    addSeparator();
    m_project_menu = new HOB_QMENU(tr("Recent Pro&jects"), this);
    addMenu(m_project_menu);
    create_mru(false);
    addSeparator();
    hob_add_menu_entries(this, this, last);

    m_close_action->setVisible(false);
    m_close_action->setShortcutContext(Qt::WidgetShortcut);
    hob_enable_actions({m_save_action, m_save_all_action}, false);
    if (!frame->is_main_window()) m_exit_action->setText(tr("&Close"));
    update_mru(QString(), true, false);
    update_mru(QString(), false, false);
    enable_file_actions(true, false, false);
    connect(this, &QMenu::aboutToShow, this, &HOB_FILE_MENU::about_to_show);
}

void HOB_FILE_MENU::enable_file_actions(bool query, bool project_open, bool flow_running) {
    if (query) {
        project_open = hob_project_is_open();
        flow_running = flow_is_active();
    }
    const bool main = m_frame->is_main_window();
    const bool can_change_project = main && !flow_running;
    hob_enable_actions({m_new_prj_wiz_action, m_open_project_action}, can_change_project);
    m_save_project_action->setEnabled(main && project_open);
    m_close_project_action->setEnabled(can_change_project && project_open);
    for (QAction* action : m_project_actions + m_project_menu->actions())
        action->setEnabled(can_change_project);
    if (main) m_exit_action->setEnabled(!flow_running);
}

void HOB_FILE_MENU::enable_save_all_action(bool enable) {
    m_save_all_action->setEnabled(enable);
}

void HOB_FILE_MENU::enable_file_properties_action(HOB_FRAME_WND* window, HOB_FRAME_INFO* info) {
    if (window) info = window->get_untitled() ? nullptr : window->get_frame_info();
    m_file_properties_action->setEnabled(info && info->can_do_file_properties());
}

void HOB_FILE_MENU::about_to_show() {
    update_mru(QString(), true, false);
    update_mru(QString(), false, false);
    if (m_frame->is_main_window()) show_recent_lists();
    m_bsdl_action->setEnabled(m_frame->can_start_flow());
    enable_file_properties_action(m_frame->get_active_window(), nullptr);
}

void HOB_FILE_MENU::mibq_action() {
    bool flag = true;
    if (auto* export_clamp_file = hob_load_tool(MIBQ_EXPORT_CLAMP_FILE))
        export_clamp_file(nullptr, "", "untitled.ips", &flag);
}

void HOB_FILE_MENU::bsdl_action() {
    hob_call_tool(TOLM_BSDL_DLG, hob_get_main_frame_wnd());
}
