/*
 * Finds device families and parts by name, and a family's name by its number, in the constant
 * device tables. A name goes through trim, which turns null into an empty string, and then through
 * find_record, which takes the first record that matches without regard to case.
 */
#include <algorithm>
#include <dev_table.h>
#include <wux_pirn.h>
#include <zyl_gen.h>

static std::string trim(const char* name) {
    return gen_trim(name ? name : "");
}

template <class RECORDS> static auto find_record(const RECORDS& records, const std::string& name) {
    const auto record =
        std::ranges::find_if(records, [&](const auto& r) { return gen_stricmp(r.name, name.c_str()) == 0; });
    // The address is that of the table's element and not of the span, which is a temporary of the
    // caller, so it outlives the call.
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
    const std::string text = trim(name);
    // An empty name is settled before the search, so only a name with text can come out as
    // invalid.
    if (text.empty() || gen_stricmp(text.c_str(), "AUTO") == 0) return DEV_PART_GENERIC;
    const DEV_PART_RECORD* record = find_record(dev_get_parts(), text);
    return record ? record->part : DEV_PART_INVALID;
}
