#include "suite_program.h"

#include "exit_requests.h"

#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <hob_app.h>
#include <hob_cmdline.h>
#include <hob_frame_wnd.h>
#include <QLoggingCategory>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>
#include <zyl_ver.h>
#include <zyl_ztcl.h>

namespace {

constexpr char PLATFORM[] = "QT_QPA_PLATFORM";

constexpr char NO_DISPLAY[] = "There is no display to show the program's windows on.\n"
                              "  On another machine: log in with ssh -X, then start it again.\n"
                              "  A script needs no display: %s --script FILE [ARGUMENT...]\n";

class KETTRIC_APP : public HOB_APP {
public:
    KETTRIC_APP(int& argc, char** argv, bool may_lack_display)
        : HOB_APP(argc, argv)
        , m_lacks_display(may_lack_display && platformName() == "offscreen") {}

    // Nobody can see a window or answer a box.
    bool lacks_display() const { return m_lacks_display; }

    bool process_cmdline_arguments_post_main_wnd_create(HOB_CMDLINE* cmdline) override {
        // There is no message window to look at: standard error gets the messages.
        if (m_lacks_display) get_sys_report()->set_display(nullptr);
        return !m_lacks_display || *cmdline->get_tcl_script();
    }

private:
    bool m_lacks_display;
};

// False when the command line asks for something else than the program's windows.
bool is_start_wanted(HOB_CMDLINE* cmdline) {
    return !cmdline->get_help_option() && !cmdline->get_version_option() && !hob_is_regserver_requested() &&
           !hob_is_reset_desktop_requested();
}

int run(KETTRIC_APP& app, int argc, char** argv) {
    const bool started = app.init_instance(argc, argv, nullptr);
    if (!app.is_command_line_legal()) return EXIT_FAILURE;
    HOB_CMDLINE* cmdline = HOB_CMDLINE::instance();
    if (cmdline->get_version_option())
        std::printf("%s %s\n", ver_get_vandrel_product_name(), ver_get_version());
    if (!started) return is_start_wanted(cmdline) ? EXIT_FAILURE : EXIT_SUCCESS;
    if (app.lacks_display() && !*cmdline->get_tcl_script()) {
        std::fprintf(stderr, NO_DISPLAY, argv[0]);
        return EXIT_FAILURE;
    }
    const EXIT_REQUESTS requests;
    return KETTRIC_APP::exec();
}

void finish(HOB_APP* app) {
    app->exit_instance();
    gen_set_process_kind(true, true, false);
}

// Dialogs and menus that wait for the script live on the stack of its callers: they may not go with their
// windows. Panes may.
void keep_dialogs() {
    for (QWidget* widget : QApplication::topLevelWidgets())
        if (widget->parentWidget() && widget->windowType() != Qt::Tool) widget->setParent(nullptr);
}

// What "exit" ends with. It must not return, and its callers still use the interpreter and the application.
void exit_from_script(ClientData data) {
    int status = static_cast<int>(reinterpret_cast<std::intptr_t>(data));
    keep_dialogs();
    finish(hob_get_app());
    if (!ztcl_flush_output() && status == EXIT_SUCCESS) status = EXIT_FAILURE;
    Tcl_Finalize(); // writes what is left in the script's files
    std::fflush(nullptr);
    std::_Exit(status);
}

// The Tcl command "exit". Where a user sits before the program, its windows ask about their changes first.
int exit_command(ClientData, Tcl_Interp* interp, int count, Tcl_Obj* const words[]) {
    int status = EXIT_SUCCESS;
    if (count > 2) {
        Tcl_WrongNumArgs(interp, 1, words, "?returnCode?");
        return TCL_ERROR;
    }
    if (count == 2 && Tcl_GetIntFromObj(interp, words[1], &status) != TCL_OK) return TCL_ERROR;
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    const bool may_stay = main && main->isVisible() && !MSG_DISPLAY::m_no_msg_box;
    const auto note_failure = [&] {
        std::fprintf(stderr, "%s\n", Tcl_GetStringResult(interp));
        if (status == EXIT_SUCCESS) status = EXIT_FAILURE;
    };
    if (!may_stay && !HOB_APP::end_processes_of_scripts()) note_failure();
    if (!HOB_APP::write_settings_of_scripts()) {
        if (may_stay) return TCL_ERROR;
        note_failure();
    }
    if (may_stay && !main->close()) {
        Tcl_SetObjResult(interp, Tcl_NewStringObj("The program stays open.", -1));
        return TCL_ERROR;
    }
    Tcl_Exit(status);
    return TCL_OK;
}

} // namespace

int run_suite_program(int argc, char** argv, const GUID& main_window) {
    // Without a display the program still runs scripts.
    const bool choose_platform = !std::getenv(PLATFORM);
    const bool has_display = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    if (choose_platform) qputenv(PLATFORM, has_display ? "xcb;wayland;offscreen" : "offscreen");
    // Qt's own remarks are for developers.
    if (!std::getenv("KETTRIC_DEBUG"))
        QLoggingCategory::setFilterRules("*.debug=false\ndefault.warning=false");
    KETTRIC_APP app(argc, argv, choose_platform);
    if (choose_platform) qunsetenv(PLATFORM); // programs that this one starts choose for themselves
    if (app.lacks_display()) MSG_DISPLAY::m_no_msg_box = true;
    Tcl_Interp* interp = ztcl_create_interpreter(argv[0]);
    msg_register_tcl_commands(interp);
    Tcl_CreateObjCommand(interp, "exit", exit_command, nullptr, nullptr);
    Tcl_SetExitProc(exit_from_script);
    gen_set_process_kind(main_window == MIV_CLSID_PJM_PROJECT, true, true);
    app.set_clsid(main_window);
    const int status = run(app, argc, argv);
    finish(&app);
    return ztcl_delete_interpreter() ? status : EXIT_FAILURE;
}
