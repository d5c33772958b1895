/*
 * Tests the project menu on a main window with an open project: enabled entries, choice of the
 * top-level entity, export and import of the database, and adding files. Flows run asynchronously,
 * so the tests turn the event loop until a message box has been asked or a limit is reached. The
 * answer to such a box has to be set with answer() before the step that raises it, and the counter
 * asked tells whether it came.
 */
#include "../project_test.h"

#include <fstream>
#include <hob_menu.h>
#include <hob_prj_ui_mgr.h>
#include <hob_project_menu.h>
#include <kyo_flow.h>
#include <QStatusBar>
#include <yux_zeb.h>

namespace {

// The using declarations make these members callable from the tests, which start the flows
// directly instead of going through their dialogs.
class PROJECT_MENU : public HOB_PROJECT_MENU {
public:
    using HOB_PROJECT_MENU::get_bak_export_dir;
    using HOB_PROJECT_MENU::HOB_PROJECT_MENU;
    using HOB_PROJECT_MENU::start_export_db_flow;
    using HOB_PROJECT_MENU::start_import_db_flow;
};

// A main window with an open project.
class HOB_PROJECT_MENU_TEST : public PROJECT_TEST {
protected:
    void SetUp() override {
        PROJECT_TEST::SetUp();
        menu = new PROJECT_MENU(main);
    }

    // Writes a file below the project directory and returns its path. Missing parent directories
    // are created first, since an ofstream would fail without them; an existing file is
    // overwritten.
    QString write(const QString& name, const char* text = "") {
        const QString path = directory.filePath(name);
        QDir().mkpath(QFileInfo(path).path());
        std::ofstream(path.toStdString()) << text;
        return path;
    }

    // Initialized when the fixture is constructed, which is before SetUp(), so the application
    // object must exist by then.
    HOB_PRJ_UI_MGR* mgr = hob_get_app()->get_prj_ui_mgr();
    PROJECT_MENU* menu = nullptr;
};

} // namespace

TEST_F(HOB_PROJECT_MENU_TEST, ProjectFlowAndWindowDecideWhatCanBeDone) {
    auto* tool = new PROJECT_MENU(add_tool(true));
    const struct {
        bool project, flow;
    } states[] = {{false, false}, {false, true}, {true, false}, {true, true}};
    for (const auto& [project, flow] : states)
        for (PROJECT_MENU* each : {menu, tool}) {
            each->enable_project_actions(false, project, flow, "");
            EXPECT_EQ(each->get_project_top_action()->isEnabled(), project);
            EXPECT_EQ(each->get_add_files()->isEnabled(), project);
            // Export needs the main window's menu, a project and no running flow; the tool
            // window's menu keeps it off in all four states.
            EXPECT_EQ(each->get_export_db_action()->isEnabled(), each == menu && project && !flow);
        }
    // The passed states would turn export off. It is on because true makes the menu ask for the
    // real ones: a project is open and no flow runs.
    menu->enable_project_actions(true, false, true, ""); // asks for the states
    EXPECT_TRUE(menu->get_export_db_action()->isEnabled());
}

TEST_F(HOB_PROJECT_MENU_TEST, OnlyDesignSourceBecomesTheTop) {
    GUID clsid = FIO_CLSID_NULL;
    EXPECT_FALSE(menu->can_set_top_level_entity("", clsid));
    TEST_WND* window = add_tool(false, MIV_CLSID_TED_VERILOG_DOC);
    const struct {
        QString file;
        bool can;
    } cases[] = {
        {write("top.v"), true}, {write("top"), false}, {write("top.txt"), false}, {"/none.v", false}};
    for (const auto& test : cases) {
        window->open_file(test.file);
        // Reset for each case so that nothing an earlier call may have left in it carries over.
        clsid = FIO_CLSID_NULL;
        EXPECT_EQ(menu->can_set_top_level_entity("", clsid), test.can) << test.file.toStdString();
    }
    // The loop ended with a file that doesn't exist, so the valid source is opened again. Its name
    // without the extension, "top" for top.v, becomes the top entity.
    window->open_file(cases[0].file);
    menu->enable_project_actions(true, false, false, "");
    menu->get_set_top_level_entity_action()->trigger();
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_variable_value(ZEB_VARIABLE_TOP_ENTITY), "top");
    clsid = MIV_CLSID_BRE_DEFAULT_DOC;
    EXPECT_FALSE(menu->can_set_top_level_entity("", clsid));
}

