#pragma once

#include "mvr_tx_editor.h"

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_SIGNAL_VIEW_NODE;
class MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE;
class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE;
class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;
class MVR_TX_NODE_NAME_CLAIMS;
class MVR_TX_TRIGGER_GEN2_NODE_NAME_SET;

// Keeps the node tree of an instance and its signal set in step. The tree is saved in the `presentation`
// element; the signal set's two views are made from it.
class MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION : public MVR_TX_EDITOR_ABSTRACT {
public:
    // Nothing is taken over. The adapter stands for the signal set's `presentation` element.
    MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION(
        MVR_DATA_SIGNAL_SET* signal_set, MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names,
        MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
        MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
        MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* node_vec_front);

    // Replaces the tree and the names. Every wire gets a node, and no two nodes claim one name.
    void load() override;
    void commit() override;

private:
    using NODE = MVR_TX_GENERIC_NODE_INTERFACE;
    class SIBLINGS;

    void build_from_elements(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* parent, SIBLINGS& siblings);
    void build_from_view(MVR_DATA_SIGNAL_VIEW_NODE first, SIBLINGS& siblings);
    void read_wire(NODE* node, MVR_DATA_SIGNAL_VIEW_NODE& net);
    void make_names_unique(MVR_TX_NODE_NAME_CLAIMS& claims);
    void remove_duplicate(NODE* node, MVR_TX_NODE_NAME_CLAIMS& claims);
    void remove(NODE* node);
    void add_missing_nodes(MVR_TX_NODE_NAME_CLAIMS& claims);
    void refresh_wire_attributes();

    MVR_DATA_SIGNAL_SET* m_signal_set;
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* m_names;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* m_xml_presentation;
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* m_node_vec_front;
};
