#pragma once

#include <QByteArray>
#include <QDataStream>
#include <QMetaType>
#include <QObject>
#include <QString>

class HOB_FRAME_MGR;
class HOB_FRAME_WND;

// What is needed to open one tool window again.
class HOB_SAVED_WINDOW : public QObject {
    Q_OBJECT

public:
    HOB_SAVED_WINDOW() = default;
    explicit HOB_SAVED_WINDOW(HOB_FRAME_WND* window);
    HOB_SAVED_WINDOW(const HOB_SAVED_WINDOW& other);
    HOB_SAVED_WINDOW& operator=(const HOB_SAVED_WINDOW& other);

    // Text form of the window's class id.
    QString get_class_id() const { return m_class_id; }
    // Empty for a window without a file.
    QString get_recent_file_path() const { return m_recent_file_path; }
    // Whether the file is one of those that a workspace reopens by themselves.
    bool get_open_project_file() const { return m_open_project_file; }
    bool get_detached() const { return m_detached; }
    QByteArray get_saved_state() const { return m_saved_state; }
    QByteArray get_saved_geometry() const { return m_saved_geometry; }

    // Opens the window; null when that is not possible.
    HOB_FRAME_WND* restore_state(HOB_FRAME_MGR* mgr);

private:
    friend QDataStream& operator<<(QDataStream& stream, const HOB_SAVED_WINDOW& window);
    friend QDataStream& operator>>(QDataStream& stream, HOB_SAVED_WINDOW& window);

    QString m_class_id;
    QString m_recent_file_path;
    bool m_open_project_file = false;
    bool m_detached = false;
    QByteArray m_saved_state;
    QByteArray m_saved_geometry;
};

QDataStream& operator<<(QDataStream& stream, const HOB_SAVED_WINDOW& window);
QDataStream& operator>>(QDataStream& stream, HOB_SAVED_WINDOW& window);

Q_DECLARE_METATYPE(HOB_SAVED_WINDOW)
