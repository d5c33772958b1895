/*
 * Pins the logic element estimates for trigger expressions and for flow control programs. The
 * first fixture builds a tree of one node with free inputs below an output, so that the estimate
 * is the cost of that node alone, and compares it with known numbers. Small nodes are looked up in
 * tables with checked indices, larger ones go by formula, and many cases sit on either side of
 * that border. Internal errors are turned into exceptions, so that refused input can be tested
 * like a result. The second fixture parses program text into a tree and estimates that.
 */
#include <gtest/gtest.h>
#include <mvr_advanced_trigger_le_usage.h>
#include <zyl_msg.h>

#include <stdexcept>

namespace {

// Costs nothing and is as wide as a test needs.
class WideWire : public PLV_ADVANCED_TRIGGER_INPUT_WIRE {
public:
    // The width is fixed by the test, where the base class is only given a name and an index.
    explicit WideWire(int width)
        : PLV_ADVANCED_TRIGGER_INPUT_WIRE("wire", 0)
        , m_width(width) {}
    int get_output_width() const override { return m_width; }

private:
    int m_width;
};

// Takes over the node, gives it its inputs and its pipeline length, and hangs it below an output.
// The caller owns the whole tree through the returned root.
std::unique_ptr<PLV_ADVANCED_TRIGGER_OUTPUT> make_root(std::unique_ptr<PLV_ADVANCED_TRIGGER_BASE> node,
                                                       int delay, int input_count, int width) {
    for (int i = 0; i < input_count; ++i)
        node->append_input(std::make_unique<WideWire>(width));
    node->set_pipeline_length(delay);
    auto root = std::make_unique<PLV_ADVANCED_TRIGGER_OUTPUT>();
    root->append_input(std::move(node));
    return root;
}

class EstimatorTest : public testing::Test {
protected:
    // The handler belongs to the whole process, so the former one is kept and put back by the
    // destructor; otherwise later tests would throw as well. The lambda captures nothing, which
    // lets it serve as a plain function pointer.
    EstimatorTest() {
        former = msg_set_internal_error_handler(
            [](const char* text, const char*, const char*, int) { throw std::runtime_error(text); });
    }
    ~EstimatorTest() override { msg_set_internal_error_handler(former); }

    // Builds a node with a single input of the given width; the remaining arguments go to the
    // constructor of the node. The family is a plain number so that tests can also pass values
    // that the estimator has to refuse.
    template <class NODE, class... ARGUMENTS>
    int estimate(int family, int delay, int width, ARGUMENTS... arguments) {
        auto root = make_root(std::make_unique<NODE>(arguments...), delay, 1, width);
        return estimator.get_estimated_le_usage(root.get(), static_cast<MVR_DEVICE_FAMILY>(family));
    }

    // Mind the order: the helpers take the operation before the pipeline, while estimate() wants
    // it last, as an argument of the node.
    int compare_constant(int family, int code, int pipeline, int width) {
        return estimate<PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT>(family, pipeline, width, code);
    }

    int compare_variable(int family, int pipeline, int width) {
        return estimate<PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE>(family, pipeline, width, 0);
    }

    int match(int family, int pipeline, int width) {
        return estimate<PLV_ADVANCED_TRIGGER_MBPM>(family, pipeline, width, "");
    }

    int shift(int family, int operation, int delay, int width) {
        return estimate<PLV_ADVANCED_TRIGGER_SHIFT>(family, delay, width, operation, true, 1);
    }

    // The width here is that of the counter and goes to its constructor. The input is a single
    // bit.
    int count(int family, int delay, int width) {
        return estimate<PLV_ADVANCED_TRIGGER_EVENT_COUNTER>(family, delay, 1, width, 1, 0, true);
    }

    // The size of a logical node is its number of inputs, each one bit wide, so this cannot use
    // estimate(), which adds just one.
    int combine(int family, int operation, int delay, int inputs, bool configurable = false) {
        auto root = make_root(std::make_unique<PLV_ADVANCED_TRIGGER_LOGICAL>(operation, configurable), delay,
                              inputs, 1);
        return estimator.get_estimated_le_usage(root.get(), static_cast<MVR_DEVICE_FAMILY>(family));
    }

