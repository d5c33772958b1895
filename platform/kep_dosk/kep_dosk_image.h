#pragma once

// The text form of chain descriptions and programming files: sections "[hardware]", "[device]" and "[node]"
// with lines "key = value" below them; "#" starts a comment. A programming file has "[node]" sections only.
//
//     hardware   name
//     device     name
//                image: a programming file whose nodes the device starts with, or "current": that of the open
//                project's current revision, or "latest": that of any revision that was compiled last.
//                Without a project both mean the latest one in the folder from which the program was started
//     node       kind: analyzer (default), memory, probes, banks
//                instance, manufacturer (110), node_id, version: the node's identity
//                fault: an error code and how many of the next accesses fail with it
//     analyzer   checksum: hexadecimal
//                unchecked_inputs: names that the checksum leaves out; for those who compare designs
//                simulation_size: bytes of the simulation that the signals come from; 0 without one, and
//                when it was written while it was read
//                simulation_time: when that was written, in nanoseconds since 1970
//                simulation_checksum: its CRC-32, a decimal number; for a copy with another time
//                depth (128), data_width (1), trigger_width, word_width (both as data_width), levels (1)
//                trigger_wires: for each trigger input the data wire that it is, -1 for none; by default the
//                one of the same number
//                segment_size (as depth): version 6
//                conditions: basic (default), advanced when some level has an advanced condition
//                states, flags: numbers, counters: list of widths; the flow control of version 6
//                length_register: yes (default), no; version 6
//                damages_samples: no (default), yes: their integrity checksum is another one; version 6
//                base: power-up configuration as '0' and '1' characters
//                power_up: none (default), running, complete; a capture that exists from the start. With
//                signals it is as complete as they make it
//                run: trigger (default), no_clock, no_trigger (not with signals)
//                data: file of samples to give instead of generated ones, a line of '0' and '1' for each
//                cycles: how many the signals below have; without it, or with data, the samples are made up
//     memory     width (8), depth (256), constant (no), readable (yes), name, words: hexadecimal list
//     probes     source_width (1), probe_width (1), name
//     banks      select_bits (1), banks (2), bank_width (1), power_up_state (0), capture_mode (0), checksum,
//                instance_name
//
// With `cycles`, an analyzer captures what the design's signals do, and triggers as it is built and loaded.
// Its cycles are those of its own clock; the signals of all nodes cover the same time.
//
//     cycle_times            how long the cycles last, in one unit for all nodes: "COUNT*TIME" for each run
//                            of equal ones. A cycle ends with its sample; what the simulation has behind the
//                            last one belongs to the first, as the signals begin again. Without it all cycles
//                            are equal
//     wires                  their number; those of the data come first, in order
//     wire0, ...             numbers of cycles from change to change; each wire begins with 0 at cycle 0
//     trigger_wires, storage_wires   the wire that each input is, -1 for none
//     condition0, ...        trigger levels with an advanced condition, as the compiler's checksum text has
//                            it without run-time values, with "/" for "#"; a level without it has a condition
//                            for each input
//     program                the same of the flow program, which must be there with `states`
//     storage                type of the storage qualifier: 0 none (default), 1 a condition, 2 between two
//                            conditions, 3 changes of inputs, 4 the flow program, 5 a port
//     storage_condition0 to 2   of type 1, and the two of type 2; written like those of the levels
//     storage_port           the wire of type 5
//     trigger_in             the wire that must meet the condition of trigger in, or "instance N"
//     trigger_out_delay (0)  cycles from the trigger to trigger out

#include "kep_dosk.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class KEP_IMAGE_SECTION {
public:
    // "hardware", "device" or "node".
    const std::string& get_type() const { return m_type; }
    const std::string& get_file() const { return m_file; }
    // Line of the section's header, from 1.
    int get_line() const { return m_line; }
    const std::map<std::string, std::string>& get_values() const { return *m_values; }

    // The text of a key, or the default when the section doesn't have it.
    std::string get_text(const std::string& key, const std::string& default_text = "") const;
    // A decimal number; nothing when the text is no number or above the maximum.
    std::optional<unsigned> get_number(const std::string& key, unsigned default_number,
                                       unsigned maximum = 0xFFFFFFFF) const;
    // A hexadecimal number, 0 when the key is missing; nothing when the text is none.
    std::optional<unsigned> get_hexadecimal(const std::string& key) const;
    // "yes" or "no".
    bool is_on(const std::string& key, bool default_value) const;
    // A path, relative ones taken from the file's folder; empty when the key is missing.
    std::string get_path(const std::string& key) const;

    // Of a node: "analyzer" (also when the key is missing), "memory", "probes" or "banks".
    std::string get_kind() const { return get_text("kind", "analyzer"); }
    // Identity of a node; nothing when a number is out of range.
    std::optional<KEP_NODE_INFO> get_node_info() const;

    // Whether both say the same, wherever they stand.
    bool operator==(const KEP_IMAGE_SECTION& other) const {
        return m_type == other.m_type && (m_values == other.m_values || *m_values == *other.m_values);
    }

private:
    friend class KEP_IMAGE;

    std::string m_type;
    std::string m_file;
    int m_line = 0;
    // Copies share the texts, which are long after a long simulation.
    std::shared_ptr<std::map<std::string, std::string>> m_values =
        std::make_shared<std::map<std::string, std::string>>();
};

class KEP_IMAGE {
public:
    // Nothing when the file cannot be read. A file of another kind gives an image without sections. A large
    // file is read once, until it changes.
    static std::optional<KEP_IMAGE> read(const std::string& path);
    // Where the programming file of a revision of the open project is, or would be.
    static std::string get_path(const std::string& revision);

    const std::vector<KEP_IMAGE_SECTION>& get_sections() const { return m_sections; }
    // The sections of nodes alone.
    std::vector<KEP_IMAGE_SECTION> get_nodes() const;
    // Number of the first line that isn't in this form, 0 when all are.
    int get_first_bad_line() const { return m_first_bad_line; }

private:
    static std::optional<KEP_IMAGE> read_anew(const std::string& path);
    void add_line(std::string_view line, int number, const std::string& path);

    std::vector<KEP_IMAGE_SECTION> m_sections;
    int m_first_bad_line = 0;
};
