/*
 * Formats clock readings and times and gives C strings null-tolerant comparison, conversion and
 * trimming. The functions share no state, so they can be called in any order. The case-blind
 * comparisons all end in gen_ascii_stricmp(), which folds letters through lower() and leaves the
 * locale out of it.
 */
#include "zyl_gen.h"
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <istream>
#include <limits>

namespace {

// Unsigned, so that bytes above 0x7F sort after ASCII, as they do in strcmp().
unsigned char lower(char c) {
    return static_cast<unsigned char>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
}

} // namespace

std::uint32_t gen_get_tick_count() {
    using namespace std::chrono;
    // The cast keeps the low 32 bits, so the count wraps after about 49.7 days; an unsigned
    // difference of two readings stays right across one wrap.
    return static_cast<std::uint32_t>(
        duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

std::string gen_format_elapsed_time(std::int64_t seconds) {
    seconds = std::max<std::int64_t>(seconds, 0);
    char text[40];
    // Hours are not cut at a day: 90061 seconds give "25:01:01".
    std::snprintf(text, sizeof text, "%02lld:%02d:%02d", static_cast<long long>(seconds / 3600),
                  static_cast<int>(seconds / 60 % 60), static_cast<int>(seconds % 60));
    return text;
}

std::string gen_get_iso_style_date_and_time(std::int64_t seconds) {
    const std::time_t time = seconds;
    std::tm local;
    if (!localtime_r(&time, &local)) return "";
    char text[40];
    return std::string(text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local));
}

int gen_strcmp(const char* a, const char* b) {
    if (!a || !b) return (a != nullptr) - (b != nullptr);
    return std::strcmp(a, b);
}

int gen_ascii_stricmp(const char* a, const char* b) {
    if (!a || !b) return (a != nullptr) - (b != nullptr);
    // Testing the end of `a` alone is enough: if `b` ends first, its 0 differs from the letter in
    // `a`.
    while (*a && lower(*a) == lower(*b))
        ++a, ++b;
    return lower(*a) - lower(*b);
}

int gen_stricmp(const char* a, const char* b) {
    return gen_ascii_stricmp(a, b);
}

int gen_ilexcmp(const char* a, const char* b) {
    return gen_ascii_stricmp(a, b);
}

std::size_t gen_strlen(const char* text) {
    return text ? std::strlen(text) : 0;
}

bool gen_is_empty_string(const char* text) {
    return !text || !*text;
}

std::string gen_trim(std::string_view text) {
    constexpr char BLANKS[] = " \t\r\n\f\v";
    const std::size_t begin = text.find_first_not_of(BLANKS);
    if (begin == text.npos) return "";
    return std::string(text.substr(begin, text.find_last_not_of(BLANKS) + 1 - begin));
}

bool gen_skip_utf8_mark(std::istream& file) {
    if (!file || file.peek() != 0xEF) return false; // of a pipe nothing can be read twice
    char start[3] = {};
    if (file.read(start, sizeof start) && std::string_view(start, sizeof start) == "\xEF\xBB\xBF")
        return true;
    // A file shorter than three bytes has set the fail bit, with which seekg() would do nothing.
    file.clear();
    file.seekg(0);
    return false;
}

char* gen_strrev(char* text) {
    if (text) std::reverse(text, text + std::strlen(text));
    return text;
}

int gen_atoi(const char* text) {
    // Where long is wider than int, "3000000000" fits it and is then clamped to 2147483647 instead
    // of being truncated.
    const long number = text ? std::strtol(text, nullptr, 10) : 0;
    return static_cast<int>(
        std::clamp<long>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

void gen_wildcard_to_reg_expr(std::string* text, bool) {
    std::string pattern;
    for (char c : *text) {
        if (c == '*')
            pattern += ".*";
        else if (c == '?')
            pattern += '.';
        else {
            // strchr() also finds the terminating null, hence the test of `c`. "a*.v" becomes
            // "a.*\.v".
            if (std::strchr(R"(^$\.+()[]{}|/)", c) && c) pattern += '\\';
            pattern += c;
        }
    }
    *text = pattern;
}
