#include "hob_app.h"
#include "hob_cmdline.h"
#include "hob_display.h"
#include "hob_frame_info.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_status_monitor.h"
#include "hob_tools_menu.h"
#include "hob_window_menu.h"
#include "tool_functions.h"

#include <gix_cfgq.h>
#include <mivq_fit_window.h>
#include <mivq_icons.h>
#include <mivq_resources.h>
#include <QMdiSubWindow>
#include <QMessageBox>
#include <QScreen>
#include <QSplashScreen>
#include <QTimer>
#include <wux_dev.h>
#include <zyl_cfg_ini.h>
#include <zyl_thr.h>
#include <zyl_tst.h>
#include <zyl_ver.h>

// The start of the shell, from the command line to the last project.

bool HOB_APP::init_instance(int argc, char** argv, HOB_CMDLINE* cmdline) {
    const CMDLINE_RESULT parsed = process_command_line(argc, argv, cmdline);
    if (!MIVQ_APP::init_instance(argc, argv, nullptr)) return false;
    setWindowIcon(mivq_get_icon(MIVQ_ICON_SUITE)); // for dialogs without a window of their own
    thr_qt_set_process_event_func(hob_process_events_until_exit);
    if (!m_skip_tcl_setup) setup_tcl_interp();
    create_messages();
    if (parsed == CMDLINE_ONLY_INFORMS) return false;
    if (parsed == CMDLINE_PROCESSED && hob_is_regserver_requested()) return false;
    if (parsed == CMDLINE_PROCESSED && hob_is_reset_desktop_requested()) {
        CFGQ_REGISTRY::delete_current_settings();
        return false;
    }
    CFGQ_REGISTRY::migrate_registry_settings();
    mivq_create_gdi_manager();
    if (m_clsid != FIO_CLSID_NULL &&
        !create_main_window(parsed == CMDLINE_PROCESSED ? get_command_line(cmdline) : nullptr))
        return false;
    check_device_families();
    return true;
}

HOB_CMDLINE* HOB_APP::get_command_line(HOB_CMDLINE* given) {
    if (given) return given;
    HOB_CMDLINE* cmdline = HOB_CMDLINE::instance();
    cmdline->set_options_definition(hob_get_options_definition());
    return cmdline;
}

HOB_APP::CMDLINE_RESULT HOB_APP::process_command_line(int argc, char** argv, HOB_CMDLINE* cmdline) {
    if (!m_process_cmdline_arguments) return CMDLINE_NOT_PROCESSED;
    cmdline = get_command_line(cmdline);
    m_is_command_line_legal = nobx_process_cmdline_arguments(cmdline, argc, argv);
    if (!m_is_command_line_legal) return CMDLINE_ONLY_INFORMS;
    if (cmdline->get_help_option()) {
        constexpr int COMMAND_LINE_TOPIC = 6;
        auto* show_topic = hob_load_tool(HLPQ_SHOW_ENUMERATED_TOPIC);
        if (!show_topic) MSG_INTERNAL_ERROR(thr_drl_get_error(), "HOB");
        show_topic(COMMAND_LINE_TOPIC);
        return CMDLINE_ONLY_INFORMS;
    }
    if (cmdline->get_version_option()) return CMDLINE_ONLY_INFORMS;
    process_cmdline_arguments_pre_main_wnd_create(cmdline);
    return CMDLINE_PROCESSED;
}

void HOB_APP::create_messages() {
    static const bool merge = cfg_is_on("hob_merge_system_and_processing_tabs", false);
    m_pro_display = std::make_shared<HOB_DISPLAY>(true);
    m_sys_display = merge ? m_pro_display : std::make_shared<HOB_DISPLAY>(false);
    if (tst_is_regtest_mode()) m_sys_display->set_in_regtest_mode();
    m_sys_report = std::make_unique<MSG_REPORT>(nullptr);
    m_sys_report->set_display(m_sys_display.get());
    msg_set_default_report(m_sys_report.get());
    HOB_STATUS_MONITOR::create_singleton();
    gen_set_command_line(nobx_get_command_line());
}

// `cmdline` is null when there is none to follow.
bool HOB_APP::create_main_window(HOB_CMDLINE* cmdline) {
    set_main_window(get_frame_wnd_mgr()->create_main(m_clsid));
    if (!m_main_window) return false;
    show_voxbrief_splash_screen(m_main_window->is_kettric_window(), tst_is_regtest_mode(),
                                cfg_is_on("show_web_edition_internet_bitmaps", false));
    if (cmdline && !process_cmdline_arguments_post_main_wnd_create(cmdline)) return true;
    if (!m_main_window->initially_shown()) return true;
    m_main_window->show();
    for (QWidget* widget : topLevelWidgets())
        if (qobject_cast<QSplashScreen*>(widget)) QTimer::singleShot(0, widget, &QWidget::raise);
    if (cmdline) process_cmdline_arguments_post_main_wnd_show(cmdline);
    open_last_project();
    if (m_opened_argument || get_prj_ui_mgr()->project_is_open())
        for (QWidget* widget : topLevelWidgets())
            if (qobject_cast<QSplashScreen*>(widget) && widget->isEnabled()) // the first one
                QTimer::singleShot(0, widget, &QWidget::close);
    if (m_main_window && cfg_is_on("hob_show_tcl_console", false)) m_main_window->show_tcl_console();
    return true;
}

