/*
 * Walks down a tree of boxes and writes its expression into m_text, reporting problems on the way.
 * append() puts pipeline, name and delay around what append_body() writes, and that comes back to
 * append() for the inputs. The same code also writes shapes: m_error is both the place for
 * problems and the switch, and while it is null the changeable parts are left out. Shapes, widths
 * and node names are kept for the life of the builder, so the tree must not change while one is in
 * use.
 */
#include "condition/breq_expression_builder.h"

#include "condition/breq_expression_error.h"
#include "condition/breq_incremental_condition.h"
#include "condition/breq_object.h"
#include "condition/breq_object_array.h"
#include "condition/breq_object_values.h"
#include "condition/breq_trigger_object.h"

#include <algorithm>
#include <mvr_tx_trigger.h>
#include <utility>

namespace {

// "Logical" becomes "logical", as the compiler has it.
QString get_keyword(const BREQ_OBJECT* object, int property) {
    return object->get_setting_text(property).toLower();
}

// The comparison that says the same of exchanged inputs.
QString mirror(QString comparison) {
    // "<=" becomes ">=", while "==" stays as it is.
    for (QChar& c : comparison)
        c = c == '<' ? '>' : c == '>' ? '<' : c;
    return comparison;
}

} // namespace

// Without an `error` the result is the shape of the tree, not its full expression, because a null
// m_error selects that form.
QString BREQ_EXPRESSION_BUILDER::build(BREQ_OBJECT* object, BREQ_EXPRESSION_ERROR* error) {
    m_error = error;
    append(object);
    m_error = nullptr;
    return std::exchange(m_text, {});
}

void BREQ_EXPRESSION_BUILDER::report(int code, BREQ_OBJECT* object) {
    // The test also silences the additional visits that get_shape() makes for sorting.
    if (m_error) *m_error = {code, object};
}

// ---- Order

const QString& BREQ_EXPRESSION_BUILDER::get_shape(BREQ_OBJECT* object) {
    // Returns a reference into the map. It stays valid when more shapes are added, which the
    // sorting relies on: it holds the shape of one box while that of another may still be
    // inserted.
    if (const auto known = m_shapes.find(object); known != m_shapes.end()) return known->second;
    // Shapes are asked for in the middle of writing, so the text so far is set aside and put back
    // at the end. Clearing m_error makes append() write the shape.
    QString outer_text = std::exchange(m_text, {});
    BREQ_EXPRESSION_ERROR* outer_error = std::exchange(m_error, nullptr);
    append(object);
    m_error = outer_error;
    return m_shapes[object] = std::exchange(m_text, outer_text);
}

std::vector<BREQ_OBJECT*> BREQ_EXPRESSION_BUILDER::get_sorted_children(const BREQ_OBJECT* object, int limit) {
    std::vector<BREQ_OBJECT*> children = object->get_children();
    // Cut before sorting, so that the inputs that count are the first ones drawn, not the first
    // ones in sorted order.
    if (std::ssize(children) > limit) children.resize(limit);
    std::ranges::stable_sort(children, [this](BREQ_OBJECT* a, BREQ_OBJECT* b) {
        // Names of boxes other than nodes are not part of a shape, so they decide between equal
        // shapes. If these are equal too, the stable sort keeps the drawn order.
        const int order = get_shape(a).compare(get_shape(b));
        return order ? order < 0 : a->get_name() < b->get_name();
    });
    return children;
}

// ---- What all boxes have

void BREQ_EXPRESSION_BUILDER::append(BREQ_OBJECT* object) {
    check_inputs(object);
    const bool is_node = object->get_type() == BREQ_OTYPE_NODE;
    const QString pipeline = object->get_pipeline_text();
    // The members of a bus have its delay.
    const QString delay =
        object->get_type() == BREQ_OTYPE_BUS ? QString() : object->get_data_delay_text(true);
    // A name given to an operation is left out of shapes, so renaming it does not alter them. The
    // name of a node is its content and is written by append_body().
    const bool is_labelled = m_error && !is_node && !object->get_name().isEmpty();
    if (!pipeline.isEmpty()) m_text += '(';
    if (is_labelled) m_text += breq_quote_name(object->get_name()) + ":(";
    if (!delay.isEmpty()) m_text += '(';
    // Tells the body whether the parenthesis just written closes right behind it, so that it can
    // do without its own. With a delay of 2 and no name the text is "(body@2)", where the body
    // still needs its own pair to be delayed as a whole.
    append_body(object, delay.isEmpty() && (!pipeline.isEmpty() || is_labelled));
    if (is_labelled) m_text += ')';
    // With a name the parenthesis closed above ends the body, and this one ends the name's:
    // name:((body)@2).
    if (!delay.isEmpty()) m_text += '@' + delay + ')';
    if (!pipeline.isEmpty()) m_text += ")#" + pipeline;
}

