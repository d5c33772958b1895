// From a session and a simulation of its design to the log: each kind of trigger must stand at its sample.

#include "design_fixture.h"

#include <atomic>
#include <bitset>
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <kep_dosk.h>
#include <kep_ogh.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <regex>
#include <tad_control.h>
#include <tad_control_ela_int.h>
#include <thread>
#include <unistd.h>

namespace {

// So many that a node which looks for the trigger in vain stops where the signals begin again.
constexpr unsigned CYCLES = 1024;
// The bus must tell all cycles apart, as describe() reads the cycle number back from it: 2^10 is
// exactly the 1024 of CYCLES. Raising CYCLES alone would give two cycles the same number.
constexpr int WIDTH = 10; // of the bus that counts the cycles

// Signals of the design beside the bus.
const struct {
    const char* name;
    // The expected logs follow from these functions. Note that "a" and "b" are never high
    // together, and that "c" is first high within "b" at cycle 152.
    bool (*get)(unsigned cycle);
} SIGNALS[] = {
    {"a", [](unsigned cycle) { return cycle % 200 >= 100 && cycle % 200 < 110; }}, // 100, 300, 500, ...
    {"b", [](unsigned cycle) { return cycle % 300 >= 150 && cycle % 300 < 154; }}, // 150, 450, 750
    {"c", [](unsigned cycle) { return cycle % 4 == 0; }},
};

// The highest bit comes first, so that an expression reads the bus as a number. In the signal set
// the order is the reverse, from n[0] upwards.
const std::string BUS = "{'n[9]','n[8]','n[7]','n[6]','n[5]','n[4]','n[3]','n[2]','n[1]','n[0]'}";

// Counts from the one level that add_instance() has made: a count of 2 leaves levels 0 to 2.
void add_levels(MVR_DATA_TRIGGER& trigger, int count) {
    while (count-- > 0)
        trigger.append_new_level(true);
}

void set_expression(MVR_DATA_TRIGGER& trigger, const std::string& text) {
    add_levels(trigger, 1); // with a basic level nobody warns of inputs that are not used
    // Switched off, the added level costs no cycle: an expression that first holds at cycle 120
    // also triggers at 120.
    trigger.set_trigger_level_enabled(1, false, false);
    trigger.set_trigger_level_cond_expr_type(0, false);
    EXPECT_TRUE(trigger.set_advanced_trigger_expression(0, text.c_str(), false)) << text;
}

// Of the 64 samples a size of 16 makes four segments. With the trigger in the center each has 8
// samples before it and 7 after it.
void set_segments(MVR_DATA_TRIGGER& trigger, int size) {
    trigger.set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    trigger.set_segment_size(size, false);
}

// With the levels l0, "a" rises, l1, "b" is high, and l2, "c" is high, a counter n and a flag f.
void set_program(MVR_DATA_TRIGGER& trigger, const std::string& program, int configurable = 0) {
    add_levels(trigger, 2);
    for (int level = 0; level < 3; ++level)
        trigger.set_trigger_level_name(level, ("l" + std::to_string(level)).c_str());
    // The first number is the signal in the order of SIGNALS, the second the level. Level 0 keeps
    // the rising edge of "a" from add_instance().
    trigger.set_trigger_condition(1, 1, MVR_CTYPE_HIGH, false, true);
    trigger.set_trigger_condition(2, 2, MVR_CTYPE_HIGH, false, true);
    trigger.set_state_machine_flow_control_mode(true);
    trigger.set_state_machine_flow_control_expr(&program);
    trigger.set_state_machine_flow_control_configurable_setting(configurable);
    trigger.append_flow_control_resource_counter("n", 4, 0);
    trigger.append_flow_control_resource_flag("f", 0);
}

// Triggers when "b" rises. "a" is the input that counts.
void set_storage(MVR_DATA_TRIGGER& trigger, MVR_DATA_STORAGE_QUALIFIER_TYPE type) {
    trigger.set_trigger_condition(0, 0, MVR_CTYPE_DONT_CARE, false, true);
    trigger.set_trigger_condition(1, 0, MVR_CTYPE_RISING_EDGE, false, true);
    trigger.set_storage_qualifier_type(type);
    // The three levels serve different types, so one setup does for all of them. Start and stop
    // storage begins with "a" and ends with "b", which only level 2 names.
    trigger.set_storage_qualifier_condition(0, 0, MVR_CTYPE_HIGH, false, true);
    trigger.set_storage_qualifier_condition(0, 1, MVR_CTYPE_HIGH, false, true);
    trigger.set_storage_qualifier_condition(1, 2, MVR_CTYPE_HIGH, false, true);
    trigger.set_port_name("a", MVR_MTYPE_CLASSIC_TAP);
}

// The first level waits for a number of the bus.
void set_value(MVR_DATA_TRIGGER& trigger, unsigned value) {
    // The condition on "a" must go, since the conditions of one level have to hold in the same
    // cycle.
    trigger.set_trigger_condition(0, 0, MVR_CTYPE_DONT_CARE, false, true);
    for (int bit = 0; bit < WIDTH; ++bit)
        trigger.set_trigger_condition(static_cast<int>(std::size(SIGNALS)) + bit, 0,
                                      value >> bit & 1 ? MVR_CTYPE_HIGH : MVR_CTYPE_LOW, false, true);
}

class SignalsTest : public DesignFixture {
protected:
    // Each test follows the same path: a dump is the simulation, add_instance() builds the
    // analyzers in the session, program() joins both into a design and loads it, acquire() runs
    // the analyzers, and describe() turns each log into a line. Tests that need another simulation
    // write over the dump before they call program().
    SignalsTest() { write_dump(); }

    // Each unit of time is a cycle.
    void write_dump() {
        std::ofstream file(directory / "dump");
        // The names of the signals also serve as their identifier codes. No clock is declared, and
        // that is why each unit of time counts as a cycle.
        file << "$var wire " << WIDTH << " n n [" << WIDTH - 1 << ":0] $end\n";
        for (const auto& signal : SIGNALS)
            file << "$var wire 1 " << signal.name << ' ' << signal.name << " $end\n";
        file << "$enddefinitions $end\n";
        for (unsigned cycle = 0; cycle < CYCLES; ++cycle) {
            file << '#' << cycle << "\nb";
            for (int bit = WIDTH; bit-- > 0;)
                file << (cycle >> bit & 1);
            file << " n\n";
            for (const auto& signal : SIGNALS)
                file << signal.get(cycle) << signal.name << '\n';
        }
    }

