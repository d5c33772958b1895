#pragma once

#include "mvr_tx_editor.h"

class MVR_DATA_SIGNAL_SET;
class MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE;
class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE;
class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;
class MVR_TX_NODE_NAME_CLAIMS;
class MVR_TX_PLUGIN_MNEMONICS_INFO_SET;
class MVR_TX_TRIGGER_GEN2_NODE_NAME_SET;

// Keeps the node tree of an instance and its signal set in step. The tree is saved in the `presentation`
// element; the signal set's two views are made from it. Without a saved tree they say what the tabs show.
class MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION : public MVR_TX_EDITOR_ABSTRACT {
public:
    // Nothing is taken over. The adapter stands for the signal set's `presentation` element. The plug-in
    // settings, loaded before the tree, may be null.
    MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION(
        MVR_DATA_SIGNAL_SET* signal_set, MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names,
        MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
        MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
        MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* node_vec_front,
        MVR_TX_PLUGIN_MNEMONICS_INFO_SET* plugins = nullptr);

    // Replaces the tree and the names. Every wire gets a node, and no two nodes claim one name.
    void load() override;
    void commit() override;

protected:
    using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

    // What a loaded tree may lack: unique names, a node for each wire, and what the wires say.
    void complete_tree();
    void refresh_wire_attributes(NODE* front) const;

    MVR_DATA_SIGNAL_SET* const m_signal_set;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* const m_xml_presentation;
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* const m_node_factory;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* const m_node_vec_front;
    MVR_TX_PLUGIN_MNEMONICS_INFO_SET* const m_plugins;

private:
    void add_data_view(NODE* first);
    void make_names_unique(MVR_TX_NODE_NAME_CLAIMS& claims);
    void remove_duplicate(NODE* node, MVR_TX_NODE_NAME_CLAIMS& claims);
    void remove(NODE* node);
    void add_missing_nodes(MVR_TX_NODE_NAME_CLAIMS& claims);

    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* m_names;
};
