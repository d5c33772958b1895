/*
 * Presents the leading text nodes of an element as one long text without copying them. The parts
 * are views into the nodes, which must stay unchanged while this object is in use.
 */
#include "mvr_xml_long_text.h"

#include <algorithm>
#include <xercesc/dom/DOM.hpp>

MVR_XML_LONG_TEXT::MVR_XML_LONG_TEXT(const xercesc::DOMElement* element) {
    const xercesc::DOMNode* node = element ? element->getFirstChild() : nullptr;
    for (; node && node->getNodeType() == xercesc::DOMNode::TEXT_NODE; node = node->getNextSibling()) {
        const auto* text = static_cast<const xercesc::DOMText*>(node);
        // Without empty parts, an empty view from from() can only mean the end.
        if (text->getLength() == 0) continue;
        m_parts.push_back({m_size, {text->getData(), text->getLength()}});
        m_size += text->getLength();
    }
}

std::u16string_view MVR_XML_LONG_TEXT::from(std::size_t first) const {
    if (first >= m_size) return {};
    // With parts starting at 0 and 100, position 99 finds the first and 100 the second, at offset
    // 0.
    const auto after = std::upper_bound(m_parts.begin(), m_parts.end(), first,
                                        [](std::size_t at, const PART& part) { return at < part.start; });
    const PART& part = *(after - 1);
    return part.text.substr(first - part.start);
}

// Returns less than count when the text ends first.
std::size_t MVR_XML_LONG_TEXT::copy(std::size_t first, std::size_t count, XMLCh* target) const {
    std::size_t done = 0;
    while (done < count) {
        const std::u16string_view text = from(first + done);
        if (text.empty()) break;
        done += text.copy(target + done, count - done);
    }
    return done;
}
