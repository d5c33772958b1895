#pragma once

#include <yux_lox.h>

// Lends the compiled design of the current revision to the windows that show or search it.
class DBMUI_MANAGER {
public:
    // The one manager, for every client.
    static DBMUI_MANAGER* get_dbmui_manager(int client);

    void register_managers(void* cmp_manager, void* name_mgr);
    // The current revision's design of that kind; null without a project or a compiled design. Give it back
    // with unget_lox_cmp_action_pt_instance: its names stay valid until then.
    LOX_ACTION_PT_INSTANCE* get_lox_cmp_action_pt_instance(const char* requester, int kind, bool flag,
                                                           void* reserved);
    // Gives a design back and sets the pointer to null; a null one is accepted.
    void unget_lox_cmp_action_pt_instance(LOX_ACTION_PT_INSTANCE** instance, const char* requester);
    // The current revision; null without a project.
    const char* get_revision_name();

    DBMUI_MANAGER(const DBMUI_MANAGER&) = delete;
    DBMUI_MANAGER& operator=(const DBMUI_MANAGER&) = delete;

private:
    DBMUI_MANAGER() = default;
};
