/*
 * Lets Tcl commands work the canvas of drawn conditions as a user would: they send it mouse, key
 * and focus events or trigger its actions. Whatever opens a dialog goes through breq_open_dialog()
 * with the names of the commands that answer it; those commands, further down, fetch the open
 * dialog, fill it in and accept it. The canvas is looked up anew at each use instead of being
 * kept.
 */
#include "advanced/breq_object_widget.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_find_dlg.h"
#include "dialog/breq_general_widget.h"
#include "dialog/breq_object_properties_dlg.h"
#include "dialog/breq_parameter_widget.h"
#include "tcl/breq_command_table.h"
#include "tcl/breq_driven_dialog.h"
#include "window/breq_frame_wnd.h"
#include "window/breq_layout_widget.h"

#include <algorithm>
#include <mivq_action_enum.h>
#include <mivq_locate_menu.h>
#include <QAction>
#include <QCheckBox>
#include <QComboBox>
#include <QMouseEvent>
#include <QTabWidget>
#include <zyl_ztcl.h>

// The canvas of drawn conditions.

static BREQ_OBJECT_WIDGET* get_canvas() {
    return breq_get_command_window()->get_layout_widget()->get_canvas();
}

int breq_check_canvas(Tcl_Interp* interp) {
    if (breq_check_instance(interp) != TCL_OK) return TCL_ERROR;
    constexpr int TURNS = 3; // until a tab is laid out that the command before this one opened
    for (int turn = 0; turn < TURNS; ++turn) {
        // Made anew in each turn, around the events that are processed while the interpreter has a
        // result. Input of the user is left out so that it cannot interfere with the script.
        const ZTCL_KEPT_RESULT kept;
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    }
    // Checked again because the events just processed may have changed what the first check found.
    if (breq_check_instance(interp) != TCL_OK) return TCL_ERROR;
    return get_canvas()->can_edit() ? TCL_OK : breq_fail(interp, "No drawn condition can be edited now.");
}

// --- mouse, keys and actions ---

