#pragma once

#include <xercesc/util/XercesDefs.hpp>

// The document classes that the model's headers name. Sources include mvr_xml.h.
XERCES_CPP_NAMESPACE_BEGIN
class DOMCDATASection;
class DOMDocument;
class DOMElement;
class DOMNode;
class DOMText;
XERCES_CPP_NAMESPACE_END
