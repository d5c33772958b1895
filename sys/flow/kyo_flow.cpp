/*
 * Lets one flow run at a time. flow_execute tests the shared state, start announces the flow and
 * may be refused, a FLOW_RUN executes it, and the callback given to that object leads to finish.
 * The active flag and the revision change only in set_active, which both start and finish go
 * through.
 */
#include "flow_run.h"
#include <atomic>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <zyl_ntfq.h>
#include <zyl_thr.h>

static std::atomic<bool> is_active = false;
static std::atomic<bool> is_killed = false;
static std::string revision;

bool flow_is_active() {
    return is_active;
}

void flow_kill() {
    if (is_active) is_killed = true;
}

std::string flow_get_revision() {
    return revision;
}

bool flow_is_killed() {
    return is_killed;
}

static void set_active(bool active) {
    is_active = active;
    // Cleared at both ends of a flow, so that a stop request meant for one does not reach the
    // next.
    is_killed = false;
    revision = active ? PROJ_PROJECT::get_current()->get_revision() : "";
    PROJ_PROJECT_BASE::set_flow_active(active);
}

// Tells the others of the start. The flow counts as active before, as the main window goes on only when no
// other flow can start.
static bool start(FSTR_FLOW_ENUM flow) {
    set_active(true);
    const auto number = static_cast<std::uint64_t>(flow);
    // A refusal of the first broadcast keeps the second from being sent; the one after them goes
    // out either way, with 0 after a refusal.
    const bool started = ntfq_broadcast_notify(NTFQ_MSG_PRE_NOTIFY_FLOW_START, number) &&
                         ntfq_broadcast_notify(NTFQ_MSG_NOTIFY_FLOW_START, number);
    if (!started) set_active(false);
    ntfq_broadcast_notify(NTFQ_MSG_POST_NOTIFY_FLOW_START, started ? 1 : 0);
    return started;
}

static void finish(FLOW_FINISHED finished) {
    ntfq_broadcast_notify(NTFQ_MSG_PRE_NOTIFY_FLOW_FINISH);
    ntfq_broadcast_notify(NTFQ_MSG_NOTIFY_FLOW_FINISH);
    set_active(false); // menus look at it in the last notification
    // The address is that of this call's own parameter, so a listener must copy what it wants to
    // keep beyond finish().
    ntfq_broadcast_notify(NTFQ_MSG_POST_NOTIFY_FLOW_FINISH, reinterpret_cast<std::uint64_t>(&finished));
}

GEN_EXE_RETURN_CODE flow_execute(const FLOW_ARGUMENTS* arguments) {
    const FSTR_FLOW_ENUM flow = arguments->flow;
    const std::string argument = arguments->argument ? arguments->argument : "";
    // The project has to be tested before start(), because set_active() dereferences the current
    // one.
    if (is_active || !PROJ_PROJECT::get_current() || !start(flow)) return GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL;
    const auto end = [=](GEN_EXE_RETURN_CODE result) { finish({argument, flow, result}); };
    return std::make_shared<FLOW_RUN>(flow, argument, end)->execute();
}

bool flow_run_in_worker(const std::function<bool()>& work) {
    struct JOB {
        const std::function<bool()>& work;
        bool done = false;
    } job{work};
    THR_THREAD_ID thread = nullptr;
    const auto run = [](void* object, void*) {
        JOB& started = *static_cast<JOB*>(object);
        started.done = started.work();
    };
    if (!thr_thread_create(&thread, run, &job)) return work();
    // The job lies on this stack and refers to the caller's work, so the thread must end before
    // this returns.
    thr_thread_wait(thread);
    return job.done;
}
