#include "zyl_mem.h"
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <new>
#include <unistd.h>
#include <zyl_msg.h>

MEM_INITIALIZER::MEM_INITIALIZER(const char*) {
    std::set_new_handler([] {
        std::set_new_handler(std::abort); // the report needs memory, too
        MSG_INTERNAL_ERROR("out of memory", "MEM");
    });
}

std::uint64_t mem_info_get_process_current_virtual_used() {
    std::uint64_t pages = 0;
    std::ifstream("/proc/self/statm") >> pages;
    return pages * static_cast<std::uint64_t>(sysconf(_SC_PAGESIZE));
}

std::string stl_tolower(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return text;
}

std::string stl_sprintf(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    va_list again;
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    va_end(arguments);
    std::string text(length > 0 ? length : 0, '\0');
    if (length > 0) std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    return text;
}
