#pragma once

#include <string>

class MSG_PROMPT;

// Collects, while it exists, why things that somebody asked for were not done: a script's command has one, as
// it fails when there is any reason. Of several, one within the other, the innermost gets them.
class MSG_FAILURES {
public:
    MSG_FAILURES();
    ~MSG_FAILURES();
    MSG_FAILURES(const MSG_FAILURES&) = delete;
    MSG_FAILURES& operator=(const MSG_FAILURES&) = delete;

    // Does nothing when no one collects, and on other threads than the main one.
    static void add(const std::string& reason);
    // What a message says, or a question that was not shown and whose harmless answer leaves the work undone:
    // a Cancel, or a No without a Cancel beside it. Every MSG_PROMPT::prompt() does this.
    static void add(const MSG_PROMPT& message, bool is_shown);
    // Keeps a question that a user answered in that way, as work may fail for it and no other reason.
    static void add_refusal(const MSG_PROMPT& question, int answer);

    // One reason in each line; empty when all was done.
    const std::string& get_text() const { return m_text; }
    // The last question that was answered with Cancel, or with No; empty without one.
    const std::string& get_refusal() const { return m_refusal; }

private:
    MSG_FAILURES* const m_outer;
    std::string m_text;
    std::string m_refusal;
};

// While this exists, what fails makes no script's command fail, as the work goes on or the script hears of it
// in another way.
class MSG_IGNORED_FAILURES : MSG_FAILURES {};
