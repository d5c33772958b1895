/*
 * Broadcasts status and flow notifications as a running flow would and reads the labels of a
 * HOB_STATUS_DISPLAY, which are found in the order percentage, animation, time. The labels are
 * read right after a broadcast, with no event loop between, so the display must react within the
 * broadcast.
 */
#include <gtest/gtest.h>
#include <hob_status_display.h>
#include <hob_status_monitor.h>
#include <QLabel>
#include <zyl_ntfq.h>

namespace {

void publish(int percentage) {
    const auto box = std::make_shared<BAT_STATUS_BOX>();
    box->set_percentage(percentage);
    // The notification carries just the address of this local object, so a listener must not keep
    // it past the broadcast.
    const BAT_STATUS_OBJECT status(box);
    ntfq_broadcast_notify(NTFQ_MSG_FLOW_STATUS_UPDATED, reinterpret_cast<std::uintptr_t>(&status));
}

} // namespace

TEST(HOB_STATUS_TEST, ProgressMovesForwardOnly) {
    HOB_STATUS_DISPLAY display(nullptr);
    const QList<QLabel*> labels = display.findChildren<QLabel*>();
    ASSERT_EQ(labels.size(), 3);
    EXPECT_EQ(labels[0]->text(), "0%");
    EXPECT_EQ(labels[2]->text(), "00:00:00");
    // A smaller value is ignored, so 15 after 20 still shows 20. A 0 starts over, which is why the
    // last 50 shows although 100 came before.
    const struct {
        int published, shown;
    } steps[] = {{0, 0}, {10, 10}, {20, 20}, {15, 20}, {30, 30}, {100, 100}, {50, 100}, {0, 0}, {50, 50}};
    for (const auto& step : steps) {
        publish(step.published);
        EXPECT_EQ(labels[0]->text(), QString::number(step.shown) + "%");
    }
    // A status without a box has no percentage to give, and the label falls from 50% to 0%.
    const BAT_STATUS_OBJECT without_box;
    ntfq_broadcast_notify(NTFQ_MSG_FLOW_STATUS_UPDATED, reinterpret_cast<std::uintptr_t>(&without_box));
    EXPECT_EQ(labels[0]->text(), "0%");
}

TEST(HOB_STATUS_TEST, AnimationRunsWithTheFlow) {
    HOB_STATUS_DISPLAY display(nullptr);
    const QLabel* animation = display.findChildren<QLabel*>().at(1);
    // The label has a movie just while the animation runs, so this tells the state after the
    // broadcast.
    const auto notify = [&](const char* name, std::uint64_t data) {
        ntfq_broadcast_notify(name, data);
        return animation->movie() != nullptr;
    };
    EXPECT_EQ(animation->movie(), nullptr);
    EXPECT_TRUE(notify(NTFQ_MSG_NOTIFY_FLOW_START, 1));
    EXPECT_TRUE(notify(NTFQ_MSG_POST_NOTIFY_FLOW_START, 1));
    // With data 0 the later start notification ends the animation again, without waiting for the
    // finish.
    EXPECT_FALSE(notify(NTFQ_MSG_POST_NOTIFY_FLOW_START, 0));
    EXPECT_TRUE(notify(NTFQ_MSG_NOTIFY_FLOW_START, 1));
    EXPECT_FALSE(notify(NTFQ_MSG_NOTIFY_FLOW_FINISH, 0));
}
