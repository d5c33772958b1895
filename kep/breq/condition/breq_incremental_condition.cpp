/*
 * Walks the rows of a trigger and builds two parallel texts, a condition letter and a quoted name
 * for each accepted row, at one level of either the normal or the power-up trigger.
 */
#include "condition/breq_incremental_condition.h"

#include "condition/breq_object_values.h"

#include <mvr_condition_letter.h>
#include <mvr_tx_trigger.h>

BREQ_INCREMENTAL_CONDITION breq_get_incremental_condition(MVR_TX_TRIGGER* trigger, int level, bool power_up) {
    BREQ_INCREMENTAL_CONDITION result;
    const bool shown_view = trigger->is_power_up_trigger_view();
    // The view is state of the trigger itself, so it is switched only for the loop and put back
    // before returning; the loop must not return early.
    trigger->set_power_up_trigger_view(power_up);
    for (int row = 0; row < trigger->get_node_count(); ++row) {
        const MVR_DATA_NODE_DISPLAY_TYPE type = trigger->get_node_display_type(row);
        if (type == MVR_DTYPE_EXPAND_GROUP_NODE || type == MVR_DTYPE_COLLAPSE_GROUP_NODE) continue;
        if (trigger->get_tap_mode(row) == MVR_MTYPE_CLASSIC_TAP) continue;
        if (!(trigger->get_capture_type(row) & MVR_WTYPE_TRIGGER)) continue;
        result.pattern += mvr_get_condition_letter(trigger->get_trigger_condition(row, level));
        if (!result.nodes.isEmpty()) result.nodes += ',';
        result.nodes += breq_quote_name(QString::fromUtf8(trigger->get_node_name(row)));
    }
    trigger->set_power_up_trigger_view(shown_view);
    return result;
}
