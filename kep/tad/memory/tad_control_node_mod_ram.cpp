/*
 * Reads and edits the content of one memory node through its instruction and data registers, or in
 * a bit vector when simulated. The description read at construction fixes the widths of later
 * transfers. Reading or writing words checks the range, opens the node through ACCESS, loads the
 * start address and then shifts the data. Constants have no address and use functions of their
 * own. Each address load or constant transfer compares the captured instruction with
 * m_expected_continuity and then sets what the next one should find, which is how use by others is
 * noticed.
 */
#include "tad_control_node_mod_ram.h"

#include "hub/tad_bits.h"
#include "hub/tad_control_node.h"
#include "hub/tad_error.h"
#include "message/tad_debug.h"
#include "message/tad_tcl_echo.h"
#include "tad_control_device_mod_ram.h"
#include "tad_msg.h"

#include <algorithm>
#include <bit>

namespace {

enum INSTRUCTION { DESCRIBE = 1, READ = 2, WRITE = 4, ADDRESS = 8, RELEASE = 16 };

// From this many bits on a value isn't shown in the Tcl command.
constexpr std::uint64_t LONG_VALUE = 896;

// Reads a number that the node shifts out four bits at a time, the lowest first.
int read_number(TAD_CONTROL_NODE& connection, unsigned nibble_count, std::uint32_t* number) {
    // Eight nibbles fill the 32 bits of the result, so nibble_count must not exceed 8.
    unsigned char nibbles[8] = {};
    const int error = connection.access_dr_nibbles(4 * nibble_count, nullptr, nibbles);
    *number = 0;
    // The nibbles 4, 0, 1 give 4 + 0 * 16 + 1 * 256 = 260.
    for (unsigned i = 0; i < nibble_count; ++i)
        *number |= std::uint32_t(nibbles[i] & 0xF) << 4 * i;
    return error;
}

} // namespace

// Opens the node for one operation unless it is open already.
class TAD_CONTROL_NODE_MOD_RAM::ACCESS {
public:
    // m_is_mine is declared before m_is_open and so is set before open_node fills m_control_node.
    // A nested ACCESS, such as that of read_constant_value within read_ram_value_at, finds the
    // node open and leaves the closing to the outer one.
    explicit ACCESS(TAD_CONTROL_NODE_MOD_RAM& node)
        : m_node(node)
        , m_is_mine(!node.m_control_node)
        , m_is_open(!m_is_mine || node.open_node()) {}
    ~ACCESS() {
        if (m_is_mine) m_node.close_node();
    }
    ACCESS(const ACCESS&) = delete;
    ACCESS& operator=(const ACCESS&) = delete;

    bool is_open() const { return m_is_open; }

private:
    TAD_CONTROL_NODE_MOD_RAM& m_node;
    const bool m_is_mine;
    const bool m_is_open;
};

TAD_CONTROL_NODE_MOD_RAM::TAD_CONTROL_NODE_MOD_RAM(const TAD_CONTROL_DEVICE_MOD_RAM& device, int index,
                                                   const KEP_NODE_INFO& info, int node)
    : m_device(device)
    , m_index(index)
    , m_info(info) {
    // This connection uses the caller's handle and lasts only for the constructor; later
    // operations open their own from m_info.
    TAD_CONTROL_NODE connection(info, node);
    const TAD_CONTROL_NODE::LOCK lock(connection, TAD_CONTROL_NODE::LOCK_TIMEOUT_MS);
    // Without the lock nothing is read, and the lock's error is reported instead.
    check_result(lock.get_error() ? lock.get_error() : read_description(connection));
}

