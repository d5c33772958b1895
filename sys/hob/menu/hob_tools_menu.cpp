/*
 * Builds the Tools menu and keeps its entries in step with the project and the flow. The
 * constructor calls four builder methods, hides entries whose configuration switch is off and sets
 * the first enabled states. enable_tools_actions then runs again whenever the menu is about to
 * open. Actions that a switch keeps out of the menu are created all the same, because that method
 * uses the members without testing them.
 */
#include "hob_tools_menu.h"

#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"
#include "hob_project.h"

#include <kyo_flow.h>
#include <mivq_safe_connect.h>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

// The entries of the Tools menu, in menu order. Some show or exist only with a switch.

void HOB_TOOLS_MENU::add_design_entries() {
    using MENU = HOB_TOOLS_MENU;
    // The tables in this file hold member pointers and slot names but no actions. They can
    // therefore be static, while each menu object still gets actions of its own.
    static const HOB_MENU_ENTRY<MENU> simulation[] = {
        {&MENU::m_run_eda_rtl_simulation_action, MIVQ_EDA_RTL_SIMULATION_ACTION,
         SLOT(run_eda_rtl_simulation_action())},
        {&MENU::m_run_eda_gate_level_simulation_action, MIVQ_EDA_GATE_SIMULATION_ACTION,
         SLOT(run_eda_gate_level_simulation_action())},
    };
    static const HOB_MENU_ENTRY<MENU> library_compiler[] = {
        {&MENU::m_eslc_action, MIVQ_SIMULATION_LIBRARY_COMPILER_ACTION, SLOT(eslc_action())},
    };
    static const HOB_MENU_ENTRY<MENU> timing[] = {
        {&MENU::m_launch_scx_action, MIVQ_LAUNCH_SCX_ACTION, SLOT(launch_scx_action())},
        {&MENU::m_flow_manager_action, MIVQ_FLOW_MANAGER_ACTION, SLOT(flow_manager_action())},
        {},
        {&MENU::m_tawq_action, MIVQ_TAWQ_ACTION, SLOT(tawq_action())},
        {},
    };
    static const HOB_MENU_ENTRY<MENU> advisors[] = {
        {&MENU::m_advisor_resource_action, MIVQ_OAWQ_RESOURCE_ACTION, SLOT(advisor_resource_action())},
        {&MENU::m_advisor_timing_action, MIVQ_OAWQ_TIMING_ACTION, SLOT(advisor_timing_action())},
        {&MENU::m_advisor_power_action, MIVQ_OAWQ_POWER_ACTION, SLOT(advisor_power_action())},
        {&MENU::m_advisor_incremental_action, MIVQ_OAWQ_INCREMENTAL_ACTION,
         SLOT(advisor_incremental_action())},
        {&MENU::m_advisor_ip_action, MIVQ_IP_ADVISOR_ACTION, SLOT(advisor_ip_action())},
        {&MENU::m_advisor_comptime_action, MIVQ_COMPILE_TIME_ADVISOR_ACTION, SLOT(advisor_comptime_action())},
        {&MENU::m_advisor_pin_action, MIVQ_PIN_ADVISOR_ACTION, SLOT(advisor_pin_action())},
        {&MENU::m_advisor_ssn_action, MIVQ_SSN_ADVISOR_ACTION, SLOT(advisor_ssn_action())},
        {&MENU::m_advisor_trelk_action, MIVQ_TRELK_ADVISOR_ACTION, SLOT(advisor_trelk_action())},
        {&MENU::m_advisor_dunmold_action, MIVQ_DUNMOLD_ADVISOR_ACTION, SLOT(advisor_dunmold_action())},
    };
    // The row for m_lfp_action names no slot, unlike the others in this table.
    static const HOB_MENU_ENTRY<MENU> planners[] = {
        {},
        {&MENU::m_acvq_action, MIVQ_ACVQ_ACTION, SLOT(acvq_action())},
        {&MENU::m_lfp_action, MIVQ_LFPQ_ACTION, nullptr},
        {&MENU::m_ecuiq_action, MIVQ_EQUATION_VIEWER_ACTION, SLOT(ecuiq_action())},
    };
    // The calls from here to the end of the method fix the order on screen; moving one moves its
    // entries.
    m_run_eda_simulation_menu = add_sub_menu(tr("Run Sim&ulation Tool"));
    hob_add_menu_entries(this, m_run_eda_simulation_menu, simulation);
    hob_add_menu_entries(this, this, library_compiler);
    // Made apart from the tables because it joins the menu only with its switch. The action is
    // needed in either case, since enable_tools_actions sets its state.
    m_run_eda_timing_analysis_action = hob_create_menu_action(this, m_frame, MIVQ_EDA_TIMING_ANALYSIS_ACTION,
                                                              SLOT(run_eda_timing_analysis_action()));
    if (cfg_is_on("hob_enable_eda_timing_analysis", false)) addAction(m_run_eda_timing_analysis_action);
    hob_add_menu_entries(this, this, timing);
    // Kept in a member because enable_tools_actions walks through this submenu, so a new row among
    // the advisors gets its enabled state without a change there.
    m_advisors_menu = add_sub_menu(tr("&Advisors"));
    hob_add_menu_entries(this, m_advisors_menu, advisors);
    hob_add_menu_entries(this, this, planners);
}

