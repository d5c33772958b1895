/*
 * Keeps the boxes in one owning list whose order is also the drawing order: create() appends,
 * raise() moves to the end and object_at() searches from there. Links between boxes are plain
 * pointers, so a removed box is first reported to the view and then unlinks itself in its
 * destructor. Copies are made inputs first, an order that prune_copy_list() depends on.
 */
#include "condition/breq_object_array.h"

#include "condition/breq_object.h"
#include "condition/breq_object_view.h"

#include <algorithm>
#include <map>
#include <QSet>
#include <utility>

BREQ_OBJECT_ARRAY::BREQ_OBJECT_ARRAY(BREQ_TRIGGER_OBJECT* trigger)
    : m_trigger(trigger) {}

BREQ_OBJECT_ARRAY::~BREQ_OBJECT_ARRAY() {
    // The view is forgotten before it is told, so clear() does not report each box again to a view
    // that already knows the whole array is going.
    if (BREQ_OBJECT_VIEW* view = std::exchange(m_view, nullptr)) view->object_array_gone(this);
    clear();
}

bool BREQ_OBJECT_ARRAY::is_powerup_trigger() const {
    // A living BREQ_SHOWN_COPY outranks the view; with neither, the answer is the normal trigger.
    if (m_fixed_copy) return *m_fixed_copy;
    return m_view && m_view->is_powerup_trigger();
}

std::vector<BREQ_OBJECT*> BREQ_OBJECT_ARRAY::get_objects() const {
    std::vector<BREQ_OBJECT*> objects;
    for (const auto& object : m_objects)
        objects.push_back(object.get());
    return objects;
}

std::vector<BREQ_OBJECT*> BREQ_OBJECT_ARRAY::get_top_level() const {
    std::vector<BREQ_OBJECT*> objects = get_objects();
    std::erase_if(objects, [](const BREQ_OBJECT* object) { return object->get_parent(); });
    return objects;
}

// ---- The boxes

BREQ_OBJECT* BREQ_OBJECT_ARRAY::create(QPoint position) {
    return m_objects.emplace_back(std::make_unique<BREQ_OBJECT>(this, position)).get();
}

void BREQ_OBJECT_ARRAY::remove(BREQ_OBJECT* object) {
    const auto place = std::ranges::find(m_objects, object, &std::unique_ptr<BREQ_OBJECT>::get);
    if (place == m_objects.end()) return;
    // The view hears of the box while the pointer is still valid, so it can drop its references.
    // After the erase the pointer is dead for callers too.
    if (m_view) m_view->object_gone(object);
    m_objects.erase(place);
}

void BREQ_OBJECT_ARRAY::clear() {
    if (m_view)
        for (const auto& object : m_objects)
            m_view->object_gone(object.get());
    // Nothing is left to unlink, which takes its time in large buses.
    for (const auto& object : m_objects) {
        object->m_parent = nullptr;
        object->m_children.clear();
    }
    m_objects.clear();
}

void BREQ_OBJECT_ARRAY::raise(BREQ_OBJECT* object) {
    const auto place = std::ranges::find(m_objects, object, &std::unique_ptr<BREQ_OBJECT>::get);
    // Raising B in A B C D gives A C D B: the others keep their order among themselves.
    if (place != m_objects.end()) std::rotate(place, place + 1, m_objects.end());
}

// Recurses into the inputs before creating the box, so a box with inputs x and y is stored as x,
// y, box. Linking follows the source's order, which keeps first and last inputs where they were.
BREQ_OBJECT* BREQ_OBJECT_ARRAY::copy_tree(const BREQ_OBJECT& source) {
    std::vector<BREQ_OBJECT*> inputs;
    for (const BREQ_OBJECT* child : source.get_children())
        inputs.push_back(copy_tree(*child));
    BREQ_OBJECT* copy = create();
    copy->get_properties().copy_set_properties(source.get_properties());
    for (BREQ_OBJECT* input : inputs)
        copy->append_child(input);
    return copy;
}

std::vector<BREQ_OBJECT*> BREQ_OBJECT_ARRAY::copy_objects(const BREQ_OBJECT_ARRAY& source) {
    std::vector<BREQ_OBJECT*> copies;
    for (const BREQ_OBJECT* object : source.get_top_level())
        copies.push_back(copy_tree(*object));
    return copies;
}

// Goes through a list of its own, since remove() changes the array, and backwards, which in a
// fresh copy meets parents before inputs. With x, y, P stored and P collapsed: if P is selected, x
// and y stay because they are hidden in it; if not, P goes first and x and y stay only if selected
// themselves. Result and incremental condition boxes go even when selected.
void BREQ_OBJECT_ARRAY::prune_copy_list() {
    const std::vector<BREQ_OBJECT*> objects = get_objects();
    // A collapsed box that was not selected has to go before its inputs are judged, which are no longer
    // hidden then.
    for (auto object = objects.rbegin(); object != objects.rend(); ++object) {
        const int type = (*object)->get_type();
        const bool is_fixed = type == BREQ_OTYPE_INCREMENTAL_CONDITION || type == BREQ_OTYPE_RESULT;
        if (is_fixed || !((*object)->is_selected() || (*object)->is_hidden())) remove(*object);
    }
}

