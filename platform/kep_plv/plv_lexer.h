#pragma once

#include <string>
#include <string_view>
#include <vector>

enum class PLV_TOKEN_KIND {
    END,
    // A name between single quotes, without them.
    QUOTED,
    WORD,
    // Decimal digits only.
    NUMBER,
    SYMBOL,
    // A quoted name that doesn't end.
    BROKEN,
};

struct PLV_TOKEN {
    PLV_TOKEN_KIND kind = PLV_TOKEN_KIND::END;
    std::string text;
    int line = 1;
    // Of the first character in the text.
    size_t position = 0;

    bool is_symbol(std::string_view symbol) const { return kind == PLV_TOKEN_KIND::SYMBOL && text == symbol; }
    bool is_word(std::string_view word) const { return kind == PLV_TOKEN_KIND::WORD && text == word; }
};

// Cuts a text into tokens; the last one is an END. Each character of `symbols` is a token of its own, save
// the pairs && || == != <= >=; what else stands together is a word. A "'" among the symbols starts a quoted
// name, in which a backslash takes the next character as it is.
std::vector<PLV_TOKEN> plv_tokenize(std::string_view text, std::string_view symbols);
