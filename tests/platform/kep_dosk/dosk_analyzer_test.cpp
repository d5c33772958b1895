/*
 * Plays the part of the software that drives an analyzer node: it describes a simulated chain,
 * loads a configuration, looks at the status until the run has ended, and reads the samples back.
 * The fixture hides how node versions 0 to 6 differ in instruction codes, configuration layout and
 * status, so that one test can go through several of them. A second fixture puts two analyzers on
 * one device, where one's trigger can start the other. The order is always reset, configure, look,
 * read, since the looks are what moves a run on.
 */
#include "dosk_test_chain.h"

#include <atomic>
#include <future>
#include <thread>

namespace {

// Both constants repeat what set_node writes into the description, and the address fields of
// read_samples are six bits wide because 64 is 2 to the 6th.
constexpr unsigned DEPTH = 64;
constexpr unsigned WIRES = 5;

// What each test loads: two levels, the last one with a condition of every kind, trigger position post.
const std::string FIRST_LEVEL = "010000000000000";
// Three bits for each of the five wires: 010 is high, 100 low, 011 rising, 101 falling and 111
// either edge. 000 asks for nothing, so the first level just waits for a high wire 0.
const std::string LAST_LEVEL = "010100011101111";

class AnalyzerTest : public ChainTest {
protected:
    // The given keys land in the node's own section, after the common ones. The version is kept
    // because the other helpers choose their instruction codes and layouts by it.
    void set_node(unsigned version, const std::string& keys = "") {
        set_chain("[node]\nversion = " + std::to_string(version) +
                  "\ndepth = 64\ndata_width = 5\nlevels = 2\n" + keys);
        this->version = version;
        node = open();
    }

    // Up to version 2 an instruction is a plain number, from version 3 on a single bit: role 4,
    // which reads the samples, is 4 in the former and 16 in the latter. Tests that run on version
    // 6 alone write the bit values directly.
    unsigned get_instruction(unsigned role) const { return version <= 2 ? role : 1U << role; }

    // Before version 2 each condition takes four bits, the last one 0, so 010 becomes 0100 and the
    // 30 bits of both levels become 40.
    std::string get_conditions() const {
        std::string text = FIRST_LEVEL + LAST_LEVEL;
        if (version >= 2) return text;
        std::string old;
        for (size_t i = 0; i < text.size(); i += 3)
            old += text.substr(i, 3) + '0';
        return old;
    }

    // The fields before the conditions take 11 bits up to version 1, 16 up to version 5 and 20 in
    // version 6, where the 7 leaves seven samples after the trigger: 63 - 7 = 56, the address the
    // capture test expects.
    std::string get_configuration() const {
        if (version <= 1)
            return "1"
                   "1"
                   "0"
                   "11"
                   "01"
                   "0000" +
                   get_conditions();
        if (version <= 5)
            return "1"
                   "0"
                   "11"
                   "01"
                   "0"
                   "000000"
                   "000" +
                   get_conditions();
        return get_bits(7, 6) +
               "1"
               "000"
               "1100000000" +
               get_conditions();
    }

    // Role 0 resets the node, which drops a former run, and role 3 selects the configuration
    // register. The scan is exactly as long as the configuration, whose size depends on the
    // version.
    void arm(const std::string& configuration) {
        shift(node, get_instruction(0));
        shift(node, get_instruction(3));
        scan(node, configuration.size(), configuration);
    }

    // The states that the status reads give.
    std::vector<unsigned> run(unsigned steps) {
        std::vector<unsigned> states;
        for (unsigned i = 0; i < steps; ++i) {
            // Each look also moves the run on by a step, so the number of looks decides how far a
            // test gets. Before version 6 the state is what the instruction register captures; in
            // version 6 it is the first four bits of a 17 bit status.
            unsigned captured = shift(node, get_instruction(1));
            states.push_back(version < 6 ? captured : get_number(scan(node, 17), 0, 4));
        }
        return states;
    }

    // The head of a sample read and the words after it, still as strings of bits.
    struct SAMPLES {
        bool is_wrapped;
        unsigned last_address;
        unsigned trigger_address;
        std::vector<std::string> words;
    };

