#include "dosk_bits.h"

#include <algorithm>
#include <bit>
#include <cstring>

// Words are copied to and from bytes as they lie in memory.
static_assert(std::endian::native == std::endian::little);

namespace {

std::uint64_t get_mask(unsigned count) {
    return count >= 64 ? ~0ULL : (1ULL << count) - 1;
}

} // namespace

DOSK_BITS::DOSK_BITS(const unsigned char* bytes, size_t count)
    : m_words((count + 63) / 64)
    , m_size(count) {
    if (!bytes || count == 0) return;
    std::memcpy(m_words.data(), bytes, (count + 7) / 8);
    if (count % 64) m_words.back() &= get_mask(count % 64);
}

DOSK_BITS::DOSK_BITS(std::string_view text) {
    reserve(text.size());
    for (char character : text)
        append(character == '1', 1);
}

std::uint64_t DOSK_BITS::get(size_t position, unsigned count) const {
    size_t word = position / 64;
    unsigned shift = position % 64;
    if (word >= m_words.size()) return 0;
    std::uint64_t value = m_words[word] >> shift;
    if (shift && word + 1 < m_words.size()) value |= m_words[word + 1] << (64 - shift);
    return value & get_mask(count);
}

void DOSK_BITS::set(size_t position, bool value) {
    if (position >= m_size) return;
    std::uint64_t bit = 1ULL << position % 64;
    if (value)
        m_words[position / 64] |= bit;
    else
        m_words[position / 64] &= ~bit;
}

void DOSK_BITS::append(std::uint64_t value, unsigned count) {
    if (count == 0) return;
    unsigned shift = m_size % 64;
    if (shift == 0)
        m_words.push_back(value);
    else {
        m_words.back() |= value << shift;
        if (shift + count > 64) m_words.push_back(value >> (64 - shift));
    }
    m_size += count;
}

void DOSK_BITS::append_zeros(size_t count) {
    m_size += count;
    m_words.resize((m_size + 63) / 64);
}

void DOSK_BITS::append(const DOSK_BITS& other, size_t position, size_t count) {
    for (size_t end = position + count; position < end; position += 64) {
        auto piece = static_cast<unsigned>(std::min<size_t>(end - position, 64));
        append(other.get(position, piece), piece);
    }
}

void DOSK_BITS::copy(size_t position, size_t count, unsigned char* bytes) const {
    size_t full_bytes = count / 8;
    if (position % 8 == 0) {
        size_t start = std::min(position / 8, m_words.size() * 8);
        size_t present = std::min(full_bytes, m_words.size() * 8 - start);
        if (present)
            std::memcpy(bytes, reinterpret_cast<const unsigned char*>(m_words.data()) + start, present);
        std::memset(bytes + present, 0, full_bytes - present);
    } else {
        for (size_t done = 0; done < full_bytes; done += 8) {
            std::uint64_t piece = get(position + done * 8, 64);
            std::memcpy(bytes + done, &piece, std::min<size_t>(full_bytes - done, 8));
        }
    }
    if (unsigned rest = count % 8) {
        auto mask = static_cast<unsigned char>(get_mask(rest));
        auto last = static_cast<unsigned char>(get(position + full_bytes * 8, rest));
        bytes[full_bytes] = static_cast<unsigned char>((bytes[full_bytes] & ~mask) | last);
    }
}
