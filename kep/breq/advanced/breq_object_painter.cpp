/*
 * Draws the boxes of a condition, their wires and the marks on them with a painter that the caller
 * provides. A box is built up from its selection frame, a glyph, the icon for opening and closing,
 * its texts and a width mark, in this order, as later parts cover earlier ones. Wires are drawn
 * apart from that: a box draws the one from its output, so a link belongs to its input box, and
 * the stubs of its own free inputs. The error ring is a separate call. Focus and the incremental
 * state are fixed for the painter's life and change just colors and icons.
 */
#include "advanced/breq_object_painter.h"

#include "condition/breq_object.h"

#include <mivq_glyph.h>
#include <mivq_icons.h>
#include <QGuiApplication>
#include <QPalette>

namespace {

constexpr QColor ALIAS_COLOR(0, 128, 0);
constexpr QColor SELECTED_NAME_COLOR(0, 0, 128);
constexpr QColor INCREMENTAL_NAME_COLOR(0, 0, 255);

// These numbers are cast to the icon library's enum and must agree with it.
enum ICON : int {
    ICON_COLLAPSED = 260,
    ICON_EXPANDED = 268,
    ICON_COLLAPSED_INVALID = 275,
};

// The box with what it does, as a glyph. Where a name or value can stand, the texts tell it.
QString get_picture(const BREQ_OBJECT* object) {
    const QString constant = "B eef3fa T ";
    const QString variable = "B faf3dc T ";
    // The color tells whether the box can be configured. A label is appended to these strings, so
    // they have to end with the space.
    const QString changeable = object->is_configurable() ? variable : constant;
    const BREQ_SYMBOL& symbol = object->get_symbol();
    switch (symbol.type) {
    case BREQ_OTYPE_RESULT:
    case BREQ_OTYPE_NODE:
    case BREQ_OTYPE_BUS:
        return constant;
    case BREQ_OTYPE_BIT_VALUE:
        // With an alias the glyph stays without a label, since draw_texts writes the alias there.
        return changeable + (object->get_alias().isEmpty() ? object->get_symbol_label() : QString());
    case BREQ_OTYPE_BUS_VALUE:
        return changeable;
    case BREQ_OTYPE_COMPARISON:
        return changeable + symbol.label +
               (object->get_int_property(BREQ_IPROP_SIGNED_COMPARISON) == 1 ? " ±" : "");
    case BREQ_OTYPE_SHIFT: {
        // Type 0 shows the label alone; another one adds a space and the first letter of its
        // setting's text.
        const int type = object->get_int_property(BREQ_IPROP_SHIFT_TYPE);
        return constant + symbol.label +
               (type == 0 ? "" : ' ' + object->get_setting_text(BREQ_IPROP_SHIFT_TYPE).left(1));
    }
    case BREQ_OTYPE_COUNTER:
        return (object->get_int_property(BREQ_IPROP_COUNTER_HOLD) == 0 ? constant : variable) + symbol.label;
    default:
        return constant + symbol.label;
    }
}

QPen make_pen(const QColor& color, BREQ_SIGNAL_KIND kind) {
    // Single signals get a line of width 1, everything else one of 3, so that buses stand out.
    return QPen(color, kind == BREQ_SIGNAL_BIT ? 1 : 3, Qt::SolidLine, Qt::SquareCap, Qt::BevelJoin);
}

// Whether the box's inputs are drawn: closed boxes hide them.
bool is_open(const BREQ_OBJECT* object) {
    // A box without inputs counts as open even when it is not expanded, so that its free inputs
    // are shown.
    return object->is_expanded() || !object->get_first_child();
}

// The middle of the right edge; a height of 33 gives 16 below the top.
QPoint get_output(const BREQ_OBJECT* object) {
    return object->get_position() + QPoint(BREQ_OBJECT::WIDTH, object->get_box_height() / 2);
}

} // namespace

BREQ_OBJECT_PAINTER::BREQ_OBJECT_PAINTER(QPainter* painter, bool has_focus, bool is_incremental)
    : m_painter(painter)
    , m_has_focus(has_focus)
    , m_is_incremental(is_incremental) {}

