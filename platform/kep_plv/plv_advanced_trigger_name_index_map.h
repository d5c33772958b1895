#pragma once

#include <map>
#include <set>
#include <string>

// The names that conditions may use, with the trigger ports they stand for, and the ports that were used.
class PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP {
public:
    // Forgets names and numbers of nodes.
    void clear_table();
    // False when the name is there with another index, or the index is negative; the first entry stays.
    bool insert_table_entry(const char* name, int index);

    void set_num_trigger_nodes(int count) { m_node_count = count; }
    int get_num_trigger_nodes() const { return m_node_count; }
    void set_num_incremental_trigger_nodes(int count) { m_incremental_count = count; }
    int get_num_incremental_trigger_nodes() const { return m_incremental_count; }
    int get_trigger_port_width() const { return m_node_count; }

    void clear_used_flags() { m_used_ports.clear(); }
    void set_port_used(int port) { m_used_ports.insert(port); }
    bool is_port_used(int port) const { return m_used_ports.count(port) != 0; }
    // True when every port that has a name was used.
    bool all_signals_used() const;

    // The port of a name, -1 when there is none.
    int find_index(const std::string& name) const;

private:
    std::map<std::string, int, std::less<>> m_indices;
    std::set<int> m_used_ports;
    int m_node_count = 0;
    int m_incremental_count = 0;
};
