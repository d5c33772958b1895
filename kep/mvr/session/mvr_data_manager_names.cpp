#include "mvr_data_manager.h"

#include <cmath>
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
    const float elapsed = static_cast<float>(clock - start_clock) / 1000;
    const float hours = std::floor(elapsed / 3600);
    const float minutes = std::floor(elapsed / 60);
    std::string name =
        (prefix ? prefix : "generic") + format_time(now, ": Trig @ %Y/%m/%d %H:%M:%S ") +
        stl_sprintf("(%.0f:%.0f:%.1f elapsed)", hours, minutes - 60 * hours, elapsed - 60 * minutes);
    if (now != previous)
        counter = 0;
    else if (clock - previous_clock < 1000)
        ++counter;
    previous = now;
    previous_clock = clock;
    return counter ? name + " #" + std::to_string(counter) : name;
}