// Makes a node without hardware, with one element of m_simulation_ram for each bit of the memory.
// The product is taken in 64 bits because width times depth can exceed 32. The name is cut to four
// characters, as many as read_name gets from a real node.
TAD_CONTROL_NODE_MOD_RAM::TAD_CONTROL_NODE_MOD_RAM(const TAD_CONTROL_DEVICE_MOD_RAM& device,
                                                   std::uint32_t word_width, std::uint32_t depth,
                                                   const std::string& name, bool is_constant,
                                                   bool is_readable)
    : m_device(device)
    , m_index(0)
    , m_info{}
    , m_is_constant(is_constant)
    , m_is_readable(is_readable)
    , m_word_width(word_width)
    , m_depth(depth)
    , m_name(name.substr(0, 4))
    , m_is_simulation(true)
    , m_simulation_ram(std::uint64_t(word_width) * depth) {}

// Tells the device that nobody edits the memory any more.
TAD_CONTROL_NODE_MOD_RAM::~TAD_CONTROL_NODE_MOD_RAM() {
    // The device must still exist and hold its names here, because signing off opens a new
    // connection with them.
    if (m_is_simulation || !m_is_valid || m_control_node) return;
    TAD_CONTROL_NODE connection(m_info);
    if (!connection.open(m_device.get_hardware_name(), m_device.get_device_name()) && connection.is_opened())
        connection.access_ir(RELEASE, nullptr);
}

// The node gives its description in a fixed order: one nibble of flags, three of word width, eight
// of depth unless it is a constant, and eight of name if the flag 4 is set. Reads can't be
// reordered or left out, since each takes what is shifted out next.
int TAD_CONTROL_NODE_MOD_RAM::read_description(TAD_CONTROL_NODE& connection) {
    unsigned captured = 0;
    if (const int error = connection.access_ir(DESCRIBE, &captured)) return error;
    tad_debug("Mod ram node (%d): continuity check expect: %X acquired: %X", m_info.instance_id,
              m_expected_continuity, captured);
    // A set lowest bit before this object has used the node is taken as a sign of another program.
    // It is reported, but the description is read all the same.
    if (captured & 1) {
        m_is_dirty = true;
        tad_msg_etad_acq_mod_ram_node_multi_access(m_info.instance_id)->post();
    }
    // DESCRIBE, whose value is 1, now stands in the instruction register, and the next check
    // should capture it.
    m_expected_continuity = 1;

    std::uint32_t flags = 0;
    if (const int error = read_number(connection, 1, &flags)) return error;
    m_is_constant = flags & 1;
    m_is_readable = flags & 2;
    tad_debug("Mod ram node (%d): is_const(%d) is_readable(%d)", m_info.instance_id, m_is_constant,
              m_is_readable);
    if (const int error = read_number(connection, 3, &m_word_width)) return error;
    tad_debug("Mod ram node (%d): word_width(%u)", m_info.instance_id, m_word_width);
    if (!m_is_constant) {
        if (const int error = read_number(connection, 8, &m_depth)) return error;
        // Enough bits for the highest address, and at least one: a depth of 1024 gives
        // bit_width(1023) = 10, while a depth of 1 gives bit_width(0) = 0, which is raised to 1.
        m_address_width = std::max(static_cast<unsigned>(std::bit_width(m_depth - 1)), 1U);
        tad_debug("Mod ram node (%d): depth(%u)", m_info.instance_id, m_depth);
    }
    return flags & 4 ? read_name(connection) : 0;
}

// The last character comes first.
int TAD_CONTROL_NODE_MOD_RAM::read_name(TAD_CONTROL_NODE& connection) {
    std::uint32_t characters = 0;
    if (const int error = read_number(connection, 8, &characters)) return error;
    // Takes the highest byte first, so 0x52414D31 becomes "RAM1".
    for (int i = 3; i >= 0; --i)
        m_name += static_cast<char>(characters >> 8 * i);
    tad_debug("Mod ram node (%d): name(%s)", m_info.instance_id, m_name.c_str());
    return 0;
}

