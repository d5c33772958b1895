/*
 * Decides who keeps a name while a tree is loaded. Each name goes into the name set, and beside it
 * stands the node that claimed it first and as what. A name that is held already is refused unless
 * the claimant shares it: a group then takes a numbered name and an alias is emptied, while a
 * signal first drives out a group or alias that came before it.
 */
#include "mvr_tx_node_name_claims.h"

#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2_node_name_set.h"

bool MVR_TX_NODE_NAME_CLAIMS::has_signal(std::string_view name) const {
    const auto found = m_claims.find(name);
    return found != m_claims.end() && found->second.kind == SIGNAL;
}

bool MVR_TX_NODE_NAME_CLAIMS::claim_signal(NODE* node) {
    const std::string name = mvr_tx_get_text(node, "name");
    // When a signal holds the name nobody gives way, and claim() lets the second signal in only if
    // it shares.
    if (!has_signal(name)) give_way(name);
    return claim(name, SIGNAL, node, mvr_tx_has_mark(node, "duplicate_name_allowed"));
}

void MVR_TX_NODE_NAME_CLAIMS::claim_group(NODE* node) {
    const std::string name = mvr_tx_get_text(node, "name");
    if (!claim(name, GROUP, node, mvr_tx_has_mark(node, "duplicate_name_allowed"))) number_group(node, name);
}

void MVR_TX_NODE_NAME_CLAIMS::claim_alias(NODE* node) {
    const std::string alias = mvr_tx_get_text(node, "alias");
    if (!alias.empty() && !claim(alias, ALIAS, node, false)) node->get_attributes()->set_value("alias", "");
}

void MVR_TX_NODE_NAME_CLAIMS::release(NODE* group) {
    for (const char* attribute : {"name", "alias"}) {
        const auto found = m_claims.find(mvr_tx_get_text(group, attribute));
        // The name may belong to another node that claimed it first, and then it stays.
        if (found == m_claims.end() || found->second.node != group) continue;
        // The set goes first, for the key it needs lies in the entry that is erased next.
        m_names->erase(found->first);
        m_claims.erase(found);
    }
}

bool MVR_TX_NODE_NAME_CLAIMS::claim(const std::string& name, KIND kind, NODE* node, bool is_shared) {
    const NOT_SO_UNIQ_NODE_NAME_INFO* known = m_names->find(name);
    if (known && !is_shared) return false;
    // An exclusive name counts 0. Shared ones count their holders: the first gets 1, the next 2.
    const int count = is_shared ? (known ? known->count : 0) + 1 : 0;
    if (known) m_names->erase(name);
    m_names->insert(name, count);
    // A later sharer does not replace the first claimant.
    m_claims.try_emplace(name, CLAIM{kind, node});
    return true;
}

void MVR_TX_NODE_NAME_CLAIMS::give_way(const std::string& name) {
    const auto found = m_claims.find(name);
    if (found == m_claims.end()) return;
    // Copied, since the entry is erased before its node is changed.
    const CLAIM claim = found->second;
    m_claims.erase(found);
    if (claim.kind == ALIAS) {
        claim.node->get_attributes()->set_value("alias", "");
    } else {
        number_group(claim.node, name); // before the name is free again
    }
    m_names->erase(name);
}

void MVR_TX_NODE_NAME_CLAIMS::number_group(NODE* group, const std::string& name) {
    // Kept for each base name, so the search goes on where it stopped: "bus" tries "bus0", and the
    // next one starts at "bus1".
    int& number = m_next_numbers[name];
    std::string candidate;
    do
        candidate = name + std::to_string(number++);
    while (!claim(candidate, GROUP, group, false));
    group->get_attributes()->set_value("name", candidate.c_str());
}
