/*
 * Starts simulation and timing analysis for the open project with the tools its settings name.
 * Both simulation commands first pass can_run_eda_sim_tool(true);
 * get_eda_wait_for_gui_tool_completion then decides between a flow in the frame and a separate
 * process made by launch_eda_sim_tool. The gate-level command also sources a script in the
 * application's Tcl interpreter and reads its findings back from two Tcl variables. Timing
 * analysis checks only that a tool is named and then starts its flow.
 */
#include "hob_debug.h"
#include "hob_eda_sim_dlg.h"
#include "hob_frame_wnd.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project.h"
#include "hob_tools_menu.h"
#include "tcl/hob_command_support.h"
#include "tool_functions.h"

#include <algorithm>
#include <kyo_flow.h>
#include <span>
#include <yux_zeb.h>
#include <zeu_iwa.h>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_thr.h>
#include <zyl_ztcl.h>

// Hands the open project to the simulation and timing tools that its settings name.

namespace {

// The comparison ignores case, as does the tool lookup in eda_tool_specified_in_option.
bool is_no_tool(const std::string& tool) {
    return gen_stricmp(tool.c_str(), UVA_NO_TOOL) == 0;
}

IWA_TOOL_SETTINGS get_tool_settings() {
    // The manager is used without a test, so this must be called only when a project is open.
    HOB_PRJ_UI_MGR* mgr = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    return {mgr->get_project_directory(), mgr->get_project_name()};
}

UVA_UI_TOOL_INFO_SETTINGS read_simulator(const std::string& tool) {
    UVA_UI_TOOL_INFO_SETTINGS info;
    get_tool_settings().read_eda_tool_settings(tool, &info, "", UVA_EDA_SIMULATION);
    return info;
}

std::string get_project_tool(UVA_EDA_CATEGORY_TYPE category) {
    return get_tool_settings().get_eda_tool_name(category, "", nullptr, nullptr);
}

// "Toolvane" for "Toolvane (VHDL)".
std::string get_short_name(const std::string& tool) {
    // For "Toolvane (VHDL)" the bracket is at index 9, which leaves "Toolvane " and, once trimmed,
    // "Toolvane". Without a bracket, find() returns npos and the whole name is kept.
    return QString::fromStdString(tool.substr(0, tool.find('('))).trimmed().toStdString();
}

// The result of a Tcl command, empty after an error.
std::string evaluate(const std::string& command) {
    // A failed command and one with an empty result look the same to the caller, which suits the
    // uses here: both mean that there is no value.
    std::string result;
    return ztcl_post(command, true, &result) == TCL_OK ? result : std::string();
}

bool tcl_variable_exists(const std::string& name) {
    return evaluate("info exists " + name) == "1";
}

// Runs the script that the netlist writer left for the simulator. It sets these two variables.
constexpr char TOOL_VARIABLE[] = "tool_name";
constexpr char CORNER_VARIABLE[] = "corner_file_list";

void run_netlist_script(const FIO_PATH& script) {
    // Values left by an earlier script would otherwise pass for values of this one, and the checks
    // in run_eda_gate_level_simulation_action could accept them. The existence test is needed
    // because Tcl's unset fails on an unknown variable.
    for (const char* name : {TOOL_VARIABLE, CORNER_VARIABLE})
        if (tcl_variable_exists(name)) ztcl_post(std::string("unset ") + name);
    // Built from separate words so that a path with blanks remains one argument of "source".
    ztcl_post(ztcl_merge_words({"source", script.fullpath()}));
}

// For the output directory "simulation" below "/work" and the revision "top", the script is
// "/work/simulation/top" plus the simulator script extension. Whether it exists is for the caller
// to test.
FIO_PATH get_netlist_script(const std::string& output_directory) {
    HOB_PRJ_UI_MGR* mgr = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    FIO_PATH script(mgr->get_project_directory());
    script.cd(output_directory);
    script.filename(mgr->get_revision_name() + fio_get_extension_string(FIO_EXTENSION_TYPE_SIMULATOR_SCRIPT));
    return script;
}

std::vector<std::string> get_project_arguments() {
    HOB_PRJ_UI_MGR* mgr = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    // The order counts: project first, then revision, after any options that a caller places in
    // front.
    return {mgr->get_project_name(), mgr->get_revision_name()};
}

// The chosen corner's netlist and timing file, as options of the simulation script.
std::vector<std::string> get_corner_arguments(int corner) {
    std::vector<std::string> arguments;
    const char* options[] = {"-gate_netlist", "-gate_timing_file"};
    for (int i = 0; i < 2; ++i) {
        // Each corner is a list whose element 1 holds the two files. For corner 2 the commands are
        // "lindex $corner_file_list 2 1 0" for the netlist and "lindex $corner_file_list 2 1 1"
        // for the timing file.
        const std::string file = evaluate("lindex $" + std::string(CORNER_VARIABLE) + ' ' +
                                          std::to_string(corner) + " 1 " + std::to_string(i));
        // lindex gives an empty string for a missing element; the option is then left out together
        // with its value.
        if (!file.empty()) arguments.insert(arguments.end(), {options[i], file});
    }
    return arguments;
}

} // namespace

