#pragma once

#include "mvr_tx_editor_signal_nodes_gen2_presentation.h"

class MVR_TX_NODE_TREE_GEN1;

// The same for the two trees of the first generation: each is saved as the view of its tab alone. A tree that
// the second generation has saved goes, or it would come back with it.
class MVR_TX_EDITOR_SIGNAL_NODES_GEN1_PRESENTATION : public MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION {
public:
    // The trees have loaded their plug-in settings.
    MVR_TX_EDITOR_SIGNAL_NODES_GEN1_PRESENTATION(MVR_DATA_SIGNAL_SET* signal_set,
                                                 MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
                                                 MVR_TX_NODE_TREE_GEN1& setup_tab);

    void load() override;
    void commit() override;

private:
    MVR_TX_NODE_TREE_GEN1& m_data_tab;
};
