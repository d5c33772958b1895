#include <algorithm>
#include <dev_table.h>
#include <string_view>
#include <wux_pirn.h>

static std::string_view trim(const char* text) {
    std::string_view view = text ? text : "";
    const auto first = view.find_first_not_of(' ');
    if (first == view.npos) return {};
    return view.substr(first, view.find_last_not_of(' ') - first + 1);
}

static char lower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}

static bool same_name(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char x, char y) { return lower(x) == lower(y); });
}

template <class RECORDS> static auto find_record(const RECORDS& records, std::string_view name) {
    const auto record = std::ranges::find_if(records, [&](const auto& r) { return same_name(r.name, name); });
    return record != records.end() ? &*record : nullptr;
}

bool pirn_exists_dev_family_enum_by_string(const char* name) {
    return pirn_get_dev_family_enum_by_string(name) != DEV_FAMILY_NONE;
}

DEV_FAMILY_ENUM pirn_get_dev_family_enum_by_string(const char* name) {
    const DEV_FAMILY_RECORD* record = find_record(dev_get_families(), trim(name));
    return record ? record->family : DEV_FAMILY_NONE;
}

const char* pirn_get_user_string(DEV_FAMILY_ENUM family) {
    for (const DEV_FAMILY_RECORD& record : dev_get_families())
        if (record.family == family) return record.name;
    return "";
}

bool pirn_exists_dev_part_enum_by_string(const char* name) {
    return find_record(dev_get_parts(), trim(name)) != nullptr;
}

DEV_PART_ENUM pirn_get_dev_part_enum_by_string(const char* name) {
    const std::string_view text = trim(name);
    if (text.empty() || same_name(text, "AUTO")) return DEV_PART_GENERIC;
    const DEV_PART_RECORD* record = find_record(dev_get_parts(), text);
    return record ? record->part : DEV_PART_INVALID;
}
