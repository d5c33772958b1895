/*
 * Compiles trigger flow programs from text into an expression tree and checks the tree, the
 * reported errors, and the checksum text and bitstream made from it. The fixture fills tables of
 * conditions, counters and flags, and compile() hands their addresses to a new factory, which
 * returns holding either a root or an error. Tests that change the tables do so between
 * compilations, because the next compile() reads the same members again.
 */
#include <gtest/gtest.h>
#include <kep_plv.h>

namespace {

class FlowControlTest : public testing::Test {
protected:
    FlowControlTest() {
        for (const char* name : {"condition1", "condition2"})
            conditions.insert_table_entry(name, 1, 0);
        // The second argument is the width in bits. Four bits end at 15, so "c1 == 16" is an error
        // below, while the eight bits of c2 still take 255.
        counters.insert_table_entry("c1", 4, 3);
        counters.insert_table_entry("c2", 8, 0);
        flags.insert_table_entry("f1", 1, 1);
    }

    // Returns the factory even when the text is refused, so that callers can ask it for the error.
    // The result, the root and the message have to agree: either a root and no message, or a
    // message and no root.
    std::unique_ptr<PLV_FLOW_CONTROL_FACTORY> compile(const std::string& text, int mask = 15,
                                                      bool segmented = false, bool store = false) {
        auto factory = std::make_unique<PLV_FLOW_CONTROL_FACTORY>();
        factory->set_condition_name_map(&conditions);
        factory->set_counter_name_map(&counters);
        factory->set_flag_name_map(&flags);
        factory->set_state_name_map(&states);
        factory->set_instance_name("instance");
        factory->set_trigger_name(nullptr);
        // Seven bits count to 127, which is why "trigger 100" compiles and "trigger 128" does not.
        factory->set_post_fill_count_width(7);
        factory->set_runtime_configurable_option(mask);
        factory->set_storage_qualifier_mode(store);
        bool is_valid = PLV_FLOW_CONTROL_UTILITY::create_expression_tree(text.c_str(), factory.get(),
                                                                         segmented, false, 1);
        EXPECT_EQ(is_valid, factory->get_root() != nullptr);
        EXPECT_EQ(is_valid, factory->get_first_error_msg(nullptr) == nullptr);
        return factory;
    }

    // For each state the number of inputs of its branches: 2 with a condition, 1 without.
    std::string get_branches(const std::string& text) {
        auto factory = compile(text);
        if (!factory->get_root()) return "error";
        std::string result;
        for (int i = 0; i < factory->get_root()->get_state_count(); ++i) {
            auto body = factory->get_root()->get_input_connection_at(i);
            // The blank goes before each state but the first, so an empty state still shows: "1 "
            // is a state with one unconditional branch followed by a state without branches.
            if (i) result += ' ';
            for (int k = 0; k < body->get_input_count(); ++k)
                result += std::to_string(body->get_input_connection_at(k)->get_input_count());
        }
        return result;
    }

    static std::string get_checksum_text(PLV_FLOW_CONTROL_FACTORY& factory, bool power_up) {
        // Starts with a text of its own to show that the generator replaces it, even by "" when
        // there is no root.
        std::string text = "old";
        PLV_FLOW_CONTROL_CRC_GENERATOR().create_flow_control_crc_str(factory.get_root(), &text, power_up);
        return text;
    }

    static std::string get_bits(PLV_FLOW_CONTROL_FACTORY& factory) {
        std::string bits;
        PLV_FLOW_CONTROL_BITSTREAM_GENERATOR().create_flow_control_bitstream(&factory, &bits);
        return bits;
    }

