#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "mvr_xml_fwd.h"

// A table of names (symbols) for the values of a bus. In a value 'H' and 'L' stand for '1' and '0', 'X'
// matches any character; values with the edge letters 'F', 'R', 'E' serve triggering only.
class MVR_DATA_MNEMONICS_TABLE {
public:
    // A new table, its element not attached yet.
    MVR_DATA_MNEMONICS_TABLE(xercesc::DOMDocument* document, const char* name, int width);
    explicit MVR_DATA_MNEMONICS_TABLE(xercesc::DOMElement* element);
    MVR_DATA_MNEMONICS_TABLE(const MVR_DATA_MNEMONICS_TABLE&) = delete;
    MVR_DATA_MNEMONICS_TABLE& operator=(const MVR_DATA_MNEMONICS_TABLE&) = delete;

    // Empty only for a table read without a name, which no collection takes.
    const char* get_name() const { return m_name.c_str(); }
    // Bits of the bus, the length of a displayed value.
    int get_width() const { return m_width; }
    xercesc::DOMElement* get_dom_node() const { return m_dom_table; }

    int get_num_entries() const { return static_cast<int>(m_entries.size()); }
    // Always true: repeated symbols and values are kept, the first one added is found.
    bool add_entry(const char* symbol, const char* value);

    // The value of a symbol, as it was added; null when there is none.
    const char* get_value(std::string_view symbol) const;
    // The symbol to show for a captured value; null when none fits. Scans the patterns when there is no exact
    // match: ask once per distinct value.
    const char* get_first_symbol(std::string_view value) const;
    // By position; null out of range.
    const char* get_value(int i) const;
    const char* get_first_symbol(int i) const;

    // Adds the entries of another table, and takes its width when this table has none.
    bool clone(const MVR_DATA_MNEMONICS_TABLE* source);

private:
    struct mnemonic_pair {
        std::string value; // as added
        std::string symbol;
    };

    bool add_entry(std::string symbol, std::string value, bool write);
    static std::string normalise(std::string_view value);

    std::string m_name;
    int m_width;
    std::multimap<std::string, std::string, std::less<>> m_values; // normalised value to symbol
    std::vector<mnemonic_pair> m_patterns;                         // normalised values that fit more than one
    std::vector<mnemonic_pair> m_entries;
    xercesc::DOMElement* m_dom_table;
};
