#pragma once

#include <map>
#include <string>
#include <vector>

class MVR_DATA_TRIGGER;

// Names of the inputs that are built in, too, but that the trigger's checksum leaves out.
std::string ogh_describe_unchecked_inputs(const MVR_DATA_TRIGGER& trigger);

constexpr int OGH_FIRST_ADVANCED_VERSION = 3;
// Whether a condition is drawn. The checksum of one without boxes is that of "Basic AND".
bool ogh_has_advanced_condition(const MVR_DATA_TRIGGER& trigger);

// What the programming file tells of an analyzer besides, when it captures from the design's signals: which
// wire each input is, and how the trigger is built. `kep_dosk_image.h` describes the keys.
class OGH_SIGNAL_KEYS {
public:
    OGH_SIGNAL_KEYS(MVR_DATA_TRIGGER& trigger, int version);

    const std::string& get_text() const { return m_text; }
    // The data wires come first.
    const std::vector<std::string>& get_wires() const { return m_wires; }

private:
    void add(const std::string& key, const std::string& value);
    void add_conditions();
    void add_storage_qualifier();
    void add_trigger_in();
    // The number of a wire, a new one when it is none of the data; -1 for none.
    std::string get_number(const char* wire);

    MVR_DATA_TRIGGER& m_trigger;
    std::string m_text;
    std::vector<std::string> m_wires;
    std::map<std::string, std::string> m_numbers;
};