// Splash screens.

namespace {

QSplashScreen* show_splash(int pixmap, int milliseconds) {
    auto* splash = new QSplashScreen(mivq_get_pixmap(pixmap));
    splash->setAttribute(Qt::WA_DeleteOnClose);
    splash->show();
    QTimer::singleShot(milliseconds, splash, &QWidget::close);
    return splash;
}

// Closes a splash screen with the first click or key in any window.
class SPLASH_CLOSER : public QObject {
public:
    explicit SPLASH_CLOSER(QSplashScreen* splash)
        : QObject(splash)
        , m_splash(splash) {
        qApp->installEventFilter(this);
    }

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::KeyPress) m_splash->close();
        return false;
    }

private:
    QSplashScreen* m_splash;
};

} // namespace

void HOB_APP::process_cmdline_arguments_pre_main_wnd_create(HOB_CMDLINE*) {
    if (!get_show_splash_screen()) return;
    constexpr int FIRST_SPLASH = 1;
    constexpr int DURATION = 3000;
    QSplashScreen* splash = show_splash(FIRST_SPLASH, DURATION);
    new SPLASH_CLOSER(splash);
    if (ver_is_beta())
        splash->showMessage("BETA   BETA   BETA   BETA   BETA   BETA   BETA", Qt::AlignCenter, Qt::black);
    splash->repaint();
}

void HOB_APP::show_voxbrief_splash_screen(bool kettric_window, bool regtest_mode, bool internet_bitmaps) {
    if (!kettric_window || regtest_mode || !internet_bitmaps) return;
    constexpr int SECOND_SPLASH = 2;
    constexpr int DURATION = 5000;
    // Disabled, it does not close on a click.
    show_splash(SECOND_SPLASH, DURATION)->setEnabled(false);
}

// What the command line and the settings ask to open.

bool HOB_APP::process_cmdline_arguments_post_main_wnd_create(HOB_CMDLINE*) {
    return true;
}

void HOB_APP::process_cmdline_arguments_post_main_wnd_show(HOB_CMDLINE* cmdline) {
    if (!cmdline) MSG_INTERNAL_ERROR("no cmdline", "HOB");
    if (!m_main_window) MSG_INTERNAL_ERROR("no main window", "HOB");
    m_tcl_script = cmdline->get_tcl_script();
    if (!m_tcl_script.empty()) {
        MSG_DISPLAY::m_no_msg_box = true; // a question about the project would hold up the script
        HOB_DISPLAY::m_on_standard_error = !cfg_is_on("hob_remain_open_after_script", false);
    }
    m_opened_argument = *cmdline->get_project() || *cmdline->get_given_revision();
    // Opening a project changes the current directory.
    FIO_PATH script(m_tcl_script);
    script.become_absolute();
    if (!m_tcl_script.empty() && FIO_FILE_SYSTEM::exists(script)) m_tcl_script = script.fullpath();
    open_argument(*cmdline);
    nobx_set_q_args(cmdline->get_tcl_script_args(), cmdline->get_tcl_script(), m_tcl_script.empty());
    if (!m_tcl_script.empty()) QTimer::singleShot(0, this, &HOB_APP::execute_tcl);
}

void HOB_APP::open_argument(const HOB_CMDLINE& cmdline) {
    const std::string given_revision = cmdline.get_given_revision();
    FIO_PATH file(*cmdline.get_project() ? cmdline.get_project() : given_revision);
    if (file.empty()) return;
    file.become_absolute();
    if (!is_utf8(file.fullpath())) {
        hob_prompt(hob_msg_ohob_path_is_not_utf8(file.fullpath().c_str()));
        return;
    }
    FIO_PATH document(cmdline.get_project());
    document.become_absolute(); // before the project changes the current directory
    const bool is_document = *cmdline.get_project() && document.has_extension() &&
                             fio_get_file_type(document.fullpath()) != FIO_FILE_TYPE_PROJECT;
    // A revision without a project names the project that lies beside it.
    FIO_PATH project(*cmdline.get_project() && !is_document ? cmdline.get_project() : given_revision);
    if (HOB_PRJ_UI_MGR* mgr = project.empty() ? nullptr : get_prj_ui_mgr()) {
        project.become_absolute();
        if (fio_get_extension_type(project.fullpath()) == FIO_EXTENSION_TYPE_KSF)
            project.extension(FIO_EXTENSION_TYPE_KPF);
        mgr->open_project(project.fullpath(), given_revision.empty() ? "" : cmdline.get_revision());
    }
    if (!is_document) return;
    if (!FIO_FILE_SYSTEM::exists(document)) {
        hob_prompt(hob_msg_ohob_file_doesnt_exist(document.fullpath().c_str()));
        return;
    }
    m_main_window->open_file(QString::fromStdString(document.fullpath()), false, false, false, true, true);
    take_in_windows();
}

