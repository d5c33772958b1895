/*
 * Hands a printf-style format and its arguments on to the message library's debug output.
 */
#include "tad_debug.h"

#include <cstdarg>
#include <zyl_msg.h>

void tad_debug(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    msg_local_vdebug("TAD", 2, format, arguments);
    va_end(arguments);
}
