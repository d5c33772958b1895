#pragma once

#include <map>
#include <string>
#include <string_view>

class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_TRIGGER_GEN2_NODE_NAME_SET;

// Fills the names of a tree that is being loaded. Signals, groups and aliases share one name space in which
// signals come first, for a signal that gave way would be lost: groups are numbered and aliases cleared
// instead.
class MVR_TX_NODE_NAME_CLAIMS {
public:
    using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

    explicit MVR_TX_NODE_NAME_CLAIMS(MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names)
        : m_names(names) {}

    bool has_signal(std::string_view name) const;
    // False when another signal has the name and does not share it.
    bool claim_signal(NODE* node);
    void claim_group(NODE* node);
    void claim_alias(NODE* node);
    // For a group that goes again.
    void release(NODE* group);

private:
    enum KIND { SIGNAL, GROUP, ALIAS };
    struct CLAIM {
        KIND kind;
        NODE* node;
    };

    bool claim(const std::string& name, KIND kind, NODE* node, bool is_shared);
    void give_way(const std::string& name);
    void number_group(NODE* group, const std::string& name);

    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* m_names;
    std::map<std::string, CLAIM, std::less<>> m_claims;
    std::map<std::string, int> m_next_numbers; // by group name
};
