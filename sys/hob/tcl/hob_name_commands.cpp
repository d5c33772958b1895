#include "hob_command_support.h"
#include "hob_compiler_db.h"
#include "hob_name_id_collection.h"
#include "hob_name_search.h"

#include <zyl_ztcl.h>

// The names of the compiled design. Scripts know them by their numbers.

namespace {

// A report that was loaded shows the design's names too, and has to be loaded again after a compilation.
int reload_report(Tcl_Interp* interp, int kind) {
    hob_close_compiler_db(nullptr, kind, true);
    const auto get = [interp](const char* script) {
        return ztcl_tcl_eval(interp, script) == TCL_OK ? std::string(Tcl_GetStringResult(interp)) : "";
    };
    const bool loaded = !get("info commands is_report_loaded").empty() && get("is_report_loaded") == "1";
    Tcl_ResetResult(interp);
    if (loaded) return ztcl_tcl_eval(interp, "load_report");
    ztcl_add_to_global_kettric_variable(interp, "load_report_is_needed", "0");
    return TCL_OK;
}

} // namespace

int hob_cmd_get_top_level_entity(Tcl_Interp* interp, const ZTCL_ARGS&) {
    if (!hob_get_active_revision(interp)) return TCL_ERROR;
    const HOB_COMPILER_DB design;
    if (!design) return hob_report_no_compiler_db(interp, LOX_CMP_ACTION_PT_INSTANCE::DEFAULT);
    hob_set_result(interp, hob_get_name_id(design->get_m_rooted_at()));
    return TCL_OK;
}

int hob_cmd_get_names(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (!hob_get_active_revision(interp)) return TCL_ERROR;
    const HOB_AUTO_VALUE_ENUM observable_type = args.get_enum_arg_option("observable_type"_option);
    const int kind = hob_get_database_kind(observable_type);
    int status = TCL_OK;
    if (ztcl_get_global_kettric_variable_value("load_report_is_needed") == "1")
        status = reload_report(interp, kind);
    const HOB_COMPILER_DB design(kind);
    if (!design) return hob_report_no_compiler_db(interp, kind);
    hob_output_names(interp, hob_find_names(design->get_m_rooted_at(),
                                            {.filter = args.get_one_arg_option("filter"_option),
                                             .entity = args.get_one_arg_option("entity"_option),
                                             .library = args.get_one_arg_option("library"_option),
                                             .node_type = args.get_enum_arg_option("node_type"_option),
                                             .observable_type = observable_type}));
    return status;
}
