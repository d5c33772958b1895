/*
 * Stores SOF files inside the session's XML document and gets them back out. Embedding runs a file
 * through read_file, compress and append_base64 into an embedded_sof_file element with its name
 * and original size; extraction decodes and unpacks that text and checks the result against the
 * size. Entries are addressed by their position among the sibling elements, with no list beside
 * the document, so removing one moves the later ones down by one. Failures are reported by return
 * value, and running out of memory for a large file counts as such a failure.
 */
#include "mvr_base64.h"
#include "mvr_data_session.h"
#include "mvr_xml.h"
#include "mvr_xml_long_text.h"

#include <charconv>
#include <cstdint>
#include <fstream>
#include <new>
#include <zyl_fio.h>
#include <zyl_mem.h>
#include <zyl_msg.h>
#include <zyl_zlib.h>

using xercesc::DOMElement;

namespace {

using BYTES = std::vector<unsigned char>;

// The largest file accepted has 4294967295 bytes, which also fits a std::size_t of 32 bits, so the
// casts in read_file lose nothing.
constexpr std::uint64_t MAX_SIZE = UINT32_MAX;

// Gives nothing for a file that is absent, empty, too large or not fully readable. The sign is
// tested before the cast to unsigned, which would turn a negative size into a huge one.
std::optional<BYTES> read_file(const char* filename) {
    FIO_FILE_STATUS status;
    if (!FIO_FILE_SYSTEM::status(filename, &status) || status.size <= 0 || // such as a pipe
        static_cast<std::uint64_t>(status.size) > MAX_SIZE)
        return std::nullopt;
    std::ifstream stream(filename, std::ios::binary);
    if (!stream) return std::nullopt;
    BYTES bytes(static_cast<std::size_t>(status.size));
    stream.read(reinterpret_cast<char*>(bytes.data()), status.size);
    // The file may have shrunk since its status was taken; without this test the zeros left at the
    // end of the buffer would be embedded as contents.
    if (stream.gcount() != status.size) return std::nullopt;
    return bytes;
}

// Empty on failure.
BYTES compress(const BYTES& bytes) {
    // Data that does not compress grows a little, so the buffer is larger than the input: 1024
    // bytes get 1024 + 2 + 12 = 1038. The variable goes in as the room available and comes back as
    // the length used.
    unsigned long length = bytes.size() + bytes.size() / 512 + 12;
    BYTES compressed(length);
    const int result = zlib_compress(compressed.data(), &length, bytes.data(), bytes.size());
    // An empty vector can stand for failure because a zlib stream has a header and a checksum even
    // for little data.
    compressed.resize(result == 0 ? length : 0);
    return compressed;
}

// Piece by piece, so that a large file's text exists once. Returns its length.
std::size_t append_base64(DOMElement* element, const BYTES& bytes) {
    // A line takes its base64 digits and one character more: 57 bytes, for example, would make 57
    // / 3 * 4 + 1 = 77 characters. The division rounds down, so whole lines are what fits into a
    // piece.
    constexpr std::size_t LINES = MVR_XML_LONG_TEXT::PIECE / (MVR_BASE64_BYTES_PER_LINE / 3 * 4 + 1);
    // A step covers whole lines. As long as a line holds a multiple of three bytes, padding can
    // arise only in the last piece, and the pieces join into one valid text.
    constexpr std::size_t STEP = LINES * MVR_BASE64_BYTES_PER_LINE;
    std::size_t length = 0;
    for (std::size_t i = 0; i < bytes.size(); i += STEP) {
        const std::u16string text = mvr_base64_encode(bytes.data() + i, std::min(STEP, bytes.size() - i));
        mvr_xml_append_text(element, text.c_str());
        length += text.size();
    }
    return length;
}

// The whole attribute has to be a decimal number: an absent one, "12x", "-1" or a number too large
// for 64 bits gives 0. That value is free to mean damage because read_file refuses empty files.
std::uint64_t read_size(const DOMElement* element) {
    const std::string text = mvr_xml_get_attribute(element, u"size").value_or("");
    std::uint64_t size = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
    return error == std::errc() && end == text.data() + text.size() ? size : 0;
}

// False when the entry is damaged. Its contents may be larger than the memory, and its size may not be
// theirs.
bool unpack_entry(const DOMElement* element, std::ostream& target) {
    std::uint64_t left = read_size(element);
    const MVR_XML_LONG_TEXT text(element);
    MVR_BASE64_DECODER decoder;
    // Feeds the text to one decoder stretch by stretch, moving on by the length of the stretch
    // just added, so the text need not be joined first.
    for (std::size_t at = 0; at < text.size(); at += text.from(at).size())
        decoder.add(text.from(at));
    const std::optional<BYTES> compressed = decoder.finish();
    const auto write = [&](const unsigned char* piece, unsigned length) {
        // A piece that exceeds the promised size is refused before it is written. With a size of
        // 100 and two pieces of 64 bytes, the first leaves 36 and the second is turned away, so
        // the target does not grow beyond the size.
        if (length > left) return false;
        left -= length;
        return target.write(reinterpret_cast<const char*>(piece), length).good();
    };
    // The decoder's result is tested before it is dereferenced, and a size of 0 fails before any
    // unpacking. The last test catches contents shorter than promised.
    return compressed && left > 0 && zlib_uncompress(compressed->data(), compressed->size(), write) == 0 &&
           left == 0;
}

// The text belongs to the getter that asks, until it asks again.
const char* keep(std::string* buffer, const DOMElement* element, const XMLCh* attribute) {
    const auto text = element ? mvr_xml_get_attribute(element, attribute) : std::nullopt;
    *buffer = text.value_or("");
    // Null means that there is no such entry or attribute, although the buffer has been emptied as
    // well.
    return text ? buffer->c_str() : nullptr;
}

} // namespace

