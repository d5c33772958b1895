#pragma once

#include <functional>
#include <QApplication>
#include <string>
#include <vector>
#include <ztcl_args.h>

class BREQ_DIALOG;

// How scripts answer the dialogs that commands open: while a dialog is up, the shell runs a second command.
// That one fills in the fields, and its result 1 accepts the dialog. Without such a command the dialog is
// rejected.

// A command with those options that this one was given.
std::vector<std::string> breq_make_answer(const char* command, const ZTCL_ARGS& args,
                                          const std::vector<int>& options);

// Opens a dialog for a command to answer. TCL_ERROR with a message when nobody could answer, nothing was
// opened or the answer failed; else the result is what the answer left.
int breq_open_dialog(Tcl_Interp* interp, const std::vector<std::string>& answer,
                     const std::function<void()>& open);

// --- for the commands that answer ---

// Has the dialog that opens after this one answered.
void breq_answer_next_dialog(const std::vector<std::string>& answer);

// TCL_ERROR with the message, which is also that of the command that opened the dialog.
int breq_refuse_answer(Tcl_Interp* interp, const std::string& message);
// The dialog that is up; null after a message when it is of another class.
template <class DIALOG> DIALOG* breq_get_dialog(Tcl_Interp* interp) {
    auto* const dialog = qobject_cast<DIALOG*>(QApplication::activeModalWidget());
    if (!dialog) breq_refuse_answer(interp, "The dialog that this command answers is not open.");
    return dialog;
}
// Enter a text or choose a row, by its number, in a field of that name. False when it does not take that. As
// for a user, a field that is disabled takes no text; its rows stay as they are.
bool breq_enter_text(const BREQ_DIALOG& dialog, const char* field, const char* text);
bool breq_choose_row(const BREQ_DIALOG& dialog, const char* field, const char* row);
// Has the dialog accepted. TCL_ERROR with what it would tell the user instead.
int breq_accept_dialog(Tcl_Interp* interp, const BREQ_DIALOG& dialog);
