/*
 * Puts a layer over a second-generation node list that records edits, narrows which rows they
 * accept, and adds debug ports, connection marks and group links. A typical setter opens a CALL,
 * checks with get_group() or get_signal() that the row holds the right kind of node, and then runs
 * the EDITOR version or changes m_own_tree directly. The EDITOR versions are called by qualified
 * name, which bypasses virtual dispatch and so does not come back to the override here. Rows are
 * those of the editor's own tab, and m_instance_index goes both into the recorder scope and into
 * generated debug port names.
 */
#pragma once

#include "mvr_tx_internal_interfaces.h"
#include "mvr_tx_node_tree_gen1.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_signal_nodes_gen2.h"

#include <algorithm>
#include <memory>
#include <source_location>
#include <string>

// The node list of a first-generation editor: that of the second generation over the tree of its own tab. It
// writes each edit into the script log, links groups, and knows debug ports and unconnected signals.
template <class EDITOR> class MVR_TX_SIGNAL_NODES_GEN1 : public EDITOR {
public:
    using NODE = MVR_TX_NODE_TREE_GEN1::NODE;

    // The mark is a negative one, so a node without it counts as connected, and so does a row that
    // does not exist.
    bool get_connection_status(int row) const override {
        NODE* node = this->get_node(row);
        return !node || !mvr_tx_has_mark(node, "is_unconnected");
    }
    bool is_debug_port(int row) const override {
        NODE* node = this->get_node(row);
        return node && mvr_tx_has_mark(node, "debug_port");
    }
    // The stored name is given only while the port mark is set; a name without the mark yields
    // null.
    const char* get_debug_port_name(int row) const override {
        return is_debug_port(row) ? mvr_tx_get_text(this->get_node(row), "debug_port_name") : nullptr;
    }

    bool set_debug_out(int row, bool on, const char* port_name) override;
    bool set_node_connection_status(int row, bool connected) override;
    bool set_node_name(int row, const char* name) override;
    bool set_group_node_name(int row, const char* name) override;
    bool set_node_alias(int row, const char* alias) override;
    // One past the last type switches over: data to trigger, all else to data.
    bool set_node_capture_type(int row, MVR_DATA_WIRE_CAPTURE_TYPE type) override;
    bool set_node_storage_qualifier_type(int row, bool on) override;
    bool set_node_tap_mode(int row, MVR_DATA_WIRE_TAP_MODE mode) override;
    bool set_node_signal_inverted(int row, bool on) override;
    // These are for groups alone.
    bool set_node_group_display_type(int row, MVR_DATA_GROUP_DISPLAY_TYPE radix) override;
    bool set_node_lsb_to_msb(int row, bool on) override;
    // A table goes with its radix; without one (null or empty) the group is shown as hexadecimal.
    bool set_node_mnemonics_table_name(int row, const char* name) override;
    // Each tab has its own rows: there is nothing to mark.
    bool set_node_is_setup_tab_only(int, bool) override { return true; }
    bool set_node_is_data_tab_only(int, bool) override { return true; }
    bool toggle_node(int row) override;
    bool set_group_signal_type(int row, MVR_DATA_SIGNAL_TYPE type) override;

    // Signals that stand alone.
    bool group_node(int first_row, int last_row, MVR_TX_SIGNAL_NODES::NODE_TYPE* group) override;
    bool ungroup_node(int row) override;
    bool set_group_node_link_type(int row, MVR_DATA_GROUP_LINKING_TYPE mask) override;
    bool link_group_node(int row, MVR_DATA_GROUP_LINKING_TYPE mask) override;
    int move_before_node(int first_row, int last_row, int target_row, bool into_group) override;
    int copy_before_node(int first_row, int last_row, int target_row, bool into_group) override;

    // The CALL is built before the assignment, so the recorder scope is opened under the old index
    // and gets the new one as its argument. Going from 2 to 1 is recorded for instance 2 with
    // argument 1.
    void set_instance_index(int index) override {
        const CALL call(this, "set_instance_index", index);
        m_instance_index = index;
    }

protected:
    // A call in the script log. It is opened before the arguments are looked at: the log has refused calls
    // too.
    class CALL {
    public:
        // Carries the place of the call along with the method name. A string literal converts to
        // it implicitly, and the default argument is then evaluated in the calling method, which
        // makes location point there. A location parameter after the pack in CALL's constructor
        // would keep ARGS from being deduced.
        struct METHOD {
            METHOD(const char* name, std::source_location location = std::source_location::current())
                : name(name)
                , location(location) {}
            const char* name;
            std::source_location location;
        };

        // The fold writes the arguments from left to right, each through the write_arg overload
        // for its type. The object has to be a named local: a temporary would close the scope
        // before the edit runs.
        template <class... ARGS>
        CALL(const MVR_TX_SIGNAL_NODES_GEN1* editor, METHOD method, ARGS... args)
            : m_scope(editor->m_script_recorder, editor->m_instance_index, editor->m_own_tree.is_setup_tab(),
                      method.name, method.location) {
            (m_scope.write_arg(args), ...);
        }

    private:
        MVR_TX_SCRIPT_RECORDER_SCOPE m_scope;
    };

    // The tree goes to EDITOR and is also kept here as a reference of its first-generation type,
    // for calls such as set_debug_port() and link(). The reference owns nothing, so it relies on
    // the base to keep the tree alive.
    template <class... ARGS>
    MVR_TX_SIGNAL_NODES_GEN1(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context,
                             const std::shared_ptr<MVR_TX_NODE_TREE_GEN1>& tree, ARGS... args)
        : EDITOR(context, tree, args...)
        , m_own_tree(*tree)
        , m_script_recorder(context.script_recorder)
        , m_instance_index(context.instance_index) {}

    // A group is known by its children alone, so a node with none is taken for a signal by
    // get_signal().
    NODE* get_group(int row) const { // null when the row has none
        NODE* node = this->get_node(row);
        return node && node->has_child() ? node : nullptr;
    }
    NODE* get_signal(int row) const {
        NODE* node = this->get_node(row);
        return node && !node->has_child() ? node : nullptr;
    }

    // The rows of the signal that has this name or alias.
    MVR_TX_NODE_TREE_GEN1::NODES find_signals(const std::string& name) const {
        // Several rows can match, and they come in row order. An empty name finds nothing, even
        // where a signal's own name or alias is empty. Groups are passed over.
        MVR_TX_NODE_TREE_GEN1::NODES signals;
        for (NODE* node : this->get_rows())
            if (!node->has_child() && !name.empty() &&
                (name == mvr_tx_get_text(node, "name") || name == mvr_tx_get_text(node, "alias")))
                signals.push_back(node);
        return signals;
    }

    MVR_TX_NODE_TREE_GEN1& m_own_tree;

private:
    MVR_TX_SCRIPT_RECORDER* const m_script_recorder;
    // Changed by set_instance_index() alone; debug port names made earlier keep the old number.
    int m_instance_index;
};

