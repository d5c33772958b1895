#pragma once

#include <cstdarg>
#include <string>

// Internal errors are for broken invariants, never for what a user can cause.

// Stops the process with an internal error that quotes the expression, unless it holds.
#define MSG_CHECK(expression, tag)                                                                           \
    ((expression) ? static_cast<void>(0) : msg_internal_error(#expression, tag, __FILE__, __LINE__))

// Stops the process with an internal error of that text.
#define MSG_INTERNAL_ERROR(text, tag) msg_internal_error(text, tag, __FILE__, __LINE__)

// Reports the text, the module's tag and the place, on standard error and, on the main thread, in a box; then
// aborts.
[[noreturn]] void msg_internal_error(const char* text, const char* tag, const char* file, int line);

// The same report for the few places that go on with a failure result.
void msg_report_internal_error(const char* text, const char* tag, const char* file, int line);

// Called by msg_internal_error() before anything else, so that a test can throw from it. Null takes it away.
using MSG_INTERNAL_ERROR_HANDLER = void (*)(const char* text, const char* tag, const char* file, int line);
MSG_INTERNAL_ERROR_HANDLER
msg_set_internal_error_handler(MSG_INTERNAL_ERROR_HANDLER handler); // the former one

// printf into a string of any length.
std::string msg_vformat(const char* format, va_list arguments);

// Writes one line to standard error when the environment variable KETTRIC_DEBUG holds `level` or a higher
// number. Returns the characters written.
int msg_local_vdebug(const char* tag, int level, const char* format, va_list arguments);

// Whether the calling thread is the process's first, the one with the user interface.
bool msg_is_main_thread();
