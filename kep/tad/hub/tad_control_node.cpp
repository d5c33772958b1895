/*
 * Finds a node behind a hub by its identity, opens it, and shifts instructions and data through
 * it, with a lock that keeps others away. The library's results pass through keep(), so
 * m_last_error holds the latest one and most methods return it. Compound accesses take a LOCK,
 * which does nothing if the connection is locked already, so callers can hold one lock over
 * several accesses. A process-wide mutex separates ordinary instructions, which share it, from a
 * broadcast, which holds it exclusively.
 */
#include "tad_control_node.h"

#include "message/tad_debug.h"

#include <mutex>
#include <shared_mutex>
#include <vector>
#include <zyl_msg.h>

namespace {

// While a broadcast is open, the hub queues the instructions of all nodes, also of those that have nothing to
// do with it. They wait here meanwhile.
std::shared_mutex broadcast_mutex;

} // namespace

int TAD_CONTROL_NODE::LOCK::release() {
    // Nothing to give back when the connection was locked before or when locking failed.
    if (!m_is_mine || m_error) return 0;
    // Cleared first, so the destructor doesn't unlock a second time after an explicit release.
    m_is_mine = false;
    return m_node.unlock();
}

TAD_CONTROL_NODE::TAD_CONTROL_NODE(const KEP_NODE_INFO& info, const TAD_STOP_REQUEST* stop)
    : m_info(info)
    , m_stop(stop) {}

// It counts as open from the start, and m_bypass_id_close keeps close() from closing the borrowed
// handle.
TAD_CONTROL_NODE::TAD_CONTROL_NODE(const KEP_NODE_INFO& info, int node)
    : m_info(info)
    , m_node(node)
    , m_is_opened(true)
    , m_bypass_id_close(true) {}

TAD_CONTROL_NODE::~TAD_CONTROL_NODE() {
    close();
}

void TAD_CONTROL_NODE::close() {
    // The lock has to go while the handle is still valid.
    if (m_is_locked) unlock();
    if (!m_bypass_id_close && m_node >= 0) kep_node_close(m_node);
    m_node = -1;
    m_is_opened = m_is_version_different = false;
}

int TAD_CONTROL_NODE::open(const char* hardware_name, const char* device_name) {
    // A borrowed node can't be opened anew, because close() would not close what is opened here.
    MSG_CHECK(!m_bypass_id_close, "TAD");
    close();
    if (keep(m_hub.open(hardware_name, device_name))) return m_last_error;
    int index = -1;
    // With no error and no index the node isn't there; the result is 0 and m_is_opened stays
    // false.
    if (find_node(&index) || index < 0) return m_last_error;
    m_is_opened = keep(kep_node_open(m_hub.get_handle(), static_cast<unsigned char>(index), &m_node)) == 0;
    return m_last_error;
}

int TAD_CONTROL_NODE::find_node(int* index) {
    unsigned char count = 0;
    if (keep(kep_hub_get_number_of_nodes(m_hub.get_handle(), &count))) return m_last_error;
    tad_debug("HUB openned with %d nodes", count);
    for (int i = 0; i < count; ++i) {
        KEP_NODE_INFO info;
        // A node that can't be read is skipped. Its error remains the result only if no later call
        // replaces it.
        if (keep(kep_hub_get_node_info(m_hub.get_handle(), static_cast<unsigned char>(i), &info))) continue;
        if (!is_same_node(info)) continue;
        if (info.version == m_info.version) {
            *index = i;
            return 0;
        }
        // The search goes on, since a node with the right version may follow.
        m_is_version_different = true;
    }
    return m_last_error;
}

bool TAD_CONTROL_NODE::is_same_node(const KEP_NODE_INFO& info) const {
    return info.manufacturer_id == m_info.manufacturer_id && info.node_id == m_info.node_id &&
           info.instance_id == m_info.instance_id;
}

int TAD_CONTROL_NODE::lock(unsigned timeout_ms) {
    // Gives true for any outcome but KEP_BUSY, so that waiting ends on success and on other errors
    // alike.
    const auto attempt = [&](unsigned ms) { return keep(kep_node_lock(m_node, ms)) != KEP_BUSY; };
    if (m_stop)
        m_stop->wait(timeout_ms, attempt);
    else
        attempt(timeout_ms);
    m_is_locked = m_last_error == 0;
    return m_last_error;
}

