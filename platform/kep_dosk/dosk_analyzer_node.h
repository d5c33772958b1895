#pragma once

#include "dosk_capture.h"
#include "dosk_node.h"
#include "dosk_recorder.h"

#include <memory>
#include <vector>

// An analyzer node of any version. Versions differ in their instructions, in the place of the status and in
// the layout of the configuration (DOSK_CAPTURE).
class DOSK_ANALYZER_NODE : public DOSK_NODE {
public:
    DOSK_ANALYZER_NODE(const KEP_IMAGE_SECTION& section, const std::shared_ptr<DOSK_CLOCK>& clock);

    void power_up() override;

private:
    enum class ROLE {
        NONE,
        RESET,
        RUN,
        STOP,
        CONFIGURATION,
        SAMPLES,
        CHECKSUM,
        POWER_UP_STATUS,
        MARKS,
        READ_LENGTH,
        INTEGRITY,
    };
    // What the node does without a clock or without a trigger.
    enum class RUN_MODE { TRIGGER, NO_CLOCK, NO_TRIGGER };
    struct STATUS {
        unsigned state;
        unsigned parameter;
    };

    unsigned handle_instruction(unsigned instruction) override;
    void prepare_scan(unsigned bits) override;
    bool takes_data() const override { return m_role == ROLE::CONFIGURATION; }
    void handle_data(const DOSK_BITS& data) override;
    bool is_bypass() const override { return m_role == ROLE::READ_LENGTH && !m_has_length_register; }

    void read_trigger_wires(const KEP_IMAGE_SECTION& section);
    void read_flow_control(const KEP_IMAGE_SECTION& section);
    void read_power_up(const KEP_IMAGE_SECTION& section);

    ROLE find_role(unsigned instruction) const;
    void reset();
    void advance();
    void stop();
    unsigned get_last_step() const { return m_layout.levels + 3; }
    STATUS get_status() const;
    // The status as the instruction register shifts it out.
    unsigned get_status_word(STATUS status) const;
    // Version 6: status, state, flags and counters as a data scan.
    DOSK_BITS make_status_record(STATUS status) const;

    DOSK_LAYOUT m_layout;
    unsigned m_checksum;
    RUN_MODE m_run_mode = RUN_MODE::TRIGGER;
    unsigned m_flag_count = 0;
    std::vector<unsigned> m_counter_widths;
    bool m_has_length_register;
    bool m_damages_samples;
    // The power-up configuration, which the loaded one is combined with.
    DOSK_BITS m_base;

    ROLE m_role = ROLE::NONE;
    bool m_is_configured = false;
    bool m_is_running = false;
    bool m_is_power_up = false;
    // 0 armed, 1 filling, one for each level, one after the trigger, the last complete.
    unsigned m_step = 0;
    bool m_was_stopped = false;
    DOSK_CAPTURE m_capture;
    // Takes the capture's place when the design comes with signals.
    std::unique_ptr<DOSK_RECORDER> m_recorder;
    std::shared_ptr<const DOSK_BITS> m_samples;
    unsigned m_samples_word_width = 0;
    // A scan of the samples goes on where the former one ended.
    bool m_is_reading_samples = false;
};
