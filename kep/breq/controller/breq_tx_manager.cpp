/*
 * Keeps one row of the session's list current, with its instance, signal set, trigger and log
 * cached, and looks up other rows in the session. Whatever moves rows has to end in
 * refresh_tx_cache(), directly or by restore_place(), before the cached pointers are used again.
 * Edits are bracketed by start_action() and finish_action(); a count of the open ones holds back
 * tasks that show boxes until the outermost has ended. Undo and redo replay a step, put the user's
 * place back and then announce the change by updated(). Mode queries follow the shown tab, and
 * menu actions are made on demand.
 */
#include "breq_tx_manager.h"

#include "breq_messages.h"
#include "breq_plugins.h"
#include "breq_window.h"

#include <algorithm>
#include <kep_ogh.h>
#include <mivq_actions.h>
#include <msg_failures.h>
#include <mvr_data_instance.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <utility>
#include <zyl_msg.h>

// One flag for all controllers: while it is set, can_edit() is false in each of them.
bool BREQ_TX_MANAGER::m_updating_gui = false;

const QMap<QString, BREQ_LOCK_MODE>& breq_get_lock_mode_map() {
    // QMap sorts by key, so iteration starts with "Allow all changes" and does not follow the
    // numbers of the enumerators.
    static const QMap<QString, BREQ_LOCK_MODE> map = {
        {"Allow incremental route changes only", BREQ_LOCK_INCREMENTAL_ROUTE_ONLY},
        {"Allow trigger condition changes only", BREQ_LOCK_TRIGGER_CONDITIONS_ONLY},
        {"Allow all changes", BREQ_LOCK_NONE},
    };
    return map;
}

BREQ_TX_MANAGER::BREQ_TX_MANAGER(BREQ_WINDOW* window)
    : m_window(window) {
    // Has to be asked before use(), so that only a controller that finds no plug-ins loaded
    // reports the errors of loading them.
    const bool is_first = !BREQ_PLUGINS::get_loaded();
    m_plugins = BREQ_PLUGINS::use();
    // Queued, so the boxes open from the event loop and not inside the constructor. With this
    // object as context, Qt drops the calls if the controller is gone by then.
    for (const QString& error : is_first ? m_plugins->get_errors() : QStringList())
        QMetaObject::invokeMethod(
            this, [this, error] { show_plugin_text(error); }, Qt::QueuedConnection);
    cfg_initialize_user_registry_settings();
    if (!window) return;
    // Only the main window starts with the restricted mode; other controllers keep BREQ_LOCK_NONE.
    if (window->is_main_window()) m_lock_mode = BREQ_LOCK_TRIGGER_CONDITIONS_ONLY;
    connect(get_action(MIVQ_LOG_ENABLE_ACTION), &QAction::toggled, this, &BREQ_TX_MANAGER::set_logging);
    connect(get_action(MIVQ_LOG_SAVE_ACTION), &QAction::triggered, this, &BREQ_TX_MANAGER::save_to_log);
}

BREQ_TX_MANAGER::~BREQ_TX_MANAGER() {
    close_document();
}

MVR_DATA_LOG* BREQ_TX_MANAGER::get_data_log() const {
    return m_data_log.is_gone() ? nullptr : m_data_log.get();
}

HOB_FRAME_WND* BREQ_TX_MANAGER::get_frame_wnd() const {
    return m_window ? m_window->get_frame_wnd() : nullptr;
}

// --- rows ---

MVR_TX_INSTANCE* BREQ_TX_MANAGER::find_instance(int row) const {
    // For -1 the cached instance, which is null when no row is current. Code that can do with null
    // calls this one; get_instance_at() adds the check.
    if (row == -1) return m_tx_instance;
    return m_tx_session ? m_tx_session->get_instance_at(row, false) : nullptr;
}

MVR_TX_INSTANCE* BREQ_TX_MANAGER::get_instance_at(int row) const {
    MVR_TX_INSTANCE* return_value = find_instance(row);
    MSG_CHECK(return_value != NULL, "BREQ");
    return return_value;
}

