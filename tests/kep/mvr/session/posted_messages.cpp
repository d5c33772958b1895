/*
 * Makes the object the default message report while it lives.
 */
#include "posted_messages.h"

POSTED_MESSAGES::POSTED_MESSAGES()
    : m_report(this) {
    msg_set_default_report(&m_report);
}

POSTED_MESSAGES::~POSTED_MESSAGES() {
    msg_set_default_report(nullptr);
    retire();
}
