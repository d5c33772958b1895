/*
 * Asks the user with a text of the caller's and records both the message and the answer in
 * MSG_FAILURES.
 */
#include "mivq_message_box.h"

#include "mivq_prompt_dlg.h"

#include <msg_failures.h>

template <class MESSAGE> static int show(const QString& text) {
    MESSAGE message;
    message.fill_args("%1!s!/", text.toStdString());
    const bool is_shown = !MSG_DISPLAY::m_no_msg_box;
    MSG_FAILURES::add(message, is_shown);
    // The message is recorded by now, even though nobody sees it.
    if (!is_shown) return message.get_safe_value();
    const int answer = MIVQ_PROMPT_DLG(text, message.get_values()).ask();
    MSG_FAILURES::add_refusal(message, answer);
    return answer;
}

int mivq_message_box(const QString& text, MSG_PROMPT_TYPE type) {
    // Every type other than OK gets the box with Cancel.
    return type == MSG_PROMPT_TYPE_OK ? show<MSG_O>(text) : show<MSG_OC>(text);
}
