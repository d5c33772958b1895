/*
 * Starts the suite with its project window and returns the exit status.
 */
#include "suite_program.h"

int main(int argc, char** argv) {
    return run_suite_program(argc, argv, MIV_CLSID_PJM_PROJECT);
}
