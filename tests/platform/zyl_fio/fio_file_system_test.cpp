/*
 * Tests how files are replaced, copied, removed, renamed and found on a real disk, with
 * permissions, links, locks and mounts in play. The fixture gives a test an empty folder of its
 * own and removes it afterwards, so counting the folder's entries shows whether a replacement left
 * something behind. Most replacements go through a callback that receives the path of a temporary
 * part, fills it and returns whether that worked; the old file may change only after a true
 * result. Tests that change the effective user, the umask or the current directory change the
 * whole process and must put it back before they end.
 */
#include <cstdint>
#include <cstring>
#include <filesystem>
#include <fio_failure.h>
#include <fstream>
#include <gtest/gtest.h>
#include <sched.h>
#include <sstream>
#include <sys/file.h>
#include <sys/mount.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <sys/xattr.h>
#include <unistd.h>
#include <zyl_fio.h>

namespace fs = std::filesystem;

namespace {

// The owner and user 1234 may read and write.
struct ACCESS_LIST {
    // The struct is handed to the kernel byte for byte, so the order and width of the fields are
    // the format itself: 4 bytes of version and 5 entries of 8 bytes make 44, without padding.
    static constexpr char NAME[] = "system.posix_acl_access";
    // Stands in entries that name no particular user. The kernel reports the same value for them,
    // which lets a list that was read back be compared as raw bytes.
    static constexpr std::uint32_t NOBODY = 0xFFFFFFFF;
    struct ENTRY {
        std::uint16_t tag, rights;
        std::uint32_t id;
    };
    std::uint32_t version = 2;
    ENTRY entries[5] = {{1, 6, NOBODY}, {2, 6, 1234}, {4, 0, NOBODY}, {16, 6, NOBODY}, {32, 0, NOBODY}};

    // Returns false where the disk keeps no access lists; callers then skip their checks instead
    // of failing.
    bool set(const std::string& path) const {
        return setxattr(path.c_str(), NAME, this, sizeof(*this), 0) == 0;
    }
};

class FioFileSystem : public testing::Test {
protected:
    void SetUp() override {
        // The process number keeps test programs that run at the same time apart. The closing
        // slash lets tests append a name directly.
        m_directory = testing::TempDir() + "fio_test_" + std::to_string(getpid()) + "/";
        // An earlier process with the same number may have died before its clean-up.
        fs::remove_all(m_directory);
        fs::create_directories(m_directory);
    }
    // Fails on a folder that has contents but no write permission, so tests that close such a
    // folder open it again at their end.
    void TearDown() override { fs::remove_all(m_directory); }

    // A missing file reads as an empty string, so a check against "" does not prove that the file
    // exists.
    static std::string read(const std::string& path) {
        std::stringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }
    static bool write(const std::string& path, const std::string& text) {
        std::ofstream file(path);
        file << text;
        // Closing flushes the buffer, so a full disk may show up only here; good() has to be asked
        // afterwards.
        file.close();
        return file.good();
    }
    // With success false the text is still written to the part before the callback reports
    // failure, as when a writer gives up halfway.
    static bool replace(const std::string& path, const std::string& text, bool success = true) {
        return FIO_FILE_SYSTEM::replace(
            path, [&](const std::string& part) { return write(part, text) && success; });
    }
    // Counts hidden files and folders too, so parts whose names begin with a dot are included, but
    // not what lies inside subfolders.
    std::size_t file_count() const {
        return static_cast<std::size_t>(std::distance(fs::directory_iterator(m_directory), {}));
    }

    std::string m_directory;
};

} // namespace

TEST_F(FioFileSystem, ReplacesWhole) {
    const std::string path = m_directory + "file";
    EXPECT_TRUE(replace(path, "new"));
    EXPECT_EQ(read(path), "new");
    // Fails for ordinary users. That does no harm, since the owner is compared with what stat
    // finds next, and the result is merely printed on failure.
    const int is_shared = chown(path.c_str(), 1234, 1234); // as far as the user may
    chmod(path.c_str(), 0640);
    struct stat before, after;
    ASSERT_EQ(stat(path.c_str(), &before), 0);
    // The text has a zero byte in the middle and its length is given as 6; code that stopped at
    // the zero would write 3 bytes.
    EXPECT_TRUE(FIO_FILE_SYSTEM::replace(path, std::string_view("new\0er", 6)));
    EXPECT_EQ(read(path), std::string("new\0er", 6));
    ASSERT_EQ(stat(path.c_str(), &after), 0);
    EXPECT_EQ(after.st_mode, before.st_mode);
    EXPECT_EQ(after.st_uid, before.st_uid) << is_shared;
    EXPECT_EQ(after.st_gid, before.st_gid) << is_shared;
    EXPECT_EQ(file_count(), 1u);
}

