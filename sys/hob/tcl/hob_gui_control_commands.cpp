/*
 * Controls the program as a whole for scripts: it runs events, waits for variables and processes,
 * opens dialogs of other tools and reports on the process. The waiting commands run events while
 * the script stands still, keep the interpreter's result in a nested scope meanwhile, and
 * afterwards tell a normal end from the program's shutdown. Dialogs can be given a script, which
 * must be set up before the dialog opens.
 */
#include "hob_app.h"
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_debug.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_gui_test.h"
#include "hob_process.h"
#include "tool_functions.h"

#include <array>
#include <fio_list.h>
#include <QEventLoop>
#include <set>
#include <zyl_gen.h>
#include <zyl_mem.h>
#include <zyl_tst.h>
#include <zyl_ztcl.h>

// The program as a whole: its events, its processes, its dialogs.

int hob_cmd_proc_ui_events(Tcl_Interp*, const ZTCL_ARGS&) {
    constexpr std::uint32_t INTERVAL = 30; // milliseconds
    static std::uint32_t last = gen_get_tick_count();
    const std::uint32_t now = gen_get_tick_count();
    // Limits how often a busy script runs events; regression tests always run them. The unsigned
    // difference stays right when the counter wraps: from 4294967290 to 20 is 26, still within the
    // interval.
    if (!tst_is_regtest_mode() && now - last <= INTERVAL) return TCL_OK;
    // Set before the events run, so a call made from one of their handlers is held back too.
    last = now;
    hob_run_events();
    return TCL_OK;
}

// --- waiting ---

namespace {

// Shared by the waiting command and its trace callback. `written` tells a change of the variable
// from a loop that ended for another reason.
struct VARIABLE_WAIT {
    QEventLoop loop;
    bool written = false;
};

char* end_wait(ClientData data, Tcl_Interp*, const char*, const char*, int) {
    auto* wait = static_cast<VARIABLE_WAIT*>(data);
    wait->written = true;
    wait->loop.exit(0);
    // A null return tells Tcl that the trace raised no error, so the script's write goes through.
    return nullptr;
}

} // namespace

int hob_cmd_ui_vwait(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Setting and removing the trace must use the same flags, or Tcl does not find the trace to
    // remove. Unsetting the variable ends the wait as well, since it could otherwise last forever.
    constexpr int FLAGS = TCL_GLOBAL_ONLY | TCL_TRACE_WRITES | TCL_TRACE_UNSETS;
    const char* name = args.get_one_arg_pos_option();
    VARIABLE_WAIT wait;
    if (Tcl_TraceVar(interp, name, FLAGS, end_wait, &wait) != TCL_OK) return TCL_ERROR;
    {
        const ZTCL_KEPT_RESULT kept;
        // User input is not handled during the wait, but timers and other events are, and one of
        // those has to change the variable.
        wait.loop.exec(QEventLoop::ExcludeUserInputEvents);
    }
    // The trace holds the address of `wait`, a local object, so it has to go before the function
    // returns, on success and failure alike.
    Tcl_UntraceVar(interp, name, FLAGS, end_wait, &wait);
    if (wait.written) return TCL_OK;
    ztcl_error_msg(interp, "ERROR: Can't wait for variable: %s. The program is ending.", name);
    return TCL_ERROR;
}

int hob_cmd_is_process_running(Tcl_Interp* interp, const ZTCL_ARGS&) {
    // The end of a process is an event, and a script that asks in a loop may let none run.
    hob_run_events();
    hob_set_result(interp, HOB_PROCESS::is_any_running() ? "True" : "False");
    return TCL_OK;
}

int hob_cmd_wait_for_process(Tcl_Interp* interp, const ZTCL_ARGS&) {
    bool is_over = false;
    {
        const ZTCL_KEPT_RESULT kept;
        is_over = HOB_PROCESS::wait();
    }
    const std::string failures = HOB_PROCESS::take_failures();
    // The script may have been canceled while events ran. That outranks failures of the process,
    // and Tcl supplies the message.
    if (Tcl_Canceled(interp, TCL_LEAVE_ERR_MSG) != TCL_OK) return TCL_ERROR;
    if (is_over && failures.empty()) return TCL_OK;
    ztcl_error_msg(interp, "ERROR: %s",
                   is_over ? failures.c_str() : "Can't wait for the process. The program is ending.");
    return TCL_ERROR;
}

