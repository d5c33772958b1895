/*
 * Drives the session manager through runs, reads of the device and the search for whatever stands
 * in the way of a run. The device is modelled by files in the test's folder: the design image, the
 * simulation and a chain file, which the tests rewrite, remove or swap to provoke a situation. A
 * run only starts in run(); its reports reach the panel later, so the tests wait there before they
 * look at samples. Questions to the user are answered from prepared answers, and the window counts
 * the compilations it is asked for.
 */
#include "compiled_design_test.h"
#include "stand_in_panel.h"

#include <controller/breq_acq_status.h>
#include <controller/breq_control_cmd_ela_int.h>
#include <controller/breq_messages.h>
#include <fstream>
#include <kep_ogh.h>
#include <mvr_data_instance.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_trigger_in_out.h>
#include <QDateTime>
#include <regex>
#include <yux_zeb.h>
#include <zyl_thr.h>

namespace {

class ACQUISITION : public COMPILED_DESIGN_TEST {
protected:
    // Makes one request per row through the panel, which thereby receives the reports. The manager
    // gets the vector itself and not a copy.
    void run(std::initializer_list<int> rows, bool repetitive = false) {
        std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
        for (const int row : rows)
            requests.push_back(panel.make_request(row));
        for (auto& request : requests)
            request.repetitive = repetitive;
        manager.run(&requests);
    }
    void set_depth(int depth) {
        // Makes the change one action, which ends when the guard leaves its scope.
        const BREQ_ACTION_GUARD guard(&manager);
        manager.get_signals()->set_sample_depth(depth);
    }
    // Counts only the logs below the first trigger of the first signal set; captures for an edited
    // condition are found under another trigger.
    int get_log_count() const { return manager.get_num_logs(0, 0, 0); }

    // Belongs to the derived class, so it is constructed after the manager that it points to and
    // destroyed before it.
    STAND_IN_PANEL panel{&manager};
};

TEST_F(ACQUISITION, ARunBringsSamples) {
    int depth = 0;
    // Without a capture the call returns false but still fills in a depth, the one that is set for
    // the next run.
    EXPECT_FALSE(manager.get_data_sample_depth(&depth));
    EXPECT_EQ(depth, 128);
    run({0, 0}); // the second request is dropped
    EXPECT_EQ(manager.get_instance_acq_state(0), BREQ_ACQ_STARTED);
    // There is nothing to ask about saving while the instance runs; once the run has ended, the
    // same call succeeds.
    EXPECT_FALSE(manager.save_modified());
    run({0}); // and so is one for a running instance
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_EQ(panel.reports.front(), BREQ_ACQ_STARTED);
    EXPECT_EQ(panel.reports.back(), BREQ_ACQ_NOT_RUNNING);
    EXPECT_FALSE(manager.is_any_instance_acquiring());
    EXPECT_TRUE(manager.save_modified());
    EXPECT_TRUE(manager.get_data_sample_depth(&depth));
    int position = 0;
    EXPECT_TRUE(manager.is_data_available(false, -1));
    ASSERT_TRUE(manager.get_data_log());
    position = manager.get_data_log()->get_data_trigger_position();
    ASSERT_GT(position, 0);

    // "request" rises at the trigger.
    window.tab = {BREQ_WINDOW::TAB_DATA};
    ASSERT_STREQ(manager.get_nodes(-1)->get_node_name(0), "request");
    bool levels[128];
    // Asks for 3 samples around the trigger, so index 0 is the sample before it and index 1 the
    // trigger itself. With -1 as the centre, as below, the buffer starts at sample 0 and the
    // trigger is found at its own position.
    EXPECT_TRUE(manager.get_wave(0, levels, 3, position, false));
    EXPECT_TRUE(!levels[0] && levels[1]);
    EXPECT_TRUE(manager.get_wave(0, levels, 128, -1, false));
    EXPECT_TRUE(!levels[position - 1] && levels[position]);
    // The fourth element is a guard: it must stay true, which shows that no more than the 3
    // requested samples are written.
    bool few[4] = {false, false, false, true};
    EXPECT_TRUE(manager.get_wave(0, few, 3, -1, false)); // a buffer for an earlier, shorter capture
    EXPECT_TRUE(few[3]);
    EXPECT_FALSE(manager.get_wave(0, few, 2, 0, false));
    // Around sample 0 the window would begin at -1, so the first sample is repeated: 0, 0, 1. At
    // the other end the last one is repeated: 126, 127, 127.
    EXPECT_TRUE(manager.get_wave(0, few, 3, 0, false));
    EXPECT_EQ(std::vector(few, few + 3), (std::vector{levels[0], levels[0], levels[1]}));
    EXPECT_TRUE(manager.get_wave(0, few, 3, 127, false));
    EXPECT_EQ(std::vector(few, few + 3), (std::vector{levels[126], levels[127], levels[127]}));
    // The mask tells which samples are real. Position 128 lies behind the last sample of a capture
    // of 128, so nothing is valid; around 5 all three are.
    EXPECT_TRUE(manager.get_wave_mask(few, 3, 128, false));
    EXPECT_EQ(std::vector(few, few + 3), std::vector(3, false));
    EXPECT_TRUE(manager.get_wave_mask(few, 3, 5, false));
    EXPECT_EQ(std::vector(few, few + 3), std::vector(3, true));
}

TEST_F(ACQUISITION, CancellingARunTouchesNoCapture) {
    ASSERT_TRUE(manager.get_logging());
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    ASSERT_EQ(get_log_count(), 1);
    // Copied into a string, as the log is compared by name after several further runs.
    const std::string kept = manager.get_log_name_at(0, 0, 0, 0);

    // Another depth is another design.
    set_depth(1024);
    // The question whether to compile has the message number 0, which is the key for its answer.
    // Cancelling it must neither start a run nor replace the log.
    messages.answers[0] = MSG_PROMPT::MSG_VALUE_CANCEL;
    run({0});
    EXPECT_EQ(manager.get_log_name_at(0, 0, 0, 0), kept);
    EXPECT_FALSE(manager.is_any_instance_acquiring());
    // Three refusals in a row: saving is not allowed, then it is allowed but writes nothing, and
    // only when the document is really saved does the compilation follow. Compiling earlier would
    // use a file without the new depth.
    window.can_save = false;
    messages.answers.clear();
    run({0});
    EXPECT_EQ(window.compilations, 0);
    window.can_save = true;
    run({0});
    EXPECT_EQ(window.compilations, 0) << "of the file without the changes";
    window.save = [this] { EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str())); };
    run({0});
    EXPECT_EQ(window.compilations, 1);
    EXPECT_FALSE(manager.is_any_instance_acquiring());
    EXPECT_EQ(manager.get_log_name_at(0, 0, 0, 0), kept);

    // The device refuses the other design.
    messages.answers[0] = MSG_PROMPT::MSG_VALUE_NO;
    run({0});
    EXPECT_TRUE(manager.is_any_instance_acquiring());
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_EQ(panel.reports.back(), BREQ_ACQ_FAILED);
    EXPECT_EQ(panel.parameter, TAD_NODE_CHECKSUM);
    EXPECT_FALSE(manager.is_any_instance_acquiring());
}

