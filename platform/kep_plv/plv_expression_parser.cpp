/*
 * Turns the text of a condition into a tree of nodes by recursive descent. parse_expression() goes
 * through the binary operators from weak to strong, then come comparisons, prefix operators,
 * delays and primaries, and parentheses lead back to the start. All functions share one cursor
 * into the token list, which only moves forward, so a parser object serves for a single parse.
 * Failures come back as null, false or a negative index, while the first message is kept.
 */
#include "plv_expression_parser.h"

#include "plv_number.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>

namespace {

// Limits that no condition of a design reaches; they bound what a damaged file can ask for.
constexpr int MAXIMUM_NESTING = 200;
constexpr int MAXIMUM_DELAY = 10000;

// The flag separates operators on single bits from those on whole buses. Only the latter can also
// stand in front of an operand, as reductions.
struct BINARY_OPERATOR {
    std::string_view symbol;
    int operation;
    bool is_logical;
};

// From the weakest to the strongest.
constexpr std::array<BINARY_OPERATOR, 5> BINARY_OPERATORS = {{
    {"||", PLV_LTYPE_OR, true},
    {"&&", PLV_LTYPE_AND, true},
    {"|", PLV_LTYPE_OR, false},
    {"^", PLV_LTYPE_XOR, false},
    {"&", PLV_LTYPE_AND, false},
}};

// The index is returned as the operation, so the symbols must keep the order of PLV_CTYPE_*: "<="
// is at 3, which is PLV_CTYPE_LESS_THAN_OR_EQUAL_TO.
int find_comparison(const std::string& symbol) {
    constexpr std::array<std::string_view, 6> SYMBOLS = {">", ">=", "<", "<=", "==", "!="};
    for (size_t i = 0; i < SYMBOLS.size(); ++i)
        if (symbol == SYMBOLS[i]) return static_cast<int>(i);
    return -1;
}

// "b" and up to 64 binary digits.
bool is_binary(const PLV_TOKEN& token) {
    // With more than 64 digits, parse_value() would push the leading ones out of its 64-bit value
    // unnoticed.
    return token.kind == PLV_TOKEN_KIND::WORD && token.text.size() > 1 && token.text.size() <= 65 &&
           token.text[0] == 'b' && token.text.find_first_not_of("01", 1) == std::string::npos;
}

} // namespace

// The name map is kept as a pointer and must outlive the parsing. It may be null, but then each
// input name is an error.
PLV_EXPRESSION_PARSER::PLV_EXPRESSION_PARSER(std::string_view text,
                                             const PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* names)
    : m_names(names)
    , m_tokens(plv_tokenize(text, "'(){},:@#!~&|^<>=-")) {}

std::unique_ptr<PLV_ADVANCED_TRIGGER_OUTPUT> PLV_EXPRESSION_PARSER::parse() {
    NODE condition = parse_expression();
    if (!condition) return nullptr;
    // parse_expression() stops at the first token it can't use, so leftovers such as a second
    // operand without an operator show up only here.
    if (peek().kind != PLV_TOKEN_KIND::END) {
        fail("unexpected \"" + peek().text + "\"");
        return nullptr;
    }
    auto root = std::make_unique<PLV_ADVANCED_TRIGGER_OUTPUT>();
    // The condition as a whole must be one bit; a bus has to be compared or reduced first.
    if (!append_bit(*root, std::move(condition))) return nullptr;
    return root;
}

// The level is an index into BINARY_OPERATORS. In a || b && c, level 0 collects a and the result
// of level 1, which has already joined b and c. Operands joined by the same operator are gathered
// into one list, so a && b && c makes one node with three inputs.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_expression(size_t level) {
    if (level == BINARY_OPERATORS.size()) return parse_relation();
    const BINARY_OPERATOR& op = BINARY_OPERATORS[level];
    std::vector<NODE> operands;
    do {
        NODE operand = parse_expression(level + 1);
        if (!operand) return nullptr;
        operands.push_back(std::move(operand));
    } while (accept(op.symbol));
    if (operands.size() == 1) return std::move(operands.front());
    return op.is_logical ? make_logical(op.operation, std::move(operands))
                         : make_bitwise(op.operation, std::move(operands));
}

