/*
 * Tests FIO_FILE_SYSTEM::replace() on a make-believe Windows share by defining rename, statfs and
 * usleep in the program itself. While the global share is set, statfs names an SMB disk, a rename
 * first lets the others open or write files and may then be refused, and a usleep brings the
 * readers closer to closing theirs. The fixture's replace() sets share and clears it again; with
 * share null the calls go on to the real functions. Time is counted in sleeps, so no test has to
 * wait.
 */
#include <algorithm>
#include <cerrno>
#include <dlfcn.h>
#include <fcntl.h>
#include <filesystem>
#include <fio_failure.h>
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <linux/magic.h>
#include <sys/inotify.h>
#include <sys/vfs.h>
#include <unistd.h>
#include <zyl_fio.h>

namespace fs = std::filesystem;

namespace {

// What others have open on a Windows share.
struct READER {
    int file;
    std::string path;
    int sleeps; // of this program until it is closed

    // Also when it has another name now, or none.
    std::string get_file() const { return "/proc/self/fd/" + std::to_string(file); }
    bool has(const char* other) const {
        std::error_code missing;
        // Compares the files and not their names. A name that doesn't exist sets the error code
        // and gives false instead of throwing.
        return fs::equivalent(get_file(), other, missing);
    }
};

// While it stands, all folders are on such a share. The others act when this program renames a file.
struct SHARE {
    std::function<void(const std::string& to)> others_act;
    bool may_rename_open = true;
    std::vector<READER> readers = {};

    void open(const std::string& path, int sleeps) {
        const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
        if (file >= 0) readers.push_back({file, path, sleeps});
    }
    void sleep() {
        // A reader opened with 3 goes to 2, 1 and 0 and is closed in the third sleep.
        std::erase_if(readers,
                      [](READER& reader) { return --reader.sleeps == 0 && ::close(reader.file) == 0; });
    }
    // An errno, or 0.
    int refuse(const char* from, const char* to) {
        // They act first, as they may add to the readers, which must not grow while the loop runs
        // over them.
        others_act(to);
        int error = 0;
        for (const READER& reader : readers) {
            if (!may_rename_open && reader.has(from)) return EBUSY;
            // Renaming onto a file that others have open deletes it, but its name stays taken:
            // once no link is left, the next test gives EACCES until the reader has closed it.
            if (reader.has(to) && !reader.has(from)) ::unlink(to);
            if (reader.path == to && fs::hard_link_count(reader.get_file()) == 0) error = EACCES;
        }
        return error;
    }
};

SHARE* share = nullptr;

} // namespace

// RTLD_NEXT finds the definition behind the one in this program; a plain call would end up in
// itself.
#define REAL(name) reinterpret_cast<decltype(&::name)>(::dlsym(RTLD_NEXT, #name))

extern "C" {
int rename(const char* from, const char* to) {
    const int error = share ? share->refuse(from, to) : 0;
    if (error == 0) return REAL(rename)(from, to);
    errno = error;
    return -1;
}
int statfs(const char* path, struct statfs* disk) {
    const int result = REAL(statfs)(path, disk);
    if (share) disk->f_type = SMB2_SUPER_MAGIC;
    return result;
}
int usleep(useconds_t time) {
    if (!share) return REAL(usleep)(time);
    share->sleep();
    return 0;
}
}

class FioShare : public testing::Test {
protected:
    void SetUp() override {
        m_folder = testing::TempDir() + "fio_share_test_" + std::to_string(getpid()) + "/";
        m_path = m_folder + "file";
        fs::create_directories(m_folder);
        write("old");
    }
    void TearDown() override { fs::remove_all(m_folder); }

    void write(const std::string& text) const { std::ofstream(m_path) << text; }
    // What users see in the folder.
    std::string read() const {
        std::string all;
        for (const fs::directory_entry& entry : fs::directory_iterator(m_folder)) {
            std::string text;
            std::ifstream(entry.path()) >> text;
            if (entry.path().filename().string().front() != '.') all += text;
        }
        return all;
    }
    // Several times, as what others have open then is often what was saved before.
    bool replace(const std::string& text, SHARE others) const {
        share = &others;
        // Stops at the first failure, so the text left behind tells how far it came: "new1" is
        // from the first of the three.
        const bool is_done = FIO_FILE_SYSTEM::replace(m_path, text + "1") &&
                             FIO_FILE_SYSTEM::replace(m_path, text + "2") &&
                             FIO_FILE_SYSTEM::replace(m_path, text);
        share = nullptr;
        while (!others.readers.empty())
            others.sleep();
        return is_done;
    }

    std::string m_folder, m_path;
};

TEST_F(FioShare, SavesWhatOthersReadAtThatMoment) {
    const int events = ::inotify_init1(IN_NONBLOCK | IN_CLOEXEC);
    ::inotify_add_watch(events, m_folder.c_str(), IN_CLOSE_WRITE);
    const auto open_written = [&](const std::string&) {
        char data[1 << 12];
        // Without events read() gives -1, as the descriptor doesn't block, and the loop ends at
        // once. Events differ in length: the name behind each takes len bytes.
        for (ssize_t size = ::read(events, data, sizeof(data)), at = 0; at < size;) {
            const auto* event = reinterpret_cast<const inotify_event*>(data + at);
            share->open(m_folder + event->name, 3);
            at += static_cast<ssize_t>(sizeof(*event) + event->len);
        }
    };
    const auto open_target = [this](const std::string& to) {
        // A rename onto the file finds it open, deletes it and fails. After three sleeps there is
        // no file left to open here, and the rename goes through.
        if (to == m_path && share->readers.empty()) share->open(m_path, 3);
    };
    EXPECT_TRUE(replace("read", {open_written}));
    EXPECT_EQ(read(), "read");
    EXPECT_TRUE(replace("kept", {open_written, false}));
    EXPECT_EQ(read(), "kept");
    EXPECT_TRUE(replace("late", {open_target}));
    EXPECT_EQ(read(), "late");
    ::close(events);
}

TEST_F(FioShare, LosesNothingWhereOthersKeepAFileOpen) {
    const auto open_target = [this](const std::string& to) {
        if (to == m_path && share->readers.empty()) share->open(m_path, 1000);
    };
    EXPECT_FALSE(replace("new", {open_target}));
    EXPECT_EQ(read(), "new1") << "beside the deleted one";

    write("old");
    const auto write_target = [this](const std::string&) {
        // The reader starts with 3, so this writes after two sleeps, while the file is still open.
        if (share->readers.front().sleeps == 1) write("another one's");
    };
    const READER reader = {::open(m_path.c_str(), O_RDONLY | O_CLOEXEC), m_path, 3};
    EXPECT_FALSE(replace("new", {write_target, false, {reader}}));
    EXPECT_EQ(fio_get_failure(m_path), ": another program has written it meanwhile");
}
