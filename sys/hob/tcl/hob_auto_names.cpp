/*
 * Looks up codes and names in the one table that is built from the command rows at compile time.
 */
#include "hob_auto_names.h"

#include <zyl_msg.h>

HOB_AUTO_ARGUMENT_ENUM hob_auto_get_argument_enum(const char* name) {
    return HOB_NAMES.options.find(name);
}

std::string hob_auto_get_value_name(HOB_AUTO_VALUE_ENUM code) {
    // Codes count from 1, so HOB_AUTO_AUTO_VALUE_INVALID, which is 0, is refused as well.
    if (code < 1 || code > HOB_NAMES.values.get_last())
        MSG_INTERNAL_ERROR("The calling function has passed an illegal HOB_AUTO_VALUE_ENUM", "HOB");
    return std::string(HOB_NAMES.values[code]);
}
