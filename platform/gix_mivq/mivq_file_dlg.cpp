#include "mivq_file_dlg.h"

#include <algorithm>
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
    // Qt adds no extension to a name with a dot in it. With that of another tool the file would not open
    // again.
    const QFileInfo file(selectedFiles().value(0));
    const bool is_own = std::ranges::any_of(nameFilters(), [&](const QString& filter) {
        return QDir::match(filter.section('(', -1).remove(')'), file.fileName());
    });
    if (!defaultSuffix().isEmpty() && !is_own && !file.isDir()) {
        findChild<QTreeView*>()->clearSelection(); // of a file that has the typed name
        auto* name = findChild<QLineEdit*>();
        name->setText(name->text().remove('"') + '.' + defaultSuffix());
    }
    QFileDialog::accept();
}

QString mivq_get_typed_path(const QString& text) {
    return text == "~" || text.startsWith("~/") ? QDir::homePath() + '/' + text.mid(2) : text;
}
