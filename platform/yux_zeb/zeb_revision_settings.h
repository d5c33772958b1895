#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>
#include <zeb_assignment.h>
#include <zeb_mgr_input_parameters.h>

// The assignments of one revision and their file, which holds one Tcl set command a line. Lines that are none
// are kept as they are; nothing of the file is executed.
class ZEB_REVISION_SETTINGS {
public:
    ZEB_REVISION_SETTINGS(const std::string& name, const std::string& directory);

    const std::string& get_name() const { return m_name; }
    const std::string& get_path() const { return m_path; } // empty without a file
    const std::string& get_directory() const { return m_directory; }

    // A missing file counts as empty; false when it cannot be read.
    bool read();
    bool write();
    // From now on they stay in memory.
    void leave_file() { m_path.clear(); }
    // Takes over what another revision's file would hold now.
    void copy_from(const ZEB_REVISION_SETTINGS& other);
    // Gives every file name and library directory the text that `relocate` answers for it.
    void relocate_files(const std::function<std::string(const std::string&)>& relocate);
    void mark_changed() { m_changed = true; }
    void sort_by_file_category();

    // The assignments that are not removed, in file order.
    std::vector<ZEB_ASSIGNMENT*> get_assignments() const;
    // Stores the request's value in the assignment that it selects, or in a new one.
    ZEB_ASSIGNMENT* store(const ZEB_MGR_INPUT_PARAMETERS& request, ZEB_ASSIGNMENT::KIND kind);
    // Whether the request selects exactly this assignment, its value aside.
    static bool selects(const ZEB_MGR_INPUT_PARAMETERS& request, const ZEB_ASSIGNMENT& assignment);
    // Names in the "source" lines of the file.
    std::vector<std::string> get_included_files() const;

    // One assignment for each variable with a default value.
    static const std::vector<ZEB_ASSIGNMENT*>& get_defaults();

private:
    // Either an assignment or a line that is kept.
    struct LINE {
        std::unique_ptr<ZEB_ASSIGNMENT> assignment;
        std::string text;
    };

    void read_line(const std::string& line);
    std::string get_text() const;
    static std::unique_ptr<ZEB_ASSIGNMENT> make_assignment(const ZEB_MGR_INPUT_PARAMETERS& request,
                                                           ZEB_ASSIGNMENT::KIND kind);

    std::string m_name, m_directory, m_path;
    std::vector<LINE> m_lines;
    bool m_changed = false;
};