void BREQ_EXPRESSION_BUILDER::append_input(BREQ_OBJECT* input) {
    // Shapes of inputs come from the store, so that a deep tree is not written anew for each level
    // that is sorted. Full text is written each time, as its checks must run.
    if (m_error)
        append(input);
    else
        m_text += get_shape(input);
}

void BREQ_EXPRESSION_BUILDER::append_inputs(const std::vector<BREQ_OBJECT*>& inputs,
                                            const QString& separator) {
    for (BREQ_OBJECT* input : inputs) {
        if (input != inputs.front()) m_text += separator;
        append_input(input);
    }
}

void BREQ_EXPRESSION_BUILDER::check_inputs(BREQ_OBJECT* object) {
    if (!m_error) return;
    const BREQ_SYMBOL& symbol = object->get_symbol();
    const bool has_any_count = symbol.input_count == BREQ_SYMBOL::ANY_COUNT;
    // The widths are checked before the number of inputs. As a later report replaces an earlier
    // one, a wrong number wins over the unknown width that may result from it.
    if (symbol.input_kind == BREQ_SIGNAL_BUS) {
        const int width = m_widths.get_input_width(object);
        if (width == BREQ_BUS_WIDTHS::UNKNOWN) report(BREQ_ERROR_UNKNOWN_WIDTH, object);
        if (width == BREQ_BUS_WIDTHS::DIFFERENT) report(BREQ_ERROR_DIFFERENT_WIDTHS, object);
    }
    if (has_any_count && object->get_children().empty())
        report(BREQ_ERROR_NOT_ENOUGH_INPUTS, object);
    else if ((!has_any_count && std::ssize(object->get_children()) != symbol.input_count) ||
             !object->are_inputs_valid())
        report(BREQ_ERROR_NUMBER_OF_INPUTS, object);
}

// ---- What differs

void BREQ_EXPRESSION_BUILDER::append_body(BREQ_OBJECT* object, bool is_opened) {
    const BREQ_SYMBOL& symbol = object->get_symbol();
    const QString token = symbol.token;
    // Empty when the caller has opened a parenthesis that encloses just this body.
    const char* open = is_opened ? "" : "(";
    const char* close = is_opened ? "" : ")";
    // Without a default, so that the compiler names a new type that is missing here.
    switch (static_cast<BREQ_OBJECT_TYPE>(object->get_type())) {
    case BREQ_OTYPE_UNKNOWN:
    case BREQ_OTYPE_COUNT:
        return;
    case BREQ_OTYPE_RESULT:
        return append_inputs(object->get_children(), "");
    case BREQ_OTYPE_INCREMENTAL_CONDITION:
        return append_incremental_condition(object);
    case BREQ_OTYPE_DETECTOR:
        return append_detector(object);
    case BREQ_OTYPE_NODE:
        if (object->get_name().isEmpty()) return report(BREQ_ERROR_NODE_WITHOUT_NAME, object);
        m_text += breq_quote_name(object->get_name());
        if (m_error && !is_node_known(object)) report(BREQ_ERROR_NODE_NAME, object);
        return;
    case BREQ_OTYPE_BUS:
        return append_bus(object);
    case BREQ_OTYPE_BIT_VALUE:
        return append_bit_value(object);
    case BREQ_OTYPE_BUS_VALUE:
        return append_bus_value(object);
    case BREQ_OTYPE_COMPARISON:
        return append_comparison(object);
    case BREQ_OTYPE_BITWISE:
    case BREQ_OTYPE_LOGICAL:
        // Inputs that can be exchanged are sorted in both kinds below. A bitwise operation has its
        // token between the inputs, a logical one has it in front of a list.
        if (symbol.input_count == 1) { // a complement
            m_text += token;
            append_inputs(object->get_children(), "");
        } else if (object->get_type() == BREQ_OTYPE_BITWISE) {
            m_text += open;
            append_inputs(get_sorted_children(object), token);
            m_text += close;
        } else {
            m_text += token + '(';
            append_inputs(get_sorted_children(object), ",");
            m_text += ')';
        }
        return;
    case BREQ_OTYPE_REDUCTION:
        m_text += open + token;
        append_inputs(object->get_children(), "");
        m_text += close;
        return;
    case BREQ_OTYPE_SHIFT:
        return append_shift(object);
    case BREQ_OTYPE_COUNTER:
        return append_counter(object);
    }
}

