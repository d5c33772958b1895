// Writing the editor back into the model.

#include "mvr_data_instance.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_string_pair_vec.h"
#include "mvr_data_trigger.h"
#include "mvr_data_trigger_adv_tree_obj.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_editor_basic_conditions.h"
#include "mvr_tx_editor_trigger_in_out.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_instance.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_session.h"
#include "mvr_tx_signal_set_gen2.h"
#include "mvr_tx_tree_object.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_wire_lookup.h"
#include "mvr_xml.h"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <tuple>
#include <utility>
#include <zyl_msg.h>

namespace {

// Copies the editor's objects depth first. Attributes are written before the children, and
// children are appended by rising index, so their order is kept. The object must not be null.
void build_data_object_tree(MVR_DATA_TRIGGER_ADV_TREE_OBJ target, MVR_TX_TREE_OBJECT* object) {
    MVR_DATA_STRING_PAIR_VEC attributes;
    object->get_attributes(&attributes);
    target.set_attributes(&attributes);
    for (int i = 0; i < object->get_child_count(); ++i)
        build_data_object_tree(target.append_child(), object->get_child_object(i));
}

// The same walk for a condition that exists only as saved objects, because no editor was opened
// for its level.
void build_data_object_tree(MVR_DATA_TRIGGER_ADV_TREE_OBJ target, const MVR_TX_SAVED_OBJECT& object) {
    target.set_attributes(&object.m_attributes);
    for (const MVR_TX_SAVED_OBJECT& child : object.m_children)
        build_data_object_tree(target.append_child(), child);
}

} // namespace

// Without a signal set the trigger is merely let go. Otherwise a trigger is chosen, then looks,
// settings, levels, flow control and object trees are written to it. Levels come before the trees,
// which are addressed by level index, and the name maps are rebuilt before load_expressions, since
// compiling resolves names through them.
bool MVR_TX_TRIGGER_GEN2::commit(MVR_DATA_SIGNAL_SET* signal_set, bool discard_unlogged) {
    m_trigger_in.set_committed();
    m_trigger_out.set_committed();
    if (!signal_set) {
        m_data_trigger = nullptr;
        return true;
    }
    const bool is_new = choose_data_trigger(signal_set, discard_unlogged);
    // Null is possible here: is_data_trigger_kept accepts having no trigger as long as nothing
    // about it has changed.
    if (!m_data_trigger) return true;

    commit_looks_of_capture(signal_set);
    commit_looks(signal_set);
    commit_trigger_in_out(signal_set);
    if (signal_set->get_instance()->is_wendrak_hdl_node())
        m_data_trigger->set_crc_value(m_inherited_crc_value);
    commit_settings();
    // is_new makes commit_levels append each level before writing to it.
    commit_levels(TRIGGER_LEVEL, is_new);
    commit_levels(STORAGE_QUALIFIER_LEVEL, is_new);
    MVR_TX_EDITOR_TRANSITIONAL_STORAGE_QUALIFIER(m_data_trigger, m_tree->get_front_holder(),
                                                 "is_transition_enabled", "pwr_is_transition_enabled")
        .commit();
    commit_flow_control();
    commit_level_trees(TRIGGER_LEVEL);
    commit_level_trees(STORAGE_QUALIFIER_LEVEL);
    m_data_trigger->finalize_triggers();
    update_name_index_maps();
    // Conditions on new signals compile only now.
    load_expressions(TRIGGER_LEVEL);
    load_expressions(STORAGE_QUALIFIER_LEVEL);
    // Left set, this flag would make is_data_trigger_kept refuse at the next commit and a further
    // trigger would be created.
    m_is_signal_set_committed = false;
    return true;
}

// ---- The trigger to write to. An old one may hold logs, which belong to the conditions they were taken
// with.

