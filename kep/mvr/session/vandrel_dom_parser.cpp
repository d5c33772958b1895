/*
 * Builds the document from the library's parse events and gathers character data on the way.
 * Waiting characters are held either in m_packed_text or in m_text, not in both. A handler that
 * ends a text first moves them into the tree, while fCurrentParent is still the node they belong
 * to, and then calls the base class. Limits on depth, names and entity expansions end a parse by
 * an exception, like a syntax error does. mvr_xml_read_file makes the parser, sets packing, parses
 * through FILE_SOURCE and turns an exception into a message and a null result.
 */
#include "vandrel_dom_parser.h"

#include "mvr_msg.h"
#include "mvr_xml.h"
#include "mvr_xml_long_text.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <xercesc/framework/XMLAttr.hpp>
#include <xercesc/framework/XMLElementDecl.hpp>
#include <xercesc/sax/InputSource.hpp>
#include <xercesc/sax/SAXException.hpp>
#include <xercesc/util/BinFileInputStream.hpp>
#include <xercesc/util/XMLException.hpp>
#include <zyl_fio.h>

namespace {

constexpr int MAX_DEPTH = 1000;                  // documents are walked by functions that call themselves
constexpr std::size_t MAX_NAMES = 100000;        // the library's table of names becomes slow beyond
constexpr std::size_t LONG_PIECE = 4096;         // not copied once more
constexpr std::int64_t MAX_EXPANSION = 64 << 20; // characters that entities may add, roughly

// The library's own file source converts the path to the locale's character set and back.
class FILE_SOURCE : public xercesc::InputSource {
public:
    explicit FILE_SOURCE(const std::string& path)
        : InputSource(mvr_xml_to_wide(path).c_str())
        , m_path(path) {}

    // The caller owns the stream. Null stands for a source that cannot be opened; a stream that
    // failed to open is deleted here by its unique_ptr.
    xercesc::BinInputStream* makeStream() const override {
        std::error_code error;
        if (!std::filesystem::is_regular_file(m_path, error)) return nullptr; // a pipe would be waited for
        auto stream = std::make_unique<xercesc::BinFileInputStream>(m_path.c_str());
        return stream->getIsOpen() ? stream.release() : nullptr;
    }

private:
    std::string m_path;
};

} // namespace

// The library keeps the addresses of m_error_handler and m_limits without owning them, so both are
// members and live as long as the parser.
VANDREL_DOM_PARSER::VANDREL_DOM_PARSER(std::int64_t file_size) {
    setErrorHandler(&m_error_handler);
    setDoNamespaces(false);
    setDoSchema(false);
    setLoadExternalDTD(false);
    setValidationScheme(Val_Never);
    setDisableDefaultEntityResolution(true);
    // One expansion adds at most about the size of the file, so the count allowed falls as the
    // size grows: 1 MiB gives 64. A size of 0 counts as 1 to avoid a division by zero. The clamp
    // gives 10000 to files of up to 6710 bytes and 16 from 4 MiB on.
    const std::int64_t expansions = MAX_EXPANSION / std::max<std::int64_t>(file_size, 1);
    m_limits.setEntityExpansionLimit(static_cast<XMLSize_t>(std::clamp<std::int64_t>(expansions, 16, 10000)));
    setSecurityManager(&m_limits);
}

// Names of elements and attributes share one set, and a repeated name adds nothing. Two names with
// the same hash count as one, so the count may be too low but not too high.
void VANDREL_DOM_PARSER::count_name(const XMLCh* name) {
    m_names.insert(std::hash<std::u16string_view>()(name));
    if (m_names.size() > MAX_NAMES) throw xercesc::SAXException("too many different names");
}

void VANDREL_DOM_PARSER::startElement(const xercesc::XMLElementDecl& declaration, const unsigned int uri,
                                      const XMLCh* const prefix,
                                      const xercesc::RefVectorOf<xercesc::XMLAttr>& attributes,
                                      const XMLSize_t attribute_count, const bool is_empty,
                                      const bool is_root) {
    // Must come before the base class makes the new element the current parent, or the text would
    // land inside it. It also ends packing for the outer element, which now has a child.
    append_gathered_text();
    // The root is at depth 1, so the 1001st nested element throws.
    if (++m_depth > MAX_DEPTH) throw xercesc::SAXException("elements are nested too deeply");
    count_name(declaration.getFullName());
    for (XMLSize_t i = 0; i < attribute_count; ++i)
        count_name(attributes.elementAt(i)->getName());
    // For an empty element the base class calls endElement itself, which takes the depth back and
    // makes the outer element current again. Packing started after that would belong to the wrong
    // element, hence the test of is_empty.
    XercesDOMParser::startElement(declaration, uri, prefix, attributes, attribute_count, is_empty, is_root);
    if (m_is_packing && !is_empty) begin_packed_text();
}

// Samples and status marks; the oldest files have no `log` around them.
void VANDREL_DOM_PARSER::begin_packed_text() {
    const auto is_one_of = [](const xercesc::DOMNode* node, const XMLCh* name, const XMLCh* other) {
        return xercesc::XMLString::equals(node->getNodeName(), name) ||
               xercesc::XMLString::equals(node->getNodeName(), other);
    };
    // The base class has already made the new element fCurrentParent, so its own name is tested
    // first and then its parent's: `data` in `log` is packed, `data` in another element is not.
    if (is_one_of(fCurrentParent, u"data", u"extradata") &&
        is_one_of(fCurrentParent->getParentNode(), u"log", u"trigger"))
        m_packed_text = std::make_shared<MVR_XML_PACKED_TEXT>();
}

