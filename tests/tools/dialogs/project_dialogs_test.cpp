/*
 * Works the dialogs for exporting, creating and copying projects, for revisions and for scripts,
 * then checks the files on disk, the open project and the questions asked. Modal calls block, so a
 * test arms use(), answer() or a timer of its own before the step that opens the dialog, and the
 * action runs inside that dialog's event loop. The count in asked runs on through a test, so later
 * expectations include the earlier questions.
 */
#include "../../sys/hob/project_test.h"

#include <fstream>
#include <QCheckBox>
#include <QFileDialog>
#include <QInputDialog>
#include <QLineEdit>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QPushButton>
#include <tool_functions.h>
#include <zyl_ntfq.h>

namespace {

// Dialogs about projects, in a main window with an open one.
class PROJECT_DIALOGS_TEST : public PROJECT_TEST {
protected:
    // Does something with the next dialog, which then has to close.
    void use(const std::function<void(QDialog*)>& action) {
        // One timer serves all calls, so the former action has to be disconnected or it would run
        // on the next dialog too. The new one is captured by value because use() returns before
        // the timer fires.
        m_use.disconnect();
        QObject::connect(&m_use, &QTimer::timeout, [this, action] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            // Stopped before the action, which may itself open further dialogs: it runs once, and
            // those are left to answer() or another timer.
            m_use.stop();
            action(dialog);
        });
        m_use.start(1);
    }

    void write(const char* name, const std::string& text) const {
        std::ofstream(directory.filePath(name).toStdString()) << text;
    }

    std::string read(const char* name) const {
        QFile file(directory.filePath(name));
        // The text for a file that can't be opened differs from the empty string of an empty file,
        // so a test can tell a deleted file from one without content.
        return file.open(QFile::ReadOnly) ? file.readAll().toStdString() : "(no file)";
    }

private:
    QTimer m_use;
};

} // namespace

TEST_F(PROJECT_DIALOGS_TEST, DatabaseExportOffersADirectoryOfItsOwn) {
    const QString target = directory.filePath("export_db");
    const auto export_to = [&](bool accept) {
        use([&](QDialog* dialog) {
            EXPECT_EQ(static_cast<QFileDialog*>(dialog)->directory(), QDir(target));
            accept ? dialog->accept() : dialog->reject();
        });
        std::string chosen;
        hob_call_tool(TOLM_EXPORT_DB_DLG, main, target, &chosen);
        return QString::fromStdString(chosen);
    };
    // Cancelling comes first. It must return no path and leave no directory, so the accepted run
    // starts from the same state and shows that the directory is made then.
    EXPECT_EQ(export_to(false), "");
    EXPECT_FALSE(QFileInfo::exists(target)) << "nobody wants it";
    EXPECT_EQ(export_to(true), target);
    EXPECT_TRUE(QFileInfo::exists(target));
}

TEST_F(PROJECT_DIALOGS_TEST, NewProjectTakesSettingsOfOthersOnlyWhenTheUserSaysSo) {
    const std::string settings = "set_global_assignment -name TOP_ENTITY kept\n";
    write("second.ksf", settings);
    const auto create = [&](bool share) {
        use([&](QDialog* wizard) {
            wizard->findChild<QLineEdit*>("m_name")->setText("second");
            // The reply has to be ready before accept(), which asks about the existing settings
            // before it returns.
            answer(share);
            wizard->accept();
            if (!share) wizard->reject(); // it stays open for another name
        });
        std::string project;
        return hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, main, &project, directory.path().toStdString(),
                             std::string());
    };
    // The refused run goes first because it must leave the file as it was; the second run then
    // meets the same question and does change it.
    EXPECT_FALSE(create(false));
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(read("second.ksf"), settings);
    EXPECT_NE(PROJ_PROJECT::get_current(), nullptr) << "closed for nothing";
    EXPECT_TRUE(create(true));
    EXPECT_EQ(asked, 2);
    EXPECT_NE(read("second.ksf"), settings);
}

TEST_F(PROJECT_DIALOGS_TEST, NewProjectIsNotProposedBesideAnotherOne) {
    const auto get_proposal = [this] {
        QString proposal;
        use([&](QDialog* wizard) {
            proposal = wizard->findChild<QLineEdit*>("m_directory")->text();
            wizard->reject();
        });
        std::string project;
        hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, main, &project, std::string(), std::string());
        return proposal;
    };
    // This directory holds the open project, so the home directory is proposed. The subdirectory
    // made next has no project file and is proposed itself.
    QDir::setCurrent(directory.path());
    EXPECT_EQ(get_proposal(), QDir::homePath());
    ASSERT_TRUE(QDir::current().mkdir("empty") && QDir::setCurrent("empty"));
    EXPECT_EQ(get_proposal(), directory.filePath("empty"));
}

