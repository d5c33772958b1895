#include "mvr_tx_script_recorder.h"

#include "mvr_data_session.h"
#include "mvr_xml.h"

#include <ctime>
#include <utility>
#include <zyl_cfg_ini.h>
#include <zyl_fio.h>
#include <zyl_msg.h>

namespace {

std::string make_base_name() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char text[64];
    std::strftime(text, sizeof text, "wdk_tx_%Y_%m_%d_%H_%M_%S", &local);
    return text;
}

} // namespace

MVR_TX_SCRIPT_RECORDER::MVR_TX_SCRIPT_RECORDER()
    : m_is_recording(cfg_is_on("wdk_tx_record"))
    , m_is_low_level(cfg_is_on("wdk_tx_record_low_level"))
    , m_is_file_loc(cfg_is_on("wdk_tx_record_file_loc")) {
    if (m_is_recording) open_log();
}

void MVR_TX_SCRIPT_RECORDER::open_log() {
    m_base_name = make_base_name();
    m_root_path = cfg_get_value("wdk_tx_record_root_path") + FIO_PATH::default_path_separator();
    const std::string path = m_root_path + m_base_name + ".log";
    m_stream.open(path, std::ios::trunc);
    if (m_stream) {
        m_stream << "//\n// This is an auto-generated script used internally by Vandrel Wendrak.\n//\n\n";
        mvr_debug_printf("wdk tx: open recording script %s to record", path.c_str());
        return;
    }
    m_is_recording = false;
    if (cfg_is_on("wdk_tx_record_allow_ie"))
        MSG_INTERNAL_ERROR(("Failed to write to recording script " + path).c_str(), "MVR");
    mvr_debug_printf("wdk tx: failed to open recording script %s; recording disabled", path.c_str());
}

void MVR_TX_SCRIPT_RECORDER::check_point() {
    if (!m_is_recording) return;
    MSG_CHECK(m_data_session != NULL, "MVR");
    const bool is_first = m_check_point_count == 0;
    const std::string suffix =
        is_first ? "_init.wdk" : "_" + std::to_string(m_check_point_count - 1) + ".wdk";
    m_stream << (is_first ? "open_session '" : "save_session '") << m_base_name << suffix << "'\n";
    m_data_session->save_as((m_root_path + m_base_name + suffix).c_str(), true, true);
    m_stream << "\n// Check point " << m_check_point_count << " saved.\n\n" << std::flush;
    ++m_check_point_count;
}

MVR_TX_SCRIPT_RECORDER_SCOPE::MVR_TX_SCRIPT_RECORDER_SCOPE(MVR_TX_SCRIPT_RECORDER* recorder,
                                                           const char* method, LOCATION location)
    : m_recorder(recorder) {
    open(method, location);
}

MVR_TX_SCRIPT_RECORDER_SCOPE::MVR_TX_SCRIPT_RECORDER_SCOPE(MVR_TX_SCRIPT_RECORDER* recorder,
                                                           int instance_index, const char* method,
                                                           LOCATION location)
    : m_recorder(recorder) {
    open("instance " + std::to_string(instance_index) + " " + method, location);
}

MVR_TX_SCRIPT_RECORDER_SCOPE::MVR_TX_SCRIPT_RECORDER_SCOPE(MVR_TX_SCRIPT_RECORDER* recorder,
                                                           int instance_index, bool is_setup_tab,
                                                           const char* method, LOCATION location)
    : m_recorder(recorder) {
    const char* tab = is_setup_tab ? " setup_tab " : " data_tab ";
    open("instance " + std::to_string(instance_index) + tab + method, location);
}

void MVR_TX_SCRIPT_RECORDER_SCOPE::open(const std::string& head, const LOCATION& location) {
    m_is_counted = m_recorder->m_is_recording;
    if (!m_is_counted) return;
    std::ostream& log = m_recorder->m_stream;
    const int depth = ++m_recorder->m_depth;
    m_is_silent = depth > 1 && !m_recorder->m_is_low_level;
    if (!m_is_silent) {
        if (!is_line()) log << '\n';
        if (depth > 1) log << std::string(depth - 1, '-') << '>';
        log << head;
    }
    if (m_recorder->m_is_file_loc)
        log << " /* @loc:" << location.file_name() << ',' << location.line() << "@ */ ";
}

MVR_TX_SCRIPT_RECORDER_SCOPE::~MVR_TX_SCRIPT_RECORDER_SCOPE() {
    if (!m_is_counted) return;
    if (is_line() && (!m_is_silent || m_recorder->m_is_file_loc)) m_recorder->m_stream << '\n';
    m_recorder->m_stream.flush();
    --m_recorder->m_depth;
}

bool MVR_TX_SCRIPT_RECORDER_SCOPE::is_writing() const {
    return m_recorder->m_is_recording && m_is_counted && !m_is_silent;
}

void MVR_TX_SCRIPT_RECORDER_SCOPE::write_arg(int value) {
    if (is_writing()) m_recorder->m_stream << ' ' << value;
}

void MVR_TX_SCRIPT_RECORDER_SCOPE::write_arg(bool value) {
    if (is_writing()) m_recorder->m_stream << (value ? " true" : " false");
}

void MVR_TX_SCRIPT_RECORDER_SCOPE::write_arg(const char* text) {
    if (!is_writing()) return;
    if (text)
        m_recorder->m_stream << " '" << text << '\'';
    else
        m_recorder->m_stream << " NULL";
}

void MVR_TX_SCRIPT_RECORDER_SCOPE::write_arg(const int* values, int count) {
    if (!is_writing()) return;
    std::string list;
    for (int i = 0; i < count; ++i)
        list += (i > 0 ? "," : "") + std::to_string(values[i]);
    write_arg(list.c_str());
}

void MVR_TX_SCRIPT_RECORDER_SCOPE::write_arg(MVR_DATA_GROUP_LINKING_TYPE mask) {
    std::string text;
    MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(mask, &text);
    write_arg(text.c_str());
}

MVR_TX_SCRIPT_RECORDER_COMMENT::MVR_TX_SCRIPT_RECORDER_COMMENT(MVR_TX_SCRIPT_RECORDER* recorder,
                                                               const char* method, const char* path)
    : m_recorder(recorder->m_is_recording ? recorder : nullptr) {
    if (!m_recorder) return;
    m_recorder->m_stream << "// " << method << " '" << (path ? path : "") << "'\n";
    m_outer_depth = std::exchange(m_recorder->m_comment_depth, ++m_recorder->m_depth);
}

MVR_TX_SCRIPT_RECORDER_COMMENT::~MVR_TX_SCRIPT_RECORDER_COMMENT() {
    if (!m_recorder) return;
    --m_recorder->m_depth;
    m_recorder->m_comment_depth = m_outer_depth;
}
