/*
 * Stores a full copy of the boxes for each recorded step and copies one back to undo or redo. The
 * first record serves as the starting state, since an undo needs a position above 0. Copying the
 * values of one trigger to the other is no step of its own: it changes the snapshots in place and
 * is counted in m_values, which is_modified compares as well.
 */
#include "condition/breq_object_history.h"

#include "condition/breq_object.h"
#include "condition/breq_object_array.h"

#include <map>
#include <utility>

namespace {

using ARRAY = std::shared_ptr<BREQ_OBJECT_ARRAY>;

ARRAY copy(const BREQ_OBJECT_ARRAY& objects) {
    auto result = std::make_shared<BREQ_OBJECT_ARRAY>();
    result->copy_objects(objects);
    return result;
}

// By their names. Those of a condition that was stored as text have none at first, but keep their places.
std::map<QString, BREQ_OBJECT*> get_boxes(const BREQ_OBJECT_ARRAY& objects) {
    std::map<QString, BREQ_OBJECT*> boxes;
    int place = 0;
    for (BREQ_OBJECT* root : objects.get_top_level())
        for (BREQ_OBJECT* object : root->get_subtree()) {
            const QString& name = object->get_name();
            // The place counts named boxes too, so it doesn't depend on how many have names. If a
            // name occurs twice, the first box keeps it.
            boxes.emplace(name.isEmpty() ? '#' + QString::number(place) : name, object);
            ++place;
        }
    return boxes;
}

void take_back_duplicate(const BREQ_OBJECT_ARRAY& objects, bool to_power_up,
                         const BREQ_OBJECT_ARRAY& former_objects) {
    const std::map<QString, BREQ_OBJECT*> former = get_boxes(former_objects);
    for (const auto& [name, object] : get_boxes(objects))
        if (const auto found = former.find(name); found != former.end())
            object->get_properties().take_back_duplicate(to_power_up, found->second->get_properties());
}

} // namespace

BREQ_OBJECT_HISTORY::BREQ_OBJECT_HISTORY(BREQ_OBJECT_ARRAY* objects)
    : m_objects(objects) {}

BREQ_OBJECT_HISTORY::~BREQ_OBJECT_HISTORY() = default;

void BREQ_OBJECT_HISTORY::record() {
    // The snapshot that the session has is about to be dropped with the undone steps. No position
    // equals -2, so the boxes count as modified until the next commit.
    if (m_committed_position > m_position) m_committed_position = NOT_IN_HISTORY;
    // The first snapshot stands for what the session has, so recording it doesn't make the boxes
    // modified.
    if (is_empty() && m_committed_position == -1) m_committed_position = 0;
    m_snapshots.resize(m_position + 1);
    m_snapshots.push_back(copy(*m_objects));
    ++m_position;
}

// A new array replaces the snapshot, so a function made earlier by duplicate_trigger no longer
// finds it and falls back on the former values of the boxes.
void BREQ_OBJECT_HISTORY::amend() {
    if (!is_empty()) m_snapshots[m_position] = copy(*m_objects);
}

bool BREQ_OBJECT_HISTORY::go_to(int position) {
    if (position < 0 || position >= get_count()) return false;
    m_position = position;
    m_objects->clear();
    m_objects->copy_objects(*m_snapshots[position]);
    return true;
}

std::function<void()> BREQ_OBJECT_HISTORY::duplicate_trigger(bool to_power_up) {
    const auto duplicate = [&](const BREQ_OBJECT_ARRAY& objects) {
        ARRAY former = copy(objects);
        for (BREQ_OBJECT* object : objects.get_objects())
            object->duplicate_trigger(to_power_up);
        return former;
    };
    // The keys share ownership, so the address of a dropped snapshot can't return for a new one
    // while the function exists.
    std::map<ARRAY, ARRAY> former_snapshots;
    for (const ARRAY& snapshot : m_snapshots)
        former_snapshots.emplace(snapshot, duplicate(*snapshot));
    // The count never goes back: the first duplicate sets 1, taking it back restores 0, and the
    // next one sets 2.
    const int former_values = std::exchange(m_values, ++m_duplicate_count);
    // The capture changes the present boxes now, not when the function is called. The function
    // uses this history, which has to outlive it.
    return [=, this, former = duplicate(*m_objects)] {
        // Edits may have followed.
        const auto find = [&](const ARRAY& snapshot) {
            const auto found = former_snapshots.find(snapshot);
            return found == former_snapshots.end() ? former : found->second;
        };
        for (const ARRAY& snapshot : m_snapshots)
            take_back_duplicate(*snapshot, to_power_up, *find(snapshot));
        take_back_duplicate(*m_objects, to_power_up, is_empty() ? *former : *find(m_snapshots[m_position]));
        m_values = former_values;
    };
}
