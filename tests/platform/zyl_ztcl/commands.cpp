/*
 * Declares a Tcl package of sample commands as a table of rows and checks how the words of a call
 * are matched to their row before a handler runs. The draw handler echoes its parsed arguments, so
 * a result string shows what it was given; the save handler raises a message and runs a nested
 * script. Option and value names are turned into numbers at compile time from the same table. The
 * fixture requires the package for a new interpreter, which registers the commands.
 */
#include "ztcl_fixture.h"
#include <ztcl_package.h>
#include <zyl_msg.h>

namespace {

// Shared by the whole program run, so a test that sets it has to clear it again, or later calls of
// draw_later are refused.
bool is_busy = false;

int draw(Tcl_Interp* interp, const ZTCL_ARGS& args);
int save(Tcl_Interp* interp, const ZTCL_ARGS& args);

int refuse_when_busy(Tcl_Interp* interp) {
    if (!is_busy) return TCL_OK;
    ztcl_error_msg(interp, "busy with %s", ztcl_get_last_command_name());
    return TCL_ERROR;
}

// After the handler come the words a row takes, then options that exclude one another, then
// options of which one is required. In the words, "!" marks a required option and "?" a word that
// may be left out. The row "=draw" takes over the words of draw.
constexpr ZTCL_COMMAND COMMANDS[] = {
    {"draw", draw, "-time=text, -time_unit_index=int, !-type=line|circle, name, ?red|blue",
     "time|time_unit_index"},
    {"paint", nullptr, "=draw"},
    {"draw_later", draw, "-type=line", "", "type", ZTCL_COMMAND::PLAIN, refuse_when_busy},
    {"draw_all", draw, "", "", "", ZTCL_COMMAND::TAKES_ANY_WORDS},
    {"draw_box", draw, "", "", "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"save", save, "-answer=text, -status=int, file"},
};
constexpr ZTCL_COMMAND_NAMES NAMES(COMMANDS);

// Being consteval, the lookup runs while compiling, so handlers compare numbers and not texts.
consteval int operator""_option(const char* name, std::size_t length) {
    return NAMES.options.get({name, length});
}
consteval int operator""_value(const char* name, std::size_t length) {
    return NAMES.values.get({name, length});
}

// Options left out arrive as empty text or 0: "draw -type line a" gives "line a at ,0", and
// without a name two spaces stay, as in "line  at ,0".
int draw(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::string text =
        std::string(args.get_enum_arg_option("type"_option) == "circle"_value ? "circle" : "line") + " " +
        args.get_one_arg_pos_option("name"_option) + " at " + args.get_one_arg_option("time"_option) + "," +
        std::to_string(args.get_int_arg_option("time_unit_index"_option, nullptr)) +
        (args.get_enum_arg_pos_option("red|blue"_option) == "blue"_value ? " blue" : "");
    ztcl_tcl_output(interp, text.c_str(), false);
    return TCL_OK;
}

// Tells when the file is full, as a window does that knows no command, and runs the answer inside.
int save(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    MSG_O message;
    message.fill_args("No place/X");
    if (args.get_one_arg_pos_option() == std::string("full")) message.prompt();
    ztcl_tcl_eval(interp, args.get_one_arg_option("answer"_option));
    QCoreApplication::processEvents();
    const int status = args.get_int_arg_option("status"_option, nullptr);
    // Drops what the nested script left as result, so that the outcome holds just the messages of
    // this command.
    Tcl_ResetResult(interp);
    if (status != TCL_OK) ztcl_error_msg(interp, "Not saved.");
    return status;
}

ZTCL_PACKAGE package(
    "drawing", [](Tcl_Interp*) { return package.register_commands(); }, COMMANDS, NAMES);

} // namespace

class Commands : public ZTCL_FIXTURE {
protected:
    Commands() { ztcl_package_require(m_interp, "drawing"); }

