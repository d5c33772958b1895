/*
 * Searches a list of texts for a plain string or a regular expression, downwards or upwards.
 * find() builds the expression once, then goes through the targets from `index`, skips types that
 * aren't asked for and leaves each text to find_down() or find_up(). The first match is written to
 * the caller's position and revealed. Empty matches never count.
 */
#include <algorithm>
#include <gix_yav.h>
#include <QRegularExpression>

// Invalid for a malformed expression of the user's.
static QRegularExpression make_expression(const QString& text, int options) {
    // Plain text is escaped, so that a dot finds only a dot.
    QRegularExpression expression(options & YAV_FIND_REGULAR_EXPRESSION ? text
                                                                        : QRegularExpression::escape(text),
                                  QRegularExpression::UseUnicodePropertiesOption);
    if (!(options & YAV_FIND_MATCH_CASE))
        expression.setPatternOptions(expression.patternOptions() | QRegularExpression::CaseInsensitiveOption);
    // The group keeps alternatives such as a|b together between the word checks. Validity is
    // tested first, because the brackets could make a malformed a)(b valid.
    if (options & YAV_FIND_WHOLE_WORDS && expression.isValid())
        expression.setPattern("(?<!\\w)(?:" + expression.pattern() + ")(?!\\w)");
    return expression;
}

static QRegularExpressionMatch find_down(const QRegularExpression& expression, const QString& text,
                                         qsizetype position) {
    position = std::clamp(position, qsizetype{0}, text.size());
    if (position < text.size() && text[position].isLowSurrogate())
        ++position; // no match begins within a character
    // An expression such as x* matches emptily at 0 and 1 in "abx"; these are passed over until
    // the x at 2. Searching from an offset, not in a cut text, lets the word check see what stands
    // before it.
    for (auto matches = expression.globalMatch(text, position); matches.hasNext();)
        if (auto match = matches.next(); match.capturedLength() > 0) return match;
    return {};
}

static QRegularExpressionMatch find_up(const QRegularExpression& expression, const QString& text,
                                       qsizetype position) {
    if (position < 0 || position > text.size()) position = text.size();
    // Tries one start after another towards the beginning: for X in "aXbX" from position 3 it
    // tries 2, then finds 1. The match itself may reach past the position.
    while (position-- > 0) {
        auto match = expression.match(text, position, QRegularExpression::NormalMatch,
                                      QRegularExpression::AnchorAtOffsetMatchOption);
        if (match.capturedLength() > 0) return match;
    }
    return {};
}

YAV_FIND_TARGET* YAV_FIND_ENGINE::find(const char* text, int find_in, int options, int direction,
                                       long long& index, long long& position, long long& length) {
    const bool up = direction == YAV_FIND_UP;
    const auto count = static_cast<long long>(m_targets.size());
    const QRegularExpression expression = make_expression(QString::fromUtf8(text), options);
    if (!text || !*text || !expression.isValid()) return nullptr;
    // An index outside the list is brought to its near end. An empty list gives no round of the
    // loop in either direction.
    const long long first = up ? std::min(index, count - 1) : std::max(index, 0LL);
    for (long long i = first; i >= 0 && i < count; i += up ? -1 : 1) {
        YAV_FIND_TARGET* target = m_targets[i];
        if (!(target->get_type() & find_in)) continue;
        const QString string = QString::fromStdString(target->get_string());
        // The position holds only for the target it came with; others are searched whole. A
        // clamped index differs from `index`, so its target is searched whole too.
        const long long start = i == index ? position : up ? -1 : 0;
        const auto match = (up ? find_up : find_down)(expression, string, start);
        if (!match.hasMatch()) continue;
        index = i;
        // Counts UTF-16 units of the decoded text, not UTF-8 bytes. Handed back unchanged, it
        // finds the same match again going down, but an earlier one going up.
        position = match.capturedStart();
        length = match.capturedLength();
        target->reveal();
        return target;
    }
    return nullptr;
}
