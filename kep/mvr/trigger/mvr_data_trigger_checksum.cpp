// The checksum of what the design must have compiled in. The design's compilation makes the same one, so
// every character of the texts counts.

#include "mvr_data_trigger.h"

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger_flow_control.h"
#include "mvr_data_trigger_levels.h"
#include "mvr_xml.h"

#include <cstdio>
#include <cstdlib>
#include <zyl_msg.h>

namespace {

// Indexed by the condition's enum value, so the order must follow the enum. A code too many does
// not compile, but one too few leaves a null pointer at the end.
constexpr const char* CONDITION_CODES[MVR_CTYPE_INVALID_COND] = {"d",  "ah", "al", "h", "l",
                                                                 "re", "fe", "ee", "dc"};
constexpr const char* POSITION_CODES[] = {"pre", "cnt", "pst", "cns"};
constexpr const char* STORAGE_QUALIFIER_CODES[MVR_SQTYPE_INVALID_TYPE] = {"",    "sqc",  "sqss",
                                                                          "sqt", "sqsb", "sqp"};

// Feeds the bits, lowest first, into a register that shifts to the right.
std::uint32_t calculate_crc(const unsigned char* data, std::size_t first_bit, std::size_t bit_count,
                            std::uint32_t start, std::uint32_t polynomial) {
    // Bit 10 of the data is bit 2 of byte 1. When the data bit differs from the register's lowest
    // bit, the polynomial is mixed in before the shift: from 0xFFFF, a 0 bit gives 0xFFFF ^
    // 0x14002 = 0x1BFFD, shifted 0xDFFE, while a 1 bit just gives 0x7FFF.
    std::uint32_t crc = start;
    for (std::size_t bit = first_bit; bit < first_bit + bit_count; ++bit) {
        if ((data[bit / 8] >> bit % 8 & 1) != (crc & 1)) crc ^= polynomial;
        crc >>= 1;
    }
    return crc;
}

// An empty text leaves the register at its start value, so it yields 0xFFFF here and 0xFF in the
// 8-bit variant, not 0.
std::uint32_t calculate_16_bit_crc_from_string(const std::string& text) {
    return MVR_DATA_TRIGGER::calculate_16_bit_crc(reinterpret_cast<const unsigned char*>(text.data()), 0,
                                                  text.size() * 8);
}

std::uint32_t calculate_8_bit_crc_from_string(const std::string& text) {
    return MVR_DATA_TRIGGER::calculate_8_bit_crc(reinterpret_cast<const unsigned char*>(text.data()), 0,
                                                 text.size() * 8);
}

const char* get_condition_code(MVR_DATA_TRIGGER_CONDITION condition) {
    MSG_CHECK(condition >= 0 && condition < MVR_CTYPE_INVALID_COND, "MVR");
    return CONDITION_CODES[condition];
}

enum class WIRES { ALL, CLASSIC, NOT_CLASSIC };

void append_wire(const MVR_DATA_SIGNAL_WIRE* wire, WIRES wanted, std::string* text) {
    bool is_classic = wire->get_tap_mode() == MVR_MTYPE_CLASSIC_TAP;
    // For NOT_CLASSIC the right-hand comparison is false, so the classic wires are the ones
    // skipped.
    if (wanted != WIRES::ALL && is_classic != (wanted == WIRES::CLASSIC)) return;
    *text += wire->get_name();
    *text += ';';
}

// Data wires, then trigger wires.
void append_wires(const MVR_DATA_SIGNAL_SET& signals, WIRES wanted, std::string* text) {
    // Both carets are written even when no wire matches, which keeps the lists apart: data wires a
    // and b with trigger wire a give "a;b;^a;^".
    for (int i = 0; i < signals.get_data_wire_width(); ++i)
        append_wire(signals.get_data_wire_at(i), wanted, text);
    *text += '^';
    for (int i = 0; i < signals.get_trigger_wire_width(); ++i)
        append_wire(signals.get_trigger_wire_at(i), wanted, text);
    *text += '^';
}

void append_clock(const MVR_DATA_SIGNAL_SET& signals, std::string* text) {
    if (signals.get_clock_name()) *text += signals.get_clock_name();
    *text += '^';
}

void append_trigger_in_out(const MVR_DATA_SIGNAL_SET& signals, std::string* text) {
    // Unlike the clock, a disabled or unnamed trigger-in leaves out its caret as well.
    if (signals.is_trigger_in_enabled() && signals.get_trigger_in_node())
        *text += std::string(signals.get_trigger_in_node()) + '^';
    if (signals.is_trigger_out_enabled() && signals.get_trigger_out_node())
        *text += signals.get_trigger_out_node();
}

// Not under the document's lock: the message may be a box that stands for long, and acquisitions need the
// document.
bool has_checksum(int version) {
    // These two versions quietly mean no checksum; only a version above the current one is
    // reported, and it then counts as having none.
    if (version == 0 || version == MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED) return false;
    if (version <= MVR_DATA_INSTANCE_INFO::CURRENT_VERSION) return true;
    msg_report_internal_error("Unsupported Wendrak II version", "MVR", __FILE__, __LINE__);
    return false;
}

} // namespace

