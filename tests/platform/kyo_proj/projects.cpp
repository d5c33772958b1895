/*
 * Runs the life of a project on real files: creating, opening, changing, copying and closing. Each
 * test gets its own temporary folder with a project "top" and a revision "r1", which is created
 * but not yet open. The open project is shared by the whole process, so the fixture closes it
 * before it removes the folder. A window records the notifications and can refuse one of them,
 * while second file descriptors with locks, read-only files and pipes stand for other users and
 * damaged folders.
 */
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <kyo_proj.h>
#include <sstream>
#include <sys/file.h>
#include <sys/inotify.h>
#include <sys/stat.h>
#include <unistd.h>
#include <yux_zeb.h>
#include <zyl_ntfq.h>

using testing::ElementsAre;

namespace {

// Notes the project notifications and refuses those it is told to.
class WINDOW : public NTFQ_NOTIFY_TARGET {
public:
    const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }
    // Keeps the verdict it is given, so a refusal that came before stands, and adds its own for
    // the message named in refused.
    bool on_ntfq_notify(int id, std::uint64_t data, bool ok) override {
        for (const char* name : {NTFQ_MSG_PRE_NOTIFY_PROJECT_OPEN, NTFQ_MSG_NOTIFY_PROJECT_OPEN,
                                 NTFQ_MSG_POST_NOTIFY_PROJECT_OPEN, NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE,
                                 NTFQ_MSG_NOTIFY_PROJECT_CLOSE, NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE})
            if (id == ntfq_get_message(name)) {
                // Skips the nine characters of "NTFQ_MSG_", which gives entries such as
                // "NOTIFY_PROJECT_OPEN 0".
                seen.push_back(std::string(name + 9) + " " + std::to_string(data));
                return ok && refused != name;
            }
        return ok;
    }
    std::vector<std::string> seen;
    // Takes the full message name, not the shortened one of seen. While it is empty, nothing is
    // refused.
    std::string refused;
};

} // namespace

class Projects : public testing::Test {
protected:
    Projects() {
        // mkdtemp() replaces the X characters in place, so it needs a string that may be written
        // to. The slash added behind the result lets the tests append file names directly.
        std::string name = std::filesystem::temp_directory_path() / "projXXXXXX";
        m_directory = std::string(mkdtemp(name.data())) + "/";
        EXPECT_EQ(PROJ_PROJECT::create(m_directory + "top", "r1", true), PROJ_SUCCESS);
    }
    ~Projects() override {
        // A refusal left over from the test would keep the project open for the next one. Closing
        // fails harmlessly if nothing is open, so its result is not checked.
        m_window.refused.clear();
        proj_dyn_impl_close_project();
        std::filesystem::remove_all(m_directory);
    }

    PROJ_STATUS open(bool force = false) { return PROJ_PROJECT::open(m_directory + "top", "", force); }
    void write(const std::string& name, const std::string& text) {
        // The stream is a temporary and closes with this statement, so the next call already sees
        // the text.
        std::ofstream(m_directory + name) << text;
    }
    // A missing file reads as "", just like an empty one; tests that need the difference have to
    // ask exists().
    std::string read(const std::string& name) {
        std::ostringstream text;
        text << std::ifstream(m_directory + name).rdbuf();
        return text.str();
    }

    std::string m_directory;
    // It receives the notifications without being registered by a test.
    WINDOW m_window;
};

TEST_F(Projects, OpenAndCloseTellTheWindows) {
    ASSERT_EQ(open(), PROJ_SUCCESS);
    // The number behind the POST message is the outcome: 1 for success, and 0 when closing is
    // refused below.
    EXPECT_THAT(m_window.seen, ElementsAre("PRE_NOTIFY_PROJECT_OPEN 0", "NOTIFY_PROJECT_OPEN 0",
                                           "POST_NOTIFY_PROJECT_OPEN 1"));
    PROJ_PROJECT_BASE* project = proj_dyn_impl_get_current();
    ASSERT_TRUE(project);
    EXPECT_EQ(project->get_project_file().fullpath(), m_directory + "top.kpf");
    EXPECT_EQ(project->get_directory(), m_directory);
    EXPECT_EQ(project->get_database_directory(), m_directory + "db/");
    EXPECT_EQ(project->get_revision(), "r1");
    EXPECT_STREQ(project->get_active_revision_object()->get_revision_name(), "r1");

    m_window.seen.clear();
    // A refused closing leaves the project current, but the windows still get the POST message, so
    // that they can return to work.
    m_window.refused = NTFQ_MSG_NOTIFY_PROJECT_CLOSE;
    EXPECT_FALSE(proj_dyn_impl_close_project());
    EXPECT_TRUE(PROJ_PROJECT::get_current());
    EXPECT_EQ(m_window.seen.back(), "POST_NOTIFY_PROJECT_CLOSE 0");
    EXPECT_EQ(open(), PROJ_NOT_OPENED); // another opening closes the project first
    m_window.refused.clear();
    EXPECT_TRUE(proj_dyn_impl_close_project());
    EXPECT_EQ(m_window.seen.back(), "POST_NOTIFY_PROJECT_CLOSE 1");
    EXPECT_FALSE(PROJ_PROJECT::get_current());
    // With nothing open there is nothing to close, which counts as failure.
    EXPECT_FALSE(proj_dyn_impl_close_project());
}

