#pragma once

#include <memory>
#include <string>
#include <vector>

class TAD_CONTROL_NODE_BNL;
class TAD_HUB;

// The sources-and-probes instances of one device. For one thread.
class TAD_CONTROL_DEVICE_BNL {
public:
    // Looks for them at once.
    TAD_CONTROL_DEVICE_BNL(const char* hardware_name, const char* device_name);
    ~TAD_CONTROL_DEVICE_BNL();
    TAD_CONTROL_DEVICE_BNL(const TAD_CONTROL_DEVICE_BNL&) = delete;
    TAD_CONTROL_DEVICE_BNL& operator=(const TAD_CONTROL_DEVICE_BNL&) = delete;

    // Looks for them anew; all former nodes are gone. A null name keeps the present one.
    bool rescan(const char* hardware_name, const char* device_name);
    void close_device(); // forgets the nodes

    // Number of instances found. Their numbers may be higher.
    int get_node_count() const { return m_node_count; }
    // By instance number; null when there is none.
    TAD_CONTROL_NODE_BNL* get_bnl_node_at(int index) const;

    const char* get_hardware_name() const { return m_hardware_name.c_str(); }
    const char* get_device_name() const { return m_device_name.c_str(); }
    bool is_hardware_valid() const { return m_is_hardware_valid; }
    bool is_device_valid() const { return m_is_device_valid; }

private:
    bool build_nodes();
    void build_simulated_nodes();
    bool read_node(const std::shared_ptr<TAD_HUB>& hub, unsigned char index);

    std::vector<std::unique_ptr<TAD_CONTROL_NODE_BNL>> m_nodes; // some may be null
    std::string m_hardware_name;
    std::string m_device_name;
    bool m_is_simulation;
    bool m_is_hardware_valid = true;
    bool m_is_device_valid = true;
    int m_node_count = 0;
};
