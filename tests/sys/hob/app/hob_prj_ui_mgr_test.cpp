/*
 * Drives the application's project manager through opening and closing projects, revisions and the
 * last project, against project files in a temporary directory. The fixture creates design.kpf
 * with the revision one, and other.kpf, and closes what a test leaves open. Questions to the user
 * are answered ahead: a test calls answer() before the step that may ask, then looks at asked and
 * question.
 */
#include "../frame_test.h"

#include <fstream>
#include <gix_cfgq.h>
#include <hob_cmdline.h>
#include <hob_display.h>
#include <hob_prj_ui_mgr.h>
#include <kyo_proj.h>
#include <QDir>
#include <QTemporaryDir>
#include <yux_zeb.h>

namespace {

class HOB_PRJ_UI_MGR_TEST : public FRAME_TEST {
protected:
    void SetUp() override {
        FRAME_TEST::SetUp();
        ASSERT_EQ(PROJ_PROJECT::create(m_project, "one", true), PROJ_SUCCESS);
        ASSERT_EQ(PROJ_PROJECT::create(m_directory.filePath("other.kpf").toStdString(), "", true),
                  PROJ_SUCCESS);
    }

    void TearDown() override {
        // A project still open here would reach into the next test, as mgr belongs to the
        // application and not to the fixture.
        if (mgr->project_is_open()) {
            EXPECT_TRUE(mgr->close_project_action());
        }
        // Leaves the temporary directory before the destructor of m_directory removes it.
        QDir::setCurrent(m_old_directory);
        FRAME_TEST::TearDown();
    }

    HOB_PRJ_UI_MGR* mgr = hob_get_app()->get_prj_ui_mgr();
    QTemporaryDir m_directory;
    // Must stay below m_directory, since members are initialized in the order of their
    // declaration.
    const std::string m_project = m_directory.filePath("design.kpf").toStdString();

private:
    // Read while the fixture is constructed, before a test body can change the directory.
    QString m_old_directory = QDir::currentPath();
};

} // namespace

TEST_F(HOB_PRJ_UI_MGR_TEST, OpensAProjectByAnyFormOfItsName) {
    // Without an open project the directory is empty, the active revision null, and
    // create_revision gives an error code.
    EXPECT_EQ(mgr->get_project_directory(), "");
    EXPECT_EQ(mgr->create_revision("r"), PROJ_NO_PROJECT);
    EXPECT_EQ(mgr->get_active_revision(), nullptr);
    // The bare name is looked up in the current directory and gets its extension there, so design
    // opens design.kpf, and the registry stores the full path.
    QDir::setCurrent(m_directory.path());
    ASSERT_TRUE(mgr->open_project("design", ""));
    EXPECT_EQ(mgr->get_project_directory(), m_directory.path().toStdString() + "/");
    EXPECT_EQ(mgr->get_project_name(), "design");
    EXPECT_EQ(mgr->get_revision_name(), "one");
    EXPECT_TRUE(mgr->revision_exists("one"));
    EXPECT_FALSE(mgr->exists("design"));
    EXPECT_EQ(CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).value(CFGQ_MIVQ_LAST_PROJECT_OPEN).toString().toStdString(),
              m_project);
    // A project that doesn't exist brings up one box, which needs a reply even though the project
    // can't open either way.
    answer(true);
    EXPECT_FALSE(mgr->open_project("missing", ""));
    EXPECT_EQ(asked, 1);
}

// Only a plain yes may cost the user the database.
TEST_F(HOB_PRJ_UI_MGR_TEST, DatabaseOfAnotherVersionIsAskedFor) {
    ASSERT_TRUE(mgr->open_project(m_project, ""));
    ASSERT_TRUE(mgr->close_project_action());
    const QString version = m_directory.filePath("db/one.version");
    ASSERT_TRUE(QFile::exists(version));
    // Replaces the version stored beside the database, so that the next attempt finds one that
    // doesn't match.
    std::ofstream(version.toStdString()) << "0.1\n";
    answer(false);
    EXPECT_FALSE(mgr->open_project(m_project, ""));
    // With boxes switched off nobody can say yes, so the project stays closed. This attempt adds
    // nothing to asked, which ends at 2: one for the no and one for the yes.
    MSG_DISPLAY::m_no_msg_box = true;
    EXPECT_FALSE(mgr->open_project(m_project, ""));
    MSG_DISPLAY::m_no_msg_box = false;
    answer(true);
    EXPECT_TRUE(mgr->open_project(m_project, ""));
    EXPECT_EQ(asked, 2);
}

TEST_F(HOB_PRJ_UI_MGR_TEST, UnknownDeviceClosesTheProjectAgain) {
    // Appended, to keep the assignments that the file already holds.
    std::ofstream(m_directory.filePath("one.ksf").toStdString(), std::ios::app)
        << "set_global_assignment -name FAMILY NOSUCH\n";
    answer(true);
    EXPECT_FALSE(mgr->open_project(m_project, ""));
    EXPECT_FALSE(mgr->project_is_open());
    EXPECT_EQ(asked, 1);

    // Without a box the complaint goes to the system display instead, where it must be the last
    // message.
    MSG_DISPLAY::m_no_msg_box = true;
    EXPECT_FALSE(mgr->open_project(m_project, ""));
    MSG_DISPLAY::m_no_msg_box = false;
    const auto& messages = hob_get_app()->get_sys_display()->get_list();
    ASSERT_FALSE(messages.empty());
    EXPECT_NE(messages.back()->get_msg_text().find("NOSUCH"), std::string::npos);
}

