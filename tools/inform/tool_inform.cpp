#include "tool_inform.h"

#include <hob_debug.h>
#include <mivq_message_box.h>
#include <QCoreApplication>
#include <zyl_tst.h>

void tool_inform(const char* tool_name) {
    const QString text =
        QCoreApplication::translate("tool_inform", "%1 is not part of this installation.").arg(tool_name);
    if (tst_is_regtest_mode())
        hob_debug_printf("%s", qUtf8Printable(text));
    else
        mivq_message_box(text, MSG_PROMPT_TYPE_OK);
}
