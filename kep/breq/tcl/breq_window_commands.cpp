/*
 * Carries out what scripts ask of the analyzer's current window: opening and printing its file,
 * choosing what it shows, undo, and the state of a menu. The checks for a window and an instance
 * belong to rows of the command table, and the procedures then use window, view and manager
 * without testing for null. Where a step gives no outcome of its own, the state is read back to
 * tell success from failure, as for the storage qualifier and for deleted signals.
 */
#include "controller/breq_acq_status.h"
#include "controller/breq_debug.h"
#include "controller/breq_named_objects.h"
#include "controller/breq_setting_texts.h"
#include "controller/breq_tx_manager.h"
#include "tcl/breq_command_table.h"
#include "view/breq_view.h"
#include "window/breq_frame_wnd.h"
#include "window/breq_layout_widget.h"

#include <fio_failure.h>
#include <hob_frame_mgr.h>
#include <mivq_locate_menu.h>
#include <mvr_tx_instance.h>
#include <QPrinter>
#include <zyl_ztcl.h>

// What the analyzer's window does for scripts.

int breq_fail(Tcl_Interp* interp, const std::string& message) {
    // The message is an argument and not the format, because it can hold file names, in which a
    // percent sign would be read as a directive.
    ztcl_error_msg(interp, "ERROR: %s", message.c_str());
    return TCL_ERROR;
}

BREQ_FRAME_WND* breq_get_command_window() {
    return BREQ_FRAME_WND::get_current();
}

BREQ_VIEW* breq_get_command_view() {
    // Tests nothing on the way, so it may be called only where a check has found a window.
    return breq_get_command_window()->get_layout_widget()->get_view();
}

int breq_check_window(Tcl_Interp* interp) {
    bool is_closed = false;
    if (BREQ_FRAME_WND::get_current(&is_closed)) return TCL_OK;
    return breq_fail(interp, is_closed ? "The window that the script worked in was closed."
                                       : "No window of the analyzer is open.");
}

int breq_check_instance(Tcl_Interp* interp) {
    if (breq_check_window(interp) != TCL_OK) return TCL_ERROR;
    if (!breq_get_command_window()->get_tx_manager()->is_empty()) return TCL_OK;
    return breq_fail(interp, "The session has no analyzer instance.");
}

static BREQ_TX_MANAGER* get_manager() {
    return breq_get_command_window()->get_tx_manager();
}

// --- files ---

int breq_cmd_open_file(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const QString path = args.get_one_arg_option("filename"_option);
    // The window can close while save_modified runs. The guarded pointer is null then, which the
    // test before open_file sees.
    const QPointer window(breq_get_command_window());
    // A session has one window.
    const bool is_reopened = FIO_PATH(window->get_qstring_filepath().toStdString()) == path.toStdString();
    // The file that this window shows already is loaded again, so the search through open files is
    // skipped for it. For another file, a successful search is all there is to do.
    if (!is_reopened && window->find_open_file(path, true)) return TCL_OK;
    // The window would take a file that is missing for a new session.
    if (!HOB_FRAME_MGR::check_readable(path)) return TCL_ERROR;
    if (!window->save_modified(true))
        return breq_fail(interp, "The open session still runs or is not saved.");
    if (window && window->open_file(path)) return TCL_OK;
    return breq_fail(interp, ("Can't open file: " + path).toStdString());
}

// The samples of an earlier run are shown until those of this one arrive, which may never do.
static int check_idle(Tcl_Interp* interp) {
    return get_manager()->is_instance_acquiring(-1)
               ? breq_fail(interp, "The logic analyzer still runs. Use wait_for_process.")
               : TCL_OK;
}

// Writes a PDF beside the session's file. The window's own printer stays as the user set it.
int breq_cmd_on_print_file(Tcl_Interp* interp, const ZTCL_ARGS&) {
    if (check_idle(interp) != TCL_OK) return TCL_ERROR;
    BREQ_FRAME_WND* const window = breq_get_command_window();
    // A copy, so the session keeps its own path. Only the extension changes: /work/run.abc is
    // printed to /work/run.pdf.
    FIO_PATH file = window->get_filepath();
    file.extension(".pdf");
    QPrinter printer;
    printer.setOutputFormat(QPrinter::PdfFormat);
    printer.setOutputFileName(QString::fromStdString(file.fullpath()));
    printer.setPageLayout(window->get_printer()->pageLayout());
    // An empty result counts as not written.
    const bool is_written = breq_get_command_view()->print_to_file(&printer).value_or(false);
    return is_written ? TCL_OK
                      : breq_fail(interp, "Can't create file: " + file.fullpath() + fio_get_failure(file));
}

int breq_cmd_show_list_view(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (check_idle(interp) != TCL_OK) return TCL_ERROR;
    // breq_set_active clears this state when it succeeds, so the list can be written after it.
    if (get_manager()->get_instance_acq_state(-1) == BREQ_ACQ_FAILED)
        return breq_fail(interp,
                         "The last run brought no samples. Choose earlier ones with breq_set_active.");
    const bool is_written =
        breq_get_command_view()->write_list_view(args.get_one_arg_option("filename"_option));
    return is_written ? TCL_OK : TCL_ERROR; // with what the view told
}

