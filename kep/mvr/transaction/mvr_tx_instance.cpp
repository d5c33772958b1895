/*
 * Fronts one instance for its callers and passes the work on to its data instance, its undo
 * manager and its session. Calls that change something, apart from set_expanded_status(), first
 * open a script recorder scope with the instance index and the method's name, so the scope exists
 * even when the call then fails or finds no data instance. The data instance may be null, and the
 * methods that use it each have an answer for that case. The undo manager works on the same change
 * status that answers the questions about modification and compilation.
 */
#include "mvr_tx_instance.h"

#include "mvr_data_instance.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_session.h"
#include "mvr_tx_undo_manager.h"

#include <string>

// The undo manager is built with the raw pointer of the change status, so the class must declare
// the change status before it: members are initialized in the order of declaration, not of this
// list. Destruction then runs the other way and the undo manager goes first.
MVR_TX_INSTANCE::MVR_TX_INSTANCE(int instance_index, MVR_TX_SESSION* session,
                                 MVR_DATA_INSTANCE* data_instance, MVR_TX_SCRIPT_RECORDER* script_recorder)
    : m_tx_change_status(std::make_unique<MVR_TX_CHANGE_STATUS>())
    , m_tx_undo_manager(std::make_unique<MVR_TX_UNDO_MANAGER>(m_tx_change_status.get(), this))
    , m_tx_session(session)
    , m_script_recorder(script_recorder)
    , m_instance_index(instance_index)
    , m_data_instance(data_instance) {}

// Defined here because deleting through the unique pointers needs the complete types, which the
// headers above supply.
MVR_TX_INSTANCE::~MVR_TX_INSTANCE() = default;

const char* MVR_TX_INSTANCE::get_name(bool power_up_row) const {
    if (power_up_row) return "Power-Up";
    return m_data_instance ? m_data_instance->get_name() : nullptr;
}

bool MVR_TX_INSTANCE::rename(const char* name) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "rename");
    scope.write_arg(name);
    if (!m_data_instance) return false;
    const char* present_name = m_data_instance->get_name();
    // Copied before the change, since the text behind present_name need not outlive set_name(); a
    // missing name becomes the empty text.
    const std::string old_name = present_name ? present_name : "";
    // A refused name leaves the session untouched: nothing linked to this instance is told and no
    // modified flag is set.
    if (!m_data_instance->set_name(name)) return false;
    m_tx_session->instance_renamed(old_name.c_str(), name);
    m_tx_session->set_undoable_modified_flag();
    return true;
}

MVR_DATA_INSTANCE_INFO MVR_TX_INSTANCE::get_node_info() const {
    return m_data_instance ? m_data_instance->get_node_info() : MVR_DATA_INSTANCE_INFO();
}

bool MVR_TX_INSTANCE::is_wendrak_instance() const {
    return m_data_instance && m_data_instance->is_wendrak_node();
}

// A missing instance or an undefined version counts as the current version here, whereas
// is_current_version() and is_newer_version() both give false without a data instance.
int MVR_TX_INSTANCE::get_effective_version() const {
    if (!m_data_instance || m_data_instance->is_version_not_defined())
        return MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;
    return m_data_instance->get_node_info().version;
}

bool MVR_TX_INSTANCE::is_current_version() const {
    return m_data_instance && m_data_instance->is_current_version();
}

bool MVR_TX_INSTANCE::is_newer_version() const {
    return m_data_instance && m_data_instance->is_newer_version();
}

void MVR_TX_INSTANCE::update_to_current_version() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index,
                                             "update_to_current_version");
    // Both exits leave the change status and the session flag alone, so an update that did nothing
    // asks for no commit.
    if (!m_data_instance || !m_data_instance->update_to_current_version()) return;
    m_tx_change_status->expect_commit(); // which writes other settings for this version
    m_tx_session->set_undoable_modified_flag();
}

void MVR_TX_INSTANCE::set_setup_tab_selected(bool selected) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "set_setup_tab_selected");
    scope.write_arg(selected);
    m_is_setup_tab_selected = selected;
}

void MVR_TX_INSTANCE::begin_action() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "begin_action");
    m_tx_undo_manager->begin_action();
}

bool MVR_TX_INSTANCE::end_action() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "end_action");
    return m_tx_undo_manager->end_action();
}

