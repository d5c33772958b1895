#include "thr_thread.h"
#include <chrono>
#include <memory>
#include <system_error>
#include <thread>

class THR_THREAD {
public:
    std::thread m_thread;
};

THR_EVENT_OBJ thr_qt_exit_event;

namespace {

using EVENT_FUNC = void (*)();

struct EVENT_HOOK {
    std::mutex mutex;
    EVENT_FUNC func = nullptr;
    std::thread::id thread; // that installed it
};

EVENT_HOOK& event_hook() {
    // Never destroyed: workers may still wait for others while the process ends.
    static EVENT_HOOK& hook = *new EVENT_HOOK;
    return hook;
}

// The function to run while the calling thread waits; null for a plain wait.
EVENT_FUNC event_func_of_this_thread() {
    EVENT_HOOK& hook = event_hook();
    const std::lock_guard lock(hook.mutex);
    return hook.thread == std::this_thread::get_id() ? hook.func : nullptr;
}

// What `func` runs may wait as well, and all such waits share the one exit event. So each goes on until its
// own worker has ended, and an inner one wakes the outer one, whose event it may have taken.
void wait_with_events(std::thread& worker, EVENT_FUNC func) {
    static thread_local int waits = 0;
    THR_EVENT_OBJ ended;
    std::thread helper;
    try {
        helper = std::thread([&] {
            worker.join();
            ended.post();
            thr_qt_exit_event.post();
        });
    } catch (const std::system_error&) { // no more threads to be had
        return worker.join();
    }
    ++waits;
    while (!ended.is_posted()) {
        func();
        ended.wait(1); // without a user interface `func` returns at once
    }
    helper.join();
    if (--waits > 0)
        thr_qt_exit_event.post();
    else
        thr_qt_exit_event.reset();
}

} // namespace

bool thr_thread_create(THR_THREAD_ID* id, THR_THREAD_PROC proc, void* object, void* argument) {
    auto thread = std::make_unique<THR_THREAD>();
    *id = thread.get(); // before the start, as the new thread may read it
    try {
        thread->m_thread = std::thread(proc, object, argument);
    } catch (const std::system_error&) {
        *id = nullptr;
        return false;
    }
    thread.release();
    return true;
}

void thr_thread_wait(THR_THREAD_ID id) {
    const std::unique_ptr<THR_THREAD> thread(id);
    if (!thread) return;
    if (const EVENT_FUNC func = event_func_of_this_thread())
        wait_with_events(thread->m_thread, func);
    else
        thread->m_thread.join();
}

void thr_thread_detach(THR_THREAD_ID id) {
    const std::unique_ptr<THR_THREAD> thread(id);
    if (thread) thread->m_thread.detach();
}

void thr_sleep(unsigned seconds) {
    if (seconds == 0) return std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::seconds(seconds));
}

void thr_msleep(unsigned ms) {
    if (ms == 0) return std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::milliseconds(ms));
}

void THR_EVENT_OBJ::post() {
    const std::lock_guard lock(m_mutex);
    m_posted = true;
    ++m_posts;
    // Under the lock: a waiter may destroy the event as soon as it has it.
    m_changed.notify_all();
}

void THR_EVENT_OBJ::reset() {
    const std::lock_guard lock(m_mutex);
    m_posted = false;
}

bool THR_EVENT_OBJ::is_posted() const {
    const std::lock_guard lock(m_mutex);
    return m_posted;
}

bool THR_EVENT_OBJ::wait(unsigned timeout_ms) {
    std::unique_lock lock(m_mutex);
    const auto released = [this, posts = m_posts] { return m_posted || m_posts != posts; };
    if (timeout_ms) return m_changed.wait_for(lock, std::chrono::milliseconds(timeout_ms), released);
    m_changed.wait(lock, released);
    return true;
}

bool thr_event_is_posted(THR_EVENT_OBJ& event) {
    return event.is_posted();
}

void thr_event_reset(THR_EVENT_OBJ& event) {
    event.reset();
}

void thr_qt_set_process_event_func(void (*func)()) {
    EVENT_HOOK& hook = event_hook();
    const std::lock_guard lock(hook.mutex);
    hook.func = func;
    hook.thread = std::this_thread::get_id();
}
