/*
 * Tracks live reports and displays, and the USE objects that threads hold on them, under one
 * mutex. A USE looks its report or display up and enters itself in m_uses within one lock, so it
 * either comes before a removal, which then waits for it, or finds nothing. Destroying a USE wakes
 * the waiting removals.
 */
#include "msg_sinks.h"
#include <algorithm>

MSG_SINKS& MSG_SINKS::get() {
    // Never destroyed: static objects and workers post until the very end.
    static MSG_SINKS& sinks = *new MSG_SINKS;
    return sinks;
}

// A use by the calling thread itself is further down its own stack and cannot end before this returns.
template <class USED> void MSG_SINKS::wait_until_unused(std::unique_lock<std::mutex>& lock, USED used) {
    // Waiting gives the mutex up, which the destructor of USE needs to take itself out of m_uses.
    m_released.wait(lock, [&] {
        return std::none_of(m_uses.begin(), m_uses.end(), [&](const USE* use) {
            return used(*use) && use->m_thread != std::this_thread::get_id();
        });
    });
}

void MSG_SINKS::add(MSG_REPORT* report) {
    const std::lock_guard lock(m_mutex);
    m_reports.insert(report);
}

void MSG_SINKS::remove(MSG_REPORT* report) {
    std::unique_lock lock(m_mutex);
    if (m_default == report) m_default = nullptr;
    m_reports.erase(report);
    // Comes last: with the report out of m_reports and no longer the default, no new USE can find
    // it, so the wait can end.
    wait_until_unused(lock, [report](const USE& use) { return use.m_report == report; });
}

void MSG_SINKS::add(MSG_DISPLAY* display) {
    const std::lock_guard lock(m_mutex);
    m_displays.insert(display);
}

bool MSG_SINKS::remove(MSG_DISPLAY* display) {
    std::unique_lock lock(m_mutex);
    const bool was_there = m_displays.erase(display) > 0;
    // A report may outlive its display; clearing the pointer keeps a later USE of the report from
    // picking this one up.
    for (MSG_REPORT* report : m_reports)
        if (report->m_display == display) report->m_display = nullptr;
    wait_until_unused(lock, [display](const USE& use) { return use.m_display == display; });
    return was_there;
}

void MSG_SINKS::set_default_report(MSG_REPORT* report) {
    const std::lock_guard lock(m_mutex);
    m_default = report;
}

MSG_REPORT* MSG_SINKS::get_default_report() {
    const std::lock_guard lock(m_mutex);
    return m_default;
}

void MSG_SINKS::set_display(MSG_REPORT* report, MSG_DISPLAY* display) {
    const std::lock_guard lock(m_mutex);
    report->m_display = display;
}

MSG_DISPLAY* MSG_SINKS::get_display(const MSG_REPORT* report) {
    const std::lock_guard lock(m_mutex);
    return report->m_display;
}

MSG_SINKS::USE::USE(MSG_REPORT* report) {
    MSG_SINKS& sinks = get();
    const std::lock_guard lock(sinks.m_mutex);
    if (!report) report = sinks.m_default;
    // Compares addresses only, so a pointer to a destroyed report is not followed.
    if (sinks.m_reports.contains(report)) m_report = report;
    if (m_report) m_display = m_report->m_display;
    sinks.m_uses.push_back(this);
}

MSG_SINKS::USE::USE(MSG_DISPLAY* display) {
    MSG_SINKS& sinks = get();
    const std::lock_guard lock(sinks.m_mutex);
    if (sinks.m_displays.contains(display)) m_display = display;
    sinks.m_uses.push_back(this);
}

MSG_SINKS::USE::~USE() {
    MSG_SINKS& sinks = get();
    const std::lock_guard lock(sinks.m_mutex);
    std::erase(sinks.m_uses, this);
    // Wakes all, as each waiting removal tests for its own report or display.
    sinks.m_released.notify_all();
}

void MSG_SINKS::USE::count(MSG_POST_TYPE type) {
    if (m_report) ++m_report->m_counts.at(type);
}
