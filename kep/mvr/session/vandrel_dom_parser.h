#pragma once

#include "mvr_xml_packed_text.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_set>
#include <xercesc/parsers/XercesDOMParser.hpp>
#include <xercesc/sax/HandlerBase.hpp>
#include <xercesc/util/SecurityManager.hpp>

// Reads session files into a document that it owns. Fetches nothing that a file refers to, and refuses files
// made to exhaust time, memory or the stack.
class VANDREL_DOM_PARSER : public xercesc::XercesDOMParser {
public:
    // `file_size` bounds what the file's own entities may grow to.
    explicit VANDREL_DOM_PARSER(std::int64_t file_size);

    // Makes the texts of captures MVR_XML_PACKED_TEXT.
    void pack_captures() { m_is_packing = true; }

    void startElement(const xercesc::XMLElementDecl& declaration, const unsigned int uri,
                      const XMLCh* const prefix, const xercesc::RefVectorOf<xercesc::XMLAttr>& attributes,
                      const XMLSize_t attribute_count, const bool is_empty, const bool is_root) override;
    void endElement(const xercesc::XMLElementDecl& declaration, const unsigned int uri, const bool is_root,
                    const XMLCh* const prefix) override;

    // Texts come in pieces, a new one after each reference: these are gathered here, for a node that grows
    // takes the longer the more long texts there are. Divides very long ones, see MVR_XML_LONG_TEXT.
    void docCharacters(const XMLCh* const text, const XMLSize_t length, const bool is_section) override;

    // What ends a text, besides the tags.
    void docComment(const XMLCh* const comment) override;
    void docPI(const XMLCh* const target, const XMLCh* const data) override;
    void startEntityReference(const xercesc::XMLEntityDecl& declaration) override;
    void endEntityReference(const xercesc::XMLEntityDecl& declaration) override;

private:
    void count_name(const XMLCh* name);
    void begin_packed_text();
    void give_up_packed_text();
    void append_gathered_text();
    void append_text(std::u16string_view text);

    xercesc::HandlerBase m_error_handler; // ignores everything but fatal errors, which it throws
    xercesc::SecurityManager m_limits;
    std::unordered_set<std::size_t> m_names; // hashes
    std::u16string m_text;                   // gathered so far
    bool m_is_packing = false;
    std::shared_ptr<MVR_XML_PACKED_TEXT> m_packed_text; // of the innermost element, when that may have one
    int m_depth = 0;
};

// Parses a file; throws the parser's exceptions.
void mvr_xml_parse_file(xercesc::XercesDOMParser* parser, const char* path);

// Reads a file and posts a message when that fails; then the result is null. Messages name the file
// `shown_path`.
std::unique_ptr<VANDREL_DOM_PARSER> mvr_xml_read_file(const char* path, const char* shown_path,
                                                      bool pack_captures);
