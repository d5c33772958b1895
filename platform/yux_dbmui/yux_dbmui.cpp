/*
 * Keeps one opened design for each pair of names file and kind, and counts how many callers hold
 * it. A request opens the design or reuses it, makes it the one that LOX_NAME_MGR looks up ids in,
 * and returns a bare pointer, while the map stays the owner. Giving it back only lowers the count.
 */
#include <yux_dbmui.h>
#include <yux_zeb.h>
#include <zyl_fio.h>

DBMUI_MANAGER* DBMUI_MANAGER::get_dbmui_manager(int /*client*/) {
    static DBMUI_MANAGER* const manager =
        new DBMUI_MANAGER; // windows give designs back until the process ends
    return manager;
}

void DBMUI_MANAGER::register_managers(void*, void*) {}

const char* DBMUI_MANAGER::get_revision_name() {
    const ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    return zeb->is_project_open() ? zeb->get_active_revision_name() : nullptr;
}

LOX_ACTION_PT_INSTANCE* DBMUI_MANAGER::get_lox_cmp_action_pt_instance(const char*, int kind, bool, void*) {
    const char* revision = get_revision_name();
    if (!revision) return nullptr;
    const std::string path = lox_get_names_path(revision);
    FIO_FILE_STATUS status;
    if (!FIO_FILE_SYSTEM::status(path, &status)) return nullptr;
    DESIGN& design = m_designs[{path, kind}];
    // Borrowers hold pointers into the design, so a new compilation shows when the last of them is done.
    if (design.borrowers == 0 && (!design.instance || design.file_time != status.modification_time)) {
        // A failed open leaves a null instance, so the next request tries again even if the file
        // time is the same.
        design.instance = LOX_ACTION_PT_INSTANCE::open(revision, kind);
        design.file_time = status.modification_time;
    }
    if (!design.instance) return nullptr;
    ++design.borrowers;
    // Needed on reuse too, as a design of another kind may have become the current one since this
    // one was opened.
    LOX_NAME_MGR::use_design(design.instance.get());
    return design.instance.get();
}

void DBMUI_MANAGER::unget_lox_cmp_action_pt_instance(LOX_ACTION_PT_INSTANCE** instance, const char*) {
    // The pointer is compared and not followed, as its design may have been destroyed when the
    // project closed.
    for (auto& [key, design] : m_designs)
        if (*instance && design.instance.get() == *instance && design.borrowers > 0) --design.borrowers;
    *instance = nullptr;
}

bool DBMUI_MANAGER::on_ntfq_notify(int id, std::uint64_t data, bool ok) {
    static const int closed = ntfq_get_message(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE);
    if (id == closed && data != 0) m_designs.clear(); // what was not given back too
    return ok;
}
