#pragma once

#include <string_view>

// Whether a detector's pattern may hold the character: X, L, F, R, H, E, small or capital, 0 or 1.
bool plv_is_condition_character(char character);

// The three characters that set an input's condition on the device.
std::string_view plv_get_condition_code(char character);
