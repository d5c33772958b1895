#pragma once

#include <deque>
#include <string>
#include <unordered_map>
#include <vector>
#include <ztcl_command_names.h>

// A row of a command table in the form that the argument engine reads.
class ZTCL_ROW_COMMAND {
public:
    ZTCL_ROW_COMMAND(const char* package, const ZTCL_COMMAND& row, const ZTCL_COMMAND_NAMES& names);
    ZTCL_ROW_COMMAND(const ZTCL_ROW_COMMAND&) = delete;
    ZTCL_ROW_COMMAND& operator=(const ZTCL_ROW_COMMAND&) = delete;

    // Checks the words of a call and runs the command when they fit.
    int run(Tcl_Interp* interp, int count, Tcl_Obj* const words[]);

private:
    // Null-terminated, each group 0-terminated.
    using GROUPS = std::vector<const unsigned*>;

    void add_option(const ZTCL_ARGUMENT& argument);
    GROUPS make_groups(std::string_view text);
    const unsigned* keep_codes(std::string_view names, const ZTCL_NAMES& codes);
    // The code of an option of this command, by its name or an abbreviation that no other one shares.
    int resolve(const char* word);
    void fill_option_words();

    const ZTCL_COMMAND& m_row;
    const ZTCL_COMMAND_NAMES& m_names;
    std::vector<ZTCL_OPTION_DEFINITION> m_options;
    std::deque<std::vector<unsigned>> m_codes; // what the definition points to
    GROUPS m_exclusive_groups;
    GROUPS m_required_groups;
    ZTCL_CMD_DEFINITION m_definition;
    ZTCL_CMD m_command;
    std::unordered_map<std::string, int>
        m_option_words; // made at the first use; 0 for those with two meanings
};
