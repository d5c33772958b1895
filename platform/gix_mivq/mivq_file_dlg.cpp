#include "mivq_file_dlg.h"

MIVQ_FILE_DLG::MIVQ_FILE_DLG(QWidget* parent, Qt::WindowFlags flags)
    : QFileDialog(parent, flags) {
    setOption(QFileDialog::DontUseNativeDialog);
}
