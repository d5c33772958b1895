#include <tool_functions.h>
#include <yux_zeb.h>

// Which devices the noise analyzer knows: none.

extern "C" {

void ropq_get_part_enum(DEV_PART_ENUM* part) {
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_DEVICE);
    const char* name = ZEB_MANAGER::get_zeb_manager()->get_global_assignment(&request);
    *part = pirn_get_dev_part_enum_by_string(name ? name : "");
}

bool ropq_is_device_support(DEV_PART_ENUM, bool) {
    return false;
}

} // extern "C"

static_assert(tool_matches(ROPQ_GET_PART, ropq_get_part_enum));
static_assert(tool_matches(ROPQ_IS_DEVICE_SUPPORTED, ropq_is_device_support));
