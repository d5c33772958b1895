// A session from its creation to its reopening, through the public headers alone.

#include "editing_fixture.h"

namespace {

TEST_F(EDITING, WorksFromCreationToReopening) {
    std::vector<std::string> states{describe()};
    const auto step = [&](const std::function<void()>& change) {
        edit(change);
        EXPECT_NE(describe(), states.back()) << "step " << states.size();
        states.push_back(describe());
    };
    step([&] {
        for (const char* name : {"clk_enable", "d[0]", "d[1]", "d[2]", "ready", "valid"})
            trigger().append_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
    });
    step([&] { trigger().group_node(1, 3, nullptr); });
    step([&] { trigger().set_group_node_name(1, "data"); });
    step([&] { trigger().set_node_alias(row_of("ready"), "go"); });
    step([&] { trigger().set_trigger_level(3); });
    step([&] {
        for (int level = 0; level < 3; ++level)
            for (const char* name : {"d[0]", "d[1]", "valid"})
                trigger().set_trigger_condition(row_of(name), level,
                                                level == 0 ? MVR_CTYPE_HIGH : MVR_CTYPE_RISING_EDGE);
    });
    step([&] { trigger().set_trigger_level_type(1, MVR_LTYPE_BASIC_OR); });
    step([&] {
        trigger().set_trigger_level_type(2, MVR_LTYPE_ADVANCED);
        auto* root = static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(2));
        root->attributes["equation"] = root->attributes["pwr_equation"] = "mbpm('1',{'valid'})";
        root->create_child_object(0)->read_attribute("kind", "wire");
        trigger().set_trigger_level_adv_condition_modified(2, true, true);
    });
    step([&] { trigger().set_trigger_level_name(1, "either"); });
    step([&] { trigger().set_trigger_level_enabled(1, false); });
    step([&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_CONDITIONAL); });
    step([&] { trigger().set_storage_qualifier_condition(row_of("ready"), 0, MVR_CTYPE_LOW); });
    step([&] { trigger().set_trigger_position(MVR_PTYPE_CENTER); });
    step([&] { trigger().set_power_up_trigger_mode(true); });
    step([&] {
        trigger().set_power_up_trigger_view(true);
        trigger().set_trigger_condition(row_of("valid"), 0, MVR_CTYPE_FALLING_EDGE);
        trigger().set_power_up_trigger_view(false);
    });
    step([&] { signal_set().set_clock_source("clk", false); });
    step([&] { signal_set().set_sample_depth(1024); });
    step([&] { signal_set().set_trigger_in_pin("start"); });
    step([&] { trigger().move_before_node(row_of("valid"), row_of("valid"), 0, false); });
    step([&] { trigger().delete_node(row_of("clk_enable"), row_of("clk_enable")); });

    for (std::size_t i = states.size() - 1; i > 0; --i) {
        EXPECT_TRUE(instance().undo());
        EXPECT_EQ(describe(), states[i - 1]) << "undoing step " << i;
    }
    EXPECT_FALSE(instance().undo());
    for (std::size_t i = 1; i < states.size(); ++i) {
        EXPECT_TRUE(instance().redo());
        EXPECT_EQ(describe(), states[i]) << "redoing step " << i;
    }

    save();
    EXPECT_EQ(describe(), states.back());
    reopen();
    EXPECT_EQ(describe(), states.back());
    auto* root = static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(2));
    ASSERT_EQ(root->get_child_count(), 1);
    EXPECT_EQ(root->attributes["equation"], "mbpm('1',{'valid'})");
}

TEST_F(EDITING, UndoesAcrossSaves) {
    add({"a", "b", "c"});
    save();
    std::vector<std::string> states{describe()};
    const std::vector<std::function<void()>> changes = {
        [&] { trigger().set_trigger_level(2); },
        [&] { trigger().delete_node("b"); },
        [&] { trigger().append_node("d", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false); },
        [&] { trigger().set_node_name(0, "e"); },
        [&] { trigger().set_trigger_condition(0, 1, MVR_CTYPE_HIGH); },
    };
    for (const auto& change : changes) {
        edit(change);
        save();
        states.push_back(describe());
    }
    for (std::size_t i = states.size() - 1; i > 0; --i) {
        EXPECT_TRUE(instance().undo());
        EXPECT_TRUE(tx->is_modified());
        save();
        EXPECT_EQ(describe(), states[i - 1]) << "undoing change " << i;
    }
    reopen();
    EXPECT_EQ(describe(), states.front());
}

} // namespace
