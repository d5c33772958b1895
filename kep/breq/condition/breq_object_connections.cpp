#include "condition/breq_object.h"

#include "condition/breq_bus_widths.h"

#include <algorithm>

// What a box is and which inputs suit it.

int BREQ_OBJECT::get_symbol_index() const {
    const auto get_offset = [this](int first, int property, int count) {
        const int value = get_int_property(property);
        return value >= 0 && value < count ? first + value : BREQ_SYMBOL_UNKNOWN;
    };
    const int type = get_type();
    switch (type) {
    case BREQ_OTYPE_INCREMENTAL_CONDITION:
    case BREQ_OTYPE_RESULT:
    case BREQ_OTYPE_DETECTOR:
    case BREQ_OTYPE_NODE:
    case BREQ_OTYPE_BUS:
        return type;
    case BREQ_OTYPE_BIT_VALUE:
        return (is_configurable() ? BREQ_SYMBOL_VARIABLE_HIGH : BREQ_SYMBOL_CONSTANT_HIGH) +
               (get_int_property(BREQ_IPROP_BIT_VALUE) != 0);
    case BREQ_OTYPE_BUS_VALUE:
        return is_configurable() ? BREQ_SYMBOL_VARIABLE_BUS_VALUE : BREQ_SYMBOL_CONSTANT_BUS_VALUE;
    case BREQ_OTYPE_COMPARISON: {
        const bool is_signed = get_int_property(BREQ_IPROP_SIGNED_COMPARISON) == 1;
        return get_offset(BREQ_SYMBOL_COMPARISON + 16 * is_signed + 8 * is_configurable(),
                          BREQ_IPROP_COMPARISON, 8);
    }
    case BREQ_OTYPE_BITWISE:
        return get_offset(BREQ_SYMBOL_BITWISE, BREQ_IPROP_BITWISE, 4);
    case BREQ_OTYPE_LOGICAL:
        return get_offset(BREQ_SYMBOL_LOGICAL, BREQ_IPROP_LOGICAL, 4);
    case BREQ_OTYPE_REDUCTION:
        return get_offset(BREQ_SYMBOL_REDUCTION, BREQ_IPROP_REDUCTION, 3);
    case BREQ_OTYPE_SHIFT: {
        const int shift_type = get_int_property(BREQ_IPROP_SHIFT_TYPE);
        if (shift_type < 0 || shift_type > 2) return BREQ_SYMBOL_UNKNOWN;
        return BREQ_SYMBOL_SHIFT + 2 * shift_type + (get_int_property(BREQ_IPROP_SHIFT_DIRECTION) != 0);
    }
    case BREQ_OTYPE_COUNTER:
        return get_offset(BREQ_SYMBOL_COUNTER + 3 * (get_int_property(BREQ_IPROP_COUNTER_HOLD) != 0),
                          BREQ_IPROP_COUNTER_TYPE, 3);
    default:
        return BREQ_SYMBOL_UNKNOWN;
    }
}

bool BREQ_OBJECT::is_connection_valid(const BREQ_OBJECT* input) const {
    const BREQ_SYMBOL& symbol = get_symbol();
    if (symbol.input_kind == BREQ_SIGNAL_NONE) return false;
    // What takes any number of bits takes buses and single signals alike.
    if (input->get_symbol().output_kind != symbol.input_kind)
        return symbol.input_kind == BREQ_SIGNAL_BUS && symbol.input_count == BREQ_SYMBOL::ANY_COUNT;
    // Of too many inputs the last ones are wrong.
    const auto place = std::ranges::find(m_children, input);
    return place == m_children.end() || place - m_children.begin() < symbol.input_count;
}

bool BREQ_OBJECT::is_output_valid() const {
    return !m_parent || m_parent->is_connection_valid(this);
}

bool BREQ_OBJECT::are_inputs_valid() const {
    return std::ranges::all_of(m_children,
                               [this](const BREQ_OBJECT* child) { return is_connection_valid(child); });
}

int BREQ_OBJECT::get_output_width(bool ask_parent) const {
    return BREQ_BUS_WIDTHS().get_output_width(this, ask_parent);
}

int BREQ_OBJECT::get_input_width() const {
    return BREQ_BUS_WIDTHS().get_input_width(this);
}
