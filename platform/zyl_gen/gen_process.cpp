#include "zyl_gen.h"
#include <atomic>
#include <mutex>

namespace {

std::atomic<bool> is_kettric_exe = false;
std::atomic<bool> is_ui_process = false;
std::atomic<bool> is_qt = false;

} // namespace

bool gen_get_is_kettric_exe() {
    return is_kettric_exe;
}

bool gen_get_is_ui_process() {
    return is_ui_process;
}

bool gen_get_is_qt() {
    return is_qt;
}

void gen_set_process_kind(bool kettric_exe, bool ui, bool qt) {
    is_kettric_exe = kettric_exe;
    is_ui_process = ui;
    is_qt = qt;
}

void gen_set_command_line(const char* command_line) {
    static std::mutex mutex;
    static std::string copy; // for whoever looks at the process from outside
    const std::lock_guard lock(mutex);
    copy = command_line ? command_line : "";
}