void BREQ_EXPRESSION_BUILDER::append_comparison(BREQ_OBJECT* object) {
    const BREQ_SYMBOL& symbol = object->get_symbol();
    const bool is_signed = object->get_int_property(BREQ_IPROP_SIGNED_COMPARISON) == 1;
    const bool is_fixed = symbol.fixed_result && !object->is_configurable();
    // A signed comparison with a fixed result is still written out, with that result in the place
    // of the operator.
    if (is_fixed && !is_signed) {
        m_text += symbol.fixed_result; // the inputs are left out
        return;
    }
    const std::vector<BREQ_OBJECT*> inputs = get_sorted_children(object, 2);
    // Sorting may have exchanged the two inputs, and then the operator must turn as well: b<a is
    // written as compare(a,>,b,...).
    const bool is_exchanged = !inputs.empty() && inputs.front() != object->get_first_child();
    const QString token = is_fixed ? symbol.fixed_result : symbol.token;
    m_text += "compare(";
    if (inputs.size() > 0) append_input(inputs[0]);
    m_text += ',';
    // The operator of a configurable comparison can change on the running device and is left out
    // of the shape. A fixed one belongs to the shape.
    if (m_error || !object->is_configurable()) m_text += is_exchanged ? mirror(token) : token;
    m_text += ',';
    if (inputs.size() > 1) append_input(inputs[1]);
    m_text += object->is_configurable() ? ",vc," : ",cc,";
    m_text += is_signed ? "sc)" : "uc)";
}

void BREQ_EXPRESSION_BUILDER::append_detector(BREQ_OBJECT* object) {
    const int width = m_widths.get_input_width(object);
    const QString& pattern = object->get_pattern();
    m_text += "mbpm(";
    // The pattern is left out of shapes, but its comma stays.
    if (m_error && !pattern.isEmpty()) {
        m_text += '\'' + pattern + '\'';
        if (width >= 0) check_pattern(object, pattern, width);
    } else if (m_error && width >= 0) {
        // Without a pattern each bit gets an X: a width of 4 gives 'XXXX'. With an unknown width,
        // which is negative, nothing is written.
        m_text += '\'' + QString(width, 'X') + '\'';
    }
    m_text += ',';
    const std::vector<BREQ_OBJECT*>& inputs = object->get_children();
    // A single bus writes its own braces. The size is tested first, because front() must not be
    // called on an empty list.
    const bool has_braces = inputs.size() != 1 || inputs.front()->get_type() != BREQ_OTYPE_BUS;
    if (has_braces && !inputs.empty()) m_text += '{';
    append_inputs(inputs, ",");
    if (has_braces && !inputs.empty()) m_text += '}';
    m_text += ')';
}

void BREQ_EXPRESSION_BUILDER::check_pattern(BREQ_OBJECT* detector, const QString& pattern, int width) {
    // Characters are checked before the length, and one problem at most is reported. A good
    // pattern has exactly one character per bit.
    const auto is_letter = [](QChar c) { return QStringView(u"XLFRHExlfrhe01").contains(c); };
    if (!std::ranges::all_of(pattern, is_letter))
        report(BREQ_ERROR_PATTERN_CHARACTERS, detector);
    else if (pattern.size() < width)
        report(BREQ_ERROR_PATTERN_TOO_SHORT, detector);
    else if (pattern.size() > width)
        report(BREQ_ERROR_PATTERN_TOO_LONG, detector);
}