void HOB_TOOLS_MENU::add_viewer_entries() {
    using MENU = HOB_TOOLS_MENU;
    static const HOB_MENU_ENTRY<MENU> classic[] = {
        {&MENU::m_rtlv_action, MIVQ_CLASSIC_RTL_VIEWER_ACTION, SLOT(rtlv_action())},
        {&MENU::m_tech_map_action, MIVQ_CLASSIC_TECH_MAP_ACTION, SLOT(tech_map_action())},
        {&MENU::m_tech_fit_action, MIVQ_CLASSIC_TECH_FIT_ACTION, SLOT(tech_fit_action())},
        {&MENU::m_sm_viewer_action, MIVQ_RSMQ_ACTION, SLOT(sm_viewer_action())},
    };
    static const HOB_MENU_ENTRY<MENU> viewers[] = {
        {&MENU::m_nlv_action, MIVQ_NUIQ_NVL_ACTION, SLOT(nlv_action())},
        {&MENU::m_nlv_tech_map_action, MIVQ_NUIQ_TECH_MAP_ACTION, SLOT(nlv_tech_map_action())},
        {&MENU::m_nlv_tech_fit_action, MIVQ_NUIQ_TECH_FIT_ACTION, SLOT(nlv_tech_fit_action())},
        {&MENU::m_nlv_sm_viewer_action, MIVQ_NSM_VIEWER_ACTION, SLOT(nlv_sm_viewer_action())},
    };
    m_netlist_menu = add_sub_menu(tr("Netlist &Viewers"));
    // Read once, so that the classic entries and the separator below them appear or stay away
    // together.
    const bool show_classic = cfg_is_on(CFG_INI_VAR_SHOW_CLASSIC_VIEWERS);
    // Spelled out instead of passed to hob_add_menu_entries, because creating an action and adding
    // it to the menu are separate decisions here. With the switch off, the four members are set
    // but the submenu starts with the newer viewers.
    for (const HOB_MENU_ENTRY<MENU>& entry : classic) {
        this->*entry.member = hob_create_menu_action(this, m_frame, entry.id, entry.slot);
        if (show_classic) m_netlist_menu->addAction(this->*entry.member);
    }
    // Divides the two groups; without the classic one it would stand at the top with nothing above
    // it.
    if (show_classic) m_netlist_menu->addSeparator();
    hob_add_menu_entries(this, m_netlist_menu, viewers);
    addSeparator();
}

