#pragma once

#include "tad_control_node_wdk_v4.h"
#include "tad_status_record.h"

// Version 6: a status record in place of the status word, marks for the samples, and, when the node was built
// with it, a checksum over everything that is read.
class TAD_CONTROL_NODE_WDK_V6 : public TAD_CONTROL_NODE_WDK_V4 {
public:
    explicit TAD_CONTROL_NODE_WDK_V6(const REQUEST& request);

protected:
    bool setup_session() override;
    bool read_layout() override;
    bool build_setup_data() override;
    bool run_pass() override;
    void restore_log() override;
    void begin_polling() override;
    void end_polling() override;
    bool has_triggered() const override;
    int read_state(bool is_stopping, NODE_STATE* state) override;
    int read_power_up_state(NODE_STATE* state, bool* is_power_up) override;
    bool read_samples() override;

private:
    std::uint64_t get_marks_length() const; // in bits

    // The node must know before each read how many bits it will be.
    bool probe_length_register();
    int write_length(std::uint32_t bits);
    // Compares the node's checksum of the latest read, made with `instruction`, with that of what came here.
    bool check_integrity(const unsigned char* capture, std::uint64_t bits, unsigned instruction);
    int read_record(ROLE role, bool* is_intact);
    int read_checked(ROLE role, std::uint64_t bits, unsigned char* capture);

    void set_resource_counts();
    // True when a flag or a counter differs from what the log held.
    bool store_record();
    bool write_to_log(const TAD_STATUS_RECORD& record);
    void show_record() const;

    const bool m_is_named_by_trigger_time;
    bool m_has_length_register = false;
    std::uint32_t m_segment_size = 1;
    TAD_STATUS_LAYOUT m_status_layout;
    TAD_STATUS_RECORD m_record;        // the latest that was intact
    TAD_STATUS_RECORD m_former_record; // of the samples that the log held before
    std::vector<unsigned char> m_record_scan;
    TAD_BUFFER<unsigned char> m_offload_extra_data;
};
