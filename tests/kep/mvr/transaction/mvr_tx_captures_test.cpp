/*
 * Plays random user actions on two instances and keeps books of its own on what should remain.
 * Each capture carries a number in its first bits, which links a log in the session to its entry
 * in captures. A run goes through start_run(), let_samples_arrive() as often as chance has it, and
 * end_run(); read_samples() does the same in one go without a run. Each action updates the books
 * by the rules it expects, and check() then compares them with the session. The seed fixes the
 * choices, and the trace of a failure names seed and step.
 */
#include "../../../random_steps.h"
#include "editing_fixture.h"
#include "mvr_data_held_log.h"
#include "mvr_xml_lock.h"

#include <algorithm>
#include <hub/tad_waits.h>
#include <kep_dosk.h>
#include <map>
#include <random>
#include <set>
#include <tad_control.h>
#include <tad_control_ela_int.h>
#include <thread>

namespace {

// Runs, Read Data, saves, undo, log keeping on and off, several instances and a look at older captures, in
// any order. What must hold is checked after each step:
// - Captures stay until the user removes them or, with log keeping off, replaces them.
// - Each stands below the signals and conditions that it was taken with, and is shown with them until the
//   user edits the setup.
// - What a run was started with decides what becomes of its samples.
// - A look at another capture loses no changes of the setup.
// - Whatever would be lost on closing counts as a modification.
class CAPTURES : public EDITING {
protected:
    // The test creates only one instance beyond the first and asks for runs[0] and runs[1] by
    // index, so a larger number needs changes there too.
    static constexpr int INSTANCES = 2;

    // What the books know about one capture. While edits equals the count of its instance, nobody
    // has touched the setup since, and check() expects the editor to show the setup of the
    // capture.
    struct CAPTURE {
        int instance = 0;
        std::string setup;    // as of the start of its run
        int edits = 0;        // of the instance until then, or until the user opened it
        bool is_kept = false; // log keeping was on, or the user kept it
    };
    // A run in progress, from start_run() to end_run(). Its capture is the template for the entry
    // that each arrival of samples adds to the books.
    struct RUN {
        MVR_DATA_HELD_LOG log;
        CAPTURE capture;
        bool is_left = false; // the user has opened something else
        bool is_later_pass = false;
    };

    // Gives 0 to count - 1, and 0 for an empty range, where the remainder would divide by zero.
    int pick(int count) { return count > 0 ? static_cast<int>(random() % count) : 0; }

    // Writes a setup as text, so that one from the data model and one from the editor can be
    // compared. The callback puts the name into the text at level 0, and its condition is appended
    // after that: a signal "first" with condition 3 on a single level gives "first3". Within this
    // class the name hides the describe() of EDITING.
    template <class GET_CONDITION>
    static std::string describe(int depth, int position, int segment, int levels, int width,
                                GET_CONDITION&& get_condition) {
        std::vector<std::string> conditions;
        for (int i = 0; i < width; ++i) {
            std::string text;
            for (int level = 0; level < levels; ++level)
                text += std::to_string(get_condition(i, level, &text));
            conditions.push_back(text);
        }
        // The order of wires in the model may differ from the order of rows in the editor, so it
        // must not count.
        std::ranges::sort(conditions);
        std::ostringstream text;
        text << depth << ' ' << position << ' ' << segment;
        for (const std::string& condition : conditions)
            text << ' ' << condition;
        return text.str();
    }
    // The setup that a capture stands below in the data model. Without segments the size is
    // written as 0, so a size that has no effect makes no difference.
    static std::string get_setup(const MVR_DATA_TRIGGER& trigger) {
        const MVR_DATA_SIGNAL_SET& set = *trigger.get_signal_set();
        return describe(set.get_sample_depth(), trigger.get_trigger_position(false),
                        trigger.is_segment_enabled(false) ? trigger.get_segment_size(false) : 0,
                        trigger.get_event_levels(), set.get_trigger_wire_width(),
                        [&](int wire, int level, std::string* text) {
                            if (level == 0) *text = set.get_trigger_wire_at(wire)->get_name();
                            return trigger.get_condition(level, wire, false);
                        });
    }
    // The counterpart of get_setup() for what the editor shows. Both have to pass the same values
    // in the same order, or equal setups would compare as different.
    std::string get_edited_setup(int row) {
        MVR_TX_TRIGGER& edited = trigger(row);
        return describe(signal_set(row).get_sample_depth(), edited.get_trigger_position(),
                        edited.get_trigger_type() == MVR_TTYPE_SEGMENTED ? edited.get_segment_size() : 0,
                        edited.get_trigger_level(), edited.get_node_count(),
                        [&](int node, int level, std::string* text) {
                            if (level == 0) *text = edited.get_node_name(node);
                            return edited.get_trigger_condition(node, level);
                        });
    }

