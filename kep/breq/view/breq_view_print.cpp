#include "controller/breq_tx_manager.h"
#include "view/breq_printout.h"
#include "view/breq_view.h"

#include <QPainter>
#include <QPointer>
#include <QPrinter>
#include <QProgressDialog>
#include <QScopeGuard>

void BREQ_VIEW::on_print(QPrinter* printer) {
    const BREQ_PRINTOUT printout(this);
    const bool has_range = printer->fromPage() > 0;
    const long long first = has_range ? printer->fromPage() - 1 : 0;
    const long long end = has_range ? std::min<long long>(printer->toPage(), printout.get_page_count())
                                    : printout.get_page_count();
    if (first >= end) return;
    QPainter painter;
    if (!painter.begin(printer)) return;
    const QSize paper = printer->pageLayout().paintRectPixels(printer->resolution()).size();
    const QPointer progress(new QProgressDialog(tr("Printing..."), tr("Cancel"), 0,
                                                static_cast<int>(std::min<long long>(end - first, INT_MAX)),
                                                this));
    const auto close = qScopeGuard([&] { delete progress; });
    progress->setWindowModality(Qt::ApplicationModal);
    for (long long page = first; page < end; ++page) {
        // This runs the event loop once it takes long: the view may go, and its dialog with it.
        progress->setValue(static_cast<int>(std::min<long long>(page - first, INT_MAX)));
        if (!progress || m_manager->is_empty()) return;
        if (progress->wasCanceled()) {
            printer->abort();
            return;
        }
        if (page > first) printer->newPage();
        painter.setWindow(0, 0, 800, 800);
        painter.setViewport(0, 0, paper.width() - 1, paper.height() - 1);
        printout.draw_page(&painter, page);
    }
}
