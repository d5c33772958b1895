/*
 * Works out which words can be offered at the cursor in the text of a trigger flow. The text is
 * cut into tokens, and breq_get_completion_list() decides mostly by the last one or two of them;
 * behind a finished statement it scans back to find the block and the if statement around the
 * cursor. breq_get_completions() uses that list twice: without the last token to finish the
 * current word, and with it to find what comes next. Nothing is kept between calls.
 */
#include "condition/breq_flow_completion.h"

#include <algorithm>

namespace {

bool is_one_of(const QString& token, std::initializer_list<const char*> words) {
    return std::ranges::any_of(words, [&](const char* word) { return token == word; });
}

// Whether the token is a default name, such as "c1", or a number when there is no prefix.
bool is_numbered(const QString& token, const char* prefix) {
    // "c12" with the prefix "c" leaves "12" and is taken; "c" alone leaves nothing and is not. An
    // empty prefix leaves the whole token.
    const QString number =
        token.startsWith(prefix) ? token.mid(static_cast<qsizetype>(strlen(prefix))) : QString();
    return !number.isEmpty() && std::ranges::all_of(number, [](QChar c) { return c >= '0' && c <= '9'; });
}

// ---- Where the cursor stands. The scanners walk back from the last token.

bool is_in_begin_end_block(const QStringList& tokens) {
    int depth = 0;
    // Walking back, each "end" cancels the "begin" before it, so a positive sum means that a block
    // is still open. In "begin begin end" the sum is 1.
    for (auto token = tokens.rbegin(); token != tokens.rend() && *token != "state"; ++token)
        depth += (*token == "begin") - (*token == "end");
    return depth >= 1;
}

bool is_in_if_statement(const QStringList& tokens) {
    int depth = 0;
    for (auto token = tokens.rbegin(); token != tokens.rend(); ++token) {
        if (*token == "else" || *token == "state") return false;
        // At depth 0 the blocks behind this "if" are closed, so an "else" can follow; at depth 1
        // the cursor is still inside one. An "else if" gets here too, because its "if" is met
        // before its "else".
        if (*token == "if") return depth == 0;
        depth += (*token == "begin") - (*token == "end");
    }
    return false;
}

bool is_in_if_condition(const QStringList& tokens) {
    int depth = 0;
    // Tells a parenthesis that closes an inner group from the one that ends the condition: "if ( (
    // c1 )" gives 1, and one more ")" gives 0.
    for (auto token = tokens.rbegin(); token != tokens.rend() && *token != "if"; ++token)
        depth += (*token == "(") - (*token == ")");
    return depth >= 1;
}

bool state_block_contains(const QStringList& tokens, const char* word) {
    // Without a "state" lastIndexOf() gives -1, and the search covers all tokens from index 0.
    return tokens.mid(tokens.lastIndexOf("state") + 1).contains(word);
}

// Behind the head of an if statement or an "else", or in the block that follows it.
bool is_in_branch(const QStringList& tokens) {
    if (tokens.isEmpty()) return false;
    if (is_one_of(tokens.last(), {"else", ")"})) return true;
    qsizetype head = tokens.lastIndexOf(")");
    if (head < 0) head = tokens.lastIndexOf("else");
    return head >= 0 && tokens.value(head + 1) == "begin" && tokens.indexOf("end", head + 1) < 0;
}

// What stands in the earlier branches of the same if statement does not count.
bool branch_contains(const QStringList& tokens, const char* word) {
    if (!is_in_branch(tokens)) return state_block_contains(tokens, word);
    bool is_skipping = false;
    for (auto token = tokens.rbegin(); token != tokens.rend(); ++token) {
        // For "if ( c1 ) trigger ; else" the walk skips from "else" back to "if", so the trigger
        // is not found and can be offered again in the new branch.
        if (is_skipping)
            is_skipping = *token != "if";
        else if (*token == "else")
            is_skipping = true;
        else if (*token == word)
            return true;
    }
    return false;
}

// ---- What can be offered

const QStringList TRIGGER_ACTIONS = {"start_store;", "stop_store;", "trigger;", "segment_trigger;"};
const QStringList RESOURCE_ACTIONS = {"increment ", "decrement ", "clear ", "set ", "reset "};

// A statement that is there already would have no effect.
QStringList get_missing_actions(const QStringList& tokens) {
    QStringList actions;
    if (!branch_contains(tokens, "goto")) actions += "goto ";
    // The two exclude each other: when one is there, neither is offered. Resource actions below
    // are offered regardless, since one branch may change several counters and flags.
    if (!branch_contains(tokens, "start_store") && !branch_contains(tokens, "stop_store"))
        actions += {"start_store;", "stop_store;"};
    if (!branch_contains(tokens, "trigger")) actions += "trigger;";
    if (!branch_contains(tokens, "segment_trigger")) actions += "segment_trigger;";
    return actions + RESOURCE_ACTIONS;
}

QStringList get_statements() {
    return QStringList{"begin", "if (", "goto "} + TRIGGER_ACTIONS + RESOURCE_ACTIONS;
}

QStringList end_statement(QStringList names) {
    for (QString& name : names)
        name += ';';
    return names;
}

QStringList get_operands(const BREQ_FLOW_NAMES& names, int resource_type) {
    // All names are needed when a typed word is to be finished. To show what comes next, a kind
    // with several names is reduced to one word: two counters give "counter", a single c1 gives
    // "c1".
    if (resource_type == BREQ_RESOURCE_TYPE_EXPANDED) return names.conditions + names.counters + names.flags;
    QStringList operands;
    const auto add = [&](const QStringList& kind, const char* word) {
        if (!kind.isEmpty()) operands += kind.size() == 1 ? kind.front() : word;
    };
    add(names.conditions, "condition");
    add(names.counters, "counter");
    add(names.flags, "flag");
    return operands;
}

QStringList get_list_behind_statement(const QStringList& tokens) {
    QStringList list;
    if (!is_in_begin_end_block(tokens)) {
        if (is_in_if_statement(tokens)) list += {"else ", "else if ("};
        // A new state is offered if the text itself begins with one, not when it holds the inside
        // of a single state. The caller makes sure that there is a first token.
        if (tokens.first() == "state") list += "state ";
        return list;
    }
    // One if statement is offered per state; once it is there, it can just be continued.
    if (!state_block_contains(tokens, "if"))
        list += "if (";
    else if (!is_in_branch(tokens) && is_in_if_statement(tokens))
        list += {"else if (", "else "};
    return list + get_missing_actions(tokens) + QStringList("end");
}

} // namespace

