#pragma once

#include "hob_argument_map.h"

#include <string>
#include <vector>

// Searching, writing and removing assignments for the commands.

// What a command was asked for; texts that it was not given are empty. As source, target, section, entity or
// value of a search, "*" stands for any.
struct HOB_ASSIGNMENT_REQUEST {
    ZEB_ASSIGNMENT::KIND kind = ZEB_ASSIGNMENT::GLOBAL;
    std::string name = {};
    std::string from = {};
    std::string to = {};
    std::string value = {};
    std::string entity = {};
    std::string section_id = {};
    HOB_ARGUMENT_MAP arguments = {};
    bool entity_only = false; // leaves out the assignments that belong to no entity

    // The revision. The second and third are older names for it, which switch to it while the command runs.
    std::string revision = {};
    std::string csf = {};
    std::string ssf = {};

    // For writing.
    std::string comment = {};
    bool disable = false;
    bool prepend = false; // puts a library directory before the others
    bool no_auto = false; // leaves the other library directories as they are
};

enum class HOB_ASSIGNMENT_SEARCH {
    ONE,      // several are an error
    FIRST,    // the first of several
    ALL,      // any number; the request's texts are patterns
    DEFAULTS, // the same among the default values
};

// All three return the Tcl status, with a message on failure. Assignments stay valid until the program ends.
int hob_get_assignments(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request,
                        HOB_ASSIGNMENT_SEARCH search, std::vector<ZEB_ASSIGNMENT*>& found);
int hob_set_assignment(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request);
// One assignment, or with patterns any number, which is then printed.
int hob_remove_assignments(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request, bool use_patterns);
