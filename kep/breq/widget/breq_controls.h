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

// The box takes the room that there is, however long its texts are.
inline void breq_limit_combo_width(QComboBox* combo) {
    combo->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    combo->setMinimumContentsLength(1);
}

// The caller owns it.
inline QAction* breq_new_separator_action() {
    auto* separator = new QAction;
    separator->setSeparator(true);
    return separator;
}

// Behind what belongs to the power-up trigger.
inline QBrush breq_get_power_up_brush() {
    return QColor(153, 204, 255);
}

// A palette that sets one brush only; a default-made brush paints nothing.
inline QPalette breq_make_palette(QPalette::ColorRole role, const QBrush& brush = {}) {
    QPalette palette;
    palette.setBrush(role, brush);
    return palette;
}
