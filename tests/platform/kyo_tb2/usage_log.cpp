/*
 * Checks that usage logging stays off before and after an interpreter exists, while its Tcl
 * command still takes two words with an empty result and fails without arguments.
 */
#include <gtest/gtest.h>
#include <kyo_tb2.h>
#include <QCoreApplication>
#include <zyl_ztcl.h>

TEST(UsageLog, AcceptsWordsAndIsOff) {
    int argc = 1;
    char name[] = "test";
    char* argv[] = {name, nullptr};
    QCoreApplication app(argc, argv);
    EXPECT_FALSE(tb2_is_enabled());
    Tcl_Interp* interp = ztcl_create_interpreter(name);
    EXPECT_FALSE(tb2_is_enabled());
    EXPECT_EQ(ztcl_tcl_eval(interp, "tb2_log \"Toolvane Used\" \"Yes\""), TCL_OK);
    EXPECT_STREQ(Tcl_GetStringResult(interp), "");
    EXPECT_EQ(ztcl_tcl_eval(interp, "tb2_log"), TCL_ERROR);
    ztcl_delete_interpreter();
}