TEST_F(Projects, OpeningFailsWithItsReason) {
    EXPECT_EQ(PROJ_PROJECT::open(m_directory + "other", "", false), PROJ_FILE_NOT_FOUND);
    EXPECT_EQ(PROJ_PROJECT::open(m_directory + "top.kpf", "r9", false), PROJ_NO_SUCH_REVISION);
    EXPECT_TRUE(m_window.seen.empty()) << "an open project stays open";
    m_window.refused = NTFQ_MSG_PRE_NOTIFY_PROJECT_OPEN;
    EXPECT_EQ(open(), PROJ_NOT_OPENED);
    m_window.refused.clear();
    // Opening a pipe for reading normally waits for a writer, so a project file has to be
    // recognized as a pipe instead of being read like a plain file. The settings file below gets
    // the same treatment with another status.
    ASSERT_EQ(mkfifo((m_directory + "pipe.kpf").c_str(), 0600), 0); // which nobody writes into
    EXPECT_EQ(PROJ_PROJECT::open(m_directory + "pipe", "", false), PROJ_ACCESS_DENIED);
    write("piped.kpf", "REVISION = piped\n");
    ASSERT_EQ(mkfifo((m_directory + "piped.ksf").c_str(), 0600), 0);
    EXPECT_EQ(PROJ_PROJECT::open(m_directory + "piped", "", false), PROJ_NOT_OPENED);
    // A plain file named db keeps the folder of that name from being created.
    std::filesystem::remove_all(m_directory + "db");
    write("db", "in the way");
    EXPECT_EQ(open(), PROJ_NO_DATABASE_DIRECTORY);
    EXPECT_FALSE(PROJ_PROJECT::get_current());
}

TEST_F(Projects, OneThatCannotBeOpenedLeavesTheOpenOneAndItsOwnFiles) {
    ASSERT_EQ(open(), PROJ_SUCCESS);
    for (const char* name : {"unread", "locked", "elsewhere", "refused"})
        EXPECT_EQ(PROJ_PROJECT::create(m_directory + name + "/" + name, "", true), PROJ_SUCCESS);
    // A marker left by a merge conflict is no assignment, so these settings can't be read.
    write("unread/unread.ksf", "<<<<<<< HEAD\n");
    std::filesystem::create_directory(m_directory + "locked/db");
    // The version itself is fine here; the missing write permission alone stops the opening.
    write("locked/db/locked.version", "Version 1.0\n");
    std::filesystem::permissions(m_directory + "locked/db/locked.version",
                                 std::filesystem::perms::owner_read);
    std::filesystem::create_directory(m_directory + "elsewhere/db");
    // A flock() belongs to the open file description, not to the process. A second open() of the
    // same file therefore conflicts just as another program would.
    const int other = ::open((m_directory + "elsewhere/db/lock_elsewhere").c_str(), O_RDWR | O_CREAT, 0666);
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    m_window.seen.clear();
    for (const auto& [name, status] : {std::pair("unread", PROJ_NOT_OPENED),
                                       {"locked", PROJ_DATABASE_READ_ONLY},
                                       {"elsewhere", PROJ_OPEN_ELSEWHERE}})
        EXPECT_EQ(PROJ_PROJECT::open(m_directory + name + "/" + name, "", false), status) << name;
    EXPECT_THAT(m_window.seen, ElementsAre()) << "no window was closed for it";
    // Now the open project's closing is what fails. The new project must not have been given a
    // database folder by then, since it won't be opened.
    m_window.refused = NTFQ_MSG_NOTIFY_PROJECT_CLOSE;
    EXPECT_EQ(PROJ_PROJECT::open(m_directory + "refused/refused", "", false), PROJ_NOT_OPENED);
    EXPECT_FALSE(std::filesystem::exists(m_directory + "refused/db"));
    ASSERT_TRUE(PROJ_PROJECT::get_current());
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_name(), "top");
    ::close(other);
}

