#pragma once

#include <QList>
#include <QWidget>
#include <tcl.h>

class HOB_FRAME_WND;
class QMdiSubWindow;

// The windows that commands name.

// The sub-windows of tool windows: detached ones, then those in the main window's MDI area.
QList<QMdiSubWindow*> hob_get_sub_windows(const HOB_FRAME_WND& main);

// The detached tool window that was opened last under exactly this application name, else the main window if
// it has it. Null after a message.
HOB_FRAME_WND* hob_find_frame_wnd_by_app_name(Tcl_Interp* interp, const char* name);

// Every widget of the program, always in the same order: a modal dialog first, then the main window, the tool
// windows beside it, the rest by name; each before its children.
QList<QWidget*> hob_get_widgets();

// The first visible widget of the kind that `matches` accepts, else the first one; or null.
template <class WIDGET, class MATCHES> WIDGET* hob_find_widget(const MATCHES& matches) {
    WIDGET* hidden = nullptr;
    for (QWidget* widget : hob_get_widgets()) {
        auto* found = qobject_cast<WIDGET*>(widget);
        if (!found || !matches(*found)) continue;
        if (found->isVisible()) return found;
        if (!hidden) hidden = found;
    }
    return hidden;
}

// With or without the mark for changes. Tool windows also go by their file: inside the main window that is
// the whole title, beside it only its end.
bool hob_has_title(const QWidget& widget, const QString& title);

// The same by window title. Null for an empty one.
template <class WIDGET> WIDGET* hob_find_widget_of_title(const QString& title) {
    if (title.isEmpty()) return nullptr;
    return hob_find_widget<WIDGET>([&](const QWidget& widget) { return hob_has_title(widget, title); });
}
