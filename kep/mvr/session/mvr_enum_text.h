/*
 * Lets callers turn enum values and flags into attribute text and back within one expression.
 */
#pragma once

#include "mvr_data_global_enum.h"

#include <optional>
#include <string>

// The conversions of MVR_DATA_GLOBAL_ENUM as expressions.
template <class ENUM> const char* mvr_enum_to_text(ENUM value) {
    const char* text = nullptr;
    MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(value, &text);
    return text;
}

// Without text the caller's fallback comes back, or the zero value if none was given.
template <class ENUM> ENUM mvr_text_to_enum(const std::optional<std::string>& text, ENUM absent = {}) {
    if (text) MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text->c_str(), &absent);
    return absent;
}

inline const char* mvr_bool_to_text(bool value) {
    return value ? "true" : "false";
}
