/*
 * Writes what tool windows show to files and stores which windows are to come back at the next
 * start. The screenshot and the element dump each work on one window, found by its application
 * name, while the workspace dump walks over the sub-windows of the main window. Pictures and
 * workspace lists replace a file as a whole; element lists are appended to it. An output that
 * cannot be written makes its command return TCL_ERROR.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_frame_info.h"
#include "hob_frame_wnd.h"
#include "hob_windows.h"

#include <fio_failure.h>
#include <fstream>
#include <gix_cfgq.h>
#include <QBuffer>
#include <QFileInfo>
#include <QMdiSubWindow>
#include <QPixmap>
#include <zyl_ztcl.h>

// What tool windows show, in files, and which of them come back at the next start.

int hob_cmd_take_screenshot(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    HOB_FRAME_WND* window = hob_find_frame_wnd_by_app_name(interp, args.get_one_arg_pos_option());
    if (!window) return TCL_ERROR;
    const QString path = args.get_one_arg_option("file_path"_option);
    QBuffer picture; // Qt does not tell whether the end of a file was written
    // A buffer has no file name from which Qt could derive the format, so the suffix names it:
    // "shot.png" gives "png". The target is touched only after encoding has succeeded, so an
    // unsupported suffix leaves an existing file as it was.
    if (window->grab().save(&picture, QFileInfo(path).suffix().toLatin1()) &&
        FIO_FILE_SYSTEM::replace(path.toStdString(), picture.data().toStdString()))
        return TCL_OK;
    ztcl_error_msg(interp, "Could not save pixmap%s", fio_get_failure(path.toStdString()).c_str());
    return TCL_ERROR;
}

int hob_cmd_dump_selected_elements(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_pos_option();
    HOB_FRAME_WND* window = hob_find_frame_wnd_by_app_name(interp, name);
    if (!window) return TCL_ERROR;
    // A window that cannot list elements is an error, but a list that happens to be empty is not:
    // it is written with a count of 0.
    if (!window->has_selected_elements()) {
        ztcl_error_msg(interp, "Editor \"%s\" has no list of selected elements", name);
        return TCL_ERROR;
    }
    QStringList elements;
    window->get_selected_elements(elements);
    if (args.get_no_arg_option("sort"_option)) elements.sort();

    const std::string path = args.get_one_arg_option("filename"_option);
    // Appending lets a script collect several windows in one file; the heading line with name and
    // count separates them.
    std::ofstream file(path, std::ios::app);
    file << name << " has " << elements.size() << " element(s) currently displayed or selected:\n";
    for (const QString& element : elements)
        file << element.toStdString() << "\n";
    // Closing flushes the stream and records a failure in its state, so the test below covers
    // opening, writing and the final flush. Testing before close() would miss the last one.
    file.close();
    return file ? TCL_OK : hob_report_unwritable_file(interp, path);
}

// --- the workspace ---

namespace {

// Does nothing without a path.
int write_file(Tcl_Interp* interp, const std::string& path, const std::string& text) {
    if (path.empty()) return TCL_OK;
    // The callback writes to the path it is handed, not to `path`, and reports success only after
    // close(), when the whole text has been flushed.
    const bool written = FIO_FILE_SYSTEM::replace(path, [&](const std::string& new_path) {
        std::ofstream file(new_path);
        file << text;
        file.close();
        return file.good();
    });
    return written ? TCL_OK : hob_report_unwritable_file(interp, path);
}

// Whether the window's file belongs in a list of files to open again.
bool is_file_window(const HOB_FRAME_WND& window) {
    const HOB_FRAME_INFO* info = window.get_frame_info();
    return info && info->can_do_add_file_to_project() && !info->get_singleton() &&
           !window.get_qstring_filepath().isEmpty();
}

} // namespace

int hob_cmd_dump_workspace(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const HOB_FRAME_WND* main = hob_get_main_window(interp);
    if (!main) return TCL_ERROR;
    std::string files, workspace;
    for (QMdiSubWindow* sub : hob_get_sub_windows(*main)) {
        const auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        // The cast gives null for a sub-window that holds some other widget. Windows of the main
        // window's own class are left out as well.
        if (!window || window->get_clsid() == main->get_clsid()) continue;
        const std::string path = window->get_qstring_filepath().toStdString();
        if (is_file_window(*window)) files += path + "\n";
        // A record is the class id, the path and a blank line. The path line stays, though empty,
        // for a window without a file, so records keep three lines.
        workspace += fio_clsid_to_str(window->get_clsid()) + "\n" + path + "\n\n";
    }
    const int status = write_file(interp, args.get_one_arg_option("files"_option), files);
    // The second list is written even if the first one failed, and a failure of either gives
    // TCL_ERROR.
    return write_file(interp, args.get_one_arg_option("workspace"_option), workspace) == TCL_OK ? status
                                                                                                : TCL_ERROR;
}

int hob_cmd_restore_workspace(Tcl_Interp*, const ZTCL_ARGS& args) {
    const bool files = args.get_enum_arg_option("files"_option) == "checked"_value;
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    key.set_value(CFGQ_MIVQ_RELOAD_LAST_WORKSPACE_FILES, files);
    // The project setting is changed only together with "files" being checked; otherwise it keeps
    // its stored value.
    if (files)
        key.set_value(CFGQ_MIVQ_RELOAD_LAST_PROJECT_WORKSPACE,
                      args.get_enum_arg_option("workspace"_option) == "checked"_value);
    return TCL_OK;
}
