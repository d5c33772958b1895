/*
 * Runs assignment commands as Tcl scripts in a project with two revisions and compares the
 * results, and in places the settings files on disk, with expected texts. The steps of a table run
 * in order on the same project, so a line often rests on what the lines before it set or removed.
 * Expected texts that begin with "! " are errors. The later cases turn to user options, which live
 * in an ini file of the user, and to batches and groups, which store ordinary assignments by other
 * commands.
 */
#include "../tcl_test.h"

#include <zyl_cfg_ini.h>

namespace {

// Revision one stays the current one, because create_revision two is called without -set_current.
// Commands that name no revision therefore work on one, and two serves to show what reaches
// another revision.
class HOB_ASSIGNMENT_COMMANDS_TEST : public TCL_TEST {
protected:
    void SetUp() override {
        TCL_TEST::SetUp();
        check({{"project_new design -revision one", ""}, {"create_revision two", ""}});
        // The Tcl procedure "each" turns a collection into a list with one entry per assignment,
        // and each entry is itself a list of the facts asked for. With a single fact the entry is
        // still a list, so a value with a blank comes back in two pairs of braces, as in {{b
        // dir}}.
        run("proc each {facts collection} {set all {}; collection_foreach id $collection {lappend all [lmap "
            "fact "
            "$facts {get_assignment_info $id -$fact}]}; return $all}");
        // A failed ASSERT in SetUp keeps the test body from running, so no case goes on without
        // the package.
        ASSERT_EQ(ztcl_package_require(ztcl_get_interpreter(), "misc"), TCL_OK);
    }

    // Reads the file on disk rather than asking the commands, so it shows what was really written.
    // The tests call it without closing the project first, which means that a command must have
    // saved its change by the time it returns.
    std::string get_settings(const char* revision = "one") const { return read(path(revision) + ".ksf"); }
};

// The kind goes into both command names: "global" gives get_all_global_assignments and
// get_global_assignment -front. Parameters have a message without the -front hint, so their tests
// spell it out.
std::string tell_several(const std::string& name, const std::string& kind) {
    return "! ERROR: Assignment " + name + " has multiple values. Use the \"get_all_" + kind +
           "_assignments\" command to get all values or use the \"get_" + kind +
           "_assignment -front\" command to get the first value.";
}

} // namespace

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, WhatIsWrittenComesBack) {
    // Every character that means something to Tcl, to patterns or to the settings file.
    run("set odd \"\\{ \\}\\] \\[exit\\] \\$x ; # \\\\ \\\" %s * ?\\n\\t\\u00fc\\u20ac -x\"");
    // Closing and reopening the project makes the later reads depend on the settings file instead
    // of on what is held in memory. The comparisons are done with eq inside Tcl, so that the
    // expected text is a plain 1 and no second quoting can hide a difference. The value also
    // contains * and ?, yet as a target it has to find itself.
    check({
        {"set_parameter -name odd $odd", ""},
        {"set_global_assignment -name TOP_ENTITY $odd", ""},
        {"set_instance_assignment -name LOCATION -to $odd -section_id $odd -comment $odd $odd", ""},
        {"project_close; project_open design", ""},
        {"expr {[get_parameter -name odd] eq $odd}", "1"},
        {"expr {[get_global_assignment -name TOP_ENTITY] eq $odd}", "1"},
        {"expr {[get_location -to $odd] eq $odd}", "1"},
        {"set all [get_all_assignments -type instance -name *]; expr {[each {to section_id comments value} "
         "$all] eq [list [list $odd $odd $odd $odd]]}",
         "1"},
        {"set_location -to $odd -remove", ""},
        {"get_location -to $odd", ""},
    });
}