    // Triggers at the first rising edge of "a", in the middle of 64 samples.
    MVR_DATA_TRIGGER* add_instance(unsigned version) {
        MVR_DATA_INSTANCE* instance = session->create_wendrak_instance(nullptr);
        MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
        info.version = static_cast<std::uint8_t>(version);
        instance->set_node_info(info);
        MVR_DATA_SIGNAL_SET* signals = instance->create_signal_set("signals", false);
        signals->set_clock("clk", MVR_DATA_SIGNAL_SET::POSEDGE, MVR_MTYPE_CLASSIC_TAP);
        const auto add = [&](const std::string& name) {
            signals->append(signals->create_wire(name.c_str(), MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true,
                                                 nullptr, version == 6),
                            true);
        };
        // The bus comes after these signals, so bit i of it has the index of std::size(SIGNALS) +
        // i. set_value() and describe() rely on this order.
        for (const auto& signal : SIGNALS)
            add(signal.name);
        for (int bit = 0; bit < WIDTH; ++bit)
            add("n[" + std::to_string(bit) + "]");
        // With the trigger in the center, 64 samples are 32 before it, the trigger, and 31 after
        // it: 68-99, 100, 101-131.
        signals->set_sample_depth(64);
        MVR_DATA_TRIGGER* trigger = signals->create_trigger("trigger", false);
        trigger->append_new_level(true);
        trigger->create_storage_qualifier_levels(true);
        trigger->set_trigger_condition(0, 0, MVR_CTYPE_RISING_EDGE, false, true);
        trigger->set_trigger_position(MVR_PTYPE_CENTER, false);
        return trigger;
    }

    // Must come after all changes to the instances that need a new design. A failed assertion
    // leaves only this function, and the test goes on.
    void program() {
        OGH_DESIGN_IMAGE image;
        ASSERT_TRUE(image.read_session(session));
        // The name "other" and the scope "right" help to find the design when several scopes of a
        // dump have the signals. FindsTheDesignAndItsClock has dumps that depend on them.
        ASSERT_EQ(image.read_signals(directory / "dump", {"other"}, "right"), "");
        ASSERT_TRUE(image.write(directory / "design.sof"));
        ASSERT_EQ(kep_program_device("cable", "device", (directory / "design.sof").c_str()), 0);
    }

    struct CALLBACK : TAD_CONTROL_ELA_INT {
        void report_status(unsigned code, unsigned param, void*) override {
            // Later reports replace earlier ones, so after the run this is the status that the
            // capture ended with.
            last = {code, param};
            const bool is_playing = code >= TAD_STATUS_TRIGGER_LEVEL && code < TAD_STATUS_CAPTURED;
            // Asks for the stop only once the capture is under way, and not any more when its data
            // have been taken.
            if (is_playing && stopped) TAD_CONTROL::stop(stopped);
        }
        std::pair<unsigned, unsigned> last;
        MVR_DATA_INSTANCE* stopped = nullptr;
    };

    // What each instance captured, by itself or until it is stopped after it has played for a while.
    std::vector<std::string> acquire(const std::vector<MVR_DATA_TRIGGER*>& triggers, bool is_stopped = false,
                                     unsigned end = 12) {
        // Gets its full size at once, since the requests keep pointers to its elements.
        std::vector<CALLBACK> callbacks(triggers.size());
        std::vector<TAD_CONTROL::ACQ_PARAMETER> requests(triggers.size());
        for (std::size_t i = 0; i < triggers.size(); ++i) {
            // Each call makes new logs, so a trigger can be run again without touching what an
            // earlier run captured.
            requests[i].log = triggers[i]->create_log(nullptr, false);
            requests[i].ela_int = &callbacks[i];
            if (is_stopped) callbacks[i].stopped = triggers[i]->get_signal_set()->get_instance();
        }
        EXPECT_TRUE(TAD_CONTROL::run_blocking_til_finish(requests));
        std::vector<std::string> logs;
        for (std::size_t i = 0; i < triggers.size(); ++i) {
            // Stopped captures end with the same status as complete ones, while the tests of
            // power-up captures pass 13.
            EXPECT_EQ(callbacks[i].last, std::pair(end, 0U));
            logs.push_back(describe(*requests[i].log));
        }
        return logs;
    }

