// Programming files inside a session.

#include "session_fixture.h"

#include "mvr_xml.h"

#include <random>
#include <sys/resource.h>
#include <zyl_mem.h>

// Gives each test a session of its own to embed into. extract() writes to the same path each time,
// so a test can see what a failed extraction did to the file an earlier step left there.
class EMBEDDED_FILE : public SESSION_FIXTURE {
protected:
    bool extract(const MVR_DATA_SESSION& session, int index) const {
        return session.extract_sof_file(index, path("out").c_str());
    }
    MVR_DATA_SESSION m_session;
};

TEST_F(EMBEDDED_FILE, comes_back_also_from_a_saved_session) {
    std::minstd_rand random;
    // The entries pile up in m_session, so last runs from 0 to 4 and the later saved texts carry
    // the earlier entries too.
    for (const std::size_t size : {1, 44, 45, 46, 3000000}) {
        std::string bytes(size, ' ');
        // The default seed makes the bytes the same on each run. The cast keeps one byte, which
        // may be zero or one that XML text cannot hold.
        std::generate(bytes.begin(), bytes.end(), [&] { return static_cast<char>(random() >> 8); });
        ASSERT_TRUE(m_session.embed_sof_file(write_file("x.sof", bytes).c_str(), "x.sof"));
        const int last = m_session.get_embedded_sof_file_count() - 1;
        EXPECT_TRUE(extract(m_session, last));
        // Compared inside EXPECT_TRUE so that a failure prints the size and not up to 3000000 raw
        // bytes.
        EXPECT_TRUE(read_file("out") == bytes) << size;
        const std::string text = save(&m_session);
        const MVR_DATA_SESSION* copy = read(text);
        EXPECT_TRUE(extract(*copy, last));
        EXPECT_TRUE(read_file("out") == bytes) << size;
    }
}

TEST_F(EMBEDDED_FILE, entries) {
    const std::string file = write_file("x.sof", "bytes");
    EXPECT_EQ(m_session.get_embedded_sof_file_count(), 0);
    EXPECT_FALSE(m_session.embed_sof_file(path("missing").c_str(), "m"));
    EXPECT_FALSE(m_session.embed_sof_file(write_file("empty", "").c_str(), "m"));
    EXPECT_TRUE(m_session.embed_sof_file(file.c_str(), "one"));
    EXPECT_TRUE(m_session.embed_sof_file(file.c_str(), "one"));
    EXPECT_TRUE(m_session.rename_embedded_sof_filename_at(1, "two"));
    EXPECT_TRUE(m_session.set_embedded_sof_inst_id_crc_at(1, "0:1"));
    EXPECT_STREQ(m_session.get_embedded_sof_filename_at(0), "one");
    EXPECT_STREQ(m_session.get_embedded_sof_filename_at(1), "two");
    EXPECT_EQ(m_session.get_embedded_sof_inst_id_crc_at(0), nullptr);
    EXPECT_STREQ(m_session.get_embedded_sof_inst_id_crc_at(1), "0:1");
    for (const int index : {-1, 2}) {
        EXPECT_EQ(m_session.get_embedded_sof_filename_at(index), nullptr);
        EXPECT_FALSE(m_session.rename_embedded_sof_filename_at(index, ""));
        EXPECT_FALSE(m_session.remove_embedded_sof_at(index));
    }
    EXPECT_TRUE(m_session.remove_embedded_sof_at(0));
    // The first removal moves "two" down to index 0, so the same call removes it.
    EXPECT_TRUE(m_session.remove_embedded_sof_at(0));
    EXPECT_EQ(m_session.get_embedded_sof_file_count(), 0);
    EXPECT_THAT(save(&m_session), testing::HasSubstr("<embedded_sof_files/>"));
}

TEST_F(EMBEDDED_FILE, damaged_entries_leave_the_target_alone) {
    // "bytes", compressed
    ASSERT_TRUE(m_session.embed_sof_file(write_file("x.sof", "bytes").c_str(), "x"));
    const std::string good = save(&m_session);
    const std::size_t size = good.find("size=\"5\"");
    const std::size_t text = good.find('>', size) + 1;
    ASSERT_NE(size, std::string::npos);
    std::vector<std::string> texts;
    // size + 6 skips the six characters up to the digit 5, so "4" gives size="4". The long values
    // reach the 32-bit limit and go beyond 64 bits.
    for (const char* other : {"4", "6", "0", "4294967295", "99999999999999999999", "-5", "x"})
        texts.push_back(std::string(good).replace(size + 6, 1, other));
    texts.push_back(std::string(good).erase(text, 4));
    texts.push_back(std::string(good).replace(text + 4, 1, "!"));
    texts.push_back(std::string(good).insert(text, "<a/>"));
    write_file("out", "old");
    for (const std::string& damaged : texts) {
        const MVR_DATA_SESSION* session = read(damaged);
        // The session itself still has to load; the damage shows when the entry is extracted.
        ASSERT_NE(session, nullptr);
        EXPECT_FALSE(extract(*session, 0)) << damaged;
        EXPECT_EQ(read_file("out"), "old");
    }
    // Linux lets this device be opened but fails writes for lack of space, as on a full disk.
    EXPECT_FALSE(m_session.extract_sof_file(0, "/dev/full"));
    EXPECT_TRUE(extract(m_session, 0));
}

// A checker's own allocator stops by itself.
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)
TEST_F(EMBEDDED_FILE, needs_no_memory_for_its_contents) {
    constexpr std::size_t SIZE = 256 << 20;
    const std::string file = write_file("x.sof", "");
    std::filesystem::resize_file(file, SIZE);
    ASSERT_TRUE(m_session.embed_sof_file(file.c_str(), "x"));
    // Up to its last digit the attribute has 15 characters; keeping 14 of them turns 268435456
    // into 26843545.
    const std::string size = "size=\"" + std::to_string(SIZE);
    const std::string text = save(&m_session);
    std::string damaged = text;
    const MVR_DATA_SESSION* wrong =
        read(damaged.replace(damaged.find(size), size.size(), size.substr(0, 14)));
    rlimit usual;
    getrlimit(RLIMIT_AS, &usual);
    // Leaves 128 MiB beyond what is in use, half of what the contents would need in one piece. The
    // hard limit stays as it is, because an ordinary process could not raise it again.
    const rlimit tight{mem_info_get_process_current_virtual_used() + SIZE / 2, usual.rlim_max};
    setrlimit(RLIMIT_AS, &tight);
    EXPECT_TRUE(extract(m_session, 0));
    EXPECT_FALSE(extract(*wrong, 0));
    EXPECT_FALSE(m_session.embed_sof_file(file.c_str(), "x"));
    setrlimit(RLIMIT_AS, &usual);
    // The extraction of the wrong entry came last and must have left the good file in place.
    EXPECT_EQ(std::filesystem::file_size(path("out")), SIZE);
}
#endif