TEST_F(FioFileSystem, FailedReplaceLeavesTheOldFile) {
    const std::string path = m_directory + "file";
    write(path, "old");
    EXPECT_FALSE(replace(path, "half", false));
    // An exception from the callback must reach the caller unchanged, and the part must be gone
    // all the same.
    EXPECT_THROW(FIO_FILE_SYSTEM::replace(path, [](const std::string&) -> bool { throw 1; }), int);
    // The folder can still be changed, so a rename over the file would work; the read-only mode of
    // the file itself has to stop the replacement.
    chmod(path.c_str(), 0444);
    EXPECT_FALSE(replace(path, "new"));
    EXPECT_EQ(fio_get_failure(path), ": there is no permission to write");
    EXPECT_EQ(read(path), "old");
    // One entry means that none of the three failed attempts left its part behind.
    EXPECT_EQ(file_count(), 1u);
}

TEST_F(FioFileSystem, TellsWhatKeepsAFileFromBeingWritten) {
    fs::create_directory(m_directory + "closed");
    chmod((m_directory + "closed").c_str(), 0555);
    write(m_directory + "file", "old");
    // An empty reason marks a path that can be written, so !*reason is also the expected result of
    // the replacement. The path "" stands for the test folder itself, and a regular file in place
    // of a folder counts as a folder that does not exist.
    const struct {
        const char *path, *reason;
    } cases[] = {
        {"", ": there is a folder of that name"},
        {"closed", ": there is a folder of that name"},
        {"closed/file", ": there is no permission to write"},
        {"missing/file", ": its folder does not exist"},
        {"file/file", ": its folder does not exist"},
        {"new", ""},
    };
    const bool is_root = geteuid() == 0; // who may change every folder
    // Permissions do not stop root, so the test goes on as an ordinary user, who must first own
    // the folder to create files in it.
    ASSERT_TRUE(!is_root || (chown(m_directory.c_str(), 65534, 65534) == 0 && seteuid(65534) == 0));
    for (const auto& [path, reason] : cases) {
        // Asked before and after the attempt: the reason must be found from the disk alone, and a
        // failed attempt must not change it.
        EXPECT_EQ(fio_get_failure(m_directory + path), reason) << "written by others: " << path;
        EXPECT_EQ(replace(m_directory + path, "new"), !*reason) << path;
        EXPECT_EQ(fio_get_failure(m_directory + path), reason) << path;
    }
    // Common Linux file systems allow 255 bytes in a name.
    EXPECT_EQ(fio_get_failure(m_directory + std::string(300, 'x')), ": the name is too long");
    EXPECT_FALSE(FIO_FILE_SYSTEM::create_directory(m_directory + "closed/a/b/"));
    // The folder is missing here too, but the reason names the closed folder above it, which keeps
    // it from being made.
    EXPECT_EQ(fio_get_failure(m_directory + "closed/a/b/"), ": there is no permission to write");
    // The effective user belongs to the whole process, so root must be back for later tests that
    // run in it.
    ASSERT_TRUE(!is_root || seteuid(0) == 0);
}

