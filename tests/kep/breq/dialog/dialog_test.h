#pragma once

#include "../controller/controller_test.h"

#include <controller/breq_messages.h>
#include <QComboBox>
#include <QDialog>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPushButton>

// Uses a dialog as the user does, its fields by their names.

template <class WIDGET> WIDGET* field(const QDialog& dialog, const char* name) {
    auto* widget = dialog.findChild<WIDGET*>(name);
    EXPECT_TRUE(widget) << name;
    return widget;
}

inline void type(const QDialog& dialog, const char* name, const QString& text) {
    field<QLineEdit>(dialog, name)->setText(text);
}

inline void choose(const QDialog& dialog, const char* name, const QString& text) {
    auto* combo = field<QComboBox>(dialog, name);
    combo->setCurrentIndex(combo->findText(text));
}

inline void click(const QDialog& dialog, const char* name) {
    field<QAbstractButton>(dialog, name)->click();
}

inline QPushButton* button(const QDialog& dialog, QDialogButtonBox::StandardButton id) {
    return dialog.findChild<QDialogButtonBox*>()->button(id);
}

// Presses OK; false when the dialog stays open.
inline bool press_ok(QDialog& dialog) {
    dialog.show();
    button(dialog, QDialogButtonBox::Ok)->click();
    return !dialog.isVisible() && dialog.result() == QDialog::Accepted;
}
