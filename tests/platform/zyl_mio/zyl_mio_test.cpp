/*
 * Checks how MIO_FILE reads and writes the contents of a memory in several file layouts. The
 * fixture's read() puts a text on disk and gives back the words found in it, and its write() saves
 * two fixed words and gives back the text. Both use one path for each process, so a test may also
 * read or check what write() has left there.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <unistd.h>
#include <zyl_mio.h>

namespace fs = std::filesystem;

namespace {

class ZylMio : public testing::Test {
protected:
    void TearDown() override { fs::remove(m_path); }

    // The words, or "false".
    std::vector<std::string> read(MIO_FILE* file, const std::string& text) {
        // The stream is a temporary and closes at the end of this line, so the text is on disk
        // before the file is read.
        std::ofstream(m_path) << text;
        file->set_file_name(m_path.c_str());
        // True even for the texts that read() then refuses: can_read() doesn't judge the contents.
        EXPECT_TRUE(file->can_read());
        if (!file->read()) return {"false"};
        std::vector<std::string> words;
        for (std::size_t i = 0; i < file->get_word_count(); ++i)
            words.push_back(file->get_word(i));
        return words;
    }

    std::string write(MIO_FILE_TYPES type) {
        MIO_FILE file(type);
        file.set_contents({"01010", "11111"}, 5, 0, 3);
        file.set_file_name(m_path.c_str());
        EXPECT_TRUE(file.can_write() && file.write());
        std::stringstream text;
        text << std::ifstream(m_path).rdbuf();
        return text.str();
    }

    const std::string m_path = testing::TempDir() + "zyl_mio_test_" + std::to_string(getpid()) + ".txt";
    using WORDS = std::vector<std::string>;
};

} // namespace

TEST_F(ZylMio, ReadsHexadecimalFiles) {
    MIO_FILE file(MIO_FILE_TYPE_HEX);
    EXPECT_FALSE(file.can_read());
    file.set_word_size(8);
    // 12 and aB go to addresses 0 and 1, and the comment hides 34. FF goes to 4, which fills 2 and
    // 3 with "0", and the last line replaces aB at 1.
    EXPECT_EQ(read(&file, "12 aB // 34\n@4 FF\n@1 0\n"), (WORDS{"12", "0", "0", "0", "FF"}));
    EXPECT_EQ(file.get_memory_radix(), 3);
    EXPECT_EQ(file.get_word_size(), 8u);
    // Not a digit, no address, a negative one, two that are far too large, and no words at all.
    for (const char* text : {"12 x", "@", "@-1 0", "@FFFFFFFF 0", "@FFFFFFFFFFFFFFFFF 0", ""})
        EXPECT_EQ(read(&file, text), WORDS{"false"}) << text;
}

TEST_F(ZylMio, ReadsMemoryInitializationFiles) {
    MIO_FILE file(MIO_FILE_TYPE_MIF);
    // A byte order mark, comments, either case and missing blanks are accepted. Addresses may come
    // in any order, and 1 and 2, which are not given, become "0".
    EXPECT_EQ(read(&file,
                   "\xEF\xBB\xBF-- comment\nDEPTH = 4\nwidth=5\naddress_radix = UNS\ndata_radix = DEC\n\n"
                   "3 : -2 -- last\n0:7\n"),
              (WORDS{"7", "0", "0", "-2"}));
    EXPECT_EQ(file.get_word_size(), 5u);
    EXPECT_EQ(file.get_memory_radix(), 2);
    EXPECT_EQ(read(&file, "width = 1\ndepth = 2\n"), (WORDS{"0", "0"}));
    const std::string header = "width = 8\ndepth = 2\naddress_radix = HEX\ndata_radix = BIN\n";
    // Each text breaks one rule, such as an address that isn't below the depth, a digit outside
    // the radix or a setting after the data. 65536 words of 65536 bits are 2^32 bits, a product
    // that would be 0 in 32 bits.
    for (const std::string& text :
         {header + "2 : 0", header + "0 : 2", header + "0 : ", header + "0", header + "0 : 1\nwidth = 9\n",
          std::string("width = 8\n0 : 0"), std::string("width = 0\ndepth = 2\n"),
          std::string("width = 65536\ndepth = 65536\n"), std::string("width = 1\ndepth = 268435456\n"),
          header + "data_radix = ROMAN\n", std::string()})
        EXPECT_EQ(read(&file, text), WORDS{"false"}) << text;
}

TEST_F(ZylMio, WritesEveryLayout) {
    // Five bits need two hexadecimal digits, so 01010 becomes 0A.
    EXPECT_EQ(write(MIO_FILE_TYPE_HEX), "0A\n1F\n");
    EXPECT_EQ(write(MIO_FILE_TYPE_MIF),
              "width = 5\ndepth = 2\naddress_radix = HEX\ndata_radix = BIN\n\n0 : 01010\n1 : 11111\n");
    EXPECT_EQ(write(MIO_FILE_TYPE_RIF), "01010\n11111\n");
    const std::string dump = write(MIO_FILE_TYPE_VCD);
    EXPECT_NE(dump.find("$var wire 5 ! data $end"), std::string::npos);
    // The address of a word serves as its time in the dump.
    EXPECT_TRUE(dump.ends_with("#0\nb01010 !\n#1\nb11111 !\n")) << dump;
}

TEST_F(ZylMio, WrittenFilesReadBack) {
    write(MIO_FILE_TYPE_MIF);
    MIO_FILE file(MIO_FILE_TYPE_MIF);
    file.set_file_name(m_path.c_str());
    ASSERT_TRUE(file.read());
    EXPECT_EQ(file.get_word(1), "11111");
    EXPECT_EQ(file.get_memory_radix(), 0);
}

TEST_F(ZylMio, RefusesToWriteNonsense) {
    write(MIO_FILE_TYPE_RIF);
    MIO_FILE file(MIO_FILE_TYPE_RIF);
    file.set_file_name(m_path.c_str());
    file.set_contents({"012"}, 3, 0, 3);
    // The digit 2 isn't binary. The size below is still that of the first write, two lines of five
    // digits and a line end, so a refused write leaves the file alone.
    EXPECT_FALSE(file.can_write() || file.write());
    EXPECT_EQ(fs::file_size(m_path), 12u);
    file.set_contents({"010"}, 3, 0, 3);
    // A path that leads through a plain file can't be opened.
    file.set_file_name((m_path + "/missing/file").c_str());
    EXPECT_FALSE(file.write());
}
