/*
 * Exercises the Tcl commands that create, switch and delete the revisions of a project, and what
 * these do to the files that bear a revision's name. The fixture opens the project design with the
 * revisions one and two; several tests then change design.kpf or the .ksf files on disk while the
 * project is open, to see that the commands go by what is there now. Results are compared through
 * check and run, warnings through run_and_read_output or the display's message list, and locks
 * through ZEB_MANAGER itself.
 */
#include "../tcl_test.h"

#include <filesystem>
#include <hob_display.h>
#include <kep_ogh.h>
#include <kyo_flow.h>
#include <yux_zeb.h>
#include <zyl_ntfq.h>

namespace {

class HOB_REVISION_COMMANDS_TEST : public TCL_TEST {
protected:
    // The base comes first, as check already needs what it prepares. create_revision two does not
    // switch to it, so a test starts with one as the current revision.
    void SetUp() override {
        TCL_TEST::SetUp();
        check({{"project_new design -revision one -family ZK10", ""}, {"create_revision two", ""}});
    }
};

} // namespace

TEST_F(HOB_REVISION_COMMANDS_TEST, SwitchingRevisions) {
    // The current revision is listed first, so switching gives "two one". With -no_kpf_update the
    // open project changes to one while design.kpf keeps two: the query without a name tells the
    // former, the query with the project's name the latter. The refused -sim none must also keep
    // -cmp one from being applied.
    check({
        {"get_current_revision", "one"},
        {"set_current_revision two", ""},
        {"get_current_revision", "two"},
        {"get_project_revisions", "two one"},
        {"get_project_revisions design", "two one"},
        {"set_current_revision -no_kpf_update one", ""},
        {"get_current_revision", "one"},
        {"get_current_revision design", "two"},
        {"set kettric(settings)", "one"},
        {"set_current_revision none",
         "! ERROR: Revision is not included in the current project: none . Use the "
         "\"create_revision\" command to create the revision."},
        {"set_project_settings -cmp two", ""},
        {"get_project_settings -cmp", "two"},
        {"set_project_settings -sim none -cmp one", "! ERROR: Revision is not included in the current "
                                                    "project: none . Use the \"create_revision\" command "
                                                    "to create the revision."},
        {"get_project_settings -cmp", "two"},
    });
    check({{"set_current_revision -no_kpf_update one", ""}});
    EXPECT_TRUE(main->windowTitle().endsWith(" - one[*]")) << main->windowTitle().toStdString();
    check({{"set_current_revision two", ""}});
    EXPECT_EQ(run_and_read_output("set_current_revision TWO"),
              "WARNING: Revision is already the current revision: TWO. No action is required.\n");

    // Upper and lower case are the same only where no name fits exactly.
    write(path("design.kpf"), "REVISION = one\nREVISION = two\nREVISION = TWO\n");
    // TWO is now a revision of its own and becomes current. The first delete_revision two
    // therefore removes the exact match; after it, two fits nothing but TWO, which is refused as
    // the current one.
    check({{"set_current_revision TWO", ""},
           {"get_current_revision", "TWO"},
           {"delete_revision two", ""},
           {"delete_revision two",
            "! ERROR: Can't delete the current revision: two. Specify a different revision name."}});
}

TEST_F(HOB_REVISION_COMMANDS_TEST, CompatibilityAndMissingFiles) {
    check({{"set_current_revision two", ""}, {"set_current_revision one", ""}});
    write(path("db/two.version"), "0.1\n");
    check({
        {"set_current_revision two",
         "! ERROR: Can't open revision: two (project: design). The revision is not compatible with the "
         "installed "
         "version of the Kettric II software. Opening the revision will overwrite the old revision database. "
         "If "
         "you wish to overwrite the old revision database, make sure to specify the -force option."},
        {"set_current_revision -force two", ""},
        {"set_current_revision one", ""},
    });
    for (const char* file : {"two.ksf", "db/two.version"})
        QFile::remove(QString::fromStdString(path(file)));
    const std::string output = run_and_read_output("set_current_revision two");
    EXPECT_NE(output.find("Settings file is missing: " + path("two.ksf")), output.npos) << output;
    EXPECT_EQ(read(path("two.ksf")), "");

    // One that can't be reached now isn't replaced.
    std::filesystem::remove(path("one.ksf"));
    // A link to itself can't be opened, yet its name is taken, so it stands for a file that is out
    // of reach for now. Making a new one.ksf in its place would lose the link.
    std::filesystem::create_symlink("one.ksf", path("one.ksf"));
    check({{"set_current_revision one", ""}});
    EXPECT_TRUE(std::filesystem::is_symlink(path("one.ksf")));
}

