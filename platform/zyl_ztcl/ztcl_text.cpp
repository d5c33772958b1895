#include "ztcl_text.h"
#include <cstdint>

static constexpr unsigned FIRST_ABOVE = 0x10000;

// The ten bits that a half carries; false when there is none. The second half is the one with the lower bits.
static bool read_half(const char* text, bool is_second, std::uint32_t* bits) {
    const auto byte = [&](int i) { return static_cast<unsigned char>(text[i]); };
    if (byte(0) != 0xED || (byte(1) & 0xF0) != (is_second ? 0xB0 : 0xA0) || (byte(2) & 0xC0) != 0x80)
        return false;
    *bits = (byte(1) & 0xFU) << 6 | (byte(2) & 0x3FU);
    return true;
}

std::string ztcl_from_tcl(const char* text) {
    std::string result;
    for (std::uint32_t high = 0, low = 0; *text;) {
        if (!read_half(text, false, &high) || !read_half(text + 3, true, &low)) {
            result += *text++;
            continue;
        }
        const std::uint32_t character = FIRST_ABOVE + (high << 10 | low);
        result += static_cast<char>(0xF0 | character >> 18);
        for (const int shift : {12, 6, 0})
            result += static_cast<char>(0x80 | (character >> shift & 0x3F));
        text += 6;
    }
    return result;
}

std::string ztcl_to_tcl(const std::string& text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(text[i + at]); };
        const bool is_above = (byte(0) & 0xF8) == 0xF0 && i + 3 < text.size();
        const std::uint32_t character = !is_above ? 0
                                                  : (byte(0) & 7U) << 18 | (byte(1) & 0x3FU) << 12 |
                                                        (byte(2) & 0x3FU) << 6 | (byte(3) & 0x3FU);
        if (character < FIRST_ABOVE || character > 0x10FFFF) {
            result += text[i];
            continue;
        }
        for (const std::uint32_t half :
             {0xD800 | (character - FIRST_ABOVE) >> 10, 0xDC00 | (character & 0x3FF)}) {
            result += '\xED';
            result += static_cast<char>(0x80 | (half >> 6 & 0x3F));
            result += static_cast<char>(0x80 | (half & 0x3F));
        }
        i += 3;
    }
    return result;
}
