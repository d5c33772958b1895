#pragma once

#include <mvr_data_global_enum.h>
#include <set>
#include <string>
#include <vector>

class FUX_PARTITION;

// What the user has to know of nodes that were inserted: which of them may not be tapped, and which lie in a
// design partition that keeps another netlist than they need. Checking collects, show() tells.
class BREQ_NODE_MESSAGES {
public:
    void add_untappable(const std::string& name) { m_untappable.push_back(name); }
    // Whether the node's partition suits it.
    bool check_partition(const std::string& name, MVR_DATA_WIRE_TAP_MODE mode);

    // Offers to change the partitions, once for each, and posts the lists. Runs the event loop.
    void show();

private:
    struct NODE {
        std::string name;
        FUX_PARTITION* partition; // stays valid
    };
    struct KIND;
    static const KIND PRE_SYNTHESIS, POST_FITTING;

    void show_partitions(const KIND& kind, std::vector<NODE> nodes, std::set<int>* declined);

    std::vector<std::string> m_untappable;
    std::vector<NODE> m_pre_synthesis, m_post_fitting;
    std::set<int> m_declined_pre_synthesis, m_declined_post_fitting; // partitions not to ask about again
};
