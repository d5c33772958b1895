#include "hob_processing_menu.h"

#include "hob_frame_wnd.h"
#include "hob_gui_test.h"
#include "hob_menu_entry.h"
#include "hob_project.h"

#include <kyo_flow.h>
#include <mivq_safe_connect.h>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

HOB_PROCESSING_MENU::HOB_PROCESSING_MENU(HOB_FRAME_WND* frame)
    : HOB_QMENU(tr("P&rocessing"), frame)
    , m_frame(frame) {
    using MENU = HOB_PROCESSING_MENU;
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    static const HOB_MENU_ENTRY<MENU> compilation[] = {
        {&MENU::m_stop_action, MIVQ_STOP_ACTION, SLOT(stop_action())},
        {},
        {&MENU::m_start_compile_action, MIVQ_START_COMPILE_ACTION, SLOT(start_compile_action())},
        {&MENU::m_analyze_file_action, MIVQ_ANALYZE_FILE_ACTION, SLOT(analyze_file_action())},
    };
    static const HOB_MENU_ENTRY<MENU> start[] = {
        {&MENU::m_hierarchy_elaboration_action, MIVQ_HIERARCHY_ELABORATION_ACTION,
         SLOT(hierarchy_elaboration_action())},
        {&MENU::m_analysis_elaboration_action, MIVQ_ANALYSIS_ELABORATION_ACTION,
         SLOT(analysis_elaboration_action())},
        {&MENU::m_start_map_action, MIVQ_START_MAP_ACTION, SLOT(start_map_action())},
        {&MENU::m_start_par_action, MIVQ_START_PAR_ACTION, SLOT(start_par_action())},
        {&MENU::m_start_fitter_action, MIVQ_START_FITTER_ACTION, SLOT(start_fitter_action())},
        {&MENU::m_start_assembler_action, MIVQ_START_ASSEMBLER_ACTION, SLOT(start_assembler_action())},
        {&MENU::m_start_sta_action, MIVQ_START_STA_ACTION, SLOT(start_sta_action())},
        {&MENU::m_start_eda_net_action, MIVQ_START_NET_ACTION, SLOT(start_eda_net_action())},
        {&MENU::m_start_drc_action, MIVQ_START_DRC_ACTION, SLOT(start_drc_action())},
        {&MENU::m_power_estimator_action, MIVQ_POWER_ESTIMATOR_ACTION, SLOT(power_estimator_action())},
        {&MENU::m_ssn_analyzer_action, MIVQ_SSN_ANALYZER_ACTION, SLOT(ssn_analyzer_action())},
        {},
        {&MENU::m_start_recompile_action, MIVQ_START_RECOMPILE_ACTION, SLOT(start_recompile_action())},
        {},
        {&MENU::m_trevalin_action, MIVQ_TREVALIN_ACTION, SLOT(trevalin_action())},
        {&MENU::m_io_assignment_analysis_action, MIVQ_IO_ASSIGNMENT_ANALYSIS_ACTION,
         SLOT(io_assignment_analysis_action())},
        {&MENU::m_early_timing_estimate_action, MIVQ_EARLY_TIMING_ESTIMATE_ACTION,
         SLOT(early_timing_estimate_action())},
        {&MENU::m_check_netlist_action, MIVQ_CHECK_NETLIST_ACTION, SLOT(check_netlist_action())},
        {},
        {&MENU::m_xnr_writer_action, MIVQ_XNR_WRITER_ACTION, SLOT(xnr_writer_action())},
        {&MENU::m_equation_writer_action, MIVQ_EQUATION_WRITER_ACTION, SLOT(equation_writer_action())},
        {&MENU::m_equation_writer_fit_action, MIVQ_EQUATION_WRITER_FIT_ACTION,
         SLOT(equation_writer_fit_action())},
        {&MENU::m_tbt_writer_action, MIVQ_TBT_WRITER_ACTION, SLOT(tbt_writer_action())},
        {&MENU::m_eda_synthesis_action, MIVQ_EDA_SYNTHESIS_ACTION, SLOT(eda_synthesis_action())},
        {&MENU::m_eda_resynthesis_action, MIVQ_EDA_RESYNTHESIS_ACTION, SLOT(eda_resynthesis_action())},
    };
    static const HOB_MENU_ENTRY<MENU> results[] = {
        {&MENU::m_update_mif_action, MIVQ_UPDATE_MIF_ACTION, SLOT(update_mif_action())},
        {&MENU::m_report_action, MIVQ_RPWQ_ACTION, SLOT(report_action())},
        {&MENU::m_dynamic_synthesis_report_action, MIVQ_DYNAMIC_SYNTHESIS_REPORT_ACTION,
         SLOT(dynamic_synthesis_report_action())},
        {},
        {&MENU::m_joulerin_action, MIVQ_PTWQ_ACTION, SLOT(joulerin_action())},
        {&MENU::m_ssn_analyzer_tool_action, MIVQ_ROPQ_ACTION, SLOT(ssn_analyzer_tool_action())},
        {},
        {&MENU::m_compilation_notification_action, MIVQ_COMPILATION_NOTIFICATION_ACTION,
         SLOT(compilation_notification_action())},
    };
    hob_add_menu_entries(this, this, compilation);
    m_start_menu = new HOB_QMENU(tr("St&art"), this);
    addMenu(m_start_menu);
    hob_add_menu_entries(this, m_start_menu, start);
    hob_add_menu_entries(this, this, results);

    m_analyze_file_action->setVisible(false);
    m_start_recompile_action->setVisible(cfg_is_on("quick_recompile", true));
    m_report_action->setVisible(cfg_is_on(CFG_INI_VAR_SHOW_COMPILATION_REPORT));
    m_compilation_notification_action->setChecked(
        cfg_user_ini_is_on(CFG_USER_INI_COMPILATION_NOTIFICATIONS, false));
    enable_processing_actions(true, false, false);
    mivq_safe_connect(this, SIGNAL(aboutToShow()), this, SLOT(enable_processing_actions()));
}

void HOB_PROCESSING_MENU::enable_processing_actions(bool get, bool project, bool flow) {
    if (get) {
        project = hob_project_is_open();
        flow = flow_is_active();
    }
    const bool main = m_frame->is_main_window() || m_frame->get_clsid() == MIV_CLSID_PJM_PROJECT;
    const bool can_start = main && project && !flow;
    m_stop_action->setEnabled(main && project && flow);
    hob_enable_actions({m_start_compile_action, m_update_mif_action}, can_start);
    for (QAction* action : m_start_menu->actions())
        action->setEnabled(can_start);
    // Also of entries that a program took out. What a tool put in has obstacles of its own.
    for (QAction* action : findChildren<QAction*>(Qt::FindDirectChildrenOnly))
        action->setProperty(HOB_ACTION_OBSTACLE, project ? QString() : tr("No project is open"));
    const HOB_FRAME_WND* window = get_analyze_file_wnd();
    m_analyze_file_action->setEnabled(project && !flow && window && !window->get_untitled());
}

HOB_FRAME_WND* HOB_PROCESSING_MENU::get_analyze_file_wnd() const {
    return m_frame->get_active_window();
}
