#pragma once

#include <lox_action_pt_instance.h>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

// Builds a design from the revision's name file: tab-separated lines that begin with their kind.
//
//   name     path  flags (hex)  entity  library  file  line  [left  right]
//   file     name  flags (comma-separated)  library  HDL version
//   entity   name  file  line
//   param    path  name  value  variable type
//   synonym  path  path
//
// Paths hold instance names joined by "|" and begin with the root's. A parent stands before its children.
// Bounds make a name a bus; its bits are the names "<bus>[<index>]" beside it.
class LOX_DESIGN_READER {
public:
    LOX_DESIGN_READER(LOX_ACTION_PT_INSTANCE& design, bool with_post_fitting_names);

    // False when the file cannot be read or names no root.
    bool read(const std::string& path);

private:
    using FIELDS = std::vector<std::string>;

    void read_line(const FIELDS& fields);
    void read_name(const FIELDS& fields);
    void read_file(const FIELDS& fields);
    void read_entity(const FIELDS& fields);
    void read_parameter(const FIELDS& fields);
    const std::string& get_full_path(const std::string& file);
    std::unique_ptr<MSG_LOCATION_SCHEMA> make_location(const std::string& file, const std::string& line);
    LOX_SOURCE_FILE* get_file(const std::string& name);
    LOX_INSTANCE_NAME* find_name(const std::string& path) const;
    void order_names();
    void connect_buses();
    void connect_synonyms();
    void connect_files();

    LOX_ACTION_PT_INSTANCE& m_design;
    bool m_with_post_fitting_names;
    unsigned m_last_id = 0;
    std::map<std::string, std::unique_ptr<LOX_INSTANCE_NAME>> m_names; // by path
    LOX_INSTANCE_NAME* m_root = nullptr;
    std::vector<LOX_INSTANCE_NAME*> m_buses;
    std::vector<FIELDS> m_synonyms;
    std::unordered_map<std::string, std::string> m_full_paths; // of source files
};
