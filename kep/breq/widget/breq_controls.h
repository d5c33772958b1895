#pragma once

#include <QAction>
#include <QComboBox>
#include <QPalette>

// What the panels use to fill and colour their controls.

inline void breq_fill_combo_box(QComboBox* combo, const QStringList& texts, const QIcon& icon) {
    combo->clear();
    for (const QString& text : texts)
        combo->addItem(icon, text);
}

// The caller owns it.
inline QAction* breq_new_separator_action() {
    auto* separator = new QAction;
    separator->setSeparator(true);
    return separator;
}

// A palette that sets one brush only; a default-made brush paints nothing.
inline QPalette breq_make_palette(QPalette::ColorRole role, const QBrush& brush = {}) {
    QPalette palette;
    palette.setBrush(role, brush);
    return palette;
}
