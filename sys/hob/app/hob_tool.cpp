#include "hob_tool.h"

#include "hob_debug.h"

#include <msg_failures.h>
#include <zyl_tst.h>

void hob_tell_missing_tool(const char* tool_name) {
    MSG_O message; // posted for scripts, which see no boxes
    message.fill_args("%1!s! is not part of this installation./OHOB_MISSING_TOOL", tool_name);
    // Scripts that test the program expect no box.
    if (!tst_is_regtest_mode()) {
        message.prompt();
        return;
    }
    MSG_FAILURES::add(message, false);
    hob_debug_printf("%s", message.get_msg_text_c_str());
}
