/*
 * Brings messages to the user: posted ones just mark the message window, prompts and internal
 * errors open a modal box.
 */
#include "mivq_msg_display.h"

#include "mivq_msg_widget.h"
#include "mivq_prompt_dlg.h"

#include <QApplication>

MIVQ_MSG_DISPLAY::MIVQ_MSG_DISPLAY() = default;

MIVQ_MSG_DISPLAY::~MIVQ_MSG_DISPLAY() {
    // Done here because virtual calls no longer reach this class once the base destructor runs.
    retire();
}

void MIVQ_MSG_DISPLAY::post_display(MSG_POST*, unsigned int) {
    MIVQ_MSG_WIDGET::mark_new_messages();
}

MSG_PROMPT::MSG_VALUE MIVQ_MSG_DISPLAY::prompt_display(MSG_PROMPT* prompt) {
    // Widgets need a QApplication; without one the prompt's safe value is the answer.
    if (!qobject_cast<QApplication*>(QCoreApplication::instance())) return prompt->get_safe_value();
    return MIVQ_PROMPT_DLG(QString::fromUtf8(prompt->get_msg_text_c_str()), prompt->get_values()).ask();
}

void MIVQ_MSG_DISPLAY::internal_error_display(const char* text) {
    // Nobody answers a box in a scripted run, and the process has to end.
    if (m_no_msg_box || m_regtest_mode || !qobject_cast<QApplication*>(QCoreApplication::instance())) return;
    MIVQ_PROMPT_DLG(QString::fromUtf8(text), {MSG_PROMPT::MSG_VALUE_OK}).ask();
}