bool MVR_TX_TRIGGER_GEN2::choose_data_trigger(MVR_DATA_SIGNAL_SET* signal_set, bool discard_unlogged) {
    // Returns true if a trigger was created, which tells commit that its levels have yet to be
    // appended.
    if (is_data_trigger_kept(signal_set)) return false;
    // The old trigger is removed only if the caller allows it, it belongs to this very signal set
    // and it holds no logs. Otherwise it stays in the model beside the new one.
    if (m_data_trigger && discard_unlogged && m_data_trigger->get_signal_set() == signal_set &&
        !m_data_trigger->has_logs()) {
        // The local pointer is needed because forget_data_trigger clears the member. The name has
        // to be read before remove, so the two calls cannot be swapped.
        MVR_DATA_TRIGGER* old_trigger = m_data_trigger;
        forget_data_trigger();
        old_trigger->remove();
    }
    // Without a name from the user null is passed. m_name is cleared afterwards so that no later
    // trigger gets the same name again.
    m_data_trigger = signal_set->create_trigger(m_name.empty() ? nullptr : m_name.c_str(), false);
    m_name.clear();
    m_create_new_trigger = false;
    m_session->set_undoable_modified_flag();
    return true;
}

// Changed conditions, expressions or flow control always ask for a new trigger, even if the old
// one has no logs. So does a signal set committed just before.
bool MVR_TX_TRIGGER_GEN2::is_data_trigger_kept(const MVR_DATA_SIGNAL_SET* signal_set) const {
    const MVR_TX_CHANGE_STATUS& status = *get_change_status();
    if (m_create_new_trigger || m_is_signal_set_committed || status.is_raised(MVR_TX_CHANGE_TRIGGER_FULL) ||
        status.is_raised(MVR_TX_CHANGE_TRIGGER_CONDITIONS) ||
        status.is_raised(MVR_TX_CHANGE_ADV_CONDITION_FULL) || status.is_raised(MVR_TX_CHANGE_FLOW_CONTROL))
        return false;
    // With no trigger at hand, true means that none needs to be created.
    if (!m_data_trigger) return !status.is_trigger_changed();
    // Mere settings may be written into the present trigger, but not once it has logs. Its signal
    // set and number of levels must match as well.
    return m_data_trigger->get_signal_set() == signal_set &&
           m_data_trigger->get_event_levels() == get_trigger_level() &&
           !(status.is_raised(MVR_TX_CHANGE_TRIGGER_SETTINGS) && m_data_trigger->has_logs());
}

// What the user called a trigger goes over to the one that takes its place.
void MVR_TX_TRIGGER_GEN2::forget_data_trigger() {
    // An automatic name is not carried over; m_name then keeps the value it had.
    if (m_data_trigger && !MVR_DATA_MANAGER::is_automatic_name(m_data_trigger->get_name()))
        m_name = m_data_trigger->get_name();
    m_data_trigger = nullptr;
}

// ---- Nodes and settings

void MVR_TX_TRIGGER_GEN2::commit_wire_settings(MVR_DATA_SIGNAL_SET* signal_set) const {
    std::vector<std::pair<MVR_DATA_SIGNAL_WIRE*, std::string>> changed; // aliases
    // Only values that differ are written. A wanted name without a wire in this set is skipped,
    // since wires are created in commit_signal_set alone.
    for (const auto& [name, wanted] : get_wires()) {
        MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(*signal_set, name.c_str());
        if (!wire) continue;
        if (!wanted.has_debug_port_of(*wire))
            wire->set_debug_port(wanted.debug_port.has_value(), mvr_c_str(wanted.debug_port));
        if (wire->get_connection_status() != wanted.is_connected)
            wire->set_connection_status(wanted.is_connected);
        // A null alias of the wire is read as an empty one, so a wire without an alias does not
        // show up as changed when none is wanted.
        if (wanted.alias != (wire->get_alias() ? wire->get_alias() : ""))
            changed.emplace_back(wire, wanted.alias);
    }
    // The new aliases are handed over together after the loop, so the set sees the whole renaming
    // at once, as when two wires swap their aliases.
    signal_set->rename_signal_aliases(changed);
}