    std::string run(const std::string& script) {
        // The script has to run before result() is read; "! " marks a failure.
        const bool failed = eval(script) != TCL_OK;
        return (failed ? "! " : "") + result();
    }
};

TEST_F(Commands, AreCheckedAfterTheirRow) {
    const auto wrong = [](const std::string& text, const std::string& command = "draw") {
        return "! ERROR: " + text + " Type \"" + command + " -help\" for the options of this command.";
    };
    // "-time" is an exact name and wins over the longer "-time_unit_index", "-time_" fits just the
    // longer one, and "-ti" fits both and is refused. "-na" is unknown because name is a word by
    // position, not an option.
    const struct {
        std::string script, result;
    } cases[] = {
        {"draw -type line a", "line a at ,0"},
        {"draw -ty circle -time 5 a blue", "circle a at 5,0 blue"},
        {"draw -ty circle -time_ 5 a", "circle a at ,5"},
        {"draw -ti 5 -type line a", wrong("Option \"-ti\" is unknown or ambiguous.")},
        {"draw -na 5 -type line a", wrong("Option \"-na\" is unknown or ambiguous.")},
        {"draw -time 1 -time_u 2 -type line a",
         wrong("Options are mutually exclusive: -time, -time_unit_index. Specify only one of them.")},
        {"draw a", wrong("Option -type is required.")},
        {"paint -type square a", wrong("Illegal value for -type: square. Specify one of line, circle.")},
        {"draw_later", wrong("One of these options is required: -type.", "draw_later")},
        {"draw_all -help", "line  at ,0"},
        {"draw -he",
         "Usage: draw [-h | -help | -long_help] [-time <value>] [-time_unit_index <number>] -type "
         "line|circle <name> [<red|blue>]"},
        {"draw_box -l", "! Usage: draw_box [-h | -help | -long_help]"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(run(c.script), c.result) << c.script;
}

// Wrong options and requests for help are answered before the row's own check, so both get through
// while is_busy is set.
TEST_F(Commands, CanBeRefusedWhenTheirWordsFit) {
    is_busy = true;
    EXPECT_EQ(run("draw_later -nonsense").find("! ERROR: Option \"-nonsense\" is unknown"), 0u);
    EXPECT_EQ(run("draw_later -type line"), "! busy with draw_later");
    EXPECT_EQ(run("draw_later -h").find("Usage"), 0u);
    is_busy = false;
    EXPECT_EQ(run("draw_later -type line"), "line  at ,0");
}

// A raised message makes save fail although its handler returns TCL_OK. It belongs to that one
// call: neither a nested, a caught nor a timer's "save full" may spoil the outer "save empty", and
// a nested success must not clear the outer failure.
TEST_F(Commands, FailWithWhatTheyLeftUndone) {
    const std::pair<const char*, const char*> cases[] = {
        {"save empty", ""},
        {"save full", "! ERROR: No place"},
        {"save -status 1 full", "! Not saved.\nERROR: No place"},
        {"catch {save full}; save empty", ""},
        {"save -answer {save full} empty", ""}, // it may take another answer
        {"save -answer {save empty} full", "! ERROR: No place"},
        {"after 0 {catch {save full}}; after 1; save empty", ""},
    };
    for (const auto& [script, expected] : cases)
        EXPECT_EQ(run(script), expected) << script;
}

TEST_F(Commands, GoAndComeWithTheirPackage) {
    package.unregister_commands();
    EXPECT_EQ(eval("draw_all"), TCL_ERROR);
    // Tcl skips the setup of a package that still counts as provided, so unregistering has to undo
    // that, too.
    EXPECT_EQ(ztcl_package_require(m_interp, "drawing"), TCL_OK) << result();
    EXPECT_EQ(run("draw_all"), "line  at ,0");
}

TEST_F(Commands, AreMergedOfWordsWithoutLosingAny) {
    const std::vector<std::string> words = {"list", "", "a b", "[exit]", "$x", "{", "\"", "\\", ";", "#"};
    ASSERT_EQ(eval(ztcl_merge_words(words)), TCL_OK);
    // The first word is the command "list", so the result is Tcl's own quoting of the other nine,
    // which the merged text must equal.
    EXPECT_EQ(result(), ztcl_merge_words({words.begin() + 1, words.end()}));
}
