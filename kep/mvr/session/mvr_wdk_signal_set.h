#pragma once

#include "mvr_data_global_enum.h"

#include <map>
#include <set>
#include <string>

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;

// Collects the signal section of an older text session.
class MVR_WDK_SIGNAL_SET {
public:
    void set_signal_name(const std::string& name, int index);
    // The first signal of that name; -1 when there is none.
    int find_signal(const std::string& name) const;
    // The value's second character, after a quote, is the condition. Here and below an unknown name is
    // ignored.
    void set_signal_condition(const std::string& name, const std::string& value);
    void set_signal_group(const std::string& wire_name, const std::string& group_name);

    // Makes the wires, and both views with their groups.
    void morph_signals(MVR_DATA_SIGNAL_SET* signal_set);
    // Makes the trigger's first level; the wires must exist.
    void set_trigger_conditions(MVR_DATA_TRIGGER* trigger) const;

private:
    struct SIGNAL_DEFINITION {
        std::string name;
        std::string group;
        MVR_DATA_TRIGGER_CONDITION condition = MVR_CTYPE_DONT_CARE;
    };

    std::map<int, SIGNAL_DEFINITION> m_signals;     // by number
    std::map<std::string, std::set<int>> m_numbers; // of the signals with each name
    bool m_morph_signals_done = false;
};
