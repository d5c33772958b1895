/*
 * Stores a long text at one bit per character while it consists of '0' and '1', and at one byte
 * per character once another one arrives. Whether m_characters is empty decides which form the
 * reading and appending functions use. The text hangs on an element as user data, in place of
 * child nodes, and is shared by reference count.
 */
#include "mvr_xml_packed_text.h"

#include "mvr_bits.h"
#include "mvr_xml.h"

#include <algorithm>
#include <array>
#include <ostream>
#include <xercesc/dom/DOMUserDataHandler.hpp>

namespace {

constexpr std::size_t SIDE = 64; // characters whose bits are a word
constexpr const XMLCh* KEY = u"packed_text";
using TEXT = std::shared_ptr<const MVR_XML_PACKED_TEXT>;

// These characters can stand in an XML text as they are, which lets write() send them out without
// escaping.
bool is_plain(char16_t c) {
    return c > ' ' && c <= '~' && c != '&' && c != '<' && c != '>';
}

// The document tells when it destroys an element.
class OWNER : public xercesc::DOMUserDataHandler {
    void handle(DOMOperationType operation, const XMLCh*, void* text, const xercesc::DOMNode*,
                xercesc::DOMNode*) override {
        // Deletes only the element's reference; the text lives on while others hold it.
        if (operation == NODE_DELETED) delete static_cast<TEXT*>(text);
    }
};

} // namespace

MVR_XML_PACKED_TEXT::MVR_XML_PACKED_TEXT(const MVR_XML_LONG_TEXT& text) {
    reserve(text.size());
    for (std::size_t done = 0; done < text.size();) {
        const std::u16string_view piece = text.from(done);
        done += piece.size();
        if (append(piece)) continue;
        std::u16string valid(piece);
        // The refused append left nothing behind, so the cleaned piece goes to the same position.
        // Blanks and control characters vanish and other unfit ones become '?': "0 1<" is stored
        // as "01?".
        std::erase_if(valid, [](char16_t c) { return c <= ' '; });
        std::replace_if(
            valid.begin(), valid.end(), [](char16_t c) { return !is_plain(c); }, u'?');
        append(valid);
    }
}

bool MVR_XML_PACKED_TEXT::append(std::u16string_view text) {
    const std::size_t start = m_size;
    if (m_characters.empty()) text.remove_prefix(append_bits(text));
    if (text.empty()) return true;
    if (!std::all_of(text.begin(), text.end(), is_plain)) {
        // Undoes the blocks that append_bits has already taken. For a start of 70, two words
        // remain and the second keeps its low 6 bits; leftover bits would mix with those appended
        // later.
        m_size = start;
        m_bits.resize((start + SIDE - 1) / SIDE);
        if (start % SIDE) m_bits.back() &= ~(~std::uint64_t(0) << start % SIDE);
        return false;
    }
    if (m_characters.empty()) {
        // The bits are unpacked into a local string, because copy() would read from m_characters
        // as soon as that is not empty.
        std::string characters(m_size, '0');
        copy(0, m_size, characters.data());
        m_characters = std::move(characters);
        m_bits = {};
    }
    m_characters.append(text.begin(), text.end());
    m_size += text.size();
    return true;
}

void MVR_XML_PACKED_TEXT::reserve(std::size_t size) {
    m_bits.reserve((size + SIDE - 1) / SIDE);
}

// Bits from count upwards must be 0, since later ones are merged in with "or". With 60 characters
// present and 10 to add, the low 4 bits fill the last word and the other 6 start a new one.
void MVR_XML_PACKED_TEXT::append(std::uint64_t bits, std::size_t count) {
    const std::size_t shift = m_size % SIDE;
    m_size += count;
    if (!m_characters.empty()) {
        std::array<char, SIDE> characters;
        mvr_unpack_bits(bits, characters.data(), '0');
        m_characters.append(characters.data(), count);
        return;
    }
    if (shift) m_bits.back() |= bits << shift;
    // A shift of 0 is handled apart, as shifting a 64-bit word by 64 is undefined.
    if (m_size > m_bits.size() * SIDE) m_bits.push_back(shift ? bits >> (SIDE - shift) : bits);
}

