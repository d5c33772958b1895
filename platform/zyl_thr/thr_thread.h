#pragma once

#include <condition_variable>
#include <mutex>

class THR_THREAD;
using THR_THREAD_ID = THR_THREAD*;
using THR_THREAD_PROC = void (*)(void* object, void* argument);

// Starts `proc(object, argument)` in a new thread. False when there is none to be had; `proc` then never
// runs. Each id must be given to thr_thread_wait() or thr_thread_detach(), exactly once.
bool thr_thread_create(THR_THREAD_ID* id, THR_THREAD_PROC proc, void* object, void* argument = nullptr);

// Returns when the thread has ended. On the thread that called thr_qt_set_process_event_func(), that function
// runs meanwhile.
void thr_thread_wait(THR_THREAD_ID id);
void thr_thread_detach(THR_THREAD_ID id);

// 0 lets another thread run.
void thr_sleep(unsigned seconds);
void thr_msleep(unsigned ms);

// A recursive lock; also for std::lock_guard.
class THR_MUTEX_OBJ {
public:
    void lock() { m_mutex.lock(); }
    bool try_lock() { return m_mutex.try_lock(); }
    void unlock() { m_mutex.unlock(); }

private:
    std::recursive_mutex m_mutex;
};

// Stays posted, and lets every waiter pass, until it is reset.
class THR_EVENT_OBJ {
public:
    void post();
    void reset();
    bool is_posted() const;

    // False when the time ran out first; 0 waits without limit.
    bool wait(unsigned timeout_ms = 0);

private:
    mutable std::mutex m_mutex;
    std::condition_variable m_changed;
    bool m_posted = false;
    unsigned m_posts = 0; // a reset right after a post still lets every waiter pass
};

bool thr_event_is_posted(THR_EVENT_OBJ& event);
void thr_event_reset(THR_EVENT_OBJ& event);

// Ends the function set below.
extern THR_EVENT_OBJ thr_qt_exit_event;

// The function that keeps the user interface alive while the calling thread waits for another one: it
// processes events until `thr_qt_exit_event` is posted, resets that event and returns. Null switches it off.
void thr_qt_set_process_event_func(void (*func)());
