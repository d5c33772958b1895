#pragma once

#include "dialog/breq_dialog.h"
#include "dialog/breq_mnemonic_set.h"

class MIVQ_LINE_EDIT_BROWSE_BUTTON;
class QListWidget;

// Asks which mnemonic tables of another session are to be taken over.
class BREQ_MNEMONIC_IMPORT_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    BREQ_MNEMONIC_IMPORT_DLG(QWidget* parent, const QString& path);

    std::vector<BREQ_MNEMONIC_SET> get_selected_tables() const;

public slots:
    void accept() override; // nothing selected is a refusal
    void on_select();
    void on_select_all();
    void on_unselect();
    void on_unselect_all();

private:
    void place_fields();
    void on_file_changed();
    void show_file(const QString& path); // tells when it is no session

    QString m_path; // of the file that is shown; empty for none
    std::vector<BREQ_MNEMONIC_SET> m_tables;
    MIVQ_LINE_EDIT_BROWSE_BUTTON* m_file;
    QListWidget* m_available;
    QListWidget* m_selected;
};
