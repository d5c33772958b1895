/*
 * Checks how the frame manager picks a tool for a file or class id, opens its window attached or
 * detached, and brings an open window to front instead of making a second one. Further tests cover
 * focus, maximized windows, workspaces, unloading of tool libraries and the hand-over of text
 * files to an external editor. Closed windows live on until the event loop runs, so tests call
 * settle() before they count windows or look at libraries. Behaviour depends on stored settings,
 * which the fixture deletes before each test.
 */
#include "text_editor_test.h"

#include <gix_cfgq.h>
#include <hob_locate.h>
#include <hob_path.h>
#include <hob_workspace.h>
#include <mivq_tool_bar.h>
#include <QFile>
#include <set>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_thr.h>

namespace {

class HOB_FRAME_MGR_TEST : public TEXT_EDITOR_TEST {
protected:
    void SetUp() override {
        TEXT_EDITOR_TEST::SetUp();
        // Settings left by an earlier test, such as a detached window or an external editor, would
        // change where files open.
        CFGQ_REGISTRY::delete_current_settings();
    }

    HOB_FRAME_MGR* mgr = hob_get_app()->get_frame_wnd_mgr();
};

} // namespace

TEST_F(HOB_FRAME_MGR_TEST, RegistryNamesEveryToolOnce) {
    EXPECT_EQ(HOB_FRAME_MGR::get_size(), 111);
    EXPECT_EQ(HOB_FRAME_MGR::get_frame_info_order(0)->get_clsid(), MIV_CLSID_PJM_PROJECT);
    // The class id is the key for opening a tool, so a second entry with the same one would be
    // ambiguous.
    std::set<std::string> clsids;
    for (int i = 0; i < HOB_FRAME_MGR::get_size(); ++i) {
        const HOB_FRAME_INFO* info = HOB_FRAME_MGR::get_frame_info_order(i);
        EXPECT_TRUE(clsids.insert(fio_clsid_to_str(info->get_clsid())).second) << i;
        EXPECT_FALSE(info->get_server_name().empty()) << i;
        EXPECT_FALSE(info->get_app_name().empty()) << i;
    }
    // Entry 16 must be found by file extension, here in capitals, and by application name alike.
    // Both lookups give the same pointer, not an equal copy.
    const HOB_FRAME_INFO* analyzer = HOB_FRAME_MGR::get_frame_info_order(16);
    EXPECT_EQ(analyzer, mgr->get_frame_info(QString("/a/b.WDK")));
    EXPECT_EQ(analyzer, mgr->get_frame_info_from_app_name("wendrak ii logic analyzer"));
    EXPECT_EQ(analyzer->get_server_name(), "kep_breq");
    EXPECT_TRUE(analyzer->get_save_as_list()->empty());
    // No name and an unknown extension both give null, so callers must check.
    EXPECT_EQ(mgr->get_frame_info(QString()), nullptr);
    EXPECT_EQ(mgr->get_frame_info(QString("a.unknown")), nullptr);
}

TEST_F(HOB_FRAME_MGR_TEST, UntitledNamesAreNumbered) {
    HOB_FRAME_INFO info(MIV_CLSID_BRE_DEFAULT_DOC, "", true, true, true, true, "wdk", MIVQ_ICON_ANALYZER, 0,
                        "", true, true, true, true, false, "", "");
    info.reset_untitled_count();
    EXPECT_EQ(info.get_untitled(), "wdk1.wdk");
    EXPECT_EQ(info.get_untitled(), "wdk2.wdk");
    // The count goes back by one number and not to the start: after wdk2 the next name is wdk2
    // again. The reset of the fresh object above had nothing to take back, so that one began with
    // wdk1.
    info.reset_untitled_count();
    EXPECT_EQ(info.get_untitled(), "wdk2.wdk");
    const QString old_directory = QDir::currentPath();
    // The name is looked up in the current directory. With wdk3.wdk lying there, the number 3 is
    // skipped.
    QDir::setCurrent(QFileInfo(write("wdk3.wdk")).path());
    EXPECT_EQ(info.get_untitled(), "wdk4.wdk") << "the file may hold captures";
    QDir::setCurrent(old_directory);
    // Without a class id and an extension there is nothing to build a name from, so it stays
    // empty.
    HOB_FRAME_INFO nameless(FIO_CLSID_NULL, "", true, true, true, true, "", MIVQ_ICON_ANALYZER, 0, "", true,
                            true, true, true, false, "", "");
    EXPECT_EQ(nameless.get_file_type(), 0);
    EXPECT_EQ(nameless.get_untitled(), "");
}

