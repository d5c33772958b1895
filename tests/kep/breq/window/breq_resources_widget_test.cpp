/*
 * Edits the first flag and the first counter of a flow program in their panel and checks after
 * each entry what the cell shows and which message came. Then it compares the pixels on the screen
 * with a fresh rendering, and reads the accepted values back from the manager. The steps build on
 * one another, as a refused entry has to leave what an earlier one put there.
 */
#include "panel_test.h"

#include <controller/breq_messages.h>
#include <QCheckBox>
#include <QComboBox>
#include <QScreen>
#include <QTest>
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
    // Two of each are needed, so that the second ones, "f2" and "c2", can clash with a new name
    // for the first.
    for (QComboBox* count : panel->findChildren<QComboBox*>())
        count->setCurrentText("2");
    settle();
    ASSERT_EQ(flags->topLevelItemCount(), 2);
    ASSERT_EQ(counters->topLevelItemCount(), 2);
    // What is no number or doesn't fit leaves the cell as it was, and is told after the edit.
    constexpr int FLAG = 0;
    constexpr int COUNTER = 1;
    const unsigned out_of_range = breq_msg_obreq_value_out_of_range.get_id();
    const unsigned duplicate = breq_msg_obreq_duplicate_name.get_id();
    const unsigned unusable = breq_msg_obreq_unusable_name.get_id();
    // The order of the entries matters, as the third column of a counter is bounded by the second:
    // with 8 there, 200 fits below 256 and 300 doesn't, and 7 is refused because 200 would no
    // longer fit below 128. Only after 32 is entered does 4000000000 fit. A message of 0 stands
    // for none.
    const struct {
        int kind, column;
        const char *entered, *shown;
        unsigned message = 0;
    } edits[] = {
        {FLAG, 0, "armed", "armed"},
        {FLAG, 0, "f2", "armed", duplicate},
        {FLAG, 0, "", "armed"},
        {FLAG, 0, "condition1", "armed", duplicate},
        {FLAG, 0, "late (2)", "armed", unusable},
        {FLAG, 0, "armed ", "armed"},
        {FLAG, 0, " late  2 ", "late 2"},
        {FLAG, 1, "1", "1"},
        {FLAG, 1, "5", "1", out_of_range},
        {COUNTER, 0, "c2", "c1", duplicate},
        {COUNTER, 0, "c>5", "c1", unusable},
        {COUNTER, 1, "8", "8"},
        {COUNTER, 1, "1o", "8", out_of_range},
        {COUNTER, 1, "40", "8", out_of_range},
        {COUNTER, 2, "200", "200"},
        {COUNTER, 2, "1,000", "200", out_of_range},
        {COUNTER, 2, "300", "200", out_of_range},
        {COUNTER, 2, "-5", "200", out_of_range},
        {COUNTER, 1, "7", "8", out_of_range},
        {COUNTER, 1, "32", "32"},
        {COUNTER, 2, "4000000000", "4000000000"},
    };
    for (const auto& edit : edits) {
        QTreeWidgetItem* item = (edit.kind == FLAG ? flags : counters)->topLevelItem(0);
        item->setText(edit.column, edit.entered);
        EXPECT_TRUE(messages.take_ids().empty()) << "the cell's editor is still at work";
        settle();
        EXPECT_EQ(item->text(edit.column), edit.shown) << edit.entered;
        EXPECT_EQ(messages.take_ids(), edit.message ? std::vector{edit.message} : std::vector<unsigned>())
            << edit.entered;
    }
    // Only what is there is painted.
    panel->window()->resize(1400, 1000);
    settle();
    QWidget* view = flags->viewport();
    QTest::mouseClick(view, Qt::LeftButton, {}, flags->visualItemRect(flags->topLevelItem(0)).center());
    settle();
    panel->findChild<QComboBox*>()->setFocus();
    settle();
    // Takes the second row away while the list has a selected row but not the focus.
    panel->findChild<QComboBox*>()->setCurrentText("1");
    settle();
    const QPoint place = view->mapTo(view->window(), QPoint());
    // Reads what is really on the screen, whereas grab() paints the list anew; pixels left over
    // from the removed row would make the two differ.
    const QPixmap shown = view->screen()->grabWindow(view->window()->winId(), place.x(), place.y(),
                                                     view->width(), view->height());
    const auto get_image = [](const QPixmap& picture) {
        return picture.toImage().convertToFormat(QImage::Format_RGB32);
    };
    EXPECT_TRUE(get_image(shown) == get_image(view->grab()));

    int value = 0;
    unsigned number = 0;
    EXPECT_STREQ(manager()->get_flag_name(0, 0, &value), "late 2");
    EXPECT_EQ(value, 1);
    EXPECT_STREQ(manager()->get_counter_name(0, 0, &value, &number), "c1");
    EXPECT_EQ(value, 32);
    EXPECT_EQ(number, 4000000000U);
    const bool was_configurable = manager()->is_configurable(PLV_CONFIG_STATE_TRANSITION, 0);
    panel->findChild<QCheckBox*>()->click();
    EXPECT_NE(manager()->is_configurable(PLV_CONFIG_STATE_TRANSITION, 0), was_configurable);

    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    settle();
    EXPECT_FALSE(flags->isEnabled() || panel->findChild<QCheckBox*>()->isEnabled());
}

} // namespace
