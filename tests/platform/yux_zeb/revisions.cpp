/*
 * Checks how revisions are opened, switched, added and removed, and what that leaves in the
 * project file and the settings files. The first REVISION line of a project file names its current
 * revision, so many tests compare the file's whole text. Changes normally reach the disk at once
 * or with write_unlock(true); in transient mode they stay in memory. Side managers work on another
 * revision beside the active one, with a lock of their own. Several tests put a directory with
 * content where a file belongs, to make writing or removing fail.
 */
#include "project_fixture.h"

class Revisions : public PROJECT_FIXTURE {
protected:
    using NAMES = std::vector<std::string>;

    NAMES list() {
        NAMES names;
        m_manager.get_list_of_revisions_for_project(&names);
        return names;
    }
};

TEST_F(Revisions, OpeningNeedsAProjectThatHasTheRevision) {
    EXPECT_FALSE(m_manager.open_project(m_directory.c_str(), "other", ""));
    // Revision names are case-sensitive: "R1" is not r1, and the failed attempt must leave no
    // project open.
    EXPECT_FALSE(open("R1"));
    EXPECT_FALSE(m_manager.is_project_open());
    ASSERT_TRUE(open("r2"));
    EXPECT_STREQ(m_manager.get_active_revision_name(), "r2");
    EXPECT_EQ(m_manager.get_project_full_path(), m_directory + "/top.kpf");
    EXPECT_EQ(m_manager.get_project_path(), m_directory + "/");
    // The active revision comes first in the list, although r1 is the first one in the file.
    EXPECT_EQ(list(), (NAMES{"r2", "r1"}));
    std::string revision;
    EXPECT_TRUE(m_manager.get_active_revision_for_project(m_directory, "top", "", &revision));
    EXPECT_EQ(revision, "r1"); // opening another one does not make it the project's current one
}

TEST_F(Revisions, AProjectFileMayHaveItsExtensionInCapitals) {
    write("UP.KPF", "REVISION = r2\n");
    std::string revision;
    EXPECT_TRUE(m_manager.get_active_revision_for_project(m_directory, "UP", "", &revision));
    EXPECT_EQ(revision, "r2");
    ASSERT_TRUE(m_manager.open_project(m_directory.c_str(), "UP", ""));
    // The path keeps the spelling found on disk and is not built from the usual extension.
    EXPECT_EQ(m_manager.get_project_full_path(), m_directory + "/UP.KPF");
}

TEST_F(Revisions, SwitchingUpdatesTheProjectFileOnlyWhenAsked) {
    ASSERT_TRUE(open());
    EXPECT_FALSE(m_manager.set_active_revision_name("r3", true, true));
    EXPECT_TRUE(m_manager.set_active_revision_name("r2", true, false));
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_FAMILY), "ZK10");
    EXPECT_EQ(read("top.kpf"), "VERSION = 1\nREVISION = r1\nREVISION = r2\n");
    // r2 is already active, but the project file doesn't say so yet; the last argument asks for
    // it, and the line of r2 moves before that of r1.
    EXPECT_TRUE(m_manager.set_active_revision_name("r2", true, true));
    EXPECT_EQ(read("top.kpf"), "VERSION = 1\nREVISION = r2\nREVISION = r1\n");
    // What cannot be noted there does not happen.
    std::filesystem::remove(m_directory + "/top.kpf");
    // A directory that isn't empty can't be overwritten or replaced by a file, so noting the
    // revision fails whatever rights the user has.
    std::filesystem::create_directories(m_directory + "/top.kpf/full");
    EXPECT_FALSE(m_manager.set_active_revision_name("r1", true, true));
    EXPECT_STREQ(m_manager.get_active_revision_name(), "r2");
}

TEST_F(Revisions, ChangesOfAPassingRevisionAreWritten) {
    ASSERT_TRUE(open());
    // The lock spans both switches. What was set in r2 in between must be written at the end,
    // though r1 is active again by then.
    m_manager.write_lock(false);
    m_manager.set_active_revision_name("r2", true, true);
    set(ZEB_VARIABLE_TOP_ENTITY, "cpu");
    m_manager.set_active_revision_name("r1", true, true);
    EXPECT_TRUE(m_manager.write_unlock(true));
    EXPECT_NE(read("r2.ksf").find("TOP_ENTITY cpu"), std::string::npos);
}

