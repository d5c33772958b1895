/*
 * Runs acquisitions on analyzer nodes and stops them, with TAD_NODE_REGISTRY holding the state
 * that the calls share. A request passes through run_internal() to start(), which has the registry
 * create a node and gives it a thread; run_worker() then acquires, takes the node out of the
 * registry and sends the last report. Two or more requests in a vector also share a broadcast, so
 * that their nodes start together. run_in_single_thread() works on the caller's thread and hands
 * its node back to the registry for the next call.
 */
#include "tad_control.h"

#include "hub/tad_control_node_broadcast.h"
#include "message/tad_debug.h"
#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "tad_node_registry.h"

#include <set>
#include <zyl_msg.h>
#include <zyl_thr.h>

namespace {

using CONFLICT = TAD_NODE_REGISTRY::CONFLICT;

MVR_DATA_INSTANCE* get_instance(const MVR_DATA_LOG* log) {
    return log->get_signal_set()->get_instance();
}

// Accepts null because the run functions call this while they fill in the request, before
// run_internal() has checked the log.
bool is_temporary(const MVR_DATA_LOG* log) {
    return log && log->is_global_temp();
}

void remove_empty_log(const TAD_CONTROL::ACQ_PARAMETER& request) {
    if (!request.reuse_log) request.log->remove();
}

// The instance is free again, and nothing of the run is left, when the last report tells that it has ended.
void run_worker(void* object, void*) {
    auto* node = static_cast<TAD_CONTROL_NODE_WDK*>(object);
    // A copy that holds the callback pointer itself, so sending it later needs nothing from the
    // node.
    const TAD_CONTROL_NODE_WDK::LAST_REPORT report = node->acquire();
    TAD_NODE_REGISTRY::get().remove(node);
    report.send();
}

// False when nothing runs; the callback has then got its last report and the log is gone.
bool start(const TAD_CONTROL::ACQ_PARAMETER& request,
           const std::shared_ptr<TAD_CONTROL_NODE_BROADCAST>& broadcast, THR_THREAD_ID* thread) {
    TAD_NODE_REGISTRY& registry = TAD_NODE_REGISTRY::get();
    const MVR_DATA_HELD_LOG log(request.log);
    unsigned status = TAD_NODE_FINE;
    if (TAD_CONTROL_NODE_WDK* node = registry.create_node(request, CONFLICT::WAIT, &status)) {
        // Has to come before the thread is created: acquire() runs there, and a node is used by
        // one thread at a time. The broadcast is null for a request that runs alone.
        node->set_broadcast(broadcast);
        if (thr_thread_create(thread, run_worker, node)) return true;
        registry.remove(node);
    } else if (broadcast) {
        // Needed only when there is no node. One that was created and has its broadcast fails it
        // in its own destructor.
        broadcast->fail();
    }
    remove_empty_log(request);
    request.ela_int->report_status(TAD_STATUS_FAILED, status, nullptr);
    return false;
}

// For the requests that follow a failed one in a group. They get no node, yet the broadcast counts
// them and their callbacks still expect a last report.
void give_up(const TAD_CONTROL::ACQ_PARAMETER& request, TAD_CONTROL_NODE_BROADCAST& broadcast) {
    broadcast.fail();
    remove_empty_log(request);
    request.ela_int->report_status(TAD_STATUS_FAILED, TAD_NODE_FINE, nullptr);
}

// A blocking call returns after the last report, since run_worker() sends that before its thread
// ends. A detached thread needs no one to wait for it, as it removes its node itself.
void finish(THR_THREAD_ID thread, bool blocking) {
    if (blocking)
        thr_thread_wait(thread);
    else
        thr_thread_detach(thread);
}

} // namespace

bool TAD_CONTROL::run(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* ela_int, std::uint32_t timeout, bool spare_flag,
                      bool repetitive, std::uint32_t limit) {
    return run_internal({log, timeout, spare_flag, ela_int, repetitive, limit, true, is_temporary(log)},
                        false);
}

bool TAD_CONTROL::run_blocking_til_finish(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* ela_int,
                                          std::uint32_t timeout, bool spare_flag, bool repetitive,
                                          std::uint32_t limit, bool name_log_by_trigger_time) {
    return run_internal(
        {log, timeout, spare_flag, ela_int, repetitive, limit, name_log_by_trigger_time, is_temporary(log)},
        true);
}

bool TAD_CONTROL::run(const std::vector<ACQ_PARAMETER>& requests) {
    return run_internal(requests, false);
}

bool TAD_CONTROL::run_blocking_til_finish(const std::vector<ACQ_PARAMETER>& requests) {
    return run_internal(requests, true);
}

// The result tells whether the thread was started, not how the acquisition went, and that holds
// for a blocking call too. The outcome reaches the caller through the callback.
bool TAD_CONTROL::run_internal(const ACQ_PARAMETER& request, bool blocking) {
    const MVR_DATA_LOG* log = request.log;
    const TAD_CONTROL_ELA_INT* ela_int = request.ela_int;
    MSG_CHECK(log != NULL, "TAD");
    MSG_CHECK(ela_int != NULL, "TAD");
    THR_THREAD_ID thread;
    if (!start(request, nullptr, &thread)) return false;
    finish(thread, blocking);
    return true;
}

