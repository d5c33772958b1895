#pragma once

#include "../window/panel_test.h"

#include <zyl_ztcl.h>

// Runs the analyzer's commands on a window that shows the demonstration on its modelled device.
class TCL_COMMAND_TEST : public PANEL_TEST {
protected:
    struct CASE {
        std::string script;
        std::string result;
    };

    void SetUp() override {
        PANEL_TEST::SetUp();
        ASSERT_EQ(ztcl_package_require(ztcl_get_interpreter(), "breq"), TCL_OK);
    }

    // The script's result; after an error its message, with "! " before it.
    static std::string run(const std::string& script) {
        const int status = Tcl_EvalEx(ztcl_get_interpreter(), script.c_str(), -1, TCL_EVAL_GLOBAL);
        return (status == TCL_OK ? "" : "! ") + std::string(Tcl_GetStringResult(ztcl_get_interpreter()));
    }

    static void check(const std::vector<CASE>& cases) {
        for (const CASE& test : cases)
            EXPECT_EQ(run(test.script), test.result) << test.script;
    }
};