MVR_TX_SIGNAL_SET* BREQ_TX_MANAGER::get_signal_nodes(int row) const {
    MVR_TX_SIGNAL_SET* return_value = m_tx_signal_set;
    if (row != -1) return_value = m_tx_session ? m_tx_session->get_signal_set_at(row, false) : nullptr;
    MSG_CHECK(return_value, "BREQ");
    return return_value;
}

MVR_TX_TRIGGER* BREQ_TX_MANAGER::get_trigger_nodes(int row) const {
    MVR_TX_TRIGGER* return_value = m_tx_trigger;
    if (row != -1) return_value = m_tx_session ? m_tx_session->get_trigger_at(row, false) : nullptr;
    MSG_CHECK(return_value, "BREQ");
    return return_value;
}

MVR_TX_TRIGGER_IN_INTERFACE* BREQ_TX_MANAGER::get_trigger_in(int row) const {
    MVR_TX_TRIGGER_IN_INTERFACE* return_value = get_trigger_nodes(row)->get_trigger_in();
    MSG_CHECK(return_value, "BREQ");
    return return_value;
}

MVR_TX_TRIGGER_OUT_INTERFACE* BREQ_TX_MANAGER::get_trigger_out(int row) const {
    MVR_TX_TRIGGER_OUT_INTERFACE* return_value = get_trigger_nodes(row)->get_trigger_out();
    MSG_CHECK(return_value, "BREQ");
    return return_value;
}

MVR_TX_SIGNAL_NODES* BREQ_TX_MANAGER::get_nodes(int row) const {
    if (is_data_mode(row)) return get_signal_nodes(row);
    return get_trigger_nodes(row);
}

bool BREQ_TX_MANAGER::is_power_up_row(int row) const {
    // The current row may itself be -1; the range check below then answers false.
    if (row == -1) row = m_current_row;
    return m_tx_session && row >= 0 && row < m_tx_session->get_num_instances() &&
           m_tx_session->is_power_up_view(row);
}

int BREQ_TX_MANAGER::find_row(const MVR_DATA_INSTANCE* instance) const {
    const int count = m_tx_session && instance ? m_tx_session->get_num_instances() : 0;
    // Goes upwards and stops at the first match. That is the normal row, as the power-up row of an
    // instance comes right behind it; restore_place() relies on this.
    for (int row = 0; row < count; ++row)
        if (m_tx_session->get_instance_at(row, false)->get_data_instance() == instance) return row;
    return -1;
}

void BREQ_TX_MANAGER::refresh_tx_cache() {
    const int count = m_tx_session ? m_tx_session->get_num_instances() : 0;
    // The upper bound is at least -1, as std::clamp() needs. Without rows the result is -1; with
    // three rows, 5 becomes 2.
    m_current_row = std::clamp(m_current_row, -1, count - 1);
    const bool is_any = m_current_row >= 0;
    m_tx_instance = is_any ? m_tx_session->get_instance_at(m_current_row, false) : nullptr;
    m_tx_signal_set = is_any ? m_tx_session->get_signal_set_at(m_current_row, false) : nullptr;
    m_tx_trigger = is_any ? m_tx_session->get_trigger_at(m_current_row, false) : nullptr;
    // Sets the side that the row stands for. This overwrites what an undo or redo left there, so
    // replay_step() reads it before.
    if (is_any) m_tx_instance->set_power_up_view(is_power_up_row(m_current_row));
    if (m_tx_trigger) m_tx_trigger->set_power_up_trigger_view(is_power_up_row(m_current_row));
    refresh_data_log_cache();
}

void BREQ_TX_MANAGER::refresh_data_log_cache() {
    // A current row implies a session, as refresh_tx_cache() sets the row to -1 without one.
    m_data_log.set(m_current_row >= 0 ? m_tx_session->get_log_at(m_current_row, false) : nullptr);
}

BREQ_TX_MANAGER::PLACE BREQ_TX_MANAGER::remember_place() const {
    return {m_tx_instance ? m_tx_instance->get_data_instance() : nullptr, is_power_up_row(m_current_row)};
}

