// Operations that are still to be written. Whoever writes one in its file takes it out here.

#include "view/breq_view.h"

bool BREQ_VIEW::write_list_view(const QString&) {
    return {};
}
bool BREQ_VIEW::export_image(const QString&) {
    return {};
}
void BREQ_VIEW::on_time_units() {}
void BREQ_VIEW::on_mnemonic_table_setup() {}
void BREQ_VIEW::on_insert_time_bar() {}
void BREQ_VIEW::on_find_bus_value() {}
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
