/*
 * Turns the program's tokens into states, each a flat list of branches in order of priority. A
 * first pass collects the state names so that a goto can point forward, then a recursive descent
 * over the same tokens builds the branches. An `if` becomes a list of choices, and a statement
 * that follows another is merged into each branch built so far. The methods share one position in
 * the tokens, and false from any of them ends the parse after the error has gone to the factory.
 */
#include "plv_flow_parser.h"

#include "plv_flow_headers.h"
#include "plv_number.h"

#include <algorithm>

namespace {

// Limits that no program for a device reaches; they bound what a damaged file can ask for.
constexpr size_t MAXIMUM_BRANCHES = 1000;
// The branch limit alone doesn't bound the effort, as each further block or `if` copies the whole
// list again. This one limits the sum over all states.
constexpr size_t MAXIMUM_WORK = 10000000;

// All actions of a branch happen at once; the first goto decides where to.
void append_action(PLV_FLOW_BRANCH& branch, const PLV_FLOW_ACTION& action) {
    // "goto A; trigger; goto B;" keeps the goto to A and the trigger. Only a later goto is
    // dropped, other actions behind the first one still count.
    bool is_goto = action.kind == PLV_FLOW_ACTION::GOTO;
    if (is_goto && branch.has_goto) return;
    branch.has_goto |= is_goto;
    branch.actions.push_back(action);
}

} // namespace

PLV_FLOW_PARSER::PLV_FLOW_PARSER(std::string_view text, PLV_FLOW_CONTROL_FACTORY& factory, bool segmented)
    : m_factory(factory)
    , m_is_segmented(segmented)
    , m_tokens(plv_tokenize_flow(text)) {}

bool PLV_FLOW_PARSER::parse() {
    if (peek().kind == PLV_TOKEN_KIND::END) return fail("The program is empty");
    // Has to come before any statement is read, since parse_goto() looks names up and is_name()
    // needs the places of the headers.
    find_states();
    if (m_state_names.get_name_count() == 0) m_state_names.insert_table_entry("", 1, 0);
    if (!is_keyword("state")) {
        // Statements without a header form a state with an empty name. They stop at the word
        // "state" or at the end, and only the end is accepted here.
        m_states.push_back({});
        if (!parse_statements(m_states.back().branches, false)) return false;
        if (peek().kind != PLV_TOKEN_KIND::END)
            return fail("Expected \"state\" at the start of the program", peek().line);
    }
    while (peek().kind != PLV_TOKEN_KIND::END)
        if (!parse_state()) return false;
    return true;
}

// States may be named before they are defined.
void PLV_FLOW_PARSER::find_states() {
    for (const PLV_FLOW_HEADER& header : plv_find_flow_headers(m_tokens)) {
        m_state_names.insert_table_entry(header.name.c_str(), 1, 0);
        m_headers.insert(header.begin);
    }
}

bool PLV_FLOW_PARSER::parse_state() {
    if (!accept_keyword("state")) return fail_unexpected();
    int line = peek().line;
    std::string name = read_name();
    if (name.empty()) return fail("Expected the name of a state");
    if (!expect(":")) return false;
    auto entry = m_state_names.find_table_entry(name.c_str());
    // Indexes follow the first appearance of a name, and a repeated name isn't entered again. With
    // the headers A, B, A the third state would need index 2 but finds 0, which shows the
    // repetition.
    if (!entry || entry->index != static_cast<int>(m_states.size()))
        return fail("The state \"" + name + "\" is defined twice", line);
    m_states.push_back({name, {}});
    return parse_statements(m_states.back().branches, false);
}

bool PLV_FLOW_PARSER::parse_statements(BRANCHES& branches, bool in_block) {
    // One empty branch stands for "no condition, no action yet". Actions are added to it and
    // choices are combined with it, so an empty list would lose every statement.
    branches.assign(1, {});
    while (!(in_block ? is_keyword("end") : is_keyword("state") || peek().kind == PLV_TOKEN_KIND::END))
        if (!parse_statement(branches)) return false;
    // A state without anything to do otherwise needs no branch for it.
    if (!in_block && branches.back().actions.empty()) branches.pop_back();
    return true;
}