bool TAD_CONTROL_NODE_MOD_RAM::open_node() {
    if (m_is_simulation) return true;
    MSG_CHECK(m_control_node == NULL, "TAD");
    auto connection = std::make_unique<TAD_CONTROL_NODE>(m_info);
    if (!check_result(connection->open(m_device.get_hardware_name(), m_device.get_device_name())))
        return false;
    // A node once found invalid stays so, even if a later opening finds it.
    m_is_valid = m_is_valid && connection->is_opened();
    // Opening can return no error and still not have found the node, which gets a message of its
    // own.
    if (!connection->is_opened()) {
        tad_msg_etad_acq_mod_ram_node_missing(m_index)->post();
        return false;
    }
    // Stored only when usable: after a failure m_control_node stays null, and the next ACCESS
    // tries to open again.
    m_control_node = std::move(connection);
    return true;
}

bool TAD_CONTROL_NODE_MOD_RAM::close_node() {
    m_control_node.reset();
    return true;
}

// Turns an error code into a bool and passes a nonzero one to tad_map_error on the way; the comma
// operator then yields false.
bool TAD_CONTROL_NODE_MOD_RAM::check_result(int error) const {
    return !error || (tad_map_error(error), false);
}

void TAD_CONTROL_NODE_MOD_RAM::check_range(std::uint32_t address, std::uint32_t count) const {
    // The sum is taken in 64 bits: address 4294967295 with 2 words gives 4294967297 and is
    // refused, where 32 bits would wrap to 1 and pass.
    if (std::uint64_t(address) + count > m_depth) MSG_INTERNAL_ERROR("Address exceeds ram size", "TAD");
}

// The node's instruction register holds what the latest access of this program left there, unless somebody
// else used the node or the device was configured anew.
void TAD_CONTROL_NODE_MOD_RAM::check_continuity(unsigned captured) {
    tad_debug("Mod ram node (%d): continuity check expect: %X acquired: %X", m_info.instance_id,
              m_expected_continuity, captured);
    m_is_dirty = captured != m_expected_continuity;
    if (!m_is_dirty) return;
    // The values that expect_after sets are all odd. An even one therefore means that the register
    // was cleared, and the node is invalid from then on; an odd but different one points to
    // another program and leaves the node valid.
    if (!(captured & 1)) m_is_valid = false;
    if (m_is_valid)
        tad_msg_etad_acq_mod_ram_node_multi_access(m_info.instance_id)->post();
    else
        tad_msg_etad_acq_mod_ram_node_cleared(m_info.instance_id)->post();
}

// Has to run after check_continuity, which still needs the old value. A constant alternates
// between 1 and 3. Otherwise the low four bits of the address stand above a set lowest bit:
// address 37 gives 37 % 16 * 2 + 1 = 11.
void TAD_CONTROL_NODE_MOD_RAM::expect_after(std::uint32_t address, std::uint32_t count) {
    if (m_is_constant)
        m_expected_continuity = m_expected_continuity == 1 ? 3 : 1;
    else
        m_expected_continuity = address == 0 && count == 0 ? 1 : address % 16 * 2 + 1;
}

int TAD_CONTROL_NODE_MOD_RAM::load_address(std::uint32_t address, std::uint32_t count) {
    // The lowest byte goes first; m_address_width says how many of these 32 bits are shifted.
    const unsigned char bytes[] = {
        static_cast<unsigned char>(address), static_cast<unsigned char>(address >> 8),
        static_cast<unsigned char>(address >> 16), static_cast<unsigned char>(address >> 24)};
    unsigned captured = 0;
    if (const int error = m_control_node->access_ir_dr(ADDRESS, m_address_width, bytes, &captured, nullptr))
        return error;
    // A mismatch is reported but doesn't stop the transfer, so the caller still gets or sends its
    // data.
    check_continuity(captured);
    expect_after(address, count);
    return 0;
}

