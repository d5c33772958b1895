/*
 * Holds a session document as a DOM whose top-level elements are wrapped as instances, and reads
 * it from or writes it to a file. Temporary instances are created by the same document but not
 * attached to it, so saving leaves them out. The document belongs to the parser that read it or,
 * when newly created, to the session itself, and clear depends on that difference. Instances enter
 * their list through add, which gives them an undo buffer, and leave it by deletion, replacement
 * or release to another owner.
 */
#include "mvr_basic_session.h"

#include "mvr_basic_undo_buffer.h"
#include "mvr_msg.h"
#include "mvr_session_name.h"
#include "mvr_xml.h"
#include "mvr_xml_writer.h"
#include "vandrel_dom_parser.h"

#include <algorithm>
#include <zyl_fio.h>
#include <zyl_nebl.h>

using xercesc::DOMElement;

namespace {

std::unique_ptr<VANDREL_DOM_PARSER> read_file(const char* path) {
    if (!nebl_is_file_compressed(path)) return mvr_xml_read_file(path, path, false);
    // Declared outside the condition so that the object lives until the parser has read the
    // decompressed file.
    const FIO_NEW_FILE plain(path);
    if (!plain.path().empty() &&
        nebl_decrypt_and_decompress_file(path, plain.path().c_str(), nullptr, false) == 0)
        return mvr_xml_read_file(plain.path().c_str(), path, false);
    mvr_msg_emvr_source_generic(path, "the file cannot be decompressed")->post();
    return nullptr;
}

} // namespace

MVR_BASIC_SESSION::MVR_BASIC_SESSION(const char* root_tag, const char* name, bool create_new)
    : m_name(mvr_make_session_name(name)) {
    // An existing file that cannot be opened does not make construction fail; a new document with
    // the root tag is created instead.
    if (!create_new && FIO_FILE_SYSTEM::exists(name) && open(name) == MVR_BASIC_ERROR_CODE_OK) return;
    xercesc::DOMImplementation* dom = xercesc::DOMImplementationRegistry::getDOMImplementation(u"Core");
    m_dom_doc = dom->createDocument(nullptr, mvr_xml_to_wide(root_tag).c_str(), nullptr);
    m_dom_session = m_dom_doc->getDocumentElement();
}

MVR_BASIC_SESSION::~MVR_BASIC_SESSION() {
    clear();
}

