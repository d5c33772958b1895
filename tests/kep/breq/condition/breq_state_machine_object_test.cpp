/*
 * Checks how a flow program is split into named states and put together again. A program goes in
 * as one text, is divided at its "state name:" headers and can then be read or changed state by
 * state; the whole text follows such changes. The last test maps a line of the whole program to a
 * state and a line within it.
 */
#include "condition/breq_state_machine_object.h"

#include <gtest/gtest.h>
#include <mvr_data_string_pair_vec.h>

namespace {

// Writes the states as "name: text" joined by " | ", so that one string shows where the program
// was divided and what was trimmed.
std::string show(const BREQ_STATE_MACHINE_OBJECT& object) {
    std::string text;
    for (int state = 0; state < object.get_state_count(); ++state)
        text += (state ? " | " : "") + object.get_state_name(state).toStdString() + ": " +
                object.get_state_text(state).toStdString();
    return text;
}

} // namespace

TEST(BREQ_STATE_MACHINE_OBJECT, divides_a_program_at_its_headers) {
    // A header needs the word state, in upper or lower case, a name and a colon. So "in_state" is
    // no header, and "state B" without a colon stays part of the state before it. Text in front of
    // the first header goes to the first state: "increment c1;" ends up in A.
    struct {
        const char* program;
        const char* states;
    } const cases[] = {
        {"state A: x; STATE b : y;", "A: x; | b: y;"},
        {"", "ST1: trigger;"},
        {"state ST1:\n if (in_state) goto ST2;\nstate ST2: trigger;",
         "ST1: if (in_state) goto ST2; | ST2: trigger;"},
        {"trigger;", "ST1: trigger;"},
        {"increment c1;\nstate A:\n trigger;", "A: increment c1;\ntrigger;"},
        {"state A: trigger; state B\ntrigger;", "A: trigger; state B\ntrigger;"},
        {"state two words: set f1;", "two words: set f1;"},
        {"state Gr\xc3\xb6\xc3\x9f\x65: trigger;", "Gr\xc3\xb6\xc3\x9f\x65: trigger;"},
    };
    for (const auto& c : cases) {
        BREQ_STATE_MACHINE_OBJECT object;
        object.set_unified_state_text(c.program);
        EXPECT_EQ(show(object), c.states);
        const QString empty_program = "state ST1:\r\ntrigger;";
        // A program that was set comes back character by character, not rebuilt from its states.
        // Only the empty one is replaced by the default program, with CR LF line ends.
        EXPECT_EQ(object.get_unified_state_text(), *c.program ? c.program : empty_program);
    }
}

TEST(BREQ_STATE_MACHINE_OBJECT, puts_the_program_together_after_each_change) {
    BREQ_STATE_MACHINE_OBJECT object;
    EXPECT_EQ(object.get_unified_state_text(), "state ST1:\r\ntrigger;");
    object.set_state_count(2);
    object.set_state_name(0, "A");
    object.set_state_text(0, " x;\n");
    // After a change to a state, the text is rebuilt: " x;\n" is trimmed to "x;", an empty line
    // separates the states, and the added second state has the default name ST2 and the text
    // "trigger;".
    EXPECT_EQ(object.get_unified_state_text(), "state A:\r\nx;\r\n\r\nstate ST2:\r\ntrigger;");
    object.set_state_name(1, "B");

    MVR_DATA_STRING_PAIR_VEC attributes;
    object.get_attributes(&attributes);
    ASSERT_EQ(attributes.size(), 1u);
    // The attribute carries plain line feeds where the text for the editor has CR LF.
    EXPECT_EQ(attributes[0].second, "state A:\nx;\n\nstate B:\ntrigger;");
    BREQ_STATE_MACHINE_OBJECT copy;
    copy.set_attributes(&attributes);
    EXPECT_EQ(show(copy), "A: x; | B: trigger;");
}

TEST(BREQ_STATE_MACHINE_OBJECT, tells_where_a_line_stands) {
    // Program lines count from 1 and states from 0. Within a state, 0 is the header line and 1 the
    // first line of its text. Numbers outside the program are moved to its nearest line, so 99
    // gives the last line and 0 the first.
    struct {
        const char* program;
        int line, state, state_line;
    } const cases[] = {
        {"state A:\nx;\ny;\n\nstate B:\nz;", 5, 1, 0},
        {"state A:\nx;\ny;\n\nstate B:\nz;", 3, 0, 2},
        {"state A:\nx;\ny;\n\nstate B:\nz;", 4, 0, 3},
        {"state A:\nx;\ny;\n\nstate B:\nz;", 6, 1, 1},
        {"state A:\nx;\ny;\n\nstate B:\nz;", 99, 1, 1},
        {"state A:\nx;\ny;\n\nstate B:\nz;", 0, 0, 0},
        {"state A:\n\n\nx;\ny;", 5, 0, 2}, // the state's own text has no empty lines in front
        {"state A: x;\nstate B: y;", 2, 1, 1},
        {"x;\ny;", 2, 0, 2},
    };
    for (const auto& c : cases) {
        BREQ_STATE_MACHINE_OBJECT object;
        object.set_unified_state_text(c.program);
        EXPECT_EQ(object.find_line(c.line).state, c.state) << c.program << c.line;
        EXPECT_EQ(object.find_line(c.line).line, c.state_line) << c.program << c.line;
    }
    BREQ_STATE_MACHINE_OBJECT object;
    object.set_state_count(5); // each of them with "trigger;"
    EXPECT_EQ(object.find_line(14).state, 4);
    EXPECT_EQ(object.find_line(14).line, 1);
}
