/*
 * Passes a printf format and its arguments on to msg_local_vdebug as a va_list.
 */
#include "plv_trace.h"

#include <cstdarg>
#include <zyl_msg.h>

void plv_trace(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    msg_local_vdebug("PLV", 1, format, arguments);
    va_end(arguments);
}
