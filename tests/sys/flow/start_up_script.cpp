/*
 * Loads hob_init.tcl into a fresh interpreter and checks what its revision_exists_internal
 * answers, with both procedures it asks defined by the test.
 */
#include <gtest/gtest.h>
#include <QCoreApplication>
#include <zyl_gen.h>
#include <zyl_ztcl.h>

TEST(StartUpScript, AnswersForTheShellsCommands) {
    int argc = 1;
    char name[] = "test";
    char* argv[] = {name, nullptr};
    QCoreApplication app(argc, argv);
    Tcl_Interp* interp = ztcl_create_interpreter(name);
    ASSERT_EQ(Tcl_EvalFile(interp, (gen_get_tcl_internal_fullpath() + "/hob_init.tcl").c_str()), TCL_OK)
        << Tcl_GetStringResult(interp);
    ztcl_tcl_eval(interp, "proc project_exists {p} {expr {$p eq {a [b]}}}\n"
                          "proc get_project_revisions {{p open}} {list \"$p 1\" r2}\n");
    // An empty project name means the open project, whose revisions are "open 1" and r2. The name
    // "a [b]" would run a command b if it were evaluated unquoted. "other" gives 0 although r2 is
    // listed, because that project doesn't exist.
    const struct {
        const char *script, *result;
    } cases[] = {{"revision_exists_internal {} {open 1}", "1"},
                 {"revision_exists_internal {} r3", "0"},
                 {"revision_exists_internal {a [b]} {a [b] 1}", "1"},
                 {"revision_exists_internal other r2", "0"}};
    for (const auto& c : cases) {
        EXPECT_EQ(ztcl_tcl_eval(interp, c.script), TCL_OK) << Tcl_GetStringResult(interp);
        EXPECT_STREQ(Tcl_GetStringResult(interp), c.result) << c.script;
    }
    ztcl_delete_interpreter();
}
