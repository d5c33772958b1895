#pragma once

#include <wux_dev_enum.h>

// Names of device families and parts, compared without case and surrounding blanks.

bool pirn_exists_dev_family_enum_by_string(const char* name);
// 0 for an unknown name.
DEV_FAMILY_ENUM pirn_get_dev_family_enum_by_string(const char* name);
// Empty for an unknown family.
const char* pirn_get_user_string(DEV_FAMILY_ENUM family);
bool pirn_exists_dev_part_enum_by_string(const char* name);
// DEV_PART_GENERIC for an empty name or "AUTO", DEV_PART_INVALID for an unknown one.
DEV_PART_ENUM pirn_get_dev_part_enum_by_string(const char* name);
