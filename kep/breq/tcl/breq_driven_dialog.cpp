/*
 * Runs a dialog for a script: the answer is prepared with a delay, the dialog is opened, and
 * afterwards a script still waiting shows that no dialog took it. Failures met meanwhile are
 * gathered by an object of their own. The commands that answer use the remaining functions to fill
 * in fields and to accept or refuse the dialog.
 */
#include "tcl/breq_driven_dialog.h"

#include "dialog/breq_dialog.h"
#include "tcl/breq_command_table.h"

#include <hob_gui_test.h>
#include <QComboBox>
#include <QLineEdit>
#include <QScopedValueRollback>
#include <zyl_ztcl.h>

static int open_dialogs = 0; // of commands; an answer may open the next one

std::vector<std::string> breq_make_answer(const char* command, const ZTCL_ARGS& args,
                                          const std::vector<int>& options) {
    std::vector<std::string> words{command};
    for (const int option : options) {
        // The value is written even when it is empty, so every option keeps its place as a pair of
        // words.
        words.push_back("-" + std::string(BREQ_NAMES.options[option]));
        words.push_back(args.get_one_arg_option(option));
    }
    return words;
}

void breq_answer_next_dialog(const std::vector<std::string>& answer) {
    constexpr int DELAY = 1000; // milliseconds, until the dialog is up
    hob_prepare_for_modal_dlg_if_in_test(
        answer.empty() ? QString() : QString::fromStdString(ztcl_merge_words(answer)), DELAY);
}

int breq_open_dialog(Tcl_Interp* interp, const std::vector<std::string>& answer,
                     const std::function<void()>& open) {
    if (!hob_can_ask()) return breq_fail(interp, "Nobody could answer the dialog without a display.");
    // Nested dialogs count 1, 2 and back to 1, whichever way this function is left.
    const QScopedValueRollback depth(open_dialogs, open_dialogs + 1);
    std::string failures;
    bool is_waiting = false;
    {
        const MSG_FAILURES of_answer;
        breq_answer_next_dialog(answer);
        open();
        is_waiting = hob_forget_modal_dlg_script();
        failures = of_answer.get_text();
    }
    if (failures.empty()) return is_waiting ? breq_fail(interp, "The dialog can't be opened now.") : TCL_OK;
    MSG_FAILURES::add(failures);
    return TCL_OK;
}

int breq_refuse_answer(Tcl_Interp* interp, const std::string& message) {
    // The shell closes this dialog. Another one may still follow it, and wait for ever.
    if (open_dialogs > 0) breq_answer_next_dialog({});
    return breq_fail(interp, message);
}

bool breq_enter_text(const BREQ_DIALOG& dialog, const char* field, const char* text) {
    auto* const edit = dialog.findChild<QLineEdit*>(field);
    if (!edit->isEnabled()) return !*text;
    // setText cuts at the field's maximum length, and comparing finds the loss: with 3 allowed,
    // 1010 becomes 101 and is refused.
    edit->setText(text);
    return edit->text() == text;
}

bool breq_choose_row(const BREQ_DIALOG& dialog, const char* field, const char* row) {
    auto* const combo = dialog.findChild<QComboBox*>(field);
    if (!combo->isEnabled()) return true;
    bool is_number = true;
    // No text means row 0. In a box of 4 rows, 0 to 3 are taken, while 4 or a word is refused.
    const int index = *row ? QString(row).toInt(&is_number) : 0;
    if (!is_number || index < 0 || index >= combo->count()) return false;
    combo->setCurrentIndex(index);
    return true;
}

int breq_accept_dialog(Tcl_Interp* interp, const BREQ_DIALOG& dialog) {
    if (const auto message = dialog.check()) return breq_refuse_answer(interp, message->get_msg_text());
    ztcl_tcl_output(interp, "1", false);
    return TCL_OK;
}
