/*
 * Restores a log from its XML element and keeps track of its static mnemonics tables. The
 * constructor sets signal set and trigger, finds or makes the elements, settles the name and reads
 * the samples before the attributes, since these are checked against the length of the text.
 * Values that don't fit are clamped or dropped, some with a message, and reading goes on. The
 * tables are held by the session's collection; the log maps ids to them and writes that map as an
 * attribute, from which read_static_tables rebuilds it.
 */
#include "mvr_data_log.h"
#include "mvr_data_log_samples.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_static_plugin_mnemonics.h"
#include "mvr_data_trigger.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <zyl_gen.h>
#include <zyl_msg.h>

#include <algorithm>
#include <charconv>

namespace {

// Bounds what a flag_count in the XML can allocate; set_number_flags has the same limit.
constexpr int MAX_FLAGS = 1024;
constexpr int MAX_TABLE_ID = 0xFFFF;

// "id=name"; -1 for anything else.
int read_table_id(std::string_view entry) {
    int id = -1;
    const auto [end, error] = std::from_chars(entry.data(), entry.data() + entry.size(), id);
    // The view need not end in a null, so its end is tested before *end is read. "12=abc" gives
    // 12, while "12", "12x=abc" and, because of the limit, "70000=abc" give -1. A negative number
    // is passed on and turned down by the caller.
    const bool is_complete = error == std::errc() && end != entry.data() + entry.size() && *end == '=';
    return is_complete && id <= MAX_TABLE_ID ? id : -1;
}

} // namespace

// Never null.
MVR_DATA_LOG::TEXT MVR_DATA_LOG::read_text(const xercesc::DOMElement* element) {
    // Reuses packed text already held for the element instead of packing its text again.
    if (TEXT packed = MVR_XML_PACKED_TEXT::get(element)) return packed;
    return std::make_shared<MVR_XML_PACKED_TEXT>(MVR_XML_LONG_TEXT(element));
}

MVR_DATA_LOG::MVR_DATA_LOG(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                           MVR_DATA_SIGNAL_SET* signal_set, MVR_DATA_TRIGGER* trigger)
    : MVR_DATA_HELD(trigger)
    , m_dom_document(document)
    , m_dom_log(element) {
    MVR_XML_DOM_GUARD guard;
    // read_data_attributes asks the signal set for its depth, so this has to come first.
    set_signal_set(signal_set);
    set_trigger(trigger);
    // Has to be decided before create_elements, which may give the element children.
    const char* name_prefix = element->getFirstChild() ? "data" : "log";
    m_dom_data = mvr_xml_find_child_element_w(element, u"data");
    m_dom_extradata = mvr_xml_find_child_element_w(element, u"extradata");
    if (!m_dom_data) create_elements();

    const auto name = mvr_xml_get_attribute(m_dom_data, u"name");
    use_name(name ? *name : MVR_DATA_MANAGER::name_auto_gen(name_prefix));
    // A generated name is written back, so that the element and the log agree on it.
    if (!name) mvr_xml_set_attribute(m_dom_data, u"name", m_name);
    // A merge of two files may leave the captures of both.
    if (const auto* second = mvr_xml_find_next_sibling_element_w(m_dom_data, u"data"))
        mvr_msg_wmvr_second_capture(m_name, mvr_xml_get_attribute(second, u"name").value_or("").c_str())
            ->post();

    m_samples = read_text(m_dom_data);
    // read_data_attributes may still clear this when the samples don't fit the signals.
    m_has_samples = !m_samples->empty();
    m_status = read_text(m_dom_extradata);
    m_has_status = !m_status->empty();
    read_data_attributes();
    read_state_mode();
    read_static_tables();
}

void MVR_DATA_LOG::read_data_attributes() {
    // No capture is deeper than its signal set allows; the samples may be from before that was changed.
    const std::size_t stored = m_data_width ? (m_samples->size() + m_data_width - 1) / m_data_width : 0;
    // The stored count is rounded up: 1001 characters on 8 wires are 126 samples. With a signal
    // set depth of 64 the limit is then 126, and a larger sample_depth is cut to it.
    const std::size_t limit = std::max<std::size_t>(stored, m_signal_set->get_sample_depth());
    const int depth = std::max(0, mvr_xml_get_int_attribute(m_dom_data, u"sample_depth"));
    // A merge of two files may leave the samples of one with the signals of the other.
    const std::size_t width = depth > 0 && m_samples->size() % depth == 0 ? m_samples->size() / depth : 0;
    // 4096 characters at depth 512 mean 8 wires; if the signal set has 6, the samples count as
    // absent. A length that is no multiple of the depth gives width 0 and is not judged.
    if (width > 0 && width != static_cast<std::size_t>(m_data_width)) {
        m_has_samples = false;
        mvr_xml_remove_attribute(m_dom_data, u"global_temp"); // or the next capture would replace them
        mvr_msg_wmvr_other_signals(m_name, static_cast<int>(width), m_data_width)->post();
    }
    m_sample_depth = static_cast<int>(std::min<std::size_t>(depth, limit));
    m_segment_size = std::max(0, mvr_xml_get_int_attribute(m_dom_data, u"segment_size"));
    const int position = mvr_xml_get_int_attribute(m_dom_data, u"trigger_position");
    // At depth 100, position 99 stays and 100 becomes -1. Position 0 is kept even without samples,
    // which find_invalid_settings accepts.
    m_trigger_position = position == 0 || (position > 0 && position < m_sample_depth) ? position : -1;
    const std::string power_up = mvr_xml_get_attribute(m_dom_data, u"power_up_mode").value_or("");
    m_is_power_up = gen_ascii_stricmp(power_up.c_str(), "true") == 0;
    m_unconnected_ports = mvr_xml_get_attribute(m_dom_data, u"unconnected_ports").value_or("");
}

