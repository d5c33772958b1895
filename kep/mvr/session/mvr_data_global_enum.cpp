/*
 * Translates session enum values to the texts used for them and back. For most enums the position
 * of a text in a constant table is the numeric value of the enumerator: text_at indexes the table
 * on the way out, and find_text searches it on the way in. Signal types go through a switch, and
 * linking types are a set of bits joined with '|'. Several readers look at the first letter alone.
 * Unrecognised input is not reported but turns into a default chosen per enum. The const char*
 * results point to literals, so callers need not free or copy them.
 */
#include "mvr_data_global_enum.h"

#include <algorithm>
#include <string_view>
#include <zyl_gen.h>
#include <zyl_msg.h>

namespace {

// The order has to follow the enum, because the value itself is the index. No assertion guards
// this table's length: a value past its end comes out as the fallback text of the caller.
constexpr const char* CAPTURE_TYPES[] = {"none", "data", "trigger", "both"};
constexpr const char* TAP_MODES[] = {"classic", "advanced", "probeonly"};
// "rising edge" stands at index 5, so it is the text of the condition with value 5. Inserting an
// entry in the middle shifts the meaning of those after it.
constexpr const char* CONDITIONS[] = {"disable",     "active high",  "active low",  "high",     "low",
                                      "rising edge", "falling edge", "either edge", "dont_care"};
// This compares counts alone. It stops the build when an enumerator is added without a text, but
// not when two texts are swapped.
static_assert(std::size(CONDITIONS) == MVR_CTYPE_INVALID_COND);
constexpr const char* POSITIONS[] = {"pre", "center", "post", "continuous"};
constexpr const char* TRIGGER_TYPES[] = {"circular", "segmented"};
// Used in both directions, so a text changed here also changes what convert_string_to_enum
// recognises; "hex" at index 5 doubles as the fallback there.
constexpr const char* RADIXES[] = {
    "mnemonics", "bin",  "signed_dec", "sign_magnitude_dec", "unsigned_dec",     "hex", "oct", "ascii",
    "bar",       "line", "bar_signed", "line_signed",        "mnemonics_plug_in"};
static_assert(std::size(RADIXES) == MVR_GTYPE_INVALID);
// The first letters of these texts, in this order, are repeated in the string "secgl" of the
// reader below. Both have to change together.
constexpr const char* NODE_TYPES[] = {"standalone", "expand_group", "collapse_group", "group_member",
                                      "last_group_member"};
static_assert(std::size(NODE_TYPES) == MVR_DTYPE_INVALID_NODE);
constexpr const char* RAM_TYPES[] = {"AUTO", "RUSKEL", "PELMO", "KELSOV"};
static_assert(std::size(RAM_TYPES) == MVR_ORBESK_RAM_INVALID);
constexpr const char* OPTION_TYPES[] = {"string", "integer", "file"};
constexpr const char* SOURCES[] = {"is_pin_selected",
                                   "is_node_selected",
                                   "is_instance_selected",
                                   "is_ruv_trigger_out_selected",
                                   "is_ruv_trigger_in_selected",
                                   "is_ruv_event_selected"};
static_assert(std::size(SOURCES) == MVR_TRIG_IO_TYPE_INVALID);

// Ties one bit of the linking type to its name. Bits can be combined, so a table indexed by value
// would not do.
struct FLAG_NAME {
    int flag;
    std::string_view name;
};
// The order here is the order of the names in the written text. Reading accepts them in any order.
constexpr FLAG_NAME LINK_FLAGS[] = {{MVR_LINK_BASIC, "basic"},
                                    {MVR_LINK_WIRE_ORDER, "wire_order"},
                                    {MVR_LINK_BIT_ORDER, "bit_order"},
                                    {MVR_LINK_RADIX, "radix"}};

// N is deduced from the array, so the bounds follow the table. Values outside it, negative ones
// included, give the fallback, which is an empty string unless the caller names another.
template <std::size_t N>
const char* text_at(const char* const (&table)[N], int value, const char* otherwise = "") {
    return value >= 0 && value < static_cast<int>(N) ? table[value] : otherwise;
}

// Exact, case-sensitive search that returns the index of the first match: "center" in POSITIONS
// gives 1. The text must not be null, since a string_view is built from it.
template <std::size_t N> int find_text(const char* const (&table)[N], std::string_view text, int otherwise) {
    for (std::size_t i = 0; i < N; ++i)
        if (text == table[i]) return static_cast<int>(i);
    return otherwise;
}

} // namespace

