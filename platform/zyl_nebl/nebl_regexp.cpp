#include "nebl_regexp.h"
#include <algorithm>

// std::regex goes one level deeper for each character, and would exhaust the stack.
static constexpr std::size_t LONGEST_PATTERN = 4096;

bool NEBL_REGEXP::pattern(const std::string& text, bool case_sensitive) {
    const auto flags =
        std::regex::ECMAScript | (case_sensitive ? std::regex::flag_type{} : std::regex::icase);
    m_regex.reset();
    if (text.size() > LONGEST_PATTERN) return false;
    // In the polynomial mode a text of many stars takes no longer than others. It has no back-references.
    for (const auto mode : {std::regex_constants::__polynomial, std::regex::flag_type{}}) {
        try {
            m_regex.emplace(text, flags | mode);
            return true;
        } catch (const std::regex_error&) {
            // Malformed.
        }
    }
    return false;
}

std::size_t NEBL_REGEXP::match(const std::string& text, std::size_t from, std::size_t to) const {
    // The standard library's search takes stack for each character.
    constexpr std::size_t LONGEST_TEXT = 2048;
    to = std::min(to, text.size());
    if (!m_regex || from > to || to - from > LONGEST_TEXT) return std::string::npos;
    const auto first = text.begin() + static_cast<std::ptrdiff_t>(from);
    const auto last = text.begin() + static_cast<std::ptrdiff_t>(to);
    try {
        if (std::regex_match(first, last, *m_regex)) return to - from;
        std::smatch found;
        if (std::regex_search(first, last, found, *m_regex, std::regex_constants::match_continuous))
            return static_cast<std::size_t>(found.length());
    } catch (const std::regex_error&) {
        // Too complex for this text.
    }
    return std::string::npos;
}

std::vector<std::string> NEBL_TOKENIZER::split(const std::string& text) const {
    std::vector<std::string> parts;
    std::size_t start = text.find_first_not_of(m_separators);
    while (start != std::string::npos) {
        const std::size_t end = std::min(text.find_first_of(m_separators, start), text.size());
        parts.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(m_separators, end);
    }
    return parts;
}
