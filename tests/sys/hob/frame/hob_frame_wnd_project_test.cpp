/*
 * Checks how the main window and its tools follow the open project: the revision box, titles,
 * saving, flows and closing. A test changes the project either directly through PROJ_PROJECT or as
 * the user would, through sq2_revision_change() and the window's actions, and then compares the
 * box with the project's own revision. Closing or switching passes through the question about
 * unsaved changes, so a refused question has to leave both project and box as they were. answer()
 * therefore precedes the step that asks, and asked counts the questions of the whole test.
 */
#include "project_test.h"

#include <fstream>
#include <hob_menu.h>
#include <hob_project_menu.h>
#include <kyo_flow.h>
#include <QAbstractItemView>
#include <QCheckBox>
#include <QComboBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QWheelEvent>
#include <zyl_tst.h>

namespace {

// A project with the revisions "one" and "two", open in the main window.
class HOB_FRAME_WND_PROJECT_TEST : public PROJECT_TEST {
protected:
    // The box is filled again after the revision is added, so that each test starts with two
    // entries. A failed ASSERT here makes gtest skip the test body.
    void SetUp() override {
        PROJECT_TEST::SetUp();
        ASSERT_EQ(PROJ_PROJECT::get_current()->add_revision("two"), PROJ_SUCCESS);
        main->populate_sq2_revision();
    }

    // Found by type alone, and findChild() returns the first match: another combo box that comes
    // earlier in main would be taken for this one.
    QComboBox* get_revision_box() const { return main->findChild<QComboBox*>(); }
};

} // namespace

