/*
 * Checks that a command which takes the revision guard works on the intended revision and gives
 * back its lock. write_family plays such a command: it takes the guard, writes through state.mgr
 * and releases. The tests vary which revision is named, who holds a lock and whether the
 * settings-file mode is on, then look at the .ksf files on disk, since the mode holds its changes
 * back until it ends.
 */
#include "../tcl_test.h"

#include <hob_process.h>
#include <tcl/hob_revision_guard.h>

namespace {

class HOB_REVISION_GUARD_TEST : public TCL_TEST {
protected:
    void SetUp() override {
        TCL_TEST::SetUp();
        check({{"project_new design -revision one", ""}, {"create_revision two", ""}});
    }

    // Writes as a command does that was given that revision or none. The result is the family.
    std::string write_family(const std::string& revision, const char* family) {
        Tcl_ResetResult(ztcl_get_interpreter());
        HOB_MGR_STATE state{.interp = ztcl_get_interpreter(),
                            .read_only = false,
                            .revision_given = !revision.empty(),
                            .current_revision = revision};
        const int status = hob_take_revision_guard(state);
        if (status == TCL_OK) {
            ZEB_MGR_INPUT_PARAMETERS request;
            request.set_variable_type(ZEB_VARIABLE_FAMILY);
            request.set_value_string(family);
            EXPECT_TRUE(state.mgr->set_global_assignment(&request));
        }
        // The guard is released after a refusal, too, and that must neither fail nor disturb the
        // error text, which is read from the interpreter afterwards.
        EXPECT_EQ(hob_release_revision_guard(state), TCL_OK);
        return status == TCL_OK ? "" : Tcl_GetStringResult(ztcl_get_interpreter());
    }

    bool has_family(const std::string& revision, const std::string& family) const {
        return read(path(QString::fromStdString(revision + ".ksf"))).find(family) != std::string::npos;
    }

    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
};

} // namespace

TEST_F(HOB_REVISION_GUARD_TEST, WritesReachTheRevisionThatIsNamed) {
    EXPECT_EQ(write_family("", "ZK10"), "");
    EXPECT_EQ(write_family("two", "ZK20"), "");
    EXPECT_TRUE(has_family("one", "ZK10"));
    EXPECT_TRUE(has_family("two", "ZK20"));
    EXPECT_STREQ(zeb->get_active_revision_name(), "one");
    EXPECT_EQ(
        write_family("none", "ZK20"),
        "ERROR: Revision none is not included in project design. Make sure the revision name is spelled "
        "correctly and included in the currently open project.");
    EXPECT_FALSE(zeb->is_write_locked());
}

// Some readers switch the revision instead, and must find their way back.
TEST_F(HOB_REVISION_GUARD_TEST, RevisionIsSwitchedForTheCommandOnly) {
    check({{"create_revision three", ""}});
    const std::string project = read(path("design.kpf"));
    HOB_MGR_STATE state{.interp = ztcl_get_interpreter(), .current_revision = "three"};
    ASSERT_EQ(hob_take_revision_guard(state), TCL_OK);
    EXPECT_STREQ(zeb->get_active_revision_name(), "three");
    EXPECT_TRUE(zeb->is_read_locked());
    EXPECT_EQ(hob_release_revision_guard(state), TCL_OK);
    EXPECT_STREQ(zeb->get_active_revision_name(), "one");
    EXPECT_FALSE(zeb->is_read_locked());
    EXPECT_EQ(read(path("design.kpf")), project);

    const HOB_PROCESS acquisition; // would find the other revision on its device
    ASSERT_EQ(hob_take_revision_guard(state), TCL_OK);
    // While the process object lives, the manager in state shows three and the global one stays on
    // one, so a command has to work through state.mgr.
    EXPECT_STREQ(state.mgr->get_active_revision_name(), "three");
    EXPECT_STREQ(zeb->get_active_revision_name(), "one");
    EXPECT_EQ(hob_release_revision_guard(state), TCL_OK);
}

TEST_F(HOB_REVISION_GUARD_TEST, RefusedLockIsAnError) {
    // The test's own read lock is in the way of the write. The refused command must not release
    // it, as the check afterwards shows.
    ASSERT_TRUE(zeb->read_lock());
    EXPECT_EQ(write_family("", "ZK10"), "ERROR: Can't lock the settings of revision: one. Try again when the "
                                        "operation that uses them has finished.");
    EXPECT_TRUE(zeb->is_read_locked());
    zeb->read_unlock();
    EXPECT_FALSE(zeb->is_write_locked());
}

