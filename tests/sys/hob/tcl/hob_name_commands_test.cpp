/*
 * Puts the names of a small compiled design into a project and asks for them by Tcl commands: its
 * nodes, their facts, its source files, and the power assignments that refer to them. The fixture
 * creates the project "design" with the revision "one" and defines two helper procedures. The
 * revision counts as compiled only once compile() has written its names, so a test calls that
 * before it asks for any. Ids are looked up by path when a script runs, and no test relies on
 * their numbers.
 */
#include "../tcl_test.h"

namespace {

// The names of a compiled design, as the compiler leaves them.
constexpr char NAMES[] = "file\ttop.v\t10\n"
                         "file\tcpu.vhd\t10,8\tlib1\t2008\n"
                         "entity\ttop\ttop.v\t1\n"
                         "entity\tcpu\tcpu.vhd\t5\n"
                         "name\ttop\t100\ttop\t\ttop.v\t1\n"
                         "name\ttop|clk\t80000104\t\t\ttop.v\t2\n"
                         "name\ttop|u1\t100\tcpu\tlib1\n"
                         "name\ttop|u1|r\t140\t\t\tcpu.vhd\t7\t1\t0\n"
                         "name\ttop|u1|r[1]\t80000140\n"
                         "name\ttop|u1|r[0]\t80000140\n"
                         "name\ttop|u1|sum~1\t4080\n"
                         "param\ttop|u1\tWIDTH\ta b\t0\n"
                         "synonym\ttop|clk\ttop|u1|r[0]\n";

class HOB_NAME_COMMANDS_TEST : public TCL_TEST {
protected:
    void SetUp() override {
        TCL_TEST::SetUp();
        ASSERT_EQ(ztcl_package_require(ztcl_get_interpreter(), "misc"), TCL_OK);
        check({{"project_new design -revision one", ""}});
        // Turns a collection into a list of short paths that can be compared as text. The
        // procedure "id" below leaves its loop at the first match, so its path should fit one name
        // only.
        run("proc paths collection {set all {}; collection_foreach id $collection {lappend all "
            "[get_name_info -info "
            "short_full_path $id]}; return $all}");
        run("proc id path {collection_foreach id [get_names -filter $path] {return $id}}");
    }

    // The file carries the name of the revision. Each line is a record with fields separated by
    // tabs, and the first field says what kind it is.
    void compile() { write(path("db/one.names"), NAMES); }
};

} // namespace

TEST_F(HOB_NAME_COMMANDS_TEST, DesignHasToBeCompiled) {
    // Expected by each command that needs the names. "-observable_type post_asm" asks for another
    // database, so its message names another program to run, while "get_files" is content without
    // one and gives an empty list.
    const std::string missing =
        "! ERROR: Compiler database does not exist for revision name: one. At the minimum, run Analysis & "
        "Synthesis (kettric_map) with the specified revision name before using this Tcl command.";
    check({
        {"get_top_level_entity", missing},
        {"get_names -filter *", missing},
        {"get_name_info 1 -info base_name", missing},
        {"get_file_info -filename a.v", missing},
        {"set_power_file_assignment -vcd_file a", missing},
        {"get_names -filter * -observable_type post_asm",
         "! ERROR: Post-Assembler compiler database does not exist for revision name: one. Run Assembler "
         "(kettric_asm) with the specified revision name before using this Tcl command."},
        {"get_files", ""},
        {"project_close", ""},
    });
    // The last row above closed the project. Now "get_files" fails as well, and the others report
    // the missing project rather than the missing database.
    for (const char* script :
         {"get_top_level_entity", "get_names -filter *", "get_name_info 1 -info library", "get_files",
          "get_file_info -filename a", "get_libraries -project", "set_power_file_assignment -vcd_file a"})
        EXPECT_EQ(run(script), NO_PROJECT) << script;
}

TEST_F(HOB_NAME_COMMANDS_TEST, NamesAreFound) {
    compile();
    for (const bool in_suite : {true, false}) { // which lends the design, or loads it
        gen_set_process_kind(in_suite, true, true);
        // Nodes come in the order of the file, r[1] before r[0], and the hierarchy u1 follows its
        // contents. "-filter" takes wildcards but reads brackets literally, whereas "-entity" and
        // "-library" take regular expressions: "lib." finds lib1. With "-entity" the filter
        // applies to the path below that entity, so "r*" finds u1|r within cpu. An expression that
        // can't be parsed, like "(", finds nothing and is no failure.
        check({
            {"paths [get_names -filter *]", "clk u1|r {u1|r[1]} {u1|r[0]} u1|sum~1 u1"},
            {"paths [get_names -filter {u1|r[1]}]", "{u1|r[1]}"},
            {"paths [get_names -filter * -node_type comb]", "u1|sum~1"},
            {"paths [get_names -filter * -node_type hierarchy -library lib.]", "u1"},
            {"paths [get_names -filter r* -entity c.*u -node_type reg]", "u1|r {u1|r[1]} {u1|r[0]}"},
            {"paths [get_names -filter *r -entity top]", "u1|r"},
            {"paths [get_names -filter * -entity (]", ""},
            {"paths [get_names -filter [string repeat x 100000]]", ""},
            {"paths [get_name_info -info children [get_top_level_entity]]", "clk u1"},
        });
    }
    // The kind belongs to the whole process, and the last round left it changed for the tests that
    // follow.
    gen_set_process_kind(true, true, true);
}

