#pragma once

#include "mvr_xml_fwd.h"

#include <ostream>
#include <xercesc/framework/XMLFormatter.hpp>

// Lets a formatter write into a byte stream.
class MVR_DATA_XML_DOM_FORMAT : public xercesc::XMLFormatTarget {
public:
    explicit MVR_DATA_XML_DOM_FORMAT(std::ostream& stream)
        : m_stream(stream) {}
    void writeChars(const XMLByte* bytes, XMLSize_t count, xercesc::XMLFormatter* formatter) override;

private:
    std::ostream& m_stream;
};

// The text form of session files. One write at a time in the process: begin takes the writer mutex when
// `lock` is set, and end releases it. The formatter writes into the same stream, in US-ASCII with character
// references.
void mvr_xml_writer_begin(xercesc::XMLFormatter* formatter, bool lock);
std::ostream& mvr_xml_write_node(std::ostream& stream, const xercesc::DOMNode* node);
void mvr_xml_writer_end(bool lock);

// All of the above for a whole document, holding the document lock too. False when the stream failed.
bool mvr_xml_write_document(std::ostream& stream, const xercesc::DOMDocument* document, bool lock);