// A name is tried as it stands before it counts as a pattern, and case does not matter. Brackets
// are plain characters: with a[3] and a3 both set, A[3] gives 1 and not 2. Once a parameter called
// a* exists, asking for a* gives its value 3, although a3 would match the pattern too.
TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, ParametersAreFoundByTheirNames) {
    // One pair of quotes around a whole value is dropped on reading, so "x" comes back as x. A
    // lone quote stays, and so does "a" or "b", where the first and last quote do not belong
    // together. For the node, the leading bar and the outer blanks make no difference, and the
    // entity of top|cpu:u1 is cpu, the part between the last bar and the colon.
    check({
        {"set_parameter -name {a[3]} 1", ""},
        {"set_parameter -name a3 2", ""},
        {"get_parameter -name {A[3]}", "1"},
        {"set_parameter -name {a[3]} -remove", ""},
        {"get_parameter -name {a[3]}", ""},
        {"get_parameter -name a3", "2"},
        {"get_parameter -name A?", "2"},
        {"set_parameter -name a* 3", ""},
        {"get_parameter -name a*", "3"},
        {"set_parameter -name quoted {\"x\"}", ""},
        {"set_parameter -name said {say \"hi\"}", ""},
        {"set_parameter -name both {\"a\" or \"b\"}", ""},
        {"set_parameter -name one {\"}", ""},
        {"each {name value} [get_all_parameters -name ?a*]", "{said {say \"hi\"}}"},
        {"get_parameter -name quoted", "x"},
        {"get_parameter -name one", "\""},
        {"get_parameter -name both", "\"a\" or \"b\""},
        {"set_parameter -name {a b} 1", "! ERROR: Illegal parameter: a b. Specify a legal parameter name."},
        // The parameters of nodes belong to the design's entity.
        {"set_global_assignment -name TOP_ENTITY top|cpu:u1", ""},
        {"set_parameter -name width -to |u1|r 8", ""},
        {"get_parameter -name width -to { u1|r }", "8"},
        {"each entity [get_all_parameters -name width]", "cpu"},
    });
    // Seven are left at this point: a3, a*, quoted, said, both, one and width. a[3] was removed
    // and "a b" was refused. The count is printed as a message, so it is read from the output and
    // not from the command's result.
    EXPECT_EQ(run_and_read_output("remove_all_parameters -name *"), "INFO: 7 parameter(s) were removed\n");
    EXPECT_EQ(run("each name [get_all_assignments -type parameter -name *]"), "");
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, ParametersOfNodesStayInSight) {
    // The value is stored while there is no entity and has to be found after TOP_ENTITY is set,
    // also in a revision that was copied from the first. The last line shows that setting 9
    // replaced the old 8: a second entry beside it would appear in the list.
    check({
        {"set_parameter -name width -to r 8", ""}, // the design has no entity yet
        {"create_revision three -based_on one -set_current", ""},
        {"get_parameter -name width -to r", "8"},
        {"set_global_assignment -name TOP_ENTITY top", ""},
        {"get_parameter -name width -to r", "8"},
        {"set_parameter -name width -to r 9", ""},
        {"each value [get_all_parameters -name width]", "9"},
    });
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, GeneralAndSpecialOnesAreToldApart) {
    // With 8 in general, 16 for cpu and 4 for u1, the bare name means the general value. Once that
    // is removed, two special ones remain and the bare name is ambiguous for reading and for
    // removing. With only u1 left, reading by the bare name gives 4, but removing still demands
    // -to. Removing when nothing is left is no error.
    check({
        {"set_parameter -name width 8", ""},
        {"set_parameter -name width -entity cpu 16", ""},
        {"set_parameter -name width -to u1 4", ""},
        {"get_parameter -name width", "8"},
        {"get_parameter -name width -entity cpu", "16"},
        {"get_parameter -name width -to u1", "4"},
        {"set_parameter -name width -remove", ""},
        {"get_parameter -name width", "! ERROR: Assignment width has multiple values. Use the "
                                      "\"get_all_parameters\" command to get all values."},
        {"set_parameter -name width -remove",
         "! ERROR: Assignment width cannot be removed -- it has multiple values. Specify one value to remove "
         "or use the \"remove_all_parameters\" command to remove all values for the assignment."},
        {"set_parameter -name width -entity cpu -remove", ""},
        {"get_parameter -name width", "4"},
        {"set_parameter -name width -remove", "! ERROR: Assignment width cannot be removed -- it belongs to "
                                              "u1. Specify that with the \"-to\" option."},
        {"set_parameter -name width -to u1 -remove", ""},
        {"set_parameter -name width -remove", ""},
    });
}

