/*
 * Runs a DOM node through the session's XML writer into a string; characters outside US-ASCII come
 * out as character references.
 */
#include "to_xml.h"

#include "mvr_xml_writer.h"

#include <sstream>

std::string to_xml(const xercesc::DOMNode* node) {
    std::ostringstream stream;
    MVR_DATA_XML_DOM_FORMAT target(stream);
    xercesc::XMLFormatter formatter("US-ASCII", &target, xercesc::XMLFormatter::NoEscapes,
                                    xercesc::XMLFormatter::UnRep_CharRef);
    mvr_xml_writer_begin(&formatter, true);
    mvr_xml_write_node(stream, node);
    mvr_xml_writer_end(true);
    return stream.str();
}