    // Collects the triggers of the numbered signal sets of an instance, including those that only
    // older captures still use.
    std::vector<MVR_DATA_TRIGGER*> get_triggers(int row) {
        std::vector<MVR_DATA_TRIGGER*> triggers;
        const MVR_DATA_INSTANCE* data_instance = instance(row).get_data_instance();
        for (int i = 0; i < data_instance->get_num_signal_sets(); ++i)
            for (int j = 0; j < data_instance->get_signal_set_at(i)->get_num_triggers(); ++j)
                triggers.push_back(data_instance->get_signal_set_at(i)->get_trigger_at(j));
        return triggers;
    }
    std::vector<MVR_DATA_LOG*> get_logs(int row) {
        std::vector<MVR_DATA_LOG*> logs;
        for (const MVR_DATA_TRIGGER* trigger : get_triggers(row)) {
            for (int i = 0; i < trigger->get_num_logs(); ++i)
                logs.push_back(trigger->get_log_at(i));
            // The global log is not among the numbered ones, but it can hold a capture too.
            logs.push_back(trigger->get_global_log());
        }
        // The global log may be null, which has to be tested first. Logs without samples, such as
        // one prepared for the next pass of a run, are no captures.
        std::erase_if(logs, [](MVR_DATA_LOG* log) { return !log || !log->has_samples(); });
        return logs;
    }

    // Each capture has its number as samples, and each fourth one was stopped before its trigger.
    static constexpr int BITS = 16;
    // Numbers 3, 7, 11 and so on are the stopped ones. 0, which stands for no capture, counts as
    // triggered, so callers test for it separately or look it up in captures.
    static bool has_triggered(int number) { return number % 4 != 3; }
    // Gives -1 without a trigger. Otherwise the remainder keeps the position within 128 samples,
    // the smallest depth that edit_at_random() sets: number 130 triggers at 2.
    static int get_trigger_position(int number, bool is_segmented) {
        if (!has_triggered(number)) return -1;
        return is_segmented ? 0 : number % 128;
    }
    // Plays the part of the hardware for a log. It may run on the worker thread while the main
    // thread edits the same session.
    static void write_samples(MVR_DATA_LOG* log, int number) {
        int depth = 0;
        int width = 0;
        int trigger = 0;
        {
            // Depth, width and segments are read from the shared document under the lock. The
            // block ends before the acquisition starts, so the lock is not held during it.
            const MVR_XML_DOM_GUARD guard;
            depth = log->get_signal_set()->get_sample_depth();
            width = log->get_signal_set()->get_data_wire_width();
            trigger = get_trigger_position(number, log->get_trigger()->is_segment_enabled(false));
        }
        // The number goes in with its lowest bit first, wire by wire and then sample by sample: 5
        // begins with 1, 0, 1. read_number() depends on this layout.
        std::u16string samples(depth * width, u'0');
        for (int i = 0; i < BITS; ++i)
            samples[i] = number >> i & 1 ? u'1' : u'0';
        EXPECT_TRUE(log->start_acquisition());
        EXPECT_TRUE(log->translate_bit_stream(samples.c_str(), depth, trigger, false));
        EXPECT_TRUE(log->end_acquisition());
    }
    // The modelled device gives the next capture of the log's trigger the same samples.
    void program_device(const MVR_DATA_LOG& log, int number) {
        const MVR_DATA_SIGNAL_SET& signals = *log.get_signal_set();
        const MVR_DATA_INSTANCE_INFO info = signals.get_instance()->get_node_info();
        const int width = signals.get_data_wire_width();
        const std::string file = std::to_string(number) + ".txt"; // a device stays as it is described
        std::ofstream samples(folder / file);
        // Goes on after the 16 bits until a line is full: with a width of 3 it writes 18 values in
        // six lines, the last two of them 0.
        for (int i = 0; i < BITS || i % width != 0; ++i)
            samples << (number >> i & 1) << (i % width == width - 1 ? "\n" : "");
        std::ofstream(folder / "chain.txt")
            << "[hardware]\nname = Cable\n[device]\nname = Chip\n[node]\ninstance = " << int(info.instance_id)
            << "\nversion = " << int(info.version) << "\nchecksum = " << std::hex
            << log.get_trigger()->get_crc_value(false) << std::dec
            << "\ndepth = " << signals.get_sample_depth() << "\ndata_width = " << width
            << "\nlevels = " << log.get_trigger()->get_event_levels() << "\nsegment_size = "
            << (log.get_trigger()->is_segment_enabled(false)
                    ? log.get_trigger()->get_usable_segment_size(false)
                    : signals.get_sample_depth())
            << "\ndata = " << file << "\nrun = " << (has_triggered(number) ? "trigger" : "no_trigger")
            << '\n';
        // The samples have to be on disk before the refresh below makes the hardware layer look at
        // its description. The stream for the chain file is a temporary and is closed already.
        samples.close();
        cfg_set_value("dosk_chain_file", (folder / "chain.txt").c_str());
        kep_refresh_hardware();
    }
    // Takes the samples through the hardware control instead of writing them directly. The call
    // blocks until the end, so the callback can live on the stack and be asked afterwards.
    static void acquire_samples(MVR_DATA_LOG* log, int number) {
        struct : TAD_CONTROL_ELA_INT {
            void report_status(unsigned code, unsigned, void*) override {
                // The stop comes while the run is still filling up before the trigger, which gives
                // a capture without one.
                if (code == TAD_STATUS_PRE_TRIGGER && is_to_be_stopped) TAD_CONTROL::stop();
                last_code = code;
            }
            bool is_to_be_stopped = false;
            unsigned last_code = 0;
        } callback;
        callback.is_to_be_stopped = !has_triggered(number);
        TAD_CONTROL::ACQ_PARAMETER request;
        request.log = log;
        request.ela_int = &callback;
        request.reuse_log = log->is_global_temp();
        request.name_log_by_trigger_time = true;
        EXPECT_TRUE(TAD_CONTROL::run_blocking_til_finish({request}));
        // A run that the callback has stopped must report success as well.
        EXPECT_EQ(callback.last_code, TAD_STATUS_SUCCEEDED);
    }
    // Reverses write_samples(): with a width of 3, bit 4 is found on wire 1 of sample 1. The log
    // needs samples.
    static int read_number(const MVR_DATA_LOG* log) {
        const int width = log->get_signal_set()->get_data_wire_width();
        int number = 0;
        for (int i = 0; i < BITS; ++i)
            number |= log->get_bit(i % width, i / width) << i;
        return number;
    }