// --- the process and its main window ---

// Open files and the like, where the system tells.
static std::int64_t count_handles() {
    // On Linux this directory has one entry for each open descriptor of the process.
    std::vector<std::string> handles;
    fio_list("/proc/self/fd", &handles);
    return std::ssize(handles);
}

int hob_cmd_get_mem_usage(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::int64_t usage = args.get_no_arg_option("handles"_option)
                                   ? count_handles()
                                   : mem_info_get_process_current_virtual_used() >> 10;
    Tcl_SetObjResult(interp, Tcl_NewWideIntObj(usage));
    return TCL_OK;
}

int hob_cmd_main_close(Tcl_Interp* interp, const ZTCL_ARGS&) {
    HOB_FRAME_WND* main = hob_get_main_window(interp);
    return main && main->close() ? TCL_OK : TCL_ERROR;
}

int hob_cmd_force_msg_box(Tcl_Interp*, const ZTCL_ARGS&) {
    // The flag is static, so it affects the whole program, and nothing here sets it back.
    MSG_DISPLAY::m_no_msg_box = false;
    return TCL_OK;
}

// --- other tools ---

int hob_cmd_launch_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    constexpr int DELAY = 1000;
    // Comes before the switch because a modal dialog blocks the call that opens it, and the script
    // could not be set up any more.
    hob_prepare_for_modal_dlg_if_in_test(args.get_one_arg_option("script"_option), DELAY);
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    switch (args.get_enum_arg_pos_option()) {
    case "backannotate"_value:
        hob_call_tool(UBEQ_BACK_ANNOTATE_DLG, main, QVariant());
        break;
    case "designpartition_export"_value: {
        // Zeroed storage that the tool is handed; its content is not read here, only the returned
        // status counts.
        std::array<char, 48> record{};
        const char status =
            hob_call_tool(FOPQ_EXPORT_DLG, main, nullptr, nullptr, nullptr, nullptr, record.data());
        return status == 0 ? TCL_OK : TCL_ERROR;
    }
    case "fendral_export"_value:
        hob_call_tool(FDWQ_EXPORT_DLG, main);
        break;
    case "trevalin"_value:
        hob_call_tool(TVBQ_MAIN_DLG, main);
        break;
    case "trevalin_add"_value:
        // The break leaves the switch, so only a list of some length other than two reaches the
        // message.
        if (const auto names = args.get_mult_arg_option("args"_option); names.size() == 2) {
            hob_call_tool(TVBQ_ADD_DLG, main, names[0], names[1]);
            break;
        }
        ztcl_error_msg(interp, "ERROR: Specify two names with -args.");
        return TCL_ERROR;
    }
    // Apart from the partition export, the outcome of a dialog is not passed on to the script.
    return TCL_OK;
}

int hob_cmd_open_utility_window(Tcl_Interp* interp, const ZTCL_ARGS&) {
    hob_debug_printf("HOB_OPEN_UTILITY_WINDOW IS CURRENTLY BROKEN -- IT WILL WORK IN THE FUTURE");
    ztcl_error_msg(interp, "ERROR: open_utility_window opens nothing yet. Use execute_menu_item.");
    return TCL_ERROR;
}

int hob_cmd_kettric_info(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (args.get_enum_arg_pos_option() == 0) return TCL_OK;
    constexpr char IP_PARAMETER_EDITOR[] = "galo_dravq"; // opens only from other tools
    // The order ignores case, and the set uses it to recognize duplicates too: of "Editor" and
    // "editor" only the first one met is kept.
    const auto less = [](const std::string& a, const std::string& b) {
        return gen_stricmp(a.c_str(), b.c_str()) < 0;
    };
    std::set<std::string, decltype(less)> names;
    for (int i = 0; i < HOB_FRAME_MGR::get_size(); ++i) {
        const HOB_FRAME_INFO* info = HOB_FRAME_MGR::get_frame_info_order(i);
        if (!info->get_app_name().empty() && info->get_server_name() != IP_PARAMETER_EDITOR)
            names.insert(info->get_app_name());
    }
    std::string text;
    for (const std::string& name : names)
        text += "\"" + name + "\" ";
    // Each name is quoted and followed by a blank, so names that contain blanks remain single
    // elements when the script reads the text as a list.
    hob_set_result(interp, text);
    return TCL_OK;
}
