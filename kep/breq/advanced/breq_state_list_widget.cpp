/*
 * Finds out where the states of a flow program lead, and paints them as a column of boxes joined
 * by arcs. breq_read_state_diagram() fills in the targets and what can be reached, and
 * set_states() takes such a list. Row 0 is the start, so state n stands in row n + 1, and code
 * that goes from one to the other has to shift by one. The list paints its items first;
 * paintEvent() then lays boxes and arcs over them.
 */
#include "advanced/breq_state_list_widget.h"

#include <kep_plv.h>
#include <mivq_resources.h>
#include <QPainter>
#include <QPainterPath>

std::vector<BREQ_STATE_NODE> breq_read_state_diagram(const QStringList& names, const QStringList& texts) {
    std::vector<BREQ_STATE_NODE> states;
    for (int state = 0; state < names.size(); ++state) {
        states.push_back({.name = names[state]});
        // value() gives an empty text if texts is shorter than names; such a state has no targets.
        const std::vector<PLV_TOKEN> tokens = plv_tokenize_flow(texts.value(state).toStdString());
        for (std::size_t i = 0; i < tokens.size();) {
            if (!plv_is_flow_keyword(tokens[i++], "goto")) continue;
            const auto target = names.indexOf(QString::fromStdString(plv_read_flow_name(tokens, i)));
            if (target >= 0) states.back().targets.push_back(static_cast<int>(target));
        }
    }
    // A walk from state 0 with a stack. States already marked are skipped, which ends it in a
    // circle: with 0 to 1, 1 to 0 and 2 to 1, the stack yields 0, 1 and 0 again, and state 2 stays
    // unreachable. Without states there is no number 0, hence the second test of the loop.
    std::vector<int> found{0};
    while (!found.empty() && !states.empty()) {
        BREQ_STATE_NODE& state = states[found.back()];
        found.pop_back();
        if (state.is_reachable) continue;
        state.is_reachable = true;
        found.insert(found.end(), state.targets.begin(), state.targets.end());
    }
    return states;
}

BREQ_STATE_LIST_WIDGET::BREQ_STATE_LIST_WIDGET() {
    setFrameShape(QFrame::NoFrame);
    setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    setSelectionMode(QAbstractItemView::NoSelection);
    setFocusPolicy(Qt::NoFocus);
}

void BREQ_STATE_LIST_WIDGET::set_states(std::vector<BREQ_STATE_NODE> states) {
    m_states = std::move(states);
    const int count = static_cast<int>(m_states.size()) + 1;
    while (this->count() > count)
        delete takeItem(this->count() - 1);
    while (this->count() < count) {
        auto* item = new QListWidgetItem(this);
        item->setTextAlignment(Qt::AlignCenter);
        item->setSizeHint({60, 50});
    }
    item(0)->setText("Start");
    item(0)->setForeground(Qt::white);
    item(0)->setBackground(Qt::black);
    for (int row = 1; row < count; ++row)
        item(row)->setText(m_states[row - 1].name);
    // The arcs and the frame of the current state are not part of the items, so a change in them
    // alone would not be repainted.
    viewport()->update();
}

// ---- Painting

void BREQ_STATE_LIST_WIDGET::paintEvent(QPaintEvent* event) {
    QListWidget::paintEvent(event);
    QPainter painter(viewport());
    // What can be reached lies on top.
    for (const bool is_reachable : {false, true})
        for (int row = 0; row < count(); ++row)
            if ((row == 0 || m_states[row - 1].is_reachable) == is_reachable) draw_state(&painter, row);
}

QRect BREQ_STATE_LIST_WIDGET::get_box(int row) const {
    QRect box(0, 0, 50, 20);
    box.moveCenter(visualItemRect(item(row)).center());
    return box;
}

void BREQ_STATE_LIST_WIDGET::draw_state(QPainter* painter, int row) const {
    const QRect box = get_box(row);
    const bool is_reachable = row == 0 || m_states[row - 1].is_reachable;
    // draw_transition() leaves the brush of its arrow heads set, and the next box would be filled
    // with it.
    painter->setBrush(Qt::NoBrush);
    if (row == 0) { // its item is black, and only the box shall be
        // Both rectangles are in one path, whose odd-even filling leaves out the inner one.
        QPainterPath surroundings;
        surroundings.addRect(visualItemRect(item(row)));
        surroundings.addRect(box);
        painter->fillPath(surroundings, MIVQ_COLOR(MIVQ_COLOR_BACKGROUND).get_color());
    } else if (m_states[row - 1].is_current) {
        painter->setPen(QPen(Qt::darkYellow, 4));
        painter->drawRect(box + QMargins(4, 4, 4, 4));
    }
    const QColor color = MIVQ_PEN(is_reachable ? MIVQ_PEN_TEXT : MIVQ_PEN_GREYED_TEXT).get_pen()->color();
    painter->setPen(color);
    painter->drawRect(box);
    if (row == 0)
        draw_transition(painter, box, get_box(1));
    else
        for (const int target : m_states[row - 1].targets)
            draw_transition(painter, box, get_box(target + 1));
}

// Ways down go on the right of the boxes, ways up on the left; one from a state to itself is a loop below it.
void BREQ_STATE_LIST_WIDGET::draw_transition(QPainter* painter, const QRect& from, const QRect& to) {
    // drawArc() counts in sixteenths of a degree, counterclockwise from three o'clock. From 270, a
    // span of 180 thus gives the right half and -180 the left one.
    constexpr int DEGREE = 16;
    constexpr int GAP = 6;
    const int from_y = from.center().y();
    const int to_y = to.center().y();
    // For boxes whose centres are 50 apart this is 50 - 12 + 1 = 39, and the arc begins and ends 6
    // from the two centres. The 1 is there because bottom() is top + height - 1.
    const int height = std::abs(to_y - from_y) - 2 * GAP + 1;
    QRect arc;
    QPoint tip;
    QPoint ends[2];
    int start = 270;
    int span = 180;
    if (from_y == to_y) {
        // Only the lower half of this ellipse is drawn, from 5 below the box down to 25 below it.
        arc = QRect(QPoint(from.left() + GAP, from.bottom() - 14),
                    QPoint(from.right() - GAP, from.bottom() + 25));
        start = 0;
        span = -180;
        tip = {arc.left(), arc.center().y()};
        ends[0] = tip + QPoint(-3, 5);
        ends[1] = tip + QPoint(3, 5);
    } else if (from_y < to_y) {
        // Both ends lie at the middle of the arc, GAP to the right of the box: right - 19 + 6 + 19
        // for a height of 39.
        arc = QRect(from.right() - height / 2 + GAP, from_y + GAP, height, height);
        tip = {arc.center().x(), arc.bottom()};
        ends[0] = tip + QPoint(5, -2);
        ends[1] = tip + QPoint(5, 4);
    } else {
        arc = QRect(from.left() - height / 2 - GAP, to_y + GAP, height, height);
        span = -180;
        tip = {arc.center().x(), arc.top()};
        ends[0] = tip + QPoint(-5, -3);
        ends[1] = tip + QPoint(-5, 3);
    }
    painter->setRenderHint(QPainter::Antialiasing); // boxes would be blurred
    painter->setBrush(Qt::NoBrush);
    painter->drawArc(arc, start * DEGREE, span * DEGREE);
    painter->setBrush(painter->pen().color());
    painter->drawPolygon(QPolygon{tip, ends[0], ends[1]});
    painter->setRenderHint(QPainter::Antialiasing, false);
}
