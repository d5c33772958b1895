/*
 * Builds the Tools menu for one frame window and turns its entries into actions, three of the
 * groups being sub-menus of their own. Many slots are one-line calls that pass a class id to
 * open_tool() or a table to open_advisor(); the others are defined outside the class body.
 * enable_tools_actions() decides what can be chosen, and called without arguments it asks for the
 * project and flow states itself. Simulations have a check of their own, can_run_eda_sim_tool(),
 * beside the methods that launch the simulation tool.
 */
#pragma once

#include "hob_qmenu.h"

#include <string>
#include <vector>
#include <zyl_fio.h>

// Both classes are used only through pointers here, so includers of this header do not need their
// definitions.
class HOB_FRAME_INFO;
class HOB_FRAME_WND;

// The Tools menu, which opens the other tools of the suite and starts outside programs.
class HOB_TOOLS_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    // The frame is kept in m_frame, but there is no field for `info`. What later commands need of
    // it must be taken over during construction or reached in another way.
    HOB_TOOLS_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO* info);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    // Returns the sub-menu itself. To hide or disable its line in the Tools menu, use the
    // menuAction() of the returned menu; the actions inside it have getters of their own.
    HOB_QMENU* get_run_eda_simulation_menu() const { return m_run_eda_simulation_menu; }
    QAction* get_run_eda_rtl_simulation_action() const { return m_run_eda_rtl_simulation_action; }
    QAction* get_run_eda_gate_level_simulation_action() const {
        return m_run_eda_gate_level_simulation_action;
    }
    QAction* get_run_eda_timing_analysis_action() const { return m_run_eda_timing_analysis_action; }
    QAction* get_eslc_action() const { return m_eslc_action; }
    QAction* get_launch_scx_action() const { return m_launch_scx_action; }
    QAction* get_launch_dev_install_action() const { return m_launch_dev_install_action; }
    QAction* get_flow_manager_action() const { return m_flow_manager_action; }
    QAction* get_gpim_action() const { return m_gpim_action; }
    QAction* get_tawq_action() const { return m_tawq_action; }
    // The advisor actions below sit behind open_advisor(), not open_tool(), so they are told apart
    // by table name and not by class id.
    HOB_QMENU* get_advisors_menu() const { return m_advisors_menu; }
    QAction* get_advisor_resource_action() const { return m_advisor_resource_action; }
    QAction* get_advisor_timing_action() const { return m_advisor_timing_action; }
    QAction* get_advisor_power_action() const { return m_advisor_power_action; }
    QAction* get_advisor_incremental_action() const { return m_advisor_incremental_action; }
    QAction* get_advisor_ip_action() const { return m_advisor_ip_action; }
    QAction* get_advisor_comptime_action() const { return m_advisor_comptime_action; }
    QAction* get_advisor_pin_action() const { return m_advisor_pin_action; }
    QAction* get_advisor_dunmold_action() const { return m_advisor_dunmold_action; }
    QAction* get_advisor_ssn_action() const { return m_advisor_ssn_action; }
    QAction* get_advisor_trelk_action() const { return m_advisor_trelk_action; }
    HOB_QMENU* get_netlist_menu() const { return m_netlist_menu; }
    // The viewers come in two parallel sets, the second with the prefix `nlv`. Code that shows or
    // enables one set has to pick matching getters: get_tech_map_action() goes with
    // get_rtlv_action(), get_nlv_tech_map_action() with get_nlv_action().
    QAction* get_rtlv_action() const { return m_rtlv_action; }
    QAction* get_sm_viewer_action() const { return m_sm_viewer_action; }
    QAction* get_tech_map_action() const { return m_tech_map_action; }
    QAction* get_tech_fit_action() const { return m_tech_fit_action; }
    QAction* get_nlv_action() const { return m_nlv_action; }
    QAction* get_nlv_tech_map_action() const { return m_nlv_tech_map_action; }
    QAction* get_nlv_tech_fit_action() const { return m_nlv_tech_fit_action; }
    QAction* get_nlv_sm_viewer_action() const { return m_nlv_sm_viewer_action; }
    QAction* get_acvq_action() const { return m_acvq_action; }
    QAction* get_lfp_action() const { return m_lfp_action; }
    QAction* get_ecuiq_action() const { return m_ecuiq_action; }
    // Always null: the menu has no such entry, only the slot exists.
    QAction* get_zarq_action() const { return nullptr; }
    QAction* get_breq_action() const { return m_breq_action; }
    QAction* get_redq_action() const { return m_redq_action; }
    QAction* get_zevq_action() const { return m_zevq_action; }
    QAction* get_bnlq_action() const { return m_bnlq_action; }
    QAction* get_trevalin_action() const { return m_trevalin_action; }
    QAction* get_programmer_action() const { return m_programmer_action; }
    QAction* get_jivtq_action() const { return m_jivtq_action; }
    QAction* get_fidq_action() const { return m_fidq_action; }
    QAction* get_system_console_action() const { return m_system_console_action; }
    QAction* get_transceiver_toolkit_action() const { return m_transceiver_toolkit_action; }
    QAction* get_bus_analyzer_action() const { return m_bus_analyzer_action; }
    QAction* get_external_memory_interface_action() const { return m_external_memory_interface_action; }
    QAction* get_interactive_fitter_action() const { return m_interactive_fitter_action; }
    QAction* get_awvq_action() const { return m_awvq_action; }
    QAction* get_vorin_action() const { return m_vorin_action; }
    QAction* get_zephlon_action() const { return m_zephlon_action; }
    QAction* get_run_tcl_script_action() const { return m_run_tcl_script_action; }
    QAction* get_customize_action() const { return m_customize_action; }
    QAction* get_options_action() const { return m_options_action; }
    QAction* get_internal_error_action() const { return m_internal_error_action; }
    QAction* get_vwf_conversion_action() const { return m_vwf_conversion_action; }

    // The name is for users.
    void open_advisor(const char* table, const char* name);
    // Whether a simulation may be run now. With `check` also whether the project's simulation tool can be
    // started, for which the user may be asked.
    bool can_run_eda_sim_tool(bool check);
    // The device installer's program, which need not exist.
    FIO_PATH get_dev_install_path() const;

