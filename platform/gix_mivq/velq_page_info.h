#pragma once

#include "mivq_page_info.h"

#include <utility>

// One line of a colour or font page: what the user reads and the display resource it changes.
struct VELQ_CATEGORY {
    const char* name;
    int resource_id;
    void* reserved;
};

// A page of colours. The categories belong to whoever made the page.
struct VELQ_COLOR_INFO : MIVQ_PAGE_INFO {
    explicit VELQ_COLOR_INFO(int id = 0, const std::vector<VELQ_CATEGORY>* list = nullptr)
        : MIVQ_PAGE_INFO(id)
        , categories(list) {}

    const std::vector<VELQ_CATEGORY>* categories;
};

// A page of fonts, likewise.
struct VELQ_FONT_INFO : MIVQ_PAGE_INFO {
    explicit VELQ_FONT_INFO(int id = 0, const std::vector<VELQ_CATEGORY>* list = nullptr)
        : MIVQ_PAGE_INFO(id)
        , categories(list) {}

    const std::vector<VELQ_CATEGORY>* categories;
};

// One line of a page of stored settings: a box to tick when its values are 0 and 1, else a number.
struct VELQ_SETTING {
    const char* value_name;
    const char* text;
    int initial; // while nothing is stored
    int min = 0;
    int max = 1;
    // It can be changed only while this box, which stands above it, is or isn't ticked.
    const char* switch_name = nullptr;
    bool is_needed_on = true;
};

// A page of settings that are stored in one registry key.
struct VELQ_SETTING_INFO : MIVQ_PAGE_INFO {
    VELQ_SETTING_INFO(int id, const char* page_title, int registry_key, std::vector<VELQ_SETTING> list)
        : MIVQ_PAGE_INFO(id)
        , title(page_title)
        , key(registry_key)
        , settings(std::move(list)) {}

    const char* title;
    int key;
    std::vector<VELQ_SETTING> settings;
};
