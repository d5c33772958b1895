/*
 * Connects to the node that an instance describes, checks that the device really holds that
 * instance, and then writes or reads the selected bank together with the bit that controls the
 * pins. open() has to succeed before write_bank() or read_bank(), because it finds the node and
 * runs verify(). Errors of the hub library pass through convert_error(), which also tells the
 * user; a mismatch only goes to the debug output.
 */
#include "tad_control_node_zev.h"

#include "hub/tad_bits.h"
#include "hub/tad_error.h"
#include "message/tad_debug.h"
#include "tad_msg.h"

#include <kep_zevio.h>
#include <vector>
#include <zyl_cfg_ini.h>
#include <zyl_mem.h>

namespace {

enum INSTRUCTION { DESCRIBE = 1, READ = 2, WRITE = 4 };

} // namespace

TAD_CONTROL_NODE_ZEV::TAD_CONTROL_NODE_ZEV(const ZEVIO_INSTANCE& instance)
    : m_instance(instance)
    , m_control_node(instance.get_node_info()) {}

TAD_ZEV_ERROR_CODE TAD_CONTROL_NODE_ZEV::convert_error(int error) {
    // Success is logged below but posts no message.
    if (error) tad_map_error(error);
    tad_debug("ZEV: DOSK error code: %d.", error);
    switch (error) {
    case KEP_SUCCESS:
        return TAD_ZEV_SUCCESS;
    case KEP_NO_HARDWARE:
        return TAD_ZEV_NO_HARDWARE;
    case KEP_NO_DEVICE:
        return TAD_ZEV_NO_DEVICE;
    default:
        return TAD_ZEV_JTAG_ERROR;
    }
}

TAD_ZEV_ERROR_CODE TAD_CONTROL_NODE_ZEV::open(const char* hardware_name, const char* device_name) {
    if (const int error = m_control_node.open(hardware_name, device_name)) return convert_error(error);
    if (m_control_node.is_opened()) return verify();
    // Set when a node with the same identity was found, but in another version.
    if (m_control_node.is_version_different()) {
        tad_msg_etad_zev_version_unsupported()->post();
        return TAD_ZEV_VERSION_UNSUPPORTED;
    }
    tad_msg_etad_zev_not_found()->post();
    return TAD_ZEV_NOT_FOUND;
}

TAD_ZEV_ERROR_CODE TAD_CONTROL_NODE_ZEV::verify() {
    // Read once for the whole process; a later change of the setting has no effect.
    static const bool is_bypassed = cfg_is_on("zev_bypass_verification");
    // find_mismatch() looks at the first nine nibbles; the last four are read but not compared.
    unsigned char nibbles[13] = {};
    if (const int error = m_control_node.read_nibbles(DESCRIBE, sizeof nibbles, nibbles))
        return convert_error(error);
    const std::string mismatch = find_mismatch(nibbles);
    if (mismatch.empty()) return TAD_ZEV_SUCCESS;
    // Logged before the bypass is looked at, so a mismatch shows up even when it is ignored.
    tad_debug("ZEV: %s", mismatch.c_str());
    return is_bypassed ? TAD_ZEV_SUCCESS : TAD_ZEV_MISMATCH;
}

// Flags, then the bank count and the bank width in two nibbles each, then the checksum in four.
std::string TAD_CONTROL_NODE_ZEV::find_mismatch(const unsigned char* nibbles) const {
    const auto is_flag_different = [&](int expected, unsigned flag) {
        // An expected value other than 0 or 1 matches either state of the flag.
        return (expected == 0 || expected == 1) && (nibbles[0] & flag) != (expected ? flag : 0);
    };
    // The low nibble comes first: 0xC followed by 0x1 gives 0x1C, which is 28.
    const auto get_byte = [&](int first) { return unsigned(nibbles[first] | nibbles[first + 1] << 4); };
    if (is_flag_different(m_instance.get_power_up_state(), 1)) return "Powerup state mismatch";
    if (is_flag_different(m_instance.get_capture_mode(), 2)) return "Acquisition mode mismatch";
    if (m_instance.get_bank_count() != get_byte(1)) return "Bank count mismatch";
    if (m_instance.get_pin_count() != get_byte(3)) return "Bank width mismatch";
    const unsigned expected = m_instance.get_crc_value() & 0xFFFF;
    // Nibbles 5 to 8 holding 4, 3, 2, 1 give 0x34 and 0x12, together 0x1234.
    const unsigned read = get_byte(5) | get_byte(7) << 8;
    return expected == read ? "" : stl_sprintf("CRC mismatch.  Expect %x;read %x", expected, read);
}

unsigned TAD_CONTROL_NODE_ZEV::get_select_bits() const {
    const unsigned sel_bit_len = m_instance.get_bank_sel_bits();
    // The shifts in write_bank() and the buffer in read_bank() rely on this limit.
    MSG_CHECK(sel_bit_len <= 32, "TAD");
    return sel_bit_len;
}

// The bank's bits, and behind them the one that controls the pins. Its sense is that of the power-up state.
TAD_ZEV_ERROR_CODE TAD_CONTROL_NODE_ZEV::write_bank(std::uint32_t bank_index, bool is_tristated) {
    const unsigned select_bits = get_select_bits();
    const int power_up_state = m_instance.get_power_up_state();
    std::string bits;
    // Lowest bit first. Bank 6 with three select bits gives "011"; index bits beyond the select
    // bits are dropped.
    for (unsigned bit = 0; bit < select_bits; ++bit)
        bits += bank_index >> bit & 1 ? '1' : '0';
    // With power-up state 0 a '1' drives the pins, with state 1 it tristates them; with another
    // state the bit stays '0'. Driving bank 6 from state 0 gives "0111", packed as 0x0E.
    bits += (power_up_state == 0 && !is_tristated) || (power_up_state == 1 && is_tristated) ? '1' : '0';
    return convert_error(m_control_node.access_ir_dr(WRITE, select_bits + 1, tad_bits_to_bytes(bits).data(),
                                                     nullptr, nullptr));
}

TAD_ZEV_ERROR_CODE TAD_CONTROL_NODE_ZEV::read_bank(std::uint32_t* bank_index, bool* is_tristated) {
    const unsigned select_bits = get_select_bits();
    // At most 33 bits arrive, which fill five bytes. Reading the control bit at position 32 loads
    // bytes 4 to 11.
    unsigned char bytes[5 + 8] = {}; // with the spare ones that numbers are read from
    // Without data to write, the zeros in the buffer are what is shifted in.
    if (const int error = m_control_node.access_ir_dr(READ, select_bits + 1, nullptr, nullptr, bytes))
        return convert_error(error);
    *bank_index = static_cast<std::uint32_t>(tad_get_bits(bytes, 0, select_bits));
    const bool control = tad_get_bits(bytes, select_bits, 1) != 0;
    const int power_up_state = m_instance.get_power_up_state();
    *is_tristated = (power_up_state == 0 && !control) || (power_up_state == 1 && control);
    return TAD_ZEV_SUCCESS;
}
