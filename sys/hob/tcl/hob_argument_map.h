#pragma once

#include <map>
#include <string>
#include <tcl.h>
#include <vector>
#include <yux_zeb.h>
#include <ztcl_args.h>

// The qualifiers of an assignment that a command was given, such as its family or library, with their values.
// Qualifiers without a value hold an empty text for each time they were added.
using HOB_ARGUMENT_MAP = std::map<ZEB_ARGUMENT_TYPE_ENUM, std::vector<std::string>>;

// Adds what the command's words give, and the files of the settings-file mode where they give none. Commands
// have an option of the qualifier's name.
void hob_read_argument_options(const ZTCL_ARGS& args, HOB_ARGUMENT_MAP& map);
// An empty value adds nothing to a qualifier that needs one.
void hob_add_argument_value(HOB_ARGUMENT_MAP* map, ZEB_ARGUMENT_TYPE_ENUM argument, const std::string& value);

// In the following a null map stands for an empty one.

// Null when the qualifier was not given.
const std::vector<std::string>* hob_find_argument_values(ZEB_ARGUMENT_TYPE_ENUM argument,
                                                         const HOB_ARGUMENT_MAP* map);
void hob_add_arguments_to_input_parameters(ZEB_MGR_INPUT_PARAMETERS* parameters, const HOB_ARGUMENT_MAP* map);
// Whether assignments of the type take these qualifiers and values: TCL_ERROR with a message for the first
// that does not fit. `entity_known` also holds for an entity that the command found itself.
int hob_check_arguments(Tcl_Interp* interp, ZEB_VARIABLE_TYPE_ENUM type, const HOB_ARGUMENT_MAP* map,
                        bool section_given, bool entity_known, bool entity_given);
