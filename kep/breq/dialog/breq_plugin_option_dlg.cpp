/*
 * Shows the options of several plug-in tables as one list, with one line for each option name, and
 * collects edits by that name. Selecting a line fills the fields above; typing or browsing changes
 * the line and records the new value. The tables given stay untouched: on acceptance, changed
 * copies are built from them and handed to the manager. If it refuses them, the dialog stays open
 * and shows the messages that came back in the copies.
 */
#include "dialog/breq_plugin_option_dlg.h"

#include "controller/breq_tx_manager.h"

#include <mivq_file_dlg.h>
#include <QFormLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTreeWidget>

namespace {

enum COLUMN { NAME, SETTING };

// An option "VCD file" is looked for among "VCD Files (*.vcd)".
QStringList get_file_filters(QString name) {
    constexpr QStringView FILE = u" file";
    QStringList filters{"All Files (*)"};
    if (name.endsWith(FILE, Qt::CaseInsensitive)) name.chop(FILE.size());
    // What remains must be one word to serve as an extension. A name such as "Memory image" still
    // has a space and gets just the filter for all files.
    if (!name.contains(' ')) filters.prepend(QString("%1 Files (*.%2)").arg(name, name.toLower()));
    return filters;
}

} // namespace

BREQ_PLUGIN_OPTION_DLG::BREQ_PLUGIN_OPTION_DLG(QWidget* parent, BREQ_TX_MANAGER* manager,
                                               const BREQ_PLUGIN_STRUCT_LIST& tables)
    : BREQ_DIALOG(parent, "Plug-In Options")
    , m_manager(manager)
    , m_tables(tables)
    , m_name(make<QLabel>("name"))
    , m_setting(make<QLineEdit>("setting"))
    , m_browse(make<QPushButton>("browse", "..."))
    , m_description(make<QLabel>("description"))
    , m_list(make<QTreeWidget>("options")) {
    place_fields();
    for (const BREQ_PLUGIN_STRUCT& table : m_tables)
        for (const BREQ_PLUGIN_USER_OPTION& option : table.user_options)
            m_options[option.name] = option;
    for (const BREQ_PLUGIN_USER_OPTION& option : std::as_const(m_options))
        new QTreeWidgetItem(m_list, {option.name, option.value});
    connect(m_list, &QTreeWidget::itemSelectionChanged, this, &BREQ_PLUGIN_OPTION_DLG::on_selection_changed);
    connect(m_setting, &QLineEdit::textChanged, this, &BREQ_PLUGIN_OPTION_DLG::on_text_changed);
    connect(m_browse, &QPushButton::clicked, this, &BREQ_PLUGIN_OPTION_DLG::on_file_browse);
    // Called directly because an empty list sends no signal; the fields then show that nothing is
    // selected. Otherwise the next line selects the first option and fills them.
    on_selection_changed();
    m_list->setCurrentItem(m_list->topLevelItem(0));
    m_setting->setFocus();
}

void BREQ_PLUGIN_OPTION_DLG::place_fields() {
    // Names and descriptions come from the plug-ins, so markup characters in them are shown as
    // they are.
    for (QLabel* label : {m_name, m_description})
        label->setTextFormat(Qt::PlainText);
    m_description->setWordWrap(true);
    // One and a half times as wide as high: a height of 24 gives 36.
    m_browse->setFixedWidth(m_browse->sizeHint().height() * 3 / 2);
    // Keeps Enter in the setting field from opening the file dialog.
    m_browse->setAutoDefault(false);
    m_list->setRootIsDecorated(false);
    m_list->setHeaderLabels({"Name", "Setting"});
    m_list->setColumnWidth(NAME, m_list->sizeHint().width() / 2);

    auto* setting = new QHBoxLayout;
    setting->setSpacing(0);
    setting->addWidget(m_setting);
    setting->addWidget(m_browse);
    auto* parameter = make<QGroupBox>("parameter", "Parameter");
    auto* form = new QFormLayout(parameter);
    form->addRow("Name:", m_name);
    form->addRow("Setting:", setting);
    form->addRow("Description:", m_description);
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(parameter);
    layout->addWidget(new QLabel("Existing parameter settings:"));
    layout->addWidget(m_list, 1);
    layout->addWidget(make_buttons());
}

