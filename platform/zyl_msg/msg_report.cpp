/*
 * Forwards registration, display and default report to MSG_SINKS, whose mutex guards them.
 */
#include "msg_report.h"
#include "msg_sinks.h"

MSG_REPORT::MSG_REPORT(MSG_DISPLAY* display)
    : m_display(display) {
    MSG_SINKS::get().add(this);
}

MSG_REPORT::~MSG_REPORT() {
    MSG_SINKS::get().remove(this);
}

void MSG_REPORT::set_display(MSG_DISPLAY* display) {
    MSG_SINKS::get().set_display(this, display);
}

MSG_DISPLAY* MSG_REPORT::get_display() const {
    return MSG_SINKS::get().get_display(this);
}

unsigned MSG_REPORT::get_count(MSG_POST_TYPE type) const {
    // Needs no lock, as the counters are atomic; at() throws for a value outside 0 to 5.
    return m_counts.at(type);
}

void msg_set_default_report(MSG_REPORT* report) {
    MSG_SINKS::get().set_default_report(report);
}

MSG_REPORT* msg_get_default_report() {
    return MSG_SINKS::get().get_default_report();
}
