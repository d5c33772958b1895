/*
 * Runs the programs kettric and kbre as child processes and checks their exit status, their output
 * and the files they leave. The fixture builds a small installation and an empty home in a
 * temporary folder, with an environment that names no display. A test writes scripts and settings
 * there, adjusts the environment, and then either runs a program to its end or starts it and sends
 * it signals. Runs within one test share the home, so later ones often build on what earlier ones
 * left, while each test begins with a new home.
 */
#include <csignal>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <QProcess>
#include <QTemporaryDir>

namespace fs = std::filesystem;

namespace {

// The program as it is installed, with a text editor beside it, started by a user without a display.
class KETTRIC_TEST : public testing::Test {
protected:
    struct RESULT {
        int status; // -1 when it did not end by itself
        std::string output;
        std::string errors;
    };

    void SetUp() override {
        const fs::path build = fs::path(KETTRIC).parent_path();
        // This has to come first, as the links and copies below need the folder.
        fs::create_directories(m_bin);
        // The name resolves to suite/common, beside bin. A link's target counts from where the
        // link lies, so KETTRIC has to be an absolute path.
        fs::create_symlink(build / "../common", m_bin / "../common");
        // Only names that end in .so count: the extension of "libx.so.1" is ".1", so it gets no
        // link.
        for (const fs::directory_entry& file : fs::directory_iterator(build))
            if (file.path().extension() == ".so")
                fs::create_symlink(file.path(), m_bin / file.path().filename());
        // Copies are needed because the loader follows a link to its target when it works out a
        // program's own folder, and would end up in the build folder instead of this one.
        for (const char* program :
             {"kettric", "kbre"}) // their libraries are looked for where they really lie
            fs::copy_file(build / program, m_bin / program);
        // The loop above may have linked the built library under this name, and create_symlink
        // throws when a name is taken. Removing a name that does not exist is no error.
        fs::remove(m_bin / "libpov_tedq.so");
        fs::create_symlink(STAND_IN_TOOL, m_bin / "libpov_tedq.so");
        // Without this a test would open windows on the display of whoever runs it. Tests that
        // need a Qt platform put QT_QPA_PLATFORM back themselves.
        for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY", "QT_QPA_PLATFORM", "KETTRIC_PATH"})
            environment.remove(name);
        // The expected messages are English, so the language must not depend on the machine.
        environment.insert("LC_ALL", "C");
        // Both folders lie in the temporary home, so a run neither reads nor changes the settings
        // of whoever runs the tests. It also gives the settings file a known place under config.
        environment.insert("HOME", home.path());
        environment.insert("XDG_CONFIG_HOME", home.filePath("config"));
    }

    // Five minutes for each single wait, not for a whole test. It is only used up when something
    // hangs.
    static constexpr int LIMIT = 300'000; // milliseconds, for what never ends

    // Returns without waiting for the program. The environment is copied here, so changes have to
    // be made before this call. The directory counts from home, while the program is given by its
    // full path and does not depend on it.
    void start(QProcess* program, const QStringList& arguments, const char* directory, const char* name) {
        program->setProcessEnvironment(environment);
        program->setWorkingDirectory(home.filePath(directory));
        program->start(QString::fromStdString(m_bin / name), arguments);
    }

    // Waits for the end and returns the status with both streams, kept apart so that a test can
    // demand that one is empty.
    RESULT run(const QStringList& arguments, const char* directory = ".", const char* name = "kettric") {
        QProcess program;
        start(&program, arguments, directory, name);
        // Three things give -1: the program did not start, it ran past the limit, or a signal
        // ended it. If it still runs on return, the destructor of QProcess kills it.
        const bool ended = program.waitForFinished(LIMIT) && program.exitStatus() == QProcess::NormalExit;
        return {ended ? program.exitCode() : -1, program.readAllStandardOutput().toStdString(),
                program.readAllStandardError().toStdString()};
    }