void BREQ_PLUGIN_OPTION_DLG::on_selection_changed() {
    const QList<QTreeWidgetItem*> selected = m_list->selectedItems();
    const bool is_selected = !selected.isEmpty();
    const BREQ_PLUGIN_USER_OPTION option =
        is_selected ? m_options.value(selected.constFirst()->text(NAME)) : BREQ_PLUGIN_USER_OPTION();
    // Setting the text would otherwise call on_text_changed() and record a value that the user
    // never entered.
    const QSignalBlocker blocker(m_setting);
    // The line has the text as last edited, whereas m_options still has the value from the start.
    m_setting->setText(is_selected ? selected.constFirst()->text(SETTING) : QString());
    m_setting->setEnabled(is_selected);
    m_browse->setEnabled(option.type == "file");
    m_name->setText(is_selected ? option.name : "No Selection");
    m_description->setText(option.description);
}

void BREQ_PLUGIN_OPTION_DLG::on_text_changed(const QString& text) {
    for (QTreeWidgetItem* item : m_list->selectedItems()) {
        const QString name = item->text(NAME);
        item->setText(SETTING, text);
        // The line keeps the text as typed, while a file option records the path made from it.
        // Being stored by name, the change reaches each table that has this option.
        m_changes[name] = m_options.value(name).type == "file" ? mivq_get_typed_path(text) : text;
    }
}

void BREQ_PLUGIN_OPTION_DLG::on_file_browse() {
    auto* file = new MIVQ_FILE_DLG(this);
    file->setWindowTitle("Select File");
    file->setFileMode(QFileDialog::ExistingFile);
    file->setNameFilters(get_file_filters(m_name->text()));
    if (!m_setting->text().isEmpty()) file->selectFile(mivq_get_typed_path(m_setting->text()));
    const auto dialog = breq_run_dialog(file);
    // Setting the text sends textChanged, so a chosen file is recorded just like a typed one.
    if (dialog && dialog->result()) m_setting->setText(dialog->selectedFiles().value(0));
}

BREQ_PLUGIN_STRUCT_LIST BREQ_PLUGIN_OPTION_DLG::get_changed_tables() const {
    BREQ_PLUGIN_STRUCT_LIST tables;
    // Each table is copied, so m_tables keeps the original values. After a refusal, the next
    // attempt compares with those again.
    for (BREQ_PLUGIN_STRUCT table : m_tables) {
        bool is_changed = table.layout.has_value(); // a new table, whose plug-in knows no settings yet
        for (BREQ_PLUGIN_USER_OPTION& option : table.user_options) {
            // An option without an edit falls back to its own value, which may differ between
            // tables. One that was changed and then typed back to the original does not count as
            // changed.
            const QString value = m_changes.value(option.name, option.value);
            if (value != option.value) is_changed = true;
            option.value = value;
        }
        if (is_changed) tables.push_back(std::move(table));
    }
    return tables;
}

void BREQ_PLUGIN_OPTION_DLG::accept() {
    BREQ_PLUGIN_STRUCT_LIST tables = get_changed_tables();
    // With nothing changed the dialog closes without calling the manager. Otherwise the manager
    // gets a pointer to the copies, whose options are searched for messages below if it fails.
    if (tables.empty() || m_manager->set_plugin_user_options(&tables)) {
        BREQ_DIALOG::accept();
        return;
    }
    QStringList told; // several buses may have the same option
    for (const BREQ_PLUGIN_STRUCT& table : tables) {
        for (const BREQ_PLUGIN_USER_OPTION& option : table.user_options) {
            if (option.message.isEmpty() || told.contains(option.message)) continue;
            told += option.message;
            // Selects the option before its message appears, so that the fields already show the
            // setting in question. Names are unique in the list, so the first exact match is the
            // right line.
            m_list->setCurrentItem(
                m_list->findItems(option.name, Qt::MatchFixedString | Qt::MatchCaseSensitive, NAME).value(0));
            m_manager->show_plugin_text(option.message);
        }
    }
}
