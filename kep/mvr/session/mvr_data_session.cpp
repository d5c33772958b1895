#include "mvr_data_session.h"

#include "mvr_data_instance.h"
#include "mvr_data_manager.h"
#include "mvr_data_mnemonics.h"
#include "mvr_data_static_plugin_mnemonics.h"
#include "mvr_msg.h"
#include "mvr_session_name.h"
#include "mvr_xml.h"
#include "mvr_xml_writer.h"
#include "vandrel_dom_parser.h"

#include <algorithm>
#include <climits>
#include <filesystem>
#include <fstream>
#include <zyl_gen.h>

namespace {

constexpr std::string_view STRIPPED_SUFFIX = "_auto_stripped.wdk";
constexpr std::string_view EXTENSION = ".wdk";
constexpr std::int64_t LONGEST_CHECKED = 16 << 20; // bytes; more would take a fifth of the time to open them

// The file names the programming file as seen from its own directory; in memory the path is absolute.
class RELATIVE_SOF_FILE {
public:
    RELATIVE_SOF_FILE(xercesc::DOMElement* element, const std::string& sof_file, const std::string& directory)
        : m_element(element)
        , m_sof_file(sof_file) {
        write(FIO_PATH(sof_file).get_relative_to(directory));
    }
    ~RELATIVE_SOF_FILE() { write(m_sof_file); }
    RELATIVE_SOF_FILE(const RELATIVE_SOF_FILE&) = delete;
    RELATIVE_SOF_FILE& operator=(const RELATIVE_SOF_FILE&) = delete;

private:
    void write(const std::string& path) { mvr_xml_set_attribute(m_element, u"sof_file", path.c_str()); }

    xercesc::DOMElement* m_element;
    std::string m_sof_file;
};

} // namespace

MVR_DATA_SESSION::MVR_DATA_SESSION() {
    create_new_doc();
}

MVR_DATA_SESSION::~MVR_DATA_SESSION() {
    clear();
}

void MVR_DATA_SESSION::clear() {
    for (MVR_DATA_INSTANCE* instance : m_instances) {
        m_instance_map.remove(instance);
        delete instance;
    }
    m_instances.clear();
    m_active_tree.reset();
    m_global_data = {};
    m_mnemonics.reset();
    m_static_plugin_mnemonics.reset();
    if (m_dom_doc && !m_parser) m_dom_doc->release();
    m_parser.reset();
    m_dom_doc = nullptr;
}

void MVR_DATA_SESSION::create_new_doc() {
    xercesc::DOMImplementation* dom = xercesc::DOMImplementationRegistry::getDOMImplementation(u"Core");
    m_dom_doc = dom->createDocument(nullptr, u"session", nullptr);
    m_dom_session = m_dom_doc->getDocumentElement();
    m_dom_display_tree = mvr_xml_append_element(m_dom_session, u"display_tree");
    m_global_data.set_dom_node(mvr_xml_append_element(m_dom_session, u"global_info"));
}

bool MVR_DATA_SESSION::save(bool lock) {
    return m_name && save_as(m_name->c_str(), lock, false);
}

bool MVR_DATA_SESSION::save_as(const char* path, bool lock, bool keep_name) {
    const std::string target = path; // may be our own name
    if (target.empty() || mvr_is_unsaved_name(target)) return false;
    FIO_PATH absolute = target;
    absolute.become_absolute();
    {
        const RELATIVE_SOF_FILE relative(m_dom_session, m_sof_file_name.value_or(""),
                                         absolute.full_directory());
        const auto write = [&](const std::string& file) {
            std::ofstream stream(file);
            const bool written = stream.is_open() && mvr_xml_write_document(stream, m_dom_doc, lock);
            stream.close();
            return written && !stream.fail();
        };
        if (!FIO_FILE_SYSTEM::replace(target, write)) return false;
    }
    if (keep_name) return true;
    set_name(target.c_str());
    m_file = get_file_state(get_name());
    return true;
}

std::optional<MVR_DATA_SESSION::FILE_STATE> MVR_DATA_SESSION::get_file_state(const char* path) {
    FIO_FILE_STATUS status;
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error) || !FIO_FILE_SYSTEM::status(path, &status))
        return std::nullopt;
    FILE_STATE state{status.size, status.modification_time, 0};
    if (status.size > LONGEST_CHECKED) return state;
    std::ifstream file(path, std::ios::binary);
    std::string block(1 << 18, '\0');
    while (file.read(block.data(), std::ssize(block)) || file.gcount() > 0) {
        const std::string_view bytes(block.data(), static_cast<std::size_t>(file.gcount()));
        state.checksum = state.checksum * 31 + std::hash<std::string_view>()(bytes);
    }
    return state;
}

// A checkout may write the same again, or leave and come back.
bool MVR_DATA_SESSION::is_file_changed_on_disk() const {
    FIO_FILE_STATUS status;
    if (!m_file || !FIO_FILE_SYSTEM::status(get_name(), &status) || status.size != m_file->size) return true;
    if (status.modification_time == m_file->time) return false;
    const std::optional<FILE_STATE> file = get_file_state(get_name());
    if (!file || file->checksum == 0 || file->checksum != m_file->checksum) return true;
    m_file = file;
    return false;
}