    // The name counts from home. Folders on the way are made as needed, and an older file of that
    // name is replaced, so a test can reuse a name for its next script.
    void write(const char* name, const char* text) {
        const fs::path path = home.filePath(name).toStdString();
        fs::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

    // Has to be declared before m_bin, whose initializer asks it for a path. Its destructor
    // removes the folder with everything in it.
    QTemporaryDir home;
    // Begins as a copy of the test's own environment, which SetUp then strips. What a test inserts
    // holds for all its later runs.
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();

private:
    const fs::path m_bin = home.filePath("suite/bin").toStdString();
};

} // namespace

TEST_F(KETTRIC_TEST, EndsWithTheStatusOfWhatItWasAskedFor) {
    // The bracketed part of the folder's name would run as a command if the path were ever
    // evaluated as Tcl. The script prints first and fails afterwards, so one run shows both the
    // output and the status.
    write("sp ace[exec touch INJECTED]/a b.tcl", "puts $argv; error boom");
    write("\u00fc.tcl", "puts $argv");
    // The file is left open on purpose: its text reaches the disk only if exit flushes open
    // channels.
    write("exit.tcl", "puts [open left w] text; puts out; exit 3");
    write("dialog.tcl", "hob_trigger_menu_action MIVQ_OPTIONS_ACTION");
    // 300000 characters are more than a pipe usually holds, so with a stdout that does not block
    // much is still unwritten when the script ends. Finding "end" shows that the rest was waited
    // for.
    write("rest.tcl", "fconfigure stdout -blocking 0; puts [string repeat x 300000]; puts -nonewline end");
    // Tcl gives the place of a closed stdout to the next channel opened, here /dev/full, where
    // writing fails for lack of space. The arguments are run as a command, so the script ends by
    // itself with none and through exit with "exit".
    write("full.tcl", "close stdout; open /dev/full w; puts -nonewline lost; {*}$argv");
    // The timer closes the main window during the wait. The loop would wait again at once, so the
    // wait itself has to fail for the program to end.
    write("wait.tcl", "after 1 hob_main_close; while {![info exists never]} {hob_ui_vwait never}");
    // Output and errors are parts to be found, not whole texts. An empty output therefore checks
    // nothing, while empty errors demand that nothing was reported.
    const struct {
        QStringList arguments;
        int status;
        const char* output;
        const char* errors;
    } cases[] = {
        {{}, 1, "", "There is no display"},
        {{"--help"}, 0, "Usage: kettric", ""},
        {{"--version"}, 0, "Kettric II", ""},
        {{"--unknown"}, 1, "", "unknown option: --unknown"},
        {{"-t", "none.tcl"}, 1, "", "couldn't read file \"none.tcl\""},
        {{"-t", "sp ace[exec touch INJECTED]/a b.tcl", "x y", "-h"}, 1, "{x y} -h", "boom"},
        {{"-t", "exit.tcl"}, 3, "out", ""},
        {{"-t", "rest.tcl"}, 0, "x\nend", ""},
        {{"-t", "full.tcl"}, 1, "", "The end of the output is lost: no space left on device"},
        {{"-t", "full.tcl", "exit"}, 1, "", "The end of the output is lost: no space left on device"},
        {{"-t", "dialog.tcl"}, 1, "", "Nobody can answer the dialog \"Options\" without a display."},
        {{"none.v", "-t", "\u00fc.tcl"}, 0, "", "Can't find file"},
        {{"-t", "wait.tcl"}, 1, "", "Can't wait for variable: never. The program is ending."},
        {{"-t", "\u00fc.tcl", "\u00f6"}, 0, "\u00f6\n", ""},
    };
    for (const auto& test : cases) {
        const RESULT result = run(test.arguments);
        const std::string words = test.arguments.join(' ').toStdString();
        EXPECT_EQ(result.status, test.status) << words << "\n" << result.errors;
        EXPECT_NE(result.output.find(test.output), std::string::npos) << words << "\n" << result.output;
        EXPECT_NE(result.errors.find(test.errors), std::string::npos) << words << "\n" << result.errors;
        // An empty text is found in every string, so the search above cannot notice unexpected
        // messages.
        if (!*test.errors) {
            EXPECT_EQ(result.errors, "") << words;
        }
    }
    // The runs above work in home, so the command in the folder's name would have made its file
    // there.
    EXPECT_FALSE(QFile::exists(home.filePath("INJECTED")));
    // The four letters of "text" and the line end that puts adds make 5 bytes.
    EXPECT_EQ(fs::file_size(home.filePath("left").toStdString()), 5u);
}

TEST_F(KETTRIC_TEST, ScriptLivesThroughAProjectAndAToolWindow) {
    // The argument with a blank has to arrive as one word, which Tcl shows by putting it in
    // braces. The script also has to leave demo.kpf with a revision "one" in home, as the last run
    // of this test opens it.
    const RESULT result = run({"-t", KETTRIC_TEST_DATA "/life.tcl", "a b"});
    EXPECT_EQ(result.status, 0) << result.errors;
    EXPECT_EQ(result.output, "arguments: {a b}\n");
    EXPECT_NE(result.errors.find("Full Compilation was successful"), std::string::npos);
    // The directory of an opened project becomes the current one; the script's name counts from where it was
    // given.
    write("elsewhere/here.tcl", "puts [get_current_revision]");
    EXPECT_EQ(run({"--rev", "one", "../demo.kpf", "-t", "here.tcl"}, "elsewhere").output, "one\n");
}

TEST_F(KETTRIC_TEST, SwitchesChangeThePanes) {
    // The file lies in home, which is the working directory of the run.
    write("kettric.ini", "hob_merge_system_and_processing_tabs = on\nhob_show_tcl_console = on\n");
    // The short vwait lets the event loop run before the first look at the panes. The menu action
    // then toggles the console, so the second look has to find it closed.
    write("look.tcl", "after 1 {set go 1}; vwait go\n"
                      "puts [hob_dockwidget_get_visibility_state {Tcl Console}]\n"
                      "hob_trigger_menu_action MIVQ_TCL_CONSOLE_ACTION\n" // the same console
                      "puts [hob_dockwidget_get_visibility_state {Tcl Console}]\n");
    const RESULT result = run({"-t", "look.tcl"});
    EXPECT_EQ(result.status, 0) << result.errors;
    EXPECT_EQ(result.output, "Pinned\nClosed\n");
}

TEST_F(KETTRIC_TEST, EndsWithItsMainWindow) {
    // With this setting the end of the script does not end the program, so it is the timer's
    // hob_main_close that has to.
    write("kettric.ini", "hob_remain_open_after_script = on\n");
    write("help.tcl", "hob_force_msg_box; hob_trigger_menu_action MIVQ_KETTRIC_HELP_ACTION\n"
                      "after 1 hob_main_close\n");
    // If the open help window kept the program alive, the run would reach the limit and give -1.
    EXPECT_EQ(run({"-t", "help.tcl"}).status, 0) << "the help window is still there";
}

// A closed terminal sends a signal, and so does the end of the system. Nobody can be asked while a script
// runs.
TEST_F(KETTRIC_TEST, SignalsCloseTheWindowAsExitDoes) {
    // Without options fs::copy takes the files directly in the folder and leaves out its
    // subfolders.
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    write("demo/kettric.ini", "hob_remain_open_after_script = on\n");
    write("demo/run.tcl", "puts running; flush stdout; vwait never");
    // The watcher looks every 10 ms for a dialog and answers the first with Cancel and later ones
    // with No. It prints "cancelled" on each round after the first answer in which no dialog is
    // open. The last line never enters the event loop itself and catches errors, so the signal has
    // to get through to a busy script.
    write("demo/stay.tcl", "set answer Cancel\n"
                           "proc watch {} {\n"
                           "    after 10 watch\n"
                           "    if {[hob_get_active_modal_dialog_name] ne {<none>}} {\n"
                           "        hob_click_button_in_active_modal_dialog $::answer\n"
                           "        set ::answer &No\n"
                           "    } elseif {$::answer ne {Cancel}} { puts cancelled; flush stdout }\n"
                           "}\n"
                           "hob_force_msg_box\n"
                           "breq_delete_all_node_in_view\n"
                           "watch; puts changed; flush stdout\n"
                           "while 1 {catch {incr i}}");
    environment.insert("QT_QPA_PLATFORM", "minimal"); // where dialogs wait for an answer
    // Chunks are gathered because the text may arrive in pieces. False means that the program
    // ended or stayed silent for the whole limit. What is read is used up, so a later call sees
    // only newer output.
    const auto wait_for = [](QProcess* program, const char* text) {
        QByteArray output;
        while (!output.contains(text) && program->waitForReadyRead(LIMIT))
            output += program->readAllStandardOutput();
        return output.contains(text);
    };
    // The first element fixes the type of the pairs, so the others can be plain braces. Both
    // programs are covered, each signal once.
    for (const auto& [name, signal] :
         {std::pair("kettric", SIGHUP), {"kettric", SIGTERM}, {"kbre", SIGINT}}) {
        std::signal(signal, SIG_DFL); // a test in the background ignores some, and so would the program
        // Each round starts from the same document, whatever the one before did to it. Without the
        // option copy_file would throw from the second round on, as the file exists.
        fs::copy_file(fs::path(KETTRIC_DEMO) / "crossing.wdk",
                      home.filePath("demo/crossing.wdk").toStdString(), fs::copy_options::overwrite_existing);
        QProcess program;
        start(&program, {"crossing.wdk", "-t", "stay.tcl"}, "demo", name);
        // The signal may only go out once the document has changed, as otherwise there would be
        // nothing to ask about. A failed assertion leaves the test, and the destructor of QProcess
        // ends the program.
        ASSERT_TRUE(wait_for(&program, "changed")) << name << program.readAllStandardError().toStdString();
        kill(program.processId(), signal);
        // The first signal leads to the question, and Cancel has to keep the program running.
        ASSERT_TRUE(wait_for(&program, "cancelled")) << name << signal;
        // The second signal asks again. This time the answer is No, so the program has to end by
        // itself.
        kill(program.processId(), signal);
        EXPECT_TRUE(program.waitForFinished(LIMIT)) << name << signal;
        EXPECT_EQ(program.exitStatus(), QProcess::NormalExit) << name << signal;
    }
    QProcess program;
    start(&program, {"-t", "run.tcl"}, "demo", "kettric");
    ASSERT_TRUE(wait_for(&program, "running"));
    kill(program.processId(), SIGTERM);
    EXPECT_TRUE(program.waitForFinished(LIMIT));
    // QProcess reports CrashExit for a program that a signal ended, in contrast to one that
    // returned a status.
    EXPECT_EQ(program.exitStatus(), QProcess::CrashExit) << "as its caller expects";
}

TEST_F(KETTRIC_TEST, DialogsDoWhatTheyOffer) {
    // Stays set for all the runs of this test, including those where no script answers.
    environment.insert("ZYL_REGTEST", "1"); // lets the script answer them
    const RESULT result = run({"-t", KETTRIC_TEST_DATA "/dialogs.tcl"});
    EXPECT_EQ(result.status, 0) << result.errors;
    write("alone.tcl", "hob_trigger_menu_action MIVQ_OPTIONS_ACTION");
    EXPECT_EQ(run({"-t", "alone.tcl"}).status, 1) << "no script answers the dialog";
    // The script's result decides: with -1 the dialog counts as unanswered, while the 1 of the
    // next script is accepted.
    write("open.tcl", "hob_trigger_menu_action -wait_time 1 -script {expr -1} MIVQ_OPTIONS_ACTION");
    EXPECT_EQ(run({"-t", "open.tcl"}).status, 1) << "the answer leaves the dialog open";
    // The answer runs for 500 ms and handles events all the while, so the dialog must not be given
    // up while its script is still at work.
    write("long.tcl", "proc answer {} {set end [clock milliseconds]; incr end 500\n"
                      "while {[clock milliseconds] < $end} update; expr 1}\n"
                      "hob_trigger_menu_action -wait_time 1 -script answer MIVQ_OPTIONS_ACTION");
    EXPECT_EQ(run({"-t", "long.tcl"}).status, 0) << "the answer takes its time";
    // No script answers here either, as in alone.tcl. The status is 4 only if the dialog stays
    // open for more than the 50 ms until the timer exits.
    write("exit.tcl", "after 50 {exit 4}; hob_trigger_menu_action MIVQ_OPTIONS_ACTION");
    EXPECT_EQ(run({"-t", "exit.tcl"}).status, 4) << "with the dialog open";
}

// Not even the system's libraries are looked for where the user works.
TEST_F(KETTRIC_TEST, LoadsNoLibraryFromTheCurrentDirectory) {
    // The run works in home, where this file lies. It is text and no library, so a loader that
    // picked it up could not start the program and the status would not be 0.
    write("libc.so.6", "planted");
    EXPECT_EQ(run({"--version"}).status, 0);
}

// Where a user has a display, and the message window goes with the program.
TEST_F(KETTRIC_TEST, ScriptsTellTheirMessagesOnADisplay) {
    environment.insert("QT_QPA_PLATFORM", "offscreen");
    // The project is written by hand: its file names the revision, and the revision's name leads
    // to r.ksf.
    write("p.kpf", "REVISION = r\n");
    write("r.ksf", "set_global_assignment -name DEVICE none\n");
    write("open.tcl", "project_open p");
    RESULT result = run({"-t", "open.tcl"});
    EXPECT_EQ(result.status, 1);
    EXPECT_NE(result.errors.find("its device none is not installed"), std::string::npos) << result.errors;
    // A word that is not understood keeps the script from running.
    result = run({"--no-splash", "-t", "open.tcl"});
    EXPECT_EQ(result.status, 1);
    // The texts are compared as a whole, so a message from opening the project would show that the
    // script ran after all.
    EXPECT_EQ(result.errors, "unknown option: --no-splash\n");
}

TEST_F(KETTRIC_TEST, TellsWhichNamesItCannotRead) {
    // The byte E4 followed by a slash is no valid UTF-8. The path is put together as a std::string
    // because a QString would encode the letter anew.
    const fs::path folder = home.path().toStdString() + "/old \xE4"; // as systems without UTF-8 name it
    fs::create_directory(folder);
    std::ofstream(folder / "x.tcl") << "puts done";
    std::ofstream(folder / "x.wdk") << "<session/>";
    write("start.tcl", "puts started");
    // The shell finds the folder by a pattern, so its name never has to pass through a QString.
    // exec puts the program in the shell's place, so its status reaches the test. The script lies
    // in suite/bin because run looks for programs there.
    write("suite/bin/start", "#!/bin/sh\ncd \"$HOME\"/old*\nexec \"$HOME/suite/bin/kettric\" \"$@\"\n");
    // A file written by a stream is not executable, and starting it would fail.
    fs::permissions(home.filePath("suite/bin/start").toStdString(), fs::perms::owner_all);
    RESULT result = run({"-t", "x.tcl"}, ".", "start");
    EXPECT_EQ(result.status, 1);
    EXPECT_NE(result.errors.find("is not in UTF-8"), std::string::npos) << result.errors;
    // Here only the document lies under the unreadable name. The script is given by its full path,
    // as the working directory is no longer home, and it has to run although the document is
    // refused.
    result = run({"x.wdk", "-t", home.filePath("start.tcl")}, ".", "start");
    EXPECT_EQ(result.output, "started\n");
    EXPECT_NE(result.errors.find("is not in UTF-8"), std::string::npos) << result.errors;
}

TEST_F(KETTRIC_TEST, ScriptsMayEndWithinTheSettingsFileMode) {
    // The three ways for a script to end: after its last command, through exit, and with an error.
    for (const char* end : {"", "exit", "error boom"}) {
        // Each round deletes the project of the one before so that project_new starts afresh. In
        // Tcl, deleting a file that does not exist is no error, so the first round works too.
        const std::string script = std::string("file delete p.kpf p.ksf; project_new p; set_ksf_mode -start; "
                                               "set_parameter -name w 8;") +
                                   end;
        write("mode.tcl", script.c_str());
        // The status is left unchecked because it differs between the endings. What counts is that
        // the parameter reached the file.
        run({"-t", "mode.tcl"});
        std::ifstream settings(home.filePath("p.ksf").toStdString());
        EXPECT_EQ(std::string(std::istreambuf_iterator(settings), {}), "set_parameter -name w 8\n") << end;
    }
    // Opens the project that the last round left. The file turns read-only only after the
    // parameter is set, so it is the writing at the end that fails. Permissions do not bind root,
    // so this needs an ordinary user.
    write("mode.tcl", "project_open p; set_ksf_mode -start; set_parameter -name w 9; file attributes p.ksf "
                      "-permissions 0444");
    const RESULT result = run({"-t", "mode.tcl"});
    EXPECT_EQ(result.status, 1) << "what was set is lost";
    EXPECT_NE(result.errors.find("Can't create file"), std::string::npos) << result.errors;
}

TEST_F(KETTRIC_TEST, EndsWithAnErrorWhenSettingsAreLost) {
    write("p.kpf", "REVISION = p\n");
    write("p.ksf", "set_parameter -name w 8\n");
    // The file stays read-only through all the rounds, so each one starts with the same contents.
    // This too needs a user other than root.
    fs::permissions(home.filePath("p.ksf").toStdString(), fs::perms::owner_read);
    // A plain exit becomes 1 because settings are lost, but a status that the script chose itself,
    // here 7, is kept. For project_close the command itself fails.
    for (const auto& [command, status] : {std::pair("exit", 1), {"exit 7", 7}, {"project_close", 1}}) {
        const std::string script =
            std::string("project_open p; set_ksf_mode -start; set_parameter -name w 9; ") + command;
        write("mode.tcl", script.c_str());
        const RESULT result = run({"-t", "mode.tcl"});
        EXPECT_EQ(result.status, status) << command;
        EXPECT_NE(result.errors.find("Can't create file"), std::string::npos) << result.errors;
    }
}

// A word that is not understood leaves everything as it was.
TEST_F(KETTRIC_TEST, SettingsAreForgottenOnlyWhenAsked) {
    const std::string file = home.filePath("config/vandrel/kettric.ini").toStdString();
    write("config/vandrel/kettric.ini", "[54]\nname=value\n");
    // Taken before the first run, to compare with what that run leaves.
    const auto size = fs::file_size(file);
    run({"--reset_desktop", "--unknown"});
    // The file may grow, as the program may add settings of its own, but it must not shrink. The
    // valid word comes first, so the test fails if it is acted on before the others are read.
    EXPECT_GE(fs::file_size(file), size);
    EXPECT_EQ(run({"--reset_desktop"}).status, 0);
    std::ifstream stream(file);
    // A stream on a file that is gone reads as empty, so removing the file counts as forgetting
    // too.
    EXPECT_EQ(std::string(std::istreambuf_iterator(stream), {}).find("name=value"), std::string::npos);
}

TEST_F(KETTRIC_TEST, ScriptsWithoutADisplayLeaveTheLayoutAsItWas) {
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    write("exit.tcl", "hob_trigger_menu_action MIVQ_MSWQ_ACTION\n"
                      "hob_open_editor -path crossing.wdk {Wendrak II Logic Analyzer}\n"
                      "execute_menu_item E&xit");
    // The run works in demo, so the script, which lies in home, is reached through the parent
    // folder.
    run({"crossing.kpf", "-t", "../exit.tcl"}, "demo");
    std::ifstream stream(home.filePath("config/vandrel/kettric.ini").toStdString());
    const std::string settings{std::istreambuf_iterator(stream), {}};
    // Has to come before the checks below: if no settings were written, the text would be empty
    // and they would all pass.
    EXPECT_NE(settings.find("hob_current_project"), std::string::npos) << "the main window has closed";
    for (const char* name : {"Geometry", "State", "hob_dock_widget"})
        EXPECT_EQ(settings.find(name), std::string::npos) << name;
}

TEST_F(KETTRIC_TEST, AnalyzerIsAProgramOfItsOwn) {
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    // The first line shows that the document on the command line opened a window. The file is then
    // changed from outside, so the second Save raises a question that nobody can answer, and catch
    // turns that into 1. Of the two attempts to open the file again, the first reads the changed
    // file and gives 0, the second finds it unchanged and gives 1.
    write("open.tcl", "puts [hob_is_frame_open {Wendrak II Logic Analyzer}]\n"
                      "execute_menu_item &Save\n"
                      "set file [open crossing.wdk a]; puts $file {}; close $file\n"
                      "puts [catch {execute_menu_item &Save} text],$text\n"
                      "set open {hob_open_editor -path crossing.wdk {Wendrak II Logic Analyzer}}\n"
                      "puts [catch $open],[catch $open]");
    const RESULT result = run({"crossing.wdk", "-t", "../open.tcl"}, "demo", "kbre");
    EXPECT_EQ(result.status, 0) << result.errors;
    // The position must be 0: the output has to begin with this text, not just contain it.
    EXPECT_EQ(result.output.find("True\n1,ERROR: Nobody could answer this question: File"), 0u)
        << result.output;
    EXPECT_TRUE(result.output.ends_with("crossing.wdk\n0,1\n"))
        << "it is read again only when it has changed";
    std::ifstream saved(home.filePath("demo/crossing.wdk").toStdString());
    EXPECT_NE(std::string(std::istreambuf_iterator(saved), {}).find("frame size"), std::string::npos);
    // Its menus lack the entry that compiles, but scripts find it.
    EXPECT_EQ(run({"crossing.kpf", "-t", "compile.tcl"}, "demo", "kbre").status, 0);
    // The file itself is the proof that the compilation took place, beyond the status of the
    // script.
    EXPECT_TRUE(fs::exists(home.filePath("demo/crossing.sof").toStdString()));
}

TEST_F(KETTRIC_TEST, OpensFilesAsTheyAreNow) {
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    // The procedure writes over a file from its start without cutting it, which works because no
    // replacement is shorter: "crossing" grows from 8 to 10 letters, and "crossing 2" turns into
    // "crossing 3". The document is changed once while open and once after closing. Selecting a
    // tab by its new name fails if the old contents are still shown. At the end the settings point
    // to a copy, and the menu entry has to open that one.
    write("demo/pull.tcl",
          "proc pull {file text other} {\n"
          "    set stream [open $file r+]; set new [string map [list $text $other] [read $stream]]\n"
          "    seek $stream 0; puts -nonewline $stream $new; close $stream\n"
          "}\n"
          "set editor {Wendrak II Logic Analyzer}\n"
          "set open {hob_open_editor -path crossing.wdk $editor}\n"
          "eval $open\n"
          "pull crossing.wdk {\"crossing\"} {\"crossing 2\"}; eval $open\n"
          "hob_tabwidget_select_tab crossing.wdk {crossing 2}\n"
          "execute_menu_item &Close\n"
          "pull crossing.wdk {\"crossing 2\"} {\"crossing 3\"}; eval $open\n"
          "hob_tabwidget_select_tab crossing.wdk {crossing 3}\n"
          "file copy crossing.wdk crossing_2.wdk; pull crossing.ksf crossing.wdk crossing_2.wdk\n"
          "execute_menu_item {&Wendrak II Logic Analyzer}\n"
          "hob_close_editor -path crossing_2.wdk $editor");
    const RESULT result = run({"crossing.kpf", "-t", "pull.tcl"}, "demo");
    // The script has no output to compare. A command that fails ends it, and the status is then 1.
    EXPECT_EQ(result.status, 0) << result.errors;
}

TEST_F(KETTRIC_TEST, CommandsFailWhenTheyLeaveSomethingUndone) {
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    // Compiling and making the second revision happen once. Both rounds below get a copy of the
    // result.
    write("demo/prepare.tcl", "create_revision other -based_on crossing; source compile.tcl");
    EXPECT_EQ(run({"crossing.kpf", "-t", "prepare.tcl"}, "demo").status, 0);
    for (const char* is_test : {"0", "1"}) {
        environment.insert("ZYL_REGTEST", is_test);
        // Each round works in a folder of its own, named 0 or 1, so the first cannot disturb the
        // second. The option takes subfolders along.
        fs::copy(home.filePath("demo").toStdString(), home.filePath(is_test).toStdString(),
                 fs::copy_options::recursive);
        const RESULT result = run({"crossing.kpf", "-t", KETTRIC_TEST_DATA "/undone.tcl"}, is_test);
        EXPECT_EQ(result.status, 0) << is_test << result.errors;
    }
}

// No failure counts as success, nothing goes that was there, and the next try succeeds.
TEST_F(KETTRIC_TEST, LosesNothingWhenADiskFails) {
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    // Has to run before the environment is changed, so that the project is compiled with calls
    // that work.
    EXPECT_EQ(run({"crossing.kpf", "-t", "compile.tcl"}, "demo").status, 0);
    write("config/vandrel/kettric.ini", "[54]\nkept=1\n");
    const std::string calls = home.filePath("failing_calls.so").toStdString();
    // The loader splits LD_PRELOAD at blanks, so the library goes by a link in the temporary home.
    fs::create_symlink(FAILING_CALLS, calls); // blanks would end the name
    environment.insert("LD_PRELOAD", QString::fromStdString(calls));
    // A program built with the address sanitizer refuses to start when another library is loaded
    // before the sanitizer's own. The option turns that check off and does nothing in other
    // builds.
    environment.insert("ASAN_OPTIONS", "verify_asan_link_order=0");
    const RESULT result = run({"crossing.kpf", "-t", KETTRIC_TEST_DATA "/failing.tcl"}, "demo");
    EXPECT_EQ(result.status, 0) << result.errors;
}

TEST_F(KETTRIC_TEST, OpensADocumentTogetherWithItsProject) {
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    write("look.tcl", "puts [get_current_revision],[hob_is_frame_open {Wendrak II Logic Analyzer}]");
    // No project file is named: the path given with --rev has to lead to the project as well as to
    // its revision.
    const RESULT result = run({"demo/crossing.wdk", "--rev", "demo/crossing", "-t", "look.tcl"});
    EXPECT_EQ(result.output, "crossing,True\n") << result.errors;
}

TEST_F(KETTRIC_TEST, DemonstrationCapturesASimulatedCrossingOrFails) {
    fs::copy(KETTRIC_DEMO, home.filePath("demo").toStdString());
    const std::string list = home.filePath("demo/crossing.txt").toStdString();
    const std::string session = home.filePath("demo/crossing.wdk").toStdString();
    const auto capture = [this] { return run({"crossing.kpf", "-t", "capture.tcl"}, "demo"); };
    // Gives an empty text for a file that does not exist, so a search in it fails instead of
    // throwing.
    const auto read = [](const std::string& file) {
        std::ifstream stream(file);
        return std::string(std::istreambuf_iterator(stream), {});
    };
    // Has to come before the compilation below, as it checks the message for a design without one.
    RESULT result = capture();
    EXPECT_EQ(result.status, 1) << "the design is not compiled";
    EXPECT_NE(result.errors.find("Compile the project to continue"), std::string::npos) << result.errors;

    EXPECT_EQ(run({"crossing.kpf", "-t", "compile.tcl"}, "demo").status, 0);
    EXPECT_EQ(run({"-t", "capture.tcl"}, "demo").status, 1) << "no project";
    result = capture();
    EXPECT_EQ(result.status, 0) << result.errors;
    // A request, and what comes of it.
    const std::string samples = read(list);
    // Each search goes on from the place of the last find, so the samples must appear in this
    // order. The line end before the first two ties them to the start of a row: without it the
    // second could match within row 10.
    std::size_t place = 0;
    for (const char* sample :
         {"\n-1        0 green ", "\n0         1 green ", " 0 yellow 0 ", " 0 red    0 ", " 0 red    1 "}) {
        place = samples.find(sample, place);
        ASSERT_NE(place, std::string::npos) << sample << samples;
    }
    // The analyzer alone works in the window that its script came to last, also in its first one again.
    for (const char* copy : {"demo/first.wdk", "demo/second.wdk"})
        fs::copy(KETTRIC_DEMO "/crossing.wdk", home.filePath(copy).toStdString());
    write("demo/both.tcl", "proc capture {} {\n"
                           "    execute_menu_item {Run &Once}; wait_for_process\n"
                           "    breq_show_list_view -filename both.txt; execute_menu_item &Save\n"
                           "}\n"
                           "hob_open_editor -path second.wdk {Wendrak II Logic Analyzer}; capture\n"
                           "breq_open_file -filename first.wdk; capture");
    // The program opens first.wdk itself. The script then captures in second.wdk and goes back to
    // the first.
    result = run({"first.wdk", "-t", "both.tcl"}, "demo", "kbre");
    EXPECT_EQ(result.status, 0) << result.errors;
    // Each file must hold a log of its own, so a capture or a Save that went to the wrong window
    // is noticed.
    for (const char* name : {"demo/first.wdk", "demo/second.wdk"})
        EXPECT_NE(read(home.filePath(name).toStdString()).find("<data name=\"log: Trig"), std::string::npos)
            << name;
    // A run that somebody stops is no failure, and the script's own timers do so.
    write("demo/repeat.tcl", "hob_open_editor -path crossing.wdk {Wendrak II Logic Analyzer}\n"
                             "hob_tabwidget_select_tab crossing.wdk crossing\n"
                             "execute_menu_item {Run R&epeatedly}\n"
                             "puts [is_process_running],[catch {breq_show_list_view -filename early.txt}]\n"
                             "puts [catch breq_on_print_file]\n"
                             "after 300 {execute_menu_item {&Stop Acquisition}}\n"
                             "wait_for_process; puts [is_process_running]");
    result = run({"crossing.kpf", "-t", "repeat.tcl"}, "demo");
    EXPECT_EQ(result.status, 0) << result.errors;
    // The first line shows that the run goes on and that no list can be made meanwhile. Printing
    // fails too, and after the timer's stop the wait ends without an error.
    EXPECT_EQ(result.output, "True,1\n1\nFalse\n");

    std::string text = read(session);
    // Works on the text above, which later holds the script in turn. The search goes on behind the
    // inserted words, since the new text may contain the old: the first call puts 'request' ==
    // rising edge back in, and searching from the same place would never end.
    const auto replace = [&text](const std::string& old, const std::string& other) {
        for (std::size_t at = 0; (at = text.find(old, at)) != std::string::npos; at += other.size())
            text.replace(at, old.size(), other);
    };
    // The trigger now also demands that 'walk' rises at the same moment, which this capture does
    // not bring. The ampersands are escaped because the text stands in XML.
    replace("'request' == rising edge", "'request' == rising edge &amp;&amp; 'walk' == rising edge");
    // The document states the condition in a second place, which has to agree.
    replace("level-0=\"dont_care\" name=\"walk\"", "level-0=\"rising edge\" name=\"walk\"");
    write("demo/never.wdk", text.c_str());
    text = read(home.filePath("demo/capture.tcl").toStdString());
    replace("crossing", "never");
    replace("60000", "300");
    // Within a procedure the script's variables are local unless it says otherwise. The capture
    // has to work there too, and its error has to reach the end of the program.
    write("demo/never.tcl", ("proc job {} {" + text + "}\njob").c_str());
    result = run({"crossing.kpf", "-t", "never.tcl"}, "demo");
    EXPECT_EQ(result.status, 1);
    EXPECT_NE(result.errors.find("The trigger did not come."), std::string::npos) << result.errors;

    // Kept for the comparison at the end: the failing runs that follow must not change the saved
    // session.
    const std::string saved = read(session);
    EXPECT_NE(saved.find("<data name=\"log: Trig"), std::string::npos);

    // With the old list gone, a list at the end can only come from a run that failed.
    fs::remove(list);
    const std::string design = home.filePath("demo/crossing.sof").toStdString();
    // Without the design the run cannot bring samples. The script ignores that failure with catch
    // and asks for the list regardless, so breq_show_list_view has to refuse by itself.
    fs::rename(design, design + ".kept");
    write("demo/hasty.tcl", "hob_open_editor -path crossing.wdk {Wendrak II Logic Analyzer}\n"
                            "execute_menu_item {Run &Once}; catch wait_for_process\n"
                            "breq_show_list_view -filename crossing.txt");
    result = run({"crossing.kpf", "-t", "hasty.tcl"}, "demo");
    EXPECT_NE(result.errors.find("The last run brought no samples"), std::string::npos) << result.errors;
    // The design has to be back first, so that the next capture fails for want of the device and
    // not of the design.
    fs::rename(design + ".kept", design);

    write("demo/kettric.ini", "dosk_chain_file = none\n");
    result = capture();
    EXPECT_EQ(result.status, 1) << "the device is not there";
    EXPECT_FALSE(fs::exists(list)) << "of samples that were captured before";
    EXPECT_EQ(read(session), saved);
}

TEST_F(KETTRIC_TEST, AnalyzerCapturesSignalsOfANewProject) {
    // The project's own files are left out, so the script cannot lean on an existing project.
    // Copying a file to a folder keeps its name.
    for (const char* file : {"crossing.v", "crossing.sim.vcd", "device.txt"})
        fs::copy(fs::path(KETTRIC_DEMO) / file, home.path().toStdString());
    // The script uses the main window's menus.
    write("config/vandrel/kettric.ini", "[key_54]\nmivq_detach_on_openingWendrak_II_Logic_Analyzer=false\n");
    environment.insert("ZYL_REGTEST", "1");
    const RESULT result = run({"-t", KETTRIC_TEST_DATA "/analyzer.tcl"});
    // The checks are in the script itself: one that fails raises an error, and the status tells.
    EXPECT_EQ(result.status, 0) << result.errors;
}
