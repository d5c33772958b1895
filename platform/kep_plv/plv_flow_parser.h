#pragma once

#include "plv_flow_control_factory.h"
#include "plv_flow_control_resource_name_map.h"
#include "plv_flow_program.h"
#include "plv_lexer.h"

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Reads the text of a flow-control program and reports the first error to the factory.
//
//     state ST1:
//         if (condition1 && (c1 >= 5 || !f1)) begin increment c1; goto ST2; end
//         else if (condition2) trigger 100;
//         else set f1;
//     state ST2: trigger;
//
// Actions: goto, trigger and segment_trigger (with a post-fill count or without), start_store, stop_store,
// increment, decrement and clear a counter, set and reset a flag. Keywords ignore case, names don't. A
// program without any header is one state.
class PLV_FLOW_PARSER {
public:
    PLV_FLOW_PARSER(std::string_view text, PLV_FLOW_CONTROL_FACTORY& factory, bool segmented);

    bool parse();
    const std::vector<PLV_FLOW_STATE>& get_states() const { return m_states; }

private:
    using TERM = std::shared_ptr<const PLV_FLOW_TERM>;
    // Every list ends with a branch that has no condition.
    using BRANCHES = std::vector<PLV_FLOW_BRANCH>;

    // Blocks and parentheses; no program for a device comes near.
    static constexpr int MAXIMUM_NESTING = 200;

    void find_states();
    bool parse_state();
    bool parse_statements(BRANCHES& branches, bool in_block);
    bool parse_statement(BRANCHES& branches);
    bool parse_if(BRANCHES& branches);
    bool combine(BRANCHES& branches, const BRANCHES& choices);

    bool parse_action(BRANCHES& branches);
    bool parse_goto(PLV_FLOW_ACTION& action);
    bool parse_trigger(PLV_FLOW_ACTION& action, bool segment);
    bool parse_store(PLV_FLOW_ACTION& action, bool start);
    bool parse_resource_action(PLV_FLOW_ACTION& action, const PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map,
                               const char* kind);

    TERM parse_condition();
    TERM parse_conjunction();
    TERM parse_operand();
    TERM parse_resource();
    TERM parse_comparison(const std::string& name, int comparison, int line);

    bool is_name() const {
        return (peek().kind == PLV_TOKEN_KIND::WORD || peek().kind == PLV_TOKEN_KIND::NUMBER) &&
               !m_headers.contains(peek().position);
    }
    const PLV_TOKEN& peek() const { return m_tokens[m_position]; }
    bool is_keyword(std::string_view keyword) const;
    bool accept_keyword(std::string_view keyword);
    bool accept(std::string_view symbol);
    bool expect(std::string_view symbol);
    // Names may hold blanks: takes the words up to the next symbol or line.
    std::string read_name();
    bool fail(const std::string& text) { return fail(text, get_line_of_omission()); }
    bool fail(const std::string& text, int line);
    // Where something is missing: a state that ends too early is at fault, not the one behind it.
    int get_line_of_omission() const;
    bool fail_unexpected();

    PLV_FLOW_CONTROL_FACTORY& m_factory;
    bool m_is_segmented;
    std::vector<PLV_TOKEN> m_tokens;
    size_t m_position = 0;
    int m_nesting = 0;
    // Branches and actions copied so far: a few `if`s in a row multiply.
    size_t m_work = 0;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP m_state_names;
    std::set<size_t> m_headers; // their places in the text
    std::vector<PLV_FLOW_STATE> m_states;
};
