#include "mvr_xml_spare_texts.h"

#include "mvr_xml.h"

#include <algorithm>

using xercesc::DOMText;

namespace {

constexpr std::size_t SHORT = 256; // not worth keeping

} // namespace

void MVR_XML_SPARE_TEXTS::reserve(xercesc::DOMDocument* document, std::size_t length, std::size_t available) {
    constexpr std::size_t PIECE = MVR_XML_LONG_TEXT::PIECE;
    if (length / PIECE <= available / PIECE) return;
    const std::size_t needed = length / PIECE - available / PIECE;
    const std::u16string piece(PIECE, u'0');
    for (bool is_done = false; !is_done;) {
        thr_msleep(0); // whoever waits for the lock gets it now
        MVR_XML_DOM_GUARD guard;
        is_done = m_spare.count(PIECE) >= needed;
        if (!is_done) m_spare.emplace(PIECE, document->createTextNode(piece.c_str()));
    }
}

void MVR_XML_SPARE_TEXTS::append(xercesc::DOMElement* element, const MVR_XML_LONG_TEXT& text) {
    std::u16string piece; // a node only takes texts that end with 0
    for (std::size_t done = 0; done < text.size(); done += piece.size()) {
        piece = text.from(done).substr(0, MVR_XML_LONG_TEXT::PIECE);
        mvr_xml_append(element, get(element->getOwnerDocument(), piece.c_str(), piece.size()));
    }
}

DOMText* MVR_XML_SPARE_TEXTS::get(xercesc::DOMDocument* document, const XMLCh* text, std::size_t length) {
    // Not one much too large: the next long text will want it.
    const auto spare = m_spare.lower_bound(length);
    if (spare == m_spare.end() || spare->first > 2 * std::max(length, SHORT))
        return document->createTextNode(text);
    DOMText* node = spare->second;
    if (spare->first > length) m_room.emplace(node, spare->first);
    m_spare.erase(spare);
    node->setData(text);
    return node;
}

void MVR_XML_SPARE_TEXTS::take(xercesc::DOMElement* element) {
    while (xercesc::DOMNode* child = element->getFirstChild()) {
        mvr_xml_detach(child);
        auto* text =
            child->getNodeType() == xercesc::DOMNode::TEXT_NODE ? static_cast<DOMText*>(child) : nullptr;
        const auto room = m_room.extract(text);
        const std::size_t length = !text ? 0 : room ? room.mapped() : text->getLength();
        if (length > SHORT)
            m_spare.emplace(length, text);
        else
            child->release();
    }
}
