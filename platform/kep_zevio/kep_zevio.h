#pragma once

#include <kep_dosk.h>
#include <memory>
#include <string>
#include <vector>

// Description of one trigger controller: banks of signals that are switched onto pins.
class ZEVIO_INSTANCE {
public:
    // All trigger controllers of a file, in the form of kep_dosk_image.h. Empty when the file cannot be read
    // or a value is out of range.
    static std::vector<std::unique_ptr<ZEVIO_INSTANCE>> read_file(const char* path);

    const KEP_NODE_INFO& get_node_info() const { return m_node_info; }
    const char* get_name() const { return m_name.c_str(); }
    // At most 32.
    unsigned get_bank_sel_bits() const { return m_bank_sel_bits; }
    // 0: the control bit set means driven pins; 1: it means tristated ones.
    int get_power_up_state() const { return m_power_up_state; }
    // 0 or 1.
    int get_capture_mode() const { return m_capture_mode; }
    unsigned get_bank_count() const { return m_bank_count; }
    // Signals in each bank.
    unsigned get_pin_count() const { return m_pin_count; }
    // The low 16 bits are those of the node.
    unsigned get_crc_value() const { return m_crc_value; }

private:
    KEP_NODE_INFO m_node_info{};
    std::string m_name;
    unsigned m_bank_sel_bits = 0;
    int m_power_up_state = 0;
    int m_capture_mode = 0;
    unsigned m_bank_count = 0;
    unsigned m_pin_count = 0;
    unsigned m_crc_value = 0;
};
