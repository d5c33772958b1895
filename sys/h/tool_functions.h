#pragma once

#include "hob_fw_state_enum.h"
#include "hob_tool.h"

#include <map>
#include <mivq_instance_name.h>
#include <QList>
#include <QString>
#include <QVariant>
#include <string>
#include <wux_pirn.h>

class HOB_FRAME_INFO;
class HOB_FRAME_WND;
class HOB_SETTINGS_DLG;
class QMdiSubWindow;
class QWidget;
struct MIVQ_PAGE_INFO;

// The functions of the tool libraries that the shell and its tool windows load by name. A frame window may be
// null unless the menu's own window is passed.

// Every tool window library has one of these, named after the library: <library>_create_frame_wnd.
using HOB_CREATE_FRAME_WND = HOB_FRAME_WND*(HOB_FW_STATE_ENUM state, HOB_FRAME_INFO* info);

// New-project wizard. True when a project was created; `project` goes in as the proposed name and comes back
// as the project file.
inline constexpr HOB_TOOL<bool(HOB_FRAME_WND*, std::string* project, const std::string& directory,
                               const std::string& file)>
    TAVQ_NEW_PROJECT_WIZARD{"kyo_tavq", "tavq_dyn_new_project_wizard"};

// Project and file dialogs.
inline constexpr HOB_TOOL<bool(HOB_FRAME_WND*)> TOLM_CHECK_IF_DEVICE_INSTALLED{
    "kyo_tolm", "tolm_dyn_check_if_device_installed"};
inline constexpr HOB_TOOL<bool(HOB_FRAME_WND*)> TOLM_VALIDATE_FAMILY_AND_DEVICE_SETTINGS{
    "kyo_tolm", "tolm_dyn_validate_family_and_device_settings"};
inline constexpr HOB_TOOL<QWidget*(HOB_FRAME_WND*)> TOLM_GET_REVISIONS_DLG{"kyo_tolm",
                                                                           "tolm_dyn_get_revisions_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_COPY_PROJECT_DLG{"kyo_tolm",
                                                                      "tolm_dyn_copy_project_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, QList<QMdiSubWindow*>*)> TOLM_SELECT_WINDOW_DLG{
    "kyo_tolm", "tolm_dyn_select_window_dlg"};
