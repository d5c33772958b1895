// Loading the editor from the model.

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_string_pair_vec.h"
#include "mvr_data_trigger.h"
#include "mvr_data_trigger_adv_tree_obj.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_editor_basic_conditions.h"
#include "mvr_tx_editor_signal_nodes_gen2_presentation.h"
#include "mvr_tx_editor_trigger_in_out.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_tree_object.h"
#include "mvr_tx_trigger_gen2.h"

#include <algorithm>
#include <memory>
#include <zyl_msg.h>

namespace {

// Copies the saved object and everything below it by recursion, keeping the order of the children.
// The result holds its own attributes and children, so a level can keep it while it has no object
// for the condition.
MVR_TX_SAVED_OBJECT copy_tree(const MVR_DATA_TRIGGER_ADV_TREE_OBJ& saved) {
    MVR_TX_SAVED_OBJECT copy;
    if (const std::unique_ptr<MVR_DATA_STRING_PAIR_VEC> attributes(saved.get_attributes()); attributes)
        copy.m_attributes = *attributes;
    for (MVR_DATA_TRIGGER_ADV_TREE_OBJ child = saved.get_first_child(); !child.is_null();
         child = child.get_next_sibling())
        copy.m_children.push_back(copy_tree(child));
    return copy;
}

bool has_root(const PLV_ADVANCED_TRIGGER_FACTORY* factory) {
    return factory && factory->get_root();
}

} // namespace

// ---- The three ways to start

bool MVR_TX_TRIGGER_GEN2::init() {
    // reset() puts back the storage qualifier levels but no trigger level, so one is added below.
    // is_at_defaults() calls front() on the trigger levels and needs at least that one.
    reset();
    m_tree->clear();
    m_tree->load_plugin_mnemonics(nullptr);
    add_levels(TRIGGER_LEVEL, 1);
    load_companions(nullptr);
    finish_loading();
    return true;
}

// Loads just the nodes and trigger in and out. It calls neither reset() nor finish_loading(), so
// the levels, settings and m_data_trigger are not set up here.
bool MVR_TX_TRIGGER_GEN2::init(MVR_DATA_SIGNAL_VIEW* view) {
    MVR_DATA_SIGNAL_SET* signal_set = view->get_signal_set();
    init_node_presentation(signal_set);
    MVR_TX_EDITOR_XML_DOM_ADAPTER presentation(signal_set->get_dom_doc(),
                                               signal_set->get_presentation_dom_node());
    load_companions(&presentation); // saved with the nodes, so the next commit must find them here
    return true;
}

// Builds the editor state from a committed trigger, in an order the steps depend on: the nodes
// come before the conditions that are read into them, the levels are added before load_levels()
// walks them by index, and finish_loading() comes last, so that nothing done by loading stays
// marked as an edit.
bool MVR_TX_TRIGGER_GEN2::init(MVR_DATA_TRIGGER* data_trigger) {
    MSG_CHECK(data_trigger != NULL, "MVR");
    MVR_DATA_SIGNAL_SET* data_signal_set = data_trigger->get_signal_set();
    MSG_CHECK(data_signal_set != NULL, "MVR");
    reset();
    init_node_presentation(data_signal_set);
    // Set after reset(), which clears it, and before load_settings() and the other load functions,
    // which dereference it without a check.
    m_data_trigger = data_trigger;
    m_create_new_trigger = false;

    MVR_TX_EDITOR_XML_DOM_ADAPTER presentation(data_signal_set->get_dom_doc(),
                                               data_signal_set->get_presentation_dom_node());
    load_companions(&presentation);
    update_name_index_maps();
    load_settings();
    add_levels(TRIGGER_LEVEL, get_trigger_level());
    load_levels(TRIGGER_LEVEL);
    // The saved names, and the ones made up for unnamed levels, are all in place only once
    // load_levels() has run for the trigger levels.
    resolve_duplicate_level_condition_name();
    load_levels(STORAGE_QUALIFIER_LEVEL);
    MVR_TX_EDITOR_TRANSITIONAL_STORAGE_QUALIFIER(data_trigger, m_tree->get_front_holder(),
                                                 "is_transition_enabled", "pwr_is_transition_enabled")
        .load();
    load_flow_control();
    // Stored while the trigger is what the design was compiled with.
    if (data_signal_set->get_instance()->is_wendrak_hdl_node()) data_trigger->get_crc_value(false);
    finish_loading();
    return true;
}

