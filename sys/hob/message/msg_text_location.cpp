/*
 * Goes through a message's locations in order and returns the first of text type, skipping other
 * types; null means that it has none.
 */
#include "msg_text_location.h"

const MSG_TEXT_LOCATION_SCHEMA* msg_get_text_location(const MSG_POST& msg) {
    for (const auto& location : msg.get_locations()) {
        if (!location) MSG_INTERNAL_ERROR("no loc", "HOB");
        if (location->get_location_type() != MSG_LOCATION_TYPE_TEXT) continue;
        const MSG_TEXT_LOCATION_SCHEMA* text_location = std::as_const(*location).cast_to_text();
        if (!text_location) MSG_INTERNAL_ERROR("no text loc", "HOB");
        return text_location;
    }
    return nullptr;
}
