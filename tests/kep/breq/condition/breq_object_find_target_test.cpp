/*
 * Collects the texts of the boxes that a search can find, in the order of their places, and checks
 * that revealing a target brings its box to the view.
 */
#include "condition/breq_object_find_target.h"

#include "condition_fixture.h"

namespace {

struct REVEALING_VIEW : TEST_VIEW {
    void reveal_object(BREQ_OBJECT* object) override { revealed = object; }
    BREQ_OBJECT* revealed = nullptr;
};

using BREQ_OBJECT_FIND_TARGET_TEST = CONDITION_FIXTURE;

TEST_F(BREQ_OBJECT_FIND_TARGET_TEST, all_texts_of_a_condition_can_be_found) {
    REVEALING_VIEW view;
    objects.set_view(&view);
    BREQ_OBJECT* bus = add("Bus", {node("a"), node("b")});
    bus->get_properties().set_string_property(BREQ_SPROP_BUS_NAME, "data");
    bus->set_alias("input");
    BREQ_OBJECT* above = add("Equality");
    above->set_name("comparison_0");
    // Created last but placed highest, so its texts come first.
    above->set_position({0, -200});

    const auto targets = breq_make_find_targets(objects);
    std::string texts;
    for (const auto& target : targets)
        texts += target->get_string() + '|';
    EXPECT_EQ(texts, "comparison_0|Variable Unsigned Equality|data|input|Bus|a|Node|b|Node|");
    // Counting from 0, target 7 is b, the name of the second member.
    targets[7]->reveal();
    EXPECT_EQ(view.revealed, bus->get_children()[1]);
    objects.set_view(nullptr);
}

} // namespace
