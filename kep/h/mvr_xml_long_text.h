#pragma once

#include "mvr_xml_fwd.h"

#include <cstddef>
#include <string_view>
#include <vector>

// The text of an element that may be very long, such as samples. Reading a file leaves a text of more than
// PIECE characters in several text nodes, one after the other: growing one node would copy it again and
// again. This looks at them as one text, and copies nothing. Valid until the element's text changes.
class MVR_XML_LONG_TEXT {
public:
    static constexpr std::size_t PIECE = std::size_t(1) << 20;

    MVR_XML_LONG_TEXT() = default;

    // The text nodes at the start of the element; null is an element without text.
    explicit MVR_XML_LONG_TEXT(const xercesc::DOMElement* element);

    // A text outside a document.
    explicit MVR_XML_LONG_TEXT(std::u16string_view text)
        : m_parts{{0, text}}
        , m_size(text.size()) {}

    std::size_t size() const { return m_size; }
    bool empty() const { return m_size == 0; }

    // The characters from `first` on that stand together in memory; empty at the end.
    std::u16string_view from(std::size_t first) const;

    // Copies up to `count` characters and returns how many there were.
    std::size_t copy(std::size_t first, std::size_t count, XMLCh* target) const;

private:
    struct PART {
        std::size_t start;
        std::u16string_view text;
    };
    std::vector<PART> m_parts;
    std::size_t m_size = 0;
};
