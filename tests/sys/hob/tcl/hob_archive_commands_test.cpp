#include "../tcl_test.h"

namespace {

class HOB_ARCHIVE_COMMANDS_TEST : public TCL_TEST {
protected:
    void SetUp() override {
        TCL_TEST::SetUp();
        check({
            {"project_new {in dir/v1} -revision one", ""},
            {"set_global_assignment -name SOURCE_FILE a.v", ""},
            {"create_revision two -based_on one", ""},
        });
        write(path("in dir/a.v"), "module a;");
    }
};

constexpr char ARCHIVE_FAILED[] =
    "! ERROR: Error(s) found while archiving the project. See error message(s) for details.";
constexpr char RESTORE_FAILED[] =
    "! ERROR: Error(s) found while restoring the archive. See error message(s) for details.";
constexpr char NO_DIRECTORY[] =
    "! ERROR: Can't create new directory. Specify a unique directory name or path name with legal name "
    "characters, make sure you have permission to write to the directory, and check the hard disk for any "
    "errors and available space.";

} // namespace

TEST_F(HOB_ARCHIVE_COMMANDS_TEST, ArchivesComeBack) {
    write(path("list"), "a.v\n");
    check({
        {"set_ksf_mode -start; set_parameter -name new 1", ""}, // not written yet
        {"project_archive v1.2 -all_revisions; set_ksf_mode -end", ""},
        {"project_archive v1.3", ""}, // another archive
        {"project_archive v1.3", ARCHIVE_FAILED},
        {"project_archive v1.3 -overwrite", ""},
        {"project_archive {../a [exec touch INJECTED]} -use_file_subsets lib", ""},
        {"project_archive v1.4 -use_file_set {[exec touch INJECTED]}", ARCHIVE_FAILED},
        {"project_archive v1.4 -use_file_subsets {lib {a b}}", ARCHIVE_FAILED},
        {"project_archive v1.4 -use_file_subsets \\{", "! unmatched open brace in list"},
        {"lsort [glob *.kar]", "v1.2.kar v1.3.kar"},
        {"project_archive v1.4 -old", "! ERROR: The older archiver is not part of this installation."},
        {"project_archive v1.4 -file_list ../list",
         "! ERROR: Option -file_list needs the option -general_archive."},
        {"project_archive v1.4 -general_archive -file_list none",
         "! File for archived file list does not exist!, none"},
        {"project_archive ../",
         "! ERROR: Can't create archive: ../. Specify a name for the archive."}, // would be hidden
        {"project_close", ""},
        {"project_archive v1.4", NO_PROJECT},
        {"project_archive ../listed -general_archive -file_list ../list", ""},
        {"file exists ../listed.kar", "1"},
        {"project_restore v1.2 -destination {../out 1}", ""},
        {"project_restore v1.2 -destination {../out 1}", RESTORE_FAILED},
        {"project_restore {../a [exec touch INJECTED].kar} -destination ../out2", ""},
        {"project_restore none", RESTORE_FAILED},
        {"file exists INJECTED", "0"},
        {"project_open {../out 1/v1}; get_project_revisions", "one two"},
        {"get_parameter -name new", "1"},
        {"file exists two.ksf", "1"},
        {"file exists ../out2/two.ksf", "0"},
    });
    EXPECT_EQ(read(path("out 1/a.v")), "module a;");
}

TEST_F(HOB_ARCHIVE_COMMANDS_TEST, CopiesLeaveTheOpenProjectAlone) {
    const std::string project = read(path("in dir/v1.kpf"));
    check({
        {"copy_project -dest ../copy/v1.1 -revision two -copy_source", ""},
        {"copy_project -dest v2", NO_DIRECTORY}, // both projects would share their files
        {"copy_project -dest ../in\\ dir/v1", NO_DIRECTORY},
        {"copy_project -dest ../copy/a:b",
         "! ERROR: Illegal name characters in project name. Specify a project "
         "name that does not contain illegal name characters."},
        {"copy_project -dest ../copy/v2 -revision none",
         "! ERROR: Revision none is not included in project v1. Make sure the revision name is spelled "
         "correctly "
         "and included in the currently open project."},
        {"copy_project -dest {}",
         "! ERROR: Destination project path and name not specified. Specify the path and "
         "name for the destination project."},
        {"copy_project -dest ../copy/v2 -source none", "! ERROR: Can't open project: none"},
        {"copy_project -dest ../copy2/v2 -source ../copy/v1.1", ""},
        {"get_project_revisions", "one two"},
        {"get_project_directory", path("in dir/")},
        {"project_close", ""},
        {"cd ..; copy_project -dest copy3/v3 -source copy/v1.1", ""},
        {"is_project_open", "0"},
        {"get_project_revisions copy3/v3", "two"},
        {"copy_project -dest copy4/v4", NO_PROJECT},
    });
    EXPECT_EQ(read(path("in dir/v1.kpf")), project);
    EXPECT_EQ(read(path("copy/a.v")), "module a;");
    EXPECT_EQ(read(path("copy2/two.ksf")),
              "set_global_assignment -name SOURCE_FILE " + path("copy/a.v") + "\n");
}

