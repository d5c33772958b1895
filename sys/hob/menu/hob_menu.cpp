#include "hob_menu.h"

#include "hob_assignment_menu.h"
#include "hob_edit_menu.h"
#include "hob_file_menu.h"
#include "hob_frame_wnd.h"
#include "hob_help_menu.h"
#include "hob_processing_menu.h"
#include "hob_project.h"
#include "hob_project_menu.h"
#include "hob_search_toolbar.h"
#include "hob_tools_menu.h"
#include "hob_view_menu.h"
#include "hob_window_menu.h"

#include <QMenuBar>
#include <zyl_msg.h>

namespace {

template <class MENU> MENU* add_menu(QMenuBar* bar, MENU* menu) {
    bar->addMenu(menu);
    return menu;
}

} // namespace

HOB_MENU::HOB_MENU(QMenuBar* bar, HOB_FRAME_WND* frame, HOB_FRAME_INFO* info) {
    if (!bar) MSG_INTERNAL_ERROR("no bar parameter", "HOB");
    if (!frame) MSG_INTERNAL_ERROR("no frame parameter", "HOB");
    if (!info) MSG_INTERNAL_ERROR("no info parameter", "HOB");
    m_file_menu = add_menu(bar, new HOB_FILE_MENU(frame, info));
    m_edit_menu = add_menu(bar, new HOB_EDIT_MENU(frame, info));
    m_view_menu = add_menu(bar, new HOB_VIEW_MENU(frame));
    m_project_menu = add_menu(bar, new HOB_PROJECT_MENU(frame));
    m_assignment_menu = add_menu(bar, new HOB_ASSIGNMENT_MENU(frame, info));
    m_processing_menu = add_menu(bar, new HOB_PROCESSING_MENU(frame));
    m_tools_menu = add_menu(bar, new HOB_TOOLS_MENU(frame, info));
    m_window_menu = add_menu(bar, new HOB_WINDOW_MENU(frame, info));
    m_help_menu = add_menu(bar, new HOB_HELP_MENU(frame, info));
    bar->addAction(m_help_menu->get_feedback_action());
    if (frame->get_clsid() != MIV_CLSID_HELP_SHELL_DOC) {
        m_search_toolbar = new HOB_SEARCH_TOOLBAR(frame);
        bar->setCornerWidget(m_search_toolbar, Qt::TopRightCorner);
    }
    if (!frame->is_main_window()) trim_for_tool_window();
}

// Hides what only the main window does. Nothing is left out: tools show entries again and add their own.
void HOB_MENU::trim_for_tool_window() {
    m_file_menu->show_all_actions(m_file_menu->actions(), false);
    m_file_menu->get_new_action()->setText(HOB_FILE_MENU::tr("&New File"));
    for (HOB_QMENU* menu : std::initializer_list<HOB_QMENU*>{m_edit_menu, m_view_menu, m_project_menu,
                                                             m_assignment_menu, m_processing_menu}) {
        menu->menuAction()->setVisible(false);
        menu->show_all_actions(menu->actions(), false);
    }
    m_tools_menu->show_all_actions(m_tools_menu->actions(), false);
    for (QAction* action : {m_file_menu->get_close_action(), m_tools_menu->get_customize_action(),
                            m_tools_menu->get_options_action()}) {
        action->setVisible(true);
        action->setEnabled(true);
    }
}

void HOB_MENU::enable_actions(bool project_open, bool flow_running) {
    m_file_menu->enable_file_actions(false, project_open, flow_running);
    m_project_menu->enable_project_actions(false, project_open, flow_running, QString());
    m_assignment_menu->enable_assignment_actions(false, project_open, flow_running);
    m_processing_menu->enable_processing_actions(false, project_open, flow_running);
    m_tools_menu->enable_tools_actions(false, project_open, flow_running);
}

void HOB_MENU::project_open() {
    enable_actions(true, false);
}

void HOB_MENU::project_close() {
    enable_actions(false, false);
}

void HOB_MENU::flow_start() {
    enable_actions(hob_project_is_open(), true);
}

void HOB_MENU::flow_end() {
    enable_actions(hob_project_is_open(), false);
}
