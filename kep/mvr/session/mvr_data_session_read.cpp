/*
 * Loads a session from a file, either XML or the older text format. The constructor looks at the
 * start of the file: the old format gets a new document that parse_wdk_file fills, anything else
 * goes to parse. parse replaces the session's contents only when the file has turned out to be XML
 * with a root element, then reads the settings, the instances with their mnemonics, the global
 * data and the display tree from it.
 */
#include "mvr_data_instance.h"
#include "mvr_data_mnemonics.h"
#include "mvr_data_session.h"
#include "mvr_data_static_plugin_mnemonics.h"
#include "mvr_msg.h"
#include "mvr_xml.h"
#include "vandrel_dom_parser.h"

#include <filesystem>
#include <fstream>
#include <zyl_gen.h>

namespace {

constexpr std::string_view OLD_FORMAT_MARKER = "[@\\WDK=";

bool is_old_format(const char* path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return false; // a pipe would be waited for
    // The zeros make a file shorter than the marker compare as different. Case is ignored in the
    // comparison.
    std::string start(OLD_FORMAT_MARKER.size(), '\0');
    std::ifstream file(path);
    gen_skip_utf8_mark(file);
    file.read(start.data(), static_cast<std::streamsize>(start.size()));
    return gen_ascii_stricmp(start.c_str(), OLD_FORMAT_MARKER.data()) == 0;
}

} // namespace

// A path that does not exist or cannot be parsed leaves the session without this name. For the old
// format the name has to be set first, because parse_wdk_file opens the file by get_name().
MVR_DATA_SESSION::MVR_DATA_SESSION(const char* path) {
    if (!FIO_FILE_SYSTEM::exists(path)) return;
    if (is_old_format(path)) {
        set_name(path);
        create_new_doc();
        parse_wdk_file();
    } else if (parse(path)) {
        set_name(path);
    }
}

// Handles XML only. Unlike in the constructor, the name is set beforehand and stays even when
// parsing fails.
bool MVR_DATA_SESSION::open(const char* path) {
    set_name(path);
    return parse(m_name->c_str());
}

bool MVR_DATA_SESSION::parse(const char* path) {
    const std::optional<FILE_STATE> file =
        get_file_state(path); // before reading: somebody may write meanwhile
    std::unique_ptr<VANDREL_DOM_PARSER> parser = mvr_xml_read_file(path, path, true);
    if (!parser) return false;
    if (!parser->getDocument() || !parser->getDocument()->getDocumentElement()) {
        mvr_msg_emvr_source_invalid_format()->post();
        return false;
    }
    // Comes after the checks, so a file that cannot be read or has no root leaves the present
    // contents alone.
    clear();
    // The parser owns the document, so it has to be kept for as long as m_dom_doc and the element
    // pointers into it are used.
    m_parser = std::move(parser);
    m_dom_doc = m_parser->getDocument();
    m_dom_session = m_dom_doc->getDocumentElement();
    m_file = file;
    // The former contents are gone by now. An exception from here on gives false and leaves the
    // session with whatever was read before it.
    try {
        read_settings(path);
        read_instances();
        m_global_data.read_all(m_dom_session, u"global_info", true);
        read_display_tree();
        return true;
    } catch (const xercesc::DOMException& exception) {
        mvr_msg_emvr_source_generic(path, ("error code " + std::to_string(exception.code)).c_str())->post();
        return false;
    }
}

// A relative SOF path counts from the session file's directory, not from the working directory:
// "out/top.sof" in /work/a/session becomes /work/a/out/top.sof. The attribute in the document
// keeps its relative text.
void MVR_DATA_SESSION::read_settings(const char* path) {
    m_jtag_chain_name = mvr_xml_get_attribute(m_dom_session, u"jtag_chain");
    m_jtag_device_name = mvr_xml_get_attribute(m_dom_session, u"jtag_device");
    m_top_level_entity_name = mvr_xml_get_attribute(m_dom_session, u"top_level_entity");
    m_sof_file_name = mvr_xml_get_attribute(m_dom_session, u"sof_file");
    if (!m_sof_file_name || FIO_PATH(*m_sof_file_name).absolute()) return;
    FIO_PATH session_file = path;
    // The session's path may be relative itself, so it is made absolute before its directory
    // serves as the base.
    session_file.become_absolute();
    FIO_PATH sof_file = *m_sof_file_name;
    sof_file.become_absolute(session_file.full_directory());
    m_sof_file_name = sof_file.fullpath();
}

void MVR_DATA_SESSION::read_instances() {
    if (xercesc::DOMElement* element = mvr_xml_find_child_element_w(m_dom_session, u"mnemonics"))
        m_mnemonics = std::make_unique<MVR_DATA_MNEMONICS>(m_dom_doc, element);
    if (xercesc::DOMElement* element =
            mvr_xml_find_child_element_w(m_dom_session, u"static_plugin_mnemonics"))
        m_static_plugin_mnemonics = std::make_unique<MVR_DATA_STATIC_PLUGIN_MNEMONICS>(m_dom_doc, element);
    // Stays null when the file has no such element; embed_sof_file then creates it.
    m_dom_embedded_sof_files = mvr_xml_find_child_element_w(m_dom_session, u"embedded_sof_files");
    for (xercesc::DOMElement* element = mvr_xml_find_child_element_w(m_dom_session, u"instance"); element;
         element = mvr_xml_find_next_sibling_element_w(element, u"instance")) {
        auto instance = std::make_unique<MVR_DATA_INSTANCE>(m_dom_doc, element, this);
        // The checksums may be those of what somebody has changed in the file. Older nodes rely on theirs,
        // and so do those that the design's source has.
        if (instance->get_node_info().version == MVR_DATA_INSTANCE::get_current_version() &&
            !instance->is_wendrak_hdl_node())
            instance->forget_crc_values();
        // The element is already in the document, hence false. Of two instances with the same name
        // the first one stays, and the object made for the second is destroyed at the end of this
        // round.
        if (append(instance.get(), false))
            instance.release();
        else if (instance->get_name()) // a missing name has been reported
            mvr_msg_wmvr_duplicate_name(instance->get_name())->post();
    }
    // Has to follow the loop: before it, no instance has been read that could refer to a table.
    if (m_static_plugin_mnemonics) m_static_plugin_mnemonics->clear_all_unreferenced_tables();
}
