#pragma once

#include "plv_advanced_trigger_nodes.h"

#include <memory>
#include <string>

class PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP;

// Holds one compiled condition.
class PLV_ADVANCED_TRIGGER_FACTORY {
public:
    // Where the condition belongs, for messages only. A null name counts as empty.
    void set_trigger_name(const char* name);
    void set_instance_name(const char* name);
    void set_trigger_level_index(int index) { m_level_index = index; }

    // The map is looked at during compilation only; the caller keeps it.
    void set_name_map(PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* map) { m_name_map = map; }
    PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* get_name_map() const { return m_name_map; }

    // The compiled condition, null before a successful compilation; the factory keeps it.
    PLV_ADVANCED_TRIGGER_OUTPUT* get_root() const { return m_root.get(); }
    void set_root(std::unique_ptr<PLV_ADVANCED_TRIGGER_OUTPUT> root) { m_root = std::move(root); }

    // "instance, trigger, level" as far as known.
    std::string get_location() const;

private:
    std::string m_trigger_name;
    std::string m_instance_name;
    int m_level_index = -1;
    PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* m_name_map = nullptr;
    std::unique_ptr<PLV_ADVANCED_TRIGGER_OUTPUT> m_root;
};

class PLV_ADVANCED_TRIGGER_UTILITY {
public:
    // Compiles a condition into the factory. False, with a null root, for an empty text, a syntax error, an
    // unknown name or widths that don't match. `mark_used` marks the ports it names in the factory's map.
    static bool create_expression_tree(const char* text, PLV_ADVANCED_TRIGGER_FACTORY* factory,
                                       bool mark_used);

    // Gives each root the delay that makes all of them as slow as the slowest one. A null entry stands for a
    // level of latency 1. May be repeated.
    static bool set_coordinated_latency_delay(PLV_ADVANCED_TRIGGER_BASE* const* roots, int count);
    // The same; the delays are also written to `delays`.
    static bool set_coordinated_latency_delay(PLV_ADVANCED_TRIGGER_BASE* const* roots, int* delays,
                                              int count);

    // Number of nodes of a kind in the factory's tree, 0 without factory or tree.
    static int get_node_count(const PLV_ADVANCED_TRIGGER_FACTORY* factory, PLV_NODE_TYPE type);

    // Writes the condition as a module `name` to the file `<directory>/<name>.v`, always as plain text.
    // False when the file cannot be written.
    static bool create_advanced_trigger_hdl(const char* name, PLV_ADVANCED_TRIGGER_BASE* root, bool,
                                            bool encrypted, bool, const char* directory);
};
