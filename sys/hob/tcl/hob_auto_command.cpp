/*
 * Turns a row of the command table into the structures of the argument engine and runs the command
 * through them. The constructor reads the row's texts into options and groups, whose arrays the
 * definition points to, so they must not change afterwards. In a call, run lets the engine check
 * the words; resolve turns an option's name or abbreviation into its code, with a table of
 * abbreviations that is built when first needed. The trait of the row decides what happens before
 * and after the check.
 */
#include "hob_auto_command.h"

#include "hob_auto_names.h"
#include "hob_command_support.h"

#include <set>

// The definition starts with null arrays, as the vectors may still move their contents while they
// grow; the pointers are set once all are filled. m_command holds the address of m_definition, one
// reason why the object can't be copied. The row is kept by reference and has to outlive the
// object.
HOB_AUTO_COMMAND::HOB_AUTO_COMMAND(const char* package, const HOB_COMMAND& row,
                                   int (*resolve)(const char* word))
    : m_row(row)
    , m_definition{package,
                   row.name,
                   hob_auto_get_argument_name,
                   resolve,
                   hob_auto_get_value_name,
                   hob_auto_get_value_enum,
                   nullptr,
                   nullptr,
                   nullptr}
    , m_command(&m_definition) {
    for (std::string_view rest = row.arguments; !rest.empty();)
        add_option(HOB_ARGUMENT::take(rest));
    // An entry with code 0 ends the list, as the definition has no count.
    m_options.push_back({});
    m_exclusive_groups = make_groups(row.exclusive_groups);
    m_required_groups = make_groups(row.required_groups);
    m_definition.options = m_options.data();
    m_definition.exclusive_groups = m_exclusive_groups.data();
    m_definition.required_groups = m_required_groups.data();
}

void HOB_AUTO_COMMAND::add_option(const HOB_ARGUMENT& argument) {
    m_options.push_back(
        {static_cast<unsigned>(hob_auto::NAMES.options.find(argument.name)), argument.kind,
         argument.positional, argument.optional,
         argument.values.empty() ? nullptr : keep_codes(argument.values, hob_auto_get_value_enum)});
}

// "cmp|no_cmp, on|off" gives two groups and the closing null; an empty text gives the null alone.
HOB_AUTO_COMMAND::GROUPS HOB_AUTO_COMMAND::make_groups(std::string_view text) {
    GROUPS groups;
    while (!text.empty())
        groups.push_back(keep_codes(hob_take_item(text, ", "), hob_auto_get_argument_enum));
    groups.push_back(nullptr);
    return groups;
}

// The returned pointer stays valid because adding to the end of a deque doesn't move the vectors
// already in it, and a list isn't touched again once it is returned. Each name is copied into a
// string, as a piece of the row's text has no terminating null of its own.
const unsigned* HOB_AUTO_COMMAND::keep_codes(std::string_view names, int (*get_code)(const char* name)) {
    std::vector<unsigned>& codes = m_codes.emplace_back();
    while (!names.empty())
        codes.push_back(get_code(std::string(hob_take_item(names, "|")).c_str()));
    codes.push_back(0);
    return codes.data();
}

// With the options "revision" and "remove", "r" and "re" are shared and go, while "rev" and "rem"
// remain. The help options take part, so they can make starts ambiguous too.
void HOB_AUTO_COMMAND::fill_abbreviations() {
    std::vector<int> codes = {"h"_option, "help"_option, "long_help"_option};
    for (const ZTCL_OPTION_DEFINITION& option : m_options)
        if (option.option != 0 && !option.positional) codes.push_back(option.option);
    // Shared starts are collected and removed after the loop. If one were removed at once, a third
    // name with the same start would insert it again and seem to own it.
    std::set<std::string> shared;
    for (const int code : codes) {
        const std::string name = hob_auto_get_argument_name(code);
        for (std::size_t length = 1; length <= name.size(); ++length) {
            const std::string start = name.substr(0, length);
            // A start that is there already belongs to another name. Full names are found elsewhere, but make
            // the starts of longer ones ambiguous.
            if (m_abbreviations.insert(start, code)->value != code) shared.insert(start);
        }
    }
    for (const std::string& start : shared)
        m_abbreviations.remove(start);
}

// Exact names go first, so "h" works although "help" makes it ambiguous as a start. Codes are
// shared by all commands, so a known name must also be among this command's options. If it isn't,
// it may still be an abbreviation here: another command's "rev" can stand for this one's
// "revision". Arguments by position can't be reached by name.
int HOB_AUTO_COMMAND::resolve(const char* word) {
    const int code = hob_auto_get_argument_enum(word);
    if (code == HOB_AUTO_AUTO_ARGUMENT_EMPTY_STRING) return code;
    // Takes the help options as one range, which needs their codes to be next to each other.
    if (code >= "h"_option && code <= "long_help"_option) return code;
    if (code != HOB_AUTO_AUTO_ARGUMENT_INVALID)
        for (const ZTCL_OPTION_DEFINITION& option : m_options)
            if (!option.positional && option.option == static_cast<unsigned>(code)) return code;
    if (m_abbreviations.empty()) fill_abbreviations();
    const auto* node = m_abbreviations.find(word);
    return node ? node->value : HOB_AUTO_AUTO_ARGUMENT_INVALID;
}

int HOB_AUTO_COMMAND::run(Tcl_Interp* interp, int count, Tcl_Obj* const words[]) {
    ZTCL_ARGS args;
    // The words aren't parsed, and the command gets empty arguments.
    if (m_row.trait == HOB_COMMAND::TAKES_ANY_WORDS) return m_row.run(interp, args);
    bool help = false;
    const int status = args.process_tcl_command_arguments(&m_command, &help, count, words);
    // Help comes before the test for a flow, so it can be had while one runs.
    if (help) return m_row.trait == HOB_COMMAND::FAILS_AFTER_HELP ? TCL_ERROR : status;
    // Comes before the status is looked at: during a flow the user is told to wait, even when the
    // words are wrong too.
    if (m_row.trait == HOB_COMMAND::REFUSED_DURING_FLOW && hob_is_flow_active()) {
        Tcl_ResetResult(interp); // of what is wrong with the words
        return hob_report_running_flow(interp);
    }
    return status == TCL_OK ? m_row.run(interp, args) : status;
}
