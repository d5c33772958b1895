#pragma once

#include "plv_advanced_trigger_name_index_map.h"
#include "plv_advanced_trigger_nodes.h"
#include "plv_lexer.h"

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Reads the text of an advanced trigger condition. From the weakest operator to the strongest:
//
//     a || b    a && b    a | b    a ^ b    a & b    a < b (or <= == != >= >)
//     !a  ~a    &a  |a  ^a (over the bits of a)
//     a@2 (two samples late)    a#3 (three pipeline stages)
//
//     'name'                                  an input; a backslash takes the next character as it is
//     'label':(a)                             names an operation
//     (a)    {a,b}                            a bus, the most significant part first
//     5  -5  b101  constant(5)  variable(5)   numbers, as wide as what they meet
//     and(a,...)  or(a,...)  xor(a,...)
//     shift(logical|rotate|arithmetic, left|right, distance, a)
//     compare(a, <, b, cc|vc, uc|sc)          fixed or variable, unsigned or signed; also TRUE and FALSE
//     mbpm('R1X', {a,b,c})                    a detector: each input meets its character
//     imbpm('R1', {'a','b'})  imbpm()         the same for nodes that may be routed later
//     ec(width, value, c|e|s, hold 1|0, a)    a counter: clocks in a row, clocks, rising edges
//
// Conditions are one bit wide. Numbers of a variable kind, the operation of a `vc` comparison, patterns,
// distances and counter values can change on the running device.
class PLV_EXPRESSION_PARSER {
public:
    // `names` may be null, then every name is unknown.
    PLV_EXPRESSION_PARSER(std::string_view text, const PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* names);

    // The compiled condition, null after an error.
    std::unique_ptr<PLV_ADVANCED_TRIGGER_OUTPUT> parse();

    const std::string& get_error() const { return m_error; }
    // Ports that the text names.
    const std::vector<int>& get_used_ports() const { return m_used_ports; }

private:
    // A null node says that an error was reported.
    using NODE = std::unique_ptr<PLV_ADVANCED_TRIGGER_BASE>;

    NODE parse_expression(size_t level = 0);
    NODE parse_relation();
    NODE parse_unary();
    NODE parse_postfix();
    bool parse_delays(PLV_ADVANCED_TRIGGER_BASE& node);
    NODE parse_primary();
    NODE parse_name();
    NODE parse_parentheses();
    NODE parse_word();
    NODE parse_value(bool variable);

    NODE parse_logical_call(int operation);
    NODE parse_shift_call();
    NODE parse_compare_call();
    NODE parse_mbpm_call();
    NODE parse_imbpm_call();
    NODE parse_event_counter_call();

    // Reads expressions up to the closing brace.
    bool parse_list(std::vector<NODE>& elements);
    bool parse_pattern(std::string& pattern);
    bool parse_ports(std::vector<int>& ports);
    // Takes one of the words and gives its number, or -1.
    int parse_choice(std::initializer_list<std::string_view> words);
    bool parse_integer(int maximum, int& value);
    int parse_comparison();

    NODE make_logical(int operation, std::vector<NODE> operands);
    NODE make_bitwise(int operation, std::vector<NODE> operands);
    NODE make_reduction(int operation, NODE operand);
    NODE make_comparison(int operation, NODE left, NODE right, bool variable, bool is_signed);
    NODE check_depth(NODE node);

    // Numbers have the width 0 until they meet something that has one.
    bool match(PLV_ADVANCED_TRIGGER_BASE& left, PLV_ADVANCED_TRIGGER_BASE& right);
    bool fit(PLV_ADVANCED_TRIGGER_BASE& node, int width);
    static int get_minimum_width(const PLV_ADVANCED_TRIGGER_BASE& node);
    bool append_bit(PLV_ADVANCED_TRIGGER_BASE& node, NODE input);
    bool append_element(PLV_ADVANCED_TRIGGER_BASE& node, NODE input);

    const PLV_TOKEN& peek(size_t ahead = 0) const;
    // Takes the next token when it is this symbol, word or number.
    bool accept(std::string_view text);
    bool expect(std::string_view text);
    int find_port(const std::string& name);
    // Keeps the first text.
    bool fail(const std::string& text);
    NODE fail_node(const std::string& text);

    const PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* m_names;
    std::vector<PLV_TOKEN> m_tokens;
    size_t m_position = 0;
    int m_nesting = 0;
    long long m_routed_nodes = 0;
    std::string m_error;
    std::vector<int> m_used_ports;
};