TEST_F(ACQUISITION, ACaptureThatIsNotLoggedStaysUntilTheNextOne) {
    manager.set_logging(false);
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    MVR_DATA_LOG* const capture = manager.get_data_log();
    // Compares the address and not just the name: the very same capture has to stay on display,
    // with its samples.
    const auto is_shown = [&] { return manager.get_data_log() == capture && capture->has_samples(); };
    ASSERT_TRUE(is_shown());
    EXPECT_EQ(get_log_count(), 0);

    // Pointing the chain at a file that does not exist and refreshing the hardware takes the
    // device away. The run fails, and the capture must outlast it.
    cfg_set_value("dosk_chain_file", "missing");
    kep_refresh_hardware();
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_EQ(panel.reports.back(), BREQ_ACQ_FAILED);
    EXPECT_TRUE(is_shown());
    cfg_set_value("dosk_chain_file", path("device.txt").c_str());
    kep_refresh_hardware();

    set_depth(1024);
    messages.answers[0] = MSG_PROMPT::MSG_VALUE_CANCEL;
    run({0});
    EXPECT_TRUE(is_shown());
    EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    EXPECT_TRUE(is_shown());
    // The save puts the capture into a log together with its own signal set. The depth there
    // remains 128, although the session now has 1024.
    EXPECT_EQ(capture->get_signal_set()->get_sample_depth(), 128);
    EXPECT_EQ(get_log_count(), 1) << "with the settings that it was taken with";
    // Opens the saved file again: the new depth and the samples taken with the former one must
    // both be in it.
    open_demo();
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 1024);
    EXPECT_TRUE(manager.is_data_available(true, 0));
}

TEST_F(ACQUISITION, AnOlderCaptureMayBeOpenedDuringARun) {
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    const QString older = manager.get_log();
    {
        const BREQ_ACTION_GUARD guard(&manager);
        // The condition differs from that of the capture, so the next run files its logs under a
        // second trigger, which count_new looks at with index 1.
        manager.get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_FALLING_EDGE);
    }
    run({0}, true);
    // Shows the older log while new captures keep arriving. They must be added without taking the
    // display away from it, which is checked after more than two have come.
    ASSERT_TRUE(manager.set_active("signals", "walk", older));
    const auto count_new = [&] { return manager.get_num_logs(0, 0, 1); };
    ASSERT_TRUE(panel.wait_for([&] { return count_new() > 2; }));
    manager.stop(0);
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_EQ(manager.get_log(), older);
    EXPECT_STREQ(manager.get_trigger(), "walk");
    EXPECT_TRUE(window.is_modified);
    const QString trigger = manager.get_trigger_name_at(0, 0, 1);
    EXPECT_TRUE(manager.set_active("signals", trigger, manager.get_log_name_at(0, 0, 1, 0)));
    EXPECT_TRUE(manager.is_data_available(false, 0));
}

TEST_F(ACQUISITION, RowsMayMoveDuringARun) {
    ASSERT_TRUE(manager.add_instance());
    // Sets the state of the second instance by hand, without a run, to have something recognisable
    // that moves with its row.
    manager.set_instance_acq_state(1, BREQ_ACQ_ARMED);
    manager.set_instance(0);
    run({0}, true);
    // The power-up trigger gets a row of its own right after row 0, so the second instance moves
    // from row 1 to row 2 and takes its state along. The new row counts as acquiring, as it
    // belongs to the running instance.
    manager.enable_powerup_trigger(0, true);
    EXPECT_EQ(manager.get_current_instance_index(), 1);
    EXPECT_TRUE(manager.is_instance_acquiring(0) && manager.is_instance_acquiring(1));
    EXPECT_EQ(manager.get_instance_acq_state(2), BREQ_ACQ_ARMED);
    // The row disappears again, so the armed state is back at row 1 and the selection returns to
    // row 0.
    manager.on_edit_undo();
    EXPECT_EQ(manager.get_instance_acq_state(1), BREQ_ACQ_ARMED);
    EXPECT_EQ(manager.get_current_instance_index(), 0);
    manager.stop(0);
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_FALSE(manager.is_instance_acquiring(0));
}

