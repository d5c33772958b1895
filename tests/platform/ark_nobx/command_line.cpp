/*
 * Checks how a command line is taken apart into options, a file and the arguments of a script.
 * parse() makes a fresh NOBX_CMDLINE for each call, gives it the common options and the two
 * defined here, and processes the words. The option handlers work through two globals, and the
 * tests read the results from there and from the object itself.
 */
#include <ark_nobx.h>
#include <gmock/gmock.h>
#include <QCoreApplication>
#include <vector>
#include <zyl_ztcl.h>

using testing::ElementsAre;

namespace {

// The handlers capture nothing and reach the object under test through this, so parse() sets it
// before it processes the words.
NOBX_CMDLINE* current = nullptr;
std::string revision;

const NOBX_OPTION_DEFINITION OPTIONS[] = {
    {'c', "rev", "", "", "revision", 4, 0,
     [](const char* text) { return revision = text, revision != "bad"; }, "", "", "", "", ""},
    {'t', "script", "", "", "script", 4, 1, [](const char*) { return current->set_tcl_mode(), true; }, "", "",
     "", "", ""},
    {}};

} // namespace

class CommandLine : public testing::Test {
protected:
    bool parse(std::vector<std::string> words) {
        // Goes in before the pointers are taken, since an insertion moves the strings.
        words.insert(words.begin(), "/a b/kettric");
        std::vector<char*> pointers;
        for (std::string& word : words)
            pointers.push_back(word.data());
        static const NOBX_OPTION_DEFINITION* tables[] = {nobx_get_common_options(), OPTIONS, nullptr};
        m_line = std::make_unique<NOBX_CMDLINE>(1);
        m_line->set_options_definition(tables);
        current = m_line.get();
        // Tells a handler that wasn't called from one that got an empty value, as with --rev=.
        revision = "(none)";
        return nobx_process_cmdline_arguments(current, static_cast<int>(pointers.size()), pointers.data());
    }
    std::unique_ptr<NOBX_CMDLINE> m_line;
};

// An option that needs a value takes the next word even if it begins with a dash, and only the
// first = splits: --rev=a=b gives a=b.
TEST_F(CommandLine, EveryFormOfAnOption) {
    const struct {
        std::vector<std::string> words;
        const char *revision, *file;
    } cases[] = {{{}, "(none)", ""},
                 {{"-c", "r 1", "top.kpf"}, "r 1", "top.kpf"},
                 {{"top.kpf", "--rev", "-x"}, "-x", "top.kpf"},
                 {{"--rev=a=b"}, "a=b", ""},
                 {{"--rev="}, "", ""}};
    for (const auto& c : cases) {
        EXPECT_TRUE(parse(c.words));
        EXPECT_EQ(revision, c.revision);
        EXPECT_STREQ(m_line->get_file_argument(), c.file);
    }
    EXPECT_TRUE(parse({"-h", "--version"}));
    EXPECT_TRUE(m_line->get_help_option());
    EXPECT_TRUE(m_line->get_version_option());
}

// Shortened names, missing or unwanted values and a second file fail, as does a value that its
// handler refuses.
TEST_F(CommandLine, WrongWordsFail) {
    for (const std::vector<std::string>& words : std::vector<std::vector<std::string>>{
             {"-x"}, {"--re", "a"}, {"--rev"}, {"-c"}, {"--help=yes"}, {"a", "b"}, {"--rev=bad"}})
        EXPECT_FALSE(parse(words)) << words[0];
}

TEST_F(CommandLine, WhatFollowsTheScriptIsTheScripts) {
    ASSERT_TRUE(parse({"-t", "run.tcl", "--rtl_sim", "my [project]", "-c"}));
    EXPECT_EQ(revision, "(none)");
    EXPECT_THAT(nobx_tcl_get_args(), ElementsAre("--rtl_sim", "my [project]", "-c"));
    EXPECT_STREQ(nobx_get_command_line(), "\"/a b/kettric\" -t run.tcl --rtl_sim \"my [project]\" -c");

    int argc = 1;
    char name[] = "test";
    char* argv[] = {name, nullptr};
    QCoreApplication app(argc, argv);
    Tcl_Interp* interp = ztcl_create_interpreter(name);
    nobx_set_q_args(nobx_tcl_get_args(), "run.tcl", false);
    // $argc leaves out the script's name, and my [project] stays one element, without Tcl running
    // what is in the brackets.
    EXPECT_EQ(ztcl_tcl_eval(interp, "list $argv0 $argc [lindex $argv 1]"), TCL_OK);
    EXPECT_STREQ(Tcl_GetStringResult(interp), "run.tcl 3 {my [project]}");
    ztcl_delete_interpreter();
}
