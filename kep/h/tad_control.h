#pragma once

#include <cstdint>
#include <string>
#include <vector>

class MVR_DATA_INSTANCE;
class MVR_DATA_LOG;
class TAD_CONTROL_ELA_INT;

// Acquisitions on the device, and the JTAG hardware and devices there are. Any thread.
//
// A log names the analyzer node: that of its trigger's instance. Each instance runs one acquisition at a
// time; starting another one waits until the first has ended. It fails when another instance, as that of
// another window, runs one on the same node of the device. An acquisition that fails may remove its log: who
// keeps the log meanwhile keeps it as an MVR_DATA_HELD_LOG.
class TAD_CONTROL {
public:
    TAD_CONTROL() = delete;

    // What one instance is to do.
    struct ACQ_PARAMETER {
        MVR_DATA_LOG* log = nullptr;            // gets the samples
        std::uint32_t timeout = 0;              // seconds until the node is stopped; 0: none
        bool spare_flag = false;                // not used
        TAD_CONTROL_ELA_INT* ela_int = nullptr; // stays the caller's, who keeps it until the last report
        bool repetitive = false;                // acquire again and again
        std::uint32_t limit = 0;                // of repeated acquisitions; 0: until stopped
        bool name_log_by_trigger_time = false;  // nodes of version 6 only
        // Every repetition replaces the samples of the log, which also stays when the acquisition fails. Else
        // each one gets a new log, and a log without samples is removed.
        bool reuse_log = false;
    };

    // Starts one acquisition and returns at once; a temporary log is reused. False when it could not be
    // started; that is also reported to the callback, as code 16.
    static bool run(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* ela_int, std::uint32_t timeout, bool spare_flag,
                    bool repetitive, std::uint32_t limit);
    // The same, and returns when the acquisition has ended.
    static bool run_blocking_til_finish(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* ela_int,
                                        std::uint32_t timeout, bool spare_flag, bool repetitive,
                                        std::uint32_t limit, bool name_log_by_trigger_time);

    // Starts several acquisitions, which begin to capture at the same moment. False without any report for a
    // list that is empty, has more than MAX_REQUESTS entries or names an instance twice. Otherwise each
    // callback gets exactly one last report, also when the result is false because an entry could not be
    // started: the entries before it run on, and those behind it are not tried.
    static bool run(const std::vector<ACQ_PARAMETER>& requests);
    static bool run_blocking_til_finish(const std::vector<ACQ_PARAMETER>& requests);
    static constexpr unsigned MAX_REQUESTS = 254;

    // Reads what the node has captured, without a run. False when that fails or an acquisition is running;
    // `status` (may be null) gets the reason, a TAD_NODE_STATUS. The log stays in either case.
    static bool offload(MVR_DATA_LOG* log, unsigned* status = nullptr);

    // Asks an acquisition to end; what it captured is still read. False when there is none.
    static bool stop(MVR_DATA_LOG* log);
    static bool stop(MVR_DATA_INSTANCE* instance);
    static bool stop(); // all of them; always true
    // Whether acquisitions run on a device, which programming it would end. One that is being stopped is
    // waited for.
    static bool is_device_in_use(const char* chain_name, const char* device_name);

    // Runs an acquisition on the calling thread. The connection stays open for the next such call, and keeps
    // the instance from other runs, until the context is cleared. A temporary log is reused.
    static bool run_in_single_thread(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* ela_int, std::uint32_t timeout,
                                     bool repetitive, std::uint32_t limit);
    static bool clear_single_thread_context(MVR_DATA_INSTANCE* instance); // false when there was none
    static bool clear_single_thread_context();                            // of all instances; always true

    // Names of the JTAG hardware, and of the devices on one. `refresh` looks for them anew. False, with an
    // empty list, when that fails.
    static bool get_jtag_chain(std::vector<std::string>* names, bool refresh);
    static bool get_jtag_device(const char* chain_name, std::vector<std::string>* names, bool refresh);

    // A number that stands for a hardware. False, with null or 0, when it is unknown. The name is valid until
    // the next refresh.
    static bool get_jtag_chain_by_persisten_id(std::uint32_t id, const char** chain_name);
    static bool get_jtag_chain_persistent_id(const char* chain_name, std::uint32_t* id);

private:
    static bool run_internal(const ACQ_PARAMETER& request, bool blocking);
    static bool run_internal(const std::vector<ACQ_PARAMETER>& requests, bool blocking);
};
