/*
 * Stores a trigger's custom flow control in the XML tree and compiles it into a PLV factory when
 * one is asked for. Expressions, run-time options and resources sit below one
 * `custom_flow_control` element, itself a child of the element that holds the trigger levels.
 * Setting an expression or the options creates that element, but appending a counter or flag fails
 * until it exists. Compiling collects the names of levels, counters and flags into maps, hands
 * these to the factory and then parses the expression. The program is kept in the normal or
 * power-up settings, so later requests get the same factory.
 */
#include "mvr_data_trigger_flow_control.h"

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger_levels.h"
#include "mvr_xml.h"

#include <cstdlib>
#include <zyl_msg.h>

using xercesc::DOMElement;

namespace {

// What may change at run time: bit i of the mask is attribute i.
constexpr const char* CONFIGURABLE[] = {"state_transition",    "numerical_value", "logical_operator",
                                        "comparison_operator", "counter_action",  "flag_action"};

// Written unsigned for counters and signed for flags.
unsigned get_initial_value(const DOMElement* resource) {
    // Parsed with 64 bits so that both spellings fit before the cast: "4294967295" and "-1" give
    // the same 32-bit pattern. A missing attribute means 0.
    auto text = mvr_xml_get_attribute(resource, u"initial_value");
    return text ? static_cast<unsigned>(std::strtoll(text->c_str(), nullptr, 10)) : 0;
}

// The class has a `get_name` of its own, which hides this one inside its methods; they must write
// `::get_name` to reach it.
std::string get_name(const DOMElement* resource) {
    return mvr_xml_get_attribute(resource, u"name").value_or("");
}

// A counter without a width attribute is one bit wide.
int get_counter_width(const DOMElement* counter) {
    return mvr_xml_get_int_attribute(counter, u"width", 1);
}

} // namespace

// The mode is an attribute of the levels' element, not of `custom_flow_control`. Switching it off
// therefore leaves the stored expressions and resources in place.
bool MVR_DATA_TRIGGER::set_state_machine_flow_control_mode(bool on) {
    m_flow_control_mode = on;
    mvr_xml_set_bool_attribute(m_levels->get_dom_node(), "use_custom_flow_control", on);
    return true;
}

// Readers pass false so that a query leaves the document unchanged. The result may then be null,
// and they hand it straight on to the next lookup as the parent.
DOMElement* MVR_DATA_TRIGGER::get_flow_control_element(bool create) const {
    DOMElement* events = m_levels->get_dom_node();
    DOMElement* element = mvr_xml_find_child_element_w(events, u"custom_flow_control");
    return element || !create ? element : mvr_xml_append_element(events, u"custom_flow_control");
}

int MVR_DATA_TRIGGER::get_state_machine_flow_control_configurable_setting() const {
    MVR_XML_DOM_GUARD guard;
    const DOMElement* element =
        mvr_xml_find_child_element_w(get_flow_control_element(false), u"runtime_configurable");
    // No element means that nothing is configurable at run time.
    if (!element) return 0;
    int mask = 0;
    for (std::size_t bit = 0; bit < std::size(CONFIGURABLE); ++bit)
        mask |= mvr_xml_get_bool_attribute(element, CONFIGURABLE[bit]) << bit;
    return mask;
}

// Mask 5, binary 101, turns on `state_transition` and `logical_operator` and turns the other
// attributes off. The order of CONFIGURABLE thus fixes what a bit means for callers and for the
// factory; new entries belong at the end.
bool MVR_DATA_TRIGGER::set_state_machine_flow_control_configurable_setting(int mask) {
    MVR_XML_DOM_GUARD guard;
    DOMElement* parent = get_flow_control_element(true);
    DOMElement* element = mvr_xml_find_child_element_w(parent, u"runtime_configurable");
    if (!element) element = mvr_xml_append_element(parent, u"runtime_configurable");
    // Writes the cleared bits too, or an option that was on before would stay on. Bits beyond the
    // table are dropped.
    for (std::size_t bit = 0; bit < std::size(CONFIGURABLE); ++bit)
        mvr_xml_set_bool_attribute(element, CONFIGURABLE[bit], mask >> bit & 1);
    return true;
}

// The result tells a missing text from an empty one, since `*expr` is an empty string in both
// cases.
bool MVR_DATA_TRIGGER::get_flow_control_expr(const XMLCh* tag, std::string* expr) const {
    MSG_CHECK(expr != NULL, "MVR");
    MVR_XML_DOM_GUARD guard;
    const auto text =
        mvr_xml_get_section_text(mvr_xml_find_child_element_w(get_flow_control_element(false), tag));
    *expr = text.value_or("");
    return text.has_value();
}

