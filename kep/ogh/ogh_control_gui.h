#pragma once

// Stands alone, so that the shell needs nothing else of this library.
class OGH_CONTROL_GUI {
public:
    // Called before a project is saved and before a flow that needs the analyzer's assignments. There is
    // nothing to prepare: true.
    static bool setup_assignment(bool) { return true; }
};
