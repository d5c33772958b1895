#include <tool_inform.h>

extern "C" void zarq_dyn_launch_external_web_browser(QString, int) {
    tool_inform("Self Help");
}

static_assert(tool_matches(ZARQ_LAUNCH_BROWSER, zarq_dyn_launch_external_web_browser));
