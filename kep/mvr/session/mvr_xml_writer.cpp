#include "mvr_xml_writer.h"

#include "mvr_xml.h"
#include "mvr_xml_lock.h"
#include "mvr_xml_packed_text.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <iostream>
#include <memory>
#include <string_view>

using xercesc::DOMCharacterData;
using xercesc::DOMElement;
using xercesc::DOMNode;
using xercesc::XMLFormatter;

namespace {

constexpr std::size_t BLOCK = 262144; // characters of a long text that are written at once

THR_MUTEX_OBJ& writer_mutex() {
    static THR_MUTEX_OBJ* mutex = new THR_MUTEX_OBJ; // never destroyed, like the document lock
    return *mutex;
}

XMLFormatter* current_formatter = nullptr;
int current_depth = 0;

std::u16string_view text_of(const DOMNode* node) {
    const auto* data = static_cast<const DOMCharacterData*>(node);
    return {data->getData(), data->getLength()};
}

// Copies characters as bytes; false when one of them needs escaping or a reference. No early exit: all
// samples pass this loop, and so it can be done many characters at a time.
bool copy_plain(const char16_t* text, std::size_t length, bool is_attribute, char* bytes) {
    // A line feed is plain in a text, a quote is not in an attribute.
    const char16_t exception = is_attribute ? '"' : '\n';
    std::uint16_t special = 0;
    for (std::size_t i = 0; i < length; ++i) {
        const std::uint16_t c = text[i];
        bytes[i] = static_cast<char>(c);
        const bool is_printable = static_cast<std::uint16_t>(c - ' ') <= '~' - ' ';
        special |= (is_printable == (c == exception)) | (c == '&') | (c == '<') | (c == '>');
    }
    return !special;
}

// Replaces what no XML file may hold, not even as a reference: one such character would make the file
// unreadable.
std::u16string make_valid(std::u16string_view text) {
    std::u16string valid(text);
    for (std::size_t i = 0; i < valid.size(); ++i) {
        const char16_t c = valid[i];
        const auto is_low = [&](std::size_t k) { return k < valid.size() && (valid[k] & 0xFC00) == 0xDC00; };
        if ((c & 0xFC00) == 0xD800 && is_low(i + 1))
            ++i;
        else if ((c & 0xF800) == 0xD800 || c >= 0xFFFE || (c < 0x20 && c != '\t' && c != '\n' && c != '\r'))
            valid[i] = 0xFFFD;
    }
    return valid;
}

void write_escaped(std::ostream& stream, std::u16string_view text, bool is_attribute) {
    const auto bytes = std::make_unique_for_overwrite<char[]>(std::min(text.size(), BLOCK));
    while (!text.empty()) {
        std::size_t length = std::min(text.size(), BLOCK);
        if (copy_plain(text.data(), length, is_attribute, bytes.get())) {
            stream.write(bytes.get(), static_cast<std::streamsize>(length));
        } else {
            if (length < text.size() && (text[length - 1] & 0xFC00) == 0xD800)
                ++length; // keep pairs together
            const std::u16string valid = make_valid(text.substr(0, length));
            current_formatter->formatBuf(valid.data(), valid.size(),
                                         is_attribute ? XMLFormatter::AttrEscapes
                                                      : XMLFormatter::CharEscapes);
        }
        text.remove_prefix(length);
    }
}

// Names, comments and the like know no references: they keep their characters, as UTF-8.
void write_raw(std::ostream& stream, const XMLCh* text) {
    if (!text) return;
    const std::u16string_view view(text);
    std::array<char, 64> bytes;
    if (view.size() <= bytes.size() && copy_plain(view.data(), view.size(), true, bytes.data()))
        stream.write(bytes.data(), static_cast<std::streamsize>(view.size()));
    else
        stream << mvr_xml_to_narrow(make_valid(view));
}

void write_quoted(std::ostream& stream, const XMLCh* text) {
    const char quote = xercesc::XMLString::indexOf(text, '"') < 0 ? '"' : '\'';
    stream.put(quote);
    write_raw(stream, text);
    stream.put(quote);
}

// A section cannot hold its own end mark, nor references for characters beyond ASCII: it is closed before
// such a place and opened again after it. Readers join the pieces, from the first section to the last.
void write_section(std::ostream& stream, std::u16string_view text) {
    const std::u16string valid = make_valid(text);
    const auto is_ascii = [](char16_t c) { return c < 0x80; };
    stream << "<![CDATA[";
    for (auto at = valid.begin(); at != valid.end();) {
        const auto end = std::find_if_not(at, valid.end(), is_ascii);
        std::string run(at, end);
        for (std::size_t mark = 0; (mark = run.find("]]>", mark)) != std::string::npos;)
            run.replace(mark, 3, "]]]]><![CDATA[>"), mark += 15;
        stream << run;
        at = std::find_if(end, valid.end(), is_ascii);
        if (end == at) continue;
        stream << "]]>";
        current_formatter->formatBuf(&*end, at - end, XMLFormatter::CharEscapes);
        stream << "<![CDATA[";
    }
    stream << "]]>";
}

bool is_white_space(std::u16string_view text) {
    return text.find_first_not_of(u" \t\r\n") == text.npos;
}

std::size_t indentation() {
    return 2 * static_cast<std::size_t>(current_depth - 1);
}

void write_new_line(std::ostream& stream) {
    stream << '\n';
    for (std::size_t i = 0; i < indentation(); ++i)
        stream.put(' ');
}

// White space alone is no text but the indentation of an earlier save, which is left out. Where an element
// was taken away there may be several such nodes.
const DOMNode* skip_indentation(const DOMNode* node) {
    while (node && node->getNodeType() == DOMNode::TEXT_NODE && is_white_space(text_of(node)))
        node = node->getPreviousSibling();
    return node;
}

// Whether the text before a tag already ends in the line break and blanks that an earlier save put there.
bool is_indented_by(const DOMNode* node) {
    node = skip_indentation(node);
    if (!node || node->getNodeType() != DOMNode::TEXT_NODE) return false;
    const std::u16string_view text = text_of(node);
    const std::size_t last = text.find_last_not_of(u" \t");
    if (last == text.npos || text[last] != '\n') return false;
    return last + 1 < text.size() || indentation() == 0;
}

bool has_name(const DOMNode* node, std::initializer_list<const char16_t*> names) {
    const XMLCh* name = node->getNodeName();
    return std::any_of(names.begin(), names.end(),
                       [&](const char16_t* other) { return xercesc::XMLString::equals(name, other); });
}

// Below these two, a child stays on the line on which the text before it ends.
bool is_inline(const DOMNode* element) {
    const DOMNode* sibling = element->getPreviousSibling();
    const DOMNode* previous = skip_indentation(sibling);
    if (!previous || !has_name(element->getParentNode(), {u"transitional", u"level"})) return false;
    if (previous->getNodeType() == DOMNode::CDATA_SECTION_NODE) return true;
    const XMLCh* value = previous == sibling ? previous->getNodeValue() : nullptr;
    return value && xercesc::XMLString::indexOf(value, '\n') >= 0;
}

void write_attributes(std::ostream& stream, const DOMNode* element) {
    const xercesc::DOMNamedNodeMap* attributes = element->getAttributes();
    for (XMLSize_t i = 0, count = attributes->getLength(); i < count; ++i) {
        const DOMNode* attribute = attributes->item(i);
        stream.put(' ');
        write_raw(stream, attribute->getNodeName());
        stream << "=\"";
        write_escaped(stream, attribute->getNodeValue(), true);
        stream.put('"');
    }
}

void write_element(std::ostream& stream, const DOMNode* element) {
    ++current_depth;
    const DOMNode* parent = element->getParentNode();
    const bool is_root = !parent || parent->getNodeType() == DOMNode::DOCUMENT_NODE;
    if (!is_root && !is_inline(element) && !is_indented_by(element->getPreviousSibling()))
        write_new_line(stream);
    stream.put('<');
    write_raw(stream, element->getNodeName());
    write_attributes(stream, element);
    const auto packed_text = MVR_XML_PACKED_TEXT::get(static_cast<const DOMElement*>(element));
    if (packed_text || element->getFirstChild()) {
        stream.put('>');
        if (packed_text) packed_text->write(stream);
        for (const DOMNode* child = element->getFirstChild(); child; child = child->getNextSibling())
            mvr_xml_write_node(stream, child);
        if (!has_name(element, {u"data", u"extradata", u"pwr_up_transitional", u"flags"}) &&
            !is_indented_by(element->getLastChild()))
            write_new_line(stream);
        stream << "</";
        write_raw(stream, element->getNodeName());
        stream.put('>');
    } else {
        stream << "/>";
    }
    --current_depth;
}

// " PUBLIC "id"" and the like; nothing without an id.
void write_id(std::ostream& stream, const char* keyword, const XMLCh* id) {
    if (!id || !*id) return;
    stream << keyword;
    write_quoted(stream, id);
}

void write_entity(std::ostream& stream, const xercesc::DOMEntity* entity) {
    stream << "<!ENTITY ";
    write_raw(stream, entity->getNodeName());
    write_id(stream, "PUBLIC ", entity->getPublicId());
    write_id(stream, "SYSTEM ", entity->getSystemId());
    write_id(stream, "NDATA ", entity->getNotationName());
    stream << ">\n";
}

void write_document_type(std::ostream& stream, const xercesc::DOMDocumentType* type) {
    stream << "<!DOCTYPE ";
    write_raw(stream, type->getNodeName());
    const XMLCh* public_id = type->getPublicId();
    const XMLCh* system_id = type->getSystemId();
    if (public_id && *public_id) {
        write_id(stream, " PUBLIC ", public_id);
        write_id(stream, " ", system_id);
    } else {
        write_id(stream, " SYSTEM ", system_id);
    }
    const XMLCh* subset = type->getInternalSubset();
    if (subset && *subset) {
        stream.put('[');
        write_raw(stream, subset);
        stream.put(']');
    }
    stream.put('>');
}

void write_processing_instruction(std::ostream& stream, const DOMNode* node) {
    stream << "<?";
    write_raw(stream, node->getNodeName());
    if (const XMLCh* data = node->getNodeValue(); data && *data) {
        stream.put(' ');
        write_raw(stream, data);
    }
    stream << "?>";
}

// Puts the depth back also when an exception passes.
class WRITER_GUARD {
public:
    WRITER_GUARD(XMLFormatter* formatter, bool lock)
        : m_lock(lock) {
        mvr_xml_writer_begin(formatter, lock);
    }
    ~WRITER_GUARD() { mvr_xml_writer_end(m_lock); }
    WRITER_GUARD(const WRITER_GUARD&) = delete;
    WRITER_GUARD& operator=(const WRITER_GUARD&) = delete;

private:
    bool m_lock;
};

} // namespace