TEST_F(Revisions, AreAddedAndRemovedOnDisk) {
    ASSERT_TRUE(open());
    EXPECT_EQ(m_manager.add_revision_to_project("r1", false, nullptr), ZEB_MANAGER::UNKNOWN_ERROR);
    // The new revision gets a copy of the settings of r2. The ".2" in its name is no extension, so
    // its file is "rev 1.2.ksf".
    EXPECT_EQ(m_manager.add_revision_to_project("rev 1.2", true, "r2"), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(read("rev 1.2.ksf"), read("r2.ksf"));
    EXPECT_EQ(read("top.kpf"), "VERSION = 1\nREVISION = r1\nREVISION = r2\nREVISION = rev 1.2\n");
    EXPECT_EQ(m_manager.remove_revision_from_project("r1", true), ZEB_MANAGER::UNKNOWN_ERROR); // active
    EXPECT_EQ(m_manager.remove_revision_from_project("rev 1.2", true), ZEB_MANAGER::SUCCESS);
    EXPECT_FALSE(std::filesystem::exists(m_directory + "/rev 1.2.ksf"));
    // A settings file that is kept is taken up again.
    EXPECT_EQ(m_manager.remove_revision_from_project("r2", false), ZEB_MANAGER::SUCCESS);
    // Nothing is copied here, so the kept file has to supply the settings instead of an empty one
    // taking its place.
    EXPECT_EQ(m_manager.add_revision_to_project("r2", false, nullptr), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(read("r2.ksf"), "set_global_assignment -name FAMILY ZK10\n");
    // A deleted one does not come back, whoever still writes to it.
    ZEB_REVISION_MANAGER* side = nullptr;
    ASSERT_EQ(m_manager.retain_side_manager("r2", &side), ZEB_MANAGER::SUCCESS);
    ASSERT_TRUE(side->write_lock(false));
    EXPECT_EQ(m_manager.remove_revision_from_project("r2", true), ZEB_MANAGER::SUCCESS);
    ZEB_MGR_INPUT_PARAMETERS entity = request(ZEB_VARIABLE_TOP_ENTITY, "cpu");
    EXPECT_TRUE(side->set_global_assignment(&entity));
    // The side manager still held r2 with a change when the revision was deleted. Its unlock
    // succeeds, but it must not create the file anew.
    EXPECT_TRUE(side->write_unlock(true));
    EXPECT_FALSE(std::filesystem::exists(m_directory + "/r2.ksf"));
}

TEST_F(Revisions, TransientChangesLeaveTheFilesAlone) {
    const std::string project = read("top.kpf");
    const std::string settings = read("r2.ksf");
    write("other.kpf", "REVISION = r1\n");
    m_manager.set_transient_assignments_mode(true);
    ASSERT_TRUE(m_manager.open_project(m_directory.c_str(), "other", ""));
    ASSERT_TRUE(open()); // the mode holds for the next project, too
    // The removal shows in the list of revisions, while r2.ksf and the line in top.kpf stay, as
    // the comparisons below prove.
    EXPECT_EQ(m_manager.remove_revision_from_project("r2", true), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(m_manager.add_revision_to_project("r3", true, "r1"), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(list(), (NAMES{"r1", "r3"}));
    EXPECT_TRUE(m_manager.set_active_revision_name("r3", true, true));
    // r3 has no file, so its copy of the settings of r1 exists in memory alone and must survive
    // the switch.
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_FAMILY), "ZK20");
    // Even closing with true must write nothing as long as the mode holds.
    m_manager.close_project(true);
    EXPECT_EQ(read("top.kpf"), project);
    EXPECT_EQ(read("r2.ksf"), settings);
    EXPECT_FALSE(std::filesystem::exists(m_directory + "/r3.ksf"));

    // What is in memory is written after the mode.
    ASSERT_TRUE(open());
    EXPECT_EQ(m_manager.add_revision_to_project("r3", true, "r1"), ZEB_MANAGER::SUCCESS);
    // The mode ends before the project is closed, so closing now writes r3 and its line, which had
    // been in memory until then.
    m_manager.set_transient_assignments_mode(false);
    EXPECT_TRUE(m_manager.close_project(true));
    EXPECT_EQ(read("top.kpf"), project + "REVISION = r3\n");
    EXPECT_EQ(read("r3.ksf"), read("r1.ksf"));
}

TEST_F(Revisions, WhatOthersWriteToTheProjectFileStays) {
    ASSERT_TRUE(open());
    // The file changes behind the open project, so the manager must read it again: r2 is gone,
    // "byhand" is new, and the active r1 still comes first.
    write("top.kpf", "# by hand\nREVISION = byhand\nREVISION = r1\n");
    std::vector<std::string> names;
    EXPECT_TRUE(m_manager.get_list_of_revisions_for_project(&names));
    EXPECT_EQ(names, (std::vector<std::string>{"r1", "byhand"}));
    // The name is taken by a line the manager never wrote, so the file as it is now decides.
    EXPECT_EQ(m_manager.add_revision_to_project("byhand", true, "r1"), ZEB_MANAGER::UNKNOWN_ERROR);
    EXPECT_EQ(m_manager.add_revision_to_project("x", false, nullptr), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(read("top.kpf"), "# by hand\nREVISION = byhand\nREVISION = r1\nREVISION = x\n");
    write("top.kpf", ""); // by an accident
    // An empty project file is not taken for a project without revisions. The text known before is
    // written again, without the line of x.
    EXPECT_EQ(m_manager.remove_revision_from_project("x", true), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(read("top.kpf"), "# by hand\nREVISION = byhand\nREVISION = r1\n");
}

TEST_F(Revisions, ARevisionThatTheProjectDoesNotGetLeavesNoSettings) {
    ASSERT_TRUE(open());
    std::filesystem::remove(m_directory + "/top.kpf");
    std::filesystem::create_directories(m_directory + "/top.kpf/full");
    // The settings of r1 would be copied to zz.ksf, but the project file can't be written, so no
    // such file may remain.
    EXPECT_NE(m_manager.add_revision_to_project("zz", true, "r1"), ZEB_MANAGER::SUCCESS);
    EXPECT_FALSE(std::filesystem::exists(m_directory + "/zz.ksf"));
    // This add fails because r2 exists already, and cleaning up after the failure must not delete
    // the settings that r2 had before.
    EXPECT_EQ(m_manager.add_revision_to_project("r2", true, "r1"), ZEB_MANAGER::UNKNOWN_ERROR);
    EXPECT_TRUE(std::filesystem::exists(m_directory + "/r2.ksf"));
}

TEST_F(Revisions, StayWhenTheirSettingsCannotBeRemoved) {
    ASSERT_TRUE(open());
    std::filesystem::remove(m_directory + "/r2.ksf");
    // A directory with content can't be removed like a file, so deleting the settings of r2 fails.
    std::filesystem::create_directories(m_directory + "/r2.ksf/full");
    EXPECT_EQ(m_manager.remove_revision_from_project("r2", true), ZEB_MANAGER::FILE_NOT_WRITTEN);
    // The revision must stay in the list and in the project file, so that its settings aren't left
    // without an owner.
    EXPECT_EQ(list(), (NAMES{"r1", "r2"}));
    EXPECT_EQ(read("top.kpf"), "VERSION = 1\nREVISION = r1\nREVISION = r2\n");
}

TEST_F(Revisions, AnyNameComesBack) {
    // These names could be damaged in the project file: blanks at the ends might be trimmed, "="
    // and "#" taken for syntax, and "REVISION" for the key.
    for (const char* name : {"x ", " y", "a=b", "#h", "REVISION", "v1.2"}) {
        SCOPED_TRACE(name);
        // r1 is named because the round before made its own revision the current one.
        ASSERT_TRUE(open("r1"));
        EXPECT_EQ(m_manager.add_revision_to_project(name, true, "r2"), ZEB_MANAGER::SUCCESS);
        EXPECT_TRUE(m_manager.set_active_revision_name(name, true, true));
        m_manager.close_project(true);
        // Opening without a name takes the revision from the project file, so this proves that the
        // name was written and read back unchanged.
        ASSERT_TRUE(open());
        EXPECT_STREQ(m_manager.get_active_revision_name(), name);
        EXPECT_EQ(get(m_manager, 305), "ZK10");
    }
}

TEST_F(Revisions, TheirFilesStayInTheProject) {
    const std::string lines = "REVISION = ../r3\nREVISION = r1\n";
    // A line whose name leads out of the project directory is left out of the list but stays in
    // the file.
    write("top.kpf", lines);
    ASSERT_TRUE(open());
    EXPECT_EQ(list(), NAMES{"r1"});
    // An empty name, a path out of the directory and a name with a line break are refused; the
    // last one would put a second REVISION line into the file.
    for (const char* name : {"", "../r3", "a\nREVISION = b"})
        EXPECT_EQ(m_manager.add_revision_to_project(name, false, nullptr), ZEB_MANAGER::UNKNOWN_ERROR);
    EXPECT_EQ(read("top.kpf"), lines);
}

TEST_F(Revisions, SideManagersWorkBesideTheActiveOne) {
    ASSERT_TRUE(open());
    ZEB_REVISION_MANAGER* side = nullptr;
    EXPECT_EQ(m_manager.retain_side_manager("r3", &side), ZEB_MANAGER::SETTINGS_FILE_MISSING);
    ASSERT_EQ(m_manager.retain_side_manager("r2", &side), ZEB_MANAGER::SUCCESS);
    EXPECT_STREQ(side->get_active_revision_name(), "r2");
    EXPECT_STREQ(m_manager.get_active_revision_name(), "r1");
    ZEB_MGR_INPUT_PARAMETERS entity = request(ZEB_VARIABLE_TOP_ENTITY, "cpu");
    EXPECT_EQ(side->set_global_assignment(&entity), nullptr); // has a lock of its own
    EXPECT_TRUE(side->write_lock(false));
    ZEB_ASSIGNMENT* assignment = side->set_global_assignment(&entity);
    ASSERT_TRUE(assignment);
    EXPECT_TRUE(side->write_unlock(true));
    EXPECT_NE(read("r2.ksf").find("TOP_ENTITY cpu"), std::string::npos);
    EXPECT_EQ(m_manager.release_side_manager(side), ZEB_MANAGER::SUCCESS);
    // The first release already gave the manager back, so releasing by name finds nothing.
    EXPECT_EQ(m_manager.release_side_manager("r2"), ZEB_MANAGER::UNKNOWN_ERROR);

    // The switch has to take up what the side manager wrote to r2.ksf.
    m_manager.set_active_revision_name("r2", true, false);
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_TOP_ENTITY), "cpu");
    m_manager.close_project(true);
    EXPECT_STREQ(assignment->get_value(false), "cpu"); // scripts may still hold it
}

TEST_F(Revisions, WhatIsBeingSetBesideTheActiveOneStaysWhenThatIsRefused) {
    ASSERT_TRUE(open());
    ZEB_REVISION_MANAGER* side = nullptr;
    ASSERT_EQ(m_manager.retain_side_manager("r2", &side), ZEB_MANAGER::SUCCESS);
    ASSERT_TRUE(side->write_lock(false));
    ZEB_MGR_INPUT_PARAMETERS entity = request(ZEB_VARIABLE_TOP_ENTITY, "cpu");
    side->set_global_assignment(&entity);
    // Without the right to write r1.ksf, the unlock of the active revision fails further down.
    std::filesystem::permissions(m_directory + "/r1.ksf", std::filesystem::perms::owner_read);
    m_manager.write_lock(false);
    set(ZEB_VARIABLE_TOP_ENTITY, "cpu");
    EXPECT_FALSE(m_manager.write_unlock(true));
    EXPECT_TRUE(side->write_unlock(true));
    // Both values are compared in one string: the active revision lost its refused change, giving
    // "(none)", while the side manager keeps "cpu" and can write it.
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_TOP_ENTITY) + get(*side, ZEB_VARIABLE_TOP_ENTITY), "(none)cpu");
    EXPECT_NE(read("r2.ksf").find("TOP_ENTITY cpu"), std::string::npos);
}