void BREQ_TX_MANAGER::restore_place(const PLACE& place, int fallback) {
    const int row = find_row(place.instance);
    // The fallback may be past the end, as the refresh below clamps it. The power-up row is the
    // next one: for an instance now in row 2 it is 3, provided its power-up trigger is still on.
    m_current_row = row < 0 ? fallback : row;
    if (row >= 0 && place.is_power_up && m_tx_session->is_power_up_trigger(row)) ++m_current_row;
    refresh_tx_cache();
}

// --- edits ---

void BREQ_TX_MANAGER::begin_action(int row) {
    // The guard lives in the list until end_action() drops it, the latest first. An end without a
    // begin does nothing.
    m_begun_actions.push_back(std::make_unique<BREQ_ACTION_GUARD>(this, row));
}

void BREQ_TX_MANAGER::end_action() {
    if (!m_begun_actions.empty()) m_begun_actions.pop_back();
}

void BREQ_TX_MANAGER::start_action(MVR_TX_INSTANCE* instance) {
    // Counts nested actions of all instances together, as boxes have to wait for the outermost.
    ++m_open_action_count;
    m_choosing_instance = nullptr;
    instance->begin_action();
}

void BREQ_TX_MANAGER::finish_action(MVR_TX_INSTANCE* instance) {
    // The instance may have gone within its own action.
    bool is_there = false;
    // Compares addresses only. The instance is not touched before it is found in the session,
    // since it may be deleted.
    for (int i = 0; !is_there && m_tx_session && m_tx_session->get_instance_at(i, true); ++i)
        is_there = m_tx_session->get_instance_at(i, true) == instance;
    // The action may have been closed early by leave_action(); then there is nothing to end or to
    // announce here.
    if (is_there && instance->is_action_open()) {
        m_is_choice_undone = !instance->end_action();
        update_undo_actions();
        update_modified_flag();
        emit updated(nullptr, BREQ_HINT_ACTION_ENDED);
    }
    // Counted down also when the instance is gone, else the waiting tasks would never start.
    if (--m_open_action_count > 0) return;
    // The exchange empties the list before the tasks are handed over. They run in their order from
    // the event loop, when the code that ended the action has returned.
    for (std::function<void()>& task : std::exchange(m_after_action, {}))
        QMetaObject::invokeMethod(this, std::move(task), Qt::QueuedConnection);
}

void BREQ_TX_MANAGER::leave_action(MVR_TX_INSTANCE* instance) {
    m_choosing_instance = nullptr;
    // Leaves m_open_action_count alone: the guard is still alive, and its finish_action() counts
    // down later.
    if (instance->is_action_open()) instance->end_action();
}

void BREQ_TX_MANAGER::after_action(std::function<void()> task) {
    if (m_open_action_count > 0)
        m_after_action.push_back(std::move(task));
    else
        task();
}

void BREQ_TX_MANAGER::tell(std::unique_ptr<MSG_O> message) {
    if (m_open_action_count > 0) MSG_FAILURES::add(*message, true); // a command may end before the box
    // std::function has to be copyable, which a lambda holding a unique_ptr is not; hence the
    // shared_ptr.
    after_action([message = std::shared_ptr(std::move(message))] { message->prompt(); });
}

int BREQ_TX_MANAGER::get_max_undo_steps() const {
    return get_instance_at(-1)->get_max_undo_steps();
}

void BREQ_TX_MANAGER::set_max_undo_steps(int steps) {
    get_instance_at(-1)->set_max_undo_steps(steps);
}

void BREQ_TX_MANAGER::on_edit_undo() {
    undo_or_redo(true);
}

void BREQ_TX_MANAGER::on_edit_redo() {
    undo_or_redo(false);
}

// What the Data tab shows of the node list, apart from how it shows it.
std::vector<std::string> BREQ_TX_MANAGER::get_captured_signals() const {
    std::vector<std::string> names;
    MVR_TX_SIGNAL_NODES* nodes = get_nodes(-1);
    // The capture type is tested as a set of bits, so a node that serves data and something else
    // is listed, too.
    for (int node = 0; node < get_node_count(); ++node)
        if (nodes->get_capture_type(node) & MVR_WTYPE_DATA) names.emplace_back(nodes->get_node_name(node));
    return names;
}

