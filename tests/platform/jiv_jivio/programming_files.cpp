/*
 * Writes programming files into a temporary directory and checks the line of text that
 * jivio_export_kep_data gives for the analyzers in them, then what it gives for a file that is
 * gone.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <jiv_jivio.h>

TEST(ProgrammingFiles, TellTheirAnalyzers) {
    std::string directory = std::filesystem::temp_directory_path() / "jivioXXXXXX";
    const std::string path = std::string(mkdtemp(directory.data())) + "/design.sof";
    // Each analyzer gives its identity and its checksum. The identity is version << 27 | node_id
    // << 19 | manufacturer << 8 | instance: 6, 1, 26 and 1 make 30081A01. The memory node is left
    // out, and so is instance 256, which doesn't fit into eight bits.
    struct {
        const char* content;
        int count;
        const char* text;
    } const cases[] = {
        {"[node]\ninstance = 1\nmanufacturer = 26\nnode_id = 1\nversion = 6\nchecksum = 1234\n"
         "[node]\nkind = memory\n"
         "[node]\ninstance = 256\n"
         "[node]\nversion = 31\nchecksum = f76c40fe\n",
         2, "30081A01,00001234 F8006E00,F76C40FE"},
        {"Something else\n", 0, ""},
        {"", 0, ""},
    };
    int count = -1;
    const char* text = nullptr;
    for (const auto& [content, expected_count, expected_text] : cases) {
        std::ofstream(path) << content;
        EXPECT_EQ(jivio_export_kep_data(path.c_str(), &count, &text), 0);
        EXPECT_EQ(count, expected_count);
        EXPECT_STREQ(text, expected_text);
    }
    std::filesystem::remove_all(directory);
    // Neither value may be left over from before: a failing call has to set them too.
    count = -1;
    EXPECT_NE(jivio_export_kep_data(path.c_str(), &count, &text), 0);
    EXPECT_EQ(count, 0);
    EXPECT_STREQ(text, "");
}
