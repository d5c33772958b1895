/*
 * Gives the message tests a display that records what it is shown and answers prompts with
 * m_answer, and a fixture that makes it the default.
 */
#pragma once

#include <gtest/gtest.h>
#include <stdexcept>
#include <string>
#include <vector>
#include <zyl_msg.h>

// Remembers what it was asked to show.
class TEST_DISPLAY : public MSG_DISPLAY {
public:
    // Must happen here: in the base destructor the overrides and the vectors would already be
    // gone.
    ~TEST_DISPLAY() override { retire(); }

    void post_display(MSG_POST* msg, unsigned) override {
        m_posted.push_back(msg->get_msg_text_with_prefix());
    }
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT* prompt) override {
        m_prompted.push_back(prompt->get_msg_text());
        return m_answer;
    }
    void internal_error_display(const char* text) override { m_posted.push_back(text); }

    std::vector<std::string> m_posted;
    std::vector<std::string> m_prompted;
    MSG_PROMPT::MSG_VALUE m_answer = MSG_PROMPT::MSG_VALUE_YES;
};

// A test with a default report and its display.
class MessageTest : public testing::Test {
protected:
    void SetUp() override { msg_set_default_report(&m_report); }
    void TearDown() override { MSG_DISPLAY::m_no_msg_box = false; }

    // Declared before the report, which points to it and so goes first.
    TEST_DISPLAY m_display;
    MSG_REPORT m_report{&m_display};
};