bool PLV_FLOW_PARSER::parse_statement(BRANCHES& branches) {
    if (accept_keyword("begin")) {
        if (++m_nesting > MAXIMUM_NESTING) return fail("Too many nested blocks");
        BRANCHES block;
        if (!parse_statements(block, true)) return false;
        --m_nesting;
        // Steps over "end", which parse_statements() leaves in place. A block that lacks it fails
        // there, at the next "state" or at the end of the program.
        ++m_position;
        return combine(branches, block);
    }
    if (!accept_keyword("if")) return parse_action(branches);
    if (++m_nesting > MAXIMUM_NESTING) return fail("Too many nested statements");
    BRANCHES choices;
    if (!parse_if(choices)) return false;
    --m_nesting;
    return combine(branches, choices);
}

bool PLV_FLOW_PARSER::parse_if(BRANCHES& branches) {
    do {
        if (!expect("(")) return false;
        TERM condition = parse_condition();
        if (!condition || !expect(")")) return false;
        // Starts with one empty branch, as parse_statement() extends the branches it is given.
        BRANCHES body(1);
        if (!parse_statement(body)) return false;
        for (PLV_FLOW_BRANCH& branch : body) {
            // The outer condition goes in front of the inner ones. "if (a) begin if (b) X; end
            // else Y;" gives [a, b: X], [a: nothing], [Y]: the middle branch keeps Y from
            // happening when a holds without b.
            branch.conditions.insert(branch.conditions.begin(), condition);
            branches.push_back(std::move(branch));
        }
        // An `else` belongs to the nearest `if`, since the inner call takes it first. Without one,
        // an empty branch covers the case that none of the conditions holds.
        if (!accept_keyword("else")) {
            branches.push_back({});
            return true;
        }
    } while (accept_keyword("if"));
    BRANCHES body(1);
    if (!parse_statement(body)) return false;
    std::move(body.begin(), body.end(), std::back_inserter(branches));
    return true;
}

// Statements that follow one another all take effect: each earlier branch meets each later one.
bool PLV_FLOW_PARSER::combine(BRANCHES& branches, const BRANCHES& choices) {
    // Checked before anything is copied. Ten simple `if`s in a row would make 1024 branches, so
    // the tenth is refused.
    if (branches.size() * choices.size() > MAXIMUM_BRANCHES) return fail("The state has too many branches");
    BRANCHES result;
    // The order of the loops keeps the priority. "if (a) X; if (b) Y;" gives [a, b: X Y], [a: X],
    // [b: Y] and an empty branch, so the first one that holds has exactly the right actions, and
    // the last one is still without a condition.
    for (const PLV_FLOW_BRANCH& branch : branches) {
        for (const PLV_FLOW_BRANCH& choice : choices) {
            result.push_back(branch);
            PLV_FLOW_BRANCH& both = result.back();
            m_work += both.actions.size() + both.conditions.size() + choice.actions.size();
            if (m_work > MAXIMUM_WORK) return fail("The program is too large");
            both.conditions.insert(both.conditions.end(), choice.conditions.begin(), choice.conditions.end());
            for (const PLV_FLOW_ACTION& action : choice.actions)
                append_action(both, action);
        }
    }
    branches = std::move(result);
    return true;
}

bool PLV_FLOW_PARSER::parse_action(BRANCHES& branches) {
    PLV_FLOW_ACTION action{};
    const auto* counters = m_factory.get_counter_name_map();
    const auto* flags = m_factory.get_flag_name_map();
    auto step = [&](PLV_FLOW_CONTROL_COUNTER_OPERATION operation) {
        // Kind and argument are set first, as parse_resource_action() fills in only the target.
        action = {PLV_FLOW_ACTION::COUNTER, 0, operation};
        return parse_resource_action(action, counters, "counter");
    };
    auto set = [&](bool on) {
        action = {PLV_FLOW_ACTION::FLAG, 0, on};
        return parse_resource_action(action, flags, "flag");
    };
    // Each accept_keyword() moves on only when it matches, so the alternatives can be tried in
    // turn on the same token.
    bool is_valid = accept_keyword("goto")              ? parse_goto(action)
                    : accept_keyword("trigger")         ? parse_trigger(action, false)
                    : accept_keyword("segment_trigger") ? parse_trigger(action, true)
                    : accept_keyword("start_store")     ? parse_store(action, true)
                    : accept_keyword("stop_store")      ? parse_store(action, false)
                    : accept_keyword("increment")       ? step(PLV_COUNTER_INCREMENT)
                    : accept_keyword("decrement")       ? step(PLV_COUNTER_DECREMENT)
                    : accept_keyword("clear")           ? step(PLV_COUNTER_CLEAR)
                    : accept_keyword("set")             ? set(true)
                    : accept_keyword("reset")           ? set(false)
                                                        : fail_unexpected();
    if (!is_valid || !expect(";")) return false;
    m_work += branches.size();
    if (m_work > MAXIMUM_WORK) return fail("The program is too large");
    for (PLV_FLOW_BRANCH& branch : branches)
        append_action(branch, action);
    return true;
}

