#include "ztcl_notifier.h"
#include "ztcl_private.h"
#include "ztcl_text.h"
#include <cstdarg>
#include <string>
#include <zyl_msg.h>
#include <zyl_ztcl.h>

// The messages of the command that reported last, and its name.
static std::string last_messages;
static std::string last_command;

void ztcl_begin_command(const char* name) {
    last_messages.clear();
    last_command = name;
    if (const auto separator = last_command.rfind("::"); separator != std::string::npos)
        last_command.erase(0, separator + 2);
}

const char* ztcl_get_last_command_name() {
    return last_command.c_str();
}

void ztcl_error_msg(Tcl_Interp* interp, const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const std::string text = ztcl_to_tcl(msg_vformat(format, arguments));
    va_end(arguments);
    // Tcl empties the result before every command, so messages that still stand there are this command's.
    const bool follows = !last_messages.empty() && last_messages == Tcl_GetStringResult(interp);
    last_messages = follows ? last_messages + "\n" + text : text;
    Tcl_SetObjResult(interp, Tcl_NewStringObj(last_messages.c_str(), -1));
}

ZTCL_KEPT_RESULT::ZTCL_KEPT_RESULT()
    : m_interp(ztcl_get_interpreter())
    , m_state(m_interp ? Tcl_SaveInterpState(m_interp, TCL_OK) : nullptr)
    , m_interruptions(ZTCL_NOTIFIER::get().get_interruptions()) {}

ZTCL_KEPT_RESULT::~ZTCL_KEPT_RESULT() {
    if (!m_state) return;
    if (m_interp != ztcl_get_interpreter()) { // an event has deleted it
        Tcl_DiscardInterpState(m_state);
        return;
    }
    Tcl_RestoreInterpState(m_interp, m_state);
    const bool is_interrupted = m_interruptions != ZTCL_NOTIFIER::get().get_interruptions();
    if (is_interrupted && Tcl_InterpActive(m_interp)) ztcl_cancel_script();
}

void ztcl_print_msg(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const std::string text = msg_vformat(format, arguments) + "\n";
    va_end(arguments);
    Tcl_Channel output = Tcl_GetStdChannel(TCL_STDOUT);
    if (!output) return;
    Tcl_WriteChars(output, text.c_str(), -1);
    Tcl_Flush(output);
}

void ztcl_tcl_output(Tcl_Interp* interp, const char* text, bool /*flag*/) {
    Tcl_SetObjResult(interp, Tcl_NewStringObj(ztcl_to_tcl(text ? text : "").c_str(), -1));
}

void ztcl_set_command_status_ok(Tcl_Interp*) {}

void ztcl_add_to_global_kettric_variable(Tcl_Interp* interp, const char* key, const char* value) {
    Tcl_SetVar2(interp, "kettric", key, ztcl_to_tcl(value).c_str(), TCL_GLOBAL_ONLY);
}

std::string ztcl_get_global_kettric_variable_value(const char* key) {
    Tcl_Interp* interp = ztcl_get_interpreter();
    const char* value = interp ? Tcl_GetVar2(interp, "kettric", key, TCL_GLOBAL_ONLY) : nullptr;
    return value ? ztcl_from_tcl(value) : "";
}

void ztcl_transform_string(std::string* text) {
    for (char& c : *text)
        if (c == '\\') c = '/';
}

bool ztcl_tcl_stringmatch_for_bus(const char* text, const char* pattern, bool /*flag*/) {
    std::string escaped;
    for (; *pattern; ++pattern) {
        if (*pattern == '\\' && pattern[1])
            escaped += *pattern++;
        else if (*pattern == '[' || *pattern == ']')
            escaped += '\\';
        escaped += *pattern;
    }
    return Tcl_StringMatch(text, escaped.c_str()) != 0;
}
