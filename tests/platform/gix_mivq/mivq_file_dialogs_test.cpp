/*
 * Drives the file dialogs, the file field and the filter strings the way a user or a script would,
 * mostly by putting text into the dialog's first line edit and accepting it. Temporary directories
 * supply real files and folders, because the dialogs decide by what exists on disk. The results
 * are read back through selectedFiles(), result() and directory().
 */
#include <gtest/gtest.h>
#include <mivq_filter.h>
#include <mivq_line_edit_browse_button.h>
#include <mivq_native_file_dlg.h>
#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QTemporaryDir>
#include <QTest>

TEST(MIVQ_FILE_DIALOGS, SpecialModesAddTheirQuestions) {
    const struct {
        int mode;
        const char* check_box;
        bool open_as;
    } cases[] = {
        {0, nullptr, false},
        {1, "Add file to current project", true},
        {2, "Add file to current project", false},
        {3, "Create new project based on this file", false},
    };
    // One dialog serves all modes in turn, so each call must also take away what the former mode
    // added: mode 2 follows mode 1 and must have lost the combo box.
    MIVQ_NATIVE_FILE_DLG dialog;
    for (const auto& test : cases) {
        dialog.set_special_mode(test.mode);
        ASSERT_EQ(dialog.get_check_box() != nullptr, test.check_box != nullptr) << test.mode;
        if (test.check_box) {
            EXPECT_EQ(dialog.get_check_box()->text(), test.check_box);
        }
        EXPECT_EQ(dialog.get_open_as_combo() != nullptr, test.open_as) << test.mode;
    }
}

TEST(MIVQ_FILE_DIALOGS, ScriptsFindTheNameInTheFirstLineEdit) {
    MIVQ_FILE_DLG dialog;
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setDirectory(QDir::temp());
    // findChild returns the first match, so the name field has to stay the first QLineEdit in the
    // dialog for scripts to find it.
    dialog.findChild<QLineEdit*>()->setText("typed.wdk");
    ASSERT_EQ(dialog.selectedFiles().size(), 1);
    EXPECT_TRUE(dialog.selectedFiles().constFirst().endsWith("/typed.wdk"));
}

TEST(MIVQ_FILE_DIALOGS, NamesWithDotsGetTheExtensionToo) {
    const QTemporaryDir directory;
    const QDir folder(directory.filePath("out.v"));
    // The folder's own name has a dot, so it could be mistaken for a file name with an extension.
    ASSERT_TRUE(folder.mkpath("."));
    ASSERT_TRUE(QFile(folder.filePath("kept v1.2")).open(QFile::WriteOnly));
    const std::pair<const char*, const char*> cases[] = {
        {"crossing", "crossing.wdk"},
        {"crossing v1.2", "crossing v1.2.wdk"},
        {"crossing.WDK", "crossing.WDK"},
        {"crossing v1.2.wdk", "crossing v1.2.wdk"},
        {"crossing.backup", "crossing.backup.wdk"},
        {"crossing.txt", "crossing.txt.wdk"},
        {"\"crossing.csv\"", "crossing.csv.wdk"},
        {"crossing.old", "crossing.old"},
        {"kept v1.2", "kept v1.2.wdk"},
    };
    // The suffix is added unless the name already ends in one that the first filter lists, in
    // either case of letters. So "crossing.WDK" and "crossing.old" stay, while "crossing.txt"
    // becomes "crossing.txt.wdk". Quotes around a name are dropped first, and "kept v1.2" gets the
    // suffix although a file of that very name exists.
    for (const auto& [typed, chosen] : cases) {
        MIVQ_FILE_DLG dialog;
        dialog.setAcceptMode(QFileDialog::AcceptSave);
        // Without this option a question about an existing file could hold up the test.
        dialog.setOption(QFileDialog::DontConfirmOverwrite);
        dialog.setNameFilters({"Sessions (*.wdk *.old)", "*.sof"});
        dialog.setDefaultSuffix("wdk");
        dialog.setDirectory(directory.path());
        // Accepting "out.v" must enter that folder and leave the dialog open, which the check at
        // the start of the second round proves. The second text is then taken as a file inside it.
        for (const char* text : {"out.v", typed}) {
            EXPECT_EQ(dialog.result(), QDialog::Rejected);
            dialog.findChild<QLineEdit*>()->setText(text);
            // accept() is protected in QFileDialog but public in QDialog; being virtual, the call
            // still reaches the dialog's own version.
            static_cast<QDialog&>(dialog).accept();
        }
        EXPECT_EQ(dialog.result(), QDialog::Accepted);
        EXPECT_EQ(dialog.selectedFiles(), QStringList(folder.filePath(chosen)));
    }
}

