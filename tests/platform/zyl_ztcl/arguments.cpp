/*
 * Defines a sample command and runs argument lists through ZTCL_ARGS to check parsing, getters,
 * refusals and help. The definition ties option codes to names and values through four small
 * lookup functions, and lists the options, the sets that exclude each other and the sets of which
 * one is needed. The fixture's process() splits a Tcl list, parses it into a fresh ZTCL_ARGS and
 * leaves errors or help text in the interpreter's result.
 */
#include "ztcl_fixture.h"
#include <cstring>
#include <iterator>

namespace {

// Each code is the index of its name in NAMES, so both must change together. HELP is 2 and COUNT 4
// because "h" and "long_help" take 1 and 3; LAST is 11, the size of the table.
enum { HELP = 2, COUNT = 4, FILES, NAME, SIZE, TYPE, VALUE, VERBOSE, LAST };
const char* const NAMES[] = {"",     "h",    "help", "long_help", "count",  "files",
                             "name", "size", "type", "value",     "verbose"};
enum { TYPE_FAST = 1, TYPE_SLOW, TYPE_OTHER };
const char* const VALUES[] = {"", "fast", "slow", "other"};

// Index 0 is skipped and stands for an unknown word. An empty word gives the table's size instead:
// 11 for the options, 4 for the values.
int find(const char* const* begin, const char* const* end, const char* word) {
    for (const char* const* name = begin + 1; name != end; ++name)
        if (std::strcmp(*name, word) == 0) return static_cast<int>(name - begin);
    return *word ? 0 : static_cast<int>(end - begin);
}

const char* option_name(int code) {
    return NAMES[code];
}
int option_code(const char* word) {
    return find(std::begin(NAMES), std::end(NAMES), word);
}
const char* value_name(int code) {
    return VALUES[code];
}
int value_code(const char* word) {
    return find(std::begin(VALUES), std::end(VALUES), word);
}

// "other" has a code but is not in this list, so -type refuses it.
const unsigned TYPES[] = {TYPE_FAST, TYPE_SLOW, 0};
// The third field marks an argument given by position and the fourth one that may be left out.
// VALUE can therefore occur twice, as an option and as the second position, and NAME is the only
// one that is always required. The entry of zeros ends the table.
const ZTCL_OPTION_DEFINITION OPTIONS[] = {{COUNT, ZTCL_OPTION_UNSIGNED, 0, 1, nullptr},
                                          {FILES, ZTCL_OPTION_LIST, 0, 1, nullptr},
                                          {SIZE, ZTCL_OPTION_INT, 0, 1, nullptr},
                                          {TYPE, ZTCL_OPTION_TEXT, 0, 1, TYPES},
                                          {VALUE, ZTCL_OPTION_TEXT, 0, 1, nullptr},
                                          {VERBOSE, ZTCL_OPTION_SWITCH, 0, 1, nullptr},
                                          {NAME, ZTCL_OPTION_TEXT, 1, 0, nullptr},
                                          {VALUE, ZTCL_OPTION_TEXT, 1, 1, nullptr},
                                          {0, 0, 0, 0, nullptr}};
// Zero ends each set and a null pointer ends each list of sets.
const unsigned COUNT_OR_SIZE[] = {COUNT, SIZE, 0};
const unsigned TYPE_OR_VERBOSE[] = {TYPE, VERBOSE, 0};
const unsigned* const EXCLUSIVE[] = {COUNT_OR_SIZE, nullptr};
const unsigned* const REQUIRED[] = {TYPE_OR_VERBOSE, nullptr};
const ZTCL_CMD_DEFINITION DEFINITION = {"sample",   "sample_cmd", option_name, option_code, value_name,
                                        value_code, OPTIONS,      EXCLUSIVE,   REQUIRED};

} // namespace

class Arguments : public ZTCL_FIXTURE {
protected:
    // Processes the words of a Tcl list after the command's name.
    int process(const char* text) {
        int count = 0;
        const char** words = nullptr;
        Tcl_SplitList(m_interp, (std::string("::kettric::sample::sample_cmd ") + text).c_str(), &count,
                      &words);
        // Both are renewed so that nothing from an earlier call can pass for a result of this one.
        m_help = false;
        m_args = std::make_unique<ZTCL_ARGS>();
        const int status = m_args->process_tcl_command_arguments(&m_cmd, &m_help, count, words);
        // The words go before a test reads m_args, so the values read later must not point into
        // them.
        Tcl_Free(reinterpret_cast<char*>(words));
        return status;
    }

    ZTCL_CMD m_cmd{&DEFINITION};
    std::unique_ptr<ZTCL_ARGS> m_args;
    bool m_help = false;
};