TEST_F(HOB_NAME_COMMANDS_TEST, NamesHaveFacts) {
    compile();
    // The message is kept in two parts, as the wrong id stands between them. One row cuts off the
    // leading "! ", because there the text is the second line of a longer message: a missing
    // option and a bad id are reported together.
    const std::string no_number = "! ERROR: Invalid name id: ";
    const std::string number_wanted = ".  Specify an integer greater than or equal to zero.";
    // The record of clk has the file top.v and a 2, which appear in its location as the full path
    // and {text {} 2 -1 0}; "locate" takes that as it is. The record of u1 has no file, so the
    // answer is the one of its entity, cpu.vhd. A parent id of 0 means that there is none.
    // 4294967298 is 2 more than 32 bits can count, and must be refused instead of wrapping round
    // to the id 2.
    check({
        {"lmap fact {base_name entity_name instance_name full_path node_type creator wendrakii library} "
         "{get_name_info [id u1] -info $fact}",
         "u1 cpu u1 cpu:u1 hierarchy user_entered 0 lib1"},
        {"lmap fact {base_name full_path node_type creator wendrakii library} "
         "{get_name_info [id {u1|r[1]}] -info $fact}",
         "{r[1]} {cpu:u1|r[1]} reg user_entered 1 {}"},
        {"get_name_info [id u1|sum~1] -info creator", "compiler_generated"},
        {"get_name_info [get_top_level_entity] -info parent_name_id", "0"},
        {"get_name_info [id u1] -info parameters", "{WIDTH {a b} {}}"},
        {"lmap id [get_name_info [id clk] -get_synonyms] {get_name_info $id -info base_name}", "{r[0]}"},
        {"get_name_info [id u1] -info file_location", "cpu.vhd"},
        {"lindex [get_name_info [id clk] -info file_location] 0", path("top.v")},
        {"proc rpeq_do_locate args {return $args}; locate -keep_focus -target resource_property_editor "
         "-schema [get_name_info [id clk] -info file_location]",
         "-schema {" + path("top.v") + " {text {} 2 -1 0}}"},
        {"get_name_info 00[id clk] -info base_name", "clk"},
        {"get_name_info 4294967298 -info base_name", no_number + "4294967298" + number_wanted},
        {"get_name_info 1x", "! ERROR: The \"-info\" option is required but was not specified. Specify the "
                             "required option.\n" +
                                 no_number.substr(2) + "1x" + number_wanted},
        {"get_name_info 99 -info base_name",
         "! ERROR: Illegal name id: 99.  Specify a name id that exists in a compiled Kettric II project."},
    });
}

TEST_F(HOB_NAME_COMMANDS_TEST, FilesOfTheDesign) {
    compile();
    // Only this file is put on the disk, so "exists" is 1 for top.v and 0 for cpu.vhd, whose other
    // facts come from its record.
    write(path("top.v"), "");
    // "-dependents *cpu.vhd" gives top.v, because top contains u1, an instance of cpu. The
    // extension is compared without regard to case, so a.SV is SystemVerilog, and a name without
    // one gets the general SOURCE_FILE. The 1 for .ksf is no yes: "lsearch" gives a position, here
    // the second in the list, and would give -1 if it was missing.
    check({
        {"get_files", "top.v cpu.vhd"},
        {"get_files -type vhdl", "cpu.vhd"},
        {"get_files -filter t*", "top.v"},
        {"get_files -no_std_lib", "top.v"}, // the other one is nowhere
        {"get_files -encrypted", "cpu.vhd"},
        {"get_files -hierarchy u1", "cpu.vhd"},
        {"get_files -hierarchy *", "top.v cpu.vhd"},
        {"get_files -hierarchy top", "top.v"},
        {"get_files -dependents *cpu.vhd", "top.v"},
        {"get_file_info -filename top.v", path("top.v")},
        {"get_file_info -filename none.v", "file not found"},
        {"lmap fact {exists compiled_status cmp_encrypted_file library hdl_version is_encrypted} "
         "{get_file_info -filename cpu.vhd -info $fact}",
         "0 1 1 lib1 2008 0"},
        {"get_file_info -filename top.v -info exists", "1"},
        {"get_file_info -filename none.v -info compiled_status", "0"},
        {"get_file_info -filename a.wdk -get_ksf_name_from_extension", "ANALYZER_SOURCE_FILE"},
        {"get_file_info -filename a -get_ksf_name_from_extension", "SOURCE_FILE"},
        {"get_file_info -filename a.SV -test_type systemverilog", "1"},
        {"lsearch [get_file_info -get_extensions_with_trait archived] .ksf", "1"},
        {"set_global_assignment -name LIBRARY_PATH {a dir}; get_libraries -project",
         "{" + path("a dir") + "/}"},
    });
}

