/*
 * Paints the canvas from the present state of the condition. Each painting starts with validate,
 * which fills m_expression and m_error; the title, the error message and the ring around a faulty
 * box depend on them. The title is drawn in widget pixels, then the painter is clipped and scaled,
 * and equations, boxes, wires and the selection band follow in canvas units. If the faulty box is
 * hidden, a queued call to reveal_error unfolds it after the painting.
 */
#include "advanced/breq_object_painter.h"
#include "advanced/breq_object_widget.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_tx_manager.h"
#include "widget/breq_controls.h"

#include <algorithm>
#include <cmath>
#include <mivq_resources.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <QPainter>
#include <QScrollBar>
#include <zyl_cfg_ini.h>

namespace {

// In widget pixels, whatever the zoom: the title is painted before the scale is set.
constexpr int TITLE_HEIGHT = 23;

QString get_title(int level) {
    const QString title = "   Advanced Trigger Condition Editor: ";
    // Negative levels are the storage qualifiers. The others count from 0 but are shown from 1, so
    // level 0 is "Condition 1".
    switch (level) {
    case -3:
        return title + "Conditional Storage Qualifier";
    case -2:
        return title + "Start Storage Qualifier";
    case -1:
        return title + "Stop Storage Qualifier";
    default:
        return title + QString("Condition %1").arg(level + 1);
    }
}

// The part of a long text that fits, with dots where it is cut. `place` is 0 for its beginning, 1 for its
// end. Both passes of an equation are cut alike; one of them prints the dots.
QString cut_text(const QString& text, int room, double place, const QString& dots) {
    // With dots of 3 letters, a room of 6 or less would have no letter left between them, so the
    // text is returned whole.
    if (text.size() <= room || room <= 2 * dots.size()) return text;
    // With 100 letters, a room of 40 and place 0.5, the part starts at 30 and is cut on both
    // sides. Place 1 starts at 60 and ends with the text, so there are dots only in front. They
    // replace letters, which keeps the part exactly as long as the room.
    const int first = static_cast<int>(std::ceil((text.size() - room) * place));
    QString part = text.mid(first, room);
    if (first > 0) part.replace(0, dots.size(), dots);
    if (first + room < text.size()) part.replace(room - dots.size(), dots.size(), dots);
    return part;
}

} // namespace

void BREQ_OBJECT_WIDGET::paintEvent(QPaintEvent*) {
    if (!m_condition) return;
    validate();
    QPainter painter(this);
    paint_title(&painter);

    // Still in pixels, as the clip is set before the scale. It keeps the canvas off the title and
    // the vertical scroll bar.
    const QRect content = rect().adjusted(0, TITLE_HEIGHT, -m_vscroll->width(), 0);
    painter.setClipRect(content);
    painter.scale(10.0 / m_zoom, 10.0 / m_zoom);
    // A power-up condition is also shaded under any lock mode other than none, even if it can be
    // edited.
    const bool is_shaded =
        !can_edit() || (is_powerup_trigger() && m_manager->get_lock_mode(false) != BREQ_LOCK_NONE);
    const QBrush background = is_shaded              ? *MIVQ_BRUSH(MIVQ_BRUSH_SHADED).get_brush()
                              : is_powerup_trigger() ? breq_get_power_up_brush()
                                                     : MIVQ_COLOR(MIVQ_COLOR_BACKGROUND).get_color();
    const QRect canvas = to_canvas(content).adjusted(0, 0, 1, 1);
    painter.fillRect(canvas, background);
    paint_equations(&painter, canvas);
    paint_objects(&painter, canvas);
    // Comes last, so that the band lies over the boxes.
    if (const auto band = m_gesture ? m_gesture->get_band() : std::nullopt) {
        QPen pen(palette().color(QPalette::Dark), 1, Qt::CustomDashLine, Qt::SquareCap, Qt::BevelJoin);
        pen.setDashPattern({1, 1});
        painter.setPen(pen);
        painter.setBrush(Qt::NoBrush);
        painter.drawRect(*band);
    }
}

