/*
 * Checks the compiler for trigger expressions from text to tree, and what is derived from the
 * tree: checksum text, bitstream, latency and a Verilog module. Most tests go through compile,
 * which fills a factory using the fixture's name map; a refused text leaves the factory without a
 * root. The helpers turn trees, checksums and bits into strings, so that a case is one text next
 * to its expected result. Some tests change the name map on the way, which affects the texts
 * compiled after that.
 */
#include <gtest/gtest.h>
#include <kep_plv.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

// Indexed by get_node_type, so the order has to follow the node kinds' numbers.
const char* const KIND_NAMES[] = {"logic", "reduce", "bits", "cc",   "shift", "out", "wire",
                                  "const", "var",    "bus",  "mbpm", "imbpm", "vc",  "ec"};

// Kind, name, output width and inputs of a node, as a caller sees them.
std::string describe(const PLV_ADVANCED_TRIGGER_BASE* node) {
    // Parts at their default are left out: an empty name, a width of 1 and a delay of 0. Thus
    // "wire a@2" is one bit wide with a delay of 2, and "var 2:2" is the value 2 in two bits.
    std::string text = KIND_NAMES[node->get_node_type()];
    if (*node->get_name()) text += std::string(" ") + node->get_name();
    if (auto value = dynamic_cast<const PLV_ADVANCED_TRIGGER_INPUT_VALUE*>(node))
        text += ' ' + std::to_string(value->get_value());
    if (node->get_output_width() != 1) text += ':' + std::to_string(node->get_output_width());
    if (node->get_delay()) text += '@' + std::to_string(node->get_delay());
    if (node->get_input_count() == 0) return text;
    text += '(';
    for (int i = 0; i < node->get_input_count(); ++i) {
        const PLV_ADVANCED_TRIGGER_BASE* input = node->get_input_connection_at(i);
        // The link back to the parent is checked at each level, as the text alone would not show a
        // wrong one.
        EXPECT_EQ(input->get_output_connection(), node);
        text += (i ? "," : "") + describe(input);
    }
    return text + ')';
}

// 70 bits, more than a number has.
std::string get_wide_bus() {
    // 'a' is the top bit and the 69 others are 'b', so only two names are needed.
    std::string text = "{'a'";
    for (int i = 1; i < 70; ++i)
        text += ",'b'";
    return text + '}';
}

class ExpressionTest : public testing::Test {
protected:
    ExpressionTest() {
        int index = 0;
        for (const char* name : {"a", "b", "c", "d", "it's", "x\\y"})
            names.insert_table_entry(name, index++);
        // A second name for index 0; trees keep the name that was written.
        names.insert_table_entry("alias of a", 0);
        names.set_num_trigger_nodes(8);
        names.set_num_incremental_trigger_nodes(2);
    }

    std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> compile(const std::string& text, bool mark_used = false) {
        auto factory = std::make_unique<PLV_ADVANCED_TRIGGER_FACTORY>();
        factory->set_name_map(&names);
        bool is_valid =
            PLV_ADVANCED_TRIGGER_UTILITY::create_expression_tree(text.c_str(), factory.get(), mark_used);
        // The result and the root must agree, so the tests can look at the root alone.
        EXPECT_EQ(is_valid, factory->get_root() != nullptr);
        return factory;
    }

    std::string get_tree(const std::string& text) {
        auto factory = compile(text);
        // The root only wraps the expression, so the description starts at its first input.
        return factory->get_root() ? describe(factory->get_root()->get_input_connection_at(0)) : "";
    }

    std::string get_checksum_text(const std::string& text, bool power_up) {
        auto factory = compile(text);
        // Filled beforehand to show that the text is replaced, even when there is no root and the
        // result is empty.
        std::string checksum = "old";
        PLV_ADVANCED_TRIGGER_CRC_GENERATOR().create_advanced_trigger_crc(factory->get_root(), &checksum,
                                                                         power_up);
        return checksum;
    }

