/*
 * Builds the signal set and trigger editors of an instance around one shared node tree, connects
 * them, and only then initialises them from the data at hand.
 */
#include "mvr_data_signal_set.h"
#include "mvr_tx_internal_interfaces.h"
#include "mvr_tx_signal_set_gen2.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_undo_manager.h"

MVR_TX_INSTANCE_EDITORS mvr_tx_create_gen2_editors(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context) {
    auto tree = std::make_shared<MVR_TX_NODE_TREE_GEN2>(context.undo_manager, context.change_status,
                                                        context.node_factory, context.node_vec_front);
    auto signal_set = std::make_unique<MVR_TX_SIGNAL_SET_GEN2>(context, tree);
    auto trigger = std::make_unique<MVR_TX_TRIGGER_GEN2>(context, tree, signal_set.get());
    // The two refer to each other, so this link can be set only after both exist, and it is in
    // place before init.
    signal_set->set_tx_trigger(trigger.get());
    // The callback holds a plain pointer and doesn't keep the tree alive, so it must not run after
    // the tree is gone.
    context.undo_manager->set_rebuild_rows([tree = tree.get()] { tree->rows_changed(); });

    if (context.data_signal_set)
        signal_set->init(context.data_signal_set);
    else
        signal_set->init();
    if (context.data_trigger) {
        trigger->init(context.data_trigger);
    } else {
        trigger->init();
        // Without a trigger, the defaults come first and the signal set's setup view is applied
        // after them.
        if (context.data_signal_set) trigger->init(context.data_signal_set->get_setup_view());
    }
    return {std::move(signal_set), std::move(trigger)};
}