// ---- Boxes

void BREQ_OBJECT_PAINTER::draw_box(BREQ_OBJECT* object) {
    if (object->is_hidden()) return;
    if (object->is_selected()) draw_selection(object);
    const auto draw_icon = [this](int id, const QRect& rect) {
        mivq_get_icon(static_cast<MIVQ_ICON_ENUM>(id)).paint(m_painter, rect);
    };
    const QRect rect(object->get_position(), QSize(BREQ_OBJECT::WIDTH, object->get_box_height()));
    // Whatever the glyph changes in the painter must not reach the texts that follow.
    m_painter->save();
    mivq_draw_glyph(m_painter, rect, get_picture(object).toUtf8());
    m_painter->restore();
    // A closed box hides the wires that would be red, so its icon has to tell that something
    // inside is not valid.
    if (object->get_first_child())
        draw_icon(object->is_expanded()        ? ICON_EXPANDED
                  : object->are_inputs_valid() ? ICON_COLLAPSED
                                               : ICON_COLLAPSED_INVALID,
                  object->get_expand_box_rect());
    draw_texts(object);
    draw_width_mark(object);
}

void BREQ_OBJECT_PAINTER::draw_selection(const BREQ_OBJECT* object) {
    const int height = object->get_box_height();
    // The frames are pictures made for box heights of 20 and 33, and one for all others. Those
    // without focus have numbers lower by 11, so 298 becomes 287. The frame reaches 3 beyond the
    // box on each side.
    const int focused = height == 20 ? 298 : height == 33 ? 297 : 299;
    constexpr int UNFOCUSED = -11;
    constexpr QMargins FRAME(3, 3, 3, 3);
    const QRect rect(object->get_position(), QSize(BREQ_OBJECT::WIDTH, height));
    mivq_get_icon(static_cast<MIVQ_ICON_ENUM>(focused + (m_has_focus ? 0 : UNFOCUSED)))
        .paint(m_painter, rect + FRAME);
}

void BREQ_OBJECT_PAINTER::draw_error_ring(const BREQ_OBJECT* object) {
    const QRect rect = object->get_rect().adjusted(0, 0, -2, -2);
    // A red area with a white one on top leaves a ring of 3. Around a selected box both grow by 3,
    // to 6 and 3, which puts the ring outside the selection frame. The white covers what is below
    // it, so the ring has to be drawn before the box.
    const int selection = object->is_selected() ? 3 : 0;
    const auto draw = [&](const QColor& color, int margin, int radius) {
        m_painter->setPen(color);
        m_painter->setBrush(color);
        m_painter->drawRoundedRect(rect + QMargins(margin, margin, margin, margin), radius, radius);
    };
    m_painter->save();
    draw(Qt::red, 3 + selection, selection ? 7 : 5);
    draw(Qt::white, selection, selection ? 6 : 5);
    m_painter->restore();
}

