#pragma once

#include "hob_workspace.h"

#include <QMap>
#include <QVariant>

// The named workspaces of the shell, none of them owned, and the one opened last.
class HOB_WORKSPACE_MGR : public QObject {
    Q_OBJECT

public:
    explicit HOB_WORKSPACE_MGR(HOB_FRAME_MGR* mgr = nullptr,
                               const QMap<QString, HOB_WORKSPACE*>& workspaces = {});
    HOB_WORKSPACE_MGR(const HOB_WORKSPACE_MGR& other);
    HOB_WORKSPACE_MGR& operator=(const HOB_WORKSPACE_MGR& other);

    void set_frame_mgr(HOB_FRAME_MGR* mgr) { m_frame_mgr = mgr; }
    QMap<QString, HOB_WORKSPACE*> get_workspace_map() const { return m_workspaces; }
    HOB_WORKSPACE* get_active_workspace() const { return m_active_workspace; }

    // Replaces a workspace of the same name; null and an empty name are ignored.
    void add_workspace(HOB_WORKSPACE* workspace);
    // Unknown names change nothing.
    void restore_workspace(const QString& name);
    void restore_files(const QString& name);
    // Stores nothing.
    void save_current_workspace(const QString& name);

    operator QVariant() const;

private:
    QMap<QString, HOB_WORKSPACE*> m_workspaces;
    HOB_WORKSPACE* m_active_workspace = nullptr;
    HOB_FRAME_MGR* m_frame_mgr;
};

// A manager lives in one process only: these write and read nothing.
QDataStream& operator<<(QDataStream& stream, const HOB_WORKSPACE_MGR& mgr);
QDataStream& operator>>(QDataStream& stream, HOB_WORKSPACE_MGR& mgr);

Q_DECLARE_METATYPE(HOB_WORKSPACE_MGR)
