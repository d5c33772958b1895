/*
 * Cuts a condition text into tokens, one for each call of next. After the blanks it measures how
 * long a plain name and a number would be at this place, and weighs keywords against these
 * lengths. take moves the chosen characters from m_rest to m_text, and values stay in m_name or
 * m_number until another token replaces them. The views point into the caller's text, which must
 * outlive the scanner.
 */
#include "mvr_lang_scanner.h"

#include <cctype>
#include <charconv>
#include <iostream>
#include <limits>
#include <utility>

namespace {

// No keyword begins another, so at most one fits and their order is free. Case matters.
constexpr std::pair<std::string_view, MVR_LANG_TOKEN> KEYWORDS[] = {
    {"disable", MVR_LANG_TOKEN::DISABLE}, {"active", MVR_LANG_TOKEN::ACTIVE},
    {"high", MVR_LANG_TOKEN::HIGH},       {"low", MVR_LANG_TOKEN::LOW},
    {"&&", MVR_LANG_TOKEN::AND},          {"==", MVR_LANG_TOKEN::EQUAL},
    {"rising", MVR_LANG_TOKEN::RISING},   {"falling", MVR_LANG_TOKEN::FALLING},
    {"either", MVR_LANG_TOKEN::EITHER},   {"dont_care", MVR_LANG_TOKEN::DONT_CARE},
    {"edge", MVR_LANG_TOKEN::EDGE},
};

constexpr std::string_view BLANKS = " \t\r\n";
constexpr std::string_view DECIMAL = "0123456789";

struct NUMBER_MATCH {
    std::size_t length = 0; // 0: no number here
    std::size_t prefix = 0;
    int bits = 0; // of one digit; 0: decimal
};

std::size_t count_leading(std::string_view text, std::string_view allowed) {
    return std::min(text.find_first_not_of(allowed), text.size());
}

// Keeps the longest reading; the text must not be empty. "0x1F" is a decimal of length 1 but a
// hexadecimal of length 4 with a prefix of 2, so the latter wins. A minus sign goes with decimals
// only.
NUMBER_MATCH match_number(std::string_view text) {
    NUMBER_MATCH best;
    std::size_t sign = text.front() == '-';
    if (std::size_t digits = count_leading(text.substr(sign), DECIMAL)) best = {sign + digits, 0, 0};

    auto try_prefix = [&](std::string_view prefix, std::string_view allowed, int bits) {
        if (text.size() <= prefix.size()) return;
        for (std::size_t i = 0; i < prefix.size(); ++i)
            if (std::tolower(static_cast<unsigned char>(text[i])) != prefix[i]) return;
        std::size_t digits = count_leading(text.substr(prefix.size()), allowed);
        if (digits && prefix.size() + digits > best.length)
            best = {prefix.size() + digits, prefix.size(), bits};
    };
    try_prefix("0x", "0123456789abcdefABCDEF", 4);
    try_prefix("h", "0123456789abcdefABCDEF", 4);
    try_prefix("o", "01234567", 3);
    try_prefix("b", "01", 1);
    return best;
}

std::size_t match_plain_name(std::string_view text) {
    // A digit can't begin a plain name: "12ab" gives the number 12 and then the name "ab".
    if (std::string_view(" \t\r\n&'=\\0123456789").find(text.front()) != std::string_view::npos) return 0;
    return std::min(text.find_first_of(" \t\r\n&'=\\,", 1), text.size());
}

// Prefixed numbers wrap while decimals stop at the limits: "0xFFFFFFFF" gives -1, but "3000000000"
// gives 2147483647.
std::int32_t read_number(std::string_view digits, int bits) {
    if (bits) {
        std::uint32_t value = 0; // digits beyond 32 bits fall out at the top
        for (char digit : digits) {
            // Setting 0x20 turns a capital letter into a small one, so 'F' and 'f' both give 15.
            std::uint32_t number = digit <= '9' ? digit - '0' : (digit | 0x20) - 'a' + 10;
            value = (value << bits) + number;
        }
        return static_cast<std::int32_t>(value);
    }
    std::int32_t value = 0;
    if (std::from_chars(digits.data(), digits.data() + digits.size(), value).ec ==
        std::errc::result_out_of_range)
        value = digits.front() == '-' ? std::numeric_limits<std::int32_t>::min()
                                      : std::numeric_limits<std::int32_t>::max();
    return value;
}

} // namespace

std::string_view MVR_LANG_SCANNER::take(std::size_t length) {
    m_text = m_rest.substr(0, length);
    m_rest.remove_prefix(length);
    return m_text;
}

MVR_LANG_TOKEN MVR_LANG_SCANNER::next() {
    for (;;) {
        m_rest.remove_prefix(count_leading(m_rest, BLANKS));
        if (m_rest.empty()) {
            // Clears the token's text, or an error at the end would show the previous token.
            take(0);
            return MVR_LANG_TOKEN::END;
        }
        if (m_rest.front() == '\'') return read_quoted_name();

        std::size_t name = match_plain_name(m_rest);
        NUMBER_MATCH number = match_number(m_rest);
        // A keyword must be at least as long as the plain name, so "highway" stays a name. By the
        // same rule for numbers, "b1" is the number 1 and "b1x" a name.
        for (const auto& [word, token] : KEYWORDS)
            if (m_rest.starts_with(word) && word.size() >= name) {
                take(word.size());
                return token;
            }
        if (number.length && number.length >= name) {
            m_number = read_number(take(number.length).substr(number.prefix), number.bits);
            return MVR_LANG_TOKEN::NUMBER;
        }
        if (name) {
            m_name = take(name);
            return MVR_LANG_TOKEN::NAME;
        }
        // This happens to a single '&', '=' or backslash. As the loop goes on, "a === high" reads
        // like "a == high".
        std::cout << take(1); // a stray character is shown and skipped
    }
}

MVR_LANG_TOKEN MVR_LANG_SCANNER::read_quoted_name() {
    m_name.clear();
    take(1);
    while (!m_rest.empty()) {
        char c = take(1).front();
        if (c == '\'') return MVR_LANG_TOKEN::NAME;
        // A backslash makes the next character literal, even a quote. Before a line break or at
        // the end it is printed instead, and the line break then joins the name.
        if (c != '\\')
            m_name += c;
        else if (!m_rest.empty() && m_rest.front() != '\n')
            m_name += take(1).front();
        else
            std::cout << c;
    }
    take(0);
    return MVR_LANG_TOKEN::NAME; // an open quote ends with the text
}
