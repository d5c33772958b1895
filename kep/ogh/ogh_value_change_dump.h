#pragma once

#include <cstdint>
#include <fstream>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

// Reads from a value change dump, as simulators write it, what the wires of analyzers do. Any thread may do
// so.
class OGH_VALUE_CHANGE_DUMP {
public:
    static constexpr std::uint64_t MOST_BYTES = 1 << 28; // of wires that are kept cycle by cycle

    // Cycles that follow one another and last as long.
    struct RUN {
        std::uint64_t count;
        std::uint64_t length;
    };
    // What an analyzer needs, and what it gets. Wires are called "entity:instance|name[bit]".
    struct ANALYZER {
        std::string clock;
        bool is_falling_edge = false;
        std::vector<std::string> wires;

        // A sample is taken just before each edge of the clock, or in each unit of time when there is none.
        std::uint64_t cycles = 0;
        std::vector<RUN> runs; // from the beginning of the simulation, each cycle up to its sample
        // For each wire the cycles in which it changes; it is low before.
        std::vector<std::vector<std::uint32_t>> changes;
    };

    // Gives the reason when the dump is of no use, else nothing. The design is the scope below which most of
    // its names are found; some are enough. Without names it is the one that `write_names` lists.
    std::string read(const std::string& path, std::vector<ANALYZER>* analyzers,
                     const std::vector<std::string>& design_names, const std::string& design_root);
    // Where the wires were looked for, as a part of a sentence: in the design, or in an instance that has
    // more of them. The detour says why, and how to change that; it is empty for the design.
    const std::string& get_place() const { return m_place; }
    const std::string& get_detour() const { return m_detour; }
    // Wires that aren't there. They stay low.
    const std::vector<std::string>& get_missing_wires() const { return m_missing_wires; }
    const std::vector<std::string>& get_missing_clocks() const { return m_missing_clocks; }
    // Clocks that were found around that place only, and where. They may be others of the same name.
    const std::set<std::string>& get_outer_clocks() const { return m_outer_clocks; }

    // Writes the names of the design in the form that yux_lox reads, and looks at the head of the dump only.
    // Gives the reason when it is of no use, else nothing.
    std::string write_names(const std::string& path, const std::string& top_entity, std::ostream& names);

    // By which two dumps of the same size are told apart. Empty when one can't be read to its end.
    static std::string read_checksum(const std::string& path);

private:
    struct SCOPE {
        std::string name;
        int parent;
        std::string type;
        bool has_signals = false; // of its own
    };
    // A variable with its bounds, or a part of one.
    struct VARIABLE {
        std::string name;
        int scope;
        int left, right;
        std::string code;
        std::string type;
        bool has_bounds = false;
    };
    // Where a wire is found.
    struct SOURCE {
        const std::string* code;
        std::size_t bit;
        bool is_exact = false; // its name has the same capitals
    };
    // What a bit of a variable drives.
    struct TARGET {
        std::size_t bit;
        std::size_t analyzer;
        std::size_t wire; // or the clock, behind the last one
    };
    struct CLOCK {
        bool is_present = false;
        std::optional<bool> value; // the first one is no edge
        std::optional<bool> next;
        std::uint64_t edge = 0; // the time of the latest one
    };

    std::string read_head(const std::string& path); // the reason when it has none
    bool read_word();
    bool skip_section();
    bool read_header();
    bool read_variable(int scope);

    // By the scope that the design would be.
    std::map<int, SOURCE> find_sources(const std::string& wire) const;
    bool is_called(int scope, const std::string& name) const;
    std::optional<SOURCE> find_source(const std::string& wire, int scope) const;
    int find_scope(const std::vector<std::string>& names, const std::vector<std::string>& wires,
                   const std::string& design_root) const;
    int find_design(const std::string& top_entity) const;
    bool connect(const std::vector<ANALYZER>& analyzers, const std::vector<std::string>& design_names,
                 const std::string& design_root);
    std::string describe(int scope) const;

    std::string read_changes(std::vector<ANALYZER>* analyzers);
    bool read_time(std::vector<ANALYZER>* analyzers);
    bool read_change();
    void end_time(std::vector<ANALYZER>* analyzers);

    std::ifstream m_file;
    std::string m_word;
    std::vector<SCOPE> m_scopes;
    std::unordered_map<std::string, std::vector<VARIABLE>> m_variables; // by name in lower case
    std::unordered_map<std::string, std::vector<TARGET>> m_targets;     // by code, of all variables
    std::string m_place;
    std::string m_detour;
    std::vector<std::string> m_missing_wires;
    std::vector<std::string> m_missing_clocks;
    std::set<std::string> m_outer_clocks;
    std::vector<CLOCK> m_clocks; // of the analyzers

    std::uint64_t m_time = 0;
    std::vector<std::pair<const TARGET*, bool>> m_news; // at this time, of the wires that are needed
    bool m_has_changes = false;                         // at this time, of any wire
    bool m_is_paused = false; // its signals are said to be unknown then, and stay as they were
    bool m_is_too_long = false;
};
