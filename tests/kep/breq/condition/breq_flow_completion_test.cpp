/*
 * Checks what is offered while a trigger flow is typed. The text is cut into tokens, the tokens
 * tell what may follow, and the names of states, conditions and counters are filled in where they
 * fit. The completer type chooses between what comes next and what fits the word begun; the
 * display type settles whether a text starts with a state header.
 */
#include "condition/breq_flow_completion.h"

#include <gtest/gtest.h>

namespace {

constexpr int ONE_STATE = BREQ_DISPLAY_TYPE_ONE_WINDOW_PER_STATE;
constexpr int ALL_STATES = BREQ_DISPLAY_TYPE_ALL_STATES_IN_ONE_WINDOW;
const BREQ_FLOW_NAMES NAMES = {{"ST1", "ST2"}, {"condition1"}, {"c1", "c2"}, {}};

const char* const STATEMENTS =
    "begin|if (|goto |start_store;|stop_store;|trigger;|segment_trigger;|increment |decrement |clear |set "
    "|reset ";
const char* const ACTIONS =
    "goto |start_store;|stop_store;|trigger;|segment_trigger;|increment |decrement |clear |set |reset ";

// What is offered at the end of a text.
std::string complete(const char* text, int type, int display = ALL_STATES) {
    // The text is given both as the part before the cursor and as the whole, so the cursor stands
    // at the end.
    return breq_get_completions(text, text, NAMES, display, type).join('|').toStdString();
}

} // namespace

TEST(BREQ_FLOW_COMPLETION, offers_what_may_come_next) {
    const std::string actions = ACTIONS;
    struct {
        const char* text;
        std::string next;
    } const cases[] = {
        {"", "state "},
        {"state ST1", ":"},
        {"state ST1:", STATEMENTS},
        {"state ST1: begin", "if (|" + actions},
        {"if (c1 == 5) begin", actions},
        {"if ((condition1)", "&&|\\|\\||)"},
        {"if (condition1)", "begin|" + actions},
        {"if (", "!|(|condition1|counter"},
        {"if (!", "(|condition1|counter"},
        {"if (c1", "<|<=|==|>=|>"},
        {"if (c1 >", "value"},
        {"increment", "c1;|c2;"},
        {"increment c1", ";"},
        {"goto", "ST1;|ST2;"},
        {"state ST1: begin trigger;",
         "if (|goto |start_store;|stop_store;|segment_trigger;|increment |decrement |clear |"
         "set |reset |end"},
        {"state ST1: begin stop_store;",
         "if (|goto |trigger;|segment_trigger;|increment |decrement |clear |set |reset |end"},
        {"state ST1: if (condition1) begin trigger; end", "else |else if (|state "},
        {"state ST1: if (condition1) trigger; else", "if (|begin|" + actions},
        {"nonsense", ""},
    };
    for (const auto& c : cases) {
        std::string next = c.next;
        // A bar also parts the offers, so the rows write the operator || as \|\|. It is turned
        // back here, giving &&||||) for the three offers &&, || and ).
        if (const auto bars = next.find("\\|\\|"); bars != std::string::npos) next.replace(bars, 4, "||");
        EXPECT_EQ(complete(c.text, BREQ_COMPLETER_TYPE_NEXT), next) << c.text;
    }
    // With a window per state there is no header to type, so an empty text begins with a
    // statement.
    EXPECT_EQ(complete("", BREQ_COMPLETER_TYPE_NEXT, ONE_STATE), STATEMENTS);
}

TEST(BREQ_FLOW_COMPLETION, completes_the_word_at_the_cursor) {
    EXPECT_EQ(complete("goto S", BREQ_COMPLETER_TYPE_WORD), "ST1;|ST2;");
    // Whole already, but the semicolon is still to come, unlike goto below.
    EXPECT_EQ(complete("goto ST2", BREQ_COMPLETER_TYPE_WORD), "ST2;");
    EXPECT_EQ(complete("state ST1: go", BREQ_COMPLETER_TYPE_WORD), "goto ");
    EXPECT_EQ(complete("state ST1: goto", BREQ_COMPLETER_TYPE_WORD), ""); // complete
    EXPECT_EQ(complete("if (c", BREQ_COMPLETER_TYPE_CHECK), "condition1|c1|c2");
    // The star is taken as it stands and matches no name.
    EXPECT_EQ(complete("if (c*", BREQ_COMPLETER_TYPE_WORD), "");

    EXPECT_EQ(breq_get_current_word("trig", "trigger; end"), "trigger");
    EXPECT_EQ(breq_get_current_word("goto ", "goto ST1;"), "ST1");
    EXPECT_EQ(breq_get_current_word("goto ", "goto "), "");
}

TEST(BREQ_FLOW_COMPLETION, cuts_texts_into_tokens) {
    EXPECT_EQ(breq_tokenize("c1 != 5"), QStringList({"c1", "!", "=", "5"}));
    // U+2029, the paragraph separator, parts tokens like a space.
    EXPECT_EQ(breq_tokenize(QString("state A:") + QChar(0x2029) + "if(a&&b)"),
              QStringList({"state", "A", ":", "if", "(", "a", "&&", "b", ")"}));
}
