#pragma once

#include <hob_frame_wnd.h>

// The suite's main window: its document is the project, and tool windows live in its MDI area.
class PJM_FRAME_WND : public HOB_FRAME_WND {
    Q_OBJECT

public:
    PJM_FRAME_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state);
};
