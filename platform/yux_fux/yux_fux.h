#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

// What of a partition the next compilation starts from.
enum FUX_NETLIST_TYPE : int {
    FUX_NETLIST_ANY = 0, // takes every node, as the last does
    FUX_NETLIST_SOURCE_FILE = 2,
    FUX_NETLIST_POST_FIT = 8,
    FUX_NETLIST_ANY_32 = 32,
};

// A part of the design that is compiled on its own.
class FUX_PARTITION {
public:
    static constexpr int ROOT_ID = 0;
    enum TYPE : int { USER_PARTITION = 1, ROOT_PARTITION = 2 };

    int get_id() const { return m_id; }
    int get_type() const { return m_type; }
    int get_netlist_type() const { return m_netlist_type; }

private:
    friend class FUX_PARTITION_MANAGER;

    int m_id = ROOT_ID;
    int m_type = ROOT_PARTITION;
    int m_netlist_type = FUX_NETLIST_ANY;
    std::string m_path = "|";
};

class FUX_PROJECT_INFO {
public:
    static constexpr int INCREMENTAL = 2;

    int get_effective_incremental_compilation_mode() const { return m_mode; }

private:
    friend class FUX_PARTITION_MANAGER;

    int m_mode = 0;
};

// The partitions of the current revision, from the file "<revision>.parts" beside the project file: a line
// "mode <number>", and for each partition its id, type, netlist type and path. Without a file the design is
// one partition that takes every node. GUI thread only.
class FUX_PARTITION_MANAGER {
public:
    // The one manager, never null, with what the file holds now.
    static FUX_PARTITION_MANAGER* get_instance();

    // Never null.
    FUX_PROJECT_INFO* get_project_info() { return &m_info; }
    // In the order of the file. A partition stays in memory until the process ends, as a question about it
    // may be open while the file changes.
    const std::vector<FUX_PARTITION*>& get_partitions() const { return m_partitions; }
    // By a name's short hierarchy path, "|" for the root; null when the path is no partition.
    FUX_PARTITION* get_partition_by_short_hpath(const char* path) const;

    // Changes count from end_modify() on, which writes them. Each answers false, and nothing is changed, when
    // there is no project, the partition has left the file or the file cannot be written.
    bool begin_modify();
    bool set_netlist_type(FUX_PARTITION* partition, int type);
    bool end_modify(bool flag);

private:
    struct LINE {
        std::string text;                   // of a line that is no partition
        FUX_PARTITION* partition = nullptr; // of one that is
    };

    FUX_PARTITION_MANAGER() = default;
    void refresh();
    void read();
    bool write();

    std::string m_path; // empty without a project
    std::int64_t m_file_time = 0, m_file_size = 0;
    bool m_readable = true;
    FUX_PROJECT_INFO m_info;
    std::vector<LINE> m_lines;
    std::vector<FUX_PARTITION*> m_partitions;
    std::deque<FUX_PARTITION> m_all_partitions; // also those of earlier files
    std::optional<std::map<FUX_PARTITION*, int>> m_changes;
};
