/*
 * Runs flows on a small project in a temporary directory and checks their return codes,
 * notifications, reports and files. One fixture creates and opens the project, and its window
 * object records what a running flow announces. A second fixture adds a Qt application and a Tcl
 * interpreter, through which projects are archived and restored. The tests work on state of the
 * whole process, such as the current project, the event function and the memory limit, so what a
 * test changes there has to be undone before the next one begins.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <QCoreApplication>
#include <QEventLoop>
#include <QTimer>
#include <sstream>
#include <sys/resource.h>
#include <sys/stat.h>
#include <thread>
#include <yux_rdb.h>
#include <yux_zeb.h>
#include <zyl_bat.h>
#include <zyl_mem.h>
#include <zyl_ntfq.h>
#include <zyl_thr.h>
#include <zyl_ztcl.h>

using testing::ElementsAre;

namespace {

// Notes the flow notifications, each with whether a flow is active then.
class WINDOW : public NTFQ_NOTIFY_TARGET {
public:
    const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }
    // Hands ok through unchanged, except that refuse turns the answer to the start notification
    // into false. That notification leaves no entry in seen, so a refusal shows just by what
    // follows it.
    bool on_ntfq_notify(int id, std::uint64_t data, bool ok) override {
        // Read once on entry, before flow_kill() can run below, so the sign gives the state at the
        // time the notification arrived.
        const std::string active = flow_is_active() ? "+" : "-";
        if (id == ntfq_get_message(NTFQ_MSG_PRE_NOTIFY_FLOW_START)) seen.push_back(active + "pre start");
        if (id == ntfq_get_message(NTFQ_MSG_POST_NOTIFY_FLOW_START))
            seen.push_back(active + "started " + std::to_string(data));
        if (id == ntfq_get_message(NTFQ_MSG_FLOW_STATUS_UPDATED)) {
            // The integer carries a pointer here, and the id decides its type. Each cast therefore
            // has to stay under the check for its own id.
            const auto box = reinterpret_cast<const BAT_STATUS_OBJECT*>(data)->get_status_box();
            seen.push_back(active + std::to_string(box->get_percentage()) + "%");
            if (stop) flow_kill();
        }
        if (id == ntfq_get_message(NTFQ_MSG_NOTIFY_FLOW_FINISH)) seen.push_back(active + "finish");
        if (id == ntfq_get_message(NTFQ_MSG_POST_NOTIFY_FLOW_FINISH)) {
            const auto finished = reinterpret_cast<const FLOW_FINISHED*>(data);
            // Code and file name are joined without a gap: "-finished 0a" is return code 0 and
            // file name "a".
            seen.push_back(active + "finished " + std::to_string(finished->return_code) +
                           finished->file_name);
        }
        return ok && !(refuse && id == ntfq_get_message(NTFQ_MSG_NOTIFY_FLOW_START));
    }
    std::vector<std::string> seen;
    bool refuse = false;
    bool stop = false;
};

} // namespace

class Flows : public testing::Test {
protected:
    Flows() {
        // mkdtemp() replaces the six X characters in place, so it needs a writable string of our
        // own.
        std::string name = std::filesystem::temp_directory_path() / "flowXXXXXX";
        m_directory = std::string(mkdtemp(name.data())) + "/";
        PROJ_PROJECT::create(m_directory + "top", "r1", true);
        // Fields are separated by tabs. The file has to be there before a flow runs, because the
        // flows copy it to db/r1.names.
        write("r1.names", "name\ttop\t100\ttop\n");
        EXPECT_EQ(PROJ_PROJECT::open(m_directory + "top", "", false), PROJ_SUCCESS);
    }
    ~Flows() override {
        // The project is closed while its directory still exists; removing the files first would
        // pull them away from an open project.
        proj_dyn_impl_close_project();
        std::filesystem::remove_all(m_directory);
    }

    GEN_EXE_RETURN_CODE run(FSTR_FLOW_ENUM flow, const std::string& argument = "") {
        // Without this, the expectations would also see the entries of earlier runs in the same
        // test.
        m_window.seen.clear();
        FLOW_ARGUMENTS arguments;
        arguments.flow = flow;
        // The pointer refers to the caller's string, which outlives the call to flow_execute()
        // even when it is a temporary.
        arguments.argument = argument.c_str();
        return flow_execute(&arguments);
    }
    // Takes a name relative to the project directory, creates missing parent directories and
    // replaces an existing file. The stream is a temporary, so the text is flushed and the file
    // closed when the statement ends.
    void write(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(std::filesystem::path(m_directory + name).parent_path());
        std::ofstream(m_directory + name) << text;
    }
    // Takes a full path, unlike write(). A file that can't be opened gives an empty string.
    std::string read(const std::string& path) {
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }

    std::string m_directory;
    WINDOW m_window;
};

TEST_F(Flows, TellWhatHappensInOrder) {
    std::filesystem::remove_all(m_directory + "db"); // as "git clean" does
    EXPECT_EQ(run(FSTR_FLOW_ANALYSIS_AND_SYNTHESIS, "a"), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    // Signs and order both count: the flow is still active at "finish" and no longer at
    // "finished". The 1 after "started" tells that no one refused; a refusal gives 0.
    EXPECT_THAT(m_window.seen,
                ElementsAre("+pre start", "+started 1", "+0%", "+100%", "+finish", "-finished 0a"));
    EXPECT_EQ(read(m_directory + "db/r1.names"), "name\ttop\t100\ttop\n");
    EXPECT_NE(read(rdb_get_filename("r1", RDB_REPORT_FLOW)).find("successful"), std::string::npos);

    // A refused flow still reports "started", with 0 and already inactive, but sends neither a
    // percentage nor a finish.
    m_window.refuse = true;
    EXPECT_EQ(run(FSTR_FLOW_FITTER), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_THAT(m_window.seen, ElementsAre("+pre start", "-started 0"));
    m_window.refuse = false;
    m_window.stop = true;
    // The changed names make a copy visible: had the stopped flow reached its work, db/r1.names
    // would say "other" instead of "top".
    write("r1.names", "name\tother\t100\tother\n");
    EXPECT_EQ(run(FSTR_FLOW_FITTER), GEN_EXE_RETURN_CODE_STOPPED);
    EXPECT_EQ(read(m_directory + "db/r1.names"), "name\ttop\t100\ttop\n") << "stopped before it began";
    // With no project open the flow fails before the first notification, so seen stays as empty as
    // run() left it.
    proj_dyn_impl_close_project();
    EXPECT_EQ(run(FSTR_FLOW_FITTER), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_TRUE(m_window.seen.empty());
}

TEST_F(Flows, GoOnWhileADialogIsOpen) {
    int argc = 1;
    char name[] = "test";
    char* argv[] = {name, nullptr};
    QCoreApplication app(argc, argv);
    thr_qt_set_process_event_func([] {
        // WaitForMoreEvents sleeps until something happens, and the exit event alone may not wake
        // it. The timer does so about every millisecond, so the loop condition is checked again.
        QTimer wake_up;
        wake_up.start(1);
        while (!thr_event_is_posted(thr_qt_exit_event))
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // The event is reset for the next wait, which would otherwise end at once.
        thr_event_reset(thr_qt_exit_event);
    });
    std::filesystem::resize_file(m_directory + "r1.names", 64 << 20); // takes a while to copy
    bool is_dialog_opened = false;
    const auto open_dialog = [&] {
        // The single shot can also fire when no flow is active. A dialog opened then would prove
        // nothing, so the loop below tries again.
        if (!flow_is_active()) return;
        is_dialog_opened = true;
        QEventLoop dialog;
        QTimer close;
        // The dialog closes itself once the flow is inactive. The flow must therefore finish while
        // this nested event loop is still on the stack.
        QObject::connect(&close, &QTimer::timeout, &dialog, [&] {
            if (!flow_is_active()) dialog.quit();
        });
        close.start(1);
        dialog.exec(); // has no end when the flow waits for it
    };
    // Whether the shot falls into the active time is a matter of timing, hence up to 50 attempts;
    // the first success ends the loop.
    for (int i = 0; i < 50 && !is_dialog_opened; ++i) {
        QTimer::singleShot(0, &app, open_dialog);
        EXPECT_EQ(run(FSTR_FLOW_FULL_COMPILATION), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    }
    // The function processes events of app, which is destroyed at the end of this test, so it must
    // not stay registered for later ones.
    thr_qt_set_process_event_func(nullptr);
    EXPECT_TRUE(is_dialog_opened);
    EXPECT_EQ(m_window.seen.back(), "-finished 0");
}

TEST_F(Flows, AStopDuringTheLastStepComesTooLate) {
    std::filesystem::resize_file(m_directory + "r1.names", 1 << 20); // more than a pipe holds
    const std::string target = m_directory + "db/r1.names";
    // A named pipe in place of the target file makes the timing certain: opening it for writing
    // waits for a reader, and 1 MiB can't be written in full until that reader takes bytes out.
    ASSERT_EQ(::mkfifo(target.c_str(), 0600), 0);
    std::jthread reader([&] {
        // Opening returns once the flow has opened the other end, so the stop arrives after
        // copying has begun. Nothing is read before flow_kill(), so the copy can't have ended yet
        // either.
        std::ifstream names(target);
        flow_kill();
        // Drains the pipe; otherwise the flow would stay blocked in its write and run() would not
        // return.
        names.ignore(1 << 20);
    });
    EXPECT_EQ(run(FSTR_FLOW_FITTER), GEN_EXE_RETURN_CODE_SUCCESSFUL);
}

TEST_F(Flows, WhatIsNotInstalledSaysSo) {
    EXPECT_EQ(run(FSTR_FLOW_POWER_ESTIMATION), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_NE(read(rdb_get_filename("r1", RDB_REPORT_FLOW)).find("is not available in this installation"),
              std::string::npos);
}

TEST_F(Flows, DatabasesAreExportedAndImported) {
    // Fills the database, so that there is something to export.
    run(FSTR_FLOW_FITTER);
    EXPECT_EQ(run(FSTR_FLOW_DATABASE_EXPORT, "away"),
              GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL); // no such directory
    std::filesystem::create_directory(m_directory + "away");
    EXPECT_EQ(run(FSTR_FLOW_DATABASE_EXPORT, "away"), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    // Removed so that its return at the end shows that the import wrote it. The empty "pictures"
    // directory is refused because it holds no database.
    std::filesystem::remove(m_directory + "db/r1.names");
    std::filesystem::create_directory(m_directory + "pictures");
    EXPECT_EQ(run(FSTR_FLOW_DATABASE_IMPORT, m_directory + "pictures"), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_EQ(run(FSTR_FLOW_DATABASE_IMPORT, m_directory + "away"), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_TRUE(std::filesystem::exists(m_directory + "db/r1.names"));

    // Sources of the project are called like files of the database.
    write("r1.names", "edited");
    // With the project directory itself as the place, an export would overwrite the source
    // r1.names, and an import would take r1.v for a part of the database. Both have to be refused.
    write("r1.v", "module r1; endmodule");
    EXPECT_EQ(run(FSTR_FLOW_DATABASE_EXPORT, "."), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_EQ(read(m_directory + "r1.names"), "edited");
    EXPECT_EQ(run(FSTR_FLOW_DATABASE_IMPORT, m_directory), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_FALSE(std::filesystem::exists(m_directory + "db/r1.v"));
    // A project file makes "away" the directory of another project with a revision of the same
    // name. Its r1.names then counts as a source, and the export that worked before must leave it
    // alone.
    write("away/other.kpf", "REVISION = r1\n");
    write("away/r1.names", "theirs");
    EXPECT_EQ(run(FSTR_FLOW_DATABASE_EXPORT, "away"), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_EQ(read(m_directory + "away/r1.names"), "theirs");
}

TEST_F(Flows, NamesThatCannotBeReadReplaceNoGoodOnes) {
    ASSERT_EQ(run(FSTR_FLOW_FITTER), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    const std::string good = read(m_directory + "db/r1.names");
    // The part that the error and the warning below have in common.
    const std::string names = "the design names \"" + m_directory + "r1.names\" -- ";
    // Spaces instead of tabs leave no usable line at all, so the flow fails and the earlier copy
    // in db stays.
    write("r1.names", "name top 100 top\n");
    EXPECT_EQ(run(FSTR_FLOW_FITTER), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_THAT(read(rdb_get_filename("r1", RDB_REPORT_FLOW)),
                testing::HasSubstr("Can't use " + names + "line 1: it has no tabs between its fields"));
    EXPECT_EQ(read(m_directory + "db/r1.names"), good);

    write("r1.names", good + "name top|clk 80000104\nname\ttop|a\t80000104\n");
    EXPECT_EQ(run(FSTR_FLOW_FITTER), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_THAT(read(rdb_get_filename("r1", RDB_REPORT_FLOW)),
                testing::HasSubstr("Warning: There is a mistake in " + names + "line 2: "));
    EXPECT_EQ(read(m_directory + "db/r1.names"), read(m_directory + "r1.names"));
}

// Adds what the Tcl command execute_flow needs, and gives the project three files: one in a
// subdirectory with a space in its name, an empty one, and one outside the project directory.
class Archives : public Flows {
protected:
    Archives()
        : m_app(m_argc, m_argv)
        , m_interp(ztcl_create_interpreter(m_name)) {
        EXPECT_EQ(ztcl_package_require(m_interp, "flow"), TCL_OK) << Tcl_GetStringResult(m_interp);
        write("src/a b.v", std::string(100000, 'a'));
        write("empty.v", "");
        PROJ_PROJECT::get_current()->add_file("src/a b.v");
        PROJ_PROJECT::get_current()->add_file("empty.v");
        PROJ_PROJECT::get_current()->add_file("/outside.v");
    }
    ~Archives() override { ztcl_delete_interpreter(); }

    // Braces keep paths with spaces together as one Tcl word. The list "{/tmp/p/new place}
    // -no_overwrite" becomes "-internal_args {{/tmp/p/new place} -no_overwrite}", a list of two
    // elements. The message stays in the interpreter for the caller to read.
    int flow(const std::string& name, const std::string& file, const std::string& list) {
        return ztcl_tcl_eval(m_interp, ("execute_flow -flow " + name + " -internal_file {" + m_directory +
                                        file + "} -internal_args {" + list + "}")
                                           .c_str());
    }

    // The order of these members matters: QCoreApplication keeps references to argc and argv, so
    // both must be built before m_app and destroyed after it.
    int m_argc = 1;
    char m_name[5] = "test";
    char* m_argv[2] = {m_name, nullptr};
    QCoreApplication m_app;
    Tcl_Interp* m_interp;
};

TEST_F(Archives, BringTheProjectBack) {
    // Each input file holds its own extension as text, so a mix-up between them would show after
    // restoring.
    for (const std::string extension : PROJ_PROJECT::REVISION_INPUTS)
        write("r1" + extension, extension);
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    ASSERT_EQ(flow("archive_project", "out", "-tcl -no_overwrite"), TCL_OK) << Tcl_GetStringResult(m_interp);
    EXPECT_THAT(testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr(),
                testing::HasSubstr("\"/outside.v\" is not in the archive"));
    // The source alone has 100000 equal bytes, so this size can be reached only by compression.
    EXPECT_LT(std::filesystem::file_size(m_directory + "out.kar"), 10000u);
    EXPECT_EQ(flow("archive_project", "out", "-tcl -no_overwrite"), TCL_ERROR);
    const std::string target = m_directory + "new place";
    std::filesystem::create_directory(target);
    // A plain file stands where the archive needs the directory "src". The same command works once
    // it is gone, so the failed attempt left no files behind for -no_overwrite to object to.
    write("new place/src", "in the way");
    EXPECT_EQ(flow("restore_project", "out.kar", "{" + target + "} -no_overwrite"), TCL_ERROR);
    std::filesystem::remove(target + "/src");
    ASSERT_EQ(flow("restore_project", "out.kar", "{" + target + "} -no_overwrite"), TCL_OK)
        << Tcl_GetStringResult(m_interp);
    EXPECT_EQ(read(target + "/src/a b.v"), std::string(100000, 'a'));
    EXPECT_TRUE(std::filesystem::exists(target + "/empty.v"));
    EXPECT_EQ(read(target + "/r1.ksf"), read(m_directory + "r1.ksf"));
    for (const std::string extension : PROJ_PROJECT::REVISION_INPUTS)
        EXPECT_EQ(read(target + "/r1" + extension), extension);
    EXPECT_EQ(std::filesystem::last_write_time(target + "/src/a b.v"),
              std::filesystem::last_write_time(target + "/r1.sim.vcd"))
        << "or one would seem to be changed";
    EXPECT_TRUE(PROJ_PROJECT::exists(target + "/top"));

    // The missing file serves as a probe: the others still exist and -no_overwrite refuses them,
    // and empty.v must not come back on its own.
    std::filesystem::remove(target + "/empty.v");
    EXPECT_EQ(flow("restore_project", "out.kar", "{" + target + "} -no_overwrite"), TCL_ERROR);
    EXPECT_FALSE(std::filesystem::exists(target + "/empty.v")); // nothing was written
    // This time overwriting is allowed, but one read-only file has to stop the whole restore
    // before anything is replaced.
    std::filesystem::permissions(target + "/top.kpf", std::filesystem::perms::owner_read);
    EXPECT_EQ(flow("restore_project", "out.kar", "{" + target + "}"), TCL_ERROR);
    EXPECT_THAT(Tcl_GetStringResult(m_interp),
                testing::HasSubstr(target + "/top.kpf: there is no permission to write"));
    EXPECT_FALSE(std::filesystem::exists(target + "/empty.v")) << "all or nothing is replaced";
}

TEST_F(Archives, HoldWhatWasAskedForOrFail) {
    proj_dyn_impl_close_project();
    // The link lies beside the project directory, for example /tmp/flowAb12Cd.link, so the fixture
    // does not remove it and the test has to.
    const std::string link = m_directory.substr(0, m_directory.size() - 1) + ".link";
    std::filesystem::create_directory_symlink(m_directory, link);
    write("r1.ksf", "source pins.tcl\nsource gone.tcl\nset_global_assignment -name LIBRARY_PATH ip\n"
                    "set_global_assignment -name LIBRARY_PATHS {.;/usr/include/tcl8.6}\n"
                    "set_global_assignment -name ANALYZER_FILE " +
                        link + "/s.wdk\n");
    ASSERT_EQ(PROJ_PROJECT::open(m_directory + "top", "", false), PROJ_SUCCESS);
    for (const char* file :
         {"pins.tcl", "ip/fifo/fifo.v", "other.v", "old.kar", "db/r1.names", ".git/a", "s.wdk"})
        write(file, file);
    const std::string target = m_directory + "new/";
    // Archives with the given options, then restores into an emptied directory. The returned text
    // starts with "failed " if archiving failed and ends with "nothing written" if restoring did.
    const auto archive = [&](const std::string& options) {
        std::filesystem::remove_all(target);
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        std::string messages = flow("archive_project", "out", options) == TCL_OK ? "" : "failed ";
        messages += testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
        if (flow("restore_project", "out", "{" + target + "}") != TCL_OK) messages += "nothing written";
        return messages;
    };
    // These cases come before any archive has succeeded. No out.kar exists yet, so the failing
    // restore shows that the refused command left none. In the second case the known subset
    // doesn't make up for the unknown one.
    for (const char* options : {"-use_file_set mine", "-use_file_subset lib -use_file_subset mine"})
        EXPECT_THAT(archive(options),
                    testing::AllOf(testing::StartsWith("failed "), testing::HasSubstr("\"mine\""),
                                   testing::EndsWith("nothing written")));
    std::filesystem::create_symlink("/gone/r1.vcd", m_directory + "r1.sim.vcd");
    EXPECT_THAT(archive(""), testing::AllOf(testing::HasSubstr("\"gone.tcl\" is not in the archive"),
                                            testing::HasSubstr("r1.sim.vcd\" is not in the archive"),
                                            // a restored project would go on in the original's session
                                            testing::HasSubstr(link + "/s.wdk\" is not in the archive")));
    std::filesystem::remove(link);
    // s.wdk is restored although a message names its path through the link.
    for (const char* file : {"pins.tcl", "s.wdk"})
        EXPECT_EQ(read(target + file), file);
    EXPECT_FALSE(std::filesystem::exists(target + "ip"));
    EXPECT_THAT(archive("-use_file_subset lib"),
                testing::HasSubstr("\"/usr/include/tcl8.6\" is not in the archive"));
    // other.v comes in through the library path ".", which also covers the archive, the database
    // and .git; those three must stay out all the same.
    for (const char* file : {"ip/fifo/fifo.v", "other.v"})
        EXPECT_EQ(read(target + file), file);
    for (const char* file : {"old.kar", "db", ".git"})
        EXPECT_FALSE(std::filesystem::exists(target + file)) << file;

    ASSERT_EQ(PROJ_PROJECT::get_current()->add_revision("r2"), PROJ_SUCCESS);
    // A revision whose settings file is gone is reported by name, and one with a merge marker by
    // its line.
    std::filesystem::remove(m_directory + "r2.ksf");
    EXPECT_THAT(archive("-all_revisions"), testing::HasSubstr("r2.ksf\" is not in the archive"));
    write("r2.ksf", ">>>>>>> theirs\n");
    EXPECT_THAT(archive("-all_revisions"), testing::HasSubstr("line 1 belongs to an unresolved merge"));
    std::filesystem::remove(m_directory + "pins.tcl");
    std::filesystem::create_symlink("/proc/version", m_directory + "pins.tcl"); // has more bytes than it says
    EXPECT_THAT(archive(""), testing::HasSubstr("Can't read file " + m_directory + "pins.tcl"));
}

// A checker's own allocator stops by itself.
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)
TEST_F(Archives, WithoutEnoughMemoryTheyFailAlone) {
    constexpr std::size_t SIZE = 64 << 20;
    write("src/a b.v", std::string(SIZE, 'a'));
    ASSERT_EQ(flow("archive_project", "out", "-tcl"), TCL_OK) << Tcl_GetStringResult(m_interp);
    rlimit usual;
    getrlimit(RLIMIT_AS, &usual);
    // Leaves 32 MiB of room, too little for the 64 MiB source but enough for small allocations.
    // Only the soft limit is lowered; the hard one stays, so the process may raise it again
    // afterwards.
    const rlimit tight{mem_info_get_process_current_virtual_used() + SIZE / 2, usual.rlim_max};
    setrlimit(RLIMIT_AS, &tight);
    const std::string message = "ERROR: There is not enough memory for archive " + m_directory + "out.kar.";
    EXPECT_EQ(flow("archive_project", "out", "-tcl"), TCL_ERROR);
    EXPECT_EQ(Tcl_GetStringResult(m_interp), message);
    EXPECT_EQ(flow("restore_project", "out", "{" + m_directory + "new}"), TCL_ERROR);
    EXPECT_EQ(Tcl_GetStringResult(m_interp), message);
    setrlimit(RLIMIT_AS, &usual);
    // With the usual limit back, the archive from before still restores, so the failed attempt to
    // replace it did no harm.
    EXPECT_EQ(flow("restore_project", "out", "{" + m_directory + "new}"), TCL_OK);
}
#endif

TEST_F(Archives, NothingLeavesTheirDirectory) {
    write("list", "src/a b.v\n/etc/passwd\n");
    EXPECT_EQ(flow("archive_project", "out", "-input {" + m_directory + "list}"), TCL_ERROR);
    // A byte order mark and a Windows line end, as some editors write them, must not become part
    // of the file name.
    write("list", "\xEF\xBB\xBFsrc/a b.v\r\n");
    ASSERT_EQ(flow("archive_project", "out", "-input {" + m_directory + "list}"), TCL_OK);

    // The same archive with a name that climbs out, stored without compression.
    const std::string name = "../x.v";
    // The name's length, 6, as eight bytes with the lowest first, then the name and eight zero
    // bytes: 8 + 6 + 8 = 22 bytes in all.
    std::string content(1, static_cast<char>(name.size()));
    content += std::string(7, '\0') + name + std::string(8, '\0');
    const auto size = static_cast<char>(content.size());
    unsigned a = 1, b = 0; // the checksum of the zlib format
    for (const char c : content)
        a = (a + static_cast<unsigned char>(c)) % 65521, b = (b + a) % 65521;
    // Eight letters and the length 22 in eight bytes form a 16-byte header. The zlib data follows:
    // two header bytes, 1 for a last block that is stored, then the length 22 and its complement
    // in two bytes each. Zero bytes are added separately, since a literal would end at the first
    // one.
    std::string archive = std::string("KARCHIVE") + size + std::string(7, '\0') + "\x78\x01\x01" + size +
                          '\0' + static_cast<char>(~size) + '\xff' + content;
    // zlib stores the checksum with the highest byte first, b before a. A wrong one could make the
    // archive fail for another reason than its file name.
    for (const unsigned part : {b >> 8, b & 255, a >> 8, a & 255})
        archive += static_cast<char>(part);
    write("evil.kar", archive);
    EXPECT_EQ(flow("restore_project", "evil.kar", "{" + m_directory + "sub}"), TCL_ERROR);
    EXPECT_THAT(Tcl_GetStringResult(m_interp),
                testing::HasSubstr("Illegal file name in the archive: ../x.v"));
    EXPECT_FALSE(std::filesystem::exists(m_directory + "x.v"));

    const std::string good = read(m_directory + "out.kar");
    // Cuts at nothing, inside the 16-byte header, in the middle of the data, and just before the
    // last byte of the checksum.
    for (const std::size_t length : {std::size_t{0}, std::size_t{12}, good.size() / 2, good.size() - 1}) {
        write("cut.kar", good.substr(0, length));
        EXPECT_EQ(flow("restore_project", "cut.kar", "{" + m_directory + "sub}"), TCL_ERROR) << length;
    }
    // The header claims 2^63 - 1 bytes in front of the unchanged data. That has to end as a Tcl
    // error, not as an attempt to allocate so much.
    write("huge.kar", "KARCHIVE\xff\xff\xff\xff\xff\xff\xff\x7f" + good.substr(16));
    EXPECT_EQ(flow("restore_project", "huge.kar", "{" + m_directory + "sub}"), TCL_ERROR);
}
