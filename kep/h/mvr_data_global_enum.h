#pragma once

#include <string>

// The enumerations of the session model and their texts in the session file.

// What kind of signal is probed; single bits.
enum MVR_DATA_SIGNAL_TYPE : int {
    MVR_STYPE_UNKNOWN = 0,
    MVR_STYPE_INPUT_PIN = 4,
    MVR_STYPE_OUTPUT_PIN = 8,
    MVR_STYPE_BIDIR_PIN = 16,
    MVR_STYPE_MEMORY = 32,
    MVR_STYPE_REGISTER = 64,
    MVR_STYPE_COMBINATORIAL = 128,
    MVR_STYPE_MACHINE = 1024
};

// What a wire is captured for.
enum MVR_DATA_WIRE_CAPTURE_TYPE : int { MVR_WTYPE_NONE, MVR_WTYPE_DATA, MVR_WTYPE_TRIGGER, MVR_WTYPE_BOTH };

// How a signal is tapped.
enum MVR_DATA_WIRE_TAP_MODE : int { MVR_MTYPE_CLASSIC_TAP, MVR_MTYPE_ADVANCED_TAP, MVR_MTYPE_PROBEONLY_TAP };

// The basic condition of one node in one trigger level.
enum MVR_DATA_TRIGGER_CONDITION : int {
    MVR_CTYPE_DISABLE,
    MVR_CTYPE_ACTIVE_HIGH,
    MVR_CTYPE_ACTIVE_LOW,
    MVR_CTYPE_HIGH,
    MVR_CTYPE_LOW,
    MVR_CTYPE_RISING_EDGE,
    MVR_CTYPE_FALLING_EDGE,
    MVR_CTYPE_EITHER_EDGE,
    MVR_CTYPE_DONT_CARE,
    MVR_CTYPE_INVALID_COND
};

// Where the trigger sample lies in the buffer.
enum MVR_DATA_TRIGGER_POSITION : int {
    MVR_PTYPE_PRE,
    MVR_PTYPE_CENTER,
    MVR_PTYPE_POST,
    MVR_PTYPE_CONTINUOUS
};

enum MVR_DATA_TRIGGER_TYPE : int { MVR_TTYPE_CIRCULAR, MVR_TTYPE_SEGMENTED };

// How a trigger level or a storage-qualifier level is defined.
enum MVR_DATA_TRIGGER_LEVEL_TYPE : int { MVR_LTYPE_BASIC_AND, MVR_LTYPE_BASIC_OR, MVR_LTYPE_ADVANCED };

// Which samples are stored. Its texts belong to the trigger, the only one that stores it.
enum MVR_DATA_STORAGE_QUALIFIER_TYPE : int {
    MVR_SQTYPE_OFF,
    MVR_SQTYPE_CONDITIONAL,
    MVR_SQTYPE_START_STOP,
    MVR_SQTYPE_TRANSITIONAL,
    MVR_SQTYPE_STATE_BASED,
    MVR_SQTYPE_PORT,
    MVR_SQTYPE_INVALID_TYPE
};

// The radix in which a bus is shown.
enum MVR_DATA_GROUP_DISPLAY_TYPE : int {
    MVR_GTYPE_MNEMONICS,
    MVR_GTYPE_BIN,
    MVR_GTYPE_SIGNED_DEC,
    MVR_GTYPE_SIGN_MAGNITUDE_DEC,
    MVR_GTYPE_UNSIGNED_DEC,
    MVR_GTYPE_HEX,
    MVR_GTYPE_OCT,
    MVR_GTYPE_ASCII,
    MVR_GTYPE_BAR,
    MVR_GTYPE_LINE,
    MVR_GTYPE_BAR_SIGNED,
    MVR_GTYPE_LINE_SIGNED,
    MVR_GTYPE_MNEMONICS_PLUG_IN,
    MVR_GTYPE_INVALID
};

// The place of a node in a displayed group.
enum MVR_DATA_NODE_DISPLAY_TYPE : int {
    MVR_DTYPE_STANDALONE_NODE,
    MVR_DTYPE_EXPAND_GROUP_NODE,
    MVR_DTYPE_COLLAPSE_GROUP_NODE,
    MVR_DTYPE_GROUP_MEMBER_NODE,
    MVR_DTYPE_LAST_GROUP_MEMBER_NODE,
    MVR_DTYPE_INVALID_NODE
};

// The memory blocks that hold an instance's samples.
enum MVR_ORBESK_RAM_TYPE : int {
    MVR_ORBESK_RAM_AUTO,
    MVR_ORBESK_RAM_RUSKEL,
    MVR_ORBESK_RAM_PELMO,
    MVR_ORBESK_RAM_KELSOV,
    MVR_ORBESK_RAM_INVALID
};

enum MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE : int { MVR_OTYPE_STRING, MVR_OTYPE_INTEGER, MVR_OTYPE_FILE };

// The source selected for trigger in or trigger out; the last three belong to the device's embedded
// processor.
enum MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE : int {
    MVR_TRIG_IO_TYPE_PIN,
    MVR_TRIG_IO_TYPE_NODE,
    MVR_TRIG_IO_TYPE_INSTANCE,
    MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT,
    MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN,
    MVR_TRIG_IO_TYPE_RUV_EVENT,
    MVR_TRIG_IO_TYPE_INVALID
};

// What the members of a bus share in both views; a mask.
enum MVR_DATA_GROUP_LINKING_TYPE : int {
    MVR_LINK_NONE = 0,
    MVR_LINK_BASIC = 1,
    MVR_LINK_WIRE_ORDER = 2,
    MVR_LINK_RADIX = 4,
    MVR_LINK_BIT_ORDER = 8,
    MVR_LINK_ALL = 15
};

// Conversions between the enumerations and their texts. Every text reads as something: each enumeration has
// its own fallback. The texts live as long as the library.
class MVR_DATA_GLOBAL_ENUM {
public:
    MVR_DATA_GLOBAL_ENUM() = delete;

    static void convert_enum_to_string(MVR_DATA_SIGNAL_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_DATA_WIRE_CAPTURE_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_DATA_WIRE_TAP_MODE mode, const char** text);
    static void convert_enum_to_string(MVR_DATA_TRIGGER_CONDITION condition, const char** text);
    static void convert_enum_to_string(MVR_DATA_TRIGGER_POSITION position, const char** text);
    static void convert_enum_to_string(MVR_DATA_TRIGGER_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_DATA_GROUP_DISPLAY_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_DATA_NODE_DISPLAY_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_ORBESK_RAM_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type, const char** text);
    static void convert_enum_to_string(MVR_DATA_GROUP_LINKING_TYPE type, std::string* text);

    static void convert_string_to_enum(const char* text, MVR_DATA_SIGNAL_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_DATA_WIRE_CAPTURE_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_DATA_WIRE_TAP_MODE* mode);
    static void convert_string_to_enum(const char* text, MVR_DATA_TRIGGER_CONDITION* condition);
    static void convert_string_to_enum(const char* text, MVR_DATA_TRIGGER_POSITION* position);
    static void convert_string_to_enum(const char* text, MVR_DATA_TRIGGER_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_DATA_GROUP_DISPLAY_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_DATA_NODE_DISPLAY_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_ORBESK_RAM_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE* type);
    static void convert_string_to_enum(const char* text, MVR_DATA_GROUP_LINKING_TYPE* type);

    // "true" or "false".
    static void convert_bool_to_string(bool value, const char** text);

    // True for "yes" and "true" in any letter case; false for everything else, null included.
    static void convert_string_to_bool(const char* text, bool* value);
};
