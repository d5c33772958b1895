/*
 * Starts programs with thr_process_create and checks what reaches them, then tests splitting and
 * quoting of command lines. A started script runs on its own, so the fixture's run() waits for a
 * result file to appear and returns its text.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <unistd.h>
#include <zyl_thr.h>

namespace fs = std::filesystem;

namespace {

class ThrProcess : public testing::Test {
protected:
    void SetUp() override { fs::create_directories(m_directory); }
    void TearDown() override { fs::remove_all(m_directory); }

    // Runs a shell script with one argument in the directory; it writes "part", which becomes "out".
    std::string run(const std::string& script, const std::string& argument = "") {
        // Without this the wait below could end at once with the file of an earlier run.
        fs::remove(m_directory / "out");
        // The rename happens in one step, so the test does not read a file that is half written.
        // After the script, "sh" becomes $0 and the argument $1.
        if (!thr_process_create({"sh", "-c", script + "; mv part out", "sh", argument}, m_directory))
            return "failed";
        // Waits at most 1000 * 10 ms, about ten seconds; after that the missing file reads as an
        // empty string.
        for (int i = 0; i < 1000 && !fs::exists(m_directory / "out"); ++i)
            thr_msleep(10);
        std::stringstream text;
        text << std::ifstream(m_directory / "out").rdbuf();
        return text.str();
    }

    fs::path m_directory = testing::TempDir() + "thr_process_test_" + std::to_string(getpid());
};

} // namespace

TEST_F(ThrProcess, HandsArgumentsOverUnchanged) {
    const std::string argument = "a b \"$(id)\" `x` ; * \\ '";
    EXPECT_EQ(run("printf %s \"$1\" > part", argument), argument);
}

TEST_F(ThrProcess, KeepsOpenFilesToItself) {
    // dup2 leaves the close-on-exec flag unset, so a plain exec would pass descriptor 57 on to the
    // program.
    const int file = dup2(STDOUT_FILENO, 57);
    EXPECT_EQ(run("if [ -e /proc/$$/fd/57 ]; then echo open; else echo closed; fi > part"), "closed\n");
    close(file);
}

TEST_F(ThrProcess, SaysWhenAProgramDoesNotStart) {
    EXPECT_EQ(thr_process_create({"/no/such/program"}), nullptr);
    EXPECT_EQ(thr_process_create({}), nullptr);
    EXPECT_EQ(thr_process_create({"sh", "-c", "true"}, "/no/such/directory"), nullptr);
}

TEST(ThrCommand, Splits) {
    using WORDS = std::vector<std::string>;
    // Outside quotes a backslash is an ordinary character. Inside them it escapes only a quote or
    // another backslash, so \g stays as it is. Empty quotes add nothing to a word, but standing
    // alone they make an empty one. Single quotes and $() have no meaning.
    const struct {
        const char* line;
        WORDS words;
    } cases[] = {
        {"", {}},
        {"  edit   file.txt\t-n ", {"edit", "file.txt", "-n"}},
        {R"("/my tools/edit" +12)", {"/my tools/edit", "+12"}},
        {R"(1"")", {"1"}},
        {R"(a "" b)", {"a", "", "b"}},
        {R"(--file="a b".txt)", {"--file=a b.txt"}},
        {R"(c:\tools\x "d\"e\\f\g")", {R"(c:\tools\x)", R"(d"e\f\g)"}},
        {"$(id) 'a b'", {"$(id)", "'a", "b'"}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(thr_split_command(c.line), c.words) << c.line;
}

TEST(ThrCommand, QuotedWordsComeBackUnchanged) {
    // A word that ends in a backslash is the hard case: copied as it is, the backslash would
    // escape the closing quote and the word would swallow the " y" behind it.
    for (const std::string word :
         {"", "plain", "two words", R"(a\b)", R"(end \)", R"(say "hi")", "tab\tnew\nline"})
        EXPECT_EQ(thr_split_command("x " + thr_quote_word(word) + " y"),
                  (std::vector<std::string>{"x", word, "y"}));
}
