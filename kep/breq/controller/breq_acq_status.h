#pragma once

// Status of an instance's acquisition as the callback reports it and the controller keeps it: one of these
// values. A capture of the power-up trigger has BREQ_ACQ_POWER_UP set, too, in reports only.
enum BREQ_ACQ_STATUS : unsigned {
    BREQ_ACQ_NONE = 0,
    BREQ_ACQ_ARMED = 0x2000,
    BREQ_ACQ_PRE_TRIGGER = 0x4000,
    BREQ_ACQ_TRIGGER_LEVEL = 0x8000, // the parameter tells which level or state
    BREQ_ACQ_POST_TRIGGER = 0x10000,
    BREQ_ACQ_OFFLOADING = 0x20000,
    BREQ_ACQ_NOT_RUNNING = 0x40000, // the last report of a run that succeeded
    BREQ_ACQ_FAILED = 0x80000,      // the last report of one that did not; the parameter is a TAD_NODE_STATUS
    BREQ_ACQ_NO_CLOCK = 0x200000,
    BREQ_ACQ_CAPTURED = 0x400000, // the samples are in the report's log
    BREQ_ACQ_STARTED = 0x800000,
    BREQ_ACQ_BUSY = 0x1000000,
    BREQ_ACQ_POWER_UP = 0x2000000,

    BREQ_ACQ_KEPT = 0x1ffe000, // what the controller keeps of a report
};

constexpr bool breq_is_acquiring(unsigned status) {
    return status != BREQ_ACQ_NONE && status != BREQ_ACQ_NOT_RUNNING && status != BREQ_ACQ_FAILED;
}
