#include "hob_window_use.h"

#include "hob_frame_wnd.h"
#include "hob_process.h"

#include <algorithm>
#include <map>
#include <QApplication>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QPointer>
#include <QTabBar>
#include <vector>
#include <zyl_ztcl.h>

namespace {

struct USE {
    HOB_FRAME_WND* window; // null in a script's list when somebody else has closed it
    GUID clsid;
};
using USES = std::vector<USE>; // the latest one comes last

} // namespace

static USES uses;
static std::map<int, USES> script_uses; // the same for scripts beside a user's work

static void remove(const HOB_FRAME_WND* window, USES* list) {
    std::erase_if(*list, [window](const USE& use) { return use.window == window; });
}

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
        // By the release of a click on a tab its window is in front. The keyboard may stay elsewhere.
        if (event->type() == QEvent::MouseButtonRelease && qobject_cast<QTabBar*>(object))
            if (const auto* area = qobject_cast<QMdiArea*>(object->parent()))
                if (HOB_FRAME_WND* window = find_window(area->activeSubWindow()))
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

HOB_FRAME_WND* hob_find_used_window(const std::function<bool(const GUID&)>& matches, bool* is_closed) {
    const auto own = script_uses.find(ztcl_get_script());
    const USES& list = own != script_uses.end() ? own->second : uses;
    const auto use = std::find_if(list.crbegin(), list.crend(),
                                  [&](const USE& candidate) { return matches(candidate.clsid); });
    if (is_closed) *is_closed = use != list.crend() && !use->window;
    return use == list.crend() ? nullptr : use->window;
}

// The lists that this use of a window belongs in: that of all, and the running script's when it is the work
// of its command. The user's first work beside a script makes the script's list, as a copy of the other.
static std::vector<USES*> get_lists(bool is_by_user) {
    is_by_user = is_by_user || ztcl_get_command_depth() == 0 || HOB_PROCESS::is_user_acting();
    Tcl_Interp* interp = ztcl_get_interpreter();
    if (!interp || !Tcl_InterpActive(interp))
        script_uses.clear(); // those scripts are over
    else if (is_by_user)
        script_uses.try_emplace(ztcl_get_script(), uses);
    const auto own = script_uses.find(ztcl_get_script());
    if (own == script_uses.end() || is_by_user) return {&uses};
    return {&uses, &own->second};
}

void hob_note_window_use(HOB_FRAME_WND* window, bool is_by_user) {
    static QPointer<QObject> listener;
    if (!listener) listener = new USE_LISTENER;
    for (USES* list : get_lists(is_by_user)) {
        remove(window, list);
        list->push_back({window, window->get_clsid()});
    }
}

void hob_note_press(const QWidget* widget) {
    if (HOB_FRAME_WND* window = find_window(widget)) hob_note_window_use(window);
}

void hob_forget_window_use(HOB_FRAME_WND* window) {
    for (USES* list : get_lists(false))
        remove(window, list);
    for (auto& [script, list] : script_uses)
        for (USE& use : list)
            if (use.window == window) use.window = nullptr;
}
