#include "hob_compiler_db.h"

#include <kyo_proj.h>
#include <yux_dbmui.h>
#include <zyl_gen.h>
#include <zyl_msg.h>
#include <zyl_ztcl.h>

static constexpr char REQUESTER[] = "proj_get_names_caller";

static PROJ_REVISION* get_revision() {
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    MSG_CHECK(project != NULL, "HOB");
    PROJ_REVISION* revision = project->get_active_revision_object();
    MSG_CHECK(revision != NULL, "HOB");
    return revision;
}

LOX_CMP_ACTION_PT_INSTANCE* hob_find_compiler_db(int kind, bool refresh) {
    PROJ_REVISION* revision = get_revision();
    if (gen_get_is_kettric_exe())
        return DBMUI_MANAGER::get_dbmui_manager(0)->get_lox_cmp_action_pt_instance(REQUESTER, kind, false,
                                                                                   nullptr);
    LOX_CMP_ACTION_PT_INSTANCE* loaded = revision->get_cap_inst(refresh);
    if (revision->get_netlist_type() == kind) return loaded;
    if (loaded) revision->uninit_lox_cmp_action_pt_instance();
    return nullptr;
}

LOX_CMP_ACTION_PT_INSTANCE* hob_open_compiler_db(int kind, bool refresh) {
    LOX_CMP_ACTION_PT_INSTANCE* instance = hob_find_compiler_db(kind, refresh);
    if (instance || gen_get_is_kettric_exe()) return instance;
    get_revision()->init_lox_cmp_action_pt_instance(nullptr, kind);
    return hob_find_compiler_db(kind, false);
}

void hob_close_compiler_db(LOX_CMP_ACTION_PT_INSTANCE* instance, int kind, bool refresh) {
    if (!instance) instance = hob_find_compiler_db(kind, refresh);
    if (!instance) return;
    if (gen_get_is_kettric_exe())
        DBMUI_MANAGER::get_dbmui_manager(0)->unget_lox_cmp_action_pt_instance(&instance, REQUESTER);
    else
        get_revision()->uninit_lox_cmp_action_pt_instance();
}

int hob_report_no_compiler_db(Tcl_Interp* interp, int kind) {
    const char* revision = get_revision()->get_revision_name();
    if (kind == LOX_CMP_ACTION_PT_INSTANCE::POST_ASSEMBLER)
        ztcl_error_msg(interp,
                       "ERROR: Post-Assembler compiler database does not exist for revision name: %s. Run "
                       "Assembler (kettric_asm) with the specified revision name before using this Tcl "
                       "command.",
                       revision);
    else
        ztcl_error_msg(
            interp,
            "ERROR: Compiler database does not exist for revision name: %s. At the minimum, run "
            "Analysis & Synthesis (kettric_map) with the specified revision name before using this "
            "Tcl command.",
            revision);
    return TCL_ERROR;
}

HOB_COMPILER_DB::HOB_COMPILER_DB(int kind, bool refresh)
    : m_kind(kind)
    , m_refresh(refresh)
    , m_instance(hob_open_compiler_db(kind, refresh))
    , m_prepared(m_instance && !gen_get_is_kettric_exe() && get_revision()->init_name_mgr(m_instance)) {}

HOB_COMPILER_DB::~HOB_COMPILER_DB() {
    if (!m_instance) return;
    if (gen_get_is_kettric_exe())
        hob_close_compiler_db(m_instance, m_kind, m_refresh);
    else
        get_revision()->uninit_name_mgr(true, m_prepared);
}