    // Bit 0 tells whether the memory has wrapped, bits 1 to 6 give the last address and bits 7 to
    // 12 the trigger address. Except in version 0 one more word comes before the samples, which is
    // skipped: with words of 5 bits, sample 0 starts at bit 18 and sample 1 at bit 23, in a read
    // of 338 bits.
    SAMPLES read_samples(unsigned word_width) {
        shift(node, get_instruction(4));
        unsigned skipped = version == 0 ? 0 : word_width;
        std::string bits = scan(node, 13 + skipped + DEPTH * word_width);
        SAMPLES samples = {bits[0] == '1', get_number(bits, 1, 6), get_number(bits, 7, 6), {}};
        for (unsigned i = 0; i < DEPTH; ++i)
            samples.words.push_back(bits.substr(13 + skipped + i * word_width, word_width));
        return samples;
    }

    int node = -1;
    unsigned version = 6;
};

TEST_F(AnalyzerTest, RunsThroughItsStates) {
    for (unsigned v : {0U, 1U, 2U, 3U, 4U, 5U, 6U}) {
        set_node(v);
        EXPECT_EQ(run(2), (std::vector<unsigned>{0, 0})) << "not configured, version " << v;
        arm(get_configuration());
        // The level shows above the state: at bit 3 up to version 3, which gives 14, and at bit 4
        // in versions 4 and 5, which gives 22, as bit 3 marks a power-up capture there. Version 6
        // gives a plain 6, since run takes just four bits of its status.
        unsigned second_level = v <= 3 ? 6 + (1 << 3) : v < 6 ? 6 + (1 << 4) : 6;
        EXPECT_EQ(run(8), (std::vector<unsigned>{0, 2, 6, second_level, 7, 4, 4, 4})) << "version " << v;
    }
}

TEST_F(AnalyzerTest, CapturesSamplesThatMeetTheTrigger) {
    // How far the reported trigger address lies behind the sample that met the condition: versions
    // 0 and 1 report 58 for sample 56, version 2 reports 57.
    const unsigned latencies[] = {2, 2, 1, 0, 0, 0, 0};
    for (unsigned v : {0U, 1U, 2U, 3U, 4U, 5U, 6U}) {
        set_node(v, "word_width = 8\n");
        arm(get_configuration());
        // The sixth look is the first to give state 4, the end of the run, so fewer would read the
        // samples too early.
        run(6);
        SAMPLES samples = read_samples(v == 0 ? WIRES : 8);
        EXPECT_TRUE(samples.is_wrapped);
        EXPECT_EQ(samples.last_address, v < 6 ? 0U : DEPTH - 1);
        unsigned p = samples.trigger_address - latencies[v];
        // Fatal, because p is used as an index below.
        ASSERT_EQ(p, 56U) << "version " << v;
        auto get_wires = [&](unsigned i) { return samples.words[i].substr(0, WIRES); };
        // High, low, rising, falling, either.
        EXPECT_EQ(get_wires(p).substr(0, 4), "1010") << "version " << v;
        // An edge needs the sample before it: the rising wire was 0 and the falling one 1, the
        // reverse of what they are at the trigger. The first level was met one sample earlier
        // still.
        EXPECT_EQ(get_wires(p - 1).substr(2, 2), "01");
        EXPECT_NE(get_wires(p)[4], get_wires(p - 1)[4]);
        EXPECT_EQ(get_wires(p - 2)[0], '1');
        // The rest counts.
        for (unsigned i = 0; i < p - 3; ++i)
            ASSERT_EQ(get_wires(i), get_bits(i, WIRES)) << i;
    }
}

TEST_F(AnalyzerTest, StopsBeforeTheTrigger) {
    for (const char* mode : {"no_trigger", "no_clock"}) {
        for (unsigned v : {1U, 4U, 6U}) {
            set_node(v, std::string("run = ") + mode);
            // With a clock but no trigger the run stays in state 2 and has filled half of the
            // memory, 32 of 64 samples. Without a clock it doesn't leave state 0 and stores
            // nothing.
            bool has_clock = std::string(mode) == "no_trigger";
            unsigned state = has_clock ? 2 : 0;
            arm(get_configuration());
            EXPECT_EQ(run(5), (std::vector<unsigned>{0, state, state, state, state}));
            EXPECT_EQ(shift(node, get_instruction(2)), state);
            SAMPLES samples = read_samples(WIRES);
            EXPECT_FALSE(samples.is_wrapped);
            EXPECT_EQ(samples.last_address, has_clock ? DEPTH / 2 : 0);
            EXPECT_EQ(samples.trigger_address, 0U);
            EXPECT_EQ(run(1), std::vector<unsigned>{state});
        }
    }
}

TEST_F(AnalyzerTest, RepeatsRecordedSamples) {
    // The byte order mark must not become part of the first row. Three rows repeat through the
    // memory, so samples 5 and 56 both show the third one, as 5 % 3 and 56 % 3 are 2. Recorded
    // data are not bent to meet the trigger at 56.
    write("samples.txt", "\xEF\xBB\xBF"
                         "10000\n01000\n00111\n");
    set_node(3, "data = samples.txt\n");
    arm(get_configuration());
    run(6);
    SAMPLES samples = read_samples(WIRES);
    EXPECT_EQ(samples.words[0], "10000");
    EXPECT_EQ(samples.words[5], "00111");
    EXPECT_EQ(samples.words[56], "00111");
}

TEST_F(AnalyzerTest, FillsSegments) {
    // 64 samples make four segments of 16. An address within a segment has four bits, so the 7 in
    // front of the configuration takes four bits here and not six.
    set_node(6, "segment_size = 16\n");
    arm(get_bits(7, 4) +
        "1"
        "000"
        "1100000000" +
        get_conditions());
    run(6);
    shift(node, 2);
    // Bits 4 and 5 of the status hold the segment, 3 being the last of four.
    EXPECT_EQ(get_number(scan(node, 17), 4, 2), 3U);
    SAMPLES samples = read_samples(WIRES);
    // This instruction gives nine bits for each segment: a 0, then 8, the address of the trigger,
    // and 15, the last address. With seven samples after the trigger, 15 - 7 = 8, so the triggers
    // lie at samples 8, 24, 40 and 56.
    shift(node, 128);
    std::string marks = scan(node, 4 * 9);
    for (unsigned segment = 0; segment < 4; ++segment) {
        EXPECT_EQ(marks.substr(segment * 9, 9), "0" + get_bits(8, 4) + get_bits(15, 4));
        EXPECT_EQ(samples.words[segment * 16 + 8].substr(0, 4), "1010");
    }
}

TEST_F(AnalyzerTest, GivesGapBitsToThoseWhoAskForThem) {
    set_node(6);
    arm(get_configuration());
    run(6);
    // Only the length of the scan asks for the extra bit: 13 + 65 * 6 = 403 bits in place of 338.
    // Each word then ends in a 0.
    SAMPLES samples = read_samples(WIRES + 1);
    EXPECT_EQ(samples.words[3], get_bits(3, WIRES) + "0");
    EXPECT_EQ(samples.words[56].substr(0, 4), "1010");
}

TEST_F(AnalyzerTest, ChecksWhatWasRead) {
    set_node(6);
    shift(node, 256);
    // A node with the length register answers the first scan with zeros. One without it, as at the
    // end of this test, gives back the bits it was sent.
    EXPECT_EQ(scan(node, 32, get_bits(0x0D0C0B0A, 32)), std::string(32, '0'));
    arm(get_configuration());
    run(6);
    // The checksum starts from 0 with each read, whether all 338 bits are taken or the read stops
    // within the head. A bit that differs from the lowest bit of the sum mixes in 0x1021 after the
    // shift: two ones in a row give 0x1021, then 0x0810.
    for (size_t size : {13 + 65 * 5, 8, 3}) {
        shift(node, 16);
        unsigned expected = 0;
        for (char bit : scan(node, size)) {
            bool feedback = (bit == '1') != (expected & 1);
            expected = expected >> 1 ^ (feedback ? 0x1021 : 0);
        }
        shift(node, 512 | 2);
        EXPECT_EQ(get_number(scan(node, 16), 0, 16), expected) << size;
    }
    set_node(6, "length_register = no\n");
    shift(node, 256);
    EXPECT_EQ(scan(node, 32, get_bits(0x0D0C0B0A, 32)), get_bits(0x0D0C0B0A, 32));
}

TEST_F(AnalyzerTest, KeepsAPowerUpCaptureUntilTheReset) {
    for (unsigned v : {4U, 6U}) {
        auto get_power_up_status = [&] {
            unsigned captured = shift(node, 64);
            return v < 6 ? captured : get_number(scan(node, 17), 0, 4);
        };
        set_node(v, "power_up = running\n");
        // Instruction 64 looks at the power-up capture, and each look moves it on like any other
        // run: 7 first, then 4. The 8 marks the capture as one from power-up and stays until arm
        // resets the node.
        EXPECT_EQ(get_power_up_status(), 7U + 8U);
        EXPECT_EQ(run(1), std::vector<unsigned>{4 + 8});
        EXPECT_EQ(get_power_up_status(), 4U + 8U);
        EXPECT_TRUE(read_samples(WIRES).is_wrapped);
        arm(get_configuration());
        EXPECT_EQ(get_power_up_status(), 0U);
        EXPECT_EQ(run(2), (std::vector<unsigned>{0, 2}));
    }
}

TEST_F(AnalyzerTest, CombinesTheConfigurationWithItsBase) {
    // Set ahead of set_node, because get_configuration already depends on it.
    version = 3;
    std::string wanted = get_configuration();
    std::string base(wanted.size(), '1');
    std::string loaded;
    // The node works with base XOR loaded. The base is all ones, so the loaded bits have to be the
    // opposite of the wanted ones: 0 ^ 1 = 1 and 1 ^ 1 = 0.
    for (char bit : wanted)
        loaded += bit == '1' ? '0' : '1';
    set_node(3, "base = " + base + "\n");
    arm(loaded);
    run(6);
    EXPECT_EQ(read_samples(WIRES).words[56].substr(0, 4), "1010");
}

TEST_F(AnalyzerTest, ReportsStatesFlagsAndCounters) {
    set_node(6, "states = 3\nflags = 2\ncounters = 4, 8\n");
    arm(get_bits(7, 6) + "1"
                         "000"
                         "0101");
    run(3);
    shift(node, 2);
    // The 23 bits are the state (4), a bit that isn't checked, the field for the states (4), the
    // flags (2) and the counters of 4 and 8 bits, which start at 11 and 15. The first counter
    // stands at 3, the second still at 0.
    std::string record = scan(node, 4 + 1 + 4 + 2 + 12);
    EXPECT_EQ(record.substr(5, 4), "0100");
    EXPECT_EQ(record.substr(9, 2), "00");
    EXPECT_EQ(get_number(record, 11, 4), 3U);
    EXPECT_EQ(get_number(record, 15, 8), 0U);
}

// The second of two analyzers waits for the first.
class TwoAnalyzersTest : public AnalyzerTest {
protected:
    TwoAnalyzersTest() { set_clocks("cycles = 9\n", "cycles = 9\n"); }

