/*
 * Moves trigger conditions, storage qualifier conditions and transitional flags between the nodes
 * of the tree and the trigger. Each load and commit first collects the inputs of its kind, pairing
 * a node with the index its wire has in the signal set, and then goes through them twice, for the
 * normal and for the power-up values. The condition editors work on one level and hand over input
 * by input; the transitional editor has no level and commits one mask for all inputs.
 */
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_attrib_value_type_adapter.h"
#include "mvr_tx_editor_basic_conditions.h"
#include "mvr_tx_generic_node.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_wire_lookup.h"

#include <string>
#include <vector>
#include <zyl_msg.h>

namespace {

using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

// Pairs a node with the index that the trigger's functions expect. The index comes from the wire,
// not from the place in the list, and trigger and storage indexes are not interchangeable.
struct INPUT {
    NODE* node;
    int index; // among the signal set's inputs of that kind
};

using INPUTS = std::vector<INPUT>;

// The member function chooses the kind of index. A node must have a wire in the signal set; a
// negative index means that the wire is no input of this kind, and the node is left out. Wires
// that give 0, -1 and 1 leave two inputs, with 0 and 1.
void add_input(INPUTS& inputs, MVR_DATA_TRIGGER* trigger, NODE* node,
               int (MVR_DATA_SIGNAL_WIRE::*get_index)() const) {
    const MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(*trigger->get_signal_set(), node);
    MSG_CHECK(wire != NULL, "MVR");
    const int index = (wire->*get_index)();
    if (index >= 0) inputs.push_back({node, index});
}

INPUTS get_trigger_inputs(MVR_DATA_TRIGGER* trigger, NODE* front) {
    INPUTS inputs;
    MVR_TX_GENERIC_NODE_ITERATOR i(front);
    for (i.first_trigger_input(); !i.is_end(); i.next_trigger_input())
        add_input(inputs, trigger, i.get(), &MVR_DATA_SIGNAL_WIRE::get_trigger_wire_index);
    return inputs;
}

INPUTS get_storage_inputs(MVR_DATA_TRIGGER* trigger, NODE* front) {
    INPUTS inputs;
    MVR_TX_GENERIC_NODE_ITERATOR i(front);
    for (i.first_storage_input(); !i.is_end(); i.next_storage_input())
        add_input(inputs, trigger, i.get(), &MVR_DATA_SIGNAL_WIRE::get_storage_qualifier_wire_index);
    return inputs;
}

// Hands each input's condition to the setter. Only the last call has the level's text written: writing it for
// every input would take time with the square of the inputs.
template <class SETTER>
void commit_conditions(const INPUTS& inputs, const char* attrib_name, SETTER set_condition) {
    // The loop variable must stay a reference, as the last input is recognized by its address.
    // Without inputs the setter is not called at all.
    for (const INPUT& input : inputs) {
        MVR_DATA_TRIGGER_CONDITION condition;
        MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(input.node->get_attributes())
            .get_condition_value(attrib_name, &condition);
        set_condition(input.index, condition, &input == &inputs.back());
    }
}

} // namespace

// The parameters hide the members of the same names, so the checks test what was passed. The order
// of the two names matters: m_attrib_names is indexed by power_up, with false for the normal name
// and true for the power-up one.
MVR_TX_EDITOR_INPUT_VALUES::MVR_TX_EDITOR_INPUT_VALUES(MVR_DATA_TRIGGER* data_trigger, FRONT* m_node_front,
                                                       const char* m_attrib_name,
                                                       const char* m_attrib_name_for_pwr_up)
    : m_data_trigger(data_trigger)
    , m_node_front(m_node_front)
    , m_attrib_names{m_attrib_name, m_attrib_name_for_pwr_up} {
    MSG_CHECK(data_trigger != NULL, "MVR");
    MSG_CHECK(m_node_front != NULL, "MVR");
    MSG_CHECK(m_attrib_name != NULL, "MVR");
    MSG_CHECK(m_attrib_name_for_pwr_up != NULL, "MVR");
}

// Writes both attributes of each input, whatever they held before.
void MVR_TX_EDITOR_BASIC_AND::load() {
    for (const INPUT& input : get_trigger_inputs(m_data_trigger, m_node_front->get_front()))
        for (const bool power_up : {false, true})
            MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(input.node->get_attributes())
                .set_condition_value(m_attrib_names[power_up],
                                     m_data_trigger->get_condition(m_level, input.index, power_up));
}

// The inputs are collected once and serve both passes. Each pass has a last call of its own: with
// three inputs the setter is called six times, and the third and sixth calls write the text.
void MVR_TX_EDITOR_BASIC_AND::commit() {
    const INPUTS inputs = get_trigger_inputs(m_data_trigger, m_node_front->get_front());
    for (const bool power_up : {false, true})
        commit_conditions(inputs, m_attrib_names[power_up],
                          [&](int index, MVR_DATA_TRIGGER_CONDITION condition, bool write) {
                              m_data_trigger->set_trigger_condition(index, m_level, condition, power_up,
                                                                    write);
                          });
    // Done once for the level, after both passes, and also when there are no inputs.
    m_data_trigger->set_trigger_level_cond_expr_type(m_level, true);
}

void MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER::load() {
    for (const INPUT& input : get_storage_inputs(m_data_trigger, m_node_front->get_front()))
        for (const bool power_up : {false, true})
            MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(input.node->get_attributes())
                .set_condition_value(
                    m_attrib_names[power_up],
                    m_data_trigger->get_storage_qualifier_condition(m_level, input.index, power_up));
}

// Works like the commit of trigger conditions, but with storage indexes and the storage
// qualifier's setters.
void MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER::commit() {
    const INPUTS inputs = get_storage_inputs(m_data_trigger, m_node_front->get_front());
    for (const bool power_up : {false, true})
        commit_conditions(inputs, m_attrib_names[power_up],
                          [&](int index, MVR_DATA_TRIGGER_CONDITION condition, bool write) {
                              m_data_trigger->set_storage_qualifier_condition(index, m_level, condition,
                                                                              power_up, write);
                          });
    m_data_trigger->set_storage_qualifier_level_cond_expr_type(m_level, true);
}

// The flags belong to an input as a whole, so no level is passed.
void MVR_TX_EDITOR_TRANSITIONAL_STORAGE_QUALIFIER::load() {
    for (const INPUT& input : get_storage_inputs(m_data_trigger, m_node_front->get_front()))
        for (const bool power_up : {false, true})
            MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(input.node->get_attributes())
                .set_bool_value(m_attrib_names[power_up],
                                m_data_trigger->get_storage_qualifier_transitional(input.index, power_up));
}

void MVR_TX_EDITOR_TRANSITIONAL_STORAGE_QUALIFIER::commit() {
    // The mask needs a character for each storage input of the signal set, also for those without
    // a node in the tree, so its length comes from there and not from the list.
    const int width = m_data_trigger->get_signal_set()->get_storage_qualifier_wire_width();
    const INPUTS inputs = get_storage_inputs(m_data_trigger, m_node_front->get_front());
    for (const bool power_up : {false, true}) {
        // Starts anew with zeros in each pass, so that an input that is not listed or has no true
        // flag is committed as off. The index counts from the left: with a width of 4 and inputs 0
        // and 2 on, the mask is 1010. Each index must be below the width.
        std::u16string mask(width, u'0');
        for (const INPUT& input : inputs)
            if (MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(input.node->get_attributes())
                    .get_bool_value(m_attrib_names[power_up]))
                mask[input.index] = u'1';
        m_data_trigger->commit_storage_qualifier_transitional(mask.c_str(), power_up);
    }
}
