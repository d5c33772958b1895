#pragma once

#include "mvr_data_mnemonics_table.h"
#include "mvr_data_name_map.h"
#include "mvr_xml_fwd.h"

#include <memory>
#include <unordered_map>
#include <vector>

// A collection of mnemonic tables with different names, over one element of the session.
class MVR_DATA_MNEMONICS_TABLES {
public:
    xercesc::DOMElement* get_dom_node() const { return m_dom_node; }

    int get_num_tables() const { return static_cast<int>(m_tables.size()); }
    // In the name map's order, which changes whenever a table is added or removed; null out of range.
    MVR_DATA_MNEMONICS_TABLE* get_table(int i) const;
    // Null when there is none.
    MVR_DATA_MNEMONICS_TABLE* find_table(const char* name) const;
    // Null for an empty name and one that is taken.
    MVR_DATA_MNEMONICS_TABLE* create_table(const char* name, int width);
    // False when the collection has no such table.
    bool delete_table(MVR_DATA_MNEMONICS_TABLE* table);
    bool delete_table(const char* name);

protected:
    // A new element, not attached yet.
    MVR_DATA_MNEMONICS_TABLES(xercesc::DOMDocument* document, const XMLCh* tag);
    // Reads the tables below an element; of those with the same name the first.
    explicit MVR_DATA_MNEMONICS_TABLES(xercesc::DOMElement* element);
    ~MVR_DATA_MNEMONICS_TABLES();
    MVR_DATA_MNEMONICS_TABLES(const MVR_DATA_MNEMONICS_TABLES&) = delete;
    MVR_DATA_MNEMONICS_TABLES& operator=(const MVR_DATA_MNEMONICS_TABLES&) = delete;

private:
    bool append(std::unique_ptr<MVR_DATA_MNEMONICS_TABLE> table);

    std::unordered_map<const MVR_DATA_MNEMONICS_TABLE*, std::unique_ptr<MVR_DATA_MNEMONICS_TABLE>> m_tables;
    MVR_DATA_NAME_MAP<MVR_DATA_MNEMONICS_TABLE> m_table_map;
    mutable std::vector<MVR_DATA_MNEMONICS_TABLE*>
        m_listed; // in the map's order; empty when it must be asked again
    xercesc::DOMElement* m_dom_node;
};
