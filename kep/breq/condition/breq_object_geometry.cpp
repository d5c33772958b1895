/*
 * Derives the rectangles of a box, its ports and its text from the stored top left corner and a
 * height that depends on the type, tests points and other boxes against them, and lays out trees
 * with the inputs to the left. The rectangles are computed anew on each call, so they follow a
 * move at once. arrange_tree places the inputs around a port, level by level, and
 * separate_children then pushes their trees apart by comparing contours.
 */
#include "condition/breq_contour.h"
#include "condition/breq_object.h"
#include "condition/breq_object_array.h"

#include <algorithm>

// Where a box and its parts lie on the canvas.

namespace {

constexpr int LOW_HEIGHT = 20;
constexpr int DELAYED_HEIGHT = 33; // room for the delay
// get_label tells low boxes from high ones by a literal 100, so the two have to change together.
constexpr int HIGH_HEIGHT = 100;
constexpr int GAP = 10;
constexpr int GAP_TO_INPUTS = 30;

// Both corners belong to the rectangle.
QRect make_rect(int left, int top, int right, int bottom) {
    // QRect counts both corner points, so a box from y 0 to 20 is 21 pixels high.
    return QRect(QPoint(left, top), QPoint(right, bottom));
}

// The ports at which further inputs can be linked.
std::vector<int> get_ports(const BREQ_SYMBOL& symbol) {
    if (symbol.input_count == 0) return {};
    return symbol.input_count == 2 ? std::vector{1, 3} : std::vector{2};
}

// On a box of height 100 the ports lie at 35, 50 and 65, so 1 and 3 are equally far from the
// middle.
int get_port_offset(int port, int height) {
    switch (port) {
    case 1:
        return height / 3 + 2;
    case 2:
        return height / 2;
    case 3:
        return 2 * height / 3 - 1;
    default:
        return height;
    }
}

} // namespace

QPoint BREQ_OBJECT::get_position() const {
    return {get_int_property(BREQ_IPROP_LEFT), get_int_property(BREQ_IPROP_TOP)};
}

void BREQ_OBJECT::set_position(QPoint position) {
    m_properties.set_int_property(BREQ_IPROP_LEFT, position.x());
    m_properties.set_int_property(BREQ_IPROP_TOP, position.y());
}

// The delay is asked for without inheritance: a node under a delayed bus stays low unless it has a
// delay itself.
int BREQ_OBJECT::get_box_height() const {
    switch (get_type()) {
    case BREQ_OTYPE_RESULT:
    case BREQ_OTYPE_BIT_VALUE:
    case BREQ_OTYPE_BUS_VALUE:
        return LOW_HEIGHT;
    case BREQ_OTYPE_NODE:
    case BREQ_OTYPE_BUS:
        return get_data_delay_text(false).isEmpty() ? LOW_HEIGHT : DELAYED_HEIGHT;
    default:
        return HIGH_HEIGHT;
    }
}

QRect BREQ_OBJECT::get_rect() const {
    const QPoint position = get_position();
    return make_rect(position.x(), position.y(), position.x() + WIDTH, position.y() + get_box_height());
}

QPoint BREQ_OBJECT::get_input_port_position(int port) const {
    return get_position() + QPoint(0, get_port_offset(port, get_box_height()));
}

QRect BREQ_OBJECT::get_output_port_rect() const {
    const int left = get_position().x();
    const int y = get_vertical_center();
    // A linked box reaches further out than a root, and a bus further than a single signal: a
    // linked bus ends 15 + 9 = 24 pixels past the box.
    const int length = (m_parent ? 15 : 7) + (get_symbol().output_kind == BREQ_SIGNAL_BUS ? 9 : 0);
    return make_rect(left + WIDTH - 10, y - 5, left + WIDTH + length, y + 5);
}

QRect BREQ_OBJECT::get_expand_box_rect() const {
    // The null rectangle contains no point, so a box without inputs has nothing to expand.
    if (m_children.empty()) return {};
    return QRect(get_position() + QPoint(5, get_box_height() == DELAYED_HEIGHT ? 12 : 6), QSize(10, 10));
}

QRect BREQ_OBJECT::get_text_rect() const {
    QRect rect = get_rect().adjusted(3, 3, -3, -3);
    const int expand_box_room = m_children.empty() ? 0 : 12;
    if (get_box_height() != LOW_HEIGHT) {
        rect.adjust(expand_box_room, 0, 0, 0);
        rect.setBottom(rect.top() + 14); // one line
        return rect;
    }
    // The room for the expand box already covers that for the port, so just one of them is taken
    // off.
    const int port_room = get_symbol().input_count == 0 ? 0 : 6;
    rect.adjust(expand_box_room ? expand_box_room : port_room, 0, -6, 0);
    const bool is_value = get_type() == BREQ_OTYPE_BIT_VALUE || get_type() == BREQ_OTYPE_BUS_VALUE;
    return is_value ? rect.adjusted(1, 1, -1, -1) : rect;
}