TEST_F(HOB_PRJ_UI_MGR_TEST, AMissingSettingsFileIsNamed) {
    ASSERT_TRUE(QFile::remove(m_directory.filePath("one.ksf")));
    // A missing settings file isn't fatal: after a yes the project opens.
    answer(true);
    EXPECT_TRUE(mgr->open_project(m_project, ""));
    EXPECT_TRUE(question.contains(m_directory.filePath("one.ksf"))) << qPrintable(question);
}

TEST_F(HOB_PRJ_UI_MGR_TEST, SettingsThatCannotBeWrittenHoldAProjectOpenAsLongAsTheUserWants) {
    ASSERT_TRUE(mgr->open_project(m_project, ""));
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    ASSERT_TRUE(manager->write_lock(false));
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_TOP_ENTITY);
    request.set_value_string("cpu");
    EXPECT_TRUE(manager->set_global_assignment(&request));
    EXPECT_TRUE(manager->write_unlock(false)); // not yet written
    ASSERT_TRUE(QFile::remove(m_directory.filePath("one.ksf")));
    // A directory that isn't empty now stands where the file was, so closing can't write the
    // pending assignment.
    ASSERT_TRUE(QDir(m_directory.path()).mkpath("one.ksf/in the way"));
    // A no keeps the project open, so the user can try again; a yes closes it without the file
    // having been written.
    answer(false);
    EXPECT_FALSE(mgr->close_project_action());
    EXPECT_TRUE(question.contains(m_directory.filePath("one.ksf"))) << qPrintable(question);
    answer(true);
    EXPECT_TRUE(mgr->close_project_action());
    EXPECT_EQ(asked, 2);
}

TEST_F(HOB_PRJ_UI_MGR_TEST, TopLevelEntityComesWithItsFile) {
    ASSERT_TRUE(mgr->open_project(m_project, ""));
    const std::string file = m_directory.filePath("top.v").toStdString();
    std::ofstream(file) << "module top; endmodule\n";
    EXPECT_FALSE(mgr->is_file_included_in_project(""));
    // An empty entity name is taken from the file, so top.v gives top. The second call changes the
    // entity but must not add the file again, hence the single file assignment below.
    mgr->set_top_level_entity(file, "");
    mgr->set_top_level_entity(file, "other");
    EXPECT_TRUE(mgr->is_file_included_in_project(""));
    EXPECT_TRUE(mgr->is_file_included_in_project("top.v"));
    EXPECT_FALSE(mgr->is_file_included_in_project("none.v"));
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_variable_value(ZEB_VARIABLE_TOP_ENTITY), "other");
    std::vector<ZEB_ASSIGNMENT*> files;
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    // Setting the entity must leave no lock behind in the shared manager.
    EXPECT_FALSE(manager->is_read_locked() || manager->is_write_locked());
    manager->set_trait_filter(ZEB_TRAIT_FILE);
    manager->get_global_assignment_coll(nullptr, &files, false);
    // The filter would otherwise stay in the manager and narrow later queries.
    manager->reset_filters();
    EXPECT_EQ(files.size(), 1u);

    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    // The newest choice stands first.
    EXPECT_EQ(key.value(CFGQ_RECENTLY_SELECTED_TOP_LEVEL[0]), "other");
    EXPECT_EQ(key.value(CFGQ_RECENTLY_SELECTED_TOP_LEVEL[1]), "top");
}

TEST_F(HOB_PRJ_UI_MGR_TEST, CompanionRevisionReplacesTheProject) {
    ASSERT_TRUE(mgr->open_project(m_project, ""));
    // Fails while no companion is assigned.
    EXPECT_FALSE(mgr->open_companion_revision());
    ASSERT_EQ(mgr->create_revision("two"), PROJ_SUCCESS);
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    ASSERT_TRUE(manager->write_lock(false));
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_COMPANION_REVISION);
    request.set_value_string("two");
    manager->set_global_assignment(&request);
    // Passing true writes the assignment out, unlike write_unlock(false), before the open project
    // is given up for the companion.
    manager->write_unlock(true);
    EXPECT_TRUE(mgr->open_companion_revision());
    EXPECT_EQ(mgr->get_revision_name(), "two");
}

TEST_F(HOB_PRJ_UI_MGR_TEST, LastProjectOpensAtTheStartWhenAsked) {
    // Tells whether a project is open after the application's start step.
    const auto start = [&] {
        hob_get_app()->open_last_project();
        return mgr->project_is_open();
    };
    CFGQ_REGISTRY_KEY general(CFGQ_KEY_GENERAL);
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS)
        .set_value(CFGQ_HOB_CURRENT_PROJECT, QString::fromStdString(m_project));
    general.set_value(CFGQ_MIVQ_RELOAD_LAST_WORKSPACE, false);
    // The trailing blank must be dropped for the directory to be found. The directory is changed
    // even when no project is to be reloaded.
    general.set_value(CFGQ_MIVQ_DEFAULT_DIRECTORY, m_directory.path() + " ");
    EXPECT_FALSE(start());
    EXPECT_EQ(QDir::currentPath(), m_directory.path());
    general.set_value(CFGQ_MIVQ_RELOAD_LAST_WORKSPACE, true);
    EXPECT_TRUE(start());
    EXPECT_EQ(mgr->get_project_name(), "design");

    // A document of the command line stays; its window would be closed for the project.
    ASSERT_TRUE(mgr->close_project_action());
    HOB_CMDLINE* cmdline = HOB_CMDLINE::instance();
    cmdline->set_project("none.v");
    answer(true);
    hob_get_app()->process_cmdline_arguments_post_main_wnd_show(cmdline);
    EXPECT_FALSE(start());
    // The instance is shared, so an empty name is passed through as well, to undo what none.v left
    // in the application.
    cmdline->set_project("");
    hob_get_app()->process_cmdline_arguments_post_main_wnd_show(cmdline);
    CFGQ_REGISTRY::delete_current_settings();
}