// It would be gone again when another job in the folder uses it.
TEST_F(Projects, AskingMakesNoDatabaseFolder) {
    // The watch also notices a folder that is made and removed again at once, which a look at the
    // directory afterwards would miss. IN_NONBLOCK keeps read() from waiting when nothing was
    // created.
    const int watch = inotify_init1(IN_NONBLOCK);
    ASSERT_GE(inotify_add_watch(watch, m_directory.c_str(), IN_CREATE), 0);
    EXPECT_EQ(PROJ_PROJECT::check_files(m_directory + "top.kpf", "r1"), PROJ_SUCCESS);
    // The bytes are read as inotify_event records, so the buffer needs their alignment.
    alignas(inotify_event) char events[4096];
    const ssize_t size = ::read(watch, events, sizeof(events));
    // Without events read() gives -1, and the loop doesn't run.
    for (ssize_t at = 0; at < size;) {
        const auto& made = reinterpret_cast<const inotify_event&>(events[at]);
        EXPECT_STRNE(made.name, "db");
        // A record is followed by len bytes for its name, padding included, so the next one starts
        // behind both.
        at += static_cast<ssize_t>(sizeof(made) + made.len);
    }
    ::close(watch);
}

TEST_F(Projects, TheOpenOneIsNotOpenElsewhere) {
    // The link leads to the folder itself, so "linked/top" is the same project by another path.
    // Opening it again must not trip over the lock that this process already holds.
    std::filesystem::create_directory_symlink(".", m_directory + "linked");
    for (const char* path : {"top", "top", "linked/top", "top"})
        EXPECT_EQ(PROJ_PROJECT::open(m_directory + path, "", false), PROJ_SUCCESS) << path;
}

TEST_F(Projects, ALinkToAProjectOpensIt) {
    std::filesystem::create_directory(m_directory + "desktop");
    // A relative link is resolved from its own folder, so this one leads from desktop to the
    // project file above it.
    std::filesystem::create_symlink("../top.kpf", m_directory + "desktop/link.kpf");
    ASSERT_EQ(PROJ_PROJECT::open(m_directory + "desktop/link.kpf", "", false), PROJ_SUCCESS);
    // The project works where the original lies, not where the link does.
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_directory(), m_directory);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_name(), "top");
    // Who links the settings, too, wants to work there.
    std::filesystem::create_symlink("../r1.ksf", m_directory + "desktop/r1.ksf");
    // With the settings linked beside it, desktop becomes the project's folder, and the database
    // goes there too.
    ASSERT_EQ(PROJ_PROJECT::open(m_directory + "desktop/link.kpf", "", false), PROJ_SUCCESS);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_directory(), m_directory + "desktop/");
    // Somebody else may do so while the original is open here.
    ASSERT_EQ(open(), PROJ_SUCCESS);
    // The lock file is named after the link and exists since the opening from desktop. It is free
    // again, because opening the original closed that project.
    const int other = ::open((m_directory + "desktop/db/lock_link").c_str(), O_RDWR);
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    EXPECT_EQ(PROJ_PROJECT::open(m_directory + "desktop/link.kpf", "", false), PROJ_OPEN_ELSEWHERE);
    ::close(other);
}

TEST_F(Projects, AProjectThatIsOpenElsewhereNeedsForce) {
    std::filesystem::create_directory(m_directory + "db");
    // The lock file is "lock_" and the project's name inside db, here made by hand because the
    // project hasn't been opened yet.
    const int other = ::open((m_directory + "db/lock_top").c_str(), O_RDWR | O_CREAT, 0666);
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    EXPECT_EQ(open(), PROJ_OPEN_ELSEWHERE);
    EXPECT_TRUE(m_window.seen.empty()); // no window was closed for it
    EXPECT_EQ(open(true), PROJ_SUCCESS);
    proj_dyn_impl_close_project();
    ::close(other);
    EXPECT_EQ(open(), PROJ_SUCCESS);
    // Checks the lock from the other side: it is taken while the project is open and free once it
    // is closed.
    const int late = ::open((m_directory + "db/lock_top").c_str(), O_RDWR);
    EXPECT_NE(flock(late, LOCK_EX | LOCK_NB), 0);
    proj_dyn_impl_close_project();
    EXPECT_EQ(flock(late, LOCK_EX | LOCK_NB), 0);
    ::close(late);
}