// The shown capture may be one of a former signal set. It goes on looking as it does now.
void MVR_TX_TRIGGER_GEN2::commit_looks_of_capture(const MVR_DATA_SIGNAL_SET* signal_set) {
    MVR_DATA_SIGNAL_SET* const shown = m_tx_signal_set->get_sampled_signal_set();
    // Nothing to do without a capture, when its set is the one that commit writes anyway, or when
    // the set is gone.
    if (!shown || shown == signal_set || shown->is_gone()) return;
    bool is_full = false;
    bool is_trevalin = false;
    // check_wires serves as a comparison here, not as a question about compiling. Any raised flag
    // means that the capture has other wires than the editor, and its looks are then left alone.
    check_wires(*shown, &is_full, &is_trevalin);
    if (!is_full && !is_trevalin) commit_looks(shown);
}

// Writes wire settings, node looks and mnemonics into the given set, which need not be the one
// being committed. The last two share one adapter for the presentation in the set's document.
void MVR_TX_TRIGGER_GEN2::commit_looks(MVR_DATA_SIGNAL_SET* signal_set) {
    commit_wire_settings(signal_set);
    MVR_TX_EDITOR_XML_DOM_ADAPTER presentation(signal_set->get_dom_doc(),
                                               signal_set->get_presentation_dom_node());
    create_node_editor(signal_set, &presentation)->commit();
    m_tree->inputs_changed();
    m_tree->get_plugin_mnemonics()->set_xml_presentation(&presentation);
    m_tree->get_plugin_mnemonics()->commit();
    // The adapter is a local variable, so the mnemonics must give up their pointer to it before
    // this method returns.
    m_tree->get_plugin_mnemonics()->set_xml_presentation(nullptr);
}

void MVR_TX_TRIGGER_GEN2::commit_trigger_in_out(MVR_DATA_SIGNAL_SET* signal_set) {
    // This has to be asked before the trigger-out editor commits below, while the signal set can
    // still be compared with the wanted state.
    if (m_tx_signal_set->is_trigger_out_changed(*signal_set)) signal_set->forget_crc_values();
    MVR_TX_EDITOR_XML_DOM_ADAPTER presentation(signal_set->get_dom_doc(),
                                               signal_set->get_presentation_dom_node());
    MVR_TX_EDITOR_TRIGGER_IN(m_data_trigger, &m_trigger_in, &presentation, &m_trigger_in_node_factory)
        .commit();
    MVR_TX_EDITOR_TRIGGER_OUT(m_data_trigger, &m_trigger_out, &presentation, &m_trigger_out_node_factory)
        .commit();
}

void MVR_TX_TRIGGER_GEN2::commit_settings() {
    MVR_DATA_TRIGGER& trigger = *m_data_trigger;
    // Later nodes have one buffer layout for both triggers.
    const bool has_power_up_layout =
        m_tx_instance->get_effective_version() < MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;
    // Writes the normal copy, then the power-up copy, and reads each value back. Afterwards
    // m_settings equals the model, so a value that the model adjusted does not look like a new
    // edit in the next check.
    for (const bool power_up : {false, true}) {
        trigger.set_trigger_position(m_settings.m_trigger_position[power_up], power_up);
        trigger.set_storage_qualifier_disabled(m_settings.m_is_storage_qualifier_disabled[power_up],
                                               power_up);
        // For nodes of the current version or later, segment size and trigger type are written for
        // the normal copy only. The power-up values are then just read back below, so whatever the
        // editor held for them is replaced by the model's.
        if (!power_up || has_power_up_layout) {
            trigger.set_segment_size(m_settings.m_segment_size[power_up], power_up);
            trigger.set_trigger_type(m_settings.m_trigger_type[power_up], power_up);
        }
        // The model may have taken another value.
        m_settings.m_trigger_position[power_up] = trigger.get_trigger_position(power_up);
        m_settings.m_segment_size[power_up] = trigger.get_segment_size(power_up);
        m_settings.m_trigger_type[power_up] = trigger.get_trigger_type(power_up);
    }
    trigger.set_attribute_mem_mode(m_settings.m_is_attribute_mem_mode);
    trigger.set_power_up_mode(m_settings.m_is_power_up_trigger_mode);
    trigger.set_storage_qualifier_type(m_settings.m_storage_qualifier_mode);
    trigger.set_storage_qualifier_gap_record(m_settings.m_is_storage_qualifier_gap_record);
    trigger.set_port_is_pin(m_settings.m_is_storage_qualifier_port_invalid);
    // The tap mode tells the model what kind of signal the port is: probe-only for a post-fitting
    // one, classic otherwise.
    trigger.set_port_name(m_settings.m_storage_qualifier_port.c_str(),
                          m_settings.m_is_storage_qualifier_port_post_fitting ? MVR_MTYPE_PROBEONLY_TAP
                                                                              : MVR_MTYPE_CLASSIC_TAP);
}

