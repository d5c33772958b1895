#pragma once

class MVR_DATA_INSTANCE;
class MVR_DATA_LOG;
class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;

// What names lead to from an instance down: each null when it has no name or is not there. Null and empty
// names are none.
struct BREQ_NAMED_OBJECTS {
    // The instance may be null.
    explicit BREQ_NAMED_OBJECTS(const MVR_DATA_INSTANCE* instance, const char* signal_set_name,
                                const char* trigger_name = nullptr, const char* log_name = nullptr);

    MVR_DATA_SIGNAL_SET* signal_set = nullptr;
    MVR_DATA_TRIGGER* trigger = nullptr;
    MVR_DATA_LOG* log = nullptr;
    bool are_all_there = false; // whatever was named
};
