/*
 * Carries out the script commands that select, scroll, expand and send keys in tables, trees and
 * lists. A command reads its options, finds the view by name and then works on it or its selection
 * model. Selecting runs slots at once, and these can change the model or delete the view. So the
 * tree and list selections hold guarded pointers or persistent indexes and test them again between
 * steps.
 */
#include "hob_auto_names.h"
#include "hob_ui_commands.h"

#include <mivq_tree_view.h>
#include <QListView>
#include <QStandardItemModel>
#include <QTableView>
#include <zyl_gen.h>

// Rows, items and keys of tables, trees and lists.

static bool has_row(const QAbstractItemModel* model, int row) {
    // A null model counts as having no rows, so callers can pass on the result of a failed cast.
    // With 3 rows, 0 to 2 pass, while -1 and 3 are reported.
    if (model && row >= 0 && row < model->rowCount()) return true;
    hob_fail_to_find("row", QString::number(row));
    return false;
}

int hob_cmd_tableview_select_row(Tcl_Interp*, const ZTCL_ARGS& args) {
    const int row = args.get_int_arg_pos_option("row"_option, nullptr);
    auto* view = hob_find_named<QTableView>(args);
    if (view && has_row(view->model(), row)) view->selectRow(row);
    return TCL_OK;
}

int hob_cmd_tableview_scroll_to_bottom(Tcl_Interp*, const ZTCL_ARGS& args) {
    if (auto* view = hob_find_named<QTableView>(args)) view->scrollToBottom();
    return TCL_OK;
}

int hob_cmd_treeview_expand_all(Tcl_Interp*, const ZTCL_ARGS& args) {
    if (auto* view = hob_find_named<QTreeView>(args)) view->expandAll();
    return TCL_OK;
}

// --- keys ---

int hob_cmd_tableview_key_press_event(Tcl_Interp*, const ZTCL_ARGS& args) {
    const bool up = args.get_enum_arg_pos_option("key_up|key_down"_option) == "key_up"_value;
    bool given = false;
    // An explicit key code wins over the up or down word; `given` tells whether there was one.
    const int key = static_cast<int>(args.get_uint_arg_option("qt_key"_option, &given));
    if (auto* view = hob_find_named<QTableView>(args))
        hob_send_key_press(view, given ? key : up ? Qt::Key_Up : Qt::Key_Down);
    return TCL_OK;
}

// Returns the common base class, since sending a key needs no more than a widget. Null when no
// view of that class has the name.
static QWidget* find_view(const ZTCL_ARGS& args) {
    switch (args.get_enum_arg_pos_option("treeview|tableview|listview"_option)) {
    case "treeview"_value:
        return hob_find_named<QTreeView>(args);
    case "tableview"_value:
        return hob_find_named<QTableView>(args);
    default:
        return hob_find_named<QListView>(args);
    }
}

int hob_cmd_key_press_event(Tcl_Interp*, const ZTCL_ARGS& args) {
    if (QWidget* view = find_view(args))
        hob_send_key_press(view, static_cast<int>(args.get_uint_arg_option("qt_key"_option, nullptr)));
    return TCL_OK;
}

// --- selection ---

int hob_cmd_treeview_select_row(Tcl_Interp*, const ZTCL_ARGS& args) {
    // Both are guarded, because the slots that run on a selection may delete either one; the loop
    // below tests them before every column.
    const QPointer<QTreeView> view = hob_find_named<QTreeView>(args);
    const QPointer<QStandardItemModel> model =
        view ? qobject_cast<QStandardItemModel*>(view->model()) : nullptr;
    const int row = args.get_int_arg_pos_option("row"_option, nullptr);
    if (view && !has_row(model, row)) return TCL_ERROR;
    // Selects the row cell by cell and adds it to what is selected already. With 3 columns, these
    // are the cells 0, 1 and 2 of that top-level row.
    for (int column = 0; view && model && view->selectionModel() && column < model->columnCount(); ++column)
        view->selectionModel()->select(model->index(row, column), QItemSelectionModel::Select);
    return TCL_OK;
}

int hob_cmd_listview_select_row(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QPointer<QListView> view = hob_find_named<QListView>(args);
    const int row = args.get_int_arg_option("row"_option, nullptr);
    const auto* model = view ? qobject_cast<QStandardItemModel*>(view->model()) : nullptr;
    if (!view || !has_row(model, row) || !view->selectionModel()) return TCL_ERROR;
    // Persistent, since slots that run on the clearing may move or remove rows: with a row
    // inserted above it, row 2 is followed to row 3, and a removed one makes the index invalid.
    const QPersistentModelIndex index = model->index(row, 0);
    // Clearing drops the current index as well as the selection.
    if (args.get_no_arg_option("clear_prev_selection"_option)) view->selectionModel()->clear();
    if (view && view->selectionModel() && index.isValid())
        view->selectionModel()->select(index, QItemSelectionModel::Select);
    return TCL_OK;
}

// The item that the row numbers lead to from the top level; invalid for a path that ends early.
static QModelIndex find_item(const QAbstractItemModel& model, const std::vector<std::string>& rows) {
    // The invalid index stands for the root, so the first number picks a top-level row. The words
    // "2" and "0" lead to the first child of the third top-level row. An empty path gives an
    // invalid index, too.
    QModelIndex index;
    for (std::size_t level = 0; level < rows.size(); ++level) {
        index = model.index(gen_atoi(rows[level].c_str()), 0, index);
        if (!index.isValid()) break;
    }
    return index;
}

int hob_cmd_treeview_select_item(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QPointer<MIVQ_TREE_VIEW> view = hob_find_named<MIVQ_TREE_VIEW>(args);
    // Slots of what is clicked and selected here may change the model and delete the view.
    const auto get_selection = [&view]() { return view && view->model() ? view->selectionModel() : nullptr; };
    // Without a view, model or selection model there is nothing to start on, which is an error.
    // Once the work has begun, their loss only ends it early with TCL_OK.
    if (!get_selection()) return TCL_ERROR;
    if (args.get_no_arg_option("clear_prev_selection"_option)) get_selection()->clear();
    if (view) view->setFocus(Qt::MouseFocusReason);
    if (!get_selection()) return TCL_OK;

    // Looked up only after the clearing and the change of focus, as their handlers may have
    // changed the rows.
    const QPersistentModelIndex item = find_item(*view->model(), args.get_mult_arg_option("rows"_option));
    if (!item.isValid()) return hob_fail_to_find("item", args.get_one_arg_option("rows"_option));
    int column = args.get_int_arg_option("column"_option, nullptr);
    // A column out of range falls back to the first: with 4 columns, 7 becomes 0.
    if (column < 0 || column >= view->model()->columnCount()) column = 0;
    const QPersistentModelIndex cell = item.sibling(item.row(), column);
    // Must be read before the click, whose slots may select the item themselves. An item that was
    // selected before stays so.
    const bool keep_item = column == 0 || get_selection()->isSelected(item);

    // Only the signal is sent, not a mouse event, so the view does not select anything by itself;
    // the next step does that.
    emit view->clicked(cell);
    if (get_selection() && cell.isValid()) get_selection()->select(cell, QItemSelectionModel::Select);
    // When another column was meant, the first cell of the row is deselected again unless it was
    // selected before.
    if (!keep_item && get_selection() && item.isValid())
        get_selection()->select(item, QItemSelectionModel::Deselect);
    return TCL_OK;
}
