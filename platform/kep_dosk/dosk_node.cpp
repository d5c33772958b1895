/*
 * Builds nodes from the sections of an image and runs the accesses that all kinds of nodes have in
 * common. Each shift takes the node's mutex and passes begin_access(), which may refuse it, before
 * the virtual methods of the kind act. An instruction usually puts a new stream in place, and data
 * scans then read on from the position that the one before has reached. The lock for owners is
 * separate: the shifts don't check who holds it.
 */
#include "dosk_node.h"

#include "dosk_analyzer_node.h"
#include "dosk_checksum.h"
#include "dosk_other_nodes.h"

#include <chrono>
#include <sstream>

// An unknown kind gives null too. Constructors can't return an error, so they leave it in
// m_is_valid, which is looked at once the node is complete.
std::shared_ptr<DOSK_NODE> DOSK_NODE::create(const KEP_IMAGE_SECTION& section,
                                             const std::shared_ptr<DOSK_CLOCK>& clock) {
    std::string kind = section.get_kind();
    std::shared_ptr<DOSK_NODE> node;
    if (kind == "analyzer")
        node = std::make_shared<DOSK_ANALYZER_NODE>(section, clock);
    else if (kind == "memory")
        node = std::make_shared<DOSK_MEMORY_NODE>(section);
    else if (kind == "probes")
        node = std::make_shared<DOSK_PROBES_NODE>(section);
    else if (kind == "banks")
        node = std::make_shared<DOSK_BANKS_NODE>(section);
    return node && node->m_is_valid ? node : nullptr;
}

DOSK_NODE::DOSK_NODE(const KEP_IMAGE_SECTION& section)
    : m_info(check(section.get_node_info()))
    , m_stream(std::make_shared<DOSK_BITS>()) {
    std::string fault = section.get_text("fault", "none");
    if (fault == "none") return;
    // The error code and then how often it is given: "7 2" makes the first two accesses return 7,
    // and the third one works.
    std::istringstream numbers(fault);
    if (!(numbers >> m_fault_code >> m_fault_count)) m_is_valid = false;
}

DOSK_NODE::~DOSK_NODE() = default;

int DOSK_NODE::lock(int owner, unsigned timeout_ms) {
    std::unique_lock guard(m_mutex);
    // An owner that locks again succeeds at once, but this isn't counted: a single unlock() frees
    // the node. Owners must not be negative, as that means free.
    auto is_free = [&] { return m_owner < 0 || m_owner == owner || m_is_retired; };
    if (!m_unlocked.wait_for(guard, std::chrono::milliseconds(timeout_ms), is_free)) return KEP_BUSY;
    if (m_is_retired) return KEP_NO_NODE;
    m_owner = owner;
    return KEP_SUCCESS;
}

int DOSK_NODE::unlock(int owner) {
    std::lock_guard guard(m_mutex);
    if (m_owner != owner) return KEP_FAILED;
    m_owner = -1;
    m_unlocked.notify_all();
    return KEP_SUCCESS;
}

void DOSK_NODE::retire() {
    std::lock_guard guard(m_mutex);
    m_is_retired = true;
    // Wakes those waiting in lock(), which then return KEP_NO_NODE instead of sitting out their
    // timeout.
    m_unlocked.notify_all();
}

// The caller holds m_mutex. A planned fault ends the access before the node sees it, so
// instruction, stream and position stay as they were.
int DOSK_NODE::begin_access() {
    if (m_is_retired) return KEP_NO_NODE;
    if (m_fault_count == 0) return KEP_SUCCESS;
    --m_fault_count;
    return m_fault_code;
}

int DOSK_NODE::shift_instruction(unsigned instruction, unsigned* captured) {
    std::lock_guard guard(m_mutex);
    if (int error = begin_access()) return error;
    unsigned value = handle_instruction(instruction);
    if (captured) *captured = value;
    return KEP_SUCCESS;
}

int DOSK_NODE::shift_data(unsigned bits, const unsigned char* in, unsigned char* out) {
    std::lock_guard guard(m_mutex);
    if (int error = begin_access()) return error;
    // Comes before any copying, so that a node can still prepare the stream for this scan.
    prepare_scan(bits);
    // Taken first, since both buffers may be the same.
    DOSK_BITS data;
    if (takes_data() || is_bypass()) data = DOSK_BITS(in, bits);
    if (out && is_bypass())
        data.copy(0, bits, out);
    else if (out)
        m_stream->copy(m_position, bits, out);
    // Moves on even when the caller wants no output, and before handle_data(), so a checksum taken
    // there covers this very scan.
    m_position += bits;
    m_last_scan_size = bits;
    if (takes_data()) handle_data(data);
    return KEP_SUCCESS;
}

void DOSK_NODE::prepare_scan(unsigned) {}

void DOSK_NODE::handle_data(const DOSK_BITS&) {}

void DOSK_NODE::set_stream(DOSK_BITS stream) {
    set_stream(std::make_shared<const DOSK_BITS>(std::move(stream)));
}

void DOSK_NODE::set_stream(std::shared_ptr<const DOSK_BITS> stream) {
    m_stream = std::move(stream);
    m_position = 0;
    m_last_scan_size = 0;
}

unsigned short DOSK_NODE::get_last_scan_checksum() const {
    // After scans of 10 and 6 bits the position is 16, and the checksum covers the 6 bits from 10
    // on.
    return dosk_get_checksum(*m_stream, m_position - m_last_scan_size, m_last_scan_size);
}

// Four characters, the last one first.
void DOSK_NODE::append_name(DOSK_BITS& stream, const std::string& name) {
    // "AB" is packed as two spaces, B, A; characters after the fourth are dropped.
    for (int i = 3; i >= 0; --i)
        stream.append(i < static_cast<int>(name.size()) ? static_cast<unsigned char>(name[i]) : ' ', 8);
}
