#include "hob_command_support.h"
#include "hob_compiler_db.h"
#include "hob_name_id_collection.h"
#include "hob_name_search.h"

#include <charconv>
#include <cstring>
#include <kyo_proj.h>
#include <yux_zeb.h>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

namespace {

// Null for a name that is of no type.
const char* get_node_type(const LOX_INSTANCE_NAME& name) {
    const bool is_register = name.check_flag(LOX_NAME_REGISTER);
    if (name.check_flag(LOX_NAME_BUS)) return "bus";
    if (name.check_flag(LOX_NAME_MEMORY)) return "mem";
    if (name.check_flag(LOX_NAME_INPUT) && !is_register) return "input";
    if (name.check_flag(LOX_NAME_OUTPUT) && !is_register) return "output";
    if (name.check_flag(LOX_NAME_BIDIR)) return "bidir";
    if (name.is_macrofunction()) return "hierarchy";
    if (name.check_flag(LOX_NAME_COMBINATORIAL)) return "comb";
    if (is_register && !name.check_flag(LOX_NAME_INPUT | LOX_NAME_OUTPUT)) return "reg";
    return name.check_flag(LOX_NAME_FROM_SETTINGS) ? "ksf" : nullptr;
}

std::string get_creator(const LOX_INSTANCE_NAME& name) {
    if (name.check_flag(LOX_NAME_USER_ENTERED | LOX_NAME_FROM_SETTINGS)) return "user_entered";
    return name.check_flag(LOX_NAME_COMPILER_GENERATED) ? "compiler_generated" : "";
}

// Without a place of its own, the file of its entity.
std::string get_file_location(Tcl_Interp* interp, const HOB_COMPILER_DB& design,
                              const LOX_INSTANCE_NAME& name) {
    if (const MSG_LOCATION_SCHEMA* location = name.get_location()) {
        std::string word;
        std::vector<std::string> words;
        location->to_tcl_string(word);
        return ztcl_split_list(interp, word, &words) == TCL_OK && !words.empty() ? words.front() : "";
    }
    if (!name.is_macrofunction()) return "";
    const LOX_DESIGN_UNIT* entity =
        design->find_entity(name.get_source_component()->get_entity_name().c_str(), false);
    return entity && entity->get_file() ? entity->get_file()->get_unmodified_filename() : "";
}

std::string get_parameters(const LOX_INSTANCE_NAME& name) {
    std::vector<std::string> parameters;
    const LOX_OPTION_TARGET& options = name.get_option_target();
    for (auto option = options.begin_option(); option != options.end_option(); ++option) {
        if (!option->is_parameter(nullptr)) continue;
        std::string parameter, value;
        option->get_parameter_str(&parameter, nullptr);
        option->get_value_str(&value, nullptr);
        const char* type = zeb_variable_type_to_string(option->get_type(nullptr));
        parameters.push_back(ztcl_merge_words({parameter, value, type}));
    }
    return ztcl_merge_words(parameters);
}

std::string get_text(Tcl_Interp* interp, const HOB_COMPILER_DB& design, const LOX_INSTANCE_NAME& name,
                     HOB_AUTO_VALUE_ENUM info) {
    const LOX_SOURCE_COMPONENT* component = name.get_source_component();
    std::string path;
    switch (info) {
    case "parent_name_id"_value:
        return name.get_parent() ? hob_get_name_id(name.get_parent()) : "0";
    case "base_name"_value:
        return name.get_base_name();
    case "entity_name"_value:
        return component ? component->get_entity_name() : "";
    case "instance_name"_value:
        return name.get_unit_name();
    case "full_path"_value:
        name.get_short_hpath(&path, LOX_HPATH_WITH_ENTITIES);
        return path;
    case "short_full_path"_value:
        name.get_short_hpath(&path, LOX_HPATH_INSTANCES);
        return path;
    case "node_type"_value:
        return get_node_type(name);
    case "creator"_value:
        return get_creator(name);
    case "wendrakii"_value:
        return name.check_flag(LOX_NAME_CAN_BE_TAPPED) ? "1" : "0";
    case "file_location"_value:
        return get_file_location(interp, design, name);
    case "parameters"_value:
        return get_parameters(name);
    default: // "library"
        return component ? component->get_library_name() : "";
    }
}

// False for a text that is no number or too large for one.
bool read_id(const char* text, unsigned* id) {
    const char* end = text + std::strlen(text);
    const auto result = std::from_chars(text, end, *id);
    return result.ec == std::errc() && result.ptr == end;
}

} // namespace

int hob_cmd_get_name_info(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const bool synonyms = args.get_no_arg_option("get_synonyms"_option);
    const HOB_AUTO_VALUE_ENUM info = args.get_enum_arg_option("info"_option);
    int status = TCL_OK;
    PROJ_REVISION* revision = nullptr;
    if (!synonyms && info == 0)
        status = hob_report_missing_option(interp, "info");
    else if (revision = hob_get_active_revision(interp); !revision)
        status = TCL_ERROR;
    const char* text = args.get_one_arg_pos_option();
    unsigned id = 0;
    if (!read_id(text, &id)) {
        ztcl_error_msg(
            interp, "ERROR: Invalid name id: %s.  Specify an integer greater than or equal to zero.", text);
        return TCL_ERROR;
    }
    if (status != TCL_OK) return status;

    int kind = hob_get_database_kind(args.get_enum_arg_option("observable_type"_option));
    constexpr int NETLIST_WITHOUT_DATABASE = 20;
    if (!args.is_option_specified_by_user("observable_type"_option) && !gen_get_is_kettric_exe() &&
        revision->get_netlist_type() != NETLIST_WITHOUT_DATABASE)
        kind = revision->get_netlist_type();
    const HOB_COMPILER_DB design(kind, !args.get_no_arg_option("use_cached_database"_option));
    if (!design) return hob_report_no_compiler_db(interp, kind);
    const LOX_INSTANCE_NAME* name = LOX_NAME_MGR::get_iname(id);
    if (!name || !get_node_type(*name)) {
        ztcl_error_msg(
            interp,
            "ERROR: Illegal name id: %s.  Specify a name id that exists in a compiled Kettric II project.",
            text);
        return TCL_ERROR;
    }
    if (synonyms) {
        std::vector<LOX_INSTANCE_NAME*> names;
        name->get_synonyms(&names);
        for (const LOX_INSTANCE_NAME* synonym : names)
            Tcl_AppendElement(interp, hob_get_name_id(synonym).c_str());
    } else if (info == "children"_value) {
        hob_output_names(interp, std::vector<LOX_INSTANCE_NAME*>(name->begin_child(), name->end_child()));
    } else {
        hob_set_result(interp, get_text(interp, design, *name, info));
    }
    return TCL_OK;
}