bool MVR_DATA_SESSION::is_stripped_version() const {
    if (!m_name || m_name->size() < STRIPPED_SUFFIX.size()) return false;
    const std::size_t start = m_name->size() - STRIPPED_SUFFIX.size();
    return gen_ascii_stricmp(m_name->c_str() + start, STRIPPED_SUFFIX.data()) == 0;
}

std::string MVR_DATA_SESSION::get_name_for_a_stripped_version() const {
    const std::string name = m_name.value_or("");
    if (is_stripped_version()) return name;
    const std::string base = name.substr(0, name.size() - std::min(name.size(), EXTENSION.size()));
    const std::string filename = FIO_PATH(base + std::string(STRIPPED_SUFFIX)).filename();
    return gen_get_project_dir_path().fullpath() + GEN_DB_DIR_NAME + "/" + filename;
}

bool MVR_DATA_SESSION::rename_a_stripped_version() {
    if (!is_stripped_version()) return false;
    const std::string base = m_name->substr(0, m_name->size() - STRIPPED_SUFFIX.size());
    const std::string filename = FIO_PATH(base + std::string(EXTENSION)).filename();
    if (MVR_DATA_MANAGER::get_data_repository_manager()->is_session_opened(filename.c_str())) return false;
    set_name(filename.c_str());
    m_file.reset(); // the file of that name was never read
    return true;
}

const char* MVR_DATA_SESSION::get_name() const {
    return mvr_c_str(m_name);
}

void MVR_DATA_SESSION::set_name(const char* name) {
    m_name = mvr_make_session_name(name);
}

const char* MVR_DATA_SESSION::get_jtag_chain_name() const {
    return mvr_c_str(m_jtag_chain_name);
}

void MVR_DATA_SESSION::set_jtag_chain_name(const char* name) {
    set_text(&m_jtag_chain_name, u"jtag_chain", name);
}

const char* MVR_DATA_SESSION::get_jtag_device_name() const {
    return mvr_c_str(m_jtag_device_name);
}

void MVR_DATA_SESSION::set_jtag_device_name(const char* name) {
    set_text(&m_jtag_device_name, u"jtag_device", name);
}

const char* MVR_DATA_SESSION::get_top_level_entity_name() const {
    return mvr_c_str(m_top_level_entity_name);
}

void MVR_DATA_SESSION::set_top_level_entity_name(const char* name) {
    set_text(&m_top_level_entity_name, u"top_level_entity", name);
}

const char* MVR_DATA_SESSION::get_sof_file_name() const {
    return mvr_c_str(m_sof_file_name);
}

void MVR_DATA_SESSION::set_sof_file_name(const char* name) {
    set_text(&m_sof_file_name, u"sof_file", name);
}

void MVR_DATA_SESSION::set_text(std::optional<std::string>* text, const XMLCh* attribute, const char* name) {
    if (name) {
        *text = name;
        mvr_xml_set_attribute(m_dom_session, attribute, (*text)->c_str());
    } else {
        text->reset();
        mvr_xml_remove_attribute(m_dom_session, attribute);
    }
}

bool MVR_DATA_SESSION::is_gui_logging_enabled() const {
    const XMLCh* value = m_dom_display_tree->getAttribute(u"gui_logging_enabled");
    return !*value || *value == '1';
}

void MVR_DATA_SESSION::set_gui_logging(bool enabled) {
    mvr_xml_set_attribute(m_dom_display_tree, u"gui_logging_enabled", enabled ? "1" : "0");
}

bool MVR_DATA_SESSION::set_global_data(const char* key, int value, bool memory_only) {
    return m_global_data.set(key, value, memory_only);
}

bool MVR_DATA_SESSION::set_global_data(const char* key, const int* values, int count, bool memory_only) {
    return m_global_data.set(key, values, count, memory_only);
}

int MVR_DATA_SESSION::get_global_data(const char* key) const {
    return m_global_data.get(key);
}

int MVR_DATA_SESSION::get_global_data(const char* key, int* buffer, int room) const {
    return m_global_data.get_array(key, buffer, room);
}

int MVR_DATA_SESSION::get_global_data(const char* key, int* buffer) const {
    return m_global_data.get_array(key, buffer, INT_MAX);
}

MVR_DATA_MNEMONICS* MVR_DATA_SESSION::get_mnemonics() {
    if (!m_mnemonics) {
        m_mnemonics = std::make_unique<MVR_DATA_MNEMONICS>(m_dom_doc);
        mvr_xml_append(m_dom_session, m_mnemonics->get_dom_node());
    }
    return m_mnemonics.get();
}

MVR_DATA_STATIC_PLUGIN_MNEMONICS* MVR_DATA_SESSION::get_static_plugin_mnemonics() {
    if (!m_static_plugin_mnemonics) {
        m_static_plugin_mnemonics = std::make_unique<MVR_DATA_STATIC_PLUGIN_MNEMONICS>(m_dom_doc);
        mvr_xml_append(m_dom_session, m_static_plugin_mnemonics->get_dom_node());
    }
    return m_static_plugin_mnemonics.get();
}