void HOB_TOOLS_MENU::add_device_entries() {
    using MENU = HOB_TOOLS_MENU;
    static const HOB_MENU_ENTRY<MENU> in_system[] = {
        {&MENU::m_breq_action, MIVQ_BREQ_ACTION, SLOT(breq_action())},
        {&MENU::m_redq_action, MIVQ_REDQ_ACTION, SLOT(redq_action())},
        {&MENU::m_zevq_action, MIVQ_ZEVQ_ACTION, SLOT(zevq_action())},
        {&MENU::m_bnlq_action, MIVQ_BNLQ_ACTION, SLOT(bnlq_action())},
        {&MENU::m_trevalin_action, MIVQ_TREVALIN_DLG_ACTION, SLOT(trevalin_dlg_action())},
        {&MENU::m_programmer_action, MIVQ_JIVWQ_ACTION, SLOT(programmer_action())},
        {&MENU::m_jivtq_action, MIVQ_JIVTQ_ACTION, SLOT(jivtq_action())},
    };
    static const HOB_MENU_ENTRY<MENU> console[] = {
        {&MENU::m_system_console_action, MIVQ_SYSTEM_CONSOLE_ACTION, SLOT(system_console_action())},
        {&MENU::m_transceiver_toolkit_action, MIVQ_TRANSCEIVER_TOOLKIT_ACTION,
         SLOT(transceiver_toolkit_action())},
        {&MENU::m_bus_analyzer_action, MIVQ_BUS_ANALYZER_ACTION, SLOT(bus_analyzer_action())},
        {&MENU::m_external_memory_interface_action, MIVQ_EXTERNAL_MEMORY_ACTION,
         SLOT(external_memory_interface_action())},
    };
    hob_add_menu_entries(this, this, in_system);
    // Same pattern as the timing analysis entry: the action is always made, and its place in the
    // menu depends on the switch.
    m_fidq_action = hob_create_menu_action(this, m_frame, MIVQ_FIDQ_ACTION, SLOT(fidq_action()));
    if (cfg_is_on("JIV_ENABLE_FAULT_INJECTION_DEBUGGER", false)) addAction(m_fidq_action);
    // No member keeps this submenu, as nothing here has to reach it later. The enabled states of
    // its entries are left alone by enable_tools_actions.
    hob_add_menu_entries(this, add_sub_menu(tr("Syst&em Console")), console);
}

void HOB_TOOLS_MENU::add_suite_entries() {
    using MENU = HOB_TOOLS_MENU;
    static const HOB_MENU_ENTRY<MENU> entries[] = {
        {},
        {&MENU::m_awvq_action, MIVQ_AWVQ_ACTION, SLOT(awvq_action())},
        {},
        {&MENU::m_gpim_action, MIVQ_GALLOWIN_PLUGIN_MANAGER_ACTION, SLOT(gpim_action())},
        {&MENU::m_vorin_action, MIVQ_VORIN_ACTION, SLOT(vorin_action())},
        {&MENU::m_zephlon_action, MIVQ_ZEPHLON_ACTION, SLOT(zephlon_action())},
        {&MENU::m_interactive_fitter_action, MIVQ_INTERACTIVE_FITTER_ACTION,
         SLOT(interactive_fitter_action())},
        {},
        {&MENU::m_run_tcl_script_action, MIVQ_RUN_TCL_SCRIPT_ACTION, SLOT(run_tcl_script_action())},
        {},
        {&MENU::m_vwf_conversion_action, MIVQ_WAVEFORM_CONVERSION_ACTION, SLOT(run_conversion_action())},
        {},
        {&MENU::m_customize_action, MIVQ_CUSTOMIZE_ACTION, SLOT(customize_action())},
        {&MENU::m_options_action, MIVQ_OPTIONS_ACTION, SLOT(options_action())},
        {&MENU::m_launch_dev_install_action, MIVQ_LAUNCH_DEV_INSTALL_ACTION,
         SLOT(launch_dev_install_action())},
        {},
    };
    hob_add_menu_entries(this, this, entries);
    // Built from a plain title, not from an action id, and therefore connected by hand. Its switch
    // in the constructor keeps it hidden by default.
    m_internal_error_action = addAction(tr("Internal Error"));
    // SIGNAL and SLOT turn names into strings, so a renamed slot still compiles and the connection
    // fails only at run time.
    mivq_safe_connect(m_internal_error_action, SIGNAL(triggered()), this, SLOT(internal_error_action()));
}

// Creates a submenu, appends it at the current end of this menu and returns it for filling. This
// menu is the parent and deletes it, so callers must not.
HOB_QMENU* HOB_TOOLS_MENU::add_sub_menu(const QString& title) {
    auto* menu = new HOB_QMENU(title, this);
    addMenu(menu);
    return menu;
}

