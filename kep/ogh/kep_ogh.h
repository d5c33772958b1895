#pragma once

#include <cstdint>
#include <functional>
#include <iosfwd>
#include <limits>
#include <memory>
#include <ogh_control_gui.h>
#include <set>
#include <string>
#include <vector>

class MVR_DATA_LOG;
class MVR_DATA_SESSION;
class MVR_DATA_TRIGGER;

// The analyzer within a project: what a compiled design has of it, and what leaves it as a file. For the GUI
// thread.

// The programming file of a revision of the open project, whether it exists or not; empty without a project.
std::string ogh_get_design_image_path(const std::string& revision);
std::string ogh_get_design_image_path(); // of the active one
// For a revision that was made without settings or results of its own: what lies there as its programming
// file may be of a deleted revision, or somebody's own. It stays, and counts as older than any design.
void ogh_outdate_design_image(const std::string& revision);

// Whether the trigger is built like that of the compiled design. Also true without a project or a compiled
// design: the hardware's own check decides then.
bool ogh_wdk_check_compatibility(MVR_DATA_LOG* log, bool run);
bool ogh_wdk_check_compatibility(MVR_DATA_TRIGGER* trigger, bool run);
// Whether there is another simulation than the compiled design was made from.
bool ogh_is_design_changed();

// The programming file of the analyzers that a session describes, each with the trigger that the session
// shows.
class OGH_DESIGN_IMAGE {
public:
    OGH_DESIGN_IMAGE();
    ~OGH_DESIGN_IMAGE();

    // False when a trigger has an error, or the session file cannot be read.
    bool read_session(MVR_DATA_SESSION* session);
    bool read_session(const char* session_file);

    // What the design must have for the analyzers: the signals that they capture, and their clocks.
    std::vector<std::string> get_signals() const;
    // Signals that the analyzers show as one value.
    struct GROUP {
        std::string name;
        std::vector<std::string> wires;
    };
    const std::vector<GROUP>& get_groups() const { return m_groups; }

    // The rest may be done in any thread.

    // Adds what the signals do in a simulation. The design is the scope below which most of its names are
    // found; some are enough. Without names it is the one that `ogh_write_design_names` lists. Gives the
    // reason when the value change dump is of no use, else nothing.
    std::string read_signals(const std::string& dump, const std::vector<std::string>& design_names,
                             const std::string& design_root = "");
    // Where the signals were looked for, as a part of a sentence: in the design, or in an instance that has
    // more of them. The detour says why, and how to change that; it is empty for the design.
    const std::string& get_place() const { return m_place; }
    const std::string& get_detour() const { return m_detour; }
    // Wires that aren't there. They stay low.
    const std::vector<std::string>& get_missing_wires() const { return m_missing_wires; }
    // Clocks that aren't there. Each unit of the dump's time is a cycle of theirs.
    const std::vector<std::string>& get_missing_clocks() const { return m_missing_clocks; }
    // Clocks that were found around that place only, and where. They may be others of the same name.
    const std::set<std::string>& get_outer_clocks() const { return m_outer_clocks; }
    bool write(const std::string& path) const;

private:
    struct NODE;
    std::vector<NODE> m_nodes;
    std::vector<GROUP> m_groups;
    std::string m_simulation = "simulation_size = 0\n"; // fits none
    std::string m_place;
    std::string m_detour;
    std::vector<std::string> m_missing_wires;
    std::vector<std::string> m_missing_clocks;
    std::set<std::string> m_outer_clocks;
};

// Writes the names that a simulation has of a design, in the form that yux_lox reads. The design is the
// instance that is called like its top entity; without one, the test bench passes for it. Gives the reason
// when the value change dump is of no use, else nothing. Any thread may do so.
std::string ogh_write_design_names(const std::string& dump, const std::string& top_entity,
                                   std::ostream& names);

// Without signals. False also when the file cannot be written.
bool ogh_write_design_image(MVR_DATA_SESSION* session, const char* path);
bool ogh_write_design_image(const char* session_file, const char* path);

enum OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT : int {
    OGH_DATA_LOG_TABLE = 0,
    OGH_DATA_LOG_COMMA_SEPARATED = 1,
    OGH_DATA_LOG_VALUE_CHANGE_DUMP = 2,
};

// A signal or a bus as a file shows it.
struct OGH_EXPORTED_SIGNAL {
    struct BIT {
        int wire; // of the log's data wires; -1 when it has no samples
        bool is_inverted = false;
    };
    std::string name;
    std::vector<BIT> bits; // the most significant first
    std::string range;     // of a bus, in a value change dump: "[7:0]"
    // How tables write the value of a bus, given as a digit for each bit.
    std::function<std::string(const std::string& digits)> format;
    int longest = std::numeric_limits<int>::max(); // no such text has more characters
};

// Writes captured data to a text file.
class OGH_DATA_LOG_EXPORTER {
public:
    OGH_DATA_LOG_EXPORTER();
    ~OGH_DATA_LOG_EXPORTER();

    // Takes the samples over, of each data wire when no signals are given. A sample's time is its index times
    // the interval, in picoseconds, or the index for an interval of 0; tables count it from the trigger, in
    // each segment anew. Where cycles are missing before a sample, tables count the segments or gaps, and a
    // dump has a sample of unknown values. False for a log without data, an unknown format and an interval
    // that is negative or too long.
    bool create_vector_database(MVR_DATA_LOG* log, OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format,
                                double clock_interval, std::vector<OGH_EXPORTED_SIGNAL> exported = {});
    // Writes what was taken over. False when there is nothing or it cannot be written completely.
    bool export_file(const char* path);

private:
    struct SAMPLES;
    std::unique_ptr<SAMPLES> m_samples;
};

// Memory blocks of the project's device. Types: 0 small, 1 medium, 2 large.
class OGH_RAM_USAGE_GUI {
public:
    // Looks up the project's device. True when a project is open.
    bool init_usage();
    int get_used_blocks(int type);
    // 2147483647 without a device.
    int get_total_blocks(int type);
    // Blocks of *type for a buffer; type 6 takes the kind that needs the fewest and writes it back. -1 when
    // the buffer fits none.
    int num_mem_blocks_used(int width, int depth, int* type);

private:
    int m_part = 0;
};