    std::string get_bits(const std::string& text) {
        auto factory = compile(text);
        std::string bits;
        PLV_ADVANCED_TRIGGER_BITSTREAM_GENERATOR().create_advanced_trigger_bitstream(factory.get(), &bits);
        return bits;
    }

    PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP names;
};

TEST_F(ExpressionTest, GivesTheTreeOfItsText) {
    // Braces list the highest bit first, while a bus has the lowest as its first input: {'a','b'}
    // gives (wire b,wire a). The inputs of mbpm keep their written order. A chain of || becomes
    // one node with many inputs, but a chain of & nests. Numbers take the width of the other side,
    // as 6 does in three bits next to {'a','b','c'}; between two numbers the larger one decides,
    // so 5 gets four bits next to 9.
    const std::pair<const char*, const char*> cases[] = {
        {"'a'", "wire a"},
        {"'it\\'s' && 'x\\\\y'", "logic(wire it's,wire x\\y)"},
        {"'and_0':(and('a','b'))", "logic and_0(wire a,wire b)"},
        {"'a' || 'b' && !'c' || 'd'", "logic(wire a,logic(wire b,logic(wire c)),wire d)"},
        {"compare('a',>,'b',cc,uc)", "cc(wire a,wire b)"},
        {"compare({'a','b'},TRUE,variable(2),vc,sc)", "vc(bus:2(wire b,wire a),var 2:2)"},
        {"('a'@2)", "wire a@2"},
        {"('eld':(mbpm('RX',{'a','b'})))#3", "mbpm eld@3(wire a,wire b)"},
        {"mbpm('R01',{'a','bus':({'b','c'})})", "mbpm(wire a,bus bus:2(wire c,wire b))"},
        {"(&{'a','b'})", "reduce(bus:2(wire b,wire a))"},
        {"{'a','b'} & {'c','d'} & 1 == 2", ""}, // the comparison binds first and is one bit wide
        {"({'a','b'} & {'c','d'} & 1) == 2",
         "cc(bits:2(bits:2(bus:2(wire b,wire a),bus:2(wire d,wire c)),const 1:2),const 2:2)"},
        {"shift(rotate,left,1,{'a','b','c'}) != constant(-4)",
         "cc(shift:3(bus:3(wire c,wire b,wire a)),const -4:3)"},
        {"shift(logical,right,1,6) == {'a','b','c'}", "cc(shift:3(const 6:3),bus:3(wire c,wire b,wire a))"},
        {"(~5) < 9", "cc(bits:4(const 5:4),const 9:4)"},
        {"ec(8,200,c,1,'a')", "ec(wire a)"},
        {"imbpm()", "imbpm"},
        {"or(imbpm('1X',{'a','c'}),0,'alias of a')", "logic(imbpm,const 0,wire alias of a)"},
        {"(mbpm('R',{'a'}) && variable(1)) || (('bus':({'b','c'}) == variable(b10)) && variable(0))",
         "logic(logic(mbpm(wire a),var 1),logic(cc(bus bus:2(wire c,wire b),var 2:2),var 0))"},
    };
    for (auto [text, tree] : cases)
        EXPECT_EQ(get_tree(text), tree) << text;
}

TEST_F(ExpressionTest, RefusesWhatCannotBeBuilt) {
    // Two bits hold 0 to 3, or down to -2 with a sign, so both 4 and -3 are refused. In the same
    // way ec(2,4,...) asks for the value 4 in two bits.
    const char* const cases[] = {
        "",
        "  ",
        "'a",
        "'e'",
        "a",
        "('a'",
        "'a' 'b'",
        "'a' &&",
        "{'a','b'}",            // two bits as the result
        "and({'a','b'})",       // two bits where one is needed
        "{'a','b'} == {'c'}",   // widths differ
        "{'a','b'} == 4",       // the number is too wide
        "{'a','b'} == -3",      //
        "{'a',2} == 1",         // no width inside a bus
        "mbpm('RR',{'a'})",     // one character too many
        "mbpm('Z',{'a'})",      //
        "imbpm('1',{'a','b'})", //
        "ec(2,4,c,1,'a')",      // the value is too wide
        "ec(0,0,c,1,'a')",      //
        "shift(logical,up,1,'a')",
        "compare('a',=,'b',cc,uc)",
        "'a'#99999999999",
        "nand('a','b')",
    };
    for (const char* text : cases)
        EXPECT_FALSE(compile(text)->get_root()) << text;
}

