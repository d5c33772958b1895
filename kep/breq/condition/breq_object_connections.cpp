#include "condition/breq_object.h"

#include "condition/breq_bus_widths.h"

#include <algorithm>

// What a box is and which inputs suit it.

const BREQ_SYMBOL& BREQ_OBJECT::get_symbol() const {
    const int type = get_type();
    const int choice = BREQ_SYMBOL_TABLE::get_type(type).choice;
    return BREQ_SYMBOL_TABLE::get_symbol(type, choice < 0 ? 0 : get_int_property(choice));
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
