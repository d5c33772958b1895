/*
 * Checks how a status of the revision manager and the request that led to it become a Tcl return
 * code and a message. Each case goes through hob_report_zeb_status with the same interpreter, and
 * a success must leave its result empty.
 */
#include "../tcl_test.h"

#include <tcl/hob_zeb_status.h>

using HOB_ZEB_STATUS_TEST = TCL_TEST;

TEST_F(HOB_ZEB_STATUS_TEST, MessageTellsWhatToChange) {
    using ZEB = ZEB_REVISION_MANAGER;
    // Serves two cases, since a section of blanks counts as missing just like an empty one.
    const std::string missing_section =
        "ERROR: The \"-section_id\" option is required but was not specified. Specify the required option.";
    // The "x%s" must come out as it went in, so a name may not be used as a format. For
    // ILLEGAL_TARGET the flag is_global picks the message: if true, it points to the instance
    // commands, if false, it asks to drop "-to".
    const struct {
        ZEB::ERROR_STATUS status;
        HOB_ZEB_REQUEST request;
        std::string message; // empty for a success
    } cases[] = {
        {ZEB::SUCCESS, {}, ""},
        {ZEB::SUCCESS_UNCHANGED, {}, ""},
        {ZEB::ILLEGAL_ASSIGNMENT,
         {.name = "x%s"},
         "ERROR: Illegal assignment: x%s. Specify a legal assignment name."},
        {ZEB::ILLEGAL_SECTION, {}, missing_section},
        {ZEB::ILLEGAL_SECTION, {.section_id = "  "}, missing_section},
        {ZEB::ILLEGAL_ENTITY,
         {.entity = "top"},
         "ERROR: The \"-entity\" option is not required but was specified with the value: top. Delete the "
         "option."},
        {ZEB::ILLEGAL_VALUE,
         {.name = "DEVICE"},
         "ERROR: Missing <value> for \"DEVICE\" assignment. Specify the required value."},
        {ZEB::ILLEGAL_TARGET,
         {.to = "a", .variable_type = ZEB_VARIABLE_LOCATION, .is_global = true},
         "ERROR: Assignment is not a global assignment: LOCATION --  it is an instance assignment. Specify a "
         "global assignment name or use the instance assignment commands."},
        {ZEB::ILLEGAL_TARGET,
         {.to = "a", .variable_type = ZEB_VARIABLE_LOCATION, .is_global = false},
         "ERROR: The \"-to\" option is not required but was specified with the value: a. Delete the option."},
    };
    Tcl_Interp* interp = ztcl_get_interpreter();
    for (const auto& test : cases) {
        // Otherwise a message from the case before could pass for the result of this one.
        Tcl_ResetResult(interp);
        EXPECT_EQ(hob_report_zeb_status(interp, test.status, test.request),
                  test.message.empty() ? TCL_OK : TCL_ERROR);
        EXPECT_EQ(Tcl_GetStringResult(interp), test.message);
    }
}