void MVR_DATA_XML_DOM_FORMAT::writeChars(const XMLByte* bytes, XMLSize_t count, XMLFormatter*) {
    m_stream.write(reinterpret_cast<const char*>(bytes), static_cast<std::streamsize>(count));
}

void mvr_xml_writer_begin(XMLFormatter* formatter, bool lock) {
    if (lock) writer_mutex().lock();
    current_formatter = formatter;
    current_depth = 0;
}

void mvr_xml_writer_end(bool lock) {
    current_formatter = nullptr;
    if (lock) writer_mutex().unlock();
}

std::ostream& mvr_xml_write_node(std::ostream& stream, const DOMNode* node) {
    switch (node->getNodeType()) {
    case DOMNode::ELEMENT_NODE:
        write_element(stream, node);
        break;
    case DOMNode::TEXT_NODE:
        if (const std::u16string_view text = text_of(node); !is_white_space(text))
            write_escaped(stream, text, false);
        break;
    case DOMNode::CDATA_SECTION_NODE:
        write_section(stream, text_of(node));
        break;
    case DOMNode::ENTITY_REFERENCE_NODE:
        stream.put('&');
        write_raw(stream, node->getNodeName());
        stream.put(';');
        break;
    case DOMNode::ENTITY_NODE:
        write_entity(stream, static_cast<const xercesc::DOMEntity*>(node));
        break;
    case DOMNode::PROCESSING_INSTRUCTION_NODE:
        write_processing_instruction(stream, node);
        break;
    case DOMNode::COMMENT_NODE:
        stream << "<!--";
        write_raw(stream, node->getNodeValue());
        stream << "-->";
        break;
    case DOMNode::DOCUMENT_NODE:
        for (const DOMNode* child = node->getFirstChild(); child; child = child->getNextSibling())
            mvr_xml_write_node(stream, child) << std::endl;
        break;
    case DOMNode::DOCUMENT_TYPE_NODE:
        write_document_type(stream, static_cast<const xercesc::DOMDocumentType*>(node));
        break;
    default:
        std::cerr << "Unrecognized node type = " << node->getNodeType() << std::endl;
    }
    return stream;
}

bool mvr_xml_write_document(std::ostream& stream, const xercesc::DOMDocument* document, bool lock) {
    MVR_DATA_XML_DOM_FORMAT target(stream);
    XMLFormatter formatter("US-ASCII", &target, XMLFormatter::NoEscapes, XMLFormatter::UnRep_CharRef);
    WRITER_GUARD writer(&formatter, lock);
    MVR_XML_DOM_GUARD guard; // after the writer mutex, never before it
    mvr_xml_write_node(stream, document);
    stream.flush();
    return stream.good();
}
