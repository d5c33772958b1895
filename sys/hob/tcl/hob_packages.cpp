#include "hob_packages.h"

#include "hob_auto_command.h"
#include "hob_command_table.h"

#include <string>
#include <utility>
#include <zyl_gen.h>
#include <zyl_msg.h>

namespace {

constexpr char VERSION[] = "1.0";

struct PACKAGE {
    const char* name; // the short one
    const char* module;
    const char* static_name;
    Tcl_PackageInitProc* init;

    std::string get_namespace() const { return std::string("::kettric::") + name; }
};

constexpr PACKAGE HOB{"hob", "hob_hob", "Hob", Hob_Init};
constexpr PACKAGE PROJECT_UI{"project_ui", "hob_project_ui", "Project_ui", Project_ui_Init};

// --- the callback tables ---

// Tcl hands a command only plain function pointers, so each row has functions and an object of its own.
template <const PACKAGE& OWNER, const auto& ROWS, std::size_t ROW> struct COMMAND {
    static HOB_AUTO_COMMAND& get() {
        static HOB_AUTO_COMMAND command(OWNER.name, ROWS[ROW], resolve);
        return command;
    }
    static int resolve(const char* word) { return get().resolve(word); }
    static int run(ClientData, Tcl_Interp* interp, int count, Tcl_Obj* const words[]) {
        return get().run(interp, count, words);
    }
};

// The row that serves this one: another for a second name.
template <std::size_t COUNT>
consteval std::size_t find_served_row(const HOB_COMMAND (&rows)[COUNT], std::size_t row) {
    if (!rows[row].is_second_name()) return row;
    for (std::size_t other = 0; other < COUNT; ++other)
        if (rows[other].name == std::string_view(rows[row].arguments).substr(1)) return other;
    throw "second name of an unknown command";
}

template <const PACKAGE& OWNER, const auto& ROWS, std::size_t... ROW>
const ZTCL_CALLBACK* get_callbacks(std::index_sequence<ROW...>) {
    static constexpr ZTCL_CALLBACK CALLBACKS[] = {
        {nullptr, ROWS[ROW].name, COMMAND<OWNER, ROWS, find_served_row(ROWS, ROW)>::run}..., {}};
    return CALLBACKS;
}

// --- registration ---

void check_interpreter(const PACKAGE& package, const char* what) {
    if (ztcl_get_interpreter()) return;
    const std::string text =
        std::string("A Tcl interpreter must exist before ") + what + " " + package.get_namespace() + "!";
    MSG_INTERNAL_ERROR(text.c_str(), "HOB");
}

int register_package(const PACKAGE& package, const ZTCL_CALLBACK* callbacks) {
    const std::string name = package.get_namespace();
    ztcl_begin_package_setup(name.c_str(), VERSION, nullptr, nullptr, false);
    ztcl_register_callbacks(callbacks);
    ztcl_end_package_setup();
    check_interpreter(package, "registering");
    return Tcl_PkgProvide(ztcl_get_interpreter(), name.c_str(), VERSION);
}

void unregister_package(const PACKAGE& package) {
    check_interpreter(package, "unregistering");
    ztcl_begin_package_setup(package.get_namespace().c_str(), VERSION, "kyo_hob", package.module, true);
    ztcl_unregister_package(ztcl_get_interpreter());
    ztcl_end_package_setup();
}

void make_static(const PACKAGE& package) {
    Tcl_StaticPackage(nullptr, package.static_name, package.init, nullptr);
}

// Makes the packages known when the library is loaded, and takes them back with it while the program still
// has its interpreter.
struct STATIC_PACKAGES {
    STATIC_PACKAGES() {
        if (ztcl_is_dynamically_loading()) return;
        make_static(PROJECT_UI);
        make_static(HOB);
    }
    ~STATIC_PACKAGES() {
        if (!gen_get_is_qt()) return;
        hob_hob_unregister_tcl();
        hob_project_ui_unregister_tcl();
    }
} const static_packages;

} // namespace

const ZTCL_CALLBACK* const hob_hob_callbacks =
    get_callbacks<HOB, HOB_HOB_COMMANDS>(std::make_index_sequence<std::size(HOB_HOB_COMMANDS)>());
const ZTCL_CALLBACK* const hob_project_ui_callbacks = get_callbacks<PROJECT_UI, HOB_PROJECT_UI_COMMANDS>(
    std::make_index_sequence<std::size(HOB_PROJECT_UI_COMMANDS)>());

int Hob_Init(Tcl_Interp*) {
    make_static(PROJECT_UI);
    hob_hob_register_tcl();
    return TCL_OK;
}

int Hob_Unload(Tcl_Interp*, int) {
    hob_hob_unregister_tcl();
    return TCL_OK;
}

int Project_ui_Init(Tcl_Interp*) {
    make_static(HOB);
    hob_project_ui_register_tcl();
    return TCL_OK;
}

int Project_ui_Unload(Tcl_Interp*, int) {
    hob_project_ui_unregister_tcl();
    return TCL_OK;
}

int hob_hob_register_tcl() {
    return register_package(HOB, hob_hob_callbacks);
}

int hob_project_ui_register_tcl() {
    return register_package(PROJECT_UI, hob_project_ui_callbacks);
}

void hob_hob_unregister_tcl() {
    unregister_package(HOB);
}

void hob_project_ui_unregister_tcl() {
    unregister_package(PROJECT_UI);
}