// Finds out what is wrong with the condition. It changes with the instance's signals, too.
void BREQ_OBJECT_WIDGET::validate() {
    // Cleared first, so that without a result box or a session no error of an earlier painting
    // remains.
    m_error = {};
    m_expression.clear();
    BREQ_OBJECT* result = m_condition->get_objects()->find_object_of_type(BREQ_OTYPE_RESULT);
    MVR_TX_SESSION* session = m_manager->get_tx_session();
    if (!result || !session) return;
    // Both kinds of level are passed on counted from 1: -3, -2 and -1 become 1, 2 and 3, while 0
    // becomes 1.
    const int level = get_level();
    m_expression = result->build_expression_text(
        session->get_data_session()->get_mnemonics(), m_manager->get_trigger_object(),
        level < 0 ? level + 4 : level + 1, is_powerup_trigger(), &m_error);
    // Unfolding changes the layout and must not happen in the middle of a painting, so the call is
    // queued. During a gesture it is left out, as the boxes would move under the mouse.
    if (m_error.object && m_error.object->is_hidden() && !m_gesture)
        QMetaObject::invokeMethod(this, &BREQ_OBJECT_WIDGET::reveal_error, Qt::QueuedConnection);
}

// That is no edit: nothing is recorded.
void BREQ_OBJECT_WIDGET::reveal_error() {
    // Tested again, because another painting may have cleared the error, or a gesture may have
    // begun, since the call was queued.
    if (!m_error.object || m_gesture) return;
    m_error.object->expand_ancestors();
    m_condition->get_objects()->arrange();
    update_scroll_bars();
    update();
}

void BREQ_OBJECT_WIDGET::paint_title(QPainter* painter) const {
    // Read once, at the first painting, and then kept for every canvas; a later change of the
    // setting has no effect until the program restarts.
    static const bool shows_expression = cfg_is_on("bre_show_equation", false);
    QRect area = rect();
    area.setHeight(TITLE_HEIGHT);
    painter->fillRect(area, *MIVQ_BRUSH(MIVQ_BRUSH_OUTLINE).get_brush());
    // One pixel shorter than the fill before it, which leaves the outline colour as a line at the
    // bottom.
    painter->fillRect(area.adjusted(0, 0, 0, -1), *MIVQ_BRUSH(MIVQ_BRUSH_SHADED).get_brush());
    const QString title = get_title(get_level());
    painter->drawText(area, Qt::AlignLeft | Qt::AlignVCenter, title);
    if (!shows_expression || m_expression.isEmpty()) return;
    painter->save();
    // Measured before the font changes, since the title was drawn in the former one.
    area.setLeft(area.left() + painter->fontMetrics().horizontalAdvance(title + "  "));
    painter->setFont(*MIVQ_FONT(MIVQ_FONT_EQUATION).get_font());
    painter->setPen(m_error.code ? QPen(Qt::red) : *MIVQ_PEN(MIVQ_PEN_TEXT).get_pen());
    painter->drawText(area, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine,
                      painter->fontMetrics().elidedText(m_expression, Qt::ElideRight, area.width()));
    painter->restore();
}

