#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>
#include <zeb_project_file.h>
#include <zeb_revision_manager.h>

// The open project; as a revision manager it holds the settings of the active revision.
class ZEB_MANAGER : public ZEB_REVISION_MANAGER {
public:
    using NAMES = std::vector<std::string>;

    // The one manager, never null.
    static ZEB_MANAGER* get_zeb_manager();
    ~ZEB_MANAGER() override;

    bool is_project_open() const { return m_open; }
    // All empty without a project. The path is the directory with its final separator.
    const char* get_project_name() const { return m_name.c_str(); }
    const char* get_project_path() const { return m_directory.c_str(); }
    const char* get_project_full_path() const { return m_project_file.c_str(); }

    // An empty revision means the project's current one. False when the files cannot be read or the project
    // does not have the revision.
    bool open_project(const char* directory, const char* name, const char* revision, bool = false,
                      bool = false, bool = false, bool = false, bool = false);
    // With `write_files` changes are written first; false when that fails, and the project stays open. What
    // was set in a project without a revision makes one, or is told when its file is another's.
    bool close_project(bool write_files);
    // Writes changed files now; false with the error status set when one cannot be written.
    bool commit_files_to_disk(bool, bool);
    // The files that could not be written lately, and the last one of them.
    const NAMES& get_unwritten_files() const { return m_unwritten_files; }
    std::string get_unwritten_file() const {
        return m_unwritten_files.empty() ? "" : m_unwritten_files.back();
    }
    // What users are told after a refused lock, FILE_NOT_READ and FILE_NOT_WRITTEN, without a full stop.
    const std::string& get_failure() const { return m_failure; }
    // The same for a project or settings file that cannot be read.
    static std::string explain_unread_file(const std::string& path);
    // Whether it can; a missing one counts as empty.
    static bool can_read_file(const std::string& path);
    // Takes over what others have written to the active revision's file since it was read or written here,
    // and tells of it as a write does. What was changed here stays. False when the file cannot be read.
    bool take_over_settings_file() { return take_over(m_settings.get()); }
    // Writes the active revision's file, sorted by file category.
    bool write_revision_file_using_file_category_model();
    // Newest modification time of the project's and the active revision's files.
    long long get_latest_actual_time_of_files();
    // While on, changes stay in memory, also those of other projects.
    void set_transient_assignments_mode(bool on) { m_transient = on; }
    bool is_in_transient_assignments_mode() const { return m_transient; }

    // Revisions with the current one first.
    bool get_list_of_revisions_for_project(NAMES* names);
    bool get_list_of_revisions_for_project(const char* project_file, NAMES* names);
    // The current revision of a project that is not open; the text stays when it is unknown.
    bool get_active_revision_for_project(const std::string& directory, const std::string& name,
                                         const char* reserved, std::string* revision);
    bool is_revision_included_in_project(const char* name);
    // The revision of that name in any capitals, as some disks don't tell them apart; empty when there is
    // none.
    std::string find_revision(const std::string& name) const;
    // Reads the project file again. What others have written to it since then stays, unless it was changed
    // here too. False when they have left a merge unresolved.
    bool take_over_project_file();
    // False for a revision that the project does not have.
    bool set_active_revision_name(const char* name, bool flag, bool update_project_file);
    // Both send NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED. The new revision's settings file is written at once; with
    // `based` it starts with the other one's settings. Without an active revision it becomes that, and takes
    // over what was set before.
    ERROR_STATUS add_revision_to_project(const char* name, bool based, const char* based_on);
    ERROR_STATUS remove_revision_from_project(const char* name, bool delete_file);

    // What the revision's settings file would hold in another directory, where each file name gets the text
    // that `relocate` answers for it. False when its settings cannot be read.
    bool export_revision(const std::string& revision,
                         const std::function<std::string(const std::string&)>& relocate, std::string* text);

    // Other revisions beside the active one, by counted holds. A released manager stays until the
    // project closes.
    ERROR_STATUS load_side_revision_if_needed(const char* name);
    ERROR_STATUS retain_side_manager(const char* name, ZEB_REVISION_MANAGER** manager);
    ERROR_STATUS release_side_manager(const char* name);
    ERROR_STATUS release_side_manager(ZEB_REVISION_MANAGER* manager);

    // 0 when the project names no known family.
    int get_project_family_enum();
    const char* get_assignment_default_value(ZEB_VARIABLE_TYPE_ENUM type, const char* reserved, bool flag,
                                             int family);

    // Restrict what the collection operations give, until the filters are reset.
    void set_trait_filter(int trait) { m_trait_filter = trait; }
    void set_section_category_filter(int kind) { m_section_filter = kind; }
    void reset_filters() { m_trait_filter = m_section_filter = 0; }

    bool remove_all_assignments_in_section(const char* section, const char* entity);
    bool check_if_assignments_exist_for_section(int kind, const char* section);

private:
    friend class ZEB_REVISION_MANAGER;

    struct SIDE_REVISION {
        std::unique_ptr<ZEB_REVISION_MANAGER> manager;
        int holds = 0;
    };

    ZEB_MANAGER();
    // All but those that are locked beside the active revision.
    SETTINGS get_locked_settings() const override;
    SETTINGS get_all_settings() const;
    bool write_changed_files(const SETTINGS& all) override;
    bool take_over(ZEB_REVISION_SETTINGS* settings);
    bool keep_settings_without_revision();
    // The project file stays as it was when it cannot be written.
    bool set_revisions(NAMES revisions);
    bool write_project_file();
    bool passes_filters(const ZEB_ASSIGNMENT& assignment) const;
    std::string get_settings_path(const std::string& revision) const;
    // As its file has them now; null when that cannot be read. A missing file counts as empty.
    std::shared_ptr<ZEB_REVISION_SETTINGS> load_settings(const std::string& revision);
    void forget_settings(const std::string& revision);
    void forget_project();
    // Tells the general utilities of the project's directory, revision and libraries; the second after a
    // change of that type.
    void publish_project() const;
    void publish_libraries(ZEB_VARIABLE_TYPE_ENUM type) const;
    // What the project file holds now, with what was changed here; `written` gets the revisions without that.
    ZEB_PROJECT_FILE read_project_file(NAMES* written = nullptr) const;

    bool m_open = false;
    bool m_transient = false;
    int m_trait_filter = 0;
    int m_section_filter = 0;
    std::string m_name, m_directory, m_project_file;
    NAMES m_unwritten_files; // since changes were last written
    std::string m_failure;
    ZEB_PROJECT_FILE m_file;
    std::vector<std::string>
        m_written_revisions; // as the file had them when it was last read or written here
    std::map<std::string, std::shared_ptr<ZEB_REVISION_SETTINGS>> m_loaded;
    // Never emptied: scripts may still look at assignments.
    std::vector<std::shared_ptr<ZEB_REVISION_SETTINGS>> m_retired;
    std::map<std::string, SIDE_REVISION> m_side_revisions;
};
