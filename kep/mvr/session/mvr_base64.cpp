/*
 * Converts bytes to Base64 text in lines and back. The decoder takes text in pieces of any length:
 * add() carries an unfinished group over to the next call, and finish() gives the verdict on the
 * whole input.
 */
#include "mvr_base64.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::string_view DIGITS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<signed char, 128> make_values() {
    std::array<signed char, 128> values{};
    values.fill(-1);
    for (std::size_t i = 0; i < DIGITS.size(); ++i)
        values[static_cast<unsigned char>(DIGITS[i])] = static_cast<signed char>(i);
    return values;
}
constexpr std::array<signed char, 128> VALUES = make_values();

} // namespace

std::u16string mvr_base64_encode(const unsigned char* bytes, std::size_t count) {
    std::u16string text;
    text.reserve((count + 2) / 3 * 4 + count / MVR_BASE64_BYTES_PER_LINE + 1);
    for (std::size_t i = 0; i < count; i += 3) {
        const std::size_t have = std::min<std::size_t>(count - i, 3);
        const unsigned group =
            bytes[i] << 16 | (have > 1 ? bytes[i + 1] << 8 : 0) | (have > 2 ? bytes[i + 2] : 0);
        for (std::size_t k = 0; k < 4; ++k)
            text += k <= have ? DIGITS[group >> (18 - 6 * k) & 63] : '=';
        if (i + 3 >= count || (i + 3) % MVR_BASE64_BYTES_PER_LINE == 0) text += '\n';
    }
    return text;
}

void MVR_BASE64_DECODER::add(std::u16string_view text) {
    for (char16_t c : text) {
        if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
        // The bound keeps characters beyond ASCII from indexing past the table.
        const int value = c < VALUES.size() ? VALUES[c] : -1;
        if (c == '=')
            ++m_padding;
        else if (value < 0 || m_padding)
            m_valid = false;
        // Padding shifts in zero bits, so the group still fills up; finish() cuts the surplus
        // bytes off.
        m_group = m_group << 6 | (value < 0 ? 0 : value);
        if (++m_count < 4) continue;
        m_bytes.insert(m_bytes.end(),
                       {static_cast<unsigned char>(m_group >> 16), static_cast<unsigned char>(m_group >> 8),
                        static_cast<unsigned char>(m_group)});
        m_group = 0;
        m_count = 0;
    }
}

std::optional<std::vector<unsigned char>> MVR_BASE64_DECODER::finish() {
    if (!m_valid || m_count || m_padding > 2) return std::nullopt;
    // Padding can only end the last full group here, so there are at least three bytes to shorten.
    // Moving them out makes this a one-time call.
    m_bytes.resize(m_bytes.size() - static_cast<std::size_t>(m_padding));
    return std::move(m_bytes);
}