// An empty or too long list, or two logs of one instance, gives false before anything has started,
// and then no callback is called. A failure to start after that is reported to the callbacks as
// well.
bool TAD_CONTROL::run_internal(const std::vector<ACQ_PARAMETER>& requests, bool blocking) {
    if (requests.empty() || requests.size() > MAX_REQUESTS) return false;
    std::set<const MVR_DATA_INSTANCE*> instances;
    for (const ACQ_PARAMETER& acq_param : requests) {
        MSG_CHECK(acq_param.log != NULL, "TAD");
        MSG_CHECK(acq_param.ela_int != NULL, "TAD");
        // The second node of an instance would wait for the first, which waits for all to start together.
        if (!instances.insert(get_instance(acq_param.log)).second) return false;
    }
    if (requests.size() == 1) return run_internal(requests.front(), blocking);

    // Counts all requests, including those that may fail to start, so each has to end up with a
    // node or with a fail(). Every node holds a share, which keeps the broadcast alive after a
    // call that doesn't block has returned.
    const auto broadcast = std::make_shared<TAD_CONTROL_NODE_BROADCAST>(requests.size());
    std::vector<THR_THREAD_ID> threads;
    bool are_all_started = true;
    // With three requests of which the second fails, the first already has its thread, start()
    // reports the second as failed, give_up() does so for the third, and the result is false.
    for (const ACQ_PARAMETER& request : requests) {
        THR_THREAD_ID thread;
        if (!are_all_started)
            give_up(request, *broadcast);
        else if (start(request, broadcast, &thread))
            threads.push_back(thread);
        else
            are_all_started = false;
    }
    // Not done inside the loop above: a blocking wait for the first thread would hang there,
    // because its node waits for the others, which would not have been started yet.
    for (THR_THREAD_ID thread : threads)
        finish(thread, blocking);
    return are_all_started;
}

bool TAD_CONTROL::offload(MVR_DATA_LOG* log, unsigned* status) {
    MSG_CHECK(log != NULL, "TAD");
    TAD_NODE_REGISTRY& registry = TAD_NODE_REGISTRY::get();
    ACQ_PARAMETER request;
    request.log = log;
    request.name_log_by_trigger_time = true;
    unsigned unused;
    // Lets create_node() and the assignment below write the status without asking whether the
    // caller wants it.
    if (!status) status = &unused;
    TAD_CONTROL_NODE_WDK* node = registry.create_node(request, CONFLICT::GIVE_UP, status);
    if (!node) return false;
    const bool is_done = node->offload_without_run();
    *status = node->get_status();
    // Follows the reading of the status, since the node is not to be used once the registry has
    // removed it.
    registry.remove(node);
    return is_done;
}

bool TAD_CONTROL::stop(MVR_DATA_LOG* log) {
    MSG_CHECK(log != NULL, "TAD");
    return stop(get_instance(log));
}

bool TAD_CONTROL::stop(MVR_DATA_INSTANCE* instance) {
    MSG_CHECK(instance != NULL, "TAD");
    return TAD_NODE_REGISTRY::get().request_stop(instance);
}

bool TAD_CONTROL::stop() {
    TAD_NODE_REGISTRY::get().request_stop();
    return true;
}

bool TAD_CONTROL::is_device_in_use(const char* chain_name, const char* device_name) {
    return TAD_NODE_REGISTRY::get().is_device_in_use(chain_name, device_name);
}

bool TAD_CONTROL::run_in_single_thread(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* ela_int, std::uint32_t timeout,
                                       bool repetitive, std::uint32_t limit) {
    MSG_CHECK(log != NULL, "TAD");
    MSG_CHECK(ela_int != NULL, "TAD");
    TAD_NODE_REGISTRY& registry = TAD_NODE_REGISTRY::get();
    if (registry.is_simulation()) {
        ela_int->report_status(TAD_STATUS_STARTED, 0, nullptr);
        tad_debug("NO SIMULATION SUPPORT FOR THIS OPERATION");
        ela_int->report_status(TAD_STATUS_FAILED, TAD_NODE_FINE, nullptr);
        return false;
    }
    const ACQ_PARAMETER request = {log, timeout, false, ela_int, repetitive, limit, true, is_temporary(log)};
    const MVR_DATA_HELD_LOG held_log(log);
    unsigned status = TAD_NODE_FINE;
    // Takes the node of an earlier call out of the registry. If reinit() refuses it, say because
    // the node has version 3 and the session now names 4, it is destroyed here and a new one is
    // created instead.
    std::unique_ptr<TAD_CONTROL_NODE_WDK> kept = registry.take_kept(get_instance(log));
    if (kept && !kept->reinit(request)) kept.reset();
    TAD_CONTROL_NODE_WDK* node = kept ? registry.insert(std::move(kept), CONFLICT::REPLACE_IDLE, &status)
                                      : registry.create_node(request, CONFLICT::REPLACE_IDLE, &status);
    if (!node) {
        remove_empty_log(request);
        ela_int->report_status(TAD_STATUS_FAILED, status, nullptr);
        return false;
    }
    const TAD_CONTROL_NODE_WDK::LAST_REPORT report = node->acquire();
    // Goes before the last report, so that a callback that starts the next run from there finds
    // the node put back.
    registry.keep(node);
    report.send();
    // Unlike with run(), this is the outcome of the acquisition itself, as it has ended by now.
    return report.code != TAD_STATUS_FAILED;
}

bool TAD_CONTROL::clear_single_thread_context(MVR_DATA_INSTANCE* instance) {
    MSG_CHECK(instance != NULL, "TAD");
    return TAD_NODE_REGISTRY::get().remove_kept(instance);
}

bool TAD_CONTROL::clear_single_thread_context() {
    TAD_NODE_REGISTRY::get().remove_kept();
    return true;
}
