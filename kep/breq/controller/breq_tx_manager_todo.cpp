// Operations that are still to be written. Whoever writes one in its file takes it out here.

#include "breq_tx_manager.h"

#include <mvr_tx_session.h>

bool BREQ_TX_MANAGER::save_document(const char*) {
    return {};
}
bool BREQ_TX_MANAGER::save_modified() {
    return {};
}
void BREQ_TX_MANAGER::commit_session() {}
bool BREQ_TX_MANAGER::add_instance() {
    return {};
}
bool BREQ_TX_MANAGER::remove_instance(int) {
    return {};
}
bool BREQ_TX_MANAGER::set_active(const QString&, const QString&, const QString&) {
    return {};
}
void BREQ_TX_MANAGER::rename_instance_set(const char*, const char*) {}
void BREQ_TX_MANAGER::rename_signal_set(const char*, const char*) {}
void BREQ_TX_MANAGER::rename_trigger_set(const char*, const char*, const char*) {}
void BREQ_TX_MANAGER::rename_log_set(const char*, const char*, const char*, const char*) {}
bool BREQ_TX_MANAGER::get_jtag_hardware(QString*) const {
    return {};
}
bool BREQ_TX_MANAGER::get_jtag_device(QString*) const {
    return {};
}
bool BREQ_TX_MANAGER::get_sof_file_name(QString*) const {
    return {};
}
bool BREQ_TX_MANAGER::set_jtag_chain(const QString&) {
    return {};
}
bool BREQ_TX_MANAGER::set_jtag_hardware(const QString&, bool) {
    return {};
}
bool BREQ_TX_MANAGER::set_jtag_device(const QString&, bool) {
    return {};
}
bool BREQ_TX_MANAGER::embed_sof_file(const QString&, QString*) {
    return {};
}
void BREQ_TX_MANAGER::retrieve_sof_file_info_str(const QString&, QString*) const {}
const char* BREQ_TX_MANAGER::get_instance() const {
    return {};
}
const char* BREQ_TX_MANAGER::get_signal_set() const {
    return {};
}
const char* BREQ_TX_MANAGER::get_trigger() const {
    return {};
}
const char* BREQ_TX_MANAGER::get_log() const {
    return {};
}
const char* BREQ_TX_MANAGER::get_instance_name_at(int, bool*) const {
    return {};
}
int BREQ_TX_MANAGER::get_num_signal_sets(int) const {
    return {};
}
const char* BREQ_TX_MANAGER::get_signal_set_name_at(int, int, bool*) const {
    return {};
}
int BREQ_TX_MANAGER::get_num_triggers(int, int) const {
    return {};
}
const char* BREQ_TX_MANAGER::get_trigger_name_at(int, int, int, bool*) const {
    return {};
}
int BREQ_TX_MANAGER::get_num_logs(int, int, int) const {
    return {};
}
const char* BREQ_TX_MANAGER::get_log_name_at(int, int, int, int) const {
    return {};
}
void BREQ_TX_MANAGER::get_top_entity_name(QString*) const {}
void BREQ_TX_MANAGER::get_short_name(QString*, const QString&) const {}
int BREQ_TX_MANAGER::get_int_length(int) {
    return {};
}
bool BREQ_TX_MANAGER::is_gallowin_generated() const {
    return {};
}
bool BREQ_TX_MANAGER::can_locate() const {
    return {};
}
bool BREQ_TX_MANAGER::is_using_pre_synthesis_filter() const {
    return {};
}
void BREQ_TX_MANAGER::run(std::vector<TAD_CONTROL::ACQ_PARAMETER>*) {}
void BREQ_TX_MANAGER::stop(int) {}
bool BREQ_TX_MANAGER::read_data(int) {
    return {};
}
bool BREQ_TX_MANAGER::is_program_needed(TAD_CONTROL_NODES_SCAN*) const {
    return {};
}
bool BREQ_TX_MANAGER::is_compile_or_reroute_needed(bool*, bool*) const {
    return {};
}
bool BREQ_TX_MANAGER::is_incremental_compile() const {
    return {};
}
bool BREQ_TX_MANAGER::is_incremental_route_available(int) const {
    return {};
}
bool BREQ_TX_MANAGER::check_nodes_allocated(int) const {
    return {};
}
void BREQ_TX_MANAGER::set_instance_acq_state(int, unsigned) {}
void BREQ_TX_MANAGER::set_instance_acq_state(const MVR_DATA_INSTANCE*, unsigned) {}
unsigned BREQ_TX_MANAGER::get_instance_acq_state(int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_instance_acquiring(int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_any_instance_acquiring() const {
    return {};
}
bool BREQ_TX_MANAGER::is_acquiring_data() const {
    return {};
}
const char* BREQ_TX_MANAGER::get_sof_compatibility_state(int, const char*) const {
    return {};
}
bool BREQ_TX_MANAGER::get_logging() const {
    return {};
}
void BREQ_TX_MANAGER::set_view_log(int, MVR_DATA_LOG*) {}
void BREQ_TX_MANAGER::remove_log_tree_item(const char*, const char*, const char*) {}
bool BREQ_TX_MANAGER::is_data_available(bool, int, MVR_DATA_LOG**) const {
    return {};
}
bool BREQ_TX_MANAGER::is_stopped_at_trigger() const {
    return {};
}
bool BREQ_TX_MANAGER::get_data_sample_depth(int*, int) const {
    return {};
}
int BREQ_TX_MANAGER::get_data_segment_size() const {
    return {};
}
bool BREQ_TX_MANAGER::get_wave(int, bool*, int, int, bool, int) const {
    return {};
}
bool BREQ_TX_MANAGER::get_wave_mask(bool*, int, int, bool, int) const {
    return {};
}
bool BREQ_TX_MANAGER::has_at_least_one_basic_or_trigger_level() const {
    return {};
}
unsigned long BREQ_TX_MANAGER::get_le_usage(int, DEV_FAMILY_ENUM) const {
    return {};
}
unsigned long BREQ_TX_MANAGER::get_nubo_usage(int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_powerup_trigger(int, int, int, int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_powerup_trigger_enabled(int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_powerup_trigger(int) const {
    return {};
}
bool BREQ_TX_MANAGER::enable_powerup_trigger(int, bool) {
    return {};
}
bool BREQ_TX_MANAGER::duplicate_powerup_trigger(int) {
    return {};
}
bool BREQ_TX_MANAGER::insert_node(const QString&, MVR_DATA_SIGNAL_TYPE, MVR_DATA_WIRE_TAP_MODE, bool) {
    return {};
}
int BREQ_TX_MANAGER::insert_nodes(const QString&, const QStringList&, MVR_DATA_WIRE_TAP_MODE, bool) {
    return {};
}
bool BREQ_TX_MANAGER::insert_node(const MIVQ_INSTANCE_NAME&) {
    return {};
}
bool BREQ_TX_MANAGER::insert_nodes(const MIVQ_INSTANCE_NAME_LIST&) {
    return {};
}
bool BREQ_TX_MANAGER::insert_node(const QString&, MVR_DATA_WIRE_TAP_MODE) {
    return {};
}
bool BREQ_TX_MANAGER::check_node_validity(int) {
    return {};
}
bool BREQ_TX_MANAGER::check_node_partition(const QString&, MVR_DATA_WIRE_TAP_MODE) {
    return {};
}
void BREQ_TX_MANAGER::show_pre_synthesis_invalid_partition_msg(const char*, FUX_PARTITION*) {}
void BREQ_TX_MANAGER::show_post_fitting_invalid_partition_msg(const char*, FUX_PARTITION*) {}
void BREQ_TX_MANAGER::show_untappable_msg(const char*) {}
bool BREQ_TX_MANAGER::is_node_invalid(int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_clock_invalid() const {
    return {};
}
bool BREQ_TX_MANAGER::is_clock_post_fitting() const {
    return {};
}
bool BREQ_TX_MANAGER::is_node_hidden_in_storage_qualifier_mode(int) const {
    return {};
}
bool BREQ_TX_MANAGER::is_node_hidden_in_advanced_mode(int) const {
    return {};
}
BREQ_STATE_MACHINE_OBJECT* BREQ_TX_MANAGER::get_state_machine_object(int) const {
    return {};
}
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
BREQ_TRIGGER_OBJECT* BREQ_TX_MANAGER::get_shown_condition() const {
    return {};
}
BREQ_TRIGGER_OBJECT* BREQ_TX_MANAGER::get_condition_root(int, int) const {
    return {};
}
void BREQ_TX_MANAGER::update_advanced_modified_flag(bool, bool) {}
int BREQ_TX_MANAGER::get_plugin_count() {
    return {};
}
QStringList BREQ_TX_MANAGER::get_plugin_names() {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_name(int, QString*) {
    return {};
}
bool BREQ_TX_MANAGER::open_plugin(const QString&, bool) {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_hierarchy(QString*, const QStringList&) {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_discovered_node_list(QStringList*, const QString&) const {
    return {};
}
std::optional<BREQ_PLUGIN_STRUCT> BREQ_TX_MANAGER::get_plugin_struct(int) const {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_user_options(BREQ_PLUGIN_STRUCT_LIST*) {
    return {};
}
bool BREQ_TX_MANAGER::set_plugin_user_options(BREQ_PLUGIN_STRUCT_LIST*) {
    return {};
}
bool BREQ_TX_MANAGER::show_plugin_error_msg(const QString&) {
    return {};
}
bool BREQ_TX_MANAGER::add_plugin_tables(BREQ_PLUGIN_STRUCT_LIST*, const QString&) {
    return {};
}
bool BREQ_TX_MANAGER::is_data_plugin_node(const QString&, const BREQ_PLUGIN_STRUCT_LIST&) const {
    return {};
}
bool BREQ_TX_MANAGER::is_setup_plugin_node(const QString&, const BREQ_PLUGIN_STRUCT_LIST&) const {
    return {};
}
bool BREQ_TX_MANAGER::open_plugin_mnemonic_table(int, BREQ_PLUGIN_STRUCT*) {
    return {};
}
bool BREQ_TX_MANAGER::open_plugin_mnemonic_tables() {
    return {};
}
bool BREQ_TX_MANAGER::refresh_plugin_mnemonics(int, MVR_TX_SIGNAL_NODES*) {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_mnemonic(QString*, const char*, int, MVR_TX_SIGNAL_NODES*) const {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_mnemonic_width(int*, int) const {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_mnemonic_table_name_menu_string(QString*, int, MVR_TX_SIGNAL_NODES*) const {
    return {};
}
bool BREQ_TX_MANAGER::set_plugin_trigger_condition_symbol(const QString&, int, int, int) {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_trigger_condition_symbol(QString*, int, int, int) const {
    return {};
}
bool BREQ_TX_MANAGER::get_plugin_trigger(QString*, const char*, int, int) {
    return {};
}
bool BREQ_TX_MANAGER::get_mnemonics_table_name(int, QString*) const {
    return {};
}
bool BREQ_TX_MANAGER::is_plugin_mnemonic_table(int) const {
    return {};
}
bool BREQ_TX_MANAGER::get_node_mnemonics_table_name(int, QString*, MVR_TX_SIGNAL_NODES*) const {
    return {};
}
bool BREQ_TX_MANAGER::get_node_mnemonics_symbol(int, const QString&, QString*, MVR_TX_SIGNAL_NODES*) const {
    return {};
}
bool BREQ_TX_MANAGER::set_node_mnemonics_symbol(int, const QString&, const QString&) {
    return {};
}
bool BREQ_TX_MANAGER::get_node_mnemonics_width(int, int*) const {
    return {};
}
void BREQ_TX_MANAGER::create_mnemonic_table(int, const QString&, const QStringList&, const QStringList&) {}
void BREQ_TX_MANAGER::set_state_count(int) {}
void BREQ_TX_MANAGER::set_state_display_mode(bool) {}
void BREQ_TX_MANAGER::set_flag_count(int) {}
void BREQ_TX_MANAGER::set_counter_count(int) {}
void BREQ_TX_MANAGER::set_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION, bool) {}
void BREQ_TX_MANAGER::set_state_text(int, QString) {}
void BREQ_TX_MANAGER::set_unified_state_text(QString) {}
void BREQ_TX_MANAGER::set_flag_initial_value(int, int) {}
void BREQ_TX_MANAGER::set_flag_name(int, const QString*) {}
void BREQ_TX_MANAGER::set_counter_initial_value(int, unsigned) {}
void BREQ_TX_MANAGER::set_counter_name(int, const QString*) {}
void BREQ_TX_MANAGER::set_counter_width(int, int) {}
void BREQ_TX_MANAGER::on_node_insert() {}
void BREQ_TX_MANAGER::save_to_log() {}
void BREQ_TX_MANAGER::set_logging(bool) {}
bool BREQ_TX_MANAGER::get_nif_node(QString*, BREQ_TX_MANAGER::NODE_TYPE, BREQ_IS_POST_FITTING_TYPE*) {
    return {};
}
bool BREQ_TX_MANAGER::insert_plugin_data_node(const QString&) {
    return {};
}
