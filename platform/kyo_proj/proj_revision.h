#pragma once

#include <memory>
#include <string>
#include <yux_lox.h>

// The current revision. Command-line programs load one compiled design at a time into it.
class PROJ_REVISION {
public:
    PROJ_REVISION() = default;
    PROJ_REVISION(const PROJ_REVISION&) = delete;
    PROJ_REVISION& operator=(const PROJ_REVISION&) = delete;

    const char* get_revision_name();

    // Kind of the loaded design, the default kind without one.
    int get_netlist_type() const { return m_kind; }
    // The loaded design; null before it is loaded and when the revision was not compiled.
    LOX_CMP_ACTION_PT_INSTANCE* get_cap_inst(bool refresh);
    bool init_lox_cmp_action_pt_instance(void* reserved, int kind);
    void uninit_lox_cmp_action_pt_instance();
    // True when this call prepared the name manager for the design.
    bool init_name_mgr(LOX_CMP_ACTION_PT_INSTANCE* instance);
    void uninit_name_mgr(bool flag, bool prepared);

private:
    std::string m_name;
    int m_kind = LOX_ACTION_PT_INSTANCE::DEFAULT;
    std::unique_ptr<LOX_CMP_ACTION_PT_INSTANCE> m_design;
};
