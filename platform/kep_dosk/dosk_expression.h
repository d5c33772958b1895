#pragma once

#include "dosk_bits.h"
#include "dosk_signals.h"

#include <optional>
#include <string_view>

// What flow programs ask and change beside the wires.
struct DOSK_RESOURCES {
    // Whether the condition of each trigger level is met.
    std::vector<unsigned char> levels;
    std::vector<unsigned char> flags;
    std::vector<std::uint64_t> counters;
};

// Whether a wire meets a condition as it is loaded. Its bits: may be low, may be high, must have changed; 0
// is anything.
inline bool dosk_meets(unsigned condition, bool value, bool former) {
    const bool may_be_low = condition & 1;
    const bool may_be_high = condition & 2;
    return (may_be_low == may_be_high || value == may_be_high) && (condition < 4 || value != former);
}

// A node of a compiled condition or flow program, with the nodes that it works on. The compiler writes it as
// `KIND numbers @delay /stages (inputs)`, for example "cmp4.0.2(bus(w0,w1),const2.3)". What can change on
// the running device is not in the text: these bits are loaded.
class DOSK_EXPRESSION {
public:
    enum KIND {
        OUT,
        WIRE,
        LOGIC,
        ANY_LOGIC,
        REDUCE,
        COMPARE,
        ANY_COMPARE,
        COUNT,
        DETECT,
        ROUTE,
        LEVEL,
        FLAG,
        // With a value that may have more than one bit.
        COUNTER,
        BUS,
        CONSTANT,
        VARIABLE,
        BITWISE,
        SHIFT,
        // Of flow programs only, and without a value.
        MACHINE,
        STATE,
        BRANCH,
        IF,
        DO,
        HAVE,
        STORE,
        GO_TO,
        ANY_GO_TO,
        TRIGGER,
        ANY_TRIGGER,
        SET,
        ANY_SET,
        STEP,
        ANY_STEP,
    };
    using BITS = std::vector<unsigned char>;

    // What a text may refer to.
    struct SCOPE {
        // The wire of each input.
        const std::vector<unsigned>& wires;
        // Sizes are what matters here.
        const DOSK_RESOURCES& resources;
        std::size_t state_count = 0;
        // The flow program tells it.
        std::size_t post_fill_count_width = 0;
        // Bytes that are left: a short text may ask for very wide values.
        std::size_t room = 1U << 26;
    };
    // Nothing when the text has a mistake. No operation of an expression can fail afterwards.
    static std::optional<DOSK_EXPRESSION> read(std::string_view text, SCOPE scope);

    KIND get_kind() const { return m_kind; }
    const std::vector<std::int64_t>& get_numbers() const { return m_numbers; }
    const std::vector<DOSK_EXPRESSION>& get_inputs() const { return m_inputs; }
    std::vector<DOSK_EXPRESSION>& get_inputs() { return m_inputs; }
    // The bits that can change.
    const BITS& get_loaded_bits() const { return m_loaded; }
    std::uint64_t get_loaded_number() const { return get_loaded_number(0, m_loaded.size()); }

    // Takes the bits that can change, and moves the position behind them.
    void load(const DOSK_BITS& configuration, std::size_t& position);

    struct MOMENT {
        const DOSK_SIGNALS& signals;
        std::int64_t cycle;
        const DOSK_RESOURCES& resources;
    };
    // Brings delays and edges to what they are before that cycle; counters start anew.
    void start(const MOMENT& moment);
    // The value, lowest bit first. To be asked in each cycle, as some nodes remember.
    const BITS& evaluate(const MOMENT& moment);
    bool is_true(const MOMENT& moment) { return evaluate(moment).front(); }

private:
    struct FORM;

    bool read(std::string_view& text, SCOPE& scope, unsigned depth);
    bool read_numbers(std::string_view& text, const FORM& form);
    bool read_inputs(std::string_view& text, SCOPE& scope, const FORM& form, unsigned depth);
    bool has_its_parts(const SCOPE& scope) const;
    std::int64_t get_choice_count(const SCOPE& scope) const;
    std::size_t get_loaded_count(const SCOPE& scope, std::size_t width) const;
    std::optional<std::size_t> get_width(const FORM& form) const;
    bool make_room(SCOPE& scope, std::size_t width);
    void add_routed_wires(const SCOPE& scope);

    std::uint64_t get_loaded_number(std::size_t position, std::size_t width) const;
    // Cycles before the present one that the value depends on.
    unsigned get_memory() const;
    void clear_counters();

    void compute(const MOMENT& moment);
    void combine_inputs(std::int64_t operation);
    bool reduce(std::int64_t operation) const;
    bool compare(std::int64_t operation, bool is_signed) const;
    void shift();
    bool detect();
    bool count();

    KIND m_kind = OUT;
    std::vector<std::int64_t> m_numbers;
    unsigned m_delay = 0;
    std::vector<DOSK_EXPRESSION> m_inputs;
    BITS m_loaded;

    BITS m_value;
    // The inputs' bits in the cycle before.
    BITS m_former;
    // The latest values, when they come late.
    BITS m_delayed;
    std::size_t m_oldest = 0;
    std::uint64_t m_count = 0;
    bool m_is_held = false;
};
