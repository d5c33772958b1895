#pragma once

#include <zyl_ntfq.h>

class HOB_STATUS_DISPLAY;

// Hands the progress of flows to the status monitor.
class HOB_STATUS_MONITOR_NTFQ_HANDLER : public NTFQ_NOTIFY_TARGET {
public:
    const NTFQ_MESSAGE_MAP* get_message_map() const override;
};

// Tells a status display when a flow starts and ends.
class HOB_STATUS_DISPLAY_NTFQ_HANDLER : public NTFQ_NOTIFY_TARGET {
public:
    explicit HOB_STATUS_DISPLAY_NTFQ_HANDLER(HOB_STATUS_DISPLAY* display)
        : m_display(display) {}

    const NTFQ_MESSAGE_MAP* get_message_map() const override;

private:
    HOB_STATUS_DISPLAY* m_display;
};