    // Replaces the whole chain and opens both nodes again, since the handles belong to the former
    // one. The first text must end with a line break, because the section of the second node
    // follows it directly.
    void set_clocks(const std::string& first, const std::string& second) {
        const std::string keys = "[node]\ndepth = 64\nwires = 1\n";
        set_chain(keys + "instance = 1\n" + first + keys + "instance = 2\ntrigger_in = instance 1\n" +
                  second);
        source = open(0);
        listener = open(1);
    }

    void configure_both() {
        configure(source, "000");
        configure(listener, "010"); // while it is high
    }

    // Arm and run work on the member node, so this also decides which analyzer a later run looks
    // at; after configure_both it is the listener. The one level has the condition 000, which
    // leaves the trigger input as the only thing to wait for.
    void configure(int number, const char* trigger_in) {
        node = number;
        arm(get_bits(7, 6) + "1" + trigger_in + "1000000000" + "000");
    }

    int source;
    int listener;
};

// As each pass of a repeated run does.
TEST_F(TwoAnalyzersTest, AResetTriggersNobody) {
    configure_both();
    // In version 6 this is the reset, role 0. The listener has to stay in state 6, where it waits
    // for its trigger.
    shift(source, 1);
    EXPECT_EQ(run(4), (std::vector<unsigned>{0, 6, 6, 6}));
}

TEST_F(TwoAnalyzersTest, TheFirstMayStartWhileTheSecondPlays) {
    constexpr unsigned RUN = 2;
    constexpr unsigned COMPLETE = 4;
    for (int i = 0; i < 20; ++i) {
        configure_both();
        std::atomic<int> looks = 0;
        std::atomic<bool> has_triggered = false;
        auto end = std::async(std::launch::async, [&] {
            unsigned state = 0;
            // As long as the first hasn't finished, the looks don't count. After that the second
            // gets five more to reach its end, so that a missed trigger ends the loop with another
            // state and doesn't hang the test.
            for (int looks_after = 0; state != COMPLETE && looks_after < 5; looks_after += has_triggered) {
                state = shift(listener, RUN) & 7;
                ++looks;
            }
            return state;
        });
        // The second must be on its way before the first starts, or the trigger would come before
        // it waits for one.
        while (looks < 2)
            std::this_thread::yield();
        while ((shift(source, RUN) & 7) != COMPLETE)
            continue;
        has_triggered = true;
        EXPECT_EQ(end.get(), COMPLETE) << i;
    }
}

// As that of a serial bus: each run of the first ends, and triggers, within a pause.
TEST_F(TwoAnalyzersTest, TheSecondMayHaveAClockThatPauses) {
    // Both clocks cover the same time: 1000 cycles of 1 for the first, and nine of 1 with one of
    // 991 for the second, which is 1000 as well.
    set_clocks("cycles = 1000\ncycle_times = 1000*1\n", "cycles = 10\ncycle_times = 9*1 1*991\n");
    const auto play = [&](int number) {
        node = number;
        return run(4).back();
    };
    configure_both();
    EXPECT_EQ(play(source), 4U);
    EXPECT_EQ(play(listener), 6U) << "triggered before it began";
    configure_both();
    EXPECT_EQ(play(source), 4U);
    configure_both();
    // One look at each starts both runs, so this time the trigger of the first falls into the run
    // of the second.
    shift(source, 2);
    shift(listener, 2);
    EXPECT_EQ(play(source), 4U);
    EXPECT_EQ(play(listener), 4U);
}

// Where neither begins, both fill their memory and wait.
TEST_F(TwoAnalyzersTest, MayTriggerEachOther) {
    const std::string low = "100";
    const std::string high = "010";
    // An output is low until its analyzer triggers. One that waits for low can therefore begin and
    // then release one that waits for high; two that wait for high stay in state 6.
    const struct {
        std::string first;
        std::string second;
        unsigned state;
    } cases[] = {{low, high, 4}, {high, low, 4}, {low, low, 4}, {high, high, 6}};
    set_clocks("cycles = 9\ntrigger_in = instance 2\ntrigger_out_delay = 5\n",
               "cycles = 9\ntrigger_out_delay = 4\n");
    for (const auto& c : cases) {
        configure(source, c.first.c_str());
        configure(listener, c.second.c_str());
        unsigned states[2] = {};
        // The looks take turns, as each run may need the other to move on. Only the states after
        // the last round count.
        for (int look = 0; look < 20; ++look) {
            states[0] = shift(source, 2) & 7;
            states[1] = shift(listener, 2) & 7;
        }
        EXPECT_EQ(states[0], c.state) << c.first << ' ' << c.second;
        EXPECT_EQ(states[1], c.state) << c.first << ' ' << c.second;
    }
}

// Whoever wrote them: nothing may go wrong later, during a run.
TEST_F(AnalyzerTest, ChecksWhatBelongsToSignals) {
    const std::string signals = "cycles = 9\nwires = 6\nwire0 = 0 4 4\nwire5 = 8\n";
    // Leaves its brackets open; each case that uses it closes them, or fails to on purpose.
    const std::string program =
        "states = 2\nflags = 1\ncounters = 4\nprogram = machine2.6(state,state(branch(";
    // Nesting 100000 deep has to end in a refusal like any other wrong condition.
    std::string nested;
    for (int i = 0; i < 100000; ++i)
        nested += "logic0(";
    // The cycle times have to add up to the nine cycles: 1 + 8 does, 1 + 7 and 10 don't. The
    // conditions may use w0 to w4, the five data wires, though six wires are described.
    const struct {
        std::string keys;
        bool is_right;
    } cases[] = {
        {"", true},
        {"condition0 = out(anylogic(w0@3/2,cmp4.1.2(bus(w1,w2),const2.-1),count9(detect0)))", true},
        {"condition1 = out(logic0(route5.0,reduce2.3(shift2.3(bits0.3(bus(w4,w3,w2),var3)))))", true},
        {program + "if(logic6(level1)),do(anygoto,anytrigger0,anyset0,anystep0,store1))),have(counter0.4.0,"
                   "flag0.1))",
         true},
        {"cycles = 0", false},
        {"cycles = 99999999", false},
        {"depth = 1000000000", false}, // memory for the samples
        {"levels = 1000\ntrigger_width = 1000000", false},
        {"wires = 4", false}, // fewer than the data have
        {"wire1 = 4 5", false},
        {"wire1 = -1", false},
        {"trigger_wires = 0 6", false},
        {"storage_wires = 0 x", false},
        {"storage = 6", false},
        {"storage = 1\nstorage_condition0 = out(w0)", false}, // without inputs
        {"trigger_in = 6", false},
        {"cycle_times = 1*5 8*10", true},
        {"cycle_times = 1*5 7*10", false},
        {"cycle_times = 10*5", false},
        {"cycle_times = 9*", false},
        {"cycle_times = 0*5 9", false},
        {"cycle_times = 9*5 x", false},
        {"cycle_times = 9*9999999999999999999", false},
        {"condition0 = out(w5)", false},
        {"condition0 = out(w0", false},
        {"condition0 = out(w0)x", false},
        {"condition0 = out(w0,w1)", false},
        {"condition0 = out(bus(w0,w1))", false},
        {"condition0 = out(cmp4.0.2(w0,const2.1))", false},
        {"condition0 = out(w0@99999)", false},
        {"condition0 = out(count65(w0))", false},
        {"condition0 = out(const1)", false},
        {"condition0 = out(goto0)", false},
        {"condition0 = out(reduce0.0(var0))", false},
        {"condition0 = out(flag0.0)", false},
        {"condition0 = " + nested, false},
        {"states = 1", false},
        {"states = 1\nprogram = out(w0)", false},
        {program + "do(goto2))),have)", false},
        {program + "do(set1.0))),have)", false},
        {program + "do)),have(counter0.65.0))", false},
        {program + "do,do)),have)", false},
        {program + "do)))", false},
        {program + "if(level2),do)),have)", false},
    };
    for (const auto& c : cases) {
        set_chain("[node]\ndata_width = 5\nlevels = 2\n" + signals + c.keys + '\n');
        unsigned char count = 9;
        ASSERT_EQ(kep_hub_open("Bench : SIM0", "@1: ZK40", &hub), 0);
        EXPECT_EQ(kep_hub_get_number_of_nodes(hub, &count), 0);
        // A wrong key costs the device its node but not its place in the chain, so opening the hub
        // works either way and the count is 1 or 0. The 9 from before shows up if the count isn't
        // written.
        EXPECT_EQ(count, c.is_right) << c.keys;
        if (!c.is_right) continue;
        node = open();
        // What was accepted also has to get through a run, here with each configuration bit set.
        arm(std::string(400, '1'));
        run(3);
        read_samples(5);
    }
}

} // namespace
