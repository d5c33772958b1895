#include "controller/breq_tx_manager.h"
#include "view/breq_printout.h"
#include "view/breq_view.h"

#include <QFile>
#include <QPaintEngine>
#include <QPainter>
#include <QPointer>
#include <QPrinter>
#include <QProgressDialog>
#include <QScopeGuard>

bool BREQ_VIEW::on_print(QPrinter* printer) {
    const BREQ_PRINTOUT printout(this);
    const bool has_range = printer->fromPage() > 0;
    const long long first = has_range ? printer->fromPage() - 1 : 0;
    const long long range_end = has_range ? std::min<long long>(printer->toPage(), printout.get_page_count())
                                          : printout.get_page_count();
    if (first >= range_end) return true;
    // A preview records its pages and keeps them all until it closes.
    const bool is_preview = printer->paintEngine()->type() == QPaintEngine::Picture;
    const long long end = is_preview ? std::min(range_end, first + printout.get_preview_limit()) : range_end;
    QPainter painter;
    if (!painter.begin(printer)) return true;
    const QSize paper = printer->pageLayout().paintRectPixels(printer->resolution()).size();
    const auto begin_page = [&](bool is_first) {
        if (!is_first) printer->newPage();
        painter.setWindow(0, 0, 800, 800);
        painter.setViewport(0, 0, paper.width() - 1, paper.height() - 1);
    };
    const QPointer progress(new QProgressDialog(tr("Printing..."), tr("Cancel"), 0,
                                                static_cast<int>(std::min<long long>(end - first, INT_MAX)),
                                                this));
    const auto close = qScopeGuard([&] { delete progress; });
    progress->setWindowModality(Qt::ApplicationModal);
    for (long long page = first; page < end; ++page) {
        // This runs the event loop once it takes long: the view may go, and its dialog with it.
        progress->setValue(static_cast<int>(std::min<long long>(page - first, INT_MAX)));
        if (!progress || m_manager->is_empty()) return false;
        if (progress->wasCanceled()) {
            // The preview goes on showing the pages that it has, which this would delete.
            if (!is_preview) printer->abort();
            return false;
        }
        begin_page(page == first);
        printout.draw_page(&painter, page);
    }
    if (end == range_end) return true;
    begin_page(false);
    printout.draw_preview_end(&painter);
    return true;
}

std::optional<bool> BREQ_VIEW::print_to_file(QPrinter* printer) {
    // Qt's printer writes nothing any more once a write has failed, so each file has one of its own.
    QPrinter file_printer;
    file_printer.setOutputFormat(QPrinter::PdfFormat);
    file_printer.setResolution(printer->resolution());
    file_printer.setPageLayout(printer->pageLayout());
    file_printer.setColorMode(printer->colorMode());
    file_printer.setDocName(printer->docName());
    file_printer.setFromTo(printer->fromPage(), printer->toPage());
    const QString target = printer->outputFileName();
    bool is_given_up = false;
    const bool is_written = FIO_FILE_SYSTEM::replace(target.toStdString(), [&](const std::string& path) {
        file_printer.setOutputFileName(QString::fromStdString(path));
        is_given_up = !on_print(&file_printer); // which Qt's PDF printer doesn't know
        if (is_given_up) return false;
        // Qt tells of no write errors.
        QFile file(QString::fromStdString(path));
        constexpr qint64 TAIL = 16;
        return file.open(QIODevice::ReadOnly) && file.seek(std::max<qint64>(file.size() - TAIL, 0)) &&
               file.readAll().trimmed().endsWith("%%EOF");
    });
    return is_given_up ? std::nullopt : std::optional(is_written);
}
