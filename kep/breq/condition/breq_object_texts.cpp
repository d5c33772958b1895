/*
 * Builds the label, the description and the tooltip of a box from its properties. An empty string
 * means that a part is not set, and the callers then leave it out or try the next choice. The
 * layout depends on these texts too: get_box_height asks for the data delay, and get_label asks
 * for the height, so get_data_delay_text must not depend on either.
 */
#include "condition/breq_object.h"

#include "condition/breq_object_values.h"

// What stands on a box and in its tooltip.

namespace {

// The name in the innermost level of the design's hierarchy.
QString shorten(const QString& name, bool with_ellipsis) {
    // With an ellipsis "top|alu|sum" becomes "...sum"; a name without a separator stays as it is,
    // without dots.
    const qsizetype separator = name.lastIndexOf('|');
    return separator < 0 ? name : (with_ellipsis ? "..." : "") + name.mid(separator + 1);
}

// Zero and negative delays give an empty text, which the callers treat as no delay.
QString get_delay(const BREQ_OBJECT* object, int property) {
    const int delay = object->get_int_property(property);
    return delay > 0 ? QString::number(delay) : QString();
}

} // namespace

QString BREQ_OBJECT::get_short_name(bool with_ellipsis) const {
    return shorten(get_name(), with_ellipsis);
}

QString BREQ_OBJECT::get_bus_short_name(bool with_ellipsis) const {
    return shorten(get_bus_name(), with_ellipsis);
}

QString BREQ_OBJECT::get_pipeline_text() const {
    // What counts is whether the box has a length of its own, not how large it is: an own 0 gives
    // an empty text and not the other length.
    const bool is_own = m_properties.has_int_property(BREQ_IPROP_PIPELINE_LENGTH);
    return get_delay(this, is_own ? BREQ_IPROP_PIPELINE_LENGTH : BREQ_IPROP_OTHER_PIPELINE);
}

// Without a delay of its own the box shows the other one, and inherit has no effect. An own delay
// of 0 lets a node directly under a bus take that of the bus, if inherit is set. The bus is asked
// without inheritance, so this ends after one step.
QString BREQ_OBJECT::get_data_delay_text(bool inherit) const {
    if (!m_properties.has_int_property(BREQ_IPROP_DATA_DELAY)) return get_delay(this, BREQ_IPROP_OTHER_DELAY);
    const QString delay = get_delay(this, BREQ_IPROP_DATA_DELAY);
    const bool is_inherited = inherit && delay.isEmpty() && get_type() == BREQ_OTYPE_NODE && m_parent &&
                              m_parent->get_type() == BREQ_OTYPE_BUS;
    return is_inherited ? m_parent->get_data_delay_text(false) : delay;
}

// Shows the distance that takes effect, not the one entered: at width 8 a distance of 10 reads 2
// for a rotation and 8 for the other shifts.
QString BREQ_OBJECT::get_shift_distance_text() const {
    return QString::number(breq_get_shift_distance(this, get_input_width()));
}

QString BREQ_OBJECT::get_bus_value_text() const {
    const QString& value = m_properties.get_string_property(BREQ_SPROP_BUS_VALUE);
    // With a mnemonic table the value is a symbol of it, so neither quotes nor a radix mark belong
    // to it.
    if (!m_properties.get_string_property(BREQ_SPROP_MNEMONIC_TABLE).isEmpty()) return value;
    if (value.isEmpty()) return "0"; // which is compiled
    const BREQ_RADIX& radix = breq_get_format_radix(get_int_property(BREQ_IPROP_DISPLAY_FORMAT));
    if (radix.type == MVR_GTYPE_ASCII) return '"' + value + '"';
    return radix.mark ? value + radix.mark : value;
}

// A text "sum" with delay 2 and pipeline 3 becomes "sum@2#3".
QString BREQ_OBJECT::append_timing_suffix(const QString& text) const {
    const QString delay = get_data_delay_text(false);
    const QString pipeline = get_pipeline_text();
    return text + (delay.isEmpty() ? "" : '@' + delay) + (pipeline.isEmpty() ? "" : '#' + pipeline);
}

