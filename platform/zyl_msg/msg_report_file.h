#pragma once

#include "msg_post.h"
#include <string>

// A text file with one message in each line, with its prefix; sub-messages follow, indented by a tab.
// Without a name there is no file, and nothing is written.
class MSG_REPORT_FILE {
public:
    explicit MSG_REPORT_FILE(const char* name = "");

    void set_name(const std::string& name) { m_name = name; }
    // Truncates the file.
    void reset();
    void write_message(const MSG_POST& msg);

private:
    void write(const std::string& text, const char* mode);

    std::string m_name;
};
