#pragma once

#include "mvr_xml_fwd.h"
#include "mvr_xml_long_text.h"

#include <cstddef>
#include <map>

// Keeps the text nodes of removed captures for the next ones: a document never gives memory back, and would
// let any short text have a large buffer. One for each document; used under the document lock.
class MVR_XML_SPARE_TEXTS {
public:
    // Makes room for a long text, apart from the `available` characters that will be taken before. Called
    // without the lock: new memory takes time, and others get the lock in between.
    void reserve(xercesc::DOMDocument* document, std::size_t length, std::size_t available);

    // Appends a copy of a text to an element.
    void append(xercesc::DOMElement* element, const MVR_XML_LONG_TEXT& text);

    // Empties an element and keeps its long texts.
    void take(xercesc::DOMElement* element);

private:
    xercesc::DOMText* get(xercesc::DOMDocument* document, const XMLCh* text, std::size_t length);

    std::multimap<std::size_t, xercesc::DOMText*> m_spare; // by the characters that each can hold
    std::map<const xercesc::DOMText*, std::size_t>
        m_room; // of the nodes in use that can hold more than they do
};
