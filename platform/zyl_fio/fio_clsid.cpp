#include "fio_clsid.h"
#include <cstdio>

// "{00000001-6E4B-4D1A-A752-3C901FE864B3}" is the one text form.

std::string fio_clsid_to_str(const GUID& clsid, int) {
    char text[40];
    const std::uint8_t* d = clsid.Data4;
    std::snprintf(text, sizeof text, "{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", clsid.Data1,
                  clsid.Data2, clsid.Data3, d[0], d[1], d[2], d[3], d[4], d[5], d[6], d[7]);
    return text;
}

bool fio_str_to_clsid(const std::string& text, GUID* clsid) {
    constexpr char FORM[] = "{00000000-0000-0000-0000-000000000000}";
    if (text.size() != sizeof FORM - 1) return false;
    std::string digits;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool is_digit = std::string("0123456789abcdefABCDEF").find(text[i]) != std::string::npos;
        if (FORM[i] == '0' ? !is_digit : text[i] != FORM[i]) return false;
        if (is_digit) digits += text[i];
    }
    const auto number = [&digits](std::size_t from, std::size_t count) {
        return static_cast<std::uint32_t>(std::stoul(digits.substr(from, count), nullptr, 16));
    };
    clsid->Data1 = number(0, 8);
    clsid->Data2 = static_cast<std::uint16_t>(number(8, 4));
    clsid->Data3 = static_cast<std::uint16_t>(number(12, 4));
    for (std::size_t i = 0; i < 8; ++i)
        clsid->Data4[i] = static_cast<std::uint8_t>(number(16 + 2 * i, 2));
    return true;
}