    // The states table starts empty; compiling enters the names of the program's states.
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP conditions, counters, flags, states;
};

TEST_F(FlowControlTest, GivesEachStateItsBranches) {
    // An if, else if, else chain gives "221": two branches with a condition and a last one
    // without. A statement behind an if becomes a further branch, hence "21" for "if (condition1)
    // goto A; goto A;". A program without a state label counts as one state, and a state name may
    // contain a blank.
    const std::pair<const char*, const char*> cases[] = {
        {"trigger;", "1"},
        {"state ST1:\r\ntrigger;\r\n\r\nSTATE ST2 :", "1 "},
        {"state A: if (condition1) goto B; state B: if (condition1) trigger; else goto A;", "2 21"},
        {"state A: if (condition1) begin clear c1; goto B; end else if (c1 == 5 || !f1) goto A; else trigger;"
         "state B: increment c1;",
         "221 1"},
        {"state A: if (condition1) goto A; goto A;", "21"},
        {"state A: begin if (condition1) begin if (condition2) trigger; end end", "22"},
        {"state first one: if ((condition1 && c2 >= 255)) goto first one;", "2"},
    };
    for (auto [text, branches] : cases)
        EXPECT_EQ(get_branches(text), branches) << text;
}

TEST_F(FlowControlTest, StatementsInARowAllHappen) {
    auto factory = compile("state A: if (condition1) goto B; set f1; goto A; state B: trigger;");
    auto body = factory->get_root()->get_input_connection_at(0);
    // A conditional branch has its actions at input 1, behind the condition; the unconditional one
    // has them at input 0.
    auto taken = body->get_input_connection_at(0)->get_input_connection_at(1);
    auto otherwise = body->get_input_connection_at(1)->get_input_connection_at(0);
    // Three statements apply when condition1 holds, but two actions are expected with goto B
    // first, so the later goto A must not add a second transition. The other branch gets set f1
    // and then goto A.
    ASSERT_EQ(taken->get_input_count(), 2);
    ASSERT_EQ(otherwise->get_input_count(), 2);
    auto get_target = [](PLV_ADVANCED_TRIGGER_BASE* node) {
        // The cast to a reference throws if the node is another kind of action, so a wrong order
        // can't pass unnoticed.
        return dynamic_cast<PLV_FLOW_CONTROL_ACTION_TRANSITION&>(*node).get_state();
    };
    EXPECT_EQ(get_target(taken->get_input_connection_at(0)), 1);
    EXPECT_EQ(get_target(otherwise->get_input_connection_at(1)), 0);
}

TEST_F(FlowControlTest, ReportsTheFirstErrorAndItsLine) {
    const std::pair<const char*, int> cases[] = {
        {"", 1},
        {"state A:\n trigger", 2},
        {"state A:\n trigger;\n goto B;\n", 3},
        {"state A:\ntrigger;\nstate B:\nstate A:\n", 4},
        {"state A:\nif (c1 == 16) trigger;", 2},
        {"state A:\nif (c1) trigger;", 2},
        {"state A:\nif (condition3) trigger;", 2},
        {"state A:\nif (condition1 trigger;", 2},
        {"state A:\nincrement f1;", 2},
        {"state A:\ntrigger 128;", 2},
        {"state A:\nsegment_trigger;", 2},
        {"state A:\nstart_store;", 2},
        {"state A:\nbegin\ntrigger;", 3},
        {"state A:\ntrigger\n\nstate B:", 2},
        {"state A:\nbegin trigger;\n\nstate B:", 2},
        {"state A:\nif (condition1)\n\n", 2},
        {"trigger;\nstate A: trigger;", 2},
        // A state that ends too early, and not the one behind it.
        {"state A:\nif (\n\nstate B:", 2},
        {"state A:\nif (condition1 &&\nstate B:", 2},
        {"state A:\nif (c1 <\nstate B:", 2},
        {"state A:\ngoto\nstate B:", 2},
        {"state A:\nset\nstate B:", 2},
    };
    for (auto [text, expected] : cases) {
        // No line has the number 0, so a message that leaves the line unset fails the comparison.
        int line = 0;
        EXPECT_TRUE(compile(text)->get_first_error_msg(&line)) << text;
        EXPECT_EQ(line, expected) << text;
    }
}

TEST_F(FlowControlTest, TellsOfConditionsWhereASignalIsNamed) {
    for (const char* text : {"state A: if (walk) trigger;", "state A: if (light == 1) trigger;"})
        EXPECT_TRUE(std::string(compile(text)->get_first_error_msg(nullptr))
                        .ends_with("Programs ask for conditions, not for signals: condition1, condition2"))
            << text;
}

TEST_F(FlowControlTest, UsesEveryNameWithoutItsSymbols) {
    for (char c = ' '; c <= '~'; ++c) {
        const std::string name = std::string("a") + c + "b";
        conditions.clear_table();
        conditions.insert_table_entry(name.c_str(), 1, 0);
        const bool has_symbol = PLV_FLOW_SYMBOLS.find(c) != std::string_view::npos;
        // Unequal truth values mean that exactly one holds: the name compiles, or its middle
        // character is one of the symbols.
        EXPECT_NE(compile("if (" + name + ") trigger;")->get_root() != nullptr, has_symbol) << name;
    }
}

TEST_F(FlowControlTest, SurvivesHostileTexts) {
    std::string ifs = "state A:";
    // None of these ifs leaves the state, so each one splits the paths before it in two. Spelled
    // out as branches, 64 of them would need 2^64, so the compiler has to give up early.
    for (int i = 0; i < 64; ++i)
        ifs += "if (condition1) set f1;";
    std::string blocks;
    // Nesting this deep would exhaust the stack of a parser that descends without a limit. The
    // text is incomplete anyway; what counts is that compile() returns.
    for (int i = 0; i < 100000; ++i)
        blocks += "begin ";
    EXPECT_FALSE(compile(ifs)->get_root());
    EXPECT_FALSE(compile(blocks)->get_root());
    EXPECT_FALSE(compile("if (" + std::string(100000, '('))->get_root());
    // The program doesn't use c3, yet its width alone must make the compilation fail.
    counters.insert_table_entry("c3", 2000000000, 0);
    EXPECT_FALSE(compile("trigger;")->get_root());
}

TEST_F(FlowControlTest, KeepsCopiesOfItsResources) {
    auto factory = compile("state A: if (c2 < 7) trigger 100; state B: stop_store;", 63, true, true);
    ASSERT_EQ(states.get_name_count(), 2);
    EXPECT_STREQ(states.get_name_at(1), "B");
    // From here on the machine can answer only from its own copies, so the names of the states
    // have to be checked before.
    for (auto* map : {&conditions, &counters, &flags, &states})
        map->clear_table();

    PLV_FLOW_CONTROL_STATE_MACHINE* machine = factory->get_root();
    EXPECT_EQ(machine->get_counter_resource_count(), 2);
    EXPECT_EQ(machine->get_flag_resource_count(), 1);
    EXPECT_EQ(machine->get_post_fill_count_width(), 7);
    // Inputs 0 and 1 are the two states; the resources follow as input 2, with the counters c1 and
    // c2 and the flag f1.
    PLV_ADVANCED_TRIGGER_BASE* resources = machine->get_input_connection_at(2);
    ASSERT_EQ(resources->get_input_count(), 3);
    EXPECT_STREQ(resources->get_input_connection_at(1)->get_name(), "c2");
    EXPECT_EQ(resources->get_input_connection_at(1)->get_output_width(), 8);
}

TEST_F(FlowControlTest, ChecksumTextFollowsTheMask) {
    struct {
        int mask;
        const char* text;
        const char* other;
    } cases[] = {
        {PLV_CONFIG_STATE_TRANSITION, "state A: goto A; state B:", "state A: goto B; state B:"},
        {PLV_CONFIG_NUMERICAL_VALUE, "if (c1 == 5) trigger 9;", "if (c1 == 6) trigger 8;"},
        {PLV_CONFIG_LOGICAL_OPERATOR, "if (condition1 && f1) trigger;", "if (condition1 || f1) trigger;"},
        {PLV_CONFIG_COMPARISON_OPERATOR, "if (c1 == 5) trigger;", "if (c1 < 5) trigger;"},
        {PLV_CONFIG_COUNTER_ACTION, "increment c1;", "clear c1;"},
        {PLV_CONFIG_FLAG_ACTION, "set f1;", "reset f1;"},
    };
    for (const auto& test : cases) {
        // Each pair of programs differs in one kind of detail. 63 has its six lowest bits set, so
        // subtracting one option leaves the other five, as in 63 - 4 = 59. With its own option
        // alone, the difference must vanish from the checksum text and show in the bitstream; with
        // the others it is the reverse.
        for (int mask : {test.mask, 63 - test.mask}) {
            auto factory = compile(test.text, mask);
            auto other = compile(test.other, mask);
            bool is_equal = mask == test.mask;
            EXPECT_EQ(get_checksum_text(*factory, false) == get_checksum_text(*other, false), is_equal)
                << test.text << " with " << mask;
            // The text for power-up has to tell the programs apart whatever the mask is.
            EXPECT_NE(get_checksum_text(*factory, true), get_checksum_text(*other, true)) << test.text;
            EXPECT_EQ(get_bits(*factory).size(), get_bits(*other).size()) << test.text;
            EXPECT_EQ(get_bits(*factory) != get_bits(*other), is_equal) << test.text;
        }
    }
}

TEST_F(FlowControlTest, ChecksumTextIgnoresNames) {
    auto factory = compile("state A: if (c1 == 1) goto A;");
    std::string before = get_checksum_text(*factory, true);
    // The entries come back in the same order with the same numbers, so nothing but the names of
    // the counter and the state differs.
    counters.clear_table();
    counters.insert_table_entry("renamed", 4, 3);
    counters.insert_table_entry("c2", 8, 0);
    auto renamed = compile("state ST1:\nif (renamed == 1) goto ST1;");
    EXPECT_EQ(get_checksum_text(*renamed, true), before);
    EXPECT_EQ(get_checksum_text(*compile("nonsense"), true), "");
}

} // namespace