QString BREQ_OBJECT::get_symbol_label() const {
    if (get_type() == BREQ_OTYPE_BIT_VALUE) return get_setting_text(BREQ_IPROP_BIT_VALUE);
    // get_label gets here only for a value without an alias whose text is empty, which takes a
    // mnemonic table with no symbol chosen.
    if (get_type() == BREQ_OTYPE_BUS_VALUE) return is_configurable() ? "Variable" : "Constant";
    return get_symbol().label;
}

// A low box tries its alias, then its name or value, then the symbol. A closed high box goes from
// the alias to the symbol, and an open one shows the symbol at once. The timing suffix follows in
// each case.
QString BREQ_OBJECT::get_label() const {
    QString text;
    // High boxes show their symbol; the alias stands for them when they are closed.
    const bool is_low = get_box_height() < 100;
    if (is_low || !is_expanded()) text = get_alias();
    if (text.isEmpty() && is_low) {
        const int type = get_type();
        text = type == BREQ_OTYPE_BUS         ? get_bus_short_name(false)
               : type == BREQ_OTYPE_NODE      ? get_short_name(false)
               : type == BREQ_OTYPE_BUS_VALUE ? get_bus_value_text()
                                              : QString();
    }
    return append_timing_suffix(text.isEmpty() ? get_symbol_label() : text);
}

// The search for object types looks through this text and the tooltip starts with it, so a change
// of wording affects both.
QString BREQ_OBJECT::get_description() const {
    const BREQ_SYMBOL& symbol = get_symbol();
    const QString change = is_configurable() ? "Variable " : "Constant ";
    switch (symbol.type) {
    case BREQ_OTYPE_DETECTOR:
        return "Edge and Level Detector";
    case BREQ_OTYPE_BIT_VALUE:
        return change + (get_int_property(BREQ_IPROP_BIT_VALUE) == 0 ? "High" : "Low");
    case BREQ_OTYPE_BUS_VALUE:
        return change + symbol.name;
    case BREQ_OTYPE_COMPARISON:
        return change + (get_int_property(BREQ_IPROP_SIGNED_COMPARISON) == 1 ? "Signed " : "Unsigned ") +
               symbol.name;
    case BREQ_OTYPE_SHIFT:
        return get_setting_text(BREQ_IPROP_SHIFT_TYPE) + ' ' + symbol.name;
    case BREQ_OTYPE_COUNTER:
        // The left side is a plain literal, so the name is made a QString for + to join them; the
        // other joined texts begin with a QString.
        return (get_int_property(BREQ_IPROP_COUNTER_HOLD) == 0 ? "Registered " : "Dynamic ") +
               QString(symbol.name);
    default:
        return symbol.name;
    }
}

QString BREQ_OBJECT::get_tooltip(Qt::CursorShape cursor) const {
    // The shape of the cursor tells which part is under the mouse: a cross or an arrow gives a
    // hint on what can be done there, any other shape gets the description of the box.
    if (cursor == Qt::CrossCursor) return "drag and drop onto another object to connect";
    if (cursor == Qt::ArrowCursor) return is_expanded() ? "click to collapse" : "click to expand";

    QString text = get_description();
    // The separator goes with its part, so an empty part leaves no stray comma.
    const auto append = [&](const char* separator, const QString& part) {
        if (!part.isEmpty()) text += separator + part;
    };
    append(", ", get_name());
    switch (get_type()) {
    case BREQ_OTYPE_BUS:
        append(", ", get_bus_name());
        break;
    case BREQ_OTYPE_BUS_VALUE:
        append(", ", get_bus_value_text());
        break;
    case BREQ_OTYPE_SHIFT:
        append(", ", get_shift_distance_text());
        break;
    case BREQ_OTYPE_DETECTOR:
        append(", ", get_pattern());
        break;
    }
    append(", data delay ", get_data_delay_text(false));
    append(", pipeline ", get_pipeline_text());
    return text;
}