public slots:
    // With `get` the two states are asked for, whatever the arguments.
    virtual void enable_tools_actions(bool get = true, bool project = false, bool flow = false);
    // The command slots take no arguments. Qt drops the checked state when the triggered signal of
    // an action is connected to them, so they can be connected directly. They are virtual, and a
    // derived menu can replace a single command.
    virtual void gpim_action();
    virtual void run_eda_rtl_simulation_action();
    virtual void run_eda_gate_level_simulation_action();
    virtual void run_eda_timing_analysis_action();
    // open_tool() opens a new window, so choosing such an entry twice asks for two windows. The
    // class id is compiled into each file that uses this body, so a change here needs those files
    // rebuilt.
    virtual void eslc_action() { open_tool(MIV_CLSID_ESLC_DEFAULT_DOC); }
    virtual void launch_scx_action();
    virtual void launch_dev_install_action();
    virtual void flow_manager_action() { open_tool(MIV_CLSID_FLOWG_DEFAULT_DOC); }
    virtual void tawq_action() { open_tool(MIV_CLSID_TAW_DEFAULT_DOC); }
    // The first argument is the key of the advisor's table and the second the text that users see.
    // Both are plain C strings, so a swapped pair would still compile.
    virtual void advisor_resource_action() { open_advisor("oa_resource_table", "Resource Advisor"); }
    virtual void advisor_timing_action() { open_advisor("oa_timing_table", "Timing Advisor"); }
    virtual void advisor_power_action() { open_advisor("oa_power_table", "Power Advisor"); }
    virtual void advisor_incremental_action() {
        open_advisor("oa_incremental_table", "Incremental Compilation Advisor");
    }
    virtual void advisor_ip_action() { open_advisor("oa_ip_table", "IP Advisor"); }
    // The table name does not follow from the slot's name: `comptime` here stands beside
    // "oa_compilation_time_table". Look each one up instead of building it from a pattern.
    virtual void advisor_comptime_action() {
        open_advisor("oa_compilation_time_table", "Compilation Time Advisor");
    }
    virtual void advisor_pin_action() { open_advisor("oa_pin_table", "Pin Advisor"); }
    // Here, too, the table has a name of its own, "oa_dml2_table", while users see "Dunmold
    // Advisor". Changing the visible name must leave the table name alone.
    virtual void advisor_dunmold_action() { open_advisor("oa_dml2_table", "Dunmold Advisor"); }
    virtual void advisor_ssn_action() { open_advisor("oa_ssn_table", "SSN Advisor"); }
    virtual void advisor_trelk_action() { open_advisor("oa_trelk_table", "Trelk Advisor"); }
    virtual void rtlv_action() { open_tool(MIV_CLSID_RUI_DEFAULT_DOC); }
    virtual void sm_viewer_action() { open_tool(MIV_CLSID_RSM_DEFAULT_DOC); }
    // The map and fit slots differ only in the class id: this one opens the post-map viewer and
    // tech_fit_action() the post-fit viewer, both with RUI ids.
    virtual void tech_map_action() { open_tool(MIV_CLSID_RUI_TECH_POST_MAP_VIEWER_DOC); }
    virtual void tech_fit_action() { open_tool(MIV_CLSID_RUI_TECH_POST_FIT_VIEWER_DOC); }
    // From here on the ids are those of the second set. nlv_tech_fit_action(), for example, uses
    // the NUI post-fit id where tech_fit_action() uses the RUI one, so a new viewer needs its id
    // chosen by set as well as by stage.
    virtual void nlv_action() { open_tool(MIV_CLSID_NUI_DEFAULT_DOC); }
    virtual void nlv_tech_map_action() { open_tool(MIV_CLSID_NUI_TECH_POST_MAP_VIEWER_DOC); }
    virtual void nlv_tech_fit_action() { open_tool(MIV_CLSID_NUI_TECH_POST_FIT_VIEWER_DOC); }
    virtual void nlv_sm_viewer_action() { open_tool(MIV_CLSID_NSM_DEFAULT_DOC); }
    virtual void acvq_action() { open_tool(MIV_CLSID_ACV_DEFAULT_DOC); }
    virtual void breq_action();
    virtual void redq_action() { open_tool(MIV_CLSID_RED_DEFAULT_DOC); }
    virtual void zevq_action();
    virtual void bnlq_action() { open_tool(MIV_CLSID_BNL_DEFAULT_DOC); }
    // The slot's name has `dlg` in it while the action is m_trevalin_action. A connection made by
    // a name string must use the slot's exact name, as a wrong one fails only at run time.
    virtual void trevalin_dlg_action();
    virtual void programmer_action();
    virtual void jivtq_action() { open_tool(MIV_CLSID_JIVTQ_DEFAULT_DOC); }
    virtual void fidq_action() { open_tool(MIV_CLSID_FIDQ_DEFAULT_DOC); }
    virtual void system_console_action();
    virtual void transceiver_toolkit_action();
    virtual void bus_analyzer_action();
    virtual void external_memory_interface_action();
    virtual void interactive_fitter_action();
    virtual void awvq_action() { open_tool(MIV_CLSID_AWVQ_DEFAULT_DOC); }
    virtual void vorin_action();
    virtual void zephlon_action();
    virtual void run_tcl_script_action();
    virtual void options_action();
    virtual void internal_error_action();
    // Belongs to m_vwf_conversion_action, although the names differ.
    virtual void run_conversion_action() { open_tool(MIV_CLSID_WEDQ_DEFAULT_DOC); }
    virtual void ecuiq_action() { open_tool(MIV_CLSID_ECUI_DEFAULT_DOC); }
    virtual void customize_action();
    // Takes no search text and just opens the tool. The slot of the same name in
    // HOB_SEARCH_TOOLBAR is the one that searches for what was typed. As get_zarq_action() gives
    // null, callers have to use this slot and not an action.
    virtual void zarq_action() { open_tool(MIV_CLSID_ZARQ_DEFAULT_DOC); }

