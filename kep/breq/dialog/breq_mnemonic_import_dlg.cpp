/*
 * Reads the mnemonic tables of a session file into m_tables and lets the user collect some of them
 * in a second list. The lists hold names only; get_selected_tables() leads these back to the sets.
 * show_file() refills everything whenever the file changes, so names and sets belong to the same
 * file. The file is open just while it is read, and what the caller gets are copies.
 */
#include "dialog/breq_mnemonic_import_dlg.h"

#include "controller/breq_messages.h"
#include "widget/breq_controls.h"

#include <algorithm>
#include <mivq_line_edit_browse_button.h>
#include <mivq_wait_cursor.h>
#include <mvr_data_manager.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <QFileInfo>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QPushButton>

BREQ_MNEMONIC_IMPORT_DLG::BREQ_MNEMONIC_IMPORT_DLG(QWidget* parent, const QString& path)
    : BREQ_DIALOG(parent, "Import Table")
    , m_file(make<MIVQ_LINE_EDIT_BROWSE_BUTTON>("file")) {
    place_fields();
    m_file->set_name_filters({"Wendrak II File (*.wdk)"});
    m_file->get_line_edit()->setReadOnly(true);
    m_file->get_line_edit()->setPalette(breq_make_palette(QPalette::Base));
    // Comes after place_fields(), which makes the lists that are filled here.
    show_file(path);
    connect(m_file, &MIVQ_LINE_EDIT_BROWSE_BUTTON::browse_editing_finished, this,
            &BREQ_MNEMONIC_IMPORT_DLG::on_file_changed);
    connect(m_available, &QListWidget::itemDoubleClicked, this, &BREQ_MNEMONIC_IMPORT_DLG::on_select);
    connect(m_selected, &QListWidget::itemDoubleClicked, this, &BREQ_MNEMONIC_IMPORT_DLG::on_unselect);
}

void BREQ_MNEMONIC_IMPORT_DLG::place_fields() {
    // Each row gives a button its name, text and slot, so a further button needs just a row. The
    // ampersand makes the next character the shortcut.
    struct {
        const char *name, *text;
        void (BREQ_MNEMONIC_IMPORT_DLG::*slot)();
    } const moves[] = {{"select", "&>", &BREQ_MNEMONIC_IMPORT_DLG::on_select},
                       {"select_all", ">>", &BREQ_MNEMONIC_IMPORT_DLG::on_select_all},
                       {"unselect", "&<", &BREQ_MNEMONIC_IMPORT_DLG::on_unselect},
                       {"unselect_all", "<<", &BREQ_MNEMONIC_IMPORT_DLG::on_unselect_all}};
    constexpr QSize MOVE_BUTTON_SIZE(30, 25);

    const auto make_list = [this](const char* name) {
        auto* list = make<QListWidget>(name);
        list->setSelectionMode(QAbstractItemView::ExtendedSelection);
        return list;
    };
    m_available = make_list("available_tables");
    auto* buttons = new QVBoxLayout;
    buttons->addStretch();
    for (const auto& move : moves) {
        auto* button = make<QPushButton>(move.name, move.text);
        button->setFixedSize(MOVE_BUTTON_SIZE);
        button->setAutoDefault(false);
        connect(button, &QPushButton::clicked, this, move.slot);
        buttons->addWidget(button);
    }
    buttons->addStretch();
    m_selected = make_list("selected_tables");

    auto* layout = new QGridLayout(this);
    auto* file = new QHBoxLayout;
    file->addWidget(new QLabel("Table from: "));
    file->addWidget(m_file);
    layout->addLayout(file, 0, 0, 1, 3);
    layout->addWidget(new QLabel("Available tables: "), 1, 0);
    layout->addWidget(new QLabel("Selected tables: "), 1, 2);
    layout->addWidget(m_available, 2, 0);
    layout->addLayout(buttons, 2, 1);
    layout->addWidget(m_selected, 2, 2);
    layout->addWidget(make_buttons(), 3, 0, 1, 3);
}

void BREQ_MNEMONIC_IMPORT_DLG::on_file_changed() {
    const QString path = m_file->text();
    // Choosing the same file again must not empty the selected list.
    if (path == m_path) return;
    if (QFileInfo::exists(path)) {
        show_file(path);
    } else {
        // The lists still show the former file, so the field goes back to its path.
        m_file->set_text(m_path);
        tell(breq_msg_obreq_file_not_found(path.toUtf8()));
    }
}

void BREQ_MNEMONIC_IMPORT_DLG::show_file(const QString& path) {
    MVR_DATA_MANAGER* const manager = MVR_DATA_MANAGER::get_data_repository_manager();
    // Cleared before the file is opened, so that a file that fails leaves an empty dialog and not
    // the tables of the former one.
    m_tables.clear();
    m_available->clear();
    m_selected->clear();
    bool is_open = false;
    {
        // The block ends the wait cursor before the message below waits for the user.
        const MIVQ_WAIT_CURSOR wait;
        if (MVR_DATA_SESSION* const session = manager->open_session(path.toUtf8())) {
            // Noted apart from the number of tables, since a session without tables is no error.
            is_open = true;
            const MVR_DATA_MNEMONICS* const tables = session->get_mnemonics();
            // The tables belong to the session, so they are copied before it is closed.
            for (int i = 0; i < tables->get_num_tables(); ++i)
                m_tables.push_back(BREQ_MNEMONIC_SET::read(*tables->get_table(i)));
            manager->close_session(session);
        }
    }
    // Being empty after a failure, it lets the user choose the same file once more.
    m_path = is_open ? path : QString();
    m_file->set_text(m_path);
    for (const BREQ_MNEMONIC_SET& table : m_tables)
        m_available->addItem(table.name);
    if (!is_open) tell(breq_msg_obreq_invalid_wdk_file_structure(path.toUtf8()));
}

void BREQ_MNEMONIC_IMPORT_DLG::on_select() {
    for (const QListWidgetItem* item : m_available->selectedItems())
        if (m_selected->findItems(item->text(), Qt::MatchFixedString | Qt::MatchCaseSensitive).isEmpty())
            m_selected->addItem(item->text());
}

void BREQ_MNEMONIC_IMPORT_DLG::on_select_all() {
    // Works because the lists allow more than one selected item.
    m_available->selectAll();
    on_select();
}

void BREQ_MNEMONIC_IMPORT_DLG::on_unselect() {
    // Deleting an item also takes it out of its list. selectedItems() gives a list of its own, so
    // the deletions do not disturb the loop.
    qDeleteAll(m_selected->selectedItems());
}

void BREQ_MNEMONIC_IMPORT_DLG::on_unselect_all() {
    m_selected->clear();
}

std::vector<BREQ_MNEMONIC_SET> BREQ_MNEMONIC_IMPORT_DLG::get_selected_tables() const {
    std::vector<BREQ_MNEMONIC_SET> tables;
    // The search needs no test for failure: each selected name came from m_tables, and show_file()
    // clears both together. The result follows the order of the selected list.
    for (int row = 0; row < m_selected->count(); ++row)
        tables.push_back(
            *std::ranges::find(m_tables, m_selected->item(row)->text(), &BREQ_MNEMONIC_SET::name));
    return tables;
}

void BREQ_MNEMONIC_IMPORT_DLG::accept() {
    // After reject() the result is 0, so import_tables() stops as it does after Cancel.
    m_selected->count() ? BREQ_DIALOG::accept() : reject();
}
