#pragma once

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_SIGNAL_VIEW_NODE;
class MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE;
class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE;
class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_PLUGIN_MNEMONICS_INFO_SET;

// Makes nodes of what the presentation of a signal set holds. Groups do not nest: what stands below the
// members of a group becomes members too.
class MVR_TX_NODE_READER {
public:
    using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

    // Nothing is taken over. Without a set of plug-in settings those that stand in a view are left out.
    MVR_TX_NODE_READER(MVR_DATA_SIGNAL_SET* signal_set, MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
                       MVR_TX_PLUGIN_MNEMONICS_INFO_SET* plugins)
        : m_signal_set(signal_set)
        , m_node_factory(node_factory)
        , m_plugins(plugins) {}

    // Each gives the first of new nodes that follow each other; null when there are none.
    NODE* read_tree(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* tree);
    NODE* read_setup_view();
    // Captured signals alone, marked as nodes of the data tab.
    NODE* read_data_view();

private:
    class SIBLINGS;

    void read_elements(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* parent, SIBLINGS& siblings);
    void read_view(MVR_DATA_SIGNAL_VIEW_NODE first, SIBLINGS& siblings, bool is_data_view);
    bool read_net(NODE* node, MVR_DATA_SIGNAL_VIEW_NODE& net, bool is_data_view); // false: not to be shown
    void read_bus(NODE* node, MVR_DATA_SIGNAL_VIEW_NODE& bus);

    MVR_DATA_SIGNAL_SET* m_signal_set;
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory;
    MVR_TX_PLUGIN_MNEMONICS_INFO_SET* m_plugins;
};
