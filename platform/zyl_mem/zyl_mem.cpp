/*
 * Decides what a failing `new` does, beside a few process and text helpers. The handler that
 * MEM_INITIALIZER installs serves the whole process, but reads the count that MEM_FALLIBLE_SCOPE
 * keeps for the current thread.
 */
#include "zyl_mem.h"
#include <cstdlib>
#include <fstream>
#include <new>
#include <unistd.h>
#include <zyl_msg.h>

// A count, not a flag, so that the end of an inner scope leaves the outer one in force.
static thread_local int fallible_scopes = 0;

MEM_FALLIBLE_SCOPE::MEM_FALLIBLE_SCOPE() {
    ++fallible_scopes;
}

MEM_FALLIBLE_SCOPE::~MEM_FALLIBLE_SCOPE() {
    --fallible_scopes;
}

MEM_INITIALIZER::MEM_INITIALIZER(const char*) {
    std::set_new_handler([] {
        if (fallible_scopes > 0) throw std::bad_alloc();
        std::set_new_handler(std::abort); // the report needs memory, too
        MSG_INTERNAL_ERROR("out of memory", "MEM");
    });
}

std::uint64_t mem_info_get_process_current_virtual_used() {
    std::uint64_t pages = 0;
    // If the read fails, `pages` stays 0 and so does the result.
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
    std::string text = msg_vformat(format, arguments);
    va_end(arguments);
    return text;
}
