/*
 * Gives one revision's settings: the active one through the shared manager, once that has taken
 * over the file, others through a side manager held for this object's lifetime.
 */
#include "flow_revision_settings.h"
#include <yux_zeb.h>

FLOW_REVISION_SETTINGS::FLOW_REVISION_SETTINGS(const std::string& revision) {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    if (revision != zeb->get_active_revision_name())
        zeb->retain_side_manager(revision.c_str(), &m_manager);
    else if (zeb->take_over_settings_file())
        m_manager = zeb;
}

FLOW_REVISION_SETTINGS::~FLOW_REVISION_SETTINGS() {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    // The shared manager was not retained here, so it must not be released.
    if (m_manager && m_manager != zeb) zeb->release_side_manager(m_manager);
}

std::string FLOW_REVISION_SETTINGS::get_value(int variable) const {
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(variable);
    const char* value = m_manager ? m_manager->get_global_assignment(&request) : nullptr;
    return value ? value : "";
}