TEST_F(HOB_FRAME_MGR_TEST, FilesOpenInTheWindowOfTheirKind) {
    const QString file = write("a.v");
    // The first flag asks for the file as text, the second for a detached window.
    HOB_FRAME_WND* window = mgr->open_frame_with_file(file, false, false);
    ASSERT_NE(window, nullptr);
    EXPECT_EQ(window->get_clsid(), MIV_CLSID_TED_VERILOG_DOC);
    EXPECT_EQ(window->get_state(), HOB_FW_KETTRIC_ATTACHED);
    EXPECT_EQ(main->get_active_window(), window);
    EXPECT_EQ(main->focusWidget(), window->centralWidget());
    EXPECT_EQ(window->parentWidget()->windowIcon().cacheKey(), window->windowIcon().cacheKey());
    // Once more only brings the window to front, with the focus, which else would bring back the other one.
    ASSERT_TRUE(mgr->open_file(write("other.v"), false, false, true));
    EXPECT_FALSE(window->isAncestorOf(main->focusWidget()));
    // False here means that no new window was made, not that something failed: the existing one
    // still comes to front.
    EXPECT_FALSE(mgr->open_file(file, false, false, true));
    EXPECT_EQ(main->get_active_window(), window);
    EXPECT_TRUE(window->isAncestorOf(main->focusWidget()));
    EXPECT_EQ(mgr->get_opened_frame_wnd_list(std::string("pov_tedq")).size(), 2);

    // As text, a file opens whatever its kind; one without a kind does anyway.
    window = mgr->open_frame_with_file(write("b.wdk"), true, true);
    ASSERT_NE(window, nullptr);
    EXPECT_EQ(window->get_clsid(), MIV_CLSID_TED_DEFAULT_DOC);
    EXPECT_EQ(window->get_state(), HOB_FW_KETTRIC_DETACHED);
    EXPECT_TRUE(mgr->open_file(write("c.unknown"), false, false, true));

    // Neither of these two gets a window. The four counted after settle() are a.v, other.v, b.wdk
    // and c.unknown.
    EXPECT_FALSE(mgr->open_file(write("refused.v"), false, false, true));
    EXPECT_FALSE(mgr->open_file("", false, false, true));
    settle();
    EXPECT_EQ(mgr->get_opened_frame_wnd_list(std::string("pov_tedq")).size(), 4);
}

// The document that has the focus comes to front when a dialog closes.
TEST_F(HOB_FRAME_MGR_TEST, FrontDocumentHasTheFocusAlsoWhileItIsInTheMaking) {
    QWidget keys; // get into their document later
    keys.setFocusPolicy(Qt::StrongFocus);
    for (int i = 0; i < 2; ++i) {
        TEST_WND* window = add_tool(false);
        window->setCentralWidget(new QWidget);
        // The proxy isn't inside the window yet, so activation can give the focus to nothing
        // better than the window itself. Once keys is moved into the document, the focus has to
        // follow.
        window->centralWidget()->setFocusProxy(&keys);
        window->activate_window();
        EXPECT_EQ(main->focusWidget(), window);
        keys.setParent(window->centralWidget());
        settle();
        EXPECT_EQ(main->focusWidget(), &keys);
        // Taken out again because a widget deletes its children, and keys is a local object that
        // also serves the next round.
        keys.setParent(nullptr);
    }
}

// The area would show and hide its scroll bars without end around a maximized window that stands off its
// corner.
TEST_F(HOB_FRAME_MGR_TEST, NewWindowsLeaveMaximizedOnesInPlace) {
    const QRect asked(5, 6, 300, 200);
    auto* area = qobject_cast<MIVQ_MDI_AREA*>(main->get_mdi_area());
    main->resize(1200, 1000);
    // Tabs and free windows follow different rules, so both are run. set_tabs() makes the area
    // take up the changed setting.
    for (bool tabs : {false, true}) {
        CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(CFGQ_MIVQ_SHOW_MDI_TABS, tabs);
        area->set_tabs();
        mgr->create_new(MIV_CLSID_TED_DEFAULT_DOC, false);
        area->activeSubWindow()->showMaximized();
        // The second window must come up maximized like the first and fill the viewport exactly.
        mgr->create_new(MIV_CLSID_TED_DEFAULT_DOC, false);
        QMdiSubWindow* sub = area->activeSubWindow();
        EXPECT_TRUE(sub->isMaximized());
        EXPECT_EQ(sub->geometry(), area->viewport()->rect());
        if (!tabs) {
            sub->showNormal();
            // The maximized window still has a normal size to go back to.
            EXPECT_EQ(sub->size(), QSize(800, 600));
            sub->showMaximized();
        }
        // A requested geometry wins over the maximized state among free windows, giving 300 by 200
        // at 5, 6. With tabs it is ignored and the window fills the viewport.
        mgr->create_new_geometry(MIV_CLSID_TED_DEFAULT_DOC, asked.width(), asked.height(), asked.x(),
                                 asked.y());
        sub = area->activeSubWindow();
        EXPECT_EQ(sub->isMaximized(), tabs);
        EXPECT_EQ(sub->geometry(), tabs ? area->viewport()->rect() : asked);
    }
}

