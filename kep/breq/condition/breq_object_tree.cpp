/*
 * Links boxes into trees and answers what depends on the links: who is below whom, what is hidden,
 * what moves along. A link is kept on both sides, in the parent's list and in the child's pointer,
 * and the two change together. A separate flag says that a lone input sits at the second port.
 * attach_child is the checked way to link; the walks up and down the tree rely on its refusal of
 * cycles, as they would not end in one.
 */
#include "condition/breq_object.h"
#include "condition/breq_object_array.h"
#include "condition/breq_object_view.h"

#include <algorithm>

// Links between boxes, and what follows from them.

namespace {

// Session files may be nested twice as deep.
constexpr int MAXIMUM_DEPTH = 500;

// Counts the box itself: a root has depth 1, and null has 0.
int get_depth(const BREQ_OBJECT* object) {
    int depth = 0;
    for (; object; object = object->get_parent())
        ++depth;
    return depth;
}

// Looks at the boxes without inputs only, as the deepest one is among them. If this box has depth
// 3 and the deepest 5, the result is 5 - 3 + 1 = 3.
int get_subtree_depth(BREQ_OBJECT* object) {
    const int own_depth = get_depth(object);
    int depth = 0;
    for (const BREQ_OBJECT* member : object->get_subtree())
        if (member->get_children().empty()) depth = std::max(depth, get_depth(member) - own_depth + 1);
    return depth;
}

} // namespace

BREQ_OBJECT* BREQ_OBJECT::get_root_object() {
    BREQ_OBJECT* root = this;
    while (root->m_parent)
        root = root->m_parent;
    return root;
}

// A box counts as its own descendant, which is how attach_child refuses to link a box to itself.
bool BREQ_OBJECT::is_descendant_of(const BREQ_OBJECT* object) const {
    const BREQ_OBJECT* ancestor = this;
    while (ancestor && ancestor != object)
        ancestor = ancestor->m_parent;
    return ancestor;
}

std::vector<BREQ_OBJECT*> BREQ_OBJECT::get_subtree() {
    std::vector<BREQ_OBJECT*> objects{this};
    // Goes by index because the list grows, and may move in memory, during the loop. A box comes
    // before its inputs, and trees of the same shape give the same order, on which the history
    // relies for boxes without names.
    for (std::size_t i = 0; i < objects.size(); ++i)
        for (BREQ_OBJECT* child : objects[i]->m_children)
            objects.push_back(child);
    return objects;
}

// ---- Linking

void BREQ_OBJECT::append_child(BREQ_OBJECT* child) {
    // Nothing is checked or unlinked here, so the child must have no parent.
    m_children.push_back(child);
    child->m_parent = this;
    if (m_children.size() > 1) set_first_port_empty(false);
}

bool BREQ_OBJECT::attach_child(BREQ_OBJECT* child, bool place_by_position) {
    if (child->m_parent == this || is_descendant_of(child)) return false;
    // Under a box at depth 498 a subtree of depth 2 still fits, one of 3 does not. The check
    // precedes detach(), so a refused link changes nothing.
    if (get_depth(this) + get_subtree_depth(child) > MAXIMUM_DEPTH) return false;
    child->detach();
    // Read before append_child, which clears the flag.
    const bool is_first_free = m_children.size() == 1 && is_first_port_empty();
    append_child(child);
    if (get_symbol().input_count == 2 && m_children.size() > 1) {
        // The input that is there keeps its port.
        if (is_first_free) std::swap(m_children.front(), m_children.back());
    } else if (place_by_position) {
        choose_port(child->get_vertical_center());
        reorder_children();
    }
    return true;
}

// A lone input below the middle goes to the second port. With more inputs, or at the very middle,
// the flag is cleared.
void BREQ_OBJECT::choose_port(int height) {
    set_first_port_empty(m_children.size() == 1 && height > get_vertical_center());
}

void BREQ_OBJECT::remove_child(BREQ_OBJECT* child) {
    // The input that is left keeps its port.
    if (m_children.size() == 2 && m_children.front() == child) set_first_port_empty(true);
    // Must follow the port check, which has to see whether the child was the first of two.
    std::erase(m_children, child);
    child->m_parent = nullptr;
    if (m_children.empty()) set_first_port_empty(false);
}