// An alias goes before any other text and has its own color. Without one the type decides what is
// written, and a symbol label fills in where the glyph has none.
void BREQ_OBJECT_PAINTER::draw_texts(BREQ_OBJECT* object) {
    const QColor plain = object->is_selected() ? SELECTED_NAME_COLOR : QColor(Qt::black);
    const QColor name_color = m_is_incremental ? INCREMENTAL_NAME_COLOR : plain;
    const int type = object->get_type();
    QString text = object->get_alias();
    QColor color = ALIAS_COLOR;
    if (text.isEmpty()) {
        color = name_color;
        switch (type) {
        case BREQ_OTYPE_BUS:
            text = object->get_bus_short_name(true);
            // A bus without a short name shows the name of its box, in the plain color even when
            // the condition is incremental.
            if (!text.isEmpty()) break;
            text = object->get_name();
            color = plain;
            break;
        case BREQ_OTYPE_NODE:
            text = object->get_short_name(true);
            break;
        case BREQ_OTYPE_BUS_VALUE:
            text = object->get_bus_value_text();
            color = Qt::black;
            break;
        // Their labels come from elsewhere: the result gets its own below, the others have it in
        // the glyph.
        case BREQ_OTYPE_RESULT:
        case BREQ_OTYPE_BIT_VALUE:
        case BREQ_OTYPE_INCREMENTAL_CONDITION:
            break;
        default:
            text = object->get_name();
            color = QGuiApplication::palette().color(QPalette::Dark);
        }
    }
    QRect rect = object->get_text_rect();
    // The types for which get_picture leaves out the label. Without this an unnamed box would be
    // blank.
    const bool shows_symbol = type == BREQ_OTYPE_BUS || type == BREQ_OTYPE_NODE ||
                              type == BREQ_OTYPE_BUS_VALUE || type == BREQ_OTYPE_RESULT;
    if (text.isEmpty() && shows_symbol) {
        if (type == BREQ_OTYPE_RESULT) rect = object->get_rect();
        text = object->get_symbol_label();
        color = Qt::black;
    }
    draw_elided_text(rect, text, color);
    const auto draw_second_line = [&](int left, const QString& line) {
        draw_elided_text(object->get_rect().adjusted(left, 18, -4, -70), line, Qt::black,
                         Qt::AlignHCenter | Qt::AlignTop, Qt::ElideRight);
    };
    if (type == BREQ_OTYPE_DETECTOR) draw_second_line(4, object->get_pattern());
    // Starts further right than a detector's pattern, to leave room for the label of the shift.
    if (type == BREQ_OTYPE_SHIFT) draw_second_line(50, object->get_shift_distance_text());
}

void BREQ_OBJECT_PAINTER::draw_elided_text(const QRect& rect, const QString& text, const QColor& color,
                                           Qt::Alignment alignment, Qt::TextElideMode cut) {
    m_painter->save();
    m_painter->setPen(color);
    // Measures with the font that is set at the time of the call. The second call, after the
    // change below, therefore cuts less or nothing at all.
    const auto get_fitting_text = [&] {
        return m_painter->fontMetrics().elidedText(text, cut, rect.width());
    };
    // A text that is too long is first set in a condensed font and cut just if it is still too
    // wide.
    if (get_fitting_text() != text) {
        QFont font = m_painter->font();
        font.setStretch(QFont::Condensed);
        m_painter->setFont(font);
    }
    m_painter->drawText(rect, static_cast<int>(alignment) | Qt::TextSingleLine | Qt::TextDontClip,
                        get_fitting_text());
    m_painter->restore();
}

void BREQ_OBJECT_PAINTER::draw_width_mark(const BREQ_OBJECT* object) {
    const BREQ_SYMBOL& symbol = object->get_symbol();
    const QPoint center = object->get_position() + QPoint(0, object->get_box_height() / 2);
    const auto draw = [&](int left, int text_left, int width) {
        m_painter->save();
        m_painter->setPen(QPen(Qt::black, 2, Qt::SolidLine, Qt::SquareCap, Qt::BevelJoin));
        m_painter->drawLine(center + QPoint(left, -6), center + QPoint(left + 6, 6));
        m_painter->restore();
        m_painter->drawText(center + QPoint(text_left, 18), width > 0 ? QString::number(width) : "?");
    };
    // A bus output has its width at the right, and this goes before a mark at the inputs. The left
    // mark is for an open box with two or more inputs joined at one bus port. A width that is not
    // positive is shown as a question mark.
    if (symbol.output_kind == BREQ_SIGNAL_BUS)
        draw(104, 107, m_widths.get_output_width(object, true));
    else if (symbol.input_kind == BREQ_SIGNAL_BUS && symbol.input_count == BREQ_SYMBOL::ANY_COUNT &&
             object->is_expanded() && object->get_children().size() > 1)
        draw(-8, -6, m_widths.get_input_width(object));
}

// ---- Wires

void BREQ_OBJECT_PAINTER::draw_wires(BREQ_OBJECT* object, std::optional<QPoint> wire_end) {
    if (object->is_hidden()) return;
    m_painter->save();
    // A linked output is drawn up to the parent; a free one gets a stub, or follows the mouse
    // while it is being linked.
    if (object->get_parent())
        draw_wire_to_parent(object);
    else
        draw_free_output(object, wire_end);
    if (is_open(object)) draw_free_inputs(object);
    m_painter->restore();
}