// Returns how many characters came before the first block with another one than '0' and '1'.
std::size_t MVR_XML_PACKED_TEXT::append_bits(std::u16string_view text) {
    const std::size_t start = m_size;
    while (!text.empty()) {
        const std::size_t count = std::min(text.size(), SIDE);
        std::array<char16_t, SIDE> block;
        // Fills up a short last block, so that its spare bits are 0 as append() needs.
        if (count < SIDE) block.fill(u'0');
        text.copy(block.data(), count);
        std::array<unsigned char, SIDE> is_set;
        char16_t other = 0;
        for (std::size_t i = 0; i < SIDE; ++i) {
            // '0' and '1' leave 0 or 1 here, any other character a higher bit: '2' leaves 2.
            other |= block[i] ^ u'0';
            is_set[i] = block[i] & 1;
        }
        if (other > 1) break;
        append(mvr_pack_bits(is_set.data()), count);
        text.remove_prefix(count);
    }
    return m_size - start;
}

// Gives 64 bits from any position, with zeros past the end. From 70 on, they are the upper 58 bits
// of the second word and the low 6 of the third.
std::uint64_t MVR_XML_PACKED_TEXT::get_bits(std::size_t first) const {
    const std::size_t i = first / SIDE, shift = first % SIDE;
    std::uint64_t word = i < m_bits.size() ? m_bits[i] >> shift : 0;
    if (shift && i + 1 < m_bits.size()) word |= m_bits[i + 1] << (SIDE - shift);
    return word;
}

char MVR_XML_PACKED_TEXT::at(std::size_t i) const {
    char character;
    copy(i, 1, &character);
    return character;
}

// Positions past the end read as '0' in both forms, so callers may ask for more than there is.
void MVR_XML_PACKED_TEXT::copy(std::size_t first, std::size_t count, char* target) const {
    if (!m_characters.empty()) {
        const std::size_t present = first < m_size ? m_characters.copy(target, count, first) : 0;
        std::fill(target + present, target + count, '0');
        return;
    }
    for (; count >= SIDE; count -= SIDE, first += SIDE, target += SIDE)
        mvr_unpack_bits(get_bits(first), target, '0');
    // Unpacking writes 64 characters at a time, so the rest goes through a buffer to stay within
    // the target.
    std::array<char, SIDE> last;
    mvr_unpack_bits(get_bits(first), last.data(), '0');
    std::copy_n(last.data(), count, target);
}

// Bit k of the result tells whether the character at first + k is the wanted one; past the end,
// '0' matches.
std::uint64_t MVR_XML_PACKED_TEXT::find(std::size_t first, char wanted) const {
    if (m_characters.empty()) return wanted == '1' ? get_bits(first) : wanted == '0' ? ~get_bits(first) : 0;
    std::array<char, SIDE> block;
    copy(first, SIDE, block.data());
    std::array<unsigned char, SIDE> is_wanted;
    for (std::size_t i = 0; i < SIDE; ++i)
        is_wanted[i] = block[i] == wanted;
    return mvr_pack_bits(is_wanted.data());
}

void MVR_XML_PACKED_TEXT::write(std::ostream& stream) const {
    constexpr std::size_t BLOCK = 65536;
    const auto block = std::make_unique_for_overwrite<char[]>(std::min(m_size, BLOCK));
    for (std::size_t done = 0; done < m_size; done += BLOCK) {
        const std::size_t count = std::min(m_size - done, BLOCK);
        copy(done, count, block.get());
        stream.write(block.get(), static_cast<std::streamsize>(count));
    }
}

void MVR_XML_PACKED_TEXT::set(xercesc::DOMElement* element, TEXT text) {
    static OWNER* owner = new OWNER; // never destroyed
    MVR_XML_DOM_GUARD guard;
    while (xercesc::DOMNode* child = element->getFirstChild())
        mvr_xml_release(child);
    // An empty text is stored as none, so get() returns null for it.
    auto data = text && !text->empty() ? std::make_unique<TEXT>(std::move(text)) : nullptr;
    // Noted before the call below, where release() empties the pointer and the order of the
    // arguments is not fixed.
    const bool is_kept = data != nullptr;
    // setUserData hands back the previous entry without telling the handler, so it is deleted
    // here.
    delete static_cast<TEXT*>(element->setUserData(KEY, data.release(), is_kept ? owner : nullptr));
}

TEXT MVR_XML_PACKED_TEXT::get(const xercesc::DOMElement* element) {
    const auto* text = element ? static_cast<const TEXT*>(element->getUserData(KEY)) : nullptr;
    // The caller gets a reference of its own, which outlives a later set().
    return text ? *text : nullptr;
}
