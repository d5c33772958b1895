/*
 * Manages a trigger's logs: the named ones, held in a list and a name map, and at most one global
 * log, held by a pointer of its own. create_log makes either kind and hangs its element under the
 * trigger's, while lookups combine both stores. Methods take the document lock themselves and call
 * each other with it held, so the lock must allow nesting. List and map change separately when a
 * log goes, so a caller has to update both.
 */
#include "mvr_data_trigger.h"

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <algorithm>

// Acquisition workers make logs while the GUI thread looks at them: the document lock guards list and map.

MVR_DATA_LOG* MVR_DATA_TRIGGER::create_log(const char* name, bool global) {
    auto log =
        name ? std::make_unique<MVR_DATA_LOG>(m_document, name) : std::make_unique<MVR_DATA_LOG>(m_document);
    {
        MVR_XML_DOM_GUARD guard;
        // Another program may have given a log its automatic name in the same second.
        while (!name && find_log(log->get_name()))
            log->set_name(MVR_DATA_MANAGER::name_auto_gen("log").c_str());
        if (global) {
            // There is room for one global log, so the previous one goes before the pointer is
            // overwritten.
            if (m_global_log) m_global_log->remove();
            m_global_log = log.get();
            mvr_xml_append(m_settings[false].element, log->get_dom_node());
        }
        if (global || append(log.get(), true)) {
            log->set_signal_set(m_signals);
            log->set_trigger(this);
            if (global) log->set_global_temp();
            // From here on the stored raw pointer refers to it; on failure the unique_ptr still
            // destroys it.
            return log.release();
        }
        mvr_xml_release(log->get_dom_node());
    }
    // Posted after the lock's block has ended, while the rejected log still exists to give its
    // name.
    mvr_msg_wmvr_duplicate_name(log->get_name())->post();
    return nullptr;
}

bool MVR_DATA_TRIGGER::append(MVR_DATA_LOG* log, bool write_dom) {
    MVR_XML_DOM_GUARD guard;
    // The map decides first, so a log with an empty or taken name leaves list and DOM untouched.
    if (!*log->get_name() || !m_log_name_map.insert(log)) return false;
    m_logs.push_back(log);
    if (write_dom) mvr_xml_append(m_settings[false].element, log->get_dom_node());
    return true;
}

MVR_DATA_LOG* MVR_DATA_TRIGGER::find_log(const char* name) const {
    MVR_XML_DOM_GUARD guard;
    if (MVR_DATA_LOG* log = m_log_name_map.find(name)) return log;
    // The global log is not in the map and needs its own comparison.
    return m_global_log && std::string(name) == m_global_log->get_name() ? m_global_log : nullptr;
}

MVR_DATA_LOG* MVR_DATA_TRIGGER::get_log_at(int index) const {
    MVR_XML_DOM_GUARD guard;
    // Indexes cover the named logs; the global one has none.
    return index >= 0 && index < get_num_logs() ? m_logs[index] : nullptr;
}

int MVR_DATA_TRIGGER::get_num_logs() const {
    MVR_XML_DOM_GUARD guard;
    return static_cast<int>(m_logs.size());
}

MVR_DATA_LOG* MVR_DATA_TRIGGER::get_last_log() const {
    MVR_XML_DOM_GUARD guard;
    const MVR_DATA_INSTANCE* instance = m_signals->get_instance();
    const MVR_DATA_SESSION* session = instance->get_session();
    if (MVR_DATA_LOG* log = session->find_active_log(instance)) return log;
    MVR_DATA_LOG* last_named = m_logs.empty() ? nullptr : m_logs.back();
    // The logging mode sets the preference, and the other kind is the fallback: with GUI logging
    // on but no named log, the global log is returned.
    MVR_DATA_LOG* first_choice = session->is_gui_logging_enabled() ? last_named : m_global_log;
    if (first_choice) return first_choice;
    return last_named ? last_named : m_global_log;
}

MVR_DATA_LOG* MVR_DATA_TRIGGER::get_global_log() const {
    MVR_XML_DOM_GUARD guard;
    return m_global_log;
}

bool MVR_DATA_TRIGGER::has_logs() const {
    MVR_XML_DOM_GUARD guard;
    return m_global_log || !m_logs.empty();
}

void MVR_DATA_TRIGGER::set_global_log(MVR_DATA_LOG* log) {
    MVR_XML_DOM_GUARD guard;
    // Only the pointer changes; a log that it pointed to before is not deleted.
    m_global_log = log;
}

void MVR_DATA_TRIGGER::delete_from_vector(MVR_DATA_LOG* log) {
    MVR_XML_DOM_GUARD guard;
    auto position = std::find(m_logs.begin(), m_logs.end(), log);
    // Erases the pointer, not the log, and leaves the name map as it is.
    if (position != m_logs.end()) m_logs.erase(position);
}

bool MVR_DATA_TRIGGER::insert_into_name_map(MVR_DATA_LOG* log) {
    MVR_XML_DOM_GUARD guard;
    return m_log_name_map.insert(log);
}

void MVR_DATA_TRIGGER::delete_from_name_map(MVR_DATA_LOG* log) {
    MVR_XML_DOM_GUARD guard;
    m_log_name_map.remove(log);
}