void BREQ_EXPRESSION_BUILDER::append_bus(BREQ_OBJECT* object) {
    std::vector<BREQ_OBJECT*> inputs = object->get_children();
    // Turns round a copy; the children of the box keep their order.
    if (object->get_int_property(BREQ_IPROP_BIT_ORDER) == 1) std::ranges::reverse(inputs);
    // append() writes no delay for a bus, as its members carry it. Members that are operations
    // cannot do so and are reported.
    if (!object->get_data_delay_text(false).isEmpty())
        for (const BREQ_OBJECT* input : inputs)
            if (const int type = input->get_type();
                type != BREQ_OTYPE_NODE && type != BREQ_OTYPE_BIT_VALUE && type != BREQ_OTYPE_BUS_VALUE)
                report(BREQ_ERROR_DELAY_OF_BUS, object);
    m_text += '{';
    append_inputs(inputs, ",");
    m_text += '}';
}

void BREQ_EXPRESSION_BUILDER::append_bit_value(const BREQ_OBJECT* object) {
    const char* bit = object->get_int_property(BREQ_IPROP_BIT_VALUE) == 0 ? "1" : "0";
    // A configurable bit leaves the parentheses empty in a shape, so that another value gives the
    // same shape.
    if (object->is_configurable())
        m_text += QString("variable(") + (m_error ? bit : "") + ')';
    else
        m_text += bit;
}

void BREQ_EXPRESSION_BUILDER::append_bus_value(BREQ_OBJECT* object) {
    const bool is_variable = object->is_configurable();
    if (is_variable) m_text += "variable(";
    if (m_error || !is_variable) {
        // A value may not have a width of its own, so the parent is asked to help.
        const int width = m_widths.get_output_width(object, true);
        const QString value = width < 0 ? QString() : breq_get_bus_value(object, width, m_mnemonics, m_error);
        // With an unknown width or a value that gives no text, a 0 keeps the place filled.
        m_text += value.isEmpty() ? "0" : value;
    }
    if (is_variable) m_text += ')';
}

void BREQ_EXPRESSION_BUILDER::append_incremental_condition(BREQ_OBJECT* object) {
    BREQ_INCREMENTAL_CONDITION condition;
    // The trigger is tested first because is_storage_qualifier() uses it. If either test fails,
    // the condition stays empty and "imbpm()" is written.
    if (m_trigger && !is_storage_qualifier(object))
        condition = breq_get_incremental_condition(m_trigger, m_level - 1, m_power_up);
    m_text += "imbpm(";
    if (!condition.nodes.isEmpty()) {
        // The nodes belong to the shape, the pattern does not.
        if (m_error) m_text += '\'' + condition.pattern + '\'';
        m_text += ",{" + condition.nodes + '}';
    }
    m_text += ')';
}

void BREQ_EXPRESSION_BUILDER::append_shift(BREQ_OBJECT* object) {
    const int width = m_widths.get_input_width(object);
    if (object->get_children().size() == 1 && width == 1) report(BREQ_ERROR_SHIFT_OF_BIT, object);
    // Nothing has been written when this returns false, so the ordinary form can follow.
    if (append_shifted_constant(object)) return;
    m_text += "shift(" + get_keyword(object, BREQ_IPROP_SHIFT_TYPE) + ',';
    // Direction and distance are left out of the shape, but their commas stay, so both forms have
    // the same number of fields.
    if (m_error)
        m_text += get_keyword(object, BREQ_IPROP_SHIFT_DIRECTION) + ',' +
                  QString::number(breq_get_shift_distance(object, width)) + ',';
    else
        m_text += ",,";
    append_inputs(object->get_children(), "");
    m_text += ')';
}

// A value can be shifted here. Only one that the compiler could not take instead is written as it is.
bool BREQ_EXPRESSION_BUILDER::append_shifted_constant(BREQ_OBJECT* shift) {
    BREQ_OBJECT* value = shift->get_first_child();
    if (!value || value->get_type() != BREQ_OTYPE_BUS_VALUE) return false;
    const int width = m_widths.get_output_width(value, true);
    // The shift is worked out in 64 bits, so wider values take the ordinary way, as do unknown
    // widths, other display formats and values with a mnemonic table.
    if (width < 1 || width > 64 ||
        value->get_int_property(BREQ_IPROP_DISPLAY_FORMAT) != BREQ_BUS_VALUE_DECIMAL ||
        !value->get_properties().get_string_property(BREQ_SPROP_MNEMONIC_TABLE).isEmpty())
        return false;
    m_text += value->is_configurable() ? "variable(" : "constant(";
    if (m_error || !value->is_configurable()) {
        // A text that is not a plain unsigned number becomes 0 here.
        const std::uint64_t bits = breq_get_bus_value(value, width, nullptr, m_error).toULongLong();
        // Written as signed: a result with bit 63 set comes out negative, so 64 ones become -1.
        m_text += QString::number(static_cast<std::int64_t>(breq_shift_constant(bits, width, shift)));
    }
    m_text += ')';
    return true;
}

