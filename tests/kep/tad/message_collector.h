/*
 * Collects posted messages by making its own report the default one. Posting and taking share two
 * lists under one mutex, since they may happen on different threads. Taking either list empties
 * both, so the ids and the texts of the same messages cannot be had one after the other.
 */
#pragma once

#include <zyl_msg.h>

#include <mutex>
#include <string>
#include <vector>

// Keeps what is posted while it exists.
class MessageCollector : public MSG_DISPLAY {
public:
    MessageCollector()
        : report(this) {
        msg_set_default_report(&report);
    }
    ~MessageCollector() override {
        retire();
        // The report is a member, so the default must let go of it before it is destroyed.
        msg_set_default_report(nullptr);
    }

    // The ids since the last call.
    std::vector<unsigned> take_ids() {
        const std::lock_guard guard(mutex);
        texts.clear();
        return std::exchange(ids, {});
    }
    // The texts since the last call.
    std::vector<std::string> take_texts() {
        const std::lock_guard guard(mutex);
        ids.clear();
        return std::exchange(texts, {});
    }

private:
    void post_display(MSG_POST* message, unsigned) override {
        const std::lock_guard guard(mutex);
        ids.push_back(message->get_id());
        texts.push_back(message->get_msg_text());
        // The parts join the text of their message, which keeps one text for one id.
        for (const auto& part : message->get_msgs())
            texts.back() += '\n' + part->get_msg_text();
    }
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT*) override { return {}; }
    void internal_error_display(const char*) override {}

    std::mutex mutex;
    std::vector<unsigned> ids;
    std::vector<std::string> texts;
    MSG_REPORT report;
};
