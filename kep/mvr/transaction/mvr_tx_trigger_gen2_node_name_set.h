#pragma once

#include <set>
#include <string>
#include <string_view>

class MVR_TX_UNDO_MANAGER;

// A name or alias in use among the nodes of a trigger.
struct NOT_SO_UNIQ_NODE_NAME_INFO {
    std::string name;
    int count = 0; // 0: must stay unique; else the number of nodes that share the name
};

struct NOT_SO_UNIQ_NODE_NAME_INFO_LESS {
    using is_transparent = void;
    static std::string_view key(std::string_view name) { return name; }
    static std::string_view key(const NOT_SO_UNIQ_NODE_NAME_INFO& info) { return info.name; }
    template <class A, class B> bool operator()(const A& a, const B& b) const { return key(a) < key(b); }
};

// The names and aliases in use. With an undo manager every insertion and erasure is a step of the open
// action; loading works without one.
class MVR_TX_TRIGGER_GEN2_NODE_NAME_SET {
public:
    using NAMES = std::set<NOT_SO_UNIQ_NODE_NAME_INFO, NOT_SO_UNIQ_NODE_NAME_INFO_LESS>;

    MVR_TX_UNDO_MANAGER* get_undo_manager() const { return m_undo_manager; }
    void set_undo_manager(MVR_TX_UNDO_MANAGER* undo_manager) { m_undo_manager = undo_manager; }

    const NOT_SO_UNIQ_NODE_NAME_INFO* find(std::string_view name) const; // null when the name is free
    bool insert(std::string_view name, int count);                       // false when the name is taken
    void erase(std::string_view name);
    // Never recorded.
    void clear() { m_names.clear(); }
    bool insert_unrecorded(const NOT_SO_UNIQ_NODE_NAME_INFO& info) { return m_names.insert(info).second; }
    void erase_unrecorded(std::string_view name);

    std::size_t size() const { return m_names.size(); }
    NAMES::const_iterator begin() const { return m_names.begin(); }
    NAMES::const_iterator end() const { return m_names.end(); }

private:
    NAMES m_names;
    MVR_TX_UNDO_MANAGER* m_undo_manager = nullptr;
};