    // Returns the text of the internal error, or an empty string when the call went through. An
    // empty result therefore fails the comparison with an expected message.
    template <class CALL> std::string get_error(CALL call) {
        try {
            call();
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "";
    }

    MVR_ADVANCED_TRIGGER_LE_USAGE estimator;
    MSG_INTERNAL_ERROR_HANDLER former;
};

TEST_F(EstimatorTest, LogicalReductionAndBitwiseNodes) {
    // A single input needs no logic; the second one brings the first element.
    EXPECT_EQ(combine(0, 0, 0, 1), 0);
    EXPECT_EQ(combine(0, 0, 0, 2), 1);
    EXPECT_EQ(combine(0, 0, 0, 94), 32);
    EXPECT_EQ(combine(0, 0, 0, 100), 33);
    // Family 7 is accepted with 101 inputs, whereas RefusesBrokenNodes expects an error for the
    // same family with 5.
    EXPECT_EQ(combine(7, 6, 0, 101), 33);
    EXPECT_EQ(combine(0, 6, 2, 5, true), 3);
    EXPECT_EQ(combine(0, 0, 0, 10), 3);
    // The same ten inputs cost 3 in family 0 and 2 in family 1, and below the operation makes a
    // difference within one family.
    EXPECT_EQ(combine(1, 0, 0, 10), 2);
    EXPECT_EQ(combine(6, 0, 0, 8), 2);
    EXPECT_EQ(combine(6, 4, 0, 8), 3);
    EXPECT_EQ(combine(1, 0, 0, 100), 28);
    EXPECT_EQ(estimate<PLV_ADVANCED_TRIGGER_UNARY>(6, 0, 96, 0), 31);
    EXPECT_EQ(estimate<PLV_ADVANCED_TRIGGER_UNARY>(6, 0, 96, 4), 32);
    // The cost does not simply grow with the width: 68 bits take 23, but 69 bits take 20.
    EXPECT_EQ(estimate<PLV_ADVANCED_TRIGGER_UNARY>(6, 0, 68, 0), 23);
    EXPECT_EQ(estimate<PLV_ADVANCED_TRIGGER_UNARY>(6, 0, 69, 0), 20);
    // The cost goes by the bit. Operation 0 takes 3 for each at this delay, 8 * 3 = 24; operation
    // 9 takes 2, so 200 * 2 = 400 and 8 * 2 = 16.
    EXPECT_EQ(estimate<PLV_ADVANCED_TRIGGER_BITWISE>(0, 2, 8, 0), 24);
    EXPECT_EQ(estimate<PLV_ADVANCED_TRIGGER_BITWISE>(0, 1, 200, 9), 400);
    EXPECT_EQ(estimate<PLV_ADVANCED_TRIGGER_BITWISE>(0, 2, 8, 9), 16);
}

TEST_F(EstimatorTest, ComparisonsWithConstants) {
    const struct {
        // A row such as {0, 1, 0, 100, 168} reads: family 0, code 1, no pipeline, 100 bits, cost
        // 168. The formula takes over above 100 bits or 10 pipeline stages, and the result may
        // jump there: the same comparison with 101 bits costs 101. Past that border, family 7,
        // code 8 and a pipeline of -1 also get a number instead of an error.
        int family, code, pipeline, width, cost;
    } cases[] = {
        // measured
        {0, 0, 0, 1, 1},
        {6, 0, 0, 1, 2},
        {0, 1, 0, 100, 168},
        {3, 2, 1, 64, 66},
        {2, 2, 0, 8, 7},
        {1, 3, 7, 100, 113},
        {4, 0, 5, 100, 179},
        {0, 5, 0, 7, 8},
        {0, 5, 0, 100, 68},
        {6, 4, 10, 32, 29},
        // estimated
        {0, 0, 3, 48, 70},
        {6, 0, 3, 48, 121},
        {0, 0, 4, 100, 187},
        {4, 0, 4, 100, 163},
        {6, 0, 4, 100, 263},
        {0, 1, 5, 100, 196},
        {6, 1, 5, 100, 264},
        {0, 4, 2, 64, 44},
        {6, 4, 2, 64, 56},
        // by formula
        {0, 1, 0, 101, 101},
        {0, 0, 1, 101, 192},
        {0, 0, 1, 150, 285},
        {0, 0, 2, 101, 225},
        {0, 0, 5, 101, 274},
        {0, 0, 10, 101, 205},
        {0, 4, 0, 101, 74},
        {0, 5, 0, 1000, 721},
        {0, 4, 4, 101, 69},
        {0, 4, 6, 101, 71},
        {0, 0, 11, 1, 12},
        {0, 4, 11, 1, 12},
        {0, 0, 13, 1, 14},
        {0, 0, -1, 150, 292},
        {0, 4, -1, 150, 97},
        {7, 0, 3, 150, 285},
        {7, 6, 3, 50, 1},
        {0, 8, 3, 150, 1},
    };
    // The message names the case, since the loop gives every failure the same place in the source.
    for (const auto& test : cases)
        EXPECT_EQ(compare_constant(test.family, test.code, test.pipeline, test.width), test.cost)
            << "family " << test.family << ", code " << test.code << ", pipeline " << test.pipeline
            << ", width " << test.width;
}

// What the tables have in common holds for measured and estimated entries alike.
TEST_F(EstimatorTest, ComparisonTablesKeepTheirProperties) {
    // Walks through 6 codes, 11 pipeline lengths, 100 widths and 7 families, which is the range
    // below the formulas. A wrong entry that no single case above covers is likely to break one of
    // these relations.
    int largest = 0;
    int differences[7] = {};
    std::set<std::vector<int>> tables;
    for (int code = 0; code < 6; ++code) {
        for (int p = 0; p <= 10; ++p) {
            std::vector<int> table;
            for (int width = 1; width <= 100; ++width) {
                int cost[7];
                for (int family = 0; family < 7; ++family) {
                    cost[family] = compare_constant(family, code, p, width);
                    largest = std::max(largest, cost[family]);
                    // Counts for each family the widths at which codes 4 and 5 differ without a
                    // pipeline.
                    if (code == 5 && p == 0)
                        differences[family] += cost[family] != compare_constant(family, 4, 0, width);
                }
                // One table holds 100 * 7 = 700 costs for a code and pipeline length. The set
                // below keeps equal tables once.
                table.insert(table.end(), cost, cost + 7);
                // These are ASSERTs so that the first broken relation ends the test instead of
                // repeating itself for thousands of entries.
                ASSERT_EQ(cost[3], cost[0]);
                ASSERT_EQ(cost[5], cost[4]);
                ASSERT_TRUE(p == 0 || cost[1] == cost[2]);
                // From this pipeline length on, family 6 pays exactly one more for each further
                // stage: codes 0 to 3 at length 8 cost one more than at 7, codes 4 and 5 at length
                // 5 one more than at 4.
                int first_step = code < 4 ? 7 : 4;
                ASSERT_TRUE(p <= first_step || cost[6] == compare_constant(6, code, p - 1, width) + 1);
                // The comparison is subtracted as 0 or 1, so family 6 must equal family 0 from
                // length 6 for codes 0 to 3 and from length 4 for the other two.
                ASSERT_TRUE(p < first_step - (code < 4) || cost[6] == cost[0]);
            }
            tables.insert(table);
        }
    }
    EXPECT_EQ(largest, 264);
    // Of the 6 * 11 = 66 combinations, 34 have tables of their own; the others repeat one of them.
    EXPECT_EQ(tables.size(), 34U);
    EXPECT_EQ(std::vector<int>(differences, differences + 7), (std::vector<int>{7, 39, 39, 7, 7, 7, 0}));
}

// Longer pipelines are not steadily dearer: 101 bits cost 240 at length 2, 212 at 3, 276 at 4 and
// 218 at 6. An edit that smooths this out would change the estimates.
TEST_F(EstimatorTest, ComparisonsOfTwoValues) {
    const struct {
        int family, pipeline, width, cost;
    } cases[] = {
        {0, 0, 1, 6},     {5, 0, 98, 166},  {1, 7, 100, 118}, {0, 10, 100, 216}, {0, 8, 3, 24},
        {0, 3, 50, 104},  {4, 3, 50, 93},   {6, 3, 50, 129},  {6, 4, 100, 273},  {0, 0, 101, 210},
        {0, 2, 101, 240}, {0, 3, 101, 212}, {0, 4, 101, 276}, {0, 5, 101, 276},  {0, 6, 101, 218},
        {0, 7, 101, 219}, {0, 8, 101, 221}, {0, 11, 50, 120}, {0, 11, 1, 28},
    };
    for (const auto& test : cases)
        EXPECT_EQ(compare_variable(test.family, test.pipeline, test.width), test.cost)
            << "family " << test.family << ", pipeline " << test.pipeline << ", width " << test.width;
}

// A negative width costs nothing. A pipeline of -1 gets a number at 101 bits, although at 5 bits
// it is an error.
TEST_F(EstimatorTest, PatternMatches) {
    const struct {
        int family, pipeline, width, cost;
    } cases[] = {
        {0, 0, 8, 55},    {2, 1, 98, 127},  {6, 10, 100, 742}, {4, 3, 1, 8},
        {0, 0, 50, 335},  {0, 0, 101, 650}, {0, 2, 101, 748},  {0, 3, 101, 749},
        {0, 11, 50, 379}, {0, 11, 0, 9},    {0, -1, 101, 745}, {0, 0, -5, 0},
    };
    for (const auto& test : cases)
        EXPECT_EQ(match(test.family, test.pipeline, test.width), test.cost)
            << "family " << test.family << ", pipeline " << test.pipeline << ", width " << test.width;

    // The input is one bit wide here, so the size comes from the node's own two numbers.
    auto match_nodes = [&](int nodes, int incremental) {
        auto root = make_root(
            std::make_unique<PLV_ADVANCED_TRIGGER_IMBPM>("", std::vector<int>(), nodes, incremental), 0, 0,
            1);
        return estimator.get_estimated_le_usage(root.get(), MVR_DEVICE_FAMILY_0);
    };
    // Only the nodes that are not incremental count: 120 - 30 = 90 from the table, 150 - 20 = 130
    // by formula. With 10 - 20 nothing is left to match, and the cost is 0.
    EXPECT_EQ(match_nodes(120, 30), match(0, 0, 90));
    EXPECT_EQ(match_nodes(150, 20), match(0, 0, 130));
    EXPECT_EQ(match_nodes(10, 20), 0);
}

TEST_F(EstimatorTest, ShiftsAndCounters) {
    EXPECT_EQ(shift(0, 0, 0, 9), 52);
    EXPECT_EQ(shift(0, 0, 0, 48), 562);
    EXPECT_EQ(shift(1, 0, 0, 48), 294);
    EXPECT_EQ(shift(0, 1, 0, 64), 692);
    EXPECT_EQ(shift(2, 1, 0, 64), 370);
    EXPECT_EQ(shift(0, 0, 0, 101), 1407);
    EXPECT_EQ(shift(0, 1, 0, 101), 1307);
    // Operation 3 costs as much as operation 1 here, but with 100 bits it is refused as invalid.
    EXPECT_EQ(shift(0, 3, 0, 101), 1307);
    EXPECT_EQ(shift(0, 0, 0, 200), 2794);
    EXPECT_EQ(shift(0, 2, 0, 200), 2595);
    // Two stages of delay add one element for each bit and stage: 1407 + 2 * 101 = 1609.
    EXPECT_EQ(shift(0, 0, 2, 101), 1609);
    EXPECT_EQ(count(0, 0, 1), 0);
    EXPECT_EQ(count(6, 3, 99), 288);
    EXPECT_EQ(count(0, 0, 50), 143);
    EXPECT_EQ(count(6, 0, 100), 270);
    EXPECT_EQ(count(0, 0, 150), 400);
}

// Apart from the missing root, the nodes here have at most 100 bits or inputs, because larger ones
// go by formula, where several of these values pass.
TEST_F(EstimatorTest, RefusesBrokenNodes) {
    using std::string;
    EXPECT_EQ(get_error([&] { estimator.get_estimated_le_usage(nullptr, DEV_FAMILY_DEFAULT); }),
              "output != NULL");
    EXPECT_EQ(get_error([&] { combine(7, 0, 0, 5); }), "invalid family");
    EXPECT_EQ(get_error([&] { compare_constant(0, 8, 3, 50); }), "invalid operation");
    EXPECT_EQ(get_error([&] { compare_constant(0, 0, -1, 50); }), "pipeline out of range");
    // The width is checked even for code 6, which otherwise costs 1 without regard to a table.
    EXPECT_EQ(get_error([&] { compare_constant(0, 6, 0, 0); }), "width >= 1");
    EXPECT_EQ(get_error([&] { compare_constant(7, 0, 3, 50); }), "invalid family");
    EXPECT_EQ(get_error([&] { compare_variable(0, 0, 0); }), "width >= 1");
    EXPECT_EQ(get_error([&] { match(0, -1, 5); }), "pipeline out of range");
    EXPECT_EQ(get_error([&] { shift(0, 3, 0, 100); }), "invalid operation");
}

// This goes through the overload for the suite's own family numbers, which are mapped to the rows
// used above. Several numbers share a row and so a cost. One tree serves all calls, as estimating
// leaves it unchanged.
TEST_F(EstimatorTest, FamiliesOfTheSuiteShareRows) {
    auto root = make_root(std::make_unique<PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT>(0), 0, 1, 64);
    auto get = [&](int family) {
        return estimator.get_estimated_le_usage(root.get(), static_cast<DEV_FAMILY_ENUM>(family));
    };
    for (int family : {6, 46, 47})
        EXPECT_EQ(get(family), 69);
    for (int family : {11, 45, 56, 52, 15, 14})
        EXPECT_EQ(get(family), 65);
    EXPECT_EQ(get(51), 68);
    for (int family : {0, 1, 100})
        EXPECT_EQ(get(family), 80);
}

class FlowEstimatorTest : public testing::Test {
protected:
    // The factory gets the addresses of the maps, so a test can still add counters and flags
    // afterwards, as long as it does so before parsing.
    FlowEstimatorTest() {
        conditions.insert_table_entry("condition1", 1, 0);
        factory.set_condition_name_map(&conditions);
        factory.set_counter_name_map(&counters);
        factory.set_flag_name_map(&flags);
        factory.set_post_fill_count_width(7);
    }