TEST_F(ACQUISITION, TwoWindowsTakeTurnsOnTheDevice) {
    // The second window works on a copy with the same content, so the one compiled design suits
    // both sessions.
    std::filesystem::copy(path("crossing.wdk"), path("copy.wdk"));
    STAND_IN_WINDOW other_window;
    BREQ_TX_MANAGER other(&other_window);
    ASSERT_TRUE(other.open_document(path("copy.wdk").c_str(), nullptr, nullptr));
    STAND_IN_PANEL other_panel(&other);
    const auto run_other = [&] {
        std::vector requests{other_panel.make_request(0)};
        other.run(&requests);
        ASSERT_TRUE(other_panel.wait_for_end());
    };
    run_other();
    EXPECT_EQ(other_panel.reports.back(), BREQ_ACQ_NOT_RUNNING);
    run({0}, true);
    run_other();
    // The repetitive run of the first window occupies the device, so the second is turned away as
    // busy and does not queue up. It keeps showing the samples of its own first run.
    EXPECT_EQ(other_panel.reports.back(), BREQ_ACQ_FAILED);
    EXPECT_EQ(other_panel.parameter, TAD_NODE_BUSY);
    EXPECT_TRUE(other.is_data_available(true, 0)) << "of its first run";
    // Stopping does not wait for the end. The next run of the other window has to get through all
    // the same.
    manager.stop(0);
    run_other(); // waits for the end of the other one
    EXPECT_EQ(other_panel.reports.back(), BREQ_ACQ_NOT_RUNNING);
    // The stopped run may still have reports on their way, so wait for its end before the managers
    // are taken down.
    ASSERT_TRUE(panel.wait_for([this] { return !manager.is_any_instance_acquiring(); }));
    other.close_document();
}

TEST_F(ACQUISITION, ReportsMayOutliveTheirInstance) {
    ASSERT_TRUE(manager.add_instance());
    run({0}, true);
    // Removes the instance while it is running. The reports that follow refer to a row that is
    // gone, and they must still end the run without touching the instance that is left.
    EXPECT_TRUE(manager.remove_instance(0));
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_FALSE(manager.is_any_instance_acquiring());
    EXPECT_EQ(manager.get_num_instances(), 1);

    open_demo();
    auto other_panel = std::make_unique<STAND_IN_PANEL>(&manager);
    std::vector requests{other_panel->make_request(0)};
    requests[0].repetitive = true;
    manager.run(&requests);
    // The manager drops requests that it does not start, so this confirms that the run was
    // accepted and that its command object may be used.
    ASSERT_EQ(requests.size(), 1U);
    // Must come before the panel is destroyed; the running command would otherwise send its
    // reports to an object that no longer exists.
    static_cast<BREQ_CONTROL_CMD_ELA_INT*>(requests[0].ela_int)->forget_receiver();
    other_panel.reset();
    // Its stop would also end a later run on the same device.
    MVR_DATA_INSTANCE* const instance = manager.get_instance_at(0)->get_data_instance();
    // Stopping returns true as long as there is a run to stop, so the wait is over once it returns
    // false.
    EXPECT_TRUE(panel.wait_for([&] { return !TAD_CONTROL::stop(instance); }));
}

TEST_F(ACQUISITION, AFailedReadShowsTheFormerSamples) {
    // A capture in a log and a temporary one are stored differently, so both have to survive a
    // failed read.
    for (const bool is_kept : {true, false}) {
        manager.set_logging(is_kept);
        run({0});
        ASSERT_TRUE(panel.wait_for_end());
        const int position = manager.get_data_log()->get_data_trigger_position();
        const int count = get_log_count();

        cfg_set_value("dosk_chain_file", "missing");
        kep_refresh_hardware();
        EXPECT_FALSE(manager.read_data(0));
        EXPECT_TRUE(manager.is_data_available(true, 0));
        EXPECT_EQ(manager.get_data_log()->get_data_trigger_position(), position);
        EXPECT_EQ(get_log_count(), count);

        cfg_set_value("dosk_chain_file", path("device.txt").c_str());
        kep_refresh_hardware();
        run({0}); // as the device was switched off
        ASSERT_TRUE(panel.wait_for_end());
        // Throws away the hints so far, so that the next comparison holds only those of the read.
        // It expects a single notice with all flags combined, not several in a row.
        take_hints();
        EXPECT_TRUE(manager.read_data(0));
        EXPECT_EQ(take_hints(), std::vector<unsigned>{BREQ_HINT_REFRESH | BREQ_HINT_CAPTURED |
                                                      BREQ_HINT_LAYOUT | BREQ_HINT_LOGS | BREQ_HINT_TRIGGER});
    }
}

TEST_F(ACQUISITION, ReadDataShowsWhatARunBrought) {
    for (const bool is_kept : {true, false}) {
        SCOPED_TRACE(is_kept);
        manager.set_logging(is_kept);
        run({0});
        ASSERT_TRUE(panel.wait_for_end());
        // Copied into a string, because the name is compared again after the reads.
        const std::string capture = manager.get_log();
        const int count = get_log_count();
        // Clears the modified state, so that a mark found after the read could only come from the
        // read.
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        EXPECT_TRUE(manager.read_data(0));
        EXPECT_EQ(manager.get_log(), capture);
        EXPECT_EQ(get_log_count(), count);
        EXPECT_FALSE(window.is_modified) << "nothing new has arrived";

        // The samples stay with the condition that they were taken with.
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_FALLING_EDGE);
        }
        // The device still holds the samples of the former condition, so the read must not file
        // them under the edited one: the log stays the same, and its trigger differs from the
        // current trigger.
        EXPECT_TRUE(manager.read_data(0));
        EXPECT_EQ(manager.get_log(), capture);
        EXPECT_NE(manager.get_data_log()->get_trigger(), manager.get_trigger_object()->get_data_trigger());
        open_demo();
    }
}

