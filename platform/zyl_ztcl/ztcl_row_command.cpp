#include "ztcl_row_command.h"

#include <QScopedValueRollback>
#include <zyl_ztcl.h>

static int command_depth = 0;

int ztcl_get_command_depth() {
    return command_depth;
}

ZTCL_ROW_COMMAND::ZTCL_ROW_COMMAND(const char* package, const ZTCL_COMMAND& row,
                                   const ZTCL_COMMAND_NAMES& names)
    : m_row(row)
    , m_names(names)
    , m_definition{package,
                   row.name,
                   [&names](int code) { return std::string(names.options[code]); },
                   [this](const char* word) { return resolve(word); },
                   [&names](int code) { return std::string(names.values[code]); },
                   [&names](const char* word) { return names.values.find(word); },
                   nullptr,
                   nullptr,
                   nullptr}
    , m_command(&m_definition) {
    for (std::string_view rest = row.arguments; !rest.empty();)
        add_option(ZTCL_ARGUMENT::take(rest));
    m_options.push_back({});
    m_exclusive_groups = make_groups(row.exclusive_groups);
    m_required_groups = make_groups(row.required_groups);
    m_definition.options = m_options.data();
    m_definition.exclusive_groups = m_exclusive_groups.data();
    m_definition.required_groups = m_required_groups.data();
}

void ZTCL_ROW_COMMAND::add_option(const ZTCL_ARGUMENT& argument) {
    m_options.push_back({static_cast<unsigned>(m_names.options.find(argument.name)), argument.kind,
                         argument.positional, argument.optional,
                         argument.values.empty() ? nullptr : keep_codes(argument.values, m_names.values)});
}

ZTCL_ROW_COMMAND::GROUPS ZTCL_ROW_COMMAND::make_groups(std::string_view text) {
    GROUPS groups;
    while (!text.empty())
        groups.push_back(keep_codes(ztcl_take_item(text, ", "), m_names.options));
    groups.push_back(nullptr);
    return groups;
}

const unsigned* ZTCL_ROW_COMMAND::keep_codes(std::string_view names, const ZTCL_NAMES& codes) {
    std::vector<unsigned>& kept = m_codes.emplace_back();
    while (!names.empty())
        kept.push_back(codes.find(ztcl_take_item(names, "|")));
    kept.push_back(0);
    return kept.data();
}

void ZTCL_ROW_COMMAND::fill_option_words() {
    std::vector<int> codes;
    for (const char* help : {"h", "help", "long_help"})
        codes.push_back(m_names.options.find(help));
    for (const ZTCL_OPTION_DEFINITION& option : m_options)
        if (option.option != 0 && !option.positional) codes.push_back(option.option);
    for (const int code : codes) {
        const std::string name(m_names.options[code]);
        for (std::size_t length = 1; length < name.size(); ++length)
            if (const auto [word, is_new] = m_option_words.try_emplace(name.substr(0, length), code); !is_new)
                word->second = 0;
    }
    // A name stands for its own option, whatever else begins with it.
    for (const int code : codes)
        m_option_words[std::string(m_names.options[code])] = code;
}

int ZTCL_ROW_COMMAND::resolve(const char* word) {
    if (m_option_words.empty()) fill_option_words();
    const auto found = m_option_words.find(word);
    return found != m_option_words.end() ? found->second : 0;
}

// Adds to what the command itself says about its failure, if anything.
static int tell_failures(Tcl_Interp* interp, int result, const std::string& failures) {
    std::string text = result == TCL_ERROR ? Tcl_GetStringResult(interp) : "";
    if (text.find(failures) == std::string::npos)
        text += (text.empty() ? "" : "\n") + std::string(failures.starts_with("ERROR: ") ? "" : "ERROR: ") +
                failures;
    Tcl_ResetResult(interp);
    ztcl_error_msg(interp, "%s", text.c_str());
    return TCL_ERROR;
}

int ZTCL_ROW_COMMAND::run(Tcl_Interp* interp, int count, Tcl_Obj* const words[]) {
    const MSG_FAILURES failures;
    const QScopedValueRollback running(command_depth, command_depth + 1);
    ZTCL_ARGS args;
    if (m_row.trait == ZTCL_COMMAND::TAKES_ANY_WORDS) return m_row.run(interp, args);
    bool help = false;
    const int status = args.process_tcl_command_arguments(&m_command, &help, count, words);
    if (help) return m_row.trait == ZTCL_COMMAND::FAILS_AFTER_HELP ? TCL_ERROR : status;
    if (status != TCL_OK) return status;
    if (m_row.check && m_row.check(interp) != TCL_OK) return TCL_ERROR;
    int result = m_row.run(interp, args);
    if (!failures.get_text().empty()) result = tell_failures(interp, result, failures.get_text());
    // A script that ends with an error shows its text.
    if (result != TCL_ERROR || *Tcl_GetStringResult(interp)) return result;
    const std::string& refusal = failures.get_refusal();
    if (refusal.empty())
        ztcl_error_msg(interp, "ERROR: The command %s failed.", Tcl_GetString(words[0]));
    else
        ztcl_error_msg(interp, "ERROR: %s", refusal.c_str());
    return result;
}
