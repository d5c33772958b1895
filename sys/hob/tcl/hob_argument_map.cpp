/*
 * Collects the qualifiers given to an assignment command into a map, checks them and passes them
 * to the settings database. hob_read_argument_options fills the map through
 * hob_add_argument_value, which decides what is stored. hob_check_arguments then tests the entries
 * against an assignment type and leaves a message for the first misfit.
 * hob_add_arguments_to_input_parameters copies the entries into the database's input parameters
 * and treats a refusal as an internal error, so misfits have to be caught before it runs.
 */
#include "hob_argument_map.h"

#include "hob_auto_names.h"
#include "hob_revision_guard.h"

#include <zyl_msg.h>
#include <zyl_ztcl.h>

namespace {

// Inclusive upper end of the walk in hob_read_argument_options: a qualifier numbered above it
// would not be read from a command.
constexpr ZEB_ARGUMENT_TYPE_ENUM LAST_ARGUMENT = ZEB_ARGUMENT_FAMILY;

bool is_given(const ZTCL_ARGS& args, int option, ZEB_ARGUMENT_TYPE_ENUM argument) {
    // The existence test comes first because one walk over the qualifiers serves commands with
    // different sets of options.
    if (!args.option_exists(option)) return false;
    // A qualifier that needs a value counts as given only with non-empty text. With empty text it
    // is treated as missing, and the settings-file mode may still supply a file.
    return zeb_does_argument_require_value(argument) ? *args.get_one_arg_option(option) != '\0'
                                                     : args.get_no_arg_option(option);
}

// What the settings-file mode says where a command says nothing.
std::string get_mode_value(ZEB_ARGUMENT_TYPE_ENUM argument) {
    const HOB_KSF_MODE& mode = HOB_KSF_MODE::get();
    if (argument == ZEB_ARGUMENT_KIP) return mode.get_ip_file();
    if (argument == ZEB_ARGUMENT_SIP) return mode.get_simulation_ip_file();
    return "";
}

int report_illegal_option(Tcl_Interp* interp, const char* argument, ZEB_VARIABLE_TYPE_ENUM type) {
    ztcl_error_msg(interp,
                   "ERROR: Option \"-%s\" for \"%s\" assignment is illegal. Specify a legal option or remove "
                   "the option.",
                   argument, zeb_get_variable_user_name(type));
    return TCL_ERROR;
}

int report_exclusive(Tcl_Interp* interp, const char* argument, const char* other) {
    ztcl_error_msg(interp,
                   "ERROR: Options are mutually exclusive: %s and %s. Specify only one of the two options.",
                   argument, other);
    return TCL_ERROR;
}

// Picks the message by what the user typed. An entity that was found by the command itself arrives
// here with entity_given false, so the message does not blame an -entity option that nobody wrote.
int report_conflict(Tcl_Interp* interp, const char* argument, ZEB_VARIABLE_TYPE_ENUM type, bool section_given,
                    bool entity_given) {
    if (section_given && entity_given) {
        ztcl_error_msg(
            interp,
            "ERROR: Options cannot be specified together: -%s, -%s and -%s. Specify only one or two "
            "of the three options.",
            argument, "section_id", "entity");
        return TCL_ERROR;
    }
    if (section_given) return report_exclusive(interp, argument, "section_id");
    if (entity_given) return report_exclusive(interp, argument, "entity");
    return report_illegal_option(interp, argument, type);
}

} // namespace

void hob_read_argument_options(const ZTCL_ARGS& args, HOB_ARGUMENT_MAP& map) {
    for (ZEB_ARGUMENT_TYPE_ENUM argument = 1; argument <= LAST_ARGUMENT; ++argument) {
        const int option = hob_auto_get_argument_enum(zeb_get_argument_ksf_name(argument));
        if (is_given(args, option, argument))
            hob_add_argument_value(&map, argument, args.get_one_arg_option(option));
        else if (const std::string value = get_mode_value(argument); !value.empty())
            hob_add_argument_value(&map, argument, value);
    }
}

void hob_add_argument_value(HOB_ARGUMENT_MAP* map, ZEB_ARGUMENT_TYPE_ENUM argument,
                            const std::string& value) {
    MSG_CHECK(map && argument != ZEB_ARGUMENT_TYPE_NONE, "HOB");
    // A qualifier without a value stores one empty text per call, so that loops over the values
    // still see it. An empty value for one that needs text leaves the map untouched, without even
    // creating its key.
    if (!zeb_does_argument_require_value(argument))
        (*map)[argument].emplace_back();
    else if (!value.empty())
        (*map)[argument].push_back(value);
}

const std::vector<std::string>* hob_find_argument_values(ZEB_ARGUMENT_TYPE_ENUM argument,
                                                         const HOB_ARGUMENT_MAP* map) {
    if (!map) return nullptr;
    const auto values = map->find(argument);
    // Points into the map, so the result is valid only as long as the map keeps that entry.
    return values != map->end() ? &values->second : nullptr;
}

void hob_add_arguments_to_input_parameters(ZEB_MGR_INPUT_PARAMETERS* parameters,
                                           const HOB_ARGUMENT_MAP* map) {
    if (!map) return;
    for (const auto& [argument, values] : *map)
        for (const std::string& value : values)
            if (!parameters->add_argument(argument, value.c_str()))
                MSG_INTERNAL_ERROR("argument accepted", "HOB");
}

int hob_check_arguments(Tcl_Interp* interp, ZEB_VARIABLE_TYPE_ENUM type, const HOB_ARGUMENT_MAP* map,
                        bool section_given, bool entity_known, bool entity_given) {
    MSG_CHECK(type != 0, "HOB");
    if (!map) return TCL_OK;
    for (const auto& [argument, values] : *map) {
        const char* name = zeb_get_argument_ksf_name(argument);
        for (const std::string& value : values) {
            // The tests go from general to specific: whether the type takes the qualifier, whether
            // the value is legal by itself, and whether both fit together with the section and
            // entity. A failure in the last one can thus be reported as a conflict of options.
            if (!zeb_is_argument_valid_for_variable(type, argument))
                return report_illegal_option(interp, name, type);
            if (!zeb_is_argument_legal(argument, value.c_str())) {
                ztcl_error_msg(
                    interp, "ERROR: Value \"%s\" for the \"-%s\" option is illegal. Specify a legal value.",
                    value.c_str(), name);
                return TCL_ERROR;
            }
            if (!zeb_is_argument_legal(argument, value.c_str(), type, section_given, entity_known))
                return report_conflict(interp, name, type, section_given, entity_given);
        }
    }
    return TCL_OK;
}
