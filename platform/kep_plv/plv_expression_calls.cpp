/*
 * Builds the tree nodes for the call forms and for the operators that the other half of the parser
 * recognises, and settles widths on the way. An output width of 0 marks an operand whose width is
 * still open, as with a plain number; match() and fit() push a width down into it once a neighbour
 * or the operation decides it. Inputs are checked before they are moved into their new parent. A
 * failure leaves a message and travels up as a null node, false or a negative index, and the nodes
 * built so far are freed by their owners.
 */
#include "plv_expression_parser.h"

#include "plv_condition_code.h"
#include "plv_number.h"

#include <algorithm>
#include <limits>

// The operations that are written like calls, and what all operations ask of their inputs' widths.

namespace {

// Bounds the tree, not the parentheses: a chain such as a & b & c gets one level deeper with each
// further operand although nothing is nested in the text. Functions like fit() recurse once for
// each level.
constexpr int MAXIMUM_DEPTH = 1000;
constexpr int MAXIMUM_COUNTER_WIDTH = 64;
constexpr long long MAXIMUM_ROUTED_NODES = 1
                                           << 24; // of all detectors together: each has a code for every node

} // namespace

// A word is a call only if an opening parenthesis comes right after it; otherwise it must be a
// value such as b101.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_word() {
    if (!peek(1).is_symbol("(")) return parse_value(false);
    const std::string word = peek().text;
    m_position += 2;
    NODE node;
    if (word == "and")
        node = parse_logical_call(PLV_LTYPE_AND);
    else if (word == "or")
        node = parse_logical_call(PLV_LTYPE_OR);
    else if (word == "xor")
        node = parse_logical_call(PLV_LTYPE_XOR);
    else if (word == "shift")
        node = parse_shift_call();
    else if (word == "compare")
        node = parse_compare_call();
    else if (word == "mbpm")
        node = parse_mbpm_call();
    else if (word == "imbpm")
        node = parse_imbpm_call();
    else if (word == "ec")
        node = parse_event_counter_call();
    else if (word == "variable")
        node = parse_value(true);
    else if (word == "constant")
        node = parse_value(false);
    else
        return fail_node("there is no operation \"" + word + "\"");
    // The closing parenthesis is taken here for all calls, so the functions above must stop in
    // front of it.
    return node && expect(")") ? std::move(node) : nullptr;
}

// Takes one operand or more. A single one still gets a logical node, unlike in parse_expression(),
// which hands a lone operand through.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_logical_call(int operation) {
    std::vector<NODE> operands;
    do {
        NODE operand = parse_expression();
        if (!operand) return nullptr;
        operands.push_back(std::move(operand));
    } while (accept(","));
    return make_logical(operation, std::move(operands));
}

// The index from parse_choice() goes into the node as the operation, so the words must stand in
// the order of PLV_STYPE_*. For example, shift(logical,right,3,...) gives operation 2, direction
// true and distance 3.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_shift_call() {
    int operation = parse_choice({"rotate", "arithmetic", "logical"});
    if (operation < 0 || !expect(",")) return nullptr;
    int direction = parse_choice({"left", "right"});
    int distance = 0;
    if (direction < 0 || !expect(",") || !parse_integer(std::numeric_limits<int>::max(), distance) ||
        !expect(","))
        return nullptr;
    NODE operand = parse_expression();
    if (!operand) return nullptr;
    auto shift = std::make_unique<PLV_ADVANCED_TRIGGER_SHIFT>(operation, direction == 1, distance);
    shift->append_input(std::move(operand));
    return check_depth(std::move(shift));
}

