// From a project with an analyzer to samples from the device that its design was loaded into.

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <kep_ogh.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <sstream>
#include <tad_control.h>
#include <tad_control_ela_int.h>
#include <wux_dev.h>
#include <yux_zeb.h>
#include <zyl_cfg_ini.h>
#include <zyl_ntfq.h>
#include <zyl_thr.h>

namespace {

// A copy of the demonstration project, opened with its session.
class AnalyzerInDesign : public testing::Test {
protected:
    // The tests rewrite settings, dumps and sessions, so they work on a copy in a directory of
    // their own. The project is opened before the session that lies in it.
    AnalyzerInDesign() {
        // mkdtemp writes the final name over the six X's, so it needs a buffer that can be
        // changed. The slash is added because paths are made by appending file names to
        // m_directory.
        std::string name = std::filesystem::temp_directory_path() / "flowXXXXXX";
        m_directory = std::string(mkdtemp(name.data())) + "/";
        std::filesystem::copy(KETTRIC_DEMO, m_directory, std::filesystem::copy_options::recursive);
        EXPECT_EQ(PROJ_PROJECT::open(m_directory + "crossing", "", false), PROJ_SUCCESS);
        cfg_set_value("dosk_chain_file", (m_directory + "device.txt").c_str());
        open();
    }
    // The session is closed by its name, so m_session has to point to an open one when a test
    // ends. Project and session are closed before their files are removed.
    ~AnalyzerInDesign() override {
        cfg_set_value("dosk_chain_file", "");
        m_manager->close_session(m_session->get_name());
        proj_dyn_impl_close_project();
        std::filesystem::remove_all(m_directory);
    }

    // Fetches both pointers from the file's first instance. They belong to the session, so a test
    // that closes it has to call this again before it uses them.
    void open() {
        m_session = m_manager->open_session((m_directory + "crossing.wdk").c_str());
        m_trigger = m_session->get_instance_at(0)->get_last_signal_set()->get_last_trigger();
    }

    // Changes a setting of the open project, as the Tcl command set_global_assignment does. The
    // change has to lie between taking and releasing the write lock.
    static void assign(ZEB_VARIABLE_TYPE_ENUM type, const char* value) {
        ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(type);
        request.set_value_string(value);
        zeb->write_lock(false);
        EXPECT_TRUE(zeb->set_global_assignment(&request));
        zeb->write_unlock(true);
    }

    // Saves the session first, so that edits made through m_trigger are in the file when the flow
    // starts. A test that rewrites crossing.wdk by hand therefore closes the session before and
    // opens it afterwards.
    GEN_EXE_RETURN_CODE compile(FSTR_FLOW_ENUM flow = FSTR_FLOW_FULL_COMPILATION) {
        EXPECT_TRUE(m_session->save(true));
        FLOW_ARGUMENTS arguments;
        arguments.flow = flow;
        return flow_execute(&arguments);
    }

    // The messages of a compilation that succeeds.
    std::string compile_and_listen() {
        // GoogleTest allows one capture of a stream at a time, so the caller must not have started
        // one. The text of the standard output comes first in the result, then that of the error
        // output.
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
        return testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    }

    // The code and parameter that end the acquisition.
    std::pair<unsigned, unsigned> acquire(MVR_DATA_LOG* log) {
        // Each report overwrites the last one, so what remains after the run is the report that
        // ended it. The callback can live on the stack because the call returns when the run is
        // over. Without a report the pair would be 0, 0.
        struct : TAD_CONTROL_ELA_INT {
            void report_status(unsigned code, unsigned param, void*) override { last = {code, param}; }
            std::pair<unsigned, unsigned> last;
        } callback;
        TAD_CONTROL::run_blocking_til_finish(log, &callback, 10, false, false, 0, true);
        return callback.last;
    }

