#pragma once

#include "mvr_data_global_enum.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_plugin_mnemonics_info_set.h"
#include "mvr_tx_trigger_gen2_node_name_set.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class MVR_TX_CHANGE_STATUS;
class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;
class MVR_TX_UNDO_MANAGER;

// The signals and groups of an analyzer instance, which its signal-set editor and its trigger editor show in
// two tabs. Edits are steps of the open action; they keep the names in use, the rows and the wire widths in
// step. A group always has a member, and groups do not nest.
class MVR_TX_NODE_TREE_GEN2 {
public:
    using NODE = MVR_TX_GENERIC_NODE_INTERFACE;
    using NODES = std::vector<NODE*>;
    enum TAB { SETUP_TAB, DATA_TAB };

    // Where nodes go: behind `after`, or else before `before`.
    struct PLACE {
        NODE* after = nullptr;
        NODE* before = nullptr;
    };

    struct WIDTHS {
        int data = 0;
        int trigger = 0;
        int storage_qualifier = 0;
    };

    // Nothing is taken over.
    MVR_TX_NODE_TREE_GEN2(MVR_TX_UNDO_MANAGER* undo_manager, MVR_TX_CHANGE_STATUS* change_status,
                          MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
                          MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front);
    virtual ~MVR_TX_NODE_TREE_GEN2() = default;
    MVR_TX_NODE_TREE_GEN2(const MVR_TX_NODE_TREE_GEN2&) = delete;
    MVR_TX_NODE_TREE_GEN2& operator=(const MVR_TX_NODE_TREE_GEN2&) = delete;

    MVR_TX_UNDO_MANAGER* get_undo_manager() const { return m_undo_manager; }
    MVR_TX_CHANGE_STATUS* get_change_status() const { return m_change_status; }
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* get_node_factory() const { return m_node_factory; }
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* get_front_holder() const { return m_front; }
    NODE* get_front() const;
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET& get_names() { return m_names; }
    const MVR_TX_TRIGGER_GEN2_NODE_NAME_SET& get_names() const { return m_names; }

    // The settings of the groups that a plug-in shows; replaced by every load.
    MVR_TX_PLUGIN_MNEMONICS_INFO_SET* get_plugin_mnemonics() const { return m_plugin_mnemonics.get(); }
    // Null: none. Before the nodes, which may bring further ones.
    virtual void load_plugin_mnemonics(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* presentation);
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* find_plugin(NODE* group) const; // null when the group has none

    // --- what the tree shows; read anew only after it changed ---

    const NODES& get_rows(TAB tab) const;
    const WIDTHS& get_widths() const;
    // One node for each wire that the tree asks for: the signals of the setup tab, and those that only the
    // data tab has.
    NODES get_signals() const;
    bool has_signal(const std::string& name) const; // in the setup tab
    // Whether the node is a row that the data tab has besides the signal's own.
    virtual bool is_further_row(NODE* signal) const;
    void rows_changed();
    void rows_changed(TAB tab) { m_is_fresh[tab] = false; }
    void inputs_changed(); // what some signal is captured or used for
    // Whether signals or their conditions changed since the last call.
    bool take_changed_mark();
    void set_changed_mark() { m_is_changed = true; }
    // Before loading: empties the tree, the names and the undo history.
    virtual void clear();
    // After loading: the undo history and the flags of node changes.
    void forget_changes();

    // --- values ---

    // True when the value changed, which is a step then.
    bool set_value(NODE* node, const char* name, const char* value);
    bool set_value(NODE* node, const char* name, bool value);
    // The same for what is only shown.
    virtual bool set_presentation(NODE* node, const char* name, const char* value);
    // The same for all appearances of a signal.
    bool set_signal_value(NODE* node, const char* name, const char* value);
    // For what belongs to the wire, whichever tab shows it.
    virtual bool set_wire_value(NODE* signal, const char* name, const char* value);
    bool set_wire_value(NODE* signal, const char* name, bool value);
    // Raises the flag for a change of a signal's use, by the way the signal is tapped.
    void raise_signal_flag(NODE* node);
    // Gives all nodes of that name the new one. False when the name is taken or the old one is shared.
    virtual bool rename_signal(NODE* node, const char* name);
    virtual bool rename_group(NODE* group, const char* name);
    virtual bool set_alias(NODE* node, const char* alias); // empty: none; false when it is taken
    bool set_data_tab_only(NODE* node, bool on);           // a group follows its members, else false

    // --- structure ---

    // A new last signal, used for all that there is. Where the name is taken and not shared, it is a further
    // row of the data tab.
    virtual void append_signal(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode,
                               bool is_shared);
    // Makes top-level nodes, from the first to the last, a group. Groups among them are dissolved.
    void group(NODE* first, NODE* last);
    virtual void ungroup(NODE* group);
    // Groups that land in a group are dissolved.
    virtual void move(const NODES& nodes, PLACE place);
    // What the setup tab loses leaves the data tab too.
    virtual void remove(const NODES& nodes);
    // Puts a new node into the tree; the next one goes behind it.
    void put(NODE* node, PLACE& place);
    void append_member(NODE* group, NODE* member);

protected:
    static NODES get_members(NODE* group);
    // All signals of that name. They stand for one wire, so what belongs to the wire is the same on each.
    NODES& get_appearances(const std::string& name) const;
    // Gives all signals of that name the new one.
    void rename_appearances(const std::string& old_name, const char* name);
    std::string make_free_name(const std::string& wanted) const;
    void append_row(NODE* node); // a new last top-level node
    // Makes the nodes members of a new group that stands where the first of them stood.
    NODE* make_group(const NODES& members);
    // Whether a group names these settings.
    virtual bool is_plugin_used(const std::string& id) const;
    // It is deleted, or has lost its last member.
    virtual void group_goes(NODE*) {}

    std::shared_ptr<MVR_TX_PLUGIN_MNEMONICS_INFO_SET> m_plugin_mnemonics;

private:
    struct REMOVAL;

    NODE* find_last_top_level_node() const;
    NODE* create_signal(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode) const;
    void remove_from_rows(const REMOVAL& removal);
    void free_signal_name(const char* name);
    // A group that only the data tab had may have got signals of the setup tab, where names are unique.
    void show_in_setup_tab(NODE* group);
    void lose_signal(NODE* signal, REMOVAL& removal);
    void lose_group(NODE* group, REMOVAL& removal);
    void take_out(NODE* node, REMOVAL& removal);
    void remove_copies(REMOVAL& removal);
    void remove_what_is_empty(REMOVAL& removal);

    // A name is held by one node of the setup tab, a shared one by several. Nodes that only the data tab
    // shows hold none.
    void hold_name(const char* name, bool is_shared);
    void release_name(const char* name);
    void release_names(NODE* node);

    MVR_TX_UNDO_MANAGER* m_undo_manager;
    MVR_TX_CHANGE_STATUS* m_change_status;
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* m_front;
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET m_names;
    MVR_TX_SIMPLE_GENERIC_NODE_FACTORY m_plugin_node_factory;

    mutable NODES m_rows[2]; // by tab
    mutable bool m_is_fresh[2] = {};
    mutable WIDTHS m_widths;
    mutable bool m_is_widths_fresh = false;
    mutable std::unordered_map<std::string, NODES> m_appearances; // by name
    mutable bool m_is_appearances_fresh = false;
    bool m_is_changed = false;
};
