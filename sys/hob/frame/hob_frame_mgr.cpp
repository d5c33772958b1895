/*
 * Finds the kind of window for a class id, file type, file or program name in one static table,
 * and lists the windows that are open. It also lets go of a tool's library after its window is
 * gone: the destroyed window's object name carries the library's name through a queued signal to
 * the unloading. Callers get pointers into the table and don't own them.
 */
#include "hob_frame_mgr.h"

#include "hob_app.h"
#include "hob_frame_wnd.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project.h"

#include <kyo_proj.h>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <zyl_gen.h>
#include <zyl_msg.h>
#include <zyl_thr.h>

HOB_FRAME_MGR::HOB_FRAME_MGR() {
    // Queued: a window's destruction has to finish before its library is let go.
    connect(this, &HOB_FRAME_MGR::unload_dll_signal, this, &HOB_FRAME_MGR::unload_dll, Qt::QueuedConnection);
}

HOB_FRAME_MGR::~HOB_FRAME_MGR() = default;

HOB_FRAME_MGR* HOB_FRAME_MGR::get_frame_mgr() {
    HOB_APP* app = hob_get_app();
    if (!app) MSG_INTERNAL_ERROR("no app", "HOB");
    return app->get_frame_wnd_mgr();
}

namespace {

// The first match in table order wins, which matters where several rows share a value.
template <class MATCH> HOB_FRAME_INFO* find_info(MATCH matches) {
    for (int i = 0; i < HOB_FRAME_MGR::get_size(); ++i)
        if (HOB_FRAME_INFO* info = HOB_FRAME_MGR::get_frame_info_order(i); matches(*info)) return info;
    return nullptr;
}

} // namespace

// The index isn't checked; it has to lie between 0 and get_size() - 1.
HOB_FRAME_INFO* HOB_FRAME_MGR::get_frame_info_order(int index) {
    return &m_info_list[index];
}

HOB_FRAME_INFO* HOB_FRAME_MGR::get_frame_info(const GUID& clsid) const {
    return find_info([&](const HOB_FRAME_INFO& info) { return info.get_clsid() == clsid; });
}

HOB_FRAME_INFO* HOB_FRAME_MGR::get_frame_info(FIO_FILE_TYPE type) const {
    return find_info([&](const HOB_FRAME_INFO& info) { return info.get_file_type() == type; });
}

HOB_FRAME_INFO* HOB_FRAME_MGR::get_frame_info(const QString& file) const {
    const FIO_FILE_TYPE type = fio_get_file_type(file.toStdString());
    // Rows without a file type hold FIO_FILE_TYPE_NONE too, so a search for it could return one of
    // them for an unknown file.
    return type == FIO_FILE_TYPE_NONE ? nullptr : get_frame_info(type);
}

// Falls back to the text row for files without a row of their own; null if the table has no text
// row either.
HOB_FRAME_INFO* HOB_FRAME_MGR::get_tool(const QString& file, bool as_text) const {
    HOB_FRAME_INFO* info = as_text ? nullptr : get_frame_info(file);
    return info ? info : get_frame_info(FIO_FILE_TYPE_TEXT);
}

HOB_FRAME_INFO* HOB_FRAME_MGR::get_frame_info_from_app_name(const std::string& app_name) const {
    return find_info([&](const HOB_FRAME_INFO& info) {
        return gen_ascii_stricmp(info.get_app_name().c_str(), app_name.c_str()) == 0;
    });
}

std::vector<GUID>
HOB_FRAME_MGR::get_targets_supporting_locate(MSG_GEN_LOC_OBJ::BASE_OBJ_TYPES_ENUM mask) const {
    std::vector<GUID> clsids;
    // All bits of the mask have to be there: for a mask of 6, types of 7 match and types of 4
    // don't. A mask of 0 matches every row.
    for (const HOB_FRAME_INFO& info : m_info_list)
        if ((info.get_locate_types() & mask) == mask) clsids.push_back(info.get_clsid());
    return clsids;
}

bool HOB_FRAME_MGR::find_open_file(const QString& path, bool activate, bool* is_read) {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    return main && main->find_open_file(path, activate, is_read);
}

QList<HOB_FRAME_WND*> HOB_FRAME_MGR::get_opened_frame_wnd_list(const GUID& clsid) {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    return main ? main->get_opened_frame_wnd_list(clsid) : QList<HOB_FRAME_WND*>();
}

QList<HOB_FRAME_WND*> HOB_FRAME_MGR::get_opened_frame_wnd_list(const std::string& server_name) {
    QList<HOB_FRAME_WND*> windows;
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main) return windows;
    const auto add = [&](HOB_FRAME_WND* window) {
        const HOB_FRAME_INFO* info = window ? window->get_frame_info() : nullptr;
        if (info && info->get_server_name() == server_name) windows.append(window);
    };
    // A copy, so that adding the attached windows below leaves the main window's own list alone.
    QList<QMdiSubWindow*> subs = *main->get_detached_list();
    if (main->get_mdi_area()) subs += main->get_mdi_area()->subWindowList();
    for (const QMdiSubWindow* sub : std::as_const(subs))
        add(qobject_cast<HOB_FRAME_WND*>(sub->widget()));
    // The main window can be a tool's window itself and passes the same test as the others.
    add(main);
    return windows;
}

void HOB_FRAME_MGR::add_file_to_project(const QString& file) {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (project && !project->add_file(file.toStdString())) HOB_PRJ_UI_MGR::tell_unsaved_settings();
}

void HOB_FRAME_MGR::frame_wnd_destroyed(QObject* object) {
    // Only the QObject part of the window is left by now, but its name can still be read.
    // create_frame_wnd set it to the library's name.
    emit unload_dll_signal(object->objectName());
}

void HOB_FRAME_MGR::unload_dll(const QString& name) {
    hob_unload_dll(name);
}

void hob_unload_dll(const QString& name) {
    const std::string library = name.toStdString();
    if (library.empty() || !thr_drl_is_loaded(library.c_str())) return;
    // Loading once more is the way to its handle.
    const THR_DRL_HANDLE handle = thr_drl_load(library.c_str());
    // One release is for the load just above, the other for the one made when the window was
    // created. With two windows of a library open, the count goes from 2 to 3 and then to 1, so
    // the library stays for the second window.
    thr_drl_unload(handle);
    thr_drl_unload(handle);
}

void hob_create_new_frame_wnd_by_clsid(const GUID& clsid, bool detached) {
    if (HOB_APP* app = hob_get_app()) app->get_frame_wnd_mgr()->create_new(clsid, detached);
}

void hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE type, bool detached) {
    if (HOB_APP* app = hob_get_app()) app->get_frame_wnd_mgr()->create_new(type, detached);
}
