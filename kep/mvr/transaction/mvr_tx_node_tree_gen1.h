#pragma once

#include "mvr_tx_node_tree_gen2.h"

#include <string>

// The first generation has a tree for each tab of an instance, with an order and groups of its own. Both hold
// every signal; the data tab shows those that capture data. What belongs to a wire is set in both trees, and
// what the setup tab gets or loses the data tab gets or loses too. A group may be linked to the one of its
// name in the other tree: then they follow each other.
class MVR_TX_NODE_TREE_GEN1 : public MVR_TX_NODE_TREE_GEN2 {
public:
    MVR_TX_NODE_TREE_GEN1(TAB tab, MVR_TX_UNDO_MANAGER* undo_manager, MVR_TX_CHANGE_STATUS* change_status,
                          MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
                          MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front)
        : MVR_TX_NODE_TREE_GEN2(undo_manager, change_status, node_factory, front)
        , m_is_setup_tab(tab == SETUP_TAB) {}
    // Once, before anything else. Not taken over.
    void set_other(MVR_TX_NODE_TREE_GEN1* other) { m_other = other; }
    MVR_TX_NODE_TREE_GEN1& get_other() const { return *m_other; }
    bool is_setup_tab() const { return m_is_setup_tab; }

    bool is_further_row(NODE*) const override { return !m_is_setup_tab; }
    void clear() override;
    void load_plugin_mnemonics(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* presentation) override;
    // While the data tab is loaded: a row for each signal of the other tree that has none.
    void load_missing_rows();

    bool set_presentation(NODE* node, const char* name, const char* value) override;
    using MVR_TX_NODE_TREE_GEN2::set_wire_value;
    bool set_wire_value(NODE* signal, const char* name, const char* value) override;
    bool rename_signal(NODE* node, const char* name) override;
    // A name that is taken in the setup tab is numbered when the data tab asks for it.
    bool rename_group(NODE* group, const char* name) override;
    bool set_alias(NODE* node, const char* alias) override;

    // For a signal that is there already the data tab gets a further row.
    void append_signal(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode,
                       bool is_shared) override;
    void ungroup(NODE* group) override;
    void move(const NODES& nodes, PLACE place) override;
    void remove(const NODES& nodes) override;
    // Those of the data tab's rows that can go while each signal keeps one.
    NODES get_removable(const NODES& rows) const;

    // The mask says in what a group and the other one follow each other.
    static MVR_DATA_GROUP_LINKING_TYPE get_link_type(NODE* group);
    bool set_link_type(NODE* group, MVR_DATA_GROUP_LINKING_TYPE mask);
    // Groups the same signals in the other tree, and links both groups. False when it has none of them.
    bool link(NODE* group, MVR_DATA_GROUP_LINKING_TYPE mask);

    // The name gets a number when another signal's port has it.
    bool set_debug_port(NODE* signal, bool on, const std::string& name);
    bool set_connected(NODE* signal, bool connected);

protected:
    bool is_plugin_used(const std::string& id) const override;
    void group_goes(NODE* group) override;

private:
    using BASE = MVR_TX_NODE_TREE_GEN2;

    NODE* find_signal(const std::string& name) const; // null when there is none
    NODE* find_linked_group(NODE* group, int mask = MVR_LINK_ALL) const;
    void add_further_row(NODE* signal);
    NODE* create_row(NODE* signal) const;
    int count_rows(const std::string& signal) const; // that the data tab shows
    void set_order(NODE* group, NODE* model);

    const bool m_is_setup_tab;
    MVR_TX_NODE_TREE_GEN1* m_other = nullptr;
};