// Boxes may lie outside the part that is visible, but no widget is larger than this.
static bool press_mouse(QEvent::Type type, Qt::MouseButton button, QPoint point) {
    // Coordinates come from a script and can be any int. The limit applies in both directions and
    // keeps mapToGlobal() from overflowing when it adds the position of the widget.
    constexpr QPoint FARTHEST(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    if (!QRect(-FARTHEST, FARTHEST).contains(point)) return false;
    BREQ_OBJECT_WIDGET* const canvas = get_canvas();
    QMouseEvent event(type, point, canvas->mapToGlobal(point), button, button, Qt::NoModifier);
    // sendEvent() delivers at once, so the event may live on the stack and the canvas has handled
    // it on return.
    QCoreApplication::sendEvent(canvas, &event);
    return true;
}

static QPoint get_point(const ZTCL_ARGS& args) {
    return {args.get_int_arg_option("x_coord"_option, nullptr),
            args.get_int_arg_option("y_coord"_option, nullptr)};
}

// The first command accepts the properties as they are; the second enters an alias and chooses a
// type before it accepts.
static const std::vector<std::string> CONFIRM = {"breq_dlg_trigger_property_dialog_accept"};
static const std::vector<std::string> CHOOSE_TYPE = {"breq_dlg_trigger_property_dialog_insert"};

int breq_cmd_on_property_dialog(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // The point is captured by value, so the action does not depend on args still being there when
    // it runs.
    return breq_open_dialog(interp, {"breq_dlg_trigger_property_dialog"}, [point = get_point(args)] {
        press_mouse(QEvent::MouseButtonDblClick, Qt::LeftButton, point);
    });
}

int breq_cmd_on_advanced_key_press(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    static const std::pair<std::string_view, Qt::Key> KEYS[] = {
        {"D", Qt::Key_D},       {"I", Qt::Key_I},         {"R", Qt::Key_R},
        {"A", Qt::Key_A},       {"Up", Qt::Key_Up},       {"Down", Qt::Key_Down},
        {"Left", Qt::Key_Left}, {"Right", Qt::Key_Right}, {"Enter", Qt::Key_Enter}};
    const auto* const found =
        std::ranges::find(KEYS, std::string_view(args.get_one_arg_option("keyboard_key"_option)),
                          &std::pair<std::string_view, Qt::Key>::first);
    // A name that is not in the table stands for Escape.
    const Qt::Key key = found == std::end(KEYS) ? Qt::Key_Escape : found->second;
    const unsigned number = args.get_uint_arg_option("keyboard_modifier"_option, nullptr);
    // 1 is no modifier, 2 Shift and 3 Alt; any other number, such as 4, is Control.
    const Qt::KeyboardModifier modifier = number == 1   ? Qt::NoModifier
                                          : number == 2 ? Qt::ShiftModifier
                                          : number == 3 ? Qt::AltModifier
                                                        : Qt::ControlModifier;
    const auto press = [key, modifier] {
        QKeyEvent event(QEvent::KeyPress, key, modifier);
        QCoreApplication::sendEvent(get_canvas(), &event);
    };
    if (modifier == Qt::NoModifier && (key == Qt::Key_I || key == Qt::Key_A))
        return breq_open_dialog(interp, CHOOSE_TYPE, press);
    // Opens a dialog, too, but names no command to answer it.
    if (modifier == Qt::AltModifier && key == Qt::Key_Enter) return breq_open_dialog(interp, {}, press);
    press();
    return TCL_OK;
}

int breq_cmd_test_advanced_menu_actions(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // The pointers refer to the static vectors above, so they stay valid as long as this table.
    static const struct {
        std::string_view name;
        MIVQ_ACTION_ENUM id;
        const std::vector<std::string>* answer = nullptr; // for those that open a dialog
    } ACTIONS[] = {{"arrange all objects", MIVQ_CANVAS_ARRANGE_ALL_ACTION},
                   {"detach", MIVQ_CANVAS_DETACH_ACTION},
                   {"insert", MIVQ_CANVAS_INSERT_ACTION, &CHOOSE_TYPE},
                   {"remove", MIVQ_CANVAS_REMOVE_ACTION},
                   {"append", MIVQ_CANVAS_APPEND_ACTION, &CHOOSE_TYPE},
                   {"move up", MIVQ_CANVAS_MOVE_UP_ACTION},
                   {"move down", MIVQ_CANVAS_MOVE_DOWN_ACTION},
                   {"expand", MIVQ_CANVAS_EXPAND_ACTION},
                   {"collapse", MIVQ_CANVAS_COLLAPSE_ACTION},
                   {"properties", MIVQ_CANVAS_PROPERTIES_ACTION, &CONFIRM}};
    const std::string_view name = args.get_one_arg_option("action"_option);
    const auto* const found =
        std::ranges::find_if(ACTIONS, [&](const auto& row) { return row.name == name; });
    if (found == std::end(ACTIONS)) return breq_fail(interp, "The canvas has no such action.");
    // The press comes before the actions are updated, so that they are judged by the state it
    // leaves behind.
    if (!press_mouse(QEvent::MouseButtonPress, Qt::RightButton, get_point(args)))
        return breq_fail(interp, "The point lies outside the canvas.");
    // Announces the menu without showing it, so that whatever is connected to the signal runs as
    // before a real opening.
    emit breq_get_command_window()->get_locate_menu()->aboutToShow();
    get_canvas()->update_actions();
    QAction* const action = breq_get_command_window()->get_tx_manager()->get_action(found->id);
    // A disabled action ignores trigger(), and the command would report success though nothing
    // happened.
    if (!action->isEnabled()) return breq_fail(interp, "This action is not available now.");
    if (found->answer) return breq_open_dialog(interp, *found->answer, [action] { action->trigger(); });
    action->trigger();
    return TCL_OK;
}

// Sent straight to the canvas, so it arrives even if the window is not active and cannot get the
// real focus.
int breq_cmd_test_advanced_focus_in(Tcl_Interp*, const ZTCL_ARGS&) {
    QFocusEvent event(QEvent::FocusIn, Qt::OtherFocusReason);
    QCoreApplication::sendEvent(get_canvas(), &event);
    return TCL_OK;
}

// --- properties of boxes ---

static void choose(QComboBox* combo, int row) {
    // setCurrentIndex() works on a disabled box as well; the test keeps the command to what a user
    // could choose.
    if (combo->isEnabled()) combo->setCurrentIndex(row);
}

// Enters an alias and a type.
static void describe_object(const BREQ_OBJECT_PROPERTIES_DLG& dialog, int type_row) {
    BREQ_GENERAL_WIDGET* const page = dialog.get_general_page();
    page->object_alias_edit_changed("test");
    // findChild() without a name gives the first combo box below the page, so the type has to be
    // that one.
    choose(page->findChild<QComboBox*>(), type_row);
}

// Goes through both pages: an alias and the type in row 3, then a setting that is chosen,
// overwritten by text and followed by both resets. The parameter page is brought to the front
// before it is used. Boxes that are disabled for this type are passed over.
int breq_cmd_dlg_trigger_property_dialog(Tcl_Interp* interp, const ZTCL_ARGS&) {
    const auto* const dialog = breq_get_dialog<BREQ_OBJECT_PROPERTIES_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    describe_object(*dialog, 3);
    BREQ_PARAMETER_WIDGET* const page = dialog->get_parameter_page();
    dialog->findChild<QTabWidget*>("tabs")->setCurrentWidget(page);
    auto* const setting = page->findChild<QComboBox*>();
    choose(setting, 1);
    if (setting->isEnabled()) setting->setEditText("setting");
    page->on_reset_button();
    page->on_reset_all_button();
    if (auto* const check = page->findChild<QCheckBox*>(); check->isEnabled()) check->setChecked(true);
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_dlg_trigger_property_dialog_insert(Tcl_Interp* interp, const ZTCL_ARGS&) {
    const auto* const dialog = breq_get_dialog<BREQ_OBJECT_PROPERTIES_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    // Row 0 is the first type of the list; the parameters stay as they are.
    describe_object(*dialog, 0);
    return breq_accept_dialog(interp, *dialog);
}

int breq_cmd_dlg_trigger_property_dialog_accept(Tcl_Interp* interp, const ZTCL_ARGS&) {
    const auto* const dialog = breq_get_dialog<BREQ_OBJECT_PROPERTIES_DLG>(interp);
    // Without an open dialog of this class breq_get_dialog() gives null, and the command fails.
    return dialog ? breq_accept_dialog(interp, *dialog) : TCL_ERROR;
}

// --- Find ---

int breq_cmd_find(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    BREQ_FIND_OPTIONS options;
    options.text = args.get_one_arg_option("find_string"_option);
    const unsigned direction = args.get_uint_arg_option("direction"_option, nullptr);
    // 1 searches upwards, 2 downwards, and any other number everything.
    options.direction = direction == 1 ? YAV_FIND_UP : direction == 2 ? YAV_FIND_DOWN : YAV_FIND_ALL;
    // Set before the dialog is opened by on_edit_find().
    get_canvas()->set_find_options(options);
    return breq_open_dialog(interp, {"breq_dlg_trigger_find_dialog"}, [] { get_canvas()->on_edit_find(); });
}

// Leaves no result: the dialog has nothing to accept.
int breq_cmd_dlg_trigger_find_dialog(Tcl_Interp* interp, const ZTCL_ARGS&) {
    auto* const dialog = breq_get_dialog<BREQ_FIND_DLG>(interp);
    if (!dialog) return TCL_ERROR;
    for (const char* name : {"node_names", "bus_names", "other_names", "object_aliases", "object_types"})
        if (auto* const box = dialog->findChild<QCheckBox*>(name)) {
            // setChecked() signals only a change. Switching off first makes sure that switching on
            // is one, also for a box that is checked already. In the end all boxes found are
            // checked.
            box->setChecked(false);
            box->setChecked(true);
        }
    dialog->find_next();
    // Comes after the search, so that nothing it may have left in the interpreter is taken for the
    // result.
    Tcl_ResetResult(interp);
    return TCL_OK;
}
