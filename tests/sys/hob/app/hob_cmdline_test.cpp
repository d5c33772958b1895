/*
 * Runs lists of words through the application's option definitions and checks which project,
 * revision, script and script words come out. It also checks that one option reaches past the
 * command line object into the application's splash screen setting. Each case builds its own
 * CMDLINE and so starts from a fresh object.
 */
#include <gtest/gtest.h>
#include <hob_app.h>
#include <hob_cmdline.h>
#include <kyo_proj.h>
#include <QTemporaryDir>

namespace {

class CMDLINE : public HOB_CMDLINE {
public:
    CMDLINE() { set_options_definition(hob_get_options_definition()); }

    bool parse(std::vector<std::string> words) {
        // This stands for the program name, as in main, so even an empty list gives an argument
        // count of 1.
        words.insert(words.begin(), "kettric");
        std::vector<char*> argv;
        // By reference, because argv keeps pointers into these strings.
        for (std::string& word : words)
            argv.push_back(word.data());
        return nobx_process_cmdline_arguments(this, static_cast<int>(argv.size()), argv.data());
    }
};

} // namespace

TEST(HOB_CMDLINE_TEST, NamesProjectRevisionAndScript) {
    const QTemporaryDir directory;
    const std::string project = directory.filePath("design.kpf").toStdString();
    ASSERT_EQ(PROJ_PROJECT::create(project, "rev1.2", true), PROJ_SUCCESS);
    // A revision loses its directory and extension, so dir/r2.ksf gives r2. Whatever follows the
    // script belongs to the script, so --rev x after it leaves the revision empty.
    const struct {
        std::vector<std::string> words;
        const char* project;
        const char* revision;
        const char* script;
        std::list<std::string> script_words;
    } cases[] = {
        {{}, "", "", "", {}},
        // The project's active revision, whose name may hold a dot.
        {{project}, project.c_str(), "rev1.2", "", {}},
        {{"--rev", "dir/r2.ksf", "design"}, "design", "r2", "", {}},
        {{"-c", "r2"}, "", "r2", "", {}},
        {{"-t", "run me.tcl", "--rev", "x"}, "", "", "run me.tcl", {"--rev", "x"}},
        {{"--script=", "x"}, "", "", "", {"x"}},
    };
    for (const auto& test : cases) {
        CMDLINE cmdline;
        ASSERT_TRUE(cmdline.parse(test.words));
        EXPECT_STREQ(cmdline.get_project(), test.project);
        EXPECT_STREQ(cmdline.get_revision(), test.revision);
        EXPECT_STREQ(cmdline.get_tcl_script(), test.script);
        EXPECT_EQ(cmdline.get_tcl_script_args(), test.script_words);
    }
}

TEST(HOB_CMDLINE_TEST, SomeOptionsKeepTheSplashScreenAway) {
    // The flag belongs to the whole application, so the test first gives it a known value.
    HOB_APP::set_show_splash_screen(true);
    EXPECT_TRUE(HOB_APP::get_show_splash_screen());
    CMDLINE cmdline;
    EXPECT_TRUE(cmdline.parse({"--no_splash"}));
    EXPECT_FALSE(HOB_APP::get_show_splash_screen());
}
