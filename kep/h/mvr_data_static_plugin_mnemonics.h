#pragma once

#include "mvr_data_mnemonics_tables.h"

#include <set>

// The mnemonic tables that plug-ins made for captured logs. Each belongs to one log: a log read from the file
// claims its tables, and what nobody claimed is dropped after reading.
class MVR_DATA_STATIC_PLUGIN_MNEMONICS : public MVR_DATA_MNEMONICS_TABLES {
public:
    // A new collection, its element not attached yet.
    explicit MVR_DATA_STATIC_PLUGIN_MNEMONICS(xercesc::DOMDocument* document);
    MVR_DATA_STATIC_PLUGIN_MNEMONICS(xercesc::DOMDocument* document, xercesc::DOMElement* element);

    // Claims a table read from the file; null when there is none or it is claimed already.
    MVR_DATA_MNEMONICS_TABLE* find_table_reference(const char* name);
    // Deletes what no log has claimed. Called once, after all logs were read.
    void clear_all_unreferenced_tables();

private:
    std::set<std::string, std::less<>> m_unclaimed; // names
};
