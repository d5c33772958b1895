/*
 * Drives the dialogs for mnemonic tables and times from scripts. A command that opens a dialog
 * first builds a second command from its own options, which runs while the dialog is up. That one
 * finds the dialog as the active modal window, fills it in and leaves 1 as its result, or refuses
 * with a message. Where a dialog opens another, as the table set-up does for a new entry, the
 * second command opens it in the same way with a third to answer it.
 */
#include "dialog/breq_insert_time_bar_dlg.h"
#include "dialog/breq_mnemonic_dlg.h"
#include "dialog/breq_mnemonic_import_dlg.h"
#include "dialog/breq_mnemonic_new_table_dlg.h"
#include "dialog/breq_time_units_dlg.h"
#include "dialog/breq_trigger_value_dlg.h"
#include "tcl/breq_command_table.h"
#include "tcl/breq_driven_dialog.h"
#include "view/breq_view.h"

#include <mivq_file_dlg.h>
#include <QComboBox>
#include <QFileInfo>
#include <QLineEdit>
#include <QListWidget>
#include <QTableView>
#include <zyl_ztcl.h>

// The dialogs for mnemonic tables and for times.

static int refuse_value(Tcl_Interp* interp) {
    return breq_refuse_answer(interp, "The dialog does not take such a value.");
}

// --- mnemonic tables ---

int breq_cmd_on_mnemonic_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Each row holds an action, the command that answers the table set-up for it, and the options
    // to hand on. Those options must also stand in that command's row in BREQ_COMMANDS.
    static const struct {
        const char* action;
        const char* command;
        std::vector<int> options;
    } ANSWERS[] = {
        {"add table", "breq_dlg_trigger_add_table_dialog", {"table_name"_option, "table_width"_option}},
        {"import file", "breq_dlg_trigger_file_dialog", {"import_filename"_option}},
        {"delete table", "breq_dlg_trigger_delete_table", {"table_name"_option}},
        {"add entry",
         "breq_dlg_trigger_add_entry_dialog",
         {"table_name"_option, "entry_value"_option, "entry_radix"_option, "entry_mnemonic"_option}},
        {"delete entry", "breq_dlg_trigger_delete_entry", {"table_name"_option, "entry_row"_option}},
    };
    std::vector<std::string> answer; // none closes the dialog again
    // The comparison is exact, so "Add Table" matches no row and leaves the answer empty. The
    // dialog is opened even then.
    for (const auto& [action, command, options] : ANSWERS)
        if (std::string_view(action) == args.get_one_arg_option("action"_option))
            answer = breq_make_answer(command, args, options);
    return breq_open_dialog(interp, answer, [] { breq_get_command_view()->on_mnemonic_table_setup(); });
}

// The table set-up, showing the table that the script names, or else any.
static BREQ_MNEMONIC_DLG* get_table_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    auto* const dialog = breq_get_dialog<BREQ_MNEMONIC_DLG>(interp);
    if (!dialog) return nullptr;
    auto* const tables = dialog->findChild<QComboBox*>("table");
    const QString name = args.get_one_arg_option("table_name"_option);
    // An empty name keeps the table that is shown. Both ways give -1 for none: currentIndex in an
    // empty box, findText for a name that differs even in case only.
    const int row = name.isEmpty() ? tables->currentIndex()
                                   : tables->findText(name, Qt::MatchExactly | Qt::MatchCaseSensitive);
    if (row < 0) {
        breq_refuse_answer(interp, name.isEmpty() ? "There is no mnemonic table."
                                                  : "There is no mnemonic table " + name.toStdString());
        return nullptr;
    }
    // on_add_entry, on_delete and on_delete_entry are given no table, so the wanted one has to be
    // current before the caller goes on.
    tables->setCurrentIndex(row);
    return dialog;
}

int breq_cmd_dlg_trigger_add_table_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    auto* const dialog = breq_get_dialog<BREQ_MNEMONIC_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    // The new-table dialog is opened and answered within this call. The 1 that its answer left
    // then stands as the result of this command too, and so accepts the table set-up.
    return breq_open_dialog(interp,
                            breq_make_answer("breq_dlg_trigger_add_table_dialog_accept", args,
                                             {"table_name"_option, "table_width"_option}),
                            [dialog] { dialog->on_new(); });
}

int breq_cmd_dlg_trigger_add_table_dialog_accept(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto* const dialog = breq_get_dialog<BREQ_MNEMONIC_NEW_TABLE_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    // An empty text passes here, and the dialog's check() in breq_accept_dialog judges it later.
    // The first text that is refused ends the chain, so the field after it stays untouched.
    if (!breq_enter_text(*dialog, "table_name", args.get_one_arg_option("table_name"_option)) ||
        !breq_enter_text(*dialog, "table_width", args.get_one_arg_option("table_width"_option)))
        return refuse_value(interp);
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_dlg_trigger_add_entry_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    BREQ_MNEMONIC_DLG* const dialog = get_table_dialog(interp, args);
    if (!dialog) return TCL_ERROR;
    return breq_open_dialog(
        interp,
        breq_make_answer("breq_dlg_trigger_add_entry_dialog_accept", args,
                         {"entry_value"_option, "entry_radix"_option, "entry_mnemonic"_option}),
        [dialog] { dialog->on_add_entry(); });
}

