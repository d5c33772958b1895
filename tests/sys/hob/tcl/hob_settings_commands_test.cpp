/*
 * Covers the Tcl commands for ini variables, for the settings manager and for importing and
 * exporting assignments. The import tests write source files, run the command and compare the text
 * of one.ksf, down to the order of its lines. The export test takes locks and sets a family on
 * ZEB_MANAGER directly, because the commands work on the same manager and have to cope with what
 * it holds.
 */
#include "../tcl_test.h"

#include <hob_display.h>
#include <yux_zeb.h>
#include <zyl_cfg_ini.h>

using HOB_SETTINGS_COMMANDS_TEST = TCL_TEST;

TEST_F(HOB_SETTINGS_COMMANDS_TEST, IniVariables) {
    // A variable is set by name and value or by one line, from which the blanks around the equals
    // sign are dropped: {test_a = d} gives d. A lone d has no equals sign, and an empty value is
    // refused, too.
    check({
        {"get_ini_var -name test_a", ""},
        {"set_ini_var -name test_a {b c}", ""},
        {"get_ini_var -name test_a", "b c"},
        {"set_ini_var {test_a = d}", ""},
        {"get_ini_var -name test_a", "d"},
        {"set_ini_var d", "! ERROR: Specify a value, or a line such as \"name = value\" without a name: d."},
        {"set_ini_var -name test_a {}",
         "! ERROR: Specify a value, or a line such as \"name = value\" without a name: ."},
        {"get_ini_var -name {}", "! ERROR: Specify the name of an ini variable."},
        {"get_ini_file", cfg_get_ini_file_path_name()},
    });
    // The command refuses an empty value, so the variable is emptied directly; it was set without
    // a project and doesn't go away with one.
    cfg_set_value("test_a", "");
}

TEST_F(HOB_SETTINGS_COMMANDS_TEST, IncludedFilesAreAList) {
    // The blank in b c.tcl tells a real Tcl list from names that are merely joined by blanks,
    // which would give three elements.
    write(path("one.ksf"), "source a.tcl\nsource {b c.tcl}\n");
    check({
        {"project_new design -revision one", ""},
        {"get_zeb_manager", ""},
        {"llength [get_zeb_manager -tcl_sources]", "2"},
        {"lindex [get_zeb_manager -tcl_sources] 1", "b c.tcl"},
    });
    write(path("one.ksf"), "source others.tcl\n");
    check({{"get_zeb_manager -tcl_sources", "others.tcl"}});
    EXPECT_FALSE(ZEB_MANAGER::get_zeb_manager()->is_read_locked());
}

TEST_F(HOB_SETTINGS_COMMANDS_TEST, ExportWritesWhatIsInMemory) {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    const auto set_family = [zeb](const char* name) {
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(ZEB_VARIABLE_FAMILY);
        request.set_value_string(name);
        ASSERT_TRUE(zeb->write_lock(false));
        EXPECT_TRUE(zeb->set_global_assignment(&request));
        zeb->write_unlock(true);
    };
    check({{"project_new design -revision one", ""},
           {"set_zeb_manager -transient_assignments_mode enable", ""}});
    set_family("ZK10");
    // In the transient mode the change stays in memory although the lock has been released;
    // export_assignments brings it to disk.
    EXPECT_EQ(read(path("one.ksf")).find("ZK10"), std::string::npos);
    check({{"set_zeb_manager -transient_assignments_mode disable -bypass_project_open_failure enable", ""},
           {"set_zeb_manager -enable_bool_data disable_arguments_removed_messages", ""},
           {"export_assignments", ""}});
    EXPECT_NE(read(path("one.ksf")).find("ZK10"), std::string::npos);

    // A lock that somebody holds is used and stays; one that is refused is no success.
    ASSERT_TRUE(zeb->write_lock(false));
    check({{"export_assignments -cmp one", ""}});
    EXPECT_TRUE(zeb->is_write_locked());
    zeb->write_unlock(false);
    ASSERT_TRUE(zeb->read_lock());
    check({{"export_assignments", "! ERROR: An unknown error has occured."}});
    zeb->read_unlock();

    // The flag is static, so it has to be reset below; EXPECT_EQ rather than ASSERT_EQ lets a
    // failure get that far.
    MSG_DISPLAY::m_ipc_mode = true;
    EXPECT_EQ(run_and_read_output("export_assignments"), "force_read_settings_files\n");
    MSG_DISPLAY::m_ipc_mode = false;
}

