// Operations that are still to be written. Whoever writes one in its file takes it out here.

#include "advanced/breq_object_widget.h"

// Empty bodies for operations of the canvas widget, so that the class links and its methods can be
// called or connected before there is work behind them. A call that ends up in one of these bodies
// returns at once: the condition, the selection and the enabled state of actions stay as they
// were, and the caller gets no sign of it. The parameters are unnamed because no body reads them.
void BREQ_OBJECT_WIDGET::update_zoom_actions() {}
void BREQ_OBJECT_WIDGET::on_update(QObject*, int) {}
void BREQ_OBJECT_WIDGET::on_edit_undo() {}
void BREQ_OBJECT_WIDGET::on_edit_redo() {}
void BREQ_OBJECT_WIDGET::on_edit_cut() {}
void BREQ_OBJECT_WIDGET::on_edit_copy() {}
void BREQ_OBJECT_WIDGET::on_edit_paste() {}
void BREQ_OBJECT_WIDGET::on_edit_delete() {}
void BREQ_OBJECT_WIDGET::on_edit_select_all() {}
void BREQ_OBJECT_WIDGET::on_edit_arrange_all_objects() {}
void BREQ_OBJECT_WIDGET::on_update_locate() {}
void BREQ_OBJECT_WIDGET::on_locate_design_file() {}
void BREQ_OBJECT_WIDGET::on_locate_triggered(CLSID) {}
void BREQ_OBJECT_WIDGET::on_rename() {}
void BREQ_OBJECT_WIDGET::on_detach() {}
void BREQ_OBJECT_WIDGET::on_insert() {}
void BREQ_OBJECT_WIDGET::on_remove() {}
void BREQ_OBJECT_WIDGET::on_append() {}
void BREQ_OBJECT_WIDGET::on_move_up() {}
void BREQ_OBJECT_WIDGET::on_move_down() {}
void BREQ_OBJECT_WIDGET::on_collapse() {}
void BREQ_OBJECT_WIDGET::on_expand() {}
void BREQ_OBJECT_WIDGET::on_properties() {}
void BREQ_OBJECT_WIDGET::on_fit_in_window() {}
void BREQ_OBJECT_WIDGET::on_zoom_in() {}
void BREQ_OBJECT_WIDGET::on_zoom_out() {}
void BREQ_OBJECT_WIDGET::on_edit_find() {}
void BREQ_OBJECT_WIDGET::on_edit_find_next() {}
