/*
 * Gives code that writes a setting and code that reads it one shared spelling, so that both meet
 * at the same value. A value is found by its key number together with its text, and the groups
 * below follow the keys. An identifier can be renamed freely, but a changed text or key number
 * leaves the stored value behind, and a reader then gets its fallback. The defaults stand in
 * comments only; no constant carries them.
 */
#pragma once

// Names of the stored values by key. The texts are fixed: settings files hold them.

// Keys.
inline constexpr int CFGQ_KEY_GENERAL = 2;
// The number is part of a value's address: the same text under key 32 and under key 2 names two
// values. Moving a name to another key therefore loses what users have stored.
inline constexpr int CFGQ_KEY_ANALYZER = 32;
inline constexpr int CFGQ_KEY_SETTINGS_PAGE = 35;
// Some names under this key are put together at run time, so a stored name can be longer than the
// text listed for it.
inline constexpr int CFGQ_KEY_WINDOWS = 54;
// Holds up to fifteen values, one for each index of CFGQ_HLZQ_KEYWORD_ID. The number that ends a
// text equals its index, 0 to 14, so reordering the array would swap the stored words.
inline constexpr int CFGQ_KEY_SELF_HELP = 58;
inline constexpr int CFGQ_KEY_TOOLBARS = 59;

// Key 2: general switches. Bools are on by default, but for the first, the full path in titles and the one
// that follows the program's name.
inline constexpr char CFGQ_MIVQ_RELOAD_LAST_WORKSPACE[] = "mivq_reload_last_workspace";
inline constexpr char CFGQ_MIVQ_DEFAULT_DIRECTORY[] = "mivq_default_directory";
inline constexpr char CFGQ_MIVQ_SHOW_MDI_TABS[] = "mivq_show_mdi_tabs";
// Off by default, so a reader's fallback has to be false here.
inline constexpr char CFGQ_MIVQ_SHOW_FULLPATH_IN_WINDOW_TITLE[] = "mivq_show_fullpath_in_window_title";
inline constexpr char CFGQ_MIVQ_CASCADE_MRU_MENUS[] = "mivq_cascade_mru_menus";
inline constexpr char CFGQ_MIVQ_NUMBER_MRU_LISTS[] = "mivq_number_mru_lists";
inline constexpr char CFGQ_MIVQ_SAVE_BEFORE_LAUNCH_TASK[] = "mivq_save_before_launch_task";
// The whole text counts in a lookup, so this name and the shorter mivq_reload_last_workspace are
// separate values.
inline constexpr char CFGQ_MIVQ_RELOAD_LAST_WORKSPACE_FILES[] = "mivq_reload_last_workspace_files";
inline constexpr char CFGQ_MIVQ_RELOAD_LAST_PROJECT_WORKSPACE[] = "mivq_reload_last_project_workspace";
inline constexpr char CFGQ_HOB_CONFIRM_BEFORE_SAVE[] = "hob_confirm_before_save";
inline constexpr char CFGQ_HOB_CONFIRM_BEFORE_STOP_TASK[] = "hob_confirm_before_stop_task";
inline constexpr char CFGQ_HOB_LOCATION_SELECTION_MODEL[] = "hob_location_selection_model";
inline constexpr char CFGQ_HOB_SYNCH_TO_PIN_PLANNER[] = "hob_synch_to_pin_planner";
inline constexpr char CFGQ_HOB_SYNCH_TO_CHIP_PLANNER[] = "hob_synch_to_chip_planner";
inline constexpr char CFGQ_HOB_SYNCH_TO_TECH_MAP_VIEWER_POSTMAP[] = "hob_synch_to_tech_map_viewer_postmap";
inline constexpr char CFGQ_HOB_SYNCH_TO_TECH_MAP_VIEWER_POSTFIT[] = "hob_synch_to_tech_map_viewer_postfit";
inline constexpr char CFGQ_HOB_SYNCH_WITH_ANIMATION[] = "hob_synch_with_animation";
inline constexpr char CFGQ_PJM_AUTO_OPEN_RPW_BEFORE_TASK[] = "pjm_auto_open_rpw_before_task";
inline constexpr char CFGQ_PJM_CLOSE_WELCOME_SCREEN_AFTER_PROJECT_LOAD[] =
    "pjm_close_welcome_screen_after_project_load";
// Recently chosen top-level entities, newest first.
inline constexpr const char* CFGQ_RECENTLY_SELECTED_TOP_LEVEL[5] = {
    "recently_selected_top_level_0", "recently_selected_top_level_1", "recently_selected_top_level_2",
    "recently_selected_top_level_3", "recently_selected_top_level_4",
};

