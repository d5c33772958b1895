#include "hob_tool.h"

#include "hob_debug.h"

#include <mivq_message_box.h>
#include <QCoreApplication>
#include <zyl_tst.h>

void hob_tell_missing_tool(const char* tool_name) {
    const QString text =
        QCoreApplication::translate("HOB_TOOL", "%1 is not part of this installation.").arg(tool_name);
    // Scripts that test the program expect no box.
    if (tst_is_regtest_mode())
        hob_debug_printf("%s", qUtf8Printable(text));
    else
        mivq_message_box(text, MSG_PROMPT_TYPE_OK);
}
