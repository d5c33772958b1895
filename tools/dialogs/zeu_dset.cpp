#include <tool_functions.h>

extern "C" void dset_dyn_device_dlg(HOB_FRAME_WND*, int) {
    hob_tell_missing_tool("The Device dialog");
}

static_assert(tool_matches(DSET_DEVICE_DLG, dset_dyn_device_dlg));
