#include "hob_mdi_sub_wnd.h"

#include "hob_frame_wnd.h"

#include <algorithm>
#include <gix_cfgq.h>
#include <QCloseEvent>
#include <QScreen>

HOB_MDI_SUB_WND::HOB_MDI_SUB_WND(QWidget* parent, Qt::WindowFlags flags)
    : QMdiSubWindow(parent, flags) {
    connect(this, &QMdiSubWindow::windowStateChanged, this, &HOB_MDI_SUB_WND::hand_on_keyboard,
            Qt::QueuedConnection);
}

HOB_MDI_SUB_WND::~HOB_MDI_SUB_WND() = default;

HOB_FRAME_WND* HOB_MDI_SUB_WND::get_frame_wnd() const {
    return qobject_cast<HOB_FRAME_WND*>(widget());
}

bool HOB_MDI_SUB_WND::is_tab() const {
    const HOB_FRAME_WND* window = get_frame_wnd();
    return window && !window->get_detached() &&
           CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(CFGQ_MIVQ_SHOW_MDI_TABS, true).toBool();
}

// Not in the show event: beside a maximized window the area has maximized this one by then. A maximized
// window that is moved makes the area show and hide its scroll bars without end.
void HOB_MDI_SUB_WND::setVisible(bool visible) {
    if (visible && m_restore_geometry) {
        m_restore_geometry = false;
        restore_geometry();
    }
    QMdiSubWindow::setVisible(visible);
}

void HOB_MDI_SUB_WND::restore_geometry() {
    HOB_FRAME_WND* window = get_frame_wnd();
    if (!window || is_tab()) return;
    resize(800, 600);
    move_near(pos() - QPoint(100, 0));
    const QString name = window->get_reg_key_text() + "Geometry";
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    // It may be that of a window outside the area.
    if (restoreGeometry(key.value(name).toByteArray()) && !isWindow() && !isMaximized()) move_near(pos());
}

void HOB_MDI_SUB_WND::place(const QRect& geometry) {
    m_restore_geometry = false;
    if (is_tab()) return;
    if (isMaximized()) showNormal();
    resize(geometry.size());
    move(geometry.topLeft());
}

void HOB_MDI_SUB_WND::move_near(QPoint position) {
    const QRect available = isWindow() ? screen()->availableGeometry() : parentWidget()->rect();
    position.setX(
        std::clamp(position.x(), available.left(), std::max(available.left(), available.right() - width())));
    position.setY(
        std::clamp(position.y(), available.top(), std::max(available.top(), available.bottom() - height())));
    move(position);
}

void HOB_MDI_SUB_WND::closeEvent(QCloseEvent* event) {
    if (HOB_FRAME_WND* window = get_frame_wnd();
        window && window->get_detached() && HOB_FRAME_WND::is_layout_stored())
        CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS)
            .set_value(window->get_reg_key_text() + "Geometry", saveGeometry());
    QMdiSubWindow::closeEvent(event);
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main || !event->isAccepted()) return;
    main->remove_from_detached_list(this);
    main->remove_from_window_mru(this);
    main->enable_save_all_action(false);
}

void HOB_MDI_SUB_WND::changeEvent(QEvent* event) {
    QMdiSubWindow::changeEvent(event);
    if (HOB_FRAME_WND* window = get_frame_wnd()) window->change_event(event);
}

// A document behind another tab comes back with the keyboard where it was, not in the next control.
bool HOB_MDI_SUB_WND::focusNextPrevChild(bool next) {
    return isVisible() && QMdiSubWindow::focusNextPrevChild(next);
}

void HOB_MDI_SUB_WND::focusInEvent(QFocusEvent* event) {
    QMdiSubWindow::focusInEvent(event);
    if (event->reason() == Qt::MouseFocusReason) // no move by keys
        QMetaObject::invokeMethod(this, &HOB_MDI_SUB_WND::hand_on_keyboard, Qt::QueuedConnection);
}

// After a click beside all controls, or when the document comes back, Qt gives the keyboard to what had it
// before. Where that is gone, as a text in a cell, it stays with this frame, is lost, or goes to what is out
// of sight.
void HOB_MDI_SUB_WND::hand_on_keyboard() {
    HOB_FRAME_WND* document = get_frame_wnd();
    if (!document || !document->isVisible()) return;
    const QWidget* focused = window()->focusWidget();
    const bool is_lost = focused ? document->isAncestorOf(focused) && !focused->isVisible()
                                 : windowState().testFlag(Qt::WindowActive);
    if (is_lost || focused == this) document->focus_document();
}
