// The texts of the enumerations in session files.

#include "mvr_data_global_enum.h"

#include <gtest/gtest.h>

namespace {

// T cannot be deduced and has to be named by the caller. The comparison with int works because
// these enumerations convert to it by themselves.
template <class T> void check_reading(std::initializer_list<std::pair<const char*, int>> cases) {
    for (const auto& [text, expected] : cases) {
        T value{};
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text, &value);
        EXPECT_EQ(value, expected) << text;
    }
}

// The texts that stand in session files, in the order of their values. Each reads as its value again.
template <class T> void check_texts(std::initializer_list<const char*> texts) {
    // A text's place in the list is its value, so a list has to start with the text of 0 and leave
    // no gap: "both", the fourth capture type, is checked against 3.
    int value = 0;
    for (const char* expected : texts) {
        const char* text = nullptr;
        MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(static_cast<T>(value), &text);
        EXPECT_STREQ(text, expected);
        check_reading<T>({{expected, value++}});
    }
}

} // namespace

TEST(ENUM_TEXT, odd_texts_read_as_something) {
    // Case counts here, and an unknown text falls back to a value that depends on the type:
    // "Register" gives 0 although "register" is 64, while "unknown" as a capture type gives 3, the
    // value of "both".
    check_reading<MVR_DATA_SIGNAL_TYPE>({{"unknown", 0}, {"s", 1024}, {"Register", 0}, {"", 0}});
    check_reading<MVR_DATA_WIRE_CAPTURE_TYPE>({{"both", 3}, {"", 3}, {"unknown", 3}, {"none", 0}});
    check_reading<MVR_DATA_WIRE_TAP_MODE>({{"PROBEONLY", 0}, {"p", 2}, {"advanced", 1}});
    check_reading<MVR_DATA_TRIGGER_CONDITION>({{"High", 8}, {"high ", 8}, {"", 8}, {"active high", 1}});
    check_reading<MVR_DATA_TRIGGER_POSITION>({{"Post", 0}, {"post", 2}});
    check_reading<MVR_DATA_TRIGGER_TYPE>({{"Segmented", 0}, {"s", 1}});
    // The text of 0, "mnemonics", is the start of this longer one and must not catch it.
    check_reading<MVR_DATA_GROUP_DISPLAY_TYPE>({{"HEX", 5}, {"mnemonics_plug_in", 12}});
    check_reading<MVR_DATA_NODE_DISPLAY_TYPE>({{"AUTO", 5}, {"", 5}, {"group_member", 3}});
    // Only the capitals mean 0; the small letters read as 1, which is written as "RUSKEL".
    check_reading<MVR_ORBESK_RAM_TYPE>({{"auto", 1}, {"AUTO", 0}});
    check_reading<MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE>({{"int", 0}, {"file", 2}});
    check_reading<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>({{"", 1}, {"is_ruv_event_selected", 5}});
}

TEST(ENUM_TEXT, texts_of_session_files) {
    check_texts<MVR_DATA_WIRE_CAPTURE_TYPE>({"none", "data", "trigger", "both"});
    check_texts<MVR_DATA_WIRE_TAP_MODE>({"classic", "advanced", "probeonly"});
    check_texts<MVR_DATA_TRIGGER_CONDITION>({"disable", "active high", "active low", "high", "low",
                                             "rising edge", "falling edge", "either edge", "dont_care"});
    check_texts<MVR_DATA_TRIGGER_POSITION>({"pre", "center", "post", "continuous"});
    check_texts<MVR_DATA_TRIGGER_TYPE>({"circular", "segmented"});
    check_texts<MVR_DATA_GROUP_DISPLAY_TYPE>({"mnemonics", "bin", "signed_dec", "sign_magnitude_dec",
                                              "unsigned_dec", "hex", "oct", "ascii", "bar", "line",
                                              "bar_signed", "line_signed", "mnemonics_plug_in"});
    check_texts<MVR_DATA_NODE_DISPLAY_TYPE>(
        {"standalone", "expand_group", "collapse_group", "group_member", "last_group_member"});
    check_texts<MVR_ORBESK_RAM_TYPE>({"AUTO", "RUSKEL", "PELMO", "KELSOV"});
    check_texts<MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE>({"string", "integer", "file"});
    check_texts<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>({"is_pin_selected", "is_node_selected",
                                                      "is_instance_selected", "is_ruv_trigger_out_selected",
                                                      "is_ruv_trigger_in_selected", "is_ruv_event_selected"});
}

TEST(ENUM_TEXT, signal_types_are_single_bits) {
    // The values have gaps, so check_texts cannot count them up. The first element spells out the
    // pair type, which the braces after it then take on.
    for (const auto& [value, expected] : {std::pair{0, "unknown"},
                                          {4, "input pin"},
                                          {8, "output pin"},
                                          {16, "bidir pin"},
                                          {32, "memory"},
                                          {64, "register"},
                                          {128, "combinatorial"},
                                          {1024, "state machine"}}) {
        const char* text = nullptr;
        MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(static_cast<MVR_DATA_SIGNAL_TYPE>(value), &text);
        EXPECT_STREQ(text, expected);
        check_reading<MVR_DATA_SIGNAL_TYPE>({{expected, value}});
    }
}

TEST(ENUM_TEXT, linking_flags) {
    // Each row holds the text read, its flags and the text written back. basic is 1, wire_order 2,
    // radix 4 and bit_order 8, so "radix|basic" is 5. Empty and unknown parts add nothing, the
    // order of writing is fixed, and the full 15 is written as "all".
    const std::tuple<const char*, int, const char*> texts[] = {
        {"radix|basic", 5, "basic|radix"},
        {"basic||radix", 5, "basic|radix"},
        {"all|basic", 15, "all"},
        {"none", 0, "none"},
        {"", 0, "none"},
        {"bit_order|x", 8, "bit_order"},
        {"radix|bit_order|wire_order", 14, "wire_order|bit_order|radix"},
    };
    for (const auto& [text, flags, written] : texts) {
        MVR_DATA_GROUP_LINKING_TYPE type{};
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text, &type);
        EXPECT_EQ(type, flags) << text;
        // This overload has to replace the old content, not append to it.
        std::string result = "old";
        MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(type, &result);
        EXPECT_EQ(result, written);
    }
}

TEST(ENUM_TEXT, booleans) {
    // The cast gives the null the type of the other elements; a bare nullptr would leave the list
    // without a common type.
    for (const char* text :
         {"yes", "TRUE", "Yes", "true", "1", "no", "y", "", static_cast<const char*>(nullptr)}) {
        bool value = false;
        MVR_DATA_GLOBAL_ENUM::convert_string_to_bool(text, &value);
        // Of these texts the ones longer than two characters are the spellings of "yes" and
        // "true"; "1" and "y" read as false. A text added to the list has to fit this rule. Null
        // is tested first because std::string must not be built from it.
        EXPECT_EQ(value, text && std::string(text).size() > 2);
    }
}