TEST_F(ExpressionTest, SurvivesHostileTexts) {
    // Size alone is no reason to refuse a text, but depth is. The brackets, the negations and the
    // & chain each nest 100000 levels, whereas the 20001 operands of || are inputs of a single
    // node.
    std::string deep(100000, '(');
    std::string chain = "{'a'}";
    for (int i = 0; i < 100000; ++i)
        chain += "&{'a'}";
    std::string many = "'a'";
    for (int i = 0; i < 20000; ++i)
        many += "||'a'";
    EXPECT_FALSE(compile(deep)->get_root());
    EXPECT_FALSE(compile(std::string(100000, '!') + "'a'")->get_root());
    EXPECT_FALSE(compile(chain)->get_root());
    EXPECT_TRUE(compile(many)->get_root());

    std::string detectors = "imbpm()"; // each has a code for every node
    for (int i = 0; i < 100; ++i)
        detectors += "&&imbpm()";
    EXPECT_TRUE(compile(detectors)->get_root());
    // 101 detectors with codes for 1048576 nodes each would make over 100 million codes, so the
    // text that was fine with 8 nodes is now refused.
    names.set_num_trigger_nodes(1 << 20);
    EXPECT_FALSE(compile(detectors)->get_root());
}

TEST_F(ExpressionTest, MarksThePortsOfAValidText) {
    // 'e' is unknown, so the text is refused and 'b' stays unmarked as well; the next text is
    // valid but does not ask for marks.
    compile("'b' && 'e'", true);
    compile("'b'", false);
    EXPECT_FALSE(names.is_port_used(1));
    compile("'b' && imbpm('1',{'d'})", true);
    EXPECT_TRUE(names.is_port_used(1));
    EXPECT_TRUE(names.is_port_used(3));
    EXPECT_FALSE(names.all_signals_used());
    // Marks add up over several texts: 'b' and 'd' came from the one before, and these four
    // complete the six ports. The alias needs no mark of its own, as it shares the index of 'a'.
    compile("and('a','c','it\\'s','x\\\\y')", true);
    EXPECT_TRUE(names.all_signals_used());
    names.clear_used_flags();
    EXPECT_FALSE(names.is_port_used(1));
}

TEST_F(ExpressionTest, ChecksumTextIgnoresWhatCanChangeOnTheDevice) {
    // The texts of a pair differ in what can be loaded later, such as patterns, variable values,
    // shift amounts or a comparison that is not fixed. The label in the first pair does not count
    // either. An imbpm has a code for each trigger node, so even its list of inputs may differ.
    const std::pair<const char*, const char*> cases[] = {
        {"mbpm('RX',{'a','b'})", "'label':(mbpm('0E',{'a','b'}))"},
        {"imbpm('1',{'a'})", "imbpm('0X',{'b','c'})"},
        {"{'a','b'} == variable(1)", "{'a','b'} == variable(b10)"},
        {"compare({'a','b'},<,1,vc,uc)", "compare({'a','b'},!=,1,vc,uc)"},
        {"(|shift(rotate,left,1,{'a','b'}))", "(|shift(rotate,right,2,{'a','b'}))"},
        {"ec(4,3,c,1,'a')", "ec(4,15,s,0,'a')"},
    };
    for (auto [text, other] : cases) {
        // Without the power-up values the pair looks the same; with them it differs.
        EXPECT_EQ(get_checksum_text(text, false), get_checksum_text(other, false)) << text;
        EXPECT_NE(get_checksum_text(text, true), get_checksum_text(other, true)) << text;
        EXPECT_NE(get_bits(text), get_bits(other)) << text;
        // Equal length matters as much as different content: the bits of one text must fit the
        // logic built for the other.
        EXPECT_EQ(get_bits(text).size(), get_bits(other).size()) << text;
    }
}

