#include "breq_named_objects.h"
#include "breq_tx_manager.h"

#include <algorithm>
#include <climits>
#include <gix_cfgq.h>
#include <mvr_data_instance.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_xml_lock.h>

BREQ_USER_SETTINGS BREQ_TX_MANAGER::m_cfg;

namespace {

constexpr char ACTIVE_INSTANCE[] = "active instance";

// Reads values that the user has set; others stay.
class SETTINGS_READER {
public:
    void read(const char* name, bool* value) const {
        if (m_key.contains(name)) *value = m_key.value(name).toBool();
    }
    void read(const char* name, int* value, int min, int max = INT_MAX) const {
        if (m_key.contains(name)) *value = std::clamp(m_key.value(name).toInt(), min, max);
    }

private:
    CFGQ_REGISTRY_KEY m_key{CFGQ_KEY_ANALYZER};
};

} // namespace

void BREQ_TX_MANAGER::cfg_initialize_user_registry_settings() {
    const SETTINGS_READER reader;
    m_cfg = {}; // groups that are linked again are linked in all respects, as before
    reader.read(CFGQ_BREQ_SHOW_DUPLICATE_BUTTONS_STR, &m_cfg.show_duplicate_buttons);
    reader.read(CFGQ_BREQ_LINK_GROUPS_STR, &m_cfg.link_groups);
    reader.read(CFGQ_BREQ_LINK_PROPERTIES_STR, &m_cfg.link_properties);
    reader.read(CFGQ_BREQ_LINK_ORDER_STR, &m_cfg.link_order);
    reader.read(CFGQ_BREQ_LINK_MNEMONICS_STR, &m_cfg.link_mnemonics);
    if (!m_cfg.link_groups) m_cfg.link_properties = m_cfg.link_order = m_cfg.link_mnemonics = false;
    reader.read(CFGQ_BREQ_AUTO_RECOMPILE_STR, &m_cfg.auto_recompile);
    reader.read(CFGQ_BREQ_SHOW_HORZ_GRID_STR, &m_cfg.show_horz_grid);
    reader.read(CFGQ_BREQ_INTER_LINE_SPACING_STR, &m_cfg.inter_line_spacing, 0,
                BREQ_USER_SETTINGS::MAX_LINE_SPACING);
    reader.read(CFGQ_BREQ_MSB_FIRST_STR, &m_cfg.msb_first);
    reader.read(CFGQ_BREQ_SHOW_LEADING_ZEROES_STR, &m_cfg.show_leading_zeroes);
    reader.read(CFGQ_BREQ_SHOW_VERT_GRID_STR, &m_cfg.show_vert_grid);
    reader.read(CFGQ_BREQ_SHOW_TIME_BARS_STR, &m_cfg.show_time_bars);

    reader.read(CFGQ_BREQ_ALIGN_LEFT_STR, &m_view_settings.align_left);
    reader.read(CFGQ_BREQ_FIT_DATA_STR, &m_view_settings.page_fit_type, 0, 1);
    reader.read(CFGQ_BREQ_ROWPP_STR, &m_view_settings.rows_per_page, 1);
    reader.read(CFGQ_BREQ_COLUMNPP_STR, &m_view_settings.columns_per_page, 1);
    reader.read(CFGQ_BREQ_PAGES_WIDE_STR, &m_view_settings.pages_wide, 1);
    reader.read(CFGQ_BREQ_PAGES_TALL_STR, &m_view_settings.pages_tall, 1);
    reader.read(CFGQ_BREQ_NAME_WIDTH_STR, &m_view_settings.name_width, 0, 100);
    reader.read(CFGQ_BREQ_SHOW_TYPE_STR, &m_view_settings.show_type);
    reader.read(CFGQ_BREQ_SHOW_ALIAS_STR, &m_view_settings.show_alias);
    reader.read(CFGQ_BREQ_DISPLAY_MODE_STR, &m_view_settings.state_display_mode);
}

QSize BREQ_TX_MANAGER::get_size_state(const char* key, QSize fallback) const {
    int size[3];
    if (!m_tx_session || m_tx_session->get_global_data(key, size, 3) != 2) return fallback;
    return {size[0], size[1]};
}

void BREQ_TX_MANAGER::set_size_state(const char* key, QSize size) {
    const int values[] = {size.width(), size.height()};
    if (m_tx_session) m_tx_session->set_global_data(key, values, 2);
}

bool BREQ_TX_MANAGER::get_visible_state(const char* key, bool fallback) const {
    return get_int_state(key, fallback ? 1 : 0) == 1;
}

void BREQ_TX_MANAGER::set_visible_state(const char* key, bool visible) {
    set_int_state(key, visible ? 1 : 0);
}

int BREQ_TX_MANAGER::get_int_state(const char* key, int fallback) const {
    const int value = m_tx_session ? m_tx_session->get_global_data(key) : -1;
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
    if (!named.are_all_there) return;
    if (named.trigger)
        named.trigger->set_expanded_status(expanded);
    else if (named.signal_set)
        named.signal_set->set_expanded_status(expanded);
    else
        data_instance->set_expanded_status(expanded);
}
