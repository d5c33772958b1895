#pragma once

#include <functional>
#include <string>
#include <tcl.h>
#include <ztcl_args.h>
#include <zyl_fio.h>

// What the commands that copy a project have in common.

struct HOB_PROJECT_COPY {
    FIO_PATH source, target; // full paths of the project files
    std::string revision;
    bool copy_source;
};

// Reads the command's options and runs `work` while the source is the open project. Then the project that was
// open before is open again, or none. Returns the Tcl status.
int hob_run_on_source_project(Tcl_Interp* interp, const ZTCL_ARGS& args,
                              const std::function<int(const HOB_PROJECT_COPY& copy)>& work);

// Copies the open project, with a message when that fails.
int hob_copy_project(Tcl_Interp* interp, const HOB_PROJECT_COPY& copy);

int hob_report_uncreated_directory(Tcl_Interp* interp);