TEST_F(ExpressionTest, ChecksumTextShowsWhatIsBuiltIn) {
    const char* const texts[] = {
        "'a'",
        "'b'",
        "'a'@1",
        "'a'#1",
        "and('a','b')",
        "or('a','b')",
        "{'a','b'} == 1",
        "{'a','b'} == 2",
        "{'a','b'} != 2",
        "compare({'a','b'},==,2,cc,sc)",
        "compare({'a','b'},==,2,vc,uc)",
        "{'a','b'} == variable(2)",
        "ec(4,3,c,1,'a')",
        "ec(5,3,c,1,'a')",
        "(|shift(rotate,left,1,{'a','b'}))",
        "(|shift(logical,left,1,{'a','b'}))",
        "mbpm('XX',{'a','b'})",
        "mbpm('X',{'a'})",
        "imbpm()",
    };
    // The set drops duplicates, so its size equals the number of texts only if no two checksums
    // are the same. An empty entry would mean that a text had been refused.
    std::set<std::string> checksums;
    for (const char* text : texts)
        checksums.insert(get_checksum_text(text, false));
    EXPECT_EQ(checksums.size(), std::size(texts));
    EXPECT_EQ(checksums.count(""), 0U);

    const auto compare_wide = [&](const char* value) {
        return get_checksum_text(get_wide_bus() + " == " + value, false);
    };
    // Both values have 64 ones in their low bits. In 70 bits the first continues with six zeros
    // and -1 with six ones, so cutting at 64 bits would make them equal.
    EXPECT_NE(compare_wide("18446744073709551615"), compare_wide("-1")) << "only the sign goes on";

    std::string before = get_checksum_text("imbpm()", false);
    names.set_num_trigger_nodes(9);
    // One more trigger node changes the checksum even though the text is the same, because imbpm
    // covers all the nodes.
    EXPECT_NE(get_checksum_text("imbpm()", false), before);
    EXPECT_EQ(get_checksum_text("no condition", true), "");
}

TEST_F(ExpressionTest, BitsAreTheValuesLeastSignificantFirst) {
    // Three bits for each character, in the order of the pattern: 1 is 010, R is 011, 0 is 100, F
    // is 101, E is 111 and X is 000.
    EXPECT_EQ(get_bits("mbpm('1R0FEX',{'a','b','c','d','a','b'})"), "010011100101111000");
    // Here the place follows the port index and not the written order: 'a' is node 0 with 010 for
    // its 1, and 'c' is node 2 with 011 for its R. The other six of the 8 nodes get 000, which
    // makes 24 bits.
    EXPECT_EQ(get_bits("imbpm('R1',{'c','a'})"), "010000011000000000000000");
    // -2 is 110 in three bits, and the lowest bit comes first.
    EXPECT_EQ(get_bits("{'a','b','c'} == variable(-2)"), "011");
    // Fixed logic has nothing to load.
    EXPECT_EQ(get_bits("'a' && 'b'"), "");
    // Bits 64 to 69 have to repeat the sign: the second value is 63 zeros and then seven ones,
    // while the same magnitude without a sign sets bit 63 only.
    const std::pair<const char*, std::string> wide_values[] = {
        {"-2", '0' + std::string(69, '1')},
        {"-9223372036854775808", std::string(63, '0') + std::string(7, '1')},
        {"9223372036854775808", std::string(63, '0') + '1' + std::string(6, '0')},
    };
    for (const auto& [value, bits] : wide_values)
        EXPECT_EQ(get_bits(get_wide_bus() + " == variable(" + value + ")"), bits);
}