// `chosen` stays empty when the user cancels.
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, const QString& directory, std::string* chosen)>
    TOLM_EXPORT_DB_DLG{"kyo_tolm", "tolm_dyn_export_db_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_FILE_NEW_DLG{"kyo_tolm", "tolm_dyn_file_new_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, const QString& application)> TOLM_ABOUT_DLG{
    "kyo_tolm", "tolm_dyn_about_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_IP_REGEN_DLG{"kyo_tolm", "tolm_dyn_ip_regen_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_CLEAN_PROJECT_DLG{"kyo_tolm",
                                                                       "tolm_dyn_clean_project_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_ARCHIVE_DLG{"kyo_tolm", "tolm_dyn_archive_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_START_GTF{"kyo_tolm", "tolm_dyn_start_gtf"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_BSDL_DLG{"kyo_tolm", "tolm_dyn_bsdl_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_IMPORT_ASSIGNMENT_DLG{"kyo_tolm",
                                                                           "tolm_dyn_import_assignment_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_CHECK_NETLIST{"kyo_tolm", "tolm_dyn_check_netlist"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TOLM_CUSTOMIZE_DLG{"kyo_tolm", "tolm_dyn_customize_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, const std::string& archive)> TOLM_RESTORE_ARCHIVE_DLG{
    "kyo_tolm", "tolm_dyn_restore_archive_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, const std::string&)> TOLM_GET_IP_REGEN_DLG{
    "kyo_tolm", "tolm_dyn_get_ip_regen_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, int)> TOLM_ASSIGNMENT_GROUPS_DLG{
    "kyo_tolm", "tolm_dyn_assignment_groups_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, int)> TOLM_REMOVE_ASSIGNMENT{"kyo_tolm",
                                                                            "tolm_ras_dyn_remove_assignment"};
// The chosen corner, negative when the user cancels.
inline constexpr HOB_TOOL<int(HOB_FRAME_WND*)> TOLM_EDA_GLS_DLG{"kyo_tolm", "tolm_dyn_eda_gls_dlg"};
inline constexpr HOB_TOOL<void()> TOLM_GENERATE_POWER_ESTIMATOR_FILE{
    "kyo_tolm", "tolm_dyn_generate_power_estimator_file"};
inline constexpr HOB_TOOL<void()> TOLM_ORGANIZE_KSF{"kyo_tolm", "tolm_dyn_organize_ksf"};
inline constexpr HOB_TOOL<void()> TOLM_SYSTEM_CONSOLE{"kyo_tolm", "tolm_dyn_system_console"};
inline constexpr HOB_TOOL<void()> TOLM_TRANSCEIVER_TOOLKIT{"kyo_tolm", "tolm_dyn_transceiver_toolkit"};
inline constexpr HOB_TOOL<void()> TOLM_BUS_ANALYZER{"kyo_tolm", "tolm_dyn_bus_analyzer"};
inline constexpr HOB_TOOL<void(const std::string&)> TOLM_ZEPHLON{"kyo_tolm", "tolm_dyn_zephlon"};

// Preferences.
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, QList<MIVQ_PAGE_INFO*>*, int page)> VELQ_OPTIONS_DLG{
    "pov_velq", "velq_dyn_options_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, bool on)> VELQ_SET_RECEIVE_NOTIFICATIONS{
    "pov_velq", "velq_dyn_set_receive_notifications"};

// Fills `picked` with the design nodes that the user chose.
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, MIVQ_INSTANCE_NAME_LIST* picked, const QString& title)>
    NIFQ_NODE_FINDER{"pov_nifq", "nifq_dyn_node_finder_dialog_instance_name_widget"};

// Help. Topics: 0 contents, 1 devices, 2 EDA interfaces, 3 what's new, 4 tutorial, 5 messages, 6 command
// line.
inline constexpr HOB_TOOL<void(int topic)> HLPQ_SHOW_ENUMERATED_TOPIC{"kyo_hlpq",
                                                                      "hlpq_dyn_show_enumerated_topic_impl"};
inline constexpr HOB_TOOL<void(int message_id)> HLPQ_SHOW_MSG_HELP{"kyo_hlpq", "hlpq_dyn_show_msg_help_impl"};
inline constexpr HOB_TOOL<void(const char* topic)> HLPQ_DISPLAY_TOPIC{"kyo_hlpq",
                                                                      "hlpq_dyn_display_topic_impl"};

// Links and feedback.
inline constexpr HOB_TOOL<void(int page)> WOBQ_WEB_PAGE{"kyo_wobq",
                                                        "wobq_dyn_locate_to_web_page_based_on_enum"};
inline constexpr HOB_TOOL<void(const char* url)> WOBQ_URL{"kyo_wobq",
                                                          "wobq_dyn_locate_to_web_page_based_on_url"};
inline constexpr HOB_TOOL<void(const char* url)> WOBQ_FILE_OR_LINK{
    "kyo_wobq", "wobq_dyn_go_to_optional_or_web_help_or_spr_url"};
inline constexpr HOB_TOOL<void(std::string area)> WOBQ_FEEDBACK{"kyo_wobq", "wobq_dyn_feedback"};
inline constexpr HOB_TOOL<void(QString text, int)> ZARQ_LAUNCH_BROWSER{
    "hlz_zarq", "zarq_dyn_launch_external_web_browser"};

// Device support of the noise analyzer, and whether the compiler takes engineering changes.
inline constexpr HOB_TOOL<void(DEV_PART_ENUM* part)> ROPQ_GET_PART{"rux_ropq", "ropq_get_part_enum"};
inline constexpr HOB_TOOL<bool(DEV_PART_ENUM part, bool)> ROPQ_IS_DEVICE_SUPPORTED{"rux_ropq",
                                                                                   "ropq_is_device_support"};
inline constexpr HOB_TOOL<void(bool* supported)> TVBQ_SUPPORT_ECO_COMPILE{"ozz_tvbq",
                                                                          "tvbq_support_eco_compile"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TVBQ_MAIN_DLG{"ozz_tvbq", "tvbq_launch_main_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, const std::string&, const std::string&)> TVBQ_ADD_DLG{
    "ozz_tvbq", "tvbq_launch_add_trevalin_dlg"};

// Settings and assignments.
// False when the settings cannot be changed or written.
inline constexpr HOB_TOOL<bool(const char* file, bool global, bool instance, const char* categories,
                               const char* hierarchy, bool overwrite, bool replace_all, bool all)>
    MZD_IMPORT{"zeu_mzd_ras_engine", "mzd_drl_import"};
inline constexpr HOB_TOOL<void(const char* revision)> KTK_DELETE_INCREMENTAL_DB{
    "yux_ktk", "ktk_db_util_delete_incremental_db"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, int tab)> DSET_DEVICE_DLG{"zeu_dset", "dset_dyn_device_dlg"};
// The settings dialog or null; the library may be missing.
inline constexpr HOB_TOOL<HOB_SETTINGS_DLG*(HOB_FRAME_WND*, const QString& revision, int page)>
    SETDQ_GET_SETTINGS_DLG{"zeu_setdq", "setdq_get_settings_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, const QVariant&)> UBEQ_BACK_ANNOTATE_DLG{
    "pov_ubeq", "ubeq_dyn_open_back_annotate_dialog"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> FDWQ_EXPORT_DLG{"pov_fdwq", "fdwq_dyn_export_dialog"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> TPRW_WIZARD{"rux_tprw", "tprw_dyn_tempiro_wizard"};

// Design partitions. The export dialog gets four nulls and a zeroed record; 0 is success.
inline constexpr HOB_TOOL<void(std::map<std::string, std::string>*, HOB_FRAME_WND*)> FOPQ_IMPORT_DLG{
    "pov_fopq", "fopq_dyn_import_dialog"};
inline constexpr HOB_TOOL<char(HOB_FRAME_WND*, void*, void*, void*, void*, void* record)> FOPQ_EXPORT_DLG{
    "pov_fopq", "fopq_dyn_show_kic_export_dialog"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> FOPQ_GENERATE_SCRIPTS_DLG{
    "pov_fopq", "fopq_dyn_show_kpm_generate_scripts_dialog"};

// Scripts, file properties, plug-ins, clamp files (the last library may be missing).
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*)> CAWQ_RUN_SCRIPTS_DLG{"pov_cawq",
                                                                     "cawq_launch_run_scripts_dlg"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, const QString& path)> LIRQ_FILE_PROPERTIES{
    "pov_lirq", "lirq_dyn_file_properties"};
inline constexpr HOB_TOOL<void(HOB_FRAME_WND*, int, int, bool)> GPIM_PLUG_IN_MANAGER{
    "galo_gpim", "gpim_dyn_open_plug_in_manager"};
inline constexpr HOB_TOOL<void(QWidget*, const char*, const char* name, bool*)> MIBQ_EXPORT_CLAMP_FILE{
    "jiv_mibq", "mibq_export_isp_clamp_editor_to_jivwq"};

// The older archiver; false unless all files were processed. What its nameless flags mean is its own.
struct ARC_ARCHIVE_REQUEST {
    std::string archive_name;
    bool include_outputs = false;
    bool include_libraries = false;
    bool include_source_files = false;
    bool overwrite = false;
    bool flag_6 = false;
    bool all_revisions = false;
    bool version_compatible_database = false;
    bool dunmold = false;
    bool general_archive = false;
    bool flag_11 = false;
    std::string text_12;
    std::string file_list;
    bool flag_14 = false;
    bool disable_export_database = false;
    bool flag_16 = false;
    bool restrict_file_selection = false;
    bool flag_18 = false;
    bool flag_19 = false;
    bool flag_20 = true;
    bool flag_21 = false;
};
inline constexpr HOB_TOOL<bool(ARC_ARCHIVE_REQUEST*)> ARC_ARCHIVE{"pov_arc_tcl", "arc_drl_archive"};
