#include "msg_display.h"
#include "msg_sinks.h"

std::atomic<bool> MSG_DISPLAY::m_no_msg_box = false;
bool MSG_DISPLAY::m_ipc_mode = false;

MSG_DISPLAY::MSG_DISPLAY() {
    MSG_SINKS::get().add(this);
}

MSG_DISPLAY::~MSG_DISPLAY() {
    retire();
}

void MSG_DISPLAY::retire() {
    MSG_SINKS::get().remove(this);
}