// ---- The selection

bool BREQ_OBJECT_ARRAY::has_selected_child_object() const {
    return std::ranges::any_of(m_objects, [](const auto& o) { return o->is_selected() && o->get_parent(); });
}

bool BREQ_OBJECT_ARRAY::has_selected_parent_object() const {
    return std::ranges::any_of(m_objects,
                               [](const auto& o) { return o->is_selected() && o->get_first_child(); });
}

int BREQ_OBJECT_ARRAY::get_selected_object_count() const {
    return static_cast<int>(std::ranges::count_if(m_objects, [](const auto& o) { return o->is_selected(); }));
}

BREQ_OBJECT* BREQ_OBJECT_ARRAY::get_first_selected_object() const {
    const auto object = std::ranges::find_if(m_objects, [](const auto& o) { return o->is_selected(); });
    return object == m_objects.end() ? nullptr : object->get();
}

BREQ_OBJECT* BREQ_OBJECT_ARRAY::get_common_parent_of_selection() const {
    BREQ_OBJECT* common = nullptr;
    for (const auto& object : m_objects) {
        BREQ_OBJECT* parent = object->is_selected() ? object->get_parent() : nullptr;
        // Selected boxes without a parent, or below a selected one, have no say. If no box is left
        // to decide, the result is null as well.
        if (!parent || parent->is_selected()) continue;
        if (common && common != parent) return nullptr;
        common = parent;
    }
    return common;
}

// ---- Searching and names

BREQ_OBJECT* BREQ_OBJECT_ARRAY::find_object_of_type(int type) const {
    const auto object =
        std::ranges::find_if(m_objects, [type](const auto& o) { return o->get_type() == type; });
    return object == m_objects.end() ? nullptr : object->get();
}

BREQ_OBJECT* BREQ_OBJECT_ARRAY::object_at(QPoint point) const {
    const auto object = std::find_if(m_objects.rbegin(), m_objects.rend(),
                                     [point](const auto& o) { return o->contains(point); });
    return object == m_objects.rend() ? nullptr : object->get();
}

bool BREQ_OBJECT_ARRAY::is_object_name_unused(const QString& name) const {
    return std::ranges::none_of(m_objects, [&](const auto& object) { return object->get_name() == name; });
}

void BREQ_OBJECT_ARRAY::assign_default_object_names() {
    // Holds the names of all boxes, nodes included, so that a generated name does not equal that
    // of a signal either.
    QSet<QString> names;
    for (const auto& object : m_objects)
        names.insert(object->get_name());
    std::map<QString, int> next_numbers;
    for (auto object = m_objects.rbegin(); object != m_objects.rend(); ++object) {
        const int type = (*object)->get_type();
        // The name of a node is that of its signal.
        if (type == BREQ_OTYPE_RESULT || type == BREQ_OTYPE_NODE || !(*object)->get_name().isEmpty())
            continue;
        const QString keyword = BREQ_SYMBOL_TABLE::get_type(type).keyword;
        QString name;
        do
            name = keyword + '_' + QString::number(next_numbers[keyword]++);
        while (names.contains(name));
        names.insert(name);
        (*object)->set_name(name);
    }
}

// Only the pasted boxes are changed. Nodes are exempt on both sides, as several of them may stand
// for the same signal.
void BREQ_OBJECT_ARRAY::clear_clashing_object_names(const BREQ_OBJECT_ARRAY& pasted) const {
    QSet<QString> names;
    for (const auto& object : m_objects)
        if (object->get_type() != BREQ_OTYPE_NODE) names.insert(object->get_name());
    for (const auto& object : pasted.m_objects)
        if (object->get_type() != BREQ_OTYPE_NODE && names.contains(object->get_name())) object->set_name({});
}

// ---- Layout

void BREQ_OBJECT_ARRAY::arrange() {
    for (BREQ_OBJECT* object : get_top_level())
        object->arrange_tree();
}

void BREQ_OBJECT_ARRAY::arrange_all_objects() {
    // A temporary bus box without array takes all top-level boxes as inputs, so the layout of a
    // single tree also stacks whole trees. When it goes out of scope, its destructor clears their
    // parent and they are top-level again.
    BREQ_OBJECT column(nullptr, {});
    column.set_type(BREQ_OTYPE_BUS);
    column.set_expanded(true);
    for (BREQ_OBJECT* object : get_top_level())
        column.append_child(object);
    column.reorder_children();
    column.arrange_tree();
}
