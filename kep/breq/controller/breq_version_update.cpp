/*
 * Brings the instances of a session up to the current version after asking the user. Before
 * anything is changed, it reports triggers that rely on incremental routing. Afterwards, it marks
 * the advanced trigger levels as modified so that their conditions are compiled again.
 */
#include "breq_version_update.h"

#include "breq_messages.h"

#include <algorithm>
#include <mvr_data_instance.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>

namespace {

// The session is asked for one index after the other until it gives null; the size of the list is
// the next index.
std::vector<MVR_TX_INSTANCE*> get_instances(const MVR_TX_SESSION& session) {
    std::vector<MVR_TX_INSTANCE*> instances;
    while (MVR_TX_INSTANCE* instance = session.get_instance_at(static_cast<int>(instances.size()), true))
        instances.push_back(instance);
    return instances;
}

// Incremental routing of the analyzer is gone since: tells of each trigger that uses it.
bool report_incremental_route(const MVR_TX_SESSION& session, const MVR_DATA_INSTANCE& instance) {
    if (!instance.is_incremental_route_available()) return false;
    const MVR_DATA_SIGNAL_SET* temporary = instance.get_global_signal_set();
    const MVR_DATA_TRIGGER* shown = temporary ? temporary->get_global_trigger() : nullptr;
    // The trigger of the global signal set counts only while logging from the window is off. It
    // sets the result but gets no message of its own, unlike the triggers in the loop.
    bool is_used = !session.is_gui_logging_enabled() && shown && shown->is_using_incremental_route();
    for (int i = 0; i < instance.get_num_signal_sets(); ++i) {
        const MVR_DATA_SIGNAL_SET* set = instance.get_signal_set_at(i);
        for (int j = 0; j < set->get_num_triggers(); ++j) {
            const MVR_DATA_TRIGGER* trigger = set->get_trigger_at(j);
            if (!trigger->is_using_incremental_route()) continue;
            breq_msg_wbreq_old_incremental_route_used_sys(instance.get_name(), set->get_name(),
                                                          trigger->get_name())
                ->post();
            is_used = true;
        }
    }
    return is_used;
}

} // namespace

// True as soon as one instance was made by a newer version; false for a session without instances.
bool breq_is_newer_version(const MVR_TX_SESSION& session) {
    return std::ranges::any_of(get_instances(session), &MVR_TX_INSTANCE::is_newer_version);
}

void breq_update_version(MVR_TX_SESSION* session) {
    const std::vector<MVR_TX_INSTANCE*> instances = get_instances(*session);
    // The question is asked only if some instance isn't current. A session without instances
    // passes the test and is left alone, and any answer but yes leaves everything as it was.
    if (std::ranges::all_of(instances, &MVR_TX_INSTANCE::is_current_version) ||
        breq_msg_ynbreq_update_version()->prompt() != MSG_PROMPT::MSG_VALUE_YES)
        return;
    bool is_route_used = false;
    // The reports must come before the update, while the instances still hold their old state.
    // With |=, each instance is reported even after a first one was found.
    for (const MVR_TX_INSTANCE* instance : instances)
        is_route_used |= report_incremental_route(*session, *instance->get_data_instance());
    if (is_route_used) breq_msg_obreq_old_incremental_route_used()->prompt();
    // All instances are updated, including those that were already current.
    for (MVR_TX_INSTANCE* instance : instances)
        instance->update_to_current_version();
    if (is_route_used) session->refresh_after_version_upgrade();
    // Drawn conditions are compiled for the new version.
    for (int i = 0; MVR_TX_TRIGGER* trigger = session->get_trigger_at(i, true); ++i)
        for (int level = 0; level < trigger->get_trigger_level(); ++level)
            if (trigger->get_trigger_level_type(level) == MVR_LTYPE_ADVANCED)
                trigger->set_trigger_level_adv_condition_modified(level, true, true);
}
