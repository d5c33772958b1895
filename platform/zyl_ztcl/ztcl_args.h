#pragma once

#include <functional>
#include <map>
#include <string>
#include <tcl.h>
#include <vector>

enum ZTCL_OPTION_KIND : unsigned {
    ZTCL_OPTION_SWITCH = 0,
    ZTCL_OPTION_TEXT = 1,
    ZTCL_OPTION_INT = 3,
    ZTCL_OPTION_UNSIGNED = 4,
    ZTCL_OPTION_LIST = 5,
};

// One option of a command. A table of them ends with option 0.
struct ZTCL_OPTION_DEFINITION {
    unsigned option;
    unsigned kind;
    unsigned char positional;
    unsigned char optional;
    const unsigned* allowed; // 0-terminated value codes, or null
};

// The arguments of a command. Option codes 1 to 3 ask for help in every command and stand in no table.
struct ZTCL_CMD_DEFINITION {
    const char* package;
    const char* name;
    std::function<std::string(int code)> option_name;
    std::function<int(const char* word)> option_code; // 0 for an unknown or ambiguous word
    std::function<std::string(int code)> value_name;
    std::function<int(const char* word)> value_code;
    const ZTCL_OPTION_DEFINITION* options;
    const unsigned* const* exclusive_groups; // null-terminated, each group 0-terminated; or null
    const unsigned* const* required_groups;
    const void* reserved = nullptr;
};

// A command as the argument engine knows it. The definition must outlive it.
class ZTCL_CMD {
public:
    explicit ZTCL_CMD(const ZTCL_CMD_DEFINITION* definition)
        : m_definition(definition) {}

    const ZTCL_CMD_DEFINITION& get_definition() const { return *m_definition; }
    // Usage line and options, for the help options and the help command.
    std::string get_help_text() const;

private:
    const ZTCL_CMD_DEFINITION* m_definition;
};

// The words of one command call, checked against the command's definition and read by option code.
class ZTCL_ARGS {
public:
    ZTCL_ARGS() = default;
    ~ZTCL_ARGS();
    ZTCL_ARGS(const ZTCL_ARGS&) = delete;
    ZTCL_ARGS& operator=(const ZTCL_ARGS&) = delete;

    // TCL_OK when the words fit, else TCL_ERROR with the message as the result. A help option gives TCL_OK,
    // *help true and the help text as the result. words[0] is the command's name.
    int process_tcl_command_arguments(ZTCL_CMD* command, bool* help, int count, const char* const words[]);
    int process_tcl_command_arguments(ZTCL_CMD* command, bool* help, int count, Tcl_Obj* const words[]);

    bool get_no_arg_option(int option) const;
    bool is_option_specified_by_user(int option) const;
    // Whether the command has this option at all.
    bool option_exists(int option) const;

    // Texts are never null; "" stands for an absent option. In the positional readers code 0 is the only
    // positional option.
    const char* get_one_arg_option(int option) const;
    const char* get_one_arg_pos_option(int option = 0) const;
    // Value codes; 0 for an absent option.
    int get_enum_arg_option(int option) const;
    int get_enum_arg_pos_option(int option = 0) const;
    // 0 and *ok false for an absent option; `ok` may be null.
    int get_int_arg_option(int option, bool* ok) const;
    int get_int_arg_pos_option(int option, bool* ok) const;
    unsigned get_uint_arg_option(int option, bool* ok) const;
    std::vector<std::string> get_mult_arg_option(int option) const;
    // Null for an absent option; owned by this object.
    Tcl_Obj* get_tcl_obj_one_arg_option(int option) const;
    Tcl_Obj* get_tcl_obj_one_arg_pos_option(int option = 0) const;

private:
    friend class ZTCL_ARGS_PARSER;

    struct VALUE {
        std::string text;
        Tcl_Obj* object = nullptr;
        long long number = 0;
        std::vector<std::string> list;
        int value_code = 0;
    };
    using VALUES = std::map<unsigned, VALUE>;

    static const VALUE* find(const VALUES& values, unsigned option);
    const VALUE* find_positional(int option) const;

    const ZTCL_CMD_DEFINITION* m_definition = nullptr;
    VALUES m_named;
    VALUES m_positional;
};
