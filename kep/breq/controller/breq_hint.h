#pragma once

// What `BREQ_TX_MANAGER::updated` tells its receivers: a set of these bits. The low bits say who is meant,
// the high ones how much there is to do. Receivers are connected queued and read the state when a hint
// arrives.
enum BREQ_HINT : unsigned {
    // Who is meant.
    BREQ_HINT_TRIGGER = 0x1,    // node list and waveforms, state diagram, state texts, flow resources
    BREQ_HINT_HIERARCHY = 0x2,  // hierarchy panels
    BREQ_HINT_CONFIG = 0x4,     // signal configuration; with BREQ_HINT_REFRESH only
    BREQ_HINT_LOGS = 0x8,       // data log panels; of all runs, only those of the shown instance send it
    BREQ_HINT_INSTANCES = 0x10, // instance panel: its list and the status line
    BREQ_HINT_JTAG = 0x20,      // JTAG panel and programming files
    BREQ_HINT_LAYOUT = 0x40,    // tabs of instances and of what they show
    BREQ_HINT_CANVAS = 0x100,   // the drawn condition
    BREQ_HINT_VALIDITY = 0x400, // sent along when conditions or the validity of nodes changed

    BREQ_HINT_WAIT_FOR_JTAG = 0x800, // with BREQ_HINT_INSTANCES: somebody works on the JTAG chain

    // Bits of an acquisition's status (BREQ_ACQ_STATUS) that travel along.
    BREQ_HINT_ACQ_STATUS = 0x1ffe000,
    BREQ_HINT_CAPTURED = 0x400000,  // with BREQ_HINT_LAYOUT: an acquisition brought data
    BREQ_HINT_POWER_UP = 0x2000000, // the acquisition was one of the power-up trigger

    BREQ_HINT_IDLE = 0x4000000,    // nothing is acquired (any more)
    BREQ_HINT_RUNNING = 0x8000000, // an acquisition is under way

    // How much there is to do.
    BREQ_HINT_REBUILD = 0x10000000,  // the structure changed: begin anew
    BREQ_HINT_REFRESH = 0x20000000,  // the contents changed
    BREQ_HINT_SWITCHED = 0x40000000, // another instance is current
    BREQ_HINT_MODIFIED = 0x80000000, // the document's mark was brought up to date

    // What follows the end of every action.
    BREQ_HINT_ACTION_ENDED = BREQ_HINT_IDLE | BREQ_HINT_INSTANCES,
};

// For the bits of a received hint, whose highest one makes it negative.
constexpr bool breq_has_hint(int hint, unsigned bits) {
    return (static_cast<unsigned>(hint) & bits) == bits;
}
