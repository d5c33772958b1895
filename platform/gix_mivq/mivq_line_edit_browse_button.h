#pragma once

#include <QStringList>
#include <QWidget>

class QLineEdit;

// A file name field with a "..." button that opens a file dialog.
class MIVQ_LINE_EDIT_BROWSE_BUTTON : public QWidget {
    Q_OBJECT

public:
    explicit MIVQ_LINE_EDIT_BROWSE_BUTTON(QWidget* parent = nullptr);
    ~MIVQ_LINE_EDIT_BROWSE_BUTTON() override;

    QLineEdit* get_line_edit() { return m_line_edit; }
    QString text() const; // with the home folder for "~"
    void set_text(const QString& text);
    void set_name_filters(const QStringList& filters) { m_name_filters = filters; }
    void set_save_mode() { m_is_to_save = true; } // asks for a file to write
    // Takes a directory instead of a file.
    void set_directory_mode() { m_is_directory = true; }

signals:
    // After a file was chosen or the text was edited.
    void browse_editing_finished();

private:
    void browse();

    QLineEdit* m_line_edit;
    QStringList m_name_filters;
    bool m_is_to_save = false;
    bool m_is_directory = false;
};