// The others take the child's place in their order: with x and y for b, the list a, b, c becomes
// a, x, y, c. The child must be in the list, as erasing the end is undefined.
void BREQ_OBJECT::replace_child(BREQ_OBJECT* child, const std::vector<BREQ_OBJECT*>& others) {
    const auto place = m_children.erase(std::ranges::find(m_children, child));
    m_children.insert(place, others.begin(), others.end());
    child->m_parent = nullptr;
    for (BREQ_OBJECT* other : others)
        other->m_parent = this;
    if (m_children.size() > 1) set_first_port_empty(false);
}

void BREQ_OBJECT::detach() {
    if (m_parent) m_parent->remove_child(this);
}

void BREQ_OBJECT::reattach_children_to_parent() {
    // The exchange empties this box's list before the parent takes the inputs, so they are never
    // in two lists. A box without inputs stays linked.
    if (m_parent && !m_children.empty()) m_parent->replace_child(this, std::exchange(m_children, {}));
}

void BREQ_OBJECT::reorder_children() {
    std::vector<std::pair<int, BREQ_OBJECT*>> places;
    for (BREQ_OBJECT* child : m_children)
        places.emplace_back(child->get_vertical_center(), child);
    // Stable, as the members of a collapsed bus lie on one point.
    std::ranges::stable_sort(places, {}, &std::pair<int, BREQ_OBJECT*>::first);
    std::ranges::transform(places, m_children.begin(), &std::pair<int, BREQ_OBJECT*>::second);
}

// Going from the top moves neighboring selected inputs as a block: with B and C selected, a, B, C
// becomes B, C, a. Those already at the top stay.
void BREQ_OBJECT::move_selected_children_up() {
    for (std::size_t i = 1; i < m_children.size(); ++i)
        if (m_children[i]->is_selected() && !m_children[i - 1]->is_selected())
            std::swap(m_children[i], m_children[i - 1]);
}

// Goes from the bottom for the same reason: with A and B selected, A, B, c becomes c, A, B.
void BREQ_OBJECT::move_selected_children_down() {
    for (std::size_t i = m_children.size(); i-- > 1;)
        if (m_children[i - 1]->is_selected() && !m_children[i]->is_selected())
            std::swap(m_children[i - 1], m_children[i]);
}

// ---- Selected and hidden boxes

bool BREQ_OBJECT::has_expanded_selected_child() const {
    return std::ranges::any_of(m_children, [](const BREQ_OBJECT* child) {
        return child->is_selected() && child->is_expanded() && !child->m_children.empty();
    });
}

void BREQ_OBJECT::select_subtree() {
    for (BREQ_OBJECT* object : get_subtree())
        if (object != this) object->set_selected(true);
}

void BREQ_OBJECT::expand_ancestors() {
    for (BREQ_OBJECT* ancestor = m_parent; ancestor; ancestor = ancestor->m_parent)
        ancestor->set_expanded(true);
}

bool BREQ_OBJECT::is_hidden() const {
    const BREQ_OBJECT_VIEW* view = m_array ? m_array->get_view() : nullptr;
    const Qt::CursorShape cursor = view ? view->get_cursor_shape() : Qt::ArrowCursor;
    // A box that is pulled out of a collapsed one, or stays when that is moved away, comes to light.
    if (cursor == Qt::SizeAllCursor || cursor == Qt::OpenHandCursor) {
        for (const BREQ_OBJECT* ancestor = m_parent; ancestor; ancestor = ancestor->m_parent) {
            if (ancestor->m_moving != m_moving) return false;
            if (!ancestor->is_expanded()) return true;
        }
        return false;
    }
    // Here a moving ancestor ends the search, but one that is collapsed hides the box even if it
    // moves itself.
    if (m_moving) return false;
    for (const BREQ_OBJECT* ancestor = m_parent; ancestor; ancestor = ancestor->m_parent) {
        if (!ancestor->is_expanded()) return true;
        if (ancestor->m_moving) return false;
    }
    return false;
}

// ---- Moving with the mouse

void BREQ_OBJECT::set_drag_anchor(QPoint point) {
    // Each member keeps its own offset, so the subtree holds its shape. A box at (100, 40) gripped
    // at (110, 45) stores (10, 5) and lands on (190, 85) when the mouse is at (200, 90).
    for (BREQ_OBJECT* object : get_subtree()) {
        object->m_drag_offset = point - object->get_position();
        object->m_moving = true;
    }
}

// A hidden box keeps its old position during the drag.
void BREQ_OBJECT::move_to_drag_point(QPoint point) {
    if (!is_hidden()) set_position(point - m_drag_offset);
}
