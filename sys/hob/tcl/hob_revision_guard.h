#pragma once

#include <functional>
#include <string>
#include <tcl.h>
#include <yux_zeb.h>

// The settings that one command works on: locked, and those of the revision that it asks for. Fill in the
// first four fields, take, work on `mgr` when that succeeded, and release in any case.
struct HOB_MGR_STATE {
    Tcl_Interp* interp = nullptr;
    bool read_only = true;
    // Another revision than the active one is reached beside it when the caller named it, or while an
    // acquisition needs the device of the active one; else the active revision is switched until the release.
    bool revision_given = false;
    std::string current_revision = {}; // empty for the active one, whose name takes its place

    bool need_to_unlock = false;
    bool need_to_reset_revision = false;
    std::string original_revision = {};
    ZEB_REVISION_MANAGER* mgr = nullptr;
};

// Both return the Tcl status, with a message on failure. A lock that somebody holds is used as it is and
// stays.
int hob_take_revision_guard(HOB_MGR_STATE& state);
int hob_release_revision_guard(HOB_MGR_STATE& state);
// Both around `work`, which runs with the settings' manager when the guard is granted. The first failure
// decides the status.
int hob_run_with_guard(HOB_MGR_STATE state, const std::function<int(ZEB_REVISION_MANAGER* mgr)>& work);

// A batch of commands that write to one revision under one lock.
class HOB_KSF_MODE {
public:
    static HOB_KSF_MODE& get();

    bool is_on() const { return m_on; }
    // What commands that name none work on while the mode is on.
    const std::string& get_revision() const { return m_revision; }
    const std::string& get_ip_file() const { return m_ip_file; }
    const std::string& get_simulation_ip_file() const { return m_simulation_ip_file; }

    // Both return the Tcl status, with a message on failure. Ending it when it is off does nothing.
    int start(Tcl_Interp* interp, const std::string& revision, const std::string& ip_file,
              const std::string& simulation_ip_file);
    int end();

private:
    HOB_KSF_MODE() = default;

    bool m_on = false;
    std::string m_revision;
    std::string m_ip_file;
    std::string m_simulation_ip_file;
    HOB_MGR_STATE m_guard;
};
