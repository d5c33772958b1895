/*
 * Tracks which mnemonics tables loaded from an element have not been asked for, so that the
 * leftovers can be deleted. All references must be looked up before
 * clear_all_unreferenced_tables() runs, or their tables are lost.
 */
#include "mvr_data_static_plugin_mnemonics.h"

#include "mvr_xml.h"

MVR_DATA_STATIC_PLUGIN_MNEMONICS::MVR_DATA_STATIC_PLUGIN_MNEMONICS(xercesc::DOMDocument* document)
    : MVR_DATA_MNEMONICS_TABLES(document, u"static_plugin_mnemonics") {}

MVR_DATA_STATIC_PLUGIN_MNEMONICS::MVR_DATA_STATIC_PLUGIN_MNEMONICS(xercesc::DOMDocument*,
                                                                   xercesc::DOMElement* element)
    : MVR_DATA_MNEMONICS_TABLES(element) {
    for (int i = 0; i < get_num_tables(); ++i)
        m_unclaimed.insert(get_table(i)->get_name());
}

MVR_DATA_MNEMONICS_TABLE* MVR_DATA_STATIC_PLUGIN_MNEMONICS::find_table_reference(const char* name) {
    // Claims the table: a second lookup of the same name returns null, as the name is gone from
    // the set.
    return m_unclaimed.erase(name) ? find_table(name) : nullptr;
}

void MVR_DATA_STATIC_PLUGIN_MNEMONICS::clear_all_unreferenced_tables() {
    for (const std::string& name : m_unclaimed) {
        mvr_debug_printf("Unreferenced static plugin mnemonics table %s is removed.", name.c_str());
        delete_table(name.c_str());
    }
    m_unclaimed.clear();
}