TEST_F(HOB_REVISION_COMMANDS_TEST, CreatingRevisions) {
    write(path("three.ksf"), "old");
    write(path("one.sdc"), "constraints");
    write(path("one.names"), "names");
    std::filesystem::create_symlink("/gone/one.vcd", path("one.sim.vcd"));
    write(path("db/one.data"), "results");
    write(path("one.sof"), "image");
    // These must fail before they touch a file. The last one has -delete_ksf, so three.ksf may not
    // be removed until the based-on revision is known to exist; its old text is checked below.
    check({
        {"create_revision a/b", "! ERROR: Can't create revision: a/b. Specify a legal revision name."},
        {"create_revision three -copy_results", "! ERROR: The \"-based_on\" option must also be used when "
                                                "you use the \"-copy_results\" option. Specify "
                                                "both options."},
        {"create_revision one", "! ERROR: Didn't create revision because it is already included in current "
                                "project: one. If you want a "
                                "new revision, specify a different revision name."},
        {"create_revision ONE", "! ERROR: Didn't create revision because it is already included in current "
                                "project: one. If you want a "
                                "new revision, specify a different revision name."},
        {"create_revision three -based_on one",
         "! ERROR: Settings file already exists: " + path("three.ksf") +
             ". Specify a different revision name or use the \"-delete_ksf\" option."},
        {"create_revision three -delete_ksf -based_on none",
         "! ERROR: Based-on revision is not included in the current project: none. Make sure the based-on "
         "revision name is spelled correctly and included in the current project."},
    });
    EXPECT_EQ(read(path("three.ksf")), "old");
    // -set_current is what allows one to be deleted afterwards, as the current revision can't be.
    // The name with a blank comes back in braces, as the answer is a Tcl list.
    check({
        {"create_revision three -delete_ksf -based_on one -copy_results -set_current", ""},
        {"get_current_revision", "three"},
        {"delete_revision one -keep_ksf", ""},
        {"delete_revision two", ""},
        {"delete_revision two",
         "! ERROR: Can't delete revision  because it is not included in the current project: two . Specify a "
         "revision name that is included in the project."},
        {"delete_revision THREE",
         "! ERROR: Can't delete the current revision: THREE. Specify a different revision name."},
        {"create_revision {four a}", ""},
        {"get_project_revisions", "three {four a}"},
    });
    EXPECT_NE(read(path("three.ksf")).find("ZK10"), std::string::npos);
    EXPECT_EQ(read(path("three.sdc")), "constraints");
    EXPECT_EQ(read(path("three.names")), "names");
    // The link points to a file that isn't there, so the copy has to be a link as well; reading
    // through it would fail.
    EXPECT_EQ(std::filesystem::read_symlink(path("three.sim.vcd")), "/gone/one.vcd");
    std::filesystem::remove(path("three.sim.vcd"));
    EXPECT_EQ(read(path("db/three.data")), "results");
    EXPECT_EQ(read(path("three.sof")), "image");
    const QDir directory(QString::fromStdString(path("")));
    const std::string again = "create_revision four -based_on three -copy_results -delete_ksf";
    write(path("four.ksf"), "old");
    // The first directory stands where a copy is to go, the second where one is to be read, so
    // copying fails in two ways. Both times four.ksf, which -delete_ksf would have replaced, must
    // have its old text and no other four.* be left.
    for (const char* in_the_way : {"db/four.data/full", "three.sim.vcd/full"}) {
        directory.mkpath(in_the_way);
        EXPECT_EQ(run(again).find("! ERROR: Can't create file"), 0u);
        EXPECT_EQ(directory.entryList({"four.*"}), QStringList("four.ksf")) << "nothing is half done";
        EXPECT_EQ(read(path("four.ksf")), "old");
        directory.rmpath(in_the_way);
    }
    check({{again, ""}});
    EXPECT_EQ(directory.entryList({"four.old"}), QStringList());
    EXPECT_NE(read(path("four.ksf")), "old");
    EXPECT_EQ(read(path("db/four.data")), "results");
    EXPECT_EQ(std::filesystem::last_write_time(path("four.sof")),
              std::filesystem::last_write_time(path("three.sof")))
        << "or a newer simulation would seem to be compiled";
    EXPECT_NE(read(path("one.ksf")), "(no file)");
    EXPECT_EQ(read(path("two.ksf")), "(no file)");
    // two was deleted above, so its name is free, but files of that name are put there again.
    // Without -copy_results the image stays as it was, and two.names is kept with a message
    // instead of being replaced by three.names.
    write(path("two.names"), "old");
    write(path("two.sof"), "the deleted revision's");
    check({{"create_revision two -based_on three", ""}});
    EXPECT_EQ(read(path("two.names")), "old");
    EXPECT_EQ(hob_get_app()->get_sys_display()->get_list().back()->get_msg_text(),
              "The revision uses the file " + path("two.names") + ", which was there already.");
    EXPECT_EQ(read(path("two.sof")), "the deleted revision's");
    check({{"set_current_revision two", ""}});
    // The image is not this revision's, so its presence must not make the design pass as
    // unchanged.
    EXPECT_TRUE(ogh_is_design_changed());
}

