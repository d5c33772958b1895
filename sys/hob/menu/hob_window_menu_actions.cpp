#include "hob_frame_wnd.h"
#include "hob_mdi_sub_wnd.h"
#include "hob_window_menu.h"
#include "tool_functions.h"

#include <QMdiArea>

// What the entries of the Window menu do.

void HOB_WINDOW_MENU::main_window_action() {
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->activate_widget(main);
}

void HOB_WINDOW_MENU::open_window_action() {
    const auto* action = qobject_cast<QAction*>(sender());
    if (!action) return;
    uncheck_all_open_window_actions();
    const QMdiSubWindow* sub = m_open_windows.value(action->data().toInt());
    if (auto* window = sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr) window->activate_window();
}

void HOB_WINDOW_MENU::more_windows_action() {
    QList<QMdiSubWindow*> windows;
    for (QMdiSubWindow* sub : m_open_windows)
        if (sub) windows.append(sub);
    hob_call_tool(TOLM_SELECT_WINDOW_DLG, m_frame, &windows);
}

void HOB_WINDOW_MENU::close_all_action() {
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->close_all_windows(FIO_CLSID_NULL);
}

void HOB_WINDOW_MENU::attach_action() {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    auto* sub = qobject_cast<QMdiSubWindow*>(m_frame->parentWidget());
    auto* window = sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
    if (!main || !main->get_mdi_area() || !window) return;
    if (sub->isMaximized()) sub->setWindowState(Qt::WindowNoState);
    window->attach_window();
    // The area takes over only a sub-window that gets its widget anew.
    sub->setWidget(nullptr);
    sub->setWidget(window);
    window->show();
    main->get_mdi_area()->addSubWindow(sub);
    sub->show();
    sub->setWindowTitle(window->windowTitle()); // beside a maximized window it would have the main window's
    main->activate_widget(main);
    window->focus_document();
    main->remove_from_detached_list(sub);
}

void HOB_WINDOW_MENU::detach_action() {
    constexpr int STEP = 20;
    constexpr int STEPS = 10;
    constexpr QSize MINIMUM(300, 300);
    static int step = 0;

    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    QMdiArea* area = main ? main->get_mdi_area() : nullptr;
    auto* sub = area ? qobject_cast<HOB_MDI_SUB_WND*>(area->activeSubWindow()) : nullptr;
    auto* window = sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
    if (!window || !window->get_detachable()) return;
    main->add_to_detached_list(sub);
    const bool maximized = sub->isMaximized();
    const QSize shown = sub->size();
    if (maximized || sub->isMinimized()) sub->setWindowState(Qt::WindowNoState);
    area->removeSubWindow(sub);
    window->detach_window();
    // Behind a tab a window has no other size than the one it shows.
    const bool is_tab = area->viewMode() == QMdiArea::TabbedView;
    sub->resize((is_tab ? shown : sub->size()).expandedTo(MINIMUM));
    step = step % STEPS + 1;
    sub->move_near(main->pos() + QPoint(step, step) * STEP);
    if (QMdiSubWindow* next = maximized ? area->activeSubWindow() : nullptr) next->showMaximized();
    sub->show();
    window->focus_document();
}
