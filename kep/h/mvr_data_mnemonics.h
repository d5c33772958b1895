#pragma once

#include <memory>

#include "mvr_data_mnemonics_table.h"
#include "mvr_data_name_map.h"
#include "mvr_xml_fwd.h"

// The user's mnemonic tables of a session.
class MVR_DATA_MNEMONICS {
public:
    // A new collection, its element not attached yet.
    explicit MVR_DATA_MNEMONICS(xercesc::DOMDocument* document);
    // Of tables with the same name the first is taken.
    MVR_DATA_MNEMONICS(xercesc::DOMDocument* document, xercesc::DOMElement* element);
    ~MVR_DATA_MNEMONICS();

    xercesc::DOMElement* get_dom_node() const { return m_dom_mnemonics; }

    int get_num_tables() const;
    // In the name map's order, which changes whenever a table is added or removed; null out of range.
    MVR_DATA_MNEMONICS_TABLE* get_table(int i) const;
    // Null when there is none.
    MVR_DATA_MNEMONICS_TABLE* find_table(const char* name) const;
    // Null for an empty name and one that is taken.
    MVR_DATA_MNEMONICS_TABLE* create_table(const char* name, int width);
    // False when the collection has no such table.
    bool delete_table(MVR_DATA_MNEMONICS_TABLE* table);
    bool delete_table(const char* name);

private:
    bool append(std::unique_ptr<MVR_DATA_MNEMONICS_TABLE> table, bool attach);

    MVR_DATA_NAME_MAP<MVR_DATA_MNEMONICS_TABLE> m_tables; // owned by this object
    xercesc::DOMDocument* m_dom_document;
    xercesc::DOMElement* m_dom_mnemonics;
};
