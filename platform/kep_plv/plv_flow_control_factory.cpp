/*
 * Compiles a program and keeps its result. `create_expression_tree` resets error and tree, checks
 * the counters, parses, builds the tree and finally lists the states. Errors are kept in the
 * factory, where the first one stays until it is cleared, and its presence decides whether the
 * compilation succeeded.
 */
#include "plv_flow_control_factory.h"

#include "plv_flow_builder.h"
#include "plv_flow_control_resource_name_map.h"
#include "plv_flow_parser.h"
#include "plv_trace.h"

namespace {

constexpr int MAXIMUM_COUNTER_WIDTH = 64;

// Counters come from the session file.
bool check_counters(PLV_FLOW_CONTROL_FACTORY& factory) {
    const auto* counters = factory.get_counter_name_map();
    for (int i = 0; counters && i < counters->get_name_count(); ++i) {
        const char* name = counters->get_name_at(i);
        int width = counters->find_table_entry(name)->width;
        if (width >= 1 && width <= MAXIMUM_COUNTER_WIDTH) continue;
        factory.set_first_error("The counter \"" + std::string(name) + "\" must have 1 to " +
                                    std::to_string(MAXIMUM_COUNTER_WIDTH) + " bits",
                                1);
        return false;
    }
    return true;
}

// Inserts in program order, so that an entry's index is the number of its state as long as the
// names differ.
void fill_state_map(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map, const std::vector<PLV_FLOW_STATE>& states) {
    if (!map) return;
    map->clear_table();
    for (const PLV_FLOW_STATE& state : states)
        map->insert_table_entry(state.name.c_str(), 1, 0);
}

} // namespace

void PLV_FLOW_CONTROL_FACTORY::set_instance_name(const char* name) {
    m_instance_name = name ? name : "";
}

void PLV_FLOW_CONTROL_FACTORY::set_trigger_name(const char* name) {
    m_trigger_name = name ? name : "";
}

std::string PLV_FLOW_CONTROL_FACTORY::get_location() const {
    return "instance \"" + m_instance_name + "\", trigger \"" + m_trigger_name + "\"";
}

const char* PLV_FLOW_CONTROL_FACTORY::get_first_error_msg(int* line) const {
    if (m_error_line == 0) return nullptr;
    if (line) *line = m_error_line;
    return m_error.c_str();
}

void PLV_FLOW_CONTROL_FACTORY::set_first_error(const std::string& text, int line) {
    if (m_error_line != 0) return;
    m_error = text;
    m_error_line = line;
}

void PLV_FLOW_CONTROL_FACTORY::clear_error() {
    m_error.clear();
    m_error_line = 0;
}

bool PLV_FLOW_CONTROL_UTILITY::create_expression_tree(const char* text, PLV_FLOW_CONTROL_FACTORY* factory,
                                                      bool segmented, [[maybe_unused]] bool final,
                                                      [[maybe_unused]] int latency) {
    factory->clear_error();
    // Dropped before parsing, so that a failed compilation does not leave the tree of an earlier
    // program behind.
    factory->set_root(nullptr);
    PLV_FLOW_PARSER parser(text ? text : "", *factory, segmented);
    // Counter widths are checked first, because the parser measures numbers against them.
    if (check_counters(*factory) && parser.parse()) {
        factory->set_root(PLV_FLOW_BUILDER(*factory).build(parser.get_states()));
        if (!factory->get_root()) factory->set_first_error("The program is too large", 1);
    }
    int line = 0;
    if (const char* error = factory->get_first_error_msg(&line)) {
        plv_trace("program of %s: %s (line %d)", factory->get_location().c_str(), error, line);
        return false;
    }
    // Reached only on success; after an error the map keeps what it held before.
    fill_state_map(factory->get_state_name_map(), parser.get_states());
    return true;
}
