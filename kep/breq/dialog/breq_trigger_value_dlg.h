#pragma once

#include "dialog/breq_dialog.h"
#include "value/breq_trigger_value.h"

#include <functional>

class QComboBox;
class QLineEdit;

// Asks for the value of a bus, in a radix of the user's choice.
class BREQ_TRIGGER_VALUE_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    enum PURPOSE {
        INSERT_VALUE,
        ADD_ENTRY,  // of a mnemonic table: also asks for the symbol
        FIND_VALUE, // stays open and tells by find_requested() what to look for
    };

    // Shows a pattern of `width` letters, most significant first, or nothing when it is empty. The radix is a
    // MVR_DATA_GROUP_DISPLAY_TYPE.
    BREQ_TRIGGER_VALUE_DLG(QWidget* parent, PURPOSE purpose, const QString& pattern, int width, int radix);

    // Symbols can be typed, too. The function gives the pattern of one, or nothing.
    void set_symbols(std::function<QString(const QString&)> read_symbol) {
        m_read_symbol = std::move(read_symbol);
    }

    QString get_pattern() const; // of `width` letters
    QString get_symbol() const;

    std::unique_ptr<MSG_O> check() const override;

signals:
    // A text of that radix; see breq_get_search_pattern().
    void find_requested(const QString& text, int radix, bool forward);

private:
    void place_fields();
    void add_find_buttons(QDialogButtonBox* buttons);
    void set_radix(int row); // keeps the value
    BREQ_UNMARKED_VALUE read_value() const;
    void show_pattern(const QString& pattern);
    bool is_typed() const;
    bool is_too_wide() const;

    const PURPOSE m_purpose;
    const int m_width;
    std::function<QString(const QString&)> m_read_symbol;
    int m_radix;                     // in which the value is written
    QString m_pattern;               // that the dialog shows, until another value is typed
    QString m_shown_text;            // for it
    bool m_is_shown_as_bits = false; // as the radix has no text for it
    QLineEdit* m_value;
    QComboBox* m_radix_combo;
    QLineEdit* m_symbol;
};
