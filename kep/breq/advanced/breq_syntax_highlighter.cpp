/*
 * Turns the keywords, names and operators of a flow program into a list of patterns with colours,
 * and applies them to the text block by block. The rules run in list order, and each match
 * replaces the format set before it, so the order of the add() calls decides what is seen.
 */
#include "advanced/breq_syntax_highlighter.h"

#include "condition/breq_flow_completion.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace {

// Matches one of the names; nothing without any.
QString match_names(QStringList names) {
    std::ranges::sort(names, std::greater(), &QString::size); // "hits 2" before "hits"
    QStringList patterns;
    for (const QString& name : names)
        if (!name.isEmpty()) patterns += QRegularExpression::escape(name);
    // Without names the group would be empty and match at each word boundary; "(?!)" can match
    // nowhere.
    return patterns.isEmpty() ? "(?!)" : "\\b(" + patterns.join('|') + ")\\b";
}

} // namespace

void BREQ_SYNTAX_HIGHLIGHTER::set_rules(const BREQ_FLOW_NAMES& names, const LINKS& links) {
    const QString states = match_names(names.states);
    const QColor state_color(Qt::darkGreen);
    std::vector<RULE> rules;
    const auto add = [&](const QString& pattern, const QColor& color, bool is_link = false) {
        rules.push_back({QRegularExpression(pattern), color, is_link});
    };
    add("\\b(state|if|else|increment|decrement|reset|set|clear|goto|trigger|segment_trigger|begin|end)\\b",
        Qt::blue);
    add("\\b(start_store|stop_store)\\b", Qt::lightGray);
    for (const QStringList& list : {names.conditions, names.flags, names.counters})
        add(match_names(list), Qt::magenta, links.names);
    add(states, state_color, links.states);
    // Replaces the whole format, so the underline that the rule before gave the name is gone again
    // in a header.
    add("\\bstate\\s+" + states, state_color); // a header is no link
    // The longer signs stand first because the first fitting alternative wins: with "<" in front,
    // "<=" would be cut to its first character.
    add("<=|==|!=|>=|<|>", Qt::black, links.comparisons);
    add("&&|\\|\\|", Qt::black, links.logical_operators);
    // Others belong to a name.
    add("(^\\s*|[<>=]\\s*|trigger\\s+)\\K\\d+\\b", Qt::black, links.numbers);
    // This way unchanged names and links cost no new pass over the document.
    if (rules == m_rules) return;
    m_rules = std::move(rules);
    rehighlight();
}

void BREQ_SYNTAX_HIGHLIGHTER::highlightBlock(const QString& text) {
    for (const RULE& rule : m_rules) {
        QRegularExpressionMatchIterator matches = rule.pattern.globalMatch(text);
        while (matches.hasNext()) {
            const QRegularExpressionMatch match = matches.next();
            QTextCharFormat format;
            format.setForeground(rule.color);
            if (rule.is_link) {
                format.setUnderlineStyle(QTextCharFormat::SingleUnderline);
                // Keeps links apart that touch one another.
                format.setProperty(QTextFormat::UserProperty, match.capturedStart());
            }
            setFormat(static_cast<int>(match.capturedStart()), static_cast<int>(match.capturedLength()),
                      format);
        }
    }
}
