/*
 * Tests threads, recursive mutexes and events, and above all waiting for a thread while events go
 * on being processed. With a processing function set, a wait on the test's own thread runs that
 * function until the worker's end posts thr_qt_exit_event, then makes sure that the right worker
 * has ended. The fixture installs process_events for this and takes it away again; the counter and
 * the first-event hook are shared by its tests.
 */
#include <atomic>
#include <gtest/gtest.h>
#include <mutex>
#include <thread>
#include <vector>
#include <zyl_thr.h>

namespace {

// Stands in for the user interface: counts the events it processes until the exit event is posted.
std::atomic<int> events = 0;
void (*on_first_event)() = nullptr;

void process_events() {
    while (!thr_event_is_posted(thr_qt_exit_event)) {
        ++events;
        // The hook is cleared before it is called, because the action may wait itself and so enter
        // this function again.
        if (auto* action = std::exchange(on_first_event, nullptr)) action();
        thr_msleep(1);
    }
    // Uses the exit event up; left posted, it would end the next wait's processing at once.
    thr_event_reset(thr_qt_exit_event);
}

void wait_for_event(void* event, void*) {
    static_cast<THR_EVENT_OBJ*>(event)->wait();
}

void run_until_events(void*, void* number) {
    while (events < *static_cast<int*>(number))
        thr_msleep(1);
}

class ThrEventWait : public testing::Test {
protected:
    void SetUp() override {
        events = 0;
        thr_qt_set_process_event_func(process_events);
    }
    // The function is global, so without this later tests would process events as well.
    void TearDown() override { thr_qt_set_process_event_func(nullptr); }
};

} // namespace

TEST(ThrThread, RunsTheProcedureWithItsArguments) {
    int object = 1, argument = 2;
    THR_THREAD_ID id = nullptr;
    ASSERT_TRUE(thr_thread_create(
        &id, [](void* o, void* a) { *static_cast<int*>(o) = *static_cast<int*>(a); }, &object, &argument));
    // The thread works on local variables, so they may be read, and may go, only after this wait.
    thr_thread_wait(id);
    EXPECT_EQ(object, 2);
}

TEST(ThrThread, DetachedThreadGoesOn) {
    THR_EVENT_OBJ done;
    THR_THREAD_ID id = nullptr;
    ASSERT_TRUE(thr_thread_create(
        &id, [](void* event, void*) { static_cast<THR_EVENT_OBJ*>(event)->post(); }, &done));
    thr_thread_detach(id);
    EXPECT_TRUE(done.wait(10000));
}

TEST(ThrMutex, IsRecursiveAndExcludesOthers) {
    THR_MUTEX_OBJ mutex;
    const std::lock_guard outer(mutex);
    const std::lock_guard inner(mutex);
    bool taken = true;
    // The attempt needs another thread, since the owner could simply lock a recursive mutex once
    // more.
    std::thread([&] { taken = mutex.try_lock(); }).join();
    EXPECT_FALSE(taken);
}

TEST(ThrEvent, ReleasesEveryWaiterAndStaysPosted) {
    THR_EVENT_OBJ event;
    EXPECT_FALSE(event.wait(1));
    std::vector<std::thread> waiters;
    for (int i = 0; i < 4; ++i)
        waiters.emplace_back([&] { event.wait(); });
    // Gives the four threads time to block, so that one post has to release them all.
    thr_msleep(20);
    event.post();
    for (std::thread& waiter : waiters)
        waiter.join();
    EXPECT_TRUE(event.is_posted());
    EXPECT_TRUE(event.wait(1));
    event.reset();
    EXPECT_FALSE(event.is_posted());
    EXPECT_FALSE(event.wait(1));
}

TEST(ThrEvent, ResetRightAfterPostStillReleasesWaiters) {
    THR_EVENT_OBJ event, beginning;
    std::atomic<bool> released = false;
    std::thread waiter([&] {
        beginning.post();
        released = event.wait(10000);
    });
    beginning.wait();
    // The waiter posts "beginning" just before it waits; the pause lets it get into the wait.
    thr_msleep(20);
    event.post();
    // The waiter may wake only after this reset, so it must not judge by the posted state alone.
    event.reset();
    waiter.join();
    EXPECT_TRUE(released);
}

TEST_F(ThrEventWait, ProcessesEventsWhileItWaits) {
    int needed = 3; // the worker ends only when events go on being processed
    THR_THREAD_ID id = nullptr;
    // The worker ends at the third event, so a wait that merely blocked would never return.
    ASSERT_TRUE(thr_thread_create(&id, run_until_events, nullptr, &needed));
    thr_thread_wait(id);
    EXPECT_GE(events, needed);
    EXPECT_FALSE(thr_qt_exit_event.is_posted());
}

TEST_F(ThrEventWait, WaitsNest) {
    // The outer worker ends while the inner wait runs, so the inner one takes the outer one's event.
    static THR_EVENT_OBJ outer_end, inner_end;
    static bool inner_waited;
    // The events and the flag are static because the lambdas below become plain function pointers
    // and cannot capture. They keep their state when the test is repeated, hence the resets.
    outer_end.reset();
    inner_end.reset();
    inner_waited = false;
    on_first_event = [] {
        THR_THREAD_ID inner = nullptr;
        ASSERT_TRUE(thr_thread_create(&inner, wait_for_event, &inner_end));
        // Ends the outer worker, whose exit event then breaks off the inner wait's processing. The
        // inner worker still runs until the helper posts inner_end 50 ms later, and the inner wait
        // must last until then.
        outer_end.post();
        THR_THREAD_ID helper = nullptr;
        ASSERT_TRUE(thr_thread_create(
            &helper, [](void*, void*) { thr_msleep(50), inner_end.post(); }, nullptr));
        thr_thread_detach(helper);
        thr_thread_wait(inner);
        // False here would mean that the inner wait took the other worker's end for its own.
        inner_waited = inner_end.is_posted();
    };
    THR_THREAD_ID outer = nullptr;
    ASSERT_TRUE(thr_thread_create(&outer, wait_for_event, &outer_end));
    thr_thread_wait(outer);
    EXPECT_TRUE(inner_waited);
}

TEST_F(ThrEventWait, OtherThreadsWaitPlainly) {
    // A wait on this thread leaves the installed function alone, so the count stays 0.
    std::thread([] {
        THR_THREAD_ID id = nullptr;
        ASSERT_TRUE(thr_thread_create(
            &id, [](void*, void*) { thr_msleep(10); }, nullptr));
        thr_thread_wait(id);
    }).join();
    EXPECT_EQ(events, 0);
}

TEST_F(ThrEventWait, WaitsForTheWorkerWhenThereIsNothingToProcess) {
    // This function returns at once without any exit event, so the wait must still hold until the
    // worker is done.
    thr_qt_set_process_event_func([] {});
    std::atomic<bool> ended = false;
    THR_THREAD_ID id = nullptr;
    ASSERT_TRUE(thr_thread_create(
        &id, [](void* flag, void*) { thr_msleep(30), *static_cast<std::atomic<bool>*>(flag) = true; },
        &ended));
    thr_thread_wait(id);
    EXPECT_TRUE(ended);
}