    // The cycles in the log: "68-99 T100 101-131" has the trigger at cycle 100, "|" stands for a gap that
    // the node has marked.
    static std::string describe(const MVR_DATA_LOG& log) {
        std::string text;
        int former = -2;
        bool is_open = false;
        // Ends the piece that is open. A piece of a single cycle has its number already and gets
        // no second one.
        const auto close = [&](bool is_single) {
            if (is_open && !is_single) text += '-' + std::to_string(former);
            is_open = false;
        };
        int first = 0;
        for (int sample = 0; sample < log.get_data_sample_depth(); ++sample) {
            // Places that were never filled are left out, as when a capture is stopped or a
            // program triggers early.
            if (!log.is_bit_valid(sample)) continue;
            int cycle = 0;
            for (int bit = 0; bit < WIDTH; ++bit)
                cycle |= log.get_bit(static_cast<int>(std::size(SIGNALS)) + bit, sample) << bit;
            // Without segments the trigger position of the log is enough. With segments only marks
            // on the samples count, and a log without them shows plain ranges such as "92-107".
            const bool is_trigger = log.is_bit_trigger(sample) || (log.get_data_segment_size() == 0 &&
                                                                   log.get_data_trigger_position() == sample);
            // A trigger gets a piece of its own, so the cycle after it starts the next one. Where
            // the simulation begins again, 0 doesn't follow 1023, which also starts a piece.
            if (is_trigger || cycle != former + 1 || !is_open) {
                // Must run before first and former change, as it still needs the end of the old
                // piece.
                close(first == former);
                text += text.empty() ? "" : " ";
                if (log.is_break_previous(sample)) text += '|';
                text += (is_trigger ? "T" : "") + std::to_string(cycle);
                first = cycle;
                is_open = !is_trigger;
            }
            former = cycle;
        }
        close(first == former);
        // State, counters and flags appear only when they aren't zero, so a program that ends in
        // its first state adds nothing.
        if (log.get_state_value() > 0) text += " state " + std::to_string(log.get_state_value());
        for (int i = 0; i < log.get_number_counters(); ++i)
            if (log.get_counter_value(i) > 0) text += " counter " + std::to_string(log.get_counter_value(i));
        for (int i = 0; i < log.get_number_flags(); ++i)
            if (log.get_flag_value(i)) text += " flag 1";
        return text;
    }
};

// Makes one instance for each case and version, all in one session, so that a single design and a
// single run cover the whole table. The logs come back in the order in which the instances were
// added.
TEST_F(SignalsTest, TriggersAtTheRightSample) {
    using TRIGGER = MVR_DATA_TRIGGER;
    const struct {
        const char* what;
        std::vector<unsigned> versions;
        // Changes an instance that would trigger at cycle 100. Of the expressions, '@' really
        // delays: "b" six cycles later meets "c" at 156. The stages of '#' don't move the trigger,
        // which stands at 152, where "b" and "c" are first high together.
        std::function<void(TRIGGER&)> change;
        // In the format of describe(). An ending of "..." means that only the beginning is
        // compared.
        const char* log;
    } cases[] = {
        {"one level", {0, 1, 2, 3, 4, 5, 6}, [](TRIGGER&) {}, "68-99 T100 101-131"},
        {"pre",
         {0, 1, 2, 3, 4, 5, 6},
         [](TRIGGER& t) { t.set_trigger_position(MVR_PTYPE_PRE, false); },
         "92-99 T100 101-155"},
        {"post",
         {0, 1, 2, 3, 4, 5, 6},
         [](TRIGGER& t) { t.set_trigger_position(MVR_PTYPE_POST, false); },
         "44-99 T100 101-107"},
        {"three levels, each in a later cycle",
         {0, 1, 2, 3, 4, 5, 6},
         [](TRIGGER& t) {
             // Only one level can be met in a cycle. "a" rises at 100, "b" meets the second level
             // at 150 and the third at 151.
             add_levels(t, 2);
             t.set_trigger_condition(1, 1, MVR_CTYPE_HIGH, false, true);
             t.set_trigger_condition(1, 2, MVR_CTYPE_HIGH, false, true);
         },
         "119-150 T151 152-182"},
        {"a level that is switched off",
         {0, 3, 6},
         [](TRIGGER& t) {
             add_levels(t, 1);
             // "b" is high from 150 to 153 and so falls at 154. The rise of "a" isn't waited for,
             // since level 0 is switched off.
             t.set_trigger_condition(1, 1, MVR_CTYPE_FALLING_EDGE, false, true);
             t.set_trigger_level_enabled(0, false, false);
         },
         "122-153 T154 155-185"},
        {"a value of a bus", {0, 6}, [](TRIGGER& t) { set_value(t, 555); }, "523-554 T555 556-586"},
        {"spare wires",
         {2, 3, 5, 6},
         [](TRIGGER& t) {
             t.get_signal_set()->set_reserved_data_node_size(99);
             t.get_signal_set()->set_reserved_trigger_node_size(77);
         },
         "68-99 T100 101-131"},
        {"comparison", {3, 6}, [](TRIGGER& t) { set_expression(t, BUS + " >= 120"); }, "88-119 T120 121-151"},
        {"run-time comparison",
         {4, 6},
         [](TRIGGER& t) { set_expression(t, "compare(" + BUS + ",==,variable(200),vc,uc)"); },
         "168-199 T200 201-231"},
        {"detector",
         {5, 6},
         [](TRIGGER& t) { set_expression(t, "mbpm('FXXL',{'a','b','c','n[0]'})"); },
         "78-109 T110 111-141"},
        {"basic or",
         {6},
         [](TRIGGER& t) { set_expression(t, "mbpm('F',{'a'}) || mbpm('R',{'b'})"); },
         "78-109 T110 111-141"},
        {"counter of samples",
         {5, 6},
         [](TRIGGER& t) { set_expression(t, "ec(4,3,e,0,'a')"); },
         "70-101 T102 103-133"},
        {"counter of rising edges",
         {5, 6},
         [](TRIGGER& t) { set_expression(t, "ec(4,3,s,0,'a')"); },
         "468-499 T500 501-531"},
        {"delayed data", {6}, [](TRIGGER& t) { set_expression(t, "'b'@6 && 'c'"); }, "124-155 T156 157-187"},
        {"pipeline", {6}, [](TRIGGER& t) { set_expression(t, "('b'#7 && 'c')#2"); }, "120-151 T152 153-183"},
        {"shift",
         {6},
         [](TRIGGER& t) { set_expression(t, "shift(logical,right,3," + BUS + ") == 25"); },
         "168-199 T200 201-231"},
        {"flow program that may change in all parts",
         {6},
         [](TRIGGER& t) {
             // At 100 the counter goes from 0 to 1, at 300 the flag is set and the state changes,
             // and at 500 the second state triggers. The log shows that state as 1, because states
             // count from 0.
             set_program(t,
                         "state one: if (l0 && n == 1) begin set f; goto two; end else if (l0) increment n;"
                         "state two: if (f && l0) trigger;",
                         63);
         },
         "468-499 T500 501-531 state 1 counter 1 flag 1"},
        {"flow program with a number of samples",
         {6},
         [](TRIGGER& t) { set_program(t, "if (l0) trigger 5;"); },
         "42-99 T100 101-105"},
        {"flow program that triggers early",
         {6},
         [](TRIGGER& t) { set_program(t, "if (l1) trigger; else if (n == 9) trigger; else increment n;"); },
         "0-8 T9 10-40 counter 9"},
        {"segments of 16",
         {6},
         [](TRIGGER& t) { set_segments(t, 16); },
         "92-99 T100 101-107 292-299 T300 301-307 492-499 T500 501-507 692-699 T700 701-707"},
        {"segments of 16",
         {2, 3, 4, 5},
         [](TRIGGER& t) { set_segments(t, 16); },
         "92-107 292-307 492-507 692-707"},
        {"segments of 2", {6}, [](TRIGGER& t) { set_segments(t, 2); }, "99 T100 299 T300 499 T500 ..."},
        {"segments of 1", {6}, [](TRIGGER& t) { set_segments(t, 1); }, "T100 T300 T500 T700 ..."},
        {"segments wait for the last level",
         {6},
         [](TRIGGER& t) {
             // Two segments of 32 samples, each with 16 before its trigger and 15 after it.
             set_segments(t, 32);
             add_levels(t, 1);
             t.set_trigger_condition(1, 1, MVR_CTYPE_RISING_EDGE, false, true);
         },
         "134-149 T150 151-165 434-449 T450 451-465"},
        {"segments ended by the program",
         {6},
         [](TRIGGER& t) {
             set_segments(t, 16);
             // The last trigger comes at 150 and ends the capture, though only two of the four
             // segments are filled.
             set_program(t, "if (l0) segment_trigger; else if (l1) trigger;");
         },
         "92-99 T100 101-107 142-149 T150 151-157"},
        {"segments written again",
         {6},
         [](TRIGGER& t) {
             set_segments(t, 16);
             // A segment that triggers at once takes 8 cycles, so the triggers stand at multiples
             // of 8 although "c" is high every fourth cycle. At 152 "b" is high and ends the
             // capture. Only the latest four segments are left.
             set_program(t, "if (l1) trigger; else if (l2) segment_trigger;");
         },
         "T128 129-135 T136 137-143 T144 145-151 T152 153-159"},
        {"storage with a condition",
         {6},
         [](TRIGGER& t) { set_storage(t, MVR_SQTYPE_CONDITIONAL); },
         "108-109 |300-309 |500-509 |700-709 |T750 |900-909 |100-109 |300-309 |500"},
        {"storage with an advanced condition, without gaps",
         {6},
         [](TRIGGER& t) {
             // Gives the same cycles as the case before it, because "a" and "b" never meet, but
             // with no marks for the gaps. In both the trigger waits until 750: by 450 only 20
             // samples were stored, and 32 are needed before it.
             set_storage(t, MVR_SQTYPE_CONDITIONAL);
             t.set_storage_qualifier_gap_record(false);
             t.set_storage_qualifier_level_cond_expr_type(0, false);
             t.set_storage_qualifier_advanced_condition_expression(0, "'a' && !'b'", false);
         },
         "108-109 300-309 500-509 700-709 T750 900-909 100-109 300-309 500"},
        {"storage that is switched off",
         {6},
         [](TRIGGER& t) {
             set_storage(t, MVR_SQTYPE_CONDITIONAL);
             // The type stays set, but each cycle is stored again, so the first rise of "b" at 150
             // finds enough samples before it.
             t.set_storage_qualifier_disabled(true, false);
         },
         "118-149 T150 151-181"},
        {"storage between two conditions",
         {6},
         [](TRIGGER& t) { set_storage(t, MVR_SQTYPE_START_STOP); },
         "118-149 T150 |300-330"},
        {"storage of changes",
         {6},
         [](TRIGGER& t) {
             set_storage(t, MVR_SQTYPE_TRANSITIONAL);
             // The position in the string is the index of the signal: three signals and then n[0]
             // to n[2] stand before it. The bit changes every 8 cycles, and the 32 samples before
             // the trigger at 450 go back from 448 to 200.
             t.commit_storage_qualifier_transitional(u"0000001000000", false); // n[3]
         },
         "|200 |208 |216 |224 ..."},
        {"storage by a port",
         {6},
         [](TRIGGER& t) { set_storage(t, MVR_SQTYPE_PORT); },
         "108-109 |300-309 |500-509 |700-709 |T750 |900-909 |100-109 |300-309 |500"},
        {"storage by a program",
         {6},
         [](TRIGGER& t) {
             t.set_storage_qualifier_type(MVR_SQTYPE_STATE_BASED);
             // Storing begins at 100 and stops at 150. The three samples that the trigger still
             // asks for come only when "a" rises again at 300.
             set_program(t, "if (l0) start_store; else if (l1) begin stop_store; trigger 3; end");
         },
         "|100-149 T150 |300-302"},
        {"trigger in from a signal",
         {1, 3, 5, 6},
         [](TRIGGER& t) {
             // The input must come before the level: "b" falls at 154, and the next rise of "a" is
             // at 300. The rise at 100 came too early.
             t.get_signal_set()->enable_trigger_in(true);
             t.get_signal_set()->set_trigger_in_node("b", MVR_MTYPE_CLASSIC_TAP);
             t.set_trigger_in(MVR_CTYPE_FALLING_EDGE, false);
         },
         "268-299 T300 301-331"},
    };
    std::vector<TRIGGER*> triggers;
    for (const auto& c : cases)
        for (const unsigned version : c.versions)
            c.change(*triggers.emplace_back(add_instance(version)));
    program();
    std::vector<std::string> logs = acquire(triggers);
    auto log = logs.begin();
    for (const auto& c : cases) {
        for (const unsigned version : c.versions) {
            const std::string expected = c.log;
            // Cuts the log to the length of the expected beginning. A log shorter than that makes
            // replace throw.
            if (expected.ends_with("...")) log->replace(expected.size() - 3, log->npos, "...");
            EXPECT_EQ(*log++, expected) << c.what << ", version " << version;
        }
    }
}

// They look at the same time, also when they wait for one another.
TEST_F(SignalsTest, AllPowerUpCapturesBeginWithTheDesign) {
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (int i = 0; i < 4; ++i) {
        // Versions 6 and 5 take turns, so the listener has version 6 and its source, the last one,
        // version 5.
        MVR_DATA_TRIGGER* trigger = triggers.emplace_back(add_instance(i % 2 ? 5 : 6));
        trigger->set_power_up_mode(true);
        // The fourth argument selects the power-up trigger, which is kept apart from the one for
        // later runs. What add_instance() has set belongs to the latter.
        trigger->set_trigger_condition(0, 0, MVR_CTYPE_RISING_EDGE, true, true);
        trigger->set_trigger_position(MVR_PTYPE_CENTER, true);
    }
    MVR_DATA_SIGNAL_SET* listener = triggers[0]->get_signal_set();
    listener->enable_trigger_in(true);
    const std::string source = triggers[3]->get_signal_set()->get_instance()->get_name();
    listener->set_trigger_in_node((source + "|trigger_out").c_str(), MVR_MTYPE_CLASSIC_TAP);
    // With nothing else to wait for, the listener shows directly when the output of the source
    // arrives, four cycles after 100.
    triggers[0]->set_trigger_condition(0, 0, MVR_CTYPE_DONT_CARE, true, true);
    triggers[0]->set_trigger_in(MVR_CTYPE_HIGH, true);
    program();
    const std::vector<std::string> logs = acquire(triggers, false, 13);
    EXPECT_EQ(logs[0], "72-103 T104 105-135") << "when the trigger out of the last one came";
    for (std::size_t i = 1; i < logs.size(); ++i)
        EXPECT_EQ(logs[i], "68-99 T100 101-131") << i;
}

// The design began to capture by itself, with the power-up trigger; the first run delivers that.
TEST_F(SignalsTest, PowerUpCapturesBeginWithTheDesign) {
    for (const unsigned version : {4U, 5U, 6U}) {
        MVR_DATA_TRIGGER* trigger = add_instance(version);
        trigger->set_power_up_mode(true);
        trigger->set_trigger_condition(0, 0, MVR_CTYPE_FALLING_EDGE, true, true);
        // "a" falls at 110. Late in the memory means 56 samples before the trigger and 7 after it,
        // hence 54-109 and 111-117.
        trigger->set_trigger_position(MVR_PTYPE_POST, true);
        program();
        CALLBACK callback;
        MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
        TAD_CONTROL::run_blocking_til_finish(log, &callback, 0, false, false, 0, false);
        EXPECT_EQ(callback.last, std::pair(13U, 0U));
        EXPECT_EQ(describe(*log), "54-109 T110 111-117") << "version " << version;
        // The second run uses the ordinary trigger, the rising edge of "a" in the center. It goes
        // on after cycle 117, so the rise at 100 is past and the next one is at 300.
        EXPECT_EQ(acquire({trigger}).front(), "268-299 T300 301-331") << "version " << version;
        // Leaves the session empty for the next version. The trigger must not be used after this.
        trigger->get_signal_set()->get_instance()->remove();
    }
}

TEST_F(SignalsTest, OneInstanceTriggersAnother) {
    MVR_DATA_TRIGGER* listener = add_instance(6);
    MVR_DATA_TRIGGER* source = add_instance(6);
    const std::string output =
        source->get_signal_set()->get_instance()->get_name() + std::string("|trigger_out");
    listener->set_trigger_condition(0, 0, MVR_CTYPE_DONT_CARE, false, true);
    // Level 0 now waits for "c", signal 2. The output arrives at 105, and 108 is the next multiple
    // of 4.
    listener->set_trigger_condition(2, 0, MVR_CTYPE_HIGH, false, true);
    listener->get_signal_set()->enable_trigger_in(true);
    listener->get_signal_set()->set_trigger_in_node(output.c_str(), MVR_MTYPE_CLASSIC_TAP);
    listener->set_trigger_in(MVR_CTYPE_HIGH, false);
    program();
    // The expected cycles rest on this delay, so the test ends here if it is another one.
    ASSERT_EQ(source->get_trigger_out_latency_delay(), 5);
    const std::vector<std::string> logs = acquire({listener, source});
    EXPECT_EQ(logs[1], "68-99 T100 101-131");
    EXPECT_EQ(logs[0], "76-107 T108 109-139") << "the first sample with \"c\" from 105 on";
}

TEST_F(SignalsTest, TwoInstancesTriggerEachOther) {
    // Neither instance can be played to its end before the other, as each needs the output of the
    // other one cycle by cycle.
    MVR_DATA_TRIGGER* const triggers[] = {add_instance(6), add_instance(6)};
    for (int i = 0; i < 2; ++i) {
        const std::string source = triggers[!i]->get_signal_set()->get_instance()->get_name();
        triggers[i]->get_signal_set()->enable_trigger_in(true);
        triggers[i]->get_signal_set()->set_trigger_in_node((source + "|trigger_out").c_str(),
                                                           MVR_MTYPE_CLASSIC_TAP);
    }
    triggers[0]->set_trigger_in(MVR_CTYPE_LOW, false); // as long as the other one is idle
    triggers[1]->set_trigger_in(MVR_CTYPE_HIGH, false);
    triggers[1]->set_trigger_condition(0, 0, MVR_CTYPE_DONT_CARE, false, true);
    program();
    const std::vector<std::string> logs = acquire({triggers[0], triggers[1]});
    EXPECT_EQ(logs[0], "68-99 T100 101-131");
    EXPECT_EQ(logs[1], "73-104 T105 106-136");
}

TEST_F(SignalsTest, OneInstanceTriggersAnotherWithADifferentClock) {
    // Cycles 3, 7, 11 and so on.
    const auto has_quarter = [](unsigned cycle) { return cycle % 4 == 3; };
    // The slow clock runs only in the cycles 96 to 103 and 296 to 303.
    const auto has_pauses = [](unsigned cycle) { return cycle < 400 && cycle % 200 / 8 == 12; }; // 96, ...
    // Edges at 0, 10, up to 90, and then none until the simulation begins again.
    const auto has_end = [](unsigned cycle) { return cycle < 100 && cycle % 10 == 0; };
    const struct {
        const char* slow_clock;
        bool (*has_edge)(unsigned cycle); // of the other clock
        // Instance 0 is the listener and instance 1 the source. This gives the slow clock to the
        // listener, otherwise the source has it.
        bool is_slow_first;               // the first waits for the second
        int source;
        // The output changes with the fourth edge after the trigger, so the source's own clock
        // would see it at the fifth. For a slow source that triggers at 103 the fourth edge is at
        // 119, and the fast listener sees it at 120. For a fast source at 100 it is at 104, and a
        // slow listener has its next edge at 107.
        int listener; // 5 cycles of the source later
    } cases[] = {
        {"a quarter of the cycles", has_quarter, true, 100, 107},
        {"a quarter of the cycles", has_quarter, false, 103, 120},
        {"with pauses", has_pauses, true, 100, 296},
        {"with pauses", has_pauses, false, 300, 97},
        {"at rest when the trigger comes", has_end, true, 100, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.slow_clock);
        std::ofstream file(directory / "dump");
        // The dump starts with a byte order mark and has several declarations on a line, which the
        // reader must accept.
        file << "\xEF\xBB\xBF$var wire 1 f fast $end $var wire 1 s slow $end $var wire 10 n n [9:0] $end\n";
        for (const auto& signal : SIGNALS)
            file << "$var wire 1 " << signal.name << ' ' << signal.name << " $end\n";
        file << "$enddefinitions $end\n#0 0f 0s\n";
        for (unsigned cycle = 0; cycle < CYCLES; ++cycle) {
            // Each cycle takes ten units: the data change at 1, the clocks rise at 5 and fall at
            // 9, so the data are steady at each edge.
            file << '#' << cycle * 10 + 1 << "\nb";
            for (int bit = WIDTH; bit-- > 0;)
                file << (cycle >> bit & 1);
            file << " n " << SIGNALS[0].get(cycle) << "a 0b 0c\n#" << cycle * 10 + 5 << " 1f "
                 << c.has_edge(cycle) << "s\n#" << cycle * 10 + 9 << " 0f 0s\n";
        }
        file.close();
        MVR_DATA_TRIGGER* triggers[] = {add_instance(6), add_instance(6)};
        triggers[c.is_slow_first ? 0 : 1]->get_signal_set()->set_clock("slow", MVR_DATA_SIGNAL_SET::POSEDGE,
                                                                       MVR_MTYPE_CLASSIC_TAP);
        triggers[c.is_slow_first ? 1 : 0]->get_signal_set()->set_clock("fast", MVR_DATA_SIGNAL_SET::POSEDGE,
                                                                       MVR_MTYPE_CLASSIC_TAP);
        for (MVR_DATA_TRIGGER* trigger : triggers)
            trigger->set_trigger_position(MVR_PTYPE_PRE, false);
        const std::string output =
            triggers[1]->get_signal_set()->get_instance()->get_name() + std::string("|trigger_out");
        triggers[0]->set_trigger_condition(0, 0, MVR_CTYPE_DONT_CARE, false, true);
        triggers[0]->get_signal_set()->enable_trigger_in(true);
        triggers[0]->get_signal_set()->set_trigger_in_node(output.c_str(), MVR_MTYPE_CLASSIC_TAP);
        triggers[0]->set_trigger_in(MVR_CTYPE_HIGH, false);
        program();
        const std::vector<std::string> logs = acquire({triggers[0], triggers[1]});
        const auto get_trigger = [](const std::string& log) {
            return std::stoi(log.substr(log.find('T') + 1));
        };
        EXPECT_EQ(get_trigger(logs[1]), c.source);
        EXPECT_EQ(get_trigger(logs[0]), c.listener);
        // The next case adds its own pair of instances with other clocks.
        for (MVR_DATA_TRIGGER* trigger : triggers)
            trigger->get_signal_set()->get_instance()->remove();
    }
}

TEST_F(SignalsTest, GoesOnWhereTheLatestCaptureEnded) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    const std::string condition = "compare(" + BUS + ",==,variable(200),vc,uc)";
    set_expression(*trigger, condition);
    program();
    EXPECT_EQ(acquire({trigger}).front(), "168-199 T200 201-231");
    // Other run-time values need no compilation.
    std::string other = condition;
    // The first capture ended at 231, so "at most 200" is first true when the simulation begins
    // again. The trigger stands at 0, with the cycles 992 to 1023 before it. A capture that
    // started from the beginning would have ended elsewhere.
    other.replace(other.find("=="), 2, "<=");
    ASSERT_TRUE(trigger->set_advanced_trigger_expression(0, other.c_str(), false));
    EXPECT_EQ(acquire({trigger}).front(), "992-1023 T0 1-31");
}

