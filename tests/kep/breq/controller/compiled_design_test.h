/*
 * Prepares a compiled design for tests by opening the project, naming the device file, compiling,
 * and only then opening the session.
 */
#pragma once

#include "controller_test.h"

#include <kep_dosk.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <QApplication>
#include <zyl_cfg_ini.h>

// The demonstration's project is open, its design compiled and on the modelled device.
class COMPILED_DESIGN_TEST : public CONTROLLER_TEST {
protected:
    COMPILED_DESIGN_TEST() {
        EXPECT_EQ(PROJ_PROJECT::open(path("crossing"), "", false), PROJ_SUCCESS);
        cfg_set_value("dosk_chain_file", path("device.txt").c_str());
        compile();
        open_demo();
    }
    // This body runs before the base destructor, so the document and project are closed before the
    // base deletes the folder that holds their files.
    ~COMPILED_DESIGN_TEST() override {
        manager.close_document();
        cfg_set_value("dosk_chain_file", "");
        proj_dyn_impl_close_project();
    }

    static void compile() {
        FLOW_ARGUMENTS arguments;
        arguments.flow = FSTR_FLOW_FULL_COMPILATION;
        EXPECT_EQ(flow_execute(&arguments), GEN_EXE_RETURN_CODE_SUCCESSFUL);
        kep_refresh_hardware();
    }
};
