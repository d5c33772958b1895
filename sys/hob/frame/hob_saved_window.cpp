/*
 * Keeps what is needed to make a frame window again: its class, file, detached flag, state and
 * geometry. The constructor copies these values out of a live window and holds no pointer to it,
 * so they can outlast it and travel through a data stream. restore_state() hands them to the frame
 * manager, which makes the new window.
 */
#include "hob_saved_window.h"

#include "hob_frame_info.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"

HOB_SAVED_WINDOW::HOB_SAVED_WINDOW(HOB_FRAME_WND* window) {
    if (!window) return;
    m_class_id = QString::fromStdString(fio_clsid_to_str(window->get_clsid()));
    m_detached = window->get_detached();
    window->set_state_object_name();
    m_saved_state = window->saveState(0);
    // The geometry is that of the widget around the window, not of the window itself.
    if (window->parentWidget()) m_saved_geometry = window->parentWidget()->saveGeometry();
    const HOB_FRAME_INFO* info = window->get_frame_info();
    if (!info || !info->can_do_file_open()) return;
    m_recent_file_path = window->get_qstring_filepath();
    m_open_project_file =
        info->can_do_add_file_to_project() && !info->get_singleton() && !m_recent_file_path.isEmpty();
}

// A QObject cannot be copied, so the base starts afresh and only the saved values are taken over.
HOB_SAVED_WINDOW::HOB_SAVED_WINDOW(const HOB_SAVED_WINDOW& other)
    : QObject() {
    *this = other;
}

HOB_SAVED_WINDOW& HOB_SAVED_WINDOW::operator=(const HOB_SAVED_WINDOW& other) {
    m_class_id = other.m_class_id;
    m_recent_file_path = other.m_recent_file_path;
    m_open_project_file = other.m_open_project_file;
    m_detached = other.m_detached;
    m_saved_state = other.m_saved_state;
    m_saved_geometry = other.m_saved_geometry;
    return *this;
}

HOB_FRAME_WND* HOB_SAVED_WINDOW::restore_state(HOB_FRAME_MGR* mgr) {
    GUID clsid = FIO_CLSID_NULL;
    if (!mgr || !fio_str_to_clsid(m_class_id.toStdString(), &clsid)) return nullptr;
    return mgr->create_restored(clsid, m_recent_file_path, m_detached, m_saved_state, m_saved_geometry);
}

// No field names or version are written: operator>> must read the same fields in the same order.
QDataStream& operator<<(QDataStream& stream, const HOB_SAVED_WINDOW& window) {
    return stream << window.m_class_id << window.m_recent_file_path << window.m_open_project_file
                  << window.m_detached << window.m_saved_state << window.m_saved_geometry;
}

QDataStream& operator>>(QDataStream& stream, HOB_SAVED_WINDOW& window) {
    return stream >> window.m_class_id >> window.m_recent_file_path >> window.m_open_project_file >>
           window.m_detached >> window.m_saved_state >> window.m_saved_geometry;
}