    // The mask has to be the same in both places: the factory needs it before it parses, the
    // estimator when it counts. The root taken is that of the latest text.
    int estimate(const char* text, int mask) {
        factory.set_runtime_configurable_option(mask);
        EXPECT_TRUE(PLV_FLOW_CONTROL_UTILITY::create_expression_tree(text, &factory, false, false, 1));
        return estimator.get_flow_control_estimated_le_usage(factory.get_root(), mask, DEV_FAMILY_DEFAULT);
    }

    // Declared before the factory, which points to them, and therefore destroyed after it.
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP conditions, counters, flags;
    PLV_FLOW_CONTROL_FACTORY factory;
    MVR_ADVANCED_TRIGGER_LE_USAGE estimator;
};

TEST_F(FlowEstimatorTest, CountsStatesAndBranches) {
    // Three states with two choices each. The jumps to B and C name states that are defined only
    // later in the text.
    const char* text = "state A: if (condition1) goto B; else if (condition1) goto C;"
                       "state B: if (condition1) goto B; else if (condition1) goto C;"
                       "state C: if (condition1) goto B; else if (condition1) goto C;";
    EXPECT_EQ(estimate(text, 0), 22);
    // Seven for each choice, and four more for each of the six transitions.
    EXPECT_EQ(estimate(text, 1), 4 + 7 * 3 + 3 * 7 + 6 * 4);
    // A state without any action is accepted and still has its share in the cost.
    EXPECT_EQ(estimate("state A: state B: trigger;", 0), 3 + 3 * 2 + 3 + 3);
    // No program costs nothing, whereas the estimate of an expression reports an internal error
    // for a null root.
    EXPECT_EQ(estimator.get_flow_control_estimated_le_usage(nullptr, 63, DEV_FAMILY_DEFAULT), 0);
}

TEST_F(FlowEstimatorTest, CountsResourcesAndActions) {
    // The names must be known before the text that uses them is parsed.
    counters.insert_table_entry("c1", 8, 0);
    flags.insert_table_entry("f1", 1, 0);
    const char* text = "state A: trigger 5; increment c1; set f1;";
    // Counter 16, flag 2, body 3, machine 2 + 3.
    EXPECT_EQ(estimate(text, 0), 26);
    // Seven bits of post-fill count; a counter action 3, a flag action 1, and both in each of the two
    // choices.
    EXPECT_EQ(estimate(text, 2 + 16 + 32), 26 + 7 + 3 + 1 + 2 * (3 + 1));
}

} // namespace
