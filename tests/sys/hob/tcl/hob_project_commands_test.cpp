/*
 * Runs Tcl project commands and compares their answers, along with the .kpf and .ksf files they
 * leave on disk. check takes pairs of script and expected result, where a leading "! " marks a Tcl
 * error, and later pairs build on the project, revision and current directory that earlier ones
 * left. path, read and write reach the same files from C++; read gives "(no file)" for a missing
 * file, which tells a removed file from an empty one.
 */
#include "../tcl_test.h"

using HOB_PROJECT_COMMANDS_TEST = TCL_TEST;

TEST_F(HOB_PROJECT_COMMANDS_TEST, NothingIsOpen) {
    // These commands need an open project, and without one they must answer with the same message,
    // whatever their arguments are.
    const std::vector<std::string> scripts = {
        "import_assignments a.ksf",
        "get_zeb_manager -tcl_sources",
        "get_project_directory",
        "resolve_file_path a.v",
        "set_ksf_mode -start",
        "set_ksf_mode -end",
        "set_project_settings -cmp one",
        "get_project_settings -cmp",
        "project_settings_exist -cmp one",
        "project_close",
        "export_assignments",
        "export_assignment_files -reorganize",
        "create_revision one",
        "delete_revision one",
        "set_current_revision one",
        "open_side_revision one",
        "close_side_revision one",
    };
    for (const std::string& script : scripts)
        EXPECT_EQ(run(script), NO_PROJECT) << script;
    check({
        {"is_project_open", "0"},
        {"project_exists design", "0"},
        {"project_open design", "! ERROR: Can't find file " + path("design.kpf")},
        {"get_current_revision", "! ERROR: Project name was not specified or open project does not exist. "
                                 "Open an existing project or specify the project name."},
        {"get_project_revisions none",
         "! ERROR: Project does not exist or has illegal name characters: none. "
         "Specify a legal project name."},
    });
}

TEST_F(HOB_PROJECT_COMMANDS_TEST, LifeOfAProject) {
    const std::string directory = path("sub dir") + "/";
    // The order matters: the second project_close finds nothing open, and the last project_new is
    // refused because the project is already there. resolve_file_path turns one.ksf into a full
    // path, as that file is in the project's directory, but gives back none.v unchanged.
    check({
        {"project_new {sub dir/design} -revision one -family ZK10 -device ZK10M040A", ""},
        {"is_project_open", "1"},
        {"get_project_directory", directory},
        {"get_project_settings -cmp", "one"},
        {"get_project_settings -sim", "one"},
        {"project_settings_exist -cmp two", "0"},
        {"project_settings_exist -sim one", "1"},
        {"project_close -dont_export_assignments", ""},
        {"project_close", NO_PROJECT},
        {"add_to_recent_projects design", ""},
        {"project_exists design", "1"}, // the project's directory is the current one now
        {"project_open design -current_revision", ""},
        {"resolve_file_path none.v", "none.v"},
        {"resolve_file_path one.ksf", directory + "one.ksf"},
        {"project_new design", "! ERROR: Project already exists: design. Specify a different project name or "
                               "use the \"-overwrite\" option."},
    });
    const std::string settings = read(directory + "one.ksf");
    EXPECT_NE(settings.find("ZK10M040A"), settings.npos) << settings;
    // The line end is part of the search because the device ZK10M040A begins with ZK10, too, so
    // the bare name would be found even if the family were missing.
    EXPECT_NE(settings.find("ZK10\n"), settings.npos) << settings;
}

TEST_F(HOB_PROJECT_COMMANDS_TEST, NewProjectTakesItsRevisionsName) {
    // Without a revision option the project's name is used, so design gets design, while -cmp two
    // gives two. With -no_cmp the project is open but has no revision, so what needs an active one
    // fails.
    check({
        {"project_new design", ""},
        {"get_project_revisions", "design"},
        {"project_new other -cmp two", ""},
        {"get_project_revisions", "two"},
        {"project_new bare -no_cmp -family ZK10", ""},
        {"get_project_revisions", ""},
        {"get_project_settings -cmp", "! ERROR: Can't find active revision name. Make sure there is an open, "
                                      "active revision name."},
        {"resolve_file_path a.v", "! ERROR: Can't find active revision name. Make sure there is an open, "
                                  "active revision name."},
        {"project_new last -family none", "! ERROR: Value \"none\" for \"FAMILY\" assignment is illegal. "
                                          "Specify a legal value."},
        {"glob last.*", "! no files matched glob pattern \"last.*\""}, // the next try finds its place free
        {"project_new last -family ZK10", ""},
    });
}

