/*
 * Turns the conditions that the nodes keep into one expression in which any condition is enough,
 * and reads them back from such an expression. commit() does this for the normal and then the
 * power-up trigger: build_expression() sorts the inputs into single ones and groups, joins their
 * terms with " || ", and commit_expression() hands the text to the data trigger. load() goes the
 * other way, from the parsed expression to the node attributes. The round trip works because each
 * term carries an input's condition even when it has no say in the result: variable(0) switches a
 * term off without taking it out of the text.
 */
#include "mvr_condition_letter.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_editor_basic_conditions.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_xml.h"

#include <algorithm>
#include <kep_plv.h>
#include <unordered_map>
#include <zyl_msg.h>

namespace {

using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

// Comparisons take a bus of at most this many nodes.
constexpr std::size_t MAX_BUS_WIDTH = 32;

// The detector pattern of a node's condition. Conditions that only trigger in and out know ask for nothing
// here.
char get_code(NODE* node, const char* attrib_key) {
    MVR_DATA_TRIGGER_CONDITION condition;
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(node->get_attributes()).get_condition_value(attrib_key, &condition);
    return mvr_get_condition_letter(condition);
}

using CONDITIONS = std::unordered_map<std::string, MVR_DATA_TRIGGER_CONDITION>; // by signal

// Each input has a detector of its own, whether it is switched on or not.
void collect_conditions(const PLV_ADVANCED_TRIGGER_BASE* node, CONDITIONS& conditions) {
    // Only a detector with a single input tells that input's condition. Other nodes are searched
    // through their inputs, and a node without inputs ends the descent.
    if (node->get_node_type() == PLV_NODE_MBPM && node->get_input_count() == 1) {
        const auto* detector = static_cast<const PLV_ADVANCED_TRIGGER_MBPM*>(node);
        // emplace() keeps the first pattern found for a name, so a second detector on the same
        // signal changes nothing.
        conditions.emplace(node->get_input_connection_at(0)->get_name(),
                           mvr_read_pattern_letter(*detector->get_pattern()));
        return;
    }
    for (int i = 0; i < node->get_input_count(); ++i)
        collect_conditions(node->get_input_connection_at(i), conditions);
}

// Names stand between single quotes in the expression, so they are read with escapes. The maps and
// the lookup in load() use the plain name instead.
std::string get_escaped_name(NODE* node) {
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR_WITH_NODE_NAME_ESCAPE values(node);
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&values).get_string_value("name");
}

// Code '1' on node a gives (mbpm('1',{'a'}) && variable(1)) when counted. Uncounted, the last part
// is variable(0): the term can no longer match, but load() still finds the condition in it.
std::string make_term(NODE* node, char code, bool is_counted) {
    return std::string("(mbpm('") + code + "',{'" + get_escaped_name(node) + "'}) && variable(" +
           (is_counted ? "1" : "0") + "))";
}

// The separator goes in only once there is text before it, so the first alternative has none in
// front.
void append_alternative(std::string& text, const std::string& alternative) {
    if (!text.empty()) text += " || ";
    text += alternative;
}

} // namespace

MVR_TX_EDITOR_BASIC_OR::MVR_TX_EDITOR_BASIC_OR(
    MVR_DATA_TRIGGER* data_trigger, int level, bool is_storage_qualifier,
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* m_node_front, const char* m_attrib_name,
    const char* m_attrib_name_for_pwr_up)
    : m_data_trigger(data_trigger)
    , m_level(level)
    , m_is_storage_qualifier(is_storage_qualifier)
    , m_node_front(m_node_front)
    , m_attrib_name(m_attrib_name)
    , m_attrib_name_for_pwr_up(m_attrib_name_for_pwr_up) {
    // The factories and expressions are all reached through the data trigger, so it is needed from
    // the start.
    MSG_CHECK(data_trigger != NULL, "MVR");
    MSG_CHECK(m_node_front != NULL, "MVR");
    MSG_CHECK(m_attrib_name != NULL, "MVR");
    MSG_CHECK(m_attrib_name_for_pwr_up != NULL, "MVR");
}