// Shared by reset() and is_at_defaults(), so a default changed here changes in both. Members not
// assigned here keep the values that SETTINGS gives them.
MVR_TX_TRIGGER_GEN2::SETTINGS MVR_TX_TRIGGER_GEN2::get_default_settings() {
    SETTINGS settings;
    settings.m_segment_size[0] = settings.m_segment_size[1] = 1;
    settings.m_trigger_level = 1;
    settings.m_is_storage_qualifier_gap_record = true;
    settings.m_storage_qualifier_port = AUTOMATIC_STORAGE_QUALIFIER_PORT;
    settings.m_is_storage_qualifier_port_invalid = true;
    return settings;
}

// Compares against what init() sets up. Just the first trigger level is looked at, as equal
// settings already mean an m_trigger_level of 1. The vector must not be empty, because front() is
// undefined then. The nodes in m_tree are not compared.
bool MVR_TX_TRIGGER_GEN2::is_at_defaults() const {
    const auto is_new = [](const LEVEL& level) {
        // An advanced condition object without children counts the same as no object.
        // load_level_tree() fits this: from compiled conditions it creates a child only if one of
        // them has a root.
        return level.m_level_type == MVR_LTYPE_BASIC_AND && level.m_is_enabled[0] && level.m_is_enabled[1] &&
               level.m_saved_condition.m_children.empty() &&
               (!level.m_advanced_condition || level.m_advanced_condition->get_child_count() == 0);
    };
    return m_settings == get_default_settings() && is_new(m_trigger_level_config_vec.front()) &&
           m_trigger_level_config_vec.front().m_name == "condition1" &&
           std::ranges::all_of(m_storage_qualifier_level_config_vec, is_new) && get_program(false).empty() &&
           get_program(true).empty() && m_flow_control_counter_vec.empty() &&
           m_flow_control_flag_vec.empty() && mvr_tx_has_default_attributes(m_trigger_in.get_node()) &&
           mvr_tx_has_default_attributes(m_trigger_out.get_node());
}

// Puts levels, settings, flow control and the tie to a trigger back to the start; clearing the
// nodes in m_tree is left to the callers. Trigger levels are removed and not added back, since
// their number depends on what is loaded next.
void MVR_TX_TRIGGER_GEN2::reset() {
    remove_levels(TRIGGER_LEVEL);
    remove_levels(STORAGE_QUALIFIER_LEVEL);
    remove_flow_control_objects();
    m_settings = get_default_settings();
    m_adv_trigger_name_index_map.reset();
    m_storage_qualifier_adv_condition_name_index_map.reset();
    for (std::string& program : m_flow_control_expression)
        program.clear();
    m_flow_control_counter_vec.clear();
    m_flow_control_flag_vec.clear();
    // The count is asked for after the old levels are gone, so for this kind get_level_count()
    // must not depend on them.
    add_levels(STORAGE_QUALIFIER_LEVEL, get_level_count(STORAGE_QUALIFIER_LEVEL));
    m_flow_control_configurable_mask = 0;
    m_flow_control_crc_string.clear();
    m_is_flow_control_modified = false;
    m_data_trigger = nullptr;
    m_name.clear();
    m_create_new_trigger = true;
    m_is_signal_set_committed = false;
    m_inherited_crc_value = 0;
}

void MVR_TX_TRIGGER_GEN2::finish_loading() {
    m_tree->forget_changes();
    // The flags are cleared by number, both ends included, so this relies on the order of the
    // enumerators; a flag numbered outside the range would keep its state after loading.
    for (int flag = MVR_TX_CHANGE_TRIGGER_FULL; flag <= MVR_TX_CHANGE_TRIGGER_SETTINGS; ++flag)
        get_change_status()->clear(flag);
    m_tree->take_changed_mark(); // what was loaded is compiled already
}

// Rebuilds the node tree from the signal set. The mnemonics are loaded first because
// create_node_editor() passes them to the editor that loads the nodes.
void MVR_TX_TRIGGER_GEN2::init_node_presentation(MVR_DATA_SIGNAL_SET* signal_set) {
    m_tree->clear();
    MVR_TX_EDITOR_XML_DOM_ADAPTER presentation(signal_set->get_dom_doc(),
                                               signal_set->get_presentation_dom_node());
    m_tree->load_plugin_mnemonics(&presentation);
    create_node_editor(signal_set, &presentation)->load();
    m_tree->rows_changed();
    m_tree->forget_changes();
}

