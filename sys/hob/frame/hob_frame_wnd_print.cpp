#include "hob_frame_wnd.h"

#include <mivq_safe_connect.h>
#include <QPageSetupDialog>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QPrintPreviewDialog>

// The window's printer and its dialogs. What is printed, each tool draws in on_print_file().

QPrinter* HOB_FRAME_WND::get_printer() {
    if (m_printer) return m_printer.get();
    m_printer = std::make_unique<QPrinter>(QPrinter::ScreenResolution);
    const QList<QPageSize> sizes = QPrinterInfo::defaultPrinter().supportedPageSizes();
    m_printer->setPageSize(sizes.isEmpty() ? QPageSize(QPageSize::Letter) : sizes.constFirst());
    m_printer->setPageMargins(QMarginsF(1, 1, 1, 1), QPageLayout::Inch);
    name_printed_document();
    return m_printer.get();
}

void HOB_FRAME_WND::name_printed_document() {
    m_printer->setDocName(QString::fromStdString(m_filepath.filename()));
    // Without a printer the pages go to a file beside the document, unless the user chose another one.
    if (!QPrinterInfo::defaultPrinter().isNull() || m_printer->outputFileName() != m_print_file) return;
    FIO_PATH file = m_filepath.fullpath().empty() ? FIO_PATH("print") : m_filepath;
    file.extension(".pdf");
    m_print_file = QString::fromStdString(file.fullpath());
    m_printer->setOutputFileName(m_print_file);
}

void HOB_FRAME_WND::on_page_setup_action() {
    QPageSetupDialog(get_printer(), this).exec();
}

void HOB_FRAME_WND::on_print_action() {
    if (QPrintDialog(get_printer(), this).exec() == QDialog::Accepted) on_print_file();
}

void HOB_FRAME_WND::on_print_preview_action() {
    get_printer()->setPrintRange(QPrinter::AllPages); // not the pages that were printed last
    get_printer()->setFromTo(0, 0);
    QPrintPreviewDialog dialog(get_printer(), this);
    mivq_safe_connect(&dialog, SIGNAL(paintRequested(QPrinter*)), this, SLOT(on_print_file()));
    dialog.resize(800, 600);
    dialog.exec();
}
