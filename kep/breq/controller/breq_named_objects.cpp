/*
 * Walks from an instance to a signal set, trigger and log by name, going further only while the
 * step before found something.
 */
#include "breq_named_objects.h"

#include <mvr_data_instance.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>

BREQ_NAMED_OBJECTS::BREQ_NAMED_OBJECTS(const MVR_DATA_INSTANCE* instance, const char* signal_set_name,
                                       const char* trigger_name, const char* log_name) {
    const auto is_name = [](const char* name) { return name && *name; };
    if (instance && is_name(signal_set_name)) signal_set = instance->find_signal_set(signal_set_name);
    if (signal_set && is_name(trigger_name)) trigger = signal_set->find_trigger(trigger_name);
    if (trigger && is_name(log_name)) log = trigger->find_log(log_name);
    // A trigger name given without a signal set name leaves this false, since the trigger is not
    // looked up.
    are_all_there = instance && is_name(signal_set_name) == (signal_set != nullptr) &&
                    is_name(trigger_name) == (trigger != nullptr) && is_name(log_name) == (log != nullptr);
}
