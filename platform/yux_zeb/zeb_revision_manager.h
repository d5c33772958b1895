#pragma once

#include <memory>
#include <string>
#include <vector>
#include <zeb_assignment.h>
#include <zeb_mgr_input_parameters.h>

class ZEB_MANAGER;
class ZEB_REVISION_SETTINGS;

// The settings of one revision. Requests select by type, section, entity, source and target; empty texts
// select assignments without them. GUI thread only: the locks are marks that keep nested users apart.
class ZEB_REVISION_MANAGER {
public:
    enum ERROR_STATUS : int {
        NO_ERROR_STATUS = 0,
        SUCCESS = 1,
        SETTINGS_FILE_MISSING = 3,
        SUCCESS_UNCHANGED = 5,
        NOT_READ_LOCKED = 6,
        NOT_WRITE_LOCKED = 7,
        ILLEGAL_ASSIGNMENT = 10,
        ILLEGAL_PARAMETER = 11,
        ILLEGAL_ENTITY = 12,
        ILLEGAL_SECTION = 13,
        ILLEGAL_TARGET = 14,
        ILLEGAL_SOURCE = 15,
        ILLEGAL_VALUE = 16,
        UNKNOWN_ERROR = 42,
        FILE_NOT_WRITTEN = 43, // the project's manager knows which file and why
        FILE_NOT_READ = 44,    // likewise
    };
    using PARAMS = ZEB_MGR_INPUT_PARAMETERS;
    using ASSIGNMENTS = std::vector<ZEB_ASSIGNMENT*>;

    virtual ~ZEB_REVISION_MANAGER();
    ZEB_REVISION_MANAGER(const ZEB_REVISION_MANAGER&) = delete;
    ZEB_REVISION_MANAGER& operator=(const ZEB_REVISION_MANAGER&) = delete;

    // Empty without a revision.
    const char* get_active_revision_name() const;
    // Full path of the settings file.
    const char* get_active_revision_path() const;

    // A read lock is always granted, and shows what the file holds now; a write lock is refused while
    // somebody only reads. Locks nest.
    bool read_lock();
    bool write_lock(bool flag);
    bool read_unlock();
    // The outermost unlock with `write_files` writes what changed and sends NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED.
    // False when no lock was held or the files cannot be written, which takes back what would have been.
    bool write_unlock(bool write_files);
    bool is_read_locked() const { return m_read_locks > 0; }
    bool is_write_locked() const { return m_write_locks > 0; }

    // Why the last refused operation was refused.
    ERROR_STATUS get_last_error_status() const { return m_last_error; }
    // 0 ignore file-path errors, 1 always warn on a family conflict, 2 no message for removed arguments.
    void set_bool_data(int number, bool on);
    void set_bypass_project_open_failure_status(bool on);

    // Null, 0 or false when absent. Only the first also finds an assignment that is ignored.
    ZEB_ASSIGNMENT* get_global_assignment_ptr(PARAMS* request);
    const char* get_global_assignment(PARAMS* request);
    const char* get_global_unmodified_assignment(PARAMS* request);
    int get_global_enum_assignment(PARAMS* request);
    bool get_bool_assignment(PARAMS* request);

    // Matching assignments in file order, without the removed ones; a null request stands for all of the
    // kind.
    void get_global_assignment_coll(PARAMS* request, ASSIGNMENTS* found, bool flag);
    void get_instance_assignment_coll(PARAMS* request, ASSIGNMENTS* found);
    // Parameters; an empty entity stands for all.
    void get_freeform_assignment_coll(ASSIGNMENTS* found, const char* entity);
    void get_assignment_coll(PARAMS* request, ASSIGNMENTS* found, bool flag);
    // The files that the settings file names in "source" lines; true also when there are none.
    bool get_list_of_include_files(std::vector<std::string>* names);
    // One assignment for each variable that has a default value.
    ASSIGNMENTS::const_iterator get_assignment_defaults_begin_iter();
    ASSIGNMENTS::const_iterator get_assignment_defaults_end_iter();

    // The stored assignment, or null when refused (see get_last_error_status): no write lock, an unknown
    // type, or a section, entity, target, source or value that the type does not take.
    ZEB_ASSIGNMENT* set_global_assignment(PARAMS* request);
    ZEB_ASSIGNMENT* set_global_bool_assignment(PARAMS* request) { return set_global_assignment(request); }
    ZEB_ASSIGNMENT* set_global_enum_assignment(PARAMS* request) { return set_global_assignment(request); }
    ZEB_ASSIGNMENT* set_instance_assignment(PARAMS* request);
    ZEB_ASSIGNMENT* set_freeform_assignment(PARAMS* request);

    // Remove what the request selects, with a value only assignments of that value. False when nothing did.
    bool remove_global_assignment(PARAMS* request);
    bool remove_instance_assignment(PARAMS* request);
    bool remove_freeform_assignment(PARAMS* request);
    void remove_all_assignments_of_type(ZEB_VARIABLE_TYPE_ENUM type);

    void set_default_status(ZEB_ASSIGNMENT* assignment, bool is_default);
    // The different sections of that kind that hold assignments; false when there are none.
    bool get_list_of_section_identifiers(int kind, std::vector<std::string>* names, const char* reserved);

protected:
    friend class ZEB_MANAGER;

    explicit ZEB_REVISION_MANAGER(ZEB_MANAGER* project);
    void set_settings(std::shared_ptr<ZEB_REVISION_SETTINGS> settings);
    // Notes the status and returns false.
    bool fail(ERROR_STATUS status);
    bool fail_to_write(const std::string& path);
    bool fail_to_read(const std::string& path);
    void reset_locks();
    // Writes what changed, together with what others have written to the file.
    bool write(ZEB_REVISION_SETTINGS* settings);
    using SETTINGS = std::vector<ZEB_REVISION_SETTINGS*>;
    // What the write lock covers.
    virtual SETTINGS get_locked_settings() const;
    virtual bool write_changed_files(const SETTINGS& all);
    void take_back_changes(const SETTINGS& all);

    ZEB_MANAGER* m_project;
    std::shared_ptr<ZEB_REVISION_SETTINGS> m_settings; // never null
    ERROR_STATUS m_last_error = NO_ERROR_STATUS;

private:
    ZEB_ASSIGNMENT* find_global_assignment(const PARAMS& request, bool with_ignored) const;
    ZEB_ASSIGNMENT* store(const PARAMS& request, ZEB_ASSIGNMENT::KIND kind);
    bool remove(const PARAMS& request, ZEB_ASSIGNMENT::KIND kind);
    void collect(const PARAMS* request, ASSIGNMENTS* found, bool (*wanted)(const ZEB_ASSIGNMENT&));

    int m_read_locks = 0;
    int m_write_locks = 0;
    bool m_write_wanted = false; // by one of the nested unlocks
};
