/*
 * Reads a condition text by recursive descent, with one token of lookahead, and sets the
 * conditions on a trigger as it goes. The parser pulls tokens from the scanner into m_token;
 * parse_term reads a name, "==" and a value, and hands them to an apply method. Those methods
 * address a single wire or a whole bus, and the target decides between trigger and storage
 * qualifier. Values live in the scanner until it moves on, so they are used before the next
 * advance.
 */
#include "mvr_lang_parser.h"

#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger.h"
#include "mvr_lang_scanner.h"
#include "mvr_msg.h"

#include <optional>

namespace {

class PARSER {
public:
    PARSER(std::string_view text, MVR_DATA_TRIGGER& trigger, const MVR_LANG_TARGET& target)
        : m_scanner(text)
        , m_trigger(trigger)
        , m_target(target) {}

    // In "a == high && b" the first term is applied, then parse_term misses the "==" after b and
    // the error is reported. A text that ends in "&&" fails likewise, while one of blanks alone is
    // accepted.
    bool parse() {
        advance();
        if (m_token == MVR_LANG_TOKEN::END) return true;
        while (parse_term()) {
            if (m_token == MVR_LANG_TOKEN::END) return true;
            if (m_token != MVR_LANG_TOKEN::AND) break;
            advance();
        }
        report_syntax_error();
        return false;
    }

private:
    void advance() { m_token = m_scanner.next(); }

    bool accept(MVR_LANG_TOKEN token) {
        if (m_token != token) return false;
        advance();
        return true;
    }

    // Applies a term before it looks at what follows.
    bool parse_term() {
        if (m_token != MVR_LANG_TOKEN::NAME) return false;
        // A copy, because a symbol on the right side would overwrite the scanner's name.
        std::string name = m_scanner.get_name();
        advance();
        if (!accept(MVR_LANG_TOKEN::EQUAL)) return false;

        // The branches that succeed leave m_token on the last token of the value, so the single
        // advance below serves them all.
        switch (m_token) {
        case MVR_LANG_TOKEN::NAME:
            apply_symbol(name.c_str(), m_scanner.get_name());
            break;
        case MVR_LANG_TOKEN::NUMBER:
            apply_to_bus(name.c_str(), m_scanner.get_number());
            break;
        default:
            if (auto condition = parse_condition())
                apply_condition(name.c_str(), *condition);
            else
                return false;
        }
        advance();
        return true;
    }

    // Stops at the last word of the condition.
    std::optional<MVR_DATA_TRIGGER_CONDITION> parse_condition() {
        switch (m_token) {
        case MVR_LANG_TOKEN::HIGH:
            return MVR_CTYPE_HIGH;
        case MVR_LANG_TOKEN::LOW:
            return MVR_CTYPE_LOW;
        case MVR_LANG_TOKEN::DONT_CARE:
            return MVR_CTYPE_DONT_CARE;
        case MVR_LANG_TOKEN::RISING:
            return parse_edge(MVR_CTYPE_RISING_EDGE);
        case MVR_LANG_TOKEN::FALLING:
            return parse_edge(MVR_CTYPE_FALLING_EDGE);
        case MVR_LANG_TOKEN::EITHER:
            return parse_edge(MVR_CTYPE_EITHER_EDGE);
        default:
            return {};
        }
    }

    std::optional<MVR_DATA_TRIGGER_CONDITION> parse_edge(MVR_DATA_TRIGGER_CONDITION condition) {
        advance();
        // The second word is required: "rising" alone gives no condition and so ends in a syntax
        // error.
        if (m_token != MVR_LANG_TOKEN::EDGE) return {};
        return condition;
    }

    void apply_condition(const char* name, MVR_DATA_TRIGGER_CONDITION condition) {
        MVR_DATA_SIGNAL_WIRE* wire = m_trigger.get_signal_set()->get_named_wire(name);
        // A wire is looked up first, so its name wins over a bus of the same name.
        if (!wire) return apply_to_bus(name, condition);
        int node = m_target.is_storage_qualifier ? wire->get_storage_qualifier_wire_index()
                                                 : wire->get_trigger_wire_index();
        // The term is skipped without a message and parsing goes on, so the result can still be
        // true.
        if (node < 0) return; // no trigger input
        if (m_target.is_storage_qualifier)
            m_trigger.set_storage_qualifier_condition(node, m_target.level, condition, m_target.is_power_up,
                                                      false);
        else
            m_trigger.set_trigger_condition(node, m_target.level, condition, m_target.is_power_up, false);
    }

    void apply_symbol(const char* bus, const std::string& symbol) {
        // The first dot divides: "t.a.b" is symbol "a.b" of table "t".
        std::size_t dot = symbol.find('.');
        if (dot == std::string::npos)
            apply_to_bus(bus, symbol.c_str());
        else
            apply_to_bus(bus, symbol.substr(0, dot).c_str(), symbol.c_str() + dot + 1);
    }

    // One body for a condition, a number, a symbol, or a table with its symbol. The types of the
    // values select the trigger's overload, so a new kind of value needs a fitting overload for
    // both the trigger and the storage qualifier.
    template <class... VALUE> void apply_to_bus(const char* bus, VALUE... value) {
        if (m_target.is_storage_qualifier)
            m_trigger.set_storage_qualifier_condition(bus, m_target.level, value..., m_target.is_power_up,
                                                      false);
        else
            m_trigger.set_trigger_condition(bus, m_target.level, value..., m_target.is_power_up, false);
    }

    void report_syntax_error() {
        // The token is a view without a closing zero, hence the copy. At the end of the text it is
        // empty.
        std::string text(m_scanner.get_text());
        mvr_msg_wmvr_cond_syntax(m_trigger.get_name(), m_target.level, text.c_str())->post();
    }

    MVR_LANG_SCANNER m_scanner;
    MVR_LANG_TOKEN m_token = MVR_LANG_TOKEN::END;
    MVR_DATA_TRIGGER& m_trigger;
    MVR_LANG_TARGET m_target;
};

} // namespace

bool mvr_lang_parse(std::string_view text, MVR_DATA_TRIGGER& trigger, const MVR_LANG_TARGET& target) {
    return PARSER(text, trigger, target).parse();
}