HOB_TOOLS_MENU::HOB_TOOLS_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO*)
    : HOB_QMENU(tr("&Tools"), frame)
    , m_frame(frame) {
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    // The sequence of these four calls is the sequence of the groups in the menu.
    add_design_entries();
    add_viewer_entries();
    add_device_entries();
    add_suite_entries();
    // The table copies the action pointers as they are now, so it has to come after the builders
    // have filled the members.
    const struct {
        QAction* action;
        const char* name;
    } switches[] = {
        {m_flow_manager_action, "flow_manager_gui"},
        {m_advisor_ip_action, "turn_on_ip_advisor"},
        {m_advisor_ssn_action, "fsac_io_enable_sso_analysis"},
        {m_advisor_trelk_action, "turn_on_trelk_advisor"},
        {m_advisor_dunmold_action, "turn_on_dunmold_advisor"},
        {m_ecuiq_action, "eqc_enable_ui"},
        {m_awvq_action, "hob_enable_awvq"},
        {m_interactive_fitter_action, "hob_enable_fitwq"},
        {m_vwf_conversion_action, "hob_enable_wedq"},
        {m_internal_error_action, "hob_show_fake_ie_action"},
    };
    // A switch that is not set counts as off. If "eqc_enable_ui" is the only one set,
    // m_ecuiq_action shows and the other nine entries of the table are hidden.
    for (const auto& [action, name] : switches)
        action->setVisible(cfg_is_on(name, false));
    // The first flag asks for the current state, so the two values after it are replaced at once.
    enable_tools_actions(true, false, false);
    // The signal carries no arguments, so the slot runs with the default values from its
    // declaration. The states are worked out just before each opening, which covers a project or
    // flow that changed since the last one.
    mivq_safe_connect(this, SIGNAL(aboutToShow()), this, SLOT(enable_tools_actions()));
}

// Works from the caller's flags or, with `get`, from the current project and flow. In the main
// window with a project open and a flow running, the viewers, the Tcl script entry and the two
// launch entries are off, while the advisors and the flow manager stay on.
void HOB_TOOLS_MENU::enable_tools_actions(bool get, bool project, bool flow) {
    if (get) {
        project = hob_project_is_open();
        flow = flow_is_active();
    }
    // A project window counts as a main window for everything below except the visibility test at
    // the end.
    const bool main = m_frame->is_main_window() || m_frame->get_clsid() == MIV_CLSID_PJM_PROJECT;
    // The false argument asks for the quick check, which shows no prompt and opens no dialog. That
    // matters here, because this runs each time the menu opens.
    hob_enable_actions({m_run_eda_rtl_simulation_action, m_run_eda_gate_level_simulation_action},
                       main && can_run_eda_sim_tool(false));
    hob_enable_actions({m_run_eda_timing_analysis_action, m_trevalin_action, m_vwf_conversion_action,
                        m_rtlv_action, m_tech_map_action, m_tech_fit_action, m_sm_viewer_action, m_nlv_action,
                        m_nlv_tech_map_action, m_nlv_tech_fit_action, m_nlv_sm_viewer_action},
                       main && project && !flow);
    // These need no project, only a main window and no running flow.
    hob_enable_actions({m_run_tcl_script_action, m_tawq_action, m_acvq_action}, main && !flow);
    // The same switch that shows the entry also enables it, whatever the project or flow.
    m_ecuiq_action->setEnabled(cfg_is_on("eqc_enable_ui", false));
    // Off only while a flow runs with a project open; a flow without a project leaves them on.
    hob_enable_actions({m_launch_scx_action, m_launch_dev_install_action}, main && (!flow || !project));
    m_flow_manager_action->setEnabled(main && project);
    // Sets each advisor alike. A running flow makes no difference to them.
    for (QAction* action : m_advisors_menu->actions())
        action->setEnabled(main && project);
    // Elsewhere the entry stays hidden.
    if (m_frame->is_main_window())
        m_launch_dev_install_action->setVisible(FIO_FILE_SYSTEM::exists(get_dev_install_path()));
}
