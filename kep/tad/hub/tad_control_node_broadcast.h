#pragma once

#include <utility>
#include <vector>
#include <zyl_thr.h>

class TAD_CONTROL_NODE;
class TAD_STOP_REQUEST;

// Starts the nodes of one run at the same moment: the last one that is ready shifts the instructions of all
// in one broadcast of the hub. The nodes share it; each either checks in, withdraws or fails, once.
class TAD_CONTROL_NODE_BROADCAST {
public:
    explicit TAD_CONTROL_NODE_BROADCAST(std::size_t expected)
        : m_expected(expected) {}

    // Waits until all nodes are ready and have got their instructions. When one failed, nobody waits any more
    // and no instruction is shifted: each node is to be started by itself. So is one that is asked to stop.
    void check_in(TAD_CONTROL_NODE& node, unsigned instruction, const TAD_STOP_REQUEST& stop);

    // For a node that needs no start. The others start together without it.
    void withdraw();

    // For a node that cannot start. Tells the user that the instances don't start together.
    void fail();

private:
    // Both with the lock held.
    void start_if_complete();
    void shift_instructions();

    std::size_t m_expected;
    THR_MUTEX_OBJ m_mutex;
    std::vector<std::pair<TAD_CONTROL_NODE*, unsigned>> m_ready;
    THR_EVENT_OBJ m_done;
};