TEST_F(Projects, ADatabaseOfAnotherVersionIsReplaced) {
    std::filesystem::create_directory(m_directory + "db");
    std::string version;
    // A folder without a note of the version is compatible, since there is nothing in it to
    // replace.
    EXPECT_EQ(proj_dyn_impl_check_database(m_directory + "top.kpf", "", &version), PROJ_COMPATIBLE);
    write("db/r1.version", "Version 0.9\n");
    write("db/r1.names", "old");
    // These belong to the revisions "r1_b" and "r1.2". Going by the beginning "r1", or even "r1.",
    // would delete them together with the files of r1.
    write("db/r1_b.names", "another revision's");
    write("db/r1.2.names", "another revision's");
    write("db/r1.2.version", "Version 1.0\n");
    EXPECT_EQ(proj_dyn_impl_check_database(m_directory + "top.kpf", "", &version), PROJ_OTHER_VERSION);
    EXPECT_EQ(version, "Version 0.9");
    ASSERT_EQ(open(), PROJ_SUCCESS);
    EXPECT_FALSE(std::filesystem::exists(m_directory + "db/r1.names"));
    for (const char* other : {"db/r1_b.names", "db/r1.2.names", "db/r1.2.version"})
        EXPECT_TRUE(std::filesystem::exists(m_directory + other)) << other;
    EXPECT_EQ(proj_dyn_impl_check_database(m_directory + "top.kpf", "r1", &version), PROJ_COMPATIBLE);

    ASSERT_EQ(PROJ_PROJECT::get_current()->add_revision("r2"), PROJ_SUCCESS);
    write("db/r2.version", "Version 0.9\n");
    write("db/r2.names", "old");
    // Switching the revision replaces an old database just as opening does, and writes the current
    // version into the note.
    EXPECT_EQ(PROJ_PROJECT::set_active_revision("r2"), PROJ_SUCCESS);
    EXPECT_FALSE(std::filesystem::exists(m_directory + "db/r2.names"));
    EXPECT_EQ(read("db/r2.version"), "Version 1.0\n");
}

TEST_F(Projects, OnlyTheRevisionsOwnDatabaseNeedsToBeWritable) {
    std::filesystem::create_directory(m_directory + "db");
    // The order matters, because the first note stays read-only: that of r1.2 must not disturb the
    // opening of r1, while that of r1 itself must prevent it.
    for (const char* note : {"db/r1.2.version", "db/r1.version"}) {
        write(note, "Version 1.0\n");
        std::filesystem::permissions(m_directory + note, std::filesystem::perms::owner_read);
        EXPECT_EQ(open(), note == std::string("db/r1.version") ? PROJ_DATABASE_READ_ONLY : PROJ_SUCCESS);
    }
}

// A former version copied the names of a design with their permissions.
TEST_F(Projects, ReadOnlyNamesOfADesignKeepNoProjectClosed) {
    std::filesystem::create_directory(m_directory + "db");
    for (const std::string file : {"db/r1.names", "db/r2.names"}) {
        write(file, "results");
        std::filesystem::permissions(m_directory + file, std::filesystem::perms::owner_read);
    }
    std::filesystem::create_directory(m_directory + "db/r1.names.copy"); // in the way of a writable one
    EXPECT_EQ(open(), PROJ_DATABASE_READ_ONLY) << "no compilation could write them";
    std::filesystem::remove(m_directory + "db/r1.names.copy");
    EXPECT_EQ(open(), PROJ_SUCCESS);
    // The results have to survive while the files become replaceable, even those of r2, which is
    // not a revision of this project.
    for (const std::string file : {"db/r1.names", "db/r2.names"}) {
        EXPECT_EQ(read(file), "results");
        EXPECT_TRUE(FIO_FILE_SYSTEM::replace(m_directory + file, "new")) << file;
    }
}

