/*
 * Passes a session's settings on to the data session that holds them, while telling the script
 * recorder and the modified flag about edits. The setters for names, GUI logging and global data
 * open a recorder scope and write their arguments before they look at m_data_session, so these
 * calls reach the recorder even when no session is open. Name and logging setters compare old and
 * new and raise the flag on a change alone; embedding, renaming and removing SOF files raise it
 * when the data session reports true. Global data and the CRC text are passed on with no flag
 * raised here.
 */
#include "mvr_data_session.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_session.h"
#include "mvr_tx_session_data_group.h"

#include <cstring>

namespace {

// Two nulls are the same, but null differs from an empty text, so setting "" over null counts as a
// change.
bool is_same_text(const char* a, const char* b) {
    return a && b ? std::strcmp(a, b) == 0 : a == b;
}

} // namespace

// Without an open session the getters give nothing and the setters do nothing.

void MVR_TX_SESSION::set_name(const char* method, const char* name, const char* present_name,
                              void (MVR_DATA_SESSION::*set)(const char*)) {
    // Opened under the name of the public setter, so the recorder is given "set_sof_file_name" and
    // not this helper.
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), method);
    scope.write_arg(name);
    // The caller read present_name before the change. With "a.sof" over "a.sof" the method ends
    // here, and neither the data session nor the modified flag is touched.
    if (!m_data_session || is_same_text(name, present_name)) return;
    (m_data_session->*set)(name);
    set_undoable_modified_flag();
}

const char* MVR_TX_SESSION::get_jtag_chain_name() const {
    return m_data_session ? m_data_session->get_jtag_chain_name() : nullptr;
}

void MVR_TX_SESSION::set_jtag_chain_name(const char* name) {
    set_name("set_jtag_chain_name", name, get_jtag_chain_name(), &MVR_DATA_SESSION::set_jtag_chain_name);
}

const char* MVR_TX_SESSION::get_jtag_device_name() const {
    return m_data_session ? m_data_session->get_jtag_device_name() : nullptr;
}

void MVR_TX_SESSION::set_jtag_device_name(const char* name) {
    set_name("set_jtag_device_name", name, get_jtag_device_name(), &MVR_DATA_SESSION::set_jtag_device_name);
}

const char* MVR_TX_SESSION::get_sof_file_name() const {
    return m_data_session ? m_data_session->get_sof_file_name() : nullptr;
}

void MVR_TX_SESSION::set_sof_file_name(const char* name) {
    set_name("set_sof_file_name", name, get_sof_file_name(), &MVR_DATA_SESSION::set_sof_file_name);
}

bool MVR_TX_SESSION::is_gui_logging_enabled() const {
    return m_data_session && m_data_session->is_gui_logging_enabled();
}

void MVR_TX_SESSION::set_gui_logging(bool on) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "set_gui_logging");
    scope.write_arg(on);
    if (!m_data_session) return;
    // Must be read before the set, which replaces the old state that the comparison needs.
    const bool is_changed = is_gui_logging_enabled() != on;
    m_data_session->set_gui_logging(on);
    if (is_changed) set_undoable_modified_flag();
}

bool MVR_TX_SESSION::set_global_data(const char* key, int value) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "set_global_data");
    scope.write_arg(key);
    scope.write_arg(value);
    // False stands for a missing session as well as for a false from the data session.
    return m_data_session && m_data_session->set_global_data(key, value, false);
}

bool MVR_TX_SESSION::set_global_data(const char* key, const int* values, int count) {
    MVR_TX_SCRIPT_RECORDER_SCOPE scope(m_script_recorder.get(), "set_global_data");
    scope.write_arg(key);
    scope.write_arg(values, count);
    return m_data_session && m_data_session->set_global_data(key, values, count, false);
}

int MVR_TX_SESSION::get_global_data(const char* key) const {
    return m_data_session ? m_data_session->get_global_data(key) : -1;
}

int MVR_TX_SESSION::get_global_data(const char* key, int* values) const {
    // With no session the result is -1 and values is left as it was.
    return m_data_session ? m_data_session->get_global_data(key, values) : -1;
}

int MVR_TX_SESSION::get_global_data(const char* key, int* values, int room) const {
    return m_data_session ? m_data_session->get_global_data(key, values, room) : -1;
}

void MVR_TX_SESSION::disable_script_recording() {
    m_script_recorder->stop();
}

int MVR_TX_SESSION::get_embedded_sof_file_count() const {
    return m_data_session ? m_data_session->get_embedded_sof_file_count() : 0;
}

const char* MVR_TX_SESSION::get_embedded_sof_filename_at(int index) const {
    return m_data_session ? m_data_session->get_embedded_sof_filename_at(index) : nullptr;
}

const char* MVR_TX_SESSION::get_embedded_sof_inst_id_crc_at(int index) const {
    return m_data_session ? m_data_session->get_embedded_sof_inst_id_crc_at(index) : nullptr;
}

bool MVR_TX_SESSION::set_embedded_sof_inst_id_crc_at(int index, const char* text) {
    return m_data_session && m_data_session->set_embedded_sof_inst_id_crc_at(index, text);
}

// Hands its argument back, so that an edit can raise the flag and return its result in one
// expression. The callers join the session check with &&, so without a session this gets false and
// the flag stays as it is.
bool MVR_TX_SESSION::mark_modified_if(bool is_changed) {
    if (is_changed) set_undoable_modified_flag();
    return is_changed;
}

bool MVR_TX_SESSION::rename_embedded_sof_filename_at(int index, const char* name) {
    return mark_modified_if(m_data_session && m_data_session->rename_embedded_sof_filename_at(index, name));
}

bool MVR_TX_SESSION::remove_embedded_sof_at(int index) {
    return mark_modified_if(m_data_session && m_data_session->remove_embedded_sof_at(index));
}

bool MVR_TX_SESSION::embed_sof_file(const char* path, const char* name) {
    return mark_modified_if(m_data_session && m_data_session->embed_sof_file(path, name));
}

// Raises no modified flag, unlike embedding, renaming and removing.
bool MVR_TX_SESSION::extract_sof_file(int index, const char* path) {
    return m_data_session && m_data_session->extract_sof_file(index, path);
}
