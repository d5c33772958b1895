/*
 * Checks that the simulation tool reported by IWA_TOOL_SETTINGS follows the project open in the
 * shared ZEB_MANAGER. One settings object is asked before and after a project is opened, so it
 * must not hold on to its first answer.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <yux_zeb.h>
#include <zeu_iwa.h>

TEST(ToolSettings, FollowTheProject) {
    // mkdtemp writes the final name over the XXXXXX, so it needs a writable buffer.
    std::string name = std::filesystem::temp_directory_path() / "iwaXXXXXX";
    const std::string directory = mkdtemp(name.data());
    std::ofstream(directory + "/top.kpf") << "REVISION = r1\n";
    std::ofstream(directory + "/r1.ksf")
        << "set_global_assignment -name SIMULATION_TOOL {Toolvane-Vandrel (VHDL)}\n";
    IWA_TOOL_SETTINGS settings("", "");
    UVA_UI_TOOL_INFO_SETTINGS record;
    const auto project_tool = [&] {
        return settings.get_eda_tool_name(UVA_EDA_SIMULATION, "", nullptr, nullptr);
    };
    // Without a project the answer is "<None>"; reading settings for that name fails but still
    // fills in path_name.
    EXPECT_EQ(project_tool(), "<None>");
    EXPECT_FALSE(settings.read_eda_tool_settings(project_tool(), &record, "", UVA_EDA_SIMULATION));
    EXPECT_EQ(record.path_name, "<None>");

    ZEB_MANAGER& zeb = *ZEB_MANAGER::get_zeb_manager();
    ASSERT_TRUE(zeb.open_project(directory.c_str(), "top", ""));
    EXPECT_EQ(project_tool(),
              UVA_UTIL::tool_enum_to_string(UVA_EDA_TOOL_DEFAULT_SIMULATOR, UVA_EDA_SIMULATION, false));
    // The query must release any read lock it takes.
    EXPECT_FALSE(zeb.is_read_locked());
    ASSERT_TRUE(settings.read_eda_tool_settings(project_tool(), &record, "", UVA_EDA_SIMULATION));
    EXPECT_EQ(record.path_name, get_eda_tool_toolvane_info_records()[0].name);
    EXPECT_TRUE(record.run);
    std::vector<std::string> formats;
    EXPECT_TRUE(settings.get_output_formats(record.path_name, &formats, UVA_EDA_SIMULATION, 0));
    EXPECT_EQ(formats, (std::vector<std::string>{"VHDL", "Verilog HDL", "SystemVerilog HDL"}));
    // The project names no timing tool, and the simulator must not stand in for it.
    EXPECT_EQ(settings.get_eda_tool_name(UVA_EDA_TIMING_ANALYSIS, "", nullptr, nullptr), "<None>");
    zeb.close_project(false);
    std::filesystem::remove_all(directory);
}
