#include "hob_app.h"

#include "hob_display.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_mdi_sub_wnd.h"
#include "hob_prj_ui_mgr.h"
#include "hob_process.h"
#include "hob_status_monitor.h"
#include "tcl/hob_assignment_batch.h"
#include "tcl/hob_revision_guard.h"

#include <cstdio>
#include <mivq_resources.h>
#include <QMdiArea>
#include <QPointer>
#include <QSplashScreen>
#include <QTimer>
#include <zyl_cfg_ini.h>
#include <zyl_mem.h>
#include <zyl_msg.h>
#include <zyl_thr.h>
#include <zyl_ztcl.h>

// The application and what it owns. Its start is in a file of its own.

static const MEM_INITIALIZER memory("HOB");

bool HOB_APP::m_show_splash_screen = true;

HOB_APP* hob_get_app() {
    return qobject_cast<HOB_APP*>(QCoreApplication::instance());
}

HOB_APP::HOB_APP(int& argc, char** argv)
    : MIVQ_APP(argc, argv) {
    // Queued: a flow starts when its caller has returned.
    connect(this, &HOB_APP::start_flow_signal, this, &HOB_APP::on_start_flow, Qt::QueuedConnection);
}

HOB_APP::~HOB_APP() {
    clean_up();
}

bool HOB_APP::get_show_splash_screen() {
    return m_show_splash_screen && !cfg_is_on("hob_no_splash", false) && !cfg_is_on("pjm_no_splash", false);
}

MIVQ_MAIN_WINDOW* HOB_APP::get_main_window() {
    return m_main_window;
}

void HOB_APP::set_main_window(HOB_FRAME_WND* window) {
    m_main_window = window;
}

HOB_PRJ_UI_MGR* HOB_APP::get_prj_ui_mgr() {
    if (!m_prj_ui_mgr) m_prj_ui_mgr = std::make_unique<HOB_PRJ_UI_MGR>();
    return m_prj_ui_mgr.get();
}

HOB_FRAME_MGR* HOB_APP::get_frame_wnd_mgr() {
    if (!m_frame_mgr) m_frame_mgr = std::make_unique<HOB_FRAME_MGR>();
    return m_frame_mgr.get();
}

void HOB_APP::set_pro_report(MSG_REPORT* report) {
    m_pro_report.reset(report);
}

void HOB_APP::exit_instance() {
    clean_up();
    MIVQ_APP::exit_instance();
}

namespace {

void delete_all(const QList<QPointer<QWidget>>& widgets) {
    for (const QPointer<QWidget>& widget : widgets)
        delete widget;
}

// Windows use everything else that the application owns, and tool windows use the main window.
void delete_windows(HOB_FRAME_WND* main) {
    QList<QPointer<QWidget>> windows;
    for (QWidget* widget : QApplication::topLevelWidgets())
        if (widget != main &&
            (qobject_cast<HOB_FRAME_WND*>(widget) || qobject_cast<HOB_MDI_SUB_WND*>(widget) ||
             qobject_cast<QSplashScreen*>(widget)))
            windows.append(widget);
    if (main && main->get_mdi_area())
        for (QMdiSubWindow* sub : main->get_mdi_area()->subWindowList())
            windows.append(sub);
    delete_all(windows);
    delete main;
}

} // namespace

void HOB_APP::clean_up() {
    // A script that ended within the settings-file mode has settings that were not written yet.
    if (HOB_KSF_MODE::get().end() != TCL_OK)
        std::fprintf(stderr, "%s\n", Tcl_GetStringResult(ztcl_get_interpreter()));
    hob_close_project_of_batch();
    delete_windows(m_main_window);
    mivq_delete_gdi_manager();
    m_frame_mgr.reset();
    m_prj_ui_mgr.reset();
    if (m_sys_report) msg_set_default_report(nullptr);
    m_sys_display.reset();
    m_pro_display.reset();
    m_sys_report.reset();
    m_pro_report.reset();
    HOB_STATUS_MONITOR::delete_singleton();
    // Nothing processes events for a waiting thread any more.
    thr_qt_set_process_event_func(nullptr);
}

void hob_process_events_until_exit() {
    if (!hob_get_app()) return;
    // Qt waits for an event of its own, but the exit event comes from another thread.
    constexpr int INTERVAL = 10; // milliseconds
    QTimer wake_up;
    wake_up.start(INTERVAL);
    while (!thr_event_is_posted(thr_qt_exit_event))
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    thr_event_reset(thr_qt_exit_event);
}