// The comparison stands between the operands here, as an argument of its own. The last two words
// choose the node class ("vc" for the variable one) and signedness ("sc" for signed), which the
// infix form leaves at constant and unsigned.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_compare_call() {
    NODE left = parse_expression();
    if (!left || !expect(",")) return nullptr;
    int operation = parse_comparison();
    if (operation < 0 || !expect(",")) return nullptr;
    NODE right = parse_expression();
    if (!right || !expect(",")) return nullptr;
    int variable = parse_choice({"cc", "vc"});
    if (variable < 0 || !expect(",")) return nullptr;
    int is_signed = parse_choice({"uc", "sc"});
    if (is_signed < 0) return nullptr;
    return make_comparison(operation, std::move(left), std::move(right), variable == 1, is_signed == 1);
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_mbpm_call() {
    std::string pattern;
    if (!parse_pattern(pattern) || !expect(",")) return nullptr;
    std::vector<NODE> elements;
    // A brace right after the pattern opens the list of elements and not a concatenation. Its
    // elements are appended in the order written, whereas parse_primary() reverses those of a
    // concatenation.
    if (accept("{")) {
        // Empty braces must be caught first, because parse_list() demands at least one element.
        if (!accept("}") && !parse_list(elements)) return nullptr;
    } else {
        elements.push_back(parse_expression());
        if (!elements.back()) return nullptr;
    }
    auto detector = std::make_unique<PLV_ADVANCED_TRIGGER_MBPM>(pattern);
    for (NODE& element : elements)
        if (!append_element(*detector, std::move(element))) return nullptr;
    // Counts bits, not elements: a pattern of four characters fits one bus of four bits as well as
    // four single bits. This can only be checked once all elements are attached.
    if (detector->get_input_width() != static_cast<int>(pattern.size()))
        return fail_node("the pattern \"" + pattern + "\" doesn't have one character for each input");
    return check_depth(std::move(detector));
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_imbpm_call() {
    std::string pattern;
    std::vector<int> ports;
    // Empty parentheses are allowed and leave both pattern and ports empty, which also passes the
    // size check below.
    if (!peek().is_symbol(")") && !(parse_pattern(pattern) && expect(",") && parse_ports(ports)))
        return nullptr;
    if (ports.size() != pattern.size())
        return fail_node("the pattern \"" + pattern + "\" doesn't have one character for each node");
    int node_count = m_names ? m_names->get_num_trigger_nodes() : 0;
    int incremental_count = m_names ? m_names->get_num_incremental_trigger_nodes() : 0;
    // A known name is not enough, as its index must also be below the number of trigger nodes:
    // with 8 of them, 0 to 7 pass.
    if (std::any_of(ports.begin(), ports.end(), [&](int port) { return port >= node_count; }))
        return fail_node("a node lies behind the last trigger node");
    // The sum grows over the whole text, whatever the length of each pattern. With 1000000 trigger
    // nodes, 16 detectors stay below the limit of 16777216 and the 17th exceeds it.
    m_routed_nodes += node_count;
    if (m_routed_nodes > MAXIMUM_ROUTED_NODES) return fail_node("there are too many detectors");
    // The ports go in as indexes and not as input nodes, so there is nothing to attach here.
    return std::make_unique<PLV_ADVANCED_TRIGGER_IMBPM>(pattern, std::move(ports), node_count,
                                                        incremental_count);
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_event_counter_call() {
    int width = 0;
    int value = 0;
    if (!parse_integer(MAXIMUM_COUNTER_WIDTH, width) || !expect(",") ||
        !parse_integer(std::numeric_limits<int>::max(), value) || !expect(","))
        return nullptr;
    if (width < plv_get_width(value)) return fail_node("the value is too large for its counter");
    // The order of the letters matches PLV_ETYPE_CONTINUOUS, PLV_ETYPE_EVENT and PLV_ETYPE_STATE.
    int mode = parse_choice({"c", "e", "s"});
    if (mode < 0 || !expect(",")) return nullptr;
    int hold = parse_choice({"0", "1"});
    if (hold < 0 || !expect(",")) return nullptr;
    NODE event = parse_expression();
    if (!event) return nullptr;
    auto counter = std::make_unique<PLV_ADVANCED_TRIGGER_EVENT_COUNTER>(width, value, mode, hold == 1);
    if (!append_bit(*counter, std::move(event))) return nullptr;
    return check_depth(std::move(counter));
}

bool PLV_EXPRESSION_PARSER::parse_pattern(std::string& pattern) {
    const PLV_TOKEN& token = peek();
    if (token.kind != PLV_TOKEN_KIND::QUOTED)
        return fail("expected a pattern instead of \"" + token.text + "\"");
    // An empty pattern passes this test; the callers compare its length with their inputs.
    if (!std::all_of(token.text.begin(), token.text.end(), plv_is_condition_character))
        return fail("the pattern \"" + token.text + "\" has an invalid character");
    pattern = token.text;
    ++m_position;
    return true;
}

bool PLV_EXPRESSION_PARSER::parse_ports(std::vector<int>& ports) {
    if (!expect("{")) return false;
    if (accept("}")) return true;
    do {
        if (peek().kind != PLV_TOKEN_KIND::QUOTED)
            return fail("expected a name instead of \"" + peek().text + "\"");
        // On an unknown name a negative index is left at the end of the list, so callers must drop
        // the list when this returns false.
        ports.push_back(find_port(peek().text));
        if (ports.back() < 0) return false;
        ++m_position;
    } while (accept(","));
    return expect("}");
}

// Each operand must be a single bit or a number that fits into one.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::make_logical(int operation, std::vector<NODE> operands) {
    auto node = std::make_unique<PLV_ADVANCED_TRIGGER_LOGICAL>(operation);
    for (NODE& operand : operands)
        if (!append_bit(*node, std::move(operand))) return nullptr;
    return check_depth(std::move(node));
}

// A chain becomes nodes of two inputs, as the editor draws them.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::make_bitwise(int operation, std::vector<NODE> operands) {
    NODE result;
    for (NODE& operand : operands) {
        // The first operand of a chain is only put aside, so a, b, c become node(node(a, b), c).
        // With a lone operand, as for NOT, this is skipped and the node gets one input.
        if (operands.size() > 1 && !result) {
            result = std::move(operand);
            continue;
        }
        auto node = std::make_unique<PLV_ADVANCED_TRIGGER_BITWISE>(operation);
        if (result) {
            // Widths are matched from left to right. If the numbers so far are still open and a
            // later operand is 8 bits wide, fit() carries the 8 down to all of them.
            if (!match(*result, *operand)) return nullptr;
            node->append_input(std::move(result));
        }
        node->append_input(std::move(operand));
        result = check_depth(std::move(node));
        // Without this, the next round would take the empty result for the start of a chain and
        // silently lose the operands before it.
        if (!result) return nullptr;
    }
    return result;
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::make_reduction(int operation, NODE operand) {
    // Nothing outside a reduction can tell the width of its operand, yet the result depends on it:
    // AND over 3 is true in two bits (11) and false in three (011). An open operand therefore gets
    // its minimum width.
    if (operand->get_output_width() == 0 && !fit(*operand, get_minimum_width(*operand))) return nullptr;
    auto node = std::make_unique<PLV_ADVANCED_TRIGGER_UNARY>(operation);
    node->append_input(std::move(operand));
    return check_depth(std::move(node));
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::make_comparison(int operation, NODE left, NODE right,
                                                                   bool variable, bool is_signed) {
    if (!match(*left, *right)) return nullptr;
    // After match() this can only mean that both sides are open. They share the larger minimum: if
    // one needs 3 bits and the other 4, both get 4.
    if (left->get_output_width() == 0) {
        int width = std::max(get_minimum_width(*left), get_minimum_width(*right));
        if (!fit(*left, width) || !fit(*right, width)) return nullptr;
    }
    NODE node;
    if (variable)
        node = std::make_unique<PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE>(operation, is_signed);
    else
        node = std::make_unique<PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT>(operation, is_signed);
    node->append_input(std::move(left));
    node->append_input(std::move(right));
    return check_depth(std::move(node));
}

// Gives an open side the width of the other. Two open sides count as equal and stay open, so the
// caller has to settle them if it needs a width.
bool PLV_EXPRESSION_PARSER::match(PLV_ADVANCED_TRIGGER_BASE& left, PLV_ADVANCED_TRIGGER_BASE& right) {
    int left_width = left.get_output_width();
    int right_width = right.get_output_width();
    if (left_width == 0 && right_width != 0) return fit(left, right_width);
    if (right_width == 0 && left_width != 0) return fit(right, left_width);
    return left_width == right_width || fail("the widths " + std::to_string(left_width) + " and " +
                                             std::to_string(right_width) + " don't match");
}

// Sets an open width but never changes one that is fixed: nothing is extended or cut off. If a
// later input fails, earlier ones keep their new width, which is harmless only because the whole
// parse fails then.
bool PLV_EXPRESSION_PARSER::fit(PLV_ADVANCED_TRIGGER_BASE& node, int width) {
    if (node.get_output_width() == width) return true;
    if (node.get_output_width() != 0)
        return fail("a value of " + std::to_string(node.get_output_width()) + " bits stands where " +
                    std::to_string(width) + " are needed");
    if (auto value = dynamic_cast<PLV_ADVANCED_TRIGGER_INPUT_VALUE*>(&node)) {
        if (value->get_minimum_width() > width)
            return fail("the value " + std::to_string(value->get_value()) + " is wider than " +
                        std::to_string(width) + " bits");
        value->set_width(width);
        return true;
    }
    for (int i = 0; i < node.get_input_count(); ++i)
        if (!fit(*node.get_input_connection_at(i), width)) return false;
    return true;
}

// Meant for open operands: returns what the widest number below the node needs. Inputs that are
// not numbers count as 1 bit.
int PLV_EXPRESSION_PARSER::get_minimum_width(const PLV_ADVANCED_TRIGGER_BASE& node) {
    if (auto value = dynamic_cast<const PLV_ADVANCED_TRIGGER_INPUT_VALUE*>(&node))
        return value->get_minimum_width();
    int width = 1;
    for (int i = 0; i < node.get_input_count(); ++i)
        width = std::max(width, get_minimum_width(*node.get_input_connection_at(i)));
    return width;
}

bool PLV_EXPRESSION_PARSER::append_bit(PLV_ADVANCED_TRIGGER_BASE& node, NODE input) {
    if (!fit(*input, 1)) return false;
    node.append_input(std::move(input));
    return true;
}

// Inside a bus nothing tells the width of a number, so that only a bit can stand there.
bool PLV_EXPRESSION_PARSER::append_element(PLV_ADVANCED_TRIGGER_BASE& node, NODE input) {
    // An element whose width is known keeps it, however wide it is.
    if (input->get_output_width() == 0 && !fit(*input, 1)) return false;
    node.append_input(std::move(input));
    return true;
}

// Call this once the inputs are attached, as they make up the depth. The node must not be null,
// and one that is too deep is destroyed.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::check_depth(NODE node) {
    if (node->get_depth() > MAXIMUM_DEPTH) return fail_node("the condition is nested too deeply");
    return node;
}
