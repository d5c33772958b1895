#include "hob_mouse_click.h"

#include "hob_window_use.h"
#include "hob_windows.h"

#include <mivq_view.h>
#include <QApplication>
#include <QMouseEvent>
#include <QTimer>

HOB_MOUSE_CLICK::HOB_MOUSE_CLICK(QPoint point, QString view_name)
    : m_local_point(point)
    , m_global_point(point) {
    if (view_name.isEmpty()) return;
    m_target =
        hob_find_widget<QWidget>([&](const QWidget& widget) { return widget.objectName() == view_name; });
    if (!m_target)
        m_target = QApplication::widgetAt(m_global_point);
    else if (qobject_cast<MIVQ_VIEW*>(m_target))
        m_global_point = m_target->mapToGlobal(m_local_point);
}

void HOB_MOUSE_CLICK::mouse_press() {
    constexpr int HOLD = 2000; // milliseconds
    if (!m_target) {
        emit finished();
        return;
    }
    QTimer::singleShot(HOLD, this, &HOB_MOUSE_CLICK::mouse_release);
    QCursor::setPos(m_global_point);
    send(QEvent::MouseButtonPress, Qt::LeftButton);
}

void HOB_MOUSE_CLICK::mouse_release() {
    send(QEvent::MouseButtonRelease, Qt::NoButton);
    emit finished();
}

void HOB_MOUSE_CLICK::send(QEvent::Type type, Qt::MouseButtons buttons) {
    QCoreApplication::processEvents();
    if (!m_target) return; // closed by the press or by what was pending
    QMouseEvent event(type, m_local_point, m_global_point, Qt::LeftButton, buttons, Qt::NoModifier);
    if (type == QEvent::MouseButtonPress) hob_note_press(m_target);
    QCoreApplication::sendEvent(m_target, &event);
}
