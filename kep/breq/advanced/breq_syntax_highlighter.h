#pragma once

#include <QRegularExpression>
#include <QSyntaxHighlighter>
#include <vector>

struct BREQ_FLOW_NAMES;

// Colours a flow program, and underlines what the user can exchange by a click.
class BREQ_SYNTAX_HIGHLIGHTER : public QSyntaxHighlighter {
public:
    // What can be exchanged.
    struct LINKS {
        bool names = false; // of conditions, counters and flags
        bool states = false;
        bool numbers = false;
        bool logical_operators = false;
        bool comparisons = false;
        bool operator==(const LINKS&) const = default;
    };

    using QSyntaxHighlighter::QSyntaxHighlighter;

    // Colours the text anew if that makes a difference.
    void set_rules(const BREQ_FLOW_NAMES& names, const LINKS& links);

protected:
    void highlightBlock(const QString& text) override;

private:
    struct RULE {
        QRegularExpression pattern;
        QColor color;
        bool is_link;
        bool operator==(const RULE&) const = default;
    };

    std::vector<RULE> m_rules; // a later one holds over the ones before it
};