void MVR_DATA_LOG::read_state_mode() {
    m_dom_state_mode_data = mvr_xml_find_child_element_w(m_dom_log, u"state_mode_data");
    if (!m_dom_state_mode_data) return;
    // A negative state is raised to 0, as set_state_value demands none below that.
    m_state_value = std::max(0, mvr_xml_get_int_attribute(m_dom_state_mode_data, u"last_state"));

    m_dom_flags = mvr_xml_find_child_element_w(m_dom_state_mode_data, u"flags");
    if (m_dom_flags) {
        const MVR_XML_PACKED_TEXT flags{MVR_XML_LONG_TEXT(m_dom_flags)};
        // Flags that a short text lacks stay false, and characters beyond the count are ignored.
        m_flag_values.resize(std::clamp(mvr_xml_get_int_attribute(m_dom_flags, u"flag_count"), 0, MAX_FLAGS));
        for (std::size_t i = 0; i < std::min(m_flag_values.size(), flags.size()); ++i)
            m_flag_values[i] = flags.at(i) != '0';
    }

    m_dom_counters = mvr_xml_find_child_element_w(m_dom_state_mode_data, u"counters");
    if (m_dom_counters) {
        const int count = mvr_xml_get_int_attribute(m_dom_counters, u"counter_count");
        // Ends at counter_count or at the last element, whichever comes first, so a count that is
        // too high adds no counters.
        for (auto* counter = mvr_xml_find_child_element_w(m_dom_counters, u"counter_value");
             counter && get_number_counters() < count;
             counter = mvr_xml_find_next_sibling_element_w(counter, u"counter_value"))
            m_counter_values.push_back(mvr_xml_get_int_attribute(counter, u"value"));
    }
}

void MVR_DATA_LOG::read_static_tables() {
    const auto info = mvr_xml_get_attribute(m_dom_data, u"static_plugin_mnemonics_table_info");
    if (!info) return;
    MVR_DATA_STATIC_PLUGIN_MNEMONICS* tables = get_session()->get_static_plugin_mnemonics();
    // For "3=a|7=b" the passes take "3=a" and "7=b"; then start lies beyond the size and ends the
    // loop. A bad entry is reported and skipped, and the others are still read.
    for (std::size_t start = 0; start < info->size();) {
        const std::size_t end = std::min(info->find('|', start), info->size());
        const std::string entry = info->substr(start, end - start);
        start = end + 1;
        if (entry.empty()) continue;
        const int id = read_table_id(entry);
        if (id < 0) {
            mvr_msg_emvr_plugin_static_info_error(m_name)->post();
            continue;
        }
        // The entry is cut at its first '=', so the name itself may contain more of them.
        MVR_DATA_MNEMONICS_TABLE* table =
            tables->find_table_reference(entry.substr(entry.find('=') + 1).c_str());
        if (table)
            m_static_mnemonics_tables[id] = table;
        else
            mvr_msg_emvr_plugin_static_table_missing(m_name)->post();
    }
}

// If the id is in use, its old table is deleted, so a pointer fetched earlier for that id must not
// be used after this call.
MVR_DATA_MNEMONICS_TABLE* MVR_DATA_LOG::create_static_plugin_mnemonics_table(int width, int table_id) {
    MVR_XML_DOM_GUARD guard;
    MVR_DATA_STATIC_PLUGIN_MNEMONICS* tables = get_session()->get_static_plugin_mnemonics();
    MVR_DATA_MNEMONICS_TABLE* table = nullptr;
    while (!table) // after the clock was set back a name may come again
        table = tables->create_table(MVR_DATA_MANAGER::name_auto_gen("static_table").c_str(), width);
    // A new id gets a null entry here, which tells it from one that still has a table to delete.
    MVR_DATA_MNEMONICS_TABLE*& entry = m_static_mnemonics_tables[table_id];
    if (entry) tables->delete_table(entry);
    entry = table;
    // The attribute has to follow the map, or the new table would not be found when the log is
    // read again.
    write_static_table_info();
    return table;
}

MVR_DATA_MNEMONICS_TABLE* MVR_DATA_LOG::get_static_plugin_mnemonics_table(int table_id) const {
    MVR_XML_DOM_GUARD guard;
    const auto entry = m_static_mnemonics_tables.find(table_id);
    return entry == m_static_mnemonics_tables.end() ? nullptr : entry->second;
}

// Joins the map to a text such as "3=a|7=b", the form that read_static_tables splits.
void MVR_DATA_LOG::write_static_table_info() {
    std::string info;
    for (const auto& [id, table] : m_static_mnemonics_tables)
        info += (info.empty() ? "" : "|") + std::to_string(id) + "=" + table->get_name();
    mvr_xml_set_attribute(m_dom_data, u"static_plugin_mnemonics_table_info", info.c_str());
}

// Makes new tables under the same ids and fills them from the source, so that deleting the tables
// of one log leaves those of the other alone.
void MVR_DATA_LOG::copy_static_tables(const MVR_DATA_LOG& source) {
    for (const auto& [id, table] : source.m_static_mnemonics_tables)
        create_static_plugin_mnemonics_table(table->get_width(), id)->clone(table);
}

void MVR_DATA_LOG::delete_static_tables() {
    for (const auto& [id, table] : m_static_mnemonics_tables)
        get_session()->get_static_plugin_mnemonics()->delete_table(table);
    // The pointers lead to deleted tables by now and must not be found again.
    m_static_mnemonics_tables.clear();
}
