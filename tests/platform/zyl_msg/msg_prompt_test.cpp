/*
 * Checks prompts, the failures they leave for a command, and internal errors. A prompt asks the
 * display of a report; if it can't, it gives an answer that changes nothing. MSG_FAILURES
 * collects, while it stands, what went wrong and which question was refused. Internal errors go
 * through a handler that can be replaced, and tests that set the handler or the box flag must
 * restore it, as both belong to the whole process.
 */
#include "message_test.h"
#include <msg_failures.h>
#include <thread>

TEST_F(MessageTest, PromptGivesTheDisplaysAnswer) {
    MSG_YN question;
    question.fill_args("Really?/YNX");
    EXPECT_EQ(question.prompt(), MSG_PROMPT::MSG_VALUE_YES);
    EXPECT_EQ(m_display.m_prompted, std::vector<std::string>{"Really?"});

    TEST_DISPLAY other;
    other.m_answer = MSG_PROMPT::MSG_VALUE_NO;
    MSG_REPORT report(&other);
    // A report given here goes before the default one.
    EXPECT_EQ(question.prompt(&report), MSG_PROMPT::MSG_VALUE_NO);
}

TEST_F(MessageTest, PromptWithoutBoxesChangesNothing) {
    MSG_DISPLAY::m_no_msg_box = true;
    const auto answer = [](MSG_PROMPT&& prompt) {
        prompt.fill_args("Text/X");
        return prompt.prompt();
    };
    // Where a prompt can be cancelled, as with MSG_OC and MSG_YNC, the answer is 2; MSG_YN has no
    // such button and gives 7.
    EXPECT_EQ(answer(MSG_O()), 1);
    EXPECT_EQ(answer(MSG_OC()), 2);
    EXPECT_EQ(answer(MSG_YN()), 7);
    EXPECT_EQ(answer(MSG_YNC()), 2);
    EXPECT_TRUE(m_display.m_prompted.empty());
    // Instead of being asked, each of the four is posted as an info.
    EXPECT_EQ(m_display.m_posted, std::vector<std::string>(4, "Info: Text"));
}

TEST_F(MessageTest, PromptWithoutADisplayChangesNothing) {
    m_report.set_display(nullptr);
    MSG_YNC question;
    question.fill_args("Save?/YNCX");
    EXPECT_EQ(question.prompt(), MSG_PROMPT::MSG_VALUE_CANCEL);
}

TEST_F(MessageTest, CommandsFailWithWhatWasNotDone) {
    using enum MSG_PROMPT::MSG_VALUE;
    // Takes and returns the pointer by value, as a unique_ptr can only be moved.
    const auto with_safe_value = [](auto question, MSG_PROMPT::MSG_VALUE value) {
        question->set_safe_value(value);
        return question;
    };
    // The failure text expected with a box and without one. A question that nobody sees is a
    // failure unless it has a safe value set for it or is a mere offer; the text of MSG_O is a
    // failure even when it was seen.
    const struct {
        std::unique_ptr<MSG_PROMPT> prompt;
        const char *shown, *unseen;
    } cases[] = {
        {std::make_unique<MSG_O>(), "Text", "Text"},
        {std::make_unique<MSG_O_REMARK>(), "", ""},
        {std::make_unique<MSG_OC>(), "", "Nobody could answer this question: Text"},
        {std::make_unique<MSG_YN>(), "", "Nobody could answer this question: Text"},
        {std::make_unique<MSG_YN_OFFER>(), "", ""},
        {with_safe_value(std::make_unique<MSG_YN>(), MSG_VALUE_YES), "", ""},
        {std::make_unique<MSG_YNC>(), "", "Nobody could answer this question: Text"},
        {with_safe_value(std::make_unique<MSG_YNC>(), MSG_VALUE_NO), "", ""},
    };
    for (const auto& test : cases) {
        test.prompt->fill_args("Text/X");
        for (const bool is_shown : {true, false}) {
            MSG_DISPLAY::m_no_msg_box = !is_shown;
            // A new one for each round, so that it holds only what this prompt adds.
            const MSG_FAILURES failures;
            test.prompt->prompt();
            EXPECT_EQ(failures.get_text(), is_shown ? test.shown : test.unseen) << &test - cases;
        }
    }
}

