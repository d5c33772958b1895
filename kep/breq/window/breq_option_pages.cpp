#include "window/breq_option_pages.h"

#include "controller/breq_user_settings.h"

#include <climits>
#include <gix_cfgq.h>
#include <mivq_resources.h>
#include <velq_page_info.h>
#include <zyl_cfg_ini.h>

namespace {

const std::vector<VELQ_CATEGORY> COLORS = {
    {"Selection highlight", MIVQ_COLOR_SELECTION, nullptr},
    {"Background", MIVQ_COLOR_BACKGROUND, nullptr},
    {"Time bars", MIVQ_COLOR_TIME_BAR, nullptr},
    {"Trigger position bar", MIVQ_COLOR_TRIGGER_BAR, nullptr},
    {"End of samples bar", MIVQ_COLOR_END_BAR, nullptr},
    {"Column header text", MIVQ_COLOR_COLUMN_HEADER, nullptr},
    {"Waveform grid lines", MIVQ_COLOR_GRID, nullptr},
    {"Data/Setup Window titles", MIVQ_COLOR_VIEW_TITLE, nullptr},
    {"Pre-synthesis node names", MIVQ_COLOR_PRE_SYNTHESIS, nullptr},
    {"Post-fitting node names", MIVQ_COLOR_POST_FITTING, nullptr},
    {"Group names", MIVQ_COLOR_GROUP, nullptr},
    {"Trigger mnemonics", MIVQ_COLOR_TRIGGER_MNEMONIC, nullptr},
    {"Data mnemonics", MIVQ_COLOR_DATA_MNEMONIC, nullptr},
    {"Sample numbers", MIVQ_COLOR_SAMPLE_NUMBER, nullptr},
    {"Segment numbers", MIVQ_COLOR_SEGMENT_NUMBER, nullptr},
    {"High values", MIVQ_COLOR_HIGH, nullptr},
    {"Low values", MIVQ_COLOR_LOW, nullptr},
    {"Bus values", MIVQ_COLOR_BUS, nullptr},
};
const std::vector<VELQ_CATEGORY> FONTS = {
    {"Data/Setup Window titles", MIVQ_FONT_VIEW_TITLE, nullptr},
    {"Column headers", MIVQ_FONT_COLUMN_HEADER, nullptr},
    {"Pre-synthesis node names", MIVQ_FONT_PRE_SYNTHESIS, nullptr},
    {"Post-fitting node names", MIVQ_FONT_POST_FITTING, nullptr},
    {"Group names", MIVQ_FONT_GROUP, nullptr},
    {"Trigger mnemonics", MIVQ_FONT_TRIGGER_MNEMONIC, nullptr},
    {"Data mnemonics", MIVQ_FONT_DATA_MNEMONIC, nullptr},
    {"Master time bar sample number", MIVQ_FONT_MASTER_BAR_SAMPLE, nullptr},
    {"Sample numbers", MIVQ_FONT_SAMPLE, nullptr},
    {"Master time bar segment numbers", MIVQ_FONT_MASTER_BAR_SEGMENT, nullptr},
    {"Segment numbers", MIVQ_FONT_SEGMENT, nullptr},
    {"Bus values", MIVQ_FONT_BUS, nullptr},
};

constexpr BREQ_USER_SETTINGS USER;
constexpr BREQ_VIEW_SETTINGS VIEW;

const std::vector<VELQ_SETTING> GENERAL = {
    {CFGQ_BREQ_SHOW_DUPLICATE_BUTTONS_STR,
     "Show the run buttons with the status line, and the transition buttons", USER.show_duplicate_buttons},
    {CFGQ_BREQ_AUTO_RECOMPILE_STR, "Compile a changed design before a run without asking",
     USER.auto_recompile},
    {CFGQ_BREQ_SHOW_HORZ_GRID_STR, "Show horizontal grid lines", USER.show_horz_grid},
    {CFGQ_BREQ_SHOW_VERT_GRID_STR, "Show vertical grid lines", USER.show_vert_grid},
    {CFGQ_BREQ_SHOW_TIME_BARS_STR, "Show time bars", USER.show_time_bars},
    {CFGQ_BREQ_SHOW_LEADING_ZEROES_STR, "Show leading zeros of bus values", USER.show_leading_zeroes},
    {CFGQ_BREQ_ALIGN_LEFT_STR, "Shorten long names at their end", VIEW.align_left},
    {CFGQ_BREQ_DISPLAY_MODE_STR, "Edit all states of a trigger flow in one window", VIEW.state_display_mode},
    {CFGQ_BREQ_INTER_LINE_SPACING_STR, "Space between lines, in pixels:", USER.inter_line_spacing, 0,
     BREQ_USER_SETTINGS::MAX_LINE_SPACING},
};

// Only where the tabs of an instance have trees of their own; else they show the same groups.
const std::vector<VELQ_SETTING> LINKS = {
    {CFGQ_BREQ_LINK_GROUPS_STR, "Link groups of the Data and the Setup tab", USER.link_groups},
    {CFGQ_BREQ_LINK_PROPERTIES_STR, "Link their bit order, too", USER.link_properties, 0, 1,
     CFGQ_BREQ_LINK_GROUPS_STR},
    {CFGQ_BREQ_LINK_ORDER_STR, "Link the order of their signals, too", USER.link_order, 0, 1,
     CFGQ_BREQ_LINK_GROUPS_STR},
    {CFGQ_BREQ_LINK_MNEMONICS_STR, "Link their mnemonics and display format, too", USER.link_mnemonics, 0, 1,
     CFGQ_BREQ_LINK_GROUPS_STR},
};

const std::vector<VELQ_SETTING> PRINTOUTS = {
    {CFGQ_BREQ_SHOW_TYPE_STR, "Print the types of signals", VIEW.show_type},
    {CFGQ_BREQ_SHOW_ALIAS_STR, "Print the aliases of signals", VIEW.show_alias},
    {CFGQ_BREQ_NAME_WIDTH_STR, "Widest names, in percent of the page:", VIEW.name_width, 0, 100},
    {CFGQ_BREQ_FIT_DATA_STR, "Fit all data into a number of pages", VIEW.page_fit_type},
    {CFGQ_BREQ_PAGES_WIDE_STR, "Pages side by side:", VIEW.pages_wide, 1, INT_MAX, CFGQ_BREQ_FIT_DATA_STR},
    {CFGQ_BREQ_PAGES_TALL_STR, "Pages below one another:", VIEW.pages_tall, 1, INT_MAX,
     CFGQ_BREQ_FIT_DATA_STR},
    {CFGQ_BREQ_ROWPP_STR, "Rows per page:", VIEW.rows_per_page, 1, INT_MAX, CFGQ_BREQ_FIT_DATA_STR, false},
    {CFGQ_BREQ_COLUMNPP_STR, "Samples per page:", VIEW.columns_per_page, 1, INT_MAX, CFGQ_BREQ_FIT_DATA_STR,
     false},
};

} // namespace

MIVQ_PAGE_INFO* breq_create_option_pages() {
    std::vector<VELQ_SETTING> general = GENERAL;
    if (cfg_is_on("use_mvr_tx_gen1")) general.insert(general.end(), LINKS.begin(), LINKS.end());
    auto* root = new MIVQ_PAGE_INFO(BREQ_OPTION_PAGE);
    root->children = {
        new VELQ_SETTING_INFO(BREQ_OPTION_PAGE + 1, "Logic Analyzer", CFGQ_KEY_ANALYZER, std::move(general)),
        new VELQ_COLOR_INFO(BREQ_OPTION_PAGE + 2, &COLORS), new VELQ_FONT_INFO(BREQ_OPTION_PAGE + 3, &FONTS),
        new VELQ_SETTING_INFO(BREQ_OPTION_PAGE + 4, "Printouts", CFGQ_KEY_ANALYZER, PRINTOUTS)};
    return root;
}
