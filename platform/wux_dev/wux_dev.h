#pragma once

#include <vector>
#include <wux_dev_enum.h>

// Traits of a family.
inline constexpr int DEV_FAMILY_TRAIT_INSTALLED_5 = 5;
inline constexpr int DEV_FAMILY_TRAIT_INSTALLED_9 = 9;
inline constexpr int DEV_FAMILY_TRAIT_INSTALLED_10 = 10;
inline constexpr int DEV_FAMILY_TRAIT_ANALYZER = 23;
inline constexpr int DEV_FAMILY_TRAIT_NO_MORE_REVISIONS = 60;

// Traits of a part.
inline constexpr int DEV_PART_TRAIT_NO_PROGRAMMING_FILE = 4;

// Resources that a part has a number of.
inline constexpr int DEV_RESOURCE_SMALL_MEMORY = 1;
inline constexpr int DEV_RESOURCE_MEDIUM_MEMORY = 2;
inline constexpr int DEV_RESOURCE_LARGE_MEMORY = 3;
inline constexpr int DEV_RESOURCE_HARD_PROCESSOR = 34;

class DEV_FAMILY_MANAGER {
public:
    // Fills `result` with the families that have all traits; a family other than 0 limits it to that one.
    // False when there are none.
    static bool filter_family_list(std::vector<DEV_FAMILY_ENUM>* result, DEV_FAMILY_ENUM family,
                                   const std::vector<int>& traits, bool installed);
    static bool test_trait_of(DEV_FAMILY_ENUM family, int trait);
};

class DEV_PART_MANAGER {
public:
    // 0 for an unknown part.
    static DEV_FAMILY_ENUM get_family_of(DEV_PART_ENUM part);
    // 0 for an unknown part and for a resource that it lacks.
    static int get_device_resource_count_of(DEV_PART_ENUM part, int resource);
    static bool test_part_trait_of(DEV_PART_ENUM part, int trait);
};
