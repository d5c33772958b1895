/*
 * Asks for the name and width of a new table. check() reports the first thing that is wrong, the
 * name before the width.
 */
#include "dialog/breq_mnemonic_new_table_dlg.h"

#include "controller/breq_messages.h"
#include "value/breq_typed_number.h"

#include <QFormLayout>
#include <QLineEdit>

static constexpr int MAXIMUM_WIDTH = 1024;

BREQ_MNEMONIC_NEW_TABLE_DLG::BREQ_MNEMONIC_NEW_TABLE_DLG(QWidget* parent)
    : BREQ_DIALOG(parent, "Add Table")
    , m_name(make<QLineEdit>("table_name"))
    , m_width(make<QLineEdit>("table_width", "1")) {
    auto* layout = new QFormLayout(this);
    layout->addRow("Name:", m_name);
    layout->addRow("Width:", m_width);
    layout->addRow(make_buttons());
}

QString BREQ_MNEMONIC_NEW_TABLE_DLG::get_name() const {
    return m_name->text();
}

int BREQ_MNEMONIC_NEW_TABLE_DLG::get_width() const {
    // 0 stands for a text that is no number or lies outside 1 to 1024, so "abc" and "1025" both
    // give it. It can never be a real width, which lets check() use it as the sign of bad input.
    return static_cast<int>(breq_read_integer(m_width->text(), 1, MAXIMUM_WIDTH).value_or(0));
}

std::unique_ptr<MSG_O> BREQ_MNEMONIC_NEW_TABLE_DLG::check() const {
    if (get_name().isEmpty()) return breq_msg_obreq_no_name();
    if (get_width() == 0) return breq_msg_obreq_value_out_of_range("1", QByteArray::number(MAXIMUM_WIDTH));
    return nullptr;
}
