#include "breq_design.h"

#include <QRegularExpression>

BREQ_BIT_NAME::BREQ_BIT_NAME(const QString& name) {
    static const QRegularExpression BIT("^(.*)\\[(-?\\d+)\\]$");
    const QRegularExpressionMatch match = BIT.match(name);
    bus = match.captured(1);
    index = match.captured(2).toInt();
}
