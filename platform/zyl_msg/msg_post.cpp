/*
 * Copies, posts and assembles messages. post() stamps the time, counts the message in its report
 * and remembers the display, which post_to_display() uses later to show the message again. Both
 * hold a MSG_SINKS::USE for the length of the call, so another thread can't finish removing the
 * display meanwhile.
 */
#include "msg_post.h"
#include "msg_error.h"
#include "msg_sinks.h"
#include <chrono>
#include <cstdio>

MSG_POST::MSG_POST(const MSG_POST& other, bool with_sub_messages)
    : MSG_BASE(other)
    , m_type(other.m_type)
    , m_flagged(other.m_flagged)
    , m_suppressed(other.m_suppressed)
    , m_hidden(other.m_hidden)
    , m_has_source_id(other.m_has_source_id)
    , m_source_id(other.m_source_id)
    , m_source(other.m_source)
    , m_timestamp(other.m_timestamp) {
    // Without sub-messages m_display stays null too, so post_to_display() on such a copy shows
    // nothing.
    if (!with_sub_messages) return;
    m_display = other.m_display;
    for (const auto& location : other.m_locations)
        m_locations.emplace_back(location->clone_location_schema());
    for (const auto& msg : other.m_msgs)
        m_msgs.push_back(std::make_unique<MSG_POST>(*msg, true));
}

const char* MSG_POST::get_kind_name() const {
    constexpr const char* NAMES[MSG_POST_TYPE_COUNT] = {"Error", "Info", "Warning", "Debug", "Note", "Alert"};
    return NAMES[m_type];
}

void MSG_POST::post() {
    if (is_null()) return;
    using namespace std::chrono;
    m_timestamp = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    MSG_SINKS::USE sink(get_report());
    sink.count(m_type);
    m_display = sink.display();
    if (m_display)
        m_display->post_display(this, 0);
    else
        fast_debug_output(0);
}

void MSG_POST::post_to_display() {
    // m_display may point to a display that has gone; USE only looks the address up and yields
    // null if it isn't registered.
    const MSG_SINKS::USE sink(m_display);
    if (sink.display()) sink.display()->post_display(this, 0);
}

void MSG_POST::add_msg(MSG_POST* sub) {
    // Owned before the test, so a suppressed message, which is not kept, is deleted here.
    std::unique_ptr<MSG_POST> msg(sub);
    if (msg && !msg->is_null()) m_msgs.push_back(std::move(msg));
}

void MSG_POST::set_source_id(int id) {
    m_source_id = id;
    m_has_source_id = true;
}

void MSG_POST::add_location(std::unique_ptr<MSG_LOCATION_SCHEMA> location) {
    MSG_CHECK(location != nullptr, "MSG");
    m_locations.push_back(std::move(location));
}

void MSG_POST::fast_debug_output(int) const {
    std::fprintf(stderr, "%s\n", get_msg_text_with_prefix().c_str());
    for (const auto& msg : m_msgs)
        msg->fast_debug_output(0);
}
