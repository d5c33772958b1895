/*
 * Decides whether a value suits a variable, and tidies the look of times and frequencies. Both
 * rest on one splitter that parts a number from its unit; the check then compares the unit with
 * the list for the value type. Families and devices are looked up by name instead, and
 * enumerations go by the numbers that the variable allows.
 */
#include "zeb_table.h"
#include <algorithm>
#include <charconv>
#include <initializer_list>
#include <wux_pirn.h>
#include <zyl_gen.h>

namespace {

// A number and the unit behind it.
struct QUANTITY {
    std::string number, unit;
    bool legal = false;
};

QUANTITY split_quantity(const std::string& text) {
    QUANTITY quantity;
    const auto begin = text.find_first_not_of(' ');
    if (begin == text.npos) return quantity;
    double number = 0;
    const char* first = text.data() + begin;
    const char* last = text.data() + text.size();
    // The double is thrown away; parsing serves to find where the number ends. Fixed format takes
    // no exponent, so "1e3" becomes the number 1 with the unit "e3", which no list below has.
    const auto result = std::from_chars(first, last, number, std::chars_format::fixed);
    if (result.ec != std::errc()) return quantity;
    quantity.legal = true;
    quantity.number.assign(first, result.ptr);
    const char* unit = std::find_if(result.ptr, last, [](char c) { return c != ' '; });
    quantity.unit.assign(unit, last);
    // Without a unit the search gives npos, and npos + 1 is 0, so the erase is harmless.
    quantity.unit.erase(quantity.unit.find_last_not_of(' ') + 1);
    return quantity;
}

bool is_quantity(const std::string& value, std::initializer_list<const char*> units) {
    const QUANTITY quantity = split_quantity(value);
    return quantity.legal && std::ranges::any_of(units, [&](const char* unit) {
               return gen_stricmp(quantity.unit.c_str(), unit) == 0;
           });
}

} // namespace

void zeb_string_to_user_friendly(std::string* text, ZEB_VARIABLE_TYPE_ENUM type, bool) {
    const int value_type = zeb_get_value_type(type);
    if (value_type != ZEB_VALUE_TIME && value_type != ZEB_VALUE_FREQUENCY) return;
    const QUANTITY quantity = split_quantity(*text);
    // "10ns" becomes "10 ns". A bare number or unreadable text stays as it is.
    if (quantity.legal && !quantity.unit.empty()) *text = quantity.number + " " + quantity.unit;
}

bool zeb_is_value_legal(const ZEB_VARIABLE_RECORD& record, const std::string& value) {
    if (record.type == ZEB_VARIABLE_FAMILY) return pirn_exists_dev_family_enum_by_string(value.c_str());
    if (record.type == ZEB_VARIABLE_DEVICE)
        return pirn_get_dev_part_enum_by_string(value.c_str()) != DEV_PART_INVALID;
    switch (record.value_type) {
    case ZEB_VALUE_BOOL:
        return gen_stricmp(value.c_str(), "on") == 0 || gen_stricmp(value.c_str(), "off") == 0;
    case ZEB_VALUE_ENUM: {
        const std::vector<int> values = zeb_get_variable_enum_value_types(record.type, false, 0);
        // An unknown text gives 0 and "On" gives 2. Neither is among the allowed 363 and 395, so
        // both are refused.
        return std::ranges::find(values, zeb_string_to_enum_type(value.c_str())) != values.end();
    }
    case ZEB_VALUE_INTEGER:
    case ZEB_VALUE_DOUBLE:
        return is_quantity(value, {""});
    case ZEB_VALUE_TIME:
        return is_quantity(value, {"", "s", "ms", "us", "ns", "ps", "fs"});
    case ZEB_VALUE_FREQUENCY:
        return is_quantity(value, {"", "Hz", "kHz", "MHz", "GHz"});
    default:
        return true;
    }
}
