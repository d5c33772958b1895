/*
 * Turns names as users write them into the form that sessions use, and splits a bit's name into
 * bus and index.
 */
#include "breq_design.h"

#include <QRegularExpression>

QString BREQ_DESIGN::get_short_name(const QString& typed, const QString& top_entity) const {
    const QString name = typed.trimmed();
    const LOX_INSTANCE_NAME* const found = m_design ? m_design->get_instance_name(name.toUtf8()) : nullptr;
    if (found && found != get_root()) return QString::fromStdString(found->get_short_hpath());
    // This is 1 with a leading bar, else 0. For "|top|a|b" and the root "top", the cut is at 1 + 3
    // + 1 = 5, which leaves "a|b".
    const qsizetype start = name.startsWith('|');
    // In a simulation the root has the name of an instance.
    for (const QString& root :
         {m_design ? QString::fromStdString(get_root()->get_unit_name()) : "", top_entity})
        if (!root.isEmpty() && name.mid(start).startsWith(root + '|'))
            return name.mid(start + root.size() + 1);
    return name;
}

// The first group is greedy, so "a[2][3]" is bit 3 of "a[2]". Without a match the captures are
// empty, which leaves no bus and index 0.
BREQ_BIT_NAME::BREQ_BIT_NAME(const QString& name) {
    static const QRegularExpression BIT("^(.*)\\[(-?\\d+)\\]$");
    const QRegularExpressionMatch match = BIT.match(name);
    bus = match.captured(1);
    index = match.captured(2).toInt();
}
