/*
 * Answers questions about a part from its record in the device table. The lookups share one search
 * by part, and a part without a record gets a neutral answer instead of an error.
 */
#include <algorithm>
#include <dev_table.h>
#include <wux_dev.h>

static const DEV_PART_RECORD* find_part(DEV_PART_ENUM part) {
    const auto records = dev_get_parts();
    const auto record = std::ranges::find(records, part, &DEV_PART_RECORD::part);
    // Null stands for an unknown part, so callers must test the result before they read a field.
    return record != records.end() ? &*record : nullptr;
}

DEV_FAMILY_ENUM DEV_PART_MANAGER::get_family_of(DEV_PART_ENUM part) {
    const DEV_PART_RECORD* record = find_part(part);
    return record ? record->family : DEV_FAMILY_NONE;
}

int DEV_PART_MANAGER::get_device_resource_count_of(DEV_PART_ENUM part, int resource) {
    const DEV_PART_RECORD* record = find_part(part);
    // An unknown part gives 0, just like a known one that has none of the resource.
    if (!record) return 0;
    switch (resource) {
    case DEV_RESOURCE_SMALL_MEMORY:
        return record->small_memory_blocks;
    case DEV_RESOURCE_MEDIUM_MEMORY:
        return record->medium_memory_blocks;
    case DEV_RESOURCE_LARGE_MEMORY:
        return record->large_memory_blocks;
    case DEV_RESOURCE_HARD_PROCESSOR:
        return record->hard_processors;
    default:
        return 0;
    }
}

bool DEV_PART_MANAGER::test_part_trait_of(DEV_PART_ENUM /*part*/, int /*trait*/) {
    // Every part has a programming file; no other trait is asked for.
    return false;
}
