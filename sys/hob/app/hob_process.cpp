#include "hob_process.h"

#include <QScopedValueRollback>
#include <utility>
#include <zyl_ztcl.h>

static int running_count = 0;
static int script_count = 0;  // of these, the ones that scripts have started
static int latest_script = 0; // that has started one
static int waiting_depth = 0; // of the command that waits
static std::string failures;

static bool is_script_running() {
    Tcl_Interp* interp = ztcl_get_interpreter();
    return interp && Tcl_InterpActive(interp);
}

HOB_PROCESS::HOB_PROCESS()
    : m_is_of_script(is_script_running() && !is_user_acting()) {
    ++running_count;
    script_count += m_is_of_script;
    // An earlier script may have left some. What runs inside a command belongs to that one's script.
    if (!m_is_of_script || ztcl_get_command_depth() > 1 || ztcl_get_script() <= latest_script) return;
    latest_script = ztcl_get_script();
    failures.clear();
}

HOB_PROCESS::~HOB_PROCESS() {
    --running_count;
    script_count -= m_is_of_script;
}

void HOB_PROCESS::fail(const std::string& reason) const {
    if (m_is_of_script) failures += (failures.empty() ? "" : "\n") + reason;
}

bool HOB_PROCESS::is_any_running() {
    return running_count > 0;
}

bool HOB_PROCESS::is_any_of_script_running() {
    return script_count > 0;
}

bool HOB_PROCESS::is_user_acting() {
    return waiting_depth > 0 && ztcl_get_command_depth() == waiting_depth;
}

bool HOB_PROCESS::wait() {
    const QScopedValueRollback waiting(waiting_depth, ztcl_get_command_depth());
    // What the user runs may have no end.
    const bool has_own = script_count > 0 || ztcl_get_script() == latest_script;
    const int& count = has_own ? script_count : running_count;
    // Tcl's wait ends with the program, and when the script is interrupted.
    while (count > 0 && Tcl_DoOneEvent(TCL_ALL_EVENTS) != 0)
        if (Tcl_Canceled(ztcl_get_interpreter(), 0) != TCL_OK) break;
    return count == 0;
}

std::string HOB_PROCESS::take_failures() {
    return std::exchange(failures, {});
}