std::uint16_t MVR_DATA_TRIGGER::calculate_16_bit_crc(const unsigned char* data, std::size_t first_bit,
                                                     std::size_t bit_count) {
    // The polynomial has one bit above the register's width, here bit 16, which the shift after
    // the XOR moves to the top place. The register therefore never outgrows 16 bits and the cast
    // loses nothing. The 8-bit variant works the same way with bit 8.
    return static_cast<std::uint16_t>(calculate_crc(data, first_bit, bit_count, 0xFFFF, 0x14002));
}

std::uint8_t MVR_DATA_TRIGGER::calculate_8_bit_crc(const unsigned char* data, std::size_t first_bit,
                                                   std::size_t bit_count) {
    return static_cast<std::uint8_t>(calculate_crc(data, first_bit, bit_count, 0xFF, 0x110));
}

// Prefers the stored value, else calculates one and stores it. With recompute the stored value is
// neither read nor replaced, so a caller can compare the two.
std::uint32_t MVR_DATA_TRIGGER::get_crc_value(bool recompute) {
    std::optional<std::uint32_t> value = recompute ? std::nullopt : get_stored_crc_value();
    if (!value) {
        const int version = get_node_version();
        const bool has_value = has_checksum(version);
        const MVR_XML_DOM_GUARD guard;
        value = has_value ? calculate_crc_value(version) : 0;
        // A 0 is not stored, so that a later call calculates again, for instance once the trigger
        // has a version.
        if (value != 0u && !recompute) set_crc_value(*value);
    }
    const auto text = recompute ? std::nullopt : mvr_xml_get_attribute(m_settings[false].element, u"CRC");
    mvr_debug_printf("Trigger: %s  CRC: %s", get_name(), text.value_or("").c_str());
    return *value;
}

std::optional<std::uint32_t> MVR_DATA_TRIGGER::get_stored_crc_value() const {
    const MVR_XML_DOM_GUARD guard;
    const auto text = mvr_xml_get_attribute(m_settings[false].element, u"CRC");
    // No text means that nothing is stored, which differs from a stored "0": that one is returned
    // as the value 0 and stops a new calculation.
    if (!text || text->empty()) return std::nullopt;
    return static_cast<std::uint32_t>(std::strtoul(text->c_str(), nullptr, 16));
}

void MVR_DATA_TRIGGER::set_crc_value(std::uint32_t value) {
    // Room for the eight hex digits of 32 bits and the terminator. Leading zeros are not written,
    // so 0x0000AB12 becomes "AB12", which reads back as the same number.
    char text[9];
    std::snprintf(text, sizeof text, "%X", value);
    write(false, u"CRC", text);
}

std::uint32_t MVR_DATA_TRIGGER::get_expected_crc_value(int node_version) {
    // A trigger with a version or a stored checksum of its own answers for itself. Otherwise the
    // caller's version is used and the result is not stored, as it holds for that version only.
    if (get_node_version() != MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED || get_stored_crc_value())
        return get_crc_value(false);
    if (!has_checksum(node_version)) return 0;
    const MVR_XML_DOM_GUARD guard;
    return calculate_crc_value(node_version);
}

