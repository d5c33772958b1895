/*
 * Talks to one Buttons and Lights node: reads its probes, reads or drives its sources, and echoes
 * the matching Tcl command after a success. Widths come from the caller or from the description
 * that the node returns, and one register as long as the wider row serves these transfers. A node
 * made from an open handle reads its description at once, while one made from given widths is
 * opened by init and can be compared with the hardware by verify_config. A simulated node has no
 * control node, so its transfers fail.
 */
#include "tad_control_node_bnl.h"

#include "hub/tad_control_node.h"
#include "hub/tad_error.h"
#include "message/tad_debug.h"
#include "message/tad_tcl_echo.h"
#include "tad_control_tcl_helper.h"
#include "tad_msg.h"

#include <algorithm>
#include <zyl_cfg_ini.h>

namespace {

enum INSTRUCTION { DESCRIBE = 1, READ_PROBES = 2, READ_SOURCES = 4, DRIVE = 8 };

TAD_BNL_ERROR_CODE convert_error(int error) {
    // Most numbers end up as the same JTAG error below, so the exact one is logged first.
    tad_debug("BNL: DOSK error code: %d.", error);
    switch (error) {
    case KEP_SUCCESS:
        return TAD_BNL_SUCCESS;
    case KEP_NO_HARDWARE:
        return TAD_BNL_NO_HARDWARE;
    case KEP_NO_DEVICE:
        return TAD_BNL_NO_DEVICE;
    default:
        return TAD_BNL_JTAG_ERROR;
    }
}

// Widths of 0 and above 256 are encoded apart.
int decode_width(const unsigned char* nibbles, bool is_special) {
    // The low digit comes first. A plain value is the width less one: digits 7 and 0 mean 8, and
    // the range is 1 to 256. A special value is the amount above 256, so digits 4 and 0 mean 260,
    // except that 0 means no bits at all.
    const int value = nibbles[1] * 16 + nibbles[0];
    if (!is_special) return value + 1;
    return value == 0 ? 0 : value + 256;
}

} // namespace

TAD_CONTROL_NODE_BNL::TAD_CONTROL_NODE_BNL(KEP_NODE_INFO info, int source_width, int probe_width)
    : m_control_node(std::make_unique<TAD_CONTROL_NODE>(info))
    , m_source_width(source_width)
    , m_probe_width(probe_width)
    , m_shift_width(std::max(source_width, probe_width))
    , m_instance_index(info.instance_id) {}

TAD_CONTROL_NODE_BNL::TAD_CONTROL_NODE_BNL(const KEP_NODE_INFO& info, std::shared_ptr<TAD_HUB> hub, int node)
    : m_hub(std::move(hub))
    , m_control_node(std::make_unique<TAD_CONTROL_NODE>(info, node))
    , m_instance_index(info.instance_id)
    , m_node_handle(node) {
    // The result is not passed on; is_ready tells later whether there are widths to work with.
    verify_config();
}

// The name is cut to four characters, as many as a hardware description holds.
TAD_CONTROL_NODE_BNL::TAD_CONTROL_NODE_BNL(int source_width, int probe_width, const std::string& name)
    : m_source_width(source_width)
    , m_probe_width(probe_width)
    , m_shift_width(std::max(source_width, probe_width))
    , m_name(name.substr(0, 4)) {}

TAD_CONTROL_NODE_BNL::~TAD_CONTROL_NODE_BNL() {
    // The control node works on the handle, so it goes before the handle is closed. The hub is a
    // member and is released only after this body, when the handle no longer needs it.
    m_control_node.reset();
    if (m_node_handle >= 0) kep_node_close(m_node_handle);
}

TAD_BNL_ERROR_CODE TAD_CONTROL_NODE_BNL::init(const char* hardware_name, const char* device_name) {
    MSG_CHECK(m_control_node != NULL, "TAD");
    if (const int error = m_control_node->open(hardware_name, device_name)) {
        tad_map_error(error);
        return convert_error(error);
    }
    // An open without an error does not yet mean that the node is open. The cases below tell a
    // node of another version from one that is not there.
    if (m_control_node->is_opened()) {
        // write_begin_message shows these names later.
        m_hardware_name = hardware_name;
        m_device_name = device_name;
        return TAD_BNL_SUCCESS;
    }
    if (m_control_node->is_version_different()) {
        tad_msg_etad_bnl_version_unsupported()->post();
        return TAD_BNL_VERSION_UNSUPPORTED;
    }
    tad_msg_etad_bnl_not_found()->post();
    return TAD_BNL_NOT_FOUND;
}

