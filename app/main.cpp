#include <cstdio>
#include <QCoreApplication>
#include <string>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

// Runs a script file with the rest of the command line as its arguments; the program's exit status.
static int run_script(Tcl_Interp* interp, int argc, char** argv) {
    const std::string arguments_count = std::to_string(argc - 2);
    char* arguments = Tcl_Merge(argc - 2, argv + 2);
    Tcl_SetVar(interp, "argv0", argv[1], TCL_GLOBAL_ONLY);
    Tcl_SetVar(interp, "argv", arguments, TCL_GLOBAL_ONLY);
    Tcl_SetVar(interp, "argc", arguments_count.c_str(), TCL_GLOBAL_ONLY);
    Tcl_Free(arguments);
    if (Tcl_EvalFile(interp, argv[1]) == TCL_OK) return 0;
    const char* trace = Tcl_GetVar(interp, "errorInfo", TCL_GLOBAL_ONLY);
    std::fprintf(stderr, "%s\n", trace ? trace : Tcl_GetStringResult(interp));
    return 1;
}

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    if (argc < 2) {
        std::fprintf(stderr, "Usage: %s SCRIPT [ARGUMENT...]\n", argv[0]);
        return 2;
    }
    Tcl_Interp* interp = ztcl_create_interpreter(argv[0]);
    msg_register_tcl_commands(interp);
    gen_set_process_kind(false, false, true);
    const int status = run_script(interp, argc, argv);
    gen_set_process_kind(false, false, false);
    ztcl_delete_interpreter();
    return status;
}
