/*
 * Builds the signal set and trigger editors of an instance, wires them to each other and to their
 * node trees, and then loads them from the model. The first generation has one tree for each tab,
 * the second a single tree that both editors share. Wiring comes before loading, so both editors
 * are fully connected when init() runs.
 */
#include "mvr_data_signal_set.h"
#include "mvr_tx_internal_interfaces.h"
#include "mvr_tx_signal_set_gen1.h"
#include "mvr_tx_trigger_gen1.h"
#include "mvr_tx_undo_manager.h"

namespace {

void load(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context, const MVR_TX_INSTANCE_EDITORS& editors) {
    if (context.data_signal_set)
        editors.signal_set->init(context.data_signal_set);
    else
        editors.signal_set->init();
    if (context.data_trigger) {
        editors.trigger->init(context.data_trigger);
    } else {
        // The order matters: init() makes an empty trigger, and the view then adds the node list.
        // The other way round the list would be lost.
        editors.trigger->init();
        if (context.data_signal_set) editors.trigger->init(context.data_signal_set->get_setup_view());
    }
}

} // namespace

MVR_TX_INSTANCE_EDITORS mvr_tx_create_gen1_editors(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context) {
    auto setup_tab = std::make_shared<MVR_TX_NODE_TREE_GEN1>(MVR_TX_NODE_TREE_GEN1::SETUP_TAB,
                                                             context.undo_manager, context.change_status,
                                                             context.node_factory, context.node_vec_front);
    auto data_tab = std::make_shared<MVR_TX_NODE_TREE_GEN1>(
        MVR_TX_NODE_TREE_GEN1::DATA_TAB, context.undo_manager, context.change_status,
        context.data_node_factory, context.data_node_vec_front);
    // The trees know each other by raw pointer; shared pointers in both directions would keep them
    // alive forever.
    setup_tab->set_other(data_tab.get());
    data_tab->set_other(setup_tab.get());
    auto signal_set = std::make_unique<MVR_TX_SIGNAL_SET_GEN1>(context, data_tab);
    auto trigger = std::make_unique<MVR_TX_TRIGGER_GEN1>(context, setup_tab, signal_set.get());
    // The trigger's constructor needs the signal set, so the link back can only be set afterwards.
    signal_set->set_tx_trigger(trigger.get());
    // The callback holds raw pointers and does not keep the trees alive, so it must not run once
    // the editors are gone.
    context.undo_manager->set_rebuild_rows([setup_tab = setup_tab.get(), data_tab = data_tab.get()] {
        setup_tab->rows_changed();
        data_tab->rows_changed();
    });
    // Moving the unique pointers leaves the editors at their addresses, so the links made above
    // stay valid.
    MVR_TX_INSTANCE_EDITORS editors{std::move(signal_set), std::move(trigger)};
    load(context, editors);
    return editors;
}

MVR_TX_INSTANCE_EDITORS mvr_tx_create_gen2_editors(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context) {
    auto tree = std::make_shared<MVR_TX_NODE_TREE_GEN2>(context.undo_manager, context.change_status,
                                                        context.node_factory, context.node_vec_front);
    auto signal_set = std::make_unique<MVR_TX_SIGNAL_SET_GEN2>(context, tree);
    auto trigger = std::make_unique<MVR_TX_TRIGGER_GEN2>(context, tree, signal_set.get());
    signal_set->set_tx_trigger(trigger.get());
    context.undo_manager->set_rebuild_rows([tree = tree.get()] { tree->rows_changed(); });
    MVR_TX_INSTANCE_EDITORS editors{std::move(signal_set), std::move(trigger)};
    load(context, editors);
    return editors;
}
