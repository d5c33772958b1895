/*
 * Checks what happens to unsaved changes when windows are saved, closed, printed or given a new
 * name. add_modified() supplies a window with something to lose; answer() or press() prepares the
 * replies, and then a close or save runs into the questions. Closing several windows is one
 * decision: a Cancel or a failed save at any point keeps all of them open. Closed windows are
 * deleted later, so the tests hold them in QPointers and call settle() before they look whether a
 * window is gone. Stored settings and global modes outlast a window, so the tests that switch them
 * on put them back at the end.
 */
#include "frame_test.h"

#include <gix_cfgq.h>
#include <hob_file_menu.h>
#include <hob_menu.h>
#include <mivq_native_file_dlg.h>
#include <QCloseEvent>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPrinter>
#include <QPrinterInfo>
#include <QPushButton>
#include <QTemporaryDir>
#include <QWindow>
#include <zyl_tst.h>

namespace {

// Adds press() to the fixture for runs in which several questions need different replies.
class HOB_FRAME_WND_SAVE_TEST : public FRAME_TEST {
protected:
    TEST_WND* add_modified(bool detached, const QString& path) {
        TEST_WND* tool = add_tool(detached);
        tool->open_file(path);
        tool->setWindowModified(true);
        return tool;
    }

    // Answers the next questions with these buttons.
    void press(const QStringList& buttons) {
        // The timer looks for a modal box and clicks the button whose text, without '&', equals
        // the first entry. Entries that are left over afterwards mean that fewer questions came
        // than expected, which is why tests check that the list is empty.
        m_buttons = buttons;
        // Without this a second press() would leave two handlers on the timer, and one tick could
        // use up two replies.
        m_press.disconnect();
        QObject::connect(&m_press, &QTimer::timeout, [this] {
            const QWidget* box = QApplication::activeModalWidget();
            // While no box is open the loop runs over an empty list, and the timer simply tries
            // again at the next tick.
            for (QPushButton* button : box ? box->findChildren<QPushButton*>() : QList<QPushButton*>())
                if (!m_buttons.isEmpty() && button->text().remove('&') == m_buttons.constFirst()) {
                    // Removed before the click, so that whatever the click sets off already finds
                    // the next entry. The return keeps one tick to one click.
                    m_buttons.removeFirst();
                    button->click();
                    return;
                }
        });
        m_press.start(1);
    }

    QStringList m_buttons; // not pressed yet

private:
    QTimer m_press;
};

} // namespace

