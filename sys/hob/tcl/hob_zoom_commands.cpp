/*
 * Carries out the Tcl commands that zoom, pan and measure the view of a tool window and switch its
 * bird's eye view. Each command finds the window by the name in its arguments and works on the
 * scroll area among the window's children. Where either is not found, the command ends with
 * TCL_ERROR. Coordinates arrive as Tcl lists and pass one shared check before a widget sees them.
 * Nothing is kept here between two commands.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_frame_wnd.h"
#include "hob_windows.h"

#include <mivq_zoom_scroll_area.h>
#include <QAction>
#include <QPointer>
#include <vector>
#include <zyl_cfg_ini.h>
#include <zyl_ztcl.h>

// The zoomable view of a tool window.

namespace {

// Zooming in and zooming out get the same number, so the direction lies in the area's method
// alone.
constexpr float FACTOR = 1.25F;

// Null after a message.
MIVQ_ZOOM_SCROLL_AREA* find_area(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_pos_option();
    // The lookup gets the interpreter for its own message, so a null window needs no second one
    // here.
    const HOB_FRAME_WND* window = hob_find_frame_wnd_by_app_name(interp, name);
    if (!window) return nullptr;
    // The search goes through children at every depth and gives one area, even if the window has
    // several.
    auto* area = window->findChild<MIVQ_ZOOM_SCROLL_AREA*>();
    if (!area) ztcl_error_msg(interp, "Cannot zoom or scroll in editor \"%s\"", name);
    return area;
}

// The same for the commands that say more.
MIVQ_ZOOM_SCROLL_AREA* retrieve_area(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    MIVQ_ZOOM_SCROLL_AREA* area = find_area(interp, args);
    if (!area) ztcl_error_msg(interp, "Unable to retrieve the zoom scroll area of the editor");
    return area;
}

// The numbers of a list option; false for another count or anything that is no coordinate of a widget.
bool read_numbers(const ZTCL_ARGS& args, int option, std::size_t count, std::vector<int>& numbers) {
    int length = 0;
    Tcl_Obj** elements = nullptr;
    // The null interpreter keeps Tcl's own wording out, so callers report in theirs. The elements
    // still belong to the list and must not be freed.
    if (Tcl_ListObjGetElements(nullptr, args.get_tcl_obj_one_arg_option(option), &length, &elements) !=
        TCL_OK)
        return false;
    for (int i = 0; i < length; ++i) {
        int number = 0;
        // The bound also keeps later sums within an int: the widest rectangle is 2 * 16777215 + 1
        // = 33554431 wide.
        if (Tcl_GetIntFromObj(nullptr, elements[i], &number) != TCL_OK || number < -QWIDGETSIZE_MAX ||
            number > QWIDGETSIZE_MAX)
            return false;
        numbers.push_back(number);
    }
    // Numbers are appended before they are counted, so callers must pass an empty vector and
    // ignore it after false. "1 2 3" for a count of 2 leaves three numbers and gives false.
    return numbers.size() == count;
}

// The pointer turns null if the area was destroyed during the operation before. repaint() draws at
// once, where update() would wait for the event loop.
void repaint(const QPointer<MIVQ_ZOOM_SCROLL_AREA>& area) {
    if (area && cfg_is_on("hob_always_repaint", false)) area->repaint();
}

// The member pointer is the one difference between zooming in and out. The script's point counts
// from the scroll area and is mapped to the view before the zoom.
int zoom_at_point(Tcl_Interp* interp, const ZTCL_ARGS& args,
                  void (MIVQ_ZOOM_SCROLL_AREA::*zoom)(const QPoint&, float)) {
    const QPointer<MIVQ_ZOOM_SCROLL_AREA> area = retrieve_area(interp, args);
    if (!area) return TCL_ERROR;
    std::vector<int> point;
    if (!read_numbers(args, "point"_option, 2, point)) {
        ztcl_error_msg(interp,
                       "Wrong number of arguments. Point needs 2 coordinates (numbers) separated by spaces");
        return TCL_ERROR;
    }
    (area->*zoom)(area->map_coord_from_scroll_area_to_view({point[0], point[1]}), FACTOR);
    repaint(area);
    return TCL_OK;
}

} // namespace

int hob_cmd_zoom_on_area(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    MIVQ_ZOOM_SCROLL_AREA* area = retrieve_area(interp, args);
    if (!area) return TCL_ERROR;
    std::vector<int> sides;
    if (!read_numbers(args, "area"_option, 4, sides)) {
        ztcl_error_msg(interp,
                       "Wrong number of arguments. Area needs 4 coordinates (numbers) separated by spaces");
        return TCL_ERROR;
    }
    // The order is left, top, right, bottom. Equal sides pass, since both corners belong to the
    // QRect: "5 5 5 5" is one pixel wide, 5 - 5 + 1.
    if (sides[2] < sides[0] || sides[3] < sides[1]) {
        ztcl_error_msg(interp, "Can't zoom on an empty rectangle.");
        return TCL_ERROR;
    }
    area->zoom_to_rect(QRect(QPoint(sides[0], sides[1]), QPoint(sides[2], sides[3])));
    return TCL_OK;
}

int hob_cmd_get_canvas_area(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const MIVQ_ZOOM_SCROLL_AREA* area = find_area(interp, args);
    if (!area) return TCL_ERROR;
    const QPoint first = area->map_coord_from_scroll_area_to_view(area->geometry().topLeft());
    // The bottom right of a QRect is its last pixel inside, so a width of 100 from 0 gives 99
    // before the mapping.
    const QPoint last = area->map_coord_from_scroll_area_to_view(area->geometry().bottomRight());
    const QString text =
        QString("Rect %1 %2 %3 %4").arg(first.x()).arg(first.y()).arg(last.x()).arg(last.y());
    hob_set_result(interp, text.toStdString());
    return TCL_OK;
}

int hob_cmd_zoom_fit(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const QPointer<MIVQ_ZOOM_SCROLL_AREA> area = find_area(interp, args);
    if (!area) return TCL_ERROR;
    area->fit_in_view();
    repaint(area);
    return TCL_OK;
}

int hob_cmd_zoom_in(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return zoom_at_point(interp, args, &MIVQ_ZOOM_SCROLL_AREA::zoom_in_at);
}

int hob_cmd_zoom_out(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return zoom_at_point(interp, args, &MIVQ_ZOOM_SCROLL_AREA::zoom_out_at);
}

int hob_cmd_pan_view(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    std::vector<int> offset;
    // The offset is checked before the window is looked up, so a bad offset is what gets reported
    // when both are wrong.
    if (!read_numbers(args, "offset"_option, 2, offset)) {
        ztcl_error_msg(interp,
                       "Wrong number of arguments. offset needs 2 coordinates (numbers) separated by spaces");
        return TCL_ERROR;
    }
    const QPointer<MIVQ_ZOOM_SCROLL_AREA> area = find_area(interp, args);
    if (!area) return TCL_ERROR;
    // Panning is played as a drag with the left button, in the order of a real one: press, move,
    // release. It runs from the offset to the origin, so "30 10" moves the pointer by -30 and -10.
    area->pan_view(QEvent::MouseButtonPress, {offset[0], offset[1]}, Qt::LeftButton);
    area->pan_view(QEvent::MouseMove, {0, 0}, Qt::LeftButton);
    area->pan_view(QEvent::MouseButtonRelease, {0, 0}, Qt::LeftButton);
    repaint(area);
    return TCL_OK;
}

int hob_cmd_set_visible_birds_eye_view(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    Tcl_Obj* option = args.get_tcl_obj_one_arg_option("state"_option);
    int length = 0;
    Tcl_Obj* element = nullptr;
    // The length has to be checked first, as it makes sure that the element at index 0 exists.
    if (Tcl_ListObjLength(nullptr, option, &length) != TCL_OK || length != 1) {
        ztcl_error_msg(interp, "Wrong argument to state. needs to be '0' or '1'");
        return TCL_ERROR;
    }
    int state = 0; // also for what is no number
    Tcl_ListObjIndex(nullptr, option, 0, &element);
    Tcl_GetIntFromObj(nullptr, element, &state);
    const MIVQ_ZOOM_SCROLL_AREA* area = find_area(interp, args);
    if (!area) return TCL_ERROR;
    QAction* action = area->get_birds_eye_view_action();
    // trigger() flips the action, so it may run only when the state differs. Any number but 0
    // counts as on, and asking for the present state changes nothing.
    if (action->isChecked() != (state != 0)) action->trigger();
    return TCL_OK;
}
