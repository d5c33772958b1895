/*
 * Turns a table of command rows into a Tcl package. The constructor announces the package to Tcl's
 * "load"; its init function then calls register_commands(), which builds the command objects on
 * the first call and registers them in the package's namespace. Each Tcl command carries a pointer
 * to its row's object, so these objects must stay until the commands are gone.
 */
#include "ztcl_private.h"
#include "ztcl_row_command.h"
#include <ztcl_package.h>
#include <zyl_msg.h>

static constexpr char VERSION[] = "1.0";

static int run_command(ClientData command, Tcl_Interp* interp, int count, Tcl_Obj* const words[]) {
    return static_cast<ZTCL_ROW_COMMAND*>(command)->run(interp, count, words);
}

ZTCL_PACKAGE::ZTCL_PACKAGE(const char* name, Tcl_PackageInitProc* init,
                           std::span<const ZTCL_COMMAND> commands, const ZTCL_COMMAND_NAMES& names)
    : m_name(name)
    , m_namespace(ztcl_get_package_namespace(name))
    , m_rows(commands)
    , m_names(names) {
    if (!ztcl_is_dynamically_loading())
        Tcl_StaticPackage(nullptr, ztcl_get_static_package_name(name).c_str(), init, nullptr);
}

ZTCL_PACKAGE::~ZTCL_PACKAGE() {
    if (ztcl_get_interpreter()) unregister_commands();
}

// Second names are resolved in a second pass, since their row may come before the one they stand
// for. A row with "=open" shares the object of "open"; at() throws if there is no such row.
void ZTCL_PACKAGE::make_commands() {
    std::map<std::string_view, ZTCL_ROW_COMMAND*> commands;
    for (const ZTCL_COMMAND& row : m_rows) {
        if (row.is_second_name()) continue;
        m_commands.push_back(std::make_unique<ZTCL_ROW_COMMAND>(m_name, row, m_names));
        commands[row.name] = m_commands.back().get();
    }
    for (const ZTCL_COMMAND& row : m_rows)
        m_callbacks.push_back({nullptr, row.name, run_command,
                               commands.at(row.is_second_name() ? row.arguments + 1 : row.name)});
    m_callbacks.push_back({});
}

void ZTCL_PACKAGE::check_interpreter(const char* what) const {
    if (ztcl_get_interpreter()) return;
    const std::string text =
        std::string("A Tcl interpreter must exist before ") + what + " " + m_namespace + "!";
    MSG_INTERNAL_ERROR(text.c_str(), "ZTCL");
}

int ZTCL_PACKAGE::register_commands() {
    check_interpreter("registering");
    // A later registration uses the same command objects again.
    if (m_callbacks.empty()) make_commands();
    ztcl_begin_package_setup(m_namespace.c_str(), VERSION, nullptr, nullptr, false);
    ztcl_register_callbacks(m_callbacks.data());
    ztcl_end_package_setup();
    return Tcl_PkgProvide(ztcl_get_interpreter(), m_namespace.c_str(), VERSION);
}

void ZTCL_PACKAGE::unregister_commands() {
    check_interpreter("unregistering");
    ztcl_begin_package_setup(m_namespace.c_str(), VERSION, nullptr, nullptr, true);
    ztcl_unregister_package(ztcl_get_interpreter());
    ztcl_end_package_setup();
}
