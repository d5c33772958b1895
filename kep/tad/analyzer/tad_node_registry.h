#pragma once

#include "tad_control_node_wdk.h"

#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>

// The analyzer nodes of all instances that run an acquisition, one for each, and of those whose connection is
// kept for the next run on the caller's thread. Any thread.
class TAD_NODE_REGISTRY {
public:
    static TAD_NODE_REGISTRY& get();

    bool is_simulation() const { return m_is_simulation; }
    bool is_crc_bypassed() const { return m_is_crc_bypassed; }

    // What to do when the instance has a node already. A run of another instance on the same node of the
    // device, as from another window, is waited for only when it is being stopped.
    enum class CONFLICT {
        WAIT,         // until it has none
        REPLACE_IDLE, // the same, but a kept node makes room
        GIVE_UP,
    };
    // Null when the instance has no node that is supported, or the node is in use: the user is told, and
    // `status` gets the reason.
    TAD_CONTROL_NODE_WDK* create_node(const TAD_CONTROL_NODE_WDK::REQUEST& request, CONFLICT conflict,
                                      unsigned* status);
    // The same for a node that was kept. It is destroyed when it is refused.
    TAD_CONTROL_NODE_WDK* insert(std::unique_ptr<TAD_CONTROL_NODE_WDK> node, CONFLICT conflict,
                                 unsigned* status);

    // Closes and destroys a node. Its owner calls it, when it has done with the node.
    void remove(TAD_CONTROL_NODE_WDK* node);

    // A node can be kept between runs. `take_kept` waits while the node is in use; null when there is none.
    void keep(TAD_CONTROL_NODE_WDK* node);
    std::unique_ptr<TAD_CONTROL_NODE_WDK> take_kept(const MVR_DATA_INSTANCE* instance);
    bool remove_kept(const MVR_DATA_INSTANCE* instance);
    void remove_kept();

    // Whether runs are using a device. Those that are being stopped are waited for.
    bool is_device_in_use(const std::string& hardware_name, const std::string& device_name);

    bool request_stop(const MVR_DATA_INSTANCE* instance); // false when there is no node
    void request_stop();

private:
    struct ENTRY {
        std::unique_ptr<TAD_CONTROL_NODE_WDK> node;
        bool is_kept;
    };
    using NODES = std::map<const MVR_DATA_INSTANCE*, ENTRY>;

    TAD_NODE_REGISTRY();
    NODES::iterator find_rival(const TAD_CONTROL_NODE_WDK& node);

    const bool m_is_simulation;
    const bool m_is_crc_bypassed;
    std::mutex m_mutex;
    std::condition_variable m_changed;
    NODES m_nodes;
};
