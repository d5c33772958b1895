/*
 * Shows Tcl commands as messages, folding repeats of the same one, and prepares text and values
 * for use in such commands. One shared helper remembers the last command and counts its repeats,
 * which are reported only when a different command arrives.
 */
#include "tad_control_tcl_helper.h"

#include "tad_msg.h"

#include <cstring>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>

namespace {

constexpr std::size_t LONGEST_COMMAND = 4095;

} // namespace

TAD_CONTROL_TCL_HELPER* TAD_CONTROL_TCL_HELPER::get_tcl_helper() {
    static TAD_CONTROL_TCL_HELPER helper;
    return &helper;
}

TAD_CONTROL_TCL_HELPER::TAD_CONTROL_TCL_HELPER()
    : m_is_posting(gen_get_is_ui_process())
    , m_is_always_shown(cfg_is_on("tad_always_show_tcl_cmd")) {}

void TAD_CONTROL_TCL_HELPER::post_tcl_command(const char* cmd, int repeat) {
    MSG_CHECK(cmd != NULL, "TAD");
    // Dropped before the comparison, so a long command doesn't end a run of repeats.
    if (std::strlen(cmd) >= LONGEST_COMMAND) return;
    if (m_last_command == cmd) {
        m_repeat_count += repeat < 1 ? 1 : repeat;
        return;
    }
    // After A, A, B the count is 1 and A is simply shown again before B; after A, A, A, B it is 2
    // and the repeat message appears instead.
    if (is_echoing() && m_repeat_count == 1) tad_msg_itad_tcl_cmd_info(m_last_command.c_str())->post();
    if (is_echoing() && m_repeat_count > 1) tad_msg_itad_tcl_cmd_repeat_info(m_repeat_count)->post();
    m_last_command = cmd;
    if (is_echoing()) tad_msg_itad_tcl_cmd_info(cmd)->post();
    if (repeat > 1) {
        tad_msg_itad_tcl_cmd_repeat_info(repeat)->post();
        // Already reported, so the same command is shown anew next time.
        m_last_command.clear();
    }
    m_repeat_count = 0;
}

void TAD_CONTROL_TCL_HELPER::escape_tcl_double_quoted_string(const char* text, std::string* out) {
    std::string escaped; // the result may be the text's own string
    for (; text && *text; ++text) {
        if (std::strchr("\"$'[\\]{}", *text)) escaped += '\\';
        escaped += *text;
    }
    *out = escaped;
}

void TAD_CONTROL_TCL_HELPER::compose_hex_value_str_from_byte_array(const unsigned char* bytes, int bit_width,
                                                                   char** out) {
    if (bit_width < 0) MSG_INTERNAL_ERROR("Incorrect math", "TAD");
    const int digits = bit_width / 4 + (bit_width % 4 != 0);
    // The caller owns this array and has to free it with delete[].
    char* text = new char[digits + 1];
    for (int i = 0; i < digits; ++i) {
        unsigned digit = bytes[i / 2] >> i % 2 * 4 & 0xF;
        // Six bits make two digits, and the upper one keeps only 6 % 4 = 2 bits, with the mask 3.
        if (i == digits - 1 && bit_width % 4 != 0) digit &= (1U << bit_width % 4) - 1;
        text[digits - 1 - i] = "0123456789ABCDEF"[digit];
    }
    text[digits] = '\0';
    *out = text;
}
