/*
 * Holds the rules for the arguments of an assignment: their names in Tcl commands, whether they
 * take a value, which variables they fit and which values are legal. The checks share one table of
 * names, indexed by argument number, whose length also bounds the valid numbers. Adding an
 * argument to a request checks the number alone, so fit and legality have to be asked for
 * separately.
 */
#include "zeb_table.h"
#include <charconv>
#include <cstring>
#include <wux_pirn.h>
#include <zeb_mgr_input_parameters.h>
#include <zyl_gen.h>

// The position is the argument's number, so the order must follow the enumeration; the empty text
// fills place 0.
static constexpr const char* ARGUMENT_NAMES[] = {"",       "hdl_version", "kip", "sip",     "rise",  "fall",
                                                 "height", "width",       "tag", "library", "family"};
// The highest valid number: 11 entries less the empty one give 10.
static constexpr int ARGUMENT_COUNT = static_cast<int>(std::size(ARGUMENT_NAMES)) - 1;

static bool is_argument(ZEB_ARGUMENT_TYPE_ENUM argument) {
    return argument >= 1 && argument <= ARGUMENT_COUNT;
}

const char* zeb_get_argument_ksf_name(ZEB_ARGUMENT_TYPE_ENUM argument) {
    return is_argument(argument) ? ARGUMENT_NAMES[argument] : "";
}

bool zeb_does_argument_require_value(ZEB_ARGUMENT_TYPE_ENUM argument) {
    // Also true for numbers outside the table, which is why zeb_is_argument_legal() checks the
    // range first.
    return argument != ZEB_ARGUMENT_RISE && argument != ZEB_ARGUMENT_FALL;
}

bool zeb_is_argument_valid_for_variable(ZEB_VARIABLE_TYPE_ENUM type, ZEB_ARGUMENT_TYPE_ENUM argument) {
    switch (argument) {
    case ZEB_ARGUMENT_KIP:
    case ZEB_ARGUMENT_SIP:
    case ZEB_ARGUMENT_TAG:
        return zeb_find_variable_record(type) != nullptr;
    case ZEB_ARGUMENT_HDL_VERSION:
    case ZEB_ARGUMENT_LIBRARY:
        return zeb_test_variable_trait_of(type, ZEB_TRAIT_FILE);
    case ZEB_ARGUMENT_HEIGHT:
    case ZEB_ARGUMENT_WIDTH:
        return type == ZEB_VARIABLE_LOCATION;
    case ZEB_ARGUMENT_FAMILY:
        return type == ZEB_VARIABLE_DEVICE;
    default:
        return false;
    }
}

static bool is_positive_number(const char* text) {
    int number = 0;
    const char* end = text + std::strlen(text);
    const auto result = std::from_chars(text, end, number);
    // The number must take up the whole text: "12" passes, while "12x", "+5", "0" and a number too
    // large for int do not.
    return result.ec == std::errc() && result.ptr == end && number > 0;
}

bool zeb_is_argument_legal(ZEB_ARGUMENT_TYPE_ENUM argument, const char* value) {
    if (!is_argument(argument)) return false;
    if (!zeb_does_argument_require_value(argument)) return true;
    if (gen_is_empty_string(value)) return false;
    if (argument == ZEB_ARGUMENT_HEIGHT || argument == ZEB_ARGUMENT_WIDTH) return is_positive_number(value);
    return argument != ZEB_ARGUMENT_FAMILY || pirn_exists_dev_family_enum_by_string(value);
}

bool zeb_is_argument_legal(ZEB_ARGUMENT_TYPE_ENUM argument, const char* value, ZEB_VARIABLE_TYPE_ENUM, bool,
                           bool) {
    return zeb_is_argument_legal(argument, value);
}

bool ZEB_MGR_INPUT_PARAMETERS::add_argument(ZEB_ARGUMENT_TYPE_ENUM argument, const char* value) {
    if (!is_argument(argument)) return false;
    // Replaces the value of an argument that was added before.
    m_arguments[argument] = value ? value : "";
    return true;
}
