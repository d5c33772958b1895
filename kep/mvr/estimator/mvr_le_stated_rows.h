#pragma once

// Measured costs in logic elements. Everything else in the estimator's tables is filled in between them
// (mvr_le_tables.cpp).

#include <array>

// Costs at the widths 1 to 10, 16, 32, 64 and 100.
using MVR_LE_COMPARE_CONSTANT_ROW = std::array<int, 14>;
// Costs at the sizes 1 to 8, 98, 99 and 100.
using MVR_LE_SIZE_ROW = std::array<int, 11>;
// Costs at the sizes 2 to 9, 98, 99 and 100; a size of 1 costs nothing.
using MVR_LE_WIDE_ROW = std::array<int, 11>;

// clang-format off
inline constexpr std::array<int, 14> MVR_LE_COMPARE_CONSTANT_WIDTHS = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 16, 32, 64, 100};
inline constexpr std::array<int, 11> MVR_LE_SIZES = {1, 2, 3, 4, 5, 6, 7, 8, 98, 99, 100};
inline constexpr std::array<int, 11> MVR_LE_WIDE_SIZES = {2, 3, 4, 5, 6, 7, 8, 9, 98, 99, 100};

// Comparison with a constant: greater or less than (gt), the same or equal (ge), equal (eq). The first number is
// the pipeline length, the last one the device family.
namespace mvr_le_compare_constant {
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_0_FAMILY_0 = {1, 2, 3, 4, 6, 7, 8, 9, 10, 11, 17, 33, 65, 101};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_0_FAMILY_1 = {1, 1, 2, 3, 3, 4, 5, 6, 6, 7, 13, 30, 69, 117};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_0_FAMILY_2 = {1, 1, 2, 2, 2, 3, 6, 7, 6, 6, 13, 29, 68, 108};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_0_FAMILY_6 = {2, 2, 4, 5, 6, 7, 8, 9, 10, 11, 17, 33, 80, 153};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_1_FAMILY_0 = {2, 2, 3, 4, 5, 8, 9, 10, 11, 12, 18, 34, 66, 102};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_1_FAMILY_6 = {2, 2, 5, 5, 8, 12, 15, 15, 19, 16, 27, 55, 115, 183};
// Pipelines 1 to 10.
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_PIPED_FAMILY_1 = {2, 2, 2, 3, 5, 5, 5, 6, 7, 7, 14, 31, 64, 113};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_5_FAMILY_0 = {6, 6, 8, 8, 12, 12, 14, 14, 20, 20, 28, 58, 121, 215};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_5_FAMILY_4 = {6, 6, 8, 8, 12, 12, 14, 14, 20, 20, 28, 58, 121, 179};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GT_10_FAMILY_0 = {11, 11, 13, 13, 17, 17, 19, 19, 25, 25, 33, 63, 125, 201};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW GE_0_FAMILY_0 = {1, 2, 3, 4, 5, 11, 13, 14, 16, 18, 28, 54, 108, 168};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW EQ_0_FAMILY_0 = {1, 2, 3, 3, 4, 5, 5, 6, 7, 7, 11, 22, 43, 67};
// Pipelines 1 to 10.
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW EQ_PIPED_FAMILY_1 = {2, 2, 2, 3, 3, 4, 5, 5, 6, 7, 10, 19, 38, 58};
inline constexpr MVR_LE_COMPARE_CONSTANT_ROW EQ_5_FAMILY_0 = {6, 6, 7, 7, 8, 8, 9, 9, 11, 11, 14, 24, 45, 70};
} // namespace mvr_le_compare_constant

// Comparison of two values.
namespace mvr_le_compare_variable {
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_0 = {6, 8, 10, 11, 13, 16, 18, 19, 169, 171, 173};
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_1 = {1, 3, 3, 5, 5, 7, 8, 9, 106, 113, 114};
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_4 = {4, 5, 7, 8, 10, 13, 15, 16, 166, 168, 170};
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_6 = {9, 9, 13, 13, 17, 17, 21, 21, 202, 206, 206};
// Pipelines 1 to 10.
inline constexpr MVR_LE_SIZE_ROW PIPED_FAMILY_1 = {5, 5, 5, 7, 7, 9, 9, 11, 110, 113, 118};
inline constexpr MVR_LE_SIZE_ROW PIPED_5_FAMILY_0 = {16, 16, 18, 18, 22, 22, 24, 24, 217, 219, 226};
inline constexpr MVR_LE_SIZE_ROW PIPED_5_FAMILY_4 = {14, 14, 16, 16, 20, 20, 22, 22, 182, 184, 187};
inline constexpr MVR_LE_SIZE_ROW PIPED_5_FAMILY_6 = {17, 17, 19, 19, 23, 23, 25, 25, 267, 271, 277};
inline constexpr MVR_LE_SIZE_ROW PIPED_10_FAMILY_0 = {26, 26, 28, 28, 32, 32, 34, 34, 214, 216, 216};
inline constexpr MVR_LE_SIZE_ROW PIPED_10_FAMILY_4 = {24, 24, 26, 26, 30, 30, 32, 32, 212, 214, 214};
inline constexpr MVR_LE_SIZE_ROW PIPED_10_FAMILY_6 = {27, 27, 29, 29, 33, 33, 35, 35, 215, 217, 217};
} // namespace mvr_le_compare_variable

