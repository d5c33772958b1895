#pragma once

#include "mvr_data_global_enum.h"

#include <fstream>
#include <source_location>
#include <string>
#include <type_traits>

class MVR_DATA_SESSION;

// Writes the calls of a transaction session into a text log, when the ini switch `wdk_tx_record` is on: one
// line for each top-level call, with its arguments, and copies of the session at checkpoints from which the
// log can be replayed.
class MVR_TX_SCRIPT_RECORDER {
public:
    MVR_TX_SCRIPT_RECORDER();

    bool is_recording() const { return m_is_recording; }
    void stop() { m_is_recording = false; }
    // The session that checkpoints save.
    void set_data_session(MVR_DATA_SESSION* session) { m_data_session = session; }
    // Counts a checkpoint without saving: a new session has nothing to start from.
    void skip_check_point() { ++m_check_point_count; }
    void check_point();

private:
    friend class MVR_TX_SCRIPT_RECORDER_SCOPE;
    friend class MVR_TX_SCRIPT_RECORDER_COMMENT;

    void open_log();

    bool m_is_recording;
    bool m_is_low_level;
    bool m_is_file_loc;
    int m_depth = 0;         // of open scopes and comments
    int m_comment_depth = 0; // of the innermost comment
    std::string m_base_name;
    std::string m_root_path;
    std::ofstream m_stream;
    int m_check_point_count = 0;
    MVR_DATA_SESSION* m_data_session = nullptr;
};

// Stands at the start of each recorded operation, which then hands it the arguments in their order.
class MVR_TX_SCRIPT_RECORDER_SCOPE {
public:
    using LOCATION = std::source_location;

    // Of the session, of an instance, of an editor's setup or data tab.
    MVR_TX_SCRIPT_RECORDER_SCOPE(MVR_TX_SCRIPT_RECORDER* recorder, const char* method,
                                 LOCATION location = LOCATION::current());
    MVR_TX_SCRIPT_RECORDER_SCOPE(MVR_TX_SCRIPT_RECORDER* recorder, int instance_index, const char* method,
                                 LOCATION location = LOCATION::current());
    MVR_TX_SCRIPT_RECORDER_SCOPE(MVR_TX_SCRIPT_RECORDER* recorder, int instance_index, bool is_setup_tab,
                                 const char* method, LOCATION location = LOCATION::current());
    ~MVR_TX_SCRIPT_RECORDER_SCOPE();
    MVR_TX_SCRIPT_RECORDER_SCOPE(const MVR_TX_SCRIPT_RECORDER_SCOPE&) = delete;
    MVR_TX_SCRIPT_RECORDER_SCOPE& operator=(const MVR_TX_SCRIPT_RECORDER_SCOPE&) = delete;

    void write_arg(int value);
    void write_arg(bool value);
    void write_arg(const char* text); // null as NULL
    void write_arg(const int* values, int count);
    void write_arg(MVR_DATA_GROUP_LINKING_TYPE mask);
    // Any other enumeration of the session file, by its text there.
    template <class ENUM>
    requires std::is_enum_v<ENUM>
    void write_arg(ENUM value) {
        const char* text = nullptr;
        MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(value, &text);
        write_arg(text);
    }

private:
    void open(const std::string& head, const LOCATION& location);
    bool is_writing() const;
    bool is_line() const { return m_recorder->m_depth == m_recorder->m_comment_depth + 1; }

    MVR_TX_SCRIPT_RECORDER* m_recorder;
    bool m_is_counted = false; // recording was on when the scope was opened
    bool m_is_silent = false;
};

// Opening and saving stand in the log as a comment and a checkpoint; the calls made meanwhile count as
// nested.
class MVR_TX_SCRIPT_RECORDER_COMMENT {
public:
    MVR_TX_SCRIPT_RECORDER_COMMENT(MVR_TX_SCRIPT_RECORDER* recorder, const char* method, const char* path);
    ~MVR_TX_SCRIPT_RECORDER_COMMENT();
    MVR_TX_SCRIPT_RECORDER_COMMENT(const MVR_TX_SCRIPT_RECORDER_COMMENT&) = delete;
    MVR_TX_SCRIPT_RECORDER_COMMENT& operator=(const MVR_TX_SCRIPT_RECORDER_COMMENT&) = delete;

private:
    MVR_TX_SCRIPT_RECORDER* m_recorder;
    int m_outer_depth = 0; // of the comment around this one
};