QStringList breq_tokenize(const QString& text) {
    QString spaced = text;
    // Symbols get spaces around them, so that "goto ST1;" and "goto ST1 ;" both give "goto",
    // "ST1", ";".
    for (const char* symbol : {"(", ")", "&&", "||", ";", ":", "!"})
        spaced.replace(symbol, ' ' + QString(symbol) + ' ');
    return spaced.simplified().split(' ', Qt::SkipEmptyParts);
}

QStringList breq_get_completion_list(const QStringList& tokens, const BREQ_FLOW_NAMES& names,
                                     int display_type, int resource_type) {
    if (tokens.isEmpty())
        return display_type == BREQ_DISPLAY_TYPE_ONE_WINDOW_PER_STATE ? get_statements()
                                                                      : QStringList("state ");
    const QString& last = tokens.last();
    // With a single token the index is -1, for which value() gives an empty string.
    const QString previous = tokens.value(tokens.size() - 2);
    const QStringList behind_operand = {"&&", "||", ")"};

    if (last == ":") return get_statements();
    // What follows "state" is a name, whatever it looks like. This comes before the tests of the
    // last token, or a state called "c1" would be taken for a counter.
    if (previous == "state") return {":"};
    if (last == "begin") {
        // Branches are not offered inside of branches.
        const bool opens_state = tokens.size() == 1 || previous == ":";
        return (opens_state ? QStringList("if (") : QStringList()) + QStringList("goto ") + TRIGGER_ACTIONS +
               RESOURCE_ACTIONS;
    }
    // A ")" that ends the whole condition falls through to the test further down, where a branch
    // begins.
    if (last == ")" && is_in_if_condition(tokens)) return behind_operand;
    // A second "!" is not offered behind the first.
    if (is_one_of(last, {"!", "(", "&&", "||"}))
        return (last == "!" ? QStringList() : QStringList("!")) + QStringList("(") +
               get_operands(names, resource_type);
    if (is_one_of(last, {"increment", "decrement", "clear"})) return end_statement(names.counters);
    if (is_one_of(last, {"set", "reset"})) return end_statement(names.flags);
    if (last == "goto") return end_statement(names.states);
    if (last == "if") return {"("};
    if (is_numbered(last, "c")) {
        // In an action the counter completes the statement; elsewhere it stands in a condition and
        // has to be compared.
        if (is_one_of(previous, {"increment", "decrement", "clear"})) return {";"};
        return {"<", "<=", "==", ">=", ">"};
    }
    if (is_numbered(last, "f"))
        return is_one_of(previous, {"set", "reset"}) ? QStringList(";") : behind_operand;
    if (is_numbered(last, "condition")) return behind_operand;
    if (is_one_of(last, {"<", "<=", "==", "!=", ">=", ">"})) return {"value"};
    if (is_numbered(last, "ST")) return {";"};
    if (is_one_of(last, {"start_store", "stop_store", "trigger", "segment_trigger"})) return {";"};
    if (is_numbered(last, "")) return behind_operand;
    if (last == ")" || last == "else")
        return (last == "else" ? QStringList("if (") : QStringList()) + QStringList("begin") +
               get_missing_actions(tokens);
    if (last == ";" || last == "end") return get_list_behind_statement(tokens);
    return {};
}