TEST_F(HOB_SETTINGS_COMMANDS_TEST, ImportTakesSettingsOfAFile) {
    const std::string global = "set_global_assignment -name FAMILY ZK20\n"
                               "set_global_assignment -name SOURCE_FILE a.v\n"
                               "set_global_assignment -name SOURCE_FILE b.v\n";
    const std::string instance = "set_location_assignment -to a PIN_1\nset_location_assignment -to b PIN_2\n";
    write(path("old.ksf"), QByteArray::fromStdString(global + instance));
    write(path("other.ksf"), "set_global_assignment -name FAMILY ZK10\n");
    check({
        {"project_new design -revision one", ""},
        {"import_assignments {}", "! ERROR: Can't read file: . Specify the file to import."},
        {"import_assignments none.ksf", "! ERROR: Can't read file: none.ksf. Specify the file to import."},
        {"import_assignments .", "! ERROR: Can't read file: .. Specify the file to import."},
        {"import_assignments [string repeat a 300]",
         "! ERROR: Can't read file: " + std::string(300, 'a') + ". Specify the file to import."},
        {"import_assignments old.ksf", ""},
    });
    EXPECT_EQ(read(path("one.ksf")), global);
    // ZK20 stays, as an import doesn't replace a value unless -replace_all is given. That option
    // then clears the global lines, source files included, but not the location lines, as their
    // kind isn't imported here.
    check({{"import_assignments old.ksf -import_instance", ""}, {"import_assignments other.ksf", ""}});
    EXPECT_EQ(read(path("one.ksf")), global + instance);
    check({{"import_assignments other.ksf -replace_all", ""}});
    EXPECT_EQ(read(path("one.ksf")), instance + "set_global_assignment -name FAMILY ZK10\n");
    check({
        {"import_assignments old.ksf -replace_all -import_global -import_instance -category_list 1", ""},
        {"create_revision two; set_ksf_mode -start -revision two", ""},
        {"import_assignments old.ksf",
         "! ERROR: Can't import assignments while the settings-file mode is on for another revision: two. "
         "Make that revision the current one, or end the mode."},
        {"set_ksf_mode -end", ""},
    });
    // The location lines were taken out and put in again, so they now follow the family, which
    // stayed.
    EXPECT_EQ(read(path("one.ksf")), "set_global_assignment -name FAMILY ZK10\n" + instance);

    // What cannot be written is no success.
    QFile::setPermissions(QString::fromStdString(path("one.ksf")), QFile::ReadOwner);
    const std::string refusal = "! ERROR: Can't create file: " + path("one.ksf") +
                                ". Make sure you have permission to write to the specified file.";
    // The refused settings must not linger in memory, or the export after the import would try to
    // write them and fail as well.
    check(
        {{"import_assignments old.ksf", refusal}, {"export_assignments", ""}, {"get_parameter -name w", ""}});
}

TEST_F(HOB_SETTINGS_COMMANDS_TEST, ImportTellsWhatItLeavesOut) {
    // The length is given because the text starts with a zero byte, where a C string would end.
    const QByteArray binary("\0set_parameter -name w 1\n# \n", 27);
    const struct {
        const char* file;
        QByteArray text;
        const char* result;
        std::vector<std::string> warnings;
    } cases[] = {
        {"old.ksf",
         "set_global_assignment -name DEVICE ZK99\nset_global_assignment -name FAMILLY ZK40\n"
         "set_parameter -name w 8\nputs hello\nset_location_assignment -to a PIN_1\n",
         "",
         {"illegal: set_global_assignment -name DEVICE ZK99",
          "unknown: set_global_assignment -name FAMILLY ZK40",
          "needs -import_instance: set_location_assignment -to a PIN_1"}},
        {"again.ksf",
         "set_parameter -name w 8\nset_parameter -name W 9\n",
         "",
         {"another value: set_parameter -name W 9"}},
        {"remark.ksf", "# Nothing yet\n", "", {}},
        {"empty.ksf", "", "", {}},
        {"script.tcl",
         "puts hello\n\n",
         "! ERROR: File has no assignments: script.tcl. Specify a settings file.",
         {}},
        {"binary", binary, "! ERROR: Can't read file \"binary\": it is no text in UTF-8.", {}},
        {"merged.ksf",
         "set_parameter -name w 7\n>>>>>>> theirs\n",
         "! ERROR: Can't read file \"merged.ksf\": line 2 belongs to an unresolved merge.",
         {}},
    };
    check({{"project_new design -revision one", ""}});
    for (const auto& test : cases) {
        write(path(test.file), test.text);
        // The list is held by reference and grows during the run, so its old size is taken first;
        // ASSERT_EQ keeps the index below within it.
        const auto& messages = hob_get_app()->get_sys_display()->get_list();
        const std::size_t count = messages.size();
        EXPECT_EQ(run("import_assignments " + std::string(test.file)), test.result);
        ASSERT_EQ(messages.size() - count, test.warnings.size()) << test.file;
        for (std::size_t i = 0; i < test.warnings.size(); ++i)
            EXPECT_TRUE(messages[count + i]->get_msg_text().ends_with(test.warnings[i]))
                << messages[count + i]->get_msg_text();
    }
    EXPECT_EQ(read(path("one.ksf")), "set_parameter -name w 8\n");
}
