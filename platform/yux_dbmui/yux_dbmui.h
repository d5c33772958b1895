#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <yux_lox.h>
#include <zyl_ntfq.h>

// Lends the compiled design of the current revision to the windows that show or search it. GUI thread only.
class DBMUI_MANAGER : private NTFQ_NOTIFY_TARGET {
public:
    // The one manager, for every client.
    static DBMUI_MANAGER* get_dbmui_manager(int client);

    void register_managers(void* cmp_manager, void* name_mgr);
    // The current revision's design of that kind; null without a project or a compiled design. Give it back
    // with unget_lox_cmp_action_pt_instance: its names stay valid until then, or until the project closes.
    LOX_ACTION_PT_INSTANCE* get_lox_cmp_action_pt_instance(const char* requester, int kind, bool flag,
                                                           void* reserved);
    // Gives a design back and sets the pointer to null; a null one is accepted.
    void unget_lox_cmp_action_pt_instance(LOX_ACTION_PT_INSTANCE** instance, const char* requester);
    // The current revision; null without a project.
    const char* get_revision_name();

private:
    struct DESIGN {
        std::unique_ptr<LOX_ACTION_PT_INSTANCE> instance;
        std::int64_t file_time = 0;
        int borrowers = 0;
    };

    DBMUI_MANAGER() = default;
    bool on_ntfq_notify(int id, std::uint64_t data, bool ok) override;
    const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }

    std::map<std::pair<std::string, int>, DESIGN> m_designs; // by the file and the kind
};
