#pragma once

#include <msg_failures.h>
#include <zyl_msg.h>

// Shows the message in a box and returns the button. Without boxes it becomes a line of that kind, where
// prompt() would post an info. After a warning the work goes on.
inline MSG_PROMPT::MSG_VALUE msg_tell(MSG_PROMPT& message, MSG_POST_TYPE type) {
    if (type == MSG_POST_TYPE_ERROR) MSG_FAILURES::add(message, !MSG_DISPLAY::m_no_msg_box);
    const MSG_IGNORED_FAILURES told; // by this function
    if (!MSG_DISPLAY::m_no_msg_box) return message.prompt();
    MSG_POST line(type);
    line.fill_args("%1!s!/", message.get_msg_text());
    if (message.has_id()) line.set_id(message.get_id());
    line.post();
    return message.get_safe_value();
}
