#pragma once

#include <vector>

struct VELQ_SETTING;

// The user's choices for the editor that all its windows share. They are read anew for each window and on
// change of the suite's options.
struct BREQ_USER_SETTINGS {
    bool show_duplicate_buttons = true;
    // New groups of one tab follow the other tab's: at all, and in which respects.
    bool link_groups = true;
    bool link_properties = true;
    bool link_order = true;
    bool link_mnemonics = true;
    bool auto_recompile = false;
    bool show_horz_grid = true;
    int inter_line_spacing = 0; // pixels
    bool msb_first = true;
    bool show_leading_zeroes = true;
    bool show_vert_grid = false;
    bool show_time_bars = true;
};

// How one window shows and prints its document; begins with the user's choices.
struct BREQ_VIEW_SETTINGS {
    bool align_left = false; // long node names keep their start
    int page_fit_type = 0;   // 1: fit into pages_wide by pages_tall
    int rows_per_page = 35;
    int columns_per_page = 30;
    int pages_wide = 1;
    int pages_tall = 1;
    int name_width = 20; // percent of the page
    bool show_type = true;
    bool show_alias = true;
    bool state_display_mode = false; // the state-based flow is edited as one text
};

// --- the rows that read both and show them in the preferences ---

enum BREQ_SETTING_PAGE {
    BREQ_SETTINGS_GENERAL,
    BREQ_SETTINGS_LINKS, // only where the tabs of an instance have trees of their own
    BREQ_SETTINGS_PRINTOUTS,
    BREQ_SETTINGS_HIDDEN
};

std::vector<VELQ_SETTING> breq_get_settings(BREQ_SETTING_PAGE page);

// Reads values that the user has set; others stay.
void breq_read_settings(BREQ_USER_SETTINGS* user, BREQ_VIEW_SETTINGS* view);
