/*
 * Feeds one typing step a chain of texts and watches its number, which changes just when an edit
 * opens a new undo step. Each row builds on the text left by the row before, so the order of the
 * rows matters.
 */
#include <advanced/breq_typing_step.h>
#include <gtest/gtest.h>

TEST(BREQ_TYPING_STEP, ends_where_undo_is_to_stop) {
    const struct {
        const char* what;
        QString text;
        int line;
        bool begins;
    } changes[] = {
        {"a letter", "ab", 0, true},
        {"the next one", "abc", 0, false},
        {"another line", "abc\n", 1, true},
        {"a letter in it", "abc\nd", 1, false},
        {"a letter in the first one", "abce\nd", 0, true},
        {"taken out again", "abc\nd", 0, true},
        {"one more", "ab\nd", 0, false},
        {"typed in its place", "abf\nd", 0, false},
        {"pasted", "abfghi\nd", 0, true},
        {"cut", "ab\nd", 0, true},
        {"all of it", "", 0, true},
        {"a line end", "\n", 1, false},
        {"pasted in its place", "goto A;\ntrigger;", 1, false},
        {"and a letter", "goto A;\ntrigger; ", 1, false},
    };
    BREQ_TYPING_STEP step;
    step.begin("a");
    for (const auto& [what, text, line, begins] : changes) {
        const int number = step.get_number();
        EXPECT_TRUE(step.change(text, line)) << what;
        EXPECT_EQ(step.get_number() != number, begins) << what;
        // The same text a second time is no change and returns false.
        EXPECT_FALSE(step.change(text, line)) << what;
    }
    // The text from just before the latest step began, at the row that empties everything.
    EXPECT_EQ(step.get_text_before(), "ab\nd");
    const int number = step.get_number();
    step.end(); // by a click
    step.change("goto A;\ntrigger;", 1);
    EXPECT_NE(step.get_number(), number);
}
