#pragma once

#include "mivq_page_info.h"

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
