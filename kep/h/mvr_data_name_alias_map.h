#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

class MVR_DATA_SIGNAL_WIRE;

// Finds the wires of a signal set by name or alias. Where several wires share a text, the one entered first
// is found; it hides the others until it is taken out. Take a wire out before its name or alias changes.
class MVR_DATA_NAME_ALIAS_MAP {
public:
    // False when the wire has no name or is entered already, or when an earlier entry hides its name or
    // alias.
    bool insert(MVR_DATA_SIGNAL_WIRE* wire);
    // Takes out this wire's own entries only.
    void remove(MVR_DATA_SIGNAL_WIRE* wire);
    // Null when no wire has the text as name or alias.
    MVR_DATA_SIGNAL_WIRE* find(std::string_view key) const;
    // As find, but aliases don't count.
    MVR_DATA_SIGNAL_WIRE* find_name(std::string_view name) const;

private:
    struct HASH {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    // Those that share a text, in the order of entry.
    using WIRES = std::vector<MVR_DATA_SIGNAL_WIRE*>;
    using MAP = std::unordered_map<std::string, WIRES, HASH, std::equal_to<>>;

    static bool insert(MAP& map, const char* key, MVR_DATA_SIGNAL_WIRE* wire);
    static void remove(MAP& map, const char* key, MVR_DATA_SIGNAL_WIRE* wire);
    static MVR_DATA_SIGNAL_WIRE* find(const MAP& map, std::string_view key);

    MAP m_names;
    MAP m_names_and_aliases;
    std::unordered_set<const MVR_DATA_SIGNAL_WIRE*> m_entered;
};
