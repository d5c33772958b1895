#include "dialog/breq_trigger_value_dlg.h"

#include "controller/breq_messages.h"
#include "value/breq_number.h"
#include "value/breq_trigger_value.h"

#include <algorithm>
#include <mvr_data_global_enum.h>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpressionValidator>

namespace {

struct RADIX {
    const char* name;
    MVR_DATA_GROUP_DISPLAY_TYPE radix;
    const char* texts; // that can be typed
};
constexpr RADIX RADIXES[] = {
    {"Hexadecimal", MVR_GTYPE_HEX, "[0-9A-Fa-f]*"},
    {"Unsigned Decimal", MVR_GTYPE_UNSIGNED_DEC, "[0-9]*"},
    {"Signed Decimal in Two's Complement", MVR_GTYPE_SIGNED_DEC, "-?[0-9]*"},
    {"Signed Decimal in Sign Magnitude", MVR_GTYPE_SIGN_MAGNITUDE_DEC, "-?[0-9]*"},
    {"Octal", MVR_GTYPE_OCT, "[0-7]*"},
    {"Binary", MVR_GTYPE_BIN, "[01XLFRHExlfrhe]*"},
    {"8-bit ASCII", MVR_GTYPE_ASCII, "[ -~]*"},
};

} // namespace

BREQ_TRIGGER_VALUE_DLG::BREQ_TRIGGER_VALUE_DLG(QWidget* parent, PURPOSE purpose, const QString& pattern,
                                               int width, int radix)
    : BREQ_DIALOG(parent, purpose == ADD_ENTRY    ? "Add Entry"
                          : purpose == FIND_VALUE ? "Find Bus Value"
                                                  : "Insert Value")
    , m_purpose(purpose)
    , m_width(width)
    , m_radix(MVR_GTYPE_BIN)
    , m_value(make<QLineEdit>("value"))
    , m_validator(new QRegularExpressionValidator(m_value))
    , m_radix_combo(make<QComboBox>("radix"))
    , m_symbol(make<QLineEdit>("mnemonic")) {
    place_fields();
    show_pattern(pattern);
    if (purpose != FIND_VALUE) m_value->setValidator(m_validator); // a symbol may be searched, too
    for (const RADIX& row : RADIXES)
        m_radix_combo->addItem(row.name);
    const auto* row = std::ranges::find(RADIXES, radix, &RADIX::radix);
    if (row == std::end(RADIXES)) row = RADIXES;
    const QString text = BREQ_NUMBER(pattern).to_radix_string(row->radix);
    if (breq_get_value_pattern(text, row->radix, width) != pattern && !pattern.isEmpty())
        row = std::ranges::find(RADIXES, MVR_GTYPE_BIN, &RADIX::radix);
    m_radix_combo->setCurrentIndex(static_cast<int>(row - RADIXES));
    set_radix(m_radix_combo->currentIndex());
    m_value->selectAll();
    connect(m_radix_combo, &QComboBox::currentIndexChanged, this, &BREQ_TRIGGER_VALUE_DLG::set_radix);
}

void BREQ_TRIGGER_VALUE_DLG::place_fields() {
    constexpr int VALUE_WIDTH = 180;
    m_value->setMinimumWidth(VALUE_WIDTH);
    auto* symbol_label = new QLabel("Mnemonic:");
    auto* layout = new QGridLayout(this);
    layout->addWidget(new QLabel("Value:"), 0, 0);
    layout->addWidget(m_value, 0, 1);
    layout->addWidget(new QLabel("Radix:"), 0, 2);
    layout->addWidget(m_radix_combo, 0, 3);
    layout->addWidget(symbol_label, 1, 0);
    layout->addWidget(m_symbol, 1, 1);
    layout->setColumnStretch(1, 1);
    symbol_label->setVisible(m_purpose == ADD_ENTRY);
    m_symbol->setVisible(m_purpose == ADD_ENTRY);

    const bool is_search = m_purpose == FIND_VALUE;
    QDialogButtonBox* buttons =
        make_buttons(is_search ? QDialogButtonBox::Cancel | QDialogButtonBox::Help : STANDARD_BUTTONS);
    layout->addWidget(buttons, 2, 0, 1, 4);
    if (is_search) add_find_buttons(buttons);
}

void BREQ_TRIGGER_VALUE_DLG::add_find_buttons(QDialogButtonBox* buttons) {
    for (const bool forward : {false, true}) {
        QPushButton* button =
            buttons->addButton(forward ? "Find &Next" : "Find &Previous", QDialogButtonBox::ActionRole);
        button->setObjectName(forward ? "find_next" : "find_previous");
        button->setDefault(forward);
        button->setEnabled(false);
        connect(button, &QPushButton::clicked, this,
                [this, forward] { emit find_requested(m_value->text(), m_radix, forward); });
        connect(m_value, &QLineEdit::textChanged, button,
                [button](const QString& text) { button->setEnabled(!text.isEmpty()); });
    }
}

void BREQ_TRIGGER_VALUE_DLG::set_radix(int row) {
    if (row < 0 || row >= std::ssize(RADIXES)) return;
    const QString text = m_value->text();
    const bool is_symbol = breq_get_value_pattern(text, m_radix, m_width).isEmpty();
    QString pattern = text.isEmpty() ? QString() : get_pattern();
    if (is_too_wide()) // and stays so
        pattern = breq_get_value_pattern(text, m_radix, BREQ_NUMBER::get_binary_width(text, m_radix) + 1);
    m_radix = RADIXES[row].radix;
    m_validator->setRegularExpression(QRegularExpression(RADIXES[row].texts));
    show_pattern(pattern);
    if (m_purpose == FIND_VALUE && is_symbol) m_value->setText(text);
}

void BREQ_TRIGGER_VALUE_DLG::show_pattern(const QString& pattern) {
    m_pattern = pattern;
    m_shown_text = pattern.isEmpty() ? QString() : BREQ_NUMBER(pattern).to_radix_string(m_radix);
    m_value->setText(m_shown_text);
}

QString BREQ_TRIGGER_VALUE_DLG::get_pattern() const {
    if (!m_pattern.isEmpty() && m_value->text() == m_shown_text) return m_pattern;
    const QString pattern = breq_get_value_pattern(m_value->text(), m_radix, m_width);
    return pattern.isEmpty() ? QString(m_width, '0') : pattern; // a sign alone
}

QString BREQ_TRIGGER_VALUE_DLG::get_symbol() const {
    return m_symbol->text();
}

bool BREQ_TRIGGER_VALUE_DLG::is_too_wide() const {
    const bool is_typed = m_pattern.isEmpty() || m_value->text() != m_shown_text;
    return is_typed ? !breq_does_value_fit(m_value->text(), m_radix, m_width) : m_pattern.size() > m_width;
}

std::unique_ptr<MSG_O> BREQ_TRIGGER_VALUE_DLG::check() const {
    if (is_too_wide()) return breq_msg_obreq_conversion_over_bounds(m_width);
    const bool is_entry = m_purpose == ADD_ENTRY;
    if (m_purpose != FIND_VALUE && breq_get_value_pattern(m_value->text(), m_radix, m_width).isEmpty())
        return is_entry ? breq_msg_obreq_no_value() : breq_msg_obreq_missing_value();
    return is_entry && m_symbol->text().isEmpty() ? breq_msg_obreq_no_mnemonic_name() : nullptr;
}