// Words lie in data without gaps, the lowest bit first, so data needs word width times count bits,
// rounded up to whole bytes. With 12-bit words, word 1 starts at bit 4 of data[1].
bool TAD_CONTROL_NODE_MOD_RAM::read_ram_value_at(std::uint32_t address, std::uint32_t count,
                                                 unsigned char* data) {
    tad_debug("Mod ram node (%d): read mod ram %s @ %u  %u words", m_info.instance_id, get_name(), address,
              count);
    MSG_CHECK(data != NULL, "TAD");
    check_range(address, count);
    if (m_is_simulation) {
        read_simulated(address, count, data);
        return true;
    }
    const ACCESS access(*this);
    if (!access.is_open()) return false;
    // A constant is a single word, so address and count matter only for the range check above. The
    // node stays open through this ACCESS during the nested call.
    if (m_is_constant) return read_constant_value(data);
    tad_echo_tcl_command(
        "read_content_from_memory -instance_index %d -content_in_hex -start_address %u -word_count %u",
        m_index, address, count);
    if (!m_is_readable) return false;
    int error = load_address(address, count);
    if (!error) error = read_words(count, data);
    return check_result(error);
}

int TAD_CONTROL_NODE_MOD_RAM::read_words(std::uint32_t count, unsigned char* data) {
    const std::uint64_t bits = std::uint64_t(m_word_width) * count;
    // Words of two bits come one word late.
    const unsigned delay = m_word_width == 2 ? 2 : 0;
    // The length of a shift is a 32-bit number; a longer block fails here instead of being cut
    // short by the casts below.
    if (bits + delay > UINT32_MAX) return KEP_FAILED;
    if (!delay)
        return m_control_node->access_ir_dr(READ, static_cast<std::uint32_t>(bits), nullptr, nullptr, data);
    std::vector<unsigned char> buffer((bits + delay + 7) / 8 + 8);
    const int error = m_control_node->access_ir_dr(READ, static_cast<std::uint32_t>(bits + delay), nullptr,
                                                   nullptr, buffer.data());
    // Moves the bits down by the delay. Five words of two bits take a shift of 12 bits: bits 2 to
    // 9 become data[0], and bits 10 and 11 the low end of data[1].
    for (std::uint64_t bit = 0; bit < bits && !error; bit += 8)
        data[bit / 8] = static_cast<unsigned char>(tad_get_bits(
            buffer.data(), bit + delay, static_cast<unsigned>(std::min<std::uint64_t>(bits - bit, 8))));
    return error;
}

std::string TAD_CONTROL_NODE_MOD_RAM::get_value_text(std::uint64_t bits, const unsigned char* data) const {
    return bits < LONG_VALUE ? tad_tcl_hex(data, static_cast<int>(bits))
                             : "<value string is too long to be displayed>";
}

// Takes data in the same packed layout that read_ram_value_at delivers, and goes through the same
// steps: range, simulation, opening, constant, address, words.
bool TAD_CONTROL_NODE_MOD_RAM::write_ram_value_at(std::uint32_t address, std::uint32_t count,
                                                  const unsigned char* data) {
    tad_debug("Mod ram node (%d): write mod ram %s @ %u  %u words", m_info.instance_id, get_name(), address,
              count);
    MSG_CHECK(data != NULL, "TAD");
    check_range(address, count);
    if (m_is_simulation) {
        write_simulated(address, count, data);
        return true;
    }
    const ACCESS access(*this);
    if (!access.is_open()) return false;
    if (m_is_constant) return write_constant_value(data);
    tad_echo_tcl_command("write_content_to_memory -instance_index %d -content \"%s\" -content_in_hex "
                         "-start_address %u -word_count %u",
                         m_index, get_value_text(std::uint64_t(m_word_width) * count, data).c_str(), address,
                         count);
    int error = load_address(address, count);
    if (!error) error = write_words(count, data);
    return check_result(error);
}

