#include "suite_program.h"

// The logic analyzer by itself.
int main(int argc, char** argv) {
    return run_suite_program(argc, argv, MIV_CLSID_BRE_DEFAULT_DOC);
}
