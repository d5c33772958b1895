#pragma once

#include "tad_control_int.h"

// What an acquisition reports. A capture of the power-up trigger has a code of its own, one above the normal
// one, for each state and for its end.
enum TAD_STATUS_CODE : unsigned {
    TAD_STATUS_STARTED = 0,       // first report of every run that begins
    TAD_STATUS_ARMED = 1,         // waits for the first trigger level
    TAD_STATUS_TRIGGER_LEVEL = 2, // the parameter tells which level was met
    TAD_STATUS_PRE_TRIGGER = 4,   // fills the part before the trigger
    TAD_STATUS_POST_TRIGGER = 6,
    TAD_STATUS_CAPTURED = 8,
    // data: the MVR_DATA_LOG that now holds the samples. The user may remove it at any moment: who looks at
    // it later must see first whether its trigger still has it.
    TAD_STATUS_OFFLOADED = 10,
    TAD_STATUS_SUCCEEDED = 12, // last report
    TAD_STATUS_POWER_UP = 1,   // added to the codes above for a power-up capture
    TAD_STATUS_NO_CLOCK = 14,  // still waiting one second after arming
    TAD_STATUS_BUSY = 15,      // somebody else uses the cable; it is tried again
    TAD_STATUS_FAILED = 16,    // last report; the parameter is a TAD_NODE_STATUS
};

// Why an acquisition failed.
enum TAD_NODE_STATUS : unsigned {
    TAD_NODE_FINE = 0, // also: the run was given up before this node's turn
    TAD_NODE_HUB_VERSION = 1,
    TAD_NODE_NO_HARDWARE = 2,
    TAD_NODE_HARDWARE_CHANGED = 3,
    TAD_NODE_BUSY = 4,
    TAD_NODE_NOT_FOUND = 5,
    TAD_NODE_JTAG_ERROR = 6,
    TAD_NODE_CHECKSUM = 7,  // the device holds another design than the session describes
    TAD_NODE_VERSION = 8,   // the node has another version than the session says
    TAD_NODE_CONDITION = 9, // an advanced condition is missing or wrong
};

// Receives the progress of one acquisition. Reports come on the acquisition's own thread, and none comes
// after code 12, 13 or 16: from then on the owner may delete the object.
class TAD_CONTROL_ELA_INT : public TAD_CONTROL_INT {
public:
    void node_interrupt_handler() override {}

    // `code` is a TAD_STATUS_CODE. `data` is null except for codes 10 and 11.
    virtual void report_status(unsigned code, unsigned param, void* data) = 0;
};

// For an acquisition that nobody watches.
class TAD_CONTROL_ELA_INT_NULL : public TAD_CONTROL_ELA_INT {
public:
    void report_status(unsigned, unsigned, void*) override {}
};
