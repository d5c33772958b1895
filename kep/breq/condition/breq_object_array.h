#pragma once

#include <memory>
#include <QPoint>
#include <QString>
#include <vector>

class BREQ_OBJECT;
class BREQ_OBJECT_VIEW;
class BREQ_TRIGGER_OBJECT;

// Boxes that belong together, the last one drawn on top: those of a condition, a snapshot of them, or a
// clipboard. It owns them.
class BREQ_OBJECT_ARRAY {
public:
    // With the condition that the boxes make up.
    explicit BREQ_OBJECT_ARRAY(BREQ_TRIGGER_OBJECT* trigger = nullptr);
    ~BREQ_OBJECT_ARRAY();
    BREQ_OBJECT_ARRAY(const BREQ_OBJECT_ARRAY&) = delete;
    BREQ_OBJECT_ARRAY& operator=(const BREQ_OBJECT_ARRAY&) = delete;

    BREQ_TRIGGER_OBJECT* get_trigger() const { return m_trigger; }
    // Who shows the boxes, null for nobody. Without a view they show the normal trigger.
    void set_view(BREQ_OBJECT_VIEW* view) { m_view = view; }
    BREQ_OBJECT_VIEW* get_view() const { return m_view; }
    bool is_powerup_trigger() const;

    int get_count() const { return static_cast<int>(m_objects.size()); }
    bool is_empty() const { return m_objects.empty(); }
    std::vector<BREQ_OBJECT*> get_objects() const;   // a list of its own: the array may change meanwhile
    std::vector<BREQ_OBJECT*> get_top_level() const; // the boxes without parent

    BREQ_OBJECT* create(QPoint position = {});
    void remove(BREQ_OBJECT* object); // its inputs become top-level
    void clear();
    void raise(BREQ_OBJECT* object);
    // Adds a copy of all boxes with their links and gives the copies of the top-level ones. Copies stand
    // behind those of their inputs.
    std::vector<BREQ_OBJECT*> copy_objects(const BREQ_OBJECT_ARRAY& source);
    // Leaves of such a copy what was selected, with what is hidden in it.
    void prune_copy_list();

    // --- the selection ---

    bool has_selected_object() const { return get_first_selected_object(); }
    bool has_selected_child_object() const;  // one that has a parent
    bool has_selected_parent_object() const; // one that has inputs
    int get_selected_object_count() const;
    BREQ_OBJECT* get_first_selected_object() const;
    // The unselected parent that all selected boxes with such a parent share; null when there are several.
    BREQ_OBJECT* get_common_parent_of_selection() const;

    // --- searching and names ---

    BREQ_OBJECT* find_object_of_type(int type) const; // the first one
    BREQ_OBJECT* object_at(QPoint point) const;       // the topmost one
    bool is_object_name_unused(const QString& name) const;
    void assign_default_object_names();
    // For boxes that come in: those named like an operator that is here lose their name.
    void clear_clashing_object_names(const BREQ_OBJECT_ARRAY& pasted) const;

    // --- layout ---

    void arrange();             // each tree, from its top-level box
    void arrange_all_objects(); // all trees, one below the other

private:
    friend class BREQ_SHOWN_COPY;

    BREQ_OBJECT* copy_tree(const BREQ_OBJECT& source);

    std::vector<std::unique_ptr<BREQ_OBJECT>> m_objects;
    BREQ_TRIGGER_OBJECT* m_trigger;
    BREQ_OBJECT_VIEW* m_view = nullptr;
    const bool* m_fixed_copy = nullptr; // see BREQ_SHOWN_COPY
};

// While one lives, the boxes show the values of one of the two triggers, whatever their view says.
class BREQ_SHOWN_COPY {
public:
    BREQ_SHOWN_COPY(BREQ_OBJECT_ARRAY* objects, bool power_up)
        : m_objects(objects)
        , m_power_up(power_up)
        , m_former(objects->m_fixed_copy) {
        objects->m_fixed_copy = &m_power_up;
    }
    ~BREQ_SHOWN_COPY() { m_objects->m_fixed_copy = m_former; }
    BREQ_SHOWN_COPY(const BREQ_SHOWN_COPY&) = delete;
    BREQ_SHOWN_COPY& operator=(const BREQ_SHOWN_COPY&) = delete;

private:
    BREQ_OBJECT_ARRAY* m_objects;
    const bool m_power_up;
    const bool* m_former;
};
