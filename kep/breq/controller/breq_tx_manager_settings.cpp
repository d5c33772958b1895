/*
 * Keeps small pieces of view state in the session and gives back the caller's default when nothing
 * usable is stored. Sizes travel as two integers, while visibility flags and plain integers share
 * one path on which -1 stands for no value. The overloads with a row keep their value with that
 * instance instead of the session. save_active_tabs and load_active_instance_tab write and read
 * the current row under one key. Expansion marks go straight to the data objects, under the XML
 * guard.
 */
#include "breq_named_objects.h"
#include "breq_tx_manager.h"

#include <algorithm>
#include <mvr_data_instance.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_xml_lock.h>

BREQ_USER_SETTINGS BREQ_TX_MANAGER::m_cfg;

namespace {

constexpr char ACTIVE_INSTANCE[] = "active instance";

} // namespace

void BREQ_TX_MANAGER::cfg_initialize_user_registry_settings() {
    m_cfg = {}; // groups that are linked again are linked in all respects, as before
    breq_read_settings(&m_cfg, &m_view_settings);
}

QSize BREQ_TX_MANAGER::get_size_state(const char* key, QSize fallback) const {
    int size[3];
    // Exactly 2 counts as a stored size; no session or another result gives the fallback.
    if (!m_tx_session || m_tx_session->get_global_data(key, size, 3) != 2) return fallback;
    return {size[0], size[1]};
}

void BREQ_TX_MANAGER::set_size_state(const char* key, QSize size) {
    const int values[] = {size.width(), size.height()};
    if (m_tx_session) m_tx_session->set_global_data(key, values, 2);
}

bool BREQ_TX_MANAGER::get_visible_state(const char* key, bool fallback) const {
    // Only 1 means visible, so a stored 2 reads as false.
    return get_int_state(key, fallback ? 1 : 0) == 1;
}

void BREQ_TX_MANAGER::set_visible_state(const char* key, bool visible) {
    set_int_state(key, visible ? 1 : 0);
}

int BREQ_TX_MANAGER::get_int_state(const char* key, int fallback) const {
    const int value = m_tx_session ? m_tx_session->get_global_data(key) : -1;
    // A stored -1 cannot be told from a missing value and also reads as the fallback.
    return value == -1 ? fallback : value;
}

void BREQ_TX_MANAGER::set_int_state(const char* key, int value) {
    if (m_tx_session) m_tx_session->set_global_data(key, value);
}

int BREQ_TX_MANAGER::get_int_state(int row, const char* key, int fallback) const {
    const MVR_TX_INSTANCE* instance = find_instance(row);
    const int value = instance ? instance->get_position_data(key) : -1;
    return value == -1 ? fallback : value;
}

void BREQ_TX_MANAGER::set_int_state(int row, const char* key, int value) {
    if (MVR_TX_INSTANCE* instance = find_instance(row)) instance->set_position_data(key, value);
}

bool BREQ_TX_MANAGER::save_active_tabs() {
    // No current row means nothing to save, which counts as success. The row test comes first, so
    // the session must exist once a row is current.
    return m_current_row < 0 || m_tx_session->set_global_data(ACTIVE_INSTANCE, m_current_row);
}

bool BREQ_TX_MANAGER::load_active_instance_tab() {
    set_instance(std::max(get_int_state(ACTIVE_INSTANCE, 0), 0)); // a row past the last one counts as that
    return true;
}

void BREQ_TX_MANAGER::set_expanded(bool expanded, const QString& instance, const QString& signal_set,
                                   const QString& trigger) {
    const int row = m_tx_session ? m_tx_session->find_instance_index(instance.toUtf8()) : -1;
    if (row < 0) return;
    const MVR_XML_DOM_GUARD guard;
    MVR_DATA_INSTANCE* const data_instance = get_data_instance(row);
    const BREQ_NAMED_OBJECTS named(data_instance, signal_set.toUtf8(), trigger.toUtf8());
    // Without this test an incomplete lookup would fall through below and mark the parent instead.
    if (!named.are_all_there) return;
    if (named.trigger)
        named.trigger->set_expanded_status(expanded);
    else if (named.signal_set)
        named.signal_set->set_expanded_status(expanded);
    else
        data_instance->set_expanded_status(expanded);
}