void BREQ_EXPRESSION_BUILDER::append_counter(BREQ_OBJECT* object) {
    if (m_level >= 2) report(BREQ_ERROR_COUNTER_LEVEL, object);
    m_text += "ec(" + QString::number(breq_get_counter_width(object)) + ',';
    if (m_error) {
        const QString value = breq_get_counter_value(object, m_error);
        // A value that gives no text is replaced by 1. Type and hold are shortened to one
        // character each, the hold to 1 for "yes" and to 0 otherwise.
        m_text += (value.isEmpty() ? "1" : value) + ',' +
                  get_keyword(object, BREQ_IPROP_COUNTER_TYPE).left(1) + ',' +
                  (get_keyword(object, BREQ_IPROP_COUNTER_HOLD) == "yes" ? '1' : '0') + ',';
    } else {
        m_text += ",,,";
    }
    append_inputs(object->get_children(), "");
    m_text += ')';
}

// ---- Names of nodes

bool BREQ_EXPRESSION_BUILDER::is_storage_qualifier(const BREQ_OBJECT* object) const {
    // The object's trigger is tested for null, so that a level without a root does not match a box
    // without a trigger.
    for (int level = 0; level < 3; ++level)
        if (object->get_trigger() &&
            m_trigger->get_storage_qualifier_adv_condition_root(level) == object->get_trigger())
            return true;
    return false;
}

bool BREQ_EXPRESSION_BUILDER::is_node_known(const BREQ_OBJECT* node) {
    // Without a trigger there is nothing to look names up in, and every name passes. This must
    // come first, as the calls below use the trigger.
    if (!m_trigger) return true;
    const bool of_storage_qualifier = is_storage_qualifier(node);
    if (get_inputs(of_storage_qualifier).contains(node->get_name())) return true;
    // Asking for each name would take its time in large buses.
    return !of_storage_qualifier &&
           m_trigger->is_valid_advanced_trigger_condition_input_node(node->get_name().toUtf8().constData());
}

const QSet<QString>& BREQ_EXPRESSION_BUILDER::get_inputs(bool of_storage_qualifier) {
    // The index is the flag itself: 0 for trigger inputs, 1 for those of the storage qualifier. An
    // optional tells a set that is empty from one not yet collected, so an empty one is not
    // collected again.
    std::optional<QSet<QString>>& inputs = m_inputs[of_storage_qualifier];
    if (inputs) return *inputs;
    inputs.emplace();
    for (int row = 0; row < m_trigger->get_node_count(); ++row) {
        const MVR_DATA_NODE_DISPLAY_TYPE type = m_trigger->get_node_display_type(row);
        // Rows that open or close a group are not nodes.
        if (type == MVR_DTYPE_EXPAND_GROUP_NODE || type == MVR_DTYPE_COLLAPSE_GROUP_NODE) continue;
        if (of_storage_qualifier ? m_trigger->is_storage_qualifier_type(row)
                                 : (m_trigger->get_capture_type(row) & MVR_WTYPE_TRIGGER) != 0)
            inputs->insert(QString::fromUtf8(m_trigger->get_node_name(row)));
    }
    return *inputs;
}

QString BREQ_OBJECT::build_expression_text(MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger, int level,
                                           bool power_up, BREQ_EXPRESSION_ERROR* error) {
    // Has a name so that it lives until the text is built; an unnamed one would be gone at the end
    // of this line.
    const BREQ_SHOWN_COPY copy(m_array, power_up);
    return BREQ_EXPRESSION_BUILDER(mnemonics, trigger, level, power_up).build(this, error);
}