bool PLV_FLOW_PARSER::parse_goto(PLV_FLOW_ACTION& action) {
    // A token that begins a header is no name. After a bare "goto" at the end of a state, the next
    // line's "state ST2:" is therefore an error here and not a target.
    if (!is_name()) return fail_unexpected();
    int line = peek().line;
    std::string name = read_name();
    auto state = m_state_names.find_table_entry(name.c_str());
    if (!state) return fail("There is no state named \"" + name + "\"", line);
    action = {PLV_FLOW_ACTION::GOTO, state->index, 0};
    return true;
}

bool PLV_FLOW_PARSER::parse_trigger(PLV_FLOW_ACTION& action, bool segment) {
    if (segment && !m_is_segmented) return fail("\"segment_trigger\" needs a segmented acquisition");
    action = {segment ? PLV_FLOW_ACTION::SEGMENT_TRIGGER : PLV_FLOW_ACTION::TRIGGER, 0, -1};
    if (peek().kind != PLV_TOKEN_KIND::NUMBER) return true;
    // The clamp keeps the shift defined and the count within an int. A width of 10 allows up to
    // 1023, a width of 0 only the count 0.
    int width = std::clamp(m_factory.get_post_fill_count_width(), 0, 31);
    auto count = plv_read_number(peek().text, (1U << width) - 1);
    if (!count) return fail("The post-fill count " + peek().text + " is too large");
    action.argument = static_cast<int>(*count);
    ++m_position;
    return true;
}

bool PLV_FLOW_PARSER::parse_store(PLV_FLOW_ACTION& action, bool start) {
    if (!m_factory.get_storage_qualifier_mode())
        return fail("\"start_store\" and \"stop_store\" need the state-based storage qualifier");
    action = {PLV_FLOW_ACTION::STORE, 0, start};
    return true;
}

bool PLV_FLOW_PARSER::parse_resource_action(PLV_FLOW_ACTION& action,
                                            const PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map, const char* kind) {
    if (!is_name()) return fail_unexpected();
    int line = peek().line;
    std::string name = read_name();
    // A factory without such a map counts as having no resource of that kind, so any name is
    // reported as unknown.
    auto resource = map ? map->find_table_entry(name.c_str()) : nullptr;
    if (!resource) return fail(std::string("There is no ") + kind + " named \"" + name + "\"", line);
    action.target = resource->index;
    return true;
}

bool PLV_FLOW_PARSER::is_keyword(std::string_view keyword) const {
    return plv_is_flow_keyword(peek(), keyword);
}

bool PLV_FLOW_PARSER::accept_keyword(std::string_view keyword) {
    if (!is_keyword(keyword)) return false;
    ++m_position;
    return true;
}

bool PLV_FLOW_PARSER::accept(std::string_view symbol) {
    if (!peek().is_symbol(symbol)) return false;
    ++m_position;
    return true;
}

bool PLV_FLOW_PARSER::expect(std::string_view symbol) {
    if (accept(symbol)) return true;
    const int line = get_line_of_omission();
    if (peek().kind == PLV_TOKEN_KIND::END)
        return fail("Expected \"" + std::string(symbol) + "\" at the end", line);
    return fail("Expected \"" + std::string(symbol) + "\" before \"" + peek().text + "\"", line);
}

std::string PLV_FLOW_PARSER::read_name() {
    return plv_read_flow_name(m_tokens, m_position);
}

bool PLV_FLOW_PARSER::fail(const std::string& text, int line) {
    m_factory.set_first_error(text, line);
    return false;
}

int PLV_FLOW_PARSER::get_line_of_omission() const {
    const bool is_state_over = is_keyword("state") || peek().kind == PLV_TOKEN_KIND::END;
    // The check of the position keeps the step back from leaving the list when nothing has been
    // read.
    return is_state_over && m_position > 0 ? m_tokens[m_position - 1].line : peek().line;
}

bool PLV_FLOW_PARSER::fail_unexpected() {
    const int line = get_line_of_omission();
    if (peek().kind == PLV_TOKEN_KIND::END) return fail("Unexpected end of the program", line);
    return fail("Unexpected \"" + peek().text + "\"", line);
}
