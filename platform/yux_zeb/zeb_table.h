#pragma once

#include <span>
#include <zeb_variables.h>

// One row per variable: everything the database knows of it.
struct ZEB_VARIABLE_RECORD {
    enum FLAGS : unsigned {
        GLOBAL = 1,
        INSTANCE = 2,
        TAKES_SOURCE = 4,
        SEVERAL = 8, // may stand several times with different values
        NEEDS_SECTION = 16,
        CASE_SENSITIVE = 32,
        IS_SOURCE_FILE = 64,
        IS_PATH = 128,
    };

    ZEB_VARIABLE_TYPE_ENUM type;
    const char* name;
    const char* ui_name;
    const char* description;
    int value_type;
    const char* default_value;
    int file_category;
    int section; // kind of section that it may stand in
    unsigned flags;

    bool is(unsigned flag) const { return (flags & flag) != 0; }
};

std::span<const ZEB_VARIABLE_RECORD> zeb_get_variable_records();
// Null for an unknown type.
const ZEB_VARIABLE_RECORD* zeb_find_variable_record(ZEB_VARIABLE_TYPE_ENUM type);
// Whether a variable takes this value, which is not empty.
bool zeb_is_value_legal(const ZEB_VARIABLE_RECORD& record, const std::string& value);
