#pragma once

#include <QString>

class MVR_DATA_TRIGGER;

// What a trigger of the session waits for, short enough for a tip: the beginning of its flow program, or its
// conditions, each in a line. Where the power-up trigger is on, what that waits for follows. Empty when it
// waits for nothing.
QString breq_get_trigger_summary(MVR_DATA_TRIGGER* trigger);
