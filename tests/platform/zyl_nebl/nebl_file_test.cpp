/*
 * Writes files through NEBL_ZOFSTREAM, plain or compressed, and checks their content and the way
 * failures are reported. The fixture gives each test a fresh directory; write() fills one file
 * there, and the compressed ones are unpacked into a second file that is compared with the text.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <unistd.h>
#include <zyl_nebl.h>

namespace fs = std::filesystem;

namespace {

class NeblFile : public testing::Test {
protected:
    void SetUp() override { fs::create_directories(m_directory); }
    void TearDown() override { fs::remove_all(m_directory); }

    bool write(const std::string& text, bool compress) {
        NEBL_ZOFSTREAM stream(nullptr, 2);
        stream.open(m_path.c_str(), 18, compress, nullptr, 16, -1, false);
        stream << text;
        stream.close();
        // Asked only after close(), because text still in the buffer can fail as late as that.
        return stream.good();
    }
    static std::string read(const std::string& path) {
        std::stringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }

    // The process id keeps test programs that run at the same time out of each other's directory.
    const std::string m_directory = testing::TempDir() + "nebl_file_test_" + std::to_string(getpid()) + "/";
    const std::string m_path = m_directory + "file";
    const std::string m_plain = m_directory + "plain";
    const std::string m_text = "<session>" + std::string(300000, 'x') + "</session>";
};

} // namespace

TEST_F(NeblFile, WritesPlainFiles) {
    // The first content is twice as long, so leftovers would show if the second open did not
    // truncate the file.
    ASSERT_TRUE(write(m_text + m_text, false));
    ASSERT_TRUE(write(m_text, false));
    EXPECT_EQ(read(m_path), m_text);
    EXPECT_FALSE(nebl_is_file_compressed(m_path.c_str()));
}

TEST_F(NeblFile, CompressedFilesReadBack) {
    ASSERT_TRUE(write(m_text, true));
    EXPECT_TRUE(nebl_is_file_compressed(m_path.c_str()));
    EXPECT_LT(fs::file_size(m_path), m_text.size() / 10);
    EXPECT_EQ(nebl_decrypt_and_decompress_file(m_path.c_str(), m_plain.c_str(), nullptr, false), 0);
    EXPECT_EQ(read(m_plain), m_text);
}

TEST_F(NeblFile, DamagedFileLeavesNothing) {
    ASSERT_TRUE(write(m_text, true));
    // Both sizes are worked out before the loop starts: the first pass cuts off the last 5 bytes,
    // the second leaves just 20.
    for (std::uintmax_t size : {fs::file_size(m_path) - 5, std::uintmax_t{20}}) {
        // An older output file is put in place to show that a failed run removes that too, rather
        // than leaving stale text behind.
        std::ofstream(m_plain) << "old";
        fs::resize_file(m_path, size);
        EXPECT_NE(nebl_decrypt_and_decompress_file(m_path.c_str(), m_plain.c_str(), nullptr, false), 0);
        EXPECT_FALSE(fs::exists(m_plain));
    }
    EXPECT_NE(nebl_decrypt_and_decompress_file("missing", m_plain.c_str(), nullptr, false), 0);
    EXPECT_FALSE(nebl_is_file_compressed("missing"));
}

TEST_F(NeblFile, FailuresShowInTheStream) {
    NEBL_ZOFSTREAM stream;
    stream.open((m_directory + "missing/file").c_str(), 18, true, nullptr, 16, -1, false);
    EXPECT_TRUE(stream.fail());
    stream.open(m_path.c_str(), 18, true, "secret", 16, -1, false);
    EXPECT_TRUE(stream.fail()) << "no encryption";
    // This Linux device can be opened but refuses each write for lack of space. The short text may
    // wait in the buffer, so the failure is checked after close().
    stream.open("/dev/full", 18, false);
    EXPECT_TRUE(stream.good());
    stream << "text";
    stream.close();
    EXPECT_TRUE(stream.fail());
    // Opening again clears the failure left by the former file.
    stream.open(m_path.c_str(), 18, false);
    stream << "text";
    stream.close();
    EXPECT_TRUE(stream.good()) << "another file, another chance";
}