TEST_F(HOB_ARCHIVE_COMMANDS_TEST, CopiesReplaceNothing) {
    check({
        {"project_new ../other/o -revision two; project_open {../in dir/v1}", ""},
        {"copy_project -dest ../other/o", NO_DIRECTORY},
        {"copy_project -dest ../other/new -revision two", NO_DIRECTORY},
        {"file delete ../other/two.ksf", ""},
    });
    write(path("other/a.v"), "theirs");
    check({
        {"copy_project -dest ../other/new -revision two -copy_source", NO_DIRECTORY},
        {"file exists ../other/two.ksf", "0"},
        {"copy_project -dest ../other/new -revision two", ""},
        // A file that cannot be looked at stays where it is.
        {"set_global_assignment -name SOURCE_FILE [string repeat a 256]", ""},
        {"copy_project -dest ../long/v1 -copy_source", ""},
    });
    EXPECT_EQ(read(path("other/a.v")), "theirs");
    EXPECT_EQ(read(path("other/o.kpf")), "REVISION = two\n");
}

TEST_F(HOB_ARCHIVE_COMMANDS_TEST, WhatIsNotSavedIsNotLeftOut) {
    TEST_WND* document = add_tool(false);
    document->open_file(QString::fromStdString(path("in dir/sub/a.wdk")));
    document->setWindowModified(true);
    const std::string unsaved = "! ERROR: Nobody could answer this question: 'sub/a.wdk' has been modified. "
                                "Do you want to save your changes?";
    check({{"project_archive v1", unsaved}, {"copy_project -dest ../copy/v1", unsaved}});
    document->setWindowModified(false);
    check({{"project_archive v1", ""}, {"copy_project -dest ../copy/v1", ""}});
}

// The user is asked before a copy costs the source its compiled results.
TEST_F(HOB_ARCHIVE_COMMANDS_TEST, SourceOfAnotherVersionIsLeftAlone) {
    check({{"project_new ../old/old -revision r", ""}, {"project_open {../in dir/v1}", ""}});
    write(path("old/db/r.version"), "Version 0.1\n");
    write(path("old/db/r.names"), "results");
    check({
        {"copy_project -dest ../copy/new -source ../old/old",
         "! ERROR: Can't open project: ../old/old\nERROR: Nobody could answer this question: Do you want to "
         "overwrite the database for revision \"" +
             path("old/old.kpf") + "\" created by Kettric II Version 0.1?"},
        {"get_project_directory", path("in dir/")},
    });
    EXPECT_EQ(read(path("old/db/r.names")), "results");
}

TEST_F(HOB_ARCHIVE_COMMANDS_TEST, CompiledProjectMovesWithItsPrototype) {
    const auto missing = [](const std::string& file) {
        return "ERROR: Missing required file " + file +
               " while copying project for Dunmold Orbesk. Make sure all stages of the Dunmold Orbesk FPGA "
               "prototype compilation have completed successfully before project migration.";
    };
    check({{"copy_project_for_dunmold -dest ../new/v2",
            "! ERROR: Missing <value> for \"DEVICE\" assignment. Specify the required value."},
           {"set_global_assignment -name DEVICE ZK40M400B", ""}});
    for (const char* file : {"one.sof", "one.pin", "one.fit.rpt", "one.asm.rpt", "one.tan.rpt", "one.xml"})
        write(path("in dir/") + file, file);
    QDir(QString::fromStdString(path("in dir"))).mkdir("dunmold");
    write(path("in dir/dunmold/one.out.txt"), "migrated");
    write(path("in dir/db/one.names"), "names");
    check({{"copy_project_for_dunmold -dest ../new/v2", "! " + missing("one.map.rpt")}});
    const std::string prototype = path("new/dunmold_fpga_prototype/fpga_");
    EXPECT_FALSE(QFileInfo::exists(QString::fromStdString(path("new")))); // it would be in the way
    write(path("in dir/one.map.rpt"), "map");
    check({
        {"copy_project_for_dunmold -dest ../new/v2", ""},
        {"copy_project_for_dunmold -dest ../new/v2", NO_DIRECTORY},
        {"get_project_revisions ../new/v2", "one"},
        {"get_project_revisions ../new/dunmold_fpga_prototype/fpga_v2", "fpga_v2"},
        {"get_project_directory", path("in dir/")},
    });
    const struct {
        std::string file, text;
    } files[] = {
        {path("new/one.sof"), "one.sof"},
        {prototype + "v2.pin", "one.pin"},
        {prototype + "v2.map.rpt", "map"},
        {prototype + "v2.xml", "one.xml"},
        {prototype + "one.out.txt", "migrated"},
        {path("new/db/one.names"), "names"},
        {prototype + "v2.ksf", read(path("new/one.ksf"))},
    };
    for (const auto& file : files)
        EXPECT_EQ(read(file.file), file.text) << file.file;
}
