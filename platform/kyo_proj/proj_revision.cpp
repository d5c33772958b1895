/*
 * Holds at most one loaded design with its kind and the name of the revision it was opened for.
 * That name is compared with the active one on a refresh, which drops a design left over from
 * another revision.
 */
#include <proj_revision.h>
#include <yux_zeb.h>

const char* PROJ_REVISION::get_revision_name() {
    return ZEB_MANAGER::get_zeb_manager()->get_active_revision_name();
}

LOX_CMP_ACTION_PT_INSTANCE* PROJ_REVISION::get_cap_inst(bool refresh) {
    // The design that was loaded is another revision's when the active one has changed since.
    if (m_design && refresh && m_name != get_revision_name()) uninit_lox_cmp_action_pt_instance();
    // Null after such a drop: the new revision's design is not loaded until
    // init_lox_cmp_action_pt_instance() is called. The object stays owned here.
    return m_design.get();
}

bool PROJ_REVISION::init_lox_cmp_action_pt_instance(void*, int kind) {
    m_name = get_revision_name();
    m_kind = kind;
    // The new design is opened before the assignment frees the former one.
    m_design = LOX_CMP_ACTION_PT_INSTANCE::open(m_name, kind);
    return m_design != nullptr;
}

void PROJ_REVISION::uninit_lox_cmp_action_pt_instance() {
    m_design.reset();
    m_kind = LOX_ACTION_PT_INSTANCE::DEFAULT;
}

bool PROJ_REVISION::init_name_mgr(LOX_CMP_ACTION_PT_INSTANCE* instance) {
    LOX_NAME_MGR::use_design(instance);
    return true;
}

void PROJ_REVISION::uninit_name_mgr(bool, bool prepared) {
    // `prepared` is what init_name_mgr() returned, so a caller that prepared nothing leaves the
    // manager's design in place.
    if (prepared) LOX_NAME_MGR::use_design(nullptr);
}