// Without `check` this is a quick test of project and flow for the menu's enabled state. With it,
// the simulator settings are read as well, and the user may see a prompt or a dialog, so that form
// belongs only in a command the user has chosen.
bool HOB_TOOLS_MENU::can_run_eda_sim_tool(bool check) {
    hob_debug_printf("Runs the specified EDA RTL simulation tool");
    if (!hob_project_is_open() || flow_is_active()) return false;
    if (!check) return true;
    HOB_PRJ_UI_MGR* mgr = HOB_FRAME_WND::get_prj_ui_mgr();
    if (!mgr || !mgr->project_is_open()) return false;

    UVA_UI_TOOL_INFO_SETTINGS info = read_simulator(get_project_tool(UVA_EDA_SIMULATION));
    // A simulator named by the project is used or refused here; a missing one is reported and not
    // replaced by the default.
    if (!is_no_tool(info.path_name)) {
        if (eda_tool_specified_in_option(info.path_name)) return info.run;
        hob_prompt(hob_msg_ohob_cannot_find_eda_tool(get_short_name(info.path_name).c_str()));
        return false;
    }
    // The project has no simulator; the suite's own will do if it is installed.
    info = read_simulator(
        UVA_UTIL::tool_enum_to_string(UVA_EDA_TOOL_DEFAULT_SIMULATOR, UVA_EDA_SIMULATION, false));
    if (!eda_tool_specified_in_option(info.path_name)) {
        hob_prompt(hob_msg_ohob_no_eda_tool_specified());
        return false;
    }
    // The dialog opens only if the default simulator may run at all, and anything but acceptance
    // cancels the command.
    return info.run && HOB_EDA_SIM_DLG(m_frame).exec() == QDialog::Accepted;
}

// Looks for the tool among the known records and reports whether a path to it can be had. A
// configured path is enough for any of them. The default simulator alone may also rely on the
// default tool path, so it can pass without a setting.
bool HOB_TOOLS_MENU::eda_tool_specified_in_option(const std::string& tool) {
    static const std::string default_tool =
        UVA_UTIL::tool_enum_to_string(UVA_EDA_TOOL_DEFAULT_SIMULATOR, UVA_EDA_SIMULATION, true);
    const std::span records(get_eda_tool_toolvane_info_records(),
                            get_number_of_eda_tool_toolvane_info_records());
    const auto has_name = [&](const UVA_TOOLVANE_RECORD& record) {
        return gen_stricmp(record.name, tool.c_str()) == 0;
    };
    const auto record = std::ranges::find_if(records, has_name);
    // A name without a record is refused, since there is no path variable to look up.
    if (record == records.end()) return false;
    if (cfg_does_ini_variable_have_value(record->path_variable, true)) return true;
    return gen_stricmp(default_tool.c_str(), tool.c_str()) == 0 && !UVA_UTIL::get_default_tool_path().empty();
}

bool HOB_TOOLS_MENU::get_eda_wait_for_gui_tool_completion() const {
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    MSG_CHECK(zeb_mgr != NULL, "HOB");
    const ZEB_READ_LOCK lock(zeb_mgr);
    // The settings must not be read without the lock. If it cannot be had the answer is false, and
    // the simulation starts as a separate process.
    if (!lock) return false;
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_SIMULATION_AS_FLOW);
    request.set_section_identifier("eda_simulation");
    return zeb_mgr->get_bool_assignment(&request);
}

std::string HOB_TOOLS_MENU::get_tvnsim_tcl() const {
    return gen_get_tcl_internal_fullpath() + "/toolvane/tvnsim.tcl";
}

