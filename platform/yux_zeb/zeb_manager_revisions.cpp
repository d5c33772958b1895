/*
 * Lists, switches, adds, removes and exports the revisions of the open project, and lends out
 * managers for those beside the active one. The project file supplies the list of revisions and is
 * read again when the list is asked for, while m_loaded keeps one shared settings object per
 * revision. A change is checked first, then written to disk, and only then enters the manager's
 * own state, so that a failure leaves the active revision as it was. Settings that drop out move
 * to m_retired, since others may still point into them.
 */
#include "zeb_revision_settings.h"
#include <algorithm>
#include <zeb_manager.h>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_ntfq.h>

// The manager's operations on the project's revisions.

std::string ZEB_MANAGER::get_settings_path(const std::string& revision) const {
    return m_directory + revision + ".ksf";
}

// Callers take null as a failure and pass on m_last_error. An empty name gives new empty settings
// on each call, which are not kept in m_loaded.
std::shared_ptr<ZEB_REVISION_SETTINGS> ZEB_MANAGER::load_settings(const std::string& revision) {
    if (revision.empty()) return std::make_shared<ZEB_REVISION_SETTINGS>("", m_directory);
    if (const auto loaded = m_loaded.find(revision); loaded != m_loaded.end()) {
        // Settings in memory may hold unwritten changes, so they are brought up to date with their
        // file instead of being read anew.
        const std::shared_ptr<ZEB_REVISION_SETTINGS> settings = loaded->second;
        return take_over(settings.get()) ? settings : nullptr;
    }
    auto settings = std::make_shared<ZEB_REVISION_SETTINGS>(revision, m_directory);
    // Only settings that could be read enter m_loaded; after a failure the next call tries the
    // file again.
    if (settings->read()) return m_loaded[revision] = settings;
    fail_to_read(settings->get_path());
    return nullptr;
}

void ZEB_MANAGER::forget_settings(const std::string& revision) {
    const auto loaded = m_loaded.find(revision);
    if (loaded == m_loaded.end()) return;
    loaded->second->leave_file(); // who still writes to them must not bring it back
    // The move empties the pointer in the map, so leave_file has to come before it.
    m_retired.push_back(std::move(loaded->second));
    m_loaded.erase(loaded);
}

bool ZEB_MANAGER::get_list_of_revisions_for_project(NAMES* names) {
    *names = read_project_file().revisions;
    const auto active = std::ranges::find(*names, std::string(get_active_revision_name()));
    // The active revision need not be the file's first, as it can be switched without updating the
    // project file. With a, b, c and c active the result is c, a, b.
    if (active != names->end()) std::rotate(names->begin(), active, active + 1);
    return m_open;
}

bool ZEB_MANAGER::get_list_of_revisions_for_project(const char* project_file, NAMES* names) {
    ZEB_PROJECT_FILE file;
    const bool read = file.read(project_file);
    *names = std::move(file.revisions);
    return read;
}

bool ZEB_MANAGER::get_active_revision_for_project(const std::string& directory, const std::string& name,
                                                  const char*, std::string* revision) {
    NAMES names;
    if (!get_list_of_revisions_for_project(ZEB_PROJECT_FILE::find(directory, name).c_str(), &names) ||
        names.empty())
        return false;
    *revision = names.front();
    return true;
}

bool ZEB_MANAGER::is_revision_included_in_project(const char* name) {
    // Null is answered here, so callers must ask this before they make a string of the name.
    return name && read_project_file().has(name);
}

std::string ZEB_MANAGER::find_revision(const std::string& name) const {
    const NAMES revisions = read_project_file().revisions;
    const auto found = std::ranges::find_if(revisions, [&](const std::string& revision) {
        return gen_stricmp(revision.c_str(), name.c_str()) == 0;
    });
    // The answer has the project's own spelling: a search for TOP finds and returns Top.
    return found != revisions.end() ? *found : "";
}

bool ZEB_MANAGER::set_active_revision_name(const char* name, bool, bool update_project_file) {
    if (update_project_file && !take_over_project_file()) return false;
    if (!is_revision_included_in_project(name)) return fail(UNKNOWN_ERROR);
    auto settings = load_settings(name);
    if (!settings) return false;
    // The list is written before the switch, so a project file that cannot be written leaves the
    // old revision active. For c, the order a, b, c becomes c, a, b.
    if (update_project_file) {
        NAMES revisions = m_file.revisions;
        const auto place = std::ranges::find(revisions, std::string(name));
        std::rotate(revisions.begin(), place, place + 1);
        if (!set_revisions(std::move(revisions))) return false;
    }
    set_settings(std::move(settings));
    publish_project();
    return true;
}

