#include "signal_set_file.h"

#include "mvr_xml_writer.h"

#include <sstream>

std::string SIGNAL_SET_FILE::to_xml(const char* child) const {
    const xercesc::DOMNode* node = set->get_dom_node();
    if (child) node = mvr_xml_find_child_element(node, child);
    std::ostringstream stream;
    MVR_DATA_XML_DOM_FORMAT target(stream);
    xercesc::XMLFormatter formatter("US-ASCII", &target, xercesc::XMLFormatter::NoEscapes,
                                    xercesc::XMLFormatter::UnRep_CharRef);
    mvr_xml_writer_begin(&formatter, true);
    mvr_xml_write_node(stream, node);
    mvr_xml_writer_end(true);
    return stream.str();
}
