#pragma once

#include <string>
#include <vector>
#include <zyl_nebl.h>

// Finds the children of a model object by name and keeps their names unique. Does not own them.
// T has get_name(), null for a child without a name. Take a child out under its old name before renaming it.
template <class T> class MVR_DATA_NAME_MAP {
public:
    MVR_DATA_NAME_MAP()
        : m_table(61) {}

    // False when the child has no name or the name is taken.
    bool insert(T* child) {
        const char* name = child->get_name();
        if (!name || find(name)) return false;
        m_table.insert(name, child);
        return true;
    }

    // Takes out the entry of this very child; an entry of the same name that holds another child stays.
    void remove(const T* child) {
        const char* name = child->get_name();
        if (name && find(name) == child) m_table.remove(name);
    }

    T* find(const char* name) const {
        const auto* node = m_table.find(name);
        return node ? node->value : nullptr;
    }

    // All children in the table's own order, which lists of tables show.
    std::vector<T*> get_all() const {
        std::vector<T*> all;
        for (const auto& node : m_table)
            all.push_back(node.value);
        return all;
    }

private:
    NEBL_HASH<std::string, T*, NEBL_STL_STRING_OPS> m_table;
};
