#pragma once

#include "mvr_tx_generic_node_attrib_decorator.h"

#include <memory>
#include <string>
#include <vector>
#include <xercesc/util/XercesDefs.hpp>

class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE;

XERCES_CPP_NAMESPACE_BEGIN
class DOMDocument;
class DOMElement;
class DOMNode;
XERCES_CPP_NAMESPACE_END

// One element of the session document, with narrow texts. The adapters that it hands out are its own and live
// as long as it; each call makes a new one.
class MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE {
public:
    virtual ~MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE() = default;

    virtual xercesc::DOMElement* get_dom_element() = 0;
    virtual void get_attribute(const char* name, std::string* attribute) = 0; // empty when missing
    virtual void set_attribute(const char* name, const char* value) = 0;      // null removes it
    virtual std::vector<std::string> get_attribute_names() = 0;
    // Null when there is none. Only elements count.
    virtual MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* get_next_sibling() = 0;
    // At any depth, in document order.
    virtual MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* find_element(const char* name, unsigned int index) = 0;
    virtual MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* get_child_element(unsigned int index) = 0;
    // Elements of that name at any depth; children of any name for null.
    virtual unsigned int count_elements(const char* name) = 0;
    // The child must be a direct one. Its adapter stays with its owner.
    virtual xercesc::DOMNode* remove_child(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* child) = 0;
    virtual MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* append_child_element(const char* name) = 0;
    virtual std::string get_tag_name() = 0;
    // Replaces a text that the element begins with.
    virtual void set_text(const char* value) = 0;
    virtual void set_cdata_text(const char* value) = 0;
};

class MVR_TX_EDITOR_XML_DOM_ADAPTER : public MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE {
public:
    MVR_TX_EDITOR_XML_DOM_ADAPTER(xercesc::DOMDocument* document, xercesc::DOMElement* element)
        : MVR_TX_EDITOR_XML_DOM_ADAPTER(document, element, this) {}
    MVR_TX_EDITOR_XML_DOM_ADAPTER(const MVR_TX_EDITOR_XML_DOM_ADAPTER&) = delete;
    MVR_TX_EDITOR_XML_DOM_ADAPTER& operator=(const MVR_TX_EDITOR_XML_DOM_ADAPTER&) = delete;

    xercesc::DOMElement* get_dom_element() override { return m_element; }
    void get_attribute(const char* name, std::string* attribute) override;
    void set_attribute(const char* name, const char* value) override;
    std::vector<std::string> get_attribute_names() override;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* get_next_sibling() override;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* find_element(const char* name, unsigned int index) override;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* get_child_element(unsigned int index) override;
    unsigned int count_elements(const char* name) override;
    xercesc::DOMNode* remove_child(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* child) override;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* append_child_element(const char* name) override;
    std::string get_tag_name() override;
    void set_text(const char* value) override;
    void set_cdata_text(const char* value) override;

private:
    MVR_TX_EDITOR_XML_DOM_ADAPTER(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                                  MVR_TX_EDITOR_XML_DOM_ADAPTER* first)
        : m_document(document)
        , m_element(element)
        , m_first(first) {}

    // Null for a null element.
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* make_adapter(xercesc::DOMElement* element);
    void set_leading_text(xercesc::DOMNode* text);

    xercesc::DOMDocument* m_document;
    xercesc::DOMElement* m_element;
    MVR_TX_EDITOR_XML_DOM_ADAPTER* m_first; // owns all that were made through it, however far down
    std::vector<std::unique_ptr<MVR_TX_EDITOR_XML_DOM_ADAPTER>> m_owned;
};

// Reads an element and all below it into new nodes, without texts. The factory owns them.
MVR_TX_GENERIC_NODE_INTERFACE* mvr_tx_read_generic_subtree(MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* factory,
                                                           MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* element);

// Stores each attribute of the element under its name.
void mvr_tx_read_attributes_from_element(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes,
                                         MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* element);

// Gives names as condition expressions write them: with a backslash before each backslash and single quote.
class MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR_WITH_NODE_NAME_ESCAPE
    : public MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR {
public:
    explicit MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR_WITH_NODE_NAME_ESCAPE(MVR_TX_GENERIC_NODE_INTERFACE* node)
        : MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(node, nullptr) {}
    const char* get_value(const char* name) override; // valid until the next call

private:
    std::string m_escaped;
};
