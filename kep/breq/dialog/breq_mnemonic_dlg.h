#pragma once

#include "dialog/breq_dialog.h"
#include "dialog/breq_mnemonic_set.h"

class BREQ_MNEMONIC_MODEL;
class BREQ_TX_MANAGER;
class MVR_DATA_MNEMONICS;
class QComboBox;
class QTableView;

// Edits the mnemonic tables of the session. They get there with OK; imported ones at once.
class BREQ_MNEMONIC_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    BREQ_MNEMONIC_DLG(QWidget* parent, BREQ_TX_MANAGER* manager);
    ~BREQ_MNEMONIC_DLG() override { hide(); } // what is being typed still goes to a table

    // Entries of the table that is shown.
    void delete_entry(int row);
    // Asks for a file and which of its tables to take. Gives those for which the user kept the present ones.
    QStringList import_tables();

public slots:
    void accept() override;
    void on_new();
    void on_import();
    void on_delete();
    void on_add_entry();
    void on_delete_entry(); // the current one

private:
    void place_fields();
    MVR_DATA_MNEMONICS* get_session_tables() const; // null once the document is closed
    void set_modified();
    BREQ_MNEMONIC_SET* get_set() const; // that is shown; null for none
    BREQ_MNEMONIC_SET* find_set(const QString& name) const;
    void add_set(const BREQ_MNEMONIC_SET& set); // or replaces the one of that name
    void show_set();
    void refuse_pattern(const QString& text);
    void update_buttons();

    BREQ_TX_MANAGER* m_manager;
    std::vector<std::unique_ptr<BREQ_MNEMONIC_SET>> m_sets; // as the combo box lists them
    QComboBox* m_table;
    BREQ_MNEMONIC_MODEL* m_model;
    QTableView* m_entries;
    QPushButton* m_delete_table;
    QPushButton* m_add_entry;
    QPushButton* m_delete_entry;
};
