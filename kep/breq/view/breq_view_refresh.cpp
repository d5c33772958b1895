/*
 * Brings the view in line with the manager after a change. on_update reads the hints: a rebuild
 * starts afresh, a refresh carries the selection over and renews the boxes before the layout.
 * refresh_project_state watches the open project and tells the views when its device changes.
 * Choices in the level boxes go the other way, through set_level_type to the manager and from
 * there to the views.
 */
#include "controller/breq_tx_manager.h"
#include "controller/breq_window.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <mivq_icons.h>
#include <mivq_wait_cursor.h>
#include <mvr_tx_signal_nodes.h>
#include <mvr_tx_trigger.h>
#include <QComboBox>
#include <QSignalBlocker>
#include <wux_dev.h>
#include <wux_pirn.h>
#include <zeb_locks.h>
#include <zeb_manager.h>

void BREQ_VIEW::on_update(QObject*, int hint) {
    // Updates without the trigger hint are dropped before any state is touched.
    if (!breq_has_hint(hint, BREQ_HINT_TRIGGER)) return;
    m_nodes_hidden_by_hierarchy.clear();
    const BREQ_WINDOW* window = m_manager->get_window();
    m_is_any_hierarchy_hidden = window && window->is_any_hierarchy_hidden();
    const bool is_setup_mode = m_manager->is_setup_mode();
    // An empty manager is handled as a rebuild whatever the hint says, so the code below it can
    // count on having an instance.
    const bool is_rebuild = breq_has_hint(hint, BREQ_HINT_REBUILD) || m_manager->is_empty();
    if (is_rebuild) {
        select_all_nodes(false);
        load_time_bars();
        // Ends a drag under way, as its bar may not exist after the reload. A refresh, by
        // contrast, leaves the bars alone during a drag.
        m_dragged_time_bar = -1;
        if (m_host) m_lock_mode_combo->setEnabled(false);
        lay_out();
        if (m_host) m_host->update_menus();
        return;
    }
    if (!breq_has_hint(hint, BREQ_HINT_REFRESH)) return;

    {
        const MIVQ_WAIT_CURSOR wait; // the first look at the samples of a file takes a moment
        // Called for its loading, with the result ignored, so that the delay falls inside this
        // block; the wait cursor goes when the block ends.
        get_samples();
    }
    const bool is_switched = breq_has_hint(hint, BREQ_HINT_SWITCHED);
    if (is_switched) load_column_widths();
    // A shorter capture hides some of them.
    if (m_dragged_time_bar < 0) load_time_bars();
    // A selection from another instance or tab means nothing here. The comparison has to come
    // before m_was_setup_mode takes the new value.
    if (is_switched || is_setup_mode != m_was_setup_mode) m_selection = {};
    m_was_setup_mode = is_setup_mode;
    // Follows the nodes by name, because their numbers shift when others are added or removed.
    m_selection.follow(get_node_names());
    if (m_host) {
        refresh_lock_mode_combo();
        refresh_level_type_combos();
    }
    m_manager->update_advanced_trigger_pattern();
    lay_out();
    deselect_hidden_nodes();
}

// The position in the list is the node's number; names are copied into strings.
std::vector<std::string> BREQ_VIEW::get_node_names() const {
    MVR_TX_SIGNAL_NODES* nodes = m_manager->get_nodes(-1);
    std::vector<std::string> names;
    for (int node = 0; node < nodes->get_node_count(); ++node)
        names.emplace_back(nodes->get_node_name(node));
    return names;
}

// Settings that only some devices have are greyed in the configuration panel.
void BREQ_VIEW::refresh_project_state() {
    ZEB_MANAGER* project = ZEB_MANAGER::get_zeb_manager();
    const bool is_open = project->is_project_open();
    bool has_resource = false;
    std::string device;
    if (is_open) {
        const ZEB_READ_LOCK lock(project);
        // Without the lock the assignments can't be read, so the state known so far stays and a
        // later call can try again.
        if (!lock) return;
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(ZEB_VARIABLE_DEVICE);
        // A project without this assignment leaves the device empty.
        if (const char* part = project->get_global_assignment(&request)) device = part;
        const DEV_PART_ENUM part = pirn_get_dev_part_enum_by_string(device.c_str());
        has_resource = DEV_PART_MANAGER::get_device_resource_count_of(part, DEV_RESOURCE_HARD_PROCESSOR) > 0;
        // The family becomes part of the compared text, so a change of family under the same
        // device name is noticed too.
        device += ' ' + std::to_string(project->get_project_family_enum());
    }
    const bool lacks_resource = is_open && !has_resource;
    update(); // an empty list says what to do next, and another revision lacks other signals
    // The views are told just when something differs, which keeps repeated calls cheap. The
    // resource needs no test of its own, since it is worked out from these two.
    if (is_open == m_is_project_open && device == m_device) return;
    m_device = device;
    m_is_project_open = is_open;
    m_does_device_lack_resource = lacks_resource;
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_CONFIG |
                                             BREQ_HINT_INSTANCES); // which tell what an analyzer costs there
}

