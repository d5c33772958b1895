#pragma once

#include "hob_qmenu.h"

#include <string>
#include <zyl_fstr.h>

class HOB_FRAME_WND;

// The Processing menu, which starts the flows.
class HOB_PROCESSING_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    explicit HOB_PROCESSING_MENU(HOB_FRAME_WND* frame);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    QAction* get_stop_action() const { return m_stop_action; }
    QAction* get_start_compile_action() const { return m_start_compile_action; }
    QAction* get_report_action() const { return m_report_action; }
    QAction* get_dynamic_synthesis_report_action() const { return m_dynamic_synthesis_report_action; }
    QAction* get_ssn_analyzer_tool_action() const { return m_ssn_analyzer_tool_action; }
    QAction* get_compilation_notification_action() const { return m_compilation_notification_action; }
    QAction* get_analyze_file_action() const { return m_analyze_file_action; }
    QAction* get_update_mif_action() const { return m_update_mif_action; }
    HOB_QMENU* get_start_menu() const { return m_start_menu; }
    QAction* get_start_map_action() const { return m_start_map_action; }
    QAction* get_start_par_action() const { return m_start_par_action; }
    QAction* get_start_fitter_action() const { return m_start_fitter_action; }
    QAction* get_start_assembler_action() const { return m_start_assembler_action; }
    QAction* get_start_sta_action() const { return m_start_sta_action; }
    QAction* get_start_eda_net_action() const { return m_start_eda_net_action; }
    QAction* get_start_drc_action() const { return m_start_drc_action; }
    QAction* get_hierarchy_elaboration_action() const { return m_hierarchy_elaboration_action; }
    QAction* get_analysis_elaboration_action() const { return m_analysis_elaboration_action; }
    QAction* get_power_estimator_action() const { return m_power_estimator_action; }
    QAction* get_ssn_analyzer_action() const { return m_ssn_analyzer_action; }
    QAction* get_start_recompile_action() const { return m_start_recompile_action; }
    QAction* get_trevalin_action() const { return m_trevalin_action; }
    QAction* get_io_assignment_analysis_action() const { return m_io_assignment_analysis_action; }
    QAction* get_early_timing_estimate_action() const { return m_early_timing_estimate_action; }
    QAction* get_check_netlist_action() const { return m_check_netlist_action; }
    QAction* get_xnr_writer_action() const { return m_xnr_writer_action; }
    QAction* get_equation_writer_action() const { return m_equation_writer_action; }
    QAction* get_equation_writer_fit_action() const { return m_equation_writer_fit_action; }
    QAction* get_tbt_writer_action() const { return m_tbt_writer_action; }
    QAction* get_eda_synthesis_action() const { return m_eda_synthesis_action; }
    QAction* get_eda_resynthesis_action() const { return m_eda_resynthesis_action; }
    QAction* get_joulerin_action() const { return m_joulerin_action; }

