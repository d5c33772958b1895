/*
 * Tests the edits that work on the selected boxes: copy, paste, delete, remove, insert, append,
 * detach, open and close. They take the selection as their input and often leave a new one as part
 * of their result, while the clipboard is simply a second array of boxes. The outcome is mostly
 * read from trees(), where a star marks a selected box, an underscore a free first port, and
 * parentheses hold the inputs.
 */
#include "canvas_fixture.h"

#include <advanced/breq_object_edits.h>

namespace {

class EDITS : public CANVAS_FIXTURE {
protected:
    void select(std::initializer_list<BREQ_OBJECT*> selected) {
        // A null object deselects everything first, so that the list becomes the whole selection.
        breq_select_only(&objects, nullptr);
        for (BREQ_OBJECT* object : selected)
            object->set_selected(true);
    }

    BREQ_OBJECT_ARRAY clipboard;
};

TEST_F(EDITS, copies_keep_their_distance_and_join_the_box_under_them) {
    BREQ_OBJECT* a = place(node("a"), 0, 0);
    BREQ_OBJECT* b = place(node("b"), 0, 40);
    BREQ_OBJECT* result = place(add(BREQ_OTYPE_RESULT), 600, 0);
    select({a, b, result});
    // The point (100, 100) is what the mouse holds. Pasted at (150, 320), the boxes shift by (50,
    // 220), so "b" goes from (0, 40) to (50, 260). The result box is selected as well, but isn't
    // copied.
    breq_copy_selected(objects, {100, 100}, &clipboard);
    breq_paste(&objects, &clipboard, {150, 320});
    EXPECT_EQ(trees(), "a Result b a* b*");
    EXPECT_EQ(objects.get_objects().back()->get_position(), QPoint(50, 260));

    BREQ_OBJECT* comparison = place(add("Equality"), 300, 500);
    breq_paste(&objects, &clipboard, center(comparison));
    EXPECT_EQ(trees(), "a Result b a b comparison_0(bus_0(a* b*))");
    // A full box, or one that takes no input, is no target.
    breq_paste(&objects, &clipboard, center(a));
    EXPECT_TRUE(a->get_children().empty());
}

TEST_F(EDITS, closed_boxes_are_copied_and_deleted_with_what_is_in_them) {
    BREQ_OBJECT* inner = add("Logical Or", {node("a"), node("b")});
    BREQ_OBJECT* outer = add("Logical And", {inner, node("c")});
    objects.assign_default_object_names();
    inner->set_expanded(false);
    select({inner});
    breq_copy_selected(objects, {}, &clipboard);
    EXPECT_EQ(clipboard.get_count(), 3);

    // An open one leaves its inputs behind.
    select({outer});
    breq_delete_selected(&objects);
    // On top there are now the closed "inner" and "c".
    EXPECT_EQ(objects.get_top_level().size(), 2u);
    select({inner});
    breq_delete_selected(&objects);
    EXPECT_EQ(trees(), "c");
    // The clipboard holds copies of its own, which outlast the deleted boxes.
    breq_paste(&objects, &clipboard, {300, 300});
    EXPECT_EQ(trees(), "c logical_1*(a b)");
}

TEST_F(EDITS, boxes_are_taken_out_of_a_tree_and_put_in) {
    BREQ_OBJECT* a = node("a");
    BREQ_OBJECT* inner = add("Logical Or", {a, node("b"), node("c")});
    BREQ_OBJECT* outer = place(add("Logical And", {inner, node("d")}), 600, 0);
    BREQ_OBJECT* result = place(add(BREQ_OTYPE_RESULT, {outer}), 800, 0);
    objects.arrange();
    // The inputs of "inner" move up into its place, before "d", and the box that takes them gets
    // selected. Result is selected too, but can't be removed.
    select({inner, result});
    breq_remove_selected(&objects);
    EXPECT_EQ(trees(), "Result(&&*(a b c d))");

    select({a});
    breq_insert_behind_selected(&objects);
    EXPECT_EQ(a->get_parent()->get_parent(), outer);
    EXPECT_TRUE(a->get_parent()->is_selected());

    select({a});
    breq_detach_selected(&objects);
    EXPECT_EQ(a->get_parent(), nullptr);
    select({outer});
    breq_append_to_selected(&objects);
    EXPECT_TRUE(outer->get_children().back()->is_selected());
    EXPECT_FALSE(outer->is_selected());
}

TEST_F(EDITS, operands_keep_their_ports) {
    BREQ_OBJECT* light = bus("light");
    BREQ_OBJECT* complement = add("Bitwise Complement", {light});
    BREQ_OBJECT* limit = bus("5");
    BREQ_OBJECT* comparison = place(add("Greater Than", {complement, limit}), 300, 0);
    objects.arrange();
    // Its operand has to take over the first port rather than be added behind "5".
    select({complement});
    breq_remove_selected(&objects);
    EXPECT_EQ(trees(), ">*(light 5)");

    // What is appended or inserted gets the port that is free.
    light->detach();
    objects.remove(light);
    select({comparison});
    breq_append_to_selected(&objects);
    // A new box has no symbol yet, so just its star is printed, and nothing at all once it is
    // deselected.
    EXPECT_EQ(trees(), ">(* 5)");
    select({limit});
    breq_insert_behind_selected(&objects);
    EXPECT_EQ(trees(), ">( *(5))");
}

// A lone box gets the port on which it is dropped; two fill both ports, whichever was hit. Neither
// kind needs another box between it and the comparison.
TEST_F(EDITS, what_is_dropped_on_a_port_is_linked_there) {
    for (const char* kind : {"Bus", "Bitwise Complement"})
        for (const int port : {1, 3})
            for (const int count : {1, 2}) {
                objects.clear();
                clipboard.clear();
                BREQ_OBJECT* comparison = place(add("Equality"), 300, 0);
                for (int i = 0; i < count; ++i) {
                    BREQ_OBJECT* object = clipboard.create({0, 110 * i});
                    object->set_symbol(kind);
                    object->set_name(i ? "b" : "a");
                    object->set_drag_anchor({});
                }
                breq_paste(&objects, &clipboard, comparison->get_input_port_position(port));
                EXPECT_EQ(trees(), count == 2  ? "comparison_0(a b)"
                                   : port == 1 ? "comparison_0(a)"
                                               : "comparison_0(_ a)")
                    << kind;
            }
}

TEST_F(EDITS, an_insertion_closes_no_ring) {
    BREQ_OBJECT* a = node("a");
    BREQ_OBJECT* inner = add("Logical Or", {a});
    BREQ_OBJECT* outer = add("Logical And", {inner});
    BREQ_OBJECT* result = add(BREQ_OTYPE_RESULT, {outer});
    // The parent of "a" lies below another selected box.
    select({outer, a, result});
    // The new box takes "a" and "outer" as inputs. Put into "inner", where "a" was, it would lie
    // below "outer" and hold it at the same time. So it stands on top, and Result loses its input.
    breq_insert_behind_selected(&objects);
    const BREQ_OBJECT* inserted = a->get_parent();
    EXPECT_EQ(inserted, outer->get_parent());
    EXPECT_EQ(inserted->get_parent(), nullptr);
    EXPECT_EQ(result->get_parent(), nullptr);
}

// Closing begins with the innermost open box, opening with the outermost closed one, so the second
// pair of calls takes the first one back in reverse.
TEST_F(EDITS, boxes_open_and_close_one_level_at_a_time) {
    BREQ_OBJECT* inner = add("Logical Or", {node("a")});
    BREQ_OBJECT* outer = add("Logical And", {inner});
    select({inner, outer});
    breq_collapse_selected(&objects);
    EXPECT_TRUE(outer->is_expanded() && !inner->is_expanded());
    breq_collapse_selected(&objects);
    EXPECT_FALSE(outer->is_expanded());
    breq_expand_selected(&objects);
    EXPECT_TRUE(outer->is_expanded() && !inner->is_expanded());
    breq_expand_selected(&objects);
    EXPECT_TRUE(inner->is_expanded());
}

} // namespace
