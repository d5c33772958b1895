#include "mvr_data_name_alias_map.h"

#include "mvr_data_signal_wire.h"

#include <algorithm>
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
    const bool name_is_free = insert(name, wire);
    const char* alias = get_alias_key(*wire);
    return (!alias || insert(alias, wire)) && name_is_free;
}

bool MVR_DATA_NAME_ALIAS_MAP::insert(const char* key, MVR_DATA_SIGNAL_WIRE* wire) {
    WIRES& wires = m_wires[key];
    wires.push_back(wire);
    return wires.size() == 1;
}

void MVR_DATA_NAME_ALIAS_MAP::remove(MVR_DATA_SIGNAL_WIRE* wire) {
    const char* name = wire->get_name();
    if (!name || !m_entered.erase(wire)) return;
    remove(name, wire);
    if (const char* alias = get_alias_key(*wire)) remove(alias, wire);
}

void MVR_DATA_NAME_ALIAS_MAP::remove(const char* key, MVR_DATA_SIGNAL_WIRE* wire) {
    const auto entry = m_wires.find(std::string_view(key));
    if (entry == m_wires.end()) return;
    std::erase(entry->second, wire);
    if (entry->second.empty()) m_wires.erase(entry);
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_NAME_ALIAS_MAP::find(std::string_view key) const {
    const auto entry = m_wires.find(key);
    return entry == m_wires.end() ? nullptr : entry->second.front();
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_NAME_ALIAS_MAP::find_name(std::string_view name) const {
    const auto entry = m_wires.find(name);
    if (entry == m_wires.end()) return nullptr;
    const auto wire =
        std::find_if(entry->second.begin(), entry->second.end(),
                     [&](const MVR_DATA_SIGNAL_WIRE* wire) { return wire->get_name() == name; });
    return wire == entry->second.end() ? nullptr : *wire;
}