std::uint32_t MVR_DATA_TRIGGER::calculate_crc_value(int version) {
    std::string critical;
    compose_critical_crc_string(version, &critical);
    std::uint32_t critical_crc = calculate_16_bit_crc_from_string(critical);
    std::string non_critical;
    // Above version 4 the incremental route makes no difference. Here the halves simply stand side
    // by side: critical 0x1234 and non-critical 0xABCD give 0x1234ABCD.
    if (version > 4 || !is_using_incremental_route()) {
        compose_non_critical_non_incremental_crc_string(&non_critical);
        return critical_crc << 16 | calculate_16_bit_crc_from_string(non_critical);
    }

    // The upper half of the critical checksum falls out at the top. Compiled designs hold exactly this value.
    compose_non_critical_crc_string(&non_critical);
    std::string incremental;
    compose_non_critical_incremental_crc_string(&incremental);
    // Critical 0x1234, non-critical 0x56 and incremental 0x78 make 0x12340056 first; shifted by 8
    // in 32 bits that is 0x34005600, and the result is 0x34005678.
    return (calculate_8_bit_crc_from_string(non_critical) | critical_crc << 16) << 8 |
           calculate_8_bit_crc_from_string(incremental);
}

void MVR_DATA_TRIGGER::compose_critical_crc_string(int version, std::string* text) {
    // The bar after each number keeps neighbours apart, as 1 and 23 would otherwise read like 12
    // and 3. In version 6, trigger width 2, data width 8, one level, depth 128, no segments and
    // only trigger-in enabled start the text with "2|8|1|128|1|Y|N".
    auto append_number = [text](int number) { *text += std::to_string(number) + '|'; };
    append_number(m_signals->get_ela_trigger_wire_width());
    append_number(m_signals->get_ela_data_wire_width());
    append_number(get_event_levels());
    append_number(m_signals->get_sample_depth());
    // Without segments a size may be left from when there were some.
    if (version == 6) append_number(is_segment_enabled(false) ? m_settings[false].segment_size : 1);
    *text += m_signals->is_trigger_in_enabled() ? "Y|" : "N|";
    *text += m_signals->is_trigger_out_enabled() ? "Y" : "N";

    if (version >= 4 && m_power_up_mode) compose_power_up_crc_string(text);
    // Version 3 counts the advanced text of every level, later versions only that of levels that
    // are not basic, and earlier ones none.
    if (version >= 3)
        for (int level = 0; level < get_event_levels(); ++level)
            if (version == 3 || !m_levels->is_basic(level)) *text += get_advanced_trigger_crc_string(level);
    if (version < 6) return;
    // The test also keeps a null pointer out of the string, since the function returns null
    // without flow control.
    if (m_flow_control_mode) *text += get_state_machine_flow_control_crc_string();
    compose_storage_qualifier_crc_string(text);
}

void MVR_DATA_TRIGGER::compose_power_up_crc_string(std::string* text) const {
    *text += "pwrupon";
    // A segment size of 64 gives "s64"; without segments the position's code follows a "c".
    if (is_segment_enabled(true)) {
        *text += 's' + std::to_string(get_segment_size(true));
    } else {
        MVR_DATA_TRIGGER_POSITION position = m_settings[true].position;
        if (position < MVR_PTYPE_PRE || position > MVR_PTYPE_CONTINUOUS)
            msg_internal_error("invalid trigger type", "MVR", __FILE__, __LINE__);
        *text += 'c';
        *text += POSITION_CODES[position];
    }
    for (int level = 0; level < get_event_levels(); ++level) {
        *text += m_levels->is_enabled(level, true) ? 'e' : 'd';
        // An advanced level contributes its enabled letter alone. A basic one adds a code per
        // trigger wire, so an enabled level with the codes h and l gives "ehl".
        if (!m_levels->is_basic(level)) continue;
        for (int wire = 0; wire < m_signals->get_trigger_wire_width(); ++wire)
            *text += get_condition_code(get_condition(level, wire, true));
    }
    // Designs were compiled before these counted: their usual values add nothing.
    const SETTINGS& settings = m_settings[true];
    if (is_segment_enabled(true) && settings.position != MVR_PTYPE_PRE)
        *text += POSITION_CODES[settings.position];
    if (m_signals->is_trigger_in_enabled() && settings.trigger_in != MVR_CTYPE_HIGH)
        *text += std::string("in") + get_condition_code(settings.trigger_in);
    if (m_signals->is_trigger_out_enabled() && settings.trigger_out == MVR_CTYPE_ACTIVE_LOW) *text += "outal";
}

