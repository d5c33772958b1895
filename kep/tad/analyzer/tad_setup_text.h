#pragma once

#include "mvr_data_global_enum.h"

#include <set>
#include <string>
#include <utility>

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;

// Builds the text of '0' and '1' characters that an analyzer node is configured with, one field after the
// other. What the fields are depends on the node's version; numbers in them start with their lowest bit.
class TAD_SETUP_TEXT {
public:
    TAD_SETUP_TEXT(MVR_DATA_TRIGGER& trigger, unsigned version);

    // Leaves levels with advanced conditions out.
    void set_skip_advanced(bool skip) { m_is_skipping_advanced = skip; }

    // The text of the normal trigger, or of the power-up trigger, which must then exist. Empty when an
    // advanced condition is missing.
    std::string build(bool power_up);

    // What is loaded: the device starts with the power-up trigger's text, and loading inverts what is there.
    std::string build_load_data();

    // Levels whose advanced condition is missing, counted over all texts built so far.
    std::size_t get_invalid_level_count() const { return m_invalid_levels.size(); }
    // Characters of the storage qualifier in the latest text.
    int get_storage_qualifier_length() const { return m_storage_qualifier_length; }

private:
    void append(bool bit) { m_text += bit ? '1' : '0'; }
    void append_number(unsigned value, unsigned width);
    void append_condition(MVR_DATA_TRIGGER_CONDITION condition);
    void append_levels_up_to_version_5();
    void append_segments();
    void append_post_trigger_count();
    void append_flow_control();
    void append_levels();
    void append_conditions();
    void append_advanced_condition(int level, bool is_storage_qualifier);
    void append_storage_qualifier();
    void append_storage_qualifier_level(int level);

    MVR_DATA_TRIGGER& m_trigger;
    MVR_DATA_SIGNAL_SET& m_signals;
    const unsigned m_version;
    bool m_is_skipping_advanced = false;
    std::string m_text;
    bool m_is_power_up = false;
    int m_storage_qualifier_length = 0;
    std::set<std::pair<bool, int>> m_invalid_levels;
};
