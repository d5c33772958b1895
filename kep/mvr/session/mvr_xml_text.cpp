/*
 * Converts between UTF-8 and the UTF-16 of Xerces. Faulty input does not make a conversion fail: a
 * stray byte becomes the character of the same value, and half a surrogate pair becomes U+FFFD.
 */
#include "mvr_xml.h"

namespace {

void append_utf8(std::string& text, char32_t c) {
    // Each following byte carries 6 bits: U+20AC becomes E2 82 AC.
    const auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((c >> shift) & 0x3F)); };
    if (c < 0x80) {
        text += static_cast<char>(c);
    } else if (c < 0x800) {
        text += static_cast<char>(0xC0 | (c >> 6));
        tail(0);
    } else if (c < 0x10000) {
        text += static_cast<char>(0xE0 | (c >> 12));
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | (c >> 18));
        tail(12);
        tail(6);
        tail(0);
    }
}

// The character that starts at text[i], and its length in bytes; a byte that starts none stands for itself.
char32_t decode_utf8(std::string_view text, std::size_t i, std::size_t& length) {
    const auto byte = [&](std::size_t k) { return static_cast<unsigned char>(text[k]); };
    const unsigned char first = byte(i);
    // Length 0 marks bytes that start no character: following bytes, C0 and C1, which only begin
    // overlong forms, and F5 upwards, beyond the Unicode range.
    length = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
    char32_t c = length == 1 ? first : first & (0x7F >> length);
    // Checked before the loop, so a sequence cut off at the end of the text is not read past it.
    bool valid = length > 0 && length <= text.size() - i;
    for (std::size_t k = 1; valid && k < length; ++k) {
        valid = (byte(i + k) & 0xC0) == 0x80;
        c = (c << 6) | (byte(i + k) & 0x3F);
    }
    // Refuses characters written with more bytes than they need, such as E0 80 80.
    const bool too_long = (length == 3 && c < 0x800) || (length == 4 && c < 0x10000);
    if (valid && !too_long && c < 0x110000 && (c < 0xD800 || c > 0xDFFF)) return c;
    // Only one byte is used up: E9 41 gives U+00E9 and then 'A'.
    length = 1;
    return first;
}

} // namespace

std::string mvr_xml_to_narrow(const XMLCh* text) {
    return text ? mvr_xml_to_narrow(std::u16string_view(text)) : std::string();
}

std::string mvr_xml_to_narrow(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t c = text[i];
        const bool pair =
            c >= 0xD800 && c < 0xDC00 && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
        // D83D DE00 gives 10000 + F400 + 200 = 1F600 in hexadecimal; the increment skips the
        // second half.
        if (pair)
            c = 0x10000 + ((c - 0xD800) << 10) + (text[++i] - 0xDC00);
        else if (c >= 0xD800 && c < 0xE000)
            c = 0xFFFD;
        append_utf8(result, c);
    }
    return result;
}

std::u16string mvr_xml_to_wide(const char* text) {
    return text ? mvr_xml_to_wide(std::string_view(text)) : std::u16string();
}

std::u16string mvr_xml_to_wide(std::string_view text) {
    std::u16string result;
    result.reserve(text.size());
    // decode_utf8 sets a length of at least 1, so the loop always advances.
    for (std::size_t i = 0, length = 0; i < text.size(); i += length) {
        const char32_t c = decode_utf8(text, i, length);
        if (c < 0x10000) {
            result += static_cast<char16_t>(c);
        } else {
            // Characters above FFFF are split into a pair, the upper 10 bits first.
            result += static_cast<char16_t>(0xD800 + ((c - 0x10000) >> 10));
            result += static_cast<char16_t>(0xDC00 + ((c - 0x10000) & 0x3FF));
        }
    }
    return result;
}