    void edit_at_random(int row) {
        // Counted even if the edit turns out to change nothing. check() then merely skips a
        // comparison, whereas an uncounted change would make it expect the wrong setup.
        ++edits[row];
        edit(row, [&] {
            MVR_TX_TRIGGER& edited = trigger(row);
            const int node = pick(edited.get_node_count());
            switch (pick(7)) {
            case 0:
                // The counter goes on across seeds, so a new signal does not get a name used
                // before.
                edited.append_node(("n" + std::to_string(++last_node)).c_str(), MVR_STYPE_REGISTER,
                                   MVR_MTYPE_CLASSIC_TAP, false);
                break;
            case 1:
                // The last row stays, so this edit does not empty the list. Undo may still do so,
                // and start_run() allows for it.
                if (edited.get_node_count() > 1) edited.delete_node(node, node);
                break;
            case 2:
                signal_set(row).set_sample_depth(128 << pick(3));
                break;
            case 3:
                edited.set_trigger_position(pick(2) ? MVR_PTYPE_CENTER : MVR_PTYPE_POST);
                break;
            case 4:
                edited.set_trigger_type(pick(2) ? MVR_TTYPE_SEGMENTED : MVR_TTYPE_CIRCULAR);
                edited.set_segment_size(16 << pick(2));
                break;
            // Two of the seven choices end here, so conditions change more often than any other
            // property.
            default:
                edited.set_trigger_condition(node, 0, static_cast<MVR_DATA_TRIGGER_CONDITION>(3 + pick(5)));
            }
        });
    }

