/*
 * Keeps a table from names to ports and, apart from it, the set of used ports, which
 * all_signals_used() compares with the table.
 */
#include "plv_advanced_trigger_name_index_map.h"

#include <algorithm>

void PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP::clear_table() {
    m_indices.clear();
    m_used_ports.clear();
    m_node_count = 0;
    m_incremental_count = 0;
}

bool PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP::insert_table_entry(const char* name, int index) {
    if (!name || index < 0) return false;
    // An existing entry stays: after "a" with 3, "a" with 3 again succeeds and "a" with 4 fails.
    return m_indices.try_emplace(name, index).first->second == index;
}

bool PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP::all_signals_used() const {
    // Also true for an empty table.
    return std::all_of(m_indices.begin(), m_indices.end(),
                       [this](const auto& entry) { return is_port_used(entry.second); });
}

int PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP::find_index(const std::string& name) const {
    auto entry = m_indices.find(name);
    return entry == m_indices.end() ? -1 : entry->second;
}