TEST_F(HOB_FRAME_WND_PROJECT_TEST, MainWindowWorksInTheProject) {
    EXPECT_EQ(QDir::current(), directory);
    EXPECT_TRUE(get_revision_box()->isEnabled());
    EXPECT_EQ(get_revision_box()->count(), 2);
    EXPECT_EQ(get_revision_box()->currentText(), "one");
    TEST_WND* tool = add_tool(false);
    // The title gives the path relative to the project's directory, so the folder sub stays
    // visible in it. The [*] is Qt's place for the mark of a modified window.
    tool->open_file(directory.filePath("sub/a.wdk"));
    EXPECT_EQ(tool->windowTitle(), "sub/a.wdk[*]");
    // The change is made in the project and not in the box, so box and title have to follow by
    // themselves.
    EXPECT_EQ(PROJ_PROJECT::set_active_revision("two"), PROJ_SUCCESS);
    EXPECT_EQ(get_revision_box()->currentText(), "two");
    EXPECT_TRUE(main->windowTitle().contains(" - two")) << main->windowTitle().toStdString();
    EXPECT_TRUE(proj_dyn_impl_close_project());
    EXPECT_FALSE(get_revision_box()->isEnabled());
    EXPECT_EQ(get_revision_box()->count(), 0);
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, AFileThatIsOpenAlreadyIsAddedToo) {
    const QString path = directory.filePath("a.v");
    std::ofstream(path.toStdString()) << "module a; endmodule";
    add_tool(true, MIV_CLSID_TED_VERILOG_DOC)->open_file(path);
    // Queued before on_open_action(), which does not return while its dialog is open; the timer
    // fires inside the dialog's own event loop.
    QTimer::singleShot(0, [&] {
        auto* dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
        dialog->setDirectory(directory);
        // fileNameEdit is the object name in Qt's own file dialog, so this needs the dialog made
        // of widgets and not the one of the platform.
        dialog->findChild<QLineEdit*>("fileNameEdit")->setText("a.v");
        dialog->findChild<QCheckBox*>()->setChecked(true);
        // QFileDialog::accept() is protected; as a slot it can still be called by name.
        QMetaObject::invokeMethod(dialog, "accept");
    });
    main->on_open_action();
    EXPECT_TRUE(proj_dyn_impl_close_project());
    // Read after the project has closed, when its assignments have to be on disk. The source is
    // expected relative to the project's directory.
    std::ifstream settings(directory.filePath("one.ksf").toStdString());
    const std::string text(std::istreambuf_iterator<char>(settings), {});
    EXPECT_NE(text.find("SOURCE_FILE a.v"), std::string::npos) << text;
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, NewDesignFileIsNamedAfterTheRevisionWhileThatIsFree) {
    tst_set_regtest_mode(true);
    TEST_WND* tool = add_tool(true, MIV_CLSID_TED_VERILOG_DOC);
    tool->new_file();
    EXPECT_TRUE(tool->on_save_action());
    EXPECT_EQ(tool->get_file_name(), "one.v");
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_revision(), "one");

    // A design file with another extension takes the name as well. one.v exists too by now, from
    // the first save, so the second document has to keep its untitled name.
    std::ofstream("one.vhd") << "the name is taken";
    tool = add_tool(true, MIV_CLSID_TED_VERILOG_DOC);
    tool->new_file();
    const std::string untitled = tool->get_file_name();
    EXPECT_TRUE(tool->on_save_action());
    EXPECT_EQ(tool->get_file_name(), untitled);
    tst_set_regtest_mode(false);
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, NewDocumentBelongsToADirectoryOnceItIsSaved) {
    // From here a bare name made absolute would become "/name", so a slash in the title would show
    // that an unsaved document was given a directory.
    QDir::setCurrent("/");
    TEST_WND* tool = add_tool(false);
    tool->new_file();
    EXPECT_FALSE(tool->windowTitle().contains('/')) << tool->windowTitle().toStdString();
    QAction* add_to_project = tool->get_menu()->get_project_menu()->get_add_cur_file_action();
    add_to_project->setVisible(true);
    EXPECT_FALSE(add_to_project->isEnabled());
    const QString file = directory.filePath("a.wdk");
    std::ofstream(file.toStdString()) << "saved";
    EXPECT_TRUE(tool->save_file(file));
    EXPECT_TRUE(add_to_project->isEnabled());
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, CancelledSaveKeepsTheProjectOpen) {
    TEST_WND* tool = add_tool(true);
    tool->open_file(directory.filePath("a.wdk"));
    tool->setWindowModified(true);
    answer(false);
    EXPECT_FALSE(proj_dyn_impl_close_project());
    EXPECT_EQ(asked, 1);
    ASSERT_NE(PROJ_PROJECT::get_current(), nullptr);
    // Leaves no changes that a later close would have to ask about.
    tool->setWindowModified(false);
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, OneSaveQuestionForEachFlow) {
    TEST_WND* tool = add_tool(true);
    tool->open_file(directory.filePath("a.wdk"));
    tool->setWindowModified(true);
    EXPECT_FALSE(tool->flow_starting_setup(FSTR_FLOW_FITTER, true)) << "tool windows prepare nothing";
    answer(false);
    EXPECT_FALSE(main->flow_starting_setup(FSTR_FLOW_FITTER, true));
    answer(true);
    EXPECT_TRUE(main->flow_starting_setup(FSTR_FLOW_FITTER, true));
    tool->setWindowModified(true);
    // The count shows where questions came: none from the tool's own call, one refused and one
    // accepted in main, and none here although the tool has changes again. That makes 2.
    EXPECT_TRUE(main->flow_starting_setup(FSTR_FLOW_FITTER, true)) << "prepared already";
    EXPECT_EQ(asked, 2);

    // A start that came to nothing leaves the next flow its own question.
    main->ntfq_msg_post_notify_flow_start(0, true);
    // The tool is still modified, because the call before did not save it. With the preparation
    // dropped the question comes back as the third.
    answer(true);
    EXPECT_TRUE(main->flow_starting_setup(FSTR_FLOW_FITTER, true));
    EXPECT_EQ(asked, 3);
    main->set_setup_for_flow_starting(true);
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, WindowIsPreparedWhileAFlowRuns) {
    answer(true);
    EXPECT_FALSE(main->ntfq_msg_pre_notify_flow_start(FSTR_FLOW_FITTER, true)) << "no flow counts as active";
    EXPECT_EQ(asked, 1);

    // Set by the callback, because the expectations inside it would pass unnoticed if the flow did
    // not call it.
    bool ran = false;
    const FLOW_WATCHER watcher([&] {
        ran = true;
        EXPECT_FALSE(get_revision_box()->isEnabled());
        EXPECT_FALSE(main->can_start_flow());
        EXPECT_EQ(PROJ_PROJECT::get_current()->get_report(), hob_get_app()->get_pro_report());
        // The refused close puts a message of its own, the second question after the one for the
        // start without an active flow.
        answer(true);
        EXPECT_FALSE(proj_dyn_impl_close_project()) << "not while a flow runs";
    });
    FLOW_ARGUMENTS arguments;
    arguments.argument = "";
    arguments.flow = FSTR_FLOW_FITTER;
    flow_execute(&arguments);
    EXPECT_TRUE(ran);
    EXPECT_EQ(asked, 2);
    EXPECT_TRUE(get_revision_box()->isEnabled());
    EXPECT_TRUE(main->can_start_flow());
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, RevisionThatCannotBeOpenedLeavesTheOldOne) {
    // The family does not exist, so opening "two" fails after the switch has begun, and "one" has
    // to be open again afterwards.
    std::ofstream(directory.filePath("two.ksf").toStdString())
        << "set_global_assignment -name FAMILY NOSUCH\n";
    ASSERT_TRUE(proj_dyn_impl_close_project());
    const std::string project = directory.filePath("design.kpf").toStdString();
    ASSERT_EQ(PROJ_PROJECT::open(project, "one", false), PROJ_SUCCESS);
    answer(true);
    main->sq2_revision_change("two");
    EXPECT_EQ(asked, 1);
    ASSERT_NE(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_revision(), "one");
    EXPECT_EQ(get_revision_box()->currentText(), "one");
    ASSERT_TRUE(proj_dyn_impl_close_project());
    // Opening the project once more shows that the failed switch was not kept as the project's
    // current revision either.
    EXPECT_EQ(PROJ_PROJECT::open(project, "", false), PROJ_SUCCESS);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_revision(), "one");
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, OnlyAChoiceFromTheOpenListSwitchesTheRevision) {
    QComboBox* box = get_revision_box();
    // A switch closes the project and its windows with it, so a pointer that is still set at the
    // end proves that none took place.
    const QPointer<TEST_WND> tool = add_tool(false);
    // An angle of -120 is one notch down, which moves a plain QComboBox to its next entry even
    // while its list is closed.
    QWheelEvent wheel(QPointF(5, 5), box->mapToGlobal(QPointF(5, 5)), {}, {0, -120}, Qt::NoButton,
                      Qt::NoModifier, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(box, &wheel);
    // In a closed QComboBox each of these keys would pick another entry at once, "t" the entry
    // "two". Here they have to open the list instead, which is hidden again so that the next key
    // meets a closed box.
    for (const auto& [key, text] : {std::pair(Qt::Key_Down, ""), {Qt::Key_End, ""}, {Qt::Key_T, "t"}}) {
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, text);
        QCoreApplication::sendEvent(box, &press);
        EXPECT_TRUE(box->view()->isVisible()) << key;
        box->hidePopup();
    }
    main->sq2_revision_change("one"); // is current already
    settle();
    EXPECT_EQ(box->currentText(), "one");
    EXPECT_TRUE(tool) << "windows close with the project";
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, ProjectDoesNotBecomeItsOwnSource) {
    const QString project = directory.filePath("other.kpf");
    ASSERT_EQ(PROJ_PROJECT::create(project.toStdString(), "", true), PROJ_SUCCESS);
    EXPECT_TRUE(main->open_file(project, true, false, false, true, true));
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_name(), "other");
    // QFileInfo::size() is 0 for an empty file and for an absent one; either way no source
    // assignment was written.
    EXPECT_EQ(QFileInfo(directory.filePath("other.ksf")).size(), 0);
}