TEST_F(ACQUISITION, TheTriggerThatAFailedReadMadeIsShown) {
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_LOW);
    }
    // Kept as a copy, since the read makes a new trigger for the edited condition even though it
    // fails.
    const std::string former = manager.get_trigger();
    cfg_set_value("dosk_chain_file", "missing");
    kep_refresh_hardware();
    take_hints();
    EXPECT_FALSE(manager.read_data(0));
    EXPECT_NE(manager.get_trigger(), former);
    constexpr unsigned SHOWN = BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER;
    // Both flags must come in the same hint; a refresh in one and the trigger in another would not
    // satisfy this check.
    EXPECT_TRUE(std::ranges::any_of(take_hints(), [](unsigned hint) { return (hint & SHOWN) == SHOWN; }));
}

TEST_F(ACQUISITION, ReadDataKeepsACaptureThatAStoppedRunLeftAlone) {
    std::filesystem::remove(path("crossing.sim.vcd")); // its signals would bring the trigger
    manager.set_logging(false);
    for (const bool is_segmented : {false, true}) {
        SCOPED_TRACE(is_segmented);
        // Segments belong to the compiled design, so switching them needs a save and a new
        // compilation before the run.
        manager.set_segmented_acquisition_mode(is_segmented);
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        compile();
        run({0});
        ASSERT_TRUE(panel.wait_for_end());
        const std::string capture = manager.get_log();
        const int position = manager.get_data_log()->get_data_trigger_position();
        ASSERT_GE(position, 0);
        const MVR_DATA_TRIGGER& trigger = *manager.get_trigger_object()->get_data_trigger();
        // With logging off the capture is only temporary and has not been added to the trigger's
        // logs.
        ASSERT_EQ(trigger.get_num_logs(), 0);

        QFile design(QString::fromStdString(path("crossing.sof")));
        ASSERT_TRUE(design.open(QIODevice::Append));
        // The added line makes the modelled device wait for a trigger that does not come, so the
        // run stays in the pre-trigger state until it is stopped.
        design.write("run = no_trigger\n");
        // Closing writes the line out before the hardware is read again.
        design.close();
        kep_refresh_hardware();
        run({0});
        ASSERT_TRUE(panel.wait_for([this] { return panel.reports.back() == BREQ_ACQ_PRE_TRIGGER; }));
        manager.stop(0);
        ASSERT_TRUE(panel.wait_for_end());
        // The stopped run brought no samples, so the earlier capture is still shown with its
        // trigger position.
        EXPECT_EQ(manager.get_log(), capture);
        EXPECT_EQ(manager.get_data_log()->get_data_trigger_position(), position);

        EXPECT_TRUE(manager.read_data(0));
        // The read fetches what the device collected without a trigger, which the position -1
        // expresses. The capture shown until then is not lost: it has moved into the trigger's
        // logs under its former name.
        EXPECT_EQ(manager.get_data_log()->get_data_trigger_position(), -1);
        ASSERT_EQ(trigger.get_num_logs(), 1);
        EXPECT_EQ(trigger.get_log_at(0)->get_name(), capture);
    }
}

TEST_F(ACQUISITION, ReadDataBeforeTheFirstRunAddsNothing) {
    for (const bool is_kept : {true, false}) {
        manager.set_logging(is_kept);
        // Saved first, so that the check of the modified state below speaks of the read alone.
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        EXPECT_FALSE(manager.read_data(0));
        EXPECT_EQ(manager.get_log(), nullptr);
        EXPECT_EQ(get_log_count(), 0);
        EXPECT_FALSE(window.is_modified);
    }
}

TEST_F(ACQUISITION, ReadDataOfADeviceThatHoldsNothingReplacesNothing) {
    manager.set_logging(false);
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    const std::string capture = manager.get_log();
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // Going through a chain without the device and back makes it lose its samples, although it is
    // connected again afterwards.
    for (const std::string& chain : {path("none"), path("device.txt")}) { // is switched off and on
        cfg_set_value("dosk_chain_file", chain.c_str());
        kep_refresh_hardware();
    }
    // A refused read must leave both the name and the 128 samples in place, which rules out that
    // an empty capture has replaced them.
    const auto read = [&] {
        EXPECT_FALSE(manager.read_data(0));
        EXPECT_EQ(manager.get_log(), capture);
        EXPECT_EQ(manager.get_data_log()->get_data_sample_depth(), 128);
    };
    read();
    EXPECT_FALSE(window.is_modified);
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_FALLING_EDGE);
    }
    read(); // for another trigger than that of the capture
    manager.set_logging(true);
    read();
    // With logging on, too, the failed read has not added an empty log to the new trigger.
    EXPECT_EQ(manager.get_trigger_object()->get_data_trigger()->get_num_logs(), 0);
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // The temporary capture was saved with the session, so it is still there after the file is
    // opened again.
    open_demo();
    EXPECT_EQ(manager.get_log(), capture);
}

TEST_F(ACQUISITION, ARunNeedsTheTemporaryLogAlsoWhenThatHasSamples) {
    manager.set_logging(false);
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    const auto is_needed = [&] { return manager.is_needed_by_run("signals", "walk", manager.get_log()); };
    EXPECT_FALSE(is_needed());
    // Having samples does not decide whether the log is needed; what counts is whether a run is
    // under way, from create_new_log() to end_run().
    manager.get_tx_session()->create_new_log(0); // as another run does
    EXPECT_TRUE(is_needed());
    manager.get_tx_session()->end_run(0);
    EXPECT_FALSE(is_needed());
}

