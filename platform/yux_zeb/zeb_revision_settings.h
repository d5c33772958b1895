#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>
#include <zeb_assignment.h>
#include <zeb_mgr_input_parameters.h>

// The assignments of one revision and their file, which holds one Tcl set command a line; of two that set the
// same the later holds. Lines that are none are kept as they are; nothing of the file is executed.
class ZEB_REVISION_SETTINGS {
public:
    ZEB_REVISION_SETTINGS(const std::string& name, const std::string& directory);

    const std::string& get_name() const { return m_name; }
    const std::string& get_path() const { return m_path; } // empty without a file
    const std::string& get_directory() const { return m_directory; }

    // A missing file counts as empty; false when it cannot be read.
    bool read();
    // What others have written to the file since then stays, unless it was changed here too.
    bool write();
    std::string get_text() const; // of the file that write() makes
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
    // The text as the file has it, which holds until the assignment changes.
    struct LINE {
        std::unique_ptr<ZEB_ASSIGNMENT> assignment; // null when the line is none
        std::string text;
    };

    void read_lines(const std::vector<std::string>& lines);
    long long get_file_time() const; // 0 without a file
    bool take_over_file();
    // Puts it in the place of the one that it replaces, else behind the others.
    ZEB_ASSIGNMENT* place(std::unique_ptr<ZEB_ASSIGNMENT> assignment, const std::string& text);
    // Equal for assignments that replace each other.
    static std::string get_key(const ZEB_ASSIGNMENT& assignment);
    static std::unique_ptr<ZEB_ASSIGNMENT> make_assignment(const ZEB_MGR_INPUT_PARAMETERS& request,
                                                           ZEB_ASSIGNMENT::KIND kind);

    std::string m_name, m_directory, m_path;
    std::vector<LINE> m_lines;
    std::unordered_map<std::string, ZEB_ASSIGNMENT*> m_by_key; // removed ones may still stand here
    bool m_changed = false;
    long long m_file_time = 0; // when the file was last read or written here
};
