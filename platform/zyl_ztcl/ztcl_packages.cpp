/*
 * Records which commands belong to which package, and loads, imports, lists and removes them. A
 * setup works as a bracket: ztcl_begin_package_setup() stores the namespace, registering or
 * unregistering in between works on it, and ztcl_end_package_setup() clears it. Requiring an
 * absent package runs its init function in a short-lived interpreter, while the commands go to the
 * application's interpreter; the help command reads the resulting lists.
 */
#include "ztcl_private.h"
#include <cctype>
#include <map>
#include <set>
#include <string>
#include <zyl_ztcl.h>

// The commands of each package by its namespace. Packages of other libraries may take theirs back when the
// program ends.
static std::map<std::string, std::set<std::string>> package_commands;
// Empty outside a setup; commands registered then go into the global namespace, as "::name", and
// are neither exported nor listed for help.
static std::string open_package;

std::string ztcl_get_package_namespace(const std::string& name) {
    return "::kettric::" + name;
}

// Turns "hob" into "Hob", the form in which Tcl looks for a static package. The announcement of a
// package and its loading must agree on it.
std::string ztcl_get_static_package_name(std::string name) {
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

bool ztcl_is_dynamically_loading() {
    return false;
}

void ztcl_begin_package_setup(const char* package_namespace, const char*, const char*, const char*, bool) {
    open_package = package_namespace ? package_namespace : "";
}

void ztcl_end_package_setup() {
    open_package.clear();
}

void ztcl_forget_packages() {
    package_commands.clear();
}

void ztcl_register_callbacks(const ZTCL_CALLBACK* callbacks) {
    Tcl_Interp* interp = ztcl_get_interpreter();
    if (!interp) return;
    Tcl_Namespace* home = nullptr;
    if (!open_package.empty()) {
        home = Tcl_FindNamespace(interp, open_package.c_str(), nullptr, TCL_GLOBAL_ONLY);
        if (!home) home = Tcl_CreateNamespace(interp, open_package.c_str(), nullptr, nullptr);
    }
    for (; callbacks->name; ++callbacks) {
        const std::string name = open_package + "::" + callbacks->name;
        // A row with a handler for string words uses that one, even if it also has one for Tcl
        // objects.
        if (callbacks->string_proc)
            Tcl_CreateCommand(interp, name.c_str(), callbacks->string_proc, callbacks->data, nullptr);
        else
            Tcl_CreateObjCommand(interp, name.c_str(), callbacks->object_proc, callbacks->data, nullptr);
        if (!home) continue;
        Tcl_Export(interp, home, callbacks->name, 0);
        package_commands[open_package].insert(callbacks->name);
    }
}

// Evaluates the words as one command.
static int evaluate(Tcl_Interp* interp, const std::vector<std::string>& words) {
    return ztcl_tcl_eval(interp, ztcl_merge_words(words).c_str());
}

// Needs an open setup. "package forget" makes Tcl treat the package as absent, so requiring it
// later runs its init function again.
void ztcl_unregister_package(Tcl_Interp* interp) {
    for (const std::string& name : package_commands[open_package])
        Tcl_DeleteCommand(interp, (open_package + "::" + name).c_str());
    package_commands.erase(open_package);
    evaluate(interp, {"package", "forget", open_package});
}

// Runs the initialisation of a static package. Tcl runs it once for each interpreter, so it is loaded into a
// passing one: the packages register with the application's interpreter wherever they are loaded.
static int initialise(Tcl_Interp* interp, const char* name) {
    Tcl_Interp* loader = Tcl_CreateInterp();
    // An empty file name makes "load" look among the packages linked into the program.
    const int status = evaluate(loader, {"load", "", ztcl_get_static_package_name(name)});
    // Copied now, as the message goes away with the loader.
    if (status != TCL_OK) Tcl_SetObjResult(interp, Tcl_NewStringObj(Tcl_GetStringResult(loader), -1));
    Tcl_DeleteInterp(loader);
    return status;
}

int ztcl_package_require(Tcl_Interp* interp, const char* name, const char* version, bool load, bool import) {
    if (!interp || !name || !*name) return TCL_ERROR;
    const std::string package = ztcl_get_package_namespace(name);
    // Asks for any version first, so that only an absent package is loaded; the check below then
    // demands `version` and leaves Tcl's message when it does not fit.
    if (load && !Tcl_PkgPresent(interp, package.c_str(), nullptr, 0) && initialise(interp, name) != TCL_OK)
        return TCL_ERROR;
    if (!Tcl_PkgPresent(interp, package.c_str(), version, 0)) return TCL_ERROR;
    Tcl_ResetResult(interp);
    if (!import || !Tcl_FindNamespace(interp, package.c_str(), nullptr, TCL_GLOBAL_ONLY)) return TCL_OK;
    // The 1 lets the import replace commands of the same name.
    return Tcl_Import(interp, Tcl_GetGlobalNamespace(interp), (package + "::*").c_str(), 1);
}

// A command name wins over a package name and shows that command's own help. When two packages
// have the command, the first one in the order of their namespaces answers.
int ztcl_help_cmd(ClientData, Tcl_Interp* interp, int count, const char* words[]) {
    if (count > 2) {
        ztcl_error_msg(interp, "wrong # args: should be \"help ?PACKAGE or COMMAND?\"");
        return TCL_ERROR;
    }
    const std::string topic = count == 2 ? words[1] : "";
    std::string text = topic.empty() ? "Packages (\"help PACKAGE\" lists the commands of one):" : "";
    for (const auto& [package, commands] : package_commands) {
        // "::kettric::hob" has its last colon at index 10, so the short name starts at 11.
        const std::string short_name = package.substr(package.rfind(':') + 1);
        if (topic.empty()) text += "\n" + short_name;
        for (const std::string& command : commands) {
            if (topic == command) {
                evaluate(interp, {package + "::" + command, "-help"});
                if (!*Tcl_GetStringResult(interp)) // it reads none of its words
                    ztcl_tcl_output(interp, ("Usage: " + command).c_str(), false);
                return TCL_OK; // some commands fail after their help
            }
            if (topic == short_name || topic == package) text += (text.empty() ? "" : "\n") + command;
        }
    }
    if (text.empty()) {
        ztcl_error_msg(interp, "There is no help for \"%s\".", topic.c_str());
        return TCL_ERROR;
    }
    ztcl_tcl_output(interp, text.c_str(), false);
    return TCL_OK;
}

int ztcl_set_dll_loading_cmd(ClientData, Tcl_Interp* interp, int count, const char* words[]) {
    if (count != 2) {
        ztcl_error_msg(interp, "wrong # args: should be \"set_dll_loading BOOLEAN\"");
        return TCL_ERROR;
    }
    int on = 0;
    return Tcl_GetBoolean(interp, words[1], &on);
}
