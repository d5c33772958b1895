#include "hob_view_menu.h"

#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"

#include <mivq_safe_connect.h>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

HOB_VIEW_MENU::HOB_VIEW_MENU(HOB_FRAME_WND* frame)
    : HOB_QMENU(tr("&View"), frame)
    , m_frame(frame) {
    using MENU = HOB_VIEW_MENU;
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    static const HOB_MENU_ENTRY<MENU> utilities[] = {
        {&MENU::m_project_navigator_action, MIVQ_PROJECT_NAVIGATOR_ACTION, SLOT(prj_nav_action())},
        {&MENU::m_node_finder_action, MIVQ_NODE_FINDER_ACTION, SLOT(node_finder_action())},
        {&MENU::m_tcl_console_action, MIVQ_TCL_CONSOLE_ACTION, SLOT(tcl_console_action())},
        {&MENU::m_message_window_action, MIVQ_MSWQ_ACTION, SLOT(on_message_window_action())},
        {&MENU::m_statwq_action, MIVQ_STATWQ_ACTION, SLOT(statwq_action())},
        {&MENU::m_eco_action, MIVQ_CHANGE_MANAGER_ACTION, SLOT(ecoq_action())},
        {&MENU::m_tmwq_action, MIVQ_TMWQ_ACTION, SLOT(tmwq_action())},
    };
    m_utility_menu = new HOB_QMENU(tr("Utilit&y Windows"), this);
    addMenu(m_utility_menu);
    hob_add_menu_entries(this, m_utility_menu, utilities);
    addSeparator();
    m_fullscreen_action = hob_create_menu_action(this, frame, MIVQ_FULLSCREEN_ACTION, nullptr);
    mivq_safe_connect(m_fullscreen_action, SIGNAL(toggled(bool)), frame, SLOT(on_fullscreen_action(bool)));
    m_fullscreen_action->setVisible(cfg_is_on("hob_fs_available", false));
    addAction(m_fullscreen_action);
}
