#include "hob_app.h"
#include "hob_frame_info.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_project.h"

#include <algorithm>
#include <gix_cfgq.h>
#include <mivq_app.h>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <zyl_gen.h>

// The frame window among the others: who is open, who is active, who is in front.

HOB_FRAME_WND* hob_get_main_frame_wnd() {
    MIVQ_APP* app = mivq_get_app();
    auto* main = app ? qobject_cast<HOB_FRAME_WND*>(app->get_main_window()) : nullptr;
    return main && !main->is_closed() ? main : nullptr;
}

HOB_FRAME_WND* hob_get_main_frame_wnd_with_clsid(GUID clsid) {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main || main->get_clsid() == clsid) return main;
    const QList<HOB_FRAME_WND*> windows = main->get_opened_frame_wnd_list(clsid);
    return windows.isEmpty() ? nullptr : windows.constFirst();
}

QString hob_singleton_detach_state_key(const QString& server_name) {
    return server_name + QLatin1String(CFGQ_HOB_SINGLETON_DETACH_STATE);
}

QString hob_detach_on_opening_key(const std::string& app_name) {
    QString key = CFGQ_MIVQ_DETACH_ON_OPENING + QString::fromStdString(app_name);
    return key.replace(' ', '_');
}

HOB_FRAME_MGR* HOB_FRAME_WND::get_frame_mgr() const {
    HOB_APP* app = hob_get_app();
    return app ? app->get_frame_wnd_mgr() : nullptr;
}

HOB_FRAME_INFO* HOB_FRAME_WND::get_frame_info() const {
    const HOB_FRAME_MGR* mgr = m_clsid == FIO_CLSID_NULL ? nullptr : get_frame_mgr();
    return mgr ? mgr->get_frame_info(m_clsid) : nullptr;
}

HOB_FRAME_INFO* HOB_FRAME_WND::get_frame_info(const QString& file) const {
    const HOB_FRAME_MGR* mgr = get_frame_mgr();
    return mgr ? mgr->get_frame_info(file) : nullptr;
}

HOB_PRJ_UI_MGR* HOB_FRAME_WND::get_prj_ui_mgr() {
    HOB_APP* app = hob_get_app();
    return app ? app->get_prj_ui_mgr() : nullptr;
}

bool HOB_FRAME_WND::is_singleton() const {
    const HOB_FRAME_INFO* info = get_frame_info();
    return info && info->get_singleton();
}

QString HOB_FRAME_WND::get_reg_key_text() {
    std::string text = gen_get_module_filename();
    if (const HOB_FRAME_INFO* info = get_frame_info()) text += info->get_server_name();
    return QString::fromStdString(text + (is_main_window() ? "main" : "mdi"));
}

bool HOB_FRAME_WND::project_is_open() const {
    return hob_project_is_open();
}

bool HOB_FRAME_WND::initially_shown() const {
    return true;
}

QList<HOB_FRAME_WND*> HOB_FRAME_WND::get_opened_frame_wnd_list(GUID clsid) {
    QList<HOB_FRAME_WND*> windows = get_opened_frame_wnd_list_from_list(clsid, m_detached_list);
    if (get_mdi_area())
        windows += get_opened_frame_wnd_list_from_list(
            clsid, get_mdi_area()->subWindowList(QMdiArea::CreationOrder));
    if (m_clsid == clsid) windows.append(this);
    return windows;
}

QList<HOB_FRAME_WND*>
HOB_FRAME_WND::get_opened_frame_wnd_list_from_list(GUID clsid, const QList<QMdiSubWindow*>& list) const {
    QList<HOB_FRAME_WND*> windows;
    for (const QMdiSubWindow* sub : list) {
        auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        if (window && window->get_clsid() == clsid) windows.append(window);
    }
    return windows;
}

HOB_FRAME_WND* HOB_FRAME_WND::get_main_window() {
    return is_main_window() ? this : hob_get_main_frame_wnd();
}

HOB_FRAME_WND* HOB_FRAME_WND::get_active_window() {
    if (!is_main_window() || !get_mdi_area()) return this;
    const QMdiSubWindow* sub = get_mdi_area()->activeSubWindow();
    return sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
}

bool HOB_FRAME_WND::main_wnd_has_mdi_area() const {
    const HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    return main && main->get_mdi_area();
}

void HOB_FRAME_WND::activate_window() {
    if (is_main_window()) {
        activate_invisible_window();
        activateWindow();
        raise();
        return;
    }
    auto* sub = qobject_cast<QMdiSubWindow*>(parentWidget());
    if (!sub) return;
    activate_invisible_window();
    if (m_detached)
        activate_widget(sub);
    else
        activate_mdi_window(hob_get_main_frame_wnd(), sub);
}

void HOB_FRAME_WND::activate_mdi_window(HOB_FRAME_WND* main, QMdiSubWindow* sub) {
    if (!main || !sub || !main->get_mdi_area()) return;
    sub->setWindowState(sub->windowState() & ~Qt::WindowMinimized);
    main->activateWindow();
    main->raise();
    main->get_mdi_area()->setActiveSubWindow(sub);
    // A dialog that closes gives the focus back to its former place, whose window would come to front by
    // that.
    auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
    if (window && !sub->isAncestorOf(main->focusWidget())) window->focus_document();
}

// Keys are for the document, not for the frame around it.
void HOB_FRAME_WND::focus_document() {
    const auto focus = [this] {
        if (centralWidget()) centralWidget()->setFocus(Qt::ActiveWindowFocusReason);
        const QWidget* focused = window()->focusWidget();
        return isAncestorOf(focused) && focused->isVisible();
    };
    if (focus()) return;
    // What takes the document's keys is still in the making.
    setFocus(Qt::ActiveWindowFocusReason);
    const auto focus_later = [this, focus] {
        if (window()->focusWidget() == this) focus();
    };
    QMetaObject::invokeMethod(this, focus_later, Qt::QueuedConnection);
}

void HOB_FRAME_WND::activate_widget(QWidget* widget) {
    if (!widget) return;
    widget->setWindowState(widget->windowState() & ~Qt::WindowMinimized);
    widget->activateWindow();
    widget->raise();
}

void HOB_FRAME_WND::show_on_top(QWidget* widget) {
    if (!widget) return;
    widget->show();
    widget->activateWindow();
    widget->raise();
}

void HOB_FRAME_WND::activate_window_invisible(HOB_FRAME_WND* window) {
    if (window) window->activate_invisible_window();
}

bool HOB_FRAME_WND::a_wnd_is_modified() const {
    return a_wnd_is_modified_in_list(m_detached_list) ||
           (get_mdi_area() && a_wnd_is_modified_in_list(get_mdi_area()->subWindowList()));
}

bool HOB_FRAME_WND::a_wnd_is_modified_in_list(const QList<QMdiSubWindow*>& list) const {
    return std::ranges::any_of(list, [](const QMdiSubWindow* sub) {
        // A closed window is still there for a while, with the changes that the user gave up.
        const auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        return sub->widget() && sub->widget()->isWindowModified() && !(window && window->m_closed);
    });
}

void HOB_FRAME_WND::enable_kettric_edit_menu_actions() {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!is_main_window() && !m_detached && main) main->enable_kettric_edit_menu_actions();
}

void HOB_FRAME_WND::enable_kettric_hierarchy_menu_actions() {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!is_main_window() && !m_detached && main) main->enable_kettric_hierarchy_menu_actions();
}

void HOB_FRAME_WND::unload_dll(QString dll_name) {
    hob_unload_dll(dll_name);
}
