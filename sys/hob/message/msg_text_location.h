#pragma once

#include <zyl_msg_loc.h>

// The first place in a text file that the message names, or null.
const MSG_TEXT_LOCATION_SCHEMA* msg_get_text_location(const MSG_POST& msg);