TEST_F(HOB_FRAME_MGR_TEST, UsersChoiceDetachesTheWindow) {
    const auto create = [&] {
        mgr->create_new(MIV_CLSID_TED_DEFAULT_DOC, false);
        // value(0) gives null for an empty list, where an index would be out of range.
        return mgr->get_opened_frame_wnd_list(MIV_CLSID_TED_DEFAULT_DOC).value(0);
    };
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value("mivq_detach_on_openingText_Editor", true);
    HOB_FRAME_WND* window = create();
    ASSERT_NE(window, nullptr);
    EXPECT_TRUE(window->get_detached());
    // A detached window sits in a frame of its own, and that frame is the top-level window.
    EXPECT_TRUE(window->parentWidget()->isWindow());
    EXPECT_EQ(window->get_qstring_filepath(), "");
    ASSERT_TRUE(window->on_close_action());
    // The old window must be gone from the list, or create() would find it first and return it
    // instead of the new one.
    settle();
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value("mivq_detach_on_openingText_Editor", false);
    window = create();
    ASSERT_NE(window, nullptr);
    EXPECT_FALSE(window->get_detached());
}

// Its one window comes to front when asked for again, and later opens the way it was closed.
TEST_F(HOB_FRAME_MGR_TEST, SingleToolHasOneWindow) {
    install_tool("hlz_hlzq");
    const auto get_windows = [&] { return mgr->get_opened_frame_wnd_list(std::string("hlz_hlzq")); };
    mgr->create_new(MIV_CLSID_ZARQ_DEFAULT_DOC, false);
    // Another window goes to front in between, so that the next call has to bring the tool back.
    mgr->create_new(MIV_CLSID_TED_DEFAULT_DOC, false);
    mgr->create_new(MIV_CLSID_ZARQ_DEFAULT_DOC, false);
    ASSERT_EQ(get_windows().size(), 1);
    EXPECT_EQ(main->get_active_window(), get_windows()[0]);
    EXPECT_FALSE(get_windows()[0]->get_detached());
    mgr->create_new_geometry(MIV_CLSID_ZARQ_DEFAULT_DOC, 400, 300, 0,
                             0); // there is nothing new to place

    // A closed window is there until the event loop runs.
    ASSERT_TRUE(get_windows()[0]->on_close_action());
    // The window being closed must not be taken for the one to bring to front, or nothing would be
    // left after settle(). The calls that follow check that the new window is then found as usual.
    mgr->create_new(MIV_CLSID_ZARQ_DEFAULT_DOC, false);
    settle();
    ASSERT_EQ(get_windows().size(), 1);
    mgr->create_new(MIV_CLSID_ZARQ_DEFAULT_DOC, false);
    ASSERT_EQ(get_windows().size(), 1);

    get_windows()[0]->detach_window();
    // Deleting the frame takes the window with it and bypasses on_close_action(). The detached
    // state has to be remembered on this way too.
    delete get_windows()[0]->parentWidget();
    settle();
    mgr->create_new(MIV_CLSID_ZARQ_DEFAULT_DOC, false);
    ASSERT_EQ(get_windows().size(), 1);
    EXPECT_TRUE(get_windows()[0]->get_detached());
}

TEST_F(HOB_FRAME_MGR_TEST, LibraryIsReleasedAfterItsWindowClosed) {
    mgr->create_new(MIV_CLSID_TED_DEFAULT_DOC, false);
    HOB_FRAME_WND* window = mgr->get_opened_frame_wnd_list(MIV_CLSID_TED_DEFAULT_DOC).value(0);
    ASSERT_NE(window, nullptr);
    // The window's code lies in the library, so unloading it inside the window's own destruction
    // would pull the code away from under it. It is therefore still loaded here and goes only in
    // settle().
    delete window->parentWidget();
    EXPECT_TRUE(thr_drl_is_loaded("pov_tedq"));
    settle();
    EXPECT_FALSE(thr_drl_is_loaded("pov_tedq"));
    // The library must load again after it was released.
    EXPECT_TRUE(mgr->open_file(write("a.txt"), false, false, true));
}