void MVR_DATA_TRIGGER::compose_storage_qualifier_crc_string(std::string* text) {
    MVR_DATA_STORAGE_QUALIFIER_TYPE type = get_storage_qualifier_type(false);
    // When the qualifier is off nothing is added, not even the gap setting.
    if (type == MVR_SQTYPE_OFF) return;
    *text += STORAGE_QUALIFIER_CODES[type];
    std::string width = std::to_string(m_signals->get_ela_storage_qualifier_wire_width()) + '|';
    // With 5 wires these types get "5|5|" and the remaining ones "5|".
    if (type <= MVR_SQTYPE_TRANSITIONAL) *text += width; // these have it twice
    *text += width;
    *text += m_gap_record ? "gron" : "groff";
    if (m_power_up_mode && is_storage_qualifier_disabled(true)) *text += "off";

    // The conditional type uses level 0, start and stop use levels 1 and 2. For other types the
    // range stays empty and the level loops below do nothing.
    int first_level = 0;
    int end_level = 0;
    if (type == MVR_SQTYPE_CONDITIONAL) {
        end_level = 1;
    } else if (type == MVR_SQTYPE_START_STOP) {
        first_level = 1;
        end_level = 3;
    }
    for (int level = first_level; level < end_level; ++level)
        if (!m_storage_qualifier_levels->is_basic(level))
            *text += get_storage_qualifier_advanced_condition_crc_string(level);

    int wires = m_signals->get_storage_qualifier_wire_width();
    // The loop heads carry the tests: without power-up mode, or at an advanced level, no code is
    // written. The normal conditions of basic levels are left out, so changing them keeps the
    // checksum.
    for (int level = first_level; m_power_up_mode && level < end_level; ++level)
        for (int wire = 0; m_storage_qualifier_levels->is_basic(level) && wire < wires; ++wire)
            *text += get_condition_code(get_storage_qualifier_condition(level, wire, true));
    // Unlike the conditions above, these letters are written without power-up mode too.
    for (int wire = 0; type == MVR_SQTYPE_TRANSITIONAL && wire < wires; ++wire)
        *text += get_storage_qualifier_transitional(wire, true) ? 'e' : 'd';
}

// For the incremental route: what was there when the design was compiled...
void MVR_DATA_TRIGGER::compose_non_critical_crc_string(std::string* text) const {
    // Each wire of a list lands in exactly one of the two texts, by its tap mode: the classic ones
    // here, the rest in the incremental text.
    append_clock(*m_signals, text);
    append_wires(*m_signals, WIRES::CLASSIC, text);
    append_trigger_in_out(*m_signals, text);
}

// ... and what was routed later.
void MVR_DATA_TRIGGER::compose_non_critical_incremental_crc_string(std::string* text) const {
    append_wires(*m_signals, WIRES::NOT_CLASSIC, text);
}

void MVR_DATA_TRIGGER::compose_non_critical_non_incremental_crc_string(std::string* text) const {
    append_clock(*m_signals, text);
    append_wires(*m_signals, WIRES::ALL, text);
    append_trigger_in_out(*m_signals, text);
    // These add text only when enabled, so a design without them keeps its checksum.
    if (m_signals->is_ruv_trigger_in_enabled()) *text += "ruvin";
    if (m_signals->is_ruv_trigger_out_enabled()) *text += "ruvout";
    if (m_signals->is_ruv_event_enabled()) *text += "ruvevent";
}

const char* MVR_DATA_TRIGGER::get_state_machine_flow_control_crc_string() {
    if (!m_flow_control_mode) return nullptr;
    MVR_XML_DOM_GUARD guard;
    // Built on the first call and kept. Whatever changes a flow control program has to empty the
    // string, or the old text goes on counting. The returned pointer leads into this member and
    // holds only until it changes.
    if (m_flow_control_crc_string.empty()) {
        PLV_FLOW_CONTROL_CRC_GENERATOR generator;
        if (const PLV_FLOW_CONTROL_FACTORY* program = get_flow_control_factory(false))
            generator.create_flow_control_crc_str(program->get_root(), &m_flow_control_crc_string, false);
        // The power-up program counts only in power-up mode, so a switch of that mode outdates the
        // kept text too. Its text goes behind the normal one.
        const PLV_FLOW_CONTROL_FACTORY* power_up_program =
            m_power_up_mode ? get_flow_control_factory(true) : nullptr;
        if (power_up_program) {
            std::string power_up_text;
            generator.create_flow_control_crc_str(power_up_program->get_root(), &power_up_text, true);
            m_flow_control_crc_string += power_up_text;
        }
    }
    return m_flow_control_crc_string.c_str();
}
