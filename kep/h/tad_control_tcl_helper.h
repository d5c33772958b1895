#pragma once

#include <string>

// Shows in the message window, for each operation on the hardware, the Tcl command that does the same. A
// command that comes several times in a row is shown once, with the number of its repetitions. For the GUI
// thread.
class TAD_CONTROL_TCL_HELPER {
public:
    static TAD_CONTROL_TCL_HELPER* get_tcl_helper();

    TAD_CONTROL_TCL_HELPER();

    // On at the start when the process has a user interface.
    void set_post_tcl_command(bool post) { m_is_posting = post; }

    // `repeat`: how many times the caller performed the command; 0 and 1 both mean once. Commands of 4095
    // characters or more are not shown.
    void post_tcl_command(const char* cmd, int repeat);

    // Writes the text so that it stands for itself within double quotes.
    static void escape_tcl_double_quoted_string(const char* text, std::string* out);

    // The number that the first `bit_width` bits make, lowest byte first, in hexadecimal digits. The caller
    // deletes the text with delete[].
    static void compose_hex_value_str_from_byte_array(const unsigned char* bytes, int bit_width, char** out);

private:
    bool is_echoing() const { return m_is_posting || m_is_always_shown; }

    std::string m_last_command;
    int m_repeat_count = 0; // times the last command came again without being shown
    bool m_is_posting;
    bool m_is_always_shown;
};
