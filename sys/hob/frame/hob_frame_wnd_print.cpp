#include "hob_frame_wnd.h"

#include <mivq_file_dlg.h>
#include <mivq_safe_connect.h>
#include <QChildEvent>
#include <QDialogButtonBox>
#include <QFileInfo>
#include <QLineEdit>
#include <QPageSetupDialog>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QPrintPreviewDialog>
#include <QPushButton>

// The window's printer and its dialogs. What is printed, each tool draws in on_print_file().

namespace {

// Qt's dialog asks before it replaces a file of the current folder, but writes a bare name into the home
// folder.
void complete_file_name(QPrintDialog* dialog) {
    auto* name = dialog->findChild<QLineEdit*>("filename");
    const auto* buttons = dialog->findChild<QDialogButtonBox*>();
    if (!name || !buttons) return;
    QObject::connect(buttons->button(QDialogButtonBox::Ok), &QPushButton::pressed, name, [name] {
        const QFileInfo file(mivq_get_typed_path(name->text()));
        if (file.fileName().isEmpty() || file.isDir()) return; // Qt tells
        // What follows the dot in "ampel 2.0" is no ending.
        const QString ending = file.suffix();
        const bool has_ending = !ending.isEmpty() && ending[0].isLetter();
        name->setText(file.absoluteFilePath() + (has_ending ? "" : ".pdf"));
    });
}

// Its print button opens a dialog of its own.
class PREVIEW_DIALOG : public QPrintPreviewDialog {
public:
    using QPrintPreviewDialog::QPrintPreviewDialog;

protected:
    void childEvent(QChildEvent* event) override {
        auto* dialog = event->polished() ? qobject_cast<QPrintDialog*>(event->child()) : nullptr;
        if (dialog) complete_file_name(dialog);
    }
};

} // namespace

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
    const auto ask = [this] {
        QPrintDialog dialog(get_printer(), this);
        complete_file_name(&dialog);
        return dialog.exec() == QDialog::Accepted;
    };
    if (ask()) on_print_file(); // the window may go during this, and would delete the dialog
}

void HOB_FRAME_WND::on_print_preview_action() {
    get_printer()->setPrintRange(QPrinter::AllPages); // not the pages that were printed last
    get_printer()->setFromTo(0, 0);
    PREVIEW_DIALOG dialog(get_printer(), this);
    mivq_safe_connect(&dialog, SIGNAL(paintRequested(QPrinter*)), this, SLOT(on_print_file()));
    dialog.resize(800, 600);
    dialog.exec();
}
