/*
 * Converts between the text of a bus value and its pattern of bits. show_pattern() remembers a
 * pattern together with the text written for it; as long as that text stands, the pattern itself
 * is the value, and otherwise read_value() interprets what was typed. A change of radix reads the
 * value in the old radix and writes it in the new one. For a search the dialog has no OK button
 * but emits find_requested().
 */
#include "dialog/breq_trigger_value_dlg.h"

#include "controller/breq_messages.h"
#include "value/breq_number.h"
#include "value/breq_radix.h"
#include "value/breq_trigger_value.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

BREQ_TRIGGER_VALUE_DLG::BREQ_TRIGGER_VALUE_DLG(QWidget* parent, PURPOSE purpose, const QString& pattern,
                                               int width, int radix)
    : BREQ_DIALOG(parent, purpose == ADD_ENTRY    ? "Add Entry"
                          : purpose == FIND_VALUE ? "Find Bus Value"
                                                  : "Insert Value")
    , m_purpose(purpose)
    , m_width(width)
    , m_radix(breq_get_radix(radix).number_type)
    , m_value(make<QLineEdit>("value"))
    , m_radix_combo(make<QComboBox>("radix"))
    , m_symbol(make<QLineEdit>("mnemonic")) {
    // Has to come before show_pattern(): the find buttons start disabled and are enabled by the
    // change of text that it causes.
    place_fields();
    // Offers only radixes that are their own number type. m_radix was mapped to such a type above,
    // so findData() can find it.
    for (const BREQ_RADIX& row : breq_get_radixes())
        if (row.number_type == row.type) m_radix_combo->addItem(row.name, static_cast<int>(row.type));
    m_radix_combo->setCurrentIndex(m_radix_combo->findData(m_radix));
    show_pattern(pattern);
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
    // Creates the button for the previous match first, then the one for the next, which becomes
    // the default that Enter presses.
    for (const bool forward : {false, true}) {
        QPushButton* button =
            buttons->addButton(forward ? "Find &Next" : "Find &Previous", QDialogButtonBox::ActionRole);
        button->setObjectName(forward ? "find_next" : "find_previous");
        button->setDefault(forward);
        button->setEnabled(false);
        connect(button, &QPushButton::clicked, this, [this, forward] {
            emit find_requested(breq_drop_line_end(m_value->text()), m_radix, forward);
        });
        connect(m_value, &QLineEdit::textChanged, button,
                [button](const QString& text) { button->setEnabled(!text.isEmpty()); });
    }
}

void BREQ_TRIGGER_VALUE_DLG::set_radix(int row) {
    if (row < 0) return;
    // Everything is read before m_radix changes, as the text is still written in the old radix.
    const auto [text, radix] = read_value();
    QString pattern = get_pattern();
    // A pattern cut to m_width would hide the excess. If the text takes 9 bits on a bus of 8, a
    // pattern of 10 letters is asked for, and is_too_wide() then compares 10 with 8.
    if (is_too_wide()) // and stays so
        pattern = breq_get_value_pattern(text, radix, BREQ_NUMBER::get_binary_width(text, radix) + 1);
    m_radix = m_radix_combo->itemData(row).toInt();
    show_pattern(pattern);
}

// A symbol takes precedence over a number, and its pattern is read as binary whatever the chosen
// radix.
BREQ_UNMARKED_VALUE BREQ_TRIGGER_VALUE_DLG::read_value() const {
    const QString text = breq_drop_line_end(m_value->text());
    const QString symbol = m_read_symbol ? m_read_symbol(text) : QString();
    return symbol.isEmpty() ? breq_drop_marks(text, {m_radix, m_width, false, m_is_shown_as_bits})
                            : BREQ_UNMARKED_VALUE{symbol, MVR_GTYPE_BIN};
}

void BREQ_TRIGGER_VALUE_DLG::show_pattern(const QString& pattern) {
    m_pattern = pattern;
    m_is_shown_as_bits = false;
    if (pattern.isEmpty()) return; // what was typed is no value yet, or a symbol to search
    const int width = static_cast<int>(pattern.size());
    const QString number = BREQ_NUMBER(pattern).to_radix_string(m_radix);
    // Takes the first text that reads back as the same pattern: the number, the bare bits, or the
    // bits marked with 'b', such as "01X1b". If none does, the marked bits remain.
    for (const QString& text : {number, pattern, pattern + 'b'}) {
        m_shown_text = text;
        const BREQ_UNMARKED_VALUE value = breq_drop_marks(text, {m_radix, width});
        if (breq_get_value_pattern(value.text, value.radix, width) == pattern) break;
    }
    // Recorded so that read_value() interprets the text as bits although m_radix says otherwise.
    m_is_shown_as_bits = m_shown_text != number;
    m_value->setText(m_shown_text);
}

bool BREQ_TRIGGER_VALUE_DLG::is_typed() const {
    // Typing the shown text again counts as untouched, so the kept pattern is used. Without a
    // pattern everything counts as typed.
    return m_pattern.isEmpty() || m_value->text() != m_shown_text;
}

QString BREQ_TRIGGER_VALUE_DLG::get_pattern() const {
    if (!is_typed()) return m_pattern;
    const auto [text, radix] = read_value();
    // Only a value to insert is read as a condition; entries and searches take a plain value.
    return m_purpose == INSERT_VALUE ? breq_get_condition_pattern(text, radix, m_width)
                                     : breq_get_value_pattern(text, radix, m_width);
}

QString BREQ_TRIGGER_VALUE_DLG::get_symbol() const {
    return breq_drop_line_end(m_symbol->text());
}

bool BREQ_TRIGGER_VALUE_DLG::is_too_wide() const {
    // An untouched value is judged by the length of its pattern, which set_radix() may have made
    // longer than the bus.
    if (!is_typed()) return m_pattern.size() > m_width;
    const auto [text, radix] = read_value();
    return !breq_does_value_fit(text, radix, m_width);
}

std::unique_ptr<MSG_O> BREQ_TRIGGER_VALUE_DLG::check() const {
    const QString text = m_value->text();
    const bool is_entry = m_purpose == ADD_ENTRY;
    // A lone minus sign counts as no value yet, not as an invalid one.
    if (text.isEmpty() || text == "-")
        return is_entry ? breq_msg_obreq_no_value() : breq_msg_obreq_missing_value();
    // An empty pattern means that the text cannot be read. This is tested before the width, which
    // only matters for a readable value.
    if (get_pattern().isEmpty()) return breq_msg_obreq_invalid_value(text.toUtf8());
    if (is_too_wide()) return breq_msg_obreq_conversion_over_bounds(m_width);
    return is_entry && get_symbol().isEmpty() ? breq_msg_obreq_no_mnemonic_name() : nullptr;
}
