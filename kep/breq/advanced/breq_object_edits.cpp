/*
 * Carries out the editing commands on the boxes of a condition: selecting, copying, pasting,
 * deleting, linking, opening and closing. Most of them take a list of the selected boxes first and
 * then change the array, so that boxes made or deselected on the way do not disturb the loop.
 * Where a link joins a bus and a single signal, BREQ_KIND_ADAPTERS puts a converting box between
 * them; pasting uses it for new links and breq_adapt_inputs for those that exist.
 */
#include "advanced/breq_object_edits.h"

#include "condition/breq_object.h"
#include "condition/breq_object_array.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr int GAP = 30; // between a box and its inputs

// Returns a list of its own, so that callers may create and remove boxes while they go through it.
std::vector<BREQ_OBJECT*> get_selected(const BREQ_OBJECT_ARRAY& objects) {
    std::vector<BREQ_OBJECT*> selected = objects.get_objects();
    std::erase_if(selected, [](const BREQ_OBJECT* object) { return !object->is_selected(); });
    return selected;
}

// Takes the input's place.
BREQ_OBJECT* insert_between(BREQ_OBJECT* parent, BREQ_OBJECT* input, const char* symbol) {
    BREQ_OBJECT* object = parent->get_array()->create();
    object->set_symbol(symbol);
    // The symbol has to be set before, as the height is needed: with the input's center at 100 and
    // a height of 33 the new box starts at 84.
    object->set_position(
        {input->get_position().x(), input->get_vertical_center() - object->get_box_height() / 2});
    object->set_expanded(true);
    // The new box takes over the input's link to the parent first; then the input can go below it.
    parent->replace_child(input, {object});
    object->attach_child(input, true);
    return object;
}

} // namespace

// A bus on a single input is reduced to one bit, and a single signal on a bus input is wrapped in
// a bus. Operators with any number of inputs take single signals as they are.
bool BREQ_KIND_ADAPTERS::insert(BREQ_OBJECT* parent, BREQ_OBJECT* input) {
    const BREQ_SYMBOL& target = parent->get_symbol();
    const BREQ_SIGNAL_KIND kind = input->get_symbol().output_kind;
    if (kind == BREQ_SIGNAL_BUS && target.input_kind == BREQ_SIGNAL_BIT) {
        insert_between(parent, input, "Reduction Or");
    } else if (kind == BREQ_SIGNAL_BIT && target.input_kind == BREQ_SIGNAL_BUS &&
               target.input_count != BREQ_SYMBOL::ANY_COUNT) {
        // Of three single signals linked to the same operator, the first makes the bus and the
        // others join it. The remembered boxes must still exist at this point, so an adapter
        // object should not be kept from one command to the next.
        const auto bus = std::ranges::find(m_buses, parent, &BREQ_OBJECT::get_parent);
        if (bus == m_buses.end())
            m_buses.push_back(insert_between(parent, input, "Bus"));
        else
            (*bus)->attach_child(input, true);
    } else {
        return false;
    }
    parent->get_array()->assign_default_object_names();
    return true;
}

// ---- Selecting, copying, deleting

void breq_select_only(BREQ_OBJECT_ARRAY* objects, BREQ_OBJECT* object) {
    for (BREQ_OBJECT* other : objects->get_objects())
        other->set_selected(other == object);
    if (object) objects->raise(object);
}

bool breq_is_deletable(const BREQ_OBJECT* object) {
    return object->get_type() != BREQ_OTYPE_RESULT && object->get_type() != BREQ_OTYPE_INCREMENTAL_CONDITION;
}

void breq_copy_selected(const BREQ_OBJECT_ARRAY& objects, QPoint reference, BREQ_OBJECT_ARRAY* clipboard) {
    clipboard->clear();
    clipboard->copy_objects(objects);
    clipboard->prune_copy_list();
    // The same reference for all of them keeps their places relative to each other when breq_paste
    // moves them.
    for (BREQ_OBJECT* object : clipboard->get_top_level())
        object->set_drag_anchor(reference);
}

void breq_paste(BREQ_OBJECT_ARRAY* objects, BREQ_OBJECT_ARRAY* clipboard, QPoint point) {
    // Deselects the old boxes before the copies come in, so that just the pasted ones can be
    // selected afterwards.
    breq_select_only(objects, nullptr);
    BREQ_OBJECT* target = objects->object_at(point);
    if (target && !target->has_free_input()) target = nullptr;
    // Positions and names are put right in the clipboard before the copying, so that the copies
    // arrive with them.
    for (BREQ_OBJECT* object : clipboard->get_top_level())
        object->set_position(point - object->get_drag_offset());
    objects->clear_clashing_object_names(*clipboard);
    const std::vector<BREQ_OBJECT*> copies = objects->copy_objects(*clipboard);
    BREQ_KIND_ADAPTERS adapters;
    // Has to be asked before the loop, which gives the target its inputs.
    const bool is_empty = target && target->get_children().empty();
    // Without a target the list is empty and the copies stay free. One that the target does not
    // take stays unlinked, and the next is tried.
    for (BREQ_OBJECT* object : target ? copies : std::vector<BREQ_OBJECT*>()) {
        if (!target->attach_child(object, true)) continue;
        target->set_expanded(true);
        adapters.insert(target, object);
    }
    // Just a target that had no inputs is ordered and given a port by the height of the mouse;
    // otherwise the present order stays.
    if (is_empty) {
        target->reorder_children();
        target->choose_port(point.y());
    }
    objects->assign_default_object_names();
}