// What belongs to no entity is found for each, but not removed with it.
TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, RemovingKeepsToTheEntityThatIsNamed) {
    check({
        {"set_global_assignment -name TOP_ENTITY top", ""},
        {"set_location -to clk PIN_1", ""},
        {"set_parameter -name width 8", ""},
    });
    // The entity none owns nothing here, so the four removals must leave the file exactly as it
    // was. Comparing the whole text also catches a removed location or parameter that a single
    // query would miss.
    const std::string settings = get_settings();
    for (const char* script : {"set_global_assignment -name TOP_ENTITY -entity none -remove",
                               "remove_all_global_assignments -name * -entity none",
                               "remove_all_instance_assignments -name * -entity none",
                               "remove_all_parameters -name * -entity none"}) {
        EXPECT_EQ(run(script), "");
        EXPECT_EQ(get_settings(), settings) << script;
    }
    // Reading for the entity none still falls back to the general value, whereas -entity * does
    // take the parameter that has no entity.
    check({{"get_global_assignment -name TOP_ENTITY -entity none", "top"},
           {"remove_all_parameters -name * -entity *", ""},
           {"get_parameter -name width", ""}});
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, FilesAreComparedByTheirPaths) {
    // A file is kept as it was written but reported by its full path: get_tcl_command shows a.v
    // where the query gives the path in the project folder. ./sub/../A.v removes A.v, because it
    // leads to the same path, and a.v stays because case counts. When a.v and ./a.v are both
    // present, removing ./a.v leaves the entry with the library work.
    check({
        {"set_global_assignment -name SOURCE_FILE a.v -library work -hdl_version 2005", ""},
        {"get_global_assignment -name SOURCE_FILE", path("a.v")},
        {"set_global_assignment -name SOURCE_FILE A.v", ""},
        {"get_global_assignment -name SOURCE_FILE", tell_several("SOURCE_FILE", "global")},
        {"get_global_assignment -name SOURCE_FILE -front", path("a.v")},
        {"get_global_assignment -name SOURCE_FILE -hdl_version 2005", path("a.v")},
        {"set_global_assignment -name SOURCE_FILE -remove",
         "! ERROR: Assignment SOURCE_FILE cannot be removed -- it has multiple values. Specify one value to "
         "remove or use the \"remove_all_global_assignments\" command to remove all values for the "
         "assignment."},
        {"set_global_assignment -name SOURCE_FILE -remove ./sub/../A.v", ""},
        {"each {library get_tcl_command} [get_all_global_assignments -name SOURCE_FILE]",
         "{work {set_global_assignment -name SOURCE_FILE -hdl_version 2005 -library work a.v}}"},
        {"set_global_assignment -name SOURCE_FILE ./a.v", ""}, // named in two ways
        {"set_global_assignment -name SOURCE_FILE -remove ./a.v", ""},
        {"each library [get_all_global_assignments -name SOURCE_FILE]", "work"},
        {"set_global_assignment -name LIBRARY_PATH -prepend b", ""},
        {"get_global_assignment -name LIBRARY_PATH", path("b")},
        {"set_global_assignment -name LIBRARY_PATH -remove b", ""},
        {"get_global_assignment -name LIBRARY_PATH", ""},
    });
}