    void start_run(int row) {
        // Count, setup and log keeping are noted as they are at the start, since they decide what
        // is expected of the samples later, whatever the user does in between.
        const int edits_before = edits[row];
        const std::string setup = get_edited_setup(row);
        MVR_DATA_LOG* log = tx->create_new_log(row);
        // A run is refused if there are no signals, and only then.
        ASSERT_EQ(!log, trigger(row).get_node_count() == 0);
        if (!log) return;
        runs[row] = std::make_unique<RUN>();
        runs[row]->log.set(log);
        runs[row]->capture = {row, setup, edits_before, tx->is_gui_logging_enabled()};
        ASSERT_EQ(get_setup(*log->get_trigger()), setup);
    }

    // On a thread of its own, as an acquisition does it, while the user goes on.
    void let_samples_arrive(int row) {
        RUN& run = *runs[row];
        // Uses up a number even if the function returns early, so numbers have gaps but do not
        // repeat.
        const int number = ++last_number;
        // A run without log keeping reuses its log, which may then hold an earlier capture.
        // Numbers begin at 1, so 0 can mean none.
        const int replaced = run.log->has_samples() ? read_number(run.log.get()) : 0;
        // The hardware control leaves such a capture alone.
        if (!has_triggered(number) && replaced && has_triggered(replaced)) return;
        const bool is_from_device = pick(4) == 0;
        if (is_from_device) {
            // Reads the setup and describes the device before the worker exists, and before the
            // edit below can change anything.
            program_device(*run.log.get(), number);
            device_captures.insert(number);
        }
        std::thread worker([&] {
            is_from_device ? acquire_samples(run.log.get(), number) : write_samples(run.log.get(), number);
        });
        // Edits and commits happen while the worker writes, so a capture that ended up below the
        // edited setup would be found by check().
        if (pick(2)) edit_at_random(row);
        if (pick(2)) tx->commit_session();
        // The worker uses number and run by reference, and the log is read from here on, so it has
        // to be finished.
        worker.join();
        ASSERT_FALSE(run.log.is_gone());
        // Saving clears the modified state, so the modification expected below has to come from
        // making the log the active one.
        EXPECT_TRUE(tx->save_session(path.c_str()));
        const bool is_shown = tx->set_active_log(row, run.log.get());
        EXPECT_TRUE(tx->is_modified());
        // There are three reasons for not showing the new capture: the user has opened something
        // else, none of its signals is left in the editor, or it is a later pass that was stopped
        // before its trigger.
        EXPECT_TRUE(is_shown || run.is_left || !has_signal_of(row, *run.log.get()) ||
                    (run.is_later_pass && !has_triggered(number)));
        EXPECT_EQ(is_shown, get_shown_number(row) == number);
        // A capture with a trigger replaces the unkept ones of its instance. One without a trigger
        // replaces only what was in its own log: 11 takes the place of 7 there, but an unkept 5 in
        // another log stays. What is shown is not dropped from the books.
        if (!run.capture.is_kept)
            std::erase_if(captures, [&](const auto& capture) {
                return capture.second.instance == row && !capture.second.is_kept &&
                       capture.first != get_shown_number(row) &&
                       (has_triggered(number) || capture.first == replaced);
            });
        captures[number] = run.capture;
        if (run.capture.is_kept) {
            // A kept capture must not be overwritten, so the next pass gets a new log under the
            // same trigger.
            run.log.set(run.log->get_trigger()->create_log(nullptr, false));
            run.is_later_pass = true;
        }
    }
    // Tells whether at least one row of the editor is a signal that the log was taken with;
    // without one there is nothing to show it on.
    bool has_signal_of(int row, const MVR_DATA_LOG& log) {
        for (int node = 0; node < trigger(row).get_node_count(); ++node)
            if (log.get_signal_set()->get_wire(trigger(row).get_node_name(node))) return true;
        return false;
    }

    // What the device has may be from a run that was stopped since, and does not replace a capture then.
    void read_samples(int row) {
        const int number = ++last_number;
        // Noted before read_log(), so that it describes the setup the samples are asked for.
        const CAPTURE capture{row, get_edited_setup(row), edits[row], tx->is_gui_logging_enabled()};
        int former = 0;
        // The callback receives the log chosen for the samples. What it holds has to be read
        // before it is overwritten.
        MVR_DATA_LOG* log = tx->read_log(row, [&](MVR_DATA_LOG* target) {
            if (target->has_samples()) former = read_number(target);
            write_samples(target, number);
            return true;
        });
        // Nothing was read, so the books stay as they are.
        if (!log) return;
        tx->set_active_log(row, log);
        tx->end_run(row);
        // A stopped capture does not push out a triggered one: if 7 follows 5, then 5 counts as
        // kept from now on. This has to come before the erasing below, which would otherwise drop
        // it as the former one.
        if (has_triggered(former) && !has_triggered(number) && captures.contains(former))
            captures[former].is_kept = true;
        if (!capture.is_kept)
            std::erase_if(captures, [&](const auto& other) {
                return other.second.instance == row && !other.second.is_kept &&
                       other.first != get_shown_number(row) &&
                       (has_triggered(number) || other.first == former);
            });
        captures[number] = capture;
    }

