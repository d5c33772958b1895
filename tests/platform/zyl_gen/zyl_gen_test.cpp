/*
 * Checks the general helpers: directories of the suite and of the project, file search, time
 * texts, string comparison and wildcards. Several of them depend on state of the whole process,
 * namely the project set with gen_set_project(), KETTRIC_PATH and TZ. Each test that changes such
 * state puts it back, as others expect the defaults.
 */
#include <climits>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <unistd.h>
#include <zyl_gen.h>

namespace fs = std::filesystem;

TEST(GenDirectories, StayWithTheSuite) {
    EXPECT_TRUE(fs::exists(gen_get_module_path() + "libzyl_gen.so"));
    EXPECT_EQ(gen_get_module_filename(), "zyl_gen_test");
    // The module path ends in a slash, so the first parent_path() takes off just that and the
    // second one the folder: "/a/bin/" gives "/a/bin", then "/a", and the empty part adds the
    // slash again.
    EXPECT_EQ(fs::path(gen_get_kettric_path()),
              fs::path(gen_get_module_path()).parent_path().parent_path() / "");
    EXPECT_EQ(gen_get_oaw_filename("oa_timing_table").base(), "oa_timing_table");
    EXPECT_NE(gen_get_common_data_fullpath().back(), '/');
    // The variable goes before the place of the module, and the missing slash at its end is added.
    setenv("KETTRIC_PATH", "/opt/suite", 1);
    EXPECT_EQ(gen_get_kettric_path(), "/opt/suite/");
    unsetenv("KETTRIC_PATH");
}

class GenProject : public testing::Test {
protected:
    void SetUp() override {
        // Some names are there twice, own.v in p and p/lib, both.v in p/lib and lib2, so that a
        // wrong search order finds the wrong file.
        for (const char* name : {"p/own.v", "p/lib/both.v", "p/lib/own.v", "lib2/both.v", "lib2/last.v"}) {
            fs::create_directories((m_directory / name).parent_path());
            std::ofstream(m_directory / name) << "x";
        }
    }
    void TearDown() override {
        // The project outlives the fixture; NamesItsDirectories begins by expecting that none is
        // set.
        gen_set_project("", "", "");
        fs::remove_all(m_directory);
    }
    const fs::path m_directory = testing::TempDir() + "gen_test_" + std::to_string(getpid());
};

TEST_F(GenProject, NamesItsDirectories) {
    const std::string project = (m_directory / "p").string();
    const std::string current = fs::current_path().string();
    // Without a project the current directory takes its place.
    EXPECT_EQ(gen_get_project_dir_path().fullpath(), current + "/");
    EXPECT_EQ(gen_get_db_dir_path_string(), current + "/db/");
    gen_set_project(project, "", "");
    EXPECT_EQ(gen_get_project_dir_path().fullpath(), project + "/");
    EXPECT_EQ(gen_get_db_dir_path().fullpath(), project + "/db/");
    EXPECT_EQ(gen_get_project_output_directory().fullpath(), project + "/");
    // A slash at the end of the project isn't doubled, and a relative output directory is taken
    // from the project.
    gen_set_project(project + "/", "out", "");
    EXPECT_EQ(gen_get_project_output_directory().fullpath(), project + "/out/");
}

TEST_F(GenProject, FindsFilesInSearchOrder) {
    const std::string project = (m_directory / "p").string();
    const std::string lib2 = (m_directory / "lib2").string();
    // One relative and one absolute library: "lib" is looked up in the project, lib2 stays as it
    // is.
    gen_set_project(project, "", "lib;" + lib2);
    EXPECT_EQ(gen_get_project_library_paths(), "lib;" + lib2);
    const std::vector<FIO_PATH> libraries = gen_project_lib_fio_paths();
    ASSERT_EQ(libraries.size(), 2u);
    EXPECT_EQ(libraries[0].fullpath(), project + "/lib/");
    EXPECT_EQ(libraries[1].full_directory(), lib2 + "/");

    // The project goes before its libraries, and these go in the order of their list. An absolute
    // name is taken as it is.
    EXPECT_EQ(gen_find_file("own.v").fullpath(), project + "/own.v");
    EXPECT_EQ(gen_find_file("both.v").fullpath(), project + "/lib/both.v");
    EXPECT_EQ(gen_find_file("last.v").fullpath(), lib2 + "/last.v");
    EXPECT_EQ(gen_find_file(lib2 + "/last.v").fullpath(), lib2 + "/last.v");
    for (const std::string missing : {"none.v", "/none.v", ""})
        EXPECT_TRUE(gen_find_file(missing).empty()) << missing;
}

