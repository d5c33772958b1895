#include "condition/breq_object_find_target.h"

#include "condition_fixture.h"

namespace {

struct REVEALING_VIEW : TEST_VIEW {
    void reveal_object(BREQ_OBJECT* object) override { revealed = object; }
    BREQ_OBJECT* revealed = nullptr;
};

class BREQ_OBJECT_FIND_TARGET_TEST : public CONDITION_FIXTURE {
protected:
    ~BREQ_OBJECT_FIND_TARGET_TEST() override { clear(); }
    void clear() {
        for (YAV_FIND_TARGET* target : targets)
            delete target;
        targets.clear();
    }
    std::string texts() const {
        std::string text;
        for (YAV_FIND_TARGET* target : targets)
            text += (text.empty() ? "" : "|") + target->get_string();
        return text;
    }

    std::vector<YAV_FIND_TARGET*> targets;
};

TEST_F(BREQ_OBJECT_FIND_TARGET_TEST, all_texts_of_a_condition_can_be_found) {
    REVEALING_VIEW view;
    objects.set_view(&view);
    BREQ_OBJECT* bus = add("Bus", {node("a"), node("b")});
    bus->get_properties().set_string_property(BREQ_SPROP_BUS_NAME, "data");
    bus->set_alias("input");
    BREQ_OBJECT* above = add("Equality");
    above->set_name("comparison_0");
    above->set_position({0, -200});

    int start = -1;
    breq_add_find_targets(objects, &targets, YAV_FIND_DOWN, bus, &start);
    EXPECT_EQ(texts(), "comparison_0|Variable Unsigned Equality|data|input|Bus|a|Node|b|Node");
    EXPECT_EQ(start, 4);
    targets[7]->reveal();
    EXPECT_EQ(view.revealed, bus->get_children()[1]);

    clear();
    breq_add_find_targets(objects, &targets, YAV_FIND_UP, bus, &start);
    EXPECT_EQ(start, 1);
    objects.set_view(nullptr);
}

} // namespace
