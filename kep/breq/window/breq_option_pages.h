#pragma once

struct MIVQ_PAGE_INFO;

// The preferences dialog opens with this page when the analyzer's window asks for it.
constexpr int BREQ_OPTION_PAGE = 50;

// A new tree of pages with the editor's settings, colours and fonts.
MIVQ_PAGE_INFO* breq_create_option_pages();