TEST_F(SignalsTest, StoppedCapturesKeepTheLatestSamples) {
    const struct {
        const char* what;
        unsigned version;
        // The first two conditions can't come true: nothing sets the flag, and "a" and "b" are
        // never high together. The log then has the last 64 cycles before the signals begin again.
        std::function<void(MVR_DATA_TRIGGER&)> change;
        const char* log;
    } cases[] = {
        {"before the trigger", 6, [](auto& t) { set_program(t, "if (f) trigger;"); }, "960-1023"},
        {"before the trigger", 3, [](auto& t) { set_expression(t, "'a' && 'b'"); }, "960-1023"},
        {"in the third segment", 6,
         [](auto& t) {
             set_segments(t, 16);
             // The counter allows only two segment triggers, at 100 and 300. The third segment is
             // still waiting when the capture is stopped.
             set_program(t, "if (l0 && n < 2) begin segment_trigger; increment n; end");
         },
         "92-99 T100 101-107 292-299 T300 301-307 1009-1023 counter 2"},
        {"in a segment that is written again", 6,
         [](auto& t) {
             set_segments(t, 16);
             // Five triggers from 100 to 900 meet four segments. The fifth writes over the segment
             // of 100, and the one that waits after it over that of 300.
             set_program(t, "if (l0) segment_trigger;");
         },
         "492-499 T500 501-507 692-699 T700 701-707 892-899 T900 901-907 1009-1023"},
        {"after the trigger", 6,
         [](auto& t) {
             t.set_storage_qualifier_type(MVR_SQTYPE_STATE_BASED);
             // Asks for 63 samples after the trigger, but storing stops at 150 and no flag starts
             // it again. Only 50 samples are there at the stop.
             set_program(t, "state s: if (l0) begin start_store; trigger 63; goto w; end "
                            "state w: if (l1) begin stop_store; goto e; end state e: if (f) goto s;");
         },
         "|T100 101-149 state 2"},
        {"after the trigger, with the memory full", 6,
         [](auto& t) {
             t.set_storage_qualifier_type(MVR_SQTYPE_STATE_BASED);
             // Storing runs from 100 to 303, far more than fits. The 64 latest are kept, which
             // puts 60 before the trigger at 300 and 3 after it.
             set_program(t, "state s: if (l0) begin start_store; goto u; end "
                            "state u: if (l0) begin trigger; goto w; end "
                            "state w: if (l2) begin stop_store; goto e; end state e: if (f) goto s;");
         },
         "240-299 T300 301-303 state 3"},
    };
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (const auto& c : cases)
        c.change(*triggers.emplace_back(add_instance(c.version)));
    program();
    const std::vector<std::string> logs = acquire(triggers, true);
    for (std::size_t i = 0; i < triggers.size(); ++i)
        EXPECT_EQ(logs[i], cases[i].log) << cases[i].what << ", version " << cases[i].version;
}