// "Clk" and "clk" may be two nodes.
TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, CaseCountsWhereItTellsNodesApart) {
    // While clk is the only node, CLK finds it. After Clk is added, an exact spelling picks its
    // own node, and CLK fits both equally and is reported as ambiguous. A target of * is a node
    // entry of its own for setting and removing, so removing it spares the other two. In a listing
    // it acts as a pattern that respects case: c* gives clk but not Clk.
    check({
        {"set_location_assignment -to clk PIN_1", ""},
        {"get_location -to CLK", "PIN_1"},
        {"set_location -to Clk PIN_2", ""},
        {"get_location -to clk", "PIN_1"},
        {"get_location -to Clk", "PIN_2"},
        {"get_location -to CLK", tell_several("LOCATION", "instance")},
        {"set_location -to * PIN_3", ""},
        {"set_location -to * -remove", ""},
        {"each to [get_all_instance_assignments -name LOCATION -to c*]", "clk"},
        {"each to [get_all_instance_assignments -name *]", "clk Clk"},
    });
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, OtherRevisionsAreReachedByName) {
    // The semicolon splits x;y into two entries, and the tag goes to both, as the query with -tag
    // new shows. LIBRARY_PATHS is stored under LIBRARY_PATH, since that name finds them
    // afterwards. The option -csf names the revision just as -revision does, and none of this
    // changes which revision is current.
    check({
        {"set_global_assignment -name LIBRARY_PATH a", ""},
        {"set_global_assignment -revision two -name LIBRARY_PATH {b dir}", ""},
        {"set_global_assignment -revision two -name LIBRARY_PATHS x\\;y -tag new", ""},
        {"each value [get_all_global_assignments -revision two -name LIBRARY*]",
         "{{" + path("b dir") + "}} " + path("x") + " " + path("y")},
        {"set_global_assignment -revision two -name LIBRARY_PATH -prepend first", ""},
        {"get_global_assignment -revision two -name LIBRARY_PATH -front", path("first")},
        {"each value [get_all_global_assignments -revision two -name LIBRARY_PATH -tag new]",
         path("x") + " " + path("y")},
        {"get_global_assignment -name LIBRARY_PATH", "a"},
        {"get_global_assignment -name LIBRARY_PATH -csf two -front", path("first")},
        {"get_current_revision", "one"},
        {"set_parameter -revision none -name a 1",
         "! ERROR: Revision none is not included in project design. Make sure the revision name is spelled "
         "correctly and included in the currently open project."},
    });
    // The file of revision one holds only its own line, so nothing meant for two was written here.
    EXPECT_EQ(get_settings(), "set_global_assignment -name LIBRARY_PATH a\n");
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, DeviceFollowsItsFamily) {
    // The device is kept as long as the family stays the same, and zk40 counts as ZK40. A disabled
    // family assignment does not count as a change either. Only the real change to ZK10 replaces
    // ZK40M800B, by a device of the new family.
    check({
        {"set_global_assignment -name FAMILY ZK40", ""},
        {"set_global_assignment -name DEVICE ZK40M800B", ""},
        {"set_global_assignment -name FAMILY zk40", ""},
        {"get_global_assignment -name DEVICE", "ZK40M800B"},
        {"set_global_assignment -name FAMILY -disable ZK20", ""},
        {"get_global_assignment -name DEVICE", "ZK40M800B"},
        {"set_global_assignment -name FAMILY ZK10", ""},
        {"get_global_assignment -name DEVICE", "ZK10M040A"},
    });
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, WrongRequestsAreExplained) {
    // The options -csf, -ssf and -entity exclude one another, and the message names the two that
    // clash. set_io_assignment passes its -io_standard on as the section, which is why its message
    // speaks of -section_id with the value x although the script never wrote that option.
    check({
        {"set_global_assignment -name NONE 1",
         "! ERROR: Illegal assignment: NONE. Specify a legal assignment name."},
        {"get_global_assignment -name NONE",
         "! ERROR: Illegal assignment: NONE. Specify a legal assignment name."},
        {"set_global_assignment -name LOCATION PIN_1",
         "! ERROR: Assignment is not a global assignment: LOCATION --  it is an instance assignment. Specify "
         "a global assignment name or use the instance assignment commands."},
        {"set_instance_assignment -name LOCATION PIN_1",
         "! ERROR: Missing destination for assignment. Specify the destination for the assignment."},
        {"set_global_assignment -name FAMILY",
         "! ERROR: Missing <value> for \"FAMILY\" assignment. Specify the required value."},
        {"set_global_assignment -name FAMILY ZK10 -hdl_version 1",
         "! ERROR: Option \"-hdl_version\" for \"FAMILY\" assignment is illegal. Specify a legal option or "
         "remove the option."},
        {"set_global_assignment -name FAMILY -csf one -ssf one ZK10",
         "! ERROR: Found two options: -csf and -ssf. Choose one of the options."},
        {"set_global_assignment -name FAMILY -ssf one -entity e ZK10",
         "! ERROR: Found two options: -ssf and -entity. Choose one of the options."},
        {"set_global_assignment -name SOURCE_FILE [string repeat a 300]",
         "! ERROR: File name \"" + std::string(300, 'a') +
             "\" exceeds maximum of 260 characters. Specify a file name with fewer characters."},
        {"set_io_assignment -name FAMILY -io_standard x ZK10",
         "! ERROR: The \"-section_id\" option is not required but was specified with the value: x. Delete "
         "the "
         "option."},
    });
    // A refused request leaves no trace: the file is still empty after the whole table.
    EXPECT_EQ(get_settings(), "");
    run("project_close");
    // Reading, setting, removing and listing have to check for an open project before anything
    // else, so that they give the same message.
    for (const char* script :
         {"get_parameter -name a", "set_parameter -name a 1", "set_parameter -name a -remove",
          "get_all_global_assignments -name *", "get_all_kettric_defaults"})
        EXPECT_EQ(run(script), NO_PROJECT) << script;
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, UnwrittenSettingsAreAnError) {
    // Writes the file once while that is still allowed, so the failures below come from the
    // permissions alone.
    check({{"set_parameter -name a 1", ""}});
    const QString file = QString::fromStdString(path("one.ksf"));
    // Taking away the write permission makes the next save fail. On Unix the superuser is not
    // bound by file permissions, so the test needs an ordinary user.
    QFile::setPermissions(file, QFile::ReadOwner);
    const std::string unwritable = "! ERROR: Can't create file: " + path("one.ksf") +
                                   ". Make sure you have permission to write to the specified file.";
    // A direct command, a group change and a batch must report a failed save in the same words; a
    // batch may not hide it behind the success of its commands.
    check({
        {"set_parameter -name a 2", unwritable},
        {"assignment_group g -add_member {x y}", unwritable},
        {"execute_assignment_batch {{set_parameter -name a 3}}", unwritable},
    });
    // Gives the permission back, so that whatever cleans up afterwards does not meet a read-only
    // file.
    QFile::setPermissions(file, QFile::ReadOwner | QFile::WriteOwner);
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, FactsOfAssignmentsAndNames) {
    // An assignment that was fetched keeps its facts: after the project is closed, $all still
    // answers ZK40. The lmap lines ask about several types in turn, and the answers follow the
    // order of the list, so "0 0 1 0" means that SOURCE_FILE takes a file name and none of the
    // other three types.
    check({
        {"set_global_assignment -name FAMILY ZK40", ""},
        {"set all [get_all_global_assignments -name FAMILY]; each {name value is_default} $all",
         "{FAMILY ZK40 0}"},
        {"get_assignment_info $all -name", "FAMILY"}, // the last one, after the loop
        {"project_close; get_assignment_info $all -value", "ZK40"},
        {"project_open design; each {name is_default} [get_all_kettric_defaults -name D*E]", "{DEVICE 1}"},
        {"get_assignment_info none -name", "! ERROR: Illegal assignment id: none. Specify a legal assignment "
                                           "id that was retrieved from the Tcl "
                                           "command \"get_all_assignments\"."},
        {"get_assignment_name_info location", "Name: LOCATION\nType: Instance\nLegal values: <location>\n"
                                              "Description: Places a node of the design."},
        {"get_zeb_info ENABLE_ANALYZER -legal_values", "On Off"},
        {"get_zeb_info POWER_INPUT_FILE_TYPE -legal_values", "VCD SAF"},
        {"get_zeb_info DEVICE -default_value", "ZK40M400B"},
        {"lmap type {bool string filename time} {get_zeb_info SOURCE_FILE -test_value_type $type}",
         "0 0 1 0"},
        {"lmap type {project simulation fitter} {get_zeb_info SIMULATION_TOOL -test_file_category $type}",
         "0 1 0"},
        {"lmap type {family tag library} {get_zeb_info DEVICE -test_argument_type $type}", "1 1 0"},
        {"get_zeb_info LOCATION -takes_target", "1"},
        {"get_zeb_info LOCATION -takes_source_and_target", "0"},
        {"get_zeb_info none",
         "! ERROR: Illegal assignment name: none. Specify a legal assignment name. To view the list of legal "
         "assignment names, run \"get_all_assignment_names\"."},
        {"get_all_assignment_names -type instance -module generic", "LOCATION POWER_INPUT_SECTION"},
        {"get_all_assignment_names -module fit", ""},
        {"get_all_assignment_names -family ZK",
         "! ERROR: Illegal device family: ZK.  Specify a legal device family."},
        {"test_assignment_trait -name SOURCE_FILE -trait file", "1"},
        {"test_assignment_trait -name SOURCE_FILE -trait none",
         "! ERROR: Illegal trait: none. Specify a legal trait name."},
    });
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, UserOptions) {
    // The number 96 counts the names of all user options, so adding or dropping an option changes
    // this line. When a value is given both by -value and as the last argument, the last argument
    // wins. Names are found regardless of case.
    check({
        {"llength [get_all_user_option_names]", "96"},
        {"get_all_user_option_names -name *toolvane*", "TOOLVANE_PATH"},
        {"set_user_option -name toolvane_path -value ignored {/a dir}", ""},
        {"get_user_option -name TOOLVANE_PATH", "/a dir"},
        {"set_user_option -name USE_EXTERNAL_EDITOR maybe",
         "! ERROR: Illegal user option value: maybe. Specify a legal user option value."},
        {"get_user_option -name none",
         "! ERROR: Illegal user option name: none. Specify a legal user option name. To get a list of legal "
         "names, use the \"get_all_user_option_names\" command."},
    });
    // User options are saved in the user's ini file and not in the project, so this is the file to
    // make read-only for a failing save.
    const QString file = QString::fromStdString(cfg_get_user_ini_file_path_name());
    QFile::setPermissions(file, QFile::ReadOwner);
    EXPECT_EQ(run("set_user_option -name TOOLVANE_PATH x"),
              "! ERROR: Can't create file: " + file.toStdString() +
                  ". Make sure you have permission to write to the specified file.");
    QFile::setPermissions(file, QFile::ReadOwner | QFile::WriteOwner);
    // With the permission back the same command works again, and the empty value replaces the path
    // that was set above.
    EXPECT_EQ(run("set_user_option -name TOOLVANE_PATH {}"), "");
}