TEST_F(ACQUISITION, TellsWhatIsMissing) {
    // The record describes the compiled design. Comparing the instance with it is a second way to
    // the same answer, so it has to agree with find_obstacle().
    QString record;
    manager.retrieve_sof_file_info_str(QString::fromStdString(path("crossing.sof")), &record);
    const auto is_compatible = [&] {
        return std::string(manager.get_sof_compatibility_state(0, record.toUtf8())) == "compatible";
    };
    const struct {
        const char* name;
        std::function<void()> change;
        BREQ_OBSTACLE obstacle;
    } cases[] = {
        {"nothing", [] {}, BREQ_OBSTACLE::NONE},
        {"a condition of the running node",
         [&] { manager.get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_LOW); },
         BREQ_OBSTACLE::NONE},
        {"depth", [&] { manager.set_sample_depth("1 K"); }, BREQ_OBSTACLE::COMPILATION},
        {"segments", [&] { manager.set_segmented_acquisition_mode(true); }, BREQ_OBSTACLE::COMPILATION},
        {"segments that are gone again",
         [&] {
             manager.set_segmented_acquisition_mode(true);
             manager.set_segmented_acquisition_mode(false);
         },
         BREQ_OBSTACLE::NONE},
        {"a drawn condition without boxes", [&] { manager.set_advanced_trigger(0, MVR_LTYPE_ADVANCED); },
         BREQ_OBSTACLE::CONDITION},
        {"a wrong flow program",
         [&] {
             manager.set_trigger_flow_control("State-based");
             manager.set_state_text(0, "nonsense");
         },
         BREQ_OBSTACLE::CONDITION},
        {"a device that is there", [&] { manager.set_jtag_device("@7: other", true); }, BREQ_OBSTACLE::JTAG},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        // Opens the session anew for each case, so that the changes do not add up.
        open_demo();
        {
            const BREQ_ACTION_GUARD guard(&manager);
            test.change();
        }
        // Another device is no property of the instance, so the record stays compatible although
        // the run has an obstacle.
        const bool is_in_instance = test.obstacle != BREQ_OBSTACLE::JTAG;
        EXPECT_EQ(manager.find_obstacle({0}), test.obstacle);
        EXPECT_EQ(is_compatible(), !is_in_instance || test.obstacle == BREQ_OBSTACLE::NONE);
        // The checks are made before and after the commit, as the answer must not depend on
        // whether an edit has been committed yet.
        manager.commit_session(); // as a save and a run do
        EXPECT_EQ(manager.find_obstacle({0}), test.obstacle);
        EXPECT_EQ(is_compatible(), !is_in_instance || test.obstacle == BREQ_OBSTACLE::NONE);
    }
    // A record that belongs to another design gives an empty text instead of a statement about
    // compatibility.
    EXPECT_STREQ(manager.get_sof_compatibility_state(0, "30081A01,00001234"), "");
}

TEST_F(ACQUISITION, ANewSimulationHasToBeCompiled) {
    const std::string simulation = path("crossing.sim.vcd"), design = path("crossing.sof");
    const auto read = [](const std::string& file) {
        std::ifstream stream(file);
        return std::string(std::istreambuf_iterator(stream), {});
    };
    // Both files are read before the cases overwrite them.
    const std::string compiled = read(simulation), image = read(design);
    // Changes only the case of letters, so the length stays the same and neither it nor the time
    // suffices to notice the difference.
    const std::string other = std::regex_replace(compiled, std::regex("Icarus"), "icarus");
    // An image without the lines about the simulation, for which only time and length can be
    // compared.
    const std::string former_image =
        std::regex_replace(image, std::regex("simulation_(time|checksum).*\n"), "");
    // If a replacement found nothing to replace, the cases would compare equal texts and prove
    // nothing.
    ASSERT_NE(other, compiled);
    ASSERT_NE(former_image, image);
    const auto simulated = std::filesystem::last_write_time(simulation);
    const std::chrono::nanoseconds tick(1), hour = std::chrono::hours(1);
    // Two members are references. Temporaries such as the longer simulation live as long as the
    // array, because they are bound in its braced initializer.
    const struct {
        const char* name;
        const std::string& simulation;
        std::chrono::nanoseconds later;
        const std::string& image;
        BREQ_OBSTACLE obstacle;
    } cases[] = {
        {"a copy", compiled, hour, image, BREQ_OBSTACLE::NONE},
        {"another one", other, 2 * hour, image, BREQ_OBSTACLE::COMPILATION},
        {"at once", other, tick, image, BREQ_OBSTACLE::COMPILATION},
        {"from a clock that is behind", other, -hour, image, BREQ_OBSTACLE::COMPILATION},
        {"a longer one of the same time", compiled + "\n", {}, image, BREQ_OBSTACLE::COMPILATION},
        {"the former one is back", compiled, {}, image, BREQ_OBSTACLE::NONE},
        {"compiled by a former version", other, -hour, former_image, BREQ_OBSTACLE::NONE},
        {"newer than that", compiled, hour, former_image, BREQ_OBSTACLE::COMPILATION},
        {"a longer one, older than that", compiled + "\n", -hour, former_image, BREQ_OBSTACLE::COMPILATION},
    };
    // With the checksum in the image, the content decides: a copy one hour later is no obstacle,
    // while another text is one even when it is an hour older. Without it, a later time or another
    // length asks for a compilation, so an older text of the same length passes unnoticed.
    for (const auto& test : cases) {
        std::ofstream(design) << test.image;
        std::ofstream(simulation) << test.simulation;
        // Has to follow the write, which sets the time to the present.
        std::filesystem::last_write_time(simulation, simulated + test.later);
        EXPECT_EQ(manager.find_obstacle({0}), test.obstacle) << test.name;
        // A search over no instances finds no obstacle, whatever the files are like.
        EXPECT_EQ(manager.find_obstacle({}), BREQ_OBSTACLE::NONE) << test.name;
    }
    compile();
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    // The design was compiled from the simulation of the last case, which had an extra line end,
    // so putting the first text back makes it outdated. The count of 1 stands for the window's
    // compilation; those made by compile() are not part of it.
    std::ofstream(simulation) << compiled;
    run({0});
    EXPECT_EQ(window.compilations, 1) << "though the user doesn't save the capture";
    compile();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
}