// Comparisons bind more tightly than the binary operators: a & b == c means a & (b == c). They
// don't chain, so in a < b < c the second sign is left over and becomes an error.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_relation() {
    NODE left = parse_unary();
    // The kind is checked because a quoted name could consist of the same characters as an
    // operator.
    if (!left || peek().kind != PLV_TOKEN_KIND::SYMBOL) return left;
    int operation = find_comparison(peek().text);
    if (operation < 0) return left;
    ++m_position;
    NODE right = parse_unary();
    if (!right) return nullptr;
    return make_comparison(operation, std::move(left), std::move(right), false, false);
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_unary() {
    // Counts the active calls of parse_unary() and takes the count back on each return path.
    // Nested parentheses, calls and prefix operators all come through here, so this one counter
    // bounds the recursion: !!!a takes four levels.
    struct NESTING {
        int& count;
        explicit NESTING(int& nesting)
            : count(++nesting) {}
        ~NESTING() { --count; }
    } nesting(m_nesting);
    if (nesting.count > MAXIMUM_NESTING) return fail_node("too many nested parentheses");

    if (accept("!")) {
        std::vector<NODE> operands(1);
        operands[0] = parse_unary();
        return operands[0] ? make_logical(PLV_LTYPE_NOT, std::move(operands)) : nullptr;
    }
    if (accept("~")) {
        std::vector<NODE> operands(1);
        operands[0] = parse_unary();
        return operands[0] ? make_bitwise(PLV_LTYPE_NOT, std::move(operands)) : nullptr;
    }
    // In the place of an operand these symbols are reductions: in a & &b the first joins and the
    // second reduces b.
    for (const BINARY_OPERATOR& op : BINARY_OPERATORS) {
        if (op.is_logical || !accept(op.symbol)) continue;
        NODE operand = parse_unary();
        return operand ? make_reduction(op.operation, std::move(operand)) : nullptr;
    }
    return parse_postfix();
}

// Delays bind more tightly than prefix operators: !a@2 delays a, and (!a)@2 delays the result.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_postfix() {
    NODE node = parse_primary();
    if (!node || !parse_delays(*node)) return nullptr;
    return node;
}

