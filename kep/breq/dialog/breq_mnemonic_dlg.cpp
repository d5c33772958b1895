/*
 * Works on copies of the session's mnemonic tables. m_sets and the combo box hold them in the same
 * order, so the current index serves both, and the model edits the shown copy in place. accept()
 * brings the session in line: it deletes the tables whose names are gone and writes the edited
 * sets. Imported tables take a shorter way and are written at once, so cancelling the dialog does
 * not undo them. The session is looked up anew for each use, as it can go away while another
 * dialog runs.
 */
#include "dialog/breq_mnemonic_dlg.h"

#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_mnemonic_import_dlg.h"
#include "dialog/breq_mnemonic_model.h"
#include "dialog/breq_mnemonic_new_table_dlg.h"
#include "dialog/breq_trigger_value_dlg.h"
#include "widget/breq_controls.h"

#include <algorithm>
#include <mivq_file_dlg.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <mvr_xml_lock.h>
#include <QComboBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QPushButton>
#include <QTableView>

BREQ_MNEMONIC_DLG::BREQ_MNEMONIC_DLG(QWidget* parent, BREQ_TX_MANAGER* manager)
    : BREQ_DIALOG(parent, "Mnemonic Table Setup")
    , m_manager(manager)
    , m_table(make<QComboBox>("table"))
    , m_model(new BREQ_MNEMONIC_MODEL(this))
    , m_entries(make<QTableView>("entries")) {
    // Has to come first: show_set() and update_buttons() need the buttons and the selection model
    // that the view gets with its model.
    place_fields();
    const MVR_DATA_MNEMONICS* const tables = get_session_tables();
    for (int i = 0; tables && i < tables->get_num_tables(); ++i)
        add_set(BREQ_MNEMONIC_SET::read(*tables->get_table(i)));
    m_table->setCurrentIndex(0);
    // Called directly because the combo box is not connected yet. Without tables the index is -1
    // and the model shows nothing.
    show_set();
    connect(m_table, &QComboBox::currentIndexChanged, this, &BREQ_MNEMONIC_DLG::show_set);
    // Queued, as the cell's own editor would open behind the dialog.
    connect(m_entries, &QTableView::doubleClicked, this, &BREQ_MNEMONIC_DLG::on_add_entry,
            Qt::QueuedConnection);
    // Typing into the row for new entries makes it a real entry without changing the selection, so
    // the delete button would otherwise stay disabled.
    connect(m_model, &QAbstractItemModel::dataChanged, this, &BREQ_MNEMONIC_DLG::update_buttons);
    // Queued, as the cell's own editor is still at work.
    connect(m_model, &BREQ_MNEMONIC_MODEL::pattern_refused, this, &BREQ_MNEMONIC_DLG::refuse_pattern,
            Qt::QueuedConnection);
    connect(m_entries->selectionModel(), &QItemSelectionModel::selectionChanged, this,
            &BREQ_MNEMONIC_DLG::update_buttons);
}

void BREQ_MNEMONIC_DLG::place_fields() {
    constexpr int COLUMN_WIDTH = 140;
    breq_limit_combo_width(m_table);
    // Set before the widths, since a header without columns ignores them.
    m_entries->setModel(m_model);
    for (int column = 0; column < BREQ_MNEMONIC_MODEL::COLUMN_COUNT; ++column)
        m_entries->setColumnWidth(column, COLUMN_WIDTH);
    // Two columns of 140 and 28 to spare make 308 pixels.
    m_entries->setMinimumWidth(BREQ_MNEMONIC_MODEL::COLUMN_COUNT * COLUMN_WIDTH + 2 * COLUMN_WIDTH / 10);
    m_entries->verticalHeader()->hide();
    m_entries->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
    m_entries->setSelectionMode(QAbstractItemView::SingleSelection);
    // Double click is left out of the triggers because it opens the dialog for a new entry.
    m_entries->setEditTriggers(QAbstractItemView::SelectedClicked | QAbstractItemView::EditKeyPressed |
                               QAbstractItemView::AnyKeyPressed);

    auto* buttons = new QVBoxLayout;
    const auto add_button = [&](const char* name, const char* text, void (BREQ_MNEMONIC_DLG::*slot)()) {
        auto* button = make<QPushButton>(name, text);
        // Push buttons in a dialog are auto default, so Enter could otherwise press one of these
        // instead of OK.
        button->setAutoDefault(false);
        connect(button, &QPushButton::clicked, this, slot);
        buttons->addWidget(button);
        return button;
    };
    add_button("add_table", "Add &Table...", &BREQ_MNEMONIC_DLG::on_new);
    add_button("import_table", "&Import Table...", &BREQ_MNEMONIC_DLG::on_import);
    m_delete_table = add_button("delete_table", "De&lete Table", &BREQ_MNEMONIC_DLG::on_delete);
    m_add_entry = add_button("add_entry", "Add &Entry...", &BREQ_MNEMONIC_DLG::on_add_entry);
    m_delete_entry = add_button("delete_entry", "&Delete Entry", &BREQ_MNEMONIC_DLG::on_delete_entry);
    auto* legend = new QGroupBox("Pattern Legend");
    auto* letters = new QVBoxLayout(legend);
    for (const char* text : {"1 - High", "0 - Low", "H - High", "L - Low", "R - Rising Edge",
                             "F - Falling Edge", "E - Either Edge", "X - Don't Care"})
        letters->addWidget(new QLabel(text));
    buttons->addWidget(legend);
    buttons->addStretch();

    auto* layout = new QGridLayout(this);
    layout->addWidget(new QLabel("Table:"), 0, 0);
    layout->addWidget(m_table, 0, 1);
    layout->addWidget(new QLabel("Entries:"), 1, 0, 1, 2);
    layout->addWidget(m_entries, 2, 0, 1, 2);
    layout->addLayout(buttons, 0, 2, 3, 1);
    layout->addWidget(make_buttons(), 3, 0, 1, 3);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(2, 1);
}