// Key 54: window layout, recent files and projects, external editor. A tool's title follows
// CFGQ_MIVQ_DETACH_ON_OPENING; a server's or program's name precedes the next one and the recent lists.
inline constexpr char CFGQ_HOB_CURRENT_PROJECT[] = "hob_current_project";
inline constexpr char CFGQ_MIVQ_LAST_PROJECT_OPEN[] = "mivq_last_project_open";
// Only the beginning of a name: the title added to it gives each tool its own value. When a title
// changes, the value stored under the old one is no longer read.
inline constexpr char CFGQ_MIVQ_DETACH_ON_OPENING[] = "mivq_detach_on_opening";
// Only the end of a name. Used without the name in front, it would address one value common to
// all.
inline constexpr char CFGQ_HOB_SINGLETON_DETACH_STATE[] = "hob_singleton_detach_state";
inline constexpr char CFGQ_HOB_USE_ETE[] = "hob_use_ete";
inline constexpr char CFGQ_HOB_ETE[] = "hob_ete";
inline constexpr char CFGQ_HOB_ETE_CLO[] = "hob_ete_clo";
// Completed in front like the detach state, so that programs sharing key 54 keep separate lists;
// the same holds for the projects.
inline constexpr char CFGQ_MIVQ_MRU_FILES[] = "mivq_mru_files";
inline constexpr char CFGQ_MIVQ_MRU_PROJECTS[] = "mivq_mru_projects";
inline constexpr char CFGQ_HOB_DOCK_WIDGET[] = "hob_dock_widget";

// Key 35.
inline constexpr char CFGQ_SETDQ_LAST_OPENED_PAGE[] = "setdq_last_opened_page";

// Key 58: self-help search words.
inline constexpr const char* CFGQ_HLZQ_KEYWORD_ID[15] = {
    "hlzq_keyword_id_0",  "hlzq_keyword_id_1",  "hlzq_keyword_id_2",  "hlzq_keyword_id_3",
    "hlzq_keyword_id_4",  "hlzq_keyword_id_5",  "hlzq_keyword_id_6",  "hlzq_keyword_id_7",
    "hlzq_keyword_id_8",  "hlzq_keyword_id_9",  "hlzq_keyword_id_10", "hlzq_keyword_id_11",
    "hlzq_keyword_id_12", "hlzq_keyword_id_13", "hlzq_keyword_id_14",
};

// Key 32: the analyzer editor. On by default:
inline constexpr char CFGQ_BREQ_SHOW_DUPLICATE_BUTTONS_STR[] = "breq_show_duplicate_buttons";
// In this group the text is the identifier between CFGQ_ and _STR, in lower case:
// CFGQ_BREQ_LINK_GROUPS_STR stands for breq_link_groups.
inline constexpr char CFGQ_BREQ_LINK_GROUPS_STR[] = "breq_link_groups";
inline constexpr char CFGQ_BREQ_LINK_PROPERTIES_STR[] = "breq_link_properties";
inline constexpr char CFGQ_BREQ_LINK_ORDER_STR[] = "breq_link_order";
inline constexpr char CFGQ_BREQ_LINK_MNEMONICS_STR[] = "breq_link_mnemonics";
inline constexpr char CFGQ_BREQ_SHOW_HORZ_GRID_STR[] = "breq_show_horz_grid";
inline constexpr char CFGQ_BREQ_MSB_FIRST_STR[] = "breq_msb_first";
inline constexpr char CFGQ_BREQ_SHOW_LEADING_ZEROES_STR[] = "breq_show_leading_zeroes";
inline constexpr char CFGQ_BREQ_SHOW_TIME_BARS_STR[] = "breq_show_time_bars";
inline constexpr char CFGQ_BREQ_SHOW_TYPE_STR[] = "breq_show_type";
inline constexpr char CFGQ_BREQ_SHOW_ALIAS_STR[] = "breq_show_alias";
// Off by default:
inline constexpr char CFGQ_BREQ_AUTO_RECOMPILE_STR[] = "breq_auto_recompile";
inline constexpr char CFGQ_BREQ_ALIGN_LEFT_STR[] = "breq_align_left";
inline constexpr char CFGQ_BREQ_SHOW_VERT_GRID_STR[] = "breq_show_vert_grid";
// Counted among the switches, not among the numbers below.
inline constexpr char CFGQ_BREQ_DISPLAY_MODE_STR[] = "breq_display_mode";
// Numbers, with their defaults:
inline constexpr char CFGQ_BREQ_INTER_LINE_SPACING_STR[] = "breq_inter_line_spacing"; // 0
inline constexpr char CFGQ_BREQ_FIT_DATA_STR[] = "breq_fit_data";                     // 0
// A number may come back from the store as text, "35" instead of 35, so convert the variant and do
// not test its type.
inline constexpr char CFGQ_BREQ_ROWPP_STR[] = "breq_rowpp";                           // 35
inline constexpr char CFGQ_BREQ_COLUMNPP_STR[] = "breq_columnpp";                     // 30
inline constexpr char CFGQ_BREQ_NAME_WIDTH_STR[] = "breq_name_width";                 // 20
inline constexpr char CFGQ_BREQ_PAGES_WIDE_STR[] = "breq_pages_wide";                 // 1
inline constexpr char CFGQ_BREQ_PAGES_TALL_STR[] = "breq_pages_tall";                 // 1
