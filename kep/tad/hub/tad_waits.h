#pragma once

#include <atomic>

// How long acquisitions wait, in milliseconds. Tests shorten it.
struct TAD_WAITS {
    static inline std::atomic<unsigned> poll = 100;        // between two looks at a node
    static inline std::atomic<unsigned> poll_lock = 10000; // for the node's lock before a look
    static inline std::atomic<unsigned> second = 1000;     // the unit of time-outs
    static inline std::atomic<unsigned> stop = 500;        // how much longer after a stop
};
