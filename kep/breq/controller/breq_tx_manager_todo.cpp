// Operations that are still to be written. Whoever writes one in its file takes it out here.

#include "breq_tx_manager.h"

#include <mvr_tx_session.h>

// Empty braces value-initialise the return type, so a pointer comes back null, a number 0, a bool
// false, and a text or list empty. The unnamed row plays no part in the answer. Callers have to
// test for null before they use the object.
BREQ_STATE_MACHINE_OBJECT* BREQ_TX_MANAGER::get_state_machine_object(int) const {
    return {};
}
// Zero agrees with the empty list from get_state_names, so a loop over either makes no pass. The
// two must keep agreeing.
int BREQ_TX_MANAGER::get_state_count(int) const {
    return {};
}
QString BREQ_TX_MANAGER::get_state_name(int, int) const {
    return {};
}
QStringList BREQ_TX_MANAGER::get_state_names(int) const {
    return {};
}
QString BREQ_TX_MANAGER::get_state_text(int, int) const {
    return {};
}
QString BREQ_TX_MANAGER::get_unified_state_text(int) const {
    return {};
}
int BREQ_TX_MANAGER::get_state_type(int, int) const {
    return {};
}
int BREQ_TX_MANAGER::get_state_current_value(int) const {
    return {};
}
int BREQ_TX_MANAGER::get_flag_count(int) const {
    return {};
}
int BREQ_TX_MANAGER::get_counter_count(int) const {
    return {};
}
// The name is null and the int behind the pointer is not written, so the caller needs a start
// value of its own. The same goes for both pointers of get_counter_name.
const char* BREQ_TX_MANAGER::get_flag_name(int, int, int*) const {
    return {};
}
const char* BREQ_TX_MANAGER::get_counter_name(int, int, int*, unsigned*) const {
    return {};
}
QStringList BREQ_TX_MANAGER::get_flag_names(int) const {
    return {};
}
QStringList BREQ_TX_MANAGER::get_counter_names(int) const {
    return {};
}
// The value behind the pointer is left as it came; read it only after a true result.
bool BREQ_TX_MANAGER::get_flag_current_value(int, int, int*) const {
    return {};
}
bool BREQ_TX_MANAGER::get_counter_current_value(int, int, int*) const {
    return {};
}
bool BREQ_TX_MANAGER::is_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION, int) const {
    return {};
}
int BREQ_TX_MANAGER::get_condition_count(int) const {
    return {};
}
QStringList BREQ_TX_MANAGER::get_condition_names(int) const {
    return {};
}
// False for any name, in line with the empty name lists above.
bool BREQ_TX_MANAGER::is_state_name(const QString&, int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_condition_name(const QString&, int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_counter_name(const QString&, int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_flag_name(const QString&, int) const {
    return {};
}
// The error object is not written to, so it holds what the caller put in.
void BREQ_TX_MANAGER::check_state_machine(BREQ_STATE_MACHINE_ERROR*, int) {}
void BREQ_TX_MANAGER::set_state_name(int, const QString&) {}
void BREQ_TX_MANAGER::set_state_type(int, int) {}
void BREQ_TX_MANAGER::set_state_machine_modified() {}
int BREQ_TX_MANAGER::get_trigger_level_type(int, int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_advanced_trigger(int, int) const {
    return {};
}
void BREQ_TX_MANAGER::set_advanced_trigger(int, MVR_DATA_TRIGGER_LEVEL_TYPE) {}
bool BREQ_TX_MANAGER::is_pattern_enabled(int) const {
    return {};
}
void BREQ_TX_MANAGER::toggle_pattern(int) {}
bool BREQ_TX_MANAGER::is_advanced_trigger_pattern_enabled(int, int) const {
    return {};
}
bool BREQ_TX_MANAGER::update_advanced_trigger_pattern() {
    return {};
}
bool BREQ_TX_MANAGER::is_counter_operator_used() const {
    return {};
}
bool BREQ_TX_MANAGER::is_advanced_nodes_used(int) const {
    return {};
}
// Null is a possible answer here and in get_condition_root, so neither result may be used
// untested.
BREQ_TRIGGER_OBJECT* BREQ_TX_MANAGER::get_shown_condition() const {
    return {};
}
BREQ_TRIGGER_OBJECT* BREQ_TX_MANAGER::get_condition_root(int, int) const {
    return {};
}
void BREQ_TX_MANAGER::update_advanced_modified_flag(bool, bool) {}
// From here down the arguments are ignored, no action is opened and no signal is sent, so the
// getters above answer as before.
void BREQ_TX_MANAGER::set_state_count(int) {}
void BREQ_TX_MANAGER::set_state_display_mode(bool) {}
void BREQ_TX_MANAGER::set_flag_count(int) {}
void BREQ_TX_MANAGER::set_counter_count(int) {}
void BREQ_TX_MANAGER::set_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION, bool) {}
void BREQ_TX_MANAGER::set_state_text(int, QString) {}
void BREQ_TX_MANAGER::set_unified_state_text(QString) {}
void BREQ_TX_MANAGER::set_flag_initial_value(int, int) {}
// The name comes by pointer, unlike in set_state_name, so a caller can also pass null.
void BREQ_TX_MANAGER::set_flag_name(int, const QString*) {}
void BREQ_TX_MANAGER::set_counter_initial_value(int, unsigned) {}
void BREQ_TX_MANAGER::set_counter_name(int, const QString*) {}
void BREQ_TX_MANAGER::set_counter_width(int, int) {}
