#include "pjm_frame_wnd.h"

#include <hob_frame_info.h>

PJM_FRAME_WND::PJM_FRAME_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state)
    : HOB_FRAME_WND(info, state) {
    create_mdi_area();
}

extern "C" HOB_FRAME_WND* kyo_pjm_create_frame_wnd(HOB_FW_STATE_ENUM state, HOB_FRAME_INFO* info) {
    return new PJM_FRAME_WND(info, state);
}
