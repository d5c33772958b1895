#include "panel_test.h"

#include <QCheckBox>
#include <QComboBox>
#include <QTreeWidget>
#include <window/breq_resources_widget.h>

namespace {

TEST_F(PANEL_TEST, FlowResourcesAreEditedInTheirPanel) {
    manager()->set_trigger_flow_control("State-based");
    settle();
    auto* panel = layout()->findChild<BREQ_RESOURCES_WIDGET*>();
    ASSERT_TRUE(panel);
    QTreeWidget* flags = panel->findChildren<QTreeWidget*>()[0];
    QTreeWidget* counters = panel->findChildren<QTreeWidget*>()[1];
    for (QComboBox* count : panel->findChildren<QComboBox*>())
        count->setCurrentText("2");
    settle();
    ASSERT_EQ(flags->topLevelItemCount(), 2);
    ASSERT_EQ(counters->topLevelItemCount(), 2);
    flags->topLevelItem(1)->setText(0, "armed");
    flags->topLevelItem(1)->setText(1, "5");
    counters->topLevelItem(0)->setText(1, "40");
    counters->topLevelItem(0)->setText(2, "-5");
    counters->topLevelItem(1)->setText(2, "4000000000");
    int value = 0;
    unsigned number = 7;
    EXPECT_STREQ(manager()->get_flag_name(1, 0, &value), "armed");
    EXPECT_EQ(value, 1);
    manager()->get_counter_name(0, 0, &value, &number);
    EXPECT_EQ(value, 32);
    EXPECT_EQ(number, 0U);
    manager()->get_counter_name(1, 0, &value, &number);
    EXPECT_EQ(number, 4000000000U);
    for (const char* refused : {"armed", ""}) {
        flags->topLevelItem(0)->setText(0, refused);
        settle();
        EXPECT_EQ(flags->topLevelItem(0)->text(0), "f1");
    }
    const bool was_configurable = manager()->is_configurable(PLV_CONFIG_STATE_TRANSITION, 0);
    panel->findChild<QCheckBox*>()->click();
    EXPECT_NE(manager()->is_configurable(PLV_CONFIG_STATE_TRANSITION, 0), was_configurable);

    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    settle();
    EXPECT_FALSE(flags->isEnabled() || panel->findChild<QCheckBox*>()->isEnabled());
}

} // namespace
