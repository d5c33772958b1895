/*
 * Holds the fixed tables that describe the properties and gives access to a box's values, which
 * are kept in two copies. Access by id goes through resolve_copy(), which picks the normal or the
 * power-up copy from the property's row, the CONFIGURABLE setting and what the owner's view shows.
 * The functions for whole sets address both copies directly, so they need no owner. The texts of
 * an enumerated property are found by position: the stored number is the index into the row's
 * `values`.
 */
#include "condition/breq_property.h"

#include "condition/breq_object.h"

#include <algorithm>
#include <zyl_msg.h>

namespace {

// The position in this list has to equal the type's number, as the display text functions use the
// value as an index. The loop runs from 0 without gaps for that reason.
std::vector<const char*> get_type_names() {
    std::vector<const char*> names;
    for (int type = 0; type < BREQ_OTYPE_COUNT; ++type)
        names.push_back(BREQ_SYMBOL_TABLE::get_type(type).name);
    return names;
}

// The values of the type's choice.
std::vector<const char*> get_symbol_names(BREQ_OBJECT_TYPE type) {
    // The n-th symbol of the type gets the value n, counted from 0 in the order of the symbol
    // table. The defaults in INT_ROWS rest on that order: 2 for the comparison means its third
    // symbol.
    std::vector<const char*> names;
    for (const BREQ_SYMBOL& symbol : BREQ_SYMBOL_TABLE::get_symbols())
        if (symbol.type == type) names.push_back(symbol.name);
    return names;
}

// Indexed by BREQ_STRING_PROPERTY, so the rows must stand in the order of the enum.
const BREQ_PROPERTY_ROW STRING_ROWS[] = {
    {.key = "name", .label = ""},
    {.key = "alias", .label = ""},
    {.key = "pattern", .label = "Edge & Level Detector Pattern", .is_runtime_configurable = true},
    {.key = "bus_name", .label = "Bus Name"},
    {.key = "bus_value", .label = "Bus Value", .is_runtime_configurable = true, .follows_configurable = true},
    {.key = "mnemonic_table",
     .label = "Mnemonic Table",
     .is_runtime_configurable = true,
     .follows_configurable = true},
};
// This notices a missing or surplus row, but not two that are swapped.
static_assert(std::size(STRING_ROWS) == BREQ_SPROP_COUNT);

// Indexed by BREQ_INT_PROPERTY, in the order of the enum. The lists of texts are vectors filled by
// calls, so the table is built during static initialisation; a BREQ_PROPERTY that is constructed
// before it would read unfinished rows.
const BREQ_PROPERTY_ROW INT_ROWS[] = {
    {.key = "selected", .label = ""},
    {.key = "expanded", .label = ""},
    {.key = "first_port_empty", .label = ""},
    {.key = "top", .label = ""},
    {.key = "left", .label = ""},
    {.key = "configurable", .label = ""},
    {.key = "type", .label = "Object Type", .values = get_type_names()},
    // It goes with the bus value: the text of one trigger in the radix of the other one would be another
    // number.
    {.key = "display_format",
     .label = "Bus Value Radix",
     .is_runtime_configurable = true,
     .follows_configurable = true,
     .default_value = BREQ_BUS_VALUE_DECIMAL,
     .values = {"Hexadecimal", "Decimal", "Octal", "Binary", "8-bit ASCII"},
     .is_chosen_by_user = false},
    {.key = "bit_order", .label = "Bit Order", .values = {"MSB to LSB", "LSB to MSB"}},
    {.key = "bit_value",
     .label = "Bit Value",
     .is_runtime_configurable = true,
     .follows_configurable = true,
     .values = {"True", "False"}},
    {.key = "comparison",
     .label = "Comparison Type",
     .is_runtime_configurable = true,
     .follows_configurable = true,
     .default_value = 2,
     .values = get_symbol_names(BREQ_OTYPE_COMPARISON)},
    {.key = "signed_comparison",
     .label = "Signed/Unsigned Type",
     .values = {"Unsigned Comparison", "Signed Comparison"}},
    {.key = "bitwise",
     .label = "Bitwise Operator Type",
     .default_value = 1,
     .values = get_symbol_names(BREQ_OTYPE_BITWISE)},
    {.key = "logical",
     .label = "Logical Operator Type",
     .default_value = 1,
     .values = get_symbol_names(BREQ_OTYPE_LOGICAL)},
    {.key = "reduction",
     .label = "Reduction Operator Type",
     .default_value = 1,
     .values = get_symbol_names(BREQ_OTYPE_REDUCTION)},
    {.key = "shift_distance", .label = "Shift Distance", .is_runtime_configurable = true},
    {.key = "shift_direction",
     .label = "Shift Direction",
     .is_runtime_configurable = true,
     .values = {"Left", "Right"}},
    {.key = "shift_type", .label = "Shift Type", .values = {"Logical", "Rotate", "Arithmetic"}},
    {.key = "pipeline_length", .label = "Pipeline"},
    {.key = "data_delay", .label = "Data Delay"},
    {.key = "counter_value", .label = "Counter Value", .is_runtime_configurable = true, .default_value = 1},
    {.key = "max_counter_value", .label = "Max Counter Value", .default_value = 255},
    {.key = "counter_type",
     .label = "Counter Type",
     .is_runtime_configurable = true,
     .default_value = 1,
     .values = {"Continuous", "Event", "State"}},
    {.key = "counter_hold",
     .label = "Counter Hold",
     .is_runtime_configurable = true,
     .values = {"Yes", "No"}},
    {.key = "other_pipeline", .label = ""},
    {.key = "other_delay", .label = ""},
};
static_assert(std::size(INT_ROWS) == BREQ_IPROP_COUNT);

// Files may hold any number, and sizes are added to positions.
int limit(int id, int value) {
    // 16777216 on either side leaves an int ample room for adding sizes: a top of 2000000000
    // becomes 16777216. Other properties pass unchanged.
    constexpr int ROOM = 1 << 24;
    return id == BREQ_IPROP_TOP || id == BREQ_IPROP_LEFT ? std::clamp(value, -ROOM, ROOM) : value;
}

} // namespace