TEST_F(HOB_PROJECT_COMMANDS_TEST, SharedSettingsAreNoSecret) {
    check({{"project_new design -revision one -family ZK10; project_close", ""}});
    const std::string settings = read(path("one.ksf"));
    const std::string warning = "WARNING: Settings file already exists: " + path("one.ksf") +
                                ". The new revision uses and changes it.\n";
    // The project design is closed, but its one.ksf is still there, and a revision of that name in
    // another project shares it. Neither the family none nor the other device may reach the file,
    // so its text is compared with what was read before.
    EXPECT_EQ(run_and_read_output("project_new other -revision one -family none -device ZK20M100A"), warning);
    EXPECT_EQ(read(path("one.ksf")), settings);
    EXPECT_EQ(run_and_read_output("project_new other -revision one"), warning);
    check({{"project_new third", ""}});
    EXPECT_EQ(run_and_read_output("create_revision one"), warning);
}

TEST_F(HOB_PROJECT_COMMANDS_TEST, OverwritingRemovesTheOldProject) {
    check({
        {"project_new design -revision one -family ZK10", ""},
        {"create_revision two", ""},
        // What is wrong with the new one is found while the old one is whole.
        {"project_new design -overwrite -revision a/b",
         "! ERROR: Can't create revision: a/b. Specify a legal revision name."},
        {"get_project_revisions", "one two"},
    });
    write(path("db/two.data"), "old");
    check({
        {"project_new design -overwrite -revision one", ""},
        {"get_project_revisions", "one"},
        {"project_close", ""},
    });
    // The new revision has the old one's name but starts empty, without the family ZK10 that was
    // set before.
    EXPECT_EQ(read(path("one.ksf")), "");
    EXPECT_EQ(read(path("two.ksf")), "(no file)");
    EXPECT_EQ(read(path("db/two.data")), "(no file)");
}

TEST_F(HOB_PROJECT_COMMANDS_TEST, OverwritingKeepsWhatANeighbourHasToo) {
    write(path("shared.ksf"), "neighbour's\n");
    write(path("neighbour.kpf"), "REVISION = shared\n");
    write(path("old.kpf"), "REVISION = shared\n");
    // Overwriting old must not take shared.ksf along, as neighbour.kpf lists that revision as
    // well. For the same reason -delete_ksf is refused afterwards, although shared is no revision
    // of old any more.
    check({{"project_new old -overwrite -revision new", ""},
           {"create_revision shared -delete_ksf",
            "! ERROR: Can't remove file: " + path("shared.ksf") +
                ". It belongs to the project neighbour, too. Specify a different revision name."}});
    EXPECT_EQ(read(path("shared.ksf")), "neighbour's\n");
}

// "v1.2" is no file of the project "v1".
TEST_F(HOB_PROJECT_COMMANDS_TEST, NamesMayHoldDots) {
    // Cutting v1.2 at its dot would give v1, and overwriting would then hit keep, the other
    // project's revision. A name with the ending .kpf is accepted, too.
    check({
        {"project_new v1 -revision keep", ""},
        {"project_new v1.2 -revision old", ""},
        {"project_close", ""},
        {"get_current_revision v1.2", "old"},
        {"project_new v1.2 -overwrite", ""},
        {"get_project_revisions", "v1.2"},
        {"get_project_revisions v1.kpf", "keep"},
        {"project_open v1.2", ""},
        {"get_project_settings -cmp", "v1.2"},
    });
    EXPECT_NE(read(path("keep.ksf")), "(no file)");
}

TEST_F(HOB_PROJECT_COMMANDS_TEST, OverwritingStopsAtWhatCannotBeRemoved) {
    check({{"project_new in/design -revision one", ""}, {"project_close", ""}});
    // The name ../kept leads out of the project's directory and must be passed over. two.ksf
    // becomes a directory with something in it, which can't be removed as a file and must stop the
    // command.
    write(path("in/design.kpf"), "REVISION = one\nREVISION = ../kept\nREVISION = two\n");
    write(path("kept.ksf"), "");
    QDir(QString::fromStdString(path("in"))).mkpath("two.ksf/full");
    check({{"project_new design -overwrite", "! ERROR: Can't remove Kettric II Settings File: " +
                                                 path("in/two.ksf") + ". Make sure the file is writeable."}});
    EXPECT_EQ(read(path("kept.ksf")), "");
    check({{"get_project_revisions design", "one two"}});
}

TEST_F(HOB_PROJECT_COMMANDS_TEST, OldProjectComesBackWhenTheNewOneFails) {
    check({{"project_new design -revision one -family ZK10", ""}, {"project_close", ""}});
    write(path("db/one.data"), "results");
    const std::string settings = read(path("one.ksf"));
    check({
        {"project_new design -overwrite -revision one -family none",
         "! ERROR: Value \"none\" for \"FAMILY\" assignment is illegal. Specify a legal value."},
        {"is_project_open", "0"},
        {"get_project_revisions design", "one"},
    });
    EXPECT_EQ(read(path("one.ksf")), settings);
    EXPECT_EQ(read(path("db/one.data")), "results");
    // Nothing may be left under the name design.old once the old project is back in its place.
    EXPECT_FALSE(QFileInfo::exists(QString::fromStdString(path("design.old"))));
}
