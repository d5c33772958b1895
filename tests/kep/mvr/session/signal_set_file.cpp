/*
 * Writes a small session file, opens it as an independent session and keeps pointers into it until
 * the destructor closes the session.
 */
#include "signal_set_file.h"

#include "to_xml.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>

SIGNAL_SET_FILE::SIGNAL_SET_FILE(const std::string& elements, const std::string& version,
                                 const std::string& session_elements) {
    // The process id keeps test processes that run side by side from writing the same file.
    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("signal_set_" + std::to_string(getpid()) + ".wdk");
    // The stream is a temporary, so the file is complete and closed at the end of this statement,
    // before it is opened.
    std::ofstream(path) << "<session>" << session_elements << "<instance name=\"i\"><node_ip_info version=\""
                        << version << "\"/><signal_set name=\"s\">" << elements
                        << "</signal_set></instance></session>";
    session = MVR_DATA_MANAGER::get_data_repository_manager()->open_independent_session(path.c_str());
    std::filesystem::remove(path);
    set = session->get_instance_at(0)->get_signal_set_at(0);
}

SIGNAL_SET_FILE::~SIGNAL_SET_FILE() {
    MVR_DATA_MANAGER::get_data_repository_manager()->close_independent_session(session);
}

std::string SIGNAL_SET_FILE::to_xml(const char* child) const {
    const xercesc::DOMNode* node = set->get_dom_node();
    if (child) node = mvr_xml_find_child_element(node, child);
    return ::to_xml(node);
}