// The element has more than a text that can be packed.
void VANDREL_DOM_PARSER::give_up_packed_text() {
    if (!m_packed_text) return;
    // Leaves the member null, so that later characters of this element are gathered as ordinary
    // text.
    const std::shared_ptr<MVR_XML_PACKED_TEXT> text = std::move(m_packed_text);
    std::string characters;
    // Unpacks piece by piece, so that the widened copy never holds more than one PIECE. A text of
    // two and a half pieces takes three rounds, the last one with the half.
    for (std::size_t done = 0; done < text->size(); done += characters.size()) {
        characters.resize(std::min(text->size() - done, MVR_XML_LONG_TEXT::PIECE));
        text->copy(done, characters.size(), characters.data());
        append_text(std::u16string(characters.begin(), characters.end()));
    }
}

void VANDREL_DOM_PARSER::endElement(const xercesc::XMLElementDecl& declaration, const unsigned int uri,
                                    const bool is_root, const XMLCh* const prefix) {
    // Must precede append_gathered_text, which would unpack the text into nodes. The parent is an
    // element here, as an entity reference inside it would have ended the packing.
    if (m_packed_text)
        MVR_XML_PACKED_TEXT::set(static_cast<xercesc::DOMElement*>(fCurrentParent), std::move(m_packed_text));
    append_gathered_text();
    --m_depth;
    XercesDOMParser::endElement(declaration, uri, is_root, prefix);
}

void VANDREL_DOM_PARSER::docCharacters(const XMLCh* const text, const XMLSize_t length,
                                       const bool is_section) {
    // A piece that the packed text refuses takes the ordinary way below, after the characters
    // packed before it have gone into the tree.
    if (m_packed_text && !is_section && m_packed_text->append({text, length})) return;
    give_up_packed_text();
    // The size is tested before appending, so m_text may pass PIECE by up to 4095 characters;
    // append_text divides it.
    if (!is_section && length < LONG_PIECE && m_text.size() < MVR_XML_LONG_TEXT::PIECE) {
        m_text.append(text, length);
        return;
    }
    // Keeps the document's order: what was gathered precedes the section or the long piece.
    append_gathered_text();
    if (is_section)
        XercesDOMParser::docCharacters(text, length, is_section);
    else
        append_text({text, length});
}

void VANDREL_DOM_PARSER::append_gathered_text() {
    give_up_packed_text();
    if (m_text.empty()) return;
    append_text(m_text);
    m_text.clear();
}

// Fills the current text node up to PIECE and goes on in a new one. With 10 characters of room and
// 25 to add, 10 go into the present node and 15 into the next. Each round has room for at least
// one character, so the loop ends.
void VANDREL_DOM_PARSER::append_text(std::u16string_view text) {
    while (!text.empty()) {
        const bool continues = fCurrentNode && fCurrentNode->getNodeType() == xercesc::DOMNode::TEXT_NODE;
        XMLSize_t present = continues ? static_cast<xercesc::DOMText*>(fCurrentNode)->getLength() : 0;
        if (present >= MVR_XML_LONG_TEXT::PIECE) {
            fCurrentNode = fCurrentParent; // so that the next characters start a node of their own
            present = 0;
        }
        const XMLSize_t count = std::min(text.size(), MVR_XML_LONG_TEXT::PIECE - present);
        XercesDOMParser::docCharacters(text.data(), count, false);
        text.remove_prefix(count);
    }
}

void VANDREL_DOM_PARSER::docComment(const XMLCh* const comment) {
    append_gathered_text();
    XercesDOMParser::docComment(comment);
}

void VANDREL_DOM_PARSER::docPI(const XMLCh* const target, const XMLCh* const data) {
    append_gathered_text();
    XercesDOMParser::docPI(target, data);
}

// The base class may make a node for the reference and put what follows under it; the text before
// it still belongs to the outer parent.
void VANDREL_DOM_PARSER::startEntityReference(const xercesc::XMLEntityDecl& declaration) {
    append_gathered_text();
    XercesDOMParser::startEntityReference(declaration);
}

void VANDREL_DOM_PARSER::endEntityReference(const xercesc::XMLEntityDecl& declaration) {
    append_gathered_text();
    XercesDOMParser::endEntityReference(declaration);
}

void mvr_xml_parse_file(xercesc::XercesDOMParser* parser, const char* path) {
    FIO_PATH file(path);
    if (file.is_unc_path()) file.change_path_separators_for_windows_api();
    parser->parse(FILE_SOURCE(file.fullpath()));
}

std::unique_ptr<VANDREL_DOM_PARSER> mvr_xml_read_file(const char* path, const char* shown_path,
                                                      bool pack_captures) {
    std::string reason;
    try {
        FIO_FILE_STATUS status;
        FIO_FILE_SYSTEM::status(path, &status);
        // The size must be known first, as the constructor derives the entity limit from it.
        // Packing must be set before parsing, since startElement looks at the flag for each
        // element.
        auto parser = std::make_unique<VANDREL_DOM_PARSER>(status.size);
        if (pack_captures) parser->pack_captures();
        mvr_xml_parse_file(parser.get(), path);
        return parser;
    } catch (const xercesc::XMLException& exception) {
        reason = mvr_xml_to_narrow(exception.getMessage());
    } catch (const xercesc::DOMException& exception) {
        // This exception is reported by its number alone.
        reason = "error code " + std::to_string(exception.code);
    } catch (const xercesc::SAXException& exception) {
        reason = mvr_xml_to_narrow(exception.getMessage());
    } catch (...) {
        reason = "unexpected internal error";
    }
    mvr_msg_emvr_source_generic(shown_path, reason.c_str())->post();
    return nullptr;
}
