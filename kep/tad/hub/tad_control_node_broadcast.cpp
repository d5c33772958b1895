/*
 * Collects the nodes of a run until as many are ready as are expected, then lets the thread that
 * completes the set shift the instructions of all. The counts and the list are guarded by m_mutex,
 * and m_done releases the waiting threads once, for good.
 */
#include "tad_control_node_broadcast.h"

#include "message/tad_debug.h"
#include "tad_control_node.h"
#include "tad_msg.h"

#include <mutex>

void TAD_CONTROL_NODE_BROADCAST::check_in(TAD_CONTROL_NODE& node, unsigned instruction,
                                          const TAD_STOP_REQUEST& stop) {
    {
        const std::lock_guard guard(m_mutex);
        m_ready.emplace_back(&node, instruction);
        start_if_complete();
    }
    if (stop.wait(TAD_STOP_REQUEST::NO_LIMIT, [&](unsigned ms) { return m_done.wait(ms); })) return;
    const std::lock_guard guard(m_mutex);
    // The caller may destroy its node after returning, so its pointer must not stay in the list.
    std::erase_if(m_ready, [&](const auto& ready) { return ready.first == &node; });
    withdraw();
}

void TAD_CONTROL_NODE_BROADCAST::withdraw() {
    const std::lock_guard guard(m_mutex);
    // With three expected and two ready, a withdrawal makes two enough and starts them.
    --m_expected;
    start_if_complete();
}

void TAD_CONTROL_NODE_BROADCAST::fail() {
    tad_msg_etad_broadcast_missing()->post();
    const std::lock_guard guard(m_mutex);
    // A node that checks in later doesn't wait either.
    m_done.post();
}

void TAD_CONTROL_NODE_BROADCAST::start_if_complete() {
    // If every node withdrew, there is nothing to shift.
    if (m_done.is_posted() || m_ready.empty() || m_ready.size() < m_expected) return;
    shift_instructions();
    m_done.post();
}

// Without a broadcast the first status read starts each node.
void TAD_CONTROL_NODE_BROADCAST::shift_instructions() {
    TAD_CONTROL_NODE* owner = m_ready.front().first;
    // The event is posted all the same, so nobody hangs.
    if (owner->begin_broadcast()) return;
    for (const auto& [node, instruction] : m_ready) {
        tad_debug("(INST ID: %d) Assinging room.", node->get_instance_id());
        node->queue_instruction(instruction);
        tad_debug("(INST ID: %d) Checkout.", node->get_instance_id());
    }
    owner->end_broadcast();
}
