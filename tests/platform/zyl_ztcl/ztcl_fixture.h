#pragma once

#include <gtest/gtest.h>
#include <QCoreApplication>
#include <string>
#include <zyl_ztcl.h>

// An application object and the interpreter, new for each test.
class ZTCL_FIXTURE : public testing::Test {
protected:
    ZTCL_FIXTURE()
        : m_app(m_argc, m_argv)
        , m_interp(ztcl_create_interpreter(m_name)) {}
    ~ZTCL_FIXTURE() override { ztcl_delete_interpreter(); }

    int eval(const std::string& script) { return ztcl_tcl_eval(m_interp, script.c_str()); }
    std::string result() { return Tcl_GetStringResult(m_interp); }
    // The result of a script that must succeed.
    std::string value(const std::string& script) {
        EXPECT_EQ(eval(script), TCL_OK) << result();
        return result();
    }

    int m_argc = 1;
    char m_name[5] = "test";
    char* m_argv[2] = {m_name, nullptr};
    QCoreApplication m_app;
    Tcl_Interp* m_interp;
};