TEST_F(PROJECT_DIALOGS_TEST, NewProjectThatCannotBeWrittenLeavesNothing) {
    write("locked.ksf", "");
    // The settings exist but can't be written. The wizard therefore asks whether to use them, then
    // finds that they can't be replaced and reports it, which makes two boxes in one accept().
    QFile::setPermissions(directory.filePath("locked.ksf"), QFile::ReadOwner);
    QTimer next; // the question about the settings comes before the message
    QObject::connect(&next, &QTimer::timeout, [&] {
        // Waits until the first question has been counted, then prepares the reply to the error
        // message.
        if (asked != 1) return;
        next.stop();
        answer(true);
    });
    use([&](QDialog* wizard) {
        wizard->findChild<QLineEdit*>("m_name")->setText("locked");
        answer(true);
        next.start(1);
        wizard->accept();
        // The wizard stays open after an error, so it has to be rejected or the call below would
        // not return.
        wizard->reject();
    });
    std::string project;
    EXPECT_FALSE(hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, main, &project, directory.path().toStdString(),
                               std::string()));
    EXPECT_TRUE(question.startsWith("Can't write the project")) << question.toStdString();
    EXPECT_FALSE(QFileInfo::exists(directory.filePath("locked.kpf"))) << "the next try needs the place";
    ASSERT_NE(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_name(), "design") << "closed for nothing";
    EXPECT_FALSE(main->windowTitle().contains("locked"));
}

TEST_F(PROJECT_DIALOGS_TEST, NewProjectLeavesTheOpenOneUntilItsDocumentsMayClose) {
    const QPointer<TEST_WND> document = add_tool(true);
    document->open_file(directory.filePath("a.wdk"));
    document->setWindowModified(true);
    QTimer next; // the wizard comes after the question about the open project
    QObject::connect(&next, &QTimer::timeout, [&] {
        auto* wizard = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        if (!wizard || !wizard->findChild<QLineEdit*>("m_name")) return;
        next.stop();
        wizard->findChild<QLineEdit*>("m_directory")->setText(directory.filePath("new"));
        wizard->findChild<QLineEdit*>("m_name")->setText("created");
        // This reply is for the question that comes when the wizard closes the open project.
        // Refusing it makes the wizard give up without an error message and remove the directory
        // "new" that it had just made.
        answer(false);
        wizard->accept();
        wizard->reject();
    });
    next.start(1);
    answer(true);
    main->on_new_prj_wiz_action();
    EXPECT_EQ(asked, 2);
    // The QPointer becomes null when the window is deleted, so this covers both a closed document
    // and one that lost its changed state.
    EXPECT_TRUE(document && document->isWindowModified());
    ASSERT_NE(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_FALSE(directory.exists("new"));
    document->setWindowModified(false);
}

TEST_F(PROJECT_DIALOGS_TEST, NoWizardOpensWhileTheOpenProjectMayNotClose) {
    struct : NTFQ_NOTIFY_TARGET {
        const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }
        bool on_ntfq_notify(int id, std::uint64_t, bool ok) override {
            // Objects to the notice that comes before a project closes and passes the former
            // result on for others.
            return ok && id != ntfq_get_message(NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE);
        }
    } run;
    QTimer wizard; // comes after the question about the open project
    QObject::connect(&wizard, &QTimer::timeout, [&] {
        // Once the first question is counted, a reply is prepared for a dialog that might still
        // follow. The count staying at 1 shows that none used it.
        if (asked == 0) return;
        wizard.stop();
        answer(false);
    });
    wizard.start(1);
    answer(true);
    main->on_new_prj_wiz_action();
    EXPECT_EQ(asked, 1);
}

TEST_F(PROJECT_DIALOGS_TEST, NewRevisionIsACopyOfTheCurrentOneOrAsksForSettingsThatLieThere) {
    set(ZEB_VARIABLE_TOP_ENTITY, "crossing");
    const std::string settings = "set_global_assignment -name TOP_ENTITY other\n";
    write("one.names", "names");
    write("one.sdc", "constraints");
    write("copy.sdc", "prepared");
    write("theirs.ksf", settings);
    // The dialog is loaded once and stays open for all the steps below, so its list has to follow
    // each revision that is created or deleted.
    const std::unique_ptr<QWidget> dialog(hob_load_tool(TOLM_GET_REVISIONS_DLG)(main));
    const auto create = [&](const char* name, bool share = true) {
        use([&](QDialog* input) {
            // The blanks around the name have to be trimmed, as has_revision() is asked for the
            // name without them.
            static_cast<QInputDialog*>(input)->setTextValue(QString(" %1 ").arg(name));
            input->accept();
            // Here the reply may be prepared after accept(): that only closes the input dialog,
            // and the question comes when the caller goes on.
            answer(share);
        });
        for (auto* button : dialog->findChildren<QPushButton*>())
            if (button->text() == "C&reate...") button->click();
        return PROJ_PROJECT::get_current()->has_revision(name);
    };
    dialog->show();
    // The settings and the names file are copied from the current revision, while the copy.sdc
    // that already lies there keeps its own text.
    EXPECT_TRUE(create("copy"));
    EXPECT_NE(read("copy.ksf").find("crossing"), std::string::npos);
    EXPECT_EQ(read("copy.names"), "names");
    EXPECT_EQ(read("copy.sdc"), "prepared");

    EXPECT_EQ(asked, 0);
    EXPECT_FALSE(create("theirs", false));
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(create("theirs"));
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(read("theirs.ksf"), settings);
    // There is no old.ksf. A simulation file with the revision's name is enough to bring the
    // question.
    write("old.sim.vcd", "simulation");
    EXPECT_FALSE(create("old", false));
    EXPECT_EQ(asked, 3);
    // From here another project file names the revision too, so deleting it here must leave its
    // settings on disk. The revision "copy" has no such second owner and loses its file.
    write("theirs.kpf", "REVISION = theirs\n");
    const auto remove = [&](const char* name) {
        auto* list = dialog->findChild<QListWidget*>("m_list");
        list->setCurrentItem(list->findItems(name, Qt::MatchExactly).value(0));
        answer(true);
        for (auto* button : dialog->findChildren<QPushButton*>())
            if (button->text() == "&Delete") button->click();
        return !PROJ_PROJECT::get_current()->has_revision(name);
    };
    EXPECT_TRUE(remove("theirs"));
    EXPECT_EQ(read("theirs.ksf"), settings) << "the other project needs them";
    EXPECT_TRUE(remove("copy"));
    EXPECT_EQ(read("copy.ksf"), "(no file)");

    EXPECT_FALSE(create("a/b"));
    EXPECT_EQ(question, "A revision can't have the name a/b.");
    EXPECT_TRUE(QTest::qWaitFor([&] { return dialog->isActiveWindow(); })) << "for what is typed next";
}