// m_data_trigger stays null and m_level -1 here, so load() and commit(), which work through the
// data trigger, must not be called on such an object.
MVR_TX_EDITOR_BASIC_OR::MVR_TX_EDITOR_BASIC_OR(
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* m_node_front, bool is_storage_qualifier)
    : m_is_storage_qualifier(is_storage_qualifier)
    , m_node_front(m_node_front) {
    MSG_CHECK(m_node_front != NULL, "MVR");
}

void MVR_TX_EDITOR_BASIC_OR::load() {
    for (const bool power_up : {false, true}) {
        const PLV_ADVANCED_TRIGGER_FACTORY* factory = get_factory(power_up);
        // A trigger without a parsed expression is passed over alone; the other one is still
        // loaded.
        if (!factory || !factory->get_root()) continue;
        CONDITIONS conditions;
        collect_conditions(factory->get_root(), conditions);
        MVR_TX_GENERIC_NODE_ITERATOR i(m_node_front->get_front());
        for (m_is_storage_qualifier ? i.first_storage_input() : i.first_trigger_input(); !i.is_end();
             m_is_storage_qualifier ? i.next_storage_input() : i.next_trigger_input()) {
            // An input that the expression does not name is set to don't care, so a condition from
            // before the load does not linger beside the loaded ones.
            const auto found = conditions.find(mvr_tx_get_text(i.get(), "name"));
            MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(i.get()->get_attributes())
                .set_condition_value(power_up ? m_attrib_name_for_pwr_up : m_attrib_name,
                                     found == conditions.end() ? MVR_CTYPE_DONT_CARE : found->second);
        }
    }
}

// A null result means that there is no parsed expression. load() and commit_expression() both rely
// on that.
PLV_ADVANCED_TRIGGER_FACTORY* MVR_TX_EDITOR_BASIC_OR::get_factory(bool power_up) const {
    return m_is_storage_qualifier
               ? m_data_trigger->get_storage_qualifier_advanced_condition_factory(m_level, power_up)
               : m_data_trigger->get_advanced_trigger_factory(m_level, power_up);
}

void MVR_TX_EDITOR_BASIC_OR::commit() {
    for (const bool power_up : {false, true}) {
        std::string text;
        // With no inputs at all the text stays empty, which commit_expression() accepts.
        build_expression(&text, power_up ? m_attrib_name_for_pwr_up : m_attrib_name);
        if (!commit_expression(text, power_up)) {
            mvr_debug_printf("Invalid adv cond expr for basic_or:%s", text.c_str());
            // The empty text replaces the rejected one and cannot fail, so the result needs no
            // check.
            commit_expression("", power_up);
        }
    }
    // Type and editor name belong to the level, not to one of its two triggers. They are set once,
    // after both expressions, and also when one of them fell back to the empty text.
    if (m_is_storage_qualifier) {
        m_data_trigger->set_storage_qualifier_level_cond_expr_type(m_level, false);
        m_data_trigger->set_storage_qualifier_level_editor(m_level, "basic_or");
    } else {
        m_data_trigger->set_trigger_level_cond_expr_type(m_level, false);
        m_data_trigger->set_trigger_level_editor(m_level, "basic_or");
    }
}

bool MVR_TX_EDITOR_BASIC_OR::commit_expression(const std::string& text, bool power_up) {
    if (m_is_storage_qualifier)
        m_data_trigger->set_storage_qualifier_advanced_condition_expression(m_level, text.c_str(), power_up);
    else
        m_data_trigger->set_advanced_trigger_expression(m_level, text.c_str(), power_up);
    // An empty expression counts as a success whether or not there is a factory. For any other
    // text the factory is fetched after the expression is set, as its absence is the sign of a
    // failure.
    return text.empty() || get_factory(power_up);
}