void MVR_DATA_TRIGGER::set_flow_control_expr(const XMLCh* tag, const std::string* expr) {
    MSG_CHECK(expr != NULL, "MVR");
    MVR_XML_DOM_GUARD guard;
    DOMElement* parent = get_flow_control_element(true);
    // The old element goes first, or two elements with the same tag would stand side by side and a
    // lookup could find the outdated one.
    if (DOMElement* old = mvr_xml_find_child_element_w(parent, tag)) mvr_xml_release(old);
    mvr_xml_set_section_text(mvr_xml_append_element(parent, tag), expr->c_str());
}

bool MVR_DATA_TRIGGER::get_state_machine_flow_control_expr(std::string* text) const {
    return get_flow_control_expr(u"flow_expression", text);
}

bool MVR_DATA_TRIGGER::set_state_machine_flow_control_expr(const std::string* text) {
    set_flow_control_expr(u"flow_expression", text);
    return true;
}

// The power-up expression has its own tag under the same parent; options and resources are shared
// with the normal one.
bool MVR_DATA_TRIGGER::get_pwr_up_state_machine_flow_control_expr(std::string* text) const {
    return get_flow_control_expr(u"power_up_flow_expression", text);
}

bool MVR_DATA_TRIGGER::set_pwr_up_state_machine_flow_control_expr(const std::string* text) {
    set_flow_control_expr(u"power_up_flow_expression", text);
    return true;
}

// The index counts only siblings with this tag, so counters and flags are numbered separately even
// if they are mixed in the document. Index 2 takes two steps from the first match; an index past
// the end runs into null, like a negative one.
DOMElement* MVR_DATA_TRIGGER::find_flow_control_resource(const XMLCh* tag, int index) const {
    if (index < 0) return nullptr;
    const DOMElement* resources =
        mvr_xml_find_child_element_w(get_flow_control_element(false), u"flow_resources");
    DOMElement* element = mvr_xml_find_child_element_w(resources, tag);
    for (; element && index > 0; --index)
        element = mvr_xml_find_next_sibling_element_w(element, tag);
    return element;
}

int MVR_DATA_TRIGGER::count_flow_control_resources(const XMLCh* tag) const {
    MVR_XML_DOM_GUARD guard;
    int count = 0;
    for (const DOMElement* element = find_flow_control_resource(tag, 0); element;
         element = mvr_xml_find_next_sibling_element_w(element, tag))
        ++count;
    return count;
}

int MVR_DATA_TRIGGER::get_flow_control_resource_counter_count() const {
    return count_flow_control_resources(u"counter");
}

int MVR_DATA_TRIGGER::get_flow_control_resource_flag_count() const {
    return count_flow_control_resources(u"flag");
}

// Returns null as long as there is no `custom_flow_control` element, so an expression or the
// options must be set first. The `flow_resources` element is made with the first resource. Names
// are not compared with those already present.
DOMElement* MVR_DATA_TRIGGER::append_flow_control_resource(const XMLCh* tag, const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    DOMElement* parent = get_flow_control_element(false);
    if (!parent) return nullptr;
    DOMElement* resources = mvr_xml_find_child_element_w(parent, u"flow_resources");
    if (!resources) resources = mvr_xml_append_element(parent, u"flow_resources");
    DOMElement* element = mvr_xml_append_element(resources, tag);
    mvr_xml_set_attribute(element, u"name", name);
    return element;
}

bool MVR_DATA_TRIGGER::append_flow_control_resource_counter(const char* name, int width, int initial_value) {
    MVR_XML_DOM_GUARD guard;
    DOMElement* element = append_flow_control_resource(u"counter", name);
    if (!element) return false;
    mvr_xml_set_int_attribute(element, u"width", width);
    // Written as unsigned, so an initial value of -1 is stored as 4294967295.
    mvr_xml_set_attribute(element, u"initial_value",
                          std::to_string(static_cast<unsigned>(initial_value)).c_str());
    return true;
}

bool MVR_DATA_TRIGGER::append_flow_control_resource_flag(const char* name, int initial_value) {
    MVR_XML_DOM_GUARD guard;
    DOMElement* element = append_flow_control_resource(u"flag", name);
    if (!element) return false;
    // Written as signed, so -1 stays "-1"; `get_initial_value` reads either form back to the same
    // bits.
    mvr_xml_set_int_attribute(element, u"initial_value", initial_value);
    return true;
}

