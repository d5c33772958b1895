/*
 * Lets threads post without pause while the main thread replaces the default report and its
 * display, and checks that a display must retire before it goes. The displays share one counter,
 * by which the main thread knows that posts have arrived.
 */
#include "message_test.h"
#include <atomic>
#include <thread>

namespace {

class COUNTING_DISPLAY : public MSG_DISPLAY {
public:
    explicit COUNTING_DISPLAY(std::atomic<int>* count)
        : m_count(count) {}
    ~COUNTING_DISPLAY() override {
        // No post may still be running here after retire(). One that came later would meet the
        // null pointer below and crash the test.
        retire();
        m_count = nullptr;
    }
    void post_display(MSG_POST*, unsigned) override {
        // Makes it likelier that a display goes while a post is under way.
        std::this_thread::yield();
        ++*m_count;
    }
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT* prompt) override { return prompt->get_safe_value(); }
    void internal_error_display(const char*) override {}

private:
    std::atomic<int>* m_count;
};

} // namespace

// Displays and reports go away while workers post: nothing is lost before, nothing is touched after.
TEST(MsgThreads, PostWhileDisplaysAndReportsComeAndGo) {
    std::atomic<int> shown = 0;
    std::atomic<bool> stop = false;
    testing::internal::CaptureStderr(); // takes what is posted between two reports
    std::vector<std::thread> workers;
    for (int i = 0; i < 3; ++i)
        workers.emplace_back([&] {
            while (!stop) {
                MSG_I msg;
                msg.fill_args("%1!d!/IX", 1);
                msg.post();
            }
        });
    unsigned counted = 0;
    for (int round = 0; round < 50; ++round) {
        auto display = std::make_unique<COUNTING_DISPLAY>(&shown);
        auto report = std::make_unique<MSG_REPORT>(display.get());
        msg_set_default_report(report.get());
        const int before = shown;
        // Waits for ten more posts, so 50 rounds give the 500 expected at the end.
        while (shown < before + 10)
            std::this_thread::yield();
        // In odd rounds the display goes before its report, in even rounds after it.
        if (round % 2) display.reset(); // the order of a program's end
        counted += report->get_count(MSG_POST_TYPE_INFO);
        report.reset();
        EXPECT_EQ(msg_get_default_report(), nullptr);
    }
    stop = true;
    for (std::thread& worker : workers)
        worker.join();
    testing::internal::GetCapturedStderr();
    EXPECT_GE(counted, 500u);
}

TEST(MsgThreads, ADisplayThatGoesWithoutRetiringIsAnInternalError) {
    struct HASTY_DISPLAY : MSG_DISPLAY {
        void post_display(MSG_POST*, unsigned) override {}
        MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT* prompt) override { return prompt->get_safe_value(); }
        void internal_error_display(const char*) override {}
    };
    // The temporary is destroyed at once, without a call of retire().
    EXPECT_DEATH(HASTY_DISPLAY(), "Internal Error: was_retired");
}
