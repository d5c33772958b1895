#pragma once

#include <zyl_ntfq.h>

class HOB_FRAME_WND;

// Hands the suite's notifications to the handlers of one frame window.
class HOB_NTFQ : public NTFQ_NOTIFY_TARGET {
public:
    explicit HOB_NTFQ(HOB_FRAME_WND* frame);

    const NTFQ_MESSAGE_MAP* get_message_map() const override;
    HOB_FRAME_WND* get_frame() const { return m_frame; }

private:
    HOB_FRAME_WND* m_frame;
};
