#include "window/breq_option_pages.h"

#include "controller/breq_user_settings.h"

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

} // namespace

MIVQ_PAGE_INFO* breq_create_option_pages() {
    std::vector<VELQ_SETTING> general = breq_get_settings(BREQ_SETTINGS_GENERAL);
    if (cfg_is_on("use_mvr_tx_gen1"))
        for (const VELQ_SETTING& setting : breq_get_settings(BREQ_SETTINGS_LINKS))
            general.push_back(setting);
    auto* root = new MIVQ_PAGE_INFO(BREQ_OPTION_PAGE);
    root->children = {
        new VELQ_SETTING_INFO(BREQ_OPTION_PAGE + 1, "Logic Analyzer", CFGQ_KEY_ANALYZER, std::move(general)),
        new VELQ_COLOR_INFO(BREQ_OPTION_PAGE + 2, &COLORS), new VELQ_FONT_INFO(BREQ_OPTION_PAGE + 3, &FONTS),
        new VELQ_SETTING_INFO(BREQ_OPTION_PAGE + 4, "Printouts", CFGQ_KEY_ANALYZER,
                              breq_get_settings(BREQ_SETTINGS_PRINTOUTS))};
    return root;
}
