#include "mvr_data_mnemonics_tables.h"

#include "mvr_xml.h"

#include <zyl_msg.h>

MVR_DATA_MNEMONICS_TABLES::MVR_DATA_MNEMONICS_TABLES(xercesc::DOMDocument* document, const XMLCh* tag)
    : m_dom_node(mvr_xml_create_element(document, tag)) {}

MVR_DATA_MNEMONICS_TABLES::MVR_DATA_MNEMONICS_TABLES(xercesc::DOMElement* element)
    : m_dom_node(element) {
    for (auto* table = mvr_xml_find_child_element_w(element, u"table"); table;
         table = mvr_xml_find_next_sibling_element_w(table, u"table"))
        append(std::make_unique<MVR_DATA_MNEMONICS_TABLE>(table));
}

MVR_DATA_MNEMONICS_TABLES::~MVR_DATA_MNEMONICS_TABLES() = default;

bool MVR_DATA_MNEMONICS_TABLES::append(std::unique_ptr<MVR_DATA_MNEMONICS_TABLE> table) {
    if (!*table->get_name() || !m_table_map.insert(table.get())) return false;
    const MVR_DATA_MNEMONICS_TABLE* key = table.get();
    m_tables.emplace(key, std::move(table));
    m_listed.clear();
    return true;
}

MVR_DATA_MNEMONICS_TABLE* MVR_DATA_MNEMONICS_TABLES::get_table(int i) const {
    if (i < 0 || i >= get_num_tables()) return nullptr;
    if (m_listed.empty()) m_listed = m_table_map.get_all();
    return m_listed[i];
}

MVR_DATA_MNEMONICS_TABLE* MVR_DATA_MNEMONICS_TABLES::find_table(const char* name) const {
    return m_table_map.find(name);
}

MVR_DATA_MNEMONICS_TABLE* MVR_DATA_MNEMONICS_TABLES::create_table(const char* name, int width) {
    MVR_XML_DOM_GUARD guard;
    if (!*name || find_table(name)) return nullptr;
    auto table = std::make_unique<MVR_DATA_MNEMONICS_TABLE>(m_dom_node->getOwnerDocument(), name, width);
    MVR_DATA_MNEMONICS_TABLE* result = table.get();
    mvr_xml_append(m_dom_node, table->get_dom_node());
    append(std::move(table));
    return result;
}

bool MVR_DATA_MNEMONICS_TABLES::delete_table(MVR_DATA_MNEMONICS_TABLE* table) {
    MSG_CHECK(table != NULL, "MVR");
    return delete_table(table->get_name());
}

bool MVR_DATA_MNEMONICS_TABLES::delete_table(const char* name) {
    MVR_XML_DOM_GUARD guard;
    MVR_DATA_MNEMONICS_TABLE* table = find_table(name);
    if (!table) return false;
    m_table_map.remove(table);
    m_listed.clear();
    mvr_xml_release(table->get_dom_node());
    m_tables.erase(table);
    return true;
}
