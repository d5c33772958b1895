#pragma once

#include <QFileDialog>

// Qt's own file dialog on every platform, so that scripts can fill in its line edits. It begins where the
// document of its window lies (windowFilePath), else in the current directory.
class MIVQ_FILE_DLG : public QFileDialog {
    Q_OBJECT

public:
    explicit MIVQ_FILE_DLG(QWidget* parent = nullptr, Qt::WindowFlags flags = {});

protected:
    void accept() override;
};

// The path that was typed into a field, where "~" in front is the home folder, as in the dialog.
QString mivq_get_typed_path(const QString& text);
