#include "ztcl_args_parser.h"
#include "ztcl_private.h"
#include "ztcl_text.h"
#include <cctype>
#include <charconv>
#include <cstdlib>
#include <limits>
#include <zyl_ztcl.h>

static constexpr int LAST_HELP_OPTION = 3;
static constexpr ZTCL_OPTION_DEFINITION NO_OPTIONS[] = {{0, 0, 0, 0, nullptr}};

ZTCL_ARGS_PARSER::ZTCL_ARGS_PARSER(ZTCL_ARGS& args, const ZTCL_CMD& command)
    : m_args(args)
    , m_definition(command.get_definition())
    , m_next_positional(m_definition.options ? m_definition.options : NO_OPTIONS) {}

bool ZTCL_ARGS_PARSER::fail(const std::string& text) {
    m_error = "ERROR: " + text + " Type \"" + m_definition.name + " -help\" for the options of this command.";
    return false;
}

std::string ZTCL_ARGS_PARSER::get_label(unsigned option) const {
    const std::string name = m_definition.option_name(static_cast<int>(option));
    return find_named(static_cast<int>(option)) ? "-" + name : "<" + name + ">";
}

const ZTCL_OPTION_DEFINITION* ZTCL_ARGS_PARSER::find_named(int code) const {
    for (const OPTION* option = m_definition.options; option && option->option != 0; ++option)
        if (!option->positional && option->option == static_cast<unsigned>(code)) return option;
    return nullptr;
}

const ZTCL_OPTION_DEFINITION* ZTCL_ARGS_PARSER::next_positional() {
    while (m_next_positional->option != 0)
        if (const OPTION* option = m_next_positional++; option->positional) return option;
    return nullptr;
}

static bool looks_like_negative_number(const char* word) {
    return std::isdigit(static_cast<unsigned char>(word[1])) ||
           (word[1] == '.' && std::isdigit(static_cast<unsigned char>(word[2])));
}

bool ZTCL_ARGS_PARSER::take_words(int count, Tcl_Obj* const words[], bool* help) {
    for (int i = 1; i < count; ++i) {
        const char* word = Tcl_GetString(words[i]);
        if (word[0] == '-') {
            const int code = m_definition.option_code(word + 1);
            if (code >= 1 && code <= LAST_HELP_OPTION) return *help = true;
            if (const OPTION* option = find_named(code)) {
                if (m_args.m_named.count(option->option) != 0)
                    return fail("Option " + get_label(option->option) + " is specified more than once.");
                if (option->kind != ZTCL_OPTION_SWITCH && ++i == count)
                    return fail("Option " + get_label(option->option) + " needs a value.");
                if (!take_value(*option, words[i], m_args.m_named)) return false;
                continue;
            }
            if (!looks_like_negative_number(word))
                return fail("Option \"" + std::string(word) + "\" is unknown or ambiguous.");
        }
        const OPTION* option = next_positional();
        if (!option) return fail("Unexpected argument: " + std::string(word) + ".");
        if (!take_value(*option, words[i], m_args.m_positional)) return false;
    }
    return true;
}

bool ZTCL_ARGS_PARSER::take_value(const OPTION& option, Tcl_Obj* word, ZTCL_ARGS::VALUES& values) {
    ZTCL_ARGS::VALUE& value = values[option.option];
    if (option.kind == ZTCL_OPTION_SWITCH) return true;
    value.object = word;
    Tcl_IncrRefCount(word);
    value.text = ztcl_from_tcl(Tcl_GetString(word));
    if (option.kind == ZTCL_OPTION_TEXT && value.text.starts_with("~/")) {
        const char* home = std::getenv("HOME");
        if (!home) return fail("The home folder is unknown: " + value.text + ".");
        value.text.replace(0, 1, home);
    }
    return read_value(option, value);
}

bool ZTCL_ARGS_PARSER::read_value(const OPTION& option, ZTCL_ARGS::VALUE& value) {
    if (option.kind == ZTCL_OPTION_INT || option.kind == ZTCL_OPTION_UNSIGNED)
        return read_number(option, value);
    if (option.kind != ZTCL_OPTION_LIST) return !option.allowed || read_value_code(option, value);
    int count = 0;
    const char** words = nullptr;
    if (Tcl_SplitList(nullptr, value.text.c_str(), &count, &words) != TCL_OK)
        return fail("The value of " + get_label(option.option) + " is not a list: " + value.text + ".");
    value.list.assign(words, words + count);
    Tcl_Free(reinterpret_cast<char*>(words));
    return true;
}