// Writes the mode, then the programs, then flags and counters, and finally takes over the model's
// CRC text.
void MVR_TX_TRIGGER_GEN2::commit_flow_control() {
    MVR_DATA_TRIGGER& trigger = *m_data_trigger;
    trigger.set_state_machine_flow_control_mode(is_in_state_machine_flow_control_mode());
    // The model keeps counters and flags below a program only.
    if (has_program(false) || !m_flow_control_counter_vec.empty() || !m_flow_control_flag_vec.empty()) {
        // This can be an empty text: with counters or flags but no program, it is still written so
        // that they have something to belong to.
        const std::string program = get_program(false);
        trigger.set_state_machine_flow_control_expr(&program);
        trigger.set_state_machine_flow_control_configurable_setting(m_flow_control_configurable_mask);
    }
    if (has_program(true)) {
        const std::string program = get_program(true);
        trigger.set_pwr_up_state_machine_flow_control_expr(&program);
    }
    // Resources are appended only if the trigger has none yet. One that was kept may already hold
    // them, and appending again would duplicate each flag; the counters below follow the same
    // rule.
    if (trigger.get_flow_control_resource_flag_count() == 0)
        for (const FLOW_CONTROL_RESOURCE& flag : m_flow_control_flag_vec)
            trigger.append_flow_control_resource_flag(flag.name.c_str(),
                                                      static_cast<int>(flag.initial_value));
    if (trigger.get_flow_control_resource_counter_count() == 0)
        for (const FLOW_CONTROL_RESOURCE& counter : m_flow_control_counter_vec)
            trigger.append_flow_control_resource_counter(counter.name.c_str(), counter.width,
                                                         static_cast<int>(counter.initial_value));
    // With the model's text taken over, is_flow_control_compilation_needed finds both sides equal.
    // If the model returns null, the editor's own text stays.
    if (const char* text = trigger.get_state_machine_flow_control_crc_string())
        m_flow_control_crc_string = text;
    // Cleared so that the next check does not evaluate the description again without an edit.
    m_is_flow_control_modified = false;
}

// ---- Levels

void MVR_TX_TRIGGER_GEN2::commit_levels(LEVEL_KIND kind, bool is_new) {
    // The level type decides which editor writes the level; trigger and storage qualifier levels
    // differ in the setters and in what they have besides a condition, namely a name and the
    // enable flags.
    const bool is_trigger_level = kind == TRIGGER_LEVEL;
    for (int i = 0; i < get_level_count(kind); ++i) {
        LEVEL& level = *find_level(kind, i);
        // A new trigger gets its levels one at a time, so index i exists before anything is
        // written to it. A kept trigger already has as many trigger levels as the editor, which
        // is_data_trigger_kept has checked.
        if (is_new && is_trigger_level) m_data_trigger->append_new_level(true);
        if (is_new && !is_trigger_level) m_data_trigger->append_storage_qualifier_level(true);
        if (is_trigger_level) m_data_trigger->set_trigger_level_name(i, level.m_name.c_str());

        const std::string key = get_condition_key(kind, i, false);
        const std::string power_up_key = get_condition_key(kind, i, true);
        MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front = m_tree->get_front_holder();
        // Advanced levels write the editor's text, basic-OR levels an expression made of the
        // nodes' conditions, and basic-AND levels one condition per node. The last must set the
        // expression type to true here; commit_advanced_level sets it to false.
        if (level.m_level_type == MVR_LTYPE_ADVANCED) {
            commit_advanced_level(kind, i);
        } else if (level.m_level_type == MVR_LTYPE_BASIC_OR) {
            MVR_TX_EDITOR_BASIC_OR(m_data_trigger, i, !is_trigger_level, front, key.c_str(),
                                   power_up_key.c_str())
                .commit();
        } else if (is_trigger_level) {
            m_data_trigger->set_trigger_level_cond_expr_type(i, true);
            MVR_TX_EDITOR_BASIC_AND(m_data_trigger, i, front, key.c_str(), power_up_key.c_str()).commit();
        } else {
            m_data_trigger->set_storage_qualifier_level_cond_expr_type(i, true);
            MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER(m_data_trigger, i, front, key.c_str(),
                                                      power_up_key.c_str())
                .commit();
        }
        if (is_trigger_level)
            for (const bool power_up : {false, true})
                m_data_trigger->set_trigger_level_enabled(i, level.m_is_enabled[power_up], power_up);
        // The model now holds the same as the level, so all four marks of a pending change go down
        // together.
        level.m_is_modified = level.m_is_compilation_changed = level.m_is_outdated =
            level.m_is_basic_or_changed = false;
    }
}

