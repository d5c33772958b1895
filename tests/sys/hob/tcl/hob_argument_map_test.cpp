/*
 * Checks how options are gathered into an argument map and how a filled map is judged for the
 * DEVICE assignment. The first case passes no options of its own, so a.sip can only come from the
 * mode that set_ksf_mode started.
 */
#include "../tcl_test.h"

#include <tcl/hob_argument_map.h>

using HOB_ARGUMENT_MAP_TEST = TCL_TEST;

TEST_F(HOB_ARGUMENT_MAP_TEST, ModeNamesTheFileWhereACommandDoesNot) {
    check({{"project_new design", ""}, {"set_ksf_mode -start -sip a.sip", ""}});
    HOB_ARGUMENT_MAP map;
    hob_read_argument_options(ZTCL_ARGS(), map);
    EXPECT_EQ(map, (HOB_ARGUMENT_MAP{{ZEB_ARGUMENT_SIP, {"a.sip"}}}));
}

TEST_F(HOB_ARGUMENT_MAP_TEST, QualifiersMustFitTheAssignment) {
    const struct {
        ZEB_ARGUMENT_TYPE_ENUM argument;
        const char* value;
        std::string message; // empty when it fits
    } cases[] = {
        {ZEB_ARGUMENT_FAMILY, "ZK10", ""},
        {ZEB_ARGUMENT_FAMILY, "", ""}, // as if it were not given
        {ZEB_ARGUMENT_FAMILY, "none",
         "ERROR: Value \"none\" for the \"-family\" option is illegal. Specify a legal value."},
        {ZEB_ARGUMENT_RISE, "ignored",
         "ERROR: Option \"-rise\" for \"DEVICE\" assignment is illegal. Specify a legal option or remove the "
         "option."},
    };
    Tcl_Interp* interp = ztcl_get_interpreter();
    for (const auto& test : cases) {
        // The interpreter keeps its result between calls. Without the reset, a case that fits and
        // writes nothing could show the message of an earlier one, and the comparison with the
        // empty text would fail.
        Tcl_ResetResult(interp);
        HOB_ARGUMENT_MAP map;
        hob_add_argument_value(&map, test.argument, test.value);
        EXPECT_EQ(hob_check_arguments(interp, ZEB_VARIABLE_DEVICE, &map, false, false, false),
                  test.message.empty() ? TCL_OK : TCL_ERROR);
        EXPECT_EQ(Tcl_GetStringResult(interp), test.message);
    }
}
