#pragma once

#include <proj_revision.h>
#include <proj_status.h>
#include <string>
#include <vector>
#include <zyl_fio.h>

class MSG_REPORT;

// The open project.
class PROJ_PROJECT_BASE {
public:
    enum class COMPANION_STATUS { NONE, PRESENT };

    virtual ~PROJ_PROJECT_BASE() = default;

    virtual FIO_PATH get_project_file() = 0;
    // With its final separator.
    virtual std::string get_directory() = 0;
    virtual std::string get_name() = 0;
    virtual std::string get_database_directory() = 0;
    virtual std::string get_revision() = 0;
    virtual bool has_revision(const std::string& name) = 0;
    virtual PROJ_STATUS add_revision(const std::string& name) = 0;
    // Null when the project has no revision.
    virtual PROJ_REVISION* get_active_revision_object() = 0;
    virtual bool has_read_only_settings() = 0;
    // The global assignment of that type, "" when absent.
    virtual std::string get_variable_value(int variable) = 0;
    // 0 when the revision can be switched, 1 while a flow runs.
    virtual int check_ready_to_switch(bool, bool, bool, bool) = 0;
    // 1 open, 2 open but read-only.
    virtual int get_state() = 0;
    // Adds the file to the revision's source files unless it is there already. False when the settings cannot
    // be changed or written.
    virtual bool add_file(const std::string& path) = 0;
    virtual bool save() = 0;
    // Sink for flow messages, not owned. Set before every flow; read it only while a flow runs.
    virtual void set_report(MSG_REPORT* report) = 0;
    virtual MSG_REPORT* get_report() = 0;
    // Returns and forgets the extra arguments of the next flow.
    virtual std::vector<std::string> take_pending_flow_arguments() = 0;
    virtual bool flow_is_active() = 0;

    // Told by the library that runs flows, and by the shell from when it asks for one.
    static void set_flow_active(bool active);
};

// Operations on projects by name. Names may be relative and without extension.
class PROJ_PROJECT : public PROJ_PROJECT_BASE {
public:
    // The extensions of what the compiler finds by a revision's name. It goes wherever the revision goes.
    static constexpr const char* REVISION_INPUTS[] = {".sdc", ".parts", ".names", ".sim.vcd"};
    // Whether there is one at that path, also a link to what can't be reached now.
    static bool has_input(const std::string& path);
    static bool have_same_bytes(const std::string& first, const std::string& second);

    // Null when no project is open.
    static PROJ_PROJECT* get_current();
    static bool exists(const std::string& project);
    // The full path of the project's file. Names may hold dots of their own.
    static FIO_PATH to_project_file(const std::string& project);
    // Writes the project file and, when asked, a revision, named after the project when empty; opens nothing.
    static PROJ_STATUS create(const std::string& project, const std::string& revision, bool with_revision);
    // An empty revision means the project's current one. `force` opens a project that is open elsewhere.
    static PROJ_STATUS open(const std::string& project, const std::string& revision, bool force);
    // What of its files would keep the revision from being opened, or PROJ_SUCCESS. Their contents stay.
    static PROJ_STATUS check_files(const FIO_PATH& project, const std::string& revision);
    // Deletes the revision's database when another version wrote it.
    static PROJ_STATUS set_active_revision(const std::string& revision);
    // PROJ_OTHER_VERSION with that version's text when another version wrote the revision's database.
    static PROJ_STATUS check_database_and_setting_files(const std::string& project, std::string* version,
                                                        const std::string& revision);
    // Whether a project or revision may not have this name; `which` gets the first bad character.
    static bool contains_illegal_characters(const std::string& name, std::string* which = nullptr);
    // The name of another project in the open one's directory that has a revision of that name, and so the
    // same settings file; or an empty text. What can't be read counts as one that has it.
    static std::string find_sharing_project(const std::string& revision);
    // Adds a revision, with the settings of the other one unless that has no name, and with copies of what
    // the compiler finds by its name, such as its timing constraints. Files that the revision has already
    // stay, which a warning tells. False when that failed, and nothing is left of it; `unwritten` gets the
    // path of a copy that can't be written, else the settings' manager knows the reason.
    static bool add_revision_based_on(const std::string& based_on, const std::string& revision,
                                      std::string* unwritten);
    // Writes a project with the one revision and its settings. Source files are copied along or stay where
    // they are. Analyzer sessions below the project's directory are copied also without them, but then one
    // that the target has stays. `files` gets the paths of those copied. PROJ_ACCESS_DENIED also for the
    // project's own directory, and without `overwrite` when one of the files to be written exists and is
    // another.
    static PROJ_STATUS copy_project(const std::string& directory, const std::string& name,
                                    const std::string& revision, bool copy_source,
                                    std::vector<std::string>* files, bool overwrite = true);
    static void set_archived_files_list(std::vector<std::string>* files);
};