// Writes the texts of both copies and takes back one that the model cannot compile. The other copy
// is not affected: if only the power-up text fails, the normal one stays committed.
void MVR_TX_TRIGGER_GEN2::commit_advanced_level(LEVEL_KIND kind, int level_index) {
    const auto set_expression = [&](const std::string& text, bool power_up) {
        if (kind == TRIGGER_LEVEL)
            m_data_trigger->set_advanced_trigger_expression(level_index, text.c_str(), power_up);
        else
            m_data_trigger->set_storage_qualifier_advanced_condition_expression(level_index, text.c_str(),
                                                                                power_up);
    };
    if (kind == TRIGGER_LEVEL) {
        m_data_trigger->set_trigger_level_cond_expr_type(level_index, false);
        m_data_trigger->set_trigger_level_editor(level_index, "");
    } else {
        m_data_trigger->set_storage_qualifier_level_cond_expr_type(level_index, false);
        m_data_trigger->set_storage_qualifier_level_editor(level_index, "");
    }
    for (const bool power_up : {false, true}) {
        const std::string text = get_equation(*find_level(kind, level_index), level_index, power_up);
        set_expression(text, power_up);
        // The text has to be set first, because the committed factory shows whether the model
        // could compile it. An empty text has no factory by nature and is not an error.
        if (text.empty() || get_committed_factory(kind, level_index, power_up)) continue;
        // The condition itself is saved with the level's objects.
        mvr_debug_printf("Invalid adv cond expr:%s", text.c_str());
        // An empty text replaces the failing one, in line with update_basic_or_level, which also
        // treats a text that does not compile as empty.
        set_expression("", power_up);
    }
}

// Saves the objects of each level whatever its type, so an advanced condition survives while the
// level is used as a basic one.
void MVR_TX_TRIGGER_GEN2::commit_level_trees(LEVEL_KIND kind) {
    for (int i = 0; i < get_level_count(kind); ++i) {
        const LEVEL& level = *find_level(kind, i);
        MVR_TX_TREE_OBJECT* object = level.m_advanced_condition;
        // Neither an editor nor saved objects: no root is requested for this level.
        if (!object && level.m_saved_condition.m_children.empty()) continue;
        MVR_DATA_TRIGGER_ADV_TREE_OBJ* saved =
            kind == TRIGGER_LEVEL
                ? m_data_trigger->recreate_advanced_trigger_tree_root(i)
                : m_data_trigger->recreate_storage_qualifier_advanced_condition_tree_root(i);
        // The live editor takes precedence; the saved objects are written only if no editor
        // exists. An editor without children still has its root recreated, with nothing put into
        // it.
        if (saved && !object) build_data_object_tree(*saved, level.m_saved_condition);
        if (saved && object && object->get_child_count() > 0) build_data_object_tree(*saved, object);
    }
}

