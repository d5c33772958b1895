/*
 * Lists the properties that the current set has in a table and edits the selected one in the
 * fields above it. A selection fills the fields and remembers the property's entry; each change of
 * the text first puts that entry back and then tries to store the new text. So the set holds
 * either the former setting or the last text that was accepted, and check() reports a refused one.
 * Whoever fills the fields from code must block their signals, or showing a value would store it.
 * The lock mode and the power-up flag decide which parameters can be changed.
 */
#include "dialog/breq_parameter_widget.h"

#include "controller/breq_messages.h"
#include "value/breq_trigger_value.h"
#include "value/breq_typed_number.h"
#include "widget/breq_controls.h"

#include <algorithm>
#include <climits>
#include <mvr_data_mnemonics.h>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSignalBlocker>
#include <QTableWidget>
#include <QTextEdit>

namespace {

enum COLUMN : int { COLUMN_NAME, COLUMN_SETTING, COLUMN_CONFIGURABLE, COLUMN_COUNT };
// Both are stored in the name cell of a line and together tell which property the line shows.
constexpr int ROLE_IS_TEXT = Qt::UserRole;
constexpr int ROLE_ID = Qt::UserRole + 1;

// By the parameter's key.
constexpr std::pair<std::string_view, const BREQ_MESSAGE<MSG_I>*> DESCRIPTIONS[] = {
    {"pattern", &breq_msg_ibreq_parameter_pattern},
    {"bus_name", &breq_msg_ibreq_parameter_bus_name},
    {"bus_value", &breq_msg_ibreq_parameter_bus_value},
    {"display_format", &breq_msg_ibreq_parameter_bus_display_format},
    {"bit_order", &breq_msg_ibreq_parameter_bit_order},
    {"bit_value", &breq_msg_ibreq_parameter_bit_value},
    {"comparison", &breq_msg_ibreq_parameter_comparison_type},
    {"signed_comparison", &breq_msg_ibreq_parameter_signed_comparison_type},
    {"bitwise", &breq_msg_ibreq_parameter_bitwise_operator_type},
    {"logical", &breq_msg_ibreq_parameter_logical_operator_type},
    {"reduction", &breq_msg_ibreq_parameter_reduction_operator_type},
    {"shift_distance", &breq_msg_ibreq_parameter_shift_distance},
    {"shift_direction", &breq_msg_ibreq_parameter_shift_direction},
    {"shift_type", &breq_msg_ibreq_parameter_shift_type},
    {"pipeline_length", &breq_msg_ibreq_parameter_pipeline},
    {"data_delay", &breq_msg_ibreq_parameter_data_delay},
    {"counter_value", &breq_msg_ibreq_parameter_counter_value},
    {"max_counter_value", &breq_msg_ibreq_parameter_counter_width},
    {"counter_type", &breq_msg_ibreq_parameter_counter_type},
    {"counter_hold", &breq_msg_ibreq_parameter_counter_hold},
};

// A key without a row gives a null string, which leaves the description field blank.
QString get_description(std::string_view key) {
    const auto row = std::ranges::find(DESCRIPTIONS, key, [](const auto& row) { return row.first; });
    return row == std::end(DESCRIPTIONS) ? QString() : QString::fromStdString(row->second->get_text());
}

// What is typed on a row goes into the field above, in place of the setting.
class PARAMETER_TABLE : public QTableWidget {
public:
    explicit PARAMETER_TABLE(QComboBox* setting)
        : m_setting(setting) {}
    // Qt hands over the keys typed on the table here, normally to jump to a matching line. Blank
    // text is passed over, since a space would otherwise wipe out the setting.
    void keyboardSearch(const QString& text) override {
        if (text.trimmed().isEmpty() || !m_setting->isEnabled()) return;
        m_setting->setFocus();
        // Inserting over the full selection replaces the old setting, and the change of text then
        // takes the same path as typing in the field itself. Further keys go straight to the
        // field, which has the focus now.
        m_setting->lineEdit()->selectAll();
        m_setting->lineEdit()->insert(text);
    }

private:
    QComboBox* m_setting;
};

} // namespace

// Text and number properties are numbered separately, both from 0, so an id means nothing without
// is_text.
const BREQ_PROPERTY_ROW& BREQ_PARAMETER_WIDGET::PARAMETER::get_row() const {
    return is_text ? BREQ_PROPERTY::get_string_row(id) : BREQ_PROPERTY::get_int_row(id);
}

