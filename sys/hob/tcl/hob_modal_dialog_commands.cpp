/*
 * Lets a script read and operate the modal dialog that is active now. Every command asks Qt for
 * that dialog afresh, so nothing is kept from one command to the next. Lists and combo boxes are
 * found by object name through one shared helper, while a button is found by its text.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_ui_commands.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QListWidget>

// The modal dialog that is up.

namespace {

// The widget of that class with the object name in the words. Without it the command fails.
template <class WIDGET> WIDGET* find_in_dialog(const ZTCL_ARGS& args) {
    // An empty name counts as not found. The message tells a missing control from a missing
    // dialog, and callers need only return TCL_ERROR on null.
    const QString name = args.get_one_arg_pos_option();
    const QWidget* dialog = QApplication::activeModalWidget();
    auto* widget = dialog && !name.isEmpty() ? dialog->findChild<WIDGET*>(name) : nullptr;
    if (!widget) hob_fail_to_find(dialog ? "control" : "dialog with a control", name);
    return widget;
}

} // namespace

int hob_cmd_get_active_modal_dialog_name(Tcl_Interp* interp, const ZTCL_ARGS&) {
    const QWidget* dialog = QApplication::activeModalWidget();
    // The word for no dialog keeps that case apart from a dialog with an empty title.
    hob_set_result(interp, dialog ? dialog->windowTitle().toStdString() : "<none>");
    return TCL_OK;
}

int hob_cmd_click_button_in_active_modal_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option();
    QAbstractButton* button =
        text.isEmpty() ? nullptr
                       : hob_find_button(QApplication::activeModalWidget(), text, &QAbstractButton::text);
    if (button) {
        // The file has to be prepared before the click, which may bring up the next dialog before
        // it returns.
        hob_prepare_file_for_dialog(args);
        hob_click(button);
    }
    // Tells the runner of a dialog's script that the dialog was answered.
    if (args.get_enum_arg_option("fullcontrol"_option) == "true"_value)
        hob_set_result(interp, "-1");
    else if (!button)
        hob_fail_to_find("button", text);
    return button ? TCL_OK : TCL_ERROR;
}

int hob_cmd_listwidget_select_row_in_amd(Tcl_Interp*, const ZTCL_ARGS& args) {
    const int row = args.get_int_arg_option("row"_option, nullptr);
    auto* list = find_in_dialog<QListWidget>(args);
    if (!list) return TCL_ERROR;
    // Null for a row out of range: with 3 rows, 0 to 2 have an item, while -1 and 3 are reported.
    if (!list->item(row)) return hob_fail_to_find("row", QString::number(row));
    // Makes the row current and adds it to the selection; this flag does not clear the rows
    // selected before.
    list->setCurrentRow(row, QItemSelectionModel::Select);
    return TCL_OK;
}

int hob_cmd_listwidget_check_row_in_amd(Tcl_Interp*, const ZTCL_ARGS& args) {
    const int row = args.get_int_arg_option("row"_option, nullptr);
    const auto* list = find_in_dialog<QListWidget>(args);
    if (!list) return TCL_ERROR;
    QListWidgetItem* item = list->item(row);
    if (!item) return hob_fail_to_find("row", QString::number(row));
    // Sets the state instead of toggling it, so repeating the command changes nothing more.
    item->setCheckState(args.get_no_arg_option("unchecked"_option) ? Qt::Unchecked : Qt::Checked);
    return TCL_OK;
}

int hob_cmd_get_listwidget_row_count_in_amd(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto* list = find_in_dialog<QListWidget>(args);
    if (!list) return TCL_ERROR;
    // Rows are counted from 0, so the highest one that the row commands accept is one less than
    // this.
    hob_set_result(interp, std::to_string(list->count()));
    return TCL_OK;
}

int hob_cmd_combobox_set_current_index_in_amd(Tcl_Interp*, const ZTCL_ARGS& args) {
    auto* box = find_in_dialog<QComboBox>(args);
    // A missing box was reported by the search already; the index is left to hob_choose_entry() to
    // deal with.
    return box ? hob_choose_entry(box, args.get_int_arg_option("index"_option, nullptr)) : TCL_ERROR;
}