// --- batches and groups ---

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, BatchesRunCommandsAndNothingElse) {
    // Each entry is split as a list and never evaluated, so $x [exit] is stored as text, and the
    // semicolon does not start a second command: "close" is merely an argument too many. A batch
    // stops at its first error but keeps what ran before it, hence b is set and c is not. An empty
    // entry is skipped. The name %s %n has to reach the message unchanged instead of being taken
    // for a format.
    check({
        {"execute_assignment_batch {{set_parameter -to bus[3] -name a {$x [exit]}} {} {set_parameter -name b "
         "1; close [open INJECTED w]}}",
         "! ERROR: Unexpected argument: close. Type \"set_parameter -help\" for the options of this "
         "command."},
        {"file exists INJECTED", "0"},
        {"get_parameter -name a -to {bus[3]}", "$x [exit]"},
        {"execute_assignment_batch {{set_parameter -name b 1} {puts x} {set_parameter -name c 1}}",
         "! ERROR: Unsupported Tcl command: puts. Specify one of the supported Tcl commands listed in the "
         "help "
         "description for \"execute_assignment_batch -h\"."},
        {"get_parameter -name b", "1"},
        {"get_parameter -name c", ""},
        {"execute_assignment_batch {{set_parameter -name {%s %n}}}",
         "! ERROR: Illegal parameter: %s %n. Specify a legal parameter name."},
        {"execute_assignment_batch \\{", "! unmatched open brace in list"},
        {"execute_assignment_batch [list \\{ {set_parameter -name d 1}]", "! unmatched open brace in list"},
        {"get_parameter -name d", ""},
        {"execute_assignment_batch {}", ""},
        // Within the settings-file mode they belong to it.
        {"set_ksf_mode -start -revision two", ""},
        {"execute_assignment_batch {{set_parameter -name e 1}}", ""},
        {"set_parameter -name f 1", ""},
        {"set_ksf_mode -end", ""},
        {"each name [get_all_parameters -revision two -name *]", "e f"},
        {"project_close", ""},
        {"execute_assignment_batch {{set_parameter -name a 1}}", NO_PROJECT},
    });
}