// The condition as users read it, and below it what is not linked to the result. What is selected stands out.
void BREQ_OBJECT_WIDGET::paint_equations(QPainter* painter, const QRect& canvas) const {
    std::vector<BREQ_OBJECT*> objects = m_condition->get_objects()->get_top_level();
    BREQ_OBJECT* result = m_condition->get_objects()->find_object_of_type(BREQ_OTYPE_RESULT);
    std::erase(objects, result);
    const QString alias = result ? result->get_alias() : QString();
    const QString label = (alias.isEmpty() ? "Result" : alias) + ": ";
    // Runs from -1 to 1 over the scroll bar's range and is raised to at least 0 below. The first
    // half of the bar thus shows the equation's beginning, and the second half moves on to its
    // end: 150 of 200 gives 0.5.
    const double place = m_hscroll->maximum() > 0 ? 2.0 * m_hscroll->value() / m_hscroll->maximum() - 1 : 0;

    painter->save();
    QFont font = *MIVQ_FONT(MIVQ_FONT_EQUATION).get_font(); // bold letters are as wide as normal ones
    // The normal pass and the bold one are printed over each other from the same starting points,
    // so each letter must keep its column in both.
    for (const bool selected_pass : {false, true}) {
        font.setBold(selected_pass);
        painter->setFont(font);
        const QFontMetrics metrics(font);
        // At least 1, because the room for the equation is divided by it.
        const int letter_width = std::max(1, metrics.horizontalAdvance('0'));
        const int left = canvas.left() + 5;
        int baseline = canvas.top() + 2 + metrics.ascent();
        painter->setPen(Qt::black);
        // Only this pass prints the label, in black, before the pen takes the selection's colour.
        if (selected_pass) {
            painter->drawText(left, baseline, label);
            painter->setPen(MIVQ_COLOR(MIVQ_COLOR_SELECTION).get_color());
        }
        const int text_left = left + static_cast<int>(label.size()) * letter_width;
        if (result && result->get_first_child()) {
            const QString equation = result->get_first_child()->get_equation_text(selected_pass, 0);
            // The room is counted in letters: 400 units at 8 per letter hold 50. The selected pass
            // cuts with three blanks in place of the dots, so that both texts stay aligned.
            painter->drawText(text_left, baseline,
                              cut_text(equation, (canvas.right() - text_left) / letter_width,
                                       std::max(0.0, place), selected_pass ? "   " : "..."));
        }
        // One line each, from the last box to the first, and not shortened as the result's
        // equation is.
        for (auto object = objects.rbegin(); object != objects.rend(); ++object) {
            baseline += metrics.height();
            painter->drawText(text_left, baseline, (*object)->get_equation_text(selected_pass, 0));
        }
    }
    painter->restore();
}

void BREQ_OBJECT_WIDGET::paint_objects(QPainter* painter, const QRect& canvas) const {
    BREQ_OBJECT_PAINTER object_painter(painter, m_has_focus, m_manager->is_incremental_compile());
    const std::vector<BREQ_OBJECT*> objects = m_condition->get_objects()->get_objects();
    // A single box means that nothing has been built yet. The hint then takes the place of the
    // error message, as long as the condition can be edited.
    if (objects.size() == 1 && can_edit()) {
        const int below = objects.front()->get_rect().bottom() + 10;
        painter->save();
        painter->setPen(*MIVQ_PEN(MIVQ_PEN_GREYED_TEXT).get_pen());
        painter->drawText(QRect(QPoint(canvas.left(), below), canvas.bottomRight()),
                          Qt::AlignHCenter | Qt::TextWordWrap,
                          "Drag signals and operators here, and link them with Result");
        painter->restore();
    } else if (m_error.object) {
        painter->save();
        painter->setFont(*MIVQ_FONT(MIVQ_FONT_EQUATION).get_font());
        painter->setPen(Qt::red);
        // The horizontal scroll bar's height is in pixels and has to be converted, so that the
        // message stays above the bar at every zoom.
        painter->drawText(canvas.adjusted(7, 0, 0, -7 - to_canvas(QPoint(0, m_hscroll->height())).y()),
                          Qt::AlignLeft | Qt::AlignBottom | Qt::TextSingleLine,
                          breq_get_error_message(m_error.code));
        painter->restore();
        if (!m_error.object->is_hidden()) object_painter.draw_error_ring(m_error.object);
    }
    // A box that ends 15 units outside the canvas is still painted, as its marks may reach into
    // view.
    constexpr QMargins FRAME(20, 20, 20, 20); // a box's marks lie beside it
    for (BREQ_OBJECT* object : objects)
        if (canvas.intersects(object->get_rect() + FRAME)) object_painter.draw_box(object);
    const std::optional<QPoint> wire_end = m_gesture ? m_gesture->get_wire_end() : std::nullopt;
    // A second loop, so that wires lie over all boxes. None is skipped here, since a wire can
    // cross the view while its box is outside.
    for (BREQ_OBJECT* object : objects)
        object_painter.draw_wires(object, wire_end);
}