TEST_F(FioFileSystem, KnowsBeforehandWhatCanBeReplaced) {
    for (const char* folder : {"open", "closed"})
        fs::create_directory(m_directory + folder);
    for (const char* file : {"open/file", "open/read-only", "closed/file"})
        write(m_directory + file, "old");
    // The link points to a file that does not exist yet; replacing through it creates that file.
    fs::create_symlink("missing", m_directory + "link");
    // Modes are set after the files were made, because nothing can be created in "closed" once it
    // is 0555. Write permission for everybody lets the ordinary user write files that root made.
    for (const auto& [path, mode] : {std::pair("open", 0777),
                                     {"open/file", 0666},
                                     {"open/read-only", 0444},
                                     {"closed/file", 0666},
                                     {"closed", 0555}})
        chmod((m_directory + path).c_str(), mode);
    // "closed/file" can be replaced although its folder cannot be changed, since the file itself
    // is writable. "open/a/b/new" has to stay last: its replacement creates "open/a", and the loop
    // checks that this folder does not exist.
    const struct {
        const char* path;
        bool can_be_replaced;
    } cases[] = {
        {"open", false},          {"open/file", true},   {"open/read-only", false}, {"open/file/a", false},
        {"open/file/a/b", false}, {"closed/file", true}, {"closed/new", false},     {"closed/a/b/new", false},
        {"link/new", false},      {"link", true},        {"open/a/b/new", true},
    };
    const bool is_root = geteuid() == 0; // who may change every folder
    ASSERT_TRUE(!is_root || (chown(m_directory.c_str(), 65534, 65534) == 0 && seteuid(65534) == 0));
    for (const auto& [path, can_be_replaced] : cases) {
        const FIO_PATH target = m_directory + path;
        EXPECT_EQ(FIO_FILE_SYSTEM::can_replace(target), can_be_replaced) << path;
        EXPECT_FALSE(fs::exists(m_directory + "open/a")) << "asking makes no folders";
        // Carries out what can_replace only foretold, missing folders included; forecast and
        // outcome must agree.
        EXPECT_EQ(FIO_FILE_SYSTEM::create_directory(target.full_directory()) &&
                      replace(target.fullpath(), "new"),
                  can_be_replaced)
            << path;
    }
    ASSERT_TRUE(!is_root || seteuid(0) == 0);
    // An ordinary user could not delete the file inside during the clean-up otherwise.
    chmod((m_directory + "closed").c_str(), 0755);
}

TEST_F(FioFileSystem, ReplaceRemovesWhatAKilledOneLeft) {
    const std::string path = m_directory + "file";
    // Two names that resemble parts of "file" but are not: one has no numbers in the middle, the
    // other belongs to "file2". Both must survive to the end.
    write(m_directory + ".file.mine.new", "");
    write(m_directory + ".file2.1-2.new", "");
    // The second child removes what the first one left and then leaves its own part and lock file.
    // So 2 foreign files and 2 leftovers make 4; without the removal there would be 6.
    for (int i = 0; i < 2; ++i) {
        const pid_t child = fork();
        if (child == 0)
            FIO_FILE_SYSTEM::replace(path, [](const std::string& part) -> bool {
                write(part + ".lock", "");
                // Ends the child without destructors or clean-up, as a kill would.
                _exit(0);
            });
        waitpid(child, nullptr, 0);
    }
    EXPECT_EQ(file_count(), 4u);
    const int used = open((m_directory + ".file.1-2.new").c_str(), O_RDWR | O_CREAT, 0600);
    // The lock marks this part as being in use, so replacements must leave it alone until it is
    // closed.
    ASSERT_EQ(flock(used, LOCK_EX), 0); // as another program does, of another version
    EXPECT_TRUE(FIO_FILE_SYSTEM::replace(path, [&](const std::string& part) {
        // The two foreign files, the locked part and the part being written make 4; what the
        // killed child left is already gone.
        EXPECT_EQ(file_count(), 4u);
        EXPECT_TRUE(replace(path, "another one")); // leaves these alone
        // The inner replacement added "file" and kept the outer part, though both write the same
        // target.
        EXPECT_EQ(file_count(), 5u);
        // There was no file when the outer replacement began. If the inner one's file stayed, the
        // outer one would refuse to overwrite it.
        fs::remove(path);
        return write(part, "new");
    }));
    close(used);
    // With the lock gone, the part counts as abandoned and is removed. The new file and the two
    // foreign ones remain, which makes 3.
    EXPECT_TRUE(replace(path, "new"));
    EXPECT_EQ(read(path), "new");
    EXPECT_EQ(file_count(), 3u);
}

// On a Windows share, nobody else may read or write what is locked.
TEST_F(FioFileSystem, ReplaceLocksNoContents) {
    EXPECT_TRUE(FIO_FILE_SYSTEM::replace(m_directory + "file", [](const std::string& part) {
        const int file = open(part.c_str(), O_RDWR);
        // Asks for the first 2^50 bytes, from offset 0. This kind of lock belongs to the open file
        // and not to the process, so it also collides with a lock held elsewhere in this same
        // process, which makes the test meaningful without a second one.
        struct flock contents = {};
        contents.l_type = F_WRLCK;
        contents.l_len = off_t{1} << 50;
        const bool is_free = flock(file, LOCK_EX | LOCK_NB) == 0 && fcntl(file, F_OFD_SETLK, &contents) == 0;
        close(file);
        return is_free;
    }));
}

