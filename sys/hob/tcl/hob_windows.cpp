/*
 * Finds the windows and widgets that commands refer to by name or title. Tool windows are either
 * detached or sit in the main window's MDI area, and the functions gather them from both places or
 * search the detached ones first. hob_get_widgets puts all widgets into a repeatable order, on
 * which the searches by title in the header rely to pick the same widget in every run.
 */
#include "hob_windows.h"

#include "hob_command_support.h"
#include "hob_frame_info.h"
#include "hob_frame_wnd.h"

#include <algorithm>
#include <mivq_mdi_area.h>
#include <QApplication>
#include <QMdiSubWindow>
#include <QSet>
#include <tuple>
#include <zyl_ztcl.h>

QList<QMdiSubWindow*> hob_get_sub_windows(const HOB_FRAME_WND& main) {
    // A copy, so that appending the MDI windows doesn't change the main window's own list.
    QList<QMdiSubWindow*> windows = *const_cast<HOB_FRAME_WND&>(main).get_detached_list();
    if (const QMdiArea* area = main.get_mdi_area()) windows += area->subWindowList();
    return windows;
}

HOB_FRAME_WND* hob_find_frame_wnd_by_app_name(Tcl_Interp* interp, const char* name) {
    HOB_FRAME_WND* main = hob_get_main_window(interp);
    if (!main) return nullptr;
    const auto has_name = [name](const HOB_FRAME_WND* window) {
        // The cast below gives null for a sub-window that holds some other widget, so null has to
        // be accepted here.
        const HOB_FRAME_INFO* info = window ? window->get_frame_info() : nullptr;
        return info && info->get_app_name() == name;
    };
    const QList<QMdiSubWindow*>& detached = *main->get_detached_list();
    // Goes from the back, so that of two windows with the same name the later entry wins.
    for (auto sub = detached.rbegin(); sub != detached.rend(); ++sub)
        if (auto* window = qobject_cast<HOB_FRAME_WND*>((*sub)->widget()); has_name(window)) return window;
    if (has_name(main)) return main;
    ztcl_error_msg(interp, "Cannot find editor \"%s\"", name);
    return nullptr;
}

bool hob_has_title(const QWidget& widget, const QString& title) {
    const auto* window = qobject_cast<const HOB_FRAME_WND*>(&widget);
    // windowTitle() returns Qt's "[*]" placeholder as it was set: a window titled "top.v[*]" is
    // found as "top.v" too.
    return widget.windowTitle() == title || widget.windowTitle() == title + "[*]" ||
           (window && !window->is_main_window() && window->get_file_name() == title.toStdString());
}

QList<QWidget*> hob_get_widgets() {
    // Qt lists them in another order in every run.
    QList<QWidget*> others = QApplication::topLevelWidgets();
    const auto get_key = [](const QWidget* window) {
        return std::make_tuple(window->objectName(), window->windowTitle(), window->x(), window->y());
    };
    std::sort(others.begin(), others.end(),
              [&](const QWidget* a, const QWidget* b) { return get_key(a) < get_key(b); });

    // May be null, as may entries be in general; the loops below skip them.
    QList<QWidget*> windows{QApplication::activeModalWidget()};
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) {
        windows.append(main);
        for (QMdiSubWindow* sub : *main->get_detached_list())
            windows.append(sub);
    }
    // The modal dialog and the main window are usually among these again. Their first place in the
    // list counts, so the fixed ones have to be put in before.
    windows += others;

    QList<QWidget*> widgets;
    // A widget can be reached from several windows, for example a detached one from the list and
    // from its parent. The set keeps the first occurrence, which is what gives the order.
    QSet<QWidget*> seen{nullptr};
    for (QWidget* window : windows)
        for (QWidget* widget :
             window ? QList<QWidget*>{window} + window->findChildren<QWidget*>() : QList<QWidget*>())
            if (!seen.contains(widget)) {
                seen.insert(widget);
                widgets.append(widget);
            }
    return widgets;
}
