/*
 * Helps scripts drive the GUI: it finds widgets and menu actions and, in regression test mode, has
 * a script answer a modal dialog. One shared timer holds the script that waits; preparing starts
 * it, forgetting stops it. Whether an answer is still coming is judged from that timer, the depth
 * of running commands and Tcl's own timers.
 */
#include "hob_gui_test.h"

#include "hob_app.h"
#include "hob_windows.h"

#include <QDeadlineTimer>
#include <QGuiApplication>
#include <QMenu>
#include <QPointer>
#include <QTimer>
#include <zyl_gen.h>
#include <zyl_msg.h>
#include <zyl_tst.h>
#include <zyl_ztcl.h>

// How scripts find widgets and answer dialogs.

QWidget* hob_find_widget_by_title(const QString& title) {
    return hob_find_widget_of_title<QWidget>(title);
}

// Searches depth first: the entries of a submenu come right after the action that opens it, and
// the first match wins.
QAction* hob_find_action_by_status_tip(const QString& status_tip, QList<QAction*> actions) {
    for (QAction* action : actions) {
        if (action->statusTip() == status_tip) return action;
        if (!action->menu()) continue;
        if (QAction* found = hob_find_action_by_status_tip(status_tip, action->menu()->actions()))
            return found;
    }
    return nullptr;
}

bool hob_can_ask() {
    return QGuiApplication::platformName() != "offscreen" || tst_is_regtest_mode();
}

// The app owns the timer. Should it be deleted, this pointer turns null and the next preparation
// makes a new one.
static QPointer<QTimer> script_timer;

static std::string ask_interpreter(const char* question) {
    const ZTCL_KEPT_RESULT kept; // of what runs
    // The answer is copied into the returned string before `kept` goes out of scope.
    Tcl_Interp* interp = ztcl_get_interpreter();
    return ztcl_tcl_eval(interp, question) == TCL_OK ? Tcl_GetStringResult(interp) : "";
}

int hob_get_command_depth() {
    return gen_atoi(ask_interpreter("info frame").c_str()) - 1; // the question is one itself
}

// A depth above the caller's means that a command is still running further in. The limit bounds
// only the wait for the script's own timers.
bool hob_is_answer_coming(int depth, const QDeadlineTimer& limit) {
    if (!tst_is_regtest_mode()) return false;
    // The script's own timers can answer, too, but some only start one another for ever.
    return (script_timer && script_timer->isActive()) || hob_get_command_depth() > depth ||
           (!limit.hasExpired() && !ask_interpreter("after info").empty());
}

void hob_prepare_for_modal_dlg_if_in_test(const QString& script, int milliseconds) {
    if (!tst_is_regtest_mode()) return;
    HOB_APP* app = hob_get_app();
    if (!app) MSG_INTERNAL_ERROR("no app", "HOB");
    if (!script_timer) {
        script_timer = new QTimer(app);
        script_timer->setSingleShot(true);
    }
    script_timer->disconnect(); // a new script takes the place of the one that waits
    // The lambda holds a copy of the script, so the caller's string need not outlive the call.
    QObject::connect(script_timer, &QTimer::timeout, app,
                     [app, script] { app->execute_modal_tcl_script(script); });
    script_timer->start(milliseconds);
}

bool hob_forget_modal_dlg_script() {
    if (!script_timer || !script_timer->isActive()) return false;
    script_timer->stop();
    return true;
}
