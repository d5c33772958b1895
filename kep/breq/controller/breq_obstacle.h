#pragma once

// What has to be done before instances can run, the first thing first.
enum class BREQ_OBSTACLE {
    CONDITION, // complete a drawn condition, or correct the flow program
    COMPILATION,
    CHANGED_FILE,  // open the session again: compilations take its file, which others have replaced
    OTHER_SESSION, // set the project to this session: it compiles another one, or none
    ROUTING,
    JTAG, // choose a device that answers
    PROGRAMMING,
    NONE,
};