int TAD_CONTROL_NODE_MOD_RAM::write_words(std::uint32_t count, const unsigned char* data) {
    const std::uint64_t bits = std::uint64_t(m_word_width) * count;
    if (bits > UINT32_MAX) return KEP_FAILED;
    // Version 0 takes all words in one shift after the loaded address.
    if (m_info.version == 0)
        return m_control_node->access_ir_dr(WRITE, static_cast<std::uint32_t>(bits), data, nullptr, nullptr);

    // Later nodes take one word at a time.
    const TAD_CONTROL_NODE::LOCK lock(*m_control_node, TAD_CONTROL_NODE::LOCK_TIMEOUT_MS);
    // The lock is held until the last word, so that the WRITE instruction stays in force between
    // the separate shifts.
    int error = lock.get_error() ? lock.get_error() : m_control_node->access_ir(WRITE, nullptr);
    std::vector<unsigned char> word((m_word_width + 7) / 8);
    for (std::uint64_t start = 0; start < bits && !error; start += m_word_width) {
        // Bits are only set below, so what the previous word left has to be cleared.
        std::fill(word.begin(), word.end(), 0);
        // Brings the word down to bit 0 of its buffer. With 12-bit words the second one starts at
        // bit 12 of data, which is bit 4 of data[1], and goes to bit 0 of word[0].
        for (std::uint32_t bit = 0; bit < m_word_width; ++bit)
            if (data[(start + bit) / 8] >> (start + bit) % 8 & 1)
                word[bit / 8] |= static_cast<unsigned char>(1 << bit % 8);
        error = m_control_node->access_dr(m_word_width, word.data(), nullptr);
    }
    return error;
}

bool TAD_CONTROL_NODE_MOD_RAM::read_constant_value(unsigned char* value) {
    MSG_CHECK(value != NULL, "TAD");
    if (m_is_simulation) {
        // With a depth of 0 no word is read, since the bit vector is empty.
        read_simulated(0, std::min(m_depth, 1U), value);
        return true;
    }
    tad_echo_tcl_command(
        "read_content_from_memory -instance_index %d -content_in_hex -start_address 0 -word_count 1",
        m_index);
    const ACCESS access(*this);
    if (!access.is_open()) return false;
    unsigned captured = 0;
    if (!check_result(m_control_node->access_ir_dr(READ, m_word_width, nullptr, &captured, value)))
        return false;
    // No address is loaded for a constant, so the transfer itself captures the old instruction and
    // has to do the check.
    check_continuity(captured);
    expect_after(0, 1);
    return true;
}

// The counterpart of read_constant_value, with the same check after the transfer; value holds one
// word, its lowest bit first.
bool TAD_CONTROL_NODE_MOD_RAM::write_constant_value(const unsigned char* value) {
    MSG_CHECK(value != NULL, "TAD");
    if (m_is_simulation) {
        write_simulated(0, std::min(m_depth, 1U), value);
        return true;
    }
    tad_echo_tcl_command("write_content_to_memory -instance_index %d -content \"%s\" -content_in_hex "
                         "-start_address 0 -word_count 1",
                         m_index, get_value_text(m_word_width, value).c_str());
    const ACCESS access(*this);
    if (!access.is_open()) return false;
    unsigned captured = 0;
    if (!check_result(m_control_node->access_ir_dr(WRITE, m_word_width, value, &captured, nullptr)))
        return false;
    check_continuity(captured);
    expect_after(0, 1);
    return true;
}

bool TAD_CONTROL_NODE_MOD_RAM::restore_init_constant_value() {
    if (m_is_simulation) {
        std::fill(m_simulation_ram.begin(), m_simulation_ram.end(), false);
        return true;
    }
    const ACCESS access(*this);
    // Constants never get an address loaded, so for them the ADDRESS instruction alone, without
    // data, carries this request. In the simulation the initial value is all zeros, as at
    // construction.
    return access.is_open() && check_result(m_control_node->access_ir(ADDRESS, nullptr));
}
