#pragma once

#include "mvr_xml_fwd.h"
#include "mvr_xml_lock.h"

#include <optional>
#include <string>
#include <string_view>
#include <xercesc/dom/DOM.hpp>

// Small operations on session documents. Names given as u"name" spare the conversion. What changes a document
// takes the document lock itself; hold it around several calls that belong together.

// --- navigation; null for a null node or when there is none ---

xercesc::DOMElement* mvr_xml_find_child_element(const xercesc::DOMNode* node, const char* name);
xercesc::DOMElement* mvr_xml_find_child_element_w(const xercesc::DOMNode* node, const XMLCh* name);
xercesc::DOMElement* mvr_xml_find_next_sibling_element(const xercesc::DOMNode* node, const char* name);
xercesc::DOMElement* mvr_xml_find_next_sibling_element_w(const xercesc::DOMNode* node, const XMLCh* name);
xercesc::DOMElement* mvr_xml_first_child_element(const xercesc::DOMNode* node);
xercesc::DOMElement* mvr_xml_next_sibling_element(const xercesc::DOMNode* node);

// --- attributes ---

// The text of an attribute that is present and not empty.
std::optional<std::string> mvr_xml_get_attribute(const xercesc::DOMElement* element, const char* name);
std::optional<std::string> mvr_xml_get_attribute(const xercesc::DOMElement* element, const XMLCh* name);

// The leading decimal number of an attribute, kept within int; `absent` when the attribute is absent or
// empty.
int mvr_xml_get_int_attribute(const xercesc::DOMElement* element, const XMLCh* name, int absent = 0);

// A null value is written as the empty text.
void mvr_xml_set_attribute(xercesc::DOMElement* element, const char* name, const char* value);
void mvr_xml_set_attribute(xercesc::DOMElement* element, const XMLCh* name, const char* value);
void mvr_xml_set_int_attribute(xercesc::DOMElement* element, const XMLCh* name, int value);
void mvr_xml_remove_attribute(xercesc::DOMElement* element, const XMLCh* name);

// Written as "yes" or "no"; false when absent, empty or unreadable.
void mvr_xml_set_bool_attribute(xercesc::DOMElement* element, const char* name, bool value);
bool mvr_xml_get_bool_attribute(const xercesc::DOMElement* element, const char* name);

// Whether both elements carry the same attributes with the same values.
bool mvr_xml_same_attributes(const xercesc::DOMElement& a, const xercesc::DOMElement& b);

// --- building and removing ---

// A new element, not yet attached.
xercesc::DOMElement* mvr_xml_create_element(xercesc::DOMDocument* document, const XMLCh* name);

// A new element as the last child of `parent`.
xercesc::DOMElement* mvr_xml_append_element(xercesc::DOMNode* parent, const XMLCh* name);

// A new text node as the last child of `parent`.
void mvr_xml_append_text(xercesc::DOMElement* parent, const XMLCh* text);

// Appends a node, taking it from its earlier place.
void mvr_xml_append(xercesc::DOMNode* parent, xercesc::DOMNode* child);

// Takes a node out of its parent, when it has one. The node lives on until it is released.
void mvr_xml_detach(xercesc::DOMNode* node);

// Detaches a node and gives its memory back to the document; nobody may use it or what is below it any more.
void mvr_xml_release(xercesc::DOMNode* node);

// --- texts ---

// Between the narrow texts of the model (UTF-8) and those of the document. Bytes that are not UTF-8 are taken
// as Latin-1 characters, so that nothing is lost. Null gives the empty text.
std::string mvr_xml_to_narrow(const XMLCh* text);
std::string mvr_xml_to_narrow(std::u16string_view text);
std::u16string mvr_xml_to_wide(const char* text);
std::u16string mvr_xml_to_wide(std::string_view text);

// The text of an element that is stored as a CDATA section. The file may hold it in several pieces. Scripts
// and formatters write it as plain text: white space around that is indentation. Nothing for an empty
// element.
std::optional<std::string> mvr_xml_get_section_text(const xercesc::DOMElement* element);

// Replaces all children of the element by one CDATA section and returns it.
xercesc::DOMCDATASection* mvr_xml_set_section_text(xercesc::DOMElement* element, const char* text);

// --- trace ---

// A line of debug output of this library, off unless the environment asks for it.
[[gnu::format(printf, 1, 2)]] void mvr_debug_printf(const char* format, ...);

// An unset text is handed out as null.
inline const char* mvr_c_str(const std::optional<std::string>& text) {
    return text ? text->c_str() : nullptr;
}