TEST(GenTime, Texts) {
    EXPECT_EQ(gen_format_elapsed_time(0), "00:00:00");
    EXPECT_EQ(gen_format_elapsed_time(3 * 3600 + 4 * 60 + 5), "03:04:05");
    // Hours go on beyond a day: 360000 seconds are 100 hours, not 4 days and 4 hours.
    EXPECT_EQ(gen_format_elapsed_time(100 * 3600), "100:00:00");
    // In TZ the sign is reversed: "UTC-2" is two hours east of Greenwich, so midnight UTC becomes
    // 02:00. tzset() makes the C library take over the change.
    setenv("TZ", "UTC-2", 1);
    tzset();
    EXPECT_EQ(gen_get_iso_style_date_and_time(951782400), "2000-02-29 02:00:00");
    unsetenv("TZ");
    tzset();
}

TEST(GenText, Compares) {
    // Only the sign of a comparison counts, not its size.
    const auto sign = [](int order) { return (order > 0) - (order < 0); };
    // Null comes before the empty text. "abc" is above "ABD" by its bytes but below it once case
    // is folded. "\xe9" is above "z" only if bytes are compared as unsigned, 233 against 122; as
    // signed it would be -23.
    const struct {
        const char *a, *b;
        int exact, folded;
    } cases[] = {
        {"abc", "abc", 0, 0},  {"abc", "ABD", 1, -1}, {"Ab", "aB", -1, 0},      {"a", "ab", -1, -1},
        {nullptr, "", -1, -1}, {"", nullptr, 1, 1},   {nullptr, nullptr, 0, 0}, {"\xe9", "z", 1, 1},
    };
    for (const auto& c : cases) {
        const std::string name = std::string(c.a ? c.a : "null") + " " + (c.b ? c.b : "null");
        EXPECT_EQ(sign(gen_strcmp(c.a, c.b)), c.exact) << name;
        for (auto* compare : {gen_stricmp, gen_ascii_stricmp, gen_ilexcmp})
            EXPECT_EQ(sign(compare(c.a, c.b)), c.folded) << name;
    }
}

TEST(GenText, SmallHelpers) {
    char text[] = "0011x";
    EXPECT_STREQ(gen_strrev(text), "x1100");
    EXPECT_EQ(gen_strlen(nullptr), 0u);
    EXPECT_TRUE(gen_is_empty_string(nullptr) && gen_is_empty_string("") && !gen_is_empty_string(" "));
    EXPECT_EQ(gen_trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(gen_trim(" \n") + gen_trim(""), "");
    EXPECT_EQ(gen_atoi("42x"), 42);
    EXPECT_EQ(gen_atoi("x"), 0);
    EXPECT_EQ(gen_atoi(nullptr), 0);
    // Values out of range stop at the nearest limit. 4294967297 is 2^32 + 1 and would become 1 if
    // it were just cut to 32 bits.
    EXPECT_EQ(gen_atoi("-99999999999999999999"), INT_MIN);
    EXPECT_EQ(gen_atoi("4294967297"), INT_MAX);
}

TEST(GenText, WildcardsBecomeRegularExpressions) {
    // Only * and ? are special, and ? stands for exactly one character. Brackets, bars, dots and
    // the like must be escaped, or "data[3]" would match "data3" and "a|b" would match "a".
    const struct {
        const char *pattern, *text;
        bool matches;
    } cases[] = {
        {"*", "anything", true}, {"data[3]", "data[3]", true},   {"data[3]", "data3", false},
        {"a|b", "a", false},     {"a|b:u*|x", "a|b:u1|x", true}, {"s?t", "set", true},
        {"s?t", "st", false},    {"f.v", "fxv", false},          {"a+(b)^$\\{1}/", "a+(b)^$\\{1}/", true},
    };
    for (const auto& c : cases) {
        std::string pattern = c.pattern;
        gen_wildcard_to_reg_expr(&pattern);
        EXPECT_EQ(std::regex_match(c.text, std::regex(pattern)), c.matches) << c.pattern << " " << c.text;
    }
    std::string empty;
    gen_wildcard_to_reg_expr(&empty);
    EXPECT_EQ(empty, "");
}