bool BREQ_TX_MANAGER::can_undo_or_redo(bool is_undo) const {
    const bool has_step =
        m_tx_instance && (is_undo ? m_tx_instance->is_undo_available() : m_tx_instance->is_redo_available());
    // Only setup steps are restricted, and only during a run: redo is refused, and undo goes back
    // no further than to what was committed.
    if (!has_step || !is_instance_acquiring(-1) ||
        m_tx_instance->get_next_step_kind(is_undo) != MVR_TX_STEP_SETUP)
        return has_step;
    // The device waits for what was committed when the run started.
    return is_undo && !m_tx_instance->is_next_undo_committed();
}

void BREQ_TX_MANAGER::undo_or_redo(bool is_undo) {
    // A step can't be replayed while another is being recorded.
    if (!can_undo_or_redo(is_undo) || m_tx_instance->is_action_open()) return;
    m_choosing_instance = nullptr;
    const std::vector<std::string> former_signals = get_captured_signals();
    // Read before the replay, after which the next step is a different one.
    const MVR_TX_STEP_KIND step = m_tx_instance->get_next_step_kind(is_undo);
    QStringList errors;
    // Returns with the former place restored, so both signal lists compared below are of the place
    // that the user was looking at.
    const PLACE edited_place = replay_step(is_undo, &errors);
    // Nothing changes out of sight.
    const bool is_setup = step == MVR_TX_STEP_SETUP && get_captured_signals() == former_signals;
    // Moves to the edited trigger when the shown signals would not give the change away. A setup
    // step that did change them leaves the row as it is.
    if (is_setup || step == MVR_TX_STEP_FLOW_CONTROL) restore_place(edited_place, m_current_row);
    if (step == MVR_TX_STEP_FLOW_CONTROL)
        show_tab({BREQ_WINDOW::TAB_STATE_FLOW});
    else if (is_setup || is_state_mode())
        show_tab({BREQ_WINDOW::TAB_SETUP});
    // Comes after show_tab(), which only stores the tab's position; the layout hint makes the
    // window follow it.
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_HIERARCHY | BREQ_HINT_CONFIG |
                              BREQ_HINT_LAYOUT);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED | BREQ_HINT_INSTANCES);
    emit updated(nullptr, BREQ_HINT_ACTION_ENDED);
    // Comes last, as boxes run the event loop and the views should be up to date by then.
    show_plugin_errors(errors);
}

BREQ_TX_MANAGER::PLACE BREQ_TX_MANAGER::replay_step(bool is_undo, QStringList* plugin_errors) {
    const PLACE place = remember_place();
    const PLUGIN_OPTIONS former_options = read_plugin_options();
    // Other instances without unsaved changes before the step. Kept as pointers, since their rows
    // may move.
    std::vector<const MVR_TX_INSTANCE*> saved_instances;
    for (int row = 0; row < get_num_instances(); ++row)
        if (row != m_current_row && !get_instance_at(row)->is_modified())
            saved_instances.push_back(get_instance_at(row));
    if (is_undo)
        m_tx_instance->undo();
    else
        m_tx_instance->redo();
    m_tx_session->restore_log(m_current_row);
    // Which side the step edited. Has to be read before restore_place(), whose refresh sets the
    // view to the remembered side.
    const PLACE edited_place = {place.instance, m_tx_instance->is_power_up_view()};
    restore_place(place, m_current_row);
    if (m_tx_trigger) m_tx_trigger->recount_data_trigger_width();
    check_node_validity(-1); // names may be others
    // Hands over only options that the step changed, or those of tables that it brought back.
    for (const auto& [info, options] : read_plugin_options())
        if (const auto former = former_options.find(info);
            former == former_options.end() || former->second != options)
            apply_plugin_options(info, plugin_errors);
    // A link that came or went changes the instance at its other end, too.
    for (int row = 0; row < get_num_instances(); ++row)
        if (std::ranges::count(saved_instances, get_instance_at(row)) > 0) recognize_compiled_setup(row);
    recognize_compiled_setup(m_current_row);
    update_undo_actions();
    return edited_place;
}