ZEB_REVISION_MANAGER::ERROR_STATUS ZEB_MANAGER::add_revision_to_project(const char* name, bool based,
                                                                        const char* based_on) {
    const std::string revision = name;
    if (!take_over_project_file()) return m_last_error;
    if (!m_open || !ZEB_PROJECT_FILE::is_legal_name(revision) || m_file.has(revision))
        return m_last_error = UNKNOWN_ERROR;
    if (based && !is_revision_included_in_project(based_on)) return m_last_error = SETTINGS_FILE_MISSING;
    const auto original = based ? load_settings(based_on) : nullptr;
    if (based && !original) return m_last_error;
    // Settings still cached under this name are retired, so that late changes to them cannot reach
    // the new revision's file.
    forget_settings(revision);
    auto settings = std::make_shared<ZEB_REVISION_SETTINGS>(revision, m_directory);
    if (original) {
        settings->copy_from(*original);
    } else if (!settings->read()) { // a file of that name that lies there already becomes the revision's
        fail_to_read(settings->get_path());
        return m_last_error;
    }
    // Settings without a name are those made before the project had a revision; the first revision
    // inherits them before it is written.
    const bool is_first = m_settings->get_name().empty();
    if (is_first) settings->copy_from(*m_settings);
    // write skips unchanged settings, so without this an empty new revision would get no file.
    settings->mark_changed();
    // This has to be asked before writing. Only a file that was made here may be removed again
    // when the project file fails; one that lay there before must survive.
    const bool is_new_file = !m_transient && !FIO_FILE_SYSTEM::exists(settings->get_path());
    // The settings file comes before the project file, so the project never names a revision whose
    // file could not be written.
    if (!write(settings.get())) return m_last_error;
    NAMES revisions = m_file.revisions;
    revisions.push_back(revision);
    if (!set_revisions(std::move(revisions))) {
        if (is_new_file) FIO_FILE_SYSTEM::remove(settings->get_path());
        return m_last_error;
    }
    m_loaded[revision] = settings;
    if (is_first) {
        m_retired.push_back(m_settings);
        set_settings(settings);
        publish_project();
    }
    // A side manager may remain from an earlier revision of this name. It still holds retired
    // settings, so it gets the new ones.
    if (const auto side = m_side_revisions.find(revision); side != m_side_revisions.end())
        side->second.manager->set_settings(settings);
    ntfq_broadcast_notify(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED);
    // Set after the broadcast, so nothing its receivers do can change the answer.
    return m_last_error = SUCCESS;
}

ZEB_REVISION_MANAGER::ERROR_STATUS ZEB_MANAGER::remove_revision_from_project(const char* name,
                                                                             bool delete_file) {
    if (!take_over_project_file()) return m_last_error;
    // The first test also refuses null, which the string in the second could not take. The active
    // revision cannot be removed; another must be made active first.
    if (!is_revision_included_in_project(name) || std::string(name) == get_active_revision_name())
        return m_last_error = UNKNOWN_ERROR;
    const NAMES old_revisions = m_file.revisions;
    NAMES revisions = old_revisions;
    std::erase(revisions, name);
    if (!set_revisions(std::move(revisions))) return m_last_error;
    if (delete_file && !m_transient && !FIO_FILE_SYSTEM::remove_if_exists(get_settings_path(name))) {
        // The revision returns to the list because its file is still there. The failure is
        // recorded last, so that the status tells of this file.
        set_revisions(old_revisions);
        fail_to_write(get_settings_path(name));
        return m_last_error;
    }
    forget_settings(name);
    m_last_error = SUCCESS;
    ntfq_broadcast_notify(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED);
    return m_last_error;
}

bool ZEB_MANAGER::export_revision(const std::string& revision,
                                  const std::function<std::string(const std::string&)>& relocate,
                                  std::string* text) {
    const auto original =
        is_revision_included_in_project(revision.c_str()) ? load_settings(revision) : nullptr;
    if (!original) return false;
    // Relocation changes file names in place, so it works on a nameless copy and the loaded
    // settings keep theirs.
    ZEB_REVISION_SETTINGS copy("", "");
    copy.copy_from(*original);
    copy.relocate_files(relocate);
    *text = copy.get_text();
    return true;
}

ZEB_REVISION_MANAGER::ERROR_STATUS ZEB_MANAGER::load_side_revision_if_needed(const char* name) {
    if (!is_revision_included_in_project(name)) return m_last_error = SETTINGS_FILE_MISSING;
    // load_settings treats a missing file as empty, so it is caught here. A revision already in
    // memory passes without a file, as in transient mode it may not have one yet.
    if (m_loaded.count(name) == 0 && !FIO_FILE_SYSTEM::exists(get_settings_path(name)))
        return m_last_error = SETTINGS_FILE_MISSING;
    auto settings = load_settings(name);
    if (!settings) return m_last_error;
    SIDE_REVISION& side = m_side_revisions[name];
    // An existing side manager is kept and only gets its settings replaced, so pointers handed out
    // earlier stay valid.
    if (!side.manager) side.manager.reset(new ZEB_REVISION_MANAGER(this));
    side.manager->set_settings(std::move(settings));
    return m_last_error = SUCCESS;
}

ZEB_REVISION_MANAGER::ERROR_STATUS ZEB_MANAGER::retain_side_manager(const char* name,
                                                                    ZEB_REVISION_MANAGER** manager) {
    const ERROR_STATUS status = load_side_revision_if_needed(name);
    if (status != SUCCESS) return status;
    SIDE_REVISION& side = m_side_revisions[name];
    // Two retains need two releases. `manager` is set only on success.
    ++side.holds;
    *manager = side.manager.get();
    return status;
}

ZEB_REVISION_MANAGER::ERROR_STATUS ZEB_MANAGER::release_side_manager(const char* name) {
    const auto side = m_side_revisions.find(name);
    // The count cannot fall below 0: one release too many is refused.
    if (side == m_side_revisions.end() || side->second.holds == 0) return m_last_error = UNKNOWN_ERROR;
    --side->second.holds;
    return m_last_error = SUCCESS;
}

ZEB_REVISION_MANAGER::ERROR_STATUS ZEB_MANAGER::release_side_manager(ZEB_REVISION_MANAGER* manager) {
    // `name` stays valid during the call, because releasing lowers a count and erases nothing.
    for (const auto& [name, side] : m_side_revisions)
        if (side.manager.get() == manager) return release_side_manager(name.c_str());
    return m_last_error = UNKNOWN_ERROR;
}
