/*
 * Remembers a named set of windows and files, and opens and closes them again. Saved windows and
 * file paths are the lasting part, which the stream operators write and read. The windows opened
 * from them are tracked apart, through guarded pointers, and are neither stored nor copied.
 * Restoring goes through the frame manager; closing works on the tracked windows.
 */
#include "hob_workspace.h"

#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"

#include <memory>
#include <vector>
#include <zyl_fio.h>

HOB_WORKSPACE::HOB_WORKSPACE(const QString& name)
    : m_name(name) {}

HOB_WORKSPACE::HOB_WORKSPACE(const QString& name, const QList<HOB_SAVED_WINDOW*>& windows,
                             const QList<QString>& files)
    : m_name(name)
    , m_saved_windows(windows)
    , m_saved_files(files) {}

HOB_WORKSPACE::HOB_WORKSPACE(const HOB_WORKSPACE& other)
    : QObject() {
    *this = other;
}

// The list of saved windows is copied as pointers, so both workspaces then refer to the same
// objects. The open windows stay with the workspace that opened them.
HOB_WORKSPACE& HOB_WORKSPACE::operator=(const HOB_WORKSPACE& other) {
    m_name = other.m_name;
    m_saved_windows = other.m_saved_windows;
    m_saved_files = other.m_saved_files;
    return *this;
}

QList<QWidget*> HOB_WORKSPACE::get_open_windows() const {
    QList<QWidget*> windows;
    // A QPointer turns null when its window is destroyed, so windows closed in the meantime drop
    // out here.
    for (const QPointer<QWidget>& window : m_open_windows)
        if (window) windows.append(window);
    return windows;
}

void HOB_WORKSPACE::add_saved_window(HOB_SAVED_WINDOW* saved) {
    if (!saved) return;
    m_saved_windows.append(saved);
    // Such a window counts twice: restore_workspace() brings it back as a window, restore_files()
    // by its path alone.
    if (saved->get_open_project_file()) m_saved_files.append(saved->get_recent_file_path());
}

void HOB_WORKSPACE::add_saved_window(HOB_FRAME_WND* window) {
    add_saved_window(new HOB_SAVED_WINDOW(window));
}

void HOB_WORKSPACE::restore_workspace(HOB_FRAME_MGR* mgr) {
    if (!mgr) return;
    // Windows that cannot be made again are passed over. Those that can are added to the ones
    // tracked already.
    for (HOB_SAVED_WINDOW* saved : std::as_const(m_saved_windows))
        if (HOB_FRAME_WND* window = saved->restore_state(mgr)) m_open_windows.append(window);
}

void HOB_WORKSPACE::restore_files(HOB_FRAME_MGR* mgr) {
    if (!mgr) return;
    for (const QString& file : std::as_const(m_saved_files)) {
        // The file may have been removed since it was saved.
        if (!FIO_FILE_SYSTEM::exists(file.toStdString())) continue;
        if (HOB_FRAME_WND* window = mgr->open_frame_with_file(file, false, false))
            m_open_windows.append(window);
    }
}

void HOB_WORKSPACE::close_active_workspace() {
    // A copy: closing a window may let others go.
    const QList<QPointer<QWidget>> windows = m_open_windows;
    // Each pointer is tested when its turn comes, since closing an earlier window may have
    // destroyed this one. The cast gives null for a null pointer, and the second test then skips
    // it.
    for (const QPointer<QWidget>& window : windows) {
        auto* tool = qobject_cast<HOB_FRAME_WND*>(window);
        if (tool && tool->parentWidget())
            tool->on_close_action(); // with the frame around it
        else if (window)
            window->close();
    }
}

QDataStream& operator<<(QDataStream& stream, const HOB_WORKSPACE& workspace) {
    // The count is written as quint32, because read_elements() reads 32 bits whatever the size
    // type of the list.
    stream << workspace.m_name << workspace.m_saved_files << quint32(workspace.m_saved_windows.size());
    for (const HOB_SAVED_WINDOW* saved : workspace.m_saved_windows)
        stream << *saved;
    return stream;
}

// A stored count may be anything. Elements are read one by one and only while there is data; Qt's own reader
// would make room for all of them first.
template <class ELEMENT, class READ>
static std::vector<ELEMENT> read_elements(QDataStream& stream, const READ& read) {
    quint32 count = 0;
    stream >> count;
    std::vector<ELEMENT> elements;
    // With a count of 1000 but data for three elements, the fourth read sets the status and ends
    // the loop. That incomplete element is in the result too, so callers must check the status
    // before they use it.
    while (elements.size() < count && stream.status() == QDataStream::Ok)
        elements.push_back(read());
    return elements;
}

QDataStream& operator>>(QDataStream& stream, HOB_WORKSPACE& workspace) {
    QString name;
    stream >> name;
    const auto files = read_elements<QString>(stream, [&stream] {
        QString file;
        stream >> file;
        return file;
    });
    auto windows = read_elements<std::unique_ptr<HOB_SAVED_WINDOW>>(stream, [&stream] {
        auto window = std::make_unique<HOB_SAVED_WINDOW>();
        stream >> *window;
        return window;
    });
    // Up to here only local variables were filled: a broken stream leaves the workspace as it was,
    // and the unique pointers free the windows read so far.
    if (stream.status() != QDataStream::Ok) return stream;
    workspace.m_name = name;
    workspace.m_saved_files = QList<QString>(files.begin(), files.end());
    workspace.m_saved_windows.clear();
    for (auto& window : windows)
        workspace.m_saved_windows.append(window.release());
    return stream;
}