    std::string m_directory;
    MVR_DATA_MANAGER* m_manager = MVR_DATA_MANAGER::get_data_repository_manager();
    MVR_DATA_SESSION* m_session;
    MVR_DATA_TRIGGER* m_trigger;
};

// Follows one trigger through designs with and without the analyzer. After each change the
// compatibility check and the acquisition have to agree: the pair 12, 0 goes with a design that
// fits, and code 16 with one that doesn't.
TEST_F(AnalyzerInDesign, AcquiresOnTheDevice) {
    const std::string image = m_directory + "crossing.sof";
    assign(ZEB_VARIABLE_ENABLE_ANALYZER, "Off");
    EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    // Without an analyzer the flow succeeds but writes no image. The check passes here all the
    // same, unlike at the end of the test, where a design with the analyzer was built before.
    EXPECT_FALSE(std::filesystem::exists(image));
    EXPECT_TRUE(ogh_wdk_check_compatibility(m_trigger, true));

    assign(ZEB_VARIABLE_ENABLE_ANALYZER, "On");
    EXPECT_EQ(compile(FSTR_FLOW_ANALYSIS_AND_SYNTHESIS), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_FALSE(std::filesystem::exists(image)) << "synthesis alone";
    ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_EQ(ogh_get_design_image_path(), image);
    MVR_DATA_LOG* log = m_trigger->create_log(nullptr, false);
    EXPECT_TRUE(ogh_wdk_check_compatibility(log, true));
    ASSERT_EQ(acquire(log), std::pair(12U, 0U));
    const int position = log->get_data_trigger_position();
    // Has to hold before the comparison below, which reads the sample before the trigger position.
    ASSERT_GT(position, 0);
    const int wire = m_trigger->get_signal_set()->get_wire("request")->get_data_wire_index();
    // The trigger sits on a rising edge: "request" is high in its sample and low in the one
    // before.
    EXPECT_TRUE(log->get_bit(wire, position) && !log->get_bit(wire, position - 1));

    // Another depth is another design.
    m_trigger->get_signal_set()->set_sample_depth(1024);
    // The trigger stores its checksum, so after the edit it is calculated again and put back
    // before the check.
    m_trigger->set_crc_value(m_trigger->get_crc_value(true));
    // The image still has the former depth, so neither the check nor the acquisition may accept
    // the trigger until the next compilation.
    EXPECT_FALSE(ogh_wdk_check_compatibility(m_trigger, true));
    EXPECT_EQ(acquire(m_trigger->create_log(nullptr, false)), std::pair(16U, 7U));
    ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_TRUE(ogh_wdk_check_compatibility(m_trigger, true));
    EXPECT_EQ(acquire(m_trigger->create_log(nullptr, false)), std::pair(12U, 0U));

    assign(ZEB_VARIABLE_ENABLE_ANALYZER, "Off");
    ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_FALSE(ogh_wdk_check_compatibility(m_trigger, true));
    // The failure now has another parameter than with the wrong depth: the analyzer is missing
    // altogether.
    EXPECT_EQ(acquire(m_trigger->create_log(nullptr, false)), std::pair(16U, unsigned{TAD_NODE_NOT_FOUND}));
}

// Inputs that the checksum leaves out.
TEST_F(AnalyzerInDesign, KnowsWhichPortQualifiesTheStorage) {
    m_trigger->set_storage_qualifier_type(MVR_SQTYPE_PORT);
    m_trigger->set_port_name("walk", MVR_MTYPE_CLASSIC_TAP);
    // Brings the stored checksum up to date with the port as qualifier, before the first
    // compilation.
    m_trigger->set_crc_value(m_trigger->get_crc_value(true));
    ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_TRUE(ogh_wdk_check_compatibility(m_trigger, true));
    // The checksum is not calculated again after this change, so the stored one stays equal to the
    // compiled one. The check has to notice the new port by its name.
    m_trigger->set_port_name("request", MVR_MTYPE_CLASSIC_TAP);
    EXPECT_FALSE(ogh_wdk_check_compatibility(m_trigger, true));
    ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_TRUE(ogh_wdk_check_compatibility(m_trigger, true));
}

TEST_F(AnalyzerInDesign, AcquiresWithAnInstanceThatHasNoVersion) {
    // Closed first, so that the session in memory and the file that is rewritten below don't get
    // in each other's way.
    m_manager->close_session(m_session->get_name());
    std::stringstream text;
    text << std::ifstream(m_directory + "crossing.wdk").rdbuf();
    std::string file = text.str();
    const std::string version = " version=\"6\"";
    // Must stop the test when the text is missing, because erase() throws for a position of npos.
    ASSERT_NE(file.find(version), std::string::npos);
    file.erase(file.find(version), version.size());
    // The stream is a temporary object, so it is closed at the end of the statement and the whole
    // text is in the file before the session is opened again.
    std::ofstream(m_directory + "crossing.wdk") << file;
    open();
    ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_TRUE(ogh_wdk_check_compatibility(m_trigger, true));
    EXPECT_EQ(acquire(m_trigger->create_log(nullptr, false)), std::pair(12U, 0U));
}

// The settings of another revision that becomes the active one meanwhile don't count.
TEST_F(AnalyzerInDesign, IsThatOfTheRevisionThatIsCompiled) {
    // Changes the active revision from inside the flow, whenever the flow reports a new status.
    // From the second report on, "other" is already active, and the flow must still name
    // "crossing" as its revision.
    class SWITCH : public NTFQ_NOTIFY_TARGET {
        const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }
        bool on_ntfq_notify(int id, std::uint64_t, bool ok) override {
            // Other messages are passed on with the result that came in.
            if (id != ntfq_get_message(NTFQ_MSG_FLOW_STATUS_UPDATED)) return ok;
            EXPECT_EQ(flow_get_revision(), "crossing");
            ZEB_MANAGER::get_zeb_manager()->set_active_revision_name("other", true, true);
            return ok;
        }
    };
    // The revision has to exist before the notification can make it the active one.
    ASSERT_EQ(PROJ_PROJECT::get_current()->add_revision("other"), PROJ_SUCCESS);
    {
        // Lives just as long as the compilation, so that no later message switches the revision
        // again.
        const SWITCH window;
        ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    }
    // The image is named after the revision that the compilation began with. Once the flow is
    // over, it reports no revision.
    EXPECT_TRUE(std::filesystem::exists(m_directory + "crossing.sof"));
    EXPECT_FALSE(std::filesystem::exists(m_directory + "other.sof"));
    EXPECT_EQ(flow_get_revision(), "");
}

// The acquisition goes on with the trigger that it was started with, and its samples stay there.
TEST_F(AnalyzerInDesign, EditsAreSavedDuringARun) {
    ASSERT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    // Receives the reports of a run that goes on while the test continues. Its members are atomic
    // because the test polls them while reports come in.
    struct : TAD_CONTROL_ELA_INT {
        void report_status(unsigned code, unsigned, void*) override {
            if (code == TAD_STATUS_OFFLOADED) has_samples = true;
            // Keeps the code of either ending, so that a failed run ends the wait, too, and shows
            // up in the comparison with 12.
            if (code == TAD_STATUS_SUCCEEDED || code == TAD_STATUS_FAILED) end = code;
        }
        std::atomic<bool> has_samples = false;
        std::atomic<unsigned> end = 0;
    } callback;
    // Polls up to 1000 times with pauses of 10 ms, so for about ten seconds, and then returns the
    // value as it is. A wait in vain gives false or 0 and fails the check around it.
    const auto wait_for = [](const auto& value) {
        for (int i = 0; i < 1000 && !value; ++i)
            thr_msleep(10);
        return value.load();
    };

    // A second session on the same file, beside the one of the fixture, which stays open.
    MVR_TX_SESSION editor;
    ASSERT_TRUE(editor.open_session((m_directory + "crossing.wdk").c_str()));
    editor.set_gui_logging(false);
    MVR_DATA_LOG* log = editor.create_new_log(0);
    ASSERT_TRUE(log && log->is_global_temp());
    ASSERT_TRUE(TAD_CONTROL::run(log, &callback, 0, false, true, 0));
    // The edit must not come before the first samples, or it would not fall into a run.
    ASSERT_TRUE(wait_for(callback.has_samples));
    MVR_TX_INSTANCE* instance = editor.get_instance_at(0, false);
    // The edit of the trigger is enclosed in an action of its instance, which is ended before the
    // session is saved.
    instance->begin_action();
    EXPECT_TRUE(editor.get_trigger_at(0, false)->set_trigger_condition(0, 0, MVR_CTYPE_FALLING_EDGE));
    instance->end_action();
    EXPECT_TRUE(editor.save_session(nullptr));
    // Cleared after saving, so that the next wait is for samples that arrive after the edit. This
    // shows that the run has outlived it.
    callback.has_samples = false;
    ASSERT_TRUE(wait_for(callback.has_samples));
    EXPECT_TRUE(TAD_CONTROL::stop(log));
    // Stopping is a request; the log is looked at when the end has been reported, and the callback
    // on the stack has to last until then.
    EXPECT_EQ(wait_for(callback.end), 12U);
    EXPECT_FALSE(log->is_retired());
    EXPECT_TRUE(log->is_data_available(true));
    // The edited trigger has become another object, while the log still refers to the one that it
    // was started with.
    EXPECT_NE(editor.get_trigger_at(0, false)->get_data_trigger(), log->get_trigger());
    editor.close_session();
}

TEST_F(AnalyzerInDesign, AFileThatCannotBeReadFailsTheFlow) {
    // No file of this name is in the copy. The message has to give the full path, although the
    // setting holds a name relative to the project.
    assign(ZEB_VARIABLE_ANALYZER_FILE, "other.wdk");
    testing::internal::CaptureStderr();
    EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    const std::string messages = testing::internal::GetCapturedStderr();
    EXPECT_NE(messages.find("Can't find analyzer file \"" + m_directory + "other.wdk\""), messages.npos)
        << messages;
    // The flow has to fail without leaving an image behind.
    EXPECT_FALSE(std::filesystem::exists(ogh_get_design_image_path()));
}

// A colleague or a version control system writes the settings of the open project.
TEST_F(AnalyzerInDesign, IsTheOneThatTheFileNamesNow) {
    // Writes to the settings file behind the back of the open project. The temporary stream is
    // closed with the statement, so the line is in the file before the next compilation.
    const auto append = [&](const char* line) {
        std::ofstream(m_directory + "crossing.ksf", std::ios::app) << line << "\n";
    };
    append("set_global_assignment -name ANALYZER_FILE other.wdk");
    EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    // Both assignments are in the file now, and the later one counts.
    append("set_global_assignment -name ANALYZER_FILE crossing.wdk");
    EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    // A line of this kind is left by a merge with conflicts. The number in the message counts the
    // two settings appended above.
    append(">>>>>>> theirs");
    testing::internal::CaptureStderr();
    EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    const std::string messages = testing::internal::GetCapturedStderr();
    EXPECT_NE(messages.find("line 9 belongs to an unresolved merge"), messages.npos) << messages;
    // Settings that are still in memory must not stand in for a file that is gone.
    std::filesystem::remove(m_directory + "crossing.ksf");
    EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
}

TEST_F(AnalyzerInDesign, TellsWhatIsWrongWithTheSimulation) {
    const std::string dump = m_directory + "crossing.sim.vcd";
    // Writes the dump, compiles, and returns the outcome together with the messages. It captures
    // by itself and not through compile_and_listen(), which expects success.
    const auto compile_with = [&](const char* text) {
        std::ofstream(dump) << text;
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        const GEN_EXE_RETURN_CODE result = compile();
        const std::string messages =
            testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
        return std::pair(result, messages);
    };
    auto [result, messages] = compile_with("module crossing;");
    EXPECT_EQ(result, GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_NE(messages.find('"' + dump + "\" -- it is not a value change dump"), messages.npos) << messages;
    EXPECT_FALSE(std::filesystem::exists(ogh_get_design_image_path()));

    // The bindings exist already, so std::tie assigns the new pair to them. This dump has no
    // scopes and holds just "request" and "light": "walk" is reported as staying low, and for want
    // of "clk" each unit of time counts as a sample.
    std::tie(result, messages) =
        compile_with("$var wire 1 r request $end $var wire 3 l light $end $enddefinitions $end #0 1r #9");
    EXPECT_EQ(result, GEN_EXE_RETURN_CODE_SUCCESSFUL);
    EXPECT_NE(messages.find("which stay low: walk -- looked for in its outermost level"), messages.npos)
        << messages;
    EXPECT_NE(messages.find("each unit of its time becomes a sample: clk"), messages.npos) << messages;

    // The dump lies on a share that isn't there now.
    std::filesystem::remove(dump);
    // The old file has to go first, because a link can't be created under a name that exists. The
    // directory "share" isn't there, so the link leads nowhere.
    std::filesystem::create_symlink(m_directory + "share/dump", dump);
    // The write inside compile_with() fails quietly, as the link's target can't be created, and
    // the flow meets the dangling link.
    std::tie(result, messages) = compile_with("");
    EXPECT_EQ(result, GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
    EXPECT_NE(messages.find('"' + dump + "\" -- it can't be read"), messages.npos) << messages;
}

TEST_F(AnalyzerInDesign, TellsWhatIsOlderThanTheSources) {
    // Times are set relative to the source file and not to the clock, so the duration of the test
    // doesn't matter.
    const auto now = std::filesystem::last_write_time(m_directory + "crossing.v");
    const std::pair<const char*, std::string> cases[] = {
        {"crossing.sim.vcd",
         "Warning: Source files are newer than the simulation, which has to be made again "
         "if they changed the design: crossing.v\n"},
        {"crossing.names", "Info: The design names \"crossing.names\" are older than source files"},
    };
    for (const auto& [file, text] : cases)
        for (const int seconds : {3, 1}) {
            // A file that is 3 seconds older than the source is reported, one that is 1 second
            // older is not. The first case ends with the dump at 1 second, so it doesn't disturb
            // the second.
            std::filesystem::last_write_time(m_directory + file, now - std::chrono::seconds(seconds));
            const std::string messages = compile_and_listen();
            EXPECT_EQ(messages.find(text) != messages.npos, seconds > 2) << messages;
        }
}

// Also when the compilation finds no new names.
TEST_F(AnalyzerInDesign, TellsWhatTheDesignDoesNotHave) {
    // Leaves the names file as the place where signals can be found, and the flow has to warn of
    // the missing simulation.
    std::filesystem::remove(m_directory + "crossing.sim.vcd");
    const std::string text = "The design has no signals of these names that the analyzer can capture: ";
    std::string messages = compile_and_listen();
    EXPECT_EQ(messages.find(text), messages.npos) << messages;
    EXPECT_NE(messages.find("Warning: There is no simulation"), messages.npos) << messages;

    // The compilation makes these pins.
    MVR_DATA_SIGNAL_SET* signals = m_trigger->get_signal_set();
    // An empty clock name and the pin "button" are not in the names file either, but must not be
    // reported.
    signals->set_clock("", MVR_DATA_SIGNAL_SET::POSEDGE, MVR_MTYPE_CLASSIC_TAP);
    signals->enable_trigger_in(true);
    signals->set_trigger_in_pin("button");
    messages = compile_and_listen();
    EXPECT_EQ(messages.find(text), messages.npos) << messages;

    signals->set_clock("clock", MVR_DATA_SIGNAL_SET::POSEDGE, MVR_MTYPE_CLASSIC_TAP);
    // The file has no rows for "clock" and "light[1]". "request" has one, but with 4 in its third
    // column where the accepted names have 80000108, so it is reported as well.
    std::ofstream(m_directory + "crossing.names")
        << "name\tcrossing\t100\nname\tcrossing|request\t4\nname\tcrossing|light[0]\t80000108\n"
           "name\tcrossing|light[2]\t80000108\nname\tcrossing|walk\t80000108\n";
    // The second pass runs without the names file and has to give the same message, from the names
    // that the first pass took in. Removing a file that is already gone is no error for
    // std::filesystem::remove.
    for (int i = 0; i < 2; ++i) {
        messages = compile_and_listen();
        EXPECT_NE(messages.find(text + "clock, light[1], request\n"), messages.npos) << messages;
        std::filesystem::remove(m_directory + "crossing.names");
    }

    // "walk" has become a bus, and "light" has got wider.
    std::ofstream names(m_directory + "crossing.names");
    // "walk" gets the range 1 to 0 and "light" 3 to 0. "clock" and "request" are there with a high
    // digit now, so they drop out of the list, and "walk" stands in it alone.
    names << "name\tcrossing\t100\nname\tcrossing|clock\t80000104\nname\tcrossing|request\t80000104\n"
             "name\tcrossing|walk\t80000308\t\t\t\t\t1\t0\nname\tcrossing|light\t80000308\t\t\t\t\t3\t0\n";
    for (const char* bit : {"walk[1]", "walk[0]", "light[3]", "light[2]", "light[1]", "light[0]"})
        names << "name\tcrossing|" << bit << "\t80000108\n";
    // Closing flushes the rows; otherwise the compilation could read a file that is cut short.
    names.close();
    messages = compile_and_listen();
    EXPECT_NE(messages.find(text + "walk\n"), messages.npos) << messages;
    EXPECT_NE(messages.find("Delete the buses and add them again: light\n"), messages.npos) << messages;
}

// Compares three sources of names: the given file, the names kept in db from an earlier
// compilation, and the simulation. The signals in the image must come out the same in spite of the
// changes.
TEST_F(AnalyzerInDesign, TakesTheNamesOfTheSimulationWhereThereAreNoOthers) {
    const std::string names = m_directory + "crossing.names", dump = m_directory + "crossing.sim.vcd";
    const std::string compiled_names = m_directory + "db/crossing.names";
    const auto read = [](const std::string& path) {
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    };
    // Cuts off what stands before "cycles" in the image, so that just the part from there on is
    // compared. Without that word substr() throws and the test fails.
    const auto read_signals = [&] {
        const std::string image = read(ogh_get_design_image_path());
        return image.substr(image.find("cycles"));
    };
    compile_and_listen();
    // Made with the given names file, this is what the later images are measured against.
    const std::string signals = read_signals();
    const std::string given_names = read(names);
    std::filesystem::remove(names);
    std::filesystem::create_symlink(m_directory + "share/names", names); // which can't be reached now
    std::string messages = compile_and_listen();
    EXPECT_NE(messages.find("Can't find design names \"" + names + '"'), messages.npos) << messages;
    // A link that leads nowhere is reported, and the names of the compilation before stay in
    // place.
    EXPECT_EQ(read(compiled_names), given_names);

    // Removes the link itself. Now there is no names file at all, which is no reason for a
    // warning: the simulation supplies the names.
    std::filesystem::remove(names);
    messages = compile_and_listen();
    EXPECT_NE(messages.find("The design names are those of \"crossing\" in the simulation \"" + dump + '"'),
              messages.npos);
    EXPECT_EQ(messages.find("Warning"), messages.npos) << messages;
    EXPECT_EQ(read_signals(), signals);
    EXPECT_NE(read(compiled_names).find("name\tcrossing|count\t80000340"), std::string::npos);

    // The design has lost a signal, which a part of it has, too.
    std::string text = read(dump);
    const std::string signal = " walk $end";
    // The replacement is made in a copy, so that "text" stays as it was for the next step. The
    // signal is renamed to "go", and an inner scope u1 gets a "walk" of its own, which must not be
    // taken for the one of the design.
    std::ofstream(dump) << std::string(text).replace(
        text.find(signal), signal.size(),
        " go $end $scope module u1 $end $var reg 1 % walk $end $upscope $end");
    messages = compile_and_listen();
    EXPECT_NE(messages.find("which stay low: walk -- looked for in \"crossing_tb|crossing\""), messages.npos)
        << messages;

    // Another test bench has further instances, and calls this one and its clock otherwise.
    const std::string scope = "$scope module crossing $end", clock = "! clk $end";
    // The clock is renamed before the scope is replaced, because the new scope text contains "!
    // clk $end" as well and a search from the front could hit that one.
    text.replace(text.find(clock), clock.size(), "! clock $end");
    // Adds a "clk" to the test bench with the same identifier "!", so it carries the same values
    // as the renamed clock. The instance "model" has just an "x", so "dut" is the one whose
    // signals fit.
    text.replace(text.find(scope), scope.size(),
                 "$var wire 1 ! clk $end $scope module model $end $var reg 1 \" x $end $upscope $end "
                 "$scope module dut $end");
    std::ofstream(dump) << text;
    messages = compile_and_listen();
    EXPECT_NE(
        messages.find("the analyzer's signals are those of \"crossing_tb|dut\" -- no instance is called "
                      "like the top-level entity \"crossing\" -- to change that, type in the Tcl Console: "
                      "set_global_assignment -name TOP_ENTITY dut\n"),
        messages.npos)
        << messages;
    EXPECT_NE(messages.find("it may be another one: clk in \"crossing_tb\""), messages.npos) << messages;
    // Other names for the instance and the clock must not change the samples.
    EXPECT_EQ(read_signals(), signals);
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    // Without the setting the same instance is found, but the message has to give another reason
    // for the choice.
    zeb->write_lock(false);
    zeb->remove_all_assignments_of_type(ZEB_VARIABLE_TOP_ENTITY);
    zeb->write_unlock(true);
    messages = compile_and_listen();
    EXPECT_NE(messages.find("\"crossing_tb|dut\" -- the project names no top-level entity"), messages.npos)
        << messages;

    const std::string former_names = read(compiled_names);
    // With the analyzer switched off, a damaged dump is reported but doesn't fail the flow, and
    // the compiled names stay. With the analyzer on, which needs the dump, the same file makes the
    // flow fail.
    std::ofstream(dump) << "damaged";
    assign(ZEB_VARIABLE_ENABLE_ANALYZER, "Off");
    messages = compile_and_listen();
    EXPECT_NE(messages.find(dump + "\" -- it is not a value change dump -- the compiled design stays"),
              messages.npos)
        << messages;
    EXPECT_EQ(read(compiled_names), former_names);
    assign(ZEB_VARIABLE_ENABLE_ANALYZER, "On");
    EXPECT_EQ(compile(), GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
}

TEST_F(AnalyzerInDesign, TheProjectsDeviceHasMemoryBlocks) {
    OGH_RAM_USAGE_GUI usage;
    // Has to succeed before the numbers are asked for. The expected count comes from the device
    // data, so it isn't repeated here.
    EXPECT_TRUE(usage.init_usage());
    EXPECT_EQ(usage.get_total_blocks(2),
              DEV_PART_MANAGER::get_device_resource_count_of(DEV_PART_ZK40M400B, DEV_RESOURCE_LARGE_MEMORY));
}

} // namespace