TEST_F(HOB_FRAME_WND_SAVE_TEST, ModifiedWindowAsksAlsoWhileItIsMinimized) {
    TEST_WND* tool = add_modified(false, "/tmp/a.wdk");
    // Windows shown as tabs are not minimized one by one, so the area is changed first.
    // parentWidget() is the sub window around the tool.
    main->get_mdi_area()->setViewMode(QMdiArea::SubWindowView);
    tool->parentWidget()->showMinimized();
    answer(false);
    EXPECT_FALSE(tool->save_modified(true));
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(question.startsWith("'/tmp/a.wdk' ")) << "there may be one in another folder";
    // With false it saves without a question: asked is still 1 below.
    EXPECT_TRUE(tool->save_modified(false));
    EXPECT_EQ(tool->saved, QStringList({"/tmp/a.wdk"}));
    EXPECT_TRUE(tool->save_modified(true)) << "nothing left to save";
    EXPECT_EQ(asked, 1);
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, FailedSaveKeepsTheWindowOpenAndModified) {
    const QPointer<TEST_WND> tool = add_modified(false, "/tmp/a.wdk");
    tool->can_save = false;
    answer(true);
    // The answer is to save, but the save fails, so the close has to be refused or the changes
    // would be lost.
    EXPECT_FALSE(tool->parentWidget()->close());
    ASSERT_TRUE(tool);
    EXPECT_TRUE(tool->isWindowModified());
    tool->can_save = true;
    answer(true);
    EXPECT_TRUE(tool->parentWidget()->close());
    // The closed window is deleted by the event loop, which has not run yet, so it can still be
    // called here.
    EXPECT_TRUE(tool->save_modified(true)) << "closed windows are not asked again";
    EXPECT_EQ(asked, 2);
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, GivenUpChangesCountNoMore) {
    const QPointer<TEST_WND> tool = add_modified(false, "/tmp/a.wdk");
    // The argument does not settle it: the action stays enabled as long as a window with changes
    // is open.
    main->enable_save_all_action(false);
    const QAction* save_all = main->get_menu()->get_file_menu()->get_save_all_action();
    EXPECT_TRUE(save_all->isEnabled());
    // "No" closes without saving, and from then on the window's changes must not keep Save All
    // enabled.
    press({"No"});
    EXPECT_TRUE(tool->parentWidget()->close());
    EXPECT_TRUE(tool->saved.isEmpty());
    EXPECT_FALSE(save_all->isEnabled());
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, AToolByItselfLeavesTheSuiteItsLastProject) {
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    key.set_value(CFGQ_HOB_CURRENT_PROJECT, "a.kpf");
    // The entry is written once, before the loop. The tool by itself has to leave it alone, or the
    // second window would find nothing to change.
    for (const auto& [state, project] :
         {std::pair(HOB_FW_MAIN, "a.kpf"), {HOB_FW_KETTRIC_MAIN, ""}}) { // which was closed there
        TEST_WND window(get_info(MIV_CLSID_PJM_PROJECT), state);
        EXPECT_TRUE(window.close());
        EXPECT_EQ(key.value(CFGQ_HOB_CURRENT_PROJECT).toString(), project);
    }
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, AllWindowsCloseOrNone) {
    // The questions come in the order a, b, unwritable. "Yes, No, Cancel" saves a, gives up b and
    // stops at the third, so everything stays open and b and the third are still changed. "No,
    // Yes, Yes" saves b but fails on the third, which leaves a and the third changed.
    struct CASE {
        QStringList answers;
        QStringList changed; // afterwards
    };
    const QString a = "/tmp/a.wdk", b = "/tmp/b.wdk", unwritable = "/tmp/c.wdk";
    for (const auto& [answers, changed] : {CASE{{"Cancel"}, {a, b, unwritable}},
                                           {{"No", "Cancel"}, {a, b, unwritable}},
                                           {{"Yes", "No", "Cancel"}, {b, unwritable}},
                                           {{"No", "Yes", "Yes"}, {a, unwritable}},
                                           {{"No", "Yes", "No"}, {}}}) {
        SCOPED_TRACE(answers.join(' ').toStdString());
        // It has no changes and is not asked about, but it too must stay when a later question is
        // cancelled: no window may close before all the replies are in.
        const QPointer<TEST_WND> clean = add_tool(true);
        const QPointer<TEST_WND> tools[] = {add_modified(true, a), add_modified(true, b),
                                            add_modified(false, unwritable)};
        tools[2]->can_save = false;
        press(answers);
        EXPECT_EQ(main->close_all_windows(FIO_CLSID_NULL), changed.isEmpty());
        EXPECT_TRUE(m_buttons.isEmpty()) << "asked too little";
        settle();
        EXPECT_EQ(clean.isNull(), changed.isEmpty());
        QStringList still_changed;
        for (const auto& tool : tools) {
            EXPECT_EQ(tool.isNull(), changed.isEmpty());
            // After a complete close the pointers are null, so this part runs just for the cases
            // that were stopped.
            if (!tool || !tool->isWindowModified()) continue;
            still_changed.append(tool->get_qstring_filepath());
            // A "No" counts for that one attempt. After a Cancel the window has to ask again, or
            // its next close would lose the changes silently.
            press({"Cancel"});
            EXPECT_FALSE(tool->parentWidget()->close()) << "asks as before";
            tool->setWindowModified(false);
        }
        EXPECT_EQ(still_changed, changed);
        // Clears up for the next case; no window has changes now, so no question comes.
        EXPECT_TRUE(main->close_all_windows(FIO_CLSID_NULL));
        EXPECT_TRUE(main->get_detached_list()->isEmpty());
        settle();
    }
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, AWindowThatChangesWhileAnotherOneAsksIsAskedAboutToo) {
    const QPointer<TEST_WND> late = add_tool(true);
    const QPointer<TEST_WND> gone = add_tool(false);
    const QPointer<TEST_WND> changed = add_modified(true, "/tmp/a.wdk");
    // Fires inside the first question, the one about a.wdk. While it waits, late becomes modified
    // and gone is deleted, so the windows have to be looked at again after each reply instead of
    // being worked off from an old list.
    QTimer::singleShot(0, qApp, [&] {
        late->setWindowModified(true);
        delete gone->parentWidget();
    });
    // "No" is for a.wdk and "Cancel" for late, which had no changes when the closing began.
    press({"No", "Cancel"});
    EXPECT_FALSE(main->close_all_windows(FIO_CLSID_NULL));
    EXPECT_TRUE(m_buttons.isEmpty());
    settle();
    EXPECT_TRUE(late && changed);
    press({"No", "Yes"});
    EXPECT_TRUE(main->close_all_windows(FIO_CLSID_NULL));
}

