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

void MSG_FAILURES::add(const MSG_PROMPT& message, bool is_shown) {
    const std::vector<MSG_PROMPT::MSG_VALUE>& values = message.get_values();
    const MSG_PROMPT::MSG_VALUE answer = message.get_safe_value();
    const bool is_question = values.size() > 1;
    const bool can_cancel = std::ranges::count(values, MSG_PROMPT::MSG_VALUE_CANCEL) > 0;
    const bool is_undone =
        answer == MSG_PROMPT::MSG_VALUE_CANCEL || (answer == MSG_PROMPT::MSG_VALUE_NO && !can_cancel);
    if (message.is_harmless() || (is_question && (is_shown || !is_undone))) return;
    add((is_question ? "Nobody could answer this question: " : "") + message.get_msg_text());
}