// --- the session ---

MVR_DATA_MNEMONICS* BREQ_MNEMONIC_DLG::get_session_tables() const {
    MVR_TX_SESSION* const session = m_manager->get_tx_session();
    return session ? session->get_data_session()->get_mnemonics() : nullptr;
}

// Needs an open session; accept() and import_tables() test for it before they call this.
void BREQ_MNEMONIC_DLG::set_modified() {
    m_manager->get_tx_session()->set_undoable_modified_flag();
    m_manager->update_modified_flag();
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER); // values have other names
}

// With the document closed there is nothing to write to, so the edits are dropped and the dialog
// just closes.
void BREQ_MNEMONIC_DLG::accept() {
    if (MVR_DATA_MNEMONICS* const tables = get_session_tables()) {
        bool is_modified = false;
        // Runs backwards, as each deletion moves the later tables down by one.
        for (int i = tables->get_num_tables() - 1; i >= 0; --i) {
            const MVR_DATA_MNEMONICS_TABLE* const table = tables->get_table(i);
            // Compares by name alone. A table that was deleted here and then added again under the
            // same name is kept and left to write() below.
            if (find_set(QString::fromUtf8(table->get_name()))) continue;
            const MVR_XML_DOM_GUARD guard;
            tables->delete_table(table->get_name());
            is_modified = true;
        }
        for (const auto& set : m_sets) {
            // Sets that were only looked at are skipped, so OK without changes does not mark the
            // session as modified.
            if (!set->is_edited) continue;
            set->write(tables);
            is_modified = true;
        }
        if (is_modified) set_modified();
    }
    BREQ_DIALOG::accept();
}

void BREQ_MNEMONIC_DLG::on_import() {
    import_tables();
}

// Cancelling either dialog gives an empty list, just as when no table was refused.
QStringList BREQ_MNEMONIC_DLG::import_tables() {
    auto* file_dialog = new MIVQ_FILE_DLG(this);
    file_dialog->setFileMode(QFileDialog::ExistingFile);
    file_dialog->setNameFilter("Wendrak II File (*.wdk)");
    const auto file = breq_run_dialog(file_dialog);
    if (!file || !file->result()) return {};
    const auto dialog = breq_run_dialog(new BREQ_MNEMONIC_IMPORT_DLG(this, file->selectedFiles().value(0)));
    if (!dialog || !dialog->result()) return {};
    QStringList refused;
    for (const BREQ_MNEMONIC_SET& set : dialog->get_selected_tables()) {
        const QByteArray name = set.name.toUtf8();
        const MVR_DATA_MNEMONICS* const tables = get_session_tables();
        // Both places count: the dialog may hold a new table that the session lacks, and the
        // session may still hold one that was deleted here but not yet accepted.
        const bool is_there = find_set(set.name) || (tables && tables->find_table(name));
        if (is_there && breq_msg_ocbreq_overwrite_or_not(name)->prompt() != MSG_PROMPT::MSG_VALUE_OK) {
            refused += set.name;
            continue;
        }
        // The pointer fetched above may be stale by now, so the session is asked again. Once it is
        // gone, the remaining tables are skipped and are not listed as refused.
        if (!get_session_tables()) break; // the question ran the event loop
        set.write(get_session_tables());
        set_modified();
        // Without its own copy here, accept() would not find the name and would delete the
        // imported table from the session again.
        add_set(set);
    }
    return refused;
}

// --- tables ---

BREQ_MNEMONIC_SET* BREQ_MNEMONIC_DLG::get_set() const {
    const int row = m_table->currentIndex();
    return row < 0 ? nullptr : m_sets[static_cast<std::size_t>(row)].get();
}

