/*
 * Makes tool windows in two layers. The inner create_frame_wnd loads the tool's library and calls
 * its factory; the outer one decides between attached and detached, wraps the window in a
 * sub-window and shows it. On top of these, new and restored windows get their document, and a
 * window whose document fails is closed again. Text kinds may go to the user's own editor instead,
 * and then no window comes back. A main window uses the inner layer alone.
 */
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_mdi_sub_wnd.h"
#include "hob_messages.h"
#include "tool_functions.h"

#include <gix_cfgq.h>
#include <mivq_wait_cursor.h>
#include <msg_failures.h>
#include <QFileInfo>
#include <QMdiArea>
#include <zyl_gen.h>
#include <zyl_thr.h>

// New windows: their library, their place, their document.

HOB_FW_STATE_ENUM HOB_FRAME_MGR::get_state(bool has_mdi_area, bool is_suite_gui, bool detached) {
    // The suite's states need both an area and the suite's program. With an area but another
    // program, a detached window gets HOB_FW_DETACHED.
    if (has_mdi_area && is_suite_gui) return detached ? HOB_FW_KETTRIC_DETACHED : HOB_FW_KETTRIC_ATTACHED;
    return detached ? HOB_FW_DETACHED : HOB_FW_ATTACHED;
}

// Null doesn't always mean failure: a singleton that is already open is brought to the front, and
// no new window is made. The library's load stays with the returned window until hob_unload_dll
// gives it back.
HOB_FRAME_WND* HOB_FRAME_MGR::create_frame_wnd(HOB_FW_STATE_ENUM state, HOB_FRAME_INFO* info, bool detached) {
    MSG_CHECK(info != NULL, "HOB");
    HOB_FRAME_WND* instance = info->get_singleton() ? info->get_singleton_instance() : nullptr;
    // An instance that is closed but still set doesn't count; the new window takes its place
    // below.
    if (instance && !instance->is_closed()) {
        instance->activate_window();
        return nullptr;
    }
    const std::string server = info->get_server_name();
    if (server.empty()) return nullptr;

    MIVQ_WAIT_CURSOR::begin();
    const THR_DRL_HANDLE library = thr_drl_load(server.c_str());
    MIVQ_WAIT_CURSOR::end();
    // A library file that isn't there gets the message about a missing tool; one that is there but
    // doesn't load gets the loader's error further down.
    if (!library && !info->is_installed()) {
        // The advice is for text kinds whose user has no executable editor set. It goes in front
        // of the tool's name, because the message continues after it with "is not part of this
        // installation".
        const bool can_choose_editor = fio_get_editor_type(info->get_file_type()) == FIO_EDITOR_TYPE_TEXT &&
                                       !QFileInfo(get_compatible_pte()).isExecutable();
        const std::string advice =
            can_choose_editor ? "Choose an editor of your own under Tools > Options. " : "";
        hob_tell_missing_tool((advice + info->get_app_name()).c_str());
        return nullptr;
    }
    if (!library) {
        hob_prompt(hob_msg_ohob_failed_to_load_library(thr_drl_get_error_data(), thr_drl_get_system_error()));
        return nullptr;
    }
    // The factory's name is built from the server's: abc has to export abc_create_frame_wnd. A
    // missing function and a factory that returns null end in the same message.
    auto* create = reinterpret_cast<HOB_CREATE_FRAME_WND*>(
        thr_drl_find_function(library, (server + "_create_frame_wnd").c_str()));
    MIVQ_WAIT_CURSOR::begin();
    HOB_FRAME_WND* window = create ? create(state, info) : nullptr;
    MIVQ_WAIT_CURSOR::end();
    if (!window) {
        hob_prompt(hob_msg_ohob_failed_to_create_frame(info->get_app_name().c_str()));
        // No window will be destroyed later to release this load, so it is given back here.
        thr_drl_unload(library);
        return nullptr;
    }
    window->set_detached(detached || info->get_detached());
    if (info->get_singleton()) info->set_singleton_instance(window);
    return window;
}

namespace {

// Whether the tool's windows open detached: as the user left or chose it, else as the row says.
bool get_detached_choice(const HOB_FRAME_INFO& info, bool detached) {
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    const QString singleton = hob_singleton_detach_state_key(QString::fromStdString(info.get_server_name()));
    // For a singleton, the stored state comes before the general choice for the tool. A stored
    // false beats a true argument in both cases.
    if (info.get_singleton() && key.contains(singleton)) return key.value(singleton).toBool();
    const QString name = hob_detach_on_opening_key(info.get_app_name());
    return key.contains(name) ? key.value(name).toBool() : detached || info.get_detached();
}

} // namespace

