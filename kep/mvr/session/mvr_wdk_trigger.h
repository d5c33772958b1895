#pragma once

#include <string>
#include <vector>

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;

// Collects the acquisition section of an older text session.
class MVR_WDK_TRIGGER {
public:
    void set_clock_name(const std::string& name) { m_clock_name = name; }
    void set_depth(int depth) { m_depth = depth; }
    void set_position_percent(int percent) { m_position_percent = percent; }
    // The value's second character counts, after a quote.
    void set_trigger_in_char(const std::string& value) { m_trigger_in = value.size() > 1 ? value[1] : '\0'; }
    void set_trigger_out_char(const std::string& value) {
        m_trigger_out = value.size() > 1 ? value[1] : '\0';
    }
    void add_debug_port(const std::string& wire_name) { m_debug_ports.push_back(wire_name); }

    // Clock, sample depth and debug ports.
    void update_signal_set(MVR_DATA_SIGNAL_SET* signal_set) const;
    // Position, trigger in and trigger out.
    void update_trigger(MVR_DATA_TRIGGER* trigger) const;

private:
    std::string m_clock_name;
    int m_depth = 0;
    int m_position_percent = 0;
    char m_trigger_in = '-';
    char m_trigger_out = '-';
    std::vector<std::string> m_debug_ports;
};