bool ZTCL_ARGS_PARSER::read_number(const OPTION& option, ZTCL_ARGS::VALUE& value) {
    const bool is_signed = option.kind == ZTCL_OPTION_INT;
    const long long least = is_signed ? std::numeric_limits<int>::min() : 0;
    const long long most = is_signed ? std::numeric_limits<int>::max() : std::numeric_limits<unsigned>::max();
    const char* end = value.text.data() + value.text.size();
    const auto result = std::from_chars(value.text.data(), end, value.number);
    if (result.ec == std::errc() && result.ptr == end && value.number >= least && value.number <= most)
        return true;
    return fail("The value of " + get_label(option.option) + " must be a whole number from " +
                std::to_string(least) + " to " + std::to_string(most) + ": " + value.text + ".");
}

bool ZTCL_ARGS_PARSER::read_value_code(const OPTION& option, ZTCL_ARGS::VALUE& value) {
    if (value.text.empty() && option.optional) return true; // as if it were not given
    const int code = m_definition.value_code(value.text.c_str());
    std::string names;
    for (const unsigned* allowed = option.allowed; *allowed != 0; ++allowed) {
        if (*allowed == static_cast<unsigned>(code)) {
            value.value_code = code;
            return true;
        }
        names +=
            (names.empty() ? "" : ", ") + std::string(m_definition.value_name(static_cast<int>(*allowed)));
    }
    return fail("Illegal value for " + get_label(option.option) + ": " + value.text + ". Specify one of " +
                names + ".");
}

bool ZTCL_ARGS_PARSER::check_options() {
    for (const OPTION* option = m_definition.options; option && option->option != 0; ++option) {
        const auto& values = option->positional ? m_args.m_positional : m_args.m_named;
        if (!option->optional && values.count(option->option) == 0)
            return fail((option->positional ? "Argument " : "Option ") + get_label(option->option) +
                        " is required.");
    }
    return check_exclusive_groups() && check_required_groups();
}

std::string ZTCL_ARGS_PARSER::join_group(const unsigned* group) const {
    std::string text;
    for (; *group != 0; ++group)
        text += (text.empty() ? "" : ", ") + get_label(*group);
    return text;
}

static int count_given(const ZTCL_ARGS& args, const unsigned* group) {
    int count = 0;
    for (; *group != 0; ++group)
        count += args.is_option_specified_by_user(static_cast<int>(*group));
    return count;
}

bool ZTCL_ARGS_PARSER::check_exclusive_groups() {
    for (const unsigned* const* group = m_definition.exclusive_groups; group && *group; ++group)
        if (count_given(m_args, *group) > 1)
            return fail("Options are mutually exclusive: " + join_group(*group) +
                        ". Specify only one of them.");
    return true;
}

bool ZTCL_ARGS_PARSER::check_required_groups() {
    for (const unsigned* const* group = m_definition.required_groups; group && *group; ++group)
        if (count_given(m_args, *group) == 0)
            return fail("One of these options is required: " + join_group(*group) + ".");
    return true;
}

int ZTCL_ARGS::process_tcl_command_arguments(ZTCL_CMD* command, bool* help, int count,
                                             Tcl_Obj* const words[]) {
    Tcl_Interp* interp = ztcl_get_interpreter();
    m_definition = &command->get_definition();
    ztcl_begin_command(count > 0 ? Tcl_GetString(words[0]) : m_definition->name);
    ZTCL_ARGS_PARSER parser(*this, *command);
    if (!parser.take_words(count, words, help) || (!*help && !parser.check_options())) {
        ztcl_error_msg(interp, "%s", parser.get_error().c_str());
        return TCL_ERROR;
    }
    if (*help) ztcl_tcl_output(interp, command->get_help_text().c_str(), false);
    return TCL_OK;
}

int ZTCL_ARGS::process_tcl_command_arguments(ZTCL_CMD* command, bool* help, int count,
                                             const char* const words[]) {
    std::vector<Tcl_Obj*> objects;
    for (int i = 0; i < count; ++i) {
        objects.push_back(Tcl_NewStringObj(words[i], -1));
        Tcl_IncrRefCount(objects.back());
    }
    const int status = process_tcl_command_arguments(command, help, count, objects.data());
    for (Tcl_Obj* object : objects)
        Tcl_DecrRefCount(object);
    return status;
}
