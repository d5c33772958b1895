#include "hob_window_use.h"

#include "hob_frame_wnd.h"
#include "hob_process.h"

#include <algorithm>
#include <map>
#include <QApplication>
#include <QMdiSubWindow>
#include <QPointer>
#include <zyl_ztcl.h>

static QList<HOB_FRAME_WND*> windows;                       // the one that was used last comes last
static std::map<int, QList<HOB_FRAME_WND*>> script_windows; // the same for scripts beside a user's work

// The innermost one that has the widget in it. Its sub-window counts, which has the keyboard focus when
// nothing in the window takes it; dialogs do not.
static HOB_FRAME_WND* find_window(const QWidget* widget) {
    for (; widget; widget = widget->isWindow() ? nullptr : widget->parentWidget()) {
        const auto* sub = qobject_cast<const QMdiSubWindow*>(widget);
        const QWidget* inner = sub ? sub->widget() : widget;
        if (auto* window = qobject_cast<const HOB_FRAME_WND*>(inner))
            return const_cast<HOB_FRAME_WND*>(window);
    }
    return nullptr;
}

namespace {

class USE_LISTENER : public QObject {
public:
    USE_LISTENER()
        : QObject(qApp) {
        qApp->installEventFilter(this);
        connect(qApp, &QApplication::focusChanged, this, &USE_LISTENER::on_focus_changed);
    }

    bool eventFilter(QObject* object, QEvent* event) override {
        const bool is_press = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::KeyPress;
        if (is_press && object->isWidgetType())
            if (HOB_FRAME_WND* window = find_window(static_cast<QWidget*>(object)))
                hob_note_window_use(window, true);
        return false;
    }

private:
    void on_focus_changed(const QWidget* former, const QWidget* widget) {
        HOB_FRAME_WND* window = find_window(widget);
        if (window == find_window(former)) return; // it does so by itself, too, as when samples arrive
        // The main window gives the focus back to its tool also when it is activated for its console.
        if (window && (window->window() != hob_get_main_frame_wnd() ||
                       (former && former->window() == window->window())))
            hob_note_window_use(window, true);
    }
};

} // namespace

HOB_FRAME_WND* hob_find_used_window(const std::function<bool(HOB_FRAME_WND*)>& matches) {
    const auto own = script_windows.find(ztcl_get_script());
    const QList<HOB_FRAME_WND*>& used = own != script_windows.end() ? own->second : windows;
    const auto window = std::find_if(used.crbegin(), used.crend(), [&](HOB_FRAME_WND* open) {
        return !open->is_closed() && matches(open);
    });
    return window == used.crend() ? nullptr : *window;
}

void hob_note_window_use(HOB_FRAME_WND* window, bool is_by_user) {
    static QPointer<QObject> listener;
    if (!listener) listener = new USE_LISTENER;
    is_by_user = is_by_user || ztcl_get_command_depth() == 0 || HOB_PROCESS::is_user_acting();
    Tcl_Interp* interp = ztcl_get_interpreter();
    if (!interp || !Tcl_InterpActive(interp))
        script_windows.clear(); // those scripts are over
    else if (is_by_user)
        script_windows.try_emplace(ztcl_get_script(), windows);
    windows.removeOne(window);
    windows.append(window);
    const auto own = script_windows.find(ztcl_get_script());
    if (own == script_windows.end() || is_by_user) return;
    own->second.removeOne(window);
    own->second.append(window);
}

void hob_note_press(const QWidget* widget) {
    if (HOB_FRAME_WND* window = find_window(widget)) hob_note_window_use(window);
}

void hob_forget_window_use(HOB_FRAME_WND* window) {
    windows.removeOne(window);
    for (auto& [script, used] : script_windows)
        used.removeOne(window);
}
