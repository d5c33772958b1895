#pragma once

#include "hub/tad_control_node.h"
#include "mvr_data_held_log.h"
#include "tad_buffer.h"
#include "tad_control.h"
#include "tad_control_ela_int.h"
#include "tad_samples.h"

#include <memory>
#include <string>
#include <vector>

class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;
class TAD_CONTROL_NODE_BROADCAST;

// One analyzer instance on the device while it runs an acquisition: compares the design's checksum with the
// session's, configures and starts the node, follows its state, and reads the samples into the log. This
// class serves the versions 0 to 3; later ones derive from it. One thread at a time uses a node; only
// request_stop() may come from others.
class TAD_CONTROL_NODE_WDK {
public:
    using REQUEST = TAD_CONTROL::ACQ_PARAMETER;
    static constexpr unsigned LATEST_VERSION = 6;

    // The version is at most the latest one. Without a callback nothing is reported.
    static std::unique_ptr<TAD_CONTROL_NODE_WDK> create(const REQUEST& request, unsigned version);
    virtual ~TAD_CONTROL_NODE_WDK();
    TAD_CONTROL_NODE_WDK(const TAD_CONTROL_NODE_WDK&) = delete;
    TAD_CONTROL_NODE_WDK& operator=(const TAD_CONTROL_NODE_WDK&) = delete;

    MVR_DATA_INSTANCE* get_instance() const { return m_data_instance; }
    // Names the node among those of all devices.
    const std::string& get_place() const { return m_place; }
    // What the places of all nodes of a device begin with.
    static std::string get_place(const std::string& hardware_name, const std::string& device_name) {
        return hardware_name + '\n' + device_name + '\n';
    }
    // For a node that starts together with others.
    void set_broadcast(std::shared_ptr<TAD_CONTROL_NODE_BROADCAST> broadcast);
    // Prepares a finished node for another acquisition. The connection stays open unless the session names
    // another device now. False when the instance needs a node of another version, or may need one.
    bool reinit(const REQUEST& request);

    // The report that ends a run.
    struct LAST_REPORT {
        TAD_CONTROL_ELA_INT* callback;
        unsigned code;
        unsigned param;

        void send() const { callback->report_status(code, param, nullptr); }
    };
    // Runs the acquisition with all its repetitions. The last report is left to the caller, who may have
    // something to tidy up before. A log that got no samples is removed, unless it is a temporary one.
    LAST_REPORT acquire();

    void close() { m_connection.reset(); }

    // Reads what the node has captured, without a run.
    bool offload_without_run();
    void request_stop() { m_stop.post(); }
    bool is_stopping() const { return m_stop.is_posted(); }
    unsigned get_status() const { return m_status; } // why it failed

protected:
    enum ROLE {
        ROLE_RESET,
        ROLE_RUN,
        ROLE_STOP,
        ROLE_CONFIGURATION,
        ROLE_SAMPLES,
        ROLE_CHECKSUM,
        ROLE_POWER_UP_STATUS,
        ROLE_MARKS,
        ROLE_READ_LENGTH,
        ROLE_INTEGRITY,
    };
    enum STATE { STATE_ARMED = 0, STATE_PRE = 2, STATE_COMPLETE = 4, STATE_LEVEL = 6, STATE_POST = 7 };
    struct NODE_STATE {
        unsigned state = STATE_ARMED;
        unsigned parameter = 0;
        bool has_changed = false; // in a way that the other two don't show
    };

    TAD_CONTROL_NODE_WDK(const REQUEST& request, unsigned version);

    unsigned get_instruction(ROLE role) const { return m_version <= 2 ? unsigned(role) : 1U << role; }
    TAD_CONTROL_NODE& get_connection() const { return *m_connection; }
    void report(unsigned code, unsigned param, void* data = nullptr);
    // Keeps why the acquisition fails. Always false.
    bool fail(unsigned status);
    bool fail_with_error(int error);

