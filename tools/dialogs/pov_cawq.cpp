#include <hob_frame_wnd.h>
#include <mivq_file_dlg.h>
#include <mivq_message_box.h>
#include <mivq_tcl_console.h>
#include <tool_functions.h>
#include <zyl_ztcl.h>

namespace {

// The console of the main window, brought into sight.
MIVQ_TCL_CONSOLE* open_console(HOB_FRAME_WND* main) {
    if (main->findChild<MIVQ_TCL_CONSOLE*>())
        main->show_tcl_console();
    else
        main->tcl_console_action(); // a new one where the user expects it
    return main->findChild<MIVQ_TCL_CONSOLE*>();
}

// Empty when the user wants none. The dialog is gone before the script runs, which may close its window.
std::string choose_script(HOB_FRAME_WND* frame) {
    MIVQ_FILE_DLG dialog(frame);
    dialog.setWindowTitle("Run Tcl Script");
    dialog.setFileMode(QFileDialog::ExistingFile);
    dialog.setNameFilters({QString::fromStdString(fio_get_file_type_filter(FIO_FILE_TYPE_TCL, true)),
                           QString::fromStdString(fio_get_file_type_trait_string(FIO_FILE_TYPE_FLAG_ALL))});
    return dialog.exec() == QDialog::Accepted ? dialog.selectedFiles().value(0).toStdString() : "";
}

} // namespace

// Lets the user choose a Tcl script and runs it in the console, which shows what the script writes.
extern "C" void cawq_launch_run_scripts_dlg(HOB_FRAME_WND* frame) {
    const std::string file = choose_script(frame);
    if (file.empty()) return;
    const int status = open_console(frame)->run(QString::fromStdString(ztcl_merge_words({"source", file})));
    if (status != TCL_ERROR || !hob_get_main_frame_wnd()) return; // it may have ended with the program
    const char* trace = Tcl_GetVar(ztcl_get_interpreter(), "errorInfo", TCL_GLOBAL_ONLY);
    mivq_message_box(QString::fromUtf8(trace), MSG_PROMPT_TYPE_OK);
}

static_assert(tool_matches(CAWQ_RUN_SCRIPTS_DLG, cawq_launch_run_scripts_dlg));
