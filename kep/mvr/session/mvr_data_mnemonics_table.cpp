#include "mvr_data_mnemonics_table.h"

#include "mvr_xml.h"

#include <zyl_msg.h>

#include <algorithm>

namespace {

constexpr int WIDEST = 2048; // that a bus can be; values are filled up to the width

// 'X' matches anything, also past the end of the value.
bool matches(std::string_view pattern, std::string_view value) {
    for (std::size_t i = 0; i < pattern.size(); ++i)
        if (pattern[i] != 'X' && (i >= value.size() || pattern[i] != value[i])) return false;
    return true;
}

} // namespace

MVR_DATA_MNEMONICS_TABLE::MVR_DATA_MNEMONICS_TABLE(xercesc::DOMDocument* document, const char* name,
                                                   int width)
    : m_name(name ? name : "")
    , m_width(width)
    , m_dom_table(mvr_xml_create_element(document, u"table")) {
    MSG_CHECK(name != NULL, "MVR");
    mvr_xml_set_attribute(m_dom_table, u"name", name);
    mvr_xml_set_int_attribute(m_dom_table, u"width", width);
}

MVR_DATA_MNEMONICS_TABLE::MVR_DATA_MNEMONICS_TABLE(xercesc::DOMElement* element)
    : m_name(mvr_xml_get_attribute(element, u"name").value_or(""))
    , m_width(std::min(mvr_xml_get_int_attribute(element, u"width"), WIDEST))
    , m_dom_table(element) {
    for (auto* entry = mvr_xml_find_child_element_w(element, u"symbol"); entry;
         entry = mvr_xml_find_next_sibling_element_w(entry, u"symbol")) {
        const auto symbol = mvr_xml_get_attribute(entry, u"name");
        const auto value = mvr_xml_get_attribute(entry, u"value");
        if (symbol && value) add_entry(*symbol, *value, false);
    }
}

bool MVR_DATA_MNEMONICS_TABLE::add_entry(const char* symbol_name, const char* value) {
    MSG_CHECK(symbol_name != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    return add_entry(std::string(symbol_name), std::string(value), true);
}

bool MVR_DATA_MNEMONICS_TABLE::add_entry(std::string symbol, std::string value, bool write) {
    if (write) {
        MVR_XML_DOM_GUARD guard;
        xercesc::DOMElement* entry = mvr_xml_append_element(m_dom_table, u"symbol");
        mvr_xml_set_attribute(entry, u"name", symbol.c_str());
        mvr_xml_set_attribute(entry, u"value", value.c_str());
    }
    const std::string normalised = normalise(value);
    m_values.emplace(normalised, symbol);
    // A full value without 'X' is found as it stands. Large tables have hardly any others.
    const bool is_pattern = value.find('X') != std::string::npos || static_cast<int>(value.size()) != m_width;
    if (is_pattern && value.find_first_of("FRE") == std::string::npos)
        m_patterns.push_back({normalised, symbol});
    m_entries.push_back({std::move(value), std::move(symbol)});
    return true;
}

std::string MVR_DATA_MNEMONICS_TABLE::normalise(std::string_view value) {
    std::string text(value);
    std::replace(text.begin(), text.end(), 'H', '1');
    std::replace(text.begin(), text.end(), 'L', '0');
    return text;
}

const char* MVR_DATA_MNEMONICS_TABLE::get_value(std::string_view symbol) const {
    const auto entry = std::find_if(m_entries.begin(), m_entries.end(),
                                    [&](const mnemonic_pair& entry) { return entry.symbol == symbol; });
    return entry == m_entries.end() ? nullptr : entry->value.c_str();
}

const char* MVR_DATA_MNEMONICS_TABLE::get_first_symbol(std::string_view value) const {
    if (static_cast<int>(value.size()) != m_width) return nullptr;
    const std::string normalised = normalise(value);
    const auto exact = m_values.lower_bound(normalised);
    if (exact != m_values.end() && exact->first == normalised) return exact->second.c_str();
    const auto pattern = std::find_if(m_patterns.begin(), m_patterns.end(), [&](const mnemonic_pair& entry) {
        return matches(entry.value, normalised);
    });
    return pattern == m_patterns.end() ? nullptr : pattern->symbol.c_str();
}

const char* MVR_DATA_MNEMONICS_TABLE::get_value(int i) const {
    return i >= 0 && i < get_num_entries() ? m_entries[i].value.c_str() : nullptr;
}

const char* MVR_DATA_MNEMONICS_TABLE::get_first_symbol(int i) const {
    return i >= 0 && i < get_num_entries() ? m_entries[i].symbol.c_str() : nullptr;
}

bool MVR_DATA_MNEMONICS_TABLE::clone(const MVR_DATA_MNEMONICS_TABLE* source) {
    if (!source) return false;
    if (m_width == 0) {
        m_width = source->m_width;
        mvr_xml_set_int_attribute(m_dom_table, u"width", m_width);
    }
    const std::vector<mnemonic_pair> entries = source->m_entries; // the source may be this table
    for (const mnemonic_pair& entry : entries)
        add_entry(entry.symbol, entry.value, true);
    return true;
}