TEST_F(ExpressionTest, AlignsTheLevels) {
    // The # delay counts as latency here and the @ delay does not, so this level takes 3 and not
    // 5.
    auto slow = compile("(mbpm('R',{'a'}))#3 && ('b')@5");
    auto fast = compile("('a')#1");
    PLV_ADVANCED_TRIGGER_BASE* roots[] = {slow->get_root(), nullptr, fast->get_root()};
    int delays[3] = {};
    // The second pass must give the same result, so delays set by the first one may not be counted
    // again.
    for (int pass = 0; pass < 2; ++pass) {
        EXPECT_TRUE(PLV_ADVANCED_TRIGGER_UTILITY::set_coordinated_latency_delay(roots, delays, 3));
        // Each level is filled up to the slowest, which takes 3: the absent one gets all 3, and
        // the one that already has 1 gets 2.
        EXPECT_EQ(std::vector<int>(delays, delays + 3), (std::vector<int>{0, 3, 2}));
        EXPECT_EQ(fast->get_root()->get_modified_delay(), 2);
        EXPECT_EQ(fast->get_root()->get_pipeline_latency(), 2);
        EXPECT_EQ(fast->get_root()->get_data_latency(), 4);
    }
    EXPECT_TRUE(PLV_ADVANCED_TRIGGER_UTILITY::set_coordinated_latency_delay(roots, 0));
}

TEST_F(ExpressionTest, CountsNodesOfAKind) {
    auto factory = compile("imbpm() && ('a' || imbpm('X',{'b'}))");
    EXPECT_EQ(PLV_ADVANCED_TRIGGER_UTILITY::get_node_count(factory.get(), PLV_NODE_IMBPM), 2);
    // No factory and a factory without a root both count as zero nodes.
    EXPECT_EQ(PLV_ADVANCED_TRIGGER_UTILITY::get_node_count(nullptr, PLV_NODE_IMBPM), 0);
    EXPECT_EQ(PLV_ADVANCED_TRIGGER_UTILITY::get_node_count(compile("").get(), PLV_NODE_IMBPM), 0);
}

TEST_F(ExpressionTest, WritesAModule) {
    auto directory = std::filesystem::temp_directory_path() / ("plv_" + std::to_string(::getpid()));
    std::filesystem::create_directory(directory);
    auto factory =
        compile("mbpm('R1',{'a','d'}) && ({'b','c'} == variable(2))#9999 && " + get_wide_bus() + " != -1");
    // Holds the factory by reference, so the calls in the loop below write the tree compiled last.
    auto write = [&](const std::filesystem::path& folder) {
        return PLV_ADVANCED_TRIGGER_UTILITY::create_advanced_trigger_hdl("x_level_1", factory->get_root(),
                                                                         false, true, false, folder.c_str());
    };
    EXPECT_TRUE(write(directory));
    // A folder that does not exist is reported as a failure and not created.
    EXPECT_FALSE(write(directory / "missing"));
    std::stringstream text;
    text << std::ifstream(directory / "x_level_1.v").rdbuf();
    // Four input bits serve 'a' to 'd'. The delay of 9999 is one register with the bits 9998 to 0,
    // and -1 is written out as 70 ones.
    for (const char* part :
         {"module x_level_1(", "input [3:0] acq_trigger_in", "2'b10", "reg [9998:0]",
          "always @(posedge acq_clk)",
          "70'b1111111111111111111111111111111111111111111111111111111111111111111111", "endmodule"})
        EXPECT_NE(text.str().find(part), std::string::npos) << text.str();
    // Even a single character per delay stage would exceed this limit.
    EXPECT_LT(text.str().size(), 5000U); // a long delay takes no more text than a short one
    for (const std::string mode : {"c", "e", "s"}) {
        factory = compile("ec(4,3," + mode + ",0,'a')");
        EXPECT_TRUE(write(directory));
        // Emptied first, or the module of the previous mode would still be found in the text.
        text.str("");
        text << std::ifstream(directory / "x_level_1.v").rdbuf();
        // Only the mode "s" compares with a negated signal, which is how an edge is told from a
        // level.
        EXPECT_EQ(text.str().find("&& !") != std::string::npos, mode == "s") << "counts rising edges";
    }
    std::filesystem::remove_all(directory);
}

} // namespace
