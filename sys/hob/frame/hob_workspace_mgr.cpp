/*
 * Keeps workspaces by name and brings one back through the frame manager, either its windows or
 * its files. The workspace used last becomes the active one. Workspaces are held by pointer, so a
 * copy of the manager refers to the same ones.
 */
#include "hob_workspace_mgr.h"

HOB_WORKSPACE_MGR::HOB_WORKSPACE_MGR(HOB_FRAME_MGR* mgr, const QMap<QString, HOB_WORKSPACE*>& workspaces)
    : m_workspaces(workspaces)
    , m_frame_mgr(mgr) {}

HOB_WORKSPACE_MGR::HOB_WORKSPACE_MGR(const HOB_WORKSPACE_MGR& other)
    : QObject() {
    *this = other;
}

HOB_WORKSPACE_MGR& HOB_WORKSPACE_MGR::operator=(const HOB_WORKSPACE_MGR& other) {
    m_workspaces = other.m_workspaces;
    m_active_workspace = other.m_active_workspace;
    m_frame_mgr = other.m_frame_mgr;
    return *this;
}

void HOB_WORKSPACE_MGR::add_workspace(HOB_WORKSPACE* workspace) {
    // A workspace with a name already in the map takes the place of the former one.
    if (workspace && !workspace->get_workspace_name().isEmpty())
        m_workspaces[workspace->get_workspace_name()] = workspace;
}

void HOB_WORKSPACE_MGR::restore_workspace(const QString& name) {
    // value() gives null for an unknown name and adds nothing to the map; the active workspace
    // then stays as it is.
    HOB_WORKSPACE* workspace = m_workspaces.value(name);
    if (!workspace) return;
    workspace->restore_workspace(m_frame_mgr);
    m_active_workspace = workspace;
}

void HOB_WORKSPACE_MGR::restore_files(const QString& name) {
    HOB_WORKSPACE* workspace = m_workspaces.value(name);
    if (!workspace) return;
    workspace->restore_files(m_frame_mgr);
    m_active_workspace = workspace;
}

void HOB_WORKSPACE_MGR::save_current_workspace(const QString&) {}

HOB_WORKSPACE_MGR::operator QVariant() const {
    // The variant holds a copy, which is why this QObject has a copy constructor.
    return QVariant::fromValue(*this);
}

QDataStream& operator<<(QDataStream& stream, const HOB_WORKSPACE_MGR&) {
    return stream;
}

QDataStream& operator>>(QDataStream& stream, HOB_WORKSPACE_MGR&) {
    return stream;
}