TEST(MIVQ_FILE_DIALOGS, BeginWhereTheDocumentLiesElseInTheCurrentDirectory) {
    const auto get_first = [](QWidget* parent) { return MIVQ_FILE_DLG(parent).directory().path(); };
    QWidget window;
    QWidget inside(&window);
    MIVQ_FILE_DLG used;
    used.setDirectory(QDir::root()); // which Qt remembers for the next one
    EXPECT_EQ(get_first(&inside), QDir::currentPath());
    // The path is set on the window, yet the dialog's parent is a child of it, so the search has
    // to go up to the window.
    window.setWindowFilePath(QDir::temp().filePath("a.wdk"));
    EXPECT_EQ(get_first(&inside), QDir::tempPath());
}

TEST(MIVQ_FILE_DIALOGS, TheListOfFittingNamesGoesWithTheDialog) {
    const QTemporaryDir directory;
    ASSERT_TRUE(QFile(directory.filePath("long.tcl")).open(QFile::WriteOnly));
    MIVQ_FILE_DLG dialog;
    dialog.setDirectory(directory.path());
    dialog.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
    QTest::keyClicks(dialog.findChild<QLineEdit*>(), "long.tcl");
    // The completer opens its popup after a delay, hence the wait.
    ASSERT_TRUE(QTest::qWaitFor([] { return QApplication::activePopupWidget(); }));
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Return);
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
    // Return in the popup accepts the dialog, and the popup must not outlive it on the screen.
    EXPECT_EQ(QApplication::activePopupWidget(), nullptr);
}

TEST(MIVQ_FILE_DIALOGS, AFileFieldThatGoesTellsNothing) {
    int told = 0;
    auto* field = new MIVQ_LINE_EDIT_BROWSE_BUTTON;
    QObject::connect(field, &MIVQ_LINE_EDIT_BROWSE_BUTTON::browse_editing_finished, [&] { ++told; });
    field->show();
    field->activateWindow();
    field->setFocus();
    QCoreApplication::processEvents();
    ASSERT_TRUE(field->hasFocus());
    // Deleting a field that has the focus makes it lose the focus, which must not count as the end
    // of editing. The focus is asserted before, since the test would prove nothing without it.
    delete field;
    EXPECT_EQ(told, 0);
}

TEST(MIVQ_FILE_DIALOGS, ATypedPathMayBeginWithTheHomeFolder) {
    const QString home = QDir::homePath();
    const struct {
        QString typed, path;
    } cases[] = {
        {"~/my data/a.csv", home + "/my data/a.csv"},
        {"~", home + '/'},
        {"~a", "~a"},
        {"a/~/b", "a/~/b"},
    };
    MIVQ_LINE_EDIT_BROWSE_BUTTON field;
    // The tilde is replaced just when it stands alone or before a slash at the very start; "~a"
    // and "a/~/b" are ordinary names.
    for (const auto& test : cases) {
        field.set_text(test.typed);
        EXPECT_EQ(field.text(), test.path);
    }
}

TEST(MIVQ_FILE_DIALOGS, FiltersListTheExtensionsOfTheirTypes) {
    EXPECT_EQ(mivq_create_filter("Projects", {FIO_FILE_TYPE_PROJECT, FIO_FILE_TYPE_ARCHIVE}),
              "Projects (*.kpf *.kar)");
    const QString analyzer = mivq_create_filter(FIO_FILE_TYPE_FLAG_ANALYZER);
    EXPECT_TRUE(analyzer.contains("*.wdk")) << analyzer.toStdString();
    const QString memory = mivq_create_filter(FIO_FILE_TYPE_FLAG_ALL, "Memory Files", FIO_EDITOR_TYPE_MEMORY);
    EXPECT_TRUE(memory.startsWith("Memory Files (*.")) << memory.toStdString();
    // The editor type narrows the list, so an extension of another type must not appear although
    // the flag asks for all.
    EXPECT_FALSE(memory.contains("*.wdk")) << memory.toStdString();
}
