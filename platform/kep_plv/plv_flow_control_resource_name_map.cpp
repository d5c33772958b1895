/*
 * Keeps entries by name and the names in order of insertion, so that an entry's index is also its
 * place in the list.
 */
#include "plv_flow_control_resource_name_map.h"

bool PLV_FLOW_CONTROL_RESOURCE_NAME_MAP::insert_table_entry(const char* name, int width, unsigned value) {
    std::string key = name ? name : "";
    // A repeated name keeps its first entry and is not listed again, which leaves the numbering
    // without gaps.
    if (!m_entries.try_emplace(key, ENTRY{get_name_count(), width, value}).second) return false;
    m_names.push_back(std::move(key));
    return true;
}

void PLV_FLOW_CONTROL_RESOURCE_NAME_MAP::clear_table() {
    m_entries.clear();
    m_names.clear();
}

const char* PLV_FLOW_CONTROL_RESOURCE_NAME_MAP::get_name_at(int index) const {
    return index >= 0 && index < get_name_count() ? m_names[index].c_str() : nullptr;
}

const PLV_FLOW_CONTROL_RESOURCE_NAME_MAP::ENTRY*
PLV_FLOW_CONTROL_RESOURCE_NAME_MAP::find_table_entry(const char* name) const {
    auto entry = m_entries.find(std::string_view(name ? name : ""));
    return entry == m_entries.end() ? nullptr : &entry->second;
}