// Without a lock, the normal trigger allows all changes, while the power-up trigger allows just
// the runtime configurable ones. With a lock, the normal trigger is down to the configurable ones,
// and the power-up trigger allows none.
BREQ_PARAMETER_WIDGET::BREQ_PARAMETER_WIDGET(BREQ_PROPERTY* properties, MVR_DATA_MNEMONICS* mnemonics,
                                             BREQ_LOCK_MODE lock_mode, bool is_power_up)
    : m_properties(properties)
    , m_mnemonics(mnemonics)
    , m_is_power_up(is_power_up)
    , m_can_compile(lock_mode == BREQ_LOCK_NONE && !is_power_up)
    , m_can_configure(lock_mode == BREQ_LOCK_NONE || !is_power_up)
    , m_name_label(new QLabel)
    , m_setting_combo(new QComboBox)
    , m_configurable_check(new QCheckBox("&Allow this setting to be configurable at runtime"))
    , m_description(new QTextEdit)
    , m_reset_button(new QPushButton("&Reset"))
    , m_reset_all_button(new QPushButton("Reset &All"))
    , m_table(new PARAMETER_TABLE(m_setting_combo)) {
    m_setting_combo->setEditable(true);
    // Typed text must not become a list item: set_setting() takes a text found in the list for a
    // valid choice.
    m_setting_combo->setInsertPolicy(QComboBox::NoInsert);
    m_setting_combo->setCompleter(nullptr); // it would make other values of what is typed
    breq_limit_combo_width(m_setting_combo);
    // Lets the dialog give the focus to the page and have it land in the setting field.
    setFocusProxy(m_setting_combo);
    if (is_power_up) {
        QPalette colors;
        colors.setBrush(QPalette::Active, QPalette::Base, breq_get_power_up_brush());
        m_setting_combo->setPalette(colors);
    }
    m_description->setReadOnly(true);
    m_description->setFixedHeight(60);
    QPalette colors;
    colors.setBrush(QPalette::Base, colors.brush(QPalette::Window));
    m_description->setPalette(colors);
    for (QPushButton* button : {m_reset_button, m_reset_all_button})
        button->setFixedWidth(75);

    m_table->setColumnCount(COLUMN_COUNT);
    m_table->setHorizontalHeaderLabels({"Name", "Setting", "Configurable at Runtime"});
    m_table->horizontalHeader()->setDefaultAlignment(Qt::AlignLeft);
    m_table->verticalHeader()->hide();
    m_table->setShowGrid(false);
    m_table->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_table->setSelectionBehavior(QAbstractItemView::SelectRows);
    m_table->setColumnWidth(COLUMN_NAME, 161);
    m_table->setColumnWidth(COLUMN_SETTING, 139);
    m_table->horizontalHeader()->setStretchLastSection(true);

    auto* group = new QGroupBox("Parameter");
    auto* group_layout = new QGridLayout(group);
    const std::pair<const char*, QWidget*> rows[] = {{"Name:", m_name_label},
                                                     {"Setting:", m_setting_combo},
                                                     {"", m_configurable_check},
                                                     {"Description:", m_description}};
    for (const auto& [text, control] : rows) {
        const int row = group_layout->rowCount();
        group_layout->addWidget(new QLabel(text), row, 0, Qt::AlignTop);
        group_layout->addWidget(control, row, 1);
    }
    group_layout->setColumnStretch(1, 1);
    auto* layout = new QGridLayout(this);
    // The group spans three rows so that the two buttons can stand beside it at the top, with the
    // third row taking up the remaining height.
    layout->addWidget(group, 0, 0, 3, 1);
    layout->addWidget(m_reset_button, 0, 1);
    layout->addWidget(m_reset_all_button, 1, 1);
    layout->addWidget(new QLabel(" Existing parameter settings:"), 3, 0, 1, 2);
    layout->addWidget(m_table, 4, 0, 1, 2);
    layout->setRowStretch(4, 1);

    // This signal comes for typed text and for an item picked from the list alike, so one slot
    // serves both.
    connect(m_setting_combo, &QComboBox::editTextChanged, this,
            &BREQ_PARAMETER_WIDGET::on_setting_combo_edit_text_changed);
    connect(m_configurable_check, &QCheckBox::toggled, this,
            [this] { on_parameter_configurable_check(m_configurable_check->checkState()); });
    connect(m_reset_button, &QPushButton::clicked, this, &BREQ_PARAMETER_WIDGET::on_reset_button);
    connect(m_reset_all_button, &QPushButton::clicked, this, &BREQ_PARAMETER_WIDGET::on_reset_all_button);
    connect(m_table, &QTableWidget::itemSelectionChanged, this, &BREQ_PARAMETER_WIDGET::show_selection);
}