// Who chose Exit may click the window's cross while the question waits.
TEST_F(HOB_FRAME_WND_SAVE_TEST, ASecondWishToCloseLeavesTheQuestionOpen) {
    TEST_WND* tool = add_modified(false, "/tmp/a.wdk");
    QTimer::singleShot(0, qApp, [this] {
        auto* question = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        ASSERT_TRUE(question);
        // Sent to the QWindow, where the platform delivers a click on the cross, while
        // main->close() is still waiting below for the reply.
        QCloseEvent cross;
        QCoreApplication::sendEvent(main->windowHandle(), &cross);
        EXPECT_FALSE(cross.isAccepted());
        EXPECT_TRUE(question->isVisible());
        // Ends the question as Cancel does, which lets the waiting close() return false.
        question->reject();
    });
    EXPECT_FALSE(main->close());
    EXPECT_TRUE(main->isVisible());
    tool->setWindowModified(false);
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, ProgramClosesWhileNobodyIsAsked) {
    const QPointer<TEST_WND> changed = add_modified(true, "/tmp/a.wdk");
    // With message boxes off nobody can agree to lose the changes, so the close is refused. The
    // flag is static and would reach the tests that follow, hence the reset at the end.
    MSG_DISPLAY::m_no_msg_box = true;
    EXPECT_FALSE(main->close()) << "the document has changes to lose";
    changed->setWindowModified(false);
    EXPECT_TRUE(main->close());
    MSG_DISPLAY::m_no_msg_box = false;
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, SavedDocumentIsPrintedUnderItsNewName) {
    if (!QPrinterInfo::defaultPrinter().isNull()) GTEST_SKIP() << "pages go to the printer";
    TEST_WND* tool = add_tool(false);
    tool->open_file("/tmp/a.wdk");
    EXPECT_EQ(tool->get_printer()->outputFileName(), "/tmp/a.pdf");
    // The printer's file follows the document: a.wdk gives a.pdf, and after saving under b.wdk it
    // is b.pdf.
    tool->save_file("/tmp/b.wdk");
    EXPECT_EQ(tool->get_printer()->outputFileName(), "/tmp/b.pdf");
    // A name that was set by hand is not derived from the document, so the next save must leave
    // it.
    tool->get_printer()->setOutputFileName("/tmp/mine.pdf");
    tool->save_file("/tmp/c.wdk");
    EXPECT_EQ(tool->get_printer()->outputFileName(), "/tmp/mine.pdf");
}

