/*
 * Answers questions about assignment names, without looking at the assignments of a project. One
 * command lists names, filtered by family, kind and compiler module; another describes one name or
 * tests one property of it; the third tests a trait. The names are first turned into the settings
 * database's types, where 0 means unknown and ends the command with an error. Yes and no reach the
 * script as 1 and 0.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_zeb_status.h"

#include <algorithm>
#include <wux_pirn.h>
#include <zyl_gen.h>
#include <zyl_msg.h>
#include <zyl_ztcl.h>

// What there is to know of the names of assignments.

namespace {

int set_yes_or_no(Tcl_Interp* interp, bool yes) {
    hob_set_result(interp, yes ? "1" : "0");
    return TCL_OK;
}

// --- the list of names ---

// Which module of the compiler reads an assignment, by the compilation step that the settings name; 0 for an
// unknown one.
HOB_AUTO_VALUE_ENUM get_module(const std::string& step) {
    static constexpr struct {
        const char* step;
        HOB_AUTO_VALUE_ENUM module;
    } steps[] = {
        {"MLS", "map"_value},
        {"INCR_TAP", "map"_value},
        {"SOURCE", "map"_value},
        {"FITTER", "fit"_value},
        {"FIT", "fit"_value},
        {"FIT_SMART_IO", "fit"_value},
        {"CORLUND?MLS:FIT", "fit"_value},
        {"WENDRAK", "fit"_value},
        {"TREVALIN", "fit"_value},
        {"DAT", "tan"_value},
        {"TAN", "tan"_value},
        {"TIMING_DRIVEN_COMPILE?FIT:TAN", "tan"_value},
        {"TIMING_DRIVEN_COMPILE?FIT:DAT", "tan"_value},
        {"ASM", "asm"_value},
        {"BASEO", "eda"_value},
        {"DRC", "drc"_value},
        {"DONE", "generic"_value},
        {"MERGE", "generic"_value},
    };
    // Exact rows, compared without regard to case, come before the rule for question marks. So
    // CORLUND?MLS:FIT belongs to the fitter, while a step with a question mark that has no row
    // counts as generic.
    for (const auto& row : steps)
        if (gen_stricmp(row.step, step.c_str()) == 0) return row.module;
    return step.find('?') != step.npos ? "generic"_value : HOB_AUTO_AUTO_VALUE_INVALID;
}

} // namespace

int hob_cmd_get_all_assignment_names(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* family = args.get_one_arg_option("family"_option);
    // An empty family is allowed and stands for the default one. Other text must be known before
    // it is converted below.
    if (*family && !pirn_exists_dev_family_enum_by_string(family)) {
        ztcl_error_msg(interp, "ERROR: Illegal device family: %s.  Specify a legal device family.", family);
        return TCL_ERROR;
    }
    const int type = args.get_enum_arg_option("type"_option);
    const int module = args.get_enum_arg_option("module"_option);
    std::vector<ZEB_VARIABLE_TYPE_ENUM> names;
    // The two flags ask for global and instance names. Each is switched off only by the opposite
    // type: -type global gives true and false, and without -type both are true.
    zeb_get_list_of_variables_for_family(
        &names, *family ? pirn_get_dev_family_enum_by_string(family) : DEV_FAMILY_DEFAULT,
        type != "instance"_value, type != "global"_value);
    for (const ZEB_VARIABLE_TYPE_ENUM name : names) {
        if (zeb_test_variable_trait_of(name, ZEB_TRAIT_NOT_LISTED)) continue;
        // Without -module, or with all, the step is not looked at. This is also the only way to
        // see names whose step get_module does not know, since its invalid value matches no module
        // that can be asked for.
        if (module == 0 || module == "all"_value ||
            module == get_module(zeb_get_variable_cmp_smart_action_string(name)))
            Tcl_AppendElement(interp, zeb_get_variable_user_name(name));
    }
    return TCL_OK;
}

// --- one name ---

namespace {

// Only booleans and enumerations have values that can be listed; other types give a placeholder in
// angle brackets. A type not handled here gives an empty list, which describe shows as nothing
// after the heading.
std::vector<std::string> get_legal_values(ZEB_VARIABLE_TYPE_ENUM type) {
    std::vector<std::string> values;
    switch (zeb_get_value_type(type)) {
    case ZEB_VALUE_BOOL:
        return {"On", "Off"};
    case ZEB_VALUE_ENUM:
        // The values are those for the default device family, as this command has no family to ask
        // for.
        for (const int value : zeb_get_variable_enum_value_types(type, false, DEV_FAMILY_DEFAULT))
            values.emplace_back(zeb_enum_type_to_user_string(value));
        return values;
    case ZEB_VALUE_STRING:
        return {"<string>"};
    case ZEB_VALUE_FILE:
        return {"<file>"};
    case ZEB_VALUE_INTEGER:
        return {"<integer>"};
    case ZEB_VALUE_DOUBLE:
        return {"<double>"};
    case ZEB_VALUE_TIME:
        return {"<time>"};
    case ZEB_VALUE_FREQUENCY:
        return {"<frequency>"};
    case ZEB_VALUE_LOCATION:
        return {"<location>"};
    case ZEB_VALUE_NODE:
        return {"<node>"};
    default:
        return {};
    }
}

std::string describe(ZEB_VARIABLE_TYPE_ENUM type) {
    // A name can be of both kinds, in which case the text reads "Global, Instance".
    const bool global = hob_is_assignment_kind(type, true), instance = hob_is_assignment_kind(type, false);
    std::string text = std::string("Name: ") + zeb_get_variable_user_name(type) +
                       "\nType: " + (global ? "Global" : "") + (global && instance ? ", " : "") +
                       (instance ? "Instance" : "") + "\nLegal values: ";
    // Empty before the first value and a comma from then on, so there is no comma at either end.
    const char* separator = "";
    for (const std::string& value : get_legal_values(type)) {
        text += separator + value;
        separator = ", ";
    }
    return text + "\nDescription: " + zeb_get_variable_desc(type);
}

// The place of a value's name in such a list is the settings database's number for it.
template <std::size_t COUNT> int get_number(const HOB_AUTO_VALUE_ENUM (&values)[COUNT], int value) {
    // The distance from the start of the array is the number: timing is third in FILE_CATEGORIES
    // and gives 2. A value that is not in the list gives COUNT, one past the last place.
    return static_cast<int>(std::ranges::find(values, value) - values);
}

// The order is a contract with the settings database and counts from 0. A new name must go where
// the database has its number, because an insertion shifts all names after it.
constexpr HOB_AUTO_VALUE_ENUM FILE_CATEGORIES[] = {"project"_value,
                                                   "location_pin"_value,
                                                   "timing"_value,
                                                   "mapper_synthesis"_value,
                                                   "fitter"_value,
                                                   "neto"_value,
                                                   "assembler"_value,
                                                   "simulation"_value,
                                                   "design_assistant"_value,
                                                   "programmer"_value,
                                                   "trevalin"_value,
                                                   "wendrak"_value,
                                                   "fendral"_value,
                                                   "assignment_group"_value,
                                                   "parameter"_value,
                                                   "power_estimation"_value,
                                                   "kyd"_value,
                                                   "migration"_value,
                                                   "signal_integrity"_value,
                                                   "netlist_viewer"_value,
                                                   "equivalence_checker"_value};

// From 1 on.
constexpr HOB_AUTO_VALUE_ENUM VALUE_TYPES[] = {
    "bool"_value, "string"_value, "filename"_value,  "int"_value,      "double"_value,
    "enum"_value, "time"_value,   "frequency"_value, "location"_value, "node"_value};

ZEB_ARGUMENT_TYPE_ENUM get_argument(HOB_AUTO_VALUE_ENUM name) {
    // Walks downwards from the highest qualifier. ZEB_ARGUMENT_TYPE_NONE ends the loop when
    // nothing matches, and the caller then tests that value like the others.
    ZEB_ARGUMENT_TYPE_ENUM argument = ZEB_ARGUMENT_FAMILY;
    while (argument != ZEB_ARGUMENT_TYPE_NONE &&
           zeb_get_argument_ksf_name(argument) != hob_auto_get_value_name(name))
        --argument;
    return argument;
}

// The question depends on the section too, so the answer is yes as soon as one of the sections
// that the type can stand in takes nodes. The function passed in decides whether a source and
// target or just a target is meant.
bool takes_nodes(ZEB_VARIABLE_TYPE_ENUM type, bool (*takes)(int section, ZEB_VARIABLE_TYPE_ENUM type)) {
    return std::ranges::any_of(zeb_get_variable_section_types(type),
                               [&](int section) { return takes(section, type); });
}

void append_categories(Tcl_Interp* interp, ZEB_VARIABLE_TYPE_ENUM type) {
    constexpr int LAST_CATEGORY = 44;
    // The last category is included. Each match is appended to the result as a list element, so a
    // script gets a list of numbers.
    for (int category = 0; category <= LAST_CATEGORY; ++category)
        if (zeb_variable_includes_ase_category(type, category))
            Tcl_AppendElement(interp, std::to_string(category).c_str());
}

} // namespace

int hob_cmd_get_assignment_name_info(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_pos_option();
    const ZEB_VARIABLE_TYPE_ENUM type = zeb_user_name_to_variable_type_enum(name);
    if (type == 0) {
        ztcl_error_msg(
            interp,
            "ERROR: Illegal assignment name: %s. Specify a legal assignment name. To view the list "
            "of legal assignment names, run \"get_all_assignment_names\".",
            name);
        return TCL_ERROR;
    }
    // Only the first matching branch answers, so the order of the branches decides when several
    // options are given. The options with a choice are read inside their conditions, where 0 means
    // that the option was not given and the next branch is tried. The test of a value type adds 1,
    // because those numbers start at 1: int has index 3 in VALUE_TYPES and is compared as 4.
    // Without an option the script gets the full description.
    if (args.get_no_arg_option("default_value"_option))
        hob_set_result(interp, zeb_get_variable_default_value(type, nullptr, false, DEV_FAMILY_DEFAULT));
    else if (args.get_no_arg_option("gui_location"_option))
        hob_set_result(interp, std::to_string(zeb_get_gui_location_for_variable(type)));
    else if (args.get_no_arg_option("ase_categories"_option))
        append_categories(interp, type);
    else if (args.get_no_arg_option("ksf_name"_option))
        hob_set_result(interp, zeb_get_variable_user_name(type));
    else if (args.get_no_arg_option("ui_name"_option))
        hob_set_result(interp, zeb_get_variable_ui_name_string(type));
    else if (const int argument = args.get_enum_arg_option("test_argument_type"_option))
        set_yes_or_no(interp, zeb_is_argument_valid_for_variable(type, get_argument(argument)));
    else if (const int category = args.get_enum_arg_option("test_file_category"_option))
        set_yes_or_no(interp, zeb_get_file_category(type) == get_number(FILE_CATEGORIES, category));
    else if (const int value_type = args.get_enum_arg_option("test_value_type"_option))
        set_yes_or_no(interp, zeb_get_value_type(type) == get_number(VALUE_TYPES, value_type) + 1);
    else if (args.get_no_arg_option("legal_values"_option))
        hob_set_result(interp, ztcl_merge_words(get_legal_values(type)));
    else if (args.get_no_arg_option("takes_source_and_target"_option))
        set_yes_or_no(interp, takes_nodes(type, zeb_variable_takes_src_dest));
    else if (args.get_no_arg_option("takes_target"_option))
        set_yes_or_no(interp, takes_nodes(type, zeb_variable_takes_target));
    else
        hob_set_result(interp, describe(type));
    return TCL_OK;
}

int hob_cmd_test_assignment_trait(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_option("name"_option);
    const ZEB_VARIABLE_TYPE_ENUM type = zeb_user_name_to_variable_type_enum(name);
    // The name is checked before the trait, so with both wrong the message is about the name.
    if (type == 0) return hob_report_unknown_assignment(interp, name);
    const char* trait_name = args.get_one_arg_option("trait"_option);
    const int trait = zeb_string_to_variable_trait(trait_name);
    // As with names, 0 stands for an unknown trait. It must not reach the test below, which would
    // answer a misspelt trait instead of reporting it.
    if (trait == 0) {
        ztcl_error_msg(interp, "ERROR: Illegal trait: %s. Specify a legal trait name.", trait_name);
        return TCL_ERROR;
    }
    return set_yes_or_no(interp, zeb_test_variable_trait_of(type, trait));
}
