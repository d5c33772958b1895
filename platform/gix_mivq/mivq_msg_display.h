#pragma once

#include <zyl_msg.h>

// Shows prompts as modal boxes and tells the message window of new messages. The rows come from the models
// that MIVQ_MSG_WIDGET::set_tab_model() was given.
class MIVQ_MSG_DISPLAY : public MSG_DISPLAY {
public:
    MIVQ_MSG_DISPLAY();
    ~MIVQ_MSG_DISPLAY() override;

    void post_display(MSG_POST* msg, unsigned int flags) override;
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT* prompt) override;
    void internal_error_display(const char* text) override;

    // Nobody is there to answer then: an internal error ends the program without a box.
    void set_in_regtest_mode(bool on = true) { m_regtest_mode = on; }

private:
    bool m_regtest_mode = false;
};
