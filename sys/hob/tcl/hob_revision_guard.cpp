/*
 * Gives a command the locked settings manager of the revision that it asks for and puts everything
 * back afterwards. Taking the guard chooses between the main manager and one beside it, locks it
 * and, if need be, switches the active revision; HOB_MGR_STATE notes each of these steps, so that
 * the release undoes just those. HOB_KSF_MODE keeps such a state from its start to its end, and
 * guards taken meanwhile fall back on its revision. A notification target ends the mode before the
 * project closes, and stops the closing when that fails. A release has to follow a failed take,
 * too, since part of the work may be done by then.
 */
#include "hob_revision_guard.h"

#include "hob_command_support.h"
#include "hob_prj_ui_mgr.h"
#include "hob_process.h"
#include "hob_zeb_status.h"

#include <zyl_msg.h>
#include <zyl_ntfq.h>
#include <zyl_ztcl.h>

namespace {

constexpr int WRITE_GUARD_DATA = 1; // on while a command writes

// Notes whether the guard got a lock of its own; false when it is refused one.
bool lock(HOB_MGR_STATE& state) {
    // A write lock also serves a reader, but a read lock doesn't serve a writer. need_to_unlock
    // stays false here, which leaves the lock to its holder.
    if (state.mgr->is_write_locked() || (state.read_only && state.mgr->is_read_locked())) return true;
    state.need_to_unlock = state.read_only ? state.mgr->read_lock() : state.mgr->write_lock(false);
    if (!state.need_to_unlock)
        ztcl_error_msg(
            state.interp,
            "ERROR: Can't lock the settings of revision: %s. Try again when the operation that uses "
            "them has finished.",
            state.current_revision.c_str());
    return state.need_to_unlock;
}

bool unlock(const HOB_MGR_STATE& state) {
    if (!state.need_to_unlock) return true;
    // A lock that is gone by now counts as released, so only a refused unlock gives false.
    return state.read_only ? !state.mgr->is_read_locked() || state.mgr->read_unlock()
                           : !state.mgr->is_write_locked() || state.mgr->write_unlock(true);
}

int report_last_error(const HOB_MGR_STATE& state, ZEB_REVISION_MANAGER* mgr) {
    // The manager is passed separately, because the main one can refuse before state.mgr is set.
    return hob_report_refusal(state.interp, mgr, {.revision = state.current_revision});
}

} // namespace

int hob_take_revision_guard(HOB_MGR_STATE& state) {
    ZEB_MANAGER* main = hob_get_zeb_manager();
    if (!main->is_project_open()) return hob_report_no_project(state.interp);
    // With the mode on for "fast", "top" active and no name given, the command works on "fast"
    // beside "top". A name that the command gives is kept. HOB_KSF_MODE::start passes by here, as
    // the mode isn't on yet.
    if (const HOB_KSF_MODE& mode = HOB_KSF_MODE::get(); mode.is_on()) {
        if (state.current_revision.empty()) state.current_revision = mode.get_revision();
        state.revision_given = true;
    }
    const std::string active = main->get_active_revision_name();
    if (state.current_revision.empty()) state.current_revision = active;
    const bool is_other = state.current_revision != active;
    if (is_other) main->take_over_project_file(); // where others may just have added it
    if (is_other && !main->is_revision_included_in_project(state.current_revision.c_str()))
        return hob_report_not_included(state.interp, state.current_revision);

    // If "top" is active and "fast" is wanted, a given name or a running process leads to a side
    // manager. Otherwise the main manager is used and switched to "fast" below.
    if (is_other && (state.revision_given || HOB_PROCESS::is_any_running())) {
        const int status = hob_report_zeb_status(
            state.interp, main->retain_side_manager(state.current_revision.c_str(), &state.mgr),
            {.revision = state.current_revision});
        if (status != TCL_OK) return status;
    } else if (main->take_over_settings_file()) {
        state.mgr = main;
    } else {
        return report_last_error(state, main);
    }
    // Set ahead of the lock. If that is refused, state.mgr is set already, and the release that
    // has to follow turns this off again.
    if (!state.read_only) state.mgr->set_bool_data(WRITE_GUARD_DATA, true);
    if (!lock(state)) return TCL_ERROR;
    // The switch comes after the lock, so the active revision changes only under it.
    if (is_other && state.mgr == main) {
        if (!main->set_active_revision_name(state.current_revision.c_str(), true, false))
            return report_last_error(state, main);
        // Noted only after the switch has worked; otherwise the release would switch back what
        // never changed.
        state.need_to_reset_revision = true;
        state.original_revision = active;
    }
    MSG_CHECK(state.current_revision == state.mgr->get_active_revision_name(), "HOB");
    return TCL_OK;
}