TEST_F(Projects, ANoteOfTheVersionThatWasCutOffCountsAsNone) {
    std::filesystem::create_directory(m_directory + "db");
    // An empty note is not taken for another version. Otherwise opening would delete the results,
    // as it does for "Version 0.9"; instead they stay and the note is written anew.
    write("db/r1.version", "");
    write("db/r1.names", "results");
    EXPECT_EQ(proj_dyn_impl_check_database(m_directory + "top.kpf", "", nullptr), PROJ_COMPATIBLE);
    ASSERT_EQ(open(), PROJ_SUCCESS);
    EXPECT_EQ(read("db/r1.names"), "results");
    EXPECT_NE(read("db/r1.version"), "");
}

TEST_F(Projects, AreCreatedUnderLegalNamesOnly) {
    EXPECT_EQ(PROJ_PROJECT::create(m_directory + "a*b", "", true), PROJ_ILLEGAL_PROJECT_NAME);
    EXPECT_EQ(PROJ_PROJECT::create(m_directory + "new", "r/1", true), PROJ_ILLEGAL_REVISION_NAME);
    // These contain no forbidden character, but they can't serve as file names either.
    for (const char* name : {"", ".", ".."})
        EXPECT_TRUE(PROJ_PROJECT::contains_illegal_characters(name)) << name;
    EXPECT_FALSE(PROJ_PROJECT::contains_illegal_characters("a .b"));
    EXPECT_EQ(PROJ_PROJECT::create(m_directory + "top", "", true), PROJ_ACCESS_DENIED); // exists
    // The dot belongs to the name: the extensions are appended, giving "my design.v2.kpf", and
    // don't replace ".v2". The folder sub is created on the way.
    EXPECT_EQ(PROJ_PROJECT::create(m_directory + "sub/my design.v2", "", true), PROJ_SUCCESS);
    EXPECT_TRUE(PROJ_PROJECT::exists(m_directory + "sub/my design.v2"));
    EXPECT_EQ(read("sub/my design.v2.kpf"), "REVISION = my design.v2\n");
    EXPECT_TRUE(std::filesystem::exists(m_directory + "sub/my design.v2.ksf"));
}

TEST_F(Projects, FilesAreAddedOnce) {
    ASSERT_EQ(open(), PROJ_SUCCESS);
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    EXPECT_TRUE(project->add_file(m_directory + "src/a.v"));
    // Adding a file that is already listed succeeds without a second entry. The absolute path, the
    // one with ".." and the one through a link all come down to "src/a.v", which need not exist.
    EXPECT_TRUE(project->add_file("src/../src/a.v"));
    EXPECT_TRUE(project->add_file(m_directory + "s.wdk"));
    // The link lies beside the project folder, so its path doesn't begin with m_directory. It has
    // to be removed here, because the destructor clears just the folder.
    const std::string link = m_directory.substr(0, m_directory.size() - 1) + ".link";
    std::filesystem::create_directory_symlink(m_directory, link);
    EXPECT_TRUE(project->add_file(link + "/src/a.v"));
    std::filesystem::remove(link);
    EXPECT_EQ(read("r1.ksf"), "set_global_assignment -name SOURCE_FILE src/a.v\n"
                              "set_global_assignment -name ANALYZER_SOURCE_FILE s.wdk\n");
    // While a reader holds the lock, add_file() has to fail and leave neither the settings in
    // memory nor the file changed.
    ZEB_MANAGER::get_zeb_manager()->read_lock(); // somebody looks at the settings
    EXPECT_FALSE(project->add_file("b.v"));
    ZEB_MANAGER::get_zeb_manager()->read_unlock();
    EXPECT_EQ(project->get_variable_value(ZEB_VARIABLE_SOURCE_FILE), m_directory + "src/a.v");
    EXPECT_EQ(read("r1.ksf").find("b.v"), std::string::npos);
    std::filesystem::permissions(m_directory + "r1.ksf", std::filesystem::perms::owner_read);
    EXPECT_FALSE(project->add_file("c.v")) << "it would be gone with the next start";
}

TEST_F(Projects, ReadOnlySettingsDoNotHoldAProjectOpen) {
    ASSERT_EQ(open(), PROJ_SUCCESS);
    // The lock is not given back before closing, so the new value exists in memory alone when the
    // file becomes read-only. Closing has to succeed all the same, and the value is lost.
    ZEB_MANAGER::get_zeb_manager()->write_lock(false);
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_TOP_ENTITY);
    request.set_value_string("cpu");
    ZEB_MANAGER::get_zeb_manager()->set_global_assignment(&request);
    std::filesystem::permissions(m_directory + "r1.ksf", std::filesystem::perms::owner_read);
    EXPECT_TRUE(PROJ_PROJECT::get_current()->has_read_only_settings());
    EXPECT_TRUE(proj_dyn_impl_close_project());
    EXPECT_EQ(read("r1.ksf"), "");
}

