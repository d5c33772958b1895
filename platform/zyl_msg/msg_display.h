#pragma once

#include "msg_post.h"
#include "msg_prompt.h"
#include <atomic>

// Shows messages. Reports hand it what is posted to them.
class MSG_DISPLAY {
public:
    MSG_DISPLAY();
    virtual ~MSG_DISPLAY();
    MSG_DISPLAY(const MSG_DISPLAY&) = delete;
    MSG_DISPLAY& operator=(const MSG_DISPLAY&) = delete;

    // Runs on the thread that posts. The message stays the caller's.
    virtual void post_display(MSG_POST* msg, unsigned flags) = 0;
    virtual MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT* prompt) = 0;
    // On the main thread only, before the process stops.
    virtual void internal_error_display(const char* text) = 0;

    // True: no box is shown, and questions get the answer that changes nothing.
    static std::atomic<bool> m_no_msg_box;
    // Whether messages go to a controlling process.
    static bool m_ipc_mode;

protected:
    // Takes the display off its reports and waits for posts in progress. Every class that overrides
    // post_display() calls it first in its destructor, as other threads may still be posting.
    void retire();
};