int hob_release_revision_guard(HOB_MGR_STATE& state) {
    // Nothing was taken, or it was released before; a repeated release does nothing.
    if (!state.mgr) return TCL_OK;
    ZEB_MANAGER* main = hob_get_zeb_manager();
    bool done = true;
    // Undone in reverse order: the revision is switched back while the lock is still held.
    if (state.need_to_reset_revision)
        done = main->set_active_revision_name(state.original_revision.c_str(), true, false);
    // unlock() is the left operand so that it also runs when the switch back has failed.
    done = unlock(state) && done;
    // The report reads from state.mgr, so it comes before a side manager is released.
    const int status = done ? TCL_OK : report_last_error(state, state.mgr);
    if (!state.read_only) state.mgr->set_bool_data(WRITE_GUARD_DATA, false);
    if (state.mgr != main) main->release_side_manager(state.mgr);
    state.mgr = nullptr;
    return status;
}

// The state is a copy, so the bookkeeping ends with this call. The release also follows a refused
// guard, and its status counts only when all before it went well.
int hob_run_with_guard(HOB_MGR_STATE state, const std::function<int(ZEB_REVISION_MANAGER* mgr)>& work) {
    int status = hob_take_revision_guard(state);
    if (status == TCL_OK) status = work(state.mgr);
    const int released = hob_release_revision_guard(state);
    return status == TCL_OK ? released : status;
}

// --- the mode ---

namespace {

// Ends the mode before its project closes, which stays open when the settings can't be written.
class PROJECT_CLOSING : public NTFQ_NOTIFY_TARGET {
public:
    const NTFQ_MESSAGE_MAP* get_message_map() const override {
        // Static because the caller gets a pointer to the map, which points to the entries. The
        // empty entry ends the table.
        static const NTFQ_MESSAGE_ENTRY entries[] = {
            {ntfq_get_message(NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE), end_mode}, {}};
        static const NTFQ_MESSAGE_MAP map{nullptr, entries};
        return &map;
    }

private:
    static bool end_mode(NTFQ_NOTIFY_TARGET*, std::uint64_t, bool ok) {
        // When the close is refused already, the mode stays on, as the project remains open.
        if (!ok || HOB_KSF_MODE::get().end() == TCL_OK) return ok;
        if (MSG_DISPLAY::m_no_msg_box) // the script has the reason as a result
            MSG_FAILURES::add(Tcl_GetStringResult(ztcl_get_interpreter()));
        else
            HOB_PRJ_UI_MGR::tell_unsaved_settings();
        return false;
    }
};

} // namespace

HOB_KSF_MODE& HOB_KSF_MODE::get() {
    static HOB_KSF_MODE mode;
    return mode;
}

int HOB_KSF_MODE::start(Tcl_Interp* interp, const std::string& revision, const std::string& ip_file,
                        const std::string& simulation_ip_file) {
    static const PROJECT_CLOSING closing;
    // Replaces the whole state, including the notes of an earlier guard, so the mode has to be off
    // at this point.
    m_guard = {.interp = interp,
               .read_only = false,
               .revision_given = !revision.empty(),
               .current_revision = revision};
    if (const int status = hob_take_revision_guard(m_guard); status != TCL_OK) {
        hob_release_revision_guard(m_guard);
        return status;
    }
    // Not earlier, because hob_take_revision_guard asks whether the mode is on. The revision is
    // read from the guard, where the active one has replaced an empty name.
    m_on = true;
    m_revision = m_guard.current_revision;
    m_ip_file = ip_file;
    // An IP file takes precedence; the one for simulation counts only without it.
    if (ip_file.empty()) m_simulation_ip_file = simulation_ip_file;
    return TCL_OK;
}

int HOB_KSF_MODE::end() {
    if (!m_on) return TCL_OK;
    // Off before the release and whatever comes of it; the next call returns TCL_OK at once.
    m_on = false;
    m_revision.clear();
    m_ip_file.clear();
    m_simulation_ip_file.clear();
    return hob_release_revision_guard(m_guard);
}