TEST_F(ACQUISITION, ARunThatCannotSucceedSaysWhy) {
    manager.set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    run({0});
    EXPECT_EQ(messages.take_ids().back(), breq_msg_obreq_incomplete_condition.get_id());
    // Compares only the beginning, 43 characters long, which names the condition and its instance;
    // the wording after it is left open.
    EXPECT_EQ(messages.text.substr(0, 43), "\"Advanced Trigger 1\" in instance \"crossing\"");
    EXPECT_FALSE(manager.is_any_instance_acquiring());

    // An instance whose own design is there runs all the same.
    manager.on_edit_undo();
    ASSERT_TRUE(manager.add_instance());
    ASSERT_TRUE(manager.insert_named_nodes({"walk"}));
    // The new instance is not in the compiled design, so it is an obstacle for both together.
    // Running just the first raises no message at all.
    EXPECT_EQ(manager.find_obstacle({0, 1}), BREQ_OBSTACLE::COMPILATION);
    messages.take_ids();
    run({0});
    EXPECT_EQ(messages.take_ids(), std::vector<unsigned>());
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_EQ(panel.reports.back(), BREQ_ACQ_NOT_RUNNING);
}

TEST_F(ACQUISITION, UndoLeadsBackToWhatWasCompiled) {
    manager.set_sample_depth("1 K");
    messages.answers[0] = MSG_PROMPT::MSG_VALUE_CANCEL;
    run({0}); // asks for a compilation
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION);
    manager.on_edit_undo();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
    manager.on_edit_redo();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION);

    // Conditions are not compiled, so without them the session is as in its file.
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // The guard is made anew in each pass, so the two conditions become two undo steps. After the
    // first undo the session still differs from its file, after the second it does not.
    for (const MVR_DATA_TRIGGER_CONDITION condition : {MVR_CTYPE_FALLING_EDGE, MVR_CTYPE_HIGH}) {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.get_trigger_object()->set_trigger_condition(0, 0, condition);
    }
    manager.on_edit_undo();
    EXPECT_TRUE(window.is_modified);
    manager.on_edit_undo();
    EXPECT_FALSE(window.is_modified);
    // Equal to the file does not mean equal to the device: the saved depth of 1 K has not been
    // compiled.
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION);
}

TEST_F(ACQUISITION, UndoLeavesNoTraceAfterASave) {
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    const MVR_DATA_LOG* const log = manager.get_data_log();
    ASSERT_TRUE(log);
    // Saving commits the edit, and undo must then lead back to the compiled design completely. The
    // log is compared by address, so the same capture has to be shown, not an equal one.
    const auto undo_after_save = [&] {
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        manager.on_edit_undo();
        EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
        EXPECT_EQ(manager.get_data_log(), log);
    };
    manager.set_advanced_trigger(0, MVR_LTYPE_ADVANCED); // no boxes are drawn yet
    undo_after_save();
    {
        // One guard around all three deletions, so a single undo brings the signals back.
        const BREQ_ACTION_GUARD guard(&manager);
        for (const char* name : {"request", "light", "walk"})
            manager.get_signals()->delete_node(name);
    }
    undo_after_save();

    ASSERT_TRUE(manager.add_instance());
    {
        const BREQ_ACTION_GUARD guard(&manager);
        // The trigger input of the second instance names the first one as its source, so the edit
        // concerns both ends of the connection. After undo, the first instance must be as it was
        // compiled.
        MVR_TX_TRIGGER_IN_INTERFACE& input = *manager.get_trigger_in(1);
        input.set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
        input.set_instance_name("crossing");
        input.set_enabled(true);
    }
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    manager.on_edit_undo();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);

    // From the other end, too.
    manager.set_instance(0);
    {
        const BREQ_ACTION_GUARD guard(&manager);
        MVR_TX_TRIGGER_OUT_INTERFACE& output = *manager.get_trigger_out(0);
        output.set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true);
        output.set_instance_name(manager.get_instance_name_at(1));
    }
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // Here the first instance itself gets a trigger output, which its compiled design does not
    // have. Undo has to remove the obstacle again.
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION);
    manager.on_edit_undo();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);

    // Nothing is written to the other one for what is not saved.
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // Redo restores the connection without a save, and undo takes it back. The session must then
    // equal its file, so neither instance may keep a remainder of it.
    manager.on_edit_redo();
    EXPECT_TRUE(window.is_modified);
    manager.on_edit_undo();
    EXPECT_FALSE(window.is_modified);
}

// The trigger would stand at another sample.
TEST_F(ACQUISITION, NoRunTakesSegmentsThatWereSwitchedOff) {
    manager.set_segmented_acquisition_mode(true);
    for (const char* segments : {"2  ", "128  "}) {
        manager.set_number_of_segments(segments);
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        compile();
        // Proves that the compiled design suits the segments, so the obstacle found below comes
        // from switching them off alone.
        EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
        manager.set_segmented_acquisition_mode(false);
        messages.take_ids();
        messages.answers[0] = MSG_PROMPT::MSG_VALUE_CANCEL;
        run({0});
        // One message and no other: the question whether to compile, which the prepared answer
        // cancels.
        EXPECT_EQ(messages.take_ids(), std::vector{0U});
        EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION);
        // Restores the mode for the next number of segments.
        manager.set_segmented_acquisition_mode(true);
    }
}

