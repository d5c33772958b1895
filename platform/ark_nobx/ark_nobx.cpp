/*
 * Parses a program's command line against its option tables and keeps the rest for a Tcl script.
 * nobx_process_cmdline_arguments stores the joined text and lets a NOBX_PARSER take the words one
 * by one: options run their actions at once, and a word that is no option becomes the file
 * argument. An action that turns on Tcl mode stops the parser, and the words left over become the
 * script's arguments. The results are held in variables of the file, so a new parse replaces those
 * of the one before.
 */
#include <ark_nobx.h>
#include <cstdio>
#include <vector>
#include <zyl_thr.h>
#include <zyl_ztcl.h>

static constexpr int KIND_WITH_ARGUMENT = 4;

// What the last parsed command line left behind, and the command line being parsed.
static std::string whole_command_line;
static std::list<std::string> script_arguments;
static NOBX_CMDLINE* parsed_command_line = nullptr;

NOBX_CMDLINE::NOBX_CMDLINE(int module)
    : m_module(module) {}

bool NOBX_CMDLINE::post_check_arguments() {
    return true;
}
void NOBX_CMDLINE::set_options_definition(const NOBX_OPTION_DEFINITION** tables) {
    m_tables = tables;
}
const NOBX_OPTION_DEFINITION** NOBX_CMDLINE::get_options_definition() {
    return m_tables;
}
bool NOBX_CMDLINE::get_help_option() {
    return m_help;
}
bool NOBX_CMDLINE::get_version_option() {
    return m_version;
}
void NOBX_CMDLINE::set_help_option(bool on) {
    m_help = on;
}
void NOBX_CMDLINE::set_version_option(bool on) {
    m_version = on;
}

// One pass over the words of a command line.
class NOBX_PARSER {
public:
    NOBX_PARSER(NOBX_CMDLINE& command_line, std::vector<std::string> words)
        : m_command_line(command_line)
        , m_words(std::move(words)) {}

    bool parse() {
        // Tcl mode is tested before each word, because the action of the word just taken may have
        // set it. A value that this option took is already behind m_next and does not reach the
        // script.
        while (m_next < m_words.size() && !m_command_line.m_tcl_mode)
            if (!take(m_words[m_next++])) return false;
        script_arguments.assign(m_words.begin() + static_cast<std::ptrdiff_t>(m_next), m_words.end());
        return true;
    }

private:
    bool take(const std::string& word) {
        // A lone dash counts as a file argument.
        if (word.size() < 2 || word[0] != '-') return take_file(word);
        // Only long options can carry a value in the same word. "--out=a=b" looks up "--out" and
        // passes "a=b", while "-o=x" is looked up whole and is unknown. Without an equals sign,
        // npos makes substr return the whole word.
        const std::size_t equals = word.starts_with("--") ? word.find('=') : std::string::npos;
        const NOBX_OPTION_DEFINITION* option = find(word.substr(0, equals));
        if (!option) return fail("unknown option", word);
        std::string argument;
        if (equals != word.npos) {
            if (option->kind != KIND_WITH_ARGUMENT) return fail("option takes no value", word);
            argument = word.substr(equals + 1);
        } else if (option->kind == KIND_WITH_ARGUMENT) {
            // The next word is taken as the value even when it begins with a dash.
            if (m_next == m_words.size()) return fail("option needs a value", word);
            argument = m_words[m_next++];
        }
        // An option without an action is accepted and does nothing. Actions that ran before a
        // failing word are not undone.
        return !option->action || option->action(argument.c_str()) || fail("illegal value", word);
    }

    bool take_file(const std::string& word) {
        if (!m_command_line.m_file_argument.empty()) return fail("unexpected argument", word);
        m_command_line.m_file_argument = word;
        return true;
    }

    // The first match in the order of the tables; `word` still has its dashes.
    const NOBX_OPTION_DEFINITION* find(const std::string& word) const {
        // Asked through the virtual method, so that a derived class can supply its tables by
        // overriding it. A null list means that there are no options.
        const NOBX_OPTION_DEFINITION** table = m_command_line.get_options_definition();
        for (; table && *table; ++table)
            for (const NOBX_OPTION_DEFINITION* option = *table; option->letter || option->name; ++option)
                if ((option->letter && word == std::string("-") + option->letter) ||
                    (option->name && word == std::string("--") + option->name))
                    return option;
        return nullptr;
    }

    static bool fail(const char* reason, const std::string& word) {
        std::fprintf(stderr, "%s: %s\n", reason, word.c_str());
        return false;
    }

    NOBX_CMDLINE& m_command_line;
    std::vector<std::string> m_words;
    std::size_t m_next = 0;
};

bool nobx_process_cmdline_arguments(NOBX_CMDLINE* command_line, int argc, char** argv) {
    whole_command_line = thr_join_command({argv, argv + argc});
    script_arguments.clear();
    parsed_command_line = command_line;
    // The program's name is skipped; the condition keeps the range valid when argc is 0.
    NOBX_PARSER parser(*command_line, std::vector<std::string>(argv + (argc > 0 ? 1 : 0), argv + argc));
    // The check of the derived class runs only when all words were accepted.
    const bool parsed = parser.parse() && command_line->post_check_arguments();
    parsed_command_line = nullptr;
    return parsed;
}

const NOBX_OPTION_DEFINITION* nobx_get_common_options() {
    // An action gets no context beside its argument, so it finds the command line through
    // parsed_command_line, which is null outside parsing.
    static const auto help = [](const char*) {
        parsed_command_line->set_help_option(true);
        return true;
    };
    static const auto version = [](const char*) {
        parsed_command_line->set_version_option(true);
        return true;
    };
    // Static, because the returned pointer must stay valid while option tables refer to it. The
    // empty record at the end stops the search in find.
    static const NOBX_OPTION_DEFINITION options[] = {
        {'h', "help", "", "", nullptr, 0, 0, help, "HELP", "nobx.options.hlp", "", "", ""},
        {'v', "version", "", "", nullptr, 0, 0, version, "VERSION", "nobx.options.hlp", "", "", ""},
        {}};
    return options;
}

const char* nobx_get_command_line() {
    return whole_command_line.c_str();
}

const std::list<std::string>& nobx_tcl_get_args() {
    return script_arguments;
}

void nobx_set_q_args(const std::list<std::string>& args, const char* script, bool no_script) {
    Tcl_Interp* interp = ztcl_get_interpreter();
    if (no_script || !interp) return;
    Tcl_Obj* list = Tcl_NewListObj(0, nullptr);
    // Each argument becomes an element of its own, so blanks within it don't split it.
    for (const std::string& argument : args)
        Tcl_ListObjAppendElement(nullptr, list, Tcl_NewStringObj(argument.c_str(), -1));
    Tcl_SetVar2Ex(interp, "argv0", nullptr, Tcl_NewStringObj(script, -1), TCL_GLOBAL_ONLY);
    Tcl_SetVar2Ex(interp, "argc", nullptr, Tcl_NewIntObj(static_cast<int>(args.size())), TCL_GLOBAL_ONLY);
    // The new list belongs to nobody until it is stored here; a return before this line would leak
    // it.
    Tcl_SetVar2Ex(interp, "argv", nullptr, list, TCL_GLOBAL_ONLY);
}
