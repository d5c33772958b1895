#pragma once

#include "hob_command_syntax.h"

#include <deque>
#include <memory>
#include <string>
#include <vector>
#include <zyl_nebl.h>

// A row of the command table in the form that the argument engine reads.
class HOB_AUTO_COMMAND {
public:
    // `resolve` is the function that calls this object's.
    HOB_AUTO_COMMAND(const char* package, const HOB_COMMAND& row, int (*resolve)(const char* word));
    HOB_AUTO_COMMAND(const HOB_AUTO_COMMAND&) = delete;
    HOB_AUTO_COMMAND& operator=(const HOB_AUTO_COMMAND&) = delete;

    // The code of an option of this command, by its name or an abbreviation that no other one shares.
    int resolve(const char* word);
    // Checks the words of a call and runs the command when they fit.
    int run(Tcl_Interp* interp, int count, Tcl_Obj* const words[]);

private:
    // Null-terminated, each group 0-terminated.
    using GROUPS = std::vector<const unsigned*>;

    void add_option(const HOB_ARGUMENT& argument);
    GROUPS make_groups(std::string_view text);
    const unsigned* keep_codes(std::string_view names, int (*get_code)(const char* name));
    void fill_abbreviations();

    const HOB_COMMAND& m_row;
    std::vector<ZTCL_OPTION_DEFINITION> m_options;
    std::deque<std::vector<unsigned>> m_codes; // what the definition points to
    GROUPS m_exclusive_groups;
    GROUPS m_required_groups;
    ZTCL_CMD_DEFINITION m_definition;
    ZTCL_CMD m_command;
    NEBL_HASH<std::string, int, NEBL_STL_STRING_OPS> m_abbreviations; // made at the first use
};
