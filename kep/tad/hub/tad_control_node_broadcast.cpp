#include "tad_control_node_broadcast.h"

#include "message/tad_debug.h"
#include "tad_control_node.h"
#include "tad_msg.h"

#include <mutex>

void TAD_CONTROL_NODE_BROADCAST::check_in(TAD_CONTROL_NODE& node, unsigned instruction) {
    {
        const std::lock_guard guard(m_mutex);
        m_ready.emplace_back(&node, instruction);
        // A node that left never checks in, so that the number is not reached without it.
        if (m_ready.size() == m_expected) {
            shift_instructions();
            m_done.post();
        }
    }
    m_done.wait();
}

void TAD_CONTROL_NODE_BROADCAST::leave() {
    tad_msg_etad_broadcast_missing()->post();
    m_done.post();
}

// Without a broadcast the first status read starts each node.
void TAD_CONTROL_NODE_BROADCAST::shift_instructions() {
    TAD_CONTROL_NODE* owner = m_ready.front().first;
    if (owner->begin_broadcast()) return;
    for (const auto& [node, instruction] : m_ready) {
        tad_debug("(INST ID: %d) Assinging room.", node->get_instance_id());
        node->queue_instruction(instruction);
        tad_debug("(INST ID: %d) Checkout.", node->get_instance_id());
    }
    owner->end_broadcast();
}
