#include "hob_file_menu.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project.h"
#include "hob_window_use.h"

#include <algorithm>
#include <gix_cfgq.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <map>
#include <mivq_prompt_dlg.h>
#include <msg_failures.h>
#include <ogh_control_gui.h>
#include <QApplication>
#include <QCloseEvent>
#include <QDialog>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QWindow>
#include <zyl_gen.h>

// Closing and saving the windows of a main window.

namespace {

// Windows close others and ask questions meanwhile: none of a list may be used without a look whether it is
// there.
QList<QPointer<QMdiSubWindow>> guard(const QList<QMdiSubWindow*>& list) {
    return {list.begin(), list.end()};
}

// Whether a dialog of the window waits for its answer. Questions don't tell which window asks them.
bool has_open_dialog(const QWidget& window) {
    const auto is_waiting = [](const QWidget* dialog) {
        return dialog && dialog->isModal() && dialog->isVisible();
    };
    return std::ranges::any_of(window.findChildren<QDialog*>(), is_waiting) ||
           std::ranges::any_of(QApplication::topLevelWidgets(), [&](const QWidget* widget) {
               return is_waiting(qobject_cast<const MIVQ_PROMPT_DLG*>(widget));
           });
}

// While a window asks whether it may close, Qt takes the next wish to close it for granted: whoever chose
// Exit and then clicks the cross would lose what the question is about.
class NO_SECOND_CLOSE : public QObject {
public:
    explicit NO_SECOND_CLOSE(const QWidget& widget) {
        if (QWindow* window = widget.window()->windowHandle()) window->installEventFilter(this);
    }

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::Close) return false;
        event->ignore();
        return true;
    }
};

} // namespace

void HOB_FRAME_WND::closeEvent(QCloseEvent* event) {
    // What opened the dialog goes on after it and needs the window. Only scripts get here meanwhile.
    if (has_open_dialog(*this)) {
        MSG_FAILURES::add("The window waits for the answer to a dialog.");
        event->ignore();
        return;
    }
    const NO_SECOND_CLOSE guard_questions(*this);
    save_dockable_windows_state();
    if (is_main_window() ? can_close_main_window() : save_modified(true)) {
        save_state();
        // The start screen outlives the other windows, but not the program.
        for (const QPointer<QMdiSubWindow>& sub : guard(m_detached_list))
            if (sub) sub->close();
        m_closed = true;
        hob_forget_window_use(this); // when it is destroyed, nobody knows who closed it
        MIVQ_MAIN_WINDOW::closeEvent(event);
    } else {
        event->ignore();
    }
    save_subsystem_dockable_windows_state();
}

bool HOB_FRAME_WND::can_close_main_window() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (project || is_kettric_window()) // a tool by itself leaves the suite its last one
        CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS)
            .set_value(CFGQ_HOB_CURRENT_PROJECT,
                       project ? QString::fromStdString(project->get_project_file().fullpath()) : QString());
    if (flow_is_active()) {
        hob_prompt(hob_msg_ohob_stop_current_flow());
        return false;
    }
    if (!m_detached_list.isEmpty() &&
        hob_prompt(hob_msg_ynhob_closing_all_wnds()) != MSG_PROMPT::MSG_VALUE_YES)
        return false;
    if (hob_project_is_open() && close_all_windows(FIO_CLSID_NULL) && on_close_project_action()) return true;
    return !hob_project_is_open() && save_modified(true) && close_all_windows(FIO_CLSID_NULL);
}

void HOB_FRAME_WND::exit_action() {
    if (is_main_window())
        close();
    else
        on_close_action();
}

bool HOB_FRAME_WND::close_all_windows(GUID clsid) {
    const HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main) return true;
    QList<QMdiSubWindow*> windows = main->m_detached_list;
    if (main->get_mdi_area()) windows += main->get_mdi_area()->subWindowList();
    return close_all_in_list(windows, m_detached ? qobject_cast<QMdiSubWindow*>(parentWidget()) : nullptr,
                             clsid);
}