public slots:
    // With `get` the two states are asked for, whatever the arguments.
    virtual void enable_processing_actions(bool get = true, bool project = false, bool flow = false);
    virtual void stop_action();
    virtual void start_compile_action() { start(FSTR_FLOW_FULL_COMPILATION); }
    virtual void start_recompile_action() { start(FSTR_FLOW_RECOMPILATION); }
    virtual void report_action();
    virtual void dynamic_synthesis_report_action() { open_tool(MIV_CLSID_DMR_DEFAULT_DOC); }
    virtual void ssn_analyzer_tool_action();
    virtual void compilation_notification_action();
    virtual void start_map_action() { start(FSTR_FLOW_ANALYSIS_AND_SYNTHESIS); }
    virtual void start_par_action() { start(FSTR_FLOW_PLACEMENT_AND_ROUTING); }
    virtual void start_fitter_action() { start(FSTR_FLOW_FITTER); }
    virtual void start_assembler_action() { start(FSTR_FLOW_ASSEMBLER); }
    virtual void start_sta_action() { start(FSTR_FLOW_TIMING_ANALYSIS); }
    virtual void start_eda_net_action() { start(FSTR_FLOW_EDA_NETLIST_WRITER); }
    virtual void start_drc_action() { start(FSTR_FLOW_DESIGN_RULE_CHECK); }
    virtual void analyze_file_action();
    virtual void update_mif_action() { start(FSTR_FLOW_MEMORY_UPDATE); }
    virtual void hierarchy_elaboration_action() { start(FSTR_FLOW_HIERARCHY_ELABORATION); }
    virtual void analysis_elaboration_action() { start(FSTR_FLOW_ANALYSIS_AND_ELABORATION); }
    virtual void power_estimator_action() { start(FSTR_FLOW_POWER_ESTIMATION); }
    virtual void ssn_analyzer_action();
    virtual void trevalin_action();
    virtual void io_assignment_analysis_action() { start(FSTR_FLOW_IO_ASSIGNMENT_ANALYSIS); }
    virtual void early_timing_estimate_action() { start(FSTR_FLOW_EARLY_TIMING_ESTIMATE); }
    virtual void check_netlist_action();
    virtual void xnr_writer_action();
    virtual void equation_writer_action() { start(FSTR_FLOW_EQUATION_WRITER, "map"); }
    virtual void equation_writer_fit_action() { start(FSTR_FLOW_EQUATION_WRITER, "cmp"); }
    virtual void tbt_writer_action() { start(FSTR_FLOW_TEST_BENCH_WRITER); }
    virtual void eda_synthesis_action() { start(FSTR_FLOW_EDA_SYNTHESIS); }
    virtual void eda_resynthesis_action();
    // For the noise analyzer's dialog, which is named after its library.
    virtual void ssn_dlg_destroyed(QObject* object);
    virtual void joulerin_action() { open_tool(MIV_CLSID_PTWQ_DEFAULT_DOC); }

protected:
    HOB_FRAME_WND* get_analyze_file_wnd() const;

private:
    void start(FSTR_FLOW_ENUM flow, const std::string& argument = "");

    HOB_FRAME_WND* m_frame;
    QAction* m_stop_action = nullptr;
    QAction* m_start_compile_action = nullptr;
    QAction* m_report_action = nullptr;
    QAction* m_dynamic_synthesis_report_action = nullptr;
    QAction* m_ssn_analyzer_tool_action = nullptr;
    QAction* m_compilation_notification_action = nullptr;
    QAction* m_analyze_file_action = nullptr;
    QAction* m_update_mif_action = nullptr;
    HOB_QMENU* m_start_menu = nullptr;
    QAction* m_start_map_action = nullptr;
    QAction* m_start_par_action = nullptr;
    QAction* m_start_fitter_action = nullptr;
    QAction* m_start_assembler_action = nullptr;
    QAction* m_start_sta_action = nullptr;
    QAction* m_start_eda_net_action = nullptr;
    QAction* m_start_drc_action = nullptr;
    QAction* m_hierarchy_elaboration_action = nullptr;
    QAction* m_analysis_elaboration_action = nullptr;
    QAction* m_power_estimator_action = nullptr;
    QAction* m_ssn_analyzer_action = nullptr;
    QAction* m_start_recompile_action = nullptr;
    QAction* m_trevalin_action = nullptr;
    QAction* m_io_assignment_analysis_action = nullptr;
    QAction* m_early_timing_estimate_action = nullptr;
    QAction* m_check_netlist_action = nullptr;
    QAction* m_xnr_writer_action = nullptr;
    QAction* m_equation_writer_action = nullptr;
    QAction* m_equation_writer_fit_action = nullptr;
    QAction* m_tbt_writer_action = nullptr;
    QAction* m_eda_synthesis_action = nullptr;
    QAction* m_eda_resynthesis_action = nullptr;
    QAction* m_joulerin_action = nullptr;
};