// Qt would write it into the home folder, without a question.
TEST_F(HOB_FRAME_WND_SAVE_TEST, ABareNameIsPrintedIntoTheCurrentFolder) {
    if (!QPrinterInfo::defaultPrinter().isNull()) GTEST_SKIP() << "pages go to the printer";
    TEST_WND* tool = add_tool(false);
    const auto answer_with = [](const char* name) {
        // The inner lambda copies the pointer, because the timer fires after answer_with() has
        // returned. It must be queued before the dialog opens, as the dialog blocks.
        QTimer::singleShot(0, [name] {
            const QWidget* dialog = QApplication::activeModalWidget();
            dialog->findChild<QLineEdit*>("filename")->setText(name);
            dialog->findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Ok)->click();
        });
    };
    // "printed" gets .pdf appended. In "ampel 2.0" the part after the dot is no file type, so .pdf
    // is appended there too, while .ps is kept.
    const std::pair<const char*, const char*> names[] = {
        {"printed", "printed.pdf"}, {"ampel 2.0", "ampel 2.0.pdf"}, {"printed.ps", "printed.ps"}};
    for (const auto& [typed, written] : names) {
        answer_with(typed);
        tool->on_print_action();
        EXPECT_EQ(tool->get_printer()->outputFileName(), QDir::current().filePath(written));
    }
    // Two dialogs are nested here. This runs inside the preview and queues the reply first,
    // because triggering Print opens the print dialog and waits in it.
    QTimer::singleShot(0, [&] {
        answer_with("previewed.PDF");
        for (QAction* action : QApplication::activeModalWidget()->findChildren<QAction*>())
            if (action->text() == "Print") action->trigger();
    });
    tool->on_print_preview_action();
    EXPECT_EQ(tool->get_printer()->outputFileName(), QDir::current().filePath("previewed.PDF"));
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, PreviewShowsAllPagesWhateverWasPrintedLast) {
    TEST_WND* tool = add_tool(false);
    // Stands for an earlier print of pages 2 to 3. In the preview fromPage() has to be 0, which in
    // Qt means that no range is set.
    tool->get_printer()->setPrintRange(QPrinter::PageRange);
    tool->get_printer()->setFromTo(2, 3);
    QTimer::singleShot(0, [&] {
        EXPECT_EQ(tool->get_printer()->fromPage(), 0);
        QApplication::activeModalWidget()->close();
    });
    tool->on_print_preview_action();
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, StartScreenStaysUnlessItsClassIsAskedFor) {
    constexpr GUID START_SCREEN = MIV_CLSID_SSCQ_DEFAULT_DOC;
    const QPointer<TEST_WND> start_screen = add_tool(false, START_SCREEN);
    const QPointer<TEST_WND> caller = add_tool(true);
    const QPointer<TEST_WND> other = add_tool(true);
    // One window of the three goes: the caller spares itself, and the start screen stays although
    // its class is passed.
    EXPECT_TRUE(caller->close_all_windows(START_SCREEN));
    settle();
    EXPECT_TRUE(start_screen) << "the user did not ask for it";
    EXPECT_TRUE(caller);
    EXPECT_FALSE(other);
    const QString name =
        QString::fromStdString(gen_get_module_filename()) + CFGQ_PJM_CLOSE_WELCOME_SCREEN_AFTER_PROJECT_LOAD;
    // With the setting on, the class still decides: FIO_CLSID_NULL leaves the start screen open
    // and START_SCREEN closes it.
    CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(name, true);
    EXPECT_TRUE(main->close_all_windows(FIO_CLSID_NULL));
    settle();
    EXPECT_TRUE(start_screen);
    EXPECT_FALSE(caller);
    EXPECT_TRUE(main->close_all_windows(START_SCREEN));
    settle();
    EXPECT_FALSE(start_screen);
    CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(name, false);

    // The setting is off again, yet closing main has to take a detached start screen along.
    const QPointer<TEST_WND> detached = add_tool(true, START_SCREEN);
    answer(true);
    EXPECT_TRUE(main->close());
    settle();
    EXPECT_FALSE(detached) << "the program would go on without its main window";
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, SaveAsTakesTheNewNameOnlyWhenTheFileWasWritten) {
    const QTemporaryDir directory;
    tst_set_regtest_mode(true);
    TEST_WND* tool = add_tool(true);
    tool->new_file();
    tool->setWindowModified(true);
    tool->can_save = false;
    // Has no extension, so the path that is tried must end in .wdk. saved lists attempts, which is
    // how a failed save can be checked as well.
    const std::string target = directory.filePath("session").toStdString();
    EXPECT_FALSE(tool->save_as(target));
    EXPECT_EQ(tool->saved, QStringList({directory.filePath("session.wdk")})) << "with the tool's extension";
    EXPECT_TRUE(tool->isWindowModified());
    EXPECT_EQ(tool->get_qstring_filepath(), "");

    tool->can_save = true;
    // Turns down the one question that follows the successful save; the new path is kept
    // regardless.
    answer(false); // no new project
    EXPECT_TRUE(tool->save_as(target));
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(tool->get_qstring_filepath(), directory.filePath("session.wdk"));
    EXPECT_EQ(tool->get_clsid(), MIV_CLSID_BRE_DEFAULT_DOC);
    EXPECT_EQ(main->get_menu()->get_file_menu()->get_file_actions()[0]->text(),
              "&1 " + directory.filePath("session.wdk"));

    answer(false);
    EXPECT_TRUE(tool->save_as(directory.filePath("notes.txt").toStdString()));
    EXPECT_EQ(tool->get_clsid(), MIV_CLSID_BRE_DEFAULT_DOC) << "a text file does not make it a text editor";

    TEST_WND* editor = add_tool(true, MIV_CLSID_TED_DEFAULT_DOC);
    editor->new_file();
    // The failing pass comes first, while the editor still has its default class. A .v name may
    // change the class to Verilog only once the file is written.
    for (const bool can_save : {false, true}) {
        editor->can_save = can_save;
        answer(false);
        EXPECT_EQ(editor->save_as(directory.filePath("top.v").toStdString()), can_save);
        EXPECT_EQ(editor->get_clsid(), can_save ? MIV_CLSID_TED_VERILOG_DOC : MIV_CLSID_TED_DEFAULT_DOC);
    }
    tst_set_regtest_mode(false);
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, ToolAsItsOwnProgramSavesWithoutAskingForProjects) {
    const QTemporaryDir directory;
    TEST_WND tool(get_info(MIV_CLSID_BRE_DEFAULT_DOC), HOB_FW_MAIN);
    tool.new_file();
    // Starts as true so that the check below fails if the dialog did not appear and the lambda did
    // not run.
    bool has_box = true;
    QTimer::singleShot(0, qApp, [&] {
        auto* dialog = qobject_cast<MIVQ_NATIVE_FILE_DLG*>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        has_box = dialog->get_check_box() != nullptr;
        dialog->selectFile(directory.filePath("session"));
        // accept() is public in QDialog but protected in QFileDialog, so the call goes through the
        // base class.
        static_cast<QDialog*>(dialog)->accept();
    });
    EXPECT_TRUE(tool.save_as(FIO_PATH()));
    EXPECT_FALSE(has_box);
    EXPECT_EQ(asked, 0);
    EXPECT_EQ(tool.get_qstring_filepath(), directory.filePath("session.wdk"));
}

TEST_F(HOB_FRAME_WND_SAVE_TEST, OpenFilesAreFoundByPathButNotUntitledOnes) {
    TEST_WND* tool = add_tool(true);
    tool->new_file();
    // An untitled name is no path, so looking it up must not find the window.
    EXPECT_FALSE(main->find_open_file(QString::fromStdString(tool->get_file_name()), true));
    // The path is cleaned before it is compared: /tmp/x/../a.wdk is found as /tmp/a.wdk. Case
    // counts, so A.wdk is another file.
    tool->open_file("/tmp/x/../a.wdk");
    EXPECT_TRUE(tool->find_open_file("/tmp/a.wdk", true));
    EXPECT_FALSE(tool->find_open_file("/tmp/A.wdk", true));
}
