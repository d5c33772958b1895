#pragma once

#include <map>
#include <string>
#include <vector>

// Named resources of a flow-control program, numbered in the order they were entered.
class PLV_FLOW_CONTROL_RESOURCE_NAME_MAP {
public:
    struct ENTRY {
        int index;
        int width;
        unsigned value;
    };

    // False for a name that is already there; a null name counts as empty.
    bool insert_table_entry(const char* name, int width, unsigned value);
    void clear_table();
    int get_name_count() const { return static_cast<int>(m_names.size()); }
    // Null when the index is out of range.
    const char* get_name_at(int index) const;
    // Null for an unknown name.
    const ENTRY* find_table_entry(const char* name) const;

private:
    std::map<std::string, ENTRY, std::less<>> m_entries;
    std::vector<std::string> m_names;
};
