#pragma once

#include <span>
#include <wux_dev_enum.h>

// The suite's devices: one constant table behind the family, part and name queries.

struct DEV_FAMILY_RECORD {
    DEV_FAMILY_ENUM family;
    const char* name;
    std::span<const int> traits;
};

struct DEV_PART_RECORD {
    DEV_PART_ENUM part;
    const char* name;
    DEV_FAMILY_ENUM family;
    int hard_processors;
    int small_memory_blocks;
    int medium_memory_blocks;
    int large_memory_blocks;
};

std::span<const DEV_FAMILY_RECORD> dev_get_families();
// The first part of a family is its default device.
std::span<const DEV_PART_RECORD> dev_get_parts();