TEST_F(MessageTest, RefusedQuestionsAreKeptAsTheLastReason) {
    const MSG_FAILURES failures;
    const auto ask = [&](MSG_PROMPT&& question, MSG_PROMPT::MSG_VALUE answer) {
        question.fill_args("Save?/X");
        m_display.m_answer = answer;
        question.prompt();
        return failures.get_refusal();
    };
    // With three buttons, No is a choice and only Cancel refuses. With two, No is the refusal.
    EXPECT_EQ(ask(MSG_YNC(), MSG_PROMPT::MSG_VALUE_NO), "") << "goes on without saving";
    EXPECT_EQ(ask(MSG_YN(), MSG_PROMPT::MSG_VALUE_NO), "This question was answered with No: Save?");
    EXPECT_EQ(ask(MSG_YNC(), MSG_PROMPT::MSG_VALUE_CANCEL), "This question was answered with Cancel: Save?");
    // Refusals are kept apart from failures and don't show up in their text.
    EXPECT_EQ(failures.get_text(), "");
}

TEST(MsgFailures, AreForTheInnermostWork) {
    // Nothing is collecting yet, so this is lost and must not turn up in outer.
    MSG_FAILURES::add("before");
    const MSG_FAILURES outer;
    MSG_FAILURES::add("one");
    {
        const MSG_FAILURES inner;
        MSG_FAILURES::add("other");
        EXPECT_EQ(inner.get_text(), "other");
    }
    // Failures belong to the thread that adds them, so this one doesn't reach outer.
    std::thread([] { MSG_FAILURES::add("of a worker"); }).join();
    MSG_FAILURES::add("two");
    EXPECT_EQ(outer.get_text(), "one\ntwo");
}

TEST(MsgInternalError, StopsTheProcess) {
    const int* pointer = nullptr;
    EXPECT_DEATH(MSG_CHECK(pointer != nullptr, "TEST"), "pointer != nullptr.*TEST.*msg_prompt_test.cpp");
}

TEST(MsgInternalError, HandlerMayThrow) {
    // The former handler is put back at the end, or internal errors in later tests would throw as
    // well.
    const auto former = msg_set_internal_error_handler(
        [](const char* text, const char*, const char*, int) { throw std::runtime_error(text); });
    EXPECT_THROW(MSG_INTERNAL_ERROR("broken", "TEST"), std::runtime_error);
    EXPECT_NO_THROW(MSG_CHECK(true, "TEST"));
    msg_set_internal_error_handler(former);
}

TEST(MsgInternalError, FailuresBehindTheBoxOpenNoOther) {
    struct FAILING_DISPLAY : TEST_DISPLAY {
        void internal_error_display(const char* text) override {
            TEST_DISPLAY::internal_error_display(text);
            // Reports another error from within the box. Only the outer one may be displayed, so
            // each round adds one entry; the limit of 3 ends the recursion should that fail.
            if (m_posted.size() < 3) msg_report_internal_error("again", "TEST", "file", 1);
        }
    } display;
    MSG_REPORT report(&display);
    msg_set_default_report(&report);
    for (std::size_t shown : {1u, 2u}) {
        msg_report_internal_error("first", "TEST", "file", 1);
        EXPECT_EQ(display.m_posted.size(), shown);
    }
}

TEST_F(MessageTest, ReportedInternalErrorGoesOn) {
    // Unlike MSG_INTERNAL_ERROR, this only shows the error and returns.
    msg_report_internal_error("odd", "TEST", "file", 1);
    ASSERT_EQ(m_display.m_posted.size(), 1u);
    EXPECT_NE(m_display.m_posted[0].find("odd"), std::string::npos);
    std::thread([] { msg_report_internal_error("odd", "TEST", "file", 1); }).join();
    EXPECT_EQ(m_display.m_posted.size(), 1u) << "boxes are for the main thread";
}
