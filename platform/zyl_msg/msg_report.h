#pragma once

#include "msg_post.h"
#include <array>
#include <atomic>

class MSG_DISPLAY;

// Where messages are posted to. Does not own its display.
class MSG_REPORT {
public:
    explicit MSG_REPORT(MSG_DISPLAY* display = nullptr);
    // Stops being the default report first and waits for posts in progress.
    ~MSG_REPORT();
    MSG_REPORT(const MSG_REPORT&) = delete;
    MSG_REPORT& operator=(const MSG_REPORT&) = delete;

    void set_display(MSG_DISPLAY* display);
    MSG_DISPLAY* get_display() const;

    // Messages posted so far, without sub-messages.
    unsigned get_count(MSG_POST_TYPE type) const;

private:
    friend class MSG_SINKS;

    MSG_DISPLAY* m_display;
    std::array<std::atomic<unsigned>, MSG_POST_TYPE_COUNT> m_counts{};
};

// The report of messages that name none. Null: they go to standard error.
void msg_set_default_report(MSG_REPORT* report);
MSG_REPORT* msg_get_default_report();