// Without an owner the set can still be filled, compared and merged, but it cannot tell the
// current copy of a property that has a power-up value; see resolve_copy().
BREQ_PROPERTY::BREQ_PROPERTY(const BREQ_OBJECT* owner)
    : m_parent(owner) {
    // A blank entry still has its default as a number: a new box shows no counter value, yet
    // get_int_property() returns 1 for it.
    for (auto& copy : m_ints) {
        for (int id = 0; id < BREQ_IPROP_COUNT; ++id)
            copy[id].value = INT_ROWS[id].default_value;
        // Empty until the user gives a number.
        for (const int id : {BREQ_IPROP_SHIFT_DISTANCE, BREQ_IPROP_DATA_DELAY, BREQ_IPROP_COUNTER_VALUE})
            copy[id].blank = true;
    }
}

// The id is not checked here; it must be at least 0 and below BREQ_SPROP_COUNT.
const BREQ_PROPERTY_ROW& BREQ_PROPERTY::get_string_row(int id) {
    return STRING_ROWS[id];
}

const BREQ_PROPERTY_ROW& BREQ_PROPERTY::get_int_row(int id) {
    return INT_ROWS[id];
}

// ---- The two copies

int BREQ_PROPERTY::resolve_copy(const BREQ_PROPERTY_ROW& row, int copy) const {
    // Only BREQ_CURRENT_COPY is resolved. A caller that names a copy gets that one, even for a
    // property without a power-up value.
    if (copy != BREQ_CURRENT_COPY) return copy;
    // CONFIGURABLE is inverted, so 0 means yes. With 1, the bus value comes from the normal copy
    // even while the power-up trigger is shown; the pattern, which does not follow the setting,
    // still comes from the power-up copy.
    const bool has_power_up_value =
        row.is_runtime_configurable &&
        (!row.follows_configurable || m_ints[BREQ_NORMAL_COPY][BREQ_IPROP_CONFIGURABLE].value == 0);
    // This return comes before the check of the owner, so that a set without one can still read
    // properties such as the type.
    if (!has_power_up_value) return BREQ_NORMAL_COPY;
    MSG_CHECK(this->m_parent != NULL, "BREQ");
    return m_parent->is_powerup_trigger() ? BREQ_POWER_UP_COPY : BREQ_NORMAL_COPY;
}

const BREQ_PROPERTY::INT_ENTRY& BREQ_PROPERTY::get_int_entry(int id, int copy) const {
    return m_ints[resolve_copy(INT_ROWS[id], copy)][id];
}

const BREQ_PROPERTY::STRING_ENTRY& BREQ_PROPERTY::get_string_entry(int id, int copy) const {
    return m_strings[resolve_copy(STRING_ROWS[id], copy)][id];
}

// Writing through this reference bypasses limit(), which set_int_property() applies to positions.
BREQ_PROPERTY::INT_ENTRY& BREQ_PROPERTY::int_entry(int id, int copy) {
    return m_ints[resolve_copy(INT_ROWS[id], copy)][id];
}

