/*
 * Takes the web browser call and reports Self Help missing.
 */
#include <tool_functions.h>

extern "C" void zarq_dyn_launch_external_web_browser(QString, int) {
    hob_tell_missing_tool("Self Help");
}

static_assert(tool_matches(ZARQ_LAUNCH_BROWSER, zarq_dyn_launch_external_web_browser));
