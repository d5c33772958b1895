#include "mivq_message_box.h"

#include "mivq_prompt_dlg.h"

#include <msg_failures.h>

int mivq_message_box(const QString& text, MSG_PROMPT_TYPE type) {
    using enum MSG_PROMPT::MSG_VALUE;
    const bool can_cancel = type == MSG_PROMPT_TYPE_OK_CANCEL;
    if (MSG_DISPLAY::m_no_msg_box) {
        MSG_FAILURES::add((can_cancel ? "Nobody could answer this question: " : "") + text.toStdString());
        return can_cancel ? MSG_VALUE_CANCEL : MSG_VALUE_OK;
    }
    std::vector<MSG_PROMPT::MSG_VALUE> values{MSG_VALUE_OK};
    if (can_cancel) values.push_back(MSG_VALUE_CANCEL);
    return MIVQ_PROMPT_DLG(text, values).ask();
}
