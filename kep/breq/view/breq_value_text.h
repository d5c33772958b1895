#pragma once

#include <functional>
#include <QString>
#include <string_view>

// The value of a bus as its cells show it.
struct BREQ_VALUE_TEXT {
    QString text;
    bool is_symbol = false; // of a mnemonic table
};

// How the captured values of a bus are written, given as one digit for each member.
struct BREQ_VALUE_FORMAT {
    std::function<BREQ_VALUE_TEXT(std::string_view digits)> format;
    int shortest = 1; // no text has fewer characters
};
