#pragma once

#include "tad_hub.h"
#include "tad_stop_request.h"

#include <cstdint>

// The connection to one node behind a device's hub. Used by one thread at a time. Results are error codes of
// the hub library, 0 for success.
class TAD_CONTROL_NODE {
public:
    static constexpr unsigned LOCK_TIMEOUT_MS = 30000;

    // A node to be found by its identity. It waits for no lock after a stop; null when nobody asks for one.
    explicit TAD_CONTROL_NODE(const KEP_NODE_INFO& info, const TAD_STOP_REQUEST* stop = nullptr);
    // A node that somebody else opened and will close.
    TAD_CONTROL_NODE(const KEP_NODE_INFO& info, int node);
    ~TAD_CONTROL_NODE();
    TAD_CONTROL_NODE(const TAD_CONTROL_NODE&) = delete;
    TAD_CONTROL_NODE& operator=(const TAD_CONTROL_NODE&) = delete;

    // A node that isn't there is no error: look at is_opened() then, and at is_version_different() for the
    // reason.
    int open(const char* hardware_name, const char* device_name);
    bool is_opened() const { return m_is_opened; }
    bool is_version_different() const { return m_is_version_different; }
    // Asks the device, which may have been configured anew since.
    bool is_connected();
    int get_instance_id() const { return m_info.instance_id; }

    // Keeps other programs and connections that lock away from the node. Accesses that take a lock time-out
    // lock for themselves unless this connection holds the lock already.
    int lock(unsigned timeout_ms);
    int unlock();

    // `captured` (may be null) gets what the instruction register held before.
    int access_ir(unsigned instruction, unsigned* captured);
    // Shifts `write` in, or what `read` holds when it is null, and captures into `read` (may be null).
    int access_dr(std::uint32_t bits, const unsigned char* write, unsigned char* read);
    // In pieces of four bits, each in a byte of its own.
    int access_dr_nibbles(unsigned bits, const unsigned char* write, unsigned char* read);
    int access_ir_dr(unsigned instruction, std::uint32_t bits, const unsigned char* write, unsigned* captured,
                     unsigned char* read, unsigned lock_timeout_ms = LOCK_TIMEOUT_MS);
    // An instruction, and then reads of four bits while ones are shifted in, in one go.
    int read_nibbles(unsigned instruction, unsigned count, unsigned char* nibbles);

    // For the broadcast, while it keeps other instructions away.
    int begin_broadcast();
    int end_broadcast();
    int queue_instruction(unsigned instruction);

    // Locks for a scope, unless the connection holds the lock already.
    class LOCK {
    public:
        LOCK(TAD_CONTROL_NODE& node, unsigned timeout_ms)
            : m_node(node)
            , m_is_mine(!node.m_is_locked)
            , m_error(m_is_mine ? node.lock(timeout_ms) : 0) {}
        ~LOCK() { release(); }
        LOCK(const LOCK&) = delete;
        LOCK& operator=(const LOCK&) = delete;

        int get_error() const { return m_error; }
        int release();

    private:
        TAD_CONTROL_NODE& m_node;
        bool m_is_mine;
        int m_error;
    };

private:
    int keep(int error) { return m_last_error = error; }
    bool is_same_node(const KEP_NODE_INFO& info) const;
    int find_node(int* index);
    void close();

    KEP_NODE_INFO m_info;
    const TAD_STOP_REQUEST* m_stop = nullptr;
    TAD_HUB m_hub;
    int m_node = -1;
    int m_last_error = 0;
    bool m_is_locked = false;
    bool m_is_opened = false;
    bool m_is_version_different = false;
    bool m_bypass_id_close = false;
};
