#pragma once

#include <memory>
#include <string>
#include <vector>

class TAD_CONTROL_NODE_MOD_RAM;
class TAD_HUB;

// The memories and constants of one device that can be edited while it runs. For one thread.
class TAD_CONTROL_DEVICE_MOD_RAM {
public:
    // Looks for them at once.
    TAD_CONTROL_DEVICE_MOD_RAM(const char* hardware_name, const char* device_name);
    ~TAD_CONTROL_DEVICE_MOD_RAM();
    TAD_CONTROL_DEVICE_MOD_RAM(const TAD_CONTROL_DEVICE_MOD_RAM&) = delete;
    TAD_CONTROL_DEVICE_MOD_RAM& operator=(const TAD_CONTROL_DEVICE_MOD_RAM&) = delete;

    // Looks for them anew; all former nodes are gone. A null name keeps the present one. False after a
    // failure, and when an instance number is left out.
    bool rescan(const char* hardware_name, const char* device_name);
    void close_device(); // forgets the nodes

    // One more than the highest instance number.
    int get_node_count() const { return static_cast<int>(m_nodes.size()); }
    // By instance number; null when there is none.
    TAD_CONTROL_NODE_MOD_RAM* get_mod_ram_node_at(int index) const;

    const char* get_hardware_name() const { return m_hardware_name.c_str(); }
    const char* get_device_name() const { return m_device_name.c_str(); }
    bool is_hardware_valid() const { return m_is_hardware_valid; }
    bool is_device_valid() const { return m_is_device_valid; }

private:
    bool build_nodes();
    void build_simulated_nodes();
    bool read_nodes(const TAD_HUB& hub);
    bool read_node(const TAD_HUB& hub, unsigned char index);

    std::vector<std::unique_ptr<TAD_CONTROL_NODE_MOD_RAM>> m_nodes; // some may be null
    std::string m_hardware_name;
    std::string m_device_name;
    bool m_is_simulation;
    bool m_is_hardware_valid = true;
    bool m_is_device_valid = true;
};