QString breq_get_current_word(const QString& text_before_cursor, const QString& whole_text) {
    const QStringList before = breq_tokenize(text_before_cursor);
    const QStringList whole = breq_tokenize(whole_text);
    if (text_before_cursor.isEmpty() || whole.isEmpty()) return {};
    if (before.isEmpty()) return whole.front();
    const bool touches_last = text_before_cursor.endsWith(before.last());
    // The cursor is at the last token of the text. Behind a space there is no word to finish.
    if (whole.size() <= before.size() && whole.last() == before.last())
        return touches_last ? before.last() : QString();
    // Takes the word whole, with the part behind the cursor: "goto S" in "goto ST1;" gives "ST1".
    // Behind "goto " the next token is taken, again "ST1".
    return whole.value(touches_last ? before.size() - 1 : before.size());
}

QStringList breq_get_completions(const QString& text_before_cursor, const QString& whole_text,
                                 const BREQ_FLOW_NAMES& names, int display_type, int completer_type) {
    const QString word = breq_get_current_word(text_before_cursor, whole_text);
    const QStringList tokens = breq_tokenize(text_before_cursor);
    QStringList completions;
    if (completer_type & BREQ_COMPLETER_TYPE_WORD && !word.isEmpty() && !tokens.isEmpty()) {
        // Without its last token the list tells what could stand in that place.
        const QStringList outer_tokens = tokens.first(tokens.size() - 1);
        completions =
            breq_get_completion_list(outer_tokens, names, display_type, BREQ_RESOURCE_TYPE_EXPANDED);
        // A word that is complete is not offered again.
        completions.removeIf([&](const QString& completion) {
            // The prefix test and the inequality come first, so the completion is longer than the
            // word and the index is valid. For "goto" the entry "goto " is dropped, while
            // "trigger;" stays for "trigger", as it adds the semicolon.
            return !completion.startsWith(word) || completion == word || completion[word.size()] == ' ';
        });
    }
    if (completer_type & BREQ_COMPLETER_TYPE_NEXT)
        completions += breq_get_completion_list(tokens, names, display_type, BREQ_RESOURCE_TYPE_COLLAPSED);
    return completions;
}
