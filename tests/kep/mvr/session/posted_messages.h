/*
 * Collects message texts in the order in which they are posted, so that a test can compare them,
 * and answers a prompt at once with an empty value.
 */
#pragma once

#include <zyl_msg.h>

#include <string>
#include <vector>

// Keeps the messages that are posted while it exists.
class POSTED_MESSAGES : public MSG_DISPLAY {
public:
    POSTED_MESSAGES();
    ~POSTED_MESSAGES() override;
    void post_display(MSG_POST* message, unsigned) override { texts.push_back(message->get_msg_text()); }
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT*) override { return {}; }
    void internal_error_display(const char* text) override { texts.push_back(text); }

    std::vector<std::string> texts;

private:
    MSG_REPORT m_report;
};
