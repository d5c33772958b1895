/*
 * Compiles the text of a condition into a node tree held by a factory, and works on finished
 * trees: it aligns the latencies of several levels and counts nodes by kind. The factory supplies
 * the name map for parsing and the location for the trace message, so its map and names are set
 * before compilation. Alignment comes after all levels are compiled, since it compares their
 * pipeline latencies.
 */
#include "plv_advanced_trigger_factory.h"

#include "plv_advanced_trigger_name_index_map.h"
#include "plv_expression_parser.h"
#include "plv_trace.h"

#include <algorithm>

void PLV_ADVANCED_TRIGGER_FACTORY::set_trigger_name(const char* name) {
    m_trigger_name = name ? name : "";
}

void PLV_ADVANCED_TRIGGER_FACTORY::set_instance_name(const char* name) {
    m_instance_name = name ? name : "";
}

std::string PLV_ADVANCED_TRIGGER_FACTORY::get_location() const {
    std::string text = "instance \"" + m_instance_name + "\", trigger \"" + m_trigger_name + "\"";
    // The index counts from 0 and the text from 1, so index 0 reads "level 1"; the initial -1
    // leaves the level out.
    if (m_level_index >= 0) text += ", level " + std::to_string(m_level_index + 1);
    return text;
}

bool PLV_ADVANCED_TRIGGER_UTILITY::create_expression_tree(const char* text,
                                                          PLV_ADVANCED_TRIGGER_FACTORY* factory,
                                                          bool mark_used) {
    PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* names = factory->get_name_map();
    PLV_EXPRESSION_PARSER parser(text ? text : "", names);
    // Stored before the check, so a failed parse also drops the tree of an earlier compilation.
    factory->set_root(parser.parse());
    if (!factory->get_root()) {
        plv_trace("condition of %s: %s", factory->get_location().c_str(), parser.get_error().c_str());
        return false;
    }
    if (mark_used)
        for (int port : parser.get_used_ports())
            names->set_port_used(port);
    return true;
}

bool PLV_ADVANCED_TRIGGER_UTILITY::set_coordinated_latency_delay(PLV_ADVANCED_TRIGGER_BASE* const* roots,
                                                                 int count) {
    return set_coordinated_latency_delay(roots, nullptr, count);
}

bool PLV_ADVANCED_TRIGGER_UTILITY::set_coordinated_latency_delay(PLV_ADVANCED_TRIGGER_BASE* const* roots,
                                                                 int* delays, int count) {
    // The latency leaves out the delay set below, so a repeated call gets the same result.
    auto get_latency = [&](int i) { return roots[i] ? roots[i]->get_pipeline_latency() : 1; };
    int slowest = 0;
    for (int i = 0; i < count; ++i)
        slowest = std::max(slowest, get_latency(i));
    for (int i = 0; i < count; ++i) {
        // Latencies 3, 1 and 2 give the delays 0, 2 and 1.
        int delay = slowest - get_latency(i);
        // The cast gives null for a null entry, whose delay then goes to `delays` only.
        if (auto root = dynamic_cast<PLV_ADVANCED_TRIGGER_OUTPUT*>(roots[i])) root->set_modified_delay(delay);
        if (delays) delays[i] = delay;
    }
    return true;
}

namespace {

int count_nodes(const PLV_ADVANCED_TRIGGER_BASE* node, PLV_NODE_TYPE type) {
    // The comparison adds 1 when the node itself is of the kind.
    int count = node->get_node_type() == type;
    for (int i = 0; i < node->get_input_count(); ++i)
        count += count_nodes(node->get_input_connection_at(i), type);
    return count;
}

} // namespace

int PLV_ADVANCED_TRIGGER_UTILITY::get_node_count(const PLV_ADVANCED_TRIGGER_FACTORY* factory,
                                                 PLV_NODE_TYPE type) {
    return factory && factory->get_root() ? count_nodes(factory->get_root(), type) : 0;
}
