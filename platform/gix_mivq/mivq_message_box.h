#pragma once

#include <QString>
#include <zyl_msg.h>

// Shows a modal box with OK and Cancel (type 0) or OK alone (type 1) and returns the MSG_PROMPT::MSG_VALUE
// pressed. While message boxes are switched off nothing is shown: Cancel for type 0, OK for type 1. The
// script's command that led here fails with the text, as with MSG_PROMPT::prompt().
int mivq_message_box(const QString& text, MSG_PROMPT_TYPE type);
