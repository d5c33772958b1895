#pragma once

#include <utility>
#include <vector>
#include <zyl_thr.h>

class TAD_CONTROL_NODE;

// Starts the nodes of one run at the same moment: the last one that is ready shifts the instructions of all
// in one broadcast of the hub. The nodes share it; each either checks in once or leaves.
class TAD_CONTROL_NODE_BROADCAST {
public:
    explicit TAD_CONTROL_NODE_BROADCAST(std::size_t expected)
        : m_expected(expected) {}

    // Waits until all nodes are ready and have got their instructions. When one left, nobody waits any more
    // and no instruction is shifted: each node is to be started by itself.
    void check_in(TAD_CONTROL_NODE& node, unsigned instruction);

    // For a node that will not check in. Tells the user that the instances don't start together.
    void leave();

private:
    void shift_instructions();

    const std::size_t m_expected;
    THR_MUTEX_OBJ m_mutex;
    std::vector<std::pair<TAD_CONTROL_NODE*, unsigned>> m_ready;
    THR_EVENT_OBJ m_done;
};
