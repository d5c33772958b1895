/*
 * Collects, for the innermost live MSG_FAILURES, the reasons why an operation failed. The objects
 * form a chain through m_outer, so they must end in the reverse order of their creation. Additions
 * from other threads, or without a live object, are dropped.
 */
#include "msg_failures.h"

#include "msg_error.h"
#include "msg_prompt.h"
#include <algorithm>

static MSG_FAILURES* innermost = nullptr;

MSG_FAILURES::MSG_FAILURES()
    : m_outer(innermost) {
    innermost = this;
}

MSG_FAILURES::~MSG_FAILURES() {
    innermost = m_outer;
}

void MSG_FAILURES::add(const std::string& reason) {
    if (!msg_is_main_thread() || !innermost) return;
    std::string& text = innermost->m_text;
    text += (text.empty() ? "" : "\n") + reason;
}

// With Yes and No, No is the refusal; where Cancel is offered too, No is an ordinary answer and
// only Cancel refuses.
static bool is_refusal(const MSG_PROMPT& question, int answer) {
    const bool can_cancel = std::ranges::count(question.get_values(), MSG_PROMPT::MSG_VALUE_CANCEL) > 0;
    return answer == MSG_PROMPT::MSG_VALUE_CANCEL || (answer == MSG_PROMPT::MSG_VALUE_NO && !can_cancel);
}

// Several possible answers make a question. It is recorded only if it was not shown and its
// get_safe_value() is a refusal.
void MSG_FAILURES::add(const MSG_PROMPT& message, bool is_shown) {
    const bool is_question = message.get_values().size() > 1;
    if (message.is_harmless() ||
        (is_question && (is_shown || !is_refusal(message, message.get_safe_value()))))
        return;
    add((is_question ? "Nobody could answer this question: " : "") + message.get_msg_text());
}

void MSG_FAILURES::add_refusal(const MSG_PROMPT& question, int answer) {
    if (!msg_is_main_thread() || !innermost || !is_refusal(question, answer)) return;
    const char* button = answer == MSG_PROMPT::MSG_VALUE_CANCEL ? "Cancel" : "No";
    // Replaces the former refusal, so the last one stays, whereas add() appends lines.
    innermost->m_refusal =
        std::string("This question was answered with ") + button + ": " + question.get_msg_text();
}
