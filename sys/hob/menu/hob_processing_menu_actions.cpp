/*
 * Carries out the commands of the Processing menu. Several of them end in start(), which hands a
 * flow and an optional argument to the frame; others open a report or a tool window, or call into
 * a tool library through hob_call_tool. Conditions come first: an unanswered question, an
 * unsupported device or a missing path ends a command before its flow starts. Nothing is returned
 * to the menu, so a refused command shows up as a prompt, as an entry in MSG_FAILURES or not at
 * all.
 */
#include "hob_app.h"
#include "hob_frame_wnd.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_processing_menu.h"
#include "hob_project.h"
#include "tool_functions.h"

#include <gix_cfgq.h>
#include <kyo_proj.h>
#include <msg_failures.h>
#include <yux_rdb.h>
#include <yux_zeb.h>
#include <zyl_cfg_ini.h>

// What the entries of the Processing menu do.

void HOB_PROCESSING_MENU::start(FSTR_FLOW_ENUM flow, const std::string& argument) {
    // The commands here start their flows through this one call, so the three flags stay the same
    // for all of them.
    m_frame->start_flow(flow, argument, true, false, true);
}

// Flows

void HOB_PROCESSING_MENU::eda_resynthesis_action() {
    if (hob_prompt(hob_msg_ynhob_overwrite_last_compilation()) == MSG_PROMPT::MSG_VALUE_YES)
        start(FSTR_FLOW_EDA_PHYSICAL_RESYNTHESIS);
}

void HOB_PROCESSING_MENU::analyze_file_action() {
    const HOB_FRAME_WND* window = get_analyze_file_wnd();
    // Without a window the path stays empty, and an empty path starts nothing.
    const QString path = window ? window->get_qstring_filepath() : QString();
    if (!path.isEmpty()) start(FSTR_FLOW_ANALYZE_CURRENT_FILE, path.toStdString());
}

void HOB_PROCESSING_MENU::trevalin_action() {
    // Stays false if the call does not write to it, and FSTR_FLOW_TREVALIN_SECOND is then the flow
    // that starts.
    bool eco_compile = false;
    hob_call_tool(TVBQ_SUPPORT_ECO_COMPILE, &eco_compile);
    start(eco_compile ? FSTR_FLOW_TREVALIN : FSTR_FLOW_TREVALIN_SECOND);
}

namespace {

// Whether the noise analyzer knows the project's device.
bool is_noise_analysis_supported() {
    // Begins as invalid, so a query that fails to deliver a part cannot leave a random value for
    // the support test. A refusal also adds its own message, and callers need only skip their
    // work.
    DEV_PART_ENUM part = DEV_PART_INVALID;
    hob_call_tool(ROPQ_GET_PART, &part);
    const bool is_supported = hob_call_tool(ROPQ_IS_DEVICE_SUPPORTED, part, true);
    if (!is_supported) MSG_FAILURES::add("The noise analyzer does not support the project's device.");
    return is_supported;
}

// Where the netlist writer puts its file: the project's own choice, else a place beside the project.
std::string get_netlist_path(HOB_PRJ_UI_MGR& mgr) {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    const std::string chosen = project ? project->get_variable_value(ZEB_VARIABLE_NETLIST_FILE) : "";
    // The directory is joined without a separator and so must end in one: "/work/" and revision
    // "top" give "/work/atom_netlists/top" plus the netlist extension.
    return !chosen.empty() ? chosen
                           : mgr.get_project_directory() + "atom_netlists/" + mgr.get_revision_name() +
                                 fio_get_extension_string(FIO_EXTENSION_TYPE_NETLIST);
}

} // namespace

void HOB_PROCESSING_MENU::ssn_analyzer_action() {
    if (is_noise_analysis_supported()) start(FSTR_FLOW_NOISE_ANALYSIS);
}

void HOB_PROCESSING_MENU::xnr_writer_action() {
    HOB_APP* app = hob_get_app();
    HOB_PRJ_UI_MGR* mgr = app ? app->get_prj_ui_mgr() : nullptr;
    if (mgr && !mgr->is_support_xnr_netlist_generation()) {
        hob_prompt(hob_msg_ohob_cannot_start_xnr_writer());
        return;
    }
    const std::string path = mgr ? get_netlist_path(*mgr) : std::string();
    // The overwrite question is asked only for an existing file; a new path goes straight to the
    // flow.
    if (!FIO_FILE_SYSTEM::exists(path) ||
        hob_prompt(hob_msg_ynhob_overwrite_file(path.c_str())) == MSG_PROMPT::MSG_VALUE_YES)
        start(FSTR_FLOW_NETLIST_WRITER, path);
}

void HOB_PROCESSING_MENU::stop_action() {
    // The question is on by default and disappears only when the user's setting says false.
    const bool ask =
        CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(CFGQ_HOB_CONFIRM_BEFORE_STOP_TASK, true).toBool();
    if (ask && hob_prompt(hob_msg_ynhob_ask_before_stop_task()) != MSG_PROMPT::MSG_VALUE_YES) return;
    // Disabled before the request goes out, so a second click cannot ask again while the flow is
    // still winding down.
    m_stop_action->setEnabled(false);
    if (HOB_FRAME_WND* main = m_frame->get_main_window()) main->stop_flow();
}

// Windows and dialogs

void HOB_PROCESSING_MENU::report_action() {
    HOB_PRJ_UI_MGR* mgr = hob_project_is_open() ? HOB_FRAME_WND::get_prj_ui_mgr() : nullptr;
    const std::string revision = mgr ? mgr->get_revision_name() : std::string();
    const std::string file = rdb_get_filename(revision.c_str(), RDB_REPORT_FLOW);
    m_frame->open_file(QString::fromStdString(file), false, false, false, false, false);
}

void HOB_PROCESSING_MENU::ssn_analyzer_tool_action() {
    if (is_noise_analysis_supported()) open_tool(MIV_CLSID_ROPQ_DEFAULT_DOC);
}

// Reads nothing but the QObject name, which is still there when a dialog's own destructor has
// already run. That name is the key for unload_dll, so the dialog has to carry it.
void HOB_PROCESSING_MENU::ssn_dlg_destroyed(QObject* object) {
    HOB_FRAME_WND* main = object ? hob_get_main_frame_wnd() : nullptr;
    if (main) main->unload_dll(object->objectName());
}

void HOB_PROCESSING_MENU::check_netlist_action() {
    hob_call_tool(TOLM_CHECK_NETLIST, m_frame);
}

void HOB_PROCESSING_MENU::compilation_notification_action() {
    // Read anew on each call: once to find the opposite value to request, and once afterwards so
    // that the check mark follows the stored setting. If the request changes nothing, the mark
    // goes back to the old state.
    const auto are_on = [] { return cfg_user_ini_is_on(CFG_USER_INI_COMPILATION_NOTIFICATIONS, false); };
    hob_call_tool(VELQ_SET_RECEIVE_NOTIFICATIONS, m_frame, !are_on());
    m_compilation_notification_action->setChecked(are_on());
}