BREQ_PROPERTY::STRING_ENTRY& BREQ_PROPERTY::string_entry(int id, int copy) {
    return m_strings[resolve_copy(STRING_ROWS[id], copy)][id];
}

// ---- Values

bool BREQ_PROPERTY::get_int_property_if_valid(int id, int* value) const {
    // `value` keeps what the caller put there when the entry is not valid.
    const INT_ENTRY& entry = get_int_entry(id);
    if (entry.valid) *value = entry.value;
    return entry.valid;
}

void BREQ_PROPERTY::set_int_property(int id, int value, int copy) {
    // The whole entry is replaced, which also makes it valid and no longer blank.
    int_entry(id, copy) = {.value = limit(id, value)};
}

const QString& BREQ_PROPERTY::get_string_property(int id, int copy) const {
    // The result is a reference, so an unset property needs an empty string that outlives the
    // call.
    static const QString none;
    const STRING_ENTRY& entry = get_string_entry(id, copy);
    return entry.set ? entry.text : none;
}

void BREQ_PROPERTY::set_string_property(int id, const QString& text, int copy) {
    // An empty text counts as set too, so copy_set_properties() will carry it over.
    string_entry(id, copy) = {.text = text, .set = true};
}

// A set of unknown type answers from the mask that intersect() gathers. Before the first merge
// that mask is 0, so the set then has no property at all.
std::uint64_t BREQ_PROPERTY::get_mask() const {
    const int type = m_ints[BREQ_NORMAL_COPY][BREQ_IPROP_TYPE].value;
    return type == BREQ_OTYPE_UNKNOWN ? m_own_mask : BREQ_SYMBOL_TABLE::get_type(type).properties;
}

bool BREQ_PROPERTY::has_int_property(int id) const {
    // The cast picks the overload. The six string properties take bits 0 to 5 and the integer ones
    // follow, so BREQ_IPROP_TYPE, number 6, is bit 12.
    return get_mask() & breq_get_property_bit(static_cast<BREQ_INT_PROPERTY>(id));
}

bool BREQ_PROPERTY::has_string_property(int id) const {
    return get_mask() & breq_get_property_bit(static_cast<BREQ_STRING_PROPERTY>(id));
}

// ---- Texts

bool BREQ_PROPERTY::get_property_display_text(int id, QString* text, int copy) const {
    const INT_ENTRY& entry = get_int_entry(id, copy);
    const auto& values = INT_ROWS[id].values;
    text->clear();
    // Both cases leave the text empty; the result tells them apart, true for blank and false for
    // not valid.
    if (!entry.valid || entry.blank) return entry.valid;
    // A number outside the list is shown as such: shift direction 1 gives "Right", 7 gives "7".
    // Properties without a list take the same way.
    const bool has_text = entry.value >= 0 && entry.value < std::ssize(values);
    *text = has_text ? QString(values[entry.value]) : QString::number(entry.value);
    return true;
}

bool BREQ_PROPERTY::set_property_from_display_text(int id, const QString& text, int copy) {
    int_entry(id, copy).blank = false;
    const auto& values = INT_ROWS[id].values;
    if (values.empty()) {
        // set_int_property() clears the blank flag, so it has to be set afterwards. "12" gives 12,
        // "abc" gives 0, and an empty text gives 0 that is blank.
        set_int_property(id, text.toInt(), copy);
        int_entry(id, copy).blank = text.isEmpty();
        return true;
    }
    // The position found is the new value: "State" as counter type gives 2. For an unknown text
    // the old number stays.
    const auto value = std::find(values.begin(), values.end(), text);
    if (value == values.end()) return false;
    set_int_property(id, static_cast<int>(value - values.begin()), copy);
    return true;
}

QString BREQ_PROPERTY::get_int_configurable_text(int id) const {
    return get_configurable_text(INT_ROWS[id]);
}

QString BREQ_PROPERTY::get_string_configurable_text(int id) const {
    return get_configurable_text(STRING_ROWS[id]);
}

QString BREQ_PROPERTY::get_configurable_text(const BREQ_PROPERTY_ROW& row) const {
    // The radix is runtime configurable but not chosen by the user, hence "Always"; the bit order
    // is neither, hence "Never". The comparison goes by the box's own setting.
    if (!row.is_chosen_by_user) return row.is_runtime_configurable ? "Always" : "Never";
    return get_int_property(BREQ_IPROP_CONFIGURABLE) == 0 ? "Yes" : "No";
}

void BREQ_PROPERTY::set_parameter_configurable(bool on) {
    set_int_property(BREQ_IPROP_CONFIGURABLE, on ? 0 : 1);
}

