#pragma once

#include <QPoint>
#include <vector>

class BREQ_OBJECT;
class BREQ_OBJECT_ARRAY;

// What the canvas's commands do to the boxes of a condition. They lay nothing out and record nothing.

// Puts a box between two linked ones where the parent takes another kind of signal than the input gives.
// Single signals that one command links to the same operator share a bus: use one of these for all of them.
class BREQ_KIND_ADAPTERS {
public:
    bool insert(BREQ_OBJECT* parent, BREQ_OBJECT* input); // true when a box was needed

private:
    std::vector<BREQ_OBJECT*> m_buses;
};

// Deselects all others and draws the box on top; null only deselects.
void breq_select_only(BREQ_OBJECT_ARRAY* objects, BREQ_OBJECT* object);

// The result and the condition for incrementally routed nodes stay in each condition.
bool breq_is_deletable(const BREQ_OBJECT* object);

// Fills the clipboard with the selected boxes and what is hidden in them. They are pasted in the place that
// they have now relative to the reference point.
void breq_copy_selected(const BREQ_OBJECT_ARRAY& objects, QPoint reference, BREQ_OBJECT_ARRAY* clipboard);
// Onto a box with a free input: they become its inputs. What was selected when it was copied is selected.
void breq_paste(BREQ_OBJECT_ARRAY* objects, BREQ_OBJECT_ARRAY* clipboard, QPoint point);

void breq_delete_selected(BREQ_OBJECT_ARRAY* objects); // with what is hidden in them
void breq_detach_selected(BREQ_OBJECT_ARRAY* objects);
void breq_remove_selected(BREQ_OBJECT_ARRAY* objects); // their inputs go to their parents

// A new box between the selected ones and the parent that they share; it is selected alone.
void breq_insert_behind_selected(BREQ_OBJECT_ARRAY* objects);
// For a box that has just got its type: adapts its inputs. Those of an operator with two stay apart.
void breq_adapt_inputs(BREQ_OBJECT* parent);
// A new last input of each selected box; these are selected instead.
void breq_append_to_selected(BREQ_OBJECT_ARRAY* objects);

// One level for each call: the innermost ones close first, and only what is visible opens.
void breq_collapse_selected(BREQ_OBJECT_ARRAY* objects);
void breq_expand_selected(BREQ_OBJECT_ARRAY* objects);
