#pragma once

#include <string>
#include <ztcl_args.h>

// Checks the words of one call against the command's definition and fills the arguments with their values.
class ZTCL_ARGS_PARSER {
public:
    ZTCL_ARGS_PARSER(ZTCL_ARGS& args, const ZTCL_CMD& command);

    // Each gives false after it set the error text.
    bool take_words(int count, Tcl_Obj* const words[], bool* help);
    bool check_options();

    const std::string& get_error() const { return m_error; }

private:
    using OPTION = ZTCL_OPTION_DEFINITION;

    const OPTION* find_named(int code) const;
    const OPTION* next_positional();
    bool take_value(const OPTION& option, Tcl_Obj* word, ZTCL_ARGS::VALUES& values);
    bool read_value(const OPTION& option, ZTCL_ARGS::VALUE& value);
    bool read_number(const OPTION& option, ZTCL_ARGS::VALUE& value);
    bool read_value_code(const OPTION& option, ZTCL_ARGS::VALUE& value);
    bool check_exclusive_groups();
    bool check_required_groups();
    std::string get_label(unsigned option) const;
    std::string join_group(const unsigned* group) const;
    bool fail(const std::string& text);

    ZTCL_ARGS& m_args;
    const ZTCL_CMD_DEFINITION& m_definition;
    const OPTION* m_next_positional;
    std::string m_error;
};