private:
    // QMenu appends what is added to it, so the order in which these four methods run decides the
    // order of the entries.
    void add_design_entries();
    void add_viewer_entries();
    void add_device_entries();
    void add_suite_entries();
    // The result is a HOB_QMENU and not a plain QMenu, so the sub-menu has the same helpers for
    // showing, enabling and inserting actions as its parent.
    HOB_QMENU* add_sub_menu(const QString& title);
    // The arguments come as separate strings, one element for each, so a path with blanks can stay
    // a single element.
    void launch_eda_sim_tool(const std::vector<std::string>& args);
    bool eda_tool_specified_in_option(const std::string& tool);
    // Whether simulations run as flows.
    bool get_eda_wait_for_gui_tool_completion() const;
    std::string get_tvnsim_tcl() const;

    // The only member without a default, so the constructor has to set it. The pointer is not
    // cleared when the frame goes away, so no command may run after that.
    HOB_FRAME_WND* m_frame;
    // Null until the entry is made, and the getters pass that null on. The class declares no
    // destructor, so the menus and actions need another owner, such as a Qt parent.
    HOB_QMENU* m_run_eda_simulation_menu = nullptr;
    QAction* m_run_eda_rtl_simulation_action = nullptr;
    QAction* m_run_eda_gate_level_simulation_action = nullptr;
    QAction* m_run_eda_timing_analysis_action = nullptr;
    QAction* m_eslc_action = nullptr;
    QAction* m_launch_scx_action = nullptr;
    QAction* m_launch_dev_install_action = nullptr;
    QAction* m_flow_manager_action = nullptr;
    QAction* m_gpim_action = nullptr;
    QAction* m_tawq_action = nullptr;
    HOB_QMENU* m_advisors_menu = nullptr;
    QAction* m_advisor_resource_action = nullptr;
    QAction* m_advisor_timing_action = nullptr;
    QAction* m_advisor_power_action = nullptr;
    QAction* m_advisor_incremental_action = nullptr;
    QAction* m_advisor_ip_action = nullptr;
    QAction* m_advisor_comptime_action = nullptr;
    QAction* m_advisor_pin_action = nullptr;
    QAction* m_advisor_dunmold_action = nullptr;
    QAction* m_advisor_ssn_action = nullptr;
    QAction* m_advisor_trelk_action = nullptr;
    HOB_QMENU* m_netlist_menu = nullptr;
    QAction* m_rtlv_action = nullptr;
    QAction* m_sm_viewer_action = nullptr;
    QAction* m_tech_map_action = nullptr;
    QAction* m_tech_fit_action = nullptr;
    QAction* m_nlv_action = nullptr;
    QAction* m_nlv_tech_map_action = nullptr;
    QAction* m_nlv_tech_fit_action = nullptr;
    QAction* m_nlv_sm_viewer_action = nullptr;
    QAction* m_acvq_action = nullptr;
    QAction* m_lfp_action = nullptr;
    QAction* m_ecuiq_action = nullptr;
    QAction* m_breq_action = nullptr;
    QAction* m_redq_action = nullptr;
    QAction* m_zevq_action = nullptr;
    QAction* m_bnlq_action = nullptr;
    QAction* m_trevalin_action = nullptr;
    QAction* m_programmer_action = nullptr;
    QAction* m_jivtq_action = nullptr;
    QAction* m_fidq_action = nullptr;
    QAction* m_system_console_action = nullptr;
    QAction* m_transceiver_toolkit_action = nullptr;
    QAction* m_bus_analyzer_action = nullptr;
    QAction* m_external_memory_interface_action = nullptr;
    QAction* m_interactive_fitter_action = nullptr;
    QAction* m_awvq_action = nullptr;
    QAction* m_vorin_action = nullptr;
    QAction* m_zephlon_action = nullptr;
    QAction* m_run_tcl_script_action = nullptr;
    QAction* m_customize_action = nullptr;
    QAction* m_options_action = nullptr;
    QAction* m_internal_error_action = nullptr;
    QAction* m_vwf_conversion_action = nullptr;
};
