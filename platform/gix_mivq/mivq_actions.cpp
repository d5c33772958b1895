/*
 * Turns rows of the static action table into QAction objects and answers questions about single
 * rows. Lookups by id go through a sorted index, the lookup by name walks the table itself. The
 * menu text is the source of the status tip, so changing a text also changes the tip by which an
 * action is found.
 */
#include "mivq_actions.h"

#include "mivq_action_icons.h"
#include "mivq_action_table.h"

#include <algorithm>
#include <vector>

namespace {

// The table's rows in the order of their ids.
const MIVQ_ACTION_ROW* find_row(int id) {
    // Built once, at the first call. It holds pointers into the table, which itself may stand in
    // any order.
    static const std::vector<const MIVQ_ACTION_ROW*> rows = [] {
        std::vector<const MIVQ_ACTION_ROW*> result;
        for (int i = 0; i < MIVQ_ACTION_COUNT; ++i)
            result.push_back(&MIVQ_ACTION_TABLE[i]);
        std::ranges::sort(result, {}, &MIVQ_ACTION_ROW::id);
        return result;
    }();
    const auto row = std::ranges::lower_bound(rows, id, {}, &MIVQ_ACTION_ROW::id);
    // lower_bound gives the first row whose id is not smaller, which for an unknown id is another
    // row or the end; hence both tests.
    return row != rows.end() && (*row)->id == id ? *row : nullptr;
}

QKeySequence get_shortcut(const MIVQ_ACTION_ROW& row) {
    // A standard key wins over the custom text and follows the platform's own bindings.
    if (row.standard_key >= 0) return QKeySequence(static_cast<QKeySequence::StandardKey>(row.standard_key));
    return QKeySequence(QString::fromLatin1(row.custom_shortcut));
}

} // namespace

QAction* mivq_create_action(MIVQ_ACTION_ENUM id, QObject* parent) {
    auto* action = new QAction(parent);
    if (const MIVQ_ACTION_ROW* row = find_row(id)) {
        action->setText(QString::fromUtf8(row->text));
        action->setStatusTip(mivq_get_statustip(id));
        action->setShortcut(get_shortcut(*row));
        action->setCheckable(row->checkable);
        action->setIcon(mivq_get_action_icon(id));
        action->setSeparator(id == MIVQ_SEPARATOR_ACTION);
    }
    return action;
}

MIVQ_ACTION_ENUM mivq_get_action_enum(const QString& name) {
    for (int i = 0; i < MIVQ_ACTION_COUNT; ++i)
        if (name == QLatin1String(MIVQ_ACTION_TABLE[i].name))
            return static_cast<MIVQ_ACTION_ENUM>(MIVQ_ACTION_TABLE[i].id);
    return MIVQ_NO_ACTION;
}

QString mivq_get_menu_text(MIVQ_ACTION_ENUM id) {
    const MIVQ_ACTION_ROW* row = find_row(id);
    return row ? QString::fromUtf8(row->text) : QString();
}

QString mivq_get_statustip(MIVQ_ACTION_ENUM id) {
    // The text without its accelerator and final dots; "&&" stands for the character itself.
    const QString text = mivq_get_menu_text(id);
    QString tip;
    for (qsizetype i = 0; i < text.size(); ++i) {
        // Skips the '&' and takes the next character as it is: "Save &As..." becomes "Save As", "A
        // && B" becomes "A & B". A single '&' at the end is dropped.
        if (text[i] == u'&' && ++i == text.size()) break;
        tip += text[i];
    }
    while (tip.endsWith(u'.'))
        tip.chop(1);
    return tip;
}

const char* mivq_get_custom_shortcut(MIVQ_ACTION_ENUM id) {
    const MIVQ_ACTION_ROW* row = find_row(id);
    return row ? row->custom_shortcut : "";
}