// Detectors of edges and levels.
namespace mvr_le_pattern_match {
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_0 = {8, 15, 20, 28, 35, 41, 48, 55, 654, 661, 668};
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_1 = {1, 3, 4, 5, 6, 8, 9, 10, 127, 128, 129};
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_4 = {5, 9, 13, 17, 21, 25, 29, 33, 393, 397, 401};
inline constexpr MVR_LE_SIZE_ROW PIPED_0_FAMILY_6 = {8, 14, 22, 30, 33, 40, 46, 52, 630, 637, 643};
inline constexpr MVR_LE_SIZE_ROW PIPED_1_FAMILY_0 = {7, 13, 20, 26, 32, 39, 45, 51, 622, 629, 634};
inline constexpr MVR_LE_SIZE_ROW PIPED_1_FAMILY_1 = {2, 3, 4, 5, 6, 8, 9, 10, 127, 128, 129};
inline constexpr MVR_LE_SIZE_ROW PIPED_1_FAMILY_4 = {6, 11, 16, 21, 26, 31, 36, 41, 491, 496, 501};
inline constexpr MVR_LE_SIZE_ROW PIPED_1_FAMILY_6 = {8, 15, 23, 30, 37, 45, 52, 59, 720, 727, 734};
inline constexpr MVR_LE_SIZE_ROW PIPED_2_FAMILY_0 = {8, 14, 20, 26, 33, 39, 45, 52, 622, 628, 634};
// Pipelines 2 to 10.
inline constexpr MVR_LE_SIZE_ROW PIPED_FAMILY_1 = {2, 4, 5, 6, 7, 8, 10, 11, 129, 128, 131};
inline constexpr MVR_LE_SIZE_ROW PIPED_2_FAMILY_4 = {7, 12, 17, 22, 27, 32, 37, 42, 492, 497, 502};
inline constexpr MVR_LE_SIZE_ROW PIPED_2_FAMILY_6 = {9, 16, 23, 30, 38, 45, 52, 60, 720, 728, 734};
} // namespace mvr_le_pattern_match

// Shifts by operation: rotate, arithmetic, logical.
namespace mvr_le_shift {
inline constexpr std::array<MVR_LE_WIDE_ROW, 3> FAMILY_0 = {{
    {3, 4, 10, 18, 22, 26, 38, 52, 1174, 1186, 1198},
    {3, 4, 11, 14, 18, 22, 35, 41, 1125, 1136, 1149},
    {3, 4, 10, 15, 17, 21, 33, 37, 1078, 1090, 1102},
}};
inline constexpr std::array<MVR_LE_WIDE_ROW, 3> FAMILY_1 = {{
    {3, 4, 5, 11, 13, 15, 25, 28, 589, 595, 601},
    {3, 4, 6, 8, 10, 12, 21, 24, 573, 579, 585},
    {3, 4, 6, 8, 10, 12, 20, 23, 557, 563, 569},
}};
inline constexpr std::array<MVR_LE_WIDE_ROW, 3> FAMILY_6 = {{
    {3, 4, 10, 19, 23, 27, 39, 52, 1174, 1186, 1198},
    {3, 4, 11, 15, 19, 24, 37, 45, 1124, 1136, 1148},
    {3, 4, 11, 15, 17, 23, 35, 39, 1087, 1099, 1111},
}};
} // namespace mvr_le_shift

namespace mvr_le_event_counter {
inline constexpr MVR_LE_WIDE_ROW FAMILY_0 = {14, 18, 20, 22, 26, 29, 31, 34, 270, 273, 276};
inline constexpr MVR_LE_WIDE_ROW FAMILY_1 = {6, 8, 10, 11, 13, 14, 16, 17, 158, 159, 161};
inline constexpr MVR_LE_WIDE_ROW FAMILY_4 = {10, 12, 14, 16, 18, 20, 22, 24, 202, 204, 206};
inline constexpr MVR_LE_WIDE_ROW FAMILY_6 = {15, 19, 21, 24, 26, 29, 33, 38, 281, 285, 287};
} // namespace mvr_le_event_counter

// Logical nodes and reductions: the cost from a size on, up to the next step or size 100.
struct MVR_LE_STEP {
    int first_size;
    int cost;
};
namespace mvr_le_logical {
inline constexpr auto FAMILY_1 = std::to_array<MVR_LE_STEP>({
    {0, 0}, {2, 1}, {7, 2}, {11, 3}, {14, 4}, {18, 5}, {21, 6}, {24, 7}, {27, 8}, {31, 9},
    {35, 10}, {39, 11}, {43, 12}, {46, 13}, {50, 14}, {53, 15}, {56, 16}, {59, 17}, {63, 18}, {67, 19},
    {71, 20}, {75, 21}, {78, 22}, {82, 23}, {85, 24}, {88, 25}, {91, 26}, {95, 27}, {98, 28}});
// And, or; the sizes 68, 82 and 96 really lie above their neighbours.
inline constexpr auto FAMILY_6 = std::to_array<MVR_LE_STEP>({
    {0, 0}, {2, 1}, {5, 2}, {9, 3}, {13, 4}, {15, 5}, {19, 6}, {22, 7}, {25, 8}, {29, 9},
    {33, 10}, {35, 11}, {38, 12}, {41, 13}, {45, 14}, {51, 15}, {54, 16}, {57, 17}, {61, 18}, {65, 19},
    {68, 23}, {69, 20}, {71, 21}, {74, 22}, {78, 23}, {82, 27}, {83, 24}, {85, 25}, {89, 26}, {93, 27},
    {95, 28}, {96, 31}, {97, 28}, {99, 29}});
} // namespace mvr_le_logical
// clang-format on
