/*
 * Builds the cost tables once, on the first request, and hands out the same read-only object
 * afterwards. Rows are first expanded to all sizes, then combined over the pipeline lengths, and
 * finally laid out by device family. Some tables are derived from others, so the order in which
 * they are built matters. Sizes index the rows directly, and entry 0 stays 0 throughout.
 */
#include "mvr_le_tables.h"

#include "mvr_le_formulas.h"
#include "mvr_le_stated_rows.h"

#include <algorithm>
#include <memory>

// Fills the tables between the measured rows: along a straight line over the size or over the pipeline
// length, or with the fitted formulas where those lie close to the measured values.

namespace {

// The last index of a row, which has 101 entries; the loops below write up to and including it.
constexpr int MAXIMUM_SIZE = 100;
constexpr int MAXIMUM_PIPELINE = 10;
constexpr long long LARGEST_ORDER_COST = 264;

// Value at x of the line through (xa, a) and (xb, b), rounded half up.
int get_line(int xa, int a, int xb, int b, int x) {
    // Adding half the divisor before an integer division does the rounding. Halfway between (32,
    // 30) and (64, 69), at 48, this is 3200 / 64 = 50 for an exact 49.5. It holds for totals that
    // aren't negative, and xa and xb must differ.
    return (2 * a * (xb - x) + 2 * b * (x - xa) + (xb - xa)) / (2 * (xb - xa));
}

// Lines between the measured sizes of one row; below the first one the cost is 0.
template <size_t COUNT>
MVR_LE_ROW fill(const std::array<int, COUNT>& sizes, const std::array<int, COUNT>& costs) {
    MVR_LE_ROW row{};
    row[sizes[0]] = costs[0];
    // The sizes have to ascend and end at 100 at most. Each segment includes its right end, where
    // the line yields the measured cost itself.
    for (size_t i = 1; i < COUNT; ++i)
        for (int size = sizes[i - 1] + 1; size <= sizes[i]; ++size)
            row[size] = get_line(sizes[i - 1], costs[i - 1], sizes[i], costs[i], size);
    return row;
}

MVR_LE_ROW fill_widths(const MVR_LE_COMPARE_CONSTANT_ROW& costs) {
    return fill(MVR_LE_COMPARE_CONSTANT_WIDTHS, costs);
}

MVR_LE_ROW fill_sizes(const MVR_LE_SIZE_ROW& costs) {
    return fill(MVR_LE_SIZES, costs);
}

MVR_LE_ROW fill_wide_sizes(const MVR_LE_WIDE_ROW& costs) {
    return fill(MVR_LE_WIDE_SIZES, costs);
}

MVR_LE_ROW add(MVR_LE_ROW row, int stages) {
    // `stages` may be negative, but no entry may fall below 0, since the unsigned 16-bit values
    // would wrap around. The callers take off at most 6, from rows that start at 24 or more.
    for (int size = 1; size <= MAXIMUM_SIZE; ++size)
        row[size] += stages;
    return row;
}

// Lines over the pipeline length, size by size.
MVR_LE_ROW fill_pipeline(int first, const MVR_LE_ROW& first_row, int last, const MVR_LE_ROW& last_row,
                         int pipeline) {
    MVR_LE_ROW row{};
    for (int size = 1; size <= MAXIMUM_SIZE; ++size)
        row[size] = get_line(first, first_row[size], last, last_row[size], pipeline);
    return row;
}

MVR_LE_ROW fill_formula(long long (*formula)(int pipeline, int width), int pipeline) {
    MVR_LE_ROW row{};
    // Starts at 1 because the formulas divide by powers of the width.
    for (int width = 1; width <= MAXIMUM_SIZE; ++width)
        row[width] = static_cast<std::uint16_t>(formula(pipeline, width));
    return row;
}

// At pipeline 2 the formula has a dent below width 14 that falls under 0.
MVR_LE_ROW fill_order_formula(int pipeline) {
    MVR_LE_ROW row{};
    for (int width = 1; width <= MAXIMUM_SIZE; ++width) {
        // The formula for pipeline 1 stands in there; a cost of -97 would otherwise be stored as
        // 65439.
        const long long cost = mvr_le_compare_order(pipeline == 2 && width < 14 ? 1 : pipeline, width);
        // The cap matters at the wide end: pipeline 5 at width 100 comes to 265 - 4 + 10 = 271 and
        // is stored as 264.
        row[width] = static_cast<std::uint16_t>(std::min(cost, LARGEST_ORDER_COST));
    }
    return row;
}

// Families 3 and 5 cost what 0 and 4 do.
MVR_LE_TABLE make_table(const MVR_LE_ROW& row_0, const MVR_LE_ROW& row_1, const MVR_LE_ROW& row_2,
                        const MVR_LE_ROW& row_4, const MVR_LE_ROW& row_6) {
    // The position in this list is the family number.
    return {row_0, row_1, row_2, row_0, row_4, row_4, row_6};
}

MVR_LE_PIPED_TABLE make_greater_than() {
    using namespace mvr_le_compare_constant;
    MVR_LE_ROW shared = fill_widths(GT_PIPED_FAMILY_1);
    MVR_LE_ROW row_0_at_0 = fill_widths(GT_0_FAMILY_0);
    MVR_LE_ROW row_0_at_1 = fill_widths(GT_1_FAMILY_0);
    MVR_LE_ROW row_0_at_5 = fill_widths(GT_5_FAMILY_0);
    MVR_LE_ROW row_4_at_5 = fill_widths(GT_5_FAMILY_4);
    // Measured at pipeline 10 and taken back by one element per stage; adding p - 7 below returns
    // the measured row at 10.
    MVR_LE_ROW all_at_7 = add(fill_widths(GT_10_FAMILY_0), -3);

    // Starts without values, so the assignments below have to cover every pipeline length from 0
    // to 10.
    MVR_LE_PIPED_TABLE tables;
    tables[0] = make_table(row_0_at_0, fill_widths(GT_0_FAMILY_1), fill_widths(GT_0_FAMILY_2), row_0_at_0,
                           fill_widths(GT_0_FAMILY_6));
    // Family 4 has no row of its own at pipeline 1. It lies on the line from the shared row at 0
    // to its row at 5: at width 100, from 101 to 179, this gives 117.
    tables[1] = make_table(row_0_at_1, shared, shared, fill_pipeline(0, row_0_at_0, 5, row_4_at_5, 1),
                           fill_widths(GT_1_FAMILY_6));
    for (int p = 2; p <= 4; ++p)
        tables[p] = make_table(fill_pipeline(1, row_0_at_1, 5, row_0_at_5, p), shared, shared,
                               fill_pipeline(0, row_0_at_0, 5, row_4_at_5, p), fill_order_formula(p));
    tables[5] = make_table(row_0_at_5, shared, shared, row_4_at_5, fill_order_formula(5));
    // Family 4 is halfway between pipelines 5 and 7 here, while the families 0 and 6 take the
    // formula.
    tables[6] = make_table(fill_order_formula(6), shared, shared,
                           fill_pipeline(5, row_4_at_5, 7, all_at_7, 6), fill_order_formula(6));
    for (int p = 7; p <= MAXIMUM_PIPELINE; ++p) {
        MVR_LE_ROW row = add(all_at_7, p - 7);
        tables[p] = make_table(row, shared, shared, row, row);
    }
    return tables;
}

MVR_LE_PIPED_TABLE make_greater_or_equal(const MVR_LE_PIPED_TABLE& greater_than) {
    MVR_LE_ROW row_at_0 = fill_widths(mvr_le_compare_constant::GE_0_FAMILY_0);
    MVR_LE_ROW row_at_6 = fill_order_formula(6);
    MVR_LE_ROW row_at_7 = fill_order_formula(7);

    MVR_LE_PIPED_TABLE tables;
    for (int p = 0; p <= MAXIMUM_PIPELINE; ++p) {
        // The line ends on the formula's row at 6, not on a measured one. At width 100 it runs
        // from 168 to 202, so pipeline 3 costs 185. From 7 on each stage adds one element.
        MVR_LE_ROW row = p == 0  ? row_at_0
                         : p < 7 ? fill_pipeline(0, row_at_0, 6, row_at_6, p)
                                 : add(row_at_7, p - 7);
        MVR_LE_ROW row_6 = row;
        if (p == 0)
            for (int width = 1; width <= MAXIMUM_SIZE; ++width)
                row_6[width] = std::max(row[width], greater_than[0][6][width]);
        else if (p < 6)
            row_6 = fill_order_formula(p);
        // The families 1 and 2 take the costs of the strict comparison unchanged.
        tables[p] = make_table(row, greater_than[p][1], greater_than[p][2], row, row_6);
    }
    return tables;
}

MVR_LE_PIPED_TABLE make_equal() {
    using namespace mvr_le_compare_constant;
    MVR_LE_ROW shared = fill_widths(EQ_PIPED_FAMILY_1);
    MVR_LE_ROW row_1_at_0 = shared;
    // Without a pipeline the families 1 and 2 differ from their piped row only at these small
    // widths.
    row_1_at_0[1] = row_1_at_0[2] = 1;
    MVR_LE_ROW row_2_at_0 = row_1_at_0;
    row_2_at_0[4] = 2;
    MVR_LE_ROW row_at_0 = fill_widths(EQ_0_FAMILY_0);
    // One stage less than the measured row at 5, which the loop from 4 on reproduces at p = 5.
    MVR_LE_ROW row_at_4 = add(fill_widths(EQ_5_FAMILY_0), -1);

    MVR_LE_PIPED_TABLE tables;
    tables[0] =
        make_table(row_at_0, row_1_at_0, row_2_at_0, row_at_0, fill_formula(mvr_le_compare_equality, 0));
    for (int p = 1; p <= 3; ++p) {
        MVR_LE_ROW row = fill_pipeline(0, row_at_0, 4, row_at_4, p);
        tables[p] = make_table(row, shared, shared, row, fill_formula(mvr_le_compare_equality, p));
    }
    for (int p = 4; p <= MAXIMUM_PIPELINE; ++p) {
        MVR_LE_ROW row = add(row_at_4, p - 4);
        tables[p] = make_table(row, shared, shared, row, row);
    }
    return tables;
}

// Differs from "equal" without a pipeline only.
MVR_LE_PIPED_TABLE make_not_equal(MVR_LE_PIPED_TABLE tables) {
    // `tables` is a copy, so "equal" keeps its costs. Each family holds its own rows, which is why
    // 3 and 5 have to be named along with 0 and 4.
    for (int family : {0, 3, 4, 5}) {
        tables[0][family][7] = 8;
        for (int width = 95; width <= MAXIMUM_SIZE; ++width)
            ++tables[0][family][width];
    }
    for (int family : {1, 2})
        for (int width = 62; width <= MAXIMUM_SIZE; ++width)
            ++tables[0][family][width];
    return tables;
}

MVR_LE_PIPED_TABLE make_compare_variable() {
    using namespace mvr_le_compare_variable;
    struct {
        MVR_LE_ROW at_0, at_5, at_10;
    } row_0 = {fill_sizes(PIPED_0_FAMILY_0), fill_sizes(PIPED_5_FAMILY_0), fill_sizes(PIPED_10_FAMILY_0)},
      row_4 = {fill_sizes(PIPED_0_FAMILY_4), fill_sizes(PIPED_5_FAMILY_4), fill_sizes(PIPED_10_FAMILY_4)},
      row_6 = {fill_sizes(PIPED_0_FAMILY_6), fill_sizes(PIPED_5_FAMILY_6), fill_sizes(PIPED_10_FAMILY_6)};
    MVR_LE_ROW shared = fill_sizes(PIPED_FAMILY_1);
    auto get_row = [](const auto& row, int p) {
        // Goes back from the row at 10 by two elements per stage. For family 0 at size 1 that is
        // 26 at pipeline 10 and 20 at 7; with 16 at 5, the line below gives 18 at 6.
        if (p >= 7) return add(row.at_10, 2 * (p - 10));
        if (p == 6) return fill_pipeline(5, row.at_5, 7, add(row.at_10, -6), p);
        return fill_pipeline(0, row.at_0, 5, row.at_5, p);
    };

    MVR_LE_PIPED_TABLE tables;
    MVR_LE_ROW row_1_at_0 = fill_sizes(PIPED_0_FAMILY_1);
    for (int p = 0; p <= MAXIMUM_PIPELINE; ++p) {
        // Concerns family 6 only: at these lengths it takes the formula instead of a line between
        // measured rows.
        bool has_no_measure = (p >= 1 && p <= 4) || p == 6;
        const MVR_LE_ROW& row_1 = p == 0 ? row_1_at_0 : shared;
        tables[p] =
            make_table(get_row(row_0, p), row_1, row_1, get_row(row_4, p),
                       has_no_measure ? fill_formula(mvr_le_compare_variable_width, p) : get_row(row_6, p));
    }
    return tables;
}

MVR_LE_PIPED_TABLE make_pattern_match() {
    using namespace mvr_le_pattern_match;
    auto make = [](const MVR_LE_SIZE_ROW& row_0, const MVR_LE_SIZE_ROW& row_1, const MVR_LE_SIZE_ROW& row_4,
                   const MVR_LE_SIZE_ROW& row_6) {
        MVR_LE_ROW full_row_1 = fill_sizes(row_1);
        return make_table(fill_sizes(row_0), full_row_1, full_row_1, fill_sizes(row_4), fill_sizes(row_6));
    };
    MVR_LE_PIPED_TABLE tables;
    tables[0] = make(PIPED_0_FAMILY_0, PIPED_0_FAMILY_1, PIPED_0_FAMILY_4, PIPED_0_FAMILY_6);
    tables[1] = make(PIPED_1_FAMILY_0, PIPED_1_FAMILY_1, PIPED_1_FAMILY_4, PIPED_1_FAMILY_6);
    tables[2] = make(PIPED_2_FAMILY_0, PIPED_FAMILY_1, PIPED_2_FAMILY_4, PIPED_2_FAMILY_6);
    // Each further stage adds one element, except in the families 1 and 2, whose row holds from 2
    // to 10. tables[2] has to be filled before this loop.
    for (int p = 3; p <= MAXIMUM_PIPELINE; ++p) {
        const MVR_LE_TABLE& base = tables[2];
        tables[p] =
            make_table(add(base[0], p - 2), base[1], base[1], add(base[4], p - 2), add(base[6], p - 2));
    }
    return tables;
}

// A shift's cost doesn't grow along a line, so the formula's shape is stretched to the measured ends.
MVR_LE_ROW fill_shift(int operation, const MVR_LE_WIDE_ROW& costs) {
    MVR_LE_ROW row = fill_wide_sizes(costs);
    const long long first = mvr_le_shift_width(operation, 9);
    const long long last = mvr_le_shift_width(operation, 98);
    // The scale moves in a line from row[9] / first to row[98] / last. Both fractions are brought
    // to this common divisor so that everything stays in integers; the products need 64 bits.
    const long long divisor = first * last * (98 - 9);
    // Replaces the straight line between 9 and 98 and leaves the measured sizes alone. For family
    // 0, operation 0 and width 10, the formula's 70 times about 0.8525 gives 60.
    for (int width = 10; width < 98; ++width) {
        long long stretched = mvr_le_shift_width(operation, width) *
                              (row[9] * last * (98 - width) + row[98] * first * (width - 9));
        row[width] = static_cast<std::uint16_t>((2 * stretched + divisor) / (2 * divisor));
    }
    return row;
}

MVR_LE_TABLE make_shift(int operation) {
    MVR_LE_ROW row_0 = fill_shift(operation, mvr_le_shift::FAMILY_0[operation]);
    MVR_LE_ROW row_1 = fill_shift(operation, mvr_le_shift::FAMILY_1[operation]);
    return make_table(row_0, row_1, row_1, row_0, fill_shift(operation, mvr_le_shift::FAMILY_6[operation]));
}

MVR_LE_TABLE make_event_counter() {
    using namespace mvr_le_event_counter;
    MVR_LE_ROW row_1 = fill_wide_sizes(FAMILY_1);
    return make_table(fill_wide_sizes(FAMILY_0), row_1, row_1, fill_wide_sizes(FAMILY_4),
                      fill_wide_sizes(FAMILY_6));
}

template <size_t COUNT> MVR_LE_ROW fill_steps(const std::array<MVR_LE_STEP, COUNT>& steps) {
    MVR_LE_ROW row{};
    for (const MVR_LE_STEP& step : steps)
        std::fill(row.begin() + step.first_size, row.end(), static_cast<std::uint16_t>(step.cost));
    return row;
}

// A logic element takes three more inputs each.
MVR_LE_ROW make_logical_row() {
    MVR_LE_ROW row{};
    for (int size = 2; size <= MAXIMUM_SIZE; ++size)
        row[size] = static_cast<std::uint16_t>((size + 1) / 3);
    // An exception to the rule above, which gives 31 here.
    row[94] = 32;
    return row;
}

std::unique_ptr<const MVR_LE_TABLES> make_tables() {
    // The tables take about 130 KB, so they are built on the heap.
    auto tables = std::make_unique<MVR_LE_TABLES>();
    MVR_LE_ROW row_0 = make_logical_row();
    MVR_LE_ROW row_1 = fill_steps(mvr_le_logical::FAMILY_1);
    MVR_LE_ROW exclusive_row_6 = row_0;
    exclusive_row_6[46] = 16;
    tables->and_or = make_table(row_0, row_1, row_1, row_0, fill_steps(mvr_le_logical::FAMILY_6));
    tables->exclusive_or = make_table(row_0, row_1, row_1, row_0, exclusive_row_6);

    auto& compare = tables->compare_constant;
    compare[0] = compare[2] = make_greater_than();
    // Reads compare[0] for the families 1, 2 and 6, so that has to be finished first; likewise
    // compare[4] for the line after next.
    compare[1] = compare[3] = make_greater_or_equal(compare[0]);
    compare[4] = make_equal();
    compare[5] = make_not_equal(compare[4]);
    tables->compare_variable = make_compare_variable();
    tables->pattern_match = make_pattern_match();
    for (int operation = 0; operation < 3; ++operation)
        tables->shift[operation] = make_shift(operation);
    tables->event_counter = make_event_counter();
    return tables;
}

} // namespace

const MVR_LE_TABLES& mvr_get_le_tables() {
    // The language runs this initialisation once, even if several threads call at the same time.
    // The reference stays valid until static objects are destroyed at exit.
    static const std::unique_ptr<const MVR_LE_TABLES> tables = make_tables();
    return *tables;
}
