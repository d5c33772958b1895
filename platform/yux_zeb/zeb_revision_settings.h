#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>
#include <zeb_assignment.h>
#include <zeb_mgr_input_parameters.h>
#include <zyl_fio.h>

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
    // Takes over what others have written to the file since then, unless it was changed here too; `is_taken`
    // tells whether there was anything. False when the file cannot be read.
    bool take_over_file(bool* is_taken = nullptr);
    bool has_changed() const { return m_changed; }
    bool write();
    std::string get_text() const; // of the file that write() makes
    // From now on they stay in memory.
    void leave_file() { m_path.clear(); }
    // Takes over what another revision's file would hold now.
    void copy_from(const ZEB_REVISION_SETTINGS& other);
    // Gives every file name and library directory the text that `relocate` answers for it.
    void relocate_files(const std::function<std::string(const std::string&)>& relocate);
    // The file is to be written, whatever is taken back.
    void mark_changed() { m_changed = m_was_changed = true; }
    void sort_by_file_category();

    // Called before an assignment changes.
    void begin_change(ZEB_ASSIGNMENT* assignment);
    // What has changed since one of the two was called last stays, or is undone.
    void keep_changes();
    void take_back_changes();

    // The assignments that are not removed, in file order.
    std::vector<ZEB_ASSIGNMENT*> get_assignments() const;
    // Stores the request's value in the assignment that it selects, or in a new one. Nothing changes when the
    // file says the same already.
    ZEB_ASSIGNMENT* store(const ZEB_MGR_INPUT_PARAMETERS& request, ZEB_ASSIGNMENT::KIND kind);
    // Whether the request selects exactly this assignment, its value aside.
    static bool selects(const ZEB_MGR_INPUT_PARAMETERS& request, const ZEB_ASSIGNMENT& assignment);
    // Names in the "source" lines of the file.
    std::vector<std::string> get_included_files() const;

    // One assignment for each variable with a default value.
    static const std::vector<ZEB_ASSIGNMENT*>& get_defaults();

private:
    struct LINE {
        std::unique_ptr<ZEB_ASSIGNMENT> assignment; // null when the line is none
        std::string text;                           // of a line that is none
    };
    struct CHANGE {
        ZEB_ASSIGNMENT* assignment; // one of m_lines
        ZEB_ASSIGNMENT before;      // what it was, and is again when the change is taken back
    };

    void read_lines(const std::vector<std::string>& lines);
    FIO_FILE_STATUS get_file_status() const; // without a file all zero
    // The one that an assignment of that key replaces, else a new one behind the others, which counts as
    // removed until it has a value.
    ZEB_ASSIGNMENT* find_place(const std::string& key);
    void fill_keys();
    // Equal for assignments that replace each other.
    static std::string get_key(const ZEB_ASSIGNMENT& assignment);
    static ZEB_ASSIGNMENT make_assignment(const ZEB_MGR_INPUT_PARAMETERS& request, ZEB_ASSIGNMENT::KIND kind);

    std::string m_name, m_directory, m_path;
    std::vector<LINE> m_lines;
    std::unordered_map<std::string, ZEB_ASSIGNMENT*> m_by_key; // removed ones may still stand here
    bool m_changed = false;        // since the file was last read or written here, so write() has to write it
    std::vector<CHANGE> m_changes; // those that may still be taken back, the oldest first
    bool m_was_changed = false;    // what m_changed was before them, and is again without them
    FIO_FILE_STATUS m_file;        // as it was last read or written here; others' changes make another
};
