#pragma once

#include "value/breq_radix.h"

#include <array>
#include <cstdint>
#include <QString>
#include <vector>

class BREQ_OBJECT;

enum BREQ_STRING_PROPERTY : int {
    BREQ_SPROP_NAME,
    BREQ_SPROP_ALIAS,
    BREQ_SPROP_PATTERN,
    BREQ_SPROP_BUS_NAME,
    BREQ_SPROP_BUS_VALUE,
    BREQ_SPROP_MNEMONIC_TABLE,
    BREQ_SPROP_COUNT
};

enum BREQ_INT_PROPERTY : int {
    BREQ_IPROP_SELECTED,
    BREQ_IPROP_EXPANDED,
    BREQ_IPROP_FIRST_PORT_EMPTY,
    BREQ_IPROP_TOP,
    BREQ_IPROP_LEFT,
    BREQ_IPROP_CONFIGURABLE, // inverted: 0 when the device can change the box's settings while it runs
    BREQ_IPROP_TYPE,
    BREQ_IPROP_DISPLAY_FORMAT,
    BREQ_IPROP_BIT_ORDER,
    BREQ_IPROP_BIT_VALUE,
    BREQ_IPROP_COMPARISON,
    BREQ_IPROP_SIGNED_COMPARISON,
    BREQ_IPROP_BITWISE,
    BREQ_IPROP_LOGICAL,
    BREQ_IPROP_REDUCTION,
    BREQ_IPROP_SHIFT_DISTANCE,
    BREQ_IPROP_SHIFT_DIRECTION,
    BREQ_IPROP_SHIFT_TYPE,
    BREQ_IPROP_PIPELINE_LENGTH,
    BREQ_IPROP_DATA_DELAY,
    BREQ_IPROP_COUNTER_VALUE,
    BREQ_IPROP_MAX_COUNTER_VALUE,
    BREQ_IPROP_COUNTER_TYPE,
    BREQ_IPROP_COUNTER_HOLD,
    // Of a condition that came as a text: what the box's type has no property for.
    BREQ_IPROP_OTHER_PIPELINE,
    BREQ_IPROP_OTHER_DELAY,
    BREQ_IPROP_COUNT
};

constexpr std::uint64_t breq_get_property_bit(BREQ_STRING_PROPERTY id) {
    return std::uint64_t{1} << id;
}
constexpr std::uint64_t breq_get_property_bit(BREQ_INT_PROPERTY id) {
    return std::uint64_t{1} << BREQ_SPROP_COUNT << id;
}
static_assert(breq_get_property_bit(static_cast<BREQ_INT_PROPERTY>(BREQ_IPROP_COUNT - 1)) != 0);

// A box serves the normal and the power-up trigger. What the device can change while it runs has a value for
// each.
enum BREQ_PROPERTY_COPY : int {
    BREQ_POWER_UP_COPY = 0,
    BREQ_NORMAL_COPY = 1,
    BREQ_CURRENT_COPY = 2 // the one that the box's view shows
};

// What is fixed about a property.
struct BREQ_PROPERTY_ROW {
    const char* key;   // in the session file
    const char* label; // in the properties dialog; empty for what it does not show
    bool is_runtime_configurable = false;
    bool follows_configurable = false; // has a power-up value only while the box is configurable
    int default_value = 0;
    std::vector<const char*> values = {}; // texts of an enumerated property, by value
    bool is_chosen_by_user = follows_configurable;
};

// The values of a box: each property twice, for the normal and for the power-up trigger. The properties
// dialog has a set of its own, into which it merges those of the selected boxes.
class BREQ_PROPERTY {
public:
    struct INT_ENTRY {
        int value = 0;
        bool blank = false; // was given as an empty text, and shows so
        bool valid = true;  // only merged sets have values that are not

        bool operator==(const INT_ENTRY&) const = default;
    };
    struct STRING_ENTRY {
        QString text;
        bool set = false;

        bool operator==(const STRING_ENTRY&) const = default;
    };

    // All values at their defaults. A box's own set belongs to the box; another one borrows one, whose view
    // tells which copy is the current one.
    explicit BREQ_PROPERTY(const BREQ_OBJECT* owner = nullptr);
    BREQ_PROPERTY(const BREQ_PROPERTY&) = delete;
    BREQ_PROPERTY& operator=(const BREQ_PROPERTY&) = delete;

    static const BREQ_PROPERTY_ROW& get_string_row(int id);
    static const BREQ_PROPERTY_ROW& get_int_row(int id);

    const INT_ENTRY& get_int_entry(int id, int copy = BREQ_CURRENT_COPY) const;
    const STRING_ENTRY& get_string_entry(int id, int copy = BREQ_CURRENT_COPY) const;
    INT_ENTRY& int_entry(int id, int copy = BREQ_CURRENT_COPY);
    STRING_ENTRY& string_entry(int id, int copy = BREQ_CURRENT_COPY);

    int get_int_property(int id) const { return get_int_entry(id).value; }
    bool get_int_property_if_valid(int id, int* value) const;
    void set_int_property(int id, int value, int copy = BREQ_CURRENT_COPY);
    const QString& get_string_property(int id, int copy = BREQ_CURRENT_COPY) const; // empty when not set
    void set_string_property(int id, const QString& text, int copy = BREQ_CURRENT_COPY);

    // Whether boxes of the set's type have the property; of a merged set of several types, whether all do.
    bool has_int_property(int id) const;
    bool has_string_property(int id) const;

    // The value as the user sees it and the file has it; false for one that is not valid.
    bool get_property_display_text(int id, QString* text, int copy = BREQ_CURRENT_COPY) const;
    // False for a text that is no value of an enumerated property. What is no number counts as 0.
    bool set_property_from_display_text(int id, const QString& text, int copy = BREQ_CURRENT_COPY);

    // Whether the device can change the property while it runs: "Always", "Never", or as the box is set.
    QString get_int_configurable_text(int id) const;
    QString get_string_configurable_text(int id) const;
    void set_parameter_configurable(bool on);

    // Takes over every value that the other set has.
    BREQ_PROPERTY& copy_set_properties(const BREQ_PROPERTY& other);
    bool has_set_properties(const BREQ_PROPERTY& other) const; // then that changes nothing
    // Merges another selected box: only values that all share stay, for each of the two triggers.
    void intersect(const BREQ_PROPERTY& other);
    // Copies what the power-up trigger has of its own from the normal one, or back.
    void duplicate(bool to_power_up);
    // Takes that back: `former` are the values from before. What was changed since stays.
    void take_back_duplicate(bool to_power_up, const BREQ_PROPERTY& former);

private:
    int resolve_copy(const BREQ_PROPERTY_ROW& row, int copy) const;
    std::uint64_t get_mask() const;
    QString get_configurable_text(const BREQ_PROPERTY_ROW& row) const;

    std::array<std::array<INT_ENTRY, BREQ_IPROP_COUNT>, 2> m_ints;
    std::array<std::array<STRING_ENTRY, BREQ_SPROP_COUNT>, 2> m_strings;
    std::uint64_t m_own_mask = 0; // of a merged set
    bool m_merge_started = false;
    const BREQ_OBJECT* m_parent;
};