    // Needs a run on this instance. With log keeping on, the log prepared for a next pass that did
    // not come is still empty and is removed, or it would stay in the session.
    void end_run(int row) {
        MVR_DATA_LOG* log = runs[row]->log.get();
        if (runs[row]->capture.is_kept && !log->has_samples()) log->remove();
        // Lets go of the log before the transaction layer is told that the run is over.
        runs[row].reset();
        tx->end_run(row);
    }

    void open_capture(int row) {
        const std::vector<MVR_DATA_LOG*> logs = get_logs(row);
        if (logs.empty()) return;
        // Any capture of the instance may be chosen, also the one already shown.
        MVR_DATA_LOG* log = logs[pick(static_cast<int>(logs.size()))];
        const std::string edited = get_edited_setup(row);
        const int number = read_number(log);
        const std::string names[] = {log->get_signal_set()->get_name(), log->get_trigger()->get_name(),
                                     log->get_name()};
        // A shown capture is kept when the user turns to another one.
        if (const int shown = get_shown_number(row); shown != number && captures.contains(shown))
            captures[shown].is_kept = true;
        ASSERT_TRUE(tx->set_active(row, names[0].c_str(), names[1].c_str(), names[2].c_str()));
        EXPECT_EQ(get_shown_number(row), number);
        // The setup that was in the editor has to be found below some trigger afterwards, or
        // looking at a capture would have lost the user's changes.
        EXPECT_TRUE(std::ranges::any_of(get_triggers(row), [&](const MVR_DATA_TRIGGER* trigger) {
            return get_setup(*trigger) == edited;
        })) << edited;
        if (runs[row]) runs[row]->is_left = true;
        // The editor now shows another setup, so the old count no longer fits. The opened capture
        // gets the new count, and check() compares its setup with the editor until the next edit.
        ++edits[row];
        if (captures.contains(number)) captures[number].edits = edits[row];
    }

    // Gives 0 if no log is active or the active one has no samples.
    int get_shown_number(int row) {
        const MVR_DATA_LOG* log = tx->get_log_at(row, false);
        return log && log->has_samples() ? read_number(log) : 0;
    }

    void save_and_reopen() {
        std::vector<std::pair<std::string, int>> shown;
        for (int row = 0; row < INSTANCES; ++row) {
            // Without any of its signals a capture is not shown.
            const MVR_DATA_LOG* log = tx->get_log_at(row, false);
            // Noted before saving. A 0 as the second value means that nothing is demanded about
            // the capture shown after reopening.
            shown.emplace_back(get_edited_setup(row),
                               log && has_signal_of(row, *log) ? get_shown_number(row) : 0);
        }
        save();
        reopen();
        for (int row = 0; row < INSTANCES; ++row) {
            EXPECT_EQ(get_edited_setup(row), shown[row].first);
            EXPECT_TRUE(!shown[row].second || get_shown_number(row) == shown[row].second);
        }
    }

    // Compares the books with the session after each step, first from the logs to the books and
    // then the other way round.
    void check() {
        std::map<int, int> found;
        for (int row = 0; row < INSTANCES; ++row) {
            for (MVR_DATA_LOG* log : get_logs(row)) {
                const int number = read_number(log);
                ++found[number];
                // The name has to lead back to the same log, so two logs of a trigger must not
                // share one.
                EXPECT_EQ(log->get_trigger()->find_log(log->get_name()), log) << number;
                // The device chooses the position itself, so for its captures only the presence of
                // a trigger is known.
                if (device_captures.contains(number))
                    EXPECT_EQ(log->get_data_trigger_position() >= 0, has_triggered(number));
                else
                    EXPECT_EQ(log->get_data_trigger_position(),
                              get_trigger_position(number, log->get_data_segment_size() > 0));
                // A log that the books no longer expect may still exist, and nothing is demanded
                // of it.
                if (!captures.contains(number)) continue;
                EXPECT_EQ(get_setup(*log->get_trigger()), captures[number].setup) << number;
            }
            const int shown = get_shown_number(row);
            // After an edit the editor may differ from the capture, so the comparison is made only
            // while the counts agree.
            if (!captures.contains(shown) || captures[shown].edits != edits[row]) continue;
            EXPECT_EQ(get_edited_setup(row), captures[shown].setup) << shown;
        }
        for (const auto& [number, capture] : captures)
            EXPECT_EQ(found[number], 1) << number;
    }

