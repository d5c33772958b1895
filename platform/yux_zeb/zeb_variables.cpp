/*
 * Answers questions about variables out of the table of records. Most functions find the record by
 * its type and hand out one field or flag; an unknown type yields an empty string, 0, false or an
 * empty list. Two small tables translate the names of enumeration values and traits into numbers.
 * Parameters without a name have no influence on the answer, and a few functions answer the same
 * for every variable.
 */
#include "zeb_table.h"
#include <dev_table.h>
#include <zeb_variables.h>
#include <zyl_fio.h>
#include <zyl_gen.h>

namespace {

struct NAMED_NUMBER {
    const char* name;
    int number;
};

// 0 stands for not found, so no row may have that number. The size of the table is deduced, so
// rows can be added without other changes here.
template <std::size_t N> int find_number(const NAMED_NUMBER (&table)[N], const char* name) {
    for (const NAMED_NUMBER& row : table)
        if (gen_stricmp(row.name, name) == 0) return row.number;
    return 0;
}

constexpr int ENUM_ON = 2;
constexpr NAMED_NUMBER ENUM_VALUES[] = {{"Off", 1}, {"On", ENUM_ON}, {"VCD", 363}, {"SAF", 395}};
// Each number needs its row in ENUM_VALUES; without one it would have no name, and no text could
// choose it.
constexpr int POWER_FILE_KINDS[] = {363, 395};

constexpr NAMED_NUMBER TRAITS[] = {{"case_sensitive", ZEB_TRAIT_CASE_SENSITIVE},
                                   {"not_listed", ZEB_TRAIT_NOT_LISTED},
                                   {"file", ZEB_TRAIT_FILE},
                                   {"path", ZEB_TRAIT_PATH}};

} // namespace

// Goes through the records in order, so the first of two equal names would win.
ZEB_VARIABLE_TYPE_ENUM zeb_user_name_to_variable_type_enum(const char* name) {
    for (const ZEB_VARIABLE_RECORD& record : zeb_get_variable_records())
        if (gen_stricmp(record.name, name) == 0) return record.type;
    return 0;
}

const char* zeb_get_variable_user_name(ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    return record ? record->name : "";
}

const char* zeb_variable_type_to_string(ZEB_VARIABLE_TYPE_ENUM type) {
    return zeb_get_variable_user_name(type);
}

const char* zeb_get_variable_ui_name_string(ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    return record ? record->ui_name : "";
}

const char* zeb_get_variable_desc(ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    return record ? record->description : "";
}

bool zeb_is_obsolete_assignment_name(const char* /*name*/) {
    return false; // there is no earlier version
}

// The ZEB_VALUE_ constants begin at 1, so the 0 of an unknown type equals none of them.
int zeb_get_value_type(ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    return record ? record->value_type : 0;
}

const char* zeb_get_variable_default_value(ZEB_VARIABLE_TYPE_ENUM type, const char*, bool, int family) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    if (!record) return "";
    // The order of the parts matters: the first one of the family is its default. A family without
    // parts falls through to the default in the record.
    if (type == ZEB_VARIABLE_DEVICE)
        for (const DEV_PART_RECORD& part : dev_get_parts())
            if (part.family == family) return part.name;
    return record->default_value;
}

// Enumeration variables share one list, whatever the family. Other variables get an empty one, so
// no value passes as an enumeration value for them.
std::vector<int> zeb_get_variable_enum_value_types(ZEB_VARIABLE_TYPE_ENUM type, bool, int) {
    if (zeb_get_value_type(type) != ZEB_VALUE_ENUM) return {};
    return {std::begin(POWER_FILE_KINDS), std::end(POWER_FILE_KINDS)};
}

// The way back from zeb_string_to_enum_type, in the spelling of the table: 363 gives "VCD", and a
// number without a row gives "".
const char* zeb_enum_type_to_user_string(int value) {
    for (const NAMED_NUMBER& row : ENUM_VALUES)
        if (row.number == value) return row.name;
    return "";
}

