#include <hob_frame_wnd.h>
#include <mivq_file_dlg.h>
#include <mivq_message_box.h>
#include <tool_functions.h>
#include <zyl_ztcl.h>

// Lets the user choose a Tcl script and runs it.
extern "C" void cawq_launch_run_scripts_dlg(HOB_FRAME_WND* frame) {
    MIVQ_FILE_DLG dialog(frame);
    dialog.setWindowTitle("Run Tcl Script");
    dialog.setFileMode(QFileDialog::ExistingFile);
    dialog.setNameFilters({QString::fromStdString(fio_get_file_type_filter(FIO_FILE_TYPE_TCL, true)),
                           QString::fromStdString(fio_get_file_type_trait_string(FIO_FILE_TYPE_FLAG_ALL))});
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty()) return;
    const QByteArray file = dialog.selectedFiles().constFirst().toUtf8();
    const char* words[] = {"source", file.constData()};
    char* command = Tcl_Merge(std::size(words), words);
    const int status = ztcl_tcl_eval(ztcl_get_interpreter(), command);
    Tcl_Free(command);
    if (status == TCL_ERROR)
        mivq_message_box(QString::fromUtf8(Tcl_GetStringResult(ztcl_get_interpreter())), MSG_PROMPT_TYPE_OK);
}

static_assert(tool_matches(CAWQ_RUN_SCRIPTS_DLG, cawq_launch_run_scripts_dlg));
