/*
 * Checks the way between the boxes of a condition and the text of its trigger expression, in both
 * directions. Compiled texts go through a factory into generate_tree and come back out of
 * get_equation; boxes put together by hand go through build or build_expression_text, which give a
 * text or an error code. The normal and the power-up trigger share the boxes but keep values of
 * their own. The text for users comes separately, from get_equation_text.
 */
#include "condition_fixture.h"

#include "condition/breq_object_values.h"

#include <chrono>
#include <mvr_data_string_pair_vec.h>

namespace {

class BREQ_EXPRESSION_TEST : public CONDITION_FIXTURE {
protected:
    BREQ_OBJECT* bus(std::initializer_list<const char*> members) {
        BREQ_OBJECT* object = add("Bus");
        for (const char* member : members)
            object->attach_child(node(member), false);
        return object;
    }
    // A comparison that is not configurable is written with its operands as they are and the mode
    // cc, as the tests below expect it.
    static BREQ_OBJECT* fixed(BREQ_OBJECT* object) {
        object->get_properties().set_parameter_configurable(false);
        return object;
    }
    static BREQ_OBJECT* with(BREQ_OBJECT* object, int property, int value) {
        set(object, property, value);
        return object;
    }
    static BREQ_OBJECT* pattern(BREQ_OBJECT* detector, const char* pattern) {
        detector->get_properties().set_string_property(BREQ_SPROP_PATTERN, pattern);
        return detector;
    }
};

// What the boxes say compiles; drawn again from what was compiled, they say the same.
TEST_F(BREQ_EXPRESSION_TEST, expressions_compile_and_are_drawn_as_they_were) {
    std::string wide = "{'a'"; // more bits than a number has
    for (int i = 1; i < 70; ++i)
        wide += ",'a'";
    // Each text is already in the order and spelling that get_equation uses, since the result must
    // match it to the letter; or('b','a') would come back as or('a','b').
    const std::string expressions[] = {
        "compare(18446744073709551615,==," + wide + "},cc,uc)",
        "compare(-5,==," + wide + "},cc,sc)",
        "'a'",
        "'and_0':(and('a','b'))",
        "or(!'a',and('b','c'),xor('d','e'))",
        "compare(variable(2),>,{'a','b'},vc,uc)",
        "compare({'a','b'},>=,{'c','d'},cc,sc)",
        "compare(variable(-3),==,{'a','b','c'},vc,sc)",
        "compare({'a','b'},TRUE,{'c','d'},vc,uc)",
        "compare(({'a','b'}&{'c','d'}),!=,2,cc,uc)",
        "compare({('c'@2),'d'},==,~{'a','b'},cc,uc)",
        "(|{'a','b'})",
        "(^({'a','b'}^{'c','d'}))",
        "mbpm('R1XF',{'a','b','c','d'})",
        "(mbpm('EX',{'a',{'b'}}))#2",
        "compare(shift(rotate,left,1,{'a','b'}),==,{'c','d'},cc,uc)",
        "compare(shift(arithmetic,right,2,{'a','b','c'}),==,{'c','d','e'},cc,uc)",
        "ec(8,30,e,1,'a')",
        "ec(4,9,s,0,or('a',variable(1)))",
        "and('a',0,variable(0))",
        "imbpm()",
        "(and('a','b'))#2",
        "(compare({'a','b'},>,{'c','d'},cc,uc))#3",
        "(compare((shift(rotate,left,1,{'a','b'}))#2,==,{'c','d'},cc,uc)@1)",
        "(ec(8,30,e,1,'a'))#2",
        "(('a'@1))#2",
        "((|{'a','b'})@2)",
        "mbpm('XX',{'a',1})",
    };
    for (const std::string& text : expressions) {
        PLV_ADVANCED_TRIGGER_FACTORY factory;
        ASSERT_TRUE(compile(text, &factory)) << text;
        BREQ_TRIGGER_OBJECT drawn;
        drawn.create_child_object(0)->generate_tree(&factory);
        std::string equation;
        EXPECT_TRUE(drawn.get_equation(equation, nullptr, nullptr, 1, false)) << text;
        EXPECT_EQ(equation, text);
        // One generate_tree on a new trigger has to fill both copies, or this second reading would
        // differ.
        EXPECT_TRUE(drawn.get_equation(equation, nullptr, nullptr, 1, true)) << text;
        EXPECT_EQ(equation, text) << "for the power-up trigger";
    }
}

TEST_F(BREQ_EXPRESSION_TEST, the_power_up_expression_fills_the_same_boxes) {
    PLV_ADVANCED_TRIGGER_FACTORY normal, power_up;
    const char* const texts[] = {"and(compare(variable(2),>,{'a','b'},vc,uc),mbpm('R',{'c'}))",
                                 "and(compare(variable(1),<,{'a','b'},vc,uc),mbpm('F',{'c'}))"};
    ASSERT_TRUE(compile(texts[0], &normal) && compile(texts[1], &power_up));
    MVR_TX_TREE_OBJECT* result = condition.create_child_object(0);
    result->generate_tree(&normal);
    const int count = objects.get_count();
    // The second tree goes into boxes that are there already: the count stays, and neither trigger
    // loses its values to the other.
    result->generate_tree(&power_up);
    EXPECT_EQ(objects.get_count(), count);
    for (const bool is_power_up : {false, true}) {
        std::string equation;
        EXPECT_TRUE(condition.get_equation(equation, nullptr, nullptr, 1, is_power_up));
        EXPECT_EQ(equation, texts[is_power_up]);
    }
}

TEST_F(BREQ_EXPRESSION_TEST, the_order_of_drawing_makes_no_difference) {
    // The inputs of an Or come out sorted, whichever was linked first.
    EXPECT_EQ(build(add("Logical Or", {node("b"), node("a")})), "or('a','b')");
    EXPECT_EQ(build(fixed(add("Less Than or Equal To", {bus({"a"}), bus({"b"})}))),
              "compare({'a'},<=,{'b'},cc,uc)");
    // Putting {'a'} first swaps the sides, so the operator has to turn round with them: b<=a
    // becomes a>=b.
    EXPECT_EQ(build(fixed(add("Less Than or Equal To", {bus({"b"}), bus({"a"})}))),
              "compare({'a'},>=,{'b'},cc,uc)");
}

TEST_F(BREQ_EXPRESSION_TEST, a_comparison_without_a_choice_is_a_constant) {
    BREQ_OBJECT* comparison = fixed(add("Equality", {bus({"a"}), bus({"b"})}));
    EXPECT_EQ(build(with(comparison, BREQ_IPROP_COMPARISON, 7)), "0");
    comparison->remove_child(comparison->get_first_child());
    // One operand is left. The missing input is reported even though the operator alone would give
    // a constant, so the inputs have to be checked first.
    EXPECT_EQ(build(comparison), breq_get_error_message(BREQ_ERROR_NUMBER_OF_INPUTS).toStdString());
}

TEST_F(BREQ_EXPRESSION_TEST, names_cannot_end_their_quotes) {
    BREQ_OBJECT* object = node("it's\\a");
    EXPECT_EQ(build(object), "'it\\'s\\\\a'");
}

TEST_F(BREQ_EXPRESSION_TEST, finds_what_is_wrong) {
    const auto detect = [&](const char* text) {
        // The four inputs need a pattern of four letters: three give code 11, five give 12, and a
        // Z among four gives 10. Small letters pass.
        return pattern(add(BREQ_OTYPE_DETECTOR, {bus({"a", "b", "c", "d"})}), text);
    };
    // Sets the number against four signals: unsigned it may run from 0 to 15, signed from -8 to 7.
    // So 16 and signed 8 give code 8, while F and signed -8 pass with 0.
    const auto compare = [&](BREQ_OBJECT* number, bool is_signed = false) {
        return with(add("Equality", {bus({"a", "b", "c", "d"}), number}), BREQ_IPROP_SIGNED_COMPARISON,
                    is_signed);
    };
    const auto count = [&](int value, int maximum) {
        return with(with(add("Event Counter", {node("a")}), BREQ_IPROP_COUNTER_VALUE, value),
                    BREQ_IPROP_MAX_COUNTER_VALUE, maximum);
    };
    struct {
        BREQ_OBJECT* object;
        int code;
        int level = 1;
    } const cases[] = {
        {add("Equality", {value("1"), value("2")}), 2},
        {add("Equality", {bus({"a"}), bus({"a", "b"})}), 3},
        {add("Logical And"), 4},
        {add("Logical Not"), 5},
        {add("Logical And", {bus({"a", "b"})}), 5},
        {node(""), 6},
        {compare(value("16")), 8},
        {compare(value("10", BREQ_BUS_VALUE_HEX)), 8},
        {compare(value("F", BREQ_BUS_VALUE_HEX)), 0},
        {compare(value("-1")), 14},
        {compare(value("-9"), true), 8},
        {compare(value("-8"), true), 0},
        {compare(value("8"), true), 8},
        {compare(value("+5")), 17},
        {compare(value("0x1", BREQ_BUS_VALUE_HEX)), 17},
        {compare(value("--1")), 17},
        {compare(value("18446744073709551616")), 8},
        {compare(value("\x01", BREQ_BUS_VALUE_ASCII)), 17},
        {detect("XXZX"), 10},
        {detect("XXX"), 11},
        {detect("XXXXX"), 12},
        {detect("rX1h"), 0},
        {count(3, 9), 13, 2},
        {add("Equality", {add("Left Shift", {bus({"a"})}), bus({"b"})}), 18},
        {add("Reduction Or",
             {with(add("Bus", {add("Reduction Or", {bus({"a"})})}), BREQ_IPROP_DATA_DELAY, 2)}),
         19},
        {count(0, 9), 20},
        {count(1, 0), 21},
        {count(300, 255), 22},
    };
    for (const auto& c : cases) {
        // An error from the row before would otherwise still be there when a row expects 0.
        error = {};
        c.object->build_expression_text(nullptr, nullptr, c.level, false, &error);
        EXPECT_EQ(error.code, c.code) << build(c.object, c.level);
    }
    EXPECT_EQ(breq_get_error_message(16), "The mnemonic symbol specified is invalid.");
    EXPECT_EQ(breq_get_error_message(23), "");
}

TEST_F(BREQ_EXPRESSION_TEST, wide_values_reach_the_compiler_whole) {
    BREQ_OBJECT* wide = add("Bus");
    for (int i = 0; i < 3000; ++i)
        wide->attach_child(node("a"), false);
    BREQ_OBJECT* number = value("FFFFFFFFFFFFFFFF", BREQ_BUS_VALUE_HEX);
    fixed(add("Equality", {wide, number}));
    // Sixteen digits F are 64 ones, 2^64-1, and must come out in decimal without losing a digit.
    EXPECT_EQ(breq_get_bus_value(number, 3000, nullptr, &error), "18446744073709551615");
    EXPECT_EQ(error.code, 0);
    // All three need more than 64 bits: nine characters of 8 bits make 72, a 1 before sixteen hex
    // digits makes 65, and the last is 2^64. The value then reads 0, so the error code is what
    // tells it from a real zero.
    for (BREQ_OBJECT* too_large :
         {value("ABCDEFGHI", BREQ_BUS_VALUE_ASCII), value("1FFFFFFFFFFFFFFFF", BREQ_BUS_VALUE_HEX),
          value("18446744073709551616")}) {
        error = {};
        EXPECT_EQ(breq_get_bus_value(too_large, 3000, nullptr, &error), "0");
        EXPECT_EQ(error.code, BREQ_ERROR_VALUE_TOO_LARGE);
    }
}

TEST_F(BREQ_EXPRESSION_TEST, shifted_constants_are_shifted_here) {
    // Worked in the four bits of the bus. Rotating 9 (1001) left by 1 gives 0011, 3; by 2000000001
    // the same, as 2000000001 mod 4 is 1. An arithmetic right shift copies the top bit: 8 (1000)
    // becomes 1100, 12, and after 99 places 1111, 15. A logical left shift of 9 by 1 drops the top
    // bit and leaves 0010, 2.
    struct {
        const char* value;
        int type, direction, distance;
        const char* text;
    } const cases[] = {
        {"6", 0, 1, 1, "3"},   {"9", 1, 0, 1, "3"}, {"9", 1, 0, 2000000001, "3"}, {"8", 2, 1, 1, "12"},
        {"8", 2, 1, 99, "15"}, {"9", 0, 0, 1, "2"}, {"9", 0, 0, 64, "0"},         {"9", 1, 1, 1, "12"},
    };
    for (const auto& c : cases) {
        BREQ_OBJECT* shift = add("Left Shift", {fixed(value(c.value))});
        set(shift, BREQ_IPROP_SHIFT_TYPE, c.type);
        set(shift, BREQ_IPROP_SHIFT_DIRECTION, c.direction);
        set(shift, BREQ_IPROP_SHIFT_DISTANCE, c.distance);
        const std::string text = build(fixed(add("Equality", {bus({"a", "b", "c", "d"}), shift})));
        EXPECT_EQ(text, "compare(constant(" + std::string(c.text) + "),==,{'a','b','c','d'},cc,uc)");
    }
    // Too wide for that.
    BREQ_OBJECT* wide = add("Bus");
    // 65 signals are one bit more than a 64-bit number holds, so the shift is left in the text
    // instead of being worked out.
    for (int i = 0; i < 65; ++i)
        wide->attach_child(node("a"), false);
    BREQ_OBJECT* shift = with(with(add("Left Shift", {fixed(value("1"))}), BREQ_IPROP_SHIFT_TYPE, 1),
                              BREQ_IPROP_SHIFT_DISTANCE, 1);
    EXPECT_NE(build(fixed(add("Equality", {wide, shift}))).find("shift(rotate,left,1,1)"), std::string::npos);
}

TEST_F(BREQ_EXPRESSION_TEST, deep_conditions_take_no_longer_than_flat_ones) {
    BREQ_OBJECT* top = node("a");
    // The last turn, i = 59, is odd, so the outermost box is an And. Its two signals are written
    // ahead of the nested Or, which was linked between them.
    for (int i = 0; i < 60; ++i)
        top = add(i % 2 ? "Logical And" : "Logical Or", {node("b"), top, node("c")});
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(build(top).substr(0, 10), "and('b','c");
    EXPECT_LT(std::chrono::steady_clock::now() - start,
              std::chrono::seconds(2)); // doubling at each level: for ever
}

TEST_F(BREQ_EXPRESSION_TEST, an_empty_condition_has_no_expression) {
    std::string equation = "old";
    EXPECT_FALSE(condition.get_equation(equation, nullptr, nullptr, 1, false));
    EXPECT_EQ(equation, "");
    BREQ_OBJECT* result = add(BREQ_OTYPE_RESULT);
    EXPECT_FALSE(condition.get_equation(equation, nullptr, nullptr, 1, false));
    result->attach_child(pattern(add(BREQ_OTYPE_DETECTOR, {node("a")}), "R"), false);
    TEST_VIEW view;
    view.is_power_up = true;
    objects.set_view(&view);
    // Whatever the canvas shows.
    EXPECT_TRUE(condition.get_equation(equation, nullptr, nullptr, 1, false));
    EXPECT_EQ(equation, "mbpm('R',{'a'})");
    EXPECT_TRUE(condition.get_equation(equation, nullptr, nullptr, 1, true));
    // The power-up copy never got a pattern, so its one input reads X.
    EXPECT_EQ(equation, "mbpm('X',{'a'})");
    EXPECT_TRUE(result->is_powerup_trigger());
    // The view is a local and goes before the boxes of the fixture do, so they must let go of it
    // first.
    objects.set_view(nullptr);
}

TEST_F(BREQ_EXPRESSION_TEST, users_read_what_triggers) {
    BREQ_OBJECT* a_and_b = add("Logical And", {node("a"), node("b")});
    BREQ_OBJECT* four = bus({"c", "d"});
    // Brackets follow the binding of the operators: And binds tighter than Or, so a&&b||c has none
    // and (a||b)&&c does. A comparison set to 6 reads True and leaves out both sides.
    struct {
        BREQ_OBJECT* object;
        const char* text;
    } const cases[] = {
        {add("Logical Not", {a_and_b}), "!(a&&b)"},
        {add("Logical Or", {add("Logical And", {node("a"), node("b")}), node("c")}), "a&&b||c"},
        {add("Logical And", {add("Logical Or", {node("a"), node("b")}), node("c")}), "(a||b)&&c"},
        {add("Reduction Or", {add("Bitwise And", {add("Bitwise Or", {bus({"a"}), bus({"b"})}), bus({"c"})})}),
         "|(({a}|{b})&{c})"},
        {add("Greater Than", {add("Left Shift", {four}), value("1")}), "{c,d}<<0>1"},
        {pattern(add(BREQ_OTYPE_DETECTOR, {node("a"), node("b")}), "R1"), "ELD({a,b},R1)"},
        {with(add("Event Counter", {add("Logical And", {node("a"), node("b")})}), BREQ_IPROP_COUNTER_VALUE,
              3),
         "(a&&b)*3"},
        {with(add("Equality", {bus({"a"}), bus({"b"})}), BREQ_IPROP_COMPARISON, 6), "True"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(c.object->get_equation_text(false, 0), c.text);

    // A selected part leaves the plain text and shows up in the text asked for with true. Spaces
    // fill the gap in each, so both are four characters long and fit over one another.
    a_and_b->get_first_child()->set_selected(true);
    EXPECT_EQ(a_and_b->get_equation_text(false, 0), " &&b");
    EXPECT_EQ(a_and_b->get_equation_text(true, 0), "a   ");
}

} // namespace