// ---- The table

BREQ_PARAMETER_WIDGET::PARAMETER BREQ_PARAMETER_WIDGET::get_parameter(int line) const {
    const QTableWidgetItem* item = m_table->item(line, COLUMN_NAME);
    return {item->data(ROLE_IS_TEXT).toBool(), item->data(ROLE_ID).toInt()};
}

QList<int> BREQ_PARAMETER_WIDGET::get_selected_lines() const {
    QList<int> lines;
    for (const QModelIndex& index : m_table->selectionModel()->selectedRows())
        lines += index.row();
    return lines;
}

void BREQ_PARAMETER_WIDGET::refresh_parameters() {
    {
        // Emptying the table and selecting a line would each call show_selection() on a half-built
        // table. The block ends before the one call that is wanted.
        const QSignalBlocker blocker(m_table);
        m_table->setRowCount(0);
        const auto add = [this](PARAMETER parameter) {
            const int line = m_table->rowCount();
            m_table->insertRow(line);
            for (int column = 0; column < COLUMN_COUNT; ++column)
                m_table->setItem(line, column, new QTableWidgetItem);
            QTableWidgetItem* name = m_table->item(line, COLUMN_NAME);
            name->setText(parameter.get_row().label);
            name->setData(ROLE_IS_TEXT, parameter.is_text);
            name->setData(ROLE_ID, parameter.id);
        };
        // Text properties come first, then the numbers, each by ascending id. A property that the
        // current type lacks gets no line.
        for (int id = 0; id < BREQ_SPROP_COUNT; ++id)
            if (m_properties->has_string_property(id)) add({true, id});
        for (int id = 0; id < BREQ_IPROP_COUNT; ++id)
            if (m_properties->has_int_property(id)) add({false, id});
        update_cells();
        m_table->resizeRowsToContents();
        if (m_table->rowCount() > 0) m_table->selectRow(0);
    }
    show_selection();
}

// Rewrites all lines, because one change can show up in others: the configurable switch, for
// example, applies to the whole set.
void BREQ_PARAMETER_WIDGET::update_cells() {
    for (int line = 0; line < m_table->rowCount(); ++line) {
        const PARAMETER parameter = get_parameter(line);
        m_table->item(line, COLUMN_SETTING)->setText(get_setting(parameter));
        const QString configurable = parameter.is_text
                                         ? m_properties->get_string_configurable_text(parameter.id)
                                         : m_properties->get_int_configurable_text(parameter.id);
        m_table->item(line, COLUMN_CONFIGURABLE)->setText(m_is_power_up ? "Never" : configurable);
    }
}

// ---- Values

QString BREQ_PARAMETER_WIDGET::get_setting(PARAMETER parameter) const {
    // Gives the text by which the user knows the setting, which is also what fill_setting_combo()
    // looks up among the item data.
    if (parameter.is_text) return m_properties->get_string_property(parameter.id);
    // While a mnemonic table is named, its name stands for the radix and the stored number is not
    // shown.
    if (parameter.id == BREQ_IPROP_DISPLAY_FORMAT) {
        const QString& table = m_properties->get_string_property(BREQ_SPROP_MNEMONIC_TABLE);
        if (!table.isEmpty()) return table;
    }
    QString text;
    m_properties->get_property_display_text(parameter.id, &text);
    return text;
}

bool BREQ_PARAMETER_WIDGET::set_setting(PARAMETER parameter, const QString& text) {
    // An exact match goes first, so that two items differing just in case stay apart. The second
    // search ignores case and is for number properties alone; in a text property, another case is
    // another text.
    int index = m_setting_combo->findText(text, Qt::MatchExactly | Qt::MatchCaseSensitive);
    if (index < 0 && !parameter.is_text) index = m_setting_combo->findText(text, Qt::MatchFixedString);
    // The item's data is the bare value. Picking "0101 : IDLE" from the list therefore stores
    // "IDLE", while a text outside the list is stored as typed, less its line end.
    const QString value = index < 0 ? breq_drop_line_end(text) : m_setting_combo->itemData(index).toString();
    if (parameter.is_text) { // the list only proposes
        m_properties->set_string_property(parameter.id, value);
        return true;
    }
    // A row without listed values takes a number from 0 to INT_MAX: "12" passes, "abc" is refused,
    // and an empty text is let through. A row with listed values takes nothing but a list item.
    // Nothing has been stored yet when this returns false.
    const bool is_number = parameter.get_row().values.empty();
    if (is_number ? !text.isEmpty() && !breq_read_integer(text, 0, INT_MAX) : index < 0) return false;
    // For the radix, false means that the text names no radix. As it was found in the list, it
    // must then be one of the mnemonic tables.
    const bool is_value = m_properties->set_property_from_display_text(parameter.id, value);
    if (parameter.id != BREQ_IPROP_DISPLAY_FORMAT) return true;
    // A mnemonic table takes the radix's place.
    m_properties->set_string_property(BREQ_SPROP_MNEMONIC_TABLE, is_value ? QString() : value);
    // The number still needs a value while a table stands in for it. Choosing a radix later clears
    // the table's name in the line above.
    if (!is_value) m_properties->set_int_property(BREQ_IPROP_DISPLAY_FORMAT, BREQ_BUS_VALUE_BINARY);
    return true;
}