void MVR_TX_EDITOR_BASIC_OR::build_expression(std::string* equation, const char* attrib_key) {
    MSG_CHECK(equation != NULL, "MVR");
    MSG_CHECK(attrib_key != NULL, "MVR");
    // Must come first: the terms below depend on m_is_all_dont_care, which is known only after
    // every input has been seen.
    sort_inputs(attrib_key);
    // Built apart from the caller's string, so the separator depends on this text alone. Whatever
    // the caller already has gets no " || " after it.
    std::string text;
    // A don't care would match at any time and with it the whole OR, so it counts only if no input
    // asks for anything. With a at '1' and b at 'X', a gets variable(1) and b gets variable(0).
    // The maps give the terms in name order, whatever the order of the nodes.
    for (const auto& [name, input] : m_single_inputs)
        append_alternative(text, make_term(input.node, input.code, input.code != 'X' || m_is_all_dont_care));
    for (const auto& [name, group] : m_groups)
        append_alternative(text, make_group_text(group));
    *equation += text;
}

void MVR_TX_EDITOR_BASIC_OR::sort_inputs(const char* attrib_key) {
    // commit() builds two expressions with the same object, so what the first pass left has to go.
    m_single_inputs.clear();
    m_groups.clear();
    m_is_all_dont_care = true;
    MVR_TX_GENERIC_NODE_ITERATOR i(m_node_front->get_front());
    for (m_is_storage_qualifier ? i.first_storage_input() : i.first_trigger_input(); !i.is_end();
         m_is_storage_qualifier ? i.next_storage_input() : i.next_trigger_input()) {
        const INPUT input{i.get(), get_code(i.get(), attrib_key)};
        if (input.code != 'X') m_is_all_dont_care = false;
        // Members stay in the order of the iterator, which becomes the order of the bits in
        // make_comparison().
        if (NODE* group = input.node->get_parent())
            m_groups[mvr_tx_get_text(group, "name")].push_back(input);
        else
            m_single_inputs.emplace(mvr_tx_get_text(input.node, "name"), input);
    }
}

// A group whose members all ask for 1 or 0 is compared as one bus and its members' own terms are switched
// off. Any other condition switches the comparison off.
std::string MVR_TX_EDITOR_BASIC_OR::make_group_text(const GROUP& members) const {
    bool is_constant = true;
    for (const INPUT& member : members)
        is_constant = is_constant && (member.code == '1' || member.code == '0');

    std::string text = "((" + make_comparison(members) + ") && variable(" + (is_constant ? "1" : "0") + "))";
    for (const INPUT& member : members) {
        // Members at '1' and '0' give a comparison with variable(1) and two terms with
        // variable(0), so the group matches as a whole value, not bit by bit. Members at '1' and
        // 'X' give variable(0) for the comparison, variable(1) for the first member and
        // variable(0) for the second. If every input is don't care, the members' terms count and
        // the comparison does not.
        const bool is_counted = is_constant || member.code == 'X' ? m_is_all_dont_care : true;
        append_alternative(text, make_term(member.node, member.code, is_counted));
    }
    return text;
}

// Members a at '1' and b at '0' of group g give 'g':({'a','b'}) == variable(b10), the first member
// leftmost. The group must have a member, which holds because sort_inputs() creates a group only
// to add one.
std::string MVR_TX_EDITOR_BASIC_OR::make_comparison(const GROUP& members) const {
    const std::string group_name = get_escaped_name(members.front().node->get_parent());
    const bool is_split = members.size() > MAX_BUS_WIDTH;
    std::string text;
    for (std::size_t first = 0; first < members.size(); first += MAX_BUS_WIDTH) {
        std::string names;
        std::string value;
        for (std::size_t i = first; i < std::min(first + MAX_BUS_WIDTH, members.size()); ++i) {
            if (!names.empty()) names += ',';
            names += "'" + get_escaped_name(members[i].node) + "'";
            // Any code but '1' is written as 0. For codes other than '0' this has no effect, as
            // make_group_text() then switches the comparison off.
            value += members[i].code == '1' ? '1' : '0';
        }
        // Each further bus needs a name of its own. Forty members of g become 'g' with 32 and 'g1'
        // with 8, each in parentheses and joined by &&, so all parts must match.
        const std::string number = first > 0 ? std::to_string(first / MAX_BUS_WIDTH) : "";
        const std::string chunk =
            "'" + group_name + number + "':({" + names + "}) == variable(b" + value + ")";
        if (first > 0) text += " && ";
        text += is_split ? "(" + chunk + ")" : chunk;
    }
    return text;
}
