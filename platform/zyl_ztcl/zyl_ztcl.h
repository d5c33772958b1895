#pragma once

#include <msg_failures.h>
#include <string>
#include <tcl.h>
#include <typeindex>
#include <vector>
#include <ztcl_args.h>
#include <ztcl_collection.h>

// The suite's one Tcl interpreter and what its command packages need of it. Everything runs on the GUI thread
// except ztcl_post, ztcl_interrupt and ztcl_ptr_to_string.

// The interpreter; null before it exists and after it was deleted.
Tcl_Interp* ztcl_get_interpreter();
// Called by the main program after it made the application object. From here on Tcl's timers, file events and
// queued events run while Qt waits, and Qt's events while Tcl waits.
Tcl_Interp* ztcl_create_interpreter(const char* argv0);
// Writes the rest of what scripts have put to standard output and errors. False, after a message there, when
// that failed.
bool ztcl_flush_output();
// Does so first, and returns the same.
bool ztcl_delete_interpreter();

// One command: one of the two procedures is set. A table of them ends with three nulls.
struct ZTCL_CALLBACK {
    Tcl_CmdProc* string_proc;
    const char* name;
    Tcl_ObjCmdProc* object_proc;
    ClientData data = nullptr; // what the procedure is handed
};

// Initialises the package with this short name ("hob" stands for ::kettric::hob) unless it is provided
// already, and makes its commands callable without their namespace. Returns the Tcl status.
int ztcl_package_require(Tcl_Interp* interp, const char* name, const char* version = nullptr,
                         bool load = true, bool import = true);
// Open and close the package that registrations in between belong to.
void ztcl_begin_package_setup(const char* package_namespace, const char* version, const char* library,
                              const char* module, bool unregistering);
void ztcl_end_package_setup();
// Creates the commands in the open package, or in the global namespace when none is open. Commands of the
// same name are replaced. Does nothing without an interpreter.
void ztcl_register_callbacks(const ZTCL_CALLBACK* callbacks);
// Deletes the commands of the open package and forgets it, so that it can be provided again.
void ztcl_unregister_package(Tcl_Interp* interp);
// Whether Tcl's own package loader loads the packages: false, they are static.
bool ztcl_is_dynamically_loading();

// "help ?PACKAGE or COMMAND?" and "set_dll_loading BOOLEAN".
int ztcl_help_cmd(ClientData, Tcl_Interp* interp, int count, const char* words[]);
int ztcl_set_dll_loading_cmd(ClientData, Tcl_Interp* interp, int count, const char* words[]);

// The formatted text becomes the result; further messages of the same command follow on lines of their own.
[[gnu::format(printf, 2, 3)]] void ztcl_error_msg(Tcl_Interp* interp, const char* format, ...);
// While this object exists, what runs inside a command, such as events, changes neither its result nor
// whether it fails. An interruption that came meanwhile then ends the script.
class ZTCL_KEPT_RESULT {
public:
    ZTCL_KEPT_RESULT();
    ~ZTCL_KEPT_RESULT();
    ZTCL_KEPT_RESULT(const ZTCL_KEPT_RESULT&) = delete;
    ZTCL_KEPT_RESULT& operator=(const ZTCL_KEPT_RESULT&) = delete;

private:
    Tcl_Interp* m_interp;
    Tcl_InterpState m_state;
    int m_interruptions;
    MSG_IGNORED_FAILURES m_ignored;
};
// Writes one line to Tcl's standard output channel.
[[gnu::format(printf, 1, 2)]] void ztcl_print_msg(const char* format, ...);
// Sets the result to a copy of the text.
void ztcl_tcl_output(Tcl_Interp* interp, const char* text, bool flag);
void ztcl_set_command_status_ok(Tcl_Interp* interp);
// Evaluates at global level and returns the Tcl status; the result stays.
int ztcl_tcl_eval(Tcl_Interp* interp, const char* script);
// The number of the innermost call above that runs, 0 for none. Later ones have higher numbers.
int ztcl_get_script();
// How many commands of packages run, one within the other.
int ztcl_get_command_depth();
// Ends the running script with the error "interrupted", which no "catch" in it takes: on the GUI thread one
// whose command runs events, as "vwait" does, and from another thread whatever the GUI thread evaluates.
void ztcl_interrupt();
// A script of one command with exactly these words, or a list of them; nothing in them is evaluated.
std::string ztcl_merge_words(const std::vector<std::string>& words);
// The elements of a list. TCL_ERROR with Tcl's message for a malformed one.
int ztcl_split_list(Tcl_Interp* interp, const std::string& text, std::vector<std::string>* elements);
// The name, without namespace, of the last command whose words were processed.
const char* ztcl_get_last_command_name();

// On the GUI thread evaluates at once and returns the Tcl status; on others queues the command for the GUI
// thread and returns 0 (a result cannot be had there).
int ztcl_post(const std::string& command, bool want_result = false, std::string* result = nullptr);

// What the two operations below share.
std::string ztcl_add_handle(void* object, std::type_index type);
void* ztcl_take_handle(Tcl_Interp* interp, const char* text, std::type_index type);

// A handle text that stands for the object until it is read once. Any thread.
template <class T> std::string ztcl_ptr_to_string(T* object) {
    return ztcl_add_handle(object, typeid(T));
}
// The object of a handle. Any other text, a used handle or one of another type included, gives null and
// TCL_ERROR with a message.
template <class T> int ztcl_get_ptr(Tcl_Interp* interp, const char* text, T** out) {
    *out = static_cast<T*>(ztcl_take_handle(interp, text, typeid(T)));
    return *out ? TCL_OK : TCL_ERROR;
}

// Elements of the global array "kettric"; an unset one reads as empty.
void ztcl_add_to_global_kettric_variable(Tcl_Interp* interp, const char* key, const char* value);
std::string ztcl_get_global_kettric_variable_value(const char* key);

// Turns "\" into "/".
void ztcl_transform_string(std::string* text);
// Glob match with "*" and "?"; brackets stand for themselves, as in bus indices.
bool ztcl_tcl_stringmatch_for_bus(const char* text, const char* pattern, bool flag);