// --- the instance and what it shows ---

int breq_cmd_set_active(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    BREQ_TX_MANAGER* const manager = get_manager();
    const char* const signal_set = args.get_one_arg_option("signal_set_name"_option);
    const char* const trigger = args.get_one_arg_option("trigger_name"_option);
    const char* const log = args.get_one_arg_option("log_name"_option);
    // Names are given from the outside in: a set alone, a set with a trigger, or all three. A set
    // and a log without a trigger are refused, while no names at all pass.
    if ((*log && !*trigger) || (*trigger && !*signal_set))
        return breq_fail(interp,
                         "A log needs the name of its trigger, and a trigger that of its signal set.");
    if (!manager->set_active(signal_set, trigger, log)) {
        // Looks the names up again only to tell which one is missing. The outer ones are tested
        // first, so an unknown set is named even when the trigger is unknown too.
        const BREQ_NAMED_OBJECTS found(manager->get_instance_at(-1)->get_data_instance(), signal_set, trigger,
                                       log);
        const char* const missing = !found.signal_set ? signal_set : !found.trigger ? trigger : log;
        return breq_fail(interp, std::string("There is nothing of that name: ") + missing);
    }
    if (manager->get_instance_acq_state(-1) == BREQ_ACQ_FAILED)
        manager->set_instance_acq_state(-1, BREQ_ACQ_NOT_RUNNING); // what is shown now was asked for
    manager->update_all_views(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT);
    manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_CONFIG);
    manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LOGS);
    return TCL_OK;
}

int breq_cmd_set_storage_qualifier(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const QString type = args.get_one_arg_option("type"_option);
    const QStringList& types = breq_get_storage_qualifier_texts();
    if (!types.contains(type))
        return breq_fail(interp, ("Specify one of these types: " + types.join(", ")).toStdString());
    BREQ_TX_MANAGER* const manager = get_manager();
    // The outcome is found by reading the type back: one that was not taken over is reported as
    // not available.
    manager->set_storage_qualifier_type(type);
    QString present;
    manager->get_storage_qualifier_type(&present, -1);
    return present == type ? TCL_OK
                           : breq_fail(interp, ("This type is not available now: " + type).toStdString());
}

int breq_cmd_switch_to_advanced_view(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    constexpr int FIRST_TRIGGER_LEVEL = 3; // after those of the storage qualifier
    constexpr int BOX_COUNT = 13;
    const int box = args.get_int_arg_option("combobox_type"_option, nullptr);
    // Box numbers become levels by subtracting 3: box 0 is level -3, box 3 is level 0 and box 12
    // is level 9. The range is tested first, so is_level_used is asked only about levels -3 to 9.
    if (box < 0 || box >= BOX_COUNT || !breq_get_command_view()->is_level_used(box - FIRST_TRIGGER_LEVEL))
        return breq_fail(interp, "The trigger has no such level.");
    breq_get_command_view()->set_level_type(box - FIRST_TRIGGER_LEVEL, MVR_LTYPE_ADVANCED);
    return TCL_OK;
}

int breq_cmd_delete_all_node_in_view(Tcl_Interp* interp, const ZTCL_ARGS&) {
    BREQ_VIEW* const view = breq_get_command_view();
    // Taken before the deletion to judge it by: 5 nodes that are still 5 mean failure, any smaller
    // number is success, and so is having none to begin with.
    const int count = get_manager()->get_node_count();
    view->select_all_nodes(true);
    view->delete_selected_nodes();
    if (count == 0 || get_manager()->get_node_count() < count) return TCL_OK;
    return breq_fail(interp, get_manager()->is_setup_mode() ? "The signals can't be deleted now."
                                                            : "Signals are deleted on the Setup tab.");
}

int breq_cmd_undo_view(Tcl_Interp*, const ZTCL_ARGS&) {
    get_manager()->on_edit_undo();
    return TCL_OK;
}

int breq_cmd_redo_view(Tcl_Interp*, const ZTCL_ARGS&) {
    get_manager()->on_edit_redo();
    return TCL_OK;
}

int breq_cmd_check_locate_enable(Tcl_Interp*, const ZTCL_ARGS&) {
    BREQ_VIEW* const view = breq_get_command_view();
    view->setFocus(Qt::OtherFocusReason);
    // Node 0 is selected before the menu is updated, and the action is read only after that, so
    // the state belongs to this node and not to an earlier selection.
    view->select_only_node(0);
    view->update_locate_menu();
    const MIVQ_LOCATE_MENU* const menu = breq_get_command_window()->get_locate_menu();
    // The answer goes out as debug text and is not set as the result of the command.
    breq_debug_printf("locate %s",
                      menu->get_locate_in_design_file_action()->isEnabled() ? "enabled" : "disabled");
    return TCL_OK;
}
