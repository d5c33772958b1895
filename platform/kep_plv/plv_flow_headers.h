#pragma once

#include "plv_lexer.h"

#include <string>
#include <string_view>
#include <vector>

// Where a state of a flow-control program begins: the word "state", a name and a colon.
struct PLV_FLOW_HEADER {
    std::string name;
    int line = 1;
    size_t begin = 0;
    size_t end = 0;
};

// All headers of a program, in their order.
std::vector<PLV_FLOW_HEADER> plv_find_flow_headers(const std::vector<PLV_TOKEN>& tokens);

// Each is a token of its own, so programs can't use a name that has one of them.
inline constexpr std::string_view PLV_FLOW_SYMBOLS = "();:!&|<>=";
std::vector<PLV_TOKEN> plv_tokenize_flow(std::string_view text);
// Keywords ignore case. The keyword is given in small letters.
bool plv_is_flow_keyword(const PLV_TOKEN& token, std::string_view keyword);
// Names may hold blanks: takes the words up to the next symbol or line. Empty when there is none.
std::string plv_read_flow_name(const std::vector<PLV_TOKEN>& tokens, size_t& position);
