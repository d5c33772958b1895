#pragma once

#include <cstdint>
#include <string>
#include <vector>
#include <zyl_fstr.h>
#include <zyl_gen.h>

// Runs flows, one at a time, on the GUI thread.

struct FLOW_ARGUMENTS {
    void* reserved1 = nullptr;
    const char* argument = nullptr;
    const std::vector<const char*>* extra_arguments = nullptr;
    void* reserved2 = nullptr;
    bool reserved3 = false;
    FSTR_FLOW_ENUM flow = FSTR_FLOW_NONE;
    std::int32_t reserved4 = 3;
};

// Data of the last notification of a flow.
struct FLOW_FINISHED {
    std::string file_name; // the flow's argument
    FSTR_FLOW_ENUM flow;
    GEN_EXE_RETURN_CODE return_code;
};

// Runs the flow and returns its result; the user interface stays alive meanwhile. Not successful also when
// another flow runs, no project is open or somebody refused the start.
GEN_EXE_RETURN_CODE flow_execute(const FLOW_ARGUMENTS* arguments);
bool flow_is_active();
// The revision that the running flow works on, also when another one has become the active one; empty without
// a flow.
std::string flow_get_revision();
// Asks the running flow to stop.
void flow_kill();

// The full path of a project archive. Names may hold dots of their own: only ".kar" is an extension.
FIO_PATH flow_to_archive_file(const std::string& name);