// Wrappers and undo buffers must go before the document, because element destructors ask their
// nodes for a parent. A document that came from a parser is freed with that parser and must not be
// released separately.
void MVR_BASIC_SESSION::clear() {
    m_instances.clear();
    m_temp_instances.clear();
    m_replaced.clear();
    m_undo_buffers.clear();
    if (m_dom_doc && !m_parser) m_dom_doc->release();
    m_parser.reset();
    m_dom_doc = nullptr;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::open(const char* path) {
    if (!FIO_FILE_SYSTEM::exists(path)) return MVR_BASIC_ERROR_CODE_NOT_FOUND;
    // The new file is read and checked before clear, so a failed open leaves the present content
    // untouched.
    std::unique_ptr<VANDREL_DOM_PARSER> parser = read_file(path);
    if (!parser) return MVR_BASIC_ERROR_CODE_FAILED;
    if (!parser->getDocument() || !parser->getDocument()->getDocumentElement()) {
        mvr_msg_emvr_source_invalid_format()->post();
        return MVR_BASIC_ERROR_CODE_FAILED;
    }
    clear();
    m_parser = std::move(parser);
    m_dom_doc = m_parser->getDocument();
    m_dom_session = m_dom_doc->getDocumentElement();
    for (DOMElement* element = mvr_xml_first_child_element(m_dom_session); element;
         element = mvr_xml_next_sibling_element(element)) {
        // The wrapper comes from add without parent or root node, which populate_element_tree
        // requires. Its descendants get the same undo buffer.
        MVR_BASIC_ELEMENT* instance = add(element, &m_instances);
        instance->populate_element_tree(instance->get_undo_buffer());
    }
    return MVR_BASIC_ERROR_CODE_OK;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::save() {
    return save_as(m_name.c_str(), false);
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::save_as(const char* path, bool compress) {
    const auto write = [&](const std::string& file) {
        // Writes to the file name handed in by replace, not to path directly.
        NEBL_ZOFSTREAM stream(nullptr, 2);
        stream.open(file.c_str(), 18, compress, nullptr, 16, -1, false);
        const bool written = stream.good() && mvr_xml_write_document(stream, m_dom_doc, true);
        // Closing comes before the last check so that an error while the remaining data is flushed
        // also counts as a failure.
        stream.close();
        return written && !stream.fail();
    };
    return FIO_FILE_SYSTEM::replace(path, write) ? MVR_BASIC_ERROR_CODE_OK : MVR_BASIC_ERROR_CODE_FAILED;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::set_attribute(const char* name, const char* value) {
    MSG_CHECK(m_dom_session != NULL, "MVR");
    mvr_xml_set_attribute(m_dom_session, name, value);
    return MVR_BASIC_ERROR_CODE_OK;
}

// An attribute that is present but empty is reported as not found, unlike in
// MVR_BASIC_ELEMENT::get_attribute. remove_attribute takes over this rule and leaves such an
// attribute in place.
MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::get_attribute(const char* name, std::string* value) const {
    MSG_CHECK(m_dom_session != NULL, "MVR");
    if (!name || !value) return MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT;
    *value = mvr_xml_get_attribute(m_dom_session, name).value_or("");
    return value->empty() ? MVR_BASIC_ERROR_CODE_NOT_FOUND : MVR_BASIC_ERROR_CODE_OK;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::remove_attribute(const char* name) {
    std::string value;
    if (get_attribute(name, &value) != MVR_BASIC_ERROR_CODE_OK) return MVR_BASIC_ERROR_CODE_NOT_FOUND;
    mvr_xml_remove_attribute(m_dom_session, mvr_xml_to_wide(name).c_str());
    return MVR_BASIC_ERROR_CODE_OK;
}

MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::get_instance_at(int index) const {
    MSG_CHECK(index < get_num_instance_elements(), "MVR");
    // A negative index turns into a huge unsigned one, for which at throws.
    return m_instances.at(index).get();
}

MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::get_temp_instance_at(int index) const {
    MSG_CHECK(index < get_num_temp_instance_elements(), "MVR");
    return m_temp_instances.at(index).get();
}

MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::find_instance(const char* tag, int occurrence) const {
    return find_instance_utility(tag, occurrence, m_instances);
}

MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::find_temp_instance(const char* tag, int occurrence) const {
    return find_instance_utility(tag, occurrence, m_temp_instances);
}

// Occurrences count from 0, and the count goes down on a matching tag alone. With instances A, B,
// A, occurrence 1 of A passes the first A, skips B and returns the third. A negative occurrence
// finds nothing.
MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::find_instance_utility(const char* tag, int occurrence,
                                                            const ELEMENTS& list) {
    const std::u16string wide = mvr_xml_to_wide(tag);
    for (const auto& element : list)
        if (wide == element->get_dom_node()->getTagName() && occurrence-- == 0) return element.get();
    return nullptr;
}

MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::append_instance(const char* tag) {
    return add(mvr_xml_append_element(m_dom_session, mvr_xml_to_wide(tag).c_str()), &m_instances);
}

MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::append_temp_instance(const char* tag) {
    // Without a DOM parent, the node is released by the destructor of its wrapper.
    return add(mvr_xml_create_element(m_dom_doc, mvr_xml_to_wide(tag).c_str()), &m_temp_instances);
}

// The buffer is made first because the element's constructor takes it; set_root then closes the
// circle. Both are separate heap objects, so these plain pointers survive when the lists grow.
MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::add(DOMElement* element, ELEMENTS* list) {
    MVR_BASIC_UNDO_BUFFER* buffer =
        m_undo_buffers.emplace_back(std::make_unique<MVR_BASIC_UNDO_BUFFER>()).get();
    list->push_back(std::make_unique<MVR_BASIC_ELEMENT>(this, element, nullptr, nullptr, buffer));
    buffer->set_root(list->back().get());
    return list->back().get();
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::delete_instance_at(int index) {
    // A bad index is turned into a null element, which delete_from answers with an invalid
    // argument code.
    const bool exists = index >= 0 && index < get_num_instance_elements();
    return delete_from(exists ? m_instances[index].get() : nullptr, &m_instances);
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::delete_temp_instance_at(int index) {
    const bool exists = index >= 0 && index < get_num_temp_instance_elements();
    return delete_from(exists ? m_temp_instances[index].get() : nullptr, &m_temp_instances);
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::delete_instance(const char* tag, int occurrence) {
    return delete_from(find_instance(tag, occurrence), &m_instances);
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::delete_temp_instance(const char* tag, int occurrence) {
    return delete_from(find_temp_instance(tag, occurrence), &m_temp_instances);
}

MVR_BASIC_ERROR_CODE MVR_BASIC_SESSION::delete_from(MVR_BASIC_ELEMENT* element, ELEMENTS* list) {
    if (!element) return MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT;
    // The node has to leave the document before its wrapper dies: the destructor releases just
    // nodes without a parent, so an attached one would stay in the document and be saved. The
    // caller's pointer is dangling after the erase.
    mvr_xml_detach(element->get_dom_node());
    std::erase_if(*list, [&](const auto& entry) { return entry.get() == element; });
    return MVR_BASIC_ERROR_CODE_OK;
}

// Puts a new wrapper and its node into the exact place of an old one. The result is the old
// wrapper, or null if it was no instance.
MVR_BASIC_ELEMENT* MVR_BASIC_SESSION::replace_instance(MVR_BASIC_ELEMENT* old,
                                                       std::unique_ptr<MVR_BASIC_ELEMENT> replacement) {
    const auto at = std::find_if(m_instances.begin(), m_instances.end(),
                                 [&](const auto& instance) { return instance.get() == old; });
    const bool is_instance = at != m_instances.end();
    if (is_instance) {
        MVR_XML_DOM_GUARD guard;
        m_dom_session->replaceChild(replacement->get_dom_node(), old->get_dom_node());
        // After the swap, replacement holds the old wrapper.
        at->swap(replacement);
    }
    // Keeps the old wrapper alive for callers that still point to it. If old was no instance, the
    // replacement itself is kept here, so a pointer to it stays usable too.
    m_replaced.push_back(std::move(replacement));
    return is_instance ? old : nullptr;
}

// Gives up ownership without touching the DOM; null means that no list of this session holds the
// element.
std::unique_ptr<MVR_BASIC_ELEMENT> MVR_BASIC_SESSION::release_instance(MVR_BASIC_ELEMENT* element) {
    for (ELEMENTS* list : {&m_instances, &m_temp_instances, &m_replaced}) {
        const auto at = std::find_if(list->begin(), list->end(),
                                     [&](const auto& instance) { return instance.get() == element; });
        if (at == list->end()) continue;
        std::unique_ptr<MVR_BASIC_ELEMENT> released = std::move(*at);
        list->erase(at);
        return released;
    }
    return nullptr;
}

// Temporary instances and undo states play no part in the comparison.
bool MVR_BASIC_SESSION::operator==(const MVR_BASIC_SESSION& other) const {
    if (!m_dom_session || !other.m_dom_session) return m_dom_session == other.m_dom_session;
    return mvr_xml_same_attributes(*m_dom_session, *other.m_dom_session) &&
           std::equal(m_instances.begin(), m_instances.end(), other.m_instances.begin(),
                      other.m_instances.end(), [](const auto& a, const auto& b) { return *a == *b; });
}
