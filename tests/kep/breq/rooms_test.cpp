/*
 * Reads the editor's sources line by line and fails where a file in one of the listed folders
 * includes a header from a folder that stands before its own in the list.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

extern const char EDITOR_SOURCES[];

TEST(ROOMS, use_only_those_below) {
    const std::vector<std::string> rooms = {"tcl",        "window", "view",      "advanced", "dialog",
                                            "controller", "widget", "condition", "value"};
    for (const auto& file : std::filesystem::recursive_directory_iterator(EDITOR_SOURCES)) {
        const auto own = std::ranges::find(rooms, file.path().parent_path().filename().string());
        std::ifstream source(file.path());
        // A file outside these folders has own at the end and isn't read.
        for (std::string line; own != rooms.end() && std::getline(source, line);)
            for (auto above = rooms.begin(); above != own; ++above)
                EXPECT_FALSE(line.starts_with("#include \"" + *above + '/')) << file.path() << ": " << line;
    }
    EXPECT_TRUE(std::filesystem::exists(std::filesystem::path(EDITOR_SOURCES) / rooms.front()));
}
