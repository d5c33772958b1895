/*
 * Drives settings files (r1.ksf) and project files (top.kpf) through the fixture's m_manager and
 * compares what lands on disk. A typical test writes raw text, opens the project, changes
 * assignments between write_lock(false) and write_unlock(true), then checks the file's exact bytes
 * or reopens the project and reads the values back. The settings text has Tcl syntax but is only
 * parsed, so text the manager does not understand has to survive a save unchanged. Later tests
 * change or block the files behind the manager's back and expect a merge, or a refusal that leaves
 * memory as it was.
 */
#include "project_fixture.h"

class SettingsFile : public PROJECT_FIXTURE {};

TEST_F(SettingsFile, KeepsWhatItDoesNotKnowAndExecutesNothing) {
    // In Tcl the lone { would open a word that runs to the end of the text, yet the assignment
    // after it must still be found. If the source line were evaluated, it would create the file
    // "injected" in the working directory, which the last check looks for.
    const std::string unknown =
        "# a comment\nsource [exec touch injected]\nset_global_assignment -name NEWER 1\n{\n";
    // Read with \r\n but written back with \n, as the four lines before it end.
    write("r1.ksf", unknown + "set_global_assignment -name TOP_ENTITY top\r\n");
    ASSERT_TRUE(open());
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_TOP_ENTITY), "top");
    m_manager.write_lock(false);
    ASSERT_TRUE(set(ZEB_VARIABLE_TOP_ENTITY, "cpu"));
    ASSERT_TRUE(m_manager.write_unlock(true));
    EXPECT_EQ(read("r1.ksf"), unknown + "set_global_assignment -name TOP_ENTITY cpu\n");
    EXPECT_FALSE(std::filesystem::exists("injected"));
}

// Puts each text in three places of one assignment, its value, its comment and its tag argument,
// so quoting has to work in all of them.
TEST_F(SettingsFile, AnyTextComesBack) {
    ASSERT_TRUE(open());
    // Each text would mean something else in Tcl if written bare: blanks split words, a newline
    // ends the command, brackets and $ substitute, an unpaired brace upsets the grouping, and "-5"
    // could pass for an option.
    const char* const texts[] = {"a b", "two\nlines {", "[exit] $x \"q\" \\", "-5", "}", "#x", "\t"};
    for (const char* text : texts) {
        m_manager.write_lock(false);
        ZEB_MGR_INPUT_PARAMETERS parameters = request(310, text);
        parameters.set_comments(text);
        parameters.add_argument(ZEB_ARGUMENT_TAG, text);
        ASSERT_TRUE(m_manager.set_global_assignment(&parameters)) << text;
        // The write lock is still held here; closing with true has to save the change without a
        // write_unlock before it.
        ASSERT_TRUE(m_manager.close_project(true));
        ASSERT_TRUE(open());
        const ZEB_ASSIGNMENT* assignment = m_manager.get_global_assignment_ptr(&parameters);
        ASSERT_TRUE(assignment) << text << "\n" << read("r1.ksf");
        EXPECT_STREQ(assignment->get_unmodified_value(false), text);
        EXPECT_STREQ(assignment->get_comments(), text);
        EXPECT_STREQ(assignment->get_argument_value(ZEB_ARGUMENT_TAG), text);
    }
}