// A radix may be a mnemonic table, which stands in a text.
void BREQ_PARAMETER_WIDGET::remember_setting(PARAMETER parameter) {
    // A number property also saves the mnemonic table's name, which put_setting_back() uses for
    // the radix alone.
    if (!parameter.is_text) m_former_number = m_properties->get_int_entry(parameter.id);
    m_former_text =
        m_properties->get_string_entry(parameter.is_text ? parameter.id : BREQ_SPROP_MNEMONIC_TABLE);
}

void BREQ_PARAMETER_WIDGET::put_setting_back(PARAMETER parameter) {
    // Undoes all that set_setting() may have written for this parameter: one entry, or two for the
    // radix.
    if (!parameter.is_text) m_properties->int_entry(parameter.id) = m_former_number;
    if (parameter.is_text || parameter.id == BREQ_IPROP_DISPLAY_FORMAT)
        m_properties->string_entry(parameter.is_text ? parameter.id : BREQ_SPROP_MNEMONIC_TABLE) =
            m_former_text;
}

std::unique_ptr<MSG_O> BREQ_PARAMETER_WIDGET::check() const {
    // The flag concerns the selected parameter. Selecting another line clears it and drops the
    // refused text; the set has the former setting by then.
    if (!m_is_refused) return nullptr;
    // An item in the list means that the parameter is a choice; an empty list means a number, so
    // the message gives the range.
    const bool is_choice = m_setting_combo->count() > 0;
    return is_choice ? breq_msg_obreq_invalid_value(m_setting_combo->currentText().toUtf8())
                     : breq_msg_obreq_value_out_of_range("0", QByteArray::number(INT_MAX));
}

void BREQ_PARAMETER_WIDGET::reset(PARAMETER parameter) {
    // A fresh set supplies the default entries for the numbers. Texts need none, as they go back
    // to empty.
    const BREQ_PROPERTY defaults;
    if (parameter.is_text) {
        m_properties->set_string_property(parameter.id, {});
        return;
    }
    m_properties->int_entry(parameter.id) = defaults.get_int_entry(parameter.id, BREQ_NORMAL_COPY);
    // Without this, get_setting() would go on showing the table's name in place of the default
    // radix.
    if (parameter.id == BREQ_IPROP_DISPLAY_FORMAT)
        m_properties->set_string_property(BREQ_SPROP_MNEMONIC_TABLE, {});
}

bool BREQ_PARAMETER_WIDGET::is_configurable(PARAMETER parameter) const {
    // Some rows are configurable by nature. For those left to the user, the set's shared property
    // decides as well, and there 0 stands for configurable.
    const BREQ_PROPERTY_ROW& row = parameter.get_row();
    return m_can_configure && row.is_runtime_configurable &&
           (!row.is_chosen_by_user || m_properties->get_int_property(BREQ_IPROP_CONFIGURABLE) == 0);
}

bool BREQ_PARAMETER_WIDGET::is_editable(PARAMETER parameter) const {
    // Where not all settings can be changed, those that are configurable at runtime still can.
    return m_can_compile || is_configurable(parameter);
}

// ---- The chosen parameter