TEST_F(HOB_REVISION_COMMANDS_TEST, WhatOthersAddToTheProjectFileCounts) {
    // The project file is replaced while the project is open: two is gone and three has come.
    // create_revision must go by the file, or -delete_ksf would remove settings that someone else
    // has just added.
    write(path("design.kpf"), "REVISION = one\nREVISION = three\n");
    write(path("three.ksf"), "theirs");
    check(
        {{"create_revision -delete_ksf three",
          "! ERROR: Didn't create revision because it is already included in current project: three. If you "
          "want a new revision, specify a different revision name."}});
    EXPECT_EQ(read(path("three.ksf")), "theirs");
    write(path("design.kpf"), "REVISION = one\nREVISION = three\nREVISION = four\n");
    check({{"set_current_revision four", ""}, {"get_current_revision design", "four"}});
    write(path("design.kpf"), "REVISION = four\nREVISION = three\nREVISION = five\n");
    check({{"delete_revision five", ""}, {"get_project_revisions design", "four three"}});
    write(path("neighbour.kpf"), "REVISION = three\n");
    check({{"delete_revision three", ""}, {"get_project_revisions design", "four"}});
    EXPECT_EQ(read(path("three.ksf")), "theirs") << "the neighbour's, too";
}

// A project may have been opened with another revision, as its current one cannot be opened.
TEST_F(HOB_REVISION_COMMANDS_TEST, TheRevisionThatWasOpenedCanBecomeTheCurrentOne) {
    check({{"project_close", ""}});
    write(path("one.ksf"), "set_global_assignment -name DEVICE none\n");
    // A device that isn't installed keeps one from being opened, and -revision two leads around
    // it. Setting two again is then no mere repetition: it makes two the current revision in
    // design.kpf, so that a plain project_open works.
    check({
        {"project_open design",
         "! ERROR: Can't open project \"" + path("design.kpf") + "\": its device none is not installed."},
        {"project_open -revision two design", ""},
        {"set_current_revision two", ""},
        {"get_current_revision design", "two"},
        {"project_close; project_open design", ""},
    });
    EXPECT_EQ(run_and_read_output("set_current_revision one"),
              "WARNING: Device of revision is not installed: one. The project can't be opened with this "
              "revision until it has another device.\n");
}