// A document would lie in front of an empty main window, so it goes into it unless the user wants it apart.
// Until he has chosen a size for the main window, that gets room for what it takes in.
void HOB_APP::take_in_windows() {
    constexpr QSize SIZE_WITH_DOCUMENT(1200, 800);
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    const bool has_size = key.contains(m_main_window->get_reg_key_text() + "Geometry");
    const QRect available = m_main_window->screen()->availableGeometry();
    const QList<QMdiSubWindow*> windows = *m_main_window->get_detached_list();
    for (QMdiSubWindow* sub : windows) {
        auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        if (!window || !window->get_frame_info() || !m_main_window->get_mdi_area()) continue;
        if (key.value(hob_detach_on_opening_key(window->get_frame_info()->get_app_name())).toBool()) continue;
        if (!has_size) {
            QRect place({}, SIZE_WITH_DOCUMENT.boundedTo(available.size()));
            place.moveCenter(available.center());
            m_main_window->setGeometry(place);
            mivq_fit_window(m_main_window, place.size()); // with its frame, unless that comes later
        }
        window->get_menu()->get_window_menu()->get_attach_action()->trigger();
    }
}

void HOB_APP::open_last_project() {
    HOB_PRJ_UI_MGR* mgr = m_main_window ? get_prj_ui_mgr() : nullptr;
    if (!mgr || mgr->project_is_open() || !m_tcl_script.empty()) return;
    if (m_opened_argument) return; // its window would be closed for the project
    const CFGQ_REGISTRY_KEY general(CFGQ_KEY_GENERAL);
    if (general.value(CFGQ_MIVQ_RELOAD_LAST_WORKSPACE, false).toBool()) {
        const QString project =
            CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).value(CFGQ_HOB_CURRENT_PROJECT).toString().trimmed();
        if (!project.isEmpty()) mgr->open_project(project.toStdString(), "");
    }
    const QString text = general.value(CFGQ_MIVQ_DEFAULT_DIRECTORY).toString().trimmed();
    if (text.isEmpty() || mgr->project_is_open()) return;
    FIO_PATH directory(text.toStdString());
    if (const std::string name = directory.filename(); !name.empty()) {
        directory.filename("");
        directory.cd(name);
    }
    FIO_FILE_SYSTEM::set_current_directory(directory);
}

// Without any device family there is little to do but install one.

void HOB_APP::check_device_families() {
    std::vector<DEV_FAMILY_ENUM> families;
    if (DEV_FAMILY_MANAGER::filter_family_list(&families, DEV_FAMILY_NONE,
                                               {DEV_FAMILY_TRAIT_INSTALLED_9, DEV_FAMILY_TRAIT_INSTALLED_10},
                                               true) ||
        MSG_DISPLAY::m_no_msg_box)
        return;
    HOB_MENU* menu = m_main_window ? m_main_window->get_menu() : nullptr;
    HOB_TOOLS_MENU* tools = menu ? menu->get_tools_menu() : nullptr;
    int answer;
    if (tools && FIO_FILE_SYSTEM::exists(tools->get_dev_install_path()))
        answer = QMessageBox::question(
            m_main_window, tr("Kettric II"),
            tr("You successfully installed the Kettric II software, but did not install any devices. Do you "
               "want to launch the device installer to add devices?"),
            QMessageBox::Yes | QMessageBox::No | QMessageBox::Help, QMessageBox::Yes);
    else
        answer = QMessageBox::information(
            m_main_window, tr("Kettric II"),
            tr("You successfully installed the Kettric II software, but did not install any devices. To "
               "install device support, refer to the instructions in Kettric II Help, which you can access "
               "by clicking the Help button."),
            QMessageBox::Ok | QMessageBox::Help, QMessageBox::Ok);
    if (answer == QMessageBox::Yes) tools->launch_dev_install_action();
    if (answer == QMessageBox::Help)
        hob_call_tool(HLPQ_DISPLAY_TOPIC, "global/install/install_pro_ind_sw.htm");
}