// ---- Whole sets

BREQ_PROPERTY& BREQ_PROPERTY::copy_set_properties(const BREQ_PROPERTY& other) {
    // Each copy goes to its counterpart without resolve_copy(). Entries that are unset or not
    // valid leave the value here alone, so a merged set changes only what its boxes shared or what
    // was set since.
    for (const int copy : {BREQ_POWER_UP_COPY, BREQ_NORMAL_COPY}) {
        for (int id = 0; id < BREQ_SPROP_COUNT; ++id)
            if (other.m_strings[copy][id].set) m_strings[copy][id] = other.m_strings[copy][id];
        for (int id = 0; id < BREQ_IPROP_COUNT; ++id)
            if (other.m_ints[copy][id].valid) m_ints[copy][id] = other.m_ints[copy][id];
    }
    return *this;
}

bool BREQ_PROPERTY::has_set_properties(const BREQ_PROPERTY& other) const {
    // The class cannot be copied, so the values are put into a scratch set. It has no owner, which
    // is enough as nothing here asks for the current copy.
    BREQ_PROPERTY changed;
    changed.m_ints = m_ints;
    changed.m_strings = m_strings;
    changed.copy_set_properties(other);
    return changed.m_ints == m_ints && changed.m_strings == m_strings;
}

void BREQ_PROPERTY::intersect(const BREQ_PROPERTY& other) {
    // The first box is taken over whole. Merged with the defaults instead, its counter value of 5
    // would differ from 1 and be dropped.
    if (!m_merge_started) {
        m_merge_started = true;
        m_own_mask = other.get_mask();
        copy_set_properties(other);
        return;
    }
    // A property stays only if the types of all merged boxes have it.
    m_own_mask &= other.get_mask();
    for (const int copy : {BREQ_POWER_UP_COPY, BREQ_NORMAL_COPY}) {
        for (int id = 0; id < BREQ_SPROP_COUNT; ++id) {
            STRING_ENTRY& mine = m_strings[copy][id];
            const STRING_ENTRY& theirs = other.m_strings[copy][id];
            // Once dropped, a value does not come back: counter values 5, 7 and 5 leave the entry
            // not valid, although the third box agrees with the first.
            if (!mine.set || !theirs.set || mine.text != theirs.text) mine = {};
        }
        for (int id = 0; id < BREQ_IPROP_COUNT; ++id) {
            INT_ENTRY& mine = m_ints[copy][id];
            const INT_ENTRY& theirs = other.m_ints[copy][id];
            if (!mine.valid || !theirs.valid || mine.value != theirs.value)
                mine = {.value = INT_ROWS[id].default_value, .valid = false};
        }
    }
}

// Whole entries are copied, with their blank and set flags, so the target also shows an empty text
// where the source does.
void BREQ_PROPERTY::duplicate(bool to_power_up) {
    const int source = to_power_up ? BREQ_NORMAL_COPY : BREQ_POWER_UP_COPY;
    const int target = to_power_up ? BREQ_POWER_UP_COPY : BREQ_NORMAL_COPY;
    for (int id = 0; id < BREQ_SPROP_COUNT; ++id)
        if (STRING_ROWS[id].is_runtime_configurable) m_strings[target][id] = m_strings[source][id];
    for (int id = 0; id < BREQ_IPROP_COUNT; ++id)
        if (INT_ROWS[id].is_runtime_configurable) m_ints[target][id] = m_ints[source][id];
}

void BREQ_PROPERTY::take_back_duplicate(bool to_power_up, const BREQ_PROPERTY& former) {
    const int source = to_power_up ? BREQ_NORMAL_COPY : BREQ_POWER_UP_COPY;
    const int target = to_power_up ? BREQ_POWER_UP_COPY : BREQ_NORMAL_COPY;
    // An entry is restored only while it still equals what duplicate() wrote, which is the former
    // source value. With normal 5 and power-up 1 before, a power-up value of 5 returns to 1, but
    // one changed to 8 since stays 8. `former` must therefore date from before duplicate().
    for (int id = 0; id < BREQ_SPROP_COUNT; ++id)
        if (STRING_ROWS[id].is_runtime_configurable && m_strings[target][id] == former.m_strings[source][id])
            m_strings[target][id] = former.m_strings[target][id];
    for (int id = 0; id < BREQ_IPROP_COUNT; ++id)
        if (INT_ROWS[id].is_runtime_configurable && m_ints[target][id] == former.m_ints[source][id])
            m_ints[target][id] = former.m_ints[target][id];
}