TEST_F(PROJECT_DIALOGS_TEST, ScriptsShowWhatTheyWriteAndWhereTheyFail) {
    // The first line writes and the second fails, so one run shows both the output and the line
    // number in the message.
    write("try.tcl", "puts seen\nerror broken\n");
    use([&](QDialog* dialog) {
        dialog->findChild<QLineEdit*>()->setText("try.tcl");
        answer(true);
        dialog->accept();
    });
    hob_call_tool(CAWQ_RUN_SCRIPTS_DLG, main);
    // The output is looked up in the main window, as it has to outlast the dialog that started the
    // script.
    const auto* output = main->findChild<QPlainTextEdit*>("tcl_output");
    ASSERT_NE(output, nullptr);
    EXPECT_TRUE(output->isVisible());
    EXPECT_TRUE(output->toPlainText().contains("\nseen\n")) << qPrintable(output->toPlainText());
    EXPECT_TRUE(question.contains("line 2")) << qPrintable(question);
}

TEST_F(PROJECT_DIALOGS_TEST, CopyOfAProjectWaitsForItsChangedDocuments) {
    TEST_WND* document = add_tool(false);
    // The document gets a path without a file being opened, so that there is a place to save it
    // to.
    document->set_filepath(directory.filePath("crossing.wdk").toStdString());
    document->set_untitled(false);
    const auto copy = [&](bool save) {
        // Set again for each run, so that both runs begin with a changed document whatever the one
        // before did to it.
        document->setWindowModified(true);
        use([&](QDialog* dialog) {
            dialog->findChild<QLineEdit*>("m_directory")->setText(directory.filePath("copy"));
            dialog->findChild<QCheckBox*>("m_open")->setChecked(false);
            answer(save);
            dialog->accept();
            // Refusing to save leaves the dialog open, so it has to be closed here for the tool to
            // return.
            if (!save) dialog->reject();
        });
        hob_call_tool(TOLM_COPY_PROJECT_DLG, main);
        return directory.exists("copy/design.kpf");
    };
    EXPECT_FALSE(copy(false));
    EXPECT_EQ(document->saved, QStringList());
    EXPECT_TRUE(copy(true));
    EXPECT_EQ(document->saved, QStringList(directory.filePath("crossing.wdk")));
    EXPECT_EQ(asked, 2);
}

TEST_F(PROJECT_DIALOGS_TEST, NewProjectsAndCopiesMayBePutIntoTheHomeFolder) {
    const QByteArray home = qgetenv("HOME");
    // The typed "~" has to lead into the test directory, where the results can be checked. The
    // former value is put back in the last line, which is reached even after a failed check
    // because the checks between are not assertions.
    qputenv("HOME", directory.path().toUtf8());
    const auto type = [](QDialog* dialog, const char* folder, const char* name) {
        dialog->findChild<QLineEdit*>("m_directory")->setText(folder);
        dialog->findChild<QLineEdit*>("m_name")->setText(name);
    };
    use([&](QDialog* dialog) {
        // The name is typed with its extension here and has to give copied.kpf, without a second
        // extension.
        type(dialog, "~/copy", "copied.kpf");
        dialog->findChild<QCheckBox*>("m_open")->setChecked(false);
        dialog->accept();
    });
    hob_call_tool(TOLM_COPY_PROJECT_DLG, main);
    EXPECT_TRUE(directory.exists("copy/copied.kpf"));
    use([&](QDialog* wizard) {
        type(wizard, "~/new", "created");
        wizard->accept();
    });
    std::string project;
    hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, main, &project, std::string(), std::string());
    EXPECT_EQ(project, directory.filePath("new/created.kpf").toStdString());
    qputenv("HOME", home);
}
