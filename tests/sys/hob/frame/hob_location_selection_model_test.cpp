/*
 * Checks that the shared selection model drops selections and settings while it is switched off,
 * and keeps a copy of the selection and signals it while it is on.
 */
#include <gix_cfgq.h>
#include <gtest/gtest.h>
#include <hob_location_selection_model.h>
#include <memory>
#include <zyl_cfg_ini.h>

using MODEL = HOB_LOCATION_SELECTION_MODEL;

TEST(HOB_LOCATION_SELECTION_MODEL, SelectionIsSharedOnlyWhileEnabled) {
    cfg_set_value("hob_enable_selection_model", "off");
    MODEL::enable_selection_model();
    EXPECT_FALSE(MODEL::is_selection_model_enabled());
    EXPECT_FALSE(MODEL::is_animation_enabled());
    MODEL::set_pin_planner_synchronization(false);
    EXPECT_FALSE(CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).contains(CFGQ_HOB_SYNCH_TO_PIN_PLANNER));

    int updates = 0;
    QObject context;
    // The connection is made while the model is off, so the single update counted at the end
    // proves that the first emission sent no signal.
    QObject::connect(MODEL::instance(), &MODEL::selection_updated, &context, [&] { ++updates; });
    MSG_GEN_LOCATION_SCHEMA schema("top.v");
    MODEL::instance()->emit_selection_changed(&schema);
    EXPECT_EQ(MODEL::instance()->get_current_selection(), nullptr);

    cfg_set_value("hob_enable_selection_model", "");
    MODEL::enable_selection_model();
    EXPECT_TRUE(MODEL::is_pin_planner_synched());
    MODEL::set_pin_planner_synchronization(false);
    EXPECT_FALSE(MODEL::is_pin_planner_synched());
    MODEL::instance()->emit_selection_changed(&schema);
    EXPECT_EQ(updates, 1);
    // The caller owns the returned object, a copy with the same source and not schema itself,
    // which lives on the stack.
    const std::unique_ptr<MSG_GEN_LOCATION_SCHEMA> selection(MODEL::instance()->get_current_selection());
    ASSERT_NE(selection, nullptr);
    EXPECT_NE(selection.get(), &schema);
    EXPECT_EQ(selection->get_source().get_string(), "top.v");
}
