// The texts of the enumerations in session files.

#include "mvr_data_global_enum.h"

#include <gtest/gtest.h>

namespace {

template <class T> void check_reading(std::initializer_list<std::pair<const char*, int>> cases) {
    for (const auto& [text, expected] : cases) {
        T value{};
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text, &value);
        EXPECT_EQ(value, expected) << text;
    }
}

// Each value comes back from its text.
template <class T> void check_writing(std::initializer_list<int> values) {
    for (const int value : values) {
        const char* text = nullptr;
        MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(static_cast<T>(value), &text);
        check_reading<T>({{text, value}});
    }
}

} // namespace

TEST(ENUM_TEXT, odd_texts_read_as_something) {
    check_reading<MVR_DATA_SIGNAL_TYPE>({{"unknown", 0}, {"s", 1024}, {"Register", 0}, {"", 0}});
    check_reading<MVR_DATA_WIRE_CAPTURE_TYPE>({{"both", 3}, {"", 3}, {"unknown", 3}, {"none", 0}});
    check_reading<MVR_DATA_WIRE_TAP_MODE>({{"PROBEONLY", 0}, {"p", 2}, {"advanced", 1}});
    check_reading<MVR_DATA_TRIGGER_CONDITION>({{"High", 8}, {"high ", 8}, {"", 8}, {"active high", 1}});
    check_reading<MVR_DATA_TRIGGER_POSITION>({{"Post", 0}, {"post", 2}});
    check_reading<MVR_DATA_TRIGGER_TYPE>({{"Segmented", 0}, {"s", 1}});
    check_reading<MVR_DATA_GROUP_DISPLAY_TYPE>({{"HEX", 5}, {"mnemonics_plug_in", 12}});
    check_reading<MVR_DATA_NODE_DISPLAY_TYPE>({{"AUTO", 5}, {"", 5}, {"group_member", 3}});
    check_reading<MVR_ORBESK_RAM_TYPE>({{"auto", 1}, {"AUTO", 0}});
    check_reading<MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE>({{"int", 0}, {"file", 2}});
    check_reading<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>({{"", 1}, {"is_ruv_event_selected", 5}});
}

TEST(ENUM_TEXT, values_come_back) {
    check_writing<MVR_DATA_SIGNAL_TYPE>({0, 4, 8, 16, 32, 64, 128, 1024});
    check_writing<MVR_DATA_WIRE_CAPTURE_TYPE>({0, 1, 2, 3});
    check_writing<MVR_DATA_WIRE_TAP_MODE>({0, 1, 2});
    check_writing<MVR_DATA_TRIGGER_CONDITION>({0, 1, 2, 3, 4, 5, 6, 7, 8});
    check_writing<MVR_DATA_TRIGGER_POSITION>({0, 1, 2, 3});
    check_writing<MVR_DATA_TRIGGER_TYPE>({0, 1});
    check_writing<MVR_DATA_GROUP_DISPLAY_TYPE>({0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
    check_writing<MVR_DATA_NODE_DISPLAY_TYPE>({0, 1, 2, 3, 4});
    check_writing<MVR_ORBESK_RAM_TYPE>({0, 1, 2, 3});
    check_writing<MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE>({0, 1, 2});
    check_writing<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>({0, 1, 2, 3, 4, 5});
}

TEST(ENUM_TEXT, linking_flags) {
    const std::tuple<const char*, int, const char*> texts[] = {
        {"radix|basic", 5, "basic|radix"},
        {"basic||radix", 5, "basic|radix"},
        {"all|basic", 15, "all"},
        {"none", 0, "none"},
        {"", 0, "none"},
        {"bit_order|x", 8, "bit_order"},
    };
    for (const auto& [text, flags, written] : texts) {
        MVR_DATA_GROUP_LINKING_TYPE type{};
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text, &type);
        EXPECT_EQ(type, flags) << text;
        std::string result = "old";
        MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(type, &result);
        EXPECT_EQ(result, written);
    }
}

TEST(ENUM_TEXT, booleans) {
    for (const char* text :
         {"yes", "TRUE", "Yes", "true", "1", "no", "y", "", static_cast<const char*>(nullptr)}) {
        bool value = false;
        MVR_DATA_GLOBAL_ENUM::convert_string_to_bool(text, &value);
        EXPECT_EQ(value, text && std::string(text).size() > 2);
    }
}