BREQ_MNEMONIC_SET* BREQ_MNEMONIC_DLG::find_set(const QString& name) const {
    const auto set = std::ranges::find(m_sets, name, [](const auto& other) { return other->name; });
    return set == m_sets.end() ? nullptr : set->get();
}

void BREQ_MNEMONIC_DLG::add_set(const BREQ_MNEMONIC_SET& set) {
    BREQ_MNEMONIC_SET* const former = find_set(set.name);
    // Replaces the entries together with any edits of that table that were not accepted yet. The
    // object stays the same, so a pointer held by the model remains valid.
    if (former) {
        *former = set;
    } else {
        // Stored before the combo box learns of it: the first item added becomes current at once,
        // and the signal makes get_set() look into m_sets.
        m_sets.push_back(std::make_unique<BREQ_MNEMONIC_SET>(set));
        m_table->addItem(set.name);
    }
    // If the replaced set is the one on show, the model must be reset, as its entries changed
    // without its notice.
    if (former == get_set()) show_set();
}

void BREQ_MNEMONIC_DLG::show_set() {
    // A model reset clears the selection without a signal, which is why the buttons are updated by
    // hand.
    m_model->show_set(get_set());
    update_buttons();
}

void BREQ_MNEMONIC_DLG::on_new() {
    const auto dialog = breq_run_dialog(new BREQ_MNEMONIC_NEW_TABLE_DLG(this));
    if (!dialog || !dialog->result()) return;
    BREQ_MNEMONIC_SET set;
    set.width = dialog->get_width();
    // The width is part of the name: "Bus" with width 8 becomes "Bus : width = 8". The same name
    // with another width is therefore another table, while an exact repeat just selects the one
    // that is there.
    set.name = dialog->get_name() + " : width = " + QString::number(set.width);
    // Makes accept() write the table even if it never gets an entry.
    set.is_edited = true;
    if (!find_set(set.name)) add_set(set);
    m_table->setCurrentText(set.name);
}

void BREQ_MNEMONIC_DLG::on_delete() {
    const int row = m_table->currentIndex();
    if (row < 0) {
        tell(breq_msg_obreq_nothing_to_delete());
        return;
    }
    // The model holds a plain pointer to the set, so it must let go before the set is destroyed.
    m_model->show_set(nullptr);
    // Erased before the combo box item, because removeItem() can signal a new index, and get_set()
    // must then find the shortened list. The session's own table stays until accept().
    m_sets.erase(m_sets.begin() + row);
    m_table->removeItem(row);
    // Does not rely on that signal, as the next table can end up with the same row number.
    show_set();
}

// --- entries ---

void BREQ_MNEMONIC_DLG::on_add_entry() {
    const BREQ_MNEMONIC_SET* const set = get_set();
    if (!set) return;
    const auto dialog = breq_run_dialog(new BREQ_TRIGGER_VALUE_DLG(this, BREQ_TRIGGER_VALUE_DLG::ADD_ENTRY,
                                                                   {}, set->width, MVR_GTYPE_UNSIGNED_DEC));
    if (!dialog || !dialog->result()) return;
    // The entry is sorted in by its pattern, so the row to select is known only from the result.
    const int row = m_model->add_entry({dialog->get_pattern(), dialog->get_symbol()});
    m_entries->setCurrentIndex(m_model->index(row, BREQ_MNEMONIC_MODEL::PATTERN));
}

void BREQ_MNEMONIC_DLG::refuse_pattern(const QString& text) {
    // The call is queued, so the table may be gone by now.
    const int width = get_set() ? get_set()->width : 0;
    // Reads the text once more with four extra bits for each character, to tell a value that is
    // too wide from one that is unreadable. For width 4 and the text "1F" the room is 4 + 4 * 2 =
    // 12; if the text can be read in that, only its width was wrong.
    const int room = width + 4 * static_cast<int>(text.size());
    const bool is_too_wide = !breq_read_mnemonic_pattern(text, room).isEmpty();
    tell(text.isEmpty() ? breq_msg_obreq_no_value()
         : is_too_wide  ? breq_msg_obreq_conversion_over_bounds(width)
                        : breq_msg_obreq_invalid_value(text.toUtf8()));
}

void BREQ_MNEMONIC_DLG::on_delete_entry() {
    // Without a current cell the row is -1, which the model ignores.
    delete_entry(m_entries->currentIndex().row());
}

void BREQ_MNEMONIC_DLG::delete_entry(int row) {
    m_model->delete_entry(row);
    // The selection may now be on the row for new entries, which cannot be deleted.
    update_buttons();
}

void BREQ_MNEMONIC_DLG::update_buttons() {
    m_delete_table->setEnabled(get_set());
    m_add_entry->setEnabled(get_set());
    const QModelIndexList selected = m_entries->selectionModel()->selectedIndexes();
    // is_entry() needs a set, and a selected index exists only while one is shown.
    m_delete_entry->setEnabled(!selected.isEmpty() && m_model->is_entry(selected.constFirst()));
}
