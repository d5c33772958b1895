#pragma once

#include <lox_action_pt_instance.h>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

// Builds a design from the revision's name file: tab-separated lines that begin with their kind. Fields may
// be empty, and "#" begins a line that is a comment.
//
//   name     path  flags  entity  library  file  line  [left  right]
//   file     name  flags (comma-separated)  library  HDL version
//   entity   name  file  line
//   param    path  name  value  variable type
//   synonym  path  path
//
// Paths hold instance names joined by "|" and begin with the root's. A parent stands before its children.
// Bounds make a name a bus; its bits are the names "<bus>[<index>]" beside it.
//
// The flags of a name are a hexadecimal number, the sum of:
//
//   80000000  the analyzer can capture it
//   4, 8, 10  input, output and bidirectional pin
//   40, 80    register, combinatorial signal
//   20        memory
//   200       bus
//   400       state machine; its registers are the names "<machine>.<state>" beside it
//   100       the name stands in the source; 4000: the compiler made it
//   2000      the name exists only after fitting
//   1         the name comes from the settings
//
// So a register is 80000140, an output pin 80000108, a bus of input pins 80000304, and an instance 100. Flags
// of files: 2 is included by others; 8, 11, 13 encrypted; 10 compiled; 15 a part that is encrypted.
class LOX_DESIGN_READER {
public:
    LOX_DESIGN_READER(LOX_ACTION_PT_INSTANCE& design, bool with_post_fitting_names);

    // False when the file cannot be read or names no root.
    bool read(const std::string& path);
    // The first line that has a mistake, and which; empty without one. The other lines count nevertheless.
    const std::string& get_mistake() const { return m_mistake; }

private:
    using FIELDS = std::vector<std::string>;

    void read_line(const std::string& line);
    void read_name(const FIELDS& fields);
    void check_name(const FIELDS& fields);
    void read_file(const FIELDS& fields);
    void read_entity(const FIELDS& fields);
    void read_parameter(const FIELDS& fields);
    void report(int line, const std::string& reason);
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
    std::vector<std::pair<int, LOX_INSTANCE_NAME*>> m_buses; // with their lines
    std::vector<std::pair<int, FIELDS>> m_synonyms;
    std::unordered_map<std::string, std::string> m_full_paths; // of source files
    int m_line = 0;
    int m_first_bad_line = 0;
    std::string m_mistake;
};