// A test bench around the design, a clock of ten units of time, and a bus that is counted the other way
// round.
TEST_F(SignalsTest, SamplesAreTakenBeforeTheClock) {
    std::ofstream file(directory / "dump");
    // The scope of the test bench has only the clock, and all signals are in the scope below it.
    // The "#77" stands in a comment and must not be taken for a time. Unknown and floating values
    // come first.
    file << "$date today $end $timescale 1ns $end\n$scope module bench $end\n$var reg 1 ! clk $end\n"
            "$scope module dut $end\n$var wire 1 ! clk $end\n$var wire 1 ab a $end\n$var reg 1 b b $end\n"
            "$var wire 1 c c $end\n$var wire 10 n n[0:9] $end\n$upscope $end\n$upscope $end\n"
            "$enddefinitions $end\n$comment #77 $end\n#0\n$dumpvars\n0!\nxab\n0b\nzc\nbx n\n$end\n";
    for (unsigned cycle = 0; cycle < 400; ++cycle) {
        // What the edge sets stands before it at the same time.
        std::string bits;
        for (int bit = 0; bit < WIDTH; ++bit)
            bits += (cycle + 1) >> bit & 1 ? '1' : '0';
        // Leading zeros may be left out in a dump, and the reader has to put them back on the
        // left. For a value of 4, the digits 0010000000 from bit 0 to bit 9 become 10000000.
        bits.erase(0, std::min(bits.find('1'), bits.size() - 1));
        // Each edge writes the values of the next cycle before the clock itself. If the reader
        // took them at this edge, each number would come one cycle early.
        file << '#' << cycle * 10 + 5 << "\nb" << bits << " n " << SIGNALS[0].get(cycle + 1) << "ab\n1!\n#"
             << cycle * 10 + 10 << "\n0!\n";
    }
    file.close();
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    program();
    EXPECT_EQ(acquire({trigger}).front(), "68-99 T100 101-131");
}

