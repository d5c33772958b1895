#include "hob_debug.h"

#include <cstdarg>
#include <zyl_msg.h>

int hob_debug_printf(const char* format, ...) {
    constexpr int LEVEL = 2;
    va_list arguments;
    va_start(arguments, format);
    const int written = msg_local_vdebug("HOB", LEVEL, format, arguments);
    va_end(arguments);
    return written;
}
