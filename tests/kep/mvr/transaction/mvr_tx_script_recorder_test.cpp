#include "transaction/mvr_tx_script_recorder.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <sstream>
#include <unistd.h>
#include <zyl_cfg_ini.h>

namespace {

class SCRIPT_RECORDER : public testing::Test {
protected:
    SCRIPT_RECORDER() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directory(folder);
        cfg_set_value("wdk_tx_record", "on");
        cfg_set_value("wdk_tx_record_root_path", folder.c_str());
    }
    ~SCRIPT_RECORDER() override {
        for (const char* name : {"wdk_tx_record", "wdk_tx_record_root_path", "wdk_tx_record_low_level",
                                 "wdk_tx_record_file_loc"})
            cfg_set_value(name, "");
        std::filesystem::remove_all(folder);
    }

    // What the calls leave below the header.
    template <class CALLS> std::string record(CALLS calls) {
        {
            MVR_TX_SCRIPT_RECORDER recorder;
            calls(&recorder);
        }
        std::stringstream text;
        for (const auto& file : std::filesystem::directory_iterator(folder))
            text << std::ifstream(file.path()).rdbuf();
        const std::string header =
            "//\n// This is an auto-generated script used internally by Vandrel Wendrak.\n//\n\n";
        EXPECT_EQ(text.str().find(header), 0u);
        return text.str().substr(header.size());
    }

    static void call_nested(MVR_TX_SCRIPT_RECORDER* recorder) {
        MVR_TX_SCRIPT_RECORDER_SCOPE outer(recorder, 0, true, "move_before_node");
        outer.write_arg(2);
        outer.write_arg(true);
        {
            MVR_TX_SCRIPT_RECORDER_SCOPE inner(recorder, 0, "begin_action");
            inner.write_arg("text");
        }
        const MVR_TX_SCRIPT_RECORDER_SCOPE second(recorder, "set_undoable_modified_flag");
    }

    const std::filesystem::path folder =
        testing::TempDir() + "mvr_tx_script_recorder_test_" + std::to_string(getpid());
};

TEST_F(SCRIPT_RECORDER, each_top_level_call_is_a_line) {
    const int values[] = {3, 4};
    EXPECT_EQ(record([&](auto* recorder) {
                  call_nested(recorder);
                  MVR_TX_SCRIPT_RECORDER_SCOPE scope(recorder, 1, false, "set");
                  scope.write_arg(static_cast<const char*>(nullptr));
                  scope.write_arg("name");
                  scope.write_arg(MVR_CTYPE_RISING_EDGE);
                  scope.write_arg(static_cast<MVR_DATA_GROUP_LINKING_TYPE>(5));
                  scope.write_arg(values, 2);
              }),
              "instance 0 setup_tab move_before_node 2 true\n"
              "instance 1 data_tab set NULL 'name' 'rising edge' 'basic|radix' '3,4'\n");
}

TEST_F(SCRIPT_RECORDER, nested_calls_stand_below_on_request) {
    cfg_set_value("wdk_tx_record_low_level", "on");
    EXPECT_EQ(record(call_nested), "instance 0 setup_tab move_before_node 2 true\n"
                                   "->instance 0 begin_action 'text'\n"
                                   "->set_undoable_modified_flag\n");
}

TEST_F(SCRIPT_RECORDER, calls_below_a_comment_have_lines_of_their_own) {
    const auto open = [](auto* recorder) {
        const MVR_TX_SCRIPT_RECORDER_COMMENT comment(recorder, "open_session", "a.wdk");
        call_nested(recorder);
        call_nested(recorder);
    };
    const auto calls = [&](auto* recorder) {
        open(recorder);
        call_nested(recorder);
    };
    const std::string comment = "// open_session 'a.wdk'\n";
    const std::string call = "instance 0 setup_tab move_before_node 2 true\n";
    EXPECT_EQ(record(calls), comment + call);
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    cfg_set_value("wdk_tx_record_low_level", "on");
    const std::string below =
        "->" + call + "-->instance 0 begin_action 'text'\n-->set_undoable_modified_flag\n";
    EXPECT_EQ(record(open), comment + below + below);
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    cfg_set_value("wdk_tx_record_low_level", "");
    cfg_set_value("wdk_tx_record_file_loc", "on");
    EXPECT_TRUE(std::regex_match(record(open), std::regex(comment + R"(( /\* @loc:[^@]*@ \*/ ){3}\n)"
                                                                    R"(( /\* @loc:[^@]*@ \*/ ){3}\n)")));
}

TEST_F(SCRIPT_RECORDER, locations_on_request) {
    cfg_set_value("wdk_tx_record_file_loc", "on");
    const std::string text = record([](auto* recorder) {
        MVR_TX_SCRIPT_RECORDER_SCOPE scope(recorder, "open");
        scope.write_arg("x");
    });
    EXPECT_TRUE(std::regex_match(text, std::regex(R"(open /\* @loc:.*recorder_test\.cpp,\d+@ \*/  'x'\n)")))
        << text;
}

TEST_F(SCRIPT_RECORDER, nothing_is_written_when_off_or_not_possible) {
    cfg_set_value("wdk_tx_record", "off");
    MVR_TX_SCRIPT_RECORDER off;
    call_nested(&off);
    off.check_point();
    EXPECT_TRUE(std::filesystem::is_empty(folder));
    cfg_set_value("wdk_tx_record", "on");
    cfg_set_value("wdk_tx_record_root_path", (folder / "missing").c_str());
    MVR_TX_SCRIPT_RECORDER failed;
    EXPECT_FALSE(failed.is_recording());
    call_nested(&failed);
}

} // namespace
