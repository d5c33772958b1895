#include "mivq_file_dlg.h"

#include <fio_file_type.h>
#include <QApplication>
#include <QHeaderView>
#include <QLineEdit>
#include <QTreeView>

namespace {

// Where the document of the window lies, else the current directory, which is the open project's.
QString get_first_directory(const QWidget* window) {
    while (window && window->windowFilePath().isEmpty())
        window = window->parentWidget();
    return window ? QFileInfo(window->windowFilePath()).absolutePath() : QDir::currentPath();
}

} // namespace

MIVQ_FILE_DLG::MIVQ_FILE_DLG(QWidget* parent, Qt::WindowFlags flags)
    : QFileDialog(parent, flags) {
    setOption(QFileDialog::DontUseNativeDialog);
    setDirectory(get_first_directory(parent));
    constexpr int WIDTH = 800; // room for sizes and dates beside the names
    resize(WIDTH, height());
    QHeaderView* columns = findChild<QTreeView*>()->header();
    columns->setSectionResizeMode(QHeaderView::ResizeToContents);
    columns->setSectionResizeMode(0, QHeaderView::Stretch);
    // The names that fit what is typed would stay over whatever comes next.
    connect(this, &QDialog::finished, this, [] {
        if (QWidget* names = QApplication::activePopupWidget()) names->close();
    });
}

void MIVQ_FILE_DLG::accept() {
    // Qt adds no extension to a name with a dot in it, such as "crossing v1.2".
    const QString file = selectedFiles().value(0);
    if (!defaultSuffix().isEmpty() && fio_get_file_type(file.toStdString()) == FIO_FILE_TYPE_NONE &&
        !QFileInfo::exists(file)) {
        auto* name = findChild<QLineEdit*>();
        name->setText(name->text() + '.' + defaultSuffix());
    }
    QFileDialog::accept();
}

QString mivq_get_typed_path(const QString& text) {
    return text == "~" || text.startsWith("~/") ? QDir::homePath() + '/' + text.mid(2) : text;
}
