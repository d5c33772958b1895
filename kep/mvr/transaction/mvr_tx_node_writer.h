#pragma once

#include <functional>
#include <string>
#include <xercesc/util/XercesDefs.hpp>

class MVR_DATA_SIGNAL_VIEW;
class MVR_TX_GENERIC_NODE_INTERFACE;

XERCES_CPP_NAMESPACE_BEGIN
class DOMElement;
XERCES_CPP_NAMESPACE_END

// These write nodes over the elements that stand there, and change only what differs: a document keeps some
// of the memory of each element that was removed from it.

// The element's children become those of the node and its next siblings, and so on down the tree. A node
// without element name is left out with all below it.
void mvr_tx_write_nodes(
    xercesc::DOMElement* parent, MVR_TX_GENERIC_NODE_INTERFACE* first,
    const std::function<std::u16string(MVR_TX_GENERIC_NODE_INTERFACE*)>& get_element_name);

// The node and all below it as the parent's one child of its type name; other children stay.
void mvr_tx_write_child(xercesc::DOMElement* parent, MVR_TX_GENERIC_NODE_INTERFACE* node);

// Makes the view anew from the nodes that the filter lets pass. A group may have a further node, which then
// stands behind its members.
void mvr_tx_write_signal_view(
    MVR_DATA_SIGNAL_VIEW* view, MVR_TX_GENERIC_NODE_INTERFACE* front,
    bool (*is_shown)(MVR_TX_GENERIC_NODE_INTERFACE*),
    const std::function<MVR_TX_GENERIC_NODE_INTERFACE*(MVR_TX_GENERIC_NODE_INTERFACE*)>& get_further_node =
        {});

// The one child of that name: made when there is none; further ones are removed.
xercesc::DOMElement* mvr_tx_get_single_child(xercesc::DOMElement* parent, const XMLCh* name);
