#pragma once

#include <string>

// What the macros of page headers and footers stand for.
struct HOB_MACRO_VALUES {
    std::string file_name;    // %f
    std::string file_time;    // %t
    std::string file_date;    // %d
    int page_number = 1;      // %p
    int page_count = 1;       // %P
    std::string project_name; // %j
    std::string h_text;       // %h
    std::string revision;     // %a
    std::string v_text;       // %v
    std::string r_text;       // %r
    std::string file_path;    // gives %f, %d and %t when those are empty
};
