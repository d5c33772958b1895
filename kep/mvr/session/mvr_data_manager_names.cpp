#include "mvr_data_manager.h"

#include <cstdio>
#include <ctime>
#include <mutex>
#include <zyl_gen.h>
#include <zyl_mem.h>

namespace {

std::string format_time(std::time_t time, const char* format) {
    std::tm local{};
    localtime_r(&time, &local);
    char text[64];
    return std::string(text, std::strftime(text, sizeof text, format, &local));
}

} // namespace

std::string MVR_DATA_MANAGER::name_auto_gen(const char* prefix) {
    static std::mutex mutex;
    static std::time_t previous = std::time(nullptr);
    static std::uint16_t counter = 0xFFFF; // the first call makes it 0
    const std::lock_guard lock(mutex);
    const std::time_t now = std::time(nullptr);
    counter = now == previous ? static_cast<std::uint16_t>(counter + 1) : 0;
    previous = now;
    return (prefix ? prefix : "generic") + format_time(now, ": %Y/%m/%d %H:%M:%S ") + " #" +
           std::to_string(counter);
}

std::string MVR_DATA_MANAGER::name_auto_gen_trigger_time(std::uint32_t start_clock, const char* prefix) {
    static std::mutex mutex;
    static std::time_t previous = std::time(nullptr);
    static std::uint32_t previous_clock = gen_get_tick_count();
    static std::uint16_t counter = 0;
    const std::lock_guard lock(mutex);
    const std::uint32_t clock = gen_get_tick_count();
    const std::time_t now = std::time(nullptr);
    const std::uint32_t tenths = static_cast<std::uint32_t>((std::uint64_t{clock - start_clock} + 50) / 100);
    std::string name = (prefix ? prefix : "generic") + format_time(now, ": Trig @ %Y/%m/%d %H:%M:%S ") +
                       stl_sprintf("(%u:%u:%u.%u elapsed)", tenths / 36000, tenths / 600 % 60,
                                   tenths / 10 % 60, tenths % 10);
    if (now != previous)
        counter = 0;
    else if (clock - previous_clock < 1000)
        ++counter;
    previous = now;
    previous_clock = clock;
    return counter ? name + " #" + std::to_string(counter) : name;
}

bool MVR_DATA_MANAGER::is_automatic_name(const char* name) {
    int length = 0;
    std::sscanf(name, "%*[^:]: %*4d/%*2d/%*2d %*2d:%*2d:%*2d %n", &length);
    if (length == 0) std::sscanf(name, "%*[^:]: Trig @ %*4d/%*2d/%*2d %*2d:%*2d:%*2d %n", &length);
    return length > 0;
}