TEST_F(HOB_FRAME_MGR_TEST, RestoredWindowsThatCannotOpenAreLeftOut) {
    const QString file = write("a.v");
    // Saved state that can't be read doesn't keep the window from opening; the detached flag is
    // still followed.
    HOB_FRAME_WND* window = mgr->create_restored(MIV_CLSID_TED_VERILOG_DOC, file, true, "damaged", "damaged");
    ASSERT_NE(window, nullptr);
    EXPECT_TRUE(window->get_detached());
    // An unknown class id or a missing file gives null, so that a caller can leave this window out
    // and go on.
    EXPECT_EQ(mgr->create_restored(fio_document_clsid(999), file, true, {}, {}), nullptr);
    EXPECT_EQ(mgr->create_restored(MIV_CLSID_TED_VERILOG_DOC, "/none.v", true, {}, {}), nullptr);
}

TEST_F(HOB_FRAME_MGR_TEST, WorkspaceOpensItsWindowsAgain) {
    HOB_FRAME_WND* window = mgr->open_frame_with_file(write("a.v"), false, true);
    ASSERT_NE(window, nullptr);
    window->parentWidget()->setGeometry(50, 60, 400, 300);
    window->get_toolbar("Feedback")->show();
    HOB_WORKSPACE workspace("w");
    // The window's geometry and toolbars are taken now, so they must be set up before this call.
    workspace.add_saved_window(window);
    mgr->create_new(MIV_CLSID_TED_DEFAULT_DOC, false);
    workspace.add_saved_window(main->get_active_window());
    // The untitled document is saved as a window but has no path, so it is missing from the files.
    EXPECT_EQ(workspace.get_saved_files(), QList<QString>({m_directory.filePath("a.v")}));
    ASSERT_TRUE(main->close_all_windows(FIO_CLSID_NULL));
    settle();

    workspace.restore_workspace(mgr);
    const QList<QWidget*> windows = workspace.get_open_windows();
    // Windows come back in the order in which they were added.
    ASSERT_EQ(windows.size(), 2);
    window = qobject_cast<HOB_FRAME_WND*>(windows[0]);
    EXPECT_EQ(window->get_qstring_filepath(), m_directory.filePath("a.v"));
    EXPECT_TRUE(window->get_detached());
    EXPECT_EQ(window->parentWidget()->size(), QSize(400, 300));
    EXPECT_FALSE(window->get_toolbar("Feedback")->isHidden());
    EXPECT_EQ(qobject_cast<HOB_FRAME_WND*>(windows[1])->get_qstring_filepath(), "") << "a new document";

    // One was closed by hand.
    window->on_close_action();
    settle();
    workspace.close_active_workspace();
    settle();
    EXPECT_TRUE(main->get_mdi_area()->subWindowList().isEmpty()) << "an empty frame";
    // Closing once more with nothing open must do no harm.
    workspace.close_active_workspace();
    EXPECT_TRUE(workspace.get_open_windows().isEmpty());
    // The test frees the saved windows itself.
    qDeleteAll(workspace.get_saved_windows());
}

TEST_F(HOB_FRAME_MGR_TEST, MissingToolIsSaidOnce) {
    answer(true);
    mgr->create_new(MIV_CLSID_PIN_PLANNER_DOC, false);
    EXPECT_EQ(asked, 1);
    // An empty class id or file type names no tool, and no window appears.
    mgr->create_new(FIO_CLSID_NULL, false);
    mgr->create_new(FIO_FILE_TYPE_NONE, false);
    EXPECT_EQ(main->get_active_window(), nullptr);
}

TEST_F(HOB_FRAME_MGR_TEST, EditorOptionsKeepEveryNameWhole) {
    // Each result is split again, since the words are what the editor gets. In the third case
    // quotes and line number join into the one word "/a b.v:12". In the fourth, the %l inside the
    // path isn't replaced, and the empty %p still makes a word. Unknown marks such as %x stay.
    const struct {
        const char* options;
        const char* file;
        std::vector<std::string> words;
    } cases[] = {
        {"", "/a b.v", {"/a b.v"}},
        {"-g %l %f", "/a.v", {"-g", "12", "/a.v"}},
        {"\"%f\":%l", "/a b.v", {"/a b.v:12"}},
        {"%f %p", "/50%load\" $(x).v", {"/50%load\" $(x).v", ""}},
        {"100% %x", "/a.v", {"100%", "%x"}},
    };
    for (const auto& test : cases) {
        const QString text = mgr->generate_executable_syntax(test.options, test.file, "12");
        EXPECT_EQ(thr_split_command(text.toStdString()), test.words) << text.toStdString();
    }
    // Quotes are added just where a word needs them: not for 12, but for the path with a blank and
    // for the empty word.
    EXPECT_EQ(mgr->generate_executable_syntax("%l %f %p", "/a b.v", "12"), "12 \"/a b.v\" \"\"");
}