// Chooses the port name in three steps: the one given, the stored one if port_name is null, and a
// generated one if the result is empty. An empty port_name therefore skips the stored name. For
// instance 0 and row 3 the generated name is "auto_wdk_debug_out_0_3"; it is built from the row at
// the time of the call and is not adapted here when rows move. Groups and missing rows are
// refused.
template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_debug_out(int row, bool on, const char* port_name) {
    const CALL call(this, "set_debug_out", row, on, port_name);
    NODE* node = get_signal(row);
    if (!node) return false;
    std::string name = port_name ? port_name : mvr_tx_get_text(node, "debug_port_name");
    if (name.empty())
        name = "auto_wdk_debug_out_" + std::to_string(m_instance_index) + "_" + std::to_string(row);
    return m_own_tree.set_debug_port(node, on, name);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_connection_status(int row, bool connected) {
    // As with debug ports, only signals are accepted; a group gives false.
    const CALL call(this, "set_node_connection_status", row, connected);
    NODE* node = get_signal(row);
    return node && m_own_tree.set_connected(node, connected);
}

template <class EDITOR> bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_name(int row, const char* name) {
    const CALL call(this, "set_node_name", row, name);
    // Names the second-generation class and not EDITOR, so an override in EDITOR would be passed
    // over. That version renames a group or a signal depending on whether the node has children.
    return MVR_TX_SIGNAL_NODES_GEN2::set_node_name(row, name);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_group_node_name(int row, const char* name) {
    const CALL call(this, "set_group_node_name", row, name);
    // The check is needed because the second-generation method renames whatever node the row has
    // as a group. It also means that the name is not looked at when the row is no group.
    return get_group(row) && EDITOR::set_group_node_name(row, name);
}

template <class EDITOR> bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_alias(int row, const char* alias) {
    const CALL call(this, "set_node_alias", row, alias);
    return EDITOR::set_node_alias(row, alias);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_capture_type(int row, MVR_DATA_WIRE_CAPTURE_TYPE type) {
    const CALL call(this, "set_node_capture_type", row, type);
    // The CALL above already holds the type as it was passed, so the recorder gets the request to
    // switch and not its outcome. For a missing row get_capture_type() gives the value past the
    // last type, which is not data; the type becomes data and the base then refuses the row.
    if (type > MVR_WTYPE_BOTH)
        type = this->get_capture_type(row) == MVR_WTYPE_DATA ? MVR_WTYPE_TRIGGER : MVR_WTYPE_DATA;
    return EDITOR::set_node_capture_type(row, type);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_storage_qualifier_type(int row, bool on) {
    const CALL call(this, "set_node_storage_qualifier_type", row, on);
    return EDITOR::set_node_storage_qualifier_type(row, on);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_tap_mode(int row, MVR_DATA_WIRE_TAP_MODE mode) {
    const CALL call(this, "set_node_tap_mode", row, mode);
    return EDITOR::set_node_tap_mode(row, mode);
}

template <class EDITOR> bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_signal_inverted(int row, bool on) {
    const CALL call(this, "set_node_signal_inverted", row, on);
    return EDITOR::set_node_signal_inverted(row, on);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_group_display_type(int row,
                                                                   MVR_DATA_GROUP_DISPLAY_TYPE radix) {
    const CALL call(this, "set_node_group_display_type", row, radix);
    // The second-generation version would store a radix on a signal too, so groups are singled out
    // here.
    return get_group(row) && EDITOR::set_node_group_display_type(row, radix);
}

template <class EDITOR> bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_lsb_to_msb(int row, bool on) {
    const CALL call(this, "set_node_lsb_to_msb", row, on);
    return get_group(row) && EDITOR::set_node_lsb_to_msb(row, on);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_node_mnemonics_table_name(int row, const char* name) {
    const CALL call(this, "set_node_mnemonics_table_name", row, name);
    NODE* group = get_group(row);
    if (!group) return false;
    const bool is_named = name && *name;
    // Kept in a variable so that the name and the radix are both written, whatever the first call
    // returns. Going from one table to another may alter the name alone, and is_renamed then still
    // makes the result true.
    const bool is_renamed = m_own_tree.set_presentation(group, "mnemonics", is_named ? name : "");
    // The base version is called by name because the override in this class would open a second
    // CALL inside this one.
    return EDITOR::set_node_group_display_type(row, is_named ? MVR_GTYPE_MNEMONICS : MVR_GTYPE_HEX) ||
           is_renamed;
}

template <class EDITOR> bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::toggle_node(int row) {
    const CALL call(this, "toggle_node", row);
    return EDITOR::toggle_node(row);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_group_signal_type(int row, MVR_DATA_SIGNAL_TYPE type) {
    const CALL call(this, "set_group_signal_type", row, type);
    return EDITOR::set_group_signal_type(row, type);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::group_node(int first_row, int last_row,
                                                  MVR_TX_SIGNAL_NODES::NODE_TYPE* group) {
    const CALL call(this, "group_node", first_row, last_row);
    // The bounds may come in either order: 5 and 3 check rows 3, 4 and 5. One group, group member
    // or missing row in the range refuses the whole call before anything is changed. The base gets
    // the bounds as they were passed.
    for (int row = std::min(first_row, last_row); row <= std::max(first_row, last_row); ++row)
        if (this->get_node_display_type(row) != MVR_DTYPE_STANDALONE_NODE) return false;
    return EDITOR::group_node(first_row, last_row, group);
}

template <class EDITOR> bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::ungroup_node(int row) {
    const CALL call(this, "ungroup_node", row);
    return EDITOR::ungroup_node(row);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::set_group_node_link_type(int row, MVR_DATA_GROUP_LINKING_TYPE mask) {
    NODE* group = get_group(row);
    return group && m_own_tree.set_link_type(group, mask);
}

template <class EDITOR>
bool MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::link_group_node(int row, MVR_DATA_GROUP_LINKING_TYPE mask) {
    const CALL call(this, "link_group_node", row, mask);
    NODE* group = get_group(row);
    // A zero mask is refused here, while set_group_node_link_type() passes it on to the tree.
    return group && mask && m_own_tree.link(group, mask);
}

template <class EDITOR>
int MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::move_before_node(int first_row, int last_row, int target_row,
                                                       bool into_group) {
    const CALL call(this, "move_before_node", first_row, last_row, target_row, into_group);
    return EDITOR::move_before_node(first_row, last_row, target_row, into_group);
}

template <class EDITOR>
int MVR_TX_SIGNAL_NODES_GEN1<EDITOR>::copy_before_node(int first_row, int last_row, int target_row,
                                                       bool into_group) {
    const CALL call(this, "copy_before_node", first_row, last_row, target_row, into_group);
    return EDITOR::copy_before_node(first_row, last_row, target_row, into_group);
}