std::unique_ptr<MVR_TX_EDITOR_INTERFACE>
MVR_TX_TRIGGER_GEN2::create_node_editor(MVR_DATA_SIGNAL_SET* signal_set,
                                        MVR_TX_EDITOR_XML_DOM_ADAPTER* presentation) {
    // The editor is given plain pointers to the presentation, a local variable of the caller, and
    // to parts of m_tree, so it must not outlive them. init_node_presentation() uses it as a
    // temporary that dies at the end of the statement.
    return std::make_unique<MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION>(
        signal_set, &m_tree->get_names(), presentation, m_tree->get_node_factory(),
        m_tree->get_front_holder(), m_tree->get_plugin_mnemonics());
}

// Trigger in and out; without a presentation their defaults.
void MVR_TX_TRIGGER_GEN2::load_companions(MVR_TX_EDITOR_XML_DOM_ADAPTER* presentation) {
    MVR_TX_EDITOR_TRIGGER_IN(m_data_trigger, &m_trigger_in, presentation, &m_trigger_in_node_factory).load();
    MVR_TX_EDITOR_TRIGGER_OUT(m_data_trigger, &m_trigger_out, presentation, &m_trigger_out_node_factory)
        .load();
    update_link_flag();
}

// ---- Settings

void MVR_TX_TRIGGER_GEN2::load_settings() {
    // m_data_trigger must be set. In the arrays, index false is the normal trigger and true the
    // power-up one. The state machine flow control mode is not read here but in
    // load_flow_control().
    const MVR_DATA_TRIGGER& trigger = *m_data_trigger;
    for (const bool power_up : {false, true}) {
        m_settings.m_trigger_position[power_up] = trigger.get_trigger_position(power_up);
        m_settings.m_segment_size[power_up] = trigger.get_segment_size(power_up);
        m_settings.m_trigger_type[power_up] = trigger.get_trigger_type(power_up);
        m_settings.m_is_storage_qualifier_disabled[power_up] =
            trigger.is_storage_qualifier_disabled(power_up);
    }
    m_settings.m_is_attribute_mem_mode = trigger.is_attribute_mem_mode();
    m_settings.m_is_power_up_trigger_mode = trigger.is_power_up_mode();
    m_settings.m_trigger_level = trigger.get_event_levels();
    m_settings.m_storage_qualifier_mode = trigger.get_storage_qualifier_type(true);
    m_settings.m_is_storage_qualifier_gap_record = trigger.get_storage_qualifier_gap_record();
    m_settings.m_storage_qualifier_port = trigger.get_port_name();
    m_settings.m_is_storage_qualifier_port_post_fitting =
        trigger.get_port_tap_mode() == MVR_MTYPE_PROBEONLY_TAP;
    // Files keep the mark of a port that the design lacks under this name.
    m_settings.m_is_storage_qualifier_port_invalid = trigger.is_port_pin();
}

void MVR_TX_TRIGGER_GEN2::load_flow_control() {
    MVR_DATA_TRIGGER& trigger = *m_data_trigger;
    m_settings.m_is_state_machine_flow_control_mode = trigger.is_in_state_machine_flow_control_mode();
    m_flow_control_configurable_mask = trigger.get_state_machine_flow_control_configurable_setting();

    std::string programs[2];
    trigger.get_state_machine_flow_control_expr(&programs[0]);
    trigger.get_pwr_up_state_machine_flow_control_expr(&programs[1]);
    // Objects are made also when the mode is off but a program was saved, so the text is not lost.
    // With just a power-up program, for example, both are set, the normal one to an empty string.
    if (is_in_state_machine_flow_control_mode() || !programs[0].empty() || !programs[1].empty()) {
        create_flow_control_objects();
        for (const bool power_up : {false, true})
            set_program(power_up, programs[power_up]);
    }
    if (const char* text = trigger.get_state_machine_flow_control_crc_string())
        m_flow_control_crc_string = text;

    m_flow_control_flag_vec.resize(trigger.get_flow_control_resource_flag_count());
    for (int i = 0; i < get_flow_control_flag_count(); ++i) {
        int value = 0;
        trigger.get_flow_control_resource_flag(i, &m_flow_control_flag_vec[i].name, &value);
        m_flow_control_flag_vec[i].initial_value = static_cast<unsigned int>(value);
    }
    m_flow_control_counter_vec.resize(trigger.get_flow_control_resource_counter_count());
    for (int i = 0; i < get_flow_control_counter_count(); ++i) {
        FLOW_CONTROL_RESOURCE& counter = m_flow_control_counter_vec[i];
        trigger.get_flow_control_resource_counter(i, &counter.name, &counter.width, &counter.initial_value);
    }
}

