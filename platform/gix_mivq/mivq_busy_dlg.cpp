#include "mivq_busy_dlg.h"

#include <QCoreApplication>
#include <QLabel>
#include <QVBoxLayout>

MIVQ_BUSY_DLG::MIVQ_BUSY_DLG(const QString& text, QWidget* parent)
    : QWidget(parent, Qt::SplashScreen) {
    auto* layout = new QVBoxLayout(this);
    auto* label = new QLabel(text, this);
    label->setTextFormat(Qt::PlainText);
    label->setMargin(16);
    layout->addWidget(label);
    show();
    // What follows does not return to the event loop: paint now, but let no input in.
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::ExcludeSocketNotifiers);
    repaint();
}
