/*
 * Cuts text into tokens in one pass from left to right. plv_tokenize looks at the first character
 * that isn't space and hands over to one of three readers, which share its position by reference
 * and leave it just behind what they took. The readers fill in kind and text, and the loop then
 * stamps the line and the start over their defaults. Errors aren't thrown: a quoted name without
 * its end comes back as a BROKEN token, and the list still closes with END.
 */
#include "plv_lexer.h"

#include <algorithm>
#include <array>

namespace {

// The range from tab to carriage return takes in line feed, vertical tab and form feed, whatever
// the locale.
bool is_space(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}

bool is_digit(char c) {
    return c >= '0' && c <= '9';
}

bool is_pair(std::string_view text) {
    constexpr std::array<std::string_view, 6> PAIRS = {"&&", "||", "==", "!=", "<=", ">="};
    return std::find(PAIRS.begin(), PAIRS.end(), text) != PAIRS.end();
}

// Reads the quoted name that starts at `position` and leaves the position behind it.
PLV_TOKEN read_quoted(std::string_view text, size_t& position) {
    // For 'a\'b' the text becomes a'b. A BROKEN token keeps what was gathered up to the end.
    PLV_TOKEN token{PLV_TOKEN_KIND::QUOTED, "", 1};
    for (++position; position < text.size() && text[position] != '\''; ++position) {
        // A backslash that is the last character of the text stands for itself. Without the check
        // on the next character the position would pass the end, and the test for a missing quote
        // below compares for equality.
        if (text[position] == '\\' && position + 1 < text.size()) ++position;
        token.text += text[position];
    }
    if (position == text.size())
        token.kind = PLV_TOKEN_KIND::BROKEN;
    else
        ++position;
    return token;
}

// The caller has checked that the first character is neither space nor symbol, so a word has at
// least one character and the loop there moves on.
PLV_TOKEN read_word(std::string_view text, std::string_view symbols, size_t& position) {
    size_t start = position;
    while (position < text.size() && !is_space(text[position]) &&
           symbols.find(text[position]) == std::string_view::npos)
        ++position;
    std::string word(text.substr(start, position - start));
    // One other character makes it a word: 12 is a number, 12a is not. An empty word would count
    // as a number, but none gets here.
    bool number = std::all_of(word.begin(), word.end(), is_digit);
    return {number ? PLV_TOKEN_KIND::NUMBER : PLV_TOKEN_KIND::WORD, std::move(word), 1};
}

PLV_TOKEN read_symbol(std::string_view text, size_t& position) {
    // Only the first character has been looked up among the symbols; the second may be missing
    // from them. With & as a symbol, &&& gives && and then &. At the end of the text substr
    // returns one character, which matches no pair.
    size_t length = is_pair(text.substr(position, 2)) ? 2 : 1;
    PLV_TOKEN token{PLV_TOKEN_KIND::SYMBOL, std::string(text.substr(position, length)), 1};
    position += length;
    return token;
}

} // namespace

std::vector<PLV_TOKEN> plv_tokenize(std::string_view text, std::string_view symbols) {
    std::vector<PLV_TOKEN> tokens;
    int line = 1;
    size_t position = 0;
    while (position < text.size()) {
        char c = text[position];
        if (is_space(c)) {
            if (c == '\n') ++line;
            ++position;
            continue;
        }
        size_t start = position;
        if (symbols.find(c) == std::string_view::npos)
            tokens.push_back(read_word(text, symbols, position));
        else if (c == '\'')
            tokens.push_back(read_quoted(text, position));
        else
            tokens.push_back(read_symbol(text, position));
        tokens.back().line = line;
        tokens.back().position = start;
        // Only a quoted name can hold line breaks. They count after the token is stamped, so it
        // keeps the line it starts on and the next token gets the right one.
        line += static_cast<int>(std::count(text.begin() + start, text.begin() + position, '\n'));
    }
    tokens.push_back({PLV_TOKEN_KIND::END, "", line, position});
    return tokens;
}
