/*
 * Exercises the two stores of options: the ini file named by KETTRIC_INI, which can be read again
 * at will, and the user's own file below XDG_CONFIG_HOME. ENVIRONMENT points both variables into a
 * private directory before the first test. The options live in the process and outlast a single
 * test, so tests that read test.ini write it first and then call cfg_read_ini_file.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>
#include <thread>
#include <unistd.h>
#include <zyl_cfg_ini.h>

namespace fs = std::filesystem;

namespace {

// The process id keeps test processes that run side by side out of each other's files.
const std::string DIRECTORY = testing::TempDir() + "cfg_ini_test_" + std::to_string(getpid()) + "/";
const std::string USER_FILE = DIRECTORY + "config/kettric/kettric_user.ini";

void write(const std::string& path, const std::string& text) {
    fs::create_directories(fs::path(path).parent_path());
    std::ofstream(path) << text;
}

// The user options are read once, so their file has to be there before the first test.
class ENVIRONMENT : public testing::Environment {
public:
    void SetUp() override {
        fs::remove_all(DIRECTORY);
        setenv("KETTRIC_INI", (DIRECTORY + "test.ini").c_str(), 1);
        setenv("XDG_CONFIG_HOME", (DIRECTORY + "config").c_str(), 1);
        write(USER_FILE, "external_editor_path = /my tools/edit\nBEEP_WHEN_FLOW_ENDS = on\n");
    }
    void TearDown() override { fs::remove_all(DIRECTORY); }
};
// Registered during static initialization, before the tests run; the test framework takes
// ownership of the object.
const auto* const environment = testing::AddGlobalTestEnvironment(new ENVIRONMENT);

} // namespace

TEST(CfgIni, ReadsSwitches) {
    // Names match in any case, section headers do not separate names, and blanks and \r around a
    // value are dropped. Lines starting with # or ; and lines without = set nothing.
    write(DIRECTORY + "test.ini",
          "\xEF\xBB\xBFmarked = on\n"
          "# c = on\n; d = on\n[section]\nA_on=On\n b_yes = YES \r\nc_one = 1\nd_true = true\n"
          "e_zero = 0\nf_off = off\ng_word = maybe\nh_empty =\n"
          "mem = 8 16 RAM0 ram r/w, 4 1 CON0 const r\nno value\n");
    cfg_read_ini_file();
    EXPECT_EQ(cfg_get_ini_file_path_name(), DIRECTORY + "test.ini");
    for (const char* name : {"marked", "a_on", "B_YES", "c_one", "d_true"})
        EXPECT_TRUE(cfg_is_on(name, false)) << name;
    // A value that is no known switch word, like "maybe", means off even when the default is on.
    for (const char* name : {"e_zero", "f_off", "g_word"})
        EXPECT_FALSE(cfg_is_on(name, true)) << name;
    // An empty value counts as unset, so the default decides.
    for (const char* name : {"h_empty", "unset", "c", "d"}) {
        EXPECT_TRUE(cfg_is_on(name, true)) << name;
        EXPECT_FALSE(cfg_is_on(name, false)) << name;
    }
    EXPECT_EQ(cfg_get_value("MEM"), "8 16 RAM0 ram r/w, 4 1 CON0 const r");
    EXPECT_EQ(cfg_get_int_value("c_one", 7), 1);
    // The value starts with 8 but is not a number as a whole, so the default is returned.
    EXPECT_EQ(cfg_get_int_value("mem", 7), 7);
    EXPECT_EQ(cfg_get_int_value("unset", 7), 7);
}

TEST(CfgIni, TellsOfAnotherEncoding) {
    write(DIRECTORY + "test.ini", std::string("\xFF\xFE#\0\n\0", 6));
    testing::internal::CaptureStderr();
    cfg_read_ini_file();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), DIRECTORY + "test.ini: it is no text in UTF-8\n");
}

TEST(CfgIni, ValuesInMemoryStayUnlessTheFileHasThem) {
    write(DIRECTORY + "test.ini", "in_file = 1\ngone = 1\n");
    cfg_read_ini_file();
    cfg_set_value("in_file", "2");
    cfg_set_value("in_memory", "3");
    EXPECT_TRUE(cfg_process_ini_string("line = a b"));
    EXPECT_FALSE(cfg_process_ini_string("no value"));
    EXPECT_FALSE(cfg_process_ini_string("# x = 1"));
    EXPECT_EQ(cfg_get_value("in_file"), "2");
    write(DIRECTORY + "test.ini", "in_file = 4\n");
    cfg_read_ini_file();
    // Reading again replaces the value set in memory because the file has this name too. "gone"
    // came only from the file and disappears with its line, while names set only in memory remain.
    EXPECT_EQ(cfg_get_value("in_file"), "4");
    EXPECT_EQ(cfg_get_value("in_memory"), "3");
    EXPECT_EQ(cfg_get_value("line"), "a b");
    EXPECT_EQ(cfg_get_value("gone"), "");
}

// In a process that has not looked for the file yet.
TEST(CfgIni, TheFileIsFoundAgainFromAnotherDirectory) {
    // This style starts the program anew for the child, so the lookup of the file has not happened
    // there yet.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto look = [](const char* named) {
        setenv("KETTRIC_INI", named, 1);
        write(DIRECTORY + "kettric.ini", "start = 1\n");
        write(DIRECTORY + "project/kettric.ini", "start = 2\n");
        fs::current_path(DIRECTORY);
        const std::string start = cfg_get_value("start");
        fs::current_path(DIRECTORY + "project");
        // The file found first has to be read again by its full path. Looking for the relative
        // name anew would find project/kettric.ini and give 2.
        cfg_read_ini_file();
        const bool is_same = start == "1" && cfg_get_value("start") == "1" &&
                             cfg_get_ini_file_path_name() == DIRECTORY + "kettric.ini";
        // std::_Exit skips TearDown, so the child has to remove its directory itself.
        fs::remove_all(DIRECTORY);
        std::_Exit(is_same ? 0 : 1);
    };
    for (const char* named : {"", "kettric.ini"})
        EXPECT_EXIT(look(named), testing::ExitedWithCode(0), "") << named;
}

TEST(CfgIni, NumberedSwitches) {
    EXPECT_TRUE(cfg_is_on(CFG_INI_VAR_ENUM(7)));
    EXPECT_FALSE(cfg_is_on(CFG_INI_VAR_ENUM(9)));
}

TEST(CfgIni, ReadersAndWritersMayMix) {
    std::thread writer([] {
        for (int i = 0; i < 500; ++i)
            cfg_set_value("shared", i % 2 ? "one" : "another");
    });
    for (int i = 0; i < 500; ++i) {
        const std::string value = cfg_get_value("shared");
        // Empty is possible while the writer has not set its first value; a mixture of both words
        // would mean that a value was read half written.
        EXPECT_TRUE(value.empty() || value == "one" || value == "another") << value;
    }
    writer.join();
}

TEST(CfgUserIni, NamesAreDistinctAndUpperCase) {
    std::set<std::string> names;
    // The valid numbers are 0 to 95, and insert reports false for a name seen before.
    for (int n = 0; n < 96; ++n) {
        const std::string name = cfg_get_user_ini_ini_string(n);
        EXPECT_TRUE(!name.empty() && names.insert(name).second) << n;
        EXPECT_EQ(name.find_first_of("abcdefghijklmnopqrstuvwxyz"), std::string::npos) << name;
    }
    EXPECT_STREQ(cfg_get_user_ini_ini_string(96), "");
}

TEST(CfgUserIni, KeepsOptionsInTheUsersFile) {
    EXPECT_EQ(cfg_get_user_ini_value(89), "/my tools/edit");
    EXPECT_TRUE(cfg_user_ini_is_on(17, false));
    EXPECT_TRUE(cfg_user_ini_is_on(18, true));
    EXPECT_FALSE(cfg_does_ini_variable_have_value(18));

    EXPECT_FALSE(cfg_set_user_ini_value(17, "loud"));
    // The line break would put a second option into the file. 96 is refused because it lies one
    // past the last number.
    EXPECT_FALSE(cfg_set_user_ini_value(92, "edit\nOPTION_3 = x"));
    EXPECT_FALSE(cfg_set_user_ini_value(96, "x"));
    EXPECT_TRUE(cfg_set_user_ini_value(17, "")) << "empty clears";
    EXPECT_TRUE(cfg_set_user_ini_value(18, "Off"));
    EXPECT_FALSE(cfg_user_ini_is_on(18, true));
    // Another program has changed the editor path meanwhile. Only the options changed here are
    // merged in: 17 was cleared and loses its line, 18 is added, and the new path is kept and also
    // taken into memory.
    write(USER_FILE, "# my editors\nexternal_editor_path = /another/program's\nBEEP_WHEN_FLOW_ENDS = on\n");
    ASSERT_TRUE(cfg_write_user_ini_file());
    std::stringstream text;
    text << std::ifstream(USER_FILE).rdbuf();
    EXPECT_EQ(text.str(), "# my editors\nexternal_editor_path = /another/program's\n"
                          "MESSAGE_BOX_WHEN_FLOW_ENDS = Off\n");
    EXPECT_EQ(cfg_get_user_ini_value(89), "/another/program's");

    fs::permissions(USER_FILE, fs::perms::owner_read);
    // Memory and file agree, so the read-only file does no harm until an option really changes.
    EXPECT_TRUE(cfg_write_user_ini_file()) << "nothing to write";
    cfg_set_user_ini_value(18, "on");
    EXPECT_FALSE(cfg_write_user_ini_file());
}
