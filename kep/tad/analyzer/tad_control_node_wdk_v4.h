#pragma once

#include "tad_control_node_wdk.h"

// The versions 4 and 5, and what version 6 shares with them: the device may have started a capture of its own
// at power up, which is read first.
class TAD_CONTROL_NODE_WDK_V4 : public TAD_CONTROL_NODE_WDK {
public:
    TAD_CONTROL_NODE_WDK_V4(const REQUEST& request, unsigned version)
        : TAD_CONTROL_NODE_WDK(request, version) {}

protected:
    bool run_pass() override;
    void simulate_run() override;
    void begin_polling() override;
    int read_state(bool is_stopping, NODE_STATE* state) override;
    bool read_samples() override;
    int get_trigger_position(const TAD_SAMPLES& samples) const override;

    // What the device has done since power up.
    virtual int read_power_up_state(NODE_STATE* state, bool* is_power_up);
    // Follows the power-up flag of a status. An error when it comes up during a normal capture.
    int set_power_up(bool is_power_up);

private:
    bool read_status();
    // Whether the instance has got the power-up capture that the node offers.
    bool is_power_up_delivered() const;
    void remember_power_up();

    bool m_is_power_up_complete = false;
    bool m_is_normal_seen = false; // since polling began
};