// ---- Levels

MVR_DATA_TRIGGER_LEVEL_TYPE MVR_TX_TRIGGER_GEN2::convert_level_type(LEVEL_KIND kind, int level_index) const {
    // The basic flag wins without a look at the editor name. Otherwise just the exact name
    // "basic_or" gives MVR_LTYPE_BASIC_OR, and any other name, an empty one included, gives
    // MVR_LTYPE_ADVANCED.
    const bool is_trigger_level = kind == TRIGGER_LEVEL;
    if (is_trigger_level ? m_data_trigger->is_trigger_level_basic_condition(level_index)
                         : m_data_trigger->is_storage_qualifier_level_basic_condition(level_index))
        return MVR_LTYPE_BASIC_AND;
    const std::string editor = is_trigger_level
                                   ? m_data_trigger->get_trigger_level_editor(level_index)
                                   : m_data_trigger->get_storage_qualifier_level_editor(level_index);
    return editor == "basic_or" ? MVR_LTYPE_BASIC_OR : MVR_LTYPE_ADVANCED;
}

std::string MVR_TX_TRIGGER_GEN2::get_committed_expression(LEVEL_KIND kind, int level_index,
                                                          bool power_up) const {
    const char* text =
        kind == TRIGGER_LEVEL
            ? m_data_trigger->get_advanced_trigger_expression(level_index, power_up)
            : m_data_trigger->get_storage_qualifier_advanced_condition_expression(level_index, power_up);
    return text ? text : "";
}

PLV_ADVANCED_TRIGGER_FACTORY* MVR_TX_TRIGGER_GEN2::get_committed_factory(LEVEL_KIND kind, int level_index,
                                                                         bool power_up) const {
    return kind == TRIGGER_LEVEL
               ? m_data_trigger->get_advanced_trigger_factory(level_index, power_up)
               : m_data_trigger->get_storage_qualifier_advanced_condition_factory(level_index, power_up);
}

const char* MVR_TX_TRIGGER_GEN2::get_committed_crc_string(LEVEL_KIND kind, int level_index) const {
    const char* text = kind == TRIGGER_LEVEL
                           ? m_data_trigger->get_advanced_trigger_crc_string(level_index)
                           : m_data_trigger->get_storage_qualifier_advanced_condition_crc_string(level_index);
    return text ? text : "";
}

void MVR_TX_TRIGGER_GEN2::load_levels(LEVEL_KIND kind) {
    for (int i = 0; i < get_level_count(kind); ++i) {
        LEVEL& level = *find_level(kind, i);
        level.m_level_type = convert_level_type(kind, i);
        if (kind == TRIGGER_LEVEL) {
            m_data_trigger->get_trigger_level_name(i, &level.m_name);
            // An unnamed level is numbered from 1, so index 0 becomes "condition1", the name that
            // is_at_defaults() expects of a new trigger.
            if (level.m_name.empty()) level.m_name = "condition" + std::to_string(i + 1);
            for (const bool power_up : {false, true})
                level.m_is_enabled[power_up] = m_data_trigger->is_trigger_level_enabled(i, power_up);
            // The saved symbols stand for the conditions that were saved with them.
            const auto saved = get_plugin_conditions(i);
            load_level_conditions(kind, i);
            // A plugin's symbol is dropped when loading changed the conditions of its members.
            // at() throws for a plugin that the first snapshot lacks, so loading conditions must
            // not add plugin groups.
            for (const auto& [plugin, conditions] : get_plugin_conditions(i))
                if (conditions != saved.at(plugin)) plugin->drop_trigger_condition_symbol(i);
        } else {
            load_level_conditions(kind, i);
        }
        load_level_tree(kind, i);
    }
    load_expressions(kind);
}

