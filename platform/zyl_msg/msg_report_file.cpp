/*
 * Turns a message and its sub-messages into indented lines and appends them in one write, opening
 * and closing the file for each call.
 */
#include "msg_report_file.h"
#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>

namespace {

void append_lines(const MSG_POST& msg, const std::string& indent, std::string* text) {
    std::string line = msg.get_msg_text_with_prefix();
    // A line break inside a message would look like the start of another one.
    std::replace(line.begin(), line.end(), '\n', ' ');
    *text += indent + line + "\n";
    for (const auto& sub : msg.get_msgs())
        append_lines(*sub, indent + "\t", text);
}

} // namespace

MSG_REPORT_FILE::MSG_REPORT_FILE(const char* name)
    : m_name(name ? name : "") {}

void MSG_REPORT_FILE::reset() {
    write("", "w");
}

void MSG_REPORT_FILE::write_message(const MSG_POST& msg) {
    std::string text;
    append_lines(msg, "", &text);
    write(text, "a");
}

void MSG_REPORT_FILE::write(const std::string& text, const char* mode) {
    if (m_name.empty()) return;
    std::FILE* file = std::fopen(m_name.c_str(), mode);
    const bool written = file && std::fwrite(text.data(), 1, text.size(), file) == text.size();
    // Closes even after a short write. Buffered text may leave the program only here, so a failed
    // close counts as a failed write.
    const bool closed = file && std::fclose(file) == 0;
    if (!written || !closed)
        std::fprintf(stderr, "Can't write message file %s: %s\n", m_name.c_str(), std::strerror(errno));
}