// ---- Wires

void MVR_TX_TRIGGER_GEN2::commit_signal_set(MVR_DATA_SIGNAL_SET* signal_set) {
    // Creates the wires of a new signal set. For a node from HDL the order of inputs is fixed and
    // commit_hdl_wires sorts them; for others they are grouped by tap mode.
    if (signal_set->get_instance()->is_wendrak_hdl_node()) {
        commit_hdl_wires(signal_set);
    } else {
        const WIRES wires = get_wires();
        // Holds pointers into wires, which must therefore stay alive and unchanged until the loop
        // below is done.
        std::vector<const WIRES::value_type*> sorted;
        for (const auto& wire : wires)
            sorted.push_back(&wire);
        // The sort is stable, so wires of one tap mode keep the order they have in the map.
        std::ranges::stable_sort(sorted, {}, [](const auto* wire) { return wire->second.tap_mode; });
        for (const auto* wire : sorted)
            create_wire(signal_set, wire->first, wire->second);
    }
    // Tells is_data_trigger_kept that the present trigger no longer fits, so the next commit
    // creates one.
    m_is_signal_set_committed = true;
}

// Creates one wire from the wanted values and appends it. An empty alias is passed as null,
// meaning none, and a failing append is an internal error.
void MVR_TX_TRIGGER_GEN2::create_wire(MVR_DATA_SIGNAL_SET* signal_set, const std::string& name,
                                      const WIRE& wanted) {
    MVR_DATA_SIGNAL_WIRE* wire = signal_set->create_wire(
        name.c_str(), wanted.capture_type, wanted.tap_mode, true,
        wanted.alias.empty() ? nullptr : wanted.alias.c_str(), wanted.is_storage_qualifier);
    wire->set_signal_type(wanted.signal_type);
    if (!signal_set->append(wire, true)) MSG_INTERNAL_ERROR("Failed to create a wire", "MVR");
}

// The compiled design fixes the order of the inputs: trigger, data, then storage-qualifier inputs, those
// without a place of their own after the others of their kind.
void MVR_TX_TRIGGER_GEN2::commit_hdl_wires(MVR_DATA_SIGNAL_SET* signal_set) const {
    const WIRES wires = get_wires();
    std::vector<std::tuple<int, int, std::string>> inputs; // kind, index, name
    // Adds an entry if the node has the given role. A node with several roles gets several
    // entries, each with its own kind and index.
    const auto add = [&](NODE* node, const char* flag, const char* index_name, int kind, int unplaced_kind) {
        if (!mvr_tx_has_mark(node, flag)) return;
        const char* index = mvr_tx_get_text(node, index_name);
        // Only the first character is tested: "12" is placed at 12, while an empty text or "-1" is
        // unplaced and gets index 0.
        const bool is_placed = *index >= '0' && *index <= '9';
        inputs.emplace_back(is_placed ? kind : unplaced_kind, is_placed ? std::atoi(index) : 0,
                            mvr_tx_get_text(node, "name"));
    };
    for (NODE* node : m_tree->get_signals()) {
        // The kind numbers give the order of the groups. A trigger input with index 3 becomes (0,
        // 3), a data input with index 0 becomes (1, 0), and a trigger input without an index (2,
        // 0), so they are created in that order. Storage inputs use 4 and 5 and follow all others.
        add(node, "is_trigger_input", "trigger_index", 0, 2);
        add(node, "is_data_input", "data_index", 1, 3);
        add(node, "is_storage_input", "storage_index", 4, 5);
    }
    // Unplaced inputs of one kind all have index 0; the stable sort leaves them in the order of
    // the node tree.
    std::ranges::stable_sort(
        inputs, {}, [](const auto& input) { return std::pair(std::get<0>(input), std::get<1>(input)); });
    std::set<std::string> done;
    // A signal that is both trigger and data input appears twice but gets one wire, at its first
    // place in the sorted list. Each name must be a key of wires.
    for (const auto& [kind, index, name] : inputs)
        if (done.insert(name).second) create_wire(signal_set, name, wires.at(name));
}
