/*
 * Creates the application's one Tcl interpreter, runs scripts in it and takes it down again.
 * Creation puts Qt's event loop under Tcl before Tcl starts; deletion flushes the output first and
 * then drops the interpreter, the collections, the package lists and the event handling. Scripts
 * go through ztcl_tcl_eval(), which numbers them and clears stale interruptions; commands from
 * other threads are queued to the main thread first. An interruption reaches a script through the
 * notifier or through an asynchronous Tcl handler.
 */
#include "ztcl_notifier.h"
#include "ztcl_private.h"
#include <cstdio>
#include <QCoreApplication>
#include <QScopedValueRollback>
#include <zyl_msg.h>
#include <zyl_ztcl.h>

static Tcl_Interp* the_interpreter = nullptr;
static Tcl_AsyncHandler interruption = nullptr;
// Number of the innermost script being run, 0 when there is none. If script 1 evaluates another
// one, this is 2 until that ends and then 1 again; the next script gets 3.
static int running_script = 0;

Tcl_Interp* ztcl_get_interpreter() {
    return the_interpreter;
}

Tcl_Interp* ztcl_create_interpreter(const char* argv0) {
    MSG_CHECK(QCoreApplication::instance() != nullptr, "ZTCL");
    MSG_CHECK(the_interpreter == nullptr, "ZTCL");
    ZTCL_NOTIFIER::install();
    Tcl_FindExecutable(argv0);
    Tcl_SetSystemEncoding(nullptr, "utf-8"); // like the rest of the suite, whatever the locale says
    ZTCL_NOTIFIER::get().start();
    // Made once and kept for later interpreters. Tcl runs the handler when it next looks for
    // marks, not inside Tcl_AsyncMark().
    if (!interruption)
        interruption = Tcl_AsyncCreate(
            [](ClientData, Tcl_Interp* interp, int status) {
                if (interp) ztcl_cancel_script(); // else nothing is evaluated
                return status;
            },
            nullptr);
    the_interpreter = Tcl_CreateInterp();
    // On a terminal Tcl ends lines with CR LF, also for those who take the output from there.
    if (Tcl_Channel output = Tcl_GetStdChannel(TCL_STDOUT))
        Tcl_SetChannelOption(nullptr, output, "-translation", "lf");
    if (Tcl_Init(the_interpreter) != TCL_OK) ztcl_print_msg("%s", Tcl_GetStringResult(the_interpreter));
    Tcl_ResetResult(the_interpreter);
    Tcl_StaticPackage(nullptr, "Misc", ztcl_misc_init, nullptr);
    return the_interpreter;
}

bool ztcl_flush_output() {
    bool is_written = true;
    for (const int type : {TCL_STDOUT, TCL_STDERR}) {
        Tcl_Channel channel = Tcl_GetStdChannel(type);
        if (!channel || Tcl_OutputBuffered(channel) == 0) continue; // a script may have closed it
        Tcl_SetChannelOption(nullptr, channel, "-blocking", "1");   // or a slow reader would lose the rest
        if (Tcl_Flush(channel) == TCL_OK) continue;
        std::fprintf(stderr, "The end of the output is lost: %s\n", Tcl_ErrnoMsg(Tcl_GetErrno()));
        is_written = false;
    }
    return is_written;
}

bool ztcl_delete_interpreter() {
    if (!the_interpreter) return true;
    const bool is_written = ztcl_flush_output();
    Tcl_Interp* interp = the_interpreter;
    // Cleared before the deletion, so that whatever runs during it gets null from
    // ztcl_get_interpreter() instead of the dying interpreter.
    the_interpreter = nullptr;
    Tcl_DeleteInterp(interp);
    ztcl_delete_collections();
    ztcl_forget_packages();
    ZTCL_NOTIFIER::get().stop();
    return is_written;
}

int ztcl_get_script() {
    return running_script;
}

int ztcl_tcl_eval(Tcl_Interp* interp, const char* script) {
    static int count = 0;
    const QScopedValueRollback running(running_script, ++count);
    // With a null interpreter the handler cancels nothing, so a pending mark is simply used up.
    if (!Tcl_InterpActive(interp)) Tcl_AsyncInvoke(nullptr, 0); // a late interruption meant the last script
    // Unlike Tcl_EvalEx() this forgets at its end that the script was cancelled.
    Tcl_Obj* text = Tcl_NewStringObj(script, -1);
    Tcl_IncrRefCount(text);
    const int status = Tcl_EvalObjEx(interp, text, TCL_EVAL_GLOBAL);
    Tcl_DecrRefCount(text);
    return status;
}

void ztcl_cancel_script() {
    Tcl_CancelEval(the_interpreter, Tcl_NewStringObj("interrupted", -1), nullptr, TCL_CANCEL_UNWIND);
}

// On the main thread this raises a counter, which ZTCL_NOTIFIER::wait() compares after waiting;
// elsewhere it sets Tcl's mark, which other threads may do.
void ztcl_interrupt() {
    if (msg_is_main_thread())
        ZTCL_NOTIFIER::get().interrupt();
    else
        Tcl_AsyncMark(interruption);
}

// Quotes each word as a list element, so that spaces, brackets and dollar signs reach the command
// as they are: "puts" and "a b" become puts {a b}.
std::string ztcl_merge_words(const std::vector<std::string>& words) {
    std::vector<const char*> pointers;
    for (const std::string& word : words)
        pointers.push_back(word.c_str());
    char* merged = Tcl_Merge(static_cast<int>(pointers.size()), pointers.data());
    const std::string script = merged;
    Tcl_Free(merged);
    return script;
}

int ztcl_split_list(Tcl_Interp* interp, const std::string& text, std::vector<std::string>* elements) {
    int count = 0;
    const char** words = nullptr;
    elements->clear();
    if (Tcl_SplitList(interp, text.c_str(), &count, &words) != TCL_OK) return TCL_ERROR;
    elements->assign(words, words + count);
    Tcl_Free(reinterpret_cast<char*>(words));
    return TCL_OK;
}

// Runs a command that another thread queued; nobody waits for its status.
static void run_queued(const std::string& command) {
    // The interpreter may be gone by the time the queue gets here.
    if (!the_interpreter) return;
    const ZTCL_KEPT_RESULT kept;
    const int status = ztcl_tcl_eval(the_interpreter, command.c_str());
    if (status != TCL_OK) Tcl_BackgroundException(the_interpreter, status);
}

// From another thread TCL_OK means only that the command is queued, and `result` stays untouched.
int ztcl_post(const std::string& command, bool want_result, std::string* result) {
    if (!msg_is_main_thread()) {
        QMetaObject::invokeMethod(
            &ZTCL_NOTIFIER::get(), [command] { run_queued(command); }, Qt::QueuedConnection);
        return TCL_OK;
    }
    if (!the_interpreter) return TCL_ERROR;
    const int status = ztcl_tcl_eval(the_interpreter, command.c_str());
    if (want_result && result) *result = Tcl_GetStringResult(the_interpreter);
    return status;
}
