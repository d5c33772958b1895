#pragma once

#include "hob_auto_names.h"

#include <vector>
#include <yux_lox.h>
#include <zyl_nebl.h>

// Which names of the compiled design a command asks for. Empty and 0 stand for all.
struct HOB_NAME_SEARCH {
    std::string filter = {};  // with "*" and "?", for the path below the starting point
    std::string entity = {};  // regular expressions for the entity that a name stands in,
    std::string library = {}; // and for the library of its own
    HOB_AUTO_VALUE_ENUM node_type = 0;
    HOB_AUTO_VALUE_ENUM observable_type = 0;
};

// The kind of compiled design that shows names of this type.
int hob_get_database_kind(HOB_AUTO_VALUE_ENUM observable_type);

// A name is found once for each instance of the entity that it stands below.
std::vector<LOX_INSTANCE_NAME*> hob_find_names(LOX_INSTANCE_NAME* root, const HOB_NAME_SEARCH& search);

// Instances of design entities whose path matches the regular expression. The root goes by its own name.
std::vector<LOX_INSTANCE_NAME*> hob_find_hierarchies(LOX_INSTANCE_NAME* root, const std::string& expression);

bool hob_regexp_matches_whole(const NEBL_REGEXP& regexp, const std::string& text);