void breq_delete_selected(BREQ_OBJECT_ARRAY* objects) {
    // Closed boxes take their hidden inputs with them, so these are selected first and the
    // selection is read again. The inputs of an open box stay unless they are selected too.
    for (BREQ_OBJECT* object : get_selected(*objects))
        if (!object->is_expanded()) object->select_subtree();
    for (BREQ_OBJECT* object : get_selected(*objects) | std::views::reverse)
        if (breq_is_deletable(object)) objects->remove(object);
}

// ---- Links

void breq_detach_selected(BREQ_OBJECT_ARRAY* objects) {
    for (BREQ_OBJECT* object : get_selected(*objects) | std::views::reverse)
        object->detach();
}

void breq_remove_selected(BREQ_OBJECT_ARRAY* objects) {
    // Asked for while the selection still exists; without a common parent nothing is selected at
    // the end.
    BREQ_OBJECT* parent = objects->get_common_parent_of_selection();
    for (BREQ_OBJECT* object : get_selected(*objects) | std::views::reverse) {
        if (!breq_is_deletable(object)) continue;
        // Must come before the removal, while the box still links its inputs to the parent.
        object->reattach_children_to_parent();
        objects->remove(object);
    }
    breq_select_only(objects, parent);
}

void breq_insert_behind_selected(BREQ_OBJECT_ARRAY* objects) {
    const std::vector<BREQ_OBJECT*> selected = get_selected(*objects);
    // Also keeps the division for the mean height from dividing by zero.
    if (selected.empty()) return;
    // Must be known before the selected boxes are linked to the new one and so leave their parent.
    BREQ_OBJECT* parent = objects->get_common_parent_of_selection();
    int right = 0;
    long long height = 0;
    for (const BREQ_OBJECT* object : selected) {
        right = std::max(right, object->get_position().x() + BREQ_OBJECT::WIDTH);
        height += object->get_vertical_center();
    }
    // Centers at 100 and 200 give 150, and the new box starts at 100.
    const int center = static_cast<int>(height / std::ssize(selected));
    BREQ_OBJECT* inserted = objects->create({right + GAP, center - 50});
    inserted->set_expanded(true);
    for (BREQ_OBJECT* object : selected)
        if (object->get_symbol().output_kind != BREQ_SIGNAL_NONE) inserted->attach_child(object, true);
    // Not when that lies below one of the selected boxes now.
    if (parent) parent->attach_child(inserted, true);
    breq_select_only(objects, inserted);
}

void breq_adapt_inputs(BREQ_OBJECT* parent) {
    // A copy, since adapters change the parent's inputs during the loop.
    const std::vector<BREQ_OBJECT*> inputs = parent->get_children();
    // Two single signals on a comparison of buses must become two buses, one for each side, so
    // each gets a fresh adapter. Otherwise all inputs share one.
    const bool has_two = inputs.size() == 2 && parent->get_symbol().input_count == 2;
    BREQ_KIND_ADAPTERS shared;
    for (BREQ_OBJECT* input : inputs)
        if (has_two)
            BREQ_KIND_ADAPTERS().insert(parent, input);
        else
            shared.insert(parent, input);
}

void breq_append_to_selected(BREQ_OBJECT_ARRAY* objects) {
    for (BREQ_OBJECT* object : get_selected(*objects) | std::views::reverse) {
        BREQ_OBJECT* input = objects->create();
        input->set_selected(true);
        object->set_selected(false);
        object->attach_child(input, false);
        object->set_expanded(true);
    }
}

// ---- Opening and closing

void breq_collapse_selected(BREQ_OBJECT_ARRAY* objects) {
    std::vector<BREQ_OBJECT*> closing = get_selected(*objects);
    // The boxes are chosen before any is closed. With A around B around C, all open and selected,
    // the first call closes C, the next B, then A.
    std::erase_if(closing, [](const BREQ_OBJECT* object) { return object->has_expanded_selected_child(); });
    for (BREQ_OBJECT* object : closing)
        object->set_expanded(false);
}

void breq_expand_selected(BREQ_OBJECT_ARRAY* objects) {
    std::vector<BREQ_OBJECT*> opening = get_selected(*objects);
    // Hidden boxes are dropped before anything opens; otherwise one opened here would reveal the
    // next, and several levels would open at once.
    std::erase_if(opening, [](const BREQ_OBJECT* object) { return object->is_hidden(); });
    for (BREQ_OBJECT* object : opening)
        object->set_expanded(true);
}