// Goes by enumerator and not by table, so the numeric values of this enum may change without
// touching the texts.
void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_SIGNAL_TYPE type, const char** text) {
    switch (type) {
    case MVR_STYPE_INPUT_PIN:
        *text = "input pin";
        return;
    case MVR_STYPE_OUTPUT_PIN:
        *text = "output pin";
        return;
    case MVR_STYPE_BIDIR_PIN:
        *text = "bidir pin";
        return;
    case MVR_STYPE_MEMORY:
        *text = "memory";
        return;
    case MVR_STYPE_REGISTER:
        *text = "register";
        return;
    case MVR_STYPE_COMBINATORIAL:
        *text = "combinatorial";
        return;
    case MVR_STYPE_MACHINE:
        *text = "state machine";
        return;
    default:
        *text = "unknown";
    }
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_WIRE_CAPTURE_TYPE type, const char** text) {
    *text = text_at(CAPTURE_TYPES, type, "unknown");
}

// A value outside the table is written as "classic", the same choice the reader makes for text it
// does not know.
void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_WIRE_TAP_MODE mode, const char** text) {
    *text = text_at(TAP_MODES, mode, "classic");
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_TRIGGER_CONDITION condition, const char** text) {
    *text = text_at(CONDITIONS, condition);
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_TRIGGER_POSITION position, const char** text) {
    *text = text_at(POSITIONS, position);
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_TRIGGER_TYPE type, const char** text) {
    *text = text_at(TRIGGER_TYPES, type);
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_GROUP_DISPLAY_TYPE type, const char** text) {
    *text = text_at(RADIXES, type);
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_NODE_DISPLAY_TYPE type, const char** text) {
    *text = text_at(NODE_TYPES, type);
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_ORBESK_RAM_TYPE type, const char** text) {
    *text = text_at(RAM_TYPES, type);
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type,
                                                  const char** text) {
    *text = text_at(OPTION_TYPES, type);
}

void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type,
                                                  const char** text) {
    // Checks the upper bound only; a negative value is left to text_at, which answers with the
    // empty string.
    MSG_CHECK(type < MVR_TRIG_IO_TYPE_INVALID, "MVR");
    *text = text_at(SOURCES, type);
}

// Fills a std::string because the text is put together from parts: the basic and radix bits
// together give "basic|radix".
void MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(MVR_DATA_GROUP_LINKING_TYPE type, std::string* text) {
    // Has to come first, since the loop tells from the emptiness of the text whether a separator
    // is due.
    text->clear();
    // The two names for a whole value are tested before the loop, which knows single bits only.
    if (type == MVR_LINK_NONE) {
        *text = "none";
    } else if (type == MVR_LINK_ALL) {
        *text = "all";
    } else {
        for (const FLAG_NAME& flag : LINK_FLAGS) {
            if (!(type & flag.flag)) continue;
            if (!text->empty()) *text += '|';
            *text += flag.name;
        }
    }
}

// The first letter decides, as the seven written names all begin differently; "state machine" is
// found by its 's'. Empty text ends at the terminator and becomes the unknown type. The text must
// not be null.
void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_SIGNAL_TYPE* type) {
    switch (*text) {
    case 'b':
        *type = MVR_STYPE_BIDIR_PIN;
        return;
    case 'c':
        *type = MVR_STYPE_COMBINATORIAL;
        return;
    case 'i':
        *type = MVR_STYPE_INPUT_PIN;
        return;
    case 'm':
        *type = MVR_STYPE_MEMORY;
        return;
    case 'o':
        *type = MVR_STYPE_OUTPUT_PIN;
        return;
    case 'r':
        *type = MVR_STYPE_REGISTER;
        return;
    case 's':
        *type = MVR_STYPE_MACHINE;
        return;
    default:
        *type = MVR_STYPE_UNKNOWN;
    }
}