// Makes a snapshot to compare before and after loading: for each plugin, the condition values of
// its members as one string, normal before power-up. Two members with 0 and 3, then 1 and 0, give
// "0310". A plugin whose groups have no members gets no entry.
std::map<MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM*, std::string>
MVR_TX_TRIGGER_GEN2::get_plugin_conditions(int level_index) const {
    std::map<MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM*, std::string> conditions;
    for (NODE* group = m_tree->get_front(); group; group = group->get_next_sibling()) {
        MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* plugin = m_tree->find_plugin(group);
        for (NODE* member = plugin ? group->get_first_child() : nullptr; member;
             member = member->get_next_sibling())
            for (const bool power_up : {false, true})
                conditions[plugin] += std::to_string(
                    mvr_tx_get_condition(member, get_condition_key(TRIGGER_LEVEL, level_index, power_up)));
    }
    return conditions;
}

// The nodes were saved with the signal set, after the last commit of any of its triggers.
void MVR_TX_TRIGGER_GEN2::load_level_conditions(LEVEL_KIND kind, int level_index) {
    // Normal and power-up conditions of a level live on the nodes under separate keys, and each
    // editor gets both, so one load() covers both.
    const std::string key = get_condition_key(kind, level_index, false);
    const std::string power_up_key = get_condition_key(kind, level_index, true);
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front = m_tree->get_front_holder();
    switch (find_level(kind, level_index)->m_level_type) {
    case MVR_LTYPE_BASIC_AND:
        if (kind == TRIGGER_LEVEL)
            MVR_TX_EDITOR_BASIC_AND(m_data_trigger, level_index, front, key.c_str(), power_up_key.c_str())
                .load();
        else
            MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER(m_data_trigger, level_index, front, key.c_str(),
                                                      power_up_key.c_str())
                .load();
        break;
    case MVR_LTYPE_BASIC_OR:
        MVR_TX_EDITOR_BASIC_OR(m_data_trigger, level_index, kind == STORAGE_QUALIFIER_LEVEL, front,
                               key.c_str(), power_up_key.c_str())
            .load();
        break;
    default:
        break; // the level's objects hold the condition
    }
}

void MVR_TX_TRIGGER_GEN2::load_expressions(LEVEL_KIND kind) {
    for (int i = 0; i < get_level_count(kind); ++i) {
        LEVEL& level = *find_level(kind, i);
        // A basic AND level has its condition on the nodes, so it gets no text, compiled factory
        // or CRC string here.
        if (level.m_level_type == MVR_LTYPE_BASIC_AND) continue;
        const bool is_basic_or = level.m_level_type == MVR_LTYPE_BASIC_OR;
        for (const bool power_up : {false, true}) {
            // The text is compiled and stored in the same step, so the factory and expression of a
            // slot match. The level type picks the pair of slots and leaves the other pair
            // untouched.
            const std::string text = get_committed_expression(kind, i, power_up);
            (is_basic_or ? level.m_basic_or_factory : level.m_expression_factory)[power_up] =
                compile(kind, i, text);
            (is_basic_or ? level.m_basic_or_expression : level.m_expression)[power_up] = text;
        }
        level.m_crc_string = get_committed_crc_string(kind, i);
    }
}

// The saved objects, or else objects made from the compiled condition.
void MVR_TX_TRIGGER_GEN2::load_level_tree(LEVEL_KIND kind, int level_index) {
    LEVEL& level = *find_level(kind, level_index);
    const MVR_DATA_TRIGGER_ADV_TREE_OBJ* saved =
        kind == TRIGGER_LEVEL
            ? m_data_trigger->get_advanced_trigger_tree_root(level_index)
            : m_data_trigger->get_storage_qualifier_advanced_condition_tree_root(level_index);
    const bool is_saved = saved && !saved->is_null();
    // Without an object to read into, the saved tree is kept as a copy in m_saved_condition, which
    // is_at_defaults() also checks.
    if (!level.m_advanced_condition) {
        if (is_saved) level.m_saved_condition = copy_tree(*saved);
        return;
    }
    if (is_saved) {
        level.m_advanced_condition->read_tree(*saved);
        return;
    }
    MVR_TX_TREE_OBJECT* child = nullptr;
    for (const bool power_up : {false, true}) {
        // Both compiled conditions go under one child, created at the first factory with a root.
        // If only the power-up factory has one, that happens in the second round; if neither has,
        // no child is created.
        PLV_ADVANCED_TRIGGER_FACTORY* factory = get_committed_factory(kind, level_index, power_up);
        if (!has_root(factory)) continue;
        if (!child) child = level.m_advanced_condition->create_child_object(0);
        child->generate_tree(factory);
    }
}
