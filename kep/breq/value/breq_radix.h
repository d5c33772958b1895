#pragma once

#include <mivq_action_enum.h>
#include <mvr_data_global_enum.h>
#include <QString>
#include <span>

class BREQ_NUMBER;

// Radix of a bus value in drawn conditions, as BREQ_IPROP_DISPLAY_FORMAT holds it.
enum BREQ_BUS_VALUE_FORMAT : int {
    BREQ_BUS_VALUE_HEX,
    BREQ_BUS_VALUE_DECIMAL,
    BREQ_BUS_VALUE_OCTAL,
    BREQ_BUS_VALUE_BINARY,
    BREQ_BUS_VALUE_ASCII
};

enum BREQ_SIGN : int { BREQ_NO_SIGN, BREQ_TWO_COMPLEMENT, BREQ_SIGN_MAGNITUDE };
enum BREQ_CHART : int { BREQ_NO_CHART, BREQ_BAR_CHART, BREQ_LINE_CHART };

// How buses of a radix show their values, and how typed ones are read. Each has its row in breq_radix.cpp.
struct BREQ_RADIX {
    MVR_DATA_GROUP_DISPLAY_TYPE type;
    MIVQ_ACTION_ENUM action = MIVQ_NO_ACTION; // that chooses it; mnemonic tables have entries of their own
    BREQ_CHART chart = BREQ_NO_CHART;         // instead of texts
    bool is_mnemonic = false;                 // a number stands only where the table has no symbol

    // ---- The numbers that it shows, or that are typed for it

    MVR_DATA_GROUP_DISPLAY_TYPE number_type = type; // of the radix that has the same ones as texts
    const char* name = "";                          // in dialogs, which offer only the radixes of numbers
    BREQ_BUS_VALUE_FORMAT format;
    BREQ_SIGN sign = BREQ_NO_SIGN;
    QStringView digits = {}; // nothing: whatever can be printed
    int digit_width = 0;     // bits that a digit X stands for, where it isn't just one
    char mark = 0;           // the letter behind such a number, which may begin with zeros
    QString (*write)(const BREQ_NUMBER& value, bool is_marked);
    // As many binary digits as the text has, most significant first; a negative number has `width`. Skips
    // characters that hexadecimal, octal and ASCII texts cannot have. Null for a decimal text that is no
    // number.
    QString (*read)(const QString& text, int width);

    bool has_digit(QChar c) const;
};

// All of them, in the order of menus and dialogs. Scripts count the rows, so a new one comes last.
std::span<const BREQ_RADIX> breq_get_radixes();
const BREQ_RADIX& breq_get_radix(int type);          // a MVR_DATA_GROUP_DISPLAY_TYPE
const BREQ_RADIX& breq_get_format_radix(int format); // a BREQ_BUS_VALUE_FORMAT, without a sign
