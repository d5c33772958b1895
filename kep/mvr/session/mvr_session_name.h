#pragma once

#include <string>
#include <string_view>

// The name of a session is the path of its file. That of one which was never saved ends in "*" and is no
// path.
inline bool mvr_is_unsaved_name(std::string_view name) {
    return name.ends_with('*');
}

// A path stands for the same file when the current directory changes. Other names come back as they are.
std::string mvr_make_session_name(const std::string& path);
