#pragma once

#include "msg_display.h"
#include "msg_report.h"
#include <condition_variable>
#include <mutex>
#include <set>
#include <thread>
#include <vector>

// All reports and displays that exist, and who is using them. Workers post while the program closes its
// windows: a report or display that goes away is taken out here first and then waits until no other thread
// uses it.
class MSG_SINKS {
public:
    static MSG_SINKS& get();

    void add(MSG_REPORT* report);
    void remove(MSG_REPORT* report);
    void add(MSG_DISPLAY* display);
    bool remove(MSG_DISPLAY* display); // false when it was taken out before

    void set_default_report(MSG_REPORT* report);
    MSG_REPORT* get_default_report();
    void set_display(MSG_REPORT* report, MSG_DISPLAY* display);
    MSG_DISPLAY* get_display(const MSG_REPORT* report);

    // Keeps a report and its display alive for a scope.
    class USE {
    public:
        // Null takes the default report. A report that has gone counts as none.
        explicit USE(MSG_REPORT* report);
        explicit USE(MSG_DISPLAY* display);
        ~USE();
        USE(const USE&) = delete;
        USE& operator=(const USE&) = delete;

        // Null when there is none.
        MSG_DISPLAY* display() const { return m_display; }
        void count(MSG_POST_TYPE type);

    private:
        friend class MSG_SINKS;
        MSG_REPORT* m_report = nullptr;
        MSG_DISPLAY* m_display = nullptr;
        std::thread::id m_thread = std::this_thread::get_id();
    };

private:
    template <class USED> void wait_until_unused(std::unique_lock<std::mutex>& lock, USED used);

    std::mutex m_mutex;
    std::condition_variable m_released;
    std::set<MSG_REPORT*> m_reports;
    std::set<const MSG_DISPLAY*> m_displays;
    std::vector<const USE*> m_uses;
    MSG_REPORT* m_default = nullptr;
};
