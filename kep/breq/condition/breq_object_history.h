#pragma once

#include <functional>
#include <memory>
#include <vector>

class BREQ_OBJECT_ARRAY;

// The undo history of a drawn condition: snapshots of all its boxes. It knows which of them the session has.
class BREQ_OBJECT_HISTORY {
public:
    explicit BREQ_OBJECT_HISTORY(BREQ_OBJECT_ARRAY* objects);
    ~BREQ_OBJECT_HISTORY();

    bool is_empty() const { return m_snapshots.empty(); }
    int get_count() const { return static_cast<int>(m_snapshots.size()); }
    // Of the snapshot that equals the boxes; -1 before the first one.
    int get_position() const { return m_position; }
    bool can_undo() const { return m_position > 0; }
    bool can_redo() const { return m_position + 1 < get_count(); }
    // The boxes as they were before the edit that is not recorded yet; null before the first record.
    const BREQ_OBJECT_ARRAY* get_present() const {
        return m_position < 0 ? nullptr : m_snapshots[m_position].get();
    }

    // Records the boxes after an edit; steps that were undone are gone.
    void record();
    // The present snapshot takes the boxes as they are: something that is no edit moved them.
    void amend();
    // Puts the boxes back; false, without a change, when there is no such step.
    bool undo() { return go_to(m_position - 1); }
    bool redo() { return go_to(m_position + 1); }
    bool restore() { return go_to(m_position); } // after an edit that was not finished

    // Whether the boxes differ from those that the session has.
    bool is_modified() const { return m_position != m_committed_position || m_values != m_committed_values; }
    void set_committed() {
        m_committed_position = m_position;
        m_committed_values = m_values;
    }

    // Copies the values of one trigger to the other one, also in all snapshots, so that an undo keeps them.
    // The result takes that back.
    std::function<void()> duplicate_trigger(bool to_power_up);

private:
    static constexpr int NOT_IN_HISTORY = -2;

    bool go_to(int position);

    BREQ_OBJECT_ARRAY* m_objects;
    std::vector<std::shared_ptr<BREQ_OBJECT_ARRAY>> m_snapshots;
    int m_position = -1;
    int m_committed_position = -1;
    int m_duplicate_count = 0;
    int m_values = 0; // which duplicate the values are from
    int m_committed_values = 0;
};
