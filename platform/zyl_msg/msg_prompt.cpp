/*
 * Asks through the report's display or, without boxes, posts the text and answers with the safe
 * value; either way MSG_FAILURES hears of it first.
 */
#include "msg_prompt.h"
#include "msg_failures.h"
#include "msg_sinks.h"

const char* MSG_PROMPT::get_kind_name() const {
    return m_values.size() > 1 ? "Question" : "Info";
}

MSG_PROMPT::MSG_VALUE MSG_PROMPT::prompt(MSG_REPORT* report) {
    if (!report) report = get_report();
    const MSG_SINKS::USE sink(report);
    const bool is_shown = sink.display() && !MSG_DISPLAY::m_no_msg_box;
    MSG_FAILURES::add(*this, is_shown);
    if (is_shown) {
        // `sink` keeps the display registered as in use until the user has answered.
        const MSG_VALUE answer = sink.display()->prompt_display(this);
        MSG_FAILURES::add_refusal(*this, answer);
        return answer;
    }

    MSG_I line(report);
    line.fill_args("%1!s!/", get_msg_text());
    if (has_id()) line.set_id(get_id());
    line.post();
    return m_safe_value;
}