bool HOB_FRAME_WND::close_all_in_list(QList<QMdiSubWindow*> list, QMdiSubWindow* except, GUID clsid) {
    constexpr GUID START_SCREEN = MIV_CLSID_SSCQ_DEFAULT_DOC;
    const QString name = QString::fromStdString(gen_get_module_filename()) +
                         QLatin1String(CFGQ_PJM_CLOSE_WELCOME_SCREEN_AFTER_PROJECT_LOAD);
    const bool close_start_screen =
        clsid == START_SCREEN && CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(name, false).toBool();
    QList<QPointer<HOB_FRAME_WND>> windows;
    for (const QMdiSubWindow* sub : list) {
        auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        if (window && sub != except && (window->m_clsid != START_SCREEN || close_start_screen))
            windows.append(window);
    }
    // All answer before one closes, as Cancel keeps also what was given up before it. While one asks, others
    // may change and have to answer again.
    std::map<const HOB_FRAME_WND*, bool> given_up;
    const auto find_next = [&] {
        return std::ranges::find_if(windows, [&](const QPointer<HOB_FRAME_WND>& window) {
            return window && (!given_up.contains(window) || given_up[window] < window->isWindowModified());
        });
    };
    for (auto next = find_next(); next != windows.end(); next = find_next()) {
        if (!(*next)->save_modified(true)) return false;
        if (*next) given_up[*next] = (*next)->isWindowModified();
    }
    for (const QPointer<HOB_FRAME_WND>& window : windows) {
        if (!window) continue;
        window->m_closed = true; // it asks no more
        if (window->parentWidget()->close()) continue;
        if (window) window->m_closed = false;
        return false;
    }
    return true;
}

void HOB_FRAME_WND::save_all_action() {
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->save_all_windows(false);
    PROJ_PROJECT_BASE* project = hob_project_is_open() ? hob_get_current_project() : nullptr;
    if (!project) return;
    OGH_CONTROL_GUI::setup_assignment(true);
    if (!project->save()) HOB_PRJ_UI_MGR::tell_unsaved_settings();
}

bool HOB_FRAME_WND::save_all_in_list(const QList<QMdiSubWindow*>& list, bool ask) {
    bool saved = true;
    for (const QPointer<QMdiSubWindow>& sub : guard(list)) {
        auto* window = sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
        if (!window || window->save_modified(ask)) continue;
        saved = false;
        if (ask) break; // else the others are saved all the same
    }
    return saved;
}

bool HOB_FRAME_WND::save_all_windows(bool ask) {
    QList<QMdiSubWindow*> windows = m_detached_list;
    if (get_mdi_area()) windows += get_mdi_area()->subWindowList();
    const bool saved = save_all_in_list(windows, ask);
    enable_save_all_action(!saved);
    return saved;
}

bool HOB_FRAME_WND::save_all_before_task() {
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    if (!is_main_window() || !key.value(CFGQ_MIVQ_SAVE_BEFORE_LAUNCH_TASK, true).toBool()) return true;
    return save_all_windows(key.value(CFGQ_HOB_CONFIRM_BEFORE_SAVE, true).toBool());
}

void HOB_FRAME_WND::enable_save_all_action(bool enable) {
    if (!enable) enable = hob_project_is_open() || a_wnd_is_modified();
    m_menu->get_file_menu()->enable_save_all_action(enable);
    enable_save_all_in_list(m_detached_list, enable);
    if (get_mdi_area()) enable_save_all_in_list(get_mdi_area()->subWindowList(), enable);
}

void HOB_FRAME_WND::enable_save_all_in_list(const QList<QMdiSubWindow*>& list, bool enable) {
    for (const QMdiSubWindow* sub : list)
        if (const auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget()))
            window->m_menu->get_file_menu()->enable_save_all_action(enable);
}
