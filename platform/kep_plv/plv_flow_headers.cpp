/*
 * Splits a flow-control program into tokens and finds where its states begin. The header search
 * walks the tokens once, and the name reader moves the shared position past each name, so a name's
 * words aren't looked at again.
 */
#include "plv_flow_headers.h"

#include <zyl_mem.h>

std::vector<PLV_TOKEN> plv_tokenize_flow(std::string_view text) {
    return plv_tokenize(text, PLV_FLOW_SYMBOLS);
}

bool plv_is_flow_keyword(const PLV_TOKEN& token, std::string_view keyword) {
    return token.kind == PLV_TOKEN_KIND::WORD && stl_tolower(token.text) == keyword;
}

std::string plv_read_flow_name(const std::vector<PLV_TOKEN>& tokens, size_t& position) {
    // The line of the first word bounds the name as well: otherwise a missing semicolon would let
    // "goto A" swallow the words of the next line. Words are joined by one blank.
    auto is_part = [line = tokens[position].line](const PLV_TOKEN& token) {
        return (token.kind == PLV_TOKEN_KIND::WORD || token.kind == PLV_TOKEN_KIND::NUMBER) &&
               token.line == line;
    };
    std::string name;
    for (; is_part(tokens[position]); ++position)
        name += (name.empty() ? "" : " ") + tokens[position].text;
    return name;
}

std::vector<PLV_FLOW_HEADER> plv_find_flow_headers(const std::vector<PLV_TOKEN>& tokens) {
    std::vector<PLV_FLOW_HEADER> headers;
    for (size_t position = 0; tokens[position].kind != PLV_TOKEN_KIND::END;) {
        const PLV_TOKEN& word = tokens[position++];
        if (!plv_is_flow_keyword(word, "state")) continue;
        std::string name = plv_read_flow_name(tokens, position);
        const PLV_TOKEN& colon = tokens[position];
        if (name.empty() || !colon.is_symbol(":")) continue;
        headers.push_back({std::move(name), word.line, word.position, colon.position + 1});
        ++position;
    }
    return headers;
}