bool BREQ_OBJECT::contains(QPoint point) const {
    if (is_hidden()) return false;
    if (get_rect().contains(point) || get_output_port_rect().contains(point)) return true;
    // The ports of a collapsed box can't be hit, though its body and output can.
    if (!m_children.empty() && !is_expanded()) return false;
    return std::ranges::any_of(get_ports(get_symbol()), [&](int port) {
        const QPoint p = get_input_port_position(port);
        return make_rect(p.x() - (m_children.empty() ? 11 : 20), p.y() - 5, p.x(), p.y() + 5).contains(point);
    });
}

// Compares this box's output with the areas left of the target's ports. These reach 7 pixels
// further than in contains(), 18 instead of 11 and 27 instead of 20, so a dragged box catches a
// little earlier. Both ports of a two-input target count, even when one is taken.
bool BREQ_OBJECT::is_near_input_of(const BREQ_OBJECT* target) const {
    if (target->is_hidden() || !target->has_free_input()) return false;
    if (get_symbol().output_kind == BREQ_SIGNAL_NONE) return false;
    const QRect output = get_output_port_rect();
    return std::ranges::any_of(get_ports(target->get_symbol()), [&](int port) {
        const QPoint p = target->get_input_port_position(port);
        const int length = target->m_children.empty() ? 18 : 27;
        return make_rect(p.x() - length, p.y() - 5, p.x(), p.y() + 5).intersects(output);
    });
}

// Positions are absolute, not relative to the parent, so each member has to be moved.
void BREQ_OBJECT::move_subtree_by(QPoint delta) {
    for (BREQ_OBJECT* object : get_subtree())
        object->set_position(object->get_position() + delta);
}

// ---- Layout

BREQ_CONTOUR BREQ_OBJECT::get_contour() const {
    BREQ_CONTOUR contour(get_position().y(), get_bottom());
    // A collapsed box counts with its own height alone, so its hidden inputs claim no room in the
    // layout.
    if (!is_expanded()) return contour;
    BREQ_CONTOUR inputs;
    for (const BREQ_OBJECT* child : m_children)
        inputs.merge(child->get_contour());
    contour.set_shifted(inputs);
    return contour;
}

// Needs this box's own position to be set, as the inputs are placed relative to it.
void BREQ_OBJECT::arrange_tree() {
    if (m_children.empty() || !is_expanded()) return;
    const int x = get_position().x() - GAP_TO_INPUTS - WIDTH;
    int port = 2;
    std::size_t centered_count = m_children.size();
    // A lone input of a two-input box is centered on its own port, a pair on the middle of the
    // box.
    if (get_symbol().input_count == 2) {
        if (is_first_port_empty())
            port = 3;
        else if (m_children.size() == 1)
            port = 1;
        else
            centered_count = 2;
    }
    // Starts below zero because n boxes have n - 1 gaps. Two boxes of height 20 give -10 + 30 + 30
    // = 50; with the port at y 50 they start at 25 and 55.
    int total_height = -GAP;
    for (std::size_t i = 0; i < centered_count; ++i)
        total_height += m_children[i]->get_box_height() + GAP;

    int y = get_input_port_position(port).y() - total_height / 2;
    for (BREQ_OBJECT* child : m_children) {
        child->set_position({x, y});
        child->arrange_tree();
        y += child->get_box_height() + GAP;
    }
    // Comes last, as the contours are right only once the inputs' own trees are arranged.
    separate_children();
}

// Moves the inputs' trees apart where they overlap. All of them stay centered on the port.
void BREQ_OBJECT::separate_children() {
    BREQ_CONTOUR upper = m_children.front()->get_contour();
    std::vector<int> shifts{0};
    for (std::size_t i = 1; i < m_children.size(); ++i) {
        BREQ_CONTOUR lower = m_children[i]->get_contour();
        // The contour is still that of the unshifted tree, so the shift of the one above is added
        // before the remaining overlap is measured.
        lower.offset(shifts.back());
        const int separation = BREQ_CONTOUR::required_separation(upper, lower);
        lower.offset(separation);
        shifts.push_back(shifts.back() + separation);
        // The next tree is thus compared with all trees above it, not just with its neighbor.
        upper.merge(lower);
    }
    if (shifts.back() == 0) return;
    // Separations of 12 and 8 make the shifts 0, 12 and 20; less half of the last, the trees move
    // by -10, 2 and 10.
    for (std::size_t i = 0; i < m_children.size(); ++i)
        m_children[i]->move_subtree_by({0, shifts[i] - shifts.back() / 2});
}
