// Operations that are still to be written. Whoever writes one in its file takes it out here.

#include "view/breq_view.h"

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
void BREQ_VIEW::on_insert_time_bar() {}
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
