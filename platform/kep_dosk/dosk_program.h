#pragma once

#include "dosk_expression.h"

// A flow program: a state machine that decides when to trigger and what to store.
class DOSK_PROGRAM {
public:
    // False when the text has a mistake. The resources have their sizes by then.
    bool read(const std::string& text, const DOSK_RESOURCES& resources, unsigned state_count);

    void load(const DOSK_BITS& configuration, std::size_t& position) {
        m_root->load(configuration, position);
    }
    // Sets state and resources to what they begin with.
    void start(DOSK_RESOURCES& resources);

    // What is asked for in a cycle.
    struct ACTIONS {
        bool has_trigger = false;
        // Ends a segment only.
        bool is_segment_trigger = false;
        // Samples after the trigger, if the program tells.
        std::optional<unsigned> post_fill_count;
        std::optional<bool> storing;
    };
    // What it changes holds from the next cycle on.
    ACTIONS run(const DOSK_EXPRESSION::MOMENT& moment, DOSK_RESOURCES& resources);

    unsigned get_state() const { return m_state; }

private:
    void act(const DOSK_EXPRESSION& action, DOSK_RESOURCES& resources, ACTIONS& actions);
    void step(const DOSK_EXPRESSION& action, std::int64_t operation, DOSK_RESOURCES& resources) const;

    std::optional<DOSK_EXPRESSION> m_root;
    unsigned m_state = 0;
    // The highest number of each counter.
    std::vector<std::uint64_t> m_counter_ends;
};
