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

    // Boxes are then never taken over by the desktop, so that scripts can answer them.
    void set_in_regtest_mode(bool on = true) { m_regtest_mode = on; }
    bool is_in_regtest_mode() const { return m_regtest_mode; }

private:
    bool m_regtest_mode = false;
};