TEST_F(SignalsTest, TriggersAtTheEndOfALongSimulation) {
    std::ofstream file(directory / "dump");
    // Nothing happens for five million units, and then each unit is a cycle. The bus counts from 1
    // and "a" rises with 100.
    file << "$var wire 1 a a $end $var wire 10 n n [9:0] $end $enddefinitions $end #0 0a";
    for (unsigned i = 1; i < 200; ++i)
        file << " #" << 5'000'000 + i << " b" << std::bitset<WIDTH>(i) << " n " << (i >= 100) << 'a';
    file.close();
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    program();
    EXPECT_EQ(acquire({trigger}).front(), "68-99 T100 101-131");
}

// Ways in which test benches and simulators differ.
TEST_F(SignalsTest, FindsTheDesignAndItsClock) {
    const std::string header_end = "$enddefinitions $end";
    // Writes 199 cycles of ten units each, with the clock high in the first half. Only the bus
    // changes, so the tests of these dumps trigger on its value. The text in pause is put behind
    // the falling edge of cycle 90.
    const auto count = [&](const std::string& pause) {
        std::string text = header_end + " #0 0k 0a 0b 0c b0 n";
        for (unsigned i = 1; i < 200; ++i)
            text += " #" + std::to_string(10 * i) + " 1k b" + std::bitset<WIDTH>(i).to_string() + " n #" +
                    std::to_string(10 * i + 5) + " 0k" + (i == 90 ? pause : "");
        return text;
    };
    // The clock is high there. Converters write the unknown values behind the section, or leave its end out.
    const auto pause_in_cycle_91 = [&](const std::string& end) {
        const std::string unknown = " xk xa xb xc bx n";
        // Goes in behind the rising edge of cycle 91. The clock returns from unknown to high,
        // which must not count as an edge, or 91 would be sampled twice. The binary 1011011 is 91,
        // the value from before the pause.
        return count("").insert(count("").find(" #915"), " #911 $dumpoff" + end + unknown +
                                                             " #912 $dumpon 1k 0a 0b 0c b1011011 n $end");
    };
    const std::string ports = "$var wire 1 a a $end $var wire 1 b b $end $var wire 1 c c $end "
                              "$var wire 10 n n [9:0] $end ";
    // These have the right names, but all share the code x, which the text of count() never sets.
    // A reader that picks this scope gets no number on the bus, and the trigger fails.
    const std::string others = "$var reg 1 x a $end $var reg 1 x b $end $var reg 1 x c $end "
                               "$var reg 10 x n [9:0] $end ";
    const struct {
        const char* what;
        std::string dump;
    } cases[] = {
        {"the test bench has other names for the clock only",
         "$scope module tb $end $var reg 1 k clock_50 $end " + ports +
             "$scope module dut $end $var wire 1 k clk $end " + ports + count("")},
        {"capitals", "$scope module TB $end $var reg 1 k CLK $end $var reg 1 a A $end $var reg 1 b B $end "
                     "$var reg 1 c C $end $var reg 10 n N[9:0] $end " +
                         count("")},
        {"the test bench and a part of the design have signals of the same names",
         "$scope module tb $end $var reg 1 k clk $end " + others + "$scope module dut $end " + ports +
             "$var wire 1 k clk $end $var wire 1 a other $end $scope module part $end " + others +
             "$var wire 1 k clk $end $upscope $end $upscope $end " + count("")},
        {"the test bench has all the design's names",
         "$scope module tb $end $var reg 1 k clk $end $var reg 1 a other $end " + others +
             "$scope module dut $end $var reg 1 k clk $end $var reg 1 a other $end " + ports + count("")},
        {"the test bench has the design twice",
         "$scope module left $end $var reg 1 k clk $end " + others +
             "$upscope $end $scope module RIGHT $end $var reg 1 k clk $end " + ports + count("")},
        {"names that need a backslash",
         "$var wire 1 k \\clk $end $var wire 1 a \\a\\ $end $var wire 1 b b $end $var wire 1 c c $end "
         "$var wire 10 n \\n\\[9:0] $end " +
             count("")},
        {"a scope without a name, texts, an empty range and an element of an array that is called like a bit",
         "$scope module $end $var wire 1 k clk $end $var string 0 t state $end $var wire 0 e e [-1:0] $end " +
             ports + "$var wire 8 x n[1] $end " + count(" sidle t b e b11111111 x")},
        {"no end of the definitions, and times with a point",
         "$var wire 1 k clk $end " + ports + "$dumpvars" + count(" #905.5").erase(0, header_end.size())},
        {"a pause", "$var wire 1 k clk $end " + ports +
                        count(" $dumpoff xk xa xb xc bx n $end #906 $dumpon 0k 0a 0b 0c b1011010 n $end")},
        {"a converted pause", "$var wire 1 k clk $end " + ports + pause_in_cycle_91(" $end")},
        {"a pause without its end", "$var wire 1 k clk $end " + ports + pause_in_cycle_91("")},
        {"values that name their radix",
         "$var wire 1 k clk $end " + ports + std::regex_replace(count(""), std::regex(" b"), " b0b")},
        {"no types",
         "$var 1 k clk $end $var 1 a a $end $var 1 b b $end $var 1 c c $end $var 10 n n[9:0] $end " +
             count("")},
    };
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    // In these dumps "a" stays low, so the trigger waits for the bus instead. The cases share this
    // one instance and differ only in the dump.
    set_value(*trigger, 100);
    for (const auto& c : cases) {
        std::ofstream(directory / "dump") << c.dump;
        program();
        EXPECT_EQ(acquire({trigger}).front(), "68-99 T100 101-131") << c.what;
    }

    OGH_DESIGN_IMAGE image;
    ASSERT_TRUE(image.read_session(session));
    // A clock that isn't found is no reason to refuse the dump: the reading succeeds, and the name
    // is listed for the caller.
    std::ofstream(directory / "dump") << "$var wire 1 k other $end " << ports << count("");
    EXPECT_EQ(image.read_signals(directory / "dump", {}), "");
    EXPECT_EQ(image.get_missing_clocks(), std::vector<std::string>{"clk"});
    // Here "a" is a text and no wire, so it counts as missing. The substr drops the proper
    // declaration of "a" from the ports.
    std::ofstream(directory / "dump") << "$var wire 1 k clk $end $var string 1 a a $end "
                                      << ports.substr(ports.find("$end") + 4) << count(" sidle a");
    EXPECT_EQ(image.read_signals(directory / "dump", {}), "");
    EXPECT_EQ(image.get_missing_wires(), std::vector<std::string>{"a"});
}