void BREQ_PARAMETER_WIDGET::show_selection() {
    const QList<int> lines = get_selected_lines();
    // Clearing and filling the fields below would otherwise reach the slots, which would store an
    // empty setting and switch the configurable property.
    const QSignalBlocker combo_blocker(m_setting_combo);
    const QSignalBlocker check_blocker(m_configurable_check);
    m_setting_combo->clear();
    m_configurable_check->setChecked(false);
    m_configurable_check->setEnabled(false);
    m_description->clear();
    m_is_refused = false;
    m_reset_button->setEnabled(!lines.isEmpty());
    m_reset_all_button->setEnabled(m_table->rowCount() > 0);
    // The fields can show just one parameter. With none or several selected they stay empty and
    // disabled, but the reset buttons still work on several lines.
    if (lines.size() != 1) {
        m_setting_combo->setEnabled(false);
        m_name_label->setText(m_table->rowCount() == 0 ? "No Parameters"
                              : lines.isEmpty()        ? "No Selection"
                                                       : "Multiple Items");
        return;
    }
    const PARAMETER parameter = get_parameter(lines.front());
    m_name_label->setText(parameter.get_row().label);
    fill_setting_combo(parameter);
    // From here on each edit starts over from this entry, so it has to be taken before the user
    // can type.
    remember_setting(parameter);
    m_setting_combo->setEnabled(is_editable(parameter));
    m_setting_combo->lineEdit()->selectAll(); // what is typed replaces it
    m_configurable_check->setChecked(is_configurable(parameter));
    // The box is a choice just for rows that leave it to the user, and while all settings may
    // change. Elsewhere it merely shows the state.
    m_configurable_check->setEnabled(m_can_compile && parameter.get_row().is_chosen_by_user);
    m_description->setPlainText(get_description(parameter.get_row().key));
}

void BREQ_PARAMETER_WIDGET::fill_setting_combo(PARAMETER parameter) {
    // Text and data are the same here; they differ for the symbols of a mnemonic table further
    // down.
    for (const char* value : parameter.get_row().values)
        m_setting_combo->addItem(value, value);
    if (m_mnemonics && !parameter.is_text && parameter.id == BREQ_IPROP_DISPLAY_FORMAT)
        for (int i = 0; i < m_mnemonics->get_num_tables(); ++i) {
            const QString name = m_mnemonics->get_table(i)->get_name();
            m_setting_combo->addItem(name, name);
        }
    // The bus value offers the symbols of the table that currently stands in for the radix. If no
    // table of that name is found, the list stays empty and the value is simply typed.
    if (m_mnemonics && parameter.is_text && parameter.id == BREQ_SPROP_BUS_VALUE) {
        const QString& name = m_properties->get_string_property(BREQ_SPROP_MNEMONIC_TABLE);
        const MVR_DATA_MNEMONICS_TABLE* table = m_mnemonics->find_table(name.toUtf8());
        for (int i = 0; table && i < table->get_num_entries(); ++i) {
            const QString symbol = table->get_first_symbol(i);
            m_setting_combo->addItem(QString(table->get_value(i)) + " : " + symbol, symbol);
        }
    }
    const QString setting = get_setting(parameter);
    // The search goes by data, so a stored "IDLE" selects the item "0101 : IDLE". A setting that
    // is not in the list gives -1, which selects nothing, and its text is then put into the field.
    const int index = m_setting_combo->findData(setting);
    m_setting_combo->setCurrentIndex(index);
    if (index < 0) m_setting_combo->setEditText(setting);
}

void BREQ_PARAMETER_WIDGET::on_setting_combo_edit_text_changed(const QString& text) {
    const QList<int> lines = get_selected_lines();
    if (lines.isEmpty()) return;
    // The field is disabled unless exactly one line is selected, so the first line is the one
    // being edited.
    const PARAMETER parameter = get_parameter(lines.front());
    put_setting_back(parameter); // what was typed so far may have been a value, too
    // Typing "12x" into a number field stores 1, then 12, and is then refused: the former entry is
    // back and the table shows it again. A text equal to the former setting is accepted without
    // being stored anew.
    m_is_refused = text != get_setting(parameter) && !set_setting(parameter, text);
    m_table->item(lines.front(), COLUMN_SETTING)->setText(get_setting(parameter)); // what was taken
}

void BREQ_PARAMETER_WIDGET::on_parameter_configurable_check(int state) {
    m_properties->set_parameter_configurable(state == Qt::Checked);
    // The power-up trigger may have another setting now.
    for (const int line : get_selected_lines())
        remember_setting(get_parameter(line));
    update_cells();
}

void BREQ_PARAMETER_WIDGET::on_reset_button() {
    // Lines that can't be edited are passed over, so a mixed selection is reset in part.
    for (const int line : get_selected_lines())
        if (is_editable(get_parameter(line))) reset(get_parameter(line));
    // Resetting the radix changes the mnemonic table too, so all cells are written anew.
    // show_selection() then reloads the field and remembers the default as the entry to return to.
    update_cells();
    show_selection();
}

void BREQ_PARAMETER_WIDGET::on_reset_all_button() {
    // Goes through the whole table, whatever is selected.
    for (int line = 0; line < m_table->rowCount(); ++line)
        if (is_editable(get_parameter(line))) reset(get_parameter(line));
    update_cells();
    show_selection();
}
