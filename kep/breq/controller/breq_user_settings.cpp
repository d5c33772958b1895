/*
 * Describes each stored setting of the editor once, in a table that serves both the preferences
 * and the windows. breq_get_settings() turns the rows of one page into entries for the
 * preferences, and breq_read_settings() copies stored values into the user's and the window's
 * structures. Both reach the fields through member pointers in the table, so a new setting needs a
 * field with its initial value and a row.
 */
#include "breq_user_settings.h"

#include <algorithm>
#include <climits>
#include <gix_cfgq.h>
#include <variant>
#include <velq_page_info.h>

namespace {

using USER = BREQ_USER_SETTINGS;
using VIEW = BREQ_VIEW_SETTINGS;

// Joins both structures so that a single type of member pointer reaches the fields of either.
// Assigning it to one of its bases copies just that part back.
struct SETTINGS : USER, VIEW {};

// One setting: where it is shown, how it is stored and which field it fills.
struct ROW {
    BREQ_SETTING_PAGE page;
    const char* name; // in the registry
    const char* text;
    // The alternative decides how a stored value is read: as a flag, or as a number held between
    // min and max.
    std::variant<bool SETTINGS::*, int SETTINGS::*> member; // its first value counts while nothing is stored
    // The default range of 0 to 1 suits a box; rows with a real number give their own.
    int min = 0;
    int max = 1;
    // It can be changed only while this box, which stands above it, is or isn't ticked.
    const char* switch_name = nullptr;
    // False turns the condition round: the rows per page can be changed only while fitting into
    // pages is off, the number of pages only while it is on.
    bool is_needed_on = true;
};

// In the order of the pages.
constexpr ROW ROWS[] = {
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_SHOW_DUPLICATE_BUTTONS_STR,
     "Show the run buttons with the status line, and the transition buttons", &USER::show_duplicate_buttons},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_AUTO_RECOMPILE_STR,
     "Compile a changed design before a run without asking", &USER::auto_recompile},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_SHOW_HORZ_GRID_STR, "Show horizontal grid lines",
     &USER::show_horz_grid},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_SHOW_VERT_GRID_STR, "Show vertical grid lines", &USER::show_vert_grid},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_SHOW_TIME_BARS_STR, "Show time bars", &USER::show_time_bars},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_SHOW_LEADING_ZEROES_STR, "Show leading zeros of bus values",
     &USER::show_leading_zeroes},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_ALIGN_LEFT_STR, "Shorten long names at their end", &VIEW::align_left},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_DISPLAY_MODE_STR, "Edit all states of a trigger flow in one window",
     &VIEW::state_display_mode},
    {BREQ_SETTINGS_GENERAL, CFGQ_BREQ_INTER_LINE_SPACING_STR,
     "Space between lines, in pixels:", &USER::inter_line_spacing, 0, 100},

    {BREQ_SETTINGS_LINKS, CFGQ_BREQ_LINK_GROUPS_STR, "Link groups of the Data and the Setup tab",
     &USER::link_groups},
    {BREQ_SETTINGS_LINKS, CFGQ_BREQ_LINK_PROPERTIES_STR, "Link their bit order, too", &USER::link_properties,
     0, 1, CFGQ_BREQ_LINK_GROUPS_STR},
    {BREQ_SETTINGS_LINKS, CFGQ_BREQ_LINK_ORDER_STR, "Link the order of their signals, too", &USER::link_order,
     0, 1, CFGQ_BREQ_LINK_GROUPS_STR},
    {BREQ_SETTINGS_LINKS, CFGQ_BREQ_LINK_MNEMONICS_STR, "Link their mnemonics and display format, too",
     &USER::link_mnemonics, 0, 1, CFGQ_BREQ_LINK_GROUPS_STR},

    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_SHOW_TYPE_STR, "Print the types of signals", &VIEW::show_type},
    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_SHOW_ALIAS_STR, "Print the aliases of signals", &VIEW::show_alias},
    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_NAME_WIDTH_STR,
     "Widest names, in percent of the page:", &VIEW::name_width, 0, 100},
    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_FIT_DATA_STR, "Fit all data into a number of pages",
     &VIEW::page_fit_type},
    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_PAGES_WIDE_STR, "Pages side by side:", &VIEW::pages_wide, 1, INT_MAX,
     CFGQ_BREQ_FIT_DATA_STR},
    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_PAGES_TALL_STR, "Pages below one another:", &VIEW::pages_tall, 1,
     INT_MAX, CFGQ_BREQ_FIT_DATA_STR},
    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_ROWPP_STR, "Rows per page:", &VIEW::rows_per_page, 1, INT_MAX,
     CFGQ_BREQ_FIT_DATA_STR, false},
    {BREQ_SETTINGS_PRINTOUTS, CFGQ_BREQ_COLUMNPP_STR, "Samples per page:", &VIEW::columns_per_page, 1,
     INT_MAX, CFGQ_BREQ_FIT_DATA_STR, false},

    {BREQ_SETTINGS_HIDDEN, CFGQ_BREQ_MSB_FIRST_STR, "", &USER::msb_first},
};

} // namespace

std::vector<VELQ_SETTING> breq_get_settings(BREQ_SETTING_PAGE page) {
    // The initial values come from the member initializers of the structures, so the table doesn't
    // repeat them.
    constexpr SETTINGS INITIAL;
    std::vector<VELQ_SETTING> settings;
    for (const ROW& row : ROWS) {
        if (row.page != page) continue;
        // Flags and numbers both become an int here: show_time_bars gives 1, rows_per_page gives
        // 35.
        const int initial = std::visit([&](auto member) { return int(INITIAL.*member); }, row.member);
        settings.push_back(
            {row.name, row.text, initial, row.min, row.max, row.switch_name, row.is_needed_on});
    }
    return settings;
}

// Both pointers must be valid, since the present values are read through them first. Rows of all
// pages are read, the hidden one included.
void breq_read_settings(BREQ_USER_SETTINGS* user, BREQ_VIEW_SETTINGS* view) {
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_ANALYZER);
    // Starting from the caller's values is what lets a setting without a stored value stay as it
    // is.
    SETTINGS settings{*user, *view};
    for (const ROW& row : ROWS) {
        if (!key.contains(row.name)) continue;
        const QVariant value = key.value(row.name);
        // get_if gives a pointer to the member pointer, hence the double star. Numbers are
        // clamped, as the registry may hold anything: a line spacing of 250 becomes 100, and 0
        // pages side by side become 1.
        if (const auto* flag = std::get_if<bool SETTINGS::*>(&row.member))
            settings.** flag = value.toBool();
        else
            settings.*std::get<int SETTINGS::*>(row.member) = std::clamp(value.toInt(), row.min, row.max);
    }
    // The finer links mean nothing without linked groups, so other code can test each of them
    // alone. Only the copy in memory is changed; the stored choices are back once groups are
    // linked again.
    if (!settings.link_groups)
        settings.link_properties = settings.link_order = settings.link_mnemonics = false;
    *user = settings;
    *view = settings;
}
