/*
 * Parses conditions by recursive descent: `||` binds weakest, then `&&`, then `!`, parentheses and
 * names. Each level calls the next stronger one, and parentheses lead back to the weakest. A null
 * term means that an error was reported, and the levels above pass it up at once. Names are
 * checked against the factory's maps here, so that a finished term refers only to resources that
 * exist.
 */
#include "plv_flow_parser.h"

#include "plv_number.h"

#include <array>
#include <limits>

// The conditions of `if` statements.

namespace {

// In the order of PLV_ADVANCED_TRIGGER_COMPARE_OPERATION.
constexpr std::array<std::string_view, 6> COMPARISONS = {">", ">=", "<", "<=", "==", "!="};

// A lone operand is handed back as it is, so `(a)` leaves no term of its own; NOT is kept because
// it changes the meaning. `a && b || c` gives ANY of ALL(a, b) and c.
std::shared_ptr<const PLV_FLOW_TERM> make_term(PLV_FLOW_TERM::KIND kind,
                                               std::vector<std::shared_ptr<const PLV_FLOW_TERM>> operands) {
    if (operands.size() == 1 && kind != PLV_FLOW_TERM::NOT) return operands.front();
    return std::make_shared<PLV_FLOW_TERM>(PLV_FLOW_TERM{kind, std::move(operands), "", 0, 0});
}

// For those who named a signal.
std::string tell_conditions(const PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* conditions) {
    std::string text = ". Programs ask for conditions, not for signals";
    for (int i = 0; conditions && i < conditions->get_name_count(); ++i)
        text += (i ? ", " : ": ") + std::string(conditions->get_name_at(i));
    return text;
}

} // namespace

PLV_FLOW_PARSER::TERM PLV_FLOW_PARSER::parse_condition() {
    std::vector<TERM> operands;
    do {
        operands.push_back(parse_conjunction());
        if (!operands.back()) return nullptr;
    } while (accept("||"));
    return make_term(PLV_FLOW_TERM::ANY, std::move(operands));
}

PLV_FLOW_PARSER::TERM PLV_FLOW_PARSER::parse_conjunction() {
    std::vector<TERM> operands;
    do {
        operands.push_back(parse_operand());
        if (!operands.back()) return nullptr;
    } while (accept("&&"));
    return make_term(PLV_FLOW_TERM::ALL, std::move(operands));
}

PLV_FLOW_PARSER::TERM PLV_FLOW_PARSER::parse_operand() {
    if (is_name()) return parse_resource();
    // Counts `!` as well as parentheses, since both recurse. The limit bounds the stack used here
    // and in the builder, which walks the terms recursively too.
    if (++m_nesting > MAXIMUM_NESTING) {
        fail("Too many nested parentheses");
        return nullptr;
    }
    TERM term;
    if (accept("!")) {
        term = parse_operand();
        if (term) term = make_term(PLV_FLOW_TERM::NOT, {term});
    } else if (accept("(")) {
        term = parse_condition();
        if (term && !expect(")")) term = nullptr;
    } else {
        fail_unexpected();
    }
    --m_nesting;
    return term;
}

PLV_FLOW_PARSER::TERM PLV_FLOW_PARSER::parse_resource() {
    // Taken before the name is read, so that errors found later still point at the name's line.
    int line = peek().line;
    std::string name = read_name();
    // The index found is the operation number that the term keeps: `<=` gives 3.
    for (size_t i = 0; i < COMPARISONS.size(); ++i)
        if (accept(COMPARISONS[i])) return parse_comparison(name, static_cast<int>(i), line);

    auto has_name = [&](const PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map) {
        return map && map->find_table_entry(name.c_str());
    };
    // A condition hides a flag of the same name, because it is looked up first.
    if (has_name(m_factory.get_condition_name_map()))
        return std::make_shared<PLV_FLOW_TERM>(PLV_FLOW_TERM{PLV_FLOW_TERM::LEVEL, {}, name, 0, 0});
    if (has_name(m_factory.get_flag_name_map()))
        return std::make_shared<PLV_FLOW_TERM>(PLV_FLOW_TERM{PLV_FLOW_TERM::FLAG, {}, name, 0, 0});
    if (has_name(m_factory.get_counter_name_map()))
        fail("The counter \"" + name + "\" must be compared with a number", line);
    else
        fail("There is no condition or flag named \"" + name + '"' +
                 tell_conditions(m_factory.get_condition_name_map()),
             line);
    return nullptr;
}

PLV_FLOW_PARSER::TERM PLV_FLOW_PARSER::parse_comparison(const std::string& name, int comparison, int line) {
    const auto* counters = m_factory.get_counter_name_map();
    auto counter = counters ? counters->find_table_entry(name.c_str()) : nullptr;
    if (!counter) {
        fail("There is no counter named \"" + name + '"' +
                 tell_conditions(m_factory.get_condition_name_map()),
             line);
        return nullptr;
    }
    if (peek().kind != PLV_TOKEN_KIND::NUMBER) {
        fail("Expected a number to compare the counter \"" + name + "\" with");
        return nullptr;
    }
    auto value = plv_read_number(peek().text, std::numeric_limits<unsigned long long>::max());
    // A 4-bit counter takes 15, but 16 needs five bits and is refused. The number is consumed only
    // afterwards, because the message still reads it with `peek`.
    if (!value || plv_get_unsigned_width(*value) > counter->width) {
        fail("The value " + peek().text + " is too large for the counter \"" + name + "\"");
        return nullptr;
    }
    ++m_position;
    return std::make_shared<PLV_FLOW_TERM>(
        PLV_FLOW_TERM{PLV_FLOW_TERM::COMPARE, {}, name, comparison, *value});
}