// It may have been opened as the current one cannot be.
TEST_F(HOB_FRAME_WND_PROJECT_TEST, AnOpenedRevisionBecomesTheCurrentOneWhenChosen) {
    // The revision chosen below is the open one already, yet the choice still has an effect: the
    // list read from the project starts with "two" afterwards.
    const std::string project = directory.filePath("design.kpf").toStdString();
    ASSERT_EQ(PROJ_PROJECT::open(project, "two", false), PROJ_SUCCESS);
    main->sq2_revision_change("two");
    std::vector<std::string> revisions;
    ZEB_MANAGER::get_zeb_manager()->get_list_of_revisions_for_project(project.c_str(), &revisions);
    EXPECT_EQ(revisions, (std::vector<std::string>{"two", "one"}));
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, RefusedCloseKeepsTheOldRevision) {
    TEST_WND* tool = add_tool(true);
    tool->open_file(directory.filePath("a.wdk"));
    tool->setWindowModified(true);
    // With a real choice the box shows the new text before the window hears of it, so a refusal
    // has to set it back to "one".
    get_revision_box()->setCurrentText("two");
    answer(false);
    main->sq2_revision_change("two");
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_revision(), "one");
    EXPECT_EQ(get_revision_box()->currentText(), "one");
    EXPECT_EQ(asked, 1);

    // Without changes the same switch needs no question and goes through.
    tool->setWindowModified(false);
    main->sq2_revision_change("two");
    ASSERT_NE(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_revision(), "two");
    EXPECT_EQ(get_revision_box()->currentText(), "two");
}

TEST_F(HOB_FRAME_WND_PROJECT_TEST, ARevisionThatOthersTookOutOfTheProjectIsNotShown) {
    // Rewrites the project file while the project is open, so the box still offers "two" although
    // the file no longer names it.
    const auto choose_two = [this](const char* project) {
        std::ofstream(directory.filePath("design.kpf").toStdString()) << project;
        get_revision_box()->setCurrentText("two");
        answer(true);
        main->sq2_revision_change("two");
    };
    choose_two("<<<<<<< HEAD\nREVISION = one\n=======\n");
    EXPECT_TRUE(question.endsWith("line 1 belongs to an unresolved merge")) << question.toStdString();
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(get_revision_box()->currentText(), "one");
    // This file can be read but lacks "two", so the message differs and the box shrinks from two
    // entries to one.
    choose_two("REVISION = one\n");
    EXPECT_EQ(question, "The project's file has no revision two any more.");
    EXPECT_EQ(get_revision_box()->currentText(), "one");
    EXPECT_EQ(get_revision_box()->count(), 1);
}