// What a run loads is put against the power-up trigger that the device started with.
TEST_F(ACQUISITION, NoRunTakesAPowerUpTriggerThatWasEdited) {
    // Puts the trigger input, the trigger output, the storage condition and the power-up trigger
    // to use. Otherwise a change to their settings might make no difference to the design.
    manager.set_trigger_in_node("walk", BREQ_PRE_SYNTHESIS);
    manager.enable_trigger_in(true);
    manager.set_trigger_out_pin_selected(true);
    manager.set_storage_qualifier_type("Conditional");
    manager.enable_powerup_trigger(0, true);
    for (const bool is_segmented : {false, true}) {
        const struct {
            const char* name;
            std::function<void()> change;
            // Marks settings that have an effect in the current mode. With segments the storage
            // qualifier has none, so changing it is harmless even for the power-up trigger.
            bool is_used = true;
        } settings[] = {
            {"trigger in", [&] { manager.set_trigger_in_condition("Low"); }},
            {"trigger out", [&] { manager.set_trigger_out_condition("Active Low"); }},
            {"position", [&] { manager.set_trigger_position("Post trigger position"); }},
            {"storage qualifier", [&] { manager.disable_storage_qualifier(true); }, !is_segmented},
        };
        manager.set_instance(0);
        manager.set_segmented_acquisition_mode(is_segmented);
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        compile();
        for (const auto& setting : settings)
            for (const bool is_power_up : {false, true}) {
                SCOPED_TRACE(std::string(setting.name) + (is_power_up ? ", power-up" : "") +
                             (is_segmented ? ", segments" : ""));
                // The normal trigger is loaded at each run and may change freely. A power-up
                // trigger is part of the design: its position needs a compilation, while its
                // storage qualifier with segments does not.
                const BREQ_OBSTACLE obstacle =
                    is_power_up && setting.is_used ? BREQ_OBSTACLE::COMPILATION : BREQ_OBSTACLE::NONE;
                // Row 0 is the normal trigger and row 1 its power-up trigger, so the flag serves
                // as the row number.
                manager.set_instance(is_power_up);
                setting.change();
                EXPECT_TRUE(window.is_modified);
                EXPECT_EQ(manager.find_obstacle({0}), obstacle);
                manager.commit_session(); // as a save and a run do
                EXPECT_EQ(manager.find_obstacle({0}), obstacle);
                manager.on_edit_undo();
                EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
            }
    }
}

TEST_F(ACQUISITION, ASessionThatOthersReplacedIsToBeOpenedAgain) {
    const QString file = QString::fromStdString(path("crossing.wdk"));
    // Acts as another program that rewrites the session file behind the manager's back, with
    // another depth.
    const auto replace = [&](const char* depth) {
        QFile session(file);
        ASSERT_TRUE(session.open(QIODevice::ReadWrite));
        static const QRegularExpression pattern("sample_depth=\"\\d+\"");
        const QByteArray text = QString::fromUtf8(session.readAll())
                                    .replace(pattern, QString("sample_depth=\"%1\"").arg(depth))
                                    .toUtf8();
        // Reading has moved the position to the end. The file is emptied and the position set
        // back, or the new text would not begin at the start of the file.
        session.resize(0);
        session.seek(0);
        session.write(text);
        // Sets the time one minute ahead, so the file counts as newer even if it was last written
        // a moment ago.
        session.setFileTime(QDateTime::currentDateTime().addSecs(60), QFileDevice::FileModificationTime);
    };
    replace("128");
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE) << "all that counts is as before";
    replace("1024");
    compile();
    // The device now has a design with the depth 1024, which the file on disk suits and the open
    // session does not. Opening it again helps, another compilation would not.
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::CHANGED_FILE);
    messages.take_ids();
    run({0});
    // A single message tells about the changed file; no compilation is offered.
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_changed_session.get_id()});
    manager.set_trigger_position("Post trigger position");
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION) << "saving the changes asks first";
    open_demo();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
    replace("128");
    compile();
    // Without an open project nothing can be compiled. The file has the depth 128 again, as
    // opposed to the open session, so reopening is still the answer.
    proj_dyn_impl_close_project();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::CHANGED_FILE) << "the device has another design";
}

void set_analyzer(const std::string& file, const char* is_on = "On") {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    // Both assignments are made under one write lock. It is released explicitly at the end, so
    // that its result can be checked.
    ZEB_WRITE_LOCK lock(zeb);
    for (const auto& [type, value] :
         {std::pair(ZEB_VARIABLE_ANALYZER_FILE, file.c_str()), {ZEB_VARIABLE_ENABLE_ANALYZER, is_on}}) {
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(type);
        request.set_value_string(value);
        EXPECT_TRUE(zeb->set_global_assignment(&request));
    }
    EXPECT_TRUE(lock.release());
}

TEST_F(ACQUISITION, KnowsWhoseSessionTheProjectCompiles) {
    // Gives the folder a second path, so that the same session can be named in a way that differs
    // as text.
    std::filesystem::create_directory_symlink(folder, path("link"));
    // A changed depth needs a compilation; the cases then show whether the project would compile
    // this session or another one.
    set_depth(256);
    const struct {
        std::string file;
        const char* is_on;
        BREQ_OBSTACLE obstacle;
    } cases[] = {
        {"crossing.wdk", "On", BREQ_OBSTACLE::COMPILATION},
        {path("crossing.wdk"), "On", BREQ_OBSTACLE::COMPILATION},
        {path("link/crossing.wdk"), "On", BREQ_OBSTACLE::COMPILATION},
        {"other.wdk", "On", BREQ_OBSTACLE::OTHER_SESSION},
        {"crossing.wdk", "Off", BREQ_OBSTACLE::OTHER_SESSION},
    };
    // A relative name, a full path and a path through the link all lead to this session. With the
    // analyzer switched off, the project does not compile it, just as if another file were set.
    for (const auto& test : cases) {
        set_analyzer(test.file, test.is_on);
        EXPECT_EQ(manager.find_obstacle({0}), test.obstacle) << test.file << ' ' << test.is_on;
    }
    // The setting left by the last case does not matter once the session equals the design on the
    // device.
    manager.on_edit_undo();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE) << "what runs is like it";
    std::ofstream(path("crossing.sim.vcd"), std::ios::app) << '\n';
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION) << "of the project's own session";
    ASSERT_TRUE(manager.new_document(path("new.wdk").c_str()));
    ASSERT_TRUE(manager.insert_named_nodes({"walk"}));
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION) << "saving it asks";
}

