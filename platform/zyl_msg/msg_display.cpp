#include "msg_display.h"
#include "msg_error.h"
#include "msg_sinks.h"

std::atomic<bool> MSG_DISPLAY::m_no_msg_box = false;
bool MSG_DISPLAY::m_ipc_mode = false;

MSG_DISPLAY::MSG_DISPLAY() {
    MSG_SINKS::get().add(this);
}

MSG_DISPLAY::~MSG_DISPLAY() {
    // Else a post of another thread may have met it when its derived part was gone already.
    const bool was_retired = !MSG_SINKS::get().remove(this);
    MSG_CHECK(was_retired, "MSG");
}

void MSG_DISPLAY::retire() {
    MSG_SINKS::get().remove(this);
}
