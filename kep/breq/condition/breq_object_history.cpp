#include "condition/breq_object_history.h"

#include "condition/breq_object.h"
#include "condition/breq_object_array.h"

BREQ_OBJECT_HISTORY::BREQ_OBJECT_HISTORY(BREQ_OBJECT_ARRAY* objects)
    : m_objects(objects) {}

BREQ_OBJECT_HISTORY::~BREQ_OBJECT_HISTORY() = default;

void BREQ_OBJECT_HISTORY::record() {
    if (m_committed_position > m_position) m_committed_position = NOT_IN_HISTORY;
    if (is_empty() && m_committed_position == -1) m_committed_position = 0;
    m_snapshots.resize(m_position + 1);
    m_snapshots.push_back(std::make_unique<BREQ_OBJECT_ARRAY>());
    m_snapshots.back()->copy_objects(*m_objects);
    ++m_position;
}

bool BREQ_OBJECT_HISTORY::go_to(int position) {
    if (position < 0 || position >= get_count()) return false;
    m_position = position;
    m_objects->clear();
    m_objects->copy_objects(*m_snapshots[position]);
    return true;
}

void BREQ_OBJECT_HISTORY::duplicate_trigger(bool to_power_up) {
    for (const auto& snapshot : m_snapshots)
        for (BREQ_OBJECT* object : snapshot->get_objects())
            object->duplicate_trigger(to_power_up);
    m_committed_position = NOT_IN_HISTORY;
}