// Either part may be missing, but "@" must come before "#". Parentheses make no node of their own,
// so a repeated delay meets the same node and is added: (a@2)@3 gives 5.
bool PLV_EXPRESSION_PARSER::parse_delays(PLV_ADVANCED_TRIGGER_BASE& node) {
    int data_delay = 0;
    int stages = 0;
    if (accept("@") && !parse_integer(MAXIMUM_DELAY, data_delay)) return false;
    if (accept("#") && !parse_integer(MAXIMUM_DELAY, stages)) return false;
    data_delay += node.get_data_delay();
    stages += node.get_pipeline_length();
    // The limit holds for the sum: 6000 and 5000 are each accepted when read but fail together.
    if (data_delay + stages > MAXIMUM_DELAY) return fail("the delay is too long");
    node.set_data_delay(data_delay);
    node.set_pipeline_length(stages);
    return true;
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_primary() {
    const PLV_TOKEN& token = peek();
    switch (token.kind) {
    case PLV_TOKEN_KIND::QUOTED:
        return parse_name();
    case PLV_TOKEN_KIND::WORD:
        return parse_word();
    case PLV_TOKEN_KIND::NUMBER:
        return parse_value(false);
    case PLV_TOKEN_KIND::SYMBOL:
        if (token.text == "(") return parse_parentheses();
        if (token.text == "-") return parse_value(false);
        // Unlike the list of a detector, this one can't be empty.
        if (accept("{")) {
            auto bus = std::make_unique<PLV_ADVANCED_TRIGGER_CONCATENATE>();
            std::vector<NODE> elements;
            if (!parse_list(elements)) return nullptr;
            // The text starts with the most significant element.
            for (auto element = elements.rbegin(); element != elements.rend(); ++element)
                if (!append_element(*bus, std::move(*element))) return nullptr;
            return bus;
        }
        [[fallthrough]];
    default:
        return fail_node("unexpected \"" + token.text + "\"");
    }
}

// A quoted name is an input, or the label of the parentheses that follow.
PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_name() {
    std::string name = m_tokens[m_position++].text;
    if (accept(":")) {
        NODE node = parse_parentheses();
        // An input already carries its own name, which a label must not replace.
        if (node && node->get_node_type() != PLV_NODE_INPUT_WIRE) node->set_name(name);
        return node;
    }
    int port = find_port(name);
    if (port < 0) return nullptr;
    return std::make_unique<PLV_ADVANCED_TRIGGER_INPUT_WIRE>(name, port);
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_parentheses() {
    if (!expect("(")) return nullptr;
    NODE node = parse_expression();
    return node && expect(")") ? std::move(node) : nullptr;
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::parse_value(bool variable) {
    bool negative = accept("-");
    const PLV_TOKEN& token = peek();
    unsigned long long value = 0;
    if (token.kind == PLV_TOKEN_KIND::NUMBER) {
        constexpr auto MOST_NEGATIVE = 1ULL << 63;
        // The magnitude may reach 2^63 behind a minus sign and 2^64 - 1 without one.
        auto number =
            plv_read_number(token.text, negative ? MOST_NEGATIVE : std::numeric_limits<uint64_t>::max());
        if (!number) return fail_node("the number " + token.text + " is too large");
        // Unsigned subtraction wraps, so 5 becomes 2^64 - 5, which reads as -5 after the cast
        // below.
        value = negative ? 0 - *number : *number;
    } else if (!negative && is_binary(token)) {
        for (char digit : std::string_view(token.text).substr(1))
            value = value * 2 + (digit == '1');
    } else {
        return fail_node("expected a value instead of \"" + token.text + "\"");
    }
    ++m_position;

    std::unique_ptr<PLV_ADVANCED_TRIGGER_INPUT_VALUE> node;
    auto signed_value = static_cast<long long>(value);
    if (variable)
        node = std::make_unique<PLV_ADVANCED_TRIGGER_INPUT_VARIABLE>(signed_value);
    else
        node = std::make_unique<PLV_ADVANCED_TRIGGER_INPUT_CONSTANT>(signed_value);
    // A value from 2^63 on turns negative in the cast: 2^64 - 1 is stored as -1. This mark tells
    // it from a -1 that was written as such.
    if (!negative) node->set_unsigned();
    return node;
}

// Accepts no sign. The maximum must not be negative, as it is converted to unsigned; the value is
// only written on success.
bool PLV_EXPRESSION_PARSER::parse_integer(int maximum, int& value) {
    const PLV_TOKEN& token = peek();
    if (token.kind != PLV_TOKEN_KIND::NUMBER)
        return fail("expected a number instead of \"" + token.text + "\"");
    auto number = plv_read_number(token.text, static_cast<unsigned long long>(maximum));
    if (!number) return fail("the number " + token.text + " is too large");
    value = static_cast<int>(*number);
    ++m_position;
    return true;
}

// Also takes the constant results, as digits or as words in capitals. A negative result means that
// the error is already recorded.
int PLV_EXPRESSION_PARSER::parse_comparison() {
    if (accept("1") || accept("TRUE")) return PLV_CTYPE_TRUE;
    if (accept("0") || accept("FALSE")) return PLV_CTYPE_FALSE;
    int operation = peek().kind == PLV_TOKEN_KIND::SYMBOL ? find_comparison(peek().text) : -1;
    if (operation < 0)
        fail("expected a comparison instead of \"" + peek().text + "\"");
    else
        ++m_position;
    return operation;
}

// Returns the place of the matching word in the list, so reordering the words at a call changes
// their meaning.
int PLV_EXPRESSION_PARSER::parse_choice(std::initializer_list<std::string_view> words) {
    int index = 0;
    for (std::string_view word : words) {
        if (accept(word)) return index;
        ++index;
    }
    fail("unexpected \"" + peek().text + "\"");
    return -1;
}

// The caller has taken the opening brace; the closing one is taken here.
bool PLV_EXPRESSION_PARSER::parse_list(std::vector<NODE>& elements) {
    do {
        NODE element = parse_expression();
        if (!element) return false;
        elements.push_back(std::move(element));
    } while (accept(","));
    return expect("}");
}

// Beyond the end this keeps returning the last token, so callers can look ahead without checking.
// The list must hold at least one token.
const PLV_TOKEN& PLV_EXPRESSION_PARSER::peek(size_t ahead) const {
    return m_tokens[std::min(m_position + ahead, m_tokens.size() - 1)];
}

// Quoted text never counts as syntax, so an input may be named like an operation or a symbol.
bool PLV_EXPRESSION_PARSER::accept(std::string_view text) {
    const PLV_TOKEN& token = peek();
    bool is_quoted = token.kind == PLV_TOKEN_KIND::QUOTED || token.kind == PLV_TOKEN_KIND::BROKEN;
    if (is_quoted || token.kind == PLV_TOKEN_KIND::END || token.text != text) return false;
    ++m_position;
    return true;
}

bool PLV_EXPRESSION_PARSER::expect(std::string_view text) {
    return accept(text) || fail("expected \"" + std::string(text) + "\" instead of \"" + peek().text + "\"");
}

// Each successful lookup is recorded, so an input used twice appears twice in m_used_ports.
int PLV_EXPRESSION_PARSER::find_port(const std::string& name) {
    int port = m_names ? m_names->find_index(name) : -1;
    if (port < 0)
        fail("there is no input named \"" + name + "\"");
    else
        m_used_ports.push_back(port);
    return port;
}

// The first message wins, since it comes from the place of the error; callers further up may fail
// again as a result. Returns false so that it can end a chain of conditions.
bool PLV_EXPRESSION_PARSER::fail(const std::string& text) {
    if (m_error.empty()) m_error = text;
    return false;
}

PLV_EXPRESSION_PARSER::NODE PLV_EXPRESSION_PARSER::fail_node(const std::string& text) {
    fail(text);
    return nullptr;
}
