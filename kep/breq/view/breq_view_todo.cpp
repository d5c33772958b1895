// Operations that are still to be written. Whoever writes one in its file takes it out here.

#include "view/breq_view.h"

std::vector<int> BREQ_VIEW::get_selected_nodes() const {
    return {};
}
void BREQ_VIEW::select_all_nodes(bool) {}
void BREQ_VIEW::select_node(int, bool) {}
void BREQ_VIEW::select_only_node(int) {}
int BREQ_VIEW::select_at_point(const QPoint&) {
    return {};
}
int BREQ_VIEW::single_selected_node() const {
    return {};
}
int BREQ_VIEW::single_selected_non_group_node() const {
    return {};
}
bool BREQ_VIEW::toggle_node_expansion(int) {
    return {};
}
bool BREQ_VIEW::zoom_in(const QPoint&) {
    return {};
}
bool BREQ_VIEW::zoom_out(const QPoint&) {
    return {};
}
bool BREQ_VIEW::center_on_sample(int, bool) {
    return {};
}
bool BREQ_VIEW::find_bus_value(const QString&, bool) {
    return {};
}
bool BREQ_VIEW::can_find_bus_value() const {
    return {};
}
bool BREQ_VIEW::can_find_next_bus_value() const {
    return {};
}
bool BREQ_VIEW::write_list_view(const QString&) {
    return {};
}
bool BREQ_VIEW::export_image(const QString&) {
    return {};
}
void BREQ_VIEW::on_update(QObject*, int) {}
void BREQ_VIEW::refresh_project_state() {}
void BREQ_VIEW::on_sel_change_advanced_trigger_combo(const QString&) {}
void BREQ_VIEW::on_update_edit_menu() {}
void BREQ_VIEW::on_update_name_menu() {}
void BREQ_VIEW::on_update_alias_menu() {}
void BREQ_VIEW::on_update_data_menu() {}
void BREQ_VIEW::on_update_trigger_menu() {}
void BREQ_VIEW::on_update_storage_menu() {}
void BREQ_VIEW::on_update_transition_menu() {}
void BREQ_VIEW::on_update_trigger_condition_menu() {}
void BREQ_VIEW::on_update_waveform_menu() {}
void BREQ_VIEW::on_update_plugin_menu() {}
void BREQ_VIEW::on_update_alignment() {}
void BREQ_VIEW::on_update_sample_numbers() {}
void BREQ_VIEW::on_update_time_units() {}
void BREQ_VIEW::on_view_align_left() {}
void BREQ_VIEW::on_view_align_right() {}
void BREQ_VIEW::on_sample_numbers() {}
void BREQ_VIEW::on_time_units() {}
void BREQ_VIEW::on_mnemonic_table_setup() {}
bool BREQ_VIEW::on_update_edit_delete() {
    return {};
}
void BREQ_VIEW::on_edit_delete() {}
bool BREQ_VIEW::on_update_edit_select_all() {
    return {};
}
void BREQ_VIEW::on_edit_select_all() {}
bool BREQ_VIEW::on_update_node_set_alias() {
    return {};
}
void BREQ_VIEW::on_node_set_alias() {}
bool BREQ_VIEW::on_update_node_remove_alias() {
    return {};
}
void BREQ_VIEW::on_node_remove_alias() {}
bool BREQ_VIEW::on_update_node_group() {
    return {};
}
void BREQ_VIEW::on_node_group() {}
bool BREQ_VIEW::on_update_node_ungroup() {
    return {};
}
void BREQ_VIEW::on_node_ungroup() {}
bool BREQ_VIEW::on_update_node_rename() {
    return {};
}
void BREQ_VIEW::on_node_rename() {}
bool BREQ_VIEW::on_update_zoom_in() {
    return {};
}
void BREQ_VIEW::on_zoom_in() {}
bool BREQ_VIEW::on_update_zoom_out() {
    return {};
}
void BREQ_VIEW::on_zoom_out() {}
bool BREQ_VIEW::on_update_fit_in_window() {
    return {};
}
void BREQ_VIEW::on_fit_in_window() {}
bool BREQ_VIEW::on_update_center_on_trigger() {
    return {};
}
void BREQ_VIEW::on_center_on_trigger() {}
bool BREQ_VIEW::on_update_insert_time_bar() {
    return {};
}
void BREQ_VIEW::on_insert_time_bar() {}
bool BREQ_VIEW::on_update_delete_time_bar() {
    return {};
}
void BREQ_VIEW::on_delete_time_bar() {}
bool BREQ_VIEW::on_update_insert_master_time_bar() {
    return {};
}
void BREQ_VIEW::on_insert_master_time_bar() {}
bool BREQ_VIEW::on_update_set_as_master_time_bar() {
    return {};
}
bool BREQ_VIEW::on_update_move_master_time_bar() {
    return {};
}
void BREQ_VIEW::on_move_master_time_bar() {}
bool BREQ_VIEW::on_update_delete_all_time_bars() {
    return {};
}
void BREQ_VIEW::on_delete_all_time_bars() {}
void BREQ_VIEW::on_next_transition() {}
void BREQ_VIEW::on_previous_transition() {}
void BREQ_VIEW::on_find_bus_value() {}
void BREQ_VIEW::on_find_next_bus_value() {}
void BREQ_VIEW::on_find_previous_bus_value() {}
bool BREQ_VIEW::on_update_data_enable() {
    return {};
}
void BREQ_VIEW::on_data_enable() {}
bool BREQ_VIEW::on_update_data_disable() {
    return {};
}
void BREQ_VIEW::on_data_disable() {}
bool BREQ_VIEW::on_update_trigger_enable() {
    return {};
}
void BREQ_VIEW::on_trigger_enable() {}
bool BREQ_VIEW::on_update_trigger_disable() {
    return {};
}
void BREQ_VIEW::on_trigger_disable() {}
bool BREQ_VIEW::on_update_storage_enable() {
    return {};
}
void BREQ_VIEW::on_storage_enable() {}
bool BREQ_VIEW::on_update_storage_disable() {
    return {};
}
void BREQ_VIEW::on_storage_disable() {}
bool BREQ_VIEW::on_update_transition_enable() {
    return {};
}
void BREQ_VIEW::on_transition_enable() {}
bool BREQ_VIEW::on_update_transition_disable() {
    return {};
}
void BREQ_VIEW::on_transition_disable() {}
void BREQ_VIEW::on_trigger_condition(QAction*) {}
void BREQ_VIEW::on_update_bus_order(MIVQ_ACTION_ENUM) {}
void BREQ_VIEW::on_bus_order(QAction*) {}
void BREQ_VIEW::on_update_bus_display_format_menu() {}
void BREQ_VIEW::on_bus_display_format(QAction*) {}
void BREQ_VIEW::on_mnemonic(QAction*) {}
bool BREQ_VIEW::on_update_insert_trigger_value() {
    return {};
}
void BREQ_VIEW::on_insert_trigger_value() {}
void BREQ_VIEW::on_update_invert_signal(QAction*) {}
void BREQ_VIEW::on_invert_signal() {}
void BREQ_VIEW::on_edit_find() {}
void BREQ_VIEW::on_edit_find_next() {}
bool BREQ_VIEW::on_update_plugin_options() {
    return {};
}
void BREQ_VIEW::on_plugin_options() {}
void BREQ_VIEW::on_plugin(QAction*) {}
void BREQ_VIEW::on_node_add_state_machine() {}
void BREQ_VIEW::on_node_recreate_state_machine_mnemonics() {}
void BREQ_VIEW::on_update_locate() {}
void BREQ_VIEW::on_locate(CLSID) {}
void BREQ_VIEW::on_locate_design_file() {}
void BREQ_VIEW::show_list_view() {}
void BREQ_VIEW::on_print(QPrinter*) {}
void BREQ_VIEW::on_drag_scroll() {}
bool BREQ_VIEW::event(QEvent*) {
    return {};
}
void BREQ_VIEW::contextMenuEvent(QContextMenuEvent*) {}
void BREQ_VIEW::mousePressEvent(QMouseEvent*) {}
void BREQ_VIEW::mouseReleaseEvent(QMouseEvent*) {}
void BREQ_VIEW::mouseDoubleClickEvent(QMouseEvent*) {}
void BREQ_VIEW::mouseMoveEvent(QMouseEvent*) {}
void BREQ_VIEW::wheelEvent(QWheelEvent*) {}
void BREQ_VIEW::keyPressEvent(QKeyEvent*) {}
void BREQ_VIEW::dragEnterEvent(QDragEnterEvent*) {}
void BREQ_VIEW::dragMoveEvent(QDragMoveEvent*) {}
void BREQ_VIEW::dragLeaveEvent(QDragLeaveEvent*) {}
void BREQ_VIEW::dropEvent(QDropEvent*) {}
void BREQ_VIEW::refresh_lock_mode_combo() {}
void BREQ_VIEW::refresh_level_type_combos() {}
void BREQ_VIEW::place_transition_buttons(const BREQ_GRID&) {}
void BREQ_VIEW::update_transition_buttons() {}
