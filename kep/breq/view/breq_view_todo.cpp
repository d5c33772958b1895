// Operations that are still to be written. Whoever writes one in its file takes it out here.

#include "view/breq_view.h"

void BREQ_VIEW::on_time_units() {}
void BREQ_VIEW::on_mnemonic_table_setup() {}
void BREQ_VIEW::on_insert_time_bar() {}
void BREQ_VIEW::on_find_bus_value() {}
void BREQ_VIEW::on_insert_trigger_value() {}
void BREQ_VIEW::on_edit_find() {}
void BREQ_VIEW::on_edit_find_next() {}
void BREQ_VIEW::on_node_add_state_machine() {}
void BREQ_VIEW::on_node_recreate_state_machine_mnemonics() {}
