/*
 * Prints a condition as a line of text, one pass for the selected boxes and one for the others.
 * Each token goes through put(), which writes as many spaces when the box belongs to the other
 * pass, so both texts keep the same length and line up. print() walks down the tree and hands each
 * input the binding strength of the operation around it, from which the input decides about its
 * own parentheses.
 */
#include "condition/breq_object.h"
#include "condition/breq_object_values.h"

#include <algorithm>

namespace {

// Prints a condition in two passes that lie over one another; each leaves room for what the other one prints.
class EQUATION_PRINTER {
public:
    explicit EQUATION_PRINTER(bool selected_pass)
        : m_selected_pass(selected_pass) {}

    void print(BREQ_OBJECT* object, int outer_binding);
    const QString& get_text() const { return m_text; }

private:
    void put(const BREQ_OBJECT* object, const QString& token) {
        m_text += object->is_selected() == m_selected_pass ? token : QString(token.size(), ' ');
    }
    void print_operation(BREQ_OBJECT* object, int binding);
    void print_inputs(BREQ_OBJECT* object, const QString& separator, int binding);

    bool m_selected_pass;
    QString m_text;
};

void EQUATION_PRINTER::print(BREQ_OBJECT* object, int outer_binding) {
    const BREQ_SYMBOL& symbol = object->get_symbol();
    // Such boxes are shown by their label, even when expanded; inputs of a box with a fixed result
    // are not printed.
    const bool is_operand = symbol.fixed_result || symbol.input_count == 0 || object->get_children().empty();
    const int binding = symbol.binding_strength;
    // A strength of 2 inside of 3 needs parentheses, 3 inside of 3 does not.
    const bool has_parentheses =
        !symbol.fixed_result && binding != BREQ_SYMBOL::NO_PARENTHESES && binding < outer_binding;
    if (has_parentheses) put(object, "(");
    if (is_operand || !object->is_expanded())
        put(object, object->get_label());
    else
        print_operation(object, binding);
    if (has_parentheses) put(object, ")");
}

void EQUATION_PRINTER::print_inputs(BREQ_OBJECT* object, const QString& separator, int binding) {
    std::vector<BREQ_OBJECT*> inputs = object->get_children();
    const int input_count = object->get_symbol().input_count;
    if (std::ssize(inputs) > input_count) inputs.resize(input_count);
    const bool is_bus = object->get_type() == BREQ_OTYPE_BUS;
    // Turns round the local copy, not the children of the box, and does so before the loop, which
    // knows the first input by inputs.front().
    if (is_bus && object->get_int_property(BREQ_IPROP_BIT_ORDER) == 1) std::ranges::reverse(inputs);
    for (BREQ_OBJECT* input : inputs) {
        if (input != inputs.front()) put(object, separator);
        print(input, binding);
    }
}

void EQUATION_PRINTER::print_operation(BREQ_OBJECT* object, int binding) {
    BREQ_OBJECT* first = object->get_first_child();
    switch (object->get_type()) {
    case BREQ_OTYPE_SHIFT:
        print(first, binding);
        put(object, object->get_label() + object->get_shift_distance_text());
        return;
    case BREQ_OTYPE_DETECTOR: {
        // A single bus prints its own braces, so adding them here would double them.
        const bool is_single_bus = object->get_children().size() == 1 && first->get_type() == BREQ_OTYPE_BUS;
        put(object, object->get_label() + (is_single_bus ? "(" : "({"));
        print_inputs(object, ",", binding);
        const QString& pattern = object->get_pattern();
        put(object, (is_single_bus ? "" : "}") + (pattern.isEmpty() ? "" : ',' + pattern) + ')');
        return;
    }
    case BREQ_OTYPE_COUNTER:
        print(first, binding);
        put(object, '*' + breq_get_counter_value(object, nullptr));
        return;
    case BREQ_OTYPE_BUS:
        put(object, "{");
        print_inputs(object, ",", binding);
        put(object, object->append_timing_suffix("}"));
        return;
    }
    if (object->get_symbol().input_count == 1) { // a complement or reduction
        put(object, object->get_symbol().label);
        print(first, binding);
        return;
    }
    print_inputs(object, object->get_label(), binding);
    // With one input print_inputs() wrote no separator, and the operator would not be seen at all.
    if (object->get_children().size() == 1) put(object, object->get_label());
}

} // namespace

QString BREQ_OBJECT::get_equation_text(bool selected_pass, int outer_binding) {
    EQUATION_PRINTER printer(selected_pass);
    printer.print(this, outer_binding);
    return printer.get_text();
}
