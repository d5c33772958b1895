#pragma once

#include "mvr_xml_fwd.h"

#include <vector>

// All elements of that name below a node, at any depth, in document order.
std::vector<xercesc::DOMElement*> mvr_xml_get_descendants(const xercesc::DOMNode* root, const XMLCh* name);