TEST_F(ACQUISITION, AsksToProgramTheDeviceWhereThatHelps) {
    // Without a project, a compilation cannot supply the design, so what is left is to program the
    // device with a file that suits the session.
    proj_dyn_impl_close_project();
    ASSERT_EQ(
        kep_program_device("Modelled cable", "@1: ZK40M400B (0x0A3B10C7)", path("crossing.sof").c_str()),
        KEP_SUCCESS);
    set_depth(256);
    const std::string session = path("crossing.wdk");
    ASSERT_TRUE(manager.save_document(session.c_str()));
    // Writes an image for the depth 256, while the device has been programmed with the one for the
    // former depth.
    ASSERT_TRUE(ogh_write_design_image(session.c_str(), path("new.sof").c_str()));
    const struct {
        const char* chosen;
        BREQ_OBSTACLE obstacle;
    } cases[] = {
        {"crossing.sof", BREQ_OBSTACLE::COMPILATION},
        {"new.sof", BREQ_OBSTACLE::PROGRAMMING},
        {"missing.sof", BREQ_OBSTACLE::PROGRAMMING}, // the user chooses one
    };
    // The image that is already on the device does not suit the session, so programming it again
    // would not help. The new one does, and for a file that does not exist the user can still
    // choose another.
    for (const auto& test : cases) {
        manager.set_jtag_chain(QString::fromStdString(path(test.chosen)));
        EXPECT_EQ(manager.find_obstacle({0}), test.obstacle) << test.chosen;
    }
    manager.set_jtag_chain(QString::fromStdString(path("crossing.sof")));
    manager.on_edit_undo();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
}

TEST_F(ACQUISITION, SetsTheProjectToItsSessionWhenTheUserWantsToCompileIt) {
    set_analyzer("other.wdk");
    set_depth(256);
    window.save = [this] { EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str())); };
    const auto run_and_answer = [&](MSG_PROMPT::MSG_VALUE answer) {
        messages.take_ids();
        messages.answers[0] = answer;
        // Runs with the given answer. The messages are emptied beforehand, so exactly one question
        // must have been asked since; other numbers may be among them.
        run({0});
        // A run that was started may have told its failure already.
        EXPECT_EQ(std::ranges::count(messages.take_ids(), 0U), 1) << "one question is enough";
    };
    run_and_answer(MSG_PROMPT::MSG_VALUE_CANCEL);
    EXPECT_FALSE(manager.is_any_instance_acquiring());
    run_and_answer(MSG_PROMPT::MSG_VALUE_NO);
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_EQ(panel.parameter, TAD_NODE_CHECKSUM);
    // The user agrees, but the window does not let the compilation begin. The project's settings
    // must then still name the other session.
    window.can_compile = false; // as the user wants to go on with another document
    run_and_answer(MSG_PROMPT::MSG_VALUE_YES);
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::OTHER_SESSION);
    window.can_compile = true;
    const std::string settings = path("crossing.ksf");
    // Makes the settings unwritable. The answer yes from the last call still applies, so the
    // question is followed by an error message, and nothing is compiled.
    std::filesystem::permissions(settings, std::filesystem::perms::owner_read);
    run({0});
    EXPECT_EQ(messages.take_ids(), (std::vector{0U, 22047U})) << "the settings cannot be written";
    EXPECT_EQ(window.compilations, 0);
    // Adds the right to write and keeps the other permissions.
    std::filesystem::permissions(settings, std::filesystem::perms::owner_write,
                                 std::filesystem::perm_options::add);
    run_and_answer(MSG_PROMPT::MSG_VALUE_YES);
    EXPECT_EQ(window.compilations, 1);
    // The project now names this session. The window only counts the request, so the design is
    // still the old one until compile() makes a new one.
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::COMPILATION);
    compile();
    EXPECT_EQ(manager.find_obstacle({0}), BREQ_OBSTACLE::NONE);
}

TEST_F(ACQUISITION, ShownLogsMayBeRemoved) {
    manager.set_logging(false);
    run({0});
    ASSERT_TRUE(panel.wait_for_end());
    EXPECT_EQ(get_log_count(), 0);
    // The temporary capture becomes a log only here, which gives the removal below something to
    // work on.
    manager.save_to_log();
    ASSERT_EQ(get_log_count(), 1);
    const std::string log = manager.get_log_name_at(0, 0, 0, 0);
    manager.enable_powerup_trigger(0, true);
    ASSERT_TRUE(manager.add_instance());
    // Selects the power-up row of the first instance, which the following removals must handle
    // while it is shown.
    manager.set_instance(1);
    // The names lead down from signal set to trigger to log, and the last one that is not empty
    // tells what is removed: a log here, then the trigger, then the signal set. With no name at
    // all, it is the instance.
    manager.remove_log_tree_item("signals", "walk", log.c_str());
    EXPECT_EQ(get_log_count(), 0);
    EXPECT_EQ(manager.get_current_instance_index(), 1);
    manager.remove_log_tree_item("signals", "walk", "");
    EXPECT_EQ(manager.get_current_instance_index(), 0); // a new trigger has no power-up row
    manager.remove_log_tree_item("signals", "walk", "");
    manager.remove_log_tree_item("signals", "", "");
    EXPECT_EQ(manager.get_num_signal_sets(0), 0);
    EXPECT_EQ(manager.get_data_log(), nullptr);
    // Two instances existed, and the removal leaves one.
    manager.remove_log_tree_item("", "", "");
    EXPECT_EQ(manager.get_num_instances(), 1);
}

} // namespace
