/*
 * Finds the widgets of a dialog by object name and fills, chooses or clicks them. press_ok works
 * on a dialog that is merely shown, so the test goes on at once; DIALOG_ANSWERS is for modal ones
 * that block their caller, and answers them from a timer while they wait.
 */
#pragma once

#include "../controller/controller_test.h"

#include <controller/breq_messages.h>
#include <QApplication>
#include <QComboBox>
#include <QDialog>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPushButton>
#include <QTimer>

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
    // findText gives -1 for an unknown text, which leaves the box without a choice.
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
    // Clicking a disabled button does nothing, so the dialog stays visible and the answer is
    // false.
    button(dialog, QDialogButtonBox::Ok)->click();
    return !dialog.isVisible() && dialog.result() == QDialog::Accepted;
}

// Answers the dialogs that open one after the other: each with the next function, which closes it.
class DIALOG_ANSWERS {
public:
    using ANSWER = std::function<void(QDialog&)>;

    explicit DIALOG_ANSWERS(std::deque<ANSWER> answers)
        : m_answers(std::move(answers)) {
        QObject::connect(&m_timer, &QTimer::timeout, [this] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog || m_answers.empty()) return;
            const ANSWER answer = std::move(m_answers.front());
            // Removed before the call, so that the front is already the next answer when this one
            // runs.
            m_answers.pop_front();
            answer(*dialog);
        });
        m_timer.start(1);
    }
    ~DIALOG_ANSWERS() { EXPECT_TRUE(m_answers.empty()) << "fewer dialogs than expected"; }

private:
    std::deque<ANSWER> m_answers;
    // Declared last and so destroyed first: no timeout can find the answers gone.
    QTimer m_timer;
};
