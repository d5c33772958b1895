#include "mvr_xml_spare_texts.h"

#include "mvr_xml.h"

#include <algorithm>

using xercesc::DOMText;

namespace {

constexpr std::size_t SHORT = 256; // not worth keeping

} // namespace

// Through another constructor, so that the destructor has the pieces back when memory runs out.
MVR_XML_SPARE_TEXTS::COPY::COPY(MVR_XML_SPARE_TEXTS& texts, xercesc::DOMDocument* document,
                                const MVR_XML_LONG_TEXT& text)
    : COPY(texts) {
    m_nodes.reserve(text.size() / MVR_XML_LONG_TEXT::PIECE + 1);
    std::u16string piece; // a node only takes texts that end with 0
    for (std::size_t done = 0; done < text.size(); done += piece.size()) {
        piece = text.from(done).substr(0, MVR_XML_LONG_TEXT::PIECE);
        thr_msleep(0); // whoever waits for the lock gets it now
        const MVR_XML_DOM_GUARD guard;
        m_nodes.push_back(texts.get(document, piece.c_str(), piece.size()));
    }
}

MVR_XML_SPARE_TEXTS::COPY::~COPY() {
    if (m_nodes.empty()) return;
    const MVR_XML_DOM_GUARD guard;
    for (DOMText* node : m_nodes)
        m_texts->take(node);
}

void MVR_XML_SPARE_TEXTS::COPY::append_to(xercesc::DOMElement* element) {
    const MVR_XML_DOM_GUARD guard;
    for (DOMText* node : m_nodes)
        element->appendChild(node);
    m_nodes.clear();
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
        if (child->getNodeType() == xercesc::DOMNode::TEXT_NODE)
            take(static_cast<DOMText*>(child));
        else
            child->release();
    }
}

void MVR_XML_SPARE_TEXTS::take(DOMText* text) {
    const auto room = m_room.extract(text);
    const std::size_t length = room ? room.mapped() : text->getLength();
    if (length > SHORT)
        m_spare.emplace(length, text);
    else
        text->release();
}