TEST_F(Arguments, AreReadByOption) {
    // -size and -value each take the next word even though it starts with a dash. At the end "-5"
    // is a number where no option waits for a value, so it becomes the second positional argument.
    ASSERT_EQ(process("-verbose -size -12 -files {a {b c}} -type slow -value -name top -5"), TCL_OK)
        << result();
    EXPECT_TRUE(m_args->get_no_arg_option(VERBOSE));
    bool ok = false;
    EXPECT_EQ(m_args->get_int_arg_option(SIZE, &ok), -12);
    EXPECT_TRUE(ok);
    // An option that was not given yields 0, and only ok tells this from a given 0.
    EXPECT_EQ(m_args->get_uint_arg_option(COUNT, &ok), 0u);
    EXPECT_FALSE(ok);
    EXPECT_EQ(m_args->get_mult_arg_option(FILES), (std::vector<std::string>{"a", "b c"}));
    EXPECT_EQ(m_args->get_enum_arg_option(TYPE), TYPE_SLOW);
    EXPECT_STREQ(m_args->get_one_arg_option(VALUE), "-name"); // a value may look like an option
    EXPECT_STREQ(m_args->get_one_arg_pos_option(NAME), "top");
    EXPECT_STREQ(m_args->get_one_arg_pos_option(VALUE), "-5");
    EXPECT_STREQ(Tcl_GetString(m_args->get_tcl_obj_one_arg_pos_option(NAME)), "top");
    EXPECT_STREQ(ztcl_get_last_command_name(), "sample_cmd");

    ASSERT_EQ(process("-verbose top"), TCL_OK) << result();
    EXPECT_STREQ(m_args->get_one_arg_option(VALUE), "");
    // The text getter answers an absent option with an empty string, the object getter with null.
    EXPECT_EQ(m_args->get_tcl_obj_one_arg_option(VALUE), nullptr);
    EXPECT_STREQ(m_args->get_one_arg_pos_option(), "top");
    EXPECT_FALSE(m_args->is_option_specified_by_user(VALUE));
    // This asks the definition and not the call: -value is defined though unused here, while HELP
    // is not in OPTIONS.
    EXPECT_TRUE(m_args->option_exists(VALUE));
    EXPECT_FALSE(m_args->option_exists(HELP));
}

TEST_F(Arguments, ComeAsUtf8) {
    // The four bytes are the UTF-8 form of U+1F600. Tcl decodes them itself, so the word arrives
    // in whatever form Tcl keeps such characters internally.
    const std::string word = value("encoding convertfrom utf-8 \\xF0\\x9F\\x98\\x80");
    ASSERT_EQ(process(("-verbose -files {a " + word + "} " + word).c_str()), TCL_OK) << result();
    EXPECT_STREQ(m_args->get_one_arg_pos_option(NAME), "\U0001F600");
    EXPECT_EQ(m_args->get_mult_arg_option(FILES), (std::vector<std::string>{"a", "\U0001F600"}));
}

TEST_F(Arguments, MayBeginWithTheHomeFolder) {
    // Only a tilde followed by a slash becomes the home folder; "~b" stays as it is.
    ASSERT_EQ(process("-verbose -value ~/a ~b"), TCL_OK) << result();
    EXPECT_EQ(m_args->get_one_arg_option(VALUE), value("set env(HOME)") + "/a");
    EXPECT_STREQ(m_args->get_one_arg_pos_option(NAME), "~b");
}

TEST_F(Arguments, ThatDoNotFitAreRefused) {
    // 2147483648 is one more than the largest int. In "top a b" the words "top" and "a" fill both
    // positions, so "b" is left over. The escaped brace is one word of the outer list but no list
    // itself.
    const struct {
        const char *words, *reason;
    } cases[] = {
        {"-verbose", "<name> is required"},
        {"-verbose top a b", "Unexpected argument: b"},
        {"-speed top", "\"-speed\" is unknown"},
        {"-verbose top -", "\"-\" is unknown"},
        {"-verbose -verbose top", "more than once"},
        {"-verbose top -size", "-size needs a value"},
        {"-verbose -size 12x top", "12x"},
        {"-verbose -size 2147483648 top", "2147483648"},
        {"-verbose -count -1 top", "-1"},
        {"-verbose -files \\{ top", "not a list"},
        {"-type other top", "fast, slow"},
        {"-verbose -count 1 -size 1 top", "mutually exclusive: -count, -size"},
        {"top", "required: -type, -verbose"},
    };
    for (const auto& c : cases) {
        // Makes sure that the reason found below is this call's.
        Tcl_ResetResult(m_interp);
        EXPECT_EQ(process(c.words), TCL_ERROR) << c.words;
        EXPECT_NE(result().find(c.reason), std::string::npos) << c.words << ": " << result();
    }
}

TEST_F(Arguments, HelpWins) {
    // The required name is missing, yet the call succeeds because help was asked for. The help
    // text offers just the two values that TYPES allows.
    ASSERT_EQ(process("-verbose -help"), TCL_OK);
    EXPECT_TRUE(m_help);
    EXPECT_NE(result().find("[-type fast|slow]"), std::string::npos) << result();
}