bool MVR_TX_INSTANCE::is_action_open() const {
    return m_tx_undo_manager->is_action_open();
}

bool MVR_TX_INSTANCE::is_undo_available() const {
    return m_tx_undo_manager->is_undo_available();
}

bool MVR_TX_INSTANCE::is_redo_available() const {
    return m_tx_undo_manager->is_redo_available();
}

bool MVR_TX_INSTANCE::undo() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "undo");
    return m_tx_undo_manager->undo();
}

bool MVR_TX_INSTANCE::redo() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "redo");
    return m_tx_undo_manager->redo();
}

// Sorts the next step by its change flags; the shifts bind tighter than & and ==. The presentation
// bit decides alone, whatever else is set. Flow control must be the only bit: together with
// another, non-presentation bit the step counts as setup, and so does an empty mask.
MVR_TX_STEP_KIND MVR_TX_INSTANCE::get_next_step_kind(bool is_undo) const {
    constexpr MVR_TX_CHANGE_STATUS::MASK ONE = 1;
    const MVR_TX_CHANGE_STATUS::MASK flags = m_tx_undo_manager->get_next_flags(is_undo);
    if (flags & ONE << MVR_TX_CHANGE_PRESENTATION) return MVR_TX_STEP_DISPLAY;
    return flags == ONE << MVR_TX_CHANGE_FLOW_CONTROL ? MVR_TX_STEP_FLOW_CONTROL : MVR_TX_STEP_SETUP;
}

bool MVR_TX_INSTANCE::is_next_undo_committed() const {
    return m_tx_undo_manager->is_next_undo_committed();
}

void MVR_TX_INSTANCE::set_max_undo_steps(int steps) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "set_max_undo_steps");
    scope.write_arg(steps);
    m_tx_undo_manager->set_max_undo_steps(steps);
}

int MVR_TX_INSTANCE::get_max_undo_steps() const {
    return m_tx_undo_manager->get_max_undo_steps();
}

bool MVR_TX_INSTANCE::commit() {
    const MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "commit");
    return true;
}

// Position data goes straight to the data instance, without an undo step or a modified flag from
// here. False means that there is no data instance or that it refused the value.
bool MVR_TX_INSTANCE::set_position_data(const char* key, int value) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "set_position_data");
    scope.write_arg(key);
    scope.write_arg(value);
    return m_data_instance && m_data_instance->set_position_data(key, value, false);
}

bool MVR_TX_INSTANCE::set_position_data(const char* key, const int* values, int count) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder, m_instance_index, "set_position_data");
    scope.write_arg(key);
    scope.write_arg(values, count);
    return m_data_instance && m_data_instance->set_position_data(key, values, count, false);
}

// All three readers give -1 without a data instance and leave the caller's array unwritten.
int MVR_TX_INSTANCE::get_position_data(const char* key) const {
    return m_data_instance ? m_data_instance->get_position_data(key) : -1;
}

int MVR_TX_INSTANCE::get_position_data(const char* key, int* values) const {
    return m_data_instance ? m_data_instance->get_position_data(key, values) : -1;
}

int MVR_TX_INSTANCE::get_position_data(const char* key, int* values, int room) const {
    return m_data_instance ? m_data_instance->get_position_data(key, values, room) : -1;
}

bool MVR_TX_INSTANCE::set_expanded_status(bool expanded) {
    return m_data_instance && m_data_instance->set_expanded_status(expanded);
}

bool MVR_TX_INSTANCE::is_expanded() const {
    // Without a data instance the answer is expanded, while set_expanded_status() gives false and
    // remembers nothing.
    return !m_data_instance || m_data_instance->is_expanded();
}

// This and the queries below read the change status as it stands and refresh nothing, so the
// trigger editor's refresh_conditions() has to run beforehand.
bool MVR_TX_INSTANCE::is_modified() const {
    return m_tx_change_status->is_modified();
}

bool MVR_TX_INSTANCE::is_signal_set_modified() const {
    return m_tx_change_status->is_signal_set_changed();
}

bool MVR_TX_INSTANCE::is_trigger_modified() const {
    return m_tx_change_status->is_trigger_changed();
}

bool MVR_TX_INSTANCE::is_full_compilation() const {
    return m_tx_change_status->is_full_compilation();
}

bool MVR_TX_INSTANCE::is_trevalin_compilation() const {
    return m_tx_change_status->is_trevalin_compilation();
}