    std::minstd_rand random;
    int last_node = 0;
    // Goes on across seeds. A number has to fit into the 16 bits of BITS, or read_number() would
    // give another one.
    int last_number = 0;
    // Not reset for a new seed, since only equality with the counts in captures matters and those
    // are cleared.
    int edits[INSTANCES] = {};
    // Null while the instance has no run.
    std::unique_ptr<RUN> runs[INSTANCES];
    std::map<int, CAPTURE> captures; // by number
    std::set<int> device_captures;
};

TEST_P(CAPTURES, AreNeverLost) {
    TAD_WAITS::poll = 1;
    const int first = get_test_seed();
    // Ends with the first seed that fails, so the steps of later seeds do not bury its messages.
    for (int seed = first; seed < first + 5 * get_test_length() && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        random.seed(seed);
        captures.clear();
        // The session is closed before its file is removed, so that each seed starts from an empty
        // one.
        close();
        std::filesystem::remove(path);
        open();
        // Both names have to match those that program_device() writes for the modelled hardware.
        tx->set_jtag_chain_name("Cable");
        tx->set_jtag_device_name("Chip");
        tx->create_wendrak_instance("second");
        for (int row = 0; row < INSTANCES; ++row)
            add_nodes({"first", "other"}, row);
        for (int step = 1; step <= 150 && !HasFailure(); ++step) {
            const int row = pick(INSTANCES);
            // The case labels are weights: runs get four of the 13 choices and edits get two.
            const int choice = pick(13);
            SCOPED_TRACE("step " + std::to_string(step) + ": " + std::to_string(choice) + " on " +
                         std::to_string(row));
            const bool is_running = runs[0] || runs[1];
            switch (choice) {
            case 0:
            case 1: {
                const std::string before = get_edited_setup(row);
                edit_at_random(row);
                EXPECT_TRUE(tx->is_modified() || get_edited_setup(row) == before);
                break;
            }
            case 2:
                // Undo and redo may change the setup, so they count as edits. Undo is chosen twice
                // as often.
                ++edits[row];
                pick(3) ? instance(row).undo() : instance(row).redo();
                break;
            case 3:
                tx->set_gui_logging(pick(2));
                break;
            case 4:
            case 5:
            // Without a run one is started. With one, samples arrive in three of four cases, and
            // otherwise the run ends.
            case 6:
            case 7:
                if (!runs[row])
                    start_run(row);
                else if (pick(4))
                    let_samples_arrive(row);
                else
                    end_run(row);
                break;
            case 8:
                if (tx->save_to_log(row) && captures.contains(get_shown_number(row)))
                    captures[get_shown_number(row)].is_kept = true;
                break;
            case 9:
                open_capture(row);
                break;
            case 10:
                // Reopening would take away the session that the log of a run belongs to, so a
                // running instance allows only a save.
                is_running ? save() : save_and_reopen();
                break;
            case 11:
                if (const auto logs = get_logs(row); !logs.empty() && !runs[row]) {
                    MVR_DATA_LOG* log = logs[pick(static_cast<int>(logs.size()))];
                    // The number and the names are taken from the log while it still exists. The
                    // entry goes too, as this removal is the user's own wish.
                    captures.erase(read_number(log));
                    const std::string log_name = log->get_name();
                    const std::string trigger_name = log->get_trigger()->get_name();
                    const std::string set_name = log->get_signal_set()->get_name();
                    tx->remove(row, set_name.c_str(), trigger_name.c_str(), log_name.c_str());
                }
                break;
            case 12:
                // Reading needs the instance free of a run. After that come 0 to 4 reads in a row,
                // so that they can follow and replace each other.
                if (runs[row]) end_run(row);
                for (int i = pick(5); i > 0; --i)
                    read_samples(row);
                break;
            }
            check();
        }
        // Runs hold logs of this session, so they end before the next seed closes it.
        for (int row = 0; row < INSTANCES; ++row)
            if (runs[row]) end_run(row);
    }
}

FOR_BOTH_GENERATIONS(CAPTURES);

} // namespace
