/*
 * Works out the widths at the output and the inputs of a box by recursion through the tree. An
 * output takes its width from the inputs, or from what the parent expects if that may be asked.
 * Each answer is stored by box, and a stored one is returned without another look at the tree.
 */
#include "condition/breq_bus_widths.h"

#include "condition/breq_object.h"

int BREQ_BUS_WIDTHS::get_output_width(const BREQ_OBJECT* object, bool ask_parent) {
    // Two stores, as the answers can differ: a box without inputs is UNKNOWN by itself but may get
    // a width from its parent.
    WIDTHS& widths = m_output_widths[ask_parent];
    if (const auto known = widths.find(object); known != widths.end()) return known->second;
    // The right side runs first, so the recursion has made its own entries before this one is
    // added.
    return widths[object] = find_output_width(object, ask_parent);
}

int BREQ_BUS_WIDTHS::get_input_width(const BREQ_OBJECT* object) {
    if (const auto known = m_input_widths.find(object); known != m_input_widths.end()) return known->second;
    return m_input_widths[object] = find_input_width(object);
}

int BREQ_BUS_WIDTHS::find_output_width(const BREQ_OBJECT* object, bool ask_parent) {
    const BREQ_SYMBOL& symbol = object->get_symbol();
    if (symbol.output_kind == BREQ_SIGNAL_BIT) return 1;
    if (object->get_type() == BREQ_OTYPE_BUS) return get_total_width(object);
    if (symbol.input_count == 0) {
        const bool has_expected_width = ask_parent && object->get_parent();
        return has_expected_width ? get_input_width(object->get_parent()) : UNKNOWN;
    }
    const int width = get_common_width(object, ask_parent);
    return width == DIFFERENT ? UNKNOWN : width;
}

int BREQ_BUS_WIDTHS::find_input_width(const BREQ_OBJECT* object) {
    const BREQ_SYMBOL& symbol = object->get_symbol();
    if (symbol.input_kind != BREQ_SIGNAL_BUS) return symbol.input_kind == BREQ_SIGNAL_BIT;
    if (symbol.input_count == BREQ_SYMBOL::ANY_COUNT) return get_total_width(object);
    // Must be false: an input allowed to ask its parent would come back to this box without end.
    const int width = get_common_width(object, false);
    const BREQ_OBJECT* parent = object->get_parent();
    const bool passes_width_on =
        symbol.output_kind == BREQ_SIGNAL_BUS && parent && parent->get_symbol().input_kind == BREQ_SIGNAL_BUS;
    // The parent is asked only when all inputs are there and none has a width. DIFFERENT is
    // returned as it is.
    return width == UNKNOWN && passes_width_on && std::ssize(object->get_children()) == symbol.input_count
               ? get_input_width(parent)
               : width;
}

int BREQ_BUS_WIDTHS::get_total_width(const BREQ_OBJECT* object) {
    int total = 0;
    for (const BREQ_OBJECT* input : object->get_children()) {
        const int width = get_output_width(input, false);
        // Widths 8 and 1 make 9, but one unknown input leaves the whole sum unknown.
        if (width == UNKNOWN) return UNKNOWN;
        total += width;
    }
    return total;
}

int BREQ_BUS_WIDTHS::get_common_width(const BREQ_OBJECT* object, bool ask_parent) {
    const int input_count = object->get_symbol().input_count;
    const int count = static_cast<int>(object->get_children().size());
    if (count == 0 || (count != input_count && input_count != BREQ_SYMBOL::ANY_COUNT)) return UNKNOWN;
    int common = UNKNOWN;
    for (const BREQ_OBJECT* input : object->get_children()) {
        const int width = get_output_width(input, ask_parent);
        // An unknown input doesn't count against the others: 8, unknown and 8 give 8, while 8 and
        // 4 give DIFFERENT.
        if (width == UNKNOWN) continue;
        if (common != UNKNOWN && common != width) return DIFFERENT;
        common = width;
    }
    return common;
}