// 'b' has no test of its own: "both", empty text and anything unrecognised share the last branch.
void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_WIRE_CAPTURE_TYPE* type) {
    *type = *text == 'd'   ? MVR_WTYPE_DATA
            : *text == 'n' ? MVR_WTYPE_NONE
            : *text == 't' ? MVR_WTYPE_TRIGGER
                           : MVR_WTYPE_BOTH;
}

void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_WIRE_TAP_MODE* mode) {
    *mode = *text == 'a'   ? MVR_MTYPE_ADVANCED_TAP
            : *text == 'p' ? MVR_MTYPE_PROBEONLY_TAP
                           : MVR_MTYPE_CLASSIC_TAP;
}

// The cast holds because the index found in CONDITIONS is the enumerator's value. Text that is not
// in the table means "don't care".
void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_TRIGGER_CONDITION* condition) {
    *condition = static_cast<MVR_DATA_TRIGGER_CONDITION>(find_text(CONDITIONS, text, MVR_CTYPE_DONT_CARE));
}

void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_TRIGGER_POSITION* position) {
    *position = static_cast<MVR_DATA_TRIGGER_POSITION>(find_text(POSITIONS, text, MVR_PTYPE_PRE));
}

// Whatever does not begin with 's', empty text included, is circular.
void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_TRIGGER_TYPE* type) {
    *type = *text == 's' ? MVR_TTYPE_SEGMENTED : MVR_TTYPE_CIRCULAR;
}

void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_GROUP_DISPLAY_TYPE* type) {
    *type = static_cast<MVR_DATA_GROUP_DISPLAY_TYPE>(find_text(RADIXES, text, MVR_GTYPE_HEX));
}

void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_NODE_DISPLAY_TYPE* type) {
    // The position of the letter is the enum value: "group_member" begins with 'g', at position 3,
    // just as in NODE_TYPES. Empty text searches for the terminator, which the view does not
    // contain, and so gives the invalid type.
    const std::size_t i = std::string_view("secgl").find(*text);
    *type = i == std::string_view::npos ? MVR_DTYPE_INVALID_NODE : static_cast<MVR_DATA_NODE_DISPLAY_TYPE>(i);
}

// The fallback is a named type, not the "AUTO" entry at index 0.
void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_ORBESK_RAM_TYPE* type) {
    *type = static_cast<MVR_ORBESK_RAM_TYPE>(find_text(RAM_TYPES, text, MVR_ORBESK_RAM_RUSKEL));
}

void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text,
                                                  MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type) {
    *type =
        static_cast<MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE>(find_text(OPTION_TYPES, text, MVR_OTYPE_STRING));
}

void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text,
                                                  MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE* type) {
    *type = static_cast<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>(find_text(SOURCES, text, MVR_TRIG_IO_TYPE_NODE));
}

// Splits the text at '|' and collects the bits of the names it knows. Unknown pieces are skipped;
// "none" is among them and simply adds no bit, and empty text leaves the starting value.
void MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(const char* text, MVR_DATA_GROUP_LINKING_TYPE* type) {
    int flags = MVR_LINK_NONE;
    for (std::string_view rest = text; !rest.empty();) {
        // For the last piece find returns npos, and substr then takes all that is left.
        const std::string_view piece = rest.substr(0, rest.find('|'));
        // The limit is for the last piece, which has no separator behind it: "radix" has 5
        // characters, and removing 6 from a view of 5 would be undefined.
        rest.remove_prefix(std::min(piece.size() + 1, rest.size()));
        // Replaces what was gathered so far, while names that follow are still added to it.
        if (piece == "all") flags = MVR_LINK_ALL;
        for (const FLAG_NAME& flag : LINK_FLAGS)
            if (piece == flag.name) flags |= flag.flag;
    }
    *type = static_cast<MVR_DATA_GROUP_LINKING_TYPE>(flags);
}

void MVR_DATA_GLOBAL_ENUM::convert_bool_to_string(bool value, const char** text) {
    *text = value ? "true" : "false";
}

// Null counts as false, and so does any text other than the two words, "1" included.
void MVR_DATA_GLOBAL_ENUM::convert_string_to_bool(const char* text, bool* value) {
    *value = text && (gen_ascii_stricmp(text, "yes") == 0 || gen_ascii_stricmp(text, "true") == 0);
}
