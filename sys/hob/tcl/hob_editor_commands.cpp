/*
 * Opens tool windows by editor name, optionally with a file or a geometry, and closes them by the
 * same name and path. Opening goes through the frame manager; closing searches the sub-windows of
 * the main window. Both commands flush Qt's deferred deletions, since a closed window lives on
 * until then and its file would still count as open. Events are run before the commands return, so
 * that the script finds the windows in their new state, unless opening is told not to wait.
 */
#include "hob_app.h"
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_gui_test.h"
#include "hob_ui_commands.h"
#include "hob_windows.h"

#include <optional>
#include <QMdiSubWindow>
#include <QRect>
#include <QRegularExpression>
#include <zyl_gen.h>
#include <zyl_tst.h>
#include <zyl_ztcl.h>

// Opening and closing tool windows.

namespace {

// "WIDTHxHEIGHT+X+Y"; nothing for another form and for numbers that no window can have.
std::optional<QRect> read_geometry(const QString& text) {
    // The anchors demand that the whole text fits, and \d+ leaves no room for signs, so negative
    // positions are refused.
    static const QRegularExpression form("\\A(\\d+)x(\\d+)\\+(\\d+)\\+(\\d+)\\z");
    const QRegularExpressionMatch match = form.match(text);
    if (!match.hasMatch()) return std::nullopt;
    int numbers[4];
    for (int i = 0; i < 4; ++i) {
        bool ok = false;
        numbers[i] = match.captured(i + 1).toInt(&ok);
        // toInt() fails for digits that overflow an int; the second test keeps each number within
        // Qt's limit for widget sizes.
        if (!ok || numbers[i] > QWIDGETSIZE_MAX) return std::nullopt;
    }
    // QRect takes the position first, the text has the size first: "800x600+10+20" becomes
    // QRect(10, 20, 800, 600).
    return QRect(numbers[2], numbers[3], numbers[0], numbers[1]);
}

bool create_window(const HOB_FRAME_INFO& info, const QString& geometry) {
    HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    // A geometry that is empty or malformed is no error; the window is then created without one.
    if (const std::optional<QRect> place = read_geometry(geometry))
        mgr->create_new_geometry(info.get_clsid(), place->width(), place->height(), place->x(), place->y());
    else
        mgr->create_new(info.get_clsid(), false);
    // Only in regression test mode is the outcome checked, by asking whether any window of this
    // class is open. Otherwise creation counts as successful.
    return !tst_is_regtest_mode() || !mgr->get_opened_frame_wnd_list(info.get_clsid()).isEmpty();
}

// Returns the first match in sub-window order, or null. The name is compared without regard to
// ASCII case; an empty path accepts the first window of that name.
QMdiSubWindow* find_window_to_close(const HOB_FRAME_WND& main, const char* name, const QString& path) {
    for (QMdiSubWindow* sub : hob_get_sub_windows(main)) {
        const auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        const HOB_FRAME_INFO* info = window ? window->get_frame_info() : nullptr;
        if (info && gen_ascii_stricmp(info->get_app_name().c_str(), name) == 0 &&
            (path.isEmpty() || FIO_PATH(window->get_qstring_filepath().toStdString()) == path.toStdString()))
            return sub;
    }
    return nullptr;
}

} // namespace

int hob_cmd_open_editor(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::string name = args.get_one_arg_pos_option();
    HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    const HOB_FRAME_INFO* info = name.empty() ? nullptr : mgr->get_frame_info_from_app_name(name);
    const QString path = args.get_one_arg_option("path"_option);
    // A window that was just closed still holds its document.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    // Must be asked before open_file(), which could make the answer true by itself. It spares an
    // open file the readability check and selects the message below.
    const bool is_open_already = !path.isEmpty() && mgr->find_open_file(path, false);
    bool opened = false;
    if (info) {
        // A geometry is used only without a path. With one, the editor name merely has to be
        // known, and the file alone is passed to the manager.
        opened = path.isEmpty() ? create_window(*info, args.get_one_arg_option("geometry"_option))
                                : (is_open_already || HOB_FRAME_MGR::check_readable(path)) &&
                                      mgr->open_file(path, false, false, true);
    }
    if (!args.get_no_arg_option("nowait"_option)) hob_run_events();
    if (opened) return TCL_OK;
    if (!info)
        ztcl_error_msg(interp,
                       "ERROR: There is no editor: %s. Specify one that \"kettric_info editors\" lists.",
                       name.c_str());
    else if (is_open_already)
        ztcl_error_msg(interp, "ERROR: The file is open already: %s. Its window has come to front.",
                       args.get_one_arg_option("path"_option));
    return TCL_ERROR;
}

int hob_cmd_close_editor(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    constexpr int DELAY = 1000;
    const HOB_FRAME_WND* main = hob_get_main_window(interp);
    if (!main) return TCL_ERROR;
    const char* name = args.get_one_arg_pos_option();
    const char* path = args.get_one_arg_option("path"_option);
    QMdiSubWindow* sub = find_window_to_close(*main, name, path);
    if (!sub) {
        ztcl_error_msg(interp, "ERROR: There is no such window: %s.", *path ? path : name);
        return TCL_ERROR;
    }
    // The script has to be set up before close(), which does not return while a modal dialog, such
    // as a question about saving, is up.
    if (const char* script = args.get_one_arg_option("script"_option); *script)
        hob_prepare_for_modal_dlg_if_in_test(script, DELAY);
    // close() is false when the window refuses, for instance because the user cancels.
    if (!sub->close()) return TCL_ERROR;
    // Running events in a nested call does not deliver deletions that were posted at an outer
    // level, so they are sent explicitly.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    hob_run_events();
    return TCL_OK;
}
