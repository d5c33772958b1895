#pragma once

#include <array>
#include <cstdint>

// Costs in logic elements by device family (0 to 6) and size (0 to 100).
using MVR_LE_ROW = std::array<std::uint16_t, 101>;
using MVR_LE_TABLE = std::array<MVR_LE_ROW, 7>;
// One table for each pipeline length from 0 to 10.
using MVR_LE_PIPED_TABLE = std::array<MVR_LE_TABLE, 11>;

// The estimator's tables: measured costs, and between them estimated ones.
struct MVR_LE_TABLES {
    // Logical nodes by input count and reductions by width.
    MVR_LE_TABLE and_or;
    MVR_LE_TABLE exclusive_or;
    // Comparisons with a constant by their code, 0 to 5.
    std::array<MVR_LE_PIPED_TABLE, 6> compare_constant;
    MVR_LE_PIPED_TABLE compare_variable;
    MVR_LE_PIPED_TABLE pattern_match;
    // By shift operation.
    std::array<MVR_LE_TABLE, 3> shift;
    MVR_LE_TABLE event_counter;
};

const MVR_LE_TABLES& mvr_get_le_tables();