TEST_F(Revisions, AProjectWithoutOneKeepsItsSettingsInAFileOfItsOwn) {
    // Neither project has a REVISION line, so its settings would go to a file named after the
    // project. For "r1" that file exists and belongs to top; for "own" the name is free.
    write("r1.kpf", "");
    write("own.kpf", "");
    const std::string settings = read("r1.ksf");
    for (const char* project : {"r1", "own"}) {
        ASSERT_TRUE(m_manager.open_project(m_directory.c_str(), project, ""));
        m_manager.write_lock(false);
        const ZEB_ASSIGNMENT* assignment = set(ZEB_VARIABLE_TOP_ENTITY, "cpu");
        m_manager.write_unlock(true);
        // Closing r1 has no file to write to, so the settings must appear on stderr, which is
        // captured to look for them. For own they go to own.ksf and must not be printed.
        testing::internal::CaptureStderr();
        EXPECT_TRUE(m_manager.close_project(true));
        const std::string output = testing::internal::GetCapturedStderr();
        EXPECT_EQ(output.find("TOP_ENTITY cpu") != output.npos, project == std::string("r1")) << output;
        EXPECT_STREQ(assignment->get_unmodified_value(false), "cpu") << "scripts may still hold it";
    }
    EXPECT_EQ(read("r1.ksf"), settings) << "it belongs to the project top";
    EXPECT_EQ(read("own.ksf"), "set_global_assignment -name TOP_ENTITY cpu\n");
}
