#pragma once

#include <cstdint>
#include <string>
#include <string_view>

enum class MVR_LANG_TOKEN {
    END,
    DISABLE,
    ACTIVE,
    HIGH,
    LOW,
    AND,
    EQUAL,
    RISING,
    FALLING,
    EITHER,
    EDGE,
    DONT_CARE,
    NAME,
    NUMBER,
};

// Splits a condition text into tokens. The longest match wins; a keyword wins over a number and a number over
// a plain name of the same length.
class MVR_LANG_SCANNER {
public:
    explicit MVR_LANG_SCANNER(std::string_view text)
        : m_rest(text) {}

    MVR_LANG_TOKEN next();

    // Of the last token: its text, a name without quotes and escapes, a number modulo 2 to the power 32.
    std::string_view get_text() const { return m_text; }
    const std::string& get_name() const { return m_name; }
    std::int32_t get_number() const { return m_number; }

private:
    MVR_LANG_TOKEN read_quoted_name();
    std::string_view take(std::size_t length);

    std::string_view m_rest;
    std::string_view m_text;
    std::string m_name;
    std::int32_t m_number = 0;
};
