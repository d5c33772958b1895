/*
 * Carries out Tcl commands that operate the user interface, and holds the helpers they share. A
 * command finds its window by title, then the button or line edits in it, and acts on them through
 * Qt calls. What can't be found or pressed is noted in MSG_FAILURES, also where the command itself
 * returns TCL_OK. A click may open a dialog, so the answer to it has to be arranged before the
 * click.
 */
#include "hob_ui_commands.h"

#include "hob_app.h"
#include "hob_command_support.h"
#include "hob_frame_mgr.h"
#include "hob_gui_test.h"
#include "hob_mouse_click.h"
#include "hob_window_use.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <zyl_ztcl.h>

// Callers such as hob_find_titled_window drop the return value; for them the entry in MSG_FAILURES
// is what carries the failure.
int hob_fail_to_find(const char* kind, const QString& name) {
    MSG_FAILURES::add(std::string("There is no ") + kind + ": " + name.toStdString());
    return TCL_ERROR;
}

QWidget* hob_find_titled_window(const ZTCL_ARGS& args) {
    const QString title = args.get_one_arg_pos_option("title"_option);
    QWidget* window = hob_find_widget_by_title(title);
    if (!window) hob_fail_to_find("window", title);
    return window;
}

// The caller passes the getter to compare with, so one search serves both labels and tool tips.
// The match is exact: a label with a mnemonic, such as "&Open", is not found as "Open".
QAbstractButton* hob_find_button(const QWidget* parent, const QString& text,
                                 QString (QAbstractButton::*get_text)() const) {
    if (parent)
        for (QAbstractButton* button : parent->findChildren<QAbstractButton*>())
            if ((button->*get_text)() == text) return button;
    return nullptr;
}

void hob_click(QAbstractButton* button) {
    if (!button->isEnabled())
        MSG_FAILURES::add("The button can't be pressed now: " + button->text().toStdString());
    // Does nothing on a disabled button. Otherwise the slots run before this returns, including
    // any modal dialog they open.
    button->click();
}

int hob_get_wait_time(const ZTCL_ARGS& args) {
    constexpr int DEFAULT = 1000; // milliseconds
    bool given = false;
    const int time = args.get_int_arg_option("wait_time"_option, &given);
    // A negative time counts as 0, so -5 gives 0, while a missing option gives 1000.
    return given ? std::max(time, 0) : DEFAULT;
}

void hob_prepare_file_for_dialog(const ZTCL_ARGS& args) {
    const char* file = args.get_one_arg_option("filename"_option);
    // Without a file name nothing is prepared, and the dialog stays open until something else
    // answers it.
    if (*file)
        hob_prepare_for_modal_dlg_if_in_test(QString::fromStdString(ztcl_merge_words({"source", file})),
                                             hob_get_wait_time(args));
}

void hob_send_key_press(QWidget* widget, int key) {
    QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier);
    hob_note_press(widget);
    // sendEvent delivers the event before it returns and doesn't take ownership, so the event can
    // live on the stack. It carries no text, so a line edit inserts no character for it.
    QCoreApplication::sendEvent(widget, &event);
}

// --- buttons and texts of a window ---

static int click_button(const ZTCL_ARGS& args, QString (QAbstractButton::*get_text)() const) {
    const QWidget* window = hob_find_titled_window(args);
    if (!window) return TCL_ERROR;
    const QString text = args.get_one_arg_pos_option("button"_option);
    QAbstractButton* button = hob_find_button(window, text, get_text);
    if (!button) return hob_fail_to_find("button", text);
    // Has to come before the click, which may not return until the dialog is closed.
    hob_prepare_file_for_dialog(args);
    hob_click(button);
    return TCL_OK;
}

int hob_cmd_click_button_in_widget(Tcl_Interp*, const ZTCL_ARGS& args) {
    return click_button(args, &QAbstractButton::text);
}

int hob_cmd_click_button_in_widget_by_tooltip(Tcl_Interp*, const ZTCL_ARGS& args) {
    return click_button(args, &QAbstractButton::toolTip);
}

int hob_cmd_line_edit_set_text(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option("text"_option);
    for (const QPointer<QLineEdit>& edit : hob_find_all_named<QLineEdit>(args, true))
        if (edit) edit->setText(text);
    return TCL_OK;
}

int hob_cmd_line_edit_get_text(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const QList<QPointer<QLineEdit>> edits = hob_find_all_named<QLineEdit>(args, true);
    // Of several edits the first one counts. Without any, the result is left alone and the failure
    // is already noted.
    if (!edits.isEmpty()) hob_set_result(interp, edits.first()->text().toStdString());
    return TCL_OK;
}

// --- mouse, windows ---

int hob_cmd_widget_mouse_click(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QPoint point(args.get_int_arg_option("x"_option, nullptr),
                       args.get_int_arg_option("y"_option, nullptr));
    auto* click = new HOB_MOUSE_CLICK(point, args.get_one_arg_option("view_name"_option));
    // The click outlives this command. It deletes itself once finished, and the application as
    // parent deletes it if that never happens. The connection is made before the press so that an
    // early `finished` isn't missed.
    click->setParent(QCoreApplication::instance());
    QObject::connect(click, &HOB_MOUSE_CLICK::finished, click, &QObject::deleteLater);
    click->mouse_press();
    return TCL_OK;
}

int hob_cmd_is_frame_open(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    const char* name = args.get_one_arg_pos_option();
    const HOB_FRAME_INFO* info = *name ? mgr->get_frame_info_from_app_name(name) : nullptr;
    // An empty or unknown name sets neither "True" nor "False", yet the command still returns
    // TCL_OK.
    if (info)
        hob_set_result(interp,
                       mgr->get_opened_frame_wnd_list(info->get_clsid()).isEmpty() ? "False" : "True");
    return TCL_OK;
}
