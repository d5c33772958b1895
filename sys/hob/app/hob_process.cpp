#include "hob_process.h"

#include <QEventLoop>
#include <QSet>
#include <utility>
#include <zyl_ztcl.h>

static int running_count = 0;
static QSet<QEventLoop*> waiting; // a script that runs while another one waits may wait, too
static std::string failures;

static bool is_script_running() {
    Tcl_Interp* interp = ztcl_get_interpreter();
    return interp && Tcl_InterpActive(interp);
}

HOB_PROCESS::HOB_PROCESS()
    : m_is_of_script(is_script_running()) {
    ++running_count;
}

HOB_PROCESS::~HOB_PROCESS() {
    if (--running_count > 0) return;
    for (QEventLoop* loop : std::as_const(waiting))
        loop->quit();
}

void HOB_PROCESS::fail(const std::string& reason) const {
    if (m_is_of_script) failures += (failures.empty() ? "" : "\n") + reason;
}

bool HOB_PROCESS::is_any_running() {
    return running_count > 0;
}

bool HOB_PROCESS::wait() {
    constexpr int PROGRAM_ENDS = -1;
    QEventLoop loop;
    waiting.insert(&loop);
    while (is_any_running())
        if (loop.exec() == PROGRAM_ENDS) break;
    waiting.remove(&loop);
    return !is_any_running();
}

std::string HOB_PROCESS::take_failures() {
    return std::exchange(failures, {});
}