TEST_F(SettingsFile, EveryKindOfAssignmentComesBack) {
    ASSERT_TRUE(open());
    m_manager.write_lock(false);
    ZEB_MGR_INPUT_PARAMETERS location = request(ZEB_VARIABLE_LOCATION, "PIN_A1");
    location.set_to("clk");
    // Being ignored is saved as the option -disable, so the assignment stays in the file and comes
    // back with is_ignored() set.
    location.set_is_ignored(true);
    ASSERT_TRUE(m_manager.set_instance_assignment(&location));
    ZEB_MGR_INPUT_PARAMETERS parameter;
    parameter.set_variable_string("WIDTH");
    parameter.set_entity_name("cpu");
    parameter.set_value_string("8");
    ASSERT_TRUE(m_manager.set_freeform_assignment(&parameter));
    ASSERT_TRUE(m_manager.write_unlock(true));
    // The search text starts with a newline and holds both lines, so it also proves that they are
    // adjacent, start a line and keep the order in which they were set.
    EXPECT_NE(read("r1.ksf").find("\nset_location_assignment -to clk -disable PIN_A1\n"
                                  "set_parameter -name WIDTH -entity cpu 8\n"),
              std::string::npos)
        << read("r1.ksf");

    m_manager.close_project(true);
    ASSERT_TRUE(open());
    std::vector<ZEB_ASSIGNMENT*> found;
    m_manager.get_instance_assignment_coll(nullptr, &found);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_TRUE(found[0]->is_ignored());
    EXPECT_STREQ(found[0]->get_target(), "clk");
    // The vector still holds the location from the call before, so a size of 1 requires that the
    // call replaces the contents instead of appending.
    m_manager.get_freeform_assignment_coll(&found, "cpu");
    ASSERT_EQ(found.size(), 1u);
    EXPECT_STREQ(found[0]->get_variable_string(), "WIDTH");
}

TEST_F(SettingsFile, IsReadAsPeopleWriteIt) {
    // A remark after ;# is no part of the value, backslash-newline joins lines, a byte order mark
    // is skipped and the last of two equal names wins. A value that needs a command to run counts
    // as "(none)". Unlike in Tcl, a remark ending in a backslash does not swallow the next line,
    // so a Windows path in a remark cannot hide a setting.
    static constexpr struct {
        const char *text, *top_entity;
    } cases[] = {
        {"set_global_assignment -name TOP_ENTITY top ;# the main entity", "top"},
        {"set_global_assignment -name TOP_ENTITY \\\n   top", "top"},
        {"\xEF\xBB\xBFset_global_assignment -name TOP_ENTITY top", "top"},
        {"set_global_assignment -name TOP_ENTITY old\nset_global_assignment -name TOP_ENTITY top", "top"},
        {"set_global_assignment -name TOP_ENTITY [file join a b]", "(none)"},
        {"# C:\\designs\\\nset_global_assignment -name TOP_ENTITY top", "top"},
        {"set_global_assignment -name TOP_ENTITY top\nputs \\", "top"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.text);
        write("r1.ksf", row.text);
        ASSERT_TRUE(open());
        EXPECT_EQ(get(m_manager, 311), row.top_entity);
        // The second half adds a line and reads everything again. In the last row the text ends in
        // a backslash without a newline; a line simply appended to it would become part of puts,
        // and 305 would not come back.
        m_manager.write_lock(false);
        set(305, "ZK10");
        m_manager.write_unlock(true);
        m_manager.close_project(true);
        ASSERT_TRUE(open());
        EXPECT_EQ(get(m_manager, 311), row.top_entity);
        EXPECT_EQ(get(m_manager, 305), "ZK10");
        m_manager.close_project(true);
    }
}

