/*
 * Sends a file to where it belongs: a window that already shows it, the tool for links, the
 * project manager, or a new window of its kind. Success is reported through a flag apart from the
 * returned window, because the first three cases make no new window. After a new window has loaded
 * its file, the menus and recent lists are told.
 */
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project_menu.h"
#include "tool_functions.h"

#include <kyo_flow.h>
#include <msg_failures.h>
#include <QFileInfo>

// Files, each in the window of its kind.

bool HOB_FRAME_MGR::check_readable(const QString& file) {
    const std::string path = file.toStdString();
    // Links aren't tested as files on disk.
    if (QFileInfo(file).isReadable() || fio_get_file_type(path) == FIO_FILE_TYPE_LINK) return true;
    hob_prompt(FIO_FILE_SYSTEM::exists(path) ? hob_msg_ohob_access_denied(path.c_str())
                                             : hob_msg_ohob_file_doesnt_exist(path.c_str()));
    return false;
}

bool HOB_FRAME_MGR::open_file(const QString& file, bool as_text, bool detached, bool add_to_recent_files) {
    bool opened = false;
    open_file(file, as_text, detached, add_to_recent_files, &opened);
    return opened;
}

// Null may also mean success without a new window, such as for a project or a file that was
// already open.
HOB_FRAME_WND* HOB_FRAME_MGR::open_frame_with_file(const QString& file, bool as_text, bool detached) {
    bool opened = false;
    return open_file(file, as_text, detached, true, &opened);
}

HOB_FRAME_WND* HOB_FRAME_MGR::open_file(const QString& file, bool as_text, bool detached,
                                        bool add_to_recent_files, bool* opened) {
    // For a file that is already open, the search activates its window and fills in the flag
    // itself.
    if (file.isEmpty() || find_open_file(file, true, opened)) return nullptr;
    // A link goes to the tool only if no row handles its type; opened as text, it takes the usual
    // way.
    if (!as_text && !get_frame_info(file) && fio_get_file_type(file.toStdString()) == FIO_FILE_TYPE_LINK) {
        hob_call_tool(WOBQ_FILE_OR_LINK, file.toStdString().c_str());
        *opened = true;
        return nullptr;
    }
    HOB_FRAME_INFO* info = get_tool(file, as_text);
    if (!info) return nullptr;
    // With as_text the row is the text editor's, so a project file can be read as text without
    // opening the project.
    if (info->get_file_type() == FIO_FILE_TYPE_PROJECT) {
        *opened = open_project(file);
        return nullptr;
    }
    // A project may name a session that is yet to be made.
    const bool can_open = !FIO_FILE_SYSTEM::exists(file.toStdString()) || check_readable(file);
    HOB_FRAME_WND* window = can_open ? create_frame_wnd(info, detached, false) : nullptr;
    if (!window) return nullptr;
    if (!window->open_file(file)) {
        MSG_FAILURES::add("Can't open file: " + file.toStdString());
        window->on_close_action();
        return nullptr;
    }
    *opened = true;
    show_opened_file(window, file, add_to_recent_files && info->get_file_type() != FIO_FILE_TYPE_NOT_RECENT);
    return window;
}

// Refused with a message while a flow is active, and false without a main window.
bool HOB_FRAME_MGR::open_project(const QString& file) {
    if (flow_is_active()) {
        hob_prompt(hob_msg_ohob_cant_open_project_flow());
        return false;
    }
    HOB_PRJ_UI_MGR* mgr = hob_get_main_frame_wnd() ? HOB_FRAME_WND::get_prj_ui_mgr() : nullptr;
    return mgr && mgr->open_project(file.toStdString(), "");
}

// Tells the menus of a file that was opened.
void HOB_FRAME_MGR::show_opened_file(HOB_FRAME_WND* window, const QString& file, bool recent) {
    // The window's own menu is told even if there is no main window; all that follows needs one.
    window->get_menu()->get_project_menu()->enable_project_actions(true, false, false, "");
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main) return;
    main->update_mru_window(window);
    if (recent) main->update_mru_file(file);
    main->get_menu()->get_project_menu()->enable_project_actions(true, false, false, file);
    window->activate_window();
}
