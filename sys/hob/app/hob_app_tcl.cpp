#include "hob_app.h"
#include "hob_dialog_canceller.h"
#include "hob_gui_test.h"
#include "hob_messages.h"
#include "hob_process.h"
#include "tcl/hob_revision_guard.h"

#include <mivq_message_box.h>
#include <QDialog>
#include <QDialogButtonBox>
#include <QMessageBox>
#include <QPointer>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_thr.h>
#include <zyl_ztcl.h>

// The interpreter's commands and the scripts that drive the program.

void HOB_APP::setup_tcl_interp() {
    qDebug("Setting up Tcl interpreter");
    Tcl_Interp* interp = ztcl_get_interpreter();
    Tcl_Eval(interp, "set kettric_cmd_backup [ info commands ]");
    ztcl_end_package_setup();
    static const ZTCL_CALLBACK commands[] = {
        {ztcl_help_cmd, "help", nullptr},
        {ztcl_set_dll_loading_cmd, "set_dll_loading", nullptr},
        {},
    };
    ztcl_register_callbacks(commands);
    thr_drl_load("kep_breq"); // for the commands of its package, which need no open analyzer to be looked up
    for (const char* package : {"hob", "misc", "project_ui", "flow", "breq"})
        ztcl_package_require(interp, package, nullptr, true, true);

    const std::string script =
        gen_get_tcl_internal_fullpath() + "/hob_init" + fio_get_extension_string(FIO_EXTENSION_TYPE_TCL);
    if (Tcl_EvalFile(interp, script.c_str()) == TCL_OK) return;
    const char* error = Tcl_GetStringResult(interp);
    if (MSG_DISPLAY::m_no_msg_box)
        qCritical("Error starting packages: %s", error);
    else
        QMessageBox::critical(nullptr, tr("Error starting packages"), QString::fromUtf8(error),
                              QMessageBox::Ok);
}

namespace {

QString get_error_info() {
    const char* text = Tcl_GetVar(ztcl_get_interpreter(), "errorInfo", TCL_GLOBAL_ONLY);
    return QString::fromUtf8(text ? text : Tcl_GetStringResult(ztcl_get_interpreter()));
}

// Runs the script, or fails with the reason why it cannot be read.
std::string get_command(const std::string& script) {
    if (HOB_APP::is_utf8(script)) return ztcl_merge_words({"source", script});
    const std::unique_ptr<MSG_PROMPT> reason(hob_msg_ohob_path_is_not_utf8(script.c_str()));
    return ztcl_merge_words({"error", reason->get_msg_text()});
}

void post_script_error() {
    const std::unique_ptr<MSG_POST> message(
        hob_msg_ehob_tcl_script_error(get_error_info().toUtf8().constData()));
    message->post();
}

} // namespace

static bool end_settings_file_mode() {
    return !HOB_KSF_MODE::get().is_on() ||
           ztcl_tcl_eval(ztcl_get_interpreter(), "set_ksf_mode -end") == TCL_OK;
}

bool HOB_APP::write_settings_of_scripts() {
    if (!end_settings_file_mode()) return false;
    // A project without a revision gets one for its settings when it is closed.
    const ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    return !zeb_mgr->is_project_open() || *zeb_mgr->get_active_revision_name() ||
           ztcl_tcl_eval(ztcl_get_interpreter(), "project_close") == TCL_OK;
}

bool HOB_APP::end_processes_of_scripts() {
    QCoreApplication::sendPostedEvents(hob_get_app(), QEvent::MetaCall); // flows run to their end
    std::string failure = HOB_PROCESS::take_failures();
    if (failure.empty() && HOB_PROCESS::is_any_of_script_running())
        failure = "The script ended before a process that it had started. Use wait_for_process.";
    return failure.empty() ||
           ztcl_tcl_eval(ztcl_get_interpreter(), ztcl_merge_words({"error", "ERROR: " + failure}).c_str()) ==
               TCL_OK;
}

void HOB_APP::execute_tcl() {
    if (QGuiApplication::platformName() == "offscreen") new HOB_DIALOG_CANCELLER(this);
    bool failed = ztcl_tcl_eval(ztcl_get_interpreter(), get_command(m_tcl_script).c_str()) == TCL_ERROR;
    const bool stay = cfg_is_on("hob_remain_open_after_script", false);
    if (!failed && !stay) failed = !end_processes_of_scripts();
    if (!failed) failed = !(stay ? end_settings_file_mode() : write_settings_of_scripts());
    if (failed && cfg_is_on("hob_popup_tcl_test_errors", false)) {
        MSG_DISPLAY::m_no_msg_box = false;
        mivq_message_box(get_error_info(), MSG_PROMPT_TYPE_OK);
    } else if (failed) {
        post_script_error();
    }
    // Unlike quit() this asks no window, which could refuse.
    if (!stay) QCoreApplication::exit(failed ? EXIT_FAILURE : EXIT_SUCCESS);
}

void HOB_APP::execute_modal_tcl_script(const QString& script) {
    constexpr int LEAVE_OPEN = -1;
    const QPointer<QDialog> dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
    if (!dialog) return;
    if (script.isEmpty()) {
        dialog->reject();
        return;
    }
    bool is_confirmed = false; // by a click on "OK"
    const QObject script_end;
    for (const auto* buttons : dialog->findChildren<QDialogButtonBox*>())
        connect(buttons, &QDialogButtonBox::accepted, &script_end, [&] { is_confirmed = true; });
    Tcl_Interp* interp = ztcl_get_interpreter();
    const QByteArray text = script.toUtf8();
    // It belongs to the script whose command opened the dialog, if there is one.
    const int status = Tcl_InterpActive(interp) ? Tcl_EvalEx(interp, text, -1, TCL_EVAL_GLOBAL)
                                                : ztcl_tcl_eval(interp, text);
    const bool failed = status == TCL_ERROR;
    const int answer = failed ? 0 : gen_atoi(Tcl_GetStringResult(interp));
    if (failed) {
        MSG_FAILURES::add(Tcl_GetStringResult(interp));
        post_script_error();
    }
    // The script may have answered the dialog itself.
    if (!dialog || !dialog->isVisible() || answer == LEAVE_OPEN) return;
    if (answer) dialog->accept();
    if (!dialog || !dialog->isVisible()) return;
    // Nobody else would answer a dialog that refuses what its script entered.
    if (answer || (is_confirmed && !failed))
        MSG_FAILURES::add("The dialog \"" + dialog->windowTitle().toStdString() +
                          "\" did not take what was entered.");
    dialog->reject();
}