// --- boxes of the Setup tab ---

void BREQ_VIEW::refresh_lock_mode_combo() {
    if (!m_manager->is_setup_mode()) {
        m_lock_mode_combo->hide(); // lay_out() shows it where there is room
        return;
    }
    // Filling and setting the box would otherwise send its signals as if the user had chosen.
    const QSignalBlocker blocker(m_lock_mode_combo);
    QList<std::pair<BREQ_LOCK_MODE, MIVQ_ICON_ENUM>> modes = {
        {BREQ_LOCK_NONE, MIVQ_ICON_UNLOCKED}, {BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, MIVQ_ICON_LOCKED}};
    const BREQ_LOCK_MODE mode = m_manager->get_lock_mode(false);
    // Offered also when it is the current mode, or the box would have no entry to show it.
    if (mode == BREQ_LOCK_INCREMENTAL_ROUTE_ONLY || // chosen for another instance, perhaps
        (m_manager->is_incremental_route_available(-1) && !m_manager->is_incremental_compile()))
        modes.insert(1, {BREQ_LOCK_INCREMENTAL_ROUTE_ONLY, MIVQ_ICON_LOCKED});
    // The count is enough to tell the lists apart: they hold two or three modes and differ by the
    // middle one alone.
    if (m_lock_mode_combo->count() != modes.size()) { // new ones have the whole window laid out and painted
        m_lock_mode_combo->clear();
        for (const auto& [offered, icon] : modes)
            m_lock_mode_combo->addItem(mivq_get_icon(icon), breq_get_lock_mode_map().key(offered));
    }
    m_lock_mode_combo->setCurrentText(breq_get_lock_mode_map().key(mode));
    const bool is_generated = m_manager->is_gallowin_generated();
    // Overrides the mode set just before with the second entry, and the box is disabled below so
    // that it stays there.
    if (is_generated) m_lock_mode_combo->setCurrentIndex(1);
    m_lock_mode_combo->setEnabled(!m_manager->is_empty() && !m_manager->is_instance_acquiring(-1) &&
                                  !is_generated);
}

// Levels from 0 up are in use below the level count: with 3 levels, 0 to 2. Of the storage
// qualifiers, -3 belongs to "Conditional" and the other two to "Start/Stop".
bool BREQ_VIEW::is_level_used(int level) const {
    if (level >= 0) return level < get_level_count();
    return get_storage_type() == (level == -3 ? "Conditional" : "Start/Stop");
}

void BREQ_VIEW::refresh_level_type_combos() {
    const bool is_setup_mode = m_manager->is_setup_mode();
    const bool is_allowed = is_structure_edit_allowed();
    const BREQ_GUI_UPDATE update;
    for (int i = 0; i < static_cast<int>(m_level_type_combos.size()); ++i) {
        // Boxes 0 to 2 are the storage qualifiers -3 to -1, box 3 is trigger level 0.
        // on_sel_change_advanced_trigger_combo undoes the same shift.
        const int level = i - 3;
        const bool is_shown = is_setup_mode && is_level_used(level);
        QComboBox* combo = m_level_type_combos[i];
        combo->setVisible(is_shown);
        // A hidden box keeps its old entry, and is brought up to date when it is shown again.
        if (!is_shown) continue;
        combo->setCurrentIndex(m_manager->get_trigger_level_type(level, -1));
        combo->setToolTip(combo->currentText()); // its column may be narrow
        combo->setEnabled(is_allowed && m_manager->is_pattern_enabled(level));
    }
}

void BREQ_VIEW::on_sel_change_advanced_trigger_combo(const QString& text) {
    // Ignores changes made while the program updates the boxes, and calls that don't come from a
    // signal, which have no box to read the level from.
    if (BREQ_TX_MANAGER::m_updating_gui || !sender()) return;
    const int level = sender()->property("trigger level").toInt() - 3;
    // The exact text "Advanced" is tested first, then the ending "AND"; whatever remains counts as
    // OR.
    const MVR_DATA_TRIGGER_LEVEL_TYPE type = text == "Advanced"     ? MVR_LTYPE_ADVANCED
                                             : text.endsWith("AND") ? MVR_LTYPE_BASIC_AND
                                                                    : MVR_LTYPE_BASIC_OR;
    set_level_type(level, type);
}

void BREQ_VIEW::set_level_type(int level, MVR_DATA_TRIGGER_LEVEL_TYPE type) {
    setFocus(); // or hiding the box hands it to the canvas, and Undo with it
    // Lives to the end of the method, so the change, the switch of tab and the update fall within
    // one action.
    const BREQ_ACTION_GUARD guard(m_manager);
    m_manager->set_advanced_trigger(level, type);
    if (type == MVR_LTYPE_ADVANCED) m_manager->show_tab({BREQ_WINDOW::TAB_ADVANCED, level});
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
}