int breq_cmd_dlg_trigger_add_entry_dialog_accept(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto* const dialog = breq_get_dialog<BREQ_TRIGGER_VALUE_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    // The radix first: the value is read in it.
    if (!breq_choose_row(*dialog, "radix", args.get_one_arg_option("entry_radix"_option)) ||
        !breq_enter_text(*dialog, "value", args.get_one_arg_option("entry_value"_option)) ||
        !breq_enter_text(*dialog, "mnemonic", args.get_one_arg_option("entry_mnemonic"_option)))
        return refuse_value(interp);
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_dlg_trigger_file_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    auto* const dialog = breq_get_dialog<BREQ_MNEMONIC_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    QStringList refused;
    const int status = breq_open_dialog(
        interp, breq_make_answer("breq_dlg_trigger_file_dialog_accept", args, {"import_filename"_option}),
        [&] { refused = dialog->import_tables(); });
    // A failed status goes first. After an import that went through, names in the list still make
    // the command fail: with A and B refused, the message ends in "A, B".
    if (status != TCL_OK || refused.isEmpty()) return status;
    return breq_refuse_answer(interp,
                              "Tables that exist were not replaced: " + refused.join(", ").toStdString());
}

int breq_cmd_dlg_trigger_file_dialog_accept(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    auto* const dialog = breq_get_dialog<MIVQ_FILE_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    const QFileInfo file(QString(args.get_one_arg_option("import_filename"_option)));
    dialog->findChild<QLineEdit*>()->setText(file.absoluteFilePath());
    // With any other file the dialog stays open.
    if (!file.isFile() || dialog->selectedFiles() != QStringList(file.absoluteFilePath()))
        return breq_refuse_answer(interp, "Can't open file: " + file.filePath().toStdString());
    // A second dialog follows once this one is accepted, opened by the same import_tables call and
    // not from here, so breq_open_dialog does not fit. Its answer has to be ready before the 1
    // below closes this dialog.
    breq_answer_next_dialog({"breq_dlg_trigger_import_dialog_accept"});
    ztcl_tcl_output(interp, "1", false);
    return TCL_OK;
}

int breq_cmd_dlg_trigger_import_dialog_accept(Tcl_Interp* interp, const ZTCL_ARGS&) {
    auto* const dialog = breq_get_dialog<BREQ_MNEMONIC_IMPORT_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    dialog->on_select();
    dialog->on_unselect();
    dialog->on_select_all();
    // Counted after on_select_all, so an empty list means that there was nothing to select.
    if (dialog->findChild<QListWidget*>("selected_tables")->count() == 0)
        return breq_refuse_answer(interp, "The file has no mnemonic table.");
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_dlg_trigger_delete_table(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    BREQ_MNEMONIC_DLG* const dialog = get_table_dialog(interp, args);
    if (!dialog) return TCL_ERROR;
    dialog->on_delete();
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_dlg_trigger_delete_entry(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    BREQ_MNEMONIC_DLG* const dialog = get_table_dialog(interp, args);
    if (!dialog) return TCL_ERROR;
    dialog->on_delete_entry(); // the current one, if there is one
    const QString text = args.get_one_arg_option("entry_row"_option);
    bool is_number = true;
    // No text means row 0. toInt also gives 0 for a text that is no number, so only is_number
    // tells the two apart.
    const int row = text.isEmpty() ? 0 : text.toInt(&is_number);
    // The last row of the model is the one for a new entry and can't be deleted. With 4 rows
    // new_row is 3, so 0 to 2 are accepted; with that row alone even 0 is refused. The count is
    // taken after on_delete_entry, which may have removed a row.
    const int new_row = dialog->findChild<QTableView*>("entries")->model()->rowCount() - 1;
    if (!is_number || row < 0 || row >= new_row)
        return breq_refuse_answer(interp, "The mnemonic table has no such entry.");
    dialog->delete_entry(row);
    return breq_accept_dialog(interp, *dialog);
}

// --- times ---

int breq_cmd_on_time_units_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return breq_open_dialog(interp,
                            breq_make_answer("breq_dlg_trigger_time_units_dialog", args,
                                             {"time"_option, "time_unit_index"_option}),
                            [] { breq_get_command_view()->on_time_units(); });
}

int breq_cmd_dlg_trigger_time_units_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto* const dialog = breq_get_dialog<BREQ_TIME_UNITS_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    if (!breq_enter_text(*dialog, "time", args.get_one_arg_option("time"_option)) ||
        !breq_choose_row(*dialog, "time_unit", args.get_one_arg_option("time_unit_index"_option)))
        return refuse_value(interp);
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_on_insert_time_bar_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Asked before the answer is prepared, so a refusal here leaves no script waiting for a
    // dialog.
    if (!breq_get_command_view()->on_update_insert_time_bar())
        return breq_fail(interp, "There are no samples to insert a time bar at.");
    return breq_open_dialog(
        interp,
        breq_make_answer("breq_dlg_trigger_insert_time_bar_dialog", args,
                         {"time"_option, "time_unit_index"_option, "sample_number"_option}),
        [] { breq_get_command_view()->on_insert_time_bar(); });
}

// The dialog asks either for a time or for a sample.
int breq_cmd_dlg_trigger_insert_time_bar_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto* const dialog = breq_get_dialog<BREQ_INSERT_TIME_BAR_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    // All three options are entered, also those that the script left out. A disabled field accepts
    // an empty text but no other, so a sample number given while that field is disabled is refused
    // and not silently dropped.
    if (!breq_enter_text(*dialog, "time", args.get_one_arg_option("time"_option)) ||
        !breq_choose_row(*dialog, "time_unit", args.get_one_arg_option("time_unit_index"_option)) ||
        !breq_enter_text(*dialog, "sample_number", args.get_one_arg_option("sample_number"_option)))
        return refuse_value(interp);
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_test_update_waveform_menu(Tcl_Interp*, const ZTCL_ARGS&) {
    breq_get_command_view()->on_update_waveform_menu();
    return TCL_OK;
}