void BREQ_TX_MANAGER::recognize_compiled_setup(int row) {
    // Without a current row both flags stay false, and only the modified mark is brought up to
    // date.
    MVR_DATA_TRIGGER* const committed = row < 0 ? nullptr : get_trigger_nodes(row)->get_data_trigger();
    bool is_full = false;
    bool is_incremental = false;
    if (committed) m_tx_session->check_instance_compilation_type_at(row, &is_full, &is_incremental);
    // Only a commit can tell.
    if (m_window && (is_full || is_incremental) && !is_instance_acquiring(row) &&
        !(can_locate() ? ogh_wdk_check_compatibility(committed, false) : are_in_chosen_file({row})))
        commit_instance(row);
    update_modified_flag();
}

void BREQ_TX_MANAGER::on_update_edit_undo() {
    enable_action(MIVQ_UNDO_ACTION, can_undo_or_redo(true));
}

void BREQ_TX_MANAGER::on_update_edit_redo() {
    enable_action(MIVQ_REDO_ACTION, can_undo_or_redo(false));
}

void BREQ_TX_MANAGER::update_undo_actions() {
    // enable_action() would otherwise create menu actions that no window shows.
    if (!m_window) return;
    on_update_edit_undo();
    on_update_edit_redo();
}

void BREQ_TX_MANAGER::update_modified_flag() {
    set_modified_flag(m_tx_session && m_tx_session->is_modified());
    emit updated(nullptr, static_cast<int>(BREQ_HINT_MODIFIED | BREQ_HINT_JTAG));
}

void BREQ_TX_MANAGER::set_modified_flag(bool modified) {
    // Touches the window only when its mark differs, as this runs after every action.
    if (m_window && m_window->is_marked_modified() != modified) m_window->mark_modified(modified);
}

// --- modes ---

bool BREQ_TX_MANAGER::is_setup_mode() const {
    if (!m_window || m_list_view_mode) return false;
    const BREQ_WINDOW::TAB_KIND kind = m_window->get_shown_tab(-1).kind;
    return kind == BREQ_WINDOW::TAB_NONE || kind == BREQ_WINDOW::TAB_SETUP;
}

bool BREQ_TX_MANAGER::is_data_mode(int row) const {
    return m_list_view_mode || (m_window && m_window->get_shown_tab(row).kind == BREQ_WINDOW::TAB_DATA);
}

bool BREQ_TX_MANAGER::is_advanced_mode(int* level) const {
    // Without a window a made-up tab with the wizard's level goes through the same test, so only
    // list view mode can make the answer false.
    const BREQ_WINDOW::TAB tab = m_window
                                     ? m_window->get_shown_tab(-1)
                                     : BREQ_WINDOW::TAB{BREQ_WINDOW::TAB_ADVANCED, m_wizard_trigger_level};
    if (m_list_view_mode || tab.kind != BREQ_WINDOW::TAB_ADVANCED) return false;
    if (level) *level = tab.level;
    return true;
}

bool BREQ_TX_MANAGER::is_state_mode() const {
    return m_window && !m_list_view_mode && m_window->get_shown_tab(-1).kind == BREQ_WINDOW::TAB_STATE_FLOW;
}

void BREQ_TX_MANAGER::show_tab(const BREQ_WINDOW::TAB& tab) {
    // Up to the Setup tab the kind is the position. The tabs behind it exist only for drawn
    // conditions, so those are counted: with levels -3 and 0 drawn, the tab of level 1 stands at
    // TAB_SETUP + 1 + 2. The flow tab comes behind all drawn levels.
    int place = tab.kind;
    if (tab.kind > BREQ_WINDOW::TAB_SETUP) {
        int level_count = 0;
        get_trigger_level(&level_count, -1);
        if (tab.kind == BREQ_WINDOW::TAB_ADVANCED) level_count = tab.level;
        place = BREQ_WINDOW::TAB_SETUP + 1;
        for (int level = -3; level < level_count; ++level)
            place += is_advanced_trigger(level, -1);
    }
    m_tx_instance->set_position_data(BREQ_WINDOW::ACTIVE_TAB, place);
}

