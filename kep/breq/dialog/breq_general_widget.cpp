/*
 * Shows the type, alias and name held in a set of properties and writes edits back at once, with
 * no step to apply them. The constructor fills the controls before it connects their signals, so
 * the first values are not taken for edits. A new type also empties the name, and type_chosen
 * tells listeners about it.
 */
#include "dialog/breq_general_widget.h"

#include "condition/breq_property.h"
#include "condition/breq_symbol_table.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>

BREQ_GENERAL_WIDGET::BREQ_GENERAL_WIDGET(BREQ_PROPERTY* properties, bool are_several, bool has_fixed_type)
    : m_properties(properties)
    , m_type_combo(new QComboBox)
    , m_alias_edit(new QLineEdit(properties->get_string_property(BREQ_SPROP_ALIAS)))
    , m_name_edit(new QLineEdit(properties->get_string_property(BREQ_SPROP_NAME))) {
    // Types without a group are left out, so an entry's index may differ from its type. Each entry
    // therefore carries the type as its data.
    for (int type = 0; type < BREQ_OTYPE_COUNT; ++type)
        if (const BREQ_OBJECT_TYPE_ROW& row = BREQ_SYMBOL_TABLE::get_type(type); row.group)
            m_type_combo->addItem(row.name, type);
    // Preset in case the call below leaves it untouched.
    int type = BREQ_OTYPE_UNKNOWN;
    properties->get_int_property_if_valid(BREQ_IPROP_TYPE, &type);
    m_type_combo->setCurrentIndex(m_type_combo->findData(type)); // none for other types
    m_type_combo->setDisabled(has_fixed_type);
    // Changes only what is shown; the name in the properties stays.
    if (are_several) m_name_edit->setText("Multiple Objects");
    m_name_edit->setReadOnly(true);
    QPalette colors;
    colors.setBrush(QPalette::Base, QBrush());
    m_name_edit->setPalette(colors);

    auto* layout = new QGridLayout(this);
    const std::pair<const char*, QWidget*> rows[] = {
        {"Object type:", m_type_combo}, {"Object alias:", m_alias_edit}, {"Object name:", m_name_edit}};
    for (const auto& [text, control] : rows) {
        const int row = layout->rowCount();
        layout->addWidget(new QLabel(text), row, 0);
        layout->addWidget(control, row, 1);
    }
    layout->setColumnStretch(1, 1);
    // The empty row behind the last one takes the spare height and keeps the fields at the top.
    layout->setRowStretch(layout->rowCount(), 1);
    connect(m_type_combo, &QComboBox::currentIndexChanged, this,
            &BREQ_GENERAL_WIDGET::object_type_combo_changed);
    connect(m_alias_edit, &QLineEdit::textChanged, this, &BREQ_GENERAL_WIDGET::object_alias_edit_changed);
}

void BREQ_GENERAL_WIDGET::object_type_combo_changed(int index) {
    const int type = m_type_combo->itemData(index).toInt();
    m_properties->set_int_property(BREQ_IPROP_TYPE, type);
    // It tells the type; the canvas gives new names.
    m_properties->set_string_property(BREQ_SPROP_NAME, {});
    m_name_edit->clear();
    // Comes last, so that listeners find the new type and the emptied name in the properties.
    emit type_chosen(type);
}

void BREQ_GENERAL_WIDGET::object_alias_edit_changed(const QString& text) {
    m_properties->set_string_property(BREQ_SPROP_ALIAS, text);
}
