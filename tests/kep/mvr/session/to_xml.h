#pragma once

#include "mvr_xml_fwd.h"

#include <string>

// The text of a node and everything below it as a session file holds it.
std::string to_xml(const xercesc::DOMNode* node);
