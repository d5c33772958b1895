#pragma once

#include <lox_instance_name.h>
#include <lox_source.h>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// One opened design: the names of a revision as one step of the compilation sees them.
class LOX_ACTION_PT_INSTANCE {
public:
    // Which compiled database.
    enum PDB_FILE_TYPE : int {
        POST_FITTING = 0,
        PRE_SYNTHESIS = 3,
        POST_SYNTHESIS = 4,
        POST_ASSEMBLER = 9,
        DEFAULT = 12,
        POST_FITTER = 15,
    };
    using FILE_ITERATOR = std::vector<LOX_SOURCE_FILE*>::const_iterator;

    // Reads the revision's names from the database directory; null when it was not compiled.
    static std::unique_ptr<LOX_ACTION_PT_INSTANCE> open(const std::string& revision, int kind);
    // All names of any such file, for a look that nobody else hears of; null when it names no root. Tells the
    // first line that has a mistake, too. Any thread may do so.
    static std::unique_ptr<LOX_ACTION_PT_INSTANCE> read(const std::string& path, std::string* mistake);
    ~LOX_ACTION_PT_INSTANCE();
    LOX_ACTION_PT_INSTANCE(const LOX_ACTION_PT_INSTANCE&) = delete;
    LOX_ACTION_PT_INSTANCE& operator=(const LOX_ACTION_PT_INSTANCE&) = delete;

    // The root instance, never null.
    LOX_INSTANCE_NAME* get_m_rooted_at() const { return m_name_list.front(); }
    // By the path below the root or the full path; null when unknown.
    LOX_INSTANCE_NAME* get_instance_name(const char* name) const;
    LOX_DESIGN_UNIT* find_entity(const char* name, bool flag) const;
    // Variable 311 is the top-level entity; null for others.
    const char* get_assignment(int variable) const;

    FILE_ITERATOR begin_source_file() const { return m_file_list.begin(); }
    FILE_ITERATOR end_source_file() const { return m_file_list.end(); }
    // By the name that the design uses or the full path; null when unknown.
    LOX_SOURCE_FILE* find_source_file(const char* name, void* reserved) const;
    LOX_FILE_DEPENDENCIES* get_file_dependencies() { return &m_dependencies; }

private:
    friend class LOX_DESIGN_READER;
    friend class LOX_INSTANCE_NAME;
    friend class LOX_NAME_MGR;

    LOX_ACTION_PT_INSTANCE();

    std::vector<std::unique_ptr<LOX_INSTANCE_NAME>> m_names;
    std::vector<LOX_INSTANCE_NAME*> m_name_list; // each name is followed by its descendants
    std::unordered_map<std::string_view, LOX_INSTANCE_NAME*> m_names_by_path; // the keys are the names' own
    std::unordered_map<unsigned, LOX_INSTANCE_NAME*> m_names_by_id;
    std::vector<std::unique_ptr<LOX_SOURCE_FILE>> m_files;
    std::vector<LOX_SOURCE_FILE*> m_file_list;
    std::unordered_map<std::string, std::unique_ptr<LOX_DESIGN_UNIT>> m_units;
    LOX_FILE_DEPENDENCIES m_dependencies;
};

using LOX_CMP_ACTION_PT_INSTANCE = LOX_ACTION_PT_INSTANCE;

// The file that a revision's names are read from.
std::string lox_get_names_path(const std::string& revision);

// Objects that callers only hand on to the database manager's user interface.
void* lox_get_cmp_manager();
void* lox_get_ui_name_mgr();