// Runs the simulation script in a new shell process with the project directory as its second
// argument, then posts messages about the launch. Only the start is judged here; what the
// simulation itself has to say goes to the log file named in the last message.
void HOB_TOOLS_MENU::launch_eda_sim_tool(const std::vector<std::string>& args) {
    ztcl_post("tb2_log \"Toolvane Used\" \"Yes\"");
    HOB_PRJ_UI_MGR* mgr = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    const std::string directory = mgr->get_project_directory();
    // Shell, "-t" and the script come first, so `args` reach the script as its own arguments.
    std::vector<std::string> words{gen_get_module_path() + "kettric_sh", "-t", get_tvnsim_tcl()};
    words.insert(words.end(), args.begin(), args.end());
    // The joined text is for the messages only; the process gets the separate words.
    const std::string command = thr_join_command(words);
    if (thr_process_create(words, directory)) {
        hob_post(
            hob_msg_ihob_tcl_output(("Successfully launched Toolvane simulation (" + command + ")").c_str()));
    } else {
        const std::string failure = "Failed to launch Toolvane simulation (" + command + ")";
        MSG_FAILURES::add(failure);
        hob_post(hob_msg_ehob_tcl_output(failure.c_str()));
    }
    m_frame->set_active_msg_tab(0);
    hob_post(hob_msg_ihob_tcl_output(("For messages from Toolvane execution see the Toolvane log file " +
                                      directory + mgr->get_project_name() + "_toolvane_simulation.rpt")
                                         .c_str()));
}

void HOB_TOOLS_MENU::run_eda_rtl_simulation_action() {
    hob_debug_printf("Runs the specified EDA RTL simulation tool");
    if (!can_run_eda_sim_tool(true)) return;
    // True means that the frame runs the simulation as a flow, and the direct launch below is
    // skipped.
    if (get_eda_wait_for_gui_tool_completion()) {
        m_frame->start_flow(FSTR_FLOW_RTL_SIMULATION, "", true, false, true);
        return;
    }
    std::vector<std::string> arguments = get_project_arguments();
    // Goes in front, giving "--rtl_sim", project, revision.
    arguments.insert(arguments.begin(), "--rtl_sim");
    launch_eda_sim_tool(arguments);
}

void HOB_TOOLS_MENU::run_eda_gate_level_simulation_action() {
    if (!can_run_eda_sim_tool(true)) return;
    // can_run_eda_sim_tool returns only yes or no, so the settings are read again for the output
    // directory, netlist name and corner flag.
    const UVA_UI_TOOL_INFO_SETTINGS info = read_simulator(get_project_tool(UVA_EDA_SIMULATION));
    const FIO_PATH script = get_netlist_script(info.output_directory);
    if (!FIO_FILE_SYSTEM::exists(script)) {
        hob_prompt(hob_msg_ohob_run_eda_netlist_writer(script.fullpath().c_str()));
        return;
    }
    // Has to come before the variable checks below, which look at what this script sets.
    run_netlist_script(script);
    const bool has_corners = tcl_variable_exists(CORNER_VARIABLE);
    // Each of these shows that the script does not fit the current settings: it names no tool, it
    // names a different one, or its corner list contradicts no_corner_list. That flag is the
    // opposite of has_corners in a matching pair, so equal values, both true or both false, mean
    // that the netlist writer must run again.
    if (!tcl_variable_exists(TOOL_VARIABLE) ||
        evaluate(std::string("set ") + TOOL_VARIABLE) != info.netlist_name ||
        has_corners == info.no_corner_list) {
        hob_prompt(hob_msg_ohob_rerun_eda_netlist_writer());
        return;
    }
    // The user is asked only if there are corners to choose from; otherwise 0 serves as a
    // placeholder. A negative answer ends the command.
    const int corner = has_corners ? hob_call_tool(TOLM_EDA_GLS_DLG, hob_get_main_frame_wnd()) : 0;
    if (corner < 0) return;
    if (get_eda_wait_for_gui_tool_completion()) {
        m_frame->start_flow(FSTR_FLOW_GATE_LEVEL_SIMULATION, "", true, false, true);
        return;
    }
    // Corner options go first, then project and revision. With both files present that makes six
    // words, and without corners just the last two.
    std::vector<std::string> arguments = has_corners ? get_corner_arguments(corner) : decltype(arguments)();
    std::ranges::copy(get_project_arguments(), std::back_inserter(arguments));
    launch_eda_sim_tool(arguments);
}

void HOB_TOOLS_MENU::run_eda_timing_analysis_action() {
    // Unlike the simulation commands, this does not look for the tool's path; a named tool is
    // enough to start the flow.
    if (is_no_tool(get_project_tool(UVA_EDA_TIMING_ANALYSIS)))
        hob_prompt(hob_msg_ohob_cannot_start_eda_timing_analysis());
    else
        m_frame->start_flow(FSTR_FLOW_EDA_TIMING_ANALYSIS, "", true, false, true);
}
