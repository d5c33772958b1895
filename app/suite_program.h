#pragma once

#include <zyl_fio.h>

// A program of the suite with that window as its main window, from start to end: its exit status. With the
// project window it is the whole suite, else one tool.
int run_suite_program(int argc, char** argv, const GUID& main_window);
