#pragma once

// How a frame window is shown. Tool libraries get it when they create a window.
enum HOB_FW_STATE_ENUM : int {
    HOB_FW_MAIN = 0,             // main window of another program than the suite's own
    HOB_FW_ATTACHED = 1,         // in the MDI area of a main window
    HOB_FW_DETACHED = 2,         // a top-level window of its own
    HOB_FW_KETTRIC_MAIN = 3,     // main window of the suite's own program
    HOB_FW_KETTRIC_ATTACHED = 4, // the same two in the suite's own program
    HOB_FW_KETTRIC_DETACHED = 5,
};
