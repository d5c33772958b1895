#pragma once

#include <cstdint>
#include <string>
#include <vector>

class MVR_DATA_TRIGGER;

// What a node of version 6 tells of itself: one scan with its state, the segment being filled, the state of
// the flow control, and the values of its flags and counters.
struct TAD_STATUS_RECORD {
    unsigned state = 0;
    bool is_power_up = false;
    std::uint32_t segment = 0;
    int flow_state = 0;
    std::vector<bool> flags;
    std::vector<int> counters;
};

class TAD_STATUS_LAYOUT {
public:
    // False when the trigger's flow control has an error.
    bool set_trigger(MVR_DATA_TRIGGER& trigger, std::uint32_t segment_count);

    std::uint32_t get_length() const; // in bits
    // The scan has eight spare bytes behind its last bit.
    TAD_STATUS_RECORD decode(const unsigned char* scan) const;

    bool has_flow_control() const { return m_has_flow_control; }
    const std::vector<std::string>& get_state_names() const { return m_state_names; }
    const std::vector<std::string>& get_flag_names() const { return m_flag_names; }
    const std::vector<std::string>& get_counter_names() const { return m_counter_names; }

private:
    bool m_has_flow_control = false;
    unsigned m_segment_width = 1;
    unsigned m_state_width = 0;
    std::vector<std::string> m_state_names; // these are empty without flow control
    std::vector<std::string> m_flag_names;
    std::vector<std::string> m_counter_names;
    std::vector<unsigned> m_counter_widths;
};