TAD_BNL_ERROR_CODE TAD_CONTROL_NODE_BNL::verify_config() {
    // Read at the first call and then kept for all nodes until the program ends.
    static const bool is_bypassed = cfg_is_on("bnl_bypass_verification");
    MSG_CHECK(m_control_node != NULL, "TAD");
    // Flags, then two numbers for each width, then the name.
    unsigned char nibbles[13] = {};
    // The 13 numbers are 1 for the flags, 4 for the two widths and 8 for four characters. A failed
    // read returns before any member has changed.
    if (m_control_node->read_nibbles(DESCRIBE, sizeof nibbles, nibbles)) return TAD_BNL_JTAG_ERROR;
    const unsigned flags = nibbles[0];
    const int probe_width = decode_width(nibbles + 1, flags & 2);
    const int source_width = decode_width(nibbles + 3, flags & 4);
    if (flags & 1) {
        m_name.clear();
        // The last character is stored first, each with its low half before its high half: 1 and 4
        // give 0x41, an "A".
        for (int i = 3; i >= 0; --i)
            m_name += static_cast<char>(nibbles[5 + 2 * i] | nibbles[6 + 2 * i] << 4);
    }
    // Without widths of its own the object takes those of the hardware. Given widths are only
    // compared and stay as they are, even when the bypass lets a difference pass.
    if (m_source_width < 0 && m_probe_width < 0 && m_shift_width < 0) {
        m_source_width = source_width;
        m_probe_width = probe_width;
        m_shift_width = std::max(source_width, probe_width);
    } else if ((source_width != m_source_width || probe_width != m_probe_width) && !is_bypassed) {
        tad_msg_etad_bnl_mismatched_widths(m_instance_index, source_width, probe_width)->post();
        return TAD_BNL_MISMATCHED_WIDTHS;
    }
    return TAD_BNL_SUCCESS;
}

// A simulated node has no connection, and one whose description could not be read no widths.
bool TAD_CONTROL_NODE_BNL::is_ready() const {
    return m_control_node && m_source_width >= 0 && m_probe_width >= 0;
}

// The buffer must hold m_shift_width bits even when `width` is smaller. With widths of 5 and 10,
// bits 5 to 9 are cleared after the transfer, so that callers see only the bits of their own row.
// Bit 0 is the lowest bit of byte 0.
int TAD_CONTROL_NODE_BNL::read_values(unsigned instruction, int width, unsigned char* data) {
    const auto bits = static_cast<std::uint32_t>(m_shift_width);
    if (const int error = m_control_node->access_ir_dr(instruction, bits, nullptr, nullptr, data))
        return error;
    // The register is as long as the longer row.
    for (int bit = width; bit < m_shift_width; ++bit)
        data[bit / 8] &= static_cast<unsigned char>(~(1 << bit % 8));
    return 0;
}

TAD_BNL_ERROR_CODE TAD_CONTROL_NODE_BNL::read_probe_values(unsigned char* data) {
    tad_debug("reading probe values");
    // is_ready has to come first, since read_values uses the control node without a check.
    if (!is_ready() || read_values(READ_PROBES, m_probe_width, data)) {
        tad_debug("reading probe values failed");
        return TAD_BNL_JTAG_ERROR;
    }
    // Repeated reads are only counted, so that they don't flood the Tcl output; set_ui_hint posts
    // the total.
    if (m_is_reading_continuously)
        ++m_continuous_read_count;
    else
        tad_echo_tcl_command("read_probe_data -instance_index %d", m_instance_index);
    return TAD_BNL_SUCCESS;
}

TAD_BNL_ERROR_CODE TAD_CONTROL_NODE_BNL::read_source_values(unsigned char* data) {
    tad_debug("reading source values");
    if (!is_ready() || read_values(READ_SOURCES, m_source_width, data)) {
        tad_debug("reading source values failed");
        return TAD_BNL_JTAG_ERROR;
    }
    tad_echo_tcl_command("read_source_data -instance_index %d", m_instance_index);
    return TAD_BNL_SUCCESS;
}

TAD_BNL_ERROR_CODE TAD_CONTROL_NODE_BNL::set_source_values(const unsigned char* data) {
    tad_debug("writing source values and reading probe values");
    const auto bits = static_cast<std::uint32_t>(m_shift_width);
    // The transfer covers the whole register, so `data` must hold m_shift_width bits even when
    // there are fewer sources. The echo below shows just the source bits.
    if (!data || !is_ready() || m_control_node->access_ir_dr(DRIVE, bits, data, nullptr, nullptr)) {
        tad_debug("writing source values failed");
        return TAD_BNL_JTAG_ERROR;
    }
    tad_echo_tcl_command("write_source_data -instance_index %d -value %s -value_in_hex", m_instance_index,
                         tad_tcl_hex(data, m_source_width).c_str());
    return TAD_BNL_SUCCESS;
}

void TAD_CONTROL_NODE_BNL::set_ui_hint(TAD_BNL_UI_HINT hint) {
    if (hint == TAD_BNL_BEGIN_CONTINUOUS_READ) {
        m_is_reading_continuously = true;
        m_continuous_read_count = 0;
    } else if (hint == TAD_BNL_REPORT_CONTINUOUS_READ) {
        // One command goes out with the number of successful reads counted since the begin hint.
        const std::string command = "read_probe_data -instance_index " + std::to_string(m_instance_index);
        TAD_CONTROL_TCL_HELPER::get_tcl_helper()->post_tcl_command(command.c_str(), m_continuous_read_count);
    }
}

void TAD_CONTROL_NODE_BNL::write_begin_message() {
    // Both names stand within double quotes here, hence the escaping for quoted text and not that
    // for bare words.
    tad_echo_tcl_command("start_insystem_source_probe  -hardware_name \"%s\" -device_name \"%s\"",
                         tad_tcl_quoted(m_hardware_name.c_str()).c_str(),
                         tad_tcl_quoted(m_device_name.c_str()).c_str());
}

void TAD_CONTROL_NODE_BNL::write_end_message() {
    tad_echo_tcl_command("end_insystem_source_probe");
}