int TAD_CONTROL_NODE::unlock() {
    // After a failure the connection still counts as locked, and close() tries again.
    if (keep(kep_node_unlock(m_node)) == 0) m_is_locked = false;
    return m_last_error;
}

bool TAD_CONTROL_NODE::is_connected() {
    const int error = lock(0);
    if (!error) unlock();
    // A busy node is there too: somebody else holds its lock.
    return !error || error == KEP_BUSY;
}

int TAD_CONTROL_NODE::access_ir(unsigned instruction, unsigned* captured) {
    const std::shared_lock guard(broadcast_mutex);
    return keep(kep_node_access_ir(m_node, instruction, captured, 0));
}

int TAD_CONTROL_NODE::access_dr(std::uint32_t bits, const unsigned char* write, unsigned char* read) {
    return keep(kep_node_access_dr(m_node, bits, write ? write : read, read, 0));
}

int TAD_CONTROL_NODE::access_dr_nibbles(unsigned bits, const unsigned char* write, unsigned char* read) {
    // Clears an earlier error, which would end the loop before its first step.
    keep(0);
    // Rounds up to whole nibbles: 10 bits take three accesses and shift 12.
    for (unsigned i = 0; i < (bits + 3) / 4 && !m_last_error; ++i)
        access_dr(4, write ? write + i : nullptr, read ? read + i : nullptr);
    return m_last_error;
}

int TAD_CONTROL_NODE::access_ir_dr(unsigned instruction, std::uint32_t bits, const unsigned char* write,
                                   unsigned* captured, unsigned char* read, unsigned lock_timeout_ms) {
    // One lock covers both shifts, so no other locking program can change the instruction before
    // the data is shifted.
    LOCK lock(*this, lock_timeout_ms);
    if (lock.get_error()) return m_last_error;
    int error = access_ir(instruction, captured);
    if (!error) error = access_dr(bits, write, read);
    const int unlock_error = lock.release();
    // An error of the access takes precedence over one of unlocking.
    return keep(error ? error : unlock_error);
}

int TAD_CONTROL_NODE::read_nibbles(unsigned instruction, unsigned count, unsigned char* nibbles) {
    static const unsigned char ones = 0xFF;
    // The instruction comes first and the reads follow. The batch call gets no count, so a zeroed
    // entry is left behind the last one.
    std::vector<KEP_BATCH_ENTRY> batch(count + 2);
    batch[0] = {KEP_BATCH_INSTRUCTION, 0, instruction, 0, 0};
    for (unsigned i = 0; i < count; ++i)
        batch[i + 1] = {KEP_BATCH_DATA, 0, reinterpret_cast<std::uintptr_t>(&ones),
                        reinterpret_cast<std::uintptr_t>(nibbles + i), 4};
    LOCK lock(*this, LOCK_TIMEOUT_MS);
    if (lock.get_error()) return m_last_error;
    int error;
    {
        const std::shared_lock guard(broadcast_mutex);
        error = kep_node_batch_access(m_node, batch.data());
    }
    // Callers join the nibbles by shifting, so the upper half of each byte has to be zero.
    for (unsigned i = 0; i < count; ++i)
        nibbles[i] &= 0xF;
    const int unlock_error = lock.release();
    return keep(error ? error : unlock_error);
}

int TAD_CONTROL_NODE::begin_broadcast() {
    // Held until end_broadcast(), which the same thread has to call, and only if this method
    // returned 0.
    broadcast_mutex.lock();
    if (keep(kep_hub_broadcast_begin(m_hub.get_handle()))) broadcast_mutex.unlock();
    return m_last_error;
}

int TAD_CONTROL_NODE::end_broadcast() {
    keep(kep_hub_broadcast_end(m_hub.get_handle()));
    // Released even if the hub reports an error, or other connections would wait forever.
    broadcast_mutex.unlock();
    return m_last_error;
}

int TAD_CONTROL_NODE::queue_instruction(unsigned instruction) {
    // Takes no shared lock, because the broadcasting thread already holds the mutex exclusively
    // and would block itself.
    return keep(kep_node_access_ir(m_node, instruction, nullptr, 0));
}
