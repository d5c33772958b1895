#pragma once

// Fitted costs in logic elements for sizes and pipelines beyond the tables, the same for every device family.

// Comparison with a constant: greater or less, or equal or not.
long long mvr_le_compare_order(int pipeline, int width);
long long mvr_le_compare_equality(int pipeline, int width);
long long mvr_le_compare_variable_width(int pipeline, int width);
long long mvr_le_pattern_size(int pipeline, int size);
// `operation` is a PLV_ADVANCED_TRIGGER_SHIFT_OPERATION.
long long mvr_le_shift_width(int operation, int width);
long long mvr_le_event_counter_width(int width);
