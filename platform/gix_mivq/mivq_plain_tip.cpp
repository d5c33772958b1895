#include "mivq_plain_tip.h"

#include <QTextDocument>

QString mivq_get_plain_tip(const QString& text) {
    constexpr int LINE = 120;
    QString lines;
    int length = 0;
    for (const QChar c : text) {
        if (length == LINE && c != '\n') {
            lines += '\n';
            length = 0;
        }
        lines += c;
        length = c == '\n' ? 0 : length + 1;
    }
    return Qt::mightBeRichText(lines) ? Qt::convertFromPlainText(lines) : lines;
}