TEST_F(HOB_REVISION_COMMANDS_TEST, TheFirstRevisionTakesOverWhatWasSetBefore) {
    // With -no_cmp, TOP_ENTITY is set while there is no revision to hold it. The first revision
    // has to take it over, and reading it after a reopen proves that it got to disk. The project
    // lone gets a revision of its own name on closing, with the same result.
    check({
        {"project_new bare -no_cmp", ""},
        {"set_global_assignment -name TOP_ENTITY top", ""},
        {"create_revision first", ""},
        {"set_global_assignment -name SOURCE_FILE a.v", ""},
        {"project_close; project_open bare", ""},
        {"get_global_assignment -name TOP_ENTITY", "top"},
        {"get_global_assignment -name SOURCE_FILE", path("a.v")},
        // Closing makes one when nobody did.
        {"project_new empty -no_cmp; project_close; get_project_revisions empty", ""},
        {"project_new lone -no_cmp", ""},
        {"set_global_assignment -name TOP_ENTITY top", ""},
        {"project_close; project_open lone", ""},
        {"get_current_revision", "lone"},
        {"get_global_assignment -name TOP_ENTITY", "top"},
    });
}

TEST_F(HOB_REVISION_COMMANDS_TEST, SideRevisions) {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    const std::string unknown =
        "! ERROR: Revision none is not included in project design. Make sure the revision "
        "name is spelled correctly and included in the currently open project.";
    // A side revision is opened beside the current one, which stays one. Closing needs a side
    // revision that is open, so the second close fails just like the close before the open.
    check({
        {"open_side_revision none", unknown},
        {"close_side_revision none", unknown},
        {"close_side_revision two", "! ERROR: An unknown error has occured."},
        {"open_side_revision two", ""},
        {"get_current_revision", "one"},
        {"close_side_revision two", ""},
        {"close_side_revision two", "! ERROR: An unknown error has occured."},
    });
    EXPECT_FALSE(zeb->is_write_locked());
    ASSERT_TRUE(zeb->read_lock());
    check({{"open_side_revision two", "! ERROR: An unknown error has occured."}});
    zeb->read_unlock();
    EXPECT_FALSE(zeb->is_write_locked());
}

TEST_F(HOB_REVISION_COMMANDS_TEST, NamesReachScriptsAsTheyAre) {
    // revision_exists calls a Tcl procedure, which is replaced here by one that returns its
    // arguments as a list. If they were pasted into a script, [exit] would be run and $x looked
    // up; instead they arrive as plain text. A project that isn't given arrives as an empty
    // string, shown as {}.
    check({
        {"proc revision_exists_internal {project revision} { return [list $project $revision] }", ""},
        {"revision_exists two", "{} two"},
        {"revision_exists -project {[exit] $x \"a} {b c}", "{[exit] $x \"a} {b c}"},
        {"rename revision_exists_internal {}", ""},
        {"revision_exists two", "! invalid command name \"revision_exists_internal\""},
    });
}

TEST_F(HOB_REVISION_COMMANDS_TEST, TheRevisionOfARunningFlowStays) {
    class DELETER : public NTFQ_NOTIFY_TARGET {
    public:
        explicit DELETER(std::function<std::string()> delete_revision)
            : m_delete_revision(std::move(delete_revision)) {}
        const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }
        // Runs the deletion from within the flow, when its status is reported. The given ok is
        // handed back unchanged, and a later status message overwrites the result of an earlier
        // one.
        bool on_ntfq_notify(int id, std::uint64_t, bool ok) override {
            if (id == ntfq_get_message(NTFQ_MSG_FLOW_STATUS_UPDATED)) result = m_delete_revision();
            return ok;
        }
        std::string result;

    private:
        std::function<std::string()> m_delete_revision;
    };
    DELETER deleter([this] {
        // Another revision is made active first, so that the refusal can't come from one being the
        // current revision but must come from the running flow.
        ZEB_MANAGER::get_zeb_manager()->set_active_revision_name("two", true, true);
        return run("delete_revision one");
    });
    FLOW_ARGUMENTS arguments;
    arguments.flow = FSTR_FLOW_FITTER;
    flow_execute(&arguments);
    EXPECT_EQ(deleter.result.find("! ERROR: Can't delete revision while a process"), 0u) << deleter.result;
    check({{"delete_revision one", ""}});
}
