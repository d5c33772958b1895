#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_frame_wnd.h"
#include "hob_gui_test.h"
#include "hob_ui_commands.h"
#include "hob_window_use.h"

#include <algorithm>
#include <functional>
#include <mivq_actions.h>
#include <QCoreApplication>
#include <QEventLoop>
#include <QMenu>
#include <zyl_ztcl.h>

// Menu entries, chosen as a user does.

namespace {

void add_entries(const QList<QAction*>& actions, QList<QAction*>* entries) {
    for (QAction* action : actions) {
        entries->append(action);
        if (const QMenu* menu = action->menu()) add_entries(menu->actions(), entries);
    }
}

// What the window's menus show, then its other actions.
QList<QAction*> get_entries(const HOB_FRAME_WND& window) {
    QList<QAction*> entries;
    if (const QWidget* menu = window.menuWidget()) add_entries(menu->actions(), &entries);
    return entries + window.findChildren<QAction*>();
}

// Takes the first entry that can be chosen now, as windows also have hidden ones of the same text: one of the
// tool window that was used last, else of the main window. `prepare` runs before it is triggered.
int choose(Tcl_Interp* interp, const char* name, const char* hint,
           const std::function<bool(const QAction&)>& is_meant, const std::function<void()>& prepare) {
    // Windows follow the script's last command when events run, and their panels one turn later.
    constexpr int TURNS = 3;
    for (int turn = 0; turn < TURNS && hob_get_main_frame_wnd(); ++turn)
        hob_run_events();
    HOB_FRAME_WND* main = hob_get_main_window(interp);
    if (!main) return TCL_ERROR;
    bool is_closed = false;
    HOB_FRAME_WND* tool =
        hob_find_used_window([](const GUID& clsid) { return clsid != MIV_CLSID_PJM_PROJECT; }, &is_closed);
    // The main window's menus serve the tab in front, which may be the user's. So nothing is chosen there
    // that the script's window shows itself, nor, when that is gone, what the tab shows.
    const HOB_FRAME_WND* owner = is_closed ? main->get_active_window() : tool;
    const bool is_of_tool = owner && std::ranges::any_of(get_entries(*owner), [&](const QAction* action) {
                                return is_meant(*action) && action->isVisible();
                            });
    const QAction* disabled = nullptr;
    for (HOB_FRAME_WND* window : {tool, is_of_tool ? nullptr : main}) {
        if (!window) continue;
        for (QAction* action : get_entries(*window)) {
            if (!is_meant(*action)) continue;
            if (!action->isEnabled()) {
                if (!disabled) disabled = action;
                continue;
            }
            prepare();
            action->trigger();
            return TCL_OK;
        }
    }
    const QString obstacle = disabled ? disabled->property(HOB_ACTION_OBSTACLE).toString() : QString();
    if (is_closed && obstacle.isEmpty())
        ztcl_error_msg(interp, "ERROR: The window that the script worked in was closed.");
    else if (disabled)
        ztcl_error_msg(interp, "ERROR: The menu item can't be chosen now: %s.%s", name,
                       obstacle.isEmpty() ? "" : qPrintable(' ' + obstacle + '.'));
    else
        ztcl_error_msg(interp, "ERROR: There is no menu item: %s.%s", name, hint);
    return TCL_ERROR;
}

} // namespace

int hob_cmd_execute_menu_item(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* text = args.get_one_arg_pos_option();
    return choose(
        interp, text, " Specify its whole text, with the \"&\". Its window must be open.",
        [text = QString(text)](const QAction& action) { return action.text() == text; }, [] {});
}

int hob_cmd_trigger_menu_action(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_pos_option();
    const MIVQ_ACTION_ENUM id = mivq_get_action_enum(name);
    const auto is_meant = [id, tip = mivq_get_statustip(id)](const QAction& action) {
        return id != 0 && action.statusTip() == tip;
    };
    const auto prepare = [&] {
        hob_prepare_file_for_dialog(args);
        if (const char* script = args.get_one_arg_option("script"_option); *script)
            hob_prepare_for_modal_dlg_if_in_test(script, hob_get_wait_time(args));
    };
    return choose(interp, name, "", is_meant, prepare);
}