TEST_F(SettingsFile, LeavesTheEndsOfLinesAsTheyWere) {
    const std::string mark = "\xEF\xBB\xBF", set_top = "set_global_assignment -name TOP_ENTITY ";
    // A file with \r\n keeps it on changed and added lines, and a byte order mark stays in front.
    // In the second row the last line has no end, so it must get one before the new assignment
    // follows; otherwise the assignment would become part of the remark.
    const struct {
        std::string before, after;
    } cases[] = {
        {mark + "# a\r\n" + set_top + "a\r\n\r\n", mark + "# a\r\n" + set_top + "cpu\r\n\r\n"},
        {"# a\r\n# no end", "# a\r\n# no end\r\n" + set_top + "cpu\r\n"},
        {set_top + "a\n", set_top + "cpu\n"},
    };
    for (const auto& row : cases) {
        write("r1.ksf", row.before);
        ASSERT_TRUE(open());
        m_manager.write_lock(false);
        set(ZEB_VARIABLE_TOP_ENTITY, "cpu");
        EXPECT_TRUE(m_manager.write_unlock(true));
        EXPECT_EQ(read("r1.ksf"), row.after);
        m_manager.close_project(true);
    }
    // The same rule for the project file: REVISION = r2 gets its missing \r\n before r3 is added.
    write("top.kpf", "VERSION = 1\r\nREVISION = r1\r\nREVISION = r2");
    ASSERT_TRUE(open());
    EXPECT_EQ(m_manager.add_revision_to_project("r3", false, nullptr), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(read("top.kpf"), "VERSION = 1\r\nREVISION = r1\r\nREVISION = r2\r\nREVISION = r3\r\n");
}

TEST_F(SettingsFile, IsRefusedInAnotherEncoding) {
    // The bad r1.ksf is still there in the second round, yet the failure names top.kpf, so the
    // project file has to be examined first.
    for (const char* file : {"r1.ksf", "top.kpf"}) {
        // The length is given because the text contains zero bytes, at which a plain C string
        // would end. FF FE is the byte order mark of little-endian UTF-16.
        write(file, std::string("\xFF\xFE#\0\n\0", 6));
        EXPECT_FALSE(open("r1"));
        EXPECT_EQ(m_manager.get_failure(),
                  "Can't read file \"" + m_directory + "/" + file + "\": it is no text in UTF-8");
    }
}

TEST_F(SettingsFile, IsMissingOnlyWhereTheDiskSaysSo) {
    // A file that is really absent is no error; the revision just opens without settings.
    std::filesystem::remove(m_directory + "/r1.ksf");
    EXPECT_TRUE(open("r1"));
    // Following this link fails with a loop error, not with "not found". Taking that for a missing
    // file would open the revision empty and could later overwrite settings that exist.
    std::filesystem::create_symlink("r1.ksf", m_directory + "/r1.ksf"); // leads to itself
    EXPECT_FALSE(open("r1"));
}

TEST_F(SettingsFile, MayHaveSeveralCommandsInALine) {
    write("r1.ksf",
          "set_global_assignment -name FAMILY ZK20; set_global_assignment -name TOP_ENTITY top ;# mine\n"
          "set a 1; puts {a; b}\n");
    ASSERT_TRUE(open());
    m_manager.write_lock(false);
    ZEB_MGR_INPUT_PARAMETERS family = request(ZEB_VARIABLE_FAMILY);
    EXPECT_TRUE(m_manager.remove_global_assignment(&family));
    ASSERT_TRUE(m_manager.write_unlock(true));
    // Removing the first command leaves its neighbour and the remark behind it intact. Commands
    // that shared a line now have one each, while the semicolon inside the braces separates
    // nothing.
    EXPECT_EQ(read("r1.ksf"), "set_global_assignment -name TOP_ENTITY top ;# mine\nset a 1\nputs {a; b}\n");
}

TEST_F(SettingsFile, KeepsALineWithMoreBracketsThanTclCanParse) {
    // With 100,000 levels of nesting, a parser that calls itself for each bracket could exhaust
    // the stack. The line has to be kept as it is, and the assignment below it still has to be
    // found and changed.
    for (const char* opening : {"[", "$a("}) {
        std::string text;
        for (int i = 0; i < 100'000; ++i)
            text += opening;
        write("r1.ksf", text + "\nset_global_assignment -name TOP_ENTITY top\n");
        ASSERT_TRUE(open());
        m_manager.write_lock(false);
        set(ZEB_VARIABLE_TOP_ENTITY, "cpu");
        EXPECT_TRUE(m_manager.write_unlock(true));
        // Comparing with == keeps hundreds of thousands of characters out of the message when the
        // test fails.
        EXPECT_TRUE(read("r1.ksf") == text + "\nset_global_assignment -name TOP_ENTITY cpu\n") << opening;
        m_manager.close_project(true);
    }
}

TEST_F(SettingsFile, HasNoArgumentsWithoutTheirValue) {
    // In Tcl {} is an empty word. An argument with an empty value is reported as null, as if it
    // were not there, and must not shift the reading of -kip or of the value top.
    write("r1.ksf", "set_global_assignment -name TOP_ENTITY -tag {} -kip a top");
    ASSERT_TRUE(open());
    ZEB_MGR_INPUT_PARAMETERS top = request(311);
    const ZEB_ASSIGNMENT* assignment = m_manager.get_global_assignment_ptr(&top);
    ASSERT_TRUE(assignment);
    EXPECT_EQ(assignment->get_argument_value(8), nullptr);
    EXPECT_STREQ(assignment->get_argument_value(2), "a");
}

TEST_F(SettingsFile, RemarksMoveWithTheirAssignment) {
    // The blank line detaches this remark from the assignment below, so it stays at the head of
    // the file. A remark directly above an assignment travels with it, here together with the
    // blank line before it, and "# End" has no assignment to follow and stays last.
    const std::string top = "# Made by hand\n\n";
    const std::string analyzer = "# Its triggers\nset_global_assignment -name ANALYZER_FILE a.wdk\n";
    const std::string device = "\n# The board has this one\nset_global_assignment -name FAMILY ZK20\n";
    write("r1.ksf", top + analyzer + device + "# End\n");
    ASSERT_TRUE(open());
    EXPECT_TRUE(m_manager.write_revision_file_using_file_category_model());
    EXPECT_EQ(read("r1.ksf"), top + device + analyzer + "# End\n");
}

// Saving merges three states: what was read, what is on disk now and what was changed here. Their
// TOP_ENTITY b and SOURCE_FILE stay, their removal of PROJECT_DESCRIPTION counts, and only the
// removal of FAMILY and the new COMPANION_REVISION are applied on top.
TEST_F(SettingsFile, KeepsWhatOthersWriteMeanwhile) {
    write("r1.ksf",
          "# mine\nset_global_assignment -name FAMILY ZK20\nset_global_assignment -name TOP_ENTITY a\n"
          "set_global_assignment -name PROJECT_DESCRIPTION text\n");
    ASSERT_TRUE(open());
    ZEB_MGR_INPUT_PARAMETERS top = request(311), family = request(305);
    // Callers may keep such a pointer over a merge, so the existing object has to take the new
    // value "b" instead of being replaced.
    ZEB_ASSIGNMENT* held = m_manager.get_global_assignment_ptr(&top);
    write("r1.ksf",
          "# theirs\nset_global_assignment -name TOP_ENTITY b\nset_global_assignment -name FAMILY ZK20\n"
          "set_global_assignment -name SOURCE_FILE b.v\n");
    // Gives the file a time stamp unrelated to when it was written; the change must be noticed all
    // the same.
    std::filesystem::last_write_time(m_directory + "/r1.ksf", std::filesystem::file_time_type());
    m_manager.write_lock(false);
    m_manager.remove_global_assignment(&family);
    set(112, "r2");
    EXPECT_TRUE(m_manager.write_unlock(true));
    EXPECT_EQ(
        read("r1.ksf"),
        "# theirs\nset_global_assignment -name TOP_ENTITY b\nset_global_assignment -name SOURCE_FILE b.v\n"
        "set_global_assignment -name COMPANION_REVISION r2\n");
    EXPECT_EQ(get(m_manager, 310), "(none)");
    EXPECT_STREQ(held->get_value(false), "b") << "scripts still hold it";

    // A file that has become empty is not taken as a wish to delete everything: the assignments in
    // memory are written back with the new one.
    write("r1.ksf", "");
    std::filesystem::last_write_time(m_directory + "/r1.ksf", std::filesystem::file_time_type());
    m_manager.write_lock(false);
    set(305, "ZK10");
    EXPECT_TRUE(m_manager.write_unlock(true));
    EXPECT_NE(read("r1.ksf").find("TOP_ENTITY b"), std::string::npos) << "emptied by accident";
}

TEST_F(SettingsFile, AFileThatCannotBeWrittenIsReported) {
    ASSERT_TRUE(open());
    std::filesystem::create_directories(m_directory + "/gone");
    m_manager.write_lock(false);
    ASSERT_TRUE(set(ZEB_VARIABLE_TOP_ENTITY, "cpu"));
    // A directory with something in it takes the file's place, so the path can neither be opened
    // for writing nor replaced by renaming a file onto it.
    std::filesystem::remove(m_directory + "/r1.ksf");
    std::filesystem::create_directories(m_directory + "/r1.ksf/in_the_way");
    EXPECT_FALSE(m_manager.commit_files_to_disk(true, true));
    EXPECT_EQ(m_manager.get_last_error_status(), ZEB_MANAGER::FILE_NOT_WRITTEN);
    EXPECT_EQ(m_manager.get_unwritten_file(), m_directory + "/r1.ksf");
    // Closing would lose the unsaved change, so it fails and the project stays open.
    EXPECT_FALSE(m_manager.close_project(true));
    EXPECT_TRUE(m_manager.is_project_open());
}

TEST_F(SettingsFile, ARefusedChangeIsTakenBack) {
    const std::string text = "set_global_assignment -name FAMILY ZK20\n"
                             "set_global_assignment -name TOP_ENTITY old\n"
                             "set_global_assignment -name TOP_ENTITY a\n";
    write("r1.ksf", text);
    ASSERT_TRUE(open());
    ZEB_MGR_INPUT_PARAMETERS top = request(311), family = request(305);
    const ZEB_ASSIGNMENT* held = m_manager.get_global_assignment_ptr(&top);
    // Covers a changed value, a new assignment, and one removed and set again. The last matters
    // for the order: once this succeeds, FAMILY stands at the end of the file and no longer at its
    // start.
    const auto change = [&] {
        m_manager.write_lock(false);
        set(311, "b");
        set(310, "text");
        m_manager.remove_global_assignment(&family);
        set(305, "ZK10");
        return m_manager.write_unlock(true);
    };
    std::filesystem::permissions(m_directory + "/r1.ksf", std::filesystem::perms::owner_read);
    EXPECT_FALSE(change());
    // The three values joined: FAMILY is ZK20 again, PROJECT_DESCRIPTION is unset and TOP_ENTITY
    // is "a", the later of its two lines.
    EXPECT_EQ(get(m_manager, 305) + get(m_manager, 310) + get(m_manager, 311), "ZK20(none)a");
    EXPECT_STREQ(held->get_value(false), "a") << "scripts still hold it";
    // The copy shows the restored state, without leftovers of the refused change and without the
    // overruled line for "old".
    EXPECT_EQ(m_manager.add_revision_to_project("r3", true, "r1"), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(read("r3.ksf"),
              "set_global_assignment -name FAMILY ZK20\nset_global_assignment -name TOP_ENTITY a\n");

    // What was to stay in memory does.
    m_manager.set_transient_assignments_mode(true);
    m_manager.write_lock(false);
    set(310, "kept");
    EXPECT_TRUE(m_manager.write_unlock(true));
    m_manager.set_transient_assignments_mode(false);
    EXPECT_FALSE(change());
    EXPECT_EQ(get(m_manager, 310) + get(m_manager, 311), "kepta");
    std::filesystem::permissions(m_directory + "/r1.ksf", std::filesystem::perms::owner_all);
    EXPECT_TRUE(change());
    ASSERT_TRUE(m_manager.close_project(true));
    EXPECT_EQ(read("r1.ksf"), "set_global_assignment -name TOP_ENTITY b\n"
                              "set_global_assignment -name PROJECT_DESCRIPTION text\n"
                              "set_global_assignment -name FAMILY ZK10\n");
}

TEST_F(SettingsFile, IsReadAgainWhenOthersHaveWrittenIt) {
    std::filesystem::remove(m_directory + "/r1.ksf");
    ASSERT_TRUE(open());
    write("r1.ksf", "set_global_assignment -name TOP_ENTITY a\n"); // which somebody had forgotten
    EXPECT_TRUE(m_manager.take_over_settings_file());
    EXPECT_EQ(get(m_manager, 311), "a");
    write("r1.ksf", "set_global_assignment -name TOP_ENTITY abcd\n");
    {
        // Taking a read lock is enough to bring in what others have written; no explicit call is
        // needed.
        const ZEB_READ_LOCK lock(&m_manager);
        EXPECT_EQ(get(m_manager, 311), "abcd");
    }
    m_manager.write_lock(false);
    set(305, "ZK10");
    // Arrives in the middle of a change. TOP_ENTITY was not touched here and becomes "bc", whereas
    // FAMILY was set here and keeps ZK10 over their ZK20.
    write("r1.ksf", "set_global_assignment -name TOP_ENTITY bc\nset_global_assignment -name FAMILY ZK20\n");
    EXPECT_TRUE(m_manager.take_over_settings_file());
    EXPECT_EQ(get(m_manager, 311) + get(m_manager, 305), "bcZK10") << "what was changed here stays";
    EXPECT_TRUE(m_manager.write_unlock(true));
    write("r1.ksf", "set_global_assignment -name TOP_ENTITY def\n");
    // The new text of r1 has not been taken over yet, so the copy is right only if the disk is
    // looked at first.
    EXPECT_EQ(m_manager.add_revision_to_project("r3", true, "r1"), ZEB_MANAGER::SUCCESS);
    EXPECT_EQ(read("r3.ksf"), read("r1.ksf"));
}

TEST_F(SettingsFile, IsWrittenOnlyWhenItDoesNotSayTheSameAlready) {
    const std::string text = "set_global_assignment -name TOP_ENTITY \"a\" ;# the main entity\n";
    write("r1.ksf", text);
    ASSERT_TRUE(open());
    const auto set_top = [this](const char* comment) {
        ZEB_MGR_INPUT_PARAMETERS top = request(311, "a");
        top.set_comments(comment);
        m_manager.write_lock(false);
        EXPECT_TRUE(m_manager.set_global_assignment(&top));
        EXPECT_TRUE(m_manager.write_unlock(true));
        return read("r1.ksf");
    };
    // Value and comment are the same as before, so the file keeps its quotes and its remark to the
    // byte. A real change, as in the next call, rewrites the line in the manager's own form and
    // drops both.
    EXPECT_EQ(set_top(""), text);
    EXPECT_EQ(set_top("new"), "set_global_assignment -name TOP_ENTITY -comment new a\n");
    // Nothing differs in memory this time, but the file is gone, so it has to be written again.
    std::filesystem::remove(m_directory + "/r1.ksf");
    EXPECT_EQ(set_top("new"), "set_global_assignment -name TOP_ENTITY -comment new a\n");
}

TEST_F(SettingsFile, AnUnresolvedMergeIsNoSetting) {
    const std::string settings = "set_global_assignment -name FAMILY ZK20\n<<<<<<< HEAD\n"
                                 "set_global_assignment -name TOP_ENTITY a\n=======\n"
                                 "set_global_assignment -name TOP_ENTITY b\n>>>>>>> other\n";
    const std::string project = "REVISION = r1\n<<<<<<< HEAD\nREVISION = r2\n=======\n>>>>>>> other\n";
    // In both texts the <<<<<<< marker is the second line, so one message fits both files.
    const auto expect_reason = [&](const std::string& file) {
        EXPECT_EQ(m_manager.get_last_error_status(), ZEB_MANAGER::FILE_NOT_READ);
        EXPECT_EQ(m_manager.get_failure(), "Can't read file \"" + m_directory + "/" + file +
                                               "\": line 2 belongs to an unresolved merge");
    };
    ASSERT_TRUE(open());
    write("r1.ksf", settings);
    write("top.kpf", project);
    m_manager.write_lock(false);
    set(311, "c");
    // The refused save also undoes the change in memory, which is why closing with true succeeds
    // further down: nothing is left to write.
    EXPECT_FALSE(m_manager.write_unlock(true));
    expect_reason("r1.ksf");
    EXPECT_EQ(get(m_manager, 311), "(none)");
    EXPECT_FALSE(m_manager.take_over_settings_file());
    EXPECT_EQ(m_manager.add_revision_to_project("r3", false, nullptr), ZEB_MANAGER::FILE_NOT_READ);
    expect_reason("top.kpf");
    EXPECT_TRUE(m_manager.close_project(true));
    EXPECT_FALSE(open());
    expect_reason("top.kpf");
    // The project file is whole again and lists r2 first. Opening without a name now works, while
    // r1 fails both when opened directly and when switched to.
    write("top.kpf", "REVISION = r2\nREVISION = r1\n");
    EXPECT_FALSE(open("r1"));
    expect_reason("r1.ksf");
    ASSERT_TRUE(open());
    EXPECT_FALSE(m_manager.set_active_revision_name("r1", true, true));
    expect_reason("r1.ksf");
    // None of the refused calls may have written over the text that somebody still has to merge.
    EXPECT_EQ(read("r1.ksf"), settings);
}
