#pragma once

#include <QEvent>
#include <QPoint>
#include <QPointer>
#include <QString>
#include <QWidget>

// A click of the left mouse button on the view with that object name, or on what lies under the point of the
// screen when there is no such view. Without a name it does nothing.
class HOB_MOUSE_CLICK : public QObject {
    Q_OBJECT

public:
    HOB_MOUSE_CLICK(QPoint point, QString view_name);

signals:
    void finished();

public slots:
    // The release follows by itself.
    void mouse_press();
    void mouse_release();

private:
    void send(QEvent::Type type, Qt::MouseButtons buttons);

    QPoint m_local_point;
    QPoint m_global_point;
    QPointer<QWidget> m_target;
};
