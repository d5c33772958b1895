/*
 * Keeps a node's own values in a map and lets a read fall through to the defaults only where no
 * own entry exists; writes never reach the defaults.
 */
#include "mvr_tx_generic_node_attributes.h"

const char* MVR_TX_GENERIC_NODE_ATTRIBUTES::get_value(const char* name) {
    const auto own = m_values.find(name);
    // An own empty text still hides the default.
    if (own != m_values.end()) return own->second.c_str();
    return m_defaults ? m_defaults->get_value(name) : nullptr;
}

bool MVR_TX_GENERIC_NODE_ATTRIBUTES::set_value(const char* name, const char* value) {
    const auto own = m_values.find(name);
    if (own != m_values.end())
        own->second = value;
    else
        m_values.emplace(name, value);
    return true;
}

const std::set<std::string>* MVR_TX_GENERIC_NODE_ATTRIBUTES::get_names() {
    // Names are only ever added, which is enough for the own values because none is erased.
    for (const auto& [name, value] : m_values)
        m_names.insert(name);
    if (m_defaults) {
        const std::set<std::string>* names = m_defaults->get_names();
        if (names) m_names.insert(names->begin(), names->end());
    }
    return &m_names;
}

void mvr_tx_copy_attributes(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE& target,
                            MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE& source) {
    const std::set<std::string>* names = source.get_names();
    if (!names) return;
    // Defaults that the source does not list are not copied; the target goes on reading its own.
    for (const std::string& name : *names)
        target.set_value(name.c_str(), source.get_value(name.c_str()));
}
