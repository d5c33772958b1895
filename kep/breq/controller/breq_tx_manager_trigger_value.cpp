/*
 * Writes trigger and storage qualifier conditions to the members of a bus, either from ready
 * conditions or from a value that the user typed. A typed value is turned into one condition per
 * member, and nothing is written if it can't be read. Both ways end in set_member_conditions() and
 * then bring the symbol of a mnemonics plug-in into line with the new conditions.
 */
#include "breq_messages.h"
#include "breq_tx_manager.h"

#include "value/breq_trigger_value.h"

#include <mvr_data_mnemonics.h>
#include <mvr_data_mnemonics_table.h>
#include <mvr_data_session.h>
#include <mvr_tx_plugin_mnemonics_info.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>

// Members stand directly after their group, so member i is at node + 1 + i. If the counts differ,
// the surplus members or conditions are left out.
bool BREQ_TX_MANAGER::set_member_conditions(const std::vector<MVR_DATA_TRIGGER_CONDITION>& conditions,
                                            int node, int level, int row) {
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
    const int count = std::min(get_child_item_count(node, row), static_cast<int>(conditions.size()));
    bool is_changed = false;
    for (int i = 0; i < count; ++i) {
        const int member = node + 1 + i;
        // Negative levels are the storage qualifiers: -3, -2 and -1 become 0, 1 and 2.
        is_changed |= level < 0 ? trigger->set_storage_qualifier_condition(member, level + 3, conditions[i])
                                : trigger->set_trigger_condition(member, level, conditions[i]);
    }
    return mark_if(is_changed);
}

bool BREQ_TX_MANAGER::set_trigger_conditions(const std::vector<MVR_DATA_TRIGGER_CONDITION>& conditions,
                                             int node, int level, int row) {
    const bool is_changed = set_member_conditions(conditions, node, level, row);
    QString symbol;
    const bool has_symbol =
        get_plugin_trigger_condition_symbol(&symbol, node, level, row) && !symbol.isEmpty();
    // The symbol is cleared because it no longer describes conditions that were set directly. This
    // stands before is_changed so that it isn't skipped when the conditions have changed.
    return (has_symbol && set_plugin_trigger_condition_symbol({}, node, level, row)) || is_changed;
}

bool BREQ_TX_MANAGER::set_trigger_value(const QString& text, int node, int level, int row) {
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
    const MVR_DATA_GROUP_DISPLAY_TYPE radix = trigger->get_node_group_display_type(node);
    const bool is_plugin = radix == MVR_GTYPE_MNEMONICS_PLUG_IN;
    // An empty text removes a plug-in's symbol but leaves the conditions alone.
    if (text.isEmpty()) return is_plugin && set_plugin_trigger_condition_symbol({}, node, level, row);

    BREQ_TRIGGER_VALUE_BUS bus{radix, get_child_item_count(node, row), trigger->is_node_lsb_to_msb(node)};
    std::vector<MVR_DATA_TRIGGER_CONDITION> present;
    for (int member = node + 1; member <= node + bus.width; ++member)
        present.push_back(level < 0 ? trigger->get_storage_qualifier_condition(member, level + 3)
                                    : trigger->get_trigger_condition(member, level));
    // If the present conditions can't be written in the bus's radix, they are shown as bits, and
    // the reader must know this to take the new text the same way.
    bus.is_shown_as_bits = !breq_get_trigger_pattern(present, radix, bus.lsb_to_msb).is_representable;

    const QString pattern = get_symbol_pattern(text, node, trigger);
    bool is_too_wide = false;
    const std::vector<MVR_DATA_TRIGGER_CONDITION> conditions =
        breq_read_trigger_value(text, bus, pattern, &is_too_wide);
    // No conditions means that the text was not understood. Excess width has its own message;
    // otherwise a plug-in may explain the error first, and the general message is the fallback.
    if (conditions.empty()) {
        auto* const info = is_plugin ? trigger->get_mnemonics_plugin_info(node) : nullptr;
        if (is_too_wide)
            tell(breq_msg_obreq_conversion_over_bounds(bus.width));
        else if (!info || !show_plugin_error_msg(info->get_plugin_name()))
            tell(breq_msg_obreq_invalid_value(text.toUtf8()));
        return false;
    }
    bool is_changed = set_member_conditions(conditions, node, level, row);
    QString symbol;
    if (is_plugin) get_plugin_trigger_condition_symbol(&symbol, node, level, row);
    // The typed text is kept as symbol only if a pattern was found for it. A plain number clears
    // the old symbol.
    const QString new_symbol = is_plugin && !pattern.isEmpty() ? text : QString();
    if (symbol != new_symbol) is_changed |= set_plugin_trigger_condition_symbol(new_symbol, node, level, row);
    return is_changed;
}
