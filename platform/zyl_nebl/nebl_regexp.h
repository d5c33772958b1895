#pragma once

#include <cstddef>
#include <optional>
#include <regex>
#include <string>
#include <vector>

// A regular expression. A malformed one matches nothing; so do expressions and texts of thousands of
// characters.
class NEBL_REGEXP {
public:
    NEBL_REGEXP() = default;
    explicit NEBL_REGEXP(const std::string& text, bool case_sensitive = true) {
        pattern(text, case_sensitive);
    }

    // False for a malformed pattern.
    bool pattern(const std::string& text, bool case_sensitive = true);

    // The length matched at `from`, the whole of [from, to) when that is possible; npos for no match, and for
    // more than 2048 characters.
    std::size_t match(const std::string& text, std::size_t from = 0,
                      std::size_t to = std::string::npos) const;

private:
    std::optional<std::regex> m_regex;
};

// Cuts texts at any of its separator characters.
class NEBL_TOKENIZER {
public:
    explicit NEBL_TOKENIZER(const char* separators)
        : m_separators(separators) {}

    // The parts that are not empty.
    std::vector<std::string> split(const std::string& text) const;

private:
    std::string m_separators;
};
