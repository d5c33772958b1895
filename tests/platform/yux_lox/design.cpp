/*
 * Checks how a compiled design is read from its names file and then asked for names, buses,
 * descendants, source files and places. The fixture gives each test a project directory, copies
 * the sample to where revision r1 keeps its names and opens it as m_design. Tests that need other
 * input write a names file first and open it again. LOX_ACTION_PT_INSTANCE::read() is a second way
 * in: it takes a path and also tells the first mistake in the text.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <yux_lox.h>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>

using testing::ElementsAre;

// The revision "r1" of a project in a directory of its own, compiled to the sample beside this file.
class Design : public testing::Test {
protected:
    using NAMES = std::vector<std::string>;

    Design() {
        std::string name = std::filesystem::temp_directory_path() / "loxXXXXXX";
        m_directory = mkdtemp(name.data());
        // This must come first, because the database directory and the names path below are asked
        // for without naming a directory, so they depend on the project set here.
        gen_set_project(m_directory + "/", FIO_PATH(), "");
        std::filesystem::create_directory(gen_get_db_dir_path_string());
        // KETTRIC_TEST_DATA has to be a string literal, since it is joined with the file name at
        // compile time.
        std::filesystem::copy_file(KETTRIC_TEST_DATA "/sample.names", lox_get_names_path("r1"));
        m_design = LOX_ACTION_PT_INSTANCE::open("r1", LOX_ACTION_PT_INSTANCE::DEFAULT);
    }
    ~Design() override {
        // The project is global, so it is reset before its directory goes. As a member, m_design
        // is destroyed after this body, when its file no longer exists.
        gen_set_project(FIO_PATH(), FIO_PATH(), "");
        std::filesystem::remove_all(m_directory);
    }

    // Throws for a missing name, so that the test fails with that name in its message instead of
    // going on with a null pointer.
    LOX_INSTANCE_NAME& get(const char* name) {
        LOX_INSTANCE_NAME* found = m_design->get_instance_name(name);
        if (!found) throw std::runtime_error(std::string("no name ") + name);
        return *found;
    }
    // Collects the short paths in the order in which find_next() gives them, until it returns
    // null. The path says where the search starts, the pattern is a regular expression, and the
    // flags choose netlists and kinds.
    NAMES search(const char* path, const char* pattern, unsigned flags) {
        NAMES names;
        LOX_SEARCH_ENGINE engine(m_design->get_m_rooted_at(), path, pattern, flags, true);
        while (const LOX_INSTANCE_NAME* name = engine.find_next())
            names.push_back(name->get_short_hpath());
        return names;
    }

    std::string m_directory;
    std::unique_ptr<LOX_ACTION_PT_INSTANCE> m_design;
};

TEST_F(Design, NamesAreFoundByEveryFormOfTheirPath) {
    const LOX_INSTANCE_NAME* bit = &get("u1|count[1]");
    // The root may be left out or stand with or without a leading bar, and "cpu:" may be dropped.
    // Each form must give the very same object, not just an equal one.
    for (const char* path :
         {"cpu:u1|count[1]", "|top|cpu:u1|count[1]", "|top|u1|count[1]", "top|u1|count[1]"})
        EXPECT_EQ(m_design->get_instance_name(path), bit) << path;
    EXPECT_EQ(bit->get_short_hpath(), "cpu:u1|count[1]");
    EXPECT_EQ(bit->get_hierarchy_path(), "|top|cpu:u1|count[1]");
    EXPECT_EQ(bit->get_unit_name(), "count[1]");
    EXPECT_EQ(m_design->get_instance_name("|top"), m_design->get_m_rooted_at());
    // Case counts, a bar at the end is refused, and after a leading bar the root must follow, so
    // "|u1|count[1]" fails where "u1|count[1]" works.
    for (const char* path : {"", "U1", "u1|", "|u1|count[1]", "nothing"})
        EXPECT_EQ(m_design->get_instance_name(path), nullptr) << path;
    EXPECT_EQ(LOX_ACTION_PT_INSTANCE::open("r2", LOX_ACTION_PT_INSTANCE::DEFAULT), nullptr);
    EXPECT_STREQ(m_design->get_assignment(311), "top");
}

TEST_F(Design, StateMachinesAndBusesKnowTheirRegisters) {
    LOX_INSTANCE_NAME& machine = get("u1|state");
    ASSERT_TRUE(machine.check_flag(LOX_NAME_STATE_MACHINE));
    // The state registers stand beside the machine and not below it, so its parent is asked, with
    // a pattern made of the machine's short path: "cpu:u1|state.*" finds cpu:u1|state.idle and two
    // more.
    const auto registers =
        machine.get_parent()->find_descendants_matching_wildcard((machine.get_short_hpath() + ".*").c_str());
    ASSERT_EQ(registers.size(), 3u);
    EXPECT_EQ(registers[0]->get_unit_name_str(), "state.idle");

    ASSERT_EQ(get("led").get_members().size(), 4u);
    // Members run from the highest bit down, so led[3] is the first of four.
    EXPECT_EQ(get("led").get_members()[0], &get("led[3]"));
    EXPECT_FALSE(get("led[3]").has_dimension());
}

TEST_F(Design, BusesMayHaveLostBits) {
    // The bus goes from 11 to 0, but just a few bits have lines. q[12] lies outside the bounds and
    // q[2]~fit is no plain bit, so 10, 2 and 0 remain. They are ordered as numbers; as text, 2
    // would come before 10.
    std::ofstream(lox_get_names_path("r1"), std::ios::app)
        << "name\ttop|q\t80000340\t\t\t\t\t11\t0\nname\ttop|q[0]\t80000140\nname\ttop|q[2]\t80000140\n"
           "name\ttop|q[10]\t80000140\nname\ttop|q[2]~fit\t80006040\nname\ttop|q[12]\t80000140\n";
    m_design = LOX_ACTION_PT_INSTANCE::open("r1", LOX_ACTION_PT_INSTANCE::DEFAULT);
    EXPECT_THAT(get("q").get_members(), ElementsAre(&get("q[10]"), &get("q[2]"), &get("q[0]")));
}

TEST_F(Design, DescendantsAreThoseBelow) {
    const LOX_INSTANCE_NAME& cpu = get("u1");
    // The descendants lie side by side, so the distance between both ends is their number.
    EXPECT_EQ(cpu.end_descendant() - cpu.begin_descendant(), 9);
    EXPECT_EQ(cpu.find_in_descendants("count[0]", false), &get("u1|count[0]"));
    // A name below cpu may be given relative to it or by its full short path.
    EXPECT_EQ(cpu.find_in_descendants("cpu:u1|count[0]", false), &get("u1|count[0]"));
    EXPECT_EQ(cpu.find_in_descendants("clk", false), nullptr);
    EXPECT_EQ(get("u1|state").get_schema(), cpu.get_source_component());
}

TEST_F(Design, SearchesByKindAndWholePath) {
    constexpr unsigned ALL = LOX_SEARCH_PRE_SYNTHESIS | LOX_SEARCH_POST_FITTING;
    // The pattern is held against "u1" without its entity; "u1.*" could not match the whole of
    // "cpu:u1".
    EXPECT_THAT(search("", "u1.*", ALL | LOX_SEARCH_HIERARCHY), ElementsAre("cpu:u1"));
    EXPECT_THAT(search("u1", "count.*", ALL | LOX_SEARCH_BUS), ElementsAre("cpu:u1|count"));
    // The brackets are escaped because they would otherwise be a character class. The ".*" lets in
    // the fitted twin count[0]~fit, which drops out below when post-fitting names aren't asked
    // for.
    EXPECT_THAT(search("cpu:u1", "count\\[0\\].*", ALL | LOX_SEARCH_REGISTER),
                ElementsAre("cpu:u1|count[0]", "cpu:u1|count[0]~fit"));
    EXPECT_THAT(search("cpu:u1", "count\\[0\\].*", LOX_SEARCH_PRE_SYNTHESIS | LOX_SEARCH_REGISTER),
                ElementsAre("cpu:u1|count[0]"));
    // A pattern has to cover the whole name, so a mere beginning finds nothing.
    EXPECT_THAT(search("", "cl", ALL | LOX_SEARCH_INPUT), ElementsAre());
    // An unknown start path and a malformed expression are reported by is_ready(); neither may
    // throw.
    EXPECT_FALSE(LOX_SEARCH_ENGINE(m_design->get_m_rooted_at(), "u2", ".*", ALL, true).is_ready());
    EXPECT_FALSE(LOX_SEARCH_ENGINE(m_design->get_m_rooted_at(), "", "(", ALL, true).is_ready());
}

TEST_F(Design, NumbersAreTheSameInEveryView) {
    // The numbers are kept while no design is open, when they lead to null, and must mean the same
    // names after another view is opened.
    const unsigned id = LOX_NAME_MGR::get_iname_id(&get("u1|state.halt"));
    const unsigned fitted = LOX_NAME_MGR::get_iname_id(&get("u1|count[0]~fit"));
    m_design.reset();
    EXPECT_EQ(LOX_NAME_MGR::get_iname(id), nullptr);
    m_design = LOX_ACTION_PT_INSTANCE::open("r1", LOX_ACTION_PT_INSTANCE::PRE_SYNTHESIS);
    EXPECT_EQ(LOX_NAME_MGR::get_iname(id), &get("u1|state.halt"));
    // The pre-synthesis view lacks the fitted name, so its number must give null and not some
    // other name.
    EXPECT_EQ(LOX_NAME_MGR::get_iname(fitted), nullptr);
}

TEST_F(Design, FilesAndPlaces) {
    LOX_SOURCE_FILE* cpu = m_design->find_source_file("cpu.vhd", nullptr);
    ASSERT_TRUE(cpu);
    EXPECT_EQ(cpu->get_filename(), m_directory + "/cpu.vhd");
    EXPECT_EQ(cpu->get_type(), LOX_SOURCE_FILE::TYPE_VHDL);
    const char* version = nullptr;
    EXPECT_TRUE(cpu->get_argument_value(1, &version));
    EXPECT_STREQ(version, "VHDL_2008");
    LOX_FILE_DEPENDENCIES* dependencies = m_design->get_file_dependencies();
    LOX_SOURCE_FILE_SET files;
    // The set stays empty for the root although u1 below it has a file, so files of instances
    // below are not gathered.
    dependencies->get_secure_dependents(m_design->get_m_rooted_at(), &files);
    EXPECT_TRUE(files.empty());
    dependencies->get_secure_dependents(&get("u1"), &files);
    EXPECT_THAT(files, ElementsAre(cpu));
    ASSERT_EQ(dependencies->get_fwd_dependents_end_iter() - dependencies->get_fwd_dependents_begin_iter(), 1);
    EXPECT_EQ(dependencies->get_fwd_dependents_begin_iter()->first, cpu);
    EXPECT_EQ(get("u1|state").get_location()->cast_to_text()->get_line(), 20);
    EXPECT_EQ(m_design->find_entity("cpu", false)->get_location()->get_source().get_string(),
              m_directory + "/cpu.vhd");
}

TEST_F(Design, DamagedFilesGiveWhatCanBeRead) {
    // The text mixes lines without a parent, empty fields, a repeated root and entries cut short.
    // Opening must still succeed and find t as the root, even though "a|b" comes first.
    std::ofstream(lox_get_names_path("r3"))
        << "name\ta|b\t1\n\nname\tt\t\nname\tt|x\tzz\t\t\t\t\t0\t2000000000\n"
           "name\tt|y|z\t1\nname\tt\t1\nparam\nsynonym\tt\nfile\nname";
    m_design = LOX_ACTION_PT_INSTANCE::open("r3", 0);
    ASSERT_TRUE(m_design);
    EXPECT_EQ(m_design->get_m_rooted_at()->get_unit_name(), "t");
    // The line of x has bounds from 0 to 2000000000, but its flags "zz" are no number, so the
    // bounds must not make it a bus.
    EXPECT_FALSE(get("x").has_dimension());
    // The entity of t|u is 500000 characters long. That name is given up, while t|v further down
    // must still be read.
    std::ofstream(lox_get_names_path("r3"))
        << "name\tt\t1\nname\tt|u\t1\t" << std::string(500000, 'e') << "\nname\tt|u|x\t1\nname\tt|v\t1\n";
    m_design = LOX_ACTION_PT_INSTANCE::open("r3", 0);
    EXPECT_FALSE(m_design->get_instance_name("u"));
    EXPECT_TRUE(m_design->get_instance_name("v"));
    std::ofstream(lox_get_names_path("r4")) << "file\ta.v\n";
    // A file without names has no root, and without a root there is no design.
    EXPECT_EQ(LOX_ACTION_PT_INSTANCE::open("r4", 0), nullptr);
}

TEST_F(Design, TellsTheFirstMistakeOfWhoeverWroteTheFile) {
    // Writes the text to a file, reads it and returns the mistake, with "no root, " in front if no
    // design came out. An empty result thus means that a design was read and nothing was wrong.
    const auto read = [&](const std::string& text) {
        std::ofstream(m_directory + "/names") << text;
        std::string mistake;
        const bool has_root = LOX_ACTION_PT_INSTANCE::read(m_directory + "/names", &mistake) != nullptr;
        return (has_root ? "" : "no root, ") + mistake;
    };
    const std::pair<std::string, std::string> cases[] = {
        {"# mine\r\n\r\nname\tt|a\t80000104\t\t\ta b.v\t3\r\n \nfile\t\xC3\xA4.v\t\n", ""},
        {"name  t|a  80000104", "line 2: it has no tabs between its fields"},
        {"entity\ta\nnmae\tt|a\t80000104",
         "line 3: \"nmae\" is none of name, file, entity, param and synonym"},
        {"name\ta\t80000104", "line 2: \"a\" doesn't begin with \"t|\""},
        {"name\tt|u|a\t80000104\nname\tt|u\t100", "line 2: \"t|u\" must stand before \"t|u|a\""},
        {"name\tt|a\t80000104\nname\tt|a\t80000104", "line 3: \"t|a\" stands there twice"},
        {"name\tt|a \t80000104", "line 2: \"t|a \" begins or ends with a blank"},
        {"name\tt|a", "line 2: \"\" is no hexadecimal number of flags"},
        {"name\tt|a\t0x104", "line 2: \"0x104\" is no hexadecimal number of flags"},
        {"name\tt|a\t80000104\ta.v\t3", "line 2: \"a.v\" is taken for its entity, which signals don't have"},
        {"name\tt|a\t80000104\t\ta.v\t3",
         "line 2: \"a.v\" is taken for the library of an entity, which it doesn't have"},
        {"name\tt|a\t80000104\t\t\t\ta.v\t3", "line 2: \"a.v\" is no line number"},
        {"name\tt|a\t80000304", "line 2: a bus needs two numbers as its bounds"},
        {"name\tt|a\t80000304\t\t\t\t\t[1:0]", "line 2: a bus needs two numbers as its bounds"},
        {"name\tt|a\t80000304\t\t\t\t\t1\t0\nfile", "line 2: the bits of \"a\" need lines of their own"},
        {"param\tt|a\tWIDTH\t2", "line 2: \"t|a\" must stand before its parameters"},
        {"synonym\tt\tt|a", "line 2: there is no \"t|a\""},
    };
    for (const auto& [lines, mistake] : cases)
        EXPECT_EQ(read("\xEF\xBB\xBFname\tt\t100\n" + lines), mistake) << lines;
    EXPECT_EQ(read(""), "no root, it has no names");
    // This is "name", a tab and "t" with two bytes for each character. The length 12 must be
    // given, because the literal alone would end at its first zero byte.
    EXPECT_EQ(read(std::string("n\0a\0m\0e\0\t\0t\0", 12)), "no root, line 1: it is no text in UTF-8");
    EXPECT_EQ(read("name t 100\nname t|a 80000104"), "no root, line 1: it has no tabs between its fields");
    EXPECT_EQ(read("name\tt|a\t80000104"), "no root, line 1: the root must stand before \"t|a\"");
    std::string mistake;
    EXPECT_FALSE(LOX_ACTION_PT_INSTANCE::read(m_directory + "/none", &mistake));
    EXPECT_EQ(mistake, "it can't be read");
    // Designs from read() must not take over the numbers: 1 still leads to the root of m_design.
    EXPECT_EQ(LOX_NAME_MGR::get_iname(1)->get_unit_name(), "top") << "the design that windows look at";
}

TEST(HierarchyPath, GivesTheEntities) {
    // The tail is the entity of the last level below the root, and null if there is none. For
    // "cpu:u1" that is the part before the colon; for "alu", without a colon, it is the name
    // itself.
    const struct {
        const char *text, *root, *tail;
    } cases[] = {{"|top", "top", nullptr},
                 {"|top|cpu:u1", "top", "cpu"},
                 {"|top|u1|alu", "top", "alu"},
                 {"", "", nullptr}};
    for (const auto& c : cases) {
        const LOX_HPATH path(c.text, 4, 0);
        EXPECT_EQ(path.get_root_entity(), c.root) << c.text;
        // This has to be an ASSERT, since the tail is dereferenced below when one is expected.
        ASSERT_EQ(path.get_tail_hlevel() != nullptr, c.tail != nullptr) << c.text;
        if (c.tail) {
            EXPECT_EQ(path.get_tail_hlevel()->get_entity_name(), c.tail);
        }
    }
}
