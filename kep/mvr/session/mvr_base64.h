#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Base64 as session files hold it: lines of 60 characters, each ended by a line feed.
constexpr std::size_t MVR_BASE64_BYTES_PER_LINE = 45;

std::u16string mvr_base64_encode(const unsigned char* bytes, std::size_t count);

// Takes the text in any pieces; white space is skipped.
class MVR_BASE64_DECODER {
public:
    void add(std::u16string_view text);

    // The bytes, unless the text was no Base64.
    std::optional<std::vector<unsigned char>> finish();

private:
    std::vector<unsigned char> m_bytes;
    unsigned m_group = 0; // the bits of the current four characters
    int m_count = 0;      // of characters in the group
    int m_padding = 0;
    bool m_valid = true;
};