TEST_F(HOB_ASSIGNMENT_COMMANDS_TEST, GroupsKeepNodes) {
    // An entry of the collection is a list whose third element, index 2, is the member's name.
    run("proc members group {set all {}; collection_foreach entry [assignment_group $group -get_members] "
        "{lappend "
        "all [lindex $entry 2]}; return $all}");
    // g* is the name of a group here and not a pattern, so gate keeps its own member, and * as a
    // member removes only itself. Both lists are parsed before either is applied: the broken list
    // for -add_member leaves a in place although -remove_member names it. An empty member is an
    // error, but i behind it is still added. A disabled member is not listed.
    check({
        {"assignment_group g* -add_member {a {b c} *} -add_exception d", ""},
        {"assignment_group gate -add_member e", ""},
        {"members G*", "a {b c} *"},
        {"assignment_group g* -remove_member *", ""},
        {"assignment_group g* -add_member [list f \\{]", ""},
        {"assignment_group g* -add_member \"h \\{\" -remove_member a", "! unmatched open brace in list"},
        {"members g*", "a {b c} f \\{"},
        {"assignment_group g* -add_member {{} i}",
         "! ERROR: Missing <value> for \"GROUP_MEMBER\" assignment. Specify the required value."},
        {"members g*", "a {b c} f \\{ i"},
        {"assignment_group {} -get_members", "! ERROR: The \"-section_id\" option is required but was not "
                                             "specified. Specify the required option."},
        {"assignment_group g* -disable -add_member j", ""},
        {"assignment_group g* -overwrite -add_member k", ""},
        {"members g*", "k"},
        {"set_ksf_mode -start -revision two", ""},
        {"assignment_group g* -overwrite -add_member l", ""},
        {"assignment_group gate -remove", ""},
        {"set_ksf_mode -end", ""},
        {"members g*", "k"},
        {"members gate", "e"},
        {"assignment_group GATE -remove", ""},
    });
    // The overwrite replaced the whole group, so neither the exception d nor the disabled j is
    // left beside k. The group gate is gone only because it was removed again outside the mode,
    // which had sent the first removal to revision two.
    EXPECT_EQ(get_settings(), "set_global_assignment -name GROUP_MEMBER -section_id g* k\n");
    EXPECT_EQ(get_settings("two"), "set_global_assignment -name GROUP_MEMBER -section_id g* l\n");
}
