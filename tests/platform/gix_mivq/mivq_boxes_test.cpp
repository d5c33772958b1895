/*
 * Opens message boxes and dialogs and checks what each way of answering returns. A modal dialog
 * blocks its caller, so the answer is queued first with when_asked() and runs inside the dialog's
 * own event loop; ask() joins the two steps for a message type. An answer has to end the dialog,
 * or the test hangs.
 */
#include <functional>
#include <gtest/gtest.h>
#include <mivq_busy_dlg.h>
#include <mivq_dialog.h>
#include <mivq_message_box.h>
#include <mivq_msg_display.h>
#include <msg_failures.h>
#include <QApplication>
#include <QDialog>
#include <QKeyEvent>
#include <QPushButton>
#include <QSplashScreen>
#include <QTimer>

namespace {

// Does something with the next modal dialog, as a script would.
void when_asked(const std::function<void(QDialog*)>& answer) {
    // A timer of 0 fires as soon as an event loop runs, here that of the dialog opened next. The
    // lambda copies answer, as the original may be gone by then.
    QTimer::singleShot(0, qApp, [answer] {
        auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        ASSERT_NE(dialog, nullptr);
        answer(dialog);
    });
}

void press(QDialog* dialog, const QString& text) {
    for (auto* button : dialog->findChildren<QPushButton*>())
        if (button->text().remove(u'&') == text) return button->click();
    ADD_FAILURE() << "no button " << text.toStdString();
    // Without this the dialog would stay open and its caller would never return.
    dialog->reject();
}

template <class MESSAGE> int ask(MIVQ_MSG_DISPLAY& display, const std::function<void(QDialog*)>& answer) {
    MESSAGE message;
    message.fill_args("Go on?/YNTEST");
    when_asked(answer);
    return display.prompt_display(&message);
}

const auto ACCEPT = [](QDialog* dialog) { dialog->accept(); };
const auto REJECT = [](QDialog* dialog) { dialog->reject(); };
const auto PRESS_ENTER = [](QDialog* dialog) {
    // The key goes to the dialog itself, not to the focused button, so the dialog has to choose
    // its default button.
    QKeyEvent key(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
    QApplication::sendEvent(dialog, &key);
};

// Lists No before Yes, to tell the first button from the one that accepts.
class NO_YES : public MSG_PROMPT {
public:
    NO_YES()
        : MSG_PROMPT(nullptr, {MSG_VALUE_NO, MSG_VALUE_YES}, MSG_VALUE_NO) {}
};

} // namespace

TEST(MIVQ_BOXES, AcceptAndRejectStandForTheButtonsThereAre) {
    MIVQ_MSG_DISPLAY display;
    EXPECT_EQ(ask<MSG_O>(display, ACCEPT), MSG_PROMPT::MSG_VALUE_OK);
    // With a single button, rejecting gives its value too.
    EXPECT_EQ(ask<MSG_O>(display, REJECT), MSG_PROMPT::MSG_VALUE_OK);
    EXPECT_EQ(ask<MSG_OC>(display, ACCEPT), MSG_PROMPT::MSG_VALUE_OK);
    EXPECT_EQ(ask<MSG_OC>(display, REJECT), MSG_PROMPT::MSG_VALUE_CANCEL);
    EXPECT_EQ(ask<MSG_YN>(display, ACCEPT), MSG_PROMPT::MSG_VALUE_YES);
    EXPECT_EQ(ask<MSG_YN>(display, REJECT), MSG_PROMPT::MSG_VALUE_NO);
    EXPECT_EQ(ask<MSG_YNC>(display, ACCEPT), MSG_PROMPT::MSG_VALUE_YES);
    EXPECT_EQ(ask<MSG_YNC>(display, REJECT), MSG_PROMPT::MSG_VALUE_CANCEL);
    EXPECT_EQ(ask<MSG_YNC>(display, [](QDialog* dialog) { press(dialog, "No"); }), MSG_PROMPT::MSG_VALUE_NO);
    EXPECT_EQ(ask<MSG_YNC>(display, [](QDialog* dialog) { press(dialog, "Yes"); }),
              MSG_PROMPT::MSG_VALUE_YES);
}

TEST(MIVQ_BOXES, EnterPressesTheFirstButton) {
    MIVQ_MSG_DISPLAY display;
    EXPECT_EQ(ask<MSG_YN>(display, PRESS_ENTER), MSG_PROMPT::MSG_VALUE_YES);
    EXPECT_EQ(ask<NO_YES>(display, PRESS_ENTER), MSG_PROMPT::MSG_VALUE_NO);
    // Enter isn't the same as accept(), which gives OK for this type.
    EXPECT_EQ(ask<MSG_OC>(display, PRESS_ENTER), MSG_PROMPT::MSG_VALUE_CANCEL);
}

TEST(MIVQ_BOXES, PlainBoxShowsNothingWhileBoxesAreOff) {
    when_asked(ACCEPT);
    EXPECT_EQ(mivq_message_box("Text", MSG_PROMPT_TYPE_OK_CANCEL), MSG_PROMPT::MSG_VALUE_OK);
    when_asked(REJECT);
    EXPECT_EQ(mivq_message_box("Text", MSG_PROMPT_TYPE_OK_CANCEL), MSG_PROMPT::MSG_VALUE_CANCEL);
    // No answer is queued from here on, since no dialog should open: the box returns Cancel if it
    // has that button, otherwise OK. The flag is static, so it must be reset for the tests that
    // follow.
    MSG_DISPLAY::m_no_msg_box = true;
    EXPECT_EQ(mivq_message_box("Text", MSG_PROMPT_TYPE_OK_CANCEL), MSG_PROMPT::MSG_VALUE_CANCEL);
    EXPECT_EQ(mivq_message_box("Text", MSG_PROMPT_TYPE_OK), MSG_PROMPT::MSG_VALUE_OK);
    MSG_DISPLAY::m_no_msg_box = false;
}

TEST(MIVQ_BOXES, PlainBoxFailsCommandsAsOtherMessagesDo) {
    for (const MSG_PROMPT_TYPE type : {MSG_PROMPT_TYPE_OK, MSG_PROMPT_TYPE_OK_CANCEL}) {
        const MSG_FAILURES failures;
        when_asked(ACCEPT);
        mivq_message_box("Text", type);
        // Even an accepted box counts as a failure if OK is its only button; with a Cancel button
        // nothing is recorded.
        EXPECT_EQ(failures.get_text(), type == MSG_PROMPT_TYPE_OK ? "Text" : "");
    }
}

TEST(MIVQ_BOXES, OnlyTextsThatAskForPatienceMakeWayForADialog) {
    QWidget window;
    MIVQ_BUSY_DLG busy("Wait");
    for (QWidget* widget : {&window, static_cast<QWidget*>(&busy)})
        widget->show();
    // Looks from inside the dialog, since the busy text is hidden only while the dialog is open.
    when_asked([&](QDialog* dialog) {
        EXPECT_TRUE(window.isVisible());
        EXPECT_FALSE(busy.isVisible());
        dialog->accept();
    });
    MIVQ_DIALOG().exec();
    EXPECT_TRUE(window.isVisible());
    EXPECT_TRUE(busy.isVisible());
}

// As at the start of the program, when its project is gone.
TEST(MIVQ_BOXES, BoxStaysWhenTheSplashScreenGoes) {
    // Made with new, since WA_DeleteOnClose deletes it once it closes.
    auto* splash = new QSplashScreen(QPixmap(10, 10));
    splash->setAttribute(Qt::WA_DeleteOnClose);
    splash->show();
    splash->activateWindow();
    QApplication::processEvents();
    ASSERT_EQ(QApplication::activeWindow(), splash);
    when_asked([splash](QDialog* dialog) {
        // The splash screen was the active window when the box opened; if the box were its child,
        // it would be deleted along with it. The accept waits one more turn of the event loop and
        // has the box as its context, so it is dropped if the box is gone.
        splash->close();
        QTimer::singleShot(0, dialog, &QDialog::accept);
    });
    EXPECT_EQ(mivq_message_box("Text", MSG_PROMPT_TYPE_OK_CANCEL), MSG_PROMPT::MSG_VALUE_OK);
}
