/*
 * Keeps named integers and named lists of integers in two maps and mirrors them in the document as
 * "single" and "multi" elements, whose "attribute" attribute holds the key. Lookups use the maps
 * alone, while set changes the map and, unless told otherwise, the element. read_all merges what a
 * document holds into the maps and writes it back as one fresh element, which m_dom then points to
 * for later calls of set.
 */
#include "mvr_data_settings.h"

#include "mvr_xml.h"

#include <algorithm>
#include <zyl_gen.h>

using xercesc::DOMElement;

namespace {

// A list that promises more numbers than its text holds is filled up with 0, but only by so many.
constexpr int MAX_MISSING = 100;

// Tells an absent attribute from an empty one. An empty list is written with an empty value, which
// must not count as absent when it is read.
std::optional<std::string> get_present(const DOMElement* element, const XMLCh* name) {
    if (!element->hasAttribute(name)) return std::nullopt;
    return mvr_xml_to_narrow(element->getAttribute(name));
}

DOMElement* find_entry(const DOMElement* parent, const XMLCh* tag, const char* key) {
    const std::u16string wide = mvr_xml_to_wide(key);
    DOMElement* entry = mvr_xml_find_child_element_w(parent, tag);
    // For an absent attribute getAttribute returns an empty string, which would match an empty
    // key; hasAttribute rules that out.
    while (entry && !(entry->hasAttribute(u"attribute") && wide == entry->getAttribute(u"attribute")))
        entry = mvr_xml_find_next_sibling_element_w(entry, tag);
    return entry;
}

DOMElement* add_entry(DOMElement* parent, const XMLCh* tag, const char* key) {
    DOMElement* entry = mvr_xml_append_element(parent, tag);
    mvr_xml_set_attribute(entry, u"attribute", key);
    return entry;
}

// Reusing the entry keeps one element per key however often a value is set.
DOMElement* find_or_add_entry(DOMElement* parent, const XMLCh* tag, const char* key) {
    DOMElement* entry = find_entry(parent, tag, key);
    return entry ? entry : add_entry(parent, tag, key);
}

// The values 3, -1 and 7 become size "3" and value "3,-1,7"; an empty list becomes size "0" with
// an empty value.
void write_list(DOMElement* entry, const std::vector<int>& values) {
    std::string text;
    for (int value : values)
        text += (text.empty() ? "" : ",") + std::to_string(value);
    mvr_xml_set_int_attribute(entry, u"size", static_cast<int>(values.size()));
    mvr_xml_set_attribute(entry, u"value", text.c_str());
}

// The last number takes the whole rest of the text, whose reading stops at a further comma. A comma at the
// very start separates nothing.
std::vector<int> split_list(const std::string& text, int size) {
    std::vector<int> values;
    std::size_t start = 0;
    // The size limits how many numbers are taken: "4,5,6" with size 2 gives 4 and 5.
    while (static_cast<int>(values.size()) < size) {
        const std::size_t comma = text.find(',', start);
        values.push_back(gen_atoi(text.c_str() + start));
        if (comma == std::string::npos || comma == 0) break;
        start = comma + 1;
    }
    // "4,5" with size 5 is filled up to 4, 5, 0, 0, 0. With size 200 there would be 198 to add, so
    // the two numbers stay alone and a damaged size cannot demand a huge amount of memory.
    if (size - static_cast<int>(values.size()) <= MAX_MISSING) values.resize(size);
    return values;
}

} // namespace

// A value set with memory_only is in the map but not in the document. A later read_all writes out
// whatever the map holds, such values included.
bool MVR_DATA_SETTINGS::set(const char* key, int value, bool memory_only) {
    if (!key) return false;
    m_single[key] = value;
    if (!memory_only) mvr_xml_set_int_attribute(find_or_add_entry(m_dom, u"single", key), u"value", value);
    return true;
}

bool MVR_DATA_SETTINGS::set(const char* key, const int* values, int count, bool memory_only) {
    // A null pointer is accepted for an empty list only.
    if (!key || count < 0 || (!values && count > 0)) return false;
    std::vector<int>& list = m_multi[key];
    // The copy is complete before the old list is replaced, so values may point into that same
    // list.
    list = std::vector<int>(values, values + count);
    if (!memory_only) write_list(find_or_add_entry(m_dom, u"multi", key), list);
    return true;
}

// The result -1 stands for an unknown key but may also be a stored value; the caller cannot tell
// them apart.
int MVR_DATA_SETTINGS::get(const char* key) const {
    if (!key) return -1;
    const auto entry = m_single.find(key);
    return entry == m_single.end() ? -1 : entry->second;
}

// Returns how many numbers were copied, not how many there are: a list of 5 with room for 3 gives
// 3. A negative room counts as 0, and an unknown key gives -1.
int MVR_DATA_SETTINGS::get_array(const char* key, int* buffer, int room) const {
    if (!key) return -1;
    const auto entry = m_multi.find(key);
    if (entry == m_multi.end()) return -1;
    const int count = std::clamp(static_cast<int>(entry->second.size()), 0, std::max(room, 0));
    std::copy_n(entry->second.begin(), count, buffer);
    return count;
}

// A damaged or merged file may have several elements, the one that was written last at the end.
void MVR_DATA_SETTINGS::read_all(DOMElement* parent, const XMLCh* name, bool empty_lists) {
    for (DOMElement* element = mvr_xml_find_child_element_w(parent, name); element;) {
        read(element, empty_lists);
        // The next sibling has to be found before the release, after which the element must not be
        // used.
        DOMElement* next = mvr_xml_find_next_sibling_element_w(element, name);
        mvr_xml_release(element);
        element = next;
    }
    m_dom = mvr_xml_append_element(parent, name);
    // The new element is empty and a map holds a key once, so entries are added without searching
    // for existing ones.
    for (const auto& [key, value] : m_single)
        mvr_xml_set_int_attribute(add_entry(m_dom, u"single", key.c_str()), u"value", value);
    for (const auto& [key, values] : m_multi)
        write_list(add_entry(m_dom, u"multi", key.c_str()), values);
}

// Overwrites keys already in the maps, so with several elements the later one wins. Incomplete
// entries are skipped and leave an earlier value in place.
void MVR_DATA_SETTINGS::read(const DOMElement* element, bool empty_lists) {
    for (const DOMElement* entry = mvr_xml_find_child_element_w(element, u"single"); entry;
         entry = mvr_xml_find_next_sibling_element_w(entry, u"single")) {
        const auto key = get_present(entry, u"attribute");
        const auto value = get_present(entry, u"value");
        if (key && value) m_single[*key] = gen_atoi(value->c_str());
    }
    for (const DOMElement* entry = mvr_xml_find_child_element_w(element, u"multi"); entry;
         entry = mvr_xml_find_next_sibling_element_w(entry, u"multi")) {
        const auto key = get_present(entry, u"attribute");
        const auto size = get_present(entry, u"size");
        const auto value = get_present(entry, u"value");
        if (!key || !size || !value) continue;
        const int count = gen_atoi(size->c_str());
        // A negative size is dropped, and so is a size of 0 unless empty_lists is set. As read_all
        // writes the document anew from the maps, a dropped list disappears from it too.
        if (count > 0 || (count == 0 && empty_lists)) m_multi[*key] = split_list(*value, count);
    }
}
