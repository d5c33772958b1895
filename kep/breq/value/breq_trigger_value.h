#pragma once

#include <mvr_data_global_enum.h>
#include <QString>
#include <vector>

class MVR_DATA_MNEMONICS_TABLE;

// What the members of a bus wait for at a trigger level.
struct BREQ_TRIGGER_PATTERN {
    QString letters;              // the first member first
    bool is_representable = true; // in the bus's radix; else it is shown bit by bit
};
BREQ_TRIGGER_PATTERN breq_get_trigger_pattern(const std::vector<MVR_DATA_TRIGGER_CONDITION>& members,
                                              int radix, bool lsb_to_msb);

// The bus that a value is typed for.
struct BREQ_TRIGGER_VALUE_BUS {
    int radix = MVR_GTYPE_HEX;
    int width = 0;
    bool lsb_to_msb = false;
    bool is_shown_as_bits = false; // its present pattern is not representable
};

// A typed value or symbol without the line end that comes with a cell of a spreadsheet.
QString breq_drop_line_end(QString text);

// A typed value and the radix of its digits.
struct BREQ_UNMARKED_VALUE {
    QString text;
    int radix;
};
// What cells show means the same in every radix: 10h, 17o, 101b, "A", or a letter for each bit, such as 1XX.
// Only a bus of texts takes 10h as one, where it has room for it. 0x10 is hexadecimal but in binary, where x
// is a letter.
BREQ_UNMARKED_VALUE breq_drop_marks(const QString& text, const BREQ_TRIGGER_VALUE_BUS& bus);

// The conditions of the members, the first one first. Empty for a text that is no value of the bus; it may be
// one that needs more bits than the bus has. A symbol of the bus's mnemonic table comes with the pattern that
// it stands for.
std::vector<MVR_DATA_TRIGGER_CONDITION> breq_read_trigger_value(const QString& text,
                                                                const BREQ_TRIGGER_VALUE_BUS& bus,
                                                                const QString& symbol_pattern = {},
                                                                bool* is_too_wide = nullptr);

// The pattern of a mnemonic table's symbol for a bus of that width, empty for no symbol. The table knows no
// values with a bit above its own.
QString breq_get_symbol_pattern(const MVR_DATA_MNEMONICS_TABLE& table, const QString& symbol, int width);
// Whether a symbol's pattern is what the members wait for: it may stand for more values.
bool breq_is_exact(const QString& symbol_pattern, const BREQ_TRIGGER_PATTERN& members, bool lsb_to_msb);

// Whether a number fits a bus. Its first digit may stand for more bits where nothing is asked of them, as a
// bus of three bits shows "X", too.
bool breq_does_value_fit(const QString& text, int radix, int width);

// A value that was typed in a dialog, as a pattern of `width` letters, most significant first. Empty for a
// text that is no number of the radix.
QString breq_get_value_pattern(const QString& text, int radix, int width);
// The same as a condition, of which a pattern asks nothing where it has no letter.
QString breq_get_condition_pattern(const QString& text, int radix, int width);
// The same to search captured data with: 0, 1, and X for both. Empty when no captured value can match.
QString breq_get_search_pattern(const QString& text, int radix, int width);
