#pragma once

#include "mvr_xml_fwd.h"
#include "mvr_xml_long_text.h"

#include <cstddef>
#include <cstdint>
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The text of a capture: a bit for each character when all are '0' or '1', else a byte. An element has it
// beside the document, which would take two bytes for each character and never give the memory back. Saving
// writes it like any other text.
class MVR_XML_PACKED_TEXT {
public:
    MVR_XML_PACKED_TEXT() = default;
    // Without white space, as formatters put some around it. What else it can't hold becomes '?'.
    explicit MVR_XML_PACKED_TEXT(const MVR_XML_LONG_TEXT& text);

    // False, and nothing appended, when there is white space or anything else that doesn't stand for itself
    // in a file.
    bool append(std::u16string_view text);
    // Up to 64 characters '0' or '1', the first one as the lowest bit. Bits behind the last one are 0.
    void append(std::uint64_t bits, std::size_t count);
    // For a text of that many characters '0' and '1' in all.
    void reserve(std::size_t size);

    std::size_t size() const { return m_size; }
    bool empty() const { return m_size == 0; }
    bool operator==(const MVR_XML_PACKED_TEXT&) const = default;

    // Behind the end all characters are '0'.
    char at(std::size_t i) const;
    void copy(std::size_t first, std::size_t count, char* target) const;
    // One bit for each of 64 characters from `first` on, set where it is the wanted one.
    std::uint64_t find(std::size_t first, char wanted) const;

    void write(std::ostream& stream) const;

    // Gives an element this text alone; null or an empty one leaves it without any.
    static void set(xercesc::DOMElement* element, std::shared_ptr<const MVR_XML_PACKED_TEXT> text);
    // Null when the element has none.
    static std::shared_ptr<const MVR_XML_PACKED_TEXT> get(const xercesc::DOMElement* element);

private:
    std::size_t append_bits(std::u16string_view text);
    std::uint64_t get_bits(std::size_t first) const;

    std::size_t m_size = 0;
    std::vector<std::uint64_t> m_bits;
    std::string m_characters; // all of them when there is any other than '0' and '1'
};
