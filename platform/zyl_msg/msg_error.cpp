/*
 * Reports broken invariants and writes debug lines, both to standard error. msg_internal_error()
 * runs the installed handler, then the report, then aborts; msg_report_internal_error() alone
 * returns to its caller. The handler is atomic, so it can be exchanged while other threads fail.
 */
#include "msg_error.h"
#include "msg_sinks.h"
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <utility>

namespace {

std::atomic<MSG_INTERNAL_ERROR_HANDLER> error_handler = nullptr;

// Libraries load on the main thread.
const std::thread::id main_thread = std::this_thread::get_id();

// Read once, so later changes of the environment have no effect. Unset gives -1, which silences
// level 0 and above; text that is no number gives 0.
int wanted_debug_level() {
    static const int level = [] {
        const char* text = std::getenv("KETTRIC_DEBUG");
        return text ? std::atoi(text) : -1;
    }();
    return level;
}

} // namespace

void msg_report_internal_error(const char* text, const char* tag, const char* file, int line) {
    const std::string report = std::string("Internal Error: ") + (text ? text : "") + " [" +
                               (tag ? tag : "") + "] " + (file ? file : "") + ":" + std::to_string(line);
    // Printed before the tests below, so the report gets out even when no box may be shown.
    std::fprintf(stderr, "%s\n", report.c_str());
    if (!msg_is_main_thread() || MSG_DISPLAY::m_no_msg_box) return;
    // A window that fails when it paints does so again behind the box.
    static bool is_showing = false;
    // A nested report returns here with only its line printed. A plain flag is enough, since other
    // threads have left above.
    if (std::exchange(is_showing, true)) return;
    const MSG_SINKS::USE sink(static_cast<MSG_REPORT*>(nullptr));
    if (sink.display()) sink.display()->internal_error_display(report.c_str());
    is_showing = false;
}

void msg_internal_error(const char* text, const char* tag, const char* file, int line) {
    // Loaded once, so that the handler cannot become null between test and call. One that throws
    // leaves the function here; after one that returns, the process still aborts.
    if (const auto handler = error_handler.load()) handler(text, tag, file, line);
    msg_report_internal_error(text, tag, file, line);
    std::abort();
}

MSG_INTERNAL_ERROR_HANDLER msg_set_internal_error_handler(MSG_INTERNAL_ERROR_HANDLER handler) {
    return error_handler.exchange(handler);
}

std::string msg_vformat(const char* format, va_list arguments) {
    va_list again;
    // Measuring uses up an argument list, so it works on a copy and leaves `arguments` for the
    // real pass.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, again);
    va_end(again);
    if (length < 0) return format; // a character that has no 8-bit form
    std::string text(static_cast<std::size_t>(length), '\0');
    // The length excludes the terminating null, hence + 1; that null lands on the one the string
    // already keeps after its end.
    std::vsnprintf(text.data(), text.size() + 1, format, arguments);
    return text;
}

int msg_local_vdebug(const char* tag, int level, const char* format, va_list arguments) {
    // With KETTRIC_DEBUG=2, levels up to 2 are written; higher ones return before any formatting.
    if (level > wanted_debug_level()) return 0;
    const std::string text = msg_vformat(format, arguments);
    // One call, so that lines of several threads do not mix.
    const int written = std::fprintf(stderr, "%s: %s\n", tag ? tag : "", text.c_str());
    return written > 0 ? written : 0;
}

bool msg_is_main_thread() {
    return std::this_thread::get_id() == main_thread;
}
