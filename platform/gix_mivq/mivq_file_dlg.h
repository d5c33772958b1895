#pragma once

#include <QFileDialog>

// Qt's own file dialog on every platform, so that scripts can fill in its line edits. It begins where the
// document of its window lies (windowFilePath), else in the current directory.
class MIVQ_FILE_DLG : public QFileDialog {
    Q_OBJECT

public:
    explicit MIVQ_FILE_DLG(QWidget* parent = nullptr, Qt::WindowFlags flags = {});
};