// As a simulator leaves it that was stopped, or still runs.
TEST_F(SignalsTest, DumpsMayEndWithinAWord) {
    add_instance(6);
    const std::string text = "$var wire 1 a a $end $var wire 10 n n [9:0] $end $enddefinitions $end "
                             "#0 0a b0 n #95 1a b101 n #100 0a";
    // Reads the first size characters as a whole dump and returns the design from the word
    // "cycles" on, so that two readings can be compared by what they captured.
    const auto read = [&](std::size_t size) {
        std::ofstream(directory / "dump") << text.substr(0, size);
        OGH_DESIGN_IMAGE image;
        EXPECT_TRUE(image.read_session(session));
        EXPECT_EQ(image.read_signals(directory / "dump", {}), "") << text.substr(0, size);
        EXPECT_TRUE(image.write(directory / "design.sof"));
        std::ifstream file(directory / "design.sof");
        const auto design = std::string(std::istreambuf_iterator(file), {});
        return design.substr(design.find("cycles"));
    };
    for (std::size_t size = text.find("1a b101"); size < text.size(); ++size) {
        if (text[size] == ' ') continue; // a whole word counts
        // A word that is cut short must count as not there at all. Ending within "b101" has to
        // give the same as ending before it, and not a bus value of b10.
        EXPECT_EQ(read(size), read(text.rfind(' ', size - 1))) << text.substr(0, size);
    }
}

