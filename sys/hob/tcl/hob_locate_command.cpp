/*
 * Carries out "locate" in three steps: it settles on a target, finds the tool and perhaps the file
 * to open for it, and then shows the window and calls the tool's own locate command with the
 * schema. The target comes from the options or from a dialog. A flag is set while the window opens
 * and the tool's command runs, so that other code can ask whether a locate is under way.
 */
#include "hob_command_support.h"
#include "hob_debug.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_gui_test.h"
#include "hob_locate.h"
#include "hob_locate_targets.h"
#include "hob_selection_dlg.h"

#include <optional>
#include <QScopedValueRollback>
#include <zyl_gen.h>
#include <zyl_ztcl.h>

// The command "locate": opens the tool that is to show a location and hands it on.

static bool is_locating = false;

bool hob_is_locating() {
    return is_locating;
}

namespace {

// A null `info` means that no tool was found; the command must stop there, as show_window() reads
// it without a test.
struct DESTINATION {
    HOB_FRAME_INFO* info = nullptr;
    QString file = {};            // to open there; else a window is enough
    bool is_unsaved_file = false; // of a session that has no file yet
};

// Empty when the text is no valid schema, which differs from a valid schema with an empty source.
// The schema is freed here, after its source was copied into the result.
std::optional<QString> get_source(const std::string& schema_text) {
    const std::unique_ptr<MSG_GEN_LOCATION_SCHEMA> schema(
        hob_get_schema_from_tcl_string(schema_text.c_str()));
    if (!schema) return std::nullopt;
    return schema->get_source().c_str();
}

DESTINATION find_design_file(const QString& file) {
    HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    FIO_FILE_TYPE type = fio_get_file_type(file.toStdString());
    // A file of unknown type is treated as text.
    if (type == FIO_FILE_TYPE_NONE) type = FIO_FILE_TYPE_TEXT;
    HOB_FRAME_INFO* info = mgr->get_frame_info(type);
    // A text type without a tool of its own goes to the general text editor. For another type
    // `info` stays null and the locate fails.
    if (!info && fio_get_editor_type(type) == FIO_EDITOR_TYPE_TEXT)
        info = mgr->get_frame_info_from_app_name("Text Editor");
    return {info, file};
}

DESTINATION find_analyzer(const QString& file) {
    HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    // This name, in upper or lower case, stands for a session that was not saved. So no file is
    // passed on, and the flag lets show_window() look for an open window first.
    if (file.compare("New Wendrak II File", Qt::CaseInsensitive) == 0)
        return {mgr->get_frame_info(MIV_CLSID_BRE_DEFAULT_DOC), {}, true};
    return {mgr->get_frame_info(file), file};
}

DESTINATION find_destination(HOB_AUTO_VALUE_ENUM target, const ZTCL_ARGS& args) {
    HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    // Without a target, a tool's name goes before a file; an empty string counts as no name.
    if (target == HOB_AUTO_AUTO_VALUE_INVALID) {
        const char* tool = args.get_one_arg_option("tool"_option);
        return {*tool ? mgr->get_frame_info_from_app_name(tool)
                      : mgr->get_frame_info(QString(args.get_one_arg_option("file"_option)))};
    }
    // These two depend on the source named in the schema. The other targets have a fixed class id,
    // and a name without one gives a null `info`.
    if (target != "design_file"_value && target != "wendrakii"_value) {
        const GUID clsid = hob_get_locate_clsid(target);
        return {clsid == FIO_CLSID_NULL ? nullptr : mgr->get_frame_info(clsid)};
    }
    const std::optional<QString> file = get_source(args.get_one_arg_option("schema"_option));
    if (!file) return {};
    return target == "design_file"_value ? find_design_file(*file) : find_analyzer(*file);
}

// Brings up the window that was opened last of those without a file; false when there is none.
bool activate_unsaved_window(const HOB_FRAME_INFO& info) {
    const QList<HOB_FRAME_WND*> windows =
        HOB_FRAME_MGR::get_frame_mgr()->get_opened_frame_wnd_list(info.get_clsid());
    for (auto window = windows.rbegin(); window != windows.rend(); ++window)
        if ((*window)->get_qstring_filepath().isEmpty()) {
            (*window)->activate_window();
            return true;
        }
    return false;
}

void show_window(const DESTINATION& destination) {
    HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    // A file is opened in its tool. Without one a new window is created, unless an unsaved session
    // was meant and a window of it could be activated.
    const FIO_FILE_TYPE type = destination.info->get_file_type();
    if (!destination.file.isEmpty())
        // Memory files have editors of their own, which cannot show a line.
        mgr->open_file(destination.file, type == FIO_FILE_TYPE_MEMORY || type == FIO_FILE_TYPE_HEX_MEMORY,
                       false, true);
    else if (!destination.is_unsaved_file || !activate_unsaved_window(*destination.info))
        mgr->create_new(destination.info, false);
}

} // namespace

int hob_cmd_locate(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    HOB_AUTO_VALUE_ENUM target = args.get_enum_arg_option("target"_option);
    // The dialog comes up only if neither a target nor a tool was given and someone can answer it.
    // When it is cancelled the target stays invalid, and the search goes on with the tool and file
    // options.
    if (target == HOB_AUTO_AUTO_VALUE_INVALID && !args.is_option_specified_by_user("tool"_option) &&
        hob_can_ask()) {
        HOB_FRAME_WND* main = hob_get_main_window(interp);
        if (!main) return TCL_ERROR;
        HOB_SELECTION_DLG dialog(main);
        if (dialog.exec() == QDialog::Accepted) target = dialog.get_target();
    }
    const DESTINATION destination = find_destination(target, args);
    if (!destination.info) return TCL_ERROR;
    const std::string& command = destination.info->get_locate_fn();
    // Tested before a window is shown, so that a tool without locates is not opened for nothing.
    if (command.empty()) {
        hob_debug_printf("Error - attempting to locate to target which does not support locates");
        return TCL_ERROR;
    }
    // Puts back the earlier value rather than false, on every way out. A locate that runs within
    // another thus leaves the flag set for the outer one.
    const QScopedValueRollback<bool> locating(is_locating, true);
    if (!args.get_no_arg_option("keep_focus"_option)) show_window(destination);
    // Runs after the window was requested, and its status and result become those of "locate".
    return ztcl_tcl_eval(
        interp, ztcl_merge_words({command, "-schema", args.get_one_arg_option("schema"_option)}).c_str());
}
