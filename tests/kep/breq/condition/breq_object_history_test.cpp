/*
 * Checks undo and redo of a condition. begin_history stores the starting state, each record adds
 * one after an edit, and undo and redo move between them. Beside that the history knows which
 * state the session holds, and compares the present one with it to tell whether something is
 * modified.
 */
#include "condition_fixture.h"

namespace {

class BREQ_OBJECT_HISTORY_TEST : public CONDITION_FIXTURE {
protected:
    // The front box is looked up each time, since undo replaces the boxes and old pointers would
    // dangle.
    void edit(const char* name) {
        objects.get_objects().front()->set_alias(name);
        history.record();
    }
    std::string alias() const { return objects.get_objects().front()->get_alias().toStdString(); }
    // As the session does when it is saved.
    void commit() { condition.get_attributes(nullptr); }

    BREQ_OBJECT_HISTORY& history = *condition.get_history();
};

TEST_F(BREQ_OBJECT_HISTORY_TEST, steps_go_back_and_forth) {
    EXPECT_FALSE(history.undo());
    add("Bus", {node("a")});
    condition.begin_history();
    condition.begin_history();
    EXPECT_FALSE(history.can_undo());
    edit("one");
    edit("two");
    EXPECT_TRUE(history.undo());
    EXPECT_EQ(alias(), "one");
    EXPECT_EQ(objects.get_count(), 2);
    EXPECT_EQ(objects.get_objects().front()->get_trigger(), &condition);
    EXPECT_TRUE(history.redo());
    EXPECT_FALSE(history.redo());
    EXPECT_EQ(alias(), "two");
    EXPECT_TRUE(history.undo() && history.undo());
    EXPECT_EQ(alias(), "");
    edit("other");
    EXPECT_FALSE(history.can_redo());
    // The starting state and other; one and two went when the new edit followed the undo.
    EXPECT_EQ(history.get_count(), 2);
}

TEST_F(BREQ_OBJECT_HISTORY_TEST, what_the_session_has_is_unmodified) {
    add("Bus");
    condition.begin_history();
    EXPECT_FALSE(history.is_modified());
    edit("one");
    EXPECT_TRUE(history.is_modified());
    history.undo();
    EXPECT_FALSE(history.is_modified());
    history.redo();
    commit();
    EXPECT_FALSE(history.is_modified());
    history.undo();
    EXPECT_TRUE(history.is_modified());
    edit("other"); // what was saved is out of reach now
    EXPECT_TRUE(history.is_modified());
    // This is the starting state again, but the session was saved at one.
    history.undo();
    EXPECT_TRUE(history.is_modified());
}

TEST_F(BREQ_OBJECT_HISTORY_TEST, values_copied_from_the_other_trigger_stay) {
    BREQ_OBJECT* detector = add(BREQ_OTYPE_DETECTOR);
    detector->get_properties().set_string_property(BREQ_SPROP_PATTERN, "R", BREQ_NORMAL_COPY);
    condition.begin_history();
    edit("one");
    // Copies the pattern to the power-up trigger; undoing the alias must not take it back.
    condition.duplicate_trigger(true);
    history.undo();
    const BREQ_PROPERTY& properties = objects.get_objects().front()->get_properties();
    EXPECT_EQ(properties.get_string_property(BREQ_SPROP_PATTERN, BREQ_POWER_UP_COPY), "R");
    EXPECT_TRUE(history.is_modified());
}

TEST_F(BREQ_OBJECT_HISTORY_TEST, boxes_without_places_are_laid_out_first) {
    const BREQ_OBJECT* result = add(BREQ_OTYPE_RESULT, {add("Logical And", {node("a"), node("b")})});
    // True tells that places were given; the And lands 130 to the left of the result.
    EXPECT_TRUE(condition.begin_history());
    EXPECT_EQ(result->get_first_child()->get_position().x(), result->get_position().x() - 130);
    EXPECT_FALSE(condition.begin_history());
}

} // namespace