// With keep_given_state the caller's choice stands, as for a restored workspace; otherwise the
// stored one may replace it. The window belongs to its sub-window, so callers get rid of it with
// on_close_action and not with delete.
HOB_FRAME_WND* HOB_FRAME_MGR::create_frame_wnd(HOB_FRAME_INFO* info, bool detached, bool keep_given_state) {
    if (!info) MSG_INTERNAL_ERROR("bad info parameter", "HOB");
    if (!keep_given_state) detached = get_detached_choice(*info, detached);
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main) return nullptr;
    QMdiArea* area = main->get_mdi_area();
    HOB_FRAME_WND* window =
        create_frame_wnd(get_state(area, gen_get_is_kettric_exe(), detached), info, detached);
    if (!window) return nullptr;
    connect(window, &HOB_FRAME_WND::modified, main, &HOB_FRAME_WND::on_modified_frame_wnd);

    auto* sub = new HOB_MDI_SUB_WND;
    // Makes the sub-window the parent; create_new_geometry finds it that way.
    sub->setWidget(window);
    sub->setWindowIcon(window->windowIcon()); // else it has the program's
    // frame_wnd_destroyed reads this name to know which library to let go, so it has to be the
    // server name.
    sub->setObjectName(QString::fromStdString(info->get_server_name()));
    // Without this, closing would only hide the sub-window, and its destroyed signal, which leads
    // to the unloading, would not come.
    sub->setAttribute(Qt::WA_DeleteOnClose);
    connect(sub, &QObject::destroyed, this, &HOB_FRAME_MGR::frame_wnd_destroyed);
    // Titles, shortcuts and geometry depend on this order.
    if (!area || detached) {
        main->add_to_detached_list(sub);
        // Without an area the window is detached even if nobody asked for it, so the flag set at
        // creation may be out of date.
        window->set_detached(true);
        window->detach_window();
    } else {
        area->addSubWindow(sub);
        window->attach_window();
    }
    if (window->initially_shown()) {
        sub->show();
        window->focus_document();
    }
    return window;
}

HOB_FRAME_WND* HOB_FRAME_MGR::create_main(const GUID& clsid) {
    const HOB_FW_STATE_ENUM state = gen_get_is_kettric_exe() ? HOB_FW_KETTRIC_MAIN : HOB_FW_MAIN;
    HOB_FRAME_WND* window = create_frame_wnd(state, get_frame_info(clsid), true);
    if (!window || window->new_file()) return window;
    // A main window has no sub-window that owns it, so it is deleted directly.
    delete window;
    return nullptr;
}

HOB_FRAME_WND* HOB_FRAME_MGR::create_main(FIO_FILE_TYPE type) {
    const HOB_FRAME_INFO* info = get_frame_info(type);
    return create_main(info ? info->get_clsid() : FIO_CLSID_NULL);
}

HOB_FRAME_WND* HOB_FRAME_MGR::create_document(HOB_FRAME_INFO* info, bool detached) {
    MSG_CHECK(info != NULL, "HOB");
    // The untitled name uses up a number and goes to the external editor. Null here means that
    // this editor has started, or that the user declined the program's own.
    if (use_external_text_editor(info) && !needs_own_text_editor(info->get_untitled())) return nullptr;
    HOB_FRAME_WND* window = create_frame_wnd(info, detached, false);
    if (!window) return nullptr;
    if (!window->new_file()) {
        MSG_FAILURES::add("Can't make a new document: " + info->get_app_name());
        window->on_close_action();
        return nullptr;
    }
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->update_mru_window(window);
    window->activate_window();
    return window;
}

// Launches the editor as part of the answer. It is true only if the launch fails and the user then
// agrees to the program's own editor; after a successful launch nothing is asked.
bool HOB_FRAME_MGR::needs_own_text_editor(const std::string& file) const {
    return !launch_external_text_editor(file, false) &&
           hob_prompt(hob_msg_ynhob_cant_launch_external_editor()) == MSG_PROMPT::MSG_VALUE_YES;
}

void HOB_FRAME_MGR::create_new(HOB_FRAME_INFO* info, bool detached) {
    create_document(info, detached);
}

void HOB_FRAME_MGR::create_new(FIO_FILE_TYPE type, bool detached) {
    if (type == FIO_FILE_TYPE_NONE) return;
    if (HOB_FRAME_INFO* info = get_frame_info(type)) create_document(info, detached);
}

void HOB_FRAME_MGR::create_new(const GUID& clsid, bool detached) {
    if (clsid == FIO_CLSID_NULL) return;
    if (HOB_FRAME_INFO* info = get_frame_info(clsid)) create_document(info, detached);
}

void HOB_FRAME_MGR::create_new_geometry(const GUID& clsid, int width, int height, int x, int y) {
    HOB_FRAME_INFO* info = clsid == FIO_CLSID_NULL ? nullptr : get_frame_info(clsid);
    const HOB_FRAME_WND* window = info ? create_document(info, false) : nullptr;
    auto* sub = window ? qobject_cast<HOB_MDI_SUB_WND*>(window->parentWidget()) : nullptr;
    // Width and height come first in the parameters, but QRect takes the position first.
    if (sub) sub->place(QRect(x, y, width, height));
}

HOB_FRAME_WND* HOB_FRAME_MGR::create_restored(const GUID& clsid, const QString& path, bool detached,
                                              const QByteArray& state, const QByteArray& geometry) {
    // A workspace may come from another installation.
    HOB_FRAME_INFO* info = clsid == FIO_CLSID_NULL ? nullptr : get_frame_info(clsid);
    if (!info) return nullptr;
    if (use_external_text_editor(info) && !needs_own_text_editor(path.toStdString())) return nullptr;
    HOB_FRAME_WND* window = create_frame_wnd(info, detached, true);
    if (!window) return nullptr;
    // An empty path stands for a window that had no file and gets a new document.
    if (!(path.isEmpty() ? window->new_file() : window->open_file(path))) {
        window->on_close_action();
        return nullptr;
    }
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->update_mru_window(window);
    // Comes last, when the window has its place and its document.
    window->restore_window(detached, state, geometry);
    return window;
}
