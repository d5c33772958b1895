#include "mvr_data_name_alias_map.h"

#include "mvr_data_signal_wire.h"

#include <cstring>

namespace {

// The alias, when it is a key of its own.
const char* get_alias_key(const MVR_DATA_SIGNAL_WIRE& wire) {
    const char* alias = wire.get_alias();
    return alias && *alias && std::strcmp(alias, wire.get_name()) != 0 ? alias : nullptr;
}

} // namespace

bool MVR_DATA_NAME_ALIAS_MAP::insert(MVR_DATA_SIGNAL_WIRE* wire) {
    const char* name = wire->get_name();
    if (!name || !m_entered.insert(wire).second) return false;
    insert(m_names, name, wire);
    const bool name_is_free = insert(m_names_and_aliases, name, wire);
    const char* alias = get_alias_key(*wire);
    return (!alias || insert(m_names_and_aliases, alias, wire)) && name_is_free;
}

void MVR_DATA_NAME_ALIAS_MAP::remove(MVR_DATA_SIGNAL_WIRE* wire) {
    const char* name = wire->get_name();
    if (!name || !m_entered.erase(wire)) return;
    remove(m_names, name, wire);
    remove(m_names_and_aliases, name, wire);
    if (const char* alias = get_alias_key(*wire)) remove(m_names_and_aliases, alias, wire);
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_NAME_ALIAS_MAP::find(std::string_view key) const {
    return find(m_names_and_aliases, key);
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_NAME_ALIAS_MAP::find_name(std::string_view name) const {
    return find(m_names, name);
}

bool MVR_DATA_NAME_ALIAS_MAP::insert(MAP& map, const char* key, MVR_DATA_SIGNAL_WIRE* wire) {
    WIRES& wires = map[key];
    wires.push_back(wire);
    return wires.size() == 1;
}

void MVR_DATA_NAME_ALIAS_MAP::remove(MAP& map, const char* key, MVR_DATA_SIGNAL_WIRE* wire) {
    const auto entry = map.find(std::string_view(key));
    if (entry == map.end()) return;
    std::erase(entry->second, wire);
    if (entry->second.empty()) map.erase(entry);
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_NAME_ALIAS_MAP::find(const MAP& map, std::string_view key) {
    const auto entry = map.find(key);
    return entry == map.end() ? nullptr : entry->second.front();
}
