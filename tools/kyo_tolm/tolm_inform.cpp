#include <tool_functions.h>
#include <zyl_ztcl.h>

// Dialogs that this installation does not have.

extern "C" {

void tolm_dyn_clean_project_dlg(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Clean Project");
}

void tolm_dyn_archive_dlg(HOB_FRAME_WND*) {
    hob_tell_missing_tool(
        "Use \"project_archive NAME -all_revisions\" in View > Utility Windows > Tcl Console. "
        "Archive Project");
}

void tolm_dyn_start_gtf(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Generate Tcl File");
}

void tolm_dyn_bsdl_dlg(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Create Boundary-Scan File");
}

void tolm_dyn_import_assignment_dlg(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Import Assignments");
}

void tolm_dyn_check_netlist(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Check Netlist");
}

void tolm_dyn_customize_dlg(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Customize");
}

void tolm_dyn_restore_archive_dlg(HOB_FRAME_WND*, const std::string& archive) {
    const std::string command =
        ztcl_merge_words({"project_restore", archive.empty() ? "FILE" : archive, "-destination", "FOLDER"});
    // The analyzer's own program says so, too, and has no console.
    hob_tell_missing_tool(
        ("Use \"" + command +
         "\" in Kettric II under View > Utility Windows > Tcl Console. Restore Archived Project")
            .c_str());
}

void tolm_dyn_get_ip_regen_dlg(HOB_FRAME_WND*, const std::string&) {
    hob_tell_missing_tool("Regenerate IP Cores");
}

void tolm_dyn_assignment_groups_dlg(HOB_FRAME_WND*, int) {
    hob_tell_missing_tool("Assignment Groups");
}

void tolm_ras_dyn_remove_assignment(HOB_FRAME_WND*, int) {
    hob_tell_missing_tool("Remove Assignments");
}

void tolm_dyn_generate_power_estimator_file() {
    hob_tell_missing_tool("Generate Power Estimator File");
}

void tolm_dyn_organize_ksf() {
    hob_tell_missing_tool("Organize Settings File");
}

void tolm_dyn_system_console() {
    hob_tell_missing_tool("System Console");
}

void tolm_dyn_transceiver_toolkit() {
    hob_tell_missing_tool("Transceiver Toolkit");
}

void tolm_dyn_bus_analyzer() {
    hob_tell_missing_tool("Bus Analyzer");
}

void tolm_dyn_zephlon(const std::string&) {
    hob_tell_missing_tool("Zephlon");
}

int tolm_dyn_eda_gls_dlg(HOB_FRAME_WND*) {
    constexpr int CANCELLED = -1;
    hob_tell_missing_tool("Gate Level Simulation");
    return CANCELLED;
}

// Silent, as it runs after every opening of a project.
void tolm_dyn_ip_regen_dlg(HOB_FRAME_WND*) {}

} // extern "C"

static_assert(tool_matches(TOLM_CLEAN_PROJECT_DLG, tolm_dyn_clean_project_dlg));
static_assert(tool_matches(TOLM_ARCHIVE_DLG, tolm_dyn_archive_dlg));
static_assert(tool_matches(TOLM_START_GTF, tolm_dyn_start_gtf));
static_assert(tool_matches(TOLM_BSDL_DLG, tolm_dyn_bsdl_dlg));
static_assert(tool_matches(TOLM_IMPORT_ASSIGNMENT_DLG, tolm_dyn_import_assignment_dlg));
static_assert(tool_matches(TOLM_CHECK_NETLIST, tolm_dyn_check_netlist));
static_assert(tool_matches(TOLM_CUSTOMIZE_DLG, tolm_dyn_customize_dlg));
static_assert(tool_matches(TOLM_RESTORE_ARCHIVE_DLG, tolm_dyn_restore_archive_dlg));
static_assert(tool_matches(TOLM_GET_IP_REGEN_DLG, tolm_dyn_get_ip_regen_dlg));
static_assert(tool_matches(TOLM_ASSIGNMENT_GROUPS_DLG, tolm_dyn_assignment_groups_dlg));
static_assert(tool_matches(TOLM_REMOVE_ASSIGNMENT, tolm_ras_dyn_remove_assignment));
static_assert(tool_matches(TOLM_GENERATE_POWER_ESTIMATOR_FILE, tolm_dyn_generate_power_estimator_file));
static_assert(tool_matches(TOLM_ORGANIZE_KSF, tolm_dyn_organize_ksf));
static_assert(tool_matches(TOLM_SYSTEM_CONSOLE, tolm_dyn_system_console));
static_assert(tool_matches(TOLM_TRANSCEIVER_TOOLKIT, tolm_dyn_transceiver_toolkit));
static_assert(tool_matches(TOLM_BUS_ANALYZER, tolm_dyn_bus_analyzer));
static_assert(tool_matches(TOLM_ZEPHLON, tolm_dyn_zephlon));
static_assert(tool_matches(TOLM_EDA_GLS_DLG, tolm_dyn_eda_gls_dlg));
static_assert(tool_matches(TOLM_IP_REGEN_DLG, tolm_dyn_ip_regen_dlg));