int zeb_string_to_enum_type(const char* text) {
    return find_number(ENUM_VALUES, text);
}

bool zeb_test_variable_trait_of(ZEB_VARIABLE_TYPE_ENUM type, int trait) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    if (!record) return false;
    switch (trait) {
    case ZEB_TRAIT_CASE_SENSITIVE:
        return record->is(ZEB_VARIABLE_RECORD::CASE_SENSITIVE);
    case ZEB_TRAIT_FILE:
        return record->is(ZEB_VARIABLE_RECORD::IS_SOURCE_FILE);
    case ZEB_TRAIT_PATH:
        return record->is(ZEB_VARIABLE_RECORD::IS_PATH);
    // ZEB_TRAIT_NOT_LISTED ends here as well, since the records have no flag for it.
    default:
        return false;
    }
}

int zeb_string_to_variable_trait(const char* name) {
    return find_number(TRAITS, name);
}

int zeb_get_file_category(ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    return record ? record->file_category : 0;
}

int zeb_get_gui_location_for_variable(ZEB_VARIABLE_TYPE_ENUM) {
    return 0;
}

bool zeb_variable_includes_ase_category(ZEB_VARIABLE_TYPE_ENUM, int) {
    return false;
}

// The answer is the same step for every variable, known or not.
const char* zeb_get_variable_cmp_smart_action_string(ZEB_VARIABLE_TYPE_ENUM) {
    return "DONE";
}

// The sections that the variable may stand in, where ZEB_SECTION_NONE means outside of any. A
// variable of ZEB_SECTION_CHIP gives {0, 2}, or just {2} when it has NEEDS_SECTION.
std::vector<int> zeb_get_variable_section_types(ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    if (!record) return {};
    if (record->section == ZEB_SECTION_NONE || record->is(ZEB_VARIABLE_RECORD::NEEDS_SECTION))
        return {record->section};
    return {ZEB_SECTION_NONE, record->section};
}

// The flag of the record decides alone; the section number is not looked at.
bool zeb_variable_takes_target(int, ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    return record && record->is(ZEB_VARIABLE_RECORD::INSTANCE);
}

bool zeb_variable_takes_src_dest(int, ZEB_VARIABLE_TYPE_ENUM type) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    return record && record->is(ZEB_VARIABLE_RECORD::TAKES_SOURCE);
}

bool zeb_test_file_category_target_type(ZEB_VARIABLE_TYPE_ENUM type, int category, bool entity_needed, bool) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(type);
    if (!record || entity_needed) return false; // an entity may be given, none of the variables needs it
    // Category 7 asks for the GLOBAL flag and 8 for INSTANCE; any other number gives false.
    if (category == ZEB_TARGET_GLOBAL) return record->is(ZEB_VARIABLE_RECORD::GLOBAL);
    return category == ZEB_TARGET_INSTANCE && record->is(ZEB_VARIABLE_RECORD::INSTANCE);
}

void zeb_get_list_of_variables_for_family(std::vector<int>* types, int, bool global, bool instance) {
    types->clear();
    // With both wishes the mask is 1 | 2 = 3, and is() accepts a record that has either bit. With
    // neither the mask is 0, which matches no record, so the list stays empty.
    const unsigned wanted =
        (global ? ZEB_VARIABLE_RECORD::GLOBAL : 0u) | (instance ? ZEB_VARIABLE_RECORD::INSTANCE : 0u);
    for (const ZEB_VARIABLE_RECORD& record : zeb_get_variable_records())
        if (record.is(wanted)) types->push_back(record.type);
}

// File type 0 adds nothing. An analyzer file has a variable of its own, and any other type counts
// as a source file.
ZEB_VARIABLE_TYPE_ENUM zeb_fio_file_type_to_var_type(int file_type, bool) {
    if (file_type == 0) return 0;
    const bool analyzer = file_type == FIO_FILE_TYPE_ANALYZER;
    return analyzer ? ZEB_VARIABLE_ANALYZER_USE_FILE : ZEB_VARIABLE_SOURCE_FILE;
}
