#pragma once

// Numbers of device families and parts. No further includes: the session library takes nothing else from
// here.

// 0 is no family; any other number may come from a session file.
enum DEV_FAMILY_ENUM : int {
    DEV_FAMILY_NONE = 0,
    DEV_FAMILY_ZK10 = 6,
    DEV_FAMILY_ZK20 = 11,
    DEV_FAMILY_ZK40 = 58,
    DEV_FAMILY_DEFAULT = DEV_FAMILY_ZK40,
};

enum DEV_PART_ENUM : int {
    DEV_PART_INVALID = -1,
    DEV_PART_GENERIC = 0,
    DEV_PART_ZK10M040A,
    DEV_PART_ZK10M080A,
    DEV_PART_ZK20M100A,
    DEV_PART_ZK20M200A,
    DEV_PART_ZK40M400B,
    DEV_PART_ZK40M800B,
};
