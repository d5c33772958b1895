#include <cstdio>
#include <tcl.h>

// Runs the Tcl script named on the command line and ends with its status.
int main(int argc, char** argv) {
    if (argc < 2) {
        std::fprintf(stderr, "Usage: %s SCRIPT [ARGUMENT...]\n", argv[0]);
        return 2;
    }
    Tcl_FindExecutable(argv[0]);
    Tcl_Interp* interp = Tcl_CreateInterp();
    const int status = Tcl_EvalFile(interp, argv[1]);
    if (status != TCL_OK) std::fprintf(stderr, "%s\n", Tcl_GetStringResult(interp));
    Tcl_DeleteInterp(interp);
    return status == TCL_OK ? 0 : 1;
}
