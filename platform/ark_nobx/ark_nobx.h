#pragma once

#include <list>
#include <string>

// The command line of the suite's programs: words are parsed against option tables, and what follows a Tcl
// script belongs to that script. GUI thread only.

struct NOBX_OPTION_DEFINITION {
    char letter;
    const char* name;
    const char* reserved1;
    const char* reserved2;
    const char* argument_name;
    int kind; // 0 takes no argument, 4 needs one
    int flag;
    bool (*action)(const char* argument); // gets "" for kind 0; false makes the parsing fail
    const char* help_id;
    const char* help_file;
    const char* reserved3;
    const char* reserved4;
    const char* reserved5;
};

class NOBX_FRAMEWORK {
public:
    virtual ~NOBX_FRAMEWORK() = default;
};

// One program's command line. A program derives from it to supply its options.
class NOBX_CMDLINE : public NOBX_FRAMEWORK {
public:
    explicit NOBX_CMDLINE(int module);

    // Called once after all words were taken; false makes the parsing fail.
    virtual bool post_check_arguments();
    // A list of option tables that ends with a null pointer. Each table ends with an all-zero record.
    virtual void set_options_definition(const NOBX_OPTION_DEFINITION** tables);
    virtual const NOBX_OPTION_DEFINITION** get_options_definition();
    virtual bool get_help_option();
    virtual bool get_version_option();
    virtual void set_help_option(bool on);
    virtual void set_version_option(bool on);

    int get_module() const { return m_module; }
    // The one word that belongs to no option, "" without it.
    const char* get_file_argument() const { return m_file_argument.c_str(); }
    // For an option's action: the words after this option belong to the Tcl script.
    void set_tcl_mode() { m_tcl_mode = true; }

private:
    friend class NOBX_PARSER;

    int m_module;
    const NOBX_OPTION_DEFINITION** m_tables = nullptr;
    bool m_help = false;
    bool m_version = false;
    bool m_tcl_mode = false;
    std::string m_file_argument;
};

// Parses the words after the program's name and runs the actions of their options in order. False, with a
// line on standard error, for a word that does not fit.
bool nobx_process_cmdline_arguments(NOBX_CMDLINE* command_line, int argc, char** argv);
// -h, --help and -v, --version, which set the two options of the command line being parsed.
const NOBX_OPTION_DEFINITION* nobx_get_common_options();
// The words as given, joined by blanks and quoted where needed; "" before parsing.
const char* nobx_get_command_line();
// The words that belong to the Tcl script.
const std::list<std::string>& nobx_tcl_get_args();
// Sets the global Tcl variables argv0, argv and argc for a script; nothing when `no_script`.
void nobx_set_q_args(const std::list<std::string>& args, const char* script, bool no_script);
