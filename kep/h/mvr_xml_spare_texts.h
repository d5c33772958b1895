#pragma once

#include "mvr_xml_fwd.h"
#include "mvr_xml_long_text.h"

#include <cstddef>
#include <map>
#include <vector>

// Long texts of a document, and the text nodes of removed ones for the next: a document never gives memory
// back, and would let any short text have a large buffer. One for each document.
class MVR_XML_SPARE_TEXTS {
public:
    // A copy of a text that stands in no element yet. Making it locks the document for one piece after the
    // other, so that nobody waits for the whole. What is not appended is spare again.
    class COPY {
    public:
        COPY(MVR_XML_SPARE_TEXTS& texts, xercesc::DOMDocument* document, const MVR_XML_LONG_TEXT& text);
        COPY(COPY&&) = default;
        ~COPY();

        void append_to(xercesc::DOMElement* element);

    private:
        explicit COPY(MVR_XML_SPARE_TEXTS& texts)
            : m_texts(&texts) {}

        MVR_XML_SPARE_TEXTS* m_texts;
        std::vector<xercesc::DOMText*> m_nodes;
    };

    // Empties an element and keeps its long texts. Under the document lock.
    void take(xercesc::DOMElement* element);

private:
    xercesc::DOMText* get(xercesc::DOMDocument* document, const XMLCh* text, std::size_t length);
    void take(xercesc::DOMText* text);

    std::multimap<std::size_t, xercesc::DOMText*> m_spare; // by the characters that each can hold
    std::map<const xercesc::DOMText*, std::size_t>
        m_room; // of the nodes in use that can hold more than they do
};