bool MVR_DATA_TRIGGER::get_flow_control_resource_counter(int index, std::string* name, int* width,
                                                         unsigned int* initial_value) const {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(width != NULL, "MVR");
    MSG_CHECK(initial_value != NULL, "MVR");
    // Reset before the lookup: for an index that does not exist the caller gets an empty name and
    // width 0, while `*initial_value` keeps what it held.
    name->clear();
    *width = 0;
    MVR_XML_DOM_GUARD guard;
    const DOMElement* element = find_flow_control_resource(u"counter", index);
    if (!element) return false;
    *name = ::get_name(element);
    *width = get_counter_width(element);
    *initial_value = get_initial_value(element);
    return true;
}

bool MVR_DATA_TRIGGER::get_flow_control_resource_flag(int index, std::string* name,
                                                      int* initial_value) const {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(initial_value != NULL, "MVR");
    // As with counters, a failed lookup empties the name but does not touch `*initial_value`.
    name->clear();
    MVR_XML_DOM_GUARD guard;
    const DOMElement* element = find_flow_control_resource(u"flag", index);
    if (!element) return false;
    *name = ::get_name(element);
    *initial_value = static_cast<int>(get_initial_value(element));
    return true;
}

// Compiles on the first request and keeps the program. A failed compilation leaves the slot null,
// so the next call tries again. The settings own the returned factory; callers must not delete it.
PLV_FLOW_CONTROL_FACTORY* MVR_DATA_TRIGGER::get_flow_control_factory(bool power_up) {
    MVR_XML_DOM_GUARD guard;
    auto& flow_control = m_settings[power_up].flow_control;
    if (!flow_control) flow_control = compile_flow_control(power_up);
    return flow_control ? &flow_control->factory : nullptr;
}

// The factory is given the addresses of the maps, so both live in one heap object that is handed
// over whole and never copied or moved apart. On failure that object is freed with everything in
// it.
std::unique_ptr<MVR_DATA_TRIGGER::FLOW_CONTROL> MVR_DATA_TRIGGER::compile_flow_control(bool power_up) {
    auto program = std::make_unique<FLOW_CONTROL>();
    // The maps of conditions, counters and flags must be filled before the expression is parsed,
    // as it refers to them by name.
    populate_flow_contrl_resource_maps(&program->conditions, &program->counters, &program->flags);

    PLV_FLOW_CONTROL_FACTORY& factory = program->factory;
    factory.set_condition_name_map(&program->conditions);
    factory.set_counter_name_map(&program->counters);
    factory.set_flag_name_map(&program->flags);
    factory.set_state_name_map(&program->states);
    factory.set_instance_name(m_signals->get_instance()->get_name());
    factory.set_trigger_name(get_name());
    factory.set_post_fill_count_width(get_post_fill_count_width());
    factory.set_runtime_configurable_option(get_state_machine_flow_control_configurable_setting());
    factory.set_storage_qualifier_mode(m_storage_qualifier_type == MVR_SQTYPE_STATE_BASED);

    // Only the expression text differs between normal and power-up. If none is stored, the parser
    // gets an empty string.
    std::string text;
    if (power_up)
        get_pwr_up_state_machine_flow_control_expr(&text);
    else
        get_state_machine_flow_control_expr(&text);
    // Asking for the latency also finalizes the trigger levels unless a configured latency is set
    // or there are no levels. The segment setting is the normal one for both programs.
    if (!PLV_FLOW_CONTROL_UTILITY::create_expression_tree(text.c_str(), &factory, is_segment_enabled(false),
                                                          true, get_last_trigger_level_latency_delay()))
        return nullptr;
    return program;
}

// Conditions and flags are entered with width 1, counters with their stored width. A condition is
// known by the name attribute of its level, so renaming a level changes what an expression must
// call it.
void MVR_DATA_TRIGGER::populate_flow_contrl_resource_maps(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* conditions,
                                                          PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* counters,
                                                          PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* flags) const {
    for (int level = 0; level < get_event_levels(); ++level)
        conditions->insert_table_entry(m_levels->get_attribute(level, u"name").c_str(), 1, 0);

    for (const DOMElement* counter = find_flow_control_resource(u"counter", 0); counter;
         counter = mvr_xml_find_next_sibling_element_w(counter, u"counter"))
        counters->insert_table_entry(::get_name(counter).c_str(), get_counter_width(counter),
                                     get_initial_value(counter));
    for (const DOMElement* flag = find_flow_control_resource(u"flag", 0); flag;
         flag = mvr_xml_find_next_sibling_element_w(flag, u"flag"))
        flags->insert_table_entry(::get_name(flag).c_str(), 1, get_initial_value(flag));
}