TEST_F(HOB_REVISION_GUARD_TEST, ModeLeadsCommandsToItsRevision) {
    check({{"set_ksf_mode -end", ""}, {"set_ksf_mode -start -revision two -kip a.kip -sip a.sip", ""}});
    EXPECT_EQ(HOB_KSF_MODE::get().get_ip_file(), "a.kip");
    EXPECT_EQ(HOB_KSF_MODE::get().get_simulation_ip_file(), "");
    // No revision is named, so the mode's revision two gets the write although one is current. It
    // isn't on disk at first, whereas the write to one by name is there at once.
    EXPECT_EQ(write_family("", "ZK20"), "");
    EXPECT_FALSE(has_family("two", "ZK20")); // one lock for the whole batch
    EXPECT_EQ(write_family("one", "ZK10"), "");
    EXPECT_TRUE(has_family("one", "ZK10"));
    // Even a start that fails ends the mode that was on, and with it ZK20 gets written to two.
    check(
        {{"set_ksf_mode -start -revision none",
          "! ERROR: Revision none is not included in project design. Make sure the revision name is spelled "
          "correctly and included in the currently open project."}});
    EXPECT_TRUE(has_family("two", "ZK20"));
    EXPECT_FALSE(HOB_KSF_MODE::get().is_on());
}

TEST_F(HOB_REVISION_GUARD_TEST, ModeEndsWhereAnotherRevisionIsAskedFor) {
    // In the loop's first pass the mode is on for the revision asked for, and w goes to one. The
    // second pass asks for two, which ends the mode, so w goes to two. The last line starts the
    // mode for one and leaves it in the same way, hence v is in two.ksf.
    check({
        {"set_ksf_mode -start", ""},
        {"foreach name {one two} { set_current_revision $name; set_parameter -name w $name }", ""},
        {"set_ksf_mode -start -revision one; set_current_revision two; set_parameter -name v 2", ""},
    });
    EXPECT_EQ(read(path("one.ksf")), "set_parameter -name w one\n");
    EXPECT_EQ(read(path("two.ksf")), "set_parameter -name w two\nset_parameter -name v 2\n");
}

TEST_F(HOB_REVISION_GUARD_TEST, CommandsSeeWhatOthersHaveWritten) {
    write(path("one.ksf"), "set_parameter -name w 8\n");
    check({{"get_parameter -name w", "8"}});
    write(path("one.ksf"), "set_parameter -name w 8\n<<<<<<< ours\n");
    const std::string refusal =
        "! ERROR: Can't read file \"" + path("one.ksf") + "\": line 2 belongs to an unresolved merge.";
    check({{"get_parameter -name w", refusal}, {"set_parameter -name w 9", refusal}});
    write(path("design.kpf"), "REVISION = one\nREVISION = three\n");
    write(path("three.ksf"), "set_parameter -name w 3\n");
    check({{"get_parameter -name w -revision three", "3"}});
}

TEST_F(HOB_REVISION_GUARD_TEST, AProjectStaysOpenForSettingsOfTheModeThatCannotBeWritten) {
    QFile::setPermissions(QString::fromStdString(path("one.ksf")), QFile::ReadOwner);
    const std::string refusal = "! ERROR: Can't create file: " + path("one.ksf") +
                                ". Make sure you have permission to write to the specified file.";
    write(path("other.kpf"), "REVISION = two\n");
    for (const char* command : {"project_close", "project_open other"}) {
        // The mode holds the setting back until the command closes the project, and then it can't
        // be written. The project stays open, the mode ends and the setting is dropped, so w is
        // empty and the last project_close succeeds.
        check({{"set_ksf_mode -start", ""}, {"set_parameter -name w 8", ""}, {command, refusal}});
        EXPECT_STREQ(zeb->get_project_name(), "design");
        EXPECT_FALSE(HOB_KSF_MODE::get().is_on());
        check({{"get_parameter -name w", ""}});
    }
    check({{"project_close", ""}});
}

TEST_F(HOB_REVISION_GUARD_TEST, ModeEndsWithItsProject) {
    check({{"set_ksf_mode -start", ""}});
    EXPECT_EQ(HOB_KSF_MODE::get().get_revision(), "one");
    EXPECT_TRUE(zeb->is_write_locked());
    // The mode keeps the write lock between commands, so this write has to work under a lock that
    // is already held; closing the project brings it to disk.
    EXPECT_EQ(write_family("", "ZK40"), "");
    check({{"project_close", ""}});
    EXPECT_FALSE(HOB_KSF_MODE::get().is_on());
    EXPECT_TRUE(has_family("one", "ZK40"));
    check({{"set_ksf_mode -end", NO_PROJECT}, {"project_open design", ""}});
    EXPECT_FALSE(zeb->is_write_locked());
    EXPECT_EQ(write_family("", "ZK10"), "");
}