BREQ_LOCK_MODE BREQ_TX_MANAGER::get_lock_mode(bool power_up_view_counts) const {
    if (!m_window) return BREQ_LOCK_NONE;
    // Wins over the chosen mode, even over BREQ_LOCK_NONE.
    if (power_up_view_counts && is_power_up_row(m_current_row)) return BREQ_LOCK_TRIGGER_CONDITIONS_ONLY;
    return m_lock_mode;
}

void BREQ_TX_MANAGER::set_lock_mode(BREQ_LOCK_MODE mode, bool notify) {
    // When the nodes can't be reserved the old mode stays. The hint below is sent all the same, so
    // that the views can show the mode that is in force.
    if (mode != BREQ_LOCK_INCREMENTAL_ROUTE_ONLY || reserve_nodes()) m_lock_mode = mode;
    if (!notify) return;
    const unsigned state = is_instance_acquiring(-1) ? BREQ_HINT_RUNNING : BREQ_HINT_IDLE;
    emit updated(nullptr,
                 BREQ_HINT_REFRESH | state | BREQ_HINT_TRIGGER | BREQ_HINT_CONFIG | BREQ_HINT_INSTANCES);
}

void BREQ_TX_MANAGER::set_lock_mode(QString name) {
    const auto mode = breq_get_lock_mode_map().find(name);
    if (mode != breq_get_lock_mode_map().end()) set_lock_mode(*mode, true);
}

bool BREQ_TX_MANAGER::reserve_nodes() {
    // Both sizes have to be set; one alone does not count as reserved.
    if (m_tx_signal_set && m_tx_signal_set->get_reserved_data_node_size() != 0 &&
        m_tx_signal_set->get_reserved_trigger_node_size() != 0)
        return true;
    if (get_data_nodes_used(-1) == 0 && get_trigger_nodes_used(-1) == 0) {
        breq_msg_obreq_set_allocate_nodes_positive()->prompt();
        return false;
    }
    if (breq_msg_ocbreq_forcing_allocate_nodes_to_manual()->prompt() != MSG_PROMPT::MSG_VALUE_OK)
        return false;
    // Opened only after the boxes above are closed. Both counts become one undoable step: with 5
    // data and 3 trigger nodes in use, it allocates 5 and 3.
    const BREQ_ACTION_GUARD guard(this);
    set_data_nodes_allocated(get_data_nodes_used(-1), -1);
    set_trigger_nodes_allocated(get_trigger_nodes_used(-1), -1);
    return true;
}

// --- actions ---

QAction* BREQ_TX_MANAGER::get_action(MIVQ_ACTION_ENUM id, const QVariant& data) {
    // A reference to the map's entry, so the assignment below stores the new action. The entry
    // turns null when its action is deleted, and the next call makes another. An action that
    // exists ignores `data`.
    QPointer<QAction>& action = m_actions[id];
    if (action) return action;
    action = mivq_create_action(id, this);
    action->setData(data);
    switch (id) {
    case MIVQ_SHOW_DATA_LOGS_ACTION:
    case MIVQ_SHOW_HIERARCHY_ACTION:
    case MIVQ_SHOW_INSTANCES_ACTION:
    case MIVQ_SHOW_JTAG_ACTION:
    case MIVQ_SHOW_CONFIGURATION_ACTION:
        action->setChecked(true);
        if (m_window) m_window->add_to_view_menu(action);
        break;
    default:
        // Stays disabled until enable_action() is called for it.
        action->setEnabled(false);
    }
    return action;
}

void BREQ_TX_MANAGER::insert_action(MIVQ_ACTION_ENUM id, QAction* action) {
    // Takes the place of an action stored under that id. The map holds a QPointer and so does not
    // own the action; its state and data are left as the caller set them.
    m_actions[id] = action;
}

void BREQ_TX_MANAGER::enable_action(MIVQ_ACTION_ENUM id, bool enable) {
    get_action(id)->setEnabled(enable);
}