TEST_F(HOB_PROJECT_MENU_TEST, DatabaseGoesOutAndComesBack) {
    const std::string project = mgr->get_project_directory();
    // A chosen directory is returned as it is; an empty one falls back to export_db in the project
    // directory.
    EXPECT_EQ(menu->get_bak_export_dir(directory.path(), "/p/"), directory.path());
    const QString target = menu->get_bak_export_dir("", project);
    EXPECT_EQ(target.toStdString(), project + "export_db");
    ASSERT_TRUE(QDir().mkpath(target));
    write("db/one.names", "name\ttop\t100\ttop\n");

    // Starts a flow and waits for its closing box, for at most 100 rounds so that a missing box
    // can't hang the test. The counter is set back to 0, or the next run would stop waiting at
    // once.
    const auto run = [&](const auto& start) {
        answer(true); // the box at the end
        start();
        for (int i = 0; i < 100 && !asked; ++i)
            QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
        asked = 0;
    };
    // No directory, a cancelled dialog and an empty selection must each start nothing, so the
    // target is still empty afterwards.
    menu->start_export_db_flow("");
    menu->start_import_db_flow(QDialog::Rejected, {target});
    menu->start_import_db_flow(QDialog::Accepted, {});
    settle();
    EXPECT_TRUE(QDir(target).isEmpty());
    run([&] { menu->start_export_db_flow(target.toStdString()); });
    EXPECT_TRUE(QFile::exists(target + "/one.names"));
    // With the original removed, the file can only come back through the import.
    QFile::remove(directory.filePath("db/one.names"));
    run([&] { menu->start_import_db_flow(QDialog::Accepted, {target}); });
    EXPECT_TRUE(QFile::exists(directory.filePath("db/one.names")));
}

TEST_F(HOB_PROJECT_MENU_TEST, ResultOfACompilationGoesWithItsProject) {
    // Looks for a label in the status bar whose whole text matches.
    const auto says = [this](const QString& text) {
        const auto labels = main->statusBar()->findChildren<QLabel*>();
        return std::ranges::any_of(labels, [&](const QLabel* label) { return label->text() == text; });
    };
    main->start_flow(FSTR_FLOW_FULL_COMPILATION, "", true, false, true);
    answer(true); // the box at the end
    for (int i = 0; i < 100 && !asked; ++i)
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    main->set_status_message("successful");
    EXPECT_TRUE(says("100%"));
    // Closing the project has to clear both the message and the progress.
    ASSERT_TRUE(proj_dyn_impl_close_project());
    EXPECT_FALSE(says("successful"));
    EXPECT_FALSE(says("100%"));
}

TEST_F(HOB_PROJECT_MENU_TEST, FilesJoinTheProjectWithoutAToolThatShowsThem) {
    answer(true);
    // The second "top.v" covers a file that already belongs to the project. open_file() returns
    // false each time, as no tool shows the file, but the file is in the project afterwards and no
    // question is asked.
    for (const char* name : {"top.bdf", "top.v", "notes", "top.v"}) {
        EXPECT_FALSE(main->open_file(write(name), true, false, false, true, true));
        EXPECT_TRUE(mgr->is_file_included_in_project(directory.filePath(name).toStdString())) << name;
    }
    EXPECT_EQ(asked, 0) << qPrintable(question);
}

TEST_F(HOB_PROJECT_MENU_TEST, TopWithoutACompiledDesignIsSaid) {
    answer(true);
    menu->project_top();
    EXPECT_EQ(asked, 1);
}