void BREQ_OBJECT_PAINTER::draw_wire_to_parent(const BREQ_OBJECT* object) {
    const BREQ_OBJECT* parent = object->get_parent();
    // Port 2 serves every operator that does not have exactly two inputs. With two, 1 is the first
    // and 3 the last: a lone input goes to 3 if the first port is marked as empty, otherwise to 1.
    int port = 2;
    if (parent->get_symbol().input_count == 2)
        port = object == parent->get_first_child() && !parent->is_first_port_empty() ? 1 : 3;
    const QPoint end = parent->get_input_port_position(port);
    const QPoint begin = get_output(object);
    // Depends on the parent alone, so the wires of all its inputs turn at the same x and run
    // together. For a parent at 200 this is 185.
    const int corner = parent->get_position().x() - 15;
    m_painter->setPen(make_pen(parent->is_connection_valid(object) ? Qt::black : Qt::red,
                               object->get_symbol().output_kind));
    m_painter->drawPolyline(QPolygon{begin, {corner, begin.y()}, {corner, end.y()}, end + QPoint(4, 0)});
}

void BREQ_OBJECT_PAINTER::draw_free_inputs(const BREQ_OBJECT* object) {
    const BREQ_SYMBOL& symbol = object->get_symbol();
    const auto input_count = object->get_children().size();
    m_painter->setPen(make_pen(Qt::black, symbol.input_kind));
    const auto draw_stub = [&](int port) {
        const QPoint place = object->get_input_port_position(port);
        m_painter->drawLine(place + QPoint(4, 0), place - QPoint(7, 0));
    };
    if (symbol.input_count == 2) {
        // With one input linked, the empty port is the one that gets the stub; with two linked,
        // neither does.
        const bool is_first_free = input_count == 0 || (input_count == 1 && object->is_first_port_empty());
        const bool is_last_free = input_count == 0 || (input_count == 1 && !object->is_first_port_empty());
        if (is_first_free) draw_stub(1);
        if (is_last_free) draw_stub(3);
    } else if (symbol.input_count > 0 && input_count == 0) {
        // Operators with another fixed number show a single stub, and just while nothing is
        // linked.
        draw_stub(2);
    }
    if (symbol.input_count != BREQ_SYMBOL::ANY_COUNT) return;
    // A dot stands for any number of inputs.
    const int radius = symbol.input_kind == BREQ_SIGNAL_BIT ? 2 : 4;
    // Without inputs the dot sits at the outer end of the stub. With inputs it moves out to 15,
    // the distance from the box at which draw_wire_to_parent turns the wires.
    const QPoint place = object->get_input_port_position(2) - QPoint(input_count == 0 ? 7 : 15, 0);
    m_painter->setBrush(Qt::black);
    // Both corners belong to the rectangle, so a radius of 2 gives a dot 6 wide and one of 4 gives
    // 10.
    m_painter->drawEllipse(QRect(place - QPoint(radius + 1, radius + 1), place + QPoint(radius, radius)));
}

void BREQ_OBJECT_PAINTER::draw_free_output(const BREQ_OBJECT* object, std::optional<QPoint> wire_end) {
    const BREQ_SIGNAL_KIND kind = object->get_symbol().output_kind;
    if (kind == BREQ_SIGNAL_NONE) return;
    const QPoint begin = get_output(object);
    m_painter->setPen(make_pen(Qt::black, kind));
    // While boxes are being linked, the wire runs level to the mouse's x and then up or down to
    // it. Boxes that are not selected and moving keep their stub, which is longer for a bus.
    if (wire_end && object->is_selected() && object->is_moving())
        m_painter->drawPolyline(QPolygon{begin, {wire_end->x(), begin.y()}, *wire_end});
    else
        m_painter->drawLine(begin, begin + QPoint(kind == BREQ_SIGNAL_BIT ? 7 : 13, 0));
}