DOMElement* MVR_DATA_SESSION::get_dom_node_embedded_sof_at(int index) const {
    DOMElement* element = mvr_xml_find_child_element_w(m_dom_embedded_sof_files, u"embedded_sof_file");
    for (int i = 0; element && i < index; ++i)
        element = mvr_xml_find_next_sibling_element_w(element, u"embedded_sof_file");
    // A negative index skips the loop and would otherwise yield the first entry.
    return index < 0 ? nullptr : element;
}

// Steps from sibling to sibling, since asking for each index in turn would start again at the
// first element every time.
int MVR_DATA_SESSION::get_embedded_sof_file_count() const {
    int count = 0;
    for (const DOMElement* element = get_dom_node_embedded_sof_at(0); element; ++count)
        element = mvr_xml_find_next_sibling_element_w(element, u"embedded_sof_file");
    return count;
}

// The static buffer is shared by all sessions: a second call, even on another session, overwrites
// the text of the first. Copy the name before asking for the next one.
const char* MVR_DATA_SESSION::get_embedded_sof_filename_at(int index) const {
    static std::string buffer;
    return keep(&buffer, get_dom_node_embedded_sof_at(index), u"name");
}

const char* MVR_DATA_SESSION::get_embedded_sof_inst_id_crc_at(int index) const {
    static std::string buffer;
    return keep(&buffer, get_dom_node_embedded_sof_at(index), u"id_crc_pairs");
}

// The new name is not compared with those of other entries, so two may share one; the index alone
// tells them apart.
bool MVR_DATA_SESSION::rename_embedded_sof_filename_at(int index, const char* new_embedded_name) {
    MSG_CHECK(new_embedded_name != NULL, "MVR");
    DOMElement* element = get_dom_node_embedded_sof_at(index);
    if (element) mvr_xml_set_attribute(element, u"name", new_embedded_name);
    return element != nullptr;
}

bool MVR_DATA_SESSION::set_embedded_sof_inst_id_crc_at(int index, const char* inst_id_crc_str) {
    MSG_CHECK(inst_id_crc_str != NULL, "MVR");
    DOMElement* element = get_dom_node_embedded_sof_at(index);
    if (element) mvr_xml_set_attribute(element, u"id_crc_pairs", inst_id_crc_str);
    return element != nullptr;
}

// To remove several entries, go from the highest index down, because the later ones move up to
// fill the gap. The pointer is merely compared with null after the release.
bool MVR_DATA_SESSION::remove_embedded_sof_at(int index) {
    DOMElement* element = get_dom_node_embedded_sof_at(index);
    mvr_xml_release(element);
    return element != nullptr;
}

// The document is changed only after reading and compressing have succeeded, so a false result
// leaves it as it was. Embedding the same file twice makes two entries.
bool MVR_DATA_SESSION::embed_sof_file(const char* filename, const char* embedded_name) {
    MSG_CHECK(filename != NULL && embedded_name != NULL, "MVR");
    std::optional<BYTES> bytes;
    BYTES compressed;
    try {
        // Covers the two buffers whose size follows that of the file; a std::bad_alloc from either
        // ends in a false result.
        const MEM_FALLIBLE_SCOPE scope;
        bytes = read_file(filename);
        if (bytes) compressed = compress(*bytes);
    } catch (const std::bad_alloc&) {
        return false;
    }
    if (!bytes) return false;
    const std::size_t size = bytes->size();
    // Gives the uncompressed bytes back before the base64 text is built, so that both are not held
    // at once. The size has to be taken before this.
    bytes.reset();
    if (compressed.empty()) {
        msg_report_internal_error("SOF file compression failed", "MVR", __FILE__, __LINE__);
        return false;
    }
    DOMElement* element = mvr_xml_create_element(m_dom_doc, u"embedded_sof_file");
    mvr_xml_set_attribute(element, u"name", embedded_name);
    mvr_xml_set_attribute(element, u"size", std::to_string(size).c_str());
    const std::size_t length = append_base64(element, compressed);
    mvr_debug_printf(
        "Compress file %s of size %zu byte into size %zu byte, then into base64 representation of %zu size",
        filename, size, compressed.size(), length);
    // The container is made with the first entry; a session without embedded files has none.
    if (!m_dom_embedded_sof_files)
        m_dom_embedded_sof_files = mvr_xml_append_element(m_dom_session, u"embedded_sof_files");
    mvr_xml_append(m_dom_embedded_sof_files, element);
    return true;
}

bool MVR_DATA_SESSION::extract_sof_file(int index, const char* path) const {
    const DOMElement* element = get_dom_node_embedded_sof_at(index);
    if (!element) {
        msg_report_internal_error("Embedded sof file index mismatch", "MVR", __FILE__, __LINE__);
        return false;
    }
    try {
        const MEM_FALLIBLE_SCOPE scope;
        // The callback writes to the file name it is handed, which need not be path, and its
        // result tells whether the contents are whole.
        return FIO_FILE_SYSTEM::replace(path, [&](const std::string& file) {
            std::ofstream stream(file, std::ios::binary);
            const bool is_whole = unpack_entry(element, stream);
            // Closing writes out what is still buffered, so a full disk may show only here.
            // Testing the stream earlier would miss that.
            stream.close();
            return is_whole && !stream.fail();
        });
    } catch (const std::bad_alloc&) {
        return false;
    }
}
