/*
 * Passes notifications on to member functions of one frame window. The map pairs each message with
 * an instance of forward, which gets the frame from the notified target and calls the handler
 * fixed in its template argument. No entry holds a frame, so a single map serves all HOB_NTFQ
 * objects.
 */
#include "hob_ntfq.h"

#include "hob_frame_wnd.h"

#include <zyl_msg.h>

namespace {

// A function instance per handler: the table can then hold plain function pointers, which a
// pointer to a member function is not.
template <bool (HOB_FRAME_WND::*HANDLER)(std::uint64_t, bool)>
bool forward(NTFQ_NOTIFY_TARGET* target, std::uint64_t data, bool ok) {
    // The cast is unchecked, so these entries must only ever meet targets that are a HOB_NTFQ.
    return (static_cast<HOB_NTFQ*>(target)->get_frame()->*HANDLER)(data, ok);
}

template <bool (HOB_FRAME_WND::*HANDLER)(std::uint64_t, bool)> NTFQ_MESSAGE_ENTRY entry(const char* name) {
    return {ntfq_get_message(name), forward<HANDLER>};
}

} // namespace

HOB_NTFQ::HOB_NTFQ(HOB_FRAME_WND* frame)
    : m_frame(frame) {
    if (!frame) MSG_INTERNAL_ERROR("no frame window", "HOB");
}

const NTFQ_MESSAGE_MAP* HOB_NTFQ::get_message_map() const {
    using F = HOB_FRAME_WND;
    // Built on the first call, when the message names are looked up, and kept since the caller
    // gets a pointer to it. New entries go before the empty one.
    static const NTFQ_MESSAGE_ENTRY entries[] = {
        entry<&F::ntfq_msg_pre_notify_project_open>(NTFQ_MSG_PRE_NOTIFY_PROJECT_OPEN),
        entry<&F::ntfq_msg_notify_project_open>(NTFQ_MSG_NOTIFY_PROJECT_OPEN),
        entry<&F::ntfq_msg_post_notify_project_open>(NTFQ_MSG_POST_NOTIFY_PROJECT_OPEN),
        entry<&F::ntfq_msg_pre_notify_project_close>(NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE),
        entry<&F::ntfq_msg_notify_project_close>(NTFQ_MSG_NOTIFY_PROJECT_CLOSE),
        entry<&F::ntfq_msg_post_notify_project_close>(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE),
        entry<&F::ntfq_msg_pre_notify_flow_start>(NTFQ_MSG_PRE_NOTIFY_FLOW_START),
        entry<&F::ntfq_msg_notify_flow_start>(NTFQ_MSG_NOTIFY_FLOW_START),
        entry<&F::ntfq_msg_post_notify_flow_start>(NTFQ_MSG_POST_NOTIFY_FLOW_START),
        entry<&F::ntfq_msg_pre_notify_flow_finish>(NTFQ_MSG_PRE_NOTIFY_FLOW_FINISH),
        entry<&F::ntfq_msg_notify_flow_finish>(NTFQ_MSG_NOTIFY_FLOW_FINISH),
        entry<&F::ntfq_msg_post_notify_flow_finish>(NTFQ_MSG_POST_NOTIFY_FLOW_FINISH),
        entry<&F::ntfq_msg_zeb_assignments_changed>(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED),
        entry<&F::ntfq_msg_velq_updated>(NTFQ_MSG_VELQ_UPDATED),
        entry<&F::ntfq_msg_rdb_cache_freed>(NTFQ_MSG_RDB_CACHE_FREED),
        {},
    };
    static const NTFQ_MESSAGE_MAP map{nullptr, entries};
    return &map;
}