TEST_F(Projects, ARefusedChangeDoesNotHoldAProjectOpen) {
    ASSERT_EQ(open(), PROJ_SUCCESS);
    ASSERT_EQ(PROJ_PROJECT::get_current()->add_revision("golden"), PROJ_SUCCESS);
    // Differs from "golden" in case alone, which is enough to refuse it.
    EXPECT_EQ(PROJ_PROJECT::get_current()->add_revision("Golden"), PROJ_ILLEGAL_REVISION_NAME);
    std::filesystem::permissions(m_directory + "golden.ksf", std::filesystem::perms::owner_read);
    ZEB_REVISION_MANAGER* golden = nullptr;
    // Gives access to the settings of a revision that isn't the active one.
    ZEB_MANAGER::get_zeb_manager()->retain_side_manager("golden", &golden);
    ASSERT_TRUE(golden->write_lock(false));
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_TOP_ENTITY);
    request.set_value_string("cpu");
    golden->set_global_assignment(&request);
    // Unlocking is what saves, so the read-only file shows up here as a failure. The change that
    // could not be saved must not block the closing afterwards.
    EXPECT_FALSE(golden->write_unlock(true));
    EXPECT_TRUE(proj_dyn_impl_close_project());
}

TEST_F(Projects, AFolderThatIsGoneDoesNotHoldAProjectOpen) {
    ASSERT_EQ(open(), PROJ_SUCCESS);
    // Takes the settings, the database and its lock file away under the open project. Changes must
    // fail from now on, but closing may not depend on writing anything.
    std::filesystem::remove_all(m_directory);
    EXPECT_FALSE(PROJ_PROJECT::get_current()->add_file("a.v"));
    EXPECT_TRUE(proj_dyn_impl_close_project());
}

TEST_F(Projects, CopiesKeepTheirFilesReachable) {
    std::filesystem::create_directory(m_directory + "src");
    write("src/a.v", "module");
    write("r1.names", "a");
    write("r1.sim.vcd", "b");
    // An hour back, so that a copy which keeps the time can be told from one stamped with the
    // present.
    const auto time = std::filesystem::last_write_time(m_directory) - std::chrono::hours(1);
    std::filesystem::last_write_time(m_directory + "r1.sim.vcd", time);
    write(
        "r1.ksf",
        "set_global_assignment -name SOURCE_FILE src/a.v\nset_global_assignment -name SOURCE_FILE /x/b.v\n");
    ASSERT_EQ(open(), PROJ_SUCCESS);
    EXPECT_EQ(PROJ_PROJECT::copy_project(m_directory + "copy", "new", "r9", true, nullptr),
              PROJ_NO_SUCH_REVISION);
    EXPECT_EQ(PROJ_PROJECT::copy_project(m_directory + "copy", "n?", "r1", true, nullptr),
              PROJ_ILLEGAL_PROJECT_NAME);
    // The second revision is there to be left out: the copy of r1 must list r1 alone in its
    // project file.
    PROJ_PROJECT::get_current()->add_revision("r2");
    // The same folder in another spelling. Copying onto itself would overwrite the files it reads
    // from, so it has to be recognized and refused.
    const std::string own_directory = m_directory + "src/../";
    EXPECT_EQ(PROJ_PROJECT::copy_project(own_directory, "top", "r1", true, nullptr), PROJ_ACCESS_DENIED);
    EXPECT_EQ(read("top.kpf"), "REVISION = r1\nREVISION = r2\n");
    // The name makes it one of the files of r1, so the copy fails on it partway.
    std::filesystem::create_directory(m_directory + "r1.parts"); // can't be copied as a file
    EXPECT_EQ(PROJ_PROJECT::copy_project(m_directory + "copy", "new", "r1", true, nullptr, false),
              PROJ_ACCESS_DENIED);
    std::filesystem::remove(m_directory + "r1.parts");
    std::vector<std::string> files;
    // Repeats the call that failed, again without permission to replace files, so the failed
    // attempt must not have left something in the way.
    ASSERT_EQ(PROJ_PROJECT::copy_project(m_directory + "copy", "new", "r1", true, &files, false),
              PROJ_SUCCESS);
    EXPECT_EQ(read("copy/src/a.v"), "module");
    EXPECT_EQ(read("copy/r1.ksf"), read("r1.ksf"));
    EXPECT_EQ(read("copy/r1.names") + read("copy/r1.sim.vcd"), "ab") << "what it is compiled from";
    EXPECT_EQ(std::filesystem::last_write_time(m_directory + "copy/r1.sim.vcd"), time);
    EXPECT_EQ(read("copy/new.kpf"), "REVISION = r1\n");
    // Names the original that was copied along; /x/b.v, which the test doesn't create, is not
    // among them.
    EXPECT_THAT(files, ElementsAre(m_directory + "src/a.v"));
    // Without copied sources, "src/a.v" would point into the new folder, so the settings must name
    // the original by its full path.
    ASSERT_EQ(PROJ_PROJECT::copy_project(m_directory + "linked", "new", "r1", false, nullptr), PROJ_SUCCESS);
    EXPECT_NE(read("linked/r1.ksf").find("SOURCE_FILE " + m_directory + "src/a.v"), std::string::npos);
}