TEST_F(HOB_NAME_COMMANDS_TEST, ReportIsLoadedAgainWhenItIsNeeded) {
    compile();
    // The variable is a request that the next names command fulfils and sets back to 0. That works
    // without the two report procedures, too. Once they exist, "load_report" is called a single
    // time: "incr" creates "loaded" and makes it 1.
    check({
        {"set kettric(load_report_is_needed) 1; paths [get_names -filter clk]", "clk"},
        {"set kettric(load_report_is_needed)", "0"},
        {"proc is_report_loaded {} {return 1}; proc load_report {} {incr ::loaded}", ""},
        {"set kettric(load_report_is_needed) 1; paths [get_names -filter clk]; set loaded", "1"},
    });
    // All of these are global in the interpreter, where a later script would find them.
    run("unset kettric(load_report_is_needed) loaded; rename is_report_loaded {}; rename load_report {}");
}

TEST_F(HOB_NAME_COMMANDS_TEST, SignalActivityFilesHaveSections) {
    compile();
    // The new revision is created but not made current, so the assignments go to "one". The three
    // calls name the same file and still get a section each: sim/out.vcd, then the same with _0
    // and with _1.
    check({
        {"create_revision two", ""},
        {"set_power_file_assignment -vcd_file Sim/Out.VCD -to |u1|r", ""},
        {"set_power_file_assignment -vcd_file Sim/Out.VCD -vcd_start_time 5", ""},
        {"set_power_file_assignment -saf_file Sim/Out.VCD", ""},
    });
    const std::string start = "set_global_assignment -name POWER_USE_INPUT_FILES On\n";
    // Builds the lines of one section: type, file name, start time if there is one, and the
    // assignment that ties a node to the section. The id is in lower case, while the file name
    // keeps its own. Without "-to" the node is the top entity, and |u1|r loses its leading bar.
    const auto section = [](const std::string& name, const std::string& kind, const std::string& time,
                            const std::string& node) {
        const std::string place = " -entity top -section_id sim/out.vcd" + name + " ";
        return "set_global_assignment -name POWER_INPUT_FILE_TYPE" + place + kind +
               "\nset_global_assignment -name POWER_INPUT_FILE_NAME" + place + "Sim/Out.VCD\n" +
               (time.empty() ? ""
                             : "set_global_assignment -name POWER_INPUT_START_TIME" + place + time + "\n") +
               "set_instance_assignment -name POWER_INPUT_SECTION -to " + node + " -entity top sim/out.vcd" +
               name + "\n";
    };
    // Kept apart, as it is the one section that the removal at the end has to leave.
    const std::string saf = section("_1", "SAF", "", "top");
    EXPECT_EQ(read(path("one.ksf")),
              start + section("", "VCD", "", "u1|r") + section("_0", "VCD", "5", "top") + saf);
    // The first four rows are refused because of their options or a value. Removing the section s,
    // which no accepted call has created, is no failure.
    check({
        {"set_power_file_assignment", "! ERROR: Exactly one of the following file name options must be "
                                      "specified: -saf_file or -vcd_file."},
        {"set_power_file_assignment -saf_file a -vcd_end_time 5",
         "! ERROR: -vcd_start_time and -vcd_end_time cannot be used with -saf_file option."},
        {"set_power_file_assignment -remove -vcd_file a -to b",
         "! ERROR: If -remove is set, exactly one of the following options must be specified: -saf_file, "
         "-vcd_file or -section_id.  All other options must not be set."},
        {"set_power_file_assignment -vcd_file a -section_id s -vcd_start_time soon",
         "! ERROR: Value \"soon\" for \"POWER_INPUT_START_TIME\" assignment is illegal. Specify a legal "
         "value."},
        {"set_power_file_assignment -remove -section_id s", ""},
        // It stays with the compiled revision in the settings-file mode, too.
        {"set_ksf_mode -start -revision two", ""},
        {"set_power_file_assignment -remove -vcd_file Sim/Out.VCD", ""},
        {"set_ksf_mode -end", ""},
    });
    // Removing by "-vcd_file" took both VCD sections of the file, the one with a start time
    // included. The SAF section has the same file name but another type, and stays, as does the
    // general assignment at the top.
    EXPECT_EQ(read(path("one.ksf")), start + saf);
}