    // The steps of a run; false when one fails.
    virtual bool setup_session();
    virtual bool run_pass();
    bool arm();
    bool poll_state();
    bool offload();
    virtual void simulate_run();

    // Takes configuration and sizes from the trigger.
    virtual bool build_setup_data();
    virtual bool read_layout(); // under the document lock
    // Makes room for a scan of that many bits, and for the spare bytes behind it.
    static constexpr unsigned SPARE_BYTES = 8;
    bool reserve_capture(std::uint64_t bits, TAD_BUFFER<unsigned char>* capture);

    virtual void begin_polling();
    virtual void end_polling() {} // not after a failure
    virtual bool has_triggered() const {
        return m_last_state == STATE_POST || m_last_state == STATE_COMPLETE;
    }
    // A run that is stopped while it waits leaves the capture that its log has.
    bool is_former_capture_kept() const { return m_is_log_filled && !has_triggered(); }
    // After a pass that left the samples alone.
    virtual void restore_log() {}
    // Looks at the node once, and stops it when asked to.
    virtual int read_state(bool is_stopping, NODE_STATE* state);
    // Reads the samples and hands them to the log.
    virtual bool read_samples();
    bool store_samples(TAD_SAMPLES samples, int trigger_position);
    virtual int get_trigger_position(const TAD_SAMPLES& samples) const;
    bool read_plain_samples(unsigned trigger_latency);
    void trace_capture() const;
    int read_register(ROLE role, std::uint64_t bits, unsigned char* capture);

    // For a node that goes on without being started. The others of the run don't wait for it.
    void skip_start();

    // Reports a state. False for one that has no meaning.
    bool report_state(const NODE_STATE& state);

    MVR_DATA_HELD_LOG m_data_log;
    MVR_DATA_TRIGGER* m_data_trigger = nullptr;
    MVR_DATA_SIGNAL_SET* m_data_signals = nullptr;
    MVR_DATA_INSTANCE* m_data_instance = nullptr;
    std::string m_log_name; // when the acquisition took the log, or named it
    std::string m_instance_name;
    std::string m_hardware_name;
    std::string m_device_name;
    KEP_NODE_INFO m_info{};
    const unsigned m_version;

    TAD_STOP_REQUEST m_stop;
    unsigned m_last_state = STATE_ARMED;
    std::uint32_t m_start_clock = 0; // when the node was started, by gen_get_tick_count()
    bool m_is_power_up = false;      // the node works on its power-up capture
    bool m_is_segmented[2] = {};     // the normal and the power-up trigger
    TAD_SAMPLE_LAYOUT m_layout;
    TAD_BUFFER<unsigned char> m_offload_data; // kept over the passes

private:
    void use_log(MVR_DATA_LOG* log);
    void use_trigger();
    bool check_crc();
    bool run_passes();
    void simulate_passes();
    bool is_another_pass_wanted(unsigned pass_count) const;
    bool take_next_log();
    void remove_empty_log();
    void leave_broadcast();
    void start_together();
    bool follow_capture();
    int look_at_node(bool is_stopping, NODE_STATE* state);
    int send_stop();
    bool follow_state(const NODE_STATE& state, bool is_stopped, NODE_STATE* last);
    bool is_read_skipped() const;

    REQUEST m_request;
    TAD_CONTROL_ELA_INT_NULL m_no_callback;
    TAD_CONTROL_ELA_INT* m_callback;
    unsigned m_status = TAD_NODE_FINE;
    std::string m_place;
    std::unique_ptr<TAD_CONTROL_NODE> m_connection; // null until the session is set up
    std::shared_ptr<TAD_CONTROL_NODE_BROADCAST> m_broadcast;
    std::uint32_t m_expected_crc = 0;
    std::vector<unsigned char> m_setup_data;
    std::uint32_t m_setup_length = 0;
    bool m_is_log_filled = false; // with a capture that triggered, or by an earlier pass
};