TEST_F(Projects, CopiesReplaceAllOrNothing) {
    write("r1.names", "a");
    // The link is copied as it is. On the second copy it already lies in the target, where a check
    // that follows links would report that nothing is there.
    std::filesystem::create_symlink("/gone/r1.vcd", m_directory + "r1.sim.vcd");
    ASSERT_EQ(open(), PROJ_SUCCESS);
    const auto copy = [this] {
        return PROJ_PROJECT::copy_project(m_directory + "copy", "new", "r1", true, nullptr);
    };
    ASSERT_EQ(copy(), PROJ_SUCCESS);
    EXPECT_EQ(copy(), PROJ_SUCCESS) << "a link that leads nowhere is replaced, too";
    // A text that differs from the source shows whether the refused copy touched it. One read-only
    // file in the target must keep all the others from being replaced.
    write("copy/r1.names", "theirs");
    std::filesystem::permissions(m_directory + "copy/new.kpf", std::filesystem::perms::owner_read);
    EXPECT_EQ(copy(), PROJ_ACCESS_DENIED);
    EXPECT_EQ(read("copy/r1.names"), "theirs");
}

TEST_F(Projects, RevisionsMayBeCopiedToOnePlaceWithTheirSession) {
    write("s.wdk", "session");
    write("r1.ksf", "set_global_assignment -name ANALYZER_FILE s.wdk\n");
    ASSERT_EQ(open(), PROJ_SUCCESS);
    // The new revision takes over the settings of r1, so both name the same session file s.wdk.
    ASSERT_TRUE(PROJ_PROJECT::add_revision_based_on("r1", "r2", nullptr));
    bool copy_source = true;
    // Captures by reference, so setting copy_source to false further down changes what the later
    // calls do. The last argument forbids replacing files that differ.
    const auto copy = [&](const std::string& revision) {
        return PROJ_PROJECT::copy_project(m_directory + "copy", revision, revision, copy_source, nullptr,
                                          false);
    };
    ASSERT_EQ(copy("r1"), PROJ_SUCCESS);
    std::filesystem::create_directory(m_directory + "r2.parts"); // can't be copied as a file
    EXPECT_EQ(copy("r2"), PROJ_ACCESS_DENIED);
    EXPECT_EQ(read("copy/s.wdk"), "session") << "it belongs to the first copy";
    std::filesystem::remove(m_directory + "r2.parts");
    // The session is already there from r1 with the same content, which is no conflict.
    EXPECT_EQ(copy("r2"), PROJ_SUCCESS);
    std::filesystem::remove(m_directory + "copy/r2.kpf");
    std::filesystem::remove(m_directory + "copy/r2.ksf");
    // With the other files of r2 gone, the changed session is the one thing left that can refuse
    // the copy.
    write("copy/s.wdk", "SESSION");
    EXPECT_EQ(copy("r2"), PROJ_ACCESS_DENIED);
    // Now the session is left alone, and the settings keep its relative name, unlike that of a
    // source file, which would become a full path.
    copy_source = false;
    EXPECT_EQ(copy("r2"), PROJ_SUCCESS);
    EXPECT_EQ(read("copy/r2.ksf"), read("r2.ksf")) << "or it would save into the original's session";
    EXPECT_EQ(read("copy/s.wdk"), "SESSION") << "it has the first copy's captures";
}