TEST_F(SignalsTest, DumpsMayGrowWhileTheyAreRead) {
    add_instance(6);
    OGH_DESIGN_IMAGE image;
    ASSERT_TRUE(image.read_session(session));
    std::ofstream dump(directory / "dump");
    dump << "$var wire 1 k clk $end $var wire 1 a a $end $enddefinitions $end #0 0k #1 1k #2 0k"
         << std::flush;
    std::atomic<bool> is_finished = false;
    // Declared after the stream and the flag that it uses, so it is joined before they are
    // destroyed, also when the assertion below ends the test early.
    std::jthread simulator([&] {
        for (int time = 1; time < 20'000; ++time)
            dump << " #" << time << std::flush << "0 1" << std::flush << "k 1a 0k";
        is_finished = true;
    });
    while (!is_finished)
        ASSERT_EQ(image.read_signals(directory / "dump", {}), "");
}

TEST_F(SignalsTest, DumpsOfNoUseAreRefused) {
    // The names in the dump have no "top" and no colon, so this clock has to be found as clk in
    // the scope u1.
    add_instance(6)->get_signal_set()->set_clock("top:u1|clk", MVR_DATA_SIGNAL_SET::POSEDGE,
                                                 MVR_MTYPE_CLASSIC_TAP);
    OGH_DESIGN_IMAGE image;
    ASSERT_TRUE(image.read_session(session));
    const std::string header =
        "$var wire 1 a a $end $scope module u1 $end $var wire 1 k clk $end $enddefinitions $end ";
    // One image reads them all, so a refusal must not spoil the next reading. In the case with
    // $dumpall the clock is high from the start, and without a low level before it there is no
    // edge. The last dump has a single edge, which is enough.
    const std::pair<std::string, std::string> cases[] = {
        {"", "it ends before its first values"},
        {"$var wire 1 a a $end $var wire 1 k cl", "it ends before its first values"},
        {"library ieee;", "it is not a value change dump"},
        {"$var wire 1 a other $end $enddefinitions $end #0 1a", "it has none of the analyzer's signals"},
        {header + "#0 0k 1a #7 1k #8 0 #9", "it is damaged after time 8"},
        {header + "#0 0k 1a #7 1k #5 0k", "it is damaged after time 7"},
        {header + "#0 0k 1z 1a", "it is damaged after time 0"},
        {header + "#0 0k 1a #9 0a", "it has no cycle of the clock \"top:u1|clk\""},
        {header + "$dumpall 1a $end #0 1k #9 0k", "it has no cycle of the clock \"top:u1|clk\""},
        {"$var wire 1 a a $end $enddefinitions $end #0 1a #40000000 0a",
         "it doesn't have the clock \"top:u1|clk\", and is too long without one: 33554432 units of time are "
         "the most"},
        {header + "#0 0k 1a #9 1k", ""},
    };
    for (const auto& [text, reason] : cases) {
        std::ofstream(directory / "dump") << text;
        EXPECT_EQ(image.read_signals(directory / "dump", {}), reason) << text.substr(0, 200);
    }
    // Speaks of the last dump, the one that was accepted. Of the signals "b", "c" and the ten bits
    // of the bus are not in it.
    EXPECT_EQ(image.get_missing_wires().size(), 2 + WIDTH) << "all but \"a\"";
    EXPECT_EQ(image.read_signals(directory, {}), "it can't be read");
    // An image that has read no session looks for nothing, so it finds nothing missing.
    EXPECT_EQ(OGH_DESIGN_IMAGE().read_signals(directory / "dump", {}), "") << "without signals";
}

// The more signals, the fewer cycles.
TEST_F(SignalsTest, DumpsThatAreTooLongAreRefused) {
    MVR_DATA_SIGNAL_SET* signals = add_instance(6)->get_signal_set();
    // Makes 2061 wires with the 13 that are there already. The limit counts wires that the dump
    // doesn't have, as it has only "a".
    for (int i = 0; i < 2048; ++i)
        signals->append(signals->create_wire(("w" + std::to_string(i)).c_str(), MVR_WTYPE_BOTH,
                                             MVR_MTYPE_CLASSIC_TAP, true, nullptr, true),
                        true);
    std::ofstream file(directory / "dump");
    file << "$var wire 1 k clk $end $var wire 1 a a $end $enddefinitions $end #0 0k";
    // Writes 1048576 cycles of two units each, about 3 percent more than the most that the message
    // names.
    for (int i = 0; i < 1 << 20; ++i)
        file << " #" << 2 * i + 1 << " 1k #" << 2 * i + 2 << " 0k";
    file.close();
    OGH_DESIGN_IMAGE image;
    ASSERT_TRUE(image.read_session(session));
    EXPECT_EQ(image.read_signals(directory / "dump", {}),
              "it is too long: 1016800 cycles of the clock \"clk\" are the most; a dump of a shorter part "
              "will do");
}

} // namespace