// The program writes the words that it gets into a file.
TEST_F(HOB_FRAME_MGR_TEST, TextFilesGoToTheUsersEditor) {
    const QString program = m_directory.filePath("my editor");
    const QString result = m_directory.filePath("words");
    // The script writes to a second name and renames it at the end, so the loop below can't find a
    // file that is half written.
    std::ofstream(program.toStdString()) << "#!/bin/sh\nprintf '%s\\n' \"$@\" > '" + result.toStdString() +
                                                ".new'\nmv '" + result.toStdString() + ".new' '" +
                                                result.toStdString() + "'\n";
    // Without the execute permission the script couldn't be started.
    QFile::setPermissions(program, QFile::ReadOwner | QFile::ExeOwner | QFile::WriteOwner);
    EXPECT_FALSE(mgr->use_external_text_editor(FIO_FILE_TYPE_TEXT));
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    key.set_value(CFGQ_HOB_USE_ETE, true);
    key.set_value(CFGQ_HOB_ETE, program);
    key.set_value(CFGQ_HOB_ETE_CLO, "-line %l %f");
    // The editor takes over text and Verilog files, while the analyzer's files stay with their own
    // tool.
    EXPECT_TRUE(mgr->use_external_text_editor(FIO_FILE_TYPE_VERILOG));
    EXPECT_FALSE(mgr->use_external_text_editor(FIO_FILE_TYPE_ANALYZER));
    // Also those of an unknown kind.
    ASSERT_TRUE(main->open_file("/a \"b\"", false, false, false, false, false));
    // The editor runs as a process of its own, so its result has to be waited for, for about five
    // seconds at most.
    for (int i = 0; i < 5000 && !QFile::exists(result); ++i)
        thr_msleep(1);
    QFile words(result);
    ASSERT_TRUE(words.open(QIODevice::ReadOnly));
    // Without a line to go to, %l becomes 0. The path with a blank and quotes still arrives as one
    // word.
    EXPECT_EQ(words.readAll().toStdString(), "-line\n0\n/a \"b\"\n");

    // The ini file wins over the stored setting.
    cfg_set_user_ini_value(CFG_USER_INI_USE_EXTERNAL_EDITOR, "off");
    EXPECT_EQ(mgr->get_compatible_pte(), "");
    cfg_set_user_ini_value(CFG_USER_INI_USE_EXTERNAL_EDITOR, "on");
    cfg_set_user_ini_value(CFG_USER_INI_EXTERNAL_EDITOR_COMMAND,
                           ('"' + program + "\" -name \"x\" %f").toUtf8());
    // Just the program is given back, without the quotes and options of the command.
    EXPECT_EQ(mgr->get_compatible_pte(), program);
    // The stored editor can't be started now, so a successful launch proves that the ini command
    // was used.
    key.set_value(CFGQ_HOB_ETE, "/none");
    EXPECT_TRUE(mgr->launch_external_text_editor("/a.v", false));
    MSG_TEXT_LOCATION_SCHEMA line("/a", 12);
    EXPECT_TRUE(hob_locate_to_design_file(&line, true));
    // With the ini values cleared, the stored /none counts again and the launch fails.
    for (int variable : {CFG_USER_INI_USE_EXTERNAL_EDITOR, CFG_USER_INI_EXTERNAL_EDITOR_COMMAND})
        cfg_set_user_ini_value(variable, "");
    EXPECT_FALSE(mgr->launch_external_text_editor("/a.v", false));
}

TEST_F(HOB_FRAME_MGR_TEST, ProgramIsTheFirstWordOfACommandLine) {
    const QString program = write("my editor");
    // A path with a blank needs quotes. Without them it is cut at the first blank, and the line is
    // invalid.
    const struct {
        QString line, program;
        bool valid;
    } cases[] = {
        {'"' + program + "\" %f", program, true},
        {'"' + program + "\" \"%f\"", program, true},
        {program, program.section(' ', 0, 0), false},
        {"ed -name \"x\" %f", "ed", false},
        {"", "", false},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(HOB_PATH::get_executable_path(test.line), test.program);
        EXPECT_EQ(HOB_PATH::validate_syntax(test.line), test.valid) << test.line.toStdString();
    }
}
