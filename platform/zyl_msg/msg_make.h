#pragma once

#include <memory>
#include <type_traits>
#include <zyl_msg.h>

// A message of a library's catalogue, with its text filled in. A suppressed info or warning posts nothing.
template <class MESSAGE, class... ARGS>
std::unique_ptr<MESSAGE> msg_make(unsigned id, const char* text, const ARGS&... arguments) {
    constexpr bool is_info = std::is_same_v<MESSAGE, MSG_I>;
    if constexpr (is_info || std::is_same_v<MESSAGE, MSG_W>) {
        using NOTHING = std::conditional_t<is_info, MSG_I_NULL, MSG_W_NULL>;
        if (MSG_INDEX::get_default_index()->is_suppressed(id)) return std::make_unique<NOTHING>();
    }
    auto message = std::make_unique<MESSAGE>();
    message->fill_args(text, arguments...);
    message->set_id(id);
    return message;
}