TEST_F(FioFileSystem, ReplaceKeepsWhatAnotherProgramWroteMeanwhile) {
    const std::string path = m_directory + "file";
    // Covers a target that did not exist at the start and one that did; in both cases the file
    // that appeared during the callback must win.
    for (const char* found : {"", "old"}) {
        if (*found) write(path, found);
        EXPECT_FALSE(FIO_FILE_SYSTEM::replace(path, [&](const std::string& part) {
            // The callback itself succeeds, so the refusal can come only from noticing that the
            // target has changed.
            return replace(path, "another one's") && write(part, "new");
        }));
        EXPECT_EQ(read(path), "another one's");
        EXPECT_EQ(fio_get_failure(path), ": another program has written it meanwhile");
        EXPECT_EQ(file_count(), 1u);
        // A new attempt starts from the file as it is now, so it succeeds and clears the
        // remembered reason.
        EXPECT_TRUE(replace(path, "new"));
        EXPECT_EQ(fio_get_failure(path), "");
        fs::remove(path);
    }
}

// The part that was written is gone again when the reason is asked for.
TEST_F(FioFileSystem, TellsOfAFullOrClosedDisk) {
    constexpr int NO_SUCH_DISK = 9;
    const pid_t child = fork();
    if (child == 0) {
        // The child gets mounts of its own, and marking them private keeps the small disk from
        // showing up in the parent. It vanishes when the child ends.
        if (unshare(CLONE_NEWNS) != 0 || mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0 ||
            mount("none", m_directory.c_str(), "tmpfs", 0, "size=4m") != 0)
            _exit(NO_SUCH_DISK);
        const std::string path = m_directory + "file";
        // 5 MB cannot fit on the 4 MB disk, so the writing breaks off partway.
        const bool is_written = replace(path, std::string(5 << 20, 'x'));
        // The reason is remembered for this path alone; another file on the same disk has none,
        // because the space is free again.
        const bool is_told =
            fio_get_failure(path) == ": the disk is full" && fio_get_failure(m_directory + "other").empty();
        // Works only if the large part was removed, as it would still fill the disk.
        const bool is_small_written = replace(path, "small");
        mount("none", m_directory.c_str(), nullptr, MS_REMOUNT | MS_RDONLY, nullptr);
        // A read-only disk can be seen without an attempt, so here the other file gets the reason
        // too.
        const bool is_closed = !replace(path, "new") && fio_get_failure(path) == ": the disk is read-only" &&
                               fio_get_failure(m_directory + "other") == ": the disk is read-only";
        // Failed expectations in a child do not reach the parent, so the results travel in the
        // exit code. _exit also keeps the child from running the parent's clean-up.
        _exit(!is_written && is_told && is_small_written && is_closed ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (WEXITSTATUS(status) == NO_SUCH_DISK) GTEST_SKIP() << "only root may have a small disk";
    // Compares the whole status instead of the exit code, so a child that died of a signal fails
    // the test as well.
    EXPECT_EQ(status, 0);
}

TEST_F(FioFileSystem, ReplaceHidesPrivateContents) {
    const std::string path = m_directory + "file";
    struct stat status;
    for (const mode_t mode : {0600, 0644}) {
        write(path, "old");
        chmod(path.c_str(), mode);
        EXPECT_TRUE(FIO_FILE_SYSTEM::replace(path, [&](const std::string& part) {
            // The mode is checked before anything is written, so others cannot read the contents
            // even for a moment. The final mode is set later, as the 0644 round shows.
            return stat(part.c_str(), &status) == 0 && (status.st_mode & 0777) == 0600 && write(part, "new");
        }));
        ASSERT_EQ(stat(path.c_str(), &status), 0);
        EXPECT_EQ(status.st_mode & 0777, mode);
    }
}

// With a list, the mode shows its limit in place of the group's rights.
TEST_F(FioFileSystem, ReplaceKeepsTheAccessList) {
    const ACCESS_LIST list;
    const std::string path = m_directory + "file";
    write(path, "old");
    if (!list.set(path)) GTEST_SKIP() << "no lists on this disk";
    EXPECT_TRUE(replace(path, "new"));
    std::string kept(sizeof(list), '\0');
    // The buffer has exactly the size of the list. A longer list would make the call fail, and a
    // shorter one would return a smaller number.
    EXPECT_EQ(getxattr(path.c_str(), ACCESS_LIST::NAME, kept.data(), kept.size()),
              static_cast<ssize_t>(sizeof(list)));
    EXPECT_EQ(std::memcmp(kept.data(), &list, sizeof(list)), 0);
}

TEST_F(FioFileSystem, WhoCouldUseAFileCanUseItAfterOthersSavedIt) {
    if (geteuid() != 0) GTEST_SKIP() << "only root may become others";
    constexpr unsigned OWNER = 1235, SAVER = 1234;
    // A replaced file belongs to the saver when he may not give it away. In the fourth case the
    // former owner is not in the file's group and would lose his right to write, so the file is
    // written in place. Root needs no such right, so the fifth case may be replaced.
    const struct {
        const char* who;
        uid_t owner;
        gid_t group, savers_group;
        mode_t mode;
        bool is_replaced; // and not written into
    } cases[] = {
        {"those in the access list", OWNER, OWNER, SAVER, 0640, true},
        {"a common group", 0, 0, 0, 0664, true},
        {"everybody", OWNER, OWNER, SAVER, 0666, true},
        {"a group without the owner", OWNER, SAVER, SAVER, 0664, false},
        {"a group without root, who owns it", 0, SAVER, SAVER, 0660, true},
    };
    const auto as = [](uid_t user, gid_t group, const auto& act) {
        // The group comes first, because the right to change it is lost with root. On the way back
        // the user comes first for the same reason, and this happens even if the action failed.
        const bool is_done = setegid(group) == 0 && seteuid(user) == 0 && act();
        return seteuid(0) == 0 && setegid(0) == 0 && is_done;
    };
    // Lets the other users create their parts beside the file.
    chmod(m_directory.c_str(), 0777);
    const std::string path = m_directory + "file";
    for (const auto& c : cases) {
        write(path, "old");
        struct stat before, after = {};
        ASSERT_TRUE(chown(path.c_str(), c.owner, c.group) == 0 && chmod(path.c_str(), c.mode) == 0);
        ACCESS_LIST list;
        list.entries[2].rights = 4; // the group may read
        if (c.mode == 0640 && !list.set(path)) continue;
        ASSERT_EQ(stat(path.c_str(), &before), 0);
        const auto save = [&] { return replace(path, "new"); };
        // Owner and saver take turns, so rights must also survive when the file has changed hands
        // several times.
        for (int i = 0; i < 3; ++i) {
            EXPECT_TRUE(as(SAVER, c.savers_group, save)) << c.who;
            // Only the first save is judged by its inode, since a later one might be given the
            // freed number again.
            if (i == 0) stat(path.c_str(), &after);
            EXPECT_TRUE(as(9999, c.group, [&] { return read(path) == "new"; })) << c.who;
            EXPECT_TRUE(as(c.owner, c.owner, save)) << c.who;
        }
        EXPECT_EQ(after.st_ino != before.st_ino, c.is_replaced) << c.who;
        fs::remove(path);
    }
}

TEST_F(FioFileSystem, ReplacesFilesInAFolderThatMayNotBeChanged) {
    const std::string folder = m_directory + "folder/", path = folder + "file";
    fs::create_directory(folder);
    // Longer than the new text on purpose: writing in place without cutting the file would leave
    // "new and longer".
    write(path, "old and longer");
    chmod(path.c_str(), 0666);
    chmod(folder.c_str(), 0555);
    const bool is_root = geteuid() == 0; // who may change every folder
    ASSERT_TRUE(!is_root || seteuid(65534) == 0);
    // Even when the file is written in place, a failed callback must not touch it, so the contents
    // have to be complete beforehand.
    EXPECT_FALSE(replace(path, "half", false));
    EXPECT_EQ(read(path), "old and longer");
    EXPECT_TRUE(replace(path, "new"));
    EXPECT_EQ(read(path), "new");
    // A new file needs a change to the folder itself, which is not allowed.
    EXPECT_FALSE(replace(folder + "other", "new"));
    ASSERT_TRUE(!is_root || seteuid(0) == 0);
    chmod(folder.c_str(), 0755);
}

// The file behind the link is replaced and the link stays. A dangling link gets its target
// created, here "future", found relative to the link's folder.
TEST_F(FioFileSystem, ReplaceFollowsLinks) {
    write(m_directory + "real", "old");
    fs::create_symlink("real", m_directory + "link");
    fs::create_symlink("future", m_directory + "dangling");
    EXPECT_TRUE(replace(m_directory + "link", "new"));
    EXPECT_TRUE(replace(m_directory + "dangling", "new"));
    EXPECT_TRUE(fs::is_symlink(m_directory + "link"));
    EXPECT_EQ(read(m_directory + "real"), "new");
    EXPECT_EQ(read(m_directory + "future"), "new");
}

TEST_F(FioFileSystem, ReplaceWritesDevicesThemselves) {
    std::string written;
    // A device must not be swapped for a regular file, so the callback gets the device's own path
    // instead of a part.
    EXPECT_TRUE(FIO_FILE_SYSTEM::replace("/dev/null", [&](const std::string& path) {
        written = path;
        return true;
    }));
    EXPECT_EQ(written, "/dev/null");
    EXPECT_TRUE(fs::is_character_file("/dev/null"));
}

// The last argument allows overwriting. A failed copy leaves an existing target as it was and
// creates no new one, and an empty source must still empty the target.
TEST_F(FioFileSystem, Copies) {
    const std::string from = m_directory + "from", to = m_directory + "to";
    write(from, "1");
    write(to, "2");
    EXPECT_FALSE(FIO_FILE_SYSTEM::copy(from, to, false));
    EXPECT_EQ(read(to), "2");
    EXPECT_TRUE(FIO_FILE_SYSTEM::copy(from, to, true));
    EXPECT_EQ(read(to), "1");
    EXPECT_FALSE(FIO_FILE_SYSTEM::copy(m_directory + "missing", to, true));
    EXPECT_EQ(read(to), "1");
    EXPECT_FALSE(FIO_FILE_SYSTEM::copy(m_directory + "missing", m_directory + "new", true));
    EXPECT_FALSE(FIO_FILE_SYSTEM::exists(m_directory + "new"));
    EXPECT_FALSE(FIO_FILE_SYSTEM::copy(m_directory, to, true));
    write(from, "");
    EXPECT_TRUE(FIO_FILE_SYSTEM::copy(from, to, true));
    EXPECT_EQ(read(to), "");
}

TEST_F(FioFileSystem, ACopyMayBeWritten) {
    const std::string from = m_directory + "from", to = m_directory + "to";
    // Whoever may read the original may also write the copy, less what the umask takes away. For
    // 0444 this gives 0666, and a umask of 022 leaves 0644; 0755 becomes 0777, and 027 leaves
    // 0750.
    const struct {
        mode_t original, umask, copy;
    } cases[] = {
        {0444, 022, 0644}, {0644, 002, 0664}, {0400, 022, 0600}, {0640, 002, 0660}, {0755, 027, 0750}};
    write(from, "1");
    for (const auto& c : cases) {
        chmod(from.c_str(), c.original);
        const mode_t former = umask(c.umask);
        EXPECT_TRUE(FIO_FILE_SYSTEM::copy(from, to, false));
        umask(former);
        struct stat status;
        ASSERT_EQ(stat(to.c_str(), &status), 0);
        EXPECT_EQ(status.st_mode & 0777, c.copy) << std::oct << c.original;
        // The copy is made without leave to overwrite, so the next round needs the target gone.
        fs::remove(to);
    }
}

TEST_F(FioFileSystem, RemovesAndRenames) {
    const std::string path = m_directory + "file";
    // A missing file is a failure for remove but a success for remove_if_exists, which fails only
    // if something is still there afterwards.
    EXPECT_FALSE(FIO_FILE_SYSTEM::remove(path));
    EXPECT_TRUE(FIO_FILE_SYSTEM::remove_if_exists(path));
    write(path, "");
    EXPECT_TRUE(FIO_FILE_SYSTEM::exists(path));
    EXPECT_FALSE(FIO_FILE_SYSTEM::exists(""));
    EXPECT_TRUE(FIO_FILE_SYSTEM::rename(path, path + "2"));
    EXPECT_FALSE(FIO_FILE_SYSTEM::rename(path, path + "2"));
    EXPECT_TRUE(FIO_FILE_SYSTEM::remove_if_exists(path + "2"));
    EXPECT_TRUE(FIO_FILE_SYSTEM::create_directory(m_directory + "a/b/"));
    EXPECT_FALSE(FIO_FILE_SYSTEM::remove_if_exists(m_directory + "a")) << "not empty";
    EXPECT_FALSE(FIO_FILE_SYSTEM::create_directory("/dev/null/a"));
}

TEST_F(FioFileSystem, Status) {
    FIO_FILE_STATUS status;
    EXPECT_FALSE(FIO_FILE_SYSTEM::status(m_directory + "file", &status));
    write(m_directory + "file", "12345");
    ASSERT_TRUE(FIO_FILE_SYSTEM::status(m_directory + "file", &status));
    EXPECT_EQ(status.size, 5);
    // Checks the magnitude: a time counted in seconds or microseconds would lie far below this.
    EXPECT_GT(status.modification_time, 1'600'000'000'000'000'000);
}

TEST_F(FioFileSystem, CurrentDirectoryIsNeverCut) {
    const std::string former = FIO_FILE_SYSTEM::get_current_directory();
    ASSERT_TRUE(FIO_FILE_SYSTEM::set_current_directory(m_directory));
    const std::string current = FIO_FILE_SYSTEM::get_current_directory();
    // Room for the text and its closing zero. One byte less must be refused instead of yielding a
    // shortened path.
    std::string buffer(current.size() + 1, '?');
    EXPECT_TRUE(FIO_FILE_SYSTEM::get_current_directory(buffer.data(), buffer.size()));
    EXPECT_STREQ(buffer.c_str(), current.c_str());
    EXPECT_FALSE(FIO_FILE_SYSTEM::get_current_directory(buffer.data(), buffer.size() - 1));
    EXPECT_FALSE(FIO_FILE_SYSTEM::set_current_directory(m_directory + "missing"));
    // The test folder is about to be deleted, so the process must not stay in it.
    FIO_FILE_SYSTEM::set_current_directory(former);
}

TEST_F(FioFileSystem, FindsByPattern) {
    for (const char* name : {"rev.sof", "rev", "rev2.x.y", "other.sof", "a[b].v"})
        write(m_directory + name, "");
    const auto find = [this](const std::string& pattern) {
        FIO_FIND search(m_directory + pattern);
        std::vector<std::string> names;
        // An empty name ends the search; a folder that does not exist therefore gives an empty
        // list.
        for (std::string name = search.first(); !name.empty(); name = search.next())
            names.push_back(name);
        return names;
    };
    using NAMES = std::vector<std::string>;
    // As on Windows, ".*" also matches a name without a dot, so "rev" is found. The expected names
    // are in sorted order.
    EXPECT_EQ(find("rev*.*"), (NAMES{"rev", "rev.sof", "rev2.x.y"}));
    EXPECT_EQ(find("*.sof"), (NAMES{"other.sof", "rev.sof"}));
    EXPECT_EQ(find("*"), (NAMES{"a[b].v", "other.sof", "rev", "rev.sof", "rev2.x.y"}));
    EXPECT_EQ(find("rev?.*y"), (NAMES{"rev2.x.y"}));
    // Brackets are ordinary characters here, not a set to choose from as in a shell.
    EXPECT_EQ(find("a[b].v"), (NAMES{"a[b].v"}));
    EXPECT_EQ(find("missing/*"), NAMES{});

    std::vector<std::string> paths;
    for (const FIO_PATH& path : FIO_FIND("/x/lib;" + m_directory + "r*.sof;;lib2/").get_paths())
        paths.push_back(path.fullpath());
    // Entries without a wildcard stay as they are, even if nothing exists there; patterns are
    // expanded in place and empty entries dropped.
    EXPECT_EQ(paths, (NAMES{"/x/lib", m_directory + "rev.sof", "lib2/"}));
}

TEST(FioSplitPath, TakesAPathApart) {
    // The drive starts as "?" to show that it is really overwritten with an empty text. The
    // extension keeps its dot, and parts that are not wanted may be null.
    std::string drive = "?", directory, name, extension;
    FIO_FILE_SYSTEM::splitpath("a/b/rev.ksf", &drive, &directory, &name, &extension);
    EXPECT_EQ(drive + "|" + directory + "|" + name + "|" + extension, "|a/b/|rev|.ksf");
    FIO_FILE_SYSTEM::splitpath("rev", nullptr, nullptr, &name, nullptr);
    EXPECT_EQ(name, "rev");
}
