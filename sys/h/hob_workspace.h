#pragma once

#include "hob_saved_window.h"

#include <QList>
#include <QPointer>
#include <QWidget>

// A named set of tool windows and files that can be opened again. The saved windows are not owned.
class HOB_WORKSPACE : public QObject {
    Q_OBJECT

public:
    explicit HOB_WORKSPACE(const QString& name = {});
    HOB_WORKSPACE(const QString& name, const QList<HOB_SAVED_WINDOW*>& windows, const QList<QString>& files);
    // A copy starts without open windows; assignment keeps those of the target.
    HOB_WORKSPACE(const HOB_WORKSPACE& other);
    HOB_WORKSPACE& operator=(const HOB_WORKSPACE& other);

    QString get_workspace_name() const { return m_name; }
    QList<HOB_SAVED_WINDOW*> get_saved_windows() const { return m_saved_windows; }
    QList<QString> get_saved_files() const { return m_saved_files; }
    // The windows that the workspace opened and that are still there.
    QList<QWidget*> get_open_windows() const;

    // Null is ignored.
    void add_saved_window(HOB_SAVED_WINDOW* saved);
    void add_saved_window(HOB_FRAME_WND* window);

    void restore_workspace(HOB_FRAME_MGR* mgr);
    void restore_files(HOB_FRAME_MGR* mgr);
    // Asks every window that the workspace opened to close.
    void close_active_workspace();

private:
    friend QDataStream& operator<<(QDataStream& stream, const HOB_WORKSPACE& workspace);
    friend QDataStream& operator>>(QDataStream& stream, HOB_WORKSPACE& workspace);

    QString m_name;
    QList<HOB_SAVED_WINDOW*> m_saved_windows;
    QList<QString> m_saved_files;
    QList<QPointer<QWidget>> m_open_windows;
};

QDataStream& operator<<(QDataStream& stream, const HOB_WORKSPACE& workspace);
// A damaged stream leaves the workspace as it was.
QDataStream& operator>>(QDataStream& stream, HOB_WORKSPACE& workspace);

Q_DECLARE_METATYPE(HOB_WORKSPACE)
