#include "hob_edit_menu.h"

#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"

#include <zyl_msg.h>

HOB_EDIT_MENU::HOB_EDIT_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO*)
    : HOB_QMENU(tr("&Edit"), frame)
    , m_frame(frame) {
    using MENU = HOB_EDIT_MENU;
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    static const HOB_MENU_ENTRY<MENU> entries[] = {
        {&MENU::m_undo_action, MIVQ_UNDO_ACTION, SLOT(on_undo_action())},
        {&MENU::m_redo_action, MIVQ_REDO_ACTION, SLOT(on_redo_action())},
        {},
        {&MENU::m_cut_action, MIVQ_CUT_ACTION, SLOT(on_cut_action())},
        {&MENU::m_copy_action, MIVQ_COPY_ACTION, SLOT(on_copy_action())},
        {&MENU::m_paste_action, MIVQ_PASTE_ACTION, SLOT(on_paste_action())},
        {&MENU::m_delete_action, MIVQ_DELETE_ACTION, SLOT(on_delete_action())},
        {&MENU::m_select_all_action, MIVQ_SELECT_ALL_ACTION, SLOT(on_select_all_action())},
        {},
        {&MENU::m_find_action, MIVQ_FIND_ACTION, SLOT(on_find_action())},
        {&MENU::m_find_next_action, MIVQ_FIND_NEXT_ACTION, SLOT(on_find_next_action())},
        {&MENU::m_replace_action, MIVQ_REPLACE_ACTION, SLOT(on_replace_action())},
        {&MENU::m_goto_action, MIVQ_GOTO_ACTION, SLOT(on_goto_action())},
        {},
        {&MENU::m_properties_action, MIVQ_PROPERTIES_ACTION, SLOT(on_properties_action())},
    };
    hob_add_menu_entries(this, this, entries);
    enable_actions(false);
    setStyleSheet("QMenu { menu-scrollable: 1; }"); // columns of a tool's entries would cover a small screen
}

void HOB_EDIT_MENU::enable_actions(bool enable) {
    for (QAction* action : actions())
        action->setEnabled(enable);
}
