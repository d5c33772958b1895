/*
 * Checks how file names, extensions, file types, editors and class identifiers are mapped to one
 * another. Some tests compare single entries with fixed values, while another walks the whole
 * table and checks that the mappings agree in both directions.
 */
#include <gtest/gtest.h>
#include <set>
#include <zyl_fio.h>

TEST(FioFileType, FixedNumbers) {
    // Plain numbers stand here instead of enum names, so a value that shifts when the enums change
    // is noticed. Upper case makes no difference, and unknown or empty names give 0.
    const struct {
        const char* name;
        int file_type, extension_type, editor_type;
    } cases[] = {
        {"p/top.kpf", 63, 71, 2}, {"a.kar", 118, 134, 0}, {"x.TXT", 2, 1, 8},     {"s.wdk", 100, 50, 32},
        {"c.cdf", 68, 76, 64},    {"t.sof", 40, 77, 64},  {"t.pof", 40, 78, 64},  {"hob_init.tcl", 11, 51, 8},
        {"m.mif", 38, 18, 4},     {"m.hex", 39, 19, 4},   {"b.bdf", 18, 16, 16},  {"b.bsf", 20, 17, 16},
        {"f.smf", 169, 20, 16},   {"d.mdl", 12, 15, 0},   {"x.unknown", 0, 0, 0}, {"", 0, 0, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(fio_get_file_type(c.name), c.file_type) << c.name;
        EXPECT_EQ(fio_get_extension_type(c.name), c.extension_type) << c.name;
        EXPECT_EQ(fio_get_editor_type(fio_get_file_type(c.name)), c.editor_type) << c.name;
    }
    // The scheme decides before the extension; otherwise this would be a text file.
    EXPECT_EQ(fio_get_file_type("https://host/page.txt"), FIO_FILE_TYPE_LINK);
    EXPECT_EQ(fio_get_extension_string(FIO_EXTENSION_TYPE(134)), ".kar");
    for (int type : {14, 25, 26, 51, 71, 76, 77, 78, 121, 134, 192})
        EXPECT_NE(fio_get_extension_string(FIO_EXTENSION_TYPE(type)), "") << type;
}

TEST(FioFileType, TableIsConsistent) {
    std::set<std::string> texts;
    std::set<int> extensions;
    // With -1 for the three filters, no type is left out.
    for (FIO_FILE_TYPE type : FIO_FILE_TYPE_INFO::get_file_type_list(-1, -1, -1)) {
        const auto list = FIO_EXTENSION_TYPE_INFO::get_extension_type_list(type);
        ASSERT_FALSE(list.empty()) << type;
        EXPECT_EQ(fio_get_default_extension_type(type), list.front());
        for (FIO_EXTENSION_TYPE extension : list) {
            // A failed insert means that two types share an extension, which would make the way
            // back from extension to type ambiguous.
            EXPECT_TRUE(extensions.insert(extension).second) << extension;
            EXPECT_TRUE(texts.insert(fio_get_extension_string(extension)).second) << extension;
            EXPECT_EQ(fio_get_file_type(extension), type);
        }
    }
    std::vector<FIO_EXTENSION_TYPE> all;
    fio_get_list_of_extensions_valid_for_trait(0xFFFFFFFF, &all);
    // Equal counts show that no extension in the table lacks a file type.
    EXPECT_EQ(all.size(), extensions.size());
}

TEST(FioFileType, Filters) {
    EXPECT_EQ(fio_get_file_type_filter(FIO_FILE_TYPE_VHDL), "VHDL File (*.vhd *.vhdl)");
    EXPECT_EQ(fio_get_file_type_trait_string(0x200), "Wendrak II Files (*.wdk)");
    EXPECT_EQ(fio_get_file_type_trait_string(-1), "All Files (*)");
    const auto memory = FIO_FILE_TYPE_INFO::get_file_type_list(-1, FIO_EDITOR_TYPE_MEMORY, -1);
    EXPECT_EQ(memory, (std::vector<FIO_FILE_TYPE>{FIO_FILE_TYPE_MEMORY, FIO_FILE_TYPE_HEX_MEMORY}));
    EXPECT_TRUE(FIO_FILE_TYPE_INFO::is_design_file(FIO_FILE_TYPE_VERILOG));
    EXPECT_FALSE(FIO_FILE_TYPE_INFO::is_design_file(FIO_FILE_TYPE_TCL));
}

TEST(FioClsid, NamesFileTypes) {
    EXPECT_EQ(fio_get_file_type(MIV_CLSID_BRE_DEFAULT_DOC), FIO_FILE_TYPE_ANALYZER);
    EXPECT_EQ(fio_get_file_type(MIV_CLSID_PJM_PROJECT), FIO_FILE_TYPE_PROJECT);
    // A known identifier need not name a file type; it then gives the same answer as the null one.
    EXPECT_EQ(fio_get_file_type(MIV_CLSID_CHIP_PLANNER_DOC), FIO_FILE_TYPE_NONE);
    EXPECT_EQ(fio_get_file_type(FIO_CLSID_NULL), FIO_FILE_TYPE_NONE);
}

TEST(FioClsid, TextReadsBack) {
    GUID clsid = FIO_CLSID_NULL;
    const std::string text = fio_clsid_to_str(MIV_CLSID_BRE_DEFAULT_DOC);
    EXPECT_EQ(text, "{00000002-6E4B-4D1A-A752-3C901FE864B3}") << "saved workspaces hold it";
    ASSERT_TRUE(fio_str_to_clsid(text, &clsid));
    EXPECT_EQ(clsid, MIV_CLSID_BRE_DEFAULT_DOC);
    // Empty, without the opening brace, with one brace too many, and of the right length but
    // without hexadecimal digits.
    for (std::string wrong : {std::string(), text.substr(1), text + "}", "{" + std::string(36, 'g') + "}"})
        EXPECT_FALSE(fio_str_to_clsid(wrong, &clsid)) << wrong;
    // Failed readings must leave the previous value untouched.
    EXPECT_EQ(clsid, MIV_CLSID_BRE_DEFAULT_DOC);
}
